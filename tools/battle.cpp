// Plays a battle without a screen and tells how it went, as JSON.
//
//   battle record.json        a BattleInfo, or a whole answer that holds one; "CombatType", "Speed" and "Auto" may stand beside it
//   battle --random 7         five heroes a side, any units
//   battle --wild 7           any kind of battle
//   battle --odd 7            sides that nobody would line up
#include "base/files.h"
#include "rules/battle/qoBaseSkill.h"
#include "rules/battle/randomBattle.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string_view>

// Plays one battle to its end and prints the outcome as JSON. The start comes from a record or is
// made from a seed; it must pass refuse before a qoCombat is built from it, which is then stepped
// until it is over. Complaints go to the error stream, so the output holds nothing but the JSON.
// The exit code is 2 for wrong usage or an unreadable file and 1 for a refused record.
static CombatStart fromFile(const char* path) {
    std::string text;
    if (!readFile(path, text)) {
        std::fprintf(stderr, "battle: can't read %s\n", path);
        std::exit(2);
    }
    // Takes off up to two wrappings, RetData and then BattleInfo; a record with neither is used as
    // it is.
    Value file = Value::parse(text), all = file["RetData"] ? file["RetData"] : file;
    CombatStart start{.record = all["BattleInfo"] ? all["BattleInfo"] : all, .type = COMBAT_TYPE_LEVEL};
    // Only what the file gives replaces the defaults.
    if (Value type = all["CombatType"]) start.type = CombatType(type.num());
    if (Value speed = all["Speed"]) start.speed = speed.num();
    if (Value automatic = all["Auto"]) start.autoCombat = automatic.flag();
    return start;
}

static Value side(const qoCombat& battle, ForceType force) {
    Value heros = Value::list();
    for (qoHero* hero : battle.getHeros(force))
        heros.add(
            {{"TemplateId", hero->templateId},
             {"Name", hero->name},
             {"Cell", hero->cell},
             {"Hp", hero->curHp},
             {"MaxHp", hero->maxHp},
             {"Mp", hero->curMp},
             {"Damage", hero->damageStat},
             {"Cure", hero->cureStat},
             {"Behit", hero->behitStat},
             {"Kills", hero->killStat},
             {"Turns", hero->accumRoundCount}});
    return heros;
}

int main(int count, char** words) {
    std::string_view how = count > 1 ? words[1] : "";
    if (how.empty() || (how.starts_with("--") && count < 3)) {
        std::fputs("battle RECORD | --random SEED | --wild SEED | --odd SEED\n", stderr);
        return 2;
    }
    // An unknown word with two dashes ends up as a file name.
    CombatStart start =
        how == "--random" ? randomBattle(std::atoi(words[2]))
        : how == "--wild" ? wildBattle(std::atoi(words[2]))
        : how == "--odd"  ? oddBattle(std::atoi(words[2]))
                          : fromFile(words[1]);
    if (std::string why = qoCombat::refuse(start.record); !why.empty()) {
        std::fprintf(stderr, "battle: %s\n", why.c_str());
        return 1;
    }

    auto began = std::chrono::steady_clock::now();
    qoCombat battle(start);
    while (!battle.isOver()) battle.step();
    // Covers setting up the battle and playing it, but not reading the record.
    double took = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - began).count();
    // Seconds is time within the battle, Milliseconds what the computing took, so the latter
    // differs from run to run.
    Value told = {
        {"Result", battle.result.result},
        {"WinForce", battle.result.winForce},
        {"Rounds", battle.round.getAccumRound()},
        {"Seconds", double(battle.now) / Second},
        {"Draws", battle.chance.draws},
        {"Luck", battle.luck.draws},
        {"Timeouts", battle.round.timeouts},
        {"Left", side(battle, ForceType::Left)},
        {"Right", side(battle, ForceType::Right)},
        {"Milliseconds", took}};
    std::puts(told.json().c_str());
}
