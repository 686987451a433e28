/*
 * Reads each row of config/effect into a record; the order of the reads must match the columns.
 */
#include "qoEffectTable.h"
#include "rules/common/Cells.h"

Table<qoEffectRecord> qoEffectTable("config/effect", [](Cells& c, qoEffectRecord& r) {
    c >> r.id >> r.name >> r.sound >> r.xkbi >> r.durationTime >> r.dummy >> r.attackEffectPosX >> r.attackEffectPosY;
    c >> r.rotateY >> r.heroBehide >> r.parentNode >> r.sequenceName >> r.scale >> r.timeScale;
});
