// A chapter's map in one mode: its levels on their road, its star chests, its treasure, and what the first passage brings.
#include "base/Store.h"
#include "campaign.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/city/qoLinkHelper.h"
#include "features/guide/guide.h"
#include "features/guide/qoGuide.h"
#include "features/items/qoItem.h"
#include "features/task/claimed.h"
#include "features/task/msg_TargetTask.h"
#include "qoExpBonus.h"
#include "qoTreaSureHandler.h"
#include "qoWarForceTeam.h"
#include "qoWarLevelTag.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>
#include <fmt/core.h>

// One window serves the different chapters and modes. gotoForce() sets both and has showMap()
// build the nodes of the map; refresh() then updates what stands there and can be repeated without
// rebuilding.
class qoWarForceWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    bool onBack() override;
    void gotoForce(ELevelType mode, int force, EForceEnterWay way);
    EForceEnterWay enterWay = EForceEnterWay::Normal;
private:
    struct Chest {
        Ref<Button> button;
        Ref<Node> light;
        Ref<Digits> need;
    };
    void showMap();
    void showTreasure();
    void showChest(int box, int need);
    void updateFirstPanel();
    void onFirstAward();
    std::string obstacleAhead() const;  // to the next chapter; "" when there is none
    void onRight();
    void checkFirstTalk();

    ELevelType levelType = 0;
    int forceId = 0;
    const qoTargetTaskRecord* target = nullptr;  // what its first passage pays
    Ref<Node> map, treasureAt, first, taken;
    std::optional<Layout> treasure;  // its tag, once it is open
    std::vector<Ref<qoWarLevelTag>> stages;
    Ref<qoWarForceTeam> team;
    Ref<Label> name;
    Ref<Image> mode;
    Ref<qoExpBonus> bonus;
    Ref<Digits> stars;
    Chest chests[3];
    std::vector<Ref<Node>> awards;
    Ref<Button> btnLeft, btnRight, btnFirst;
};

static Window<qoWarForceWnd> window("WarForce", FullScreen);

bool mayEnterForce(ELevelType mode, int force) {
    if (kWarPathHandler->isVisibleForce(mode, force)) return true;
    int level = qoForceTable[force].loginLevel;
    // When the chapter is among the visible ones in Normal and the player's level is too low, the
    // bubble names the level. In other cases it points to the chapters before.
    bool reached = mode == ELevelType::Normal && kWarPathHandler->levelModes[mode].visibleForces.count(force);
    showBubble(reached && g_Self->getLevel() < level ? fmt::format("角色等级{}级开启{}", level, qoForceTable.getRecordName(force))
                                                     : "前置章节通关后解锁");
    return false;
}

void showWarForce(ELevelType level, int force, EForceEnterWay way) {
    if (mayEnterForce(level, force)) window.show().gotoForce(level, force, way);
}
EForceEnterWay enterWayOfWarForce() { return window.get().enterWay; }
void hideWarForce() { window.hide(); }

static Link links[] = {
    {"forceTreasure",
     [] {
         showWarForce(ELevelType::Normal, 1);
         showTreasureWnd(1, ELevelType::Normal);
     }},
    {"normalSweep",
     [] {
         constexpr int worthASweep = 10003;
         auto& now = kWarPathHandler->levelModes[ELevelType::Normal];
         showWarForce(ELevelType::Normal, 1);
         // In chapter 1 the level reached sets the limit: with 10002 current, 10002 opens, with
         // 10007 it is 10003. From chapter 2 on it is 10003 in any case.
         showLevelDialog(ELevelType::Normal, 1, now.curForceId > 1 ? worthASweep : std::min(now.curLevelId, worthASweep));
     }},
};

void qoWarForceWnd::init() {
    Layout ui = load("xkbi/warforce.xkbi");
    map = ui.node("map");
    name = ui.label("name");
    mode = ui.image("mode");
    bonus = ui.get<qoExpBonus>("bonus");
    stars = ui.digits("starCount");
    team = make<qoWarForceTeam>();
    ui.node("team")->add(team);
    for (int box = 1; box <= 3; box++) {
        std::string number = std::to_string(box);
        chests[box - 1] = {ui.button("chest" + number), ui.node("light" + number), ui.digits("need" + number)};
        chests[box - 1].light->children()[0]->run().turnBy(360, 5).repeat();
        awards.push_back(ui.node("award" + number));
    }
    first = ui.node("first");
    taken = ui.node("taken");
    btnFirst = ui.button("btnFirst");
    btnFirst->tap = [this] { onFirstAward(); };
    btnLeft = ui.button("btnLeft");
    btnRight = ui.button("btnRight");
    btnLeft->tap = [this] { showWarForce(levelType, forceId - 1, enterWay); };
    btnRight->tap = [this] { onRight(); };
}

// Entered the normal way, it goes on to showWarPath() for this chapter; entered otherwise, it just
// closes.
bool qoWarForceWnd::onBack() {
    hide();
    if (enterWay == EForceEnterWay::Normal) showWarPath(levelType, forceId);
    return true;
}

// The order counts: showMap() and refresh() read the mode and chapter, and refresh() fills the
// tags showMap() has made.
void qoWarForceWnd::gotoForce(ELevelType to, int force, EForceEnterWay way) {
    enterWay = way;
    levelType = to;
    forceId = force;
    mode->show(fmt::format("image/warpath/forcedetail/fd_mode_{}.png", int(to)));
    name->show(qoForceTable.getRecordName(force));
    showMap();
    refresh();
    checkFirstTalk();
}

// ---- The map

void qoWarForceWnd::showMap() {
    // The tags go together with the map. Left in stages, those of the former chapter would be
    // refreshed and counted as occupied room.
    map->clear();
    stages.clear();
    Layout ui(fmt::format("xkbi/warforce_{}.xkbi", qoForceTable[forceId].bgId));
    map->add(ui.root());
    for (auto* level : qoForceSetTable.getForceLevelRecordList(forceId)) {
        // A level's id is its chapter times 10000 plus its number, so 30005 stands at "stage5".
        // The node merely marks the place: the tag takes over its position and side, and it is
        // removed. The Ref keeps it readable for the depth below, where y 200 gives 520 and y 500
        // gives 220.
        Ref<Node> place = ui.node("stage" + std::to_string(level->id % 10000));
        auto tag = make<qoWarLevelTag>(levelType, level->id);
        tag->put(place->x, place->y);
        tag->side = place->side;
        place->remove();
        map->add(tag, int(720 - place->y));  // who stands lower stands in front
        stages.push_back(tag);
    }
    treasureAt = ui.node("treasure");
    // The old tag belonged to the former map, so showTreasure() has to build a new one.
    treasure.reset();
}

// What has never been hunted for is discovered: a trail leads there.
void qoWarForceWnd::showTreasure() {
    if (levelType != ELevelType::Normal || !kTreaSureHandler->isOpen(forceId)) return;
    // True while the player has not hunted here. The trail plays just when the tag is built, not
    // at later refreshes; after the first hunt the title goes, too.
    bool found = kTreaSureHandler->getTreaSureInfoById(forceId).count == 0;
    if (!treasure) {
        Layout& ui = treasure.emplace("xkbi/tb_treasuretag.xkbi");
        treasureAt->add(ui.root());
        ui.root()->put(0, 0);
        ui.onTap("btn", [this] { showTreasureTipWnd(forceId, levelType); });
        if (found)
            reveal(0,
                   {{ui.node("dot1"), 0.3f}, {ui.node("dot2"), 0.3f}, {ui.node("dot3"), 0.3f}, {ui.node("btn"), 0}, {ui.node("title"), 0}});
    }
    treasure->get<Dot>("notify")->show(kTreaSureHandler->hasRedPoint(forceId));
    if (!found) treasure->node("title")->visible = false;
}

// Outside Normal the next chapter must first be beaten one mode lower: from chapter 3 in Elite,
// chapter 4 in Normal. After that come the player's level and last the levels of this chapter.
std::string qoWarForceWnd::obstacleAhead() const {
    int next = forceId + 1, level = qoForceTable[next].loginLevel;
    if (kWarPathHandler->isVisibleForce(levelType, next)) return "";
    if (levelType != ELevelType::Normal && !kWarPathHandler->isBossLevelPass(levelType - 1, next))
        return levelType == ELevelType::Elite ? "请先通关下个章节普通模式" : "请先通关下个章节精英模式";
    return g_Self->getLevel() < level ? fmt::format("角色{}级开启新章节", level) : "通关本章节后才能进入新章节！";
}

void qoWarForceWnd::onRight() {
    // gotoForce() is called directly, since obstacleAhead() has made the check that showWarForce()
    // would repeat.
    if (std::string why = obstacleAhead(); !why.empty()) showBubble(why);
    else gotoForce(levelType, forceId + 1, enterWay);
}

// ---- Around it

void qoWarForceWnd::refresh() {
    if (!forceId) return;
    showTreasure();
    bonus->refresh();
    std::vector<Box> occupied;
    if (bonus->visible) occupied.push_back(bonus->bounds());
    // The rooms are all gathered before a tag is refreshed, so each tag gets the full list, its
    // own room included.
    for (auto& stage : stages) occupied.push_back(stage->room());
    for (auto& treasure : treasureAt->children())
        occupied.push_back(
            {treasureAt->bounds().x - treasure->width / 2, treasureAt->y - treasure->height / 2, treasure->width, treasure->height});
    for (auto& stage : stages) stage->refresh(enterWay, occupied);
    auto needs = qoForceSetTable.getNeedStarCount(levelType, forceId);
    for (int box = 1; box <= 3; box++) showChest(box, needs[box - 1]);
    stars->show(
        fmt::format("{}/{}", kWarPathHandler->getForceStarCount(levelType, forceId), kWarPathHandler->getForceStarMax(levelType, forceId)));
    btnLeft->visible = forceId > qoForceTable.getMinForceId();
    btnRight->visible = forceId < qoForceTable.getMaxForceId();
    btnRight->grey = obstacleAhead().empty() ? AsAbove : Yes;
    team->visible = levelType == ELevelType::Nightmare;
    if (team->visible) team->refresh(forceId);
    updateFirstPanel();
}

void qoWarForceWnd::showChest(int box, int need) {
    // The numbers are part of the picture's name, so they cannot change without the pictures: a
    // ready second chest shows giftbox22. Claimed is tested first, because a claimed chest with
    // enough stars would otherwise read as Ready.
    enum Status { Pending = 1, Ready = 2, Claimed = 3 };
    auto& chest = chests[box - 1];
    Status status =
        kWarPathHandler->isGetForceAward(levelType, forceId, need) ? Claimed
        : kWarPathHandler->getForceStarCount(levelType, forceId) < need
            ? Pending
            : Ready;
    chest.button->show(fmt::format("image/warpath/forcedetail/giftbox{}{}.png", box, int(status)));
    chest.light->visible = status == Ready;
    chest.need->show(need);
    // need and status are copied into the tap, which stays right because each refresh sets it
    // anew. A pending chest opens the award view too.
    chest.button->tap = [this, need, status] {
        if (status == Claimed) showBubble("已领取奖励");
        else showForceAward(levelType, forceId, need);
    };
}

static bool isPassed(ELevelType mode, int force) { return kWarPathHandler->getForceDetail(mode, force)["Passed"].num() != 0; }

void qoWarForceWnd::updateFirstPanel() {
    target = std::ranges::find_if(qoTargetTaskTable, [this](auto& row) { return row.type == levelType && row.param2 == forceId; });
    // end() points to no record, so it becomes null, which the check below and onFirstAward() test
    // for.
    if (target == qoTargetTaskTable.end()) target = nullptr;
    first->visible = target;
    if (!target) return;
    for (size_t i = 0; i < awards.size(); i++) {
        awards[i]->visible = i < target->award.size();
        if (awards[i]->visible) static_cast<qoItem&>(*awards[i]).refreshAward(target->award[i]);
    }
    // The mark and the button exclude each other. Until the chapter is passed the button is grey
    // and onFirstAward() says why.
    taken->visible = isTargetClaimed(target->type, target->id) && isPassed(levelType, forceId);
    btnFirst->visible = !taken->visible;
    btnFirst->grey = isPassed(levelType, forceId) ? AsAbove : Yes;
}

void qoWarForceWnd::onFirstAward() {
    if (!target) return;
    if (!isPassed(levelType, forceId)) return showBubble("通关本章所有关卡获得奖励");
    if (isTargetClaimed(target->type, target->id)) return showBubble("奖励已经领取");
    WS_TargetTask_Award_Req(target->id);
}

// Somebody tells the chapter's story to whoever comes for the first time.
void qoWarForceWnd::checkFirstTalk() {
    // Kept per account, server and chapter, so another account on the same device can hear the
    // story again.
    std::string key = fmt::format("{}_{}_level{}", g_Login.account, g_Login.lastServerId, forceId);
    // The first level of chapter 3 is 30001; once it is won, the story is no longer told, even if
    // nothing was stored.
    if (levelType != ELevelType::Normal || !g_Guide->mayTalk() || kWarPathHandler->blevelPassed(forceId, forceId * 10000 + 1) ||
        !qoGameCore::getConfigValue(key).empty())
        return;
    // The key is written in the callback, not here. Until that has run, the next visit can start
    // the talk again.
    showGuideTalkWnd(10000 + forceId, {this, [key] { qoGameCore::setConfigValue(key, 1); }}, true);
}
