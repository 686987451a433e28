// The battle that the player sees. A mode says once what its fights are like, and starts each with the server's answer:
//
//   static CombatMode arenaFight(COMBAT_TYPE_ARENA, [](const Value& ack, const qoCombat& battle) {
//       WS_Arena_FightResult_Req(ack, battle.result);
//   }, [] { showBalance(); });
//   static Ack started(MSG_ID::WS_Arena_FightStart_Ack, [](const Value& ack) { arenaFight.start(ack["RetData"]); });
//   static Ack ended(MSG_ID::WS_Arena_FightResult_Ack, [](const Value& ack) { arenaFight.settled(ack); });
//
// The combat window asks for a frame after the other; what it shows it is told through a qoCombatView.
#pragma once
#include "rules/battle/qoCombat.h"
#include <set>

class CombatMode {
public:
    using Send = void (*)(const Value& ack, const qoCombat& battle);
    CombatMode(CombatType type, Send sendResult, void (*showSettlement)(), void (*goBack)() = nullptr)
        : type(type), sendResult(sendResult), showSettlement(showSettlement), goBack(goBack) {}
    // The line-up closes. more: what the answer doesn't say, as a boss's health. False: refused, and the player knows
    bool start(const Value& ack, CombatStart more = {});
    bool startInTheOpen(const Value& ack);  // after no line-up window, which would choose the field
    void settled(const Value& ack);         // the answer to the result, whose gains are taken in
    void settled(const Value& data, const Value& awards, int result = 0, int awardRank = 0);  // once that is done

    const CombatType type;
    const Send sendResult;  // none: nobody waits for it
    void (*const showSettlement)();
    void (*const goBack)();  // none: to where the line-up was opened
};

class qoCombatSystem {
public:
    bool isFighting() const { return phase != Phase::Left; }
    void update();  // a frame of the combat window: as many steps as real time asks for
    void pause(bool on);
    bool isPause() const;
    void setSpeed(int speed);
    void setAutoCombat(bool on);
    void talkOver();                             // of the closing talk
    void finish();                               // the field is left: heroes go, what settlements show stays
    bool isRepeated() const { return repeats; }  // the result: who waits in vain must be able to leave
    void newLine();                              // to the server: a result that was sent on the old one is never answered

    std::unique_ptr<qoCombat> battle;  // until the field is left
    qoCombatView* view = nullptr;      // the combat window's: it hears of a battle from its first moment
    int speed = COMBAT_SPEED_10;       // the player's choices
    bool autoCombat = false;
    int combatSceneId = 1, combatTalkId = 0;  // whoever begins a fight sets them, as the line-up window does

    // Of the fight that runs or ended last
    const CombatMode* mode = nullptr;
    Value ack, balanceAckData, awardList;
    int result = 0, awardRank = 0, backupRoleLevel = 0;
    bool beganInLineUp = false;
    std::set<int64_t> begun;  // the seeds of all of them, since the program started
private:
    friend class CombatMode;
    enum class Phase {
        Left,
        Fighting,
        Talking,   // the closing talk
        Reported,  // the result has been sent, and is sent again while nothing answers it
        GivenUp,   // the player is asked to leave, but an answer still counts
        Answered,  // the winners cheer
        Settled,   // the settlement is shown
    };
    void updateFight(double dt);
    void updateFinish(double dt);
    void send();
    void giveUp();
    bool waits() const { return phase == Phase::Reported || phase == Phase::GivenUp; }
    Phase phase = Phase::Left;
    bool paused = false, repeats = false;
    double due = 0, lastTime = -1, sinceTalk = 0, sinceSent = 0;
    int resends = 0;
};
inline qoCombatSystem g_CombatSystem;
qoCombatView* combatView();  // of the combat window, which is made if need be and ready for the next battle
