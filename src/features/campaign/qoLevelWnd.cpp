// One level: its story, what it may bring, and the ways to get it.
#include "campaign.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "features/lineup/embattle.h"
#include "levelRules.h"
#include "msg_GameLevel.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <fmt/core.h>

// Keeps one level in `at` and draws everything from it. present() stores the level and the award
// sought and then calls refresh(), while the taps set up in init() read `at` when they fire, so
// they act on the level shown last.
class qoLevelWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const LevelAt& level, const Award& sought);
private:
    void showAwards();
    void updateSweep();
    void showSweeps();
    void onAttack();
    void onSweep(int count);
    int batch() const;  // how many at once

    LevelAt at;
    Award wanted;  // what the player looks for, when that brought him here
    Ref<Image> rank;
    Ref<Label> name, desc1, desc2, entries, tip, resets;
    Ref<Stars> stars;
    Ref<Digits> tili, exp, gold, skill;
    std::vector<Ref<Node>> awards;
    Ref<Button> btnReset, btnSweep, btnBatchSweep, btnAttack;
};

static Window<qoLevelWnd> window("Level", Dark | Outside);
void showLevelDialog(ELevelType level, int force, int levelId, const Award& wanted) {
    window.show().present({level, force, levelId}, wanted);
}
void hideLevelDialog() { window.hide(); }

void qoLevelWnd::init() {
    Layout ui = load("xkbi/level.xkbi");
    rank = ui.image("rank");
    stars = ui.get<Stars>("stars");
    name = ui.label("name");
    desc1 = ui.label("desc1");
    desc2 = ui.label("desc2");
    entries = ui.label("entries");
    tip = ui.label("tip");
    resets = ui.label("resets");
    tili = ui.digits("tili");
    exp = ui.digits("exp");
    gold = ui.digits("gold");
    skill = ui.digits("skill");
    btnReset = ui.button("btnReset");
    btnSweep = ui.button("btnSweep");
    btnBatchSweep = ui.button("btnBatchSweep");
    btnAttack = ui.button("btnAttack");
    for (int i = 1; i <= 5; i++) awards.push_back(ui.node("award" + std::to_string(i)));
    btnAttack->tap = [this] { onAttack(); };
    btnSweep->tap = [this] { onSweep(1); };
    btnBatchSweep->tap = [this] { onSweep(batch()); };
    btnReset->tap = [this] { askReset(at); };
}

void qoLevelWnd::present(const LevelAt& level, const Award& sought) {
    at = level;
    wanted = sought;
    refresh();
}

void qoLevelWnd::refresh() {
    auto& row = qoForceSetTable[at.level];
    rank->visible = at.isGeneral();
    rank->show(at.level == kWarPathHandler->getLastLevelId(at.force)
                   ? "image/warpath/level/level_enemyType2.png"
                   : "image/warpath/level/level_enemyType1.png");
    name->show(row.name);
    desc1->show(row.desc1);
    desc2->show(row.desc2);
    stars->show(kWarPathHandler->getLevelStar(at.mode, at.force, at.level), 3);
    showMoney(*tili, {ECommonAwardType::Tili, 0, getNeedTili(at)}, "yellow");
    showAwards();
    updateSweep();
}

void qoLevelWnd::showAwards() {
    auto& drops = qoForceSetTable.getLevelAwardItems(at.level, at.mode);
    for (size_t i = 0; i < awards.size(); i++) {
        awards[i]->visible = i < drops.size();
        if (awards[i]->visible) static_cast<qoItem&>(*awards[i]).refreshAward(drops[i]);
    }
    layRow(awards, 314, 12);
    auto& gains = qoForceSetTable[at.level].in(at.mode);
    exp->show("+" + std::to_string(gains.roleExp));
    gold->show("+" + std::to_string(gains.awardGold));
    skill->show("+" + std::to_string(gains.heroSP));
}

// Soldiers are only fought. A general who has been beaten with three stars can be left to the troops.
void qoLevelWnd::updateSweep() {
    int stars = kWarPathHandler->getLevelStar(at.mode, at.force, at.level);
    // Normal shows no daily limit, so the entries and the reset button belong to the other modes.
    // swept asks for three stars in this very mode, not in another.
    bool daily = at.mode != ELevelType::Normal, swept = at.isGeneral() && stars == 3;
    int left = kWarPathHandler->fightsLeft(at.mode, at.force, at.level), most = qoForceTable[at.force].entries(at.mode);
    entries->visible = daily;
    entries->show(fmt::format("今日可挑战次数:{}/{}", std::max(left, 0), most));
    btnAttack->visible = !daily || left > 0;
    // Attack and reset replace each other: with 2 fights left attack shows, with 0 reset does.
    // Zero resets left turns the button grey, while a negative number leaves it as it is and hides
    // the count below.
    btnReset->visible = daily && left <= 0;
    btnReset->grey = resetsLeft(at) == 0 ? Yes : AsAbove;
    resets->visible = btnReset->visible && swept && resetsLeft(at) >= 0;
    resets->show(fmt::format("(今日可重置{}次)", resetsLeft(at)));
    // Because attack has to be visible, a daily level without fights left offers no sweep either.
    btnSweep->visible = btnBatchSweep->visible = swept && btnAttack->visible && at.mode != ELevelType::Nightmare;
    tip->visible = at.isGeneral() && at.mode != ELevelType::Nightmare && stars > 0 && !swept;
    tip->show("【无人阵亡即获三星，三星后可扫荡】");
    tip->x = daily ? 530.f : 410.f;  // beside the entries
    // showSweeps() sets the tip again for its own purpose, so it has to run after the lines above.
    if (btnSweep->visible) showSweeps();
    layRow({btnReset, btnSweep, btnBatchSweep, btnAttack}, btnSweep->visible ? 470.f : 410.f, 14);
}

// Two conditions open sweeping: the second chapter's boss beaten in Normal, and the VIP level from
// the table. Either one is enough for a single sweep, the batch takes both. With the boss beaten
// and the VIP level too low, btnSweep works and btnBatchSweep does not.
void qoLevelWnd::showSweeps() {
    int level = qoVipTable.minlevelSweepOpenlv();
    bool chapters = kWarPathHandler->isBossLevelPass(ELevelType::Normal, 2), vip = g_Self->getVipLevel() >= level;
    btnSweep->enabled = chapters || vip;
    btnBatchSweep->enabled = chapters && vip;
    btnBatchSweep->titled(at.mode == ELevelType::Normal ? "扫荡10次" : fmt::format("扫荡{}次", batch()));
    tip->visible = !(chapters && vip);
    if (at.mode != ELevelType::Normal) tip->show(fmt::format("【玩家通过第二章或Vip{}级解锁扫荡】", level));
    else if (!chapters && !vip) tip->show(fmt::format("【玩家通过第二章且达到Vip{}解锁十连扫荡】", level));
    else tip->show(chapters ? fmt::format("【达到Vip{}解锁十连扫荡】", level) : "【通过第二章解锁扫荡10次】");
}

// The button's title and its tap both take the number from here, so they agree. Outside Normal it
// is whatever number of fights is left: 3 left make one batch of 3.
int qoLevelWnd::batch() const { return at.mode == ELevelType::Normal ? 10 : kWarPathHandler->fightsLeft(at.mode, at.force, at.level); }

void showEmbattleLevel(ELevelType mode, int force, int level) {
    auto& troop = qoForceSetTable.getLevelHeroList(level, mode);
    int loginLevel = qoForceTable[force].loginLevel, face = 0;
    // The first hero is the fallback and a boss replaces it. Templates 5, 7 and 9 with 7 as the
    // boss give 5, then 7, and 9 changes nothing; with several bosses the last one wins.
    for (auto& hero : troop)
        if (!face || hero.boss) face = hero.templateId;
    // Emptied before the formation opens, so that the ids sent with the fight do not include
    // players left from an earlier one.
    kHired->players.clear();
    // way is read while this call is being built, so leaving leads back to the chapter with the
    // way it was entered. kHired->ids() is read when the fight starts.
    embattle(
        {.enemy = qoForceSetTable.getRecordName(level),
         .face = qoIconHelper::getHeroIconPath(face),
         .enemies =
             [&troop] {
                 std::vector<Standing> heroes;
                 for (auto& hero : troop) heroes.push_back({hero.formationIndex, hero.templateId});
                 return heroes;
             },
         .scene = qoForceSetTable.getSceneId(level),
         .talk = level,
         .team = mode == ELevelType::Nightmare,
         .refusal = [loginLevel]() -> std::string {
             return g_Self->getLevel() < loginLevel ? "玩家" + std::to_string(loginLevel) + "级才能进入该关卡" : "";
         },
         .fight = [=] { WS_GameLevel_FightStart_Req(force, level, mode, kHired->ids()); },
         .leave = [=, way = enterWayOfWarForce()] { showWarForce(mode, force, way); }});
}

void qoLevelWnd::onAttack() {
    if (!canPayLevel(at) || !hasEntries(at)) return;
    hide();
    hideWarForce();
    showEmbattleLevel(at.mode, at.force, at.level);
}

void qoLevelWnd::onSweep(int count) {
    // The cost and the tickets are checked for the whole count. hasEntries() gets none, as batch()
    // outside Normal is already the number of fights left.
    if (!canPayLevel(at, count) || !hasSweepTickets(count) || !hasEntries(at)) return;
    hide();
    WS_GameLevel_SaoDang_Req(at.force, at.level, at.mode, count, wanted);
}
