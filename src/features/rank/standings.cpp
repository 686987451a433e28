/*
 * Draws the parts that rankings and player cards share, and turns their raw values into text.
 * Small nodes for office, place and change are registered as Kinds, so that a layout can name them
 * as tags; lay() arranges their children by the node's size and show() fills them with data. The
 * free functions take a layout and a record and pass the fields on to those nodes. showPlayerCard
 * asks for each control with has() first, so one function serves layouts with different contents.
 */
#include "standings.h"
#include "base/utf8.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/PlayerHead.h"
#include "client/ui/effects.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "client/ui/quality.h"
#include "features/friends/profile.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/office/qoOfficeTable.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

const TextStyle onPlate{.size = 20, .color = rgb(0xF7F0E0), .outline = 2, .align = 0.5f};

Color onInk(int quality) { return mix(qoColor::getItemColor(quality), onPlate.color, 0.55); }  // pale enough for a plate of its own colour

struct RankOffice : Node {
    RankOffice() {
        add(plate);
        add(title);
    }
    void lay() {
        plate->resize(width, height);
        plate->put(width / 2, height / 2);
        title->put(width / 2, height / 2 + 1);
    }
    void show(int office, int quality) {
        plate->show(fmt::format("image/office/office_bg{}.png", quality));
        title->show(qoOfficeTable.getNameAndColor(office).name);
        title->color(onInk(quality));
        // Leaves 9 on either side of the centred title: a plate 104 wide gives it 86.
        fitWidth(*title, width - 18);
    }
    const Ref<Image> plate = make<Image>();
    const Ref<Label> title = make<Label>(onPlate);
};

struct RankPlace : Node {
    RankPlace() {
        medal->name = "medal";
        number->name = "number";
        add(medal);
        add(number);
    }
    void lay() {
        medal->resize(width, height);
        medal->put(width / 2, height / 2);
        number->put(width / 2, height / 2);
    }
    // Ranks 1 to 3 get a medal, from 4 on a number stands in its place, and 0 or less leaves both
    // blank.
    void show(int rank) {
        static constexpr const char* medals[] = {"image/common/1st.png", "image/common/2nd.png", "image/common/3rd.png"};
        medal->show(rank >= 1 && rank <= 3 ? medals[rank - 1] : "");
        number->show(rank > 3 ? std::to_string(rank) : "");
        // The number may take 1.1 times the width but is not scaled above 0.8: at width 64, digits
        // 128 wide get 70.4 / 128 = 0.55. The floor of 1 prevents a division by zero when there is
        // no text.
        number->scale = std::min(0.8f, width * 1.1f / std::max(number->width, 1.f));
    }
    const Ref<Image> medal = make<Image>();
    const Ref<Digits> number = make<Digits>("font/rank_num_yellow.png");
};

struct RankChange : Node {
    RankChange() {
        arrow->name = "arrow";
        number->name = "number";
        same->name = "same";
        same->show("-");
        same->scale = 0.9f;
        add(arrow);
        add(number);
        add(same);
    }
    void lay() {  // the number stands below, or beside it where there is more room
        // At 64 by 64 the arrow lies at (32, 45) and the number at (32, 19); at 100 by 40 they lie
        // at (30, 20) and (70, 20).
        Point middle{width / 2, height / 2}, off = width > height ? Point{-20, 0} : Point{0, 13};
        arrow->put(middle.x + off.x, middle.y + off.y);
        same->put(middle.x + off.x, middle.y + off.y);
        number->put(middle.x - off.x, middle.y - off.y);
    }
    void show(const Value& change) {
        int places = change.num();
        arrow->visible = places != 0;
        arrow->show(places > 0 ? "image/rank/rank_up.png" : "image/rank/rank_down.png");
        // An absent change and a change of 0 both give places == 0; change itself tells them
        // apart. 0 shows the dash and 持平, absence shows nothing. The next line reads
        // same->visible, so it has to be set first.
        same->visible = change && !places;
        number->show(places ? std::to_string(places) : same->visible ? "持平" : "");
    }
    const Ref<Image> arrow = make<Image>("", 34.f, 34.f);
    const Ref<Label> number = make<Label>(onPlate);
    const Ref<Digits> same = make<Digits>("font/rank_num_yellow.png");
};

// Hands the call on to the part's own lay(), which goes by the node's width and height and so has
// no use for the Element.
template <class Part> void lay(Part& part, const Element&) { part.lay(); }
Kind<PlayerHead> headKind("rankhead", lay);
Kind<RankOffice> officeKind("rankoffice", lay);
Kind<RankPlace> placeKind("rankplace", lay);
Kind<RankChange> changeKind("rankchange", lay);

}

void showPlayerCard(const Layout& ui, const Value& player, bool hideLevels) {
    // The clamp keeps quality within the numbers from which RankOffice builds its picture name; 0
    // becomes 1.
    int head = player["HeadId"].num(), quality = std::clamp<int>(player["OfficeQuality"].num(), 1, EOfficeQuality::MaxNum);
    if (ui.has("head")) ui.get<PlayerHead>("head")->show(player);
    if (ui.has("card")) ui.image("card")->show(qoIconHelper::getHeroCardIconPath(head));
    if (ui.has("office")) ui.get<RankOffice>("office")->show(player["OfficeId"].num(), quality);
    if (ui.has("level")) ui.digits("level")->show(hideLevels ? "==" : std::to_string(player["Level"].num()));
    if (ui.has("vip")) ui.digits("vip")->show(hideLevels ? "=" : std::to_string(player["VipLevel"].num()));
    if (ui.has("fv")) ui.digits("fv")->show(player["FV"].real());
    if (ui.has("figure")) {
        auto figure = ui.get<qoUIAnimation>("figure");
        figure->refreshHeroTemplateId(head);
        figure->play("idle", true);
    }
    if (!ui.has("name")) return;
    auto name = ui.label("name");
    name->show(firstSigns(player["RoleName"].text(), profile::LongestName));
    constexpr float Room = 168, Heading = 28, LongestChinese = 8;
    // Names in a style below size 28 are fitted to 168; from there on they get eight times their
    // size, so 28 gives 224.
    fitWidth(*name, name->style.size < Heading ? Room : LongestChinese * name->style.size);
    if (ui.has("office")) colorByQuality(*name, quality);
}

void showStanding(const Layout& ui, const Value& rankInfo) {
    ui.get<RankPlace>("place")->show(rankInfo["Rank"].num());
    if (ui.has("change")) ui.get<RankChange>("change")->show(rankInfo["RankChange"]);
}

void showLegionCard(const Layout& ui, const Value& legion) {
    ui.image("badge")->show(qoIconHelper::getLegionIconPath(legion["IconId"].num()));
    ui.digits("legionLevel")->show(legion["Level"].num());
    ui.label("legionName")->show(legion["LegionName"].text());
}

void pointBeyond(const Layout& ui, const char* list) {
    Node *above = ui.node("above").get(), *below = ui.node("below").get();
    breathe(*above);
    breathe(*below);
    // Raw pointers, because the callback is stored in the rows themselves and a Ref to them would
    // make a circle; the arrows come from the same layout.
    ui.rows(list)->scrolled = [above, below, rows = ui.rows(list).get()] {
        above->visible = rows->offset().y > 1;
        below->visible = rows->more(Scroll::Up) > 1;
    };
}

Value ownPlayerCard() {
    // Brings three sources together in the flat shape that showPlayerCard reads.
    Value card = {{"FV", g_Self->getFightValue()}};
    for (auto* field : {"PlayerId", "RoleName", "Level", "VipLevel", "HeadId", "HeadBorderId"})
        card.set(field, g_GameData["BaseInfo"][field]);
    for (auto* field : {"OfficeId", "OfficeQuality"}) card.set(field, g_GameData["OfficeBaseInfo"][field]);
    return card;
}

std::string rankValueText(ERankType type, const Value& value) {
    // A GameLevel value packs two numbers into one: 120004 splits into 12 and 4.
    return type == ERankType::GameLevel ? fmt::format("{}-{}", value.num() / 10000, value.num() % 10000) : value.text();
}

std::string timeOfDayText(const Value& timestamp) {
    // Seconds since midnight after the zone shift: 100000 with a shift of 28800 gives 128800 %
    // 86400 = 42400, which is 11:46.
    return SprintfHHMM(double((timestamp.whole() + kTimeHandler->getTimeZoneDelt()) % 86400));
}
std::string timeReachedText(const Value& timestamp) { return SprintfMMDD(timestamp.whole()) + " " + timeOfDayText(timestamp); }
std::string lastUpdateText(const Value& ranking) {
    return ranking["RankTime"] ? "约每小时更新一次排行榜，上次更新时间" + ranking["RankTime"].text() : "";
}
