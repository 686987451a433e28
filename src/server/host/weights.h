// One of several rows by chance, each as likely as its weight says.
#pragma once
#include "Answer.h"

namespace server {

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
