// One of several by chance: all alike, or each row as likely as its weight says. Where there is none, the request is refused.
#pragma once
#include "Answer.h"
#include <iterator>
#include <vector>

namespace server {

template <class All> auto anyOf(const All& all) {
    if (std::empty(all)) refuse(EErrorCode::NotOpen);
    return all[size_t(roll(0, int(std::size(all)) - 1))];
}

template <class T> T takeAny(std::vector<T>& from) {  // and the others are left
    if (from.empty()) refuse(EErrorCode::NotOpen);
    auto at = from.begin() + roll(0, int(from.size()) - 1);
    T taken = *at;
    from.erase(at);
    return taken;
}

template <class Row> const Row& drawByWeight(const std::vector<const Row*>& rows) {
    int whole = 0;
    for (auto* row : rows) whole += row->weight;
    if (whole <= 0) refuse(EErrorCode::NotOpen);
    int left = roll(1, whole);
    for (auto* row : rows)
        if ((left -= row->weight) <= 0) return *row;
    return *rows.back();
}

}
