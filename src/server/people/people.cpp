/*
 * Makes up the people from nothing but their ids, the career table and the count of days played on
 * this server. The table becomes a course of growing rows; careerOf finds each one's place on it,
 * Person turns that into a line-up with its worth, and personOf keeps the result until the count
 * changes. Troops, hero lists, summaries and the search for an equal all read from there. Only the
 * calendar in the shared record People is saved.
 */
#include "people.h"
#include "battles.h"
#include "rules/common/Cells.h"
#include "rules/common/constants.h"
#include "rules/common/usable.h"
#include "rules/gods/godRules.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/attributes.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "server/heroes/smiths.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <map>
#include <span>
#include <utility>

namespace server {

// Nobody begins with the great heroes. He wins them one by one; until then another of the same build stands in the place of each.
constexpr struct {
    int great, common;
} heroes[] = {{1001, 1008}, {1002, 4018}, {1005, 1016}, {2001, 2010}, {2002, 2017}, {2004, 2012}, {2007, 4011}, {2009, 2003},
              {2011, 3018}, {2014, 2015}, {3001, 3011}, {3008, 3015}, {3014, 3014}, {4001, 4015}, {4008, 2008}, {4009, 4009}};

// Cells are odd, so cell / 2 numbers the places from 0. Steps of 3 through 16 rows meet no row
// twice, so he has no great hero double. For 900001 at cell 3, place 1 gives row 900004 % 16 = 4:
// 2017 below level 30, 2002 from then on. Where a row names one hero twice, nothing changes.
int heroAt(int id, int cell, int level) {
    constexpr int FirstGreatHero = 25, LevelsToTheNext = 5;
    int place = cell / 2;
    auto& [great, common] = heroes[size_t(id + place * 3) % std::size(heroes)];
    return level < FirstGreatHero + place * LevelsToTheNext ? common : great;
}

constexpr const char *first[] = {"常山", "燕人", "江东", "西凉", "许都", "荆襄", "琅琊", "河北"},
                     *elsewhere[] = {"辽东", "巴蜀", "陇西", "淮南", "幽州", "并州", "南中", "汉中"},
                     *last[] = {"小将", "剑客", "书生", "铁骑", "渔翁", "游侠", "军师"};

// ---- How far they have come

namespace {
struct Career {  // what one has after so many days
    double day = 0, level = 0;
    // The whole numbers from here to godSkill aren't blended between rows: careerWhere leaves them
    // as in the earlier one.
    int weapon = 0, mount = 0;
    std::vector<int> suits;  // one that all may wear, or one for each kind of hero
    int pieceStar = 0, tempering = 0, godStar = 0, godSkill = 0;
    double initiative = 0;
    double practice = 0;  // the share that training, gems, the temple and all else add; a beginner lacks some of the rest too
    // Not read from the table but filled in by course, from what wornWith puts on each kind.
    std::array<Bonus, EHeroType::Tili + 1> equipment;  // by kind of hero
};
}

// The columns are read in just this order.
static ListTable<Career> careers("config/people/career", [](Cells& c, Career& r) {
    c >> r.day >> r.level >> r.weapon >> r.mount >> r.suits >> r.pieceStar >> r.tempering >> r.godStar >> r.godSkill >> r.initiative >>
        r.practice;
});

// Weapon and mount go to every kind of hero, pieces of a suit only to the kinds that they list.
static Value wornWith(const Career& career, int heroType) {
    std::vector<int> pieces{career.weapon, career.mount};
    for (int suit : career.suits)
        for (auto* piece : qoItemTable.getSuitList(suit))
            if (std::ranges::count(piece->heroTypeList, heroType)) pieces.push_back(piece->id);
    Value worn = Value::list();
    for (int piece : pieces) {
        Value equip = {
            {"TemplateId", piece},
            {"Level", int(career.level)},
            {"Quality", qoItemTable[piece].quality},
            {"Star", career.pieceStar},
            {"CLevel", career.tempering}};
        appraise(equip);
        worn.add({{"EEquipType", qoItemTable[piece].subType}, {"Equip", equip}});
    }
    return worn;
}

// By days, in whatever order they stand; and nobody grows back.
static const std::vector<Career>& course() {
    static const auto all = [] {
        // The course begins with an empty row at day 0 and level 0, so there is a row before the
        // first of the table.
        std::vector<Career> rows(careers.begin(), careers.end()), steps(1);
        std::ranges::stable_sort(rows, {}, &Career::day);
        for (auto& row : rows)
            if (row.level >= steps.back().level && row.level <= MAX_ROLE_LEVEL) steps.push_back(row);
        // careerWhere needs two rows at least, one on either side.
        if (steps.size() < 2) steps.emplace_back();
        for (auto& step : steps)
            for (int heroType = EHeroType::Force; heroType <= EHeroType::Tili; heroType++)
                addEquipment(wornWith(step, heroType), step.equipment[heroType]);
        return steps;
    }();
    return all;
}

static void approach(HeroAttributes& one, const HeroAttributes& other, double part) {
    for (size_t i = 0; i < one.size(); i++) one[i] = std::lerp(one[i], other[i], part);
}

// Between two rows he has the god weapon of the first, and all else moves on to the second: nobody grows by leaps.
static Career careerWhere(double Career::*measure, double value) {
    // The search leaves out the first row, so next[-1] exists, and ends on the last one if no row
    // before it lies beyond the value.
    auto next = std::find_if(course().begin() + 1, course().end() - 1, [&](auto& row) { return row.*measure > value; });
    Career career = next[-1];
    double part = (value - career.*measure) / ((*next).*measure - career.*measure);
    // Written this way round it also catches a division of zero by zero, where two rows measure
    // the same. A value at or past the end of the course gets its last row.
    if (!(part < 1)) return *next;
    // Halfway between levels 30 and 40 he is at 35, and the equipment's bonuses below move by the
    // same part.
    for (auto number : {&Career::day, &Career::level, &Career::initiative, &Career::practice})
        career.*number = std::lerp(career.*number, (*next).*number, part);
    for (size_t heroType = 0; heroType < career.equipment.size(); heroType++) {
        approach(career.equipment[heroType].points, next->equipment[heroType].points, part);
        approach(career.equipment[heroType].shares, next->equipment[heroType].shares, part);
    }
    return career;
}

// 7 and 60 have no common divisor, so the 60 ids get the ranks 0 to 59, each once: 900001 has 7,
// 900002 has 14.
int seniorityOf(int person) { return person * 7 % people; }

// Counts a day at the first call on it. The very first adds nothing, and a gap adds one: after day
// 5, a call on day 9 raises Played by 1, not 4.
int daysPlayed() {
    if (int last = glance("People")["Day"].num(); last < serverDay()) {
        Value calendar = shared("People");
        calendar.set("Played", calendar["Played"].num() + (last > 0));
        calendar.set("Day", serverDay());
    }
    return glance("People")["Played"].num();
}

// Due at once when the calendar lags behind, and Never once today is counted.
static Due today([](Player&) { return glance("People")["Day"].num() < serverDay() ? startOfDay(serverDay()) : Never; },
                 [](Player&) { daysPlayed(); });

static Career careerOf(int id, int days) {
    constexpr int LowestLevel = 12;
    // He starts at the day on which the course reaches level 12 to 71, by his rank. The square of
    // his diligence then slows him: at rank 29 it is 0.5, so 100 days bring him 25, while rank 59
    // gets all 100.
    double headStart = careerWhere(&Career::level, LowestLevel + seniorityOf(id)).day, diligence = (seniorityOf(id) + 1.0) / people;
    return careerWhere(&Career::day, headStart + days * diligence * diligence);
}

// ---- What they fight with

namespace {
struct Person {
    Person(int id, int days);
    // Must stay before level, which is initialised from it.
    Career career;
    int level;
    std::vector<Foe> lineup;
    // In the order of lineup; personHeroes reads both by one index.
    std::vector<int> values;  // of those heroes
    int power = 0;            // of them all
};

Person::Person(int id, int days) : career(careerOf(id, days)), level(int(career.level)) {
    for (int i = 0; i < MAX_FIGHT_CELL; i++) {  // each a level behind the one before: they don't gain their stars all at once
        // At the highest level this is the great hero of the place. Bonus and worth are reckoned
        // for him first, even while another stands in.
        int best = heroAt(id, 2 * i + 1, MAX_ROLE_LEVEL);
        Foe hero{.templateId = best,
                 .level = std::max(level - i, 1),
                 .cell = 2 * i + 1,
                 .strength = 1 + career.practice,
                 .bonus = career.equipment.at(qoHeroTable[best].heroType),
                 .initiative = int(career.initiative)};
        // Copied before the strength changes, so both values are compared at equal strength. The
        // part of a level already gained then counts: at level 30.5, with 1000 now and 1100 at the
        // next, strength grows by 1.05. At the top level both are the same and nothing is added.
        Foe grown = hero;
        grown.level = std::min(hero.level + 1, MAX_ROLE_LEVEL);
        hero.strength *=
            std::lerp(1.0, double(fightValueOf(powerOf(grown))) / std::max(fightValueOf(powerOf(hero)), 1), career.level - level);
        if (int own = heroAt(id, hero.cell, level); own != hero.templateId) {
            double promised = fightValueOf(powerOf(hero));
            hero.templateId = own;
            hero.strength *= promised / std::max(fightValueOf(powerOf(hero)), 1);
        }
        lineup.push_back(hero);
        values.push_back(worthOf(hero));
        power += values.back();
    }
}
}

// Every ranking asks for all of them, so each is worked out once a day. To look at another server's people makes them no older.
static const Person& personOf(int id) {
    // One for each server, since their calendars differ.
    struct Known {
        int days = 0;
        std::map<int, Person> people;
    };
    static std::map<int, Known> byServer;
    auto& [days, known] = byServer[currentServer()];
    // When the count has changed, all of this server's people are thrown away. A reference from
    // personOf is good only until then, so don't store it.
    if (int played = glance("People")["Played"].num(); std::exchange(days, played) != played) known.clear();
    return known.try_emplace(id, id, days).first->second;
}

static Value godOf(int id, const Person& person) {
    // At least 1, so that an empty table doesn't make the remainder below divide by zero.
    auto gods = std::max<ptrdiff_t>(qoGodBaseTable.end() - qoGodBaseTable.begin(), 1);
    auto& god = neededRow(qoGodBaseTable, "config/god/godBase", qoGodBaseTable.begin() + id % gods);
    double mastery = std::min(person.career.day, 1.0);  // on his first day he has hardly begun with it
    int level = std::max(int(godRules::getGodMaxLevel(person.level) * mastery), 1), star = person.career.godStar;
    Value skills = Value::list();
    // skills.size() is the count before this one is added: Index starts at 1, and with 2 stars the
    // first two skills get godSkill while the others stay at level 0.
    for (int skill : god.skills)
        skills.add({{"Index", skills.size() + 1}, {"SkillId", skill}, {"Level", skills.size() < star ? person.career.godSkill : 0}});
    return {{"GodId", god.id},    {"Level", level}, {"Star", star}, {"Energy", 0}, {"Power", std::ceil(godRules::getGodPower(level, star))},
            {"SkillList", skills}};
}

Value personTroop(int id, double strength) {
    // A copy on purpose: strength is multiplied in below, and the kept Person must stay as he is.
    Person person = personOf(id);
    for (auto& hero : person.lineup) hero.strength *= strength;
    Value troop = wave(person.lineup);
    troop.set("BattleGod", godOf(id, person));
    return troop;
}

// ---- As others see them

int personLevel(int id) { return personOf(id).level; }
double experienceOf(int person) { return personOf(person).career.day; }

// Sorts all by distance, equal ones by id, and lets draw choose among the nearest 8: a draw of 13
// takes index 5, the sixth.
static int nearest(const Function<double(const Person&)>& apart, int draw) {
    constexpr size_t Choice = 8;
    std::vector<std::pair<double, int>> all;
    for (int id = firstPerson; id < firstPerson + people; id++) all.emplace_back(std::abs(apart(personOf(id))), id);
    std::ranges::sort(all);
    return all[size_t(draw) % Choice].second;
}
int personOfLevel(int level, int draw) {
    return nearest([level](const Person& person) { return double(person.level - level); }, draw);
}
int personOfPower(double power, int draw) {
    // By the logarithm half the power is as far away as double. It needs a power above 0.
    return nearest([power](const Person& person) { return std::log(person.power / power); }, draw);
}

static std::string calledAfter(std::span<const char* const> places, int id) {
    // 8 places and 7 callings have no common divisor, so the first 56 ids get 56 different pairs.
    // The last 4 share one calling but differ in place. Another length of these lists can make two
    // names alike.
    constexpr int pairs = int(std::size(first) * std::size(last));
    return std::string(places[size_t(id) % places.size()]) + (id - firstPerson < pairs ? last[size_t(id) % std::size(last)] : "校尉");
}
std::string personName(int id) { return calledAfter(first, id); }

Value personHeroes(int id) {
    Value list = Value::list();
    auto& person = personOf(id);
    for (size_t i = 0; i < person.lineup.size(); i++) {
        auto& hero = person.lineup[i];
        HeroGrade grade = gradeAt(qoHeroTable[hero.templateId], hero.level);
        list.add({{"Index", hero.cell},
                  {"TemplateId", hero.templateId},
                  {"AvatarId", 0},
                  {"Level", grade.level},
                  {"Quality", grade.quality},
                  {"Star", grade.star},
                  {"AwakeLevel", 0},
                  {"FV", person.values[i]}});
    }
    return list;
}

Value personEquipment(int id, int heroType) { return wornWith(personOf(id).career, heroType); }

// He comes every day at his own time, far from that of his neighbours in lists, and stays for half the day.
constexpr double Stay = 43200;
// From 0 up to a day, counted from his latest coming. Neighbours in id are 53399 seconds apart,
// nearly 14 hours 50 minutes.
static double secondsSinceHeCame(int id, double time = serverTime()) {
    constexpr double Apart = 53'399;  // the golden section of a day spreads them evenly
    return std::fmod(time + serverZone() + id * Apart, 86400);
}
// If at midnight he had come 20000 seconds before, he comes again 66400 seconds into the day.
double comesAt(int person, int day) { return startOfDay(day) + 86400 - secondsSinceHeCame(person, startOfDay(day)); }

Value personInfo(int id) {
    // Below Stay he is online, and LastTm is when he came. At 50000 he has left, and LastTm lies
    // 6800 seconds back.
    double since = secondsSinceHeCame(id);
    auto& person = personOf(id);
    int servedFor = std::max(person.level - qoFunctionUnlockTable[EFuncType::CrossServer].requireLevel, 0);  // in levels
    // One row further for every two levels past the one that opens CrossServer: 5 levels past it
    // give row 1003, and anyone below it has row 1001.
    auto& office = qoOfficeTable[1001 + servedFor / 2];
    return {{"PlayerId", id},
            {"RoleName", personName(id)},
            {"Level", person.level},
            {"VipLevel", id % 8},
            {"HeadId", person.lineup[0].templateId},
            {"HeadBorderId", 0},
            {"FV", person.power},
            {"OfficeId", office.officeId},
            {"OfficeQuality", office.quality},
            {"LastTm", serverTime() - serverZone() - std::fmod(since, Stay)},  // when he last came or went
            {"Online", int(since < Stay)}};
}

// The same man under the same id, but with a name from the other list and the head of his second
// hero, so he isn't taken for the one at home.
Value strangerInfo(int id) {
    Value info = personInfo(id);
    info.set("RoleName", calledAfter(elsewhere, id));
    info.set("HeadId", personOf(id).lineup[1].templateId);
    return info;
}

}
