// The hero temple: a room for each kind of hero, with what it gives now and at its next level.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/qoUIAnimation.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/qoHeroFragHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/battle/buffs.h"
#include "rules/common/constants.h"
#include "rules/temple/qoTempleTable.h"
#include "temple.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Keeps no copy of a room: room() finds the record of the current tab anew at each use, so a
// refresh after new data from the server is enough to show it. The methods that draw expect
// currTab to be one of the three rooms.
class qoHeroTempleWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override { refresh(); }
    Value room() const { return g_GameData["TempleInfo"].find("RoomType", currTab); }
    void showEffects() const;
    void showLevel(const qoTempleRecord& now) const;
    // Used twice, to grey the button and to refuse the tap, because a grey button still calls
    // onTouch.
    bool isAtTop() const { return room()["Level"].num() >= qoTempleTable.maxLevel(); }
    void onTouch() const;
    std::optional<Layout> ui;
};

// Without the server's record of a room there is nothing to show.
static Window<qoHeroTempleWnd> window("HeroTemple", FullScreen, [] { window.show().selectTab(ETempleRoomType::Force); });
void showHeroTempleWnd(ETempleRoomType room) {
    if (g_GameData["TempleInfo"].find("RoomType", room)) window.show().selectTab(room);
}

static Link way(
    "temple", [] { showHeroTempleWnd(ETempleRoomType::Force); }, EFuncType::Temple);

void qoHeroTempleWnd::init() {
    // The layout must be in place before initTab, since selecting a tab leads to refresh, which
    // draws into it.
    ui = load("xkbi/heroTemple.xkbi");
    ui->onTap("sacrifice", [this] { onTouch(); });
    initTab(*ui);
}

void qoHeroTempleWnd::refresh() {
    constexpr const char* gods[] = {"轩辕", "神农", "蚩尤"};
    // The rooms count from 1 and the array from 0, so room 1 takes gods[0]. The lists of a temple
    // record are indexed in the same way in showLevel.
    ui->label("god")->show(gods[currTab - 1] + std::string("之力"));
    ui->label("heading")->show(EHeroTypeDesc[currTab] + std::string("属性加成"));
    ui->image("statue")->show(fmt::format("ui/image/workshop/statue_{}.png", currTab));
    ui->node("sacrifice")->grey = isAtTop() ? Yes : AsAbove;
    showEffects();
    // A level that the table doesn't hold skips this part, and the level, attributes and scenery
    // stay as they were.
    if (auto* now = qoTempleTable.find(room()["Level"].num())) showLevel(*now);
    // The dots cover all rooms, not just the open one, so the player sees where else he has
    // fragments to offer.
    for (int type = ETempleRoomType::Force; type <= ETempleRoomType::Tili; type++)
        ui->get<Dot>("dot" + std::to_string(type))->show(kHeroFragHandler->getHeroCanTemple(type));
}

void qoHeroTempleWnd::showEffects() const {
    // Either buff may be missing from the table. Without a present one the effect reads as none;
    // without a next one both lines on it say that the top is reached.
    auto *now = qoBuffTable.find(room()["SkillId"].num()), *next = qoBuffTable.find(room()["NextSkillId"].num());
    ui->label("effect")->show(now ? now->description : "无");
    ui->node("opened")->visible = now;
    ui->label("nextEffect")->show(next ? next->description : "已满级");
    ui->label("opens")->show(next ? fmt::format("({}级开启)", room()["NextSkillUnlockLevel"].num()) : "已满级");
}

void qoHeroTempleWnd::showLevel(const qoTempleRecord& now) const {
    // At the top level the next record is the present one: with a maximum of 20, level 19 looks at
    // 20 and level 20 at itself.
    auto& next = qoTempleTable[std::min(now.lvl + 1, qoTempleTable.maxLevel())];
    auto &attrs = now.growth[currTab - 1], &nextAttrs = next.growth[currTab - 1];
    ui->digits("level")->show(now.lvl);
    ui->digits("nextLevel")->show(next.lvl);
    ui->rows("attrs")->fill(int(attrs.size()), [&](const Layout& row, int i) {
        // Pairs the attributes by type, not by position, as the two levels may list them
        // differently. One that the next level lacks shows its present value again.
        auto risen = std::ranges::find(nextAttrs, attrs[i].type, &TempleAttr::type);
        row.label("name")->show(getItemPropStr(attrs[i].type));
        row.label("now")->show(std::to_string(attrs[i].value));
        row.label("next")->show(std::to_string((risen == nextAttrs.end() ? attrs[i] : *risen).value));
    });
    const std::string& scene = now.backSprite[currTab - 1];
    ui->image("ground")->show("image/herodetail/temple/" + scene + ".jpg");
    // The middle entry only views the string inside the record, which outlives this call, so
    // nothing is copied.
    std::string_view motions[] = {"xuanyuan", scene, "chiyou"};  // only Shennong's changes with the level
    ui->get<qoUIAnimation>("spirit")->play(motions[currTab - 1], true);
}

void qoHeroTempleWnd::onTouch() const {
    if (isAtTop()) return showBubble("已满级");
    showHeroTempleSelectWnd(currTab);
}
