// What players have written over a fight: the latest hundred lines of each level.
#include "Answer.h"

// The key of a fight's shared record: type 2, level 15 and wave 1 give Barrage_2_15_1. Both
// answers must build it here to meet in the same record.
static std::string fightOf(const Value& ask) { return "Barrage_" + ask["DungeonType"].text() + "_" + ask["LevelId"].text() + "_" + ask["LevelWave"].text(); }

static Answer pull{MSG_ID::WS_Barrage_Pull_Req, [](Player&, const Value& ask) -> Value {
    Value lines = shared(fightOf(ask))["Lines"];
    return {{"BarrageList", lines ? lines : Value::list()}};
}};

static Answer send{MSG_ID::WS_Barrage_Send_Req, [](Player& player, const Value& ask) -> Value {
    if (player.data["BaseInfo"]["VipLevel"].num() < 6) refuse(EErrorCode::NotEnoughVipLevel);
    if (ask["SMsg"].text().empty() || ask["SMsg"].text().size() > 200) refuse(EErrorCode::InvalidId);
    // The new line goes first and older ones follow until there are 100, so the oldest drops out.
    Value fight = shared(fightOf(ask)), lines = Value::list({ask});
    for (Value line : fight["Lines"]) if (lines.size() < 100) lines.add(line);
    fight.set("Lines", lines);
    return {};
}};
