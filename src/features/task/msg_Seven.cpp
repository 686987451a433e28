/*
 * Sends the requests of the seven-day event and writes the answers into ActivityOs in the
 * snapshot. The first answer replaces the whole record, while a claim replaces one ladder's block.
 * Between a claim and its answer, lastTemplateId in kSevenHandler remembers the hero to be
 * presented.
 */
#include "msg_Seven.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "features/tavern/tavern.h"
#include "qoSevenHandler.h"
#include "rules/task/sevenLadders.h"

void WS_ActivityOs_GetData_Req() { send(MSG_ID::WS_ActivityOs_GetData_Req); }
static Ack told(MSG_ID::WS_ActivityOs_GetData_Ack, [](const Value& ack) {
    g_GameData.set("ActivityOs", ack["RetData"]);
    sendEvent(Event_Seven_Ack);
});

static bool presentsHero(int ladder) { return ladder == ESevenType::Sign || ladder == ESevenType::Level; }

void WS_ActivityOs_Award_Req(ESevenType type, const Value& step) {
    auto& ladder = sevenLadder(type);
    // Noted before sending, from the step being claimed; the answer's handler relies on it.
    if (presentsHero(type)) kSevenHandler->lastTemplateId = heroAmong(step["AwardList"]);
    send(ladder.claim, {{ladder.key, step[ladder.key]}});
}

template <int Ladder> static void taken(const Value& ack) {
    const char* block = sevenLadder(Ladder).block;
    // The exchange resets the hero to 0, so a later answer can't present the same one again.
    // Ladders that present no hero pass 0 and leave the note untouched.
    revealThenGain(presentsHero(Ladder) ? std::exchange(kSevenHandler->lastTemplateId, 0) : 0, ack);
    g_GameData["ActivityOs"].set(block, ack["RetData"][block]);
    sendEvent(Event_Seven_Ack);
}

static Ack claims[] = {
    {MSG_ID::WS_ActivityOs_LoginAward_Ack, taken<ESevenType::Sign>},  {MSG_ID::WS_ActivityOs_RechargeAward_Ack, taken<ESevenType::Charge>},
    {MSG_ID::WS_ActivityOs_HalfPacks_Ack, taken<ESevenType::Half>},   {MSG_ID::WS_ActivityOs_FVAward_Ack, taken<ESevenType::Power>},
    {MSG_ID::WS_ActivityOs_ArenaAward_Ack, taken<ESevenType::Arena>}, {MSG_ID::WS_ActivityOs_LevelAward_Ack, taken<ESevenType::Level>},
    {MSG_ID::WS_ActivityOs_PataAward_Ack, taken<ESevenType::Pata>},   {MSG_ID::WS_ActivityOs_StarAward_Ack, taken<ESevenType::Star>},
};
