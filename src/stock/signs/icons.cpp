// Pictures of something: heroes, things, skills, houses.
#include "items.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include "stock/places/scenery.h"
#include "stock/shows/effects.h"
#include <algorithm>
#include <numbers>

namespace painters {

// Paints the pictures that stand for something in the game, each painter taking a canvas and the
// parsed file name. Heroes go through heroWord, which drops the stem up to its first underscore
// (a_b_c gives b_c, a stem without one stays whole), and then lookOf; fashion and card build on
// portrait. Things go to drawItem with a word from the name or from a table. Layouts are squares
// of 100, 200 or 300 units, and the object that at() returns has to stay alive in a named variable
// as long as its scale is needed.
static std::string_view heroWord(const Name& n) {
    auto word = n.stem;
    if (size_t mark = word.find('_'); mark != word.npos) word = word.substr(mark + 1);
    return word;
}

void portrait(Canvas& c, const Name& n) {
    Look look = lookOf(heroWord(n));
    Color country = look.fashion ? Gold : kingdomColor(look.kingdom);
    double w = n.width, h = n.height;
    bool tall = h > w * 1.1;
    double face = 69 - topOf(look);  // from the chin to the top of his hat
    bool high = face > 69;
    double chin = tall ? h * (high ? 0.6 : 0.54) : w * 0.86;  // all at one height
    // Keeps the hat at least 2 hundredths of the width below the top edge: the room above the chin
    // is divided by the length of the face. At 100 x 120 with a face of 69 the chin is at 64.8, so
    // zoom is 62.8 / 69 = 0.91; at 100 x 150 the upper limit of 1.04 decides. In a picture that is
    // not tall the chin is at 86, hence the 84, and plumes count as 64 whatever their height.
    double zoom = tall ? std::min(high ? 0.95 : 1.04, (chin / w * 100 - 2) / face)
                       : 84 / (look.hat == Hat::Plumes ? 64 : face);  // they may leave a small picture
    c.box(0, 0, w, h).fill(mix(country, Parchment, 0.55), mix(country, Ink, 0.3));
    // The test for divine sits in the loop condition, so other heroes get no rays. The rays begin
    // 36 units from the centre and the disc painted next has a radius of 41, so it covers their
    // blunt ends; in the other order they would lie on top of it.
    for (int i = 0; i < 12 && look.divine; i++) {
        auto ray = c.at(w * 0.5, chin - w * 0.4, w / 100, i * std::numbers::pi / 6);
        c.shape("M-8 -36 L0 -66 L8 -36 Z").fill(Gold);
    }
    c.circle(w * 0.5, chin - w * 0.4, w * 0.41).fill(look.divine ? light(Gold, 0.35) : fade(light(Parchment, 0.3), 0.75));
    // In the bust's own units the middle is x = 50.5 and the chin y = 69, and this brings that
    // point to the middle of the picture at the chosen height. With w = 200, zoom 1 and chin 172
    // the origin is (-1, 34) at scale 2, so (50.5, 69) lands on (100, 172).
    auto place = c.at(w * (0.5 - 0.505 * zoom), chin - 69 * zoom * w / 100, zoom * w / 100);
    drawBust(c, look);
}

// The corners are cut last, because keep() works on what is already painted.
void fashion(Canvas& c, const Name& n) {
    portrait(c, n);
    c.plate(0, 0, n.width, n.height, n.width * 0.06).keep();
}

void bust(Canvas& c, const Name& n) {
    {
        // The braces end this scale before the ink below, which is measured in the units of the
        // whole picture.
        auto place = c.at(n.width * 0.02, n.height * 0.17, n.width * 0.0098);
        drawBust(c, lookOf(heroWord(n)));
    }
    if (n.has("combat/")) c.box(0, n.height * 0.7, n.width, n.height * 0.3).fill(fade(Ink, 0), Ink);  // he comes out of a stroke of ink
}

// The dark foot is painted before the cut, so its corners are rounded with the rest, and the rim
// follows the cut. The gold line of 2.4 leaves 1.8 of the ink line of 6 showing on either side.
void card(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    portrait(c, n);
    c.box(0, h * 0.75, w, h * 0.25).fill(fade(Ink, 0), fade(Ink, 0.6));
    c.plate(2, 2, w - 4, h - 4, 11).keep();
    c.plate(4, 4, w - 8, h - 8, 11).line(Ink, 6).line(Gold, 2.4);  // a clear edge stays smooth when the card is turned
}

// What a thing is dyed with: a colour word, its grade, or all of one number alike.
static Color tintOf(const Name& n) {
    // Without a colour word, numbers 1 to 8 are the grade itself. Larger ones are spread over
    // grades 2 to 8, so 20 gives 2 + 158380 % 7 = 7 wherever it occurs, and a name with number 0
    // takes its grade from the seed. The u in 7919u keeps the remainder from being negative.
    return pick(
        n,
        {{"money_soul", Jade},
         {"item_soul", Jade},  // one currency, one colour
         {"skillbook", qualityColor(3)},
         {"_buckle", Lacquer},
         {"_white", Parchment},
         {"_black", rgb(0x4A4644)},
         {"_red", rgb(0xB04A30)},
         {"_yellow", rgb(0xC8963C)},
         {"_gray", rgb(0x9A948A)},
         {"_purple", rgb(0x8A5A78)},
         {"_blue", rgb(0x5E7E96)},
         {"_azure", rgb(0x4C97C4)},
         {"_green", Jade},
         {"_orange", rgb(0xB8703C)}},
        qualityColor(n.number > 0 && n.number < 9 ? n.number : 2 + (n.number ? n.number * 7919u : n.seed / 64) % 7));
}

// Keeps the thing square and centres it: at 120 x 100 the scale is 1 and the left margin 10.
void item(Canvas& c, const Name& n) {
    double s = std::min(n.width, n.height) / 100.0;
    auto place = c.at((n.width - 100 * s) / 2, (n.height - 100 * s) / 2, s);
    drawItem(c, n.words, n.seed, tintOf(n));
}

// Works on a copy and replaces only the words, so item still sees the size and number of the
// picture that was asked for.
void cloth(Canvas& c, const Name& n) {  // the hand that beats the rock, whatever its file is called
    Name named = n;
    named.words = "_cloth_";
    item(c, named);
}

static void ground(Canvas& c, const Name& n, Color color) {
    double w = n.width, h = n.height;
    c.box(0, 0, w, h).glow(light(color, 0.35), dark(color, 0.65), w * 0.5, h * 0.45, w * 0.7);
    for (int i = 0; i < 7; i++) {
        // Seven steps of 0.9 make 6.3, just about a full turn, so the blades stand evenly around
        // the centre; the seed only turns the whole wheel. Another count of blades needs another
        // step.
        auto ray = c.at(w / 2, h / 2, w / 100, i * 0.9 + n.seed % 7);
        c.shape("M-3 0 Q6 -30 -8 -75 Q14 -40 5 0 Z").fill(fade(Chalk, 0.16));
    }
}

// The maze's altars and traps name their pictures by a number alone.
static constexpr std::pair<std::string_view, std::string_view> mazeMotifs[] = {
    {"20014", "20014-rays-sword"}, {"10081", "10081-leaf-armor"}, {"10052", "10052-water-shield"}, {"251", "251-flame-wand"},
    {"202", "202-shock-mountain"}, {"10031", "10031-mist"},       {"40214", "40214-weak"},         {"10051", "10051-fear"},
    {"30081", "30081-stun"},       {"20121", "20121-ice-shield"}};

// "40010-slash_red-halberd": whose it is, an effect, and a thing before it if the effect doesn't say enough.
void skill(Canvas& c, const Name& named) {
    // A copy, because a bare number has its stem replaced below while size and seed stay those of
    // the file.
    Name n = named;
    for (auto& [number, motif] : mazeMotifs)
        if (n.stem == number) n.stem = motif;
    // Read after the loop, so that "20014" already counts as "20014-rays-sword" and gives the
    // effect "rays" and the thing "sword".
    std::string_view effect = n.field(1), thing = n.field(2);
    Color color = effectColor(effect);
    ground(c, n, dark(color, 0.25));
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    {
        // Effects are laid out on 200 units. Alone, one is scaled to 86 and centred with a margin
        // of 7; behind a thing it fills all 100.
        auto behind = thing.empty() ? c.at(7, 7, 0.43) : c.at(0, 0, 0.5);
        drawEffect(c, effect, n.seed / 512 % 4);
    }
    if (!thing.empty()) setItem(c, wordsOf(thing), 50, 86, 72, color);
}

// What stands for a feature of the game.
struct Feature {
    // The words are separated by single blanks, which thingOf relies on when it splits them.
    std::string_view words, thing;
};
// clang-format off
static const Feature features[] = {
    {"zhuang_bei_sheng_xing starup", "_levelstone_"}, {"zhuang_bei_cui_lian cuilian", "_meteor_"}, {"zhu_xian_ren_wu success", "_edict_"}, {"zhu_lu_zhong_yuan minecross", "_horse_"}, {"zhu_hou_fen_zheng dispute", "_glaive_"},
    {"ying_ling_dian temple", "_stonelion_"}, {"yao_ling_ge herosoul", "_soul_"}, {"xue_fu tech", "_bamboo_slips_"}, {"wu_jiang_yuan_fen fate", "_beads_"}, {"wu_jiang_xiu_lian xilian", "_bagua_"}, {"wu_jiang_wu_dao knowledge", "_book_plan_"},
    {"wu_jiang_sui_cong follower", "_puppet_"}, {"wu_jiang_sheng_ji levelup", "_pill_"}, {"wu_jiang_jin_jie phase", "_crown_"}, {"wang_zhe_zhi_zheng forking", "_halberd_"}, {"shi_jie_shou_ling worldboss world_boss", "_dragonhead_"},
    {"shi_jie world", "_treasuremap_"}, {"shen_qi god", "_seal_"}, {"shang_dian gou_mai shop", "_coinbag_"}, {"ri_chang_ren_wu daily", "_scroll_"}, {"pu_tong_fu_ben ri_chang_tui_tu normal", "_sword_"}, {"pai_hang_bang rank", "_star_"},
    {"nong_tian farm", "_food_"}, {"mo_jin_xiao_wei bgz", "_shovel_"}, {"ming_jiang_tang worship", "_censer_"}, {"liao_tian chat mm_chat", "_chat_"}, {"kua_fu_zhan kuafu", "_qiang_"}, {"kua_fu_kuang_zhan", "_pickaxe_"}, {"jun_tuan legion", "_flag_"},
    {"jing_ying_fu_ben elite", "_helmet_"}, {"jing_ji_chang arena", "_twinsword_"}, {"huo_dong activity", "_firecracker_"}, {"hao_you_shou_ling friendboss friend_boss", "_wolf_"}, {"hao_you friend", "_dove_"}, {"gu_cun maze", "_compass_"},
    {"feng_huo_tai trial", "_tower_"}, {"e_meng_fu_ben nightmare hao_you_qie_cuo", "_facemask_"}, {"ding_jun_shan pata", "_mountain_"}, {"bao_shi gem", "_diamond_"}, {"ba_gua_lu smelt", "_tripod_"}, {"kai_gong_fu_li", "_hammer_"},
    {"formation zhen_fa", "_flag_"}, {"hero", "_helmet_"}, {"bag", "_backpack_"}, {"task", "_scroll_"}, {"fight warpath", "_twinsword_"}, {"preshow handbook", "_book_"}, {"welfare", "_chest_"}, {"gm_activity", "_firecracker_"}, {"seven", "_lantern_"},
    {"rebate", "_redenvelope_"}, {"first_charge", "_purplediamond_"}, {"charge vip", "_diamond_"}, {"card_gift", "_ticket_"}, {"create_day", "_moon_"}, {"small_gift", "_peach_"}, {"luck_cat", "_cat_"}, {"limit_hero", "_crown_"},
    {"robber", "_facemask_"}, {"limit_force", "_tiger_head_"}, {"horn", "_horn_"}, {"legion_war", "_glaive_"}, {"online", "_hourglass_"}, {"os_rank", "_sun_"}, {"beginner", "_bamboo_"}, {"king_road", "_stonelion_"}, {"time_gift", "_fruit_basket_"},
    {"turntable", "_compass_"}, {"office", "_jade_tablet_"}, {"mail", "_letter_"}, {"setting", "_gear_"}, {"notice", "_edict_"}, {"record", "_bamboo_slips_"}, {"strong", "_fist_"},
    {"jiu_guan", "_wine_"}, {"skill", "_book_"}, {"jin_bi_dui_huan", "_gold_"}, {"liang_cao_dui_huan", "_food_"}, {"zhuang_bei_qiang_hua", "_armor_"}, {"zhuang_bei_lian_hua", "_tripod_"},
    {"jing_ji_tiao_zhan", "_twinsword_"}, {"wu_jiang_shi_lian", "_tower_"}, {"di_gong_tan_xian", "_mountain_"}, {"yong_chuang_ba_gua", "_shovel_"}, {"kuang_zhan", "_pickaxe_"},
    {"fu_ben_xun_bao newfun_treasuremap", "_magnifier_"}, {"wu_jiang_sheng_xing", "_star_"}, {"wu_jiang_ji_neng hero_skill", "_thunder_"}, {"zhuang_bei_jin_jie zhuangbeijinjie", "_ironbar_"}, {"guan_zhi", "_jade_tablet_"}, {"yuan_jun newfun_drum", "_gu_"},
    {"task_1", "_food_"}, {"task_2", "_sword_"}, {"task_3", "_helmet_"}, {"task_4", "_edict_"}, {"task_5", "_fist_"},
};
// clang-format on

static std::string_view thingOf(const Name& n) {  // the longest word says most
    // With no match the name's own words go back to the caller, so the view may point into n and
    // must not outlive it.
    std::string_view thing = n.words;
    size_t longest = 0;
    for (const Feature& f : features)
        for (size_t from = 0; from < f.words.size();) {
            // The last word has no blank after it, and min turns npos into the end of the text.
            size_t to = std::min(f.words.find(' ', from), f.words.size());
            // The comparison is strict, so of two matches of equal length the earlier row wins,
            // and the order of the rows matters. If both "world" and "world_boss" are found, the
            // second wins with 10 letters against 5, wherever it stands.
            if (to - from > longest && findWord(n.words, f.words.substr(from, to - from)) != n.words.npos) {
                thing = f.thing;
                longest = to - from;
            }
            from = to + 1;
        }
    return thing;
}

void matter(Canvas& c, const Name& n) {  // a task, a technology, an attribute: a thing on a ground
    constexpr std::string_view attributes[] = {"",         "_axe_",  "_book_", "_meat_",   "_heart_", "_sword_", "_armor_", "_wand_",
                                               "_shield_", "_claw_", "_rock_", "_target_", "_boot_",  "_spear_", "_wall_"};
    bool attribute = n.has("attr") || n.has("bless_type") || n.has("bubble_formation") || n.has("pata_buff");
    // Attributes with the same number share a ground; other names take theirs from the seed. The
    // grade lies between 2 and 7: attribute 16 gets 2 + 16 % 6 = 6, and below it the thing at
    // index 16 % 15 = 1, the axe.
    ground(c, n, qualityColor(2 + (attribute ? n.number : n.seed) % 6));
    // The 100 units of the thing become 74 hundredths of the width, which leaves 13 on either
    // side.
    auto place = c.at(n.width * 0.13, n.height * 0.13, n.width * 0.0074);
    drawItem(c,
             attribute ? attributes[n.number % 15]
             : n.has("fun/") || n.has("daily/") || n.has("task/")
                 ? thingOf(n)
                 : std::string_view(n.words),
             n.seed >> 5, Parchment);
}

// Takes the whole path, not a field as skill does, and the full layout of 200 units.
void effect(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 200.0, n.height / 200.0, 0);
    drawEffect(c, n.path);
}

// Width and height are scaled apart, so unlike item this stretches the thing when the picture is
// not square.
void symbol(Canvas& c, const Name& n) {  // a feature's thing alone, as menus show it
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    drawItem(c, thingOf(n), n.seed, Lacquer);
}

// Houses are laid out on 300 units, and the seed goes along with the words.
void house(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 300.0, n.height / 300.0, 0);
    drawHouse(c, n.words, n.seed);
}

}
