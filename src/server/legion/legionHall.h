// What the legion's own files share. A legion keeps what is common to its members; what is one member's, his player keeps.
// People live in their legions a day at a time, when a player looks in.
#pragma once
#include "base/lists.h"
#include "legions.h"
#include "rules/legion/qoLegionTables.h"
#include "server/heroes/heroes.h"
#include "server/host/times.h"
#include "server/people/others.h"

namespace server {

struct LegionError {
    enum {
        NoLegion = 3701,
        HasLegion = 3703,
        Full = 3705,
        JustLeft = 3707,
        NoRight = 3709,
        LowLevel = 3711,
        HandOverFirst = 3713,
        AdvisersFull = 3715,
        KicksUsed = 3717,
        JustHandedOver = 3719,
        NoneToJoin = 3721,
        BadName = 3723,
        NoDinner = 3725,
        DinnerEaten = 3727,
        NoSlot = 3729,
        StillTraining = 3731,
        BossClosed = 3735,
    };
};

// legions.cpp
Legion glanceAtLegionOf(const Player& player);  // only to be read
Legion foundLegion(std::string_view name, int badge, int leader);
void dissolve(const Legion& legion);
void enrol(Legion legion, int member);
void turnAway(Legion legion, int person, int days);  // for which he doesn't ask again
void liveOn(Legion legion);                          // what its people do each day
void addTechExp(const Legion& legion, ELegionTechType tech, int exp);
constexpr int LogLength = 40;
void record(Legion legion, const char* log, Value entry);  // the newest first
void recordOf(const Legion& legion, int member, ELegionLogType what);
void tellMembers(const Legion& legion, MSG_ID request, int except = 0);  // their clients ask that anew
std::vector<int> peopleOf(const Legion& legion);
inline std::string memberName(int id) { return summaryOf(id)["RoleName"].text(); }
inline Value memberOf(const Legion& legion, int id) { return legion.data["Members"].find("Id", id); }
inline int limitOf(const Legion& legion, ELegionTechType tech) { return techRung(tech, legion.techLevel(tech)).limit; }
inline bool hasOpened(const Legion& legion, ELegionTechType tech) { return legion.level() >= qoLegionTechTable.getUnlocak(tech); }
inline bool mayEnter(const Player& player, ELegionTechType tech) {  // where his legion has that
    Legion legion = glanceAtLegionOf(player);
    return legion && hasOpened(legion, tech);
}
inline bool hasRoom(const Legion& legion) { return legion.data["Members"].size() < limitOf(legion, ELegionTechType::Member); }
void removeIf(const Value& list, const Function<bool(const Value& item)>& goes);

// legion.cpp
Legion homeOf(Player& player, ELegionTechType needed = ELegionTechType::Legion);  // refuses without a legion, and in one too low for that
Legion managedBy(Player& player, ELegionOffice least = ELegionOffice::Adviser);
void strikeOff(const Legion& legion, int member, ELegionLogType why);

void hearLegionTalk(Player& player);  // what was said in a legion that is new to him, as soon as his client knows of it (social/chat.cpp)

struct LegionDue : Listed<LegionDue> {  // a Due of every legion in which somebody plays
    LegionDue(double (*when)(const Legion& legion), void (*run)(const Legion& legion)) : when(when), run(run) {}
    double (*const when)(const Legion&);
    void (*const run)(const Legion&);
};

// Its games and its bosses, a file each
Value reelsOf(Player& player);
Value trainingOf(Player& player, const Legion& legion);
Value dinnerOf(Player& player, const Legion& legion);
bool isDinnerOpen(const Legion& legion);
Value blessingListOf(const Legion& legion);
void bless(const Legion& legion, int member, int attribute);
void pray(const Legion& legion);  // one of its people, who has the VIP level that players need
Value envelopesOf(Player& player, const Legion& legion);
void sendEnvelope(const Legion& legion, int sender, int type, std::string_view words);
Value bossesOf(Player& player, const Legion& legion);
Value bossFightsOf(Player& player);
void fightBosses(const Legion& legion, int rounds);
void leaveBosses(Player& player);  // with what he could still have taken

}
