/*
 * Defines the five tables of the god weapons, each with the path of its config and a function that
 * fills one record from one row. Cells are taken strictly in turn, so the chain of reads has to
 * keep the order of the file's columns, whatever the order in the struct.
 */
#include "qoGodTables.h"
#include "rules/common/Cells.h"

Table<qoGodBaseRecord> qoGodBaseTable(
    "config/god/godBase", [](Cells& c, qoGodBaseRecord& r) { c >> r.id >> r.name >> r.iconPath >> r.type >> r.desc >> r.open >> r.skills; },
    &qoGodBaseRecord::open);
Table<qoGodSkillRecord> qoGodSkillTable("config/god/godSkill", [](Cells& c, qoGodSkillRecord& r) {
    c >> r.id >> r.name >> r.iconPath >> r.desc >> r.base1 >> r.base2 >> r.powerFactor >> r.lvlFactor;
});
Table<qoGodSkillUpgradeRecord> qoGodSkillUpgradeTable("config/god/godSkillUpgrade", [](Cells& c, qoGodSkillUpgradeRecord& r) {
    c >> r.skilllv >> r.godlv >> r.costitemCount >> r.costgold >> r.successrate >> r.bless;
});
Table<qoGodStarRecord> qoGodStarTable("config/god/godStar", [](Cells& c, qoGodStarRecord& r) {
    c >> r.id >> r.costitemCount >> r.costgold >> r.power;
});
// Power is a whole number here, while that of a star may have a fraction.
Table<qoGodUpgradeRecord> qoGodUpgradeTable("config/god/godUpgrade", [](Cells& c, qoGodUpgradeRecord& r) {
    c >> r.id >> r.exp >> r.power;
});
