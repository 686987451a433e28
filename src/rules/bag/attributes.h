// How the attributes of items are written.
//
//   attrText(attr, " +")                             // "物攻 +300", "血量 +5%"
#pragma once
#include "base/number.h"
#include "qoItemTable.h"

inline std::string attrText(const Attr& attr, const char* between, double factor = 1) {
    bool percent = attr.addition == EAttrAdditionType::Percent;
    return getItemPropStr(attr.type) + std::string(between) + textOf(attr.value * factor * (percent ? 100 : 1)) + (percent ? "%" : "");
}
