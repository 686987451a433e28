#include "qoCombatTest.h"
#include "base/log.h"
#include "features/battle/view/combatWindow.h"
#include "features/lineup/lineup.h"
#include "qoCombatSystem.h"
#include "rules/common/keyed.h"
#include "rules/protocol/signature.h"

static CombatMode local(
    COMBAT_TYPE_LOCALTEST,
    [](const Value&, const qoCombat&) {
        leaveCombat();
        gotoPrevWnd();
    },
    nullptr);

bool startCombatTest(const Value& ack, const CombatStart& more) {
    Value record = ack["BattleInfo"];
    record.set("Sign", fightReqAckSign(record));  // it is the client's own
    return local.start(ack, more);
}

bool qoCombatTest::test(const Value& lineUps, int sceneId, int talkId) {
    hideEmbattle();
    Value left = lineUps["LeftHeroList"][0]["HeroList"], right = lineUps["RightHeroList"][0]["HeroList"];
    if (!left) {
        echo("4444444444445555555555555555555555");
        return false;
    }
    if (!right) {
        echo("6666666666666666666666667777777777777");
        return false;
    }
    Value god = {{"GodId", 5}, {"Level", 1}, {"Star", 1}, {"Energy", 100}, {"Power", 1}, {"FV", 1}, {"SkillList", Value::list()}};
    Value record = {
        {"MaxRound", 20},
        {"RandomSeed", 1234587},
        {"SelfBaseInfo", Value::list()},
        {"EnemyBaseInfo", Value::list()},
        {"SelfFormation", Value::list({Value{{"HeroList", left}, {"BattleGod", god}}})},
        {"EnemyFormation", Value::list({Value{{"HeroList", right}}})}};
    g_CombatSystem.combatSceneId = sceneId;
    g_CombatSystem.combatTalkId = talkId;
    return startCombatTest({{"LevelType", 1}, {"LevelId", 10001}, {"ForceId", 1}, {"BattleInfo", record}});
}

bool qoCombatTest::play() { return test(keyed("config/test/qoCombatTest_Data"), 22, 0); }
