// What players have written over a fight: the latest hundred lines of each level.
#include "rules/common/enums.h"
#include "rules/shop/qoVipTable.h"
#include "server/host/Answer.h"
#include "server/people/duels.h"

// How many lines a fight keeps, and how many fights keep any.
constexpr int mostLines = 100, mostFights = 2000;

// Saves file the lines over the campaign under 1 and those over the trials under 2.
static std::string fightOf(const Value& ask) {
    // Level 5, wave 3 of the campaign becomes 1_5_3_. Every type other than HeroTrial is filed
    // under 1.
    std::string fight = ask["DungeonType"].num() == EBarrageDungeonType::HeroTrial ? "2_" : "1_";
    for (const char* field : {"LevelId", "LevelWave"}) fight += std::to_string(ask[field].num()) + "_";
    return fight;
}

static Value wallOf(const std::string& fight) { return sharedByAll("Barrage/" + fight); }

static Answer pull(MSG_ID::WS_Barrage_Pull_Req, [](Player&, const Value& ask) -> Value {
    Value lines = wallOf(fightOf(ask))["Lines"];
    return {{"BarrageList", lines ? lines : Value::list()}};
});

static Answer send(MSG_ID::WS_Barrage_Send_Req, [](Player& player, const Value& ask) -> Value {
    bool red = ask["FontColor"].num() == EBarrageFontColorType::Red;
    if (player.vip() < 6 || (red && !qoVipTable[player.vip()].barrageColor)) refuse(EErrorCode::NotEnoughVipLevel);
    // The limit counts bytes, so a Chinese sign in UTF-8 takes three of the 200.
    if (ask["SMsg"].text().empty() || ask["SMsg"].text().size() > 200) refuse(EErrorCode::InvalidId);
    int color = red ? EBarrageFontColorType::Red : EBarrageFontColorType::White;
    Value lines = Value::list({Value{{"SMsg", ask["SMsg"].text()}, {"FontColor", color}, {"FontPos", ask["FontPos"].num()}}});
    Value wall = wallOf(fightOf(ask));
    // The first line over a fight enters it in the list of fights, and the one that this pushes
    // out loses its wall. So fights go by when their first line was written, not their latest.
    // This has to come before Lines is set, which marks the fight as entered.
    if (!wall["Lines"]) wallOf(keepNewest(sharedByAll("Barrage"), "Fights", fightOf(ask), mostFights).text()).clear();
    // The new line already stands first, so of a full wall the oldest one drops out.
    for (Value line : wall["Lines"])
        if (lines.size() < mostLines) lines.add(line);
    wall.set("Lines", lines);
    return {};
});
