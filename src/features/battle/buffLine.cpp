#include "buffLine.h"
#include "base/number.h"
#include "rules/battle/buffs.h"

std::string buffLine(const Value& entry) {
    const qoBuffRecord& buff = qoBuffTable[(entry.isRecord() ? entry["BuffId"] : entry).num()];
    std::string line = buff.name + (buff.pataDesc >= 0 ? " +" : " ") + textOf(buff.pataDesc * 100) + "%";
    return entry["Count"] ? line + "(" + entry["Count"].text() + ")" : line;
}
