/*
 * Turns the cells of a table into attributes and awards, and carries awards to and from a Value
 * list of Type, Id and Count.
 */
#include "records.h"
#include "Cells.h"
#include "base/Value.h"
#include "enums.h"
#include "usable.h"

void read(Cells& c, EAttrType& type) {
    c >> type.number;
    // A number outside 0 to MaxNum is logged under the table being read and replaced by the
    // default, so that reading goes on.
    if (type >= 0 && type <= EAttrType::MaxNum) return;
    warnOfTable(tableBeingRead, "there is no attribute " + std::to_string(type));
    type = {};
}
void read(Cells& c, Attr& a) {
    // Read as an EAttrType first, so that the number is checked before it gets into the Attr.
    EAttrType type;
    c >> type >> a.addition >> a.value;
    a.type = type;
}
void read(Cells& c, Award& a) { c >> a.type >> a.id >> a.count; }

std::vector<Award> awardsOf(const Value& list) {
    std::vector<Award> awards;
    for (Value award : list) awards.push_back({award["Type"].num(), award["Id"].num(), award["Count"].num()});
    return awards;
}

Value awardList(const std::vector<Award>& awards) {
    Value list = Value::list();
    for (auto& award : awards) list.add({{"Type", award.type}, {"Id", award.id}, {"Count", award.count}});
    return list;
}
