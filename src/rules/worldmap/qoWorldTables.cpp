/*
 * Fills the tables of the world map from config and lists what its nodes and tasks yield as ways
 * to get items. It also places the cells of the grid on the scene and works out the chance and
 * price of a task for a chosen team. The readers take cells in column order.
 */
#include "qoWorldTables.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

Table<qoWorldGridRecord> qoWorldGridTable("config/world/worldGrid", [](Cells& c, qoWorldGridRecord& r) { c >> r.id >> r.pos; });

Point qoWorldGridRecord::centre() const {
    float gx = pos.size() == 2 ? float(pos[0]) : 0, gy = pos.size() == 2 ? float(pos[1]) : 0;
    // The + 1 lifts each cell by half a diamond, so cell (0, 0) stands with its lower corner on
    // the scene's centre, at about (1350, 891.8). Cell (1, 0) is half a diamond further right and
    // up, at about (1421.5, 933.5).
    return {(WORLD_SCENE_WIDTH + (gx - gy) * GRID_IMAGE_WIDTH) / 2, (WORLD_SCENE_HEIGHT + (gx + gy + 1) * GRID_IMAGE_HEIGHT) / 2};
}

Table<qoWorldNpcRecord> qoWorldNpcTable("config/world/worldNpc", [](Cells& c, qoWorldNpcRecord& r) {
    c >> r.npcID;
    for (int slot = 0; slot < 5; slot++) {
        WorldGuard guard;
        c >> guard.templateId >> guard.formationIndex >> guard.boss >> guard.quality;
        if (guard.templateId) r.heroList.push_back(guard);
    }
});

WorldNodeTable qoWorldNodeTable("config/world/worldNode", [](Cells& c, qoWorldNodeRecord& r) {
    c >> r.id >> r.name >> r.nodeType >> r.areaId >> r.gridList >> r.needTechLevel >> r.needFood >> r.fightneedFood >> r.resOut >> r.maxOut;
    c >> r.addRatio >> r.decreaseFight >> r.npcId >> r.taskId >> r.desc >> r.texPath >> r.sceneId >> r.pixelX >> r.pixelY >> r.resTechId;
});

// A prize has its weight in a fourth cell, behind the three of an award.
static void read(Cells& c, WorldTaskPrize& prize) { c >> prize.type >> prize.id >> prize.count >> prize.weight; }

WorldTaskTable qoWorldTaskTable("config/world/worldTask", [](Cells& c, qoWorldTaskRecord& r) {
    c >> r.id >> r.name >> r.needTm >> r.needFightValue >> r.maxTeamCnt >> r.needFood >> r.award >> r.awardPreview >> r.desc;
});

static ItemSource yields([](ItemWays& ways) {
    // A node whose resOut isn't three numbers gives an empty award and is left out.
    for (auto& node : qoWorldNodeTable)
        if (Award output = node.hourly(); output.type) ways.add(EItemGetWayType::GetWay_WorldNode, output.id, output.type, node.id);
    for (auto& task : qoWorldTaskTable)
        for (auto& award : task.awardPreview) ways.add(EItemGetWayType::GetWay_WorldTask, award.id, award.type);
});

Value worldSettings(std::string_view group) { return keyed("config/world/worldBase")[group]; }
Value specialKind(int type) { return worldSettings("special")["list"].find("type", type); }

// Strength brings up to 60 in a hundred, the right types up to 40, and each step 10.
TaskChance::TaskChance(const Value& task, const std::vector<Value>& heroes, int steps) {
    // Indexed by how many types were matched, from none to the whole team.
    static constexpr int typeShares[TASK_TEAM_SIZE + 1] = {0, 10, 20, 40};
    std::vector<int> types;
    for (auto& hero : heroes) {
        fightValue += hero["FV"].real();
        types.push_back(qoHeroTable[hero["TemplateId"].num()].heroType);
    }
    for (int i = 0; i < std::min(task["AttrList"].size(), TASK_TEAM_SIZE); i++) {
        auto found = std::ranges::find(types, task["AttrList"][i].num());
        matched.push_back(found != types.end());
        // Each hero serves for one asked type. If 1, 1 and 2 are asked and the team has 1 and 2,
        // the second 1 finds nobody, and two matches give 20.
        if (matched.back()) types.erase(found);
    }
    // A team of 4500 against 6000 gets 45; with two types matched and one step the rate is 45 + 20
    // + 10 = 75. The floor of 1 avoids dividing by zero.
    double fightShare = std::clamp(60 * fightValue / std::max(task["FV"].real(), 1.0), 0.0, 60.0);
    rate = std::min(100, steps * 10 + int(std::ceil(fightShare)) + typeShares[std::count(matched.begin(), matched.end(), true)]);
    price = worldSettings("task")["addRateCost"][steps - 1].num();
}
