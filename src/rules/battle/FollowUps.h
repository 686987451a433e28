// Whom a hero hits gets a follow-up: his passive skills answer, a second life begins, a melody heals. Every blow is booked here
// against the hero who struck, whichever of his skills it was and whoever's turn it is, and is followed up once: when his cast
// comes to rest or his turn ends, and at the latest when none of his skills and missiles is under way any more.
#pragma once
#include "Cast.h"

class qoCombat;

class FollowUps {
public:
    explicit FollowUps(qoCombat& battle) : battle(battle) {}
    void book(qoHero& striker, qoHero& target);  // two blows of one use are one entry
    void run(qoHero& striker);                   // now, unless a missile of his has yet to land
    void update();                               // at every step, before a turn can begin
    bool pending() const;                        // somebody waits for his, or a missile may bring one
private:
    struct Entry {
        qoHero *striker, *target;
        bool operator==(const Entry&) const = default;
    };
    bool owes(const qoHero& striker) const;
    void followUp(qoHero& target);

    qoCombat& battle;
    std::vector<Entry> hitedTargetList;  // in the order of the first blows
};
