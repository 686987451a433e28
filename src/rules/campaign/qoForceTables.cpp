/*
 * Each table pairs a file with a function that moves one row's cells into a record, so the order
 * of the reads is the order of the columns. A row of qoForceSetTable names its waves and drops by
 * id for each mode, and the methods follow those ids into the other tables. The item source at the
 * end walks the same path to list which levels drop what.
 */
#include "qoForceTables.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"

ForceTable qoForceTable("config/force/force", [](Cells& c, qoForceRecord& r) {
    c >> r.id >> r.name >> r.loginLevel >> r.normalMaxFight >> r.eliteMaxFight >> r.nightmareMaxFight >> r.bgId >> r.sound;
});

Table<qoForceHeroRecord> qoForceHeroTable("config/force/forceHero", [](Cells& c, qoForceHeroRecord& r) {
    c >> r.npcID;
    // All five groups are read even when they are empty, because skipping cells would shift the
    // columns after them. A templateId of 0 marks an unused slot.
    for (int slot = 0; slot < 5; slot++) {
        ForceHero hero;
        c >> hero.templateId >> hero.level >> hero.formationIndex >> hero.difficult >> hero.boss;
        if (hero.templateId) r.heroList.push_back(hero);
    }
});

Table<qoForceLevelAwardRecord> qoForceLevelAwardTable("config/force/forceAward", [](Cells& c, qoForceLevelAwardRecord& r) {
    c >> r.awardID;
    for (int group = 0; group < 5; group++) {
        ForceDrop drop;
        c >> drop.type >> drop.id >> drop.count >> drop.dropRate;
        if (drop.type) r.awardList.push_back(drop);
    }
});

ForceSetTable qoForceSetTable("config/force/forceSet", [](Cells& c, qoForceSetRecord& r) {
    c >> r.id >> r.forceId >> r.name >> r.showBoss >> r.desc1 >> r.desc2 >> r.levelIcon >> r.sceneId >> r.levelType;
    // The columns repeat for normal, elite and nightmare, in the order by which in() picks a mode.
    for (auto& m : r.modes)
        c >> m.loginTili >> m.winTili >> m.roleExp >> m.heroExp >> m.heroSP >> m.awardGold >> m.awardItemList >> m.heroList;
});

std::vector<const qoForceSetRecord*> ForceSetTable::getForceLevelRecordList(int force) const {
    std::vector<const qoForceSetRecord*> levels;
    // Chapter 2 is tried as 20001, 20002 and so on until an id is missing, so a gap in the numbers
    // would hide the levels behind it.
    for (int id = force * 10000 + 1; auto* level = find(id); id++) levels.push_back(level);
    return levels;
}

int ForceSetTable::getLastLevelId(int force) const {
    auto levels = getForceLevelRecordList(force);
    return levels.empty() ? 0 : levels.back()->id;
}

// In a chapter of nine levels, normal and elite give numbers 3, 6 and 9, and nightmare only 9.
std::vector<int> ForceSetTable::getGenerals(ELevelType mode, int force) const {
    int last = getLastLevelId(force);
    std::vector<int> generals;
    for (auto* level : getForceLevelRecordList(force))
        if (mode == ELevelType::Nightmare ? level->id == last : isGeneralLevel(level->id)) generals.push_back(level->id);
    return generals;
}

std::array<int, 3> ForceSetTable::getNeedStarCount(ELevelType mode, int force) const {
    if (mode == ELevelType::Nightmare) return {1, 2, 3};
    // Number 9 as the last level gives 3, so the chests need 3, 6 and 9 stars; six levels give 2,
    // 4 and 6. An unknown chapter or another mode gives zeros.
    int third = mode == ELevelType::Normal || mode == ELevelType::Elite ? getLastLevelId(force) % 10000 / 3 : 0;
    return {third, 2 * third, 3 * third};
}

const std::vector<ForceHero>& ForceSetTable::getLevelHeroList(int level, ELevelType mode) const {
    // A mode without waves asks for row 0.
    auto& waves = (*this)[level].in(mode).heroList;
    return qoForceHeroTable[waves.empty() ? 0 : waves.back()].heroList;
}

const std::vector<ForceDrop>& ForceSetTable::getLevelAwardItems(int level, ELevelType mode) const {
    return qoForceLevelAwardTable[(*this)[level].in(mode).awardItemList].awardList;
}

int ForceSetTable::getSceneId(int level) const {
    auto* row = find(level);
    // Falls back to scene 1 when the level is unknown or its scene isn't in the scene table.
    return row && keyed("config/scene").find("id", row->sceneId) ? row->sceneId : 1;
}

ForceStarAwardTable qoForceStarAwardTable("config/force/forceStarAward", [](Cells& c, qoForceStarAwardRecord& r) {
    c >> r.forceId;
    for (auto* chest : {&r.normal, &r.elite, &r.nightmare}) c >> chest->stars >> chest->awards;
});

// A chapter may have several rows, so both the chapter and the exact number of stars must match.
// Without a match the result is null.
const std::vector<Award>* ForceStarAwardTable::getRecord(ELevelType mode, int force, int stars) const {
    for (auto& row : *this) {
        auto& chest = mode == ELevelType::Normal ? row.normal : mode == ELevelType::Elite ? row.elite : row.nightmare;
        if (row.forceId == force && chest.stars == stars) return &chest.awards;
    }
    return nullptr;
}

Table<qoTreaSureRecord> qoTreaSureTable("config/force/forceTreasure", [](Cells& c, qoTreaSureRecord& r) {
    c >> r.chapterId >> r.levelId >> r.scenePath >> r.box1Times >> r.box2Times >> r.box3Times;
    c >> r.randAward >> r.randAward2 >> r.box1Award >> r.box2Award >> r.box3Award >> r.treasureName >> r.treasureDes;
});

int resetDiamond(int bought) {
    Value prices = keyed("config/force/forceBase")["resetDiamond"];
    // Past the end of the list the last price stays: with three prices, 0 bought takes the first,
    // and 2 or more the third.
    return prices[std::min(bought, prices.size() - 1)].num();
}

static ItemSource drops([](ItemWays& ways) {
    for (auto& level : qoForceSetTable)
        for (int mode = ELevelType::Normal; mode <= level.levelType; mode++)
            for (auto& drop : qoForceSetTable.getLevelAwardItems(level.id, mode))
                ways.addLevel(mode, level.forceId, level.id, drop.id, drop.type);
});
