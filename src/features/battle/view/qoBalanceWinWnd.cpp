// After a fight that was won: how well, and what it brought.
#include "client/core/qoAudioSystem.h"
#include "client/core/qoMemoryManager.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "combatWindow.h"
#include "engine/EditBox.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gods/qoGodHandler.h"
#include "features/items/qoItem.h"
#include "features/lineup/lineup.h"
#include "features/rank/standings.h"
#include "features/tips/tips.h"
#include "features/worldmap/msg_World.h"
#include "qoBalanceHero.h"
#include "rules/common/filter.h"
#include "rules/common/trimmed.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "settlement.h"
#include <algorithm>
#include <optional>

class qoBalanceWinWnd : public qoBaseWnd {
public:
    void init() override;
    void onFrameUpdate(double) override;
    bool onBack() override {
        // Back is always taken as handled, though onReturn does nothing before the return button
        // has come out.
        onReturn();
        return true;
    }
    void refreshResultData(bool showTalk);
private:
    const Ref<Node> clock = make<Node>();
    bool hasNext() const;
    void refreshPlayer();
    void refreshHeros();
    void animEffect();
    void onNext();
    void onReturn();
    void onSend();

    // Empty until init loads it. It is kept because later refreshes look up further nodes by name.
    std::optional<Layout> layout;
    Ref<Image> title;
    std::vector<Ref<Node>> stars, awards;
    std::vector<Ref<qoBalanceHero>> heros;
    Ref<Button> btnDamageStat, btnNext, btnReturn;
    Ref<Node> talkBubble, talk;
    Ref<EditBox> edit;
    Ref<Label> lbTalk;
    Ref<Bar> exp;
    float besideNext = 0;
    bool checkedLevelUp = false;
};

static Window<qoBalanceWinWnd> window("BalanceWin", Dark | EveryFrame);
void showBalanceWin(bool withTaunt) { window.show().refreshResultData(withTaunt); }
void showBalance(bool withTaunt) {
    if (g_CombatSystem.result >= int(EBattleResult::Win1)) showBalanceWin(withTaunt);
    else showBalanceLose();
}

void qoBalanceWinWnd::init() {
    add(clock);
    Layout& ui = layout.emplace(load("xkbi/balance_win.xkbi"));
    title = ui.image("spriteTitle");
    btnDamageStat = ui.button("btnDamageStat");
    btnNext = ui.button("btnNext");
    btnReturn = ui.button("btnReturn");
    // The layout's own place for this button, beside btnNext. refreshResultData puts it back
    // there, or moves it to btnNext's place when there is no next level.
    besideNext = btnDamageStat->x;
    talkBubble = ui.node("btnTalk");
    talk = ui.node("talk");
    edit = ui.get<EditBox>("edit");
    lbTalk = ui.label("lbTalk");
    exp = ui.bar("exp");
    for (int i = 1; i <= 3; i++) stars.push_back(ui.node("star" + std::to_string(i)));
    for (int i = 1; i <= 6; i++) awards.push_back(ui.node("award" + std::to_string(i)));
    for (int i = 0; i < 5; i++) {
        heros.push_back(make<qoBalanceHero>());
        heros.back()->name = "hero" + std::to_string(i + 1);
        heros.back()->put(0, 95);
        ui.node("heros")->add(heros.back());
    }
    ui.node("shine")->run().turnBy(360, 5).repeat();
    btnDamageStat->tap = [] { showBalanceData(g_GameData["balanceData"], g_CombatSystem.mode->type); };
    btnNext->tap = [this] { onNext(); };
    btnReturn->tap = [this] { onReturn(); };
    ui.onTap("btnTalk", [this] {
        talk->visible = true;
        edit->edit();
    });
    // The assignment yields the handler it stores, so finishing the edit and tapping the button
    // both run onSend.
    ui.onTap(
        "btnSend", edit->done = [this] { onSend(); });
}

// True when the fight was the last level of its force and the next force can be seen but has no
// stars yet. Once a star is won there, replaying the old last level no longer counts as opening a
// chapter. Nightmare levels never do.
static bool opensChapter(const Value& fight) {
    ELevelType mode = fight["LevelType"].num();
    int force = fight["ForceId"].num();
    if (mode == ELevelType::Nightmare || fight["LevelId"].num() != kWarPathHandler->getLastLevelId(force)) return false;
    return kWarPathHandler->isVisibleForce(mode, force + 1) && kWarPathHandler->getForceStarCount(mode, force + 1) == 0;
}

// This win has opened another level: the next one, or the first of the next chapter.
bool qoBalanceWinWnd::hasNext() const {
    if (g_CombatSystem.mode->type != COMBAT_TYPE_LEVEL) return false;
    const Value& ack = g_CombatSystem.balanceAckData;
    ELevelType mode = ack["LevelType"].num();
    int won = ack["LevelId"].num(), now = kWarPathHandler->levelModes[std::clamp(int(mode), 0, 3)].curLevelId;
    // Winning 7 opens the next level if the current one is now 8, or 10 in Elite. A replay of 7
    // while the current level is 20 offers nothing, unless opensChapter finds a new chapter.
    return won != 0 && (now == won + 1 || (mode == ELevelType::Elite && now == won + 3) || opensChapter(ack));
}

void qoBalanceWinWnd::refreshResultData(bool showTalk) {
    hideCombatUI();
    hideCombatHeros();
    g_MemMgr.testFreeUnusedMem();
    talkBubble->visible = talk->visible = showTalk;
    lbTalk->show("你赢了!点击此处说点胜利感言吧！");
    edit->show("");
    btnDamageStat->visible = btnReturn->visible = true;
    btnNext->visible = hasNext();
    btnDamageStat->x = btnNext->visible ? besideNext : btnNext->x;
    refreshPlayer();
    refreshHeros();

    const Value& list = g_CombatSystem.awardList;
    for (int i = 0; i < int(awards.size()); i++) {
        awards[i]->visible = i < int(list.size());
        // The cast is unchecked: the layout's award1 to award6 must be qoItem nodes.
        if (awards[i]->visible) static_cast<qoItem&>(*awards[i]).refreshAward(list[i]);
    }
    layRow(awards, 490, 40);
    layout->node("nothing")->visible = list.size() == 0;
    // The result is held to 1 to 3, so a picture exists for it and the number of stars agrees with
    // the title.
    int grade = std::clamp(g_CombatSystem.result, 1, 3);
    title->show("image/balance/balance_star" + std::to_string(grade) + ".png");
    for (int i = 0; i < 3; i++) stars[i]->visible = i < grade;
    animEffect();
    // Lets onFrameUpdate look again for a level-up after this win, as the window is used for one
    // win after another.
    checkedLevelUp = false;
}

void qoBalanceWinWnd::refreshPlayer() {
    Value base = g_GameData["BaseInfo"];
    int gained = g_CombatSystem.balanceAckData["RoleExp"].num(), level = g_Self->getLevel(), need = qoPlayerUpgradeTable.getExpNeed(level);
    showPlayerCard(*layout, base);
    layout->label("lbExp")->show(gained > 0 ? "经验+" + std::to_string(gained) : "");
    // A run from the last showing could still be moving the bar, so it ends before the new fills
    // are queued.
    exp->stop();
    exp->show(0);
    Run& run = exp->run();
    auto fill = [&](double to, float seconds) { run.glide([this, to](float t) { exp->show(to * t); }, seconds); };
    // One full second for each level gained since the backup, then the rest: from 10 to 12 the bar
    // fills twice and ends at Exp / need. Without a gain the last fill takes 0.01 s, so the bar is
    // simply there. A level without a need shows it full.
    for (int i = g_CombatSystem.backupRoleLevel; i < level; i++) fill(1, 1);
    fill(need > 0 ? base["Exp"].real() / need : 1, gained > 0 ? 1 : 0.01f);
}

// The player's own, also where friends or comrades have won after them.
static std::vector<HeroFight> ownHeroes(const qoCombat& battle) {
    ForceType me = battle.getMyForceType();
    bool helped = battle.start.level == ELevelType::Nightmare || battle.start.type == COMBAT_TYPE_LEGIONDISPUTE;
    // The result's list is used for ordinary fights, and for helped ones still in the first
    // section. In a later section the player's own heroes have to be gathered from allHeros
    // instead.
    if (!helped || battle.getCombatPlayer(me).curSection == 1)
        return battle.result.heros[me == ForceType::Left ? 0 : 1];  // he may watch how he has defended himself
    std::vector<HeroFight> first;
    for (auto& hero : battle.allHeros) {  // which begins with the first wave of the left side
        // Stops at the first hero of the other side, so if the player isn't on the left the list
        // stays empty and no cards are shown.
        if (hero->forceType != me) break;
        first.push_back({.templateId = hero->templateId, .died = hero->isDie()});  // he may only have run out of rounds
    }
    return first;
}

// The first hero stands on the right, as in the fight.
void qoBalanceWinWnd::refreshHeros() {
    for (auto& card : heros) card->visible = false;
    const qoCombat* battle = g_CombatSystem.battle.get();
    if (!battle) return;
    auto own = ownHeroes(*battle);
    int count = std::min(int(own.size()), 5);
    // Fills from the back: with three heroes the first goes to heros[2] and the third to heros[0],
    // while heros[3] and heros[4] stay hidden.
    for (int i = 0; i < count; i++) heros[count - 1 - i]->refresh(own[i].templateId, own[i].mvp, own[i].died);
    layRow({heros.begin(), heros.end()}, 430, 18);
}

void qoBalanceWinWnd::animEffect() {
    // Stars come first, then heroes, awards and the buttons. As btnReturn is last, its appearance
    // also tells onReturn and onFrameUpdate that the show is over.
    Reveal reveal{*clock};
    for (auto& star : stars) reveal.next(*star, 0.25f, [] { g_Audio.playSound("audio/sound/ui_xingji.mp3"); });
    for (auto& card : heros)
        reveal.next(*card, 0.125f, [card = card.get()] {
            // Started as the card is revealed, not in refresh, so that the bar doesn't fill before
            // it can be seen.
            card->animHeroExpUp();
            card->animSkillExpUp();
        });
    for (auto& award : awards) reveal.next(*award);
    for (auto& button : {btnDamageStat, btnNext, btnReturn}) reveal.next(*button);
}

// Once the way out is open: what else there is to celebrate.
void qoBalanceWinWnd::onFrameUpdate(double) {
    if (checkedLevelUp || !btnReturn->visible) return;
    // Set before the checks, so they run once for each win and not on every frame.
    checkedLevelUp = true;
    // A level-up window goes first. Returning here leaves getnewGodId as it is, so the new god
    // isn't lost and can be shown at a later check.
    if (checkShowLevelUpWnd()) return;
    // The exchange takes the id and clears it, so a god is announced once; 0 means that there is
    // none.
    if (int god = std::exchange(kGodHandler->getnewGodId, 0)) showNewGodWnd(god);
}

void qoBalanceWinWnd::onReturn() {
    if (!btnReturn->visible) return;
    closeSettlement(*this);
    returnToMode(true);
}

void qoBalanceWinWnd::onNext() {
    // Read before the settlement closes, because the choice of the next level below still needs
    // it.
    Value ack = g_CombatSystem.ack;
    closeSettlement(*this);
    gotoPrevWnd();
    // This leaves before any level is opened and before Event_BalanceOver_Win is sent.
    if (kFriendHandler->haveNewBoss()) return;  // he finds the map again when he has seen to him
    ELevelType mode = ack["LevelType"].num();
    int force = ack["ForceId"].num();
    // A new chapter opens on its map. Otherwise the dialog goes to curLevelId, not to the won
    // level plus one, so it also fits where Elite goes on by three.
    if (opensChapter(ack)) showWarForce(mode, force + 1, enterWayOfWarForce());
    else showLevelDialog(mode, force, kWarPathHandler->levelModes[std::clamp(int(mode), 0, 3)].curLevelId);
    sendEvent(Event_BalanceOver_Win);
}

void qoBalanceWinWnd::onSend() {
    // Trimmed first, so that a text of spaces alone counts as empty. The input then stays open for
    // another try.
    std::string text = trimmed(edit->text);
    if (text.empty()) return showBubble("请输入发送内容");
    lbTalk->show(text);
    // The player sees his words as he typed them, while the server gets what repValidText makes of
    // them.
    WS_WorldRes_Taunt_Req(g_CombatSystem.balanceAckData["NodeId"].num(), repValidText(text));
    talk->visible = false;
}
