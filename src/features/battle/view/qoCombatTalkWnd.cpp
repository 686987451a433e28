// Heroes who stop a battle to talk: when a wave comes on, before some rounds, and after a victory. The battle waits until the
// player has touched all their lines away.
#include "client/ui/Speakers.h"
#include "client/ui/Window.h"
#include "combatWindow.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/tips/tips.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/keyed.h"
#include <algorithm>
#include <set>

constexpr int AfterWin = 100;

class qoCombatTalkWnd : public qoBaseWnd {
public:
    void init() override;
    bool onBack() override {
        goOn();
        return true;
    }
    bool say(int section, int round);  // false: nobody has anything to say
private:
    void goOn();
    Speakers speakers;
    Value content;
    int curStep = 0;
};

static Window<qoCombatTalkWnd> window("CombatTalk", 0);
static std::set<int> talkedRounds;  // of this wave

// ---- Which battles talk

static Value talkOf(int id) { return keyed("config/combattalk").find("id", id)["talk"]; }

// Those of a normal level until it is won, and a new player's first battle.
static bool isSilent() {
    auto& system = g_CombatSystem;
    if (system.combatTalkId == FirstBattleTalk) return false;
    if (!system.mode || system.mode->type != COMBAT_TYPE_LEVEL || system.ack["LevelType"].num() != ELevelType::Normal) return true;
    return kWarPathHandler->getLevelStar(ELevelType::Normal, system.ack["ForceId"].num(), system.ack["LevelId"].num()) > 0;
}

static bool introduceBoss(int section) {
    auto& system = g_CombatSystem;
    if (system.combatTalkId == FirstBattleTalk || !qoForceSetTable[system.ack["LevelId"].num()].showBoss) return false;
    const qoHero* boss = system.battle ? system.battle->getBossHero() : nullptr;
    if (!boss || system.battle->fastResulting()) return false;
    showShowNewBossWnd(boss->templateId, section, 0);  // it holds the battle, and asks for the round's talk when it closes
    return system.isPause();
}

bool startCombatTalk(int section) {
    talkedRounds.clear();
    if (isSilent()) return false;
    return introduceBoss(section) || window.get().say(section, 0);
}

bool roundCombatTalk(int section, int round) {
    return !isSilent() && talkedRounds.insert(round).second && window.get().say(section, round);
}

bool finishCombatTalk() {
    return !isSilent() && g_CombatSystem.battle->result.winForce == int(ForceType::Left) && window.get().say(1, AfterWin);
}

// ---- A talk

void qoCombatTalkWnd::init() {
    Layout ui = load("xkbi/combat_talk.xkbi");
    speakers = Speakers(ui);
    ui.onTap("btnTouch", [this] { goOn(); });
}

// As long as the others fight on, he says nothing more, and nobody answers him.
static bool isDeadEnemy(const Value& speaker) {
    if (speaker["dir"].num() == 1 || !g_CombatSystem.battle) return false;
    Targets enemies = g_CombatSystem.battle->getHeros(ForceType::Right);
    std::erase_if(enemies, [&](auto* hero) { return hero->templateId != speaker["avatarId"].num(); });
    return !enemies.empty() && std::ranges::all_of(enemies, &qoHero::isDie);
}

bool qoCombatTalkWnd::say(int section, int round) {
    content = {};
    for (Value moment : talkOf(g_CombatSystem.combatTalkId))
        if (moment["triggerRound"].num() == round && (round == AfterWin || moment["section"].num() == section)) {
            content = moment["content"];
            break;
        }
    curStep = 0;
    if (round != AfterWin)
        for (Value line : content)
            if (isDeadEnemy(line)) return false;
    if (!speakers.show(content[0])) return false;
    g_CombatSystem.pause(true);
    hideCombatUI();
    window.show();
    return true;
}

void qoCombatTalkWnd::goOn() {
    if (!isShow() || speakers.show(content[++curStep])) return;
    hide();
    g_CombatSystem.pause(false);
    showCombatUI();
    g_CombatSystem.talkOver();  // of a battle that is over
}
