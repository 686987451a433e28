// The player's fights against others, as he may look them up.
#include "contests.h"
#include "server/host/Answer.h"

static Answer all(MSG_ID::WS_Common_RecordList_Req, [](Player& player, const Value&) -> Value {
    return {{"RecordList", player.list("BattleRecords")}};
});

static Answer one(MSG_ID::WS_Common_RecordInfo_Req, [](Player& player, const Value& ask) -> Value {
    Value record = player.list("BattleRecords").find("UUID", ask["UUID"].text());
    if (!record) record = arenaReport(player, ask["UUID"].text());  // which fights of other modes have pushed out of this list
    if (!record) refuse(EErrorCode::InvalidId);
    return {{"ResultInfo", record}};
});
