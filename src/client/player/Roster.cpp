/*
 * Applies the changes in an answer to the player's lists in g_GameData and tells the rest of the
 * client. Each Roster links itself into a static list under its kind; the static update() goes
 * through the kinds in a fixed order and passes on their New, Update and Del parts. changesIn()
 * works the other way and expresses a whole snapshot as such changes, without applying them.
 */
#include "Roster.h"
#include "base/log.h"
#include "qoRedPointHandler.h"
#include "qoSelf.h"
#include <string_view>

constinit Roster* Roster::first = nullptr;

Roster::Roster(const char* kind, const char* list, Value (*keyOf)(const Value&), Event changed, ERedPointType redPoint)
    : kind(kind), name(list), keyOf(keyOf), changed(changed), redPoint(redPoint), next(first) {
    first = this;
}

Value Roster::list() const {
    if (!g_GameData[name].isList()) g_GameData.set(name, Value::list());
    return g_GameData[name];
}

void Roster::tell() const {
    if (redPoint) kRedPointHandler->refresh(redPoint);  // so that whoever hears it reads what holds now
    sendEvent(changed);
}

void Roster::tellAll() {
    for (auto* roster = first; roster; roster = roster->next) roster->tell();
}

int Roster::place(const Value& key) const {
    int at = 0;
    for (Value entry : list()) {
        if (keyOf(entry).text() == key.text()) return at;
        at++;
    }
    return -1;
}

void Roster::update(const Value& added, const Value& updated, const Value& gone) {
    // This has to be the stored list itself and not a copy, since place() reads the list afresh
    // for each index.
    Value entries = list();
    for (Value entry : added) {
        if (int at = place(keyOf(entry)); at >= 0) entries.remove(at);  // a fight's result that was sent twice is answered twice
        entries.add(entry);
    }
    if (added.size()) tell();

    // Replaced whole and put at the end: after an update of 1002, the list 1001, 1002, 1003 reads
    // 1001, 1003, 1002.
    for (Value entry : updated) {
        int at = place(keyOf(entry));
        if (at < 0) {
            echoError("warning: can not find valid " + std::string(kind) + ": " + keyOf(entry).text());
            continue;
        }
        entries.remove(at);
        entries.add(entry);
    }
    if (updated.size()) tell();

    int before = entries.size();
    for (Value key : gone)
        if (int at = place(key); at >= 0) entries.remove(at);
    // Compared by size, so keys that weren't in the list cause no event.
    if (entries.size() < before) tell();
}

void Roster::update(const Value& changes) {
    for (std::string_view kind : {"BagItem", "HeroFrag", "EquipFrag", "BagEquip", "Hero"})
        for (auto* roster = first; roster; roster = roster->next)
            if (roster->kind == kind) roster->update(changes[kind]["New"], changes[kind]["Update"], changes[kind]["Del"]);
}

Value Roster::changesIn(const Value& snapshot) {
    Value all = Value::record();
    for (auto* roster = first; roster; roster = roster->next) {
        Value added = Value::list(), updated = Value::list();
        // Whatever is here already goes under Update, even if it hasn't changed; its gain then
        // comes out as zero.
        for (Value entry : snapshot[roster->name]) (roster->place(roster->keyOf(entry)) < 0 ? added : updated).add(entry);
        all.set(roster->kind, {{"New", added}, {"Update", updated}});
    }
    return all;
}
