// A labelled sheet of drawn pictures, to look at. Sizes are the pictures' own unless a path ends in one.
//
//   art -o sheet.png                                      samples of every kind
//   art 'image/common/panel.png@620x480' image/frame/frame_{1..8}.png -o sheet.png
#include "stock/art.h"
#include "stock/shows/effects.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

namespace {

// Draws pictures in labelled rows on one page and saves it. The paths come from the command line
// or, if it names none, from the built-in samples followed by the items and effects, a heading
// over each group. Sheet places each picture as it is added, moving a cursor along the row and
// down the page. Drawing has to come last, since the page's height is taken from where the cursor
// ended.
struct Sample {
    const char *heading, *paths;
};
// The paths are parted by single spaces. Literals on neighbouring lines join without a gap, so one
// that is continued must end in a space, or two paths become one.
const Sample samples[] = {
    {"按钮",
     "common/btn140x80_green common/btn140x80_red common/btn140x80_yellow common/btn140x80_blue common/btn140x80_red_press common/btn140x80_red_gray common/btn140x80_red_sel common/btnsharp140_gold "
     "common/btn_close common/btn_plus common/btn_back common/btn_rule common/btn_search combat/battleui/auto_on combat/battleui/auto_off combat/battleui/auto_lock combat/battleui/pausewnd/music_on combat/battleui/pausewnd/music_off"},
    {"标题、页签、牌匾",
     "title/title_arena title/title_挑战 tab/tab_herodetail_skill1 tab/tab_herodetail_skill2 common/tab_left_select common/tab_left main/scene/banner/banner_6 office/office_bg4 hero/hero_new balance/balance_star3 balance/balance_lose1"},
    {"面板",
     "common/panel@330x240 common/panel_dark@330x240 common/cell@330x110 common/cell_sel@330x110 common/tips_bg common/slip login/green_edit main/main_hitme hero/hero_herobg04 legion/red/red_type1"},
    {"进度、数字",
     "progress/progress_0@260x30 progress/progress260x30_1 progress/progress260x30_2 combat/battleui/boss/progress_x1@260x26 font/rank_num_yellow.png font/rank_num_white.png font/rank_num_green.png font/rank_num_red.png font/rank_num_purple.png"},
    {"战斗",
     "combat/bubble/attack_up_physic combat/bubble/defend_down combat/bubble/ctrl_hunmi combat/bubble/relived combat/bubble/bj_selfdechp combat/bubble/self_bj_red combat/battleui/console/energy_wuhun combat/battleui/console/energy_yinlv"},
    {"品质与货币",
     "frame/frame_1 frame/frame_2 frame/frame_3 frame/frame_4 frame/frame_5 frame/frame_6 frame/frame_7 frame/frame_8 common/money_gold common/money_diamond common/money_food common/money_tili common/money_barcard common/money_soul "
     "common/money_arena common/money_bgz common/money_legion common/money_maze common/money_wish icon/gemstone/gem_01_01 icon/gemstone/gem_02_04 icon/gemstone/gem_03_06 icon/gemstone/gem_04_08 icon/item/gem_851"},
    {"武将与技能",
     "icon/herocard/2002@150x210 icon/herocard/4001@150x210 icon/headicon/2003 icon/headicon/1001 icon/headborder/0 icon/headborder/3 icon/herotag/type_wei icon/herotag/type_shu icon/herotag/type_wu herodetail/herodetail_rarity3 "
     "icon/heroskill/10011 icon/heroskill/20021 icon/heroskill/30051 icon/heroskill/40012 icon/attrtype/attrtype_5 icon/formation/formation_2002"},
    {"记号",
     "common/notifytag star/star_herolist star/star_herolistAwake star/star_gray common/1st common/2nd common/3rd activity/activity_ylq activity/activity_wdc common/checkbox_bg common/checkbox_ok common/arrow_up_1 common/arrow_goto "
     "icon/legion/3 icon/legion/8 friend/intimacy4 role/random1 hero/hero_zan2 warpath/forcedetail/giftbox11 warpath/forcedetail/giftbox22 warpath/forcedetail/giftbox33 common/loading 007.png 045.png"},
    {"建筑",
     "main/scene/building_1@180x180 main/scene/building_2@180x180 main/scene/building_6@180x180 main/scene/building_10@180x180 main/scene/building_12@180x180 main/scene/building_14@180x180 main/scene/building_16@180x180 "
     "icon/leveltag/gaojizhangpeng icon/leveltag/gongdian legionwar/2_red minecrossserver/mine_icon_nongtian"},
    {"景",
     "login/logo login/login_bg.jpg background/bg_weiguo.jpg scene/zhanchang01/layer03.jpg scene/zhanchang05/layer03.jpg scene/zhanchang08/layer03.jpg warpath/map/601.jpg warpath/forcelist/fl_forcetag_2.jpg gmactivity/gmactivity_robber.jpg"},
};

class Sheet {
public:
    void heading(std::string_view text) {
        // A cell without a picture marks a heading, and draw tells it by that. The first heading
        // stands at 14 and its row at 48; if that row is 100 tall, the next heading stands at 162.
        cells.push_back({{}, std::string(text), 0, y += tall + 14, 0});
        x = 0;
        y += 34;
        tall = 0;
    }

    void add(std::string path) {
        int width = 0, height = 0;
        // common/panel@330x240 asks for 330 by 240 and leaves common/panel. Without a size both
        // stay 0, which asks for the picture's own.
        if (size_t at = path.find('@'); at != path.npos) {
            std::sscanf(path.c_str() + at, "@%dx%d", &width, &height);
            path.resize(at);
        }
        // Comes after the size is cut off, so that the ending lands on the bare path. A dot
        // anywhere in it counts as an ending already given.
        if (path.find('.') == path.npos) path += ".png";
        Picture picture = art(path, width, height);
        // Shrinks to fit 480 by 360 but never enlarges: 960 by 300 gets the scale 0.5. A tiny
        // picture still takes 60 across, to leave its label some room.
        double scale = std::min({1.0, 480.0 / picture.width(), 360.0 / picture.height()}), wide = std::max(picture.width() * scale, 60.0);
        if (x + wide > Width) {
            x = 0;
            y += tall;
            tall = 0;
        }
        // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole path becomes the
        // label.
        cells.push_back({picture, path.substr(path.rfind('/') + 1), x, y, scale});
        x += wide + 14;
        // The 24 hold the label under the picture; the tallest cell decides where the next row
        // starts.
        tall = std::max(tall, picture.height() * scale + 24);
    }

    Picture draw() const {
        Picture page(Width + 2 * Edge, int(y + tall) + 2 * Edge);
        Canvas c(page);
        c.box(0, 0, page.width(), page.height()).fill(rgb(0x3A352E)).grain(0.2);
        // Cells are placed without regard to the edge; this shift adds it, after the background
        // has covered the whole page.
        auto inside = c.at(Edge, Edge);
        for (const Cell& cell : cells) {
            if (!cell.picture) {
                c.text(cell.label, 0, cell.y + 14, {.size = 24, .color = Gold, .align = 0});
                continue;
            }
            c.draw(cell.picture, cell.x, cell.y, cell.scale);
            double wide = std::max(cell.picture.width() * cell.scale, 60.0);
            // Cuts a long label off 10 past its cell, short of the neighbour, which starts 14 past
            // it.
            auto clip = c.box(cell.x, cell.y, wide + 10, 1000).inside();
            c.text(cell.label, cell.x, cell.y + cell.picture.height() * cell.scale + 10, {.size = 12, .color = Silk, .align = 0});
        }
        return page;
    }
private:
    static constexpr int Width = 1480, Edge = 20;
    struct Cell {
        Picture picture;
        std::string label;
        double x, y, scale;
    };
    std::vector<Cell> cells;
    // The cursor: where the next cell goes, and the height of the row so far.
    double x = 0, y = 0, tall = 0;
};

}

int main(int count, char** words) {
    Sheet sheet;
    std::string out = "sheet.png";
    bool any = false;
    for (int i = 1; i < count; i++) {
        // A last -o with no name after it is taken for a picture's path.
        if (std::string_view(words[i]) == "-o" && i + 1 < count) out = words[++i];
        else {
            sheet.add(words[i]);
            // Only pictures count, so -o alone still draws the samples.
            any = true;
        }
    }
    auto row = [&](const char* heading, std::string_view paths) {
        sheet.heading(heading);
        for (size_t from = 0, to; from < paths.size(); from = to + 1) {
            // The last path has no space after it, and npos is brought down to the end. A closing
            // space, as the lists below have, adds no empty path.
            to = std::min(paths.find(' ', from), paths.size());
            sheet.add(std::string(paths.substr(from, to - from)));
        }
    };
    for (const Sample& sample : samples)
        if (!any) row(sample.heading, sample.paths);
    std::string things, effects;
    for (int i = 0; i < itemCount(); i++) things += "icon/item/" + std::string(itemWord(i)) + "@72x72 ";
    for (int i = 0; i < effectCount(); i++) effects += "effect/" + std::string(effectWord(i)) + "@90x90 ";
    if (!any) {
        row("物品", things);
        row("特效", effects);
    }
    if (sheet.draw().save(out)) return 0;
    std::fprintf(stderr, "can't write %s\n", out.c_str());
    return 1;
}
