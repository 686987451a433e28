// Fights for nothing but honour: against a friend, or against anybody met in the chat or the arena's hall of fame.
#include "client/core/events.h"
#include "client/online/messages.h"
#include "features/arena/arena.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/chat/msg_Chat.h"
#include "msg_Friends.h"

// The request is a template argument because CombatMode is handed a ready function, so one body
// serves both messages. The opponent is read from the battle's own record, its first enemy, and
// needn't be remembered since the request.
template <MSG_ID request> static void sendResult(const Value& ack, const qoCombat& battle) {
    reportFight(request, battle, {{"PlayerId", ack["BattleInfo"]["EnemyBaseInfo"][0]["PlayerId"]}});
}

static void showSettlement() { showBalance(); }

static CombatMode friendFight(COMBAT_TYPE_FRIEND, sendResult<MSG_ID::WS_Friends_FightResult_Req>, showSettlement);
void WS_Friends_FightStart_Req(Uid player) { send(MSG_ID::WS_Friends_FightStart_Req, {{"PlayerId", player}}); }
static Ack friendStarted(MSG_ID::WS_Friends_FightStart_Ack, [](const Value& ack) {
    // The event is sent only when start reports true.
    if (friendFight.start(ack["RetData"])) sendEvent(Event_FriendFight_Ack);
});
static Ack friendEnded(MSG_ID::WS_Friends_FightResult_Ack, [](const Value& ack) {
    friendFight.settled(ack);
    sendEvent(Event_FriendFightResultSyn_Ack);
});

static CombatMode chatFight(COMBAT_TYPE_CHAT, sendResult<MSG_ID::WS_Common_FightResult_Req>, showSettlement);
// Shares its request and its answers with chatFight; it differs in the combat type and in the
// window handed over last.
static CombatMode
    worshipFight(COMBAT_TYPE_ARENACOMMONWOR, sendResult<MSG_ID::WS_Common_FightResult_Req>, showSettlement, showArenaWorshipWnd);
// The two kinds share their messages, so the kind is remembered here. askedFor follows each
// request, while fought changes only once a fight has begun: a request made before the result
// comes can't settle the earlier fight under the wrong kind. Neither is ever null.
static CombatMode *askedFor = &chatFight, *fought = &chatFight;

void WS_Common_FightStart_Req(Uid player, bool arena) {
    askedFor = arena ? &worshipFight : &chatFight;
    send(MSG_ID::WS_Common_FightStart_Req, {{"PlayerId", player}});
}
static Ack commonStarted(MSG_ID::WS_Common_FightStart_Ack, [](const Value& ack) {
    // A fight that doesn't start leaves fought as it was and sends no event.
    if (!askedFor->startInTheOpen(ack["RetData"])) return;
    fought = askedFor;
    sendEvent(Event_ChatFight_Ack);
});
static Ack commonEnded(MSG_ID::WS_Common_FightResult_Ack, [](const Value& ack) {
    fought->settled(ack);
    sendEvent(Event_ChatFightResultSyn_Ack);
});
