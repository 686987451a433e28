// The world map as it is for everybody: its nodes, the cells of its fog, guards and tasks, and the rules that client and server share.
//
//   auto& node = qoWorldNodeTable[20];
//   for (auto& guard : qoWorldNodeTable.getWorldNpcList(node.id)) ...
#pragma once
#include "base/Matrix.h"
#include "base/Value.h"
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

constexpr int WORLD_SCENE_WIDTH = 2700, WORLD_SCENE_HEIGHT = 1700;
constexpr float GRID_IMAGE_WIDTH = 143, GRID_IMAGE_HEIGHT = 83.50853f;  // of a cell's diamond
constexpr int SCOUTING_TECH = 3001, TASK_TEAM_SIZE = 3, TOMB_LAYERS = 8;

struct qoWorldGridRecord {
    int id = 0;
    std::vector<int> pos;  // from the map's centre: the first grows to the upper right, the second to the upper left
    Point centre() const;
};
extern Table<qoWorldGridRecord> qoWorldGridTable;

struct WorldGuard {
    int templateId = 0, formationIndex = 0, boss = 0, quality = 0;
};
struct qoWorldNpcRecord {
    int npcID = 0;
    std::vector<WorldGuard> heroList;
};
extern Table<qoWorldNpcRecord> qoWorldNpcTable;

struct qoWorldNodeRecord {
    int id = 0;
    std::string name;
    int nodeType = 0, areaId = 0;  // an EWorldNodeType
    std::vector<int> gridList;     // the cells that the fog leaves when it is opened
    int needTechLevel = 0, needFood = 0, fightneedFood = 0;
    std::vector<int> resOut;
    int maxOut = 0;
    double addRatio = 0, decreaseFight = 0;
    int npcId = 0, taskId = 0;
    std::string desc, texPath;
    int sceneId = 0, pixelX = 0, pixelY = 0, resTechId = 0;  // pixelY counts from the top

    Point place() const { return {float(pixelX), float(WORLD_SCENE_HEIGHT - pixelY)}; }
    Award hourly() const { return resOut.size() == 3 ? Award{resOut[0], resOut[1], resOut[2]} : Award{}; }
    std::string picture() const { return texPath.empty() ? "" : "image/world/scene/" + texPath; }
};
struct WorldNodeTable : Table<qoWorldNodeRecord> {
    using Table::Table;
    const std::vector<WorldGuard>& getWorldNpcList(int node) const { return qoWorldNpcTable[(*this)[node].npcId].heroList; }
    int getGuideTalkId(int node) const { return find(node) ? find(node)->resTechId : 23002; }
};
extern WorldNodeTable qoWorldNodeTable;

struct WorldTaskPrize : Award {
    int weight = 0;
};
struct qoWorldTaskRecord {
    int id = 0;
    std::string name;
    int needTm = 0, needFightValue = 0, maxTeamCnt = 0, needFood = 0;  // needTm: minutes
    std::vector<WorldTaskPrize> award;
    std::vector<Award> awardPreview;
    std::string desc;
};
struct WorldTaskTable : Table<qoWorldTaskRecord> {
    using Table::Table;
    const qoWorldTaskRecord& ofNode(int node) const { return (*this)[qoWorldNodeTable[node].taskId]; }
};
extern WorldTaskTable qoWorldTaskTable;

Value worldSettings(std::string_view group);  // "special", "res" or "task"
Value specialKind(int type);                  // {title, desc, ...} of an EWorldSpecialNode

struct TaskChance {  // of a team, given as HeroBaseInfos, with so many steps bought
    TaskChance(const Value& task, const std::vector<Value>& heroes, int steps);
    std::vector<bool> matched;  // for each type that the task asks for, whether a hero has it
    double fightValue = 0;
    int rate = 0, price = 0;  // per cent, and diamonds
};
