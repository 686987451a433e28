// The player's fights against others, as he may look them up.
#include "contests.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/office/qoOfficeTable.h"
#include "server/heroes/heroes.h"
#include "server/host/Answer.h"

static Value deed(int hero, int level, bool best, bool dead) {
    Value info = newHero(hero)["HeroBaseInfo"];
    info.set("Level", level);
    return {{"HeroBaseInfo", info},
            {"Damage", roll(8000, 60000) * (best ? 2 : 1)},
            {"Behit", roll(5000, 40000)},
            {"Cure", roll(0, 3) ? 0 : roll(2000, 20000)},
            {"IsBest", best},
            {"IsDead", dead}};
}

static Value team(const std::vector<int>& heroes, int level, bool won) {
    Value list = Value::list();
    int best = roll(0, int(heroes.size()) - 1);
    for (int i = 0; int hero : heroes) {
        list.add(deed(hero, level - roll(0, 5), i == best, !won || roll(0, 3) == 0));
        i++;
    }
    return list;
}

// Until he has fought, some that others tell of him.
static Value recordsOf(Player& player) {
    Value list = player.list("BattleRecords");
    struct Rival {
        const char* name;
        int head;
        std::vector<int> heroes;
    };
    static const Rival rivals[] = {
        {"西凉锦马超", 4001, {4001, 4009, 4002, 4005, 4007}}, {"江东小乔", 3008, {3008, 3001, 3014, 3012, 3002}},
        {"许昌令", 1001, {1001, 1002, 1008, 1005, 1011}},     {"卧龙门下", 2001, {2001, 2002, 2004, 2014, 2003}},
        {"一骑当千", 2014, {2014, 2012, 2011, 2008, 2007}},
    };
    if (list.size()) return list;
    for (int i = 0; i < 5; i++) {
        int grade = roll(0, 3), level = std::max(player.level() + roll(-3, 3), 1);
        auto& office = qoOfficeTable[qoOfficeTable.begin()->officeId + level / 2];
        list.add(
            {{"UUID", std::to_string(player.id()) + "-" + std::to_string(i)},
             {"BattleType", i % 3 == 2 ? EBattleType::CrossServerLadder : EBattleType::Arena},
             {"Result", grade},
             {"RecordTm", serverTime() - i * 5400 - 600},
             {"EnemyBaseInfo",
              {{"RoleName", rivals[i].name},
               {"Level", level},
               {"FV", level * roll(1800, 2600)},
               {"HeadId", rivals[i].head},
               {"HeadBorderId", 0},
               {"OfficeId", office.officeId},
               {"OfficeQuality", office.quality}}},
             {"EnemyResultList", team(rivals[i].heroes, level, grade == 0)}});
    }
    return list;
}

static Answer all(MSG_ID::WS_Common_RecordList_Req, [](Player& player, const Value&) -> Value {
    return {{"RecordList", recordsOf(player)}};
});

static Answer one(MSG_ID::WS_Common_RecordInfo_Req, [](Player& player, const Value& ask) -> Value {
    Value record = recordsOf(player).find("UUID", ask["UUID"].text());
    if (!record) record = arenaReport(player, ask["UUID"].text());  // which fights of other modes have pushed out of this list
    if (!record) refuse(EErrorCode::InvalidId);
    if (record["SelfResultList"]) return {{"ResultInfo", record}};
    std::vector<int> own;
    for (Value hero : player.data["HeroList"])
        if (own.size() < 5) own.push_back(hero["HeroBaseInfo"]["TemplateId"].num());
    Value self = player.data["BaseInfo"];
    return {{"ResultInfo",
             {{"Result", record["Result"]},
              {"SelfBaseInfo", self},
              {"EnemyBaseInfo", record["EnemyBaseInfo"]},
              {"SelfResultList", team(own, player.level(), record["Result"].num() > 0)},
              {"EnemyResultList", record["EnemyResultList"]}}}};
});
