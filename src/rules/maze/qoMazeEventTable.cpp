/*
 * Reads four files of maze events into one record type and looks an event up in all of them. Each
 * reader fills just the fields that its file has, in the order of the file's columns; the others
 * keep their defaults. find() asks the four tables in turn, and the other methods hand out one
 * table for listing.
 */
#include "qoMazeEventTable.h"
#include "rules/common/Cells.h"
#include "rules/common/enums.h"

using Events = Table<qoMazeEventRecord>;
static Events boxTable{"config/maze/eventBox", [](Cells& c, qoMazeEventRecord& r) {
                           std::vector<std::vector<int>> boxes;  // items, and how many of each
                           c >> r.eventId >> r.name >> r.desc >> boxes >> r.weight >> r.earthIcon >> r.earthIcon2 >> r.talkId;
                           // A pair such as {5, 2} becomes an award of 2 of item 5; an entry that
                           // hasn't exactly two numbers is dropped.
                           for (auto& box : boxes)
                               if (box.size() == 2) r.awardList.push_back({ECommonAwardType::Item, box[0], box[1]});
                       }};
static Events buffTable{"config/maze/eventBuff", [](Cells& c, qoMazeEventRecord& r) {
                            c >> r.eventId >> r.name >> r.desc >> r.buffType >> r.buffId >> r.buffCost >> r.unlock >> r.weight >>
                                r.earthIcon >> r.itemIcon >> r.talkId >> r.rem;
                        }};
static Events npcTable{
    "config/maze/eventNpc", [](Cells& c, qoMazeEventRecord& r) {
        c >> r.eventId >> r.name >> r.desc >> r.talkId >> r.weight >> r.awardList >> r.earthIcon >> r.earthIcon2 >> r.npcType >> r.score;
    }};
static Events toolTable{
    "config/maze/eventTool", [](Cells& c, qoMazeEventRecord& r) {
        c >> r.eventId >> r.toolType >> r.name >> r.desc >> r.range >> r.price >> r.weight >> r.earthIcon >> r.itemIcon >> r.talkId;
    }};

const qoMazeEventRecord* MazeEventTable::find(int event) const {
    // The first table that has the id wins, so an id that stood in two files would hide the later
    // row.
    for (auto* table : {&boxTable, &buffTable, &npcTable, &toolTable})
        if (auto* found = table->find(event)) return found;
    return nullptr;
}
const Events& MazeEventTable::boxes() const { return boxTable; }
const Events& MazeEventTable::npcs() const { return npcTable; }
const Events& MazeEventTable::buffs() const { return buffTable; }
const Events& MazeEventTable::tools() const { return toolTable; }
