/*
 * Loads the maze's tools, reading the fields in the order of the cells.
 */
#include "qoMazeEventTable.h"
#include "core/Cells.h"

Table<qoMazeEventRecord> qoMazeEventTable{"config/maze/eventTool", [](Cells& c, qoMazeEventRecord& r) {
    c >> r.eventId >> r.toolType >> r.name >> r.desc >> r.range >> r.price >> r.weight >> r.earthIcon >> r.itemIcon >> r.talkId;
}};
