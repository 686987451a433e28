// What can lie in a maze: boxes (3001 ...), altars (4001 ...), traps (5001 ...), fights (6001 ...) and tools (7001 ...).
//
//   if (auto* event = qoMazeEventTable.find(cell["EId"].num())) label->show(event->name);
//   for (auto& tool : qoMazeEventTable.tools()) ...
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

struct qoMazeEventRecord {
    int eventId = 0;
    std::string name, desc;  // desc: its story, or what a tool does
    int weight = 0;          // among what the server strews about
    std::string earthIcon;   // how it looks in the maze; "": as the hero earthIcon2
    int earthIcon2 = 0, talkId = 0;
    std::string itemIcon;

    int buffType = 0, buffId = 0;  // altars and traps: an EMazeEventType
    int buffCost = 0, unlock = 0;  // of the points for defence; the population that it asks for
    std::string rem;               // its effect

    int npcType = 0, score = 0;    // fights: an EMazeNpcFightType, and who is freed
    std::vector<Award> awardList;  // also what a box holds

    int toolType = 0, range = 0, price = 0;  // tools: an EMazeToolType, the cells that it reaches, diamonds
};

struct MazeEventTable {
    const qoMazeEventRecord* find(int event) const;
    const Table<qoMazeEventRecord>& boxes() const;
    const Table<qoMazeEventRecord>& npcs() const;
    const Table<qoMazeEventRecord>& buffs() const;  // altars, then traps
    const Table<qoMazeEventRecord>& tools() const;
};
inline constexpr MazeEventTable qoMazeEventTable;
