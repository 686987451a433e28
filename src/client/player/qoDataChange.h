// What an answer has changed of what the player owns, and a window that shows him his gains.
#pragma once
#include "client/core/Hook.h"
#include "rules/common/records.h"
#include <vector>

class Value;

class qoDataChange {
public:
    void update(const Value& ack);
    std::vector<Award> awardList;  // the last gains shown
private:
    void showGains(const Value& wealth, const Value& changes);
};

inline Hook<void(const std::vector<Award>&)> presentGains;
