/*
 * Fills the scene table; the small read() lets the cells of a layer list become Layer records.
 */
#include "qoSceneTable.h"
#include "rules/common/Cells.h"

static void read(Cells& c, qoSceneRecord::Layer& l) { c >> l.path >> l.front >> l.x >> l.y >> l.scale; }
Table<qoSceneRecord> qoSceneTable("config/scene", [](Cells& c, qoSceneRecord& r) { c >> r.id >> r.bg >> r.layers >> r.bgY; });
