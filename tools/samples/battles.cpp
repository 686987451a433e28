// A battle in progress, and the windows that stand over it.
#include "client/player/qoSelf.h"
#include "features/battle/battle.h"
#include "features/battle/msg_Record.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "rules/battle/qoBaseSkill.h"
#include "rules/battle/randomBattle.h"
#include "rules/protocol/signature.h"
#include "samples.h"

// Sets up battles for the windows that need one behind them. sampleRecord builds a signed record,
// startSample starts it and skips a little way in, and endSample starts it too, skips much further
// and then writes the outcome by hand. The entries in the table call one of these first and show
// their window after, since the windows read what is left in g_CombatSystem.
static CombatMode sample(COMBAT_TYPE_LEVEL, nullptr, [] { showBalance(); });

// Five of the player's own heroes, whose units know how to fight, against any five.
static Value sampleRecord() {
    // The fixed argument 7 and the changes below make the record; own refers into it, so what is
    // set on its entries needs no writing back.
    Value record = randomBattle(7).record, own = record["SelfFormation"][0]["HeroList"];
    int i = 0;
    for (Value hero : g_GameData["HeroList"]) {
        int id = hero["HeroBaseInfo"]["TemplateId"].num();
        // Heroes without a first skill are passed over: hero 2002 needs skill 20020. If fewer than
        // own.size() qualify, the remaining places keep the heroes of the random battle.
        if (i == int(own.size()) || !AnyUnit::isSkillExist(id * 10)) continue;
        Value skills = Value::list();
        // Hero 2002 gets skills 20020 to 20024, each at level 20.
        for (int slot = 0; slot < 5; slot++) skills.add({{"SkillId", id * 10 + slot}, {"Level", 20}});
        Value entry = own[i++], info = hero["HeroBaseInfo"];
        for (const char* field : {"TemplateId", "AvatarId", "Level", "Quality", "Star", "AwakeLevel"})
            entry["HeroBaseInfo"].set(field, info[field]);
        entry.set("SkillList", skills);
    }
    for (const char* side : {"SelfFormation", "EnemyFormation"}) {
        Value gifts = Value::list();
        for (int i = 1; i <= 6; i++) gifts.add({{"Index", i}, {"SkillId", 100 + i}, {"Level", 5}});
        record[side][0].set("BattleGod", {{"GodId", 1}, {"Energy", 90}, {"Power", 3000}, {"Level", 10}, {"Star", 3}, {"SkillList", gifts}});
    }
    record["EnemyFormation"][0]["HeroList"][0]["HeroBaseInfo"].set("Boss", 1);
    // Signing comes last because the signature is made from the record: any field set after this
    // would not be covered by it.
    record.set("Sign", fightReqAckSign(record));
    return record;
}

void startSample() {
    // Nothing is skipped when the battle does not start.
    if (sample.start({{"BattleInfo", sampleRecord()}, {"LevelId", 10003}, {"LevelType", 1}})) skipCombat(14);
}

void endSample(int result) {
    startSample();
    // The battle is checked for null since startSample may not have started one.
    if (g_CombatSystem.battle) g_CombatSystem.battle->autoCombat = true;
    skipCombat(600);
    g_CombatSystem.pause(true);
    // Set after the skipping, so that the asked-for result replaces whatever the fight itself came
    // to. The callers pass 3 for the windows of a win and 0 for the lost one.
    g_CombatSystem.result = result;
    g_CombatSystem.awardList = Value::list(
        {{{"Type", 1}, {"Id", 0}, {"Count", 12000}},
         {{"Type", 5}, {"Id", 0}, {"Count", 360}},
         {{"Type", 21}, {"Id", 1031001}, {"Count", 2}}});
    // This replaces the whole answer, so a caller who wants further fields must add them after
    // endSample.
    g_CombatSystem.balanceAckData = {{"RoleExp", 120}, {"LevelType", 1}};
    opening = std::chrono::steady_clock::now();
}

static const Sample samples[] = {
    {"CombatTalk",
     [] {
         g_CombatSystem.combatTalkId = FirstBattleTalk;
         startCombatTalk(1);
     }},
    {"BalanceData",
     [] {
         endSample(3);
         showBalanceData({}, COMBAT_TYPE_LEVEL);
     }},
    {"BalanceLose",
     [] {
         endSample(0);
         showBalanceLose();
     }},
    {"BalanceWin",
     [] {
         endSample(3);
         showBalanceWin();
     }},
    {"BattleRecord",
     [] {
         showBattleRecord(Value::list());
         WS_Common_RecordList_Req();
     }},
    {"BulletScreen", [] { showBulletScreen(EBarrageDungeonType::Tuitu, 10001, 1); }},
    {"CombatFocus",
     [] {
         startSample();
         showCombatFocus();
     }},
    {"CombatPause",
     [] {
         startSample();
         showCombatPause();
     }},
    {"Combat", startSample},
};
