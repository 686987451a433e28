// What players have written over a fight: the latest hundred lines of each level.
#include "rules/common/enums.h"
#include "rules/shop/qoVipTable.h"
#include "server/host/Answer.h"

static std::string fightOf(const Value& ask) {
    std::string fight;
    for (const char* field : {"DungeonType", "LevelId", "LevelWave"}) fight += std::to_string(ask[field].num()) + "_";
    return fight;
}

static Answer pull(MSG_ID::WS_Barrage_Pull_Req, [](Player&, const Value& ask) -> Value {
    Value lines = shared("Barrage")[fightOf(ask)];
    return {{"BarrageList", lines ? lines : Value::list()}};
});

static Answer send(MSG_ID::WS_Barrage_Send_Req, [](Player& player, const Value& ask) -> Value {
    bool red = ask["FontColor"].num() == EBarrageFontColorType::Red;
    if (player.vip() < 6 || (red && !qoVipTable[player.vip()].barrageColor)) refuse(EErrorCode::NotEnoughVipLevel);
    if (ask["SMsg"].text().empty() || ask["SMsg"].text().size() > 200) refuse(EErrorCode::InvalidId);
    int color = red ? EBarrageFontColorType::Red : EBarrageFontColorType::White;
    Value lines = Value::list({Value{{"SMsg", ask["SMsg"].text()}, {"FontColor", color}, {"FontPos", ask["FontPos"].num()}}});
    for (Value line : shared("Barrage")[fightOf(ask)])
        if (lines.size() < 100) lines.add(line);
    shared("Barrage").set(fightOf(ask), lines);
    return {};
});
