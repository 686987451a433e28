// The war of the legions, as its answers see it. There is one at a time: a sign-up, a muster, a long fight, a pause, and the next.
// It goes on by its calendar (legionWarfare.cpp): the people march and fight up to the present whenever a member is there or asks.
#pragma once
#include "legionHall.h"
#include "rules/legionwar/qoWarTables.h"

namespace server {

struct WarError {
    enum {
        NotSigning = 3741,
        Signed = 3743,
        NotSigned = 3745,
        NotFighting = 3747,
        Marching = 3749,
        Resting = 3751,
        TooFar = 3753,
        Exhausted = 3755,
        NoOpponent = 3757,
        Beaten = 3759,
        Newcomer = 3761,
        NotQualified = 3763,
        CoolingDown = 4045,
    };
};

// A round takes five hours, so whoever plays at the same hour each day comes to another part of it. The client's countdown reckons
// with an hour of muster.
constexpr int SignUpSeconds = 120 * 60, MusterSeconds = 60 * 60, FightSeconds = 100 * 60, PauseSeconds = 20 * 60;
constexpr int BossMerit = 600;  // for all of a boss's health

inline int enemyOf(int force) { return force == RedForce ? BlueForce : RedForce; }

struct Fighter {  // a handle on a player's or a person's part in the war
    Value data;
    explicit operator bool() const { return bool(data); }
    int operator[](std::string_view field) const { return data[field].num(); }
    int id() const { return (*this)["PlayerId"]; }
    int force() const { return (*this)["ForceId"]; }
    int point() const { return (*this)["ToPoint"]; }
    bool waits(std::string_view until, double now) const { return data[until].real() > now; }
    bool standsAt(int at, double now) const { return point() == at && !waits("ArriveTm", now) && !data["BeBackInfo"]; }
    bool fightsBoss(double now) const { return waits("FightTm", now) && data["Attacked"] && !(*this)["Attacked"]; }
};

struct War {
    Value data;
    double now;  // how far it has come

    ELegionWarState state() const;
    double nextSignUp() const;
    int forceOf(const Legion& legion) const { return data["Forces"][legion.id()].num(); }
    std::vector<Fighter> fighters() const;
    std::vector<Fighter> standing(int point, int force = 0) const;  // 0: of both sides
    std::vector<Fighter> targets(const Fighter& attacker) const;
    Fighter fighter(int id) const { return {data["Fighters"].find("PlayerId", id)}; }
    Fighter enlist(int id, const Legion& legion) const;

    Value point(int id) const { return data["Points"][id]; }  // its Hold, from -1 (blue) to 1 (red), and its Holder
    ELegionWarPointState crowdAt(int point) const;
    double rate(const char* kind, int point) const { return warSettings()[kind][crowdAt(point)].real(); }
    double scoreSpeed(int force) const;
    Value bossAt(int point) const { return data["Bosses"].find("PointId", point); }
    bool hasCome(const Value& boss) const { return boss && boss["ComeTm"].real() <= now; }
    int buffed(int number, int force, EWarBuff buff) const;

    void march(Fighter who, int to) const;
    void goHome(Fighter who) const;
    void restore(Fighter who) const;
    void engage(Fighter attacker, Fighter defender, int seconds) const;  // no defender: the boss
    void decide(Fighter attacker, Fighter defender, bool won) const;
    void hitBoss(Fighter attacker, double percent) const;
    void note(Fighter who, const std::string& line) const;  // in a player's log

    int meritOf(int legion) const;
    std::vector<Fighter> ranked(const char* by, int force = 0) const;
    std::vector<Legion> rankedLegions(int force = 0) const;
};

War warCalendar();  // its state and sides alone, which is quick
War warNow();

void sendAchievements(const Fighter& who);    // that he has reached and not claimed, when it is too late for that
void creditDonation(int member, int amount);  // in his legion's list, beside the coins that he gets

}
