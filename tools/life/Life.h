// A player who is a program, day after day: by messages and real battles alone, in a world and on a clock of his own. He comes
// four times a day or once, takes what is given, plays every mode, and spends on five heroes. What he lacks for their next steps he
// wishes for, and his wishes decide which levels he fights and what he buys.
//
//   life::Life life({.yuanAMonth = 0});
//   while (life.day < 30) life.liveADay();
//   life.firstDay("knowledge: first step");
//
//   life::Life(means, player).liveADay();            // the same for somebody in the world that is there, from today on
#pragma once
#include "Months.h"
#include "rules/common/constants.h"
#include "server/host/World.h"
#include <memory>
#include <string>
#include <vector>

namespace life {

constexpr Award SweepTicket{Type::Item, 2030001, 400};  // and how many he likes to have

struct Means {
    int yuanAMonth = 0;
    bool onceADay = false;
    bool leads = false;  // a legion of his own
    int seed = 1;
};

struct Event {
    int day;
    std::string what;
};

class Life {
    struct Realm;
    std::unique_ptr<Realm> realm;  // his own world and clock, if he has them

public:
    explicit Life(Means means);
    Life(Means means, Ref<server::Player> player);
    ~Life();
    void liveADay();

    void note(const std::string& what);           // in the diary, the first time
    int firstDay(const std::string& what) const;  // 0: never

    bool isOpen(EFuncType feature) const;
    int starsOf(int level, ELevelType mode) const;
    int power() const { return line.known["Formation"]["FV"].num(); }
    Value lead() const { return line.hero(team.at(0)); }

    bool hasHisTeam() const;  // five of the best rarity

    bool has(const std::vector<Award>& prices);  // what he hasn't, he wishes for
    void wish(const Award& what);                // to own so many
    bool wishes(const Award& what) const;
    bool canSpare(const Award& price) const;  // he keeps some diamonds for tomorrow's stamina

    const Means means;
    Line line;
    int day = 0;
    bool unhurried = false;  // once a day he has time for the small steps: skills, technology, gems
    std::vector<Event> diary;
    Months months;
    std::vector<int> team;  // the first is served first
    int pupil = 0;          // the hero whom he awakens
    std::vector<Award> wishList;
    std::map<std::pair<int, int>, int> stars;  // by level and mode
    struct Defeat {
        int day = 0, power = 0;
    };
    std::map<int, Defeat> defeats;  // in the campaign, the last by mode
    int arenaRank = 0, towerLayer = 0;

private:
    void visit(double hour);
    void keepDiary();
    void closeDay();
};

// What he does, a file each
void growHeroes(Life& life);
void growEquipment(Life& life);
void growRealm(Life& life);  // the god weapon, technology, the soul hall and the temple
void takeGifts(Life& life);
void joinActivities(Life& life);
void playGames(Life& life, const Value& running);  // with the activities that run
void recharge(Life& life);
void shop(Life& life);
void sellTheUseless(Life& life);
void advanceCampaign(Life& life);
void spendStamina(Life& life);
void playModes(Life& life);
void roamWorld(Life& life);
void meetRivals(Life& life);
void raidAbroad(Life& life);
void serveLegion(Life& life);
void leadLegion(Life& life);
void lookAround(Life& life);  // in the evening: what he could take part in
void noteGrowth(Life& life);

struct Progress {  // on one way of growing
    std::string way;
    int firstDay, lastDay;  // of its first and its last step; 0: not taken
    int reached, top;
};
std::vector<Progress> progressOf(const Life& life);

}
