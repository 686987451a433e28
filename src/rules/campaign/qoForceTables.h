// The campaign: chapters ("forces") of six or nine levels, each in up to three modes. A level's id is its chapter * 10000 +
// its number; every third is a general's.
//
//   for (auto* level : qoForceSetTable.getForceLevelRecordList(force)) show(level->name, level->in(mode).winTili);
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <array>
#include <string>

constexpr int TreasureMap = 2041601;  // for a treasure hunt in a chapter

struct qoForceRecord {
    int id = 0;
    std::string name;
    int loginLevel = 0;                                                // the player's, from which he may enter
    int normalMaxFight = 0, eliteMaxFight = 0, nightmareMaxFight = 0;  // entries of a level a day; -1: as many as he likes
    int bgId = 0;                                                      // its map: xkbi/warforce_601.xkbi
    std::string sound;

    int entries(ELevelType mode) const {
        return mode == ELevelType::Normal ? normalMaxFight : mode == ELevelType::Elite ? eliteMaxFight : nightmareMaxFight;
    }
};
struct ForceTable : Table<qoForceRecord> {
    using Table::Table;
    const std::string& getRecordName(int force) const { return (*this)[force].name; }
    int getMinForceId() const { return 1; }
    int getMaxForceId() const { return int(end() - begin()); }
};
extern ForceTable qoForceTable;

struct ForceHero {
    int templateId = 0, level = 0, formationIndex = 0;
    double difficult = 0;
    bool boss = false;
};
struct qoForceHeroRecord {  // one wave of enemies
    int npcID = 0;
    std::vector<ForceHero> heroList;
};
extern Table<qoForceHeroRecord> qoForceHeroTable;

struct ForceDrop : Award {  // 1: always
    double dropRate = 0;
};
struct qoForceLevelAwardRecord {
    int awardID = 0;
    std::vector<ForceDrop> awardList;
};
extern Table<qoForceLevelAwardRecord> qoForceLevelAwardTable;

constexpr bool isGeneralLevel(int level) { return level % 10000 % 3 == 0; }

struct qoForceSetRecord {
    struct Mode {
        int loginTili = 0, winTili = 0;  // stamina for entering, and for winning
        int roleExp = 0, heroExp = 0, heroSP = 0, awardGold = 0;
        int awardItemList = 0;      // its drops, a row of qoForceLevelAwardTable
        std::vector<int> heroList;  // its waves, rows of qoForceHeroTable
    };
    const Mode& in(ELevelType mode) const { return modes[mode == ELevelType::Normal ? 0 : mode == ELevelType::Elite ? 1 : 2]; }

    int id = 0, forceId = 0;
    std::string name;
    bool showBoss = false;  // its general is introduced before the fight
    std::string desc1, desc2, levelIcon;
    int sceneId = 0;
    int levelType = 0;  // the highest mode in which it is played
    std::array<Mode, 3> modes;
};
struct ForceSetTable : Table<qoForceSetRecord> {
    using Table::Table;
    const std::string& getRecordName(int level) const { return (*this)[level].name; }
    std::vector<const qoForceSetRecord*> getForceLevelRecordList(int force) const;
    int getLastLevelId(int force) const;                                                 // 0 for an unknown chapter
    std::vector<int> getGenerals(ELevelType mode, int force) const;                      // whose stars count
    std::array<int, 3> getNeedStarCount(ELevelType mode, int force) const;               // for its three chests
    const std::vector<ForceHero>& getLevelHeroList(int level, ELevelType mode) const;    // the last wave
    const std::vector<ForceDrop>& getLevelAwardItems(int level, ELevelType mode) const;  // its gold and experience: in(mode)
    int getSceneId(int level) const;
};
extern ForceSetTable qoForceSetTable;

struct qoForceStarAwardRecord {  // a chest of a chapter: the stars that open it, and what is in it
    struct Chest {
        int stars = 0;
        std::vector<Award> awards;
    };
    int forceId = 0;
    Chest normal, elite, nightmare;
};
struct ForceStarAwardTable : ListTable<qoForceStarAwardRecord> {
    using ListTable::ListTable;
    const std::vector<Award>* getRecord(ELevelType mode, int force, int stars) const;
};
extern ForceStarAwardTable qoForceStarAwardTable;

// where a chapter hides something
struct qoTreaSureRecord {
    int chapterId = 0, levelId = 0;  // open once that level is won
    std::string scenePath;
    int box1Times = 0, box2Times = 0, box3Times = 0;  // hunts for each box
    std::vector<Award> randAward, randAward2, box1Award, box2Award, box3Award;
    std::string treasureName, treasureDes;
};
extern Table<qoTreaSureRecord> qoTreaSureTable;

int resetDiamond(int bought);  // for one more day's entries of a level, after so many bought today
