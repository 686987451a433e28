#include "msg_Record.h"
#include "battle.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"

void WS_Common_RecordList_Req() { send(MSG_ID::WS_Common_RecordList_Req); }
static Ack records(MSG_ID::WS_Common_RecordList_Ack, [](const Value& ack) {
    g_GameData.set("canGetBattleRecord", false);
    g_GameData.set("battleRecordList", ack["RetData"]["RecordList"]);
    showBattleRecord(ack["RetData"]["RecordList"]);
});

static int battleOfRecord = 0;
void WS_Common_RecordInfo_Req(std::string_view uuid, EBattleType battle) {
    battleOfRecord = battle;
    send(MSG_ID::WS_Common_RecordInfo_Req, {{"UUID", uuid}});
}
static Ack record(MSG_ID::WS_Common_RecordInfo_Ack, [](const Value& ack) { showRecordData(ack["RetData"]["ResultInfo"], battleOfRecord); });
