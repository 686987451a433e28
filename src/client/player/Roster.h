// A list of the player's things in the server's snapshot, which answers keep true: what is new, what changed (whole entries)
// and the keys of what has gone.
//
//   Roster heroes{"Hero", "HeroList", [](const Value& hero) { return hero["HeroBaseInfo"]["TemplateId"]; }, Event_Update_Hero};
//   Value caocao = heroes.find(1001);
#pragma once
#include "base/Value.h"
#include "client/core/events.h"
#include "rules/common/enums.h"

class Roster {
public:
    Roster(const char* kind, const char* list, Value (*keyOf)(const Value& entry), Event changed, ERedPointType redPoint = 0);
    Roster(const Roster&) = delete;
    Value list() const;
    Value find(const Value& key) const { return list()[place(key)]; }
    static void tellAll();                          // when a new snapshot has replaced the lists
    static void update(const Value& changes);       // a DataChange: all kinds of things, in the order that players expect
    static Value changesIn(const Value& snapshot);  // as one: what it has that isn't here, and what may differ
private:
    int place(const Value& key) const;  // or -1
    void update(const Value& added, const Value& changed, const Value& gone);

    static Roster* first;
    const char *kind, *name;
    Value (*keyOf)(const Value&);
    void tell() const;

    Event changed;
    ERedPointType redPoint;  // that goes by it
    Roster* next;
};
