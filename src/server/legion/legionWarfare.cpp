// How the war of the legions goes on: its calendar, its points, its people, and what is paid at its end.
#include "base/Random.h"
#include "legionWar.h"
#include "rules/common/usable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/legionwar/qoWarAwardTables.h"
#include "server/host/weights.h"
#include "server/people/duels.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>
#include <deque>
#include <fmt/core.h>

namespace server {

using State = ELegionWarState;

// Step is the war's tick in seconds: people act, points change hands and scores grow once per
// tick, so rates per second are multiplied by it. People's fights last two ticks.
constexpr int Step = 10, BossSeconds = 8 * 60;
constexpr int ClosingSeconds = 60;  // from a victory on points until the field is cleared
// Counted from FightStartTm. A war that nobody has looked at is first played through at this age.
// The steps carry their own times, so playing late changes when letters go out, but not how the
// war runs.
constexpr int EarliestVictory = 65 * 60;
constexpr int PaidMerit = 100;  // from which letters come at the end: some five fights
// 7200 + 3600 + 6000 + 1200 = 18000 seconds, the five hours from one sign-up to the next.
constexpr int Cycle = SignUpSeconds + MusterSeconds + FightSeconds + PauseSeconds;
constexpr int BossPoints[] = {1206, 1305}, FirstBoss = 901;

static int setting(const char* name) { return warSettings()[name].num(); }
static int merit(const char* deed) { return warSettings()["dkp"][deed].num(); }

// ---- Who is where

State War::state() const {
    if (now < data["ApplyEndTm"].real()) return State::Apply;
    if (now < data["FightStartTm"].real()) return State::BeforeWar;
    // The end is tested before Decided, so EndWar lasts just from a victory on points until
    // FightEndTm, which step() has moved to a minute later at most.
    if (now >= data["FightEndTm"].real()) return State::Normal;
    return data["Decided"] ? State::EndWar : State::Fighting;
}

// Reckoned from the start of the sign-up, not from the end of the fight: an early victory makes
// the pause longer and leaves the calendar as it was.
double War::nextSignUp() const { return data["ApplyStartTm"].real() + Cycle; }

std::vector<Fighter> War::fighters() const {
    std::vector<Fighter> all;
    for (Value fighter : data["Fighters"]) all.push_back({fighter});
    return all;
}

std::vector<Fighter> War::standing(int at, int force) const {
    std::vector<Fighter> there = fighters();
    std::erase_if(there, [&](auto& one) { return !one.standsAt(at, now) || (force && one.force() != force); });
    return there;
}

std::vector<Fighter> War::targets(const Fighter& attacker) const {
    std::vector<Fighter> foes = standing(attacker.point(), enemyOf(attacker.force()));
    // Whoever is protected or already in a fight can't be attacked, but still stands there and
    // counts for occupying the point.
    std::erase_if(foes, [&](auto& foe) { return foe.waits("ProtectTm", now) || foe.waits("FightTm", now); });
    return foes;
}

// People let a player look about when he has come to a point, and strike first.
static void leaveFirstBlow(Fighter who, double since) {
    constexpr int Seconds = 60;
    // The minute runs from the given time. For a march that is the arrival, so the protection
    // isn't used up on the way.
    if (!isPerson(who.id())) who.data.set("ProtectTm", since + Seconds);
}

Fighter War::enlist(int id, const Legion& legion) const {
    int force = forceOf(legion);
    std::vector<int> homeland;
    for (auto& record : qoWarMapPointTable)
        if (record.randPlayer == force) homeland.push_back(record.pointId);
    if (homeland.empty()) {
        warnOfMissingRow("config/legionWar/mapPoint");
        refuse(EErrorCode::NotOpen);
    }
    int start = anyOf(homeland);
    Value summary = summaryOf(id);
    // FromPoint and ToPoint are the same and there is no ArriveTm, so he stands at his point at
    // once. LegionId stays as it is now: his merit goes on counting for this legion if he leaves
    // it later.
    Fighter fighter{
        {{"PlayerId", id},
         {"RoleName", summary["RoleName"]},
         {"FV", summary["FV"]},
         {"ForceId", force},
         {"LegionId", legion.id()},
         {"LegionName", legion.name()},
         {"FromPoint", start},
         {"ToPoint", start},
         {"ResGainNum", warSettings()["resGain"]["maxNum"]},
         {"Claimed", Value::list()}}};
    restore(fighter);
    leaveFirstBlow(fighter, now);
    data["Fighters"].add(fighter.data);
    note(fighter, "你随军团出征，进驻" + qoWarMapPointTable[start].pointName);
    return fighter;
}

static int crowdOf(int count) {
    // Climbs while the count is above the state's max: if Idle had a max of 5, five people would
    // still be Idle and a sixth would make it the next state. Busy is the ceiling, so its own max
    // isn't looked at.
    int crowd = ELegionWarPointState::Idle;
    while (crowd < ELegionWarPointState::Busy && count > warSettings()["pointState"][crowd]["max"].num()) crowd++;
    return crowd;
}
ELegionWarPointState War::crowdAt(int at) const { return crowdOf(int(standing(at).size())); }

double War::scoreSpeed(int force) const {
    // One pass over the fighters serves all points, where crowdAt() would go through them again
    // for each. Whoever is still marching adds 0 to his destination.
    std::map<int, int> counts;
    for (auto& fighter : fighters()) counts[fighter.point()] += fighter.standsAt(fighter.point(), now);
    double speed = 0;
    for (auto& record : qoWarMapPointTable)
        if (point(record.pointId)["Holder"].num() == force)
            speed += record.scoreSpeed * warSettings()["scoreSpeed"][crowdOf(counts[record.pointId])].real();
    return speed;
}

int War::buffed(int number, int force, EWarBuff buff) const {
    // A buff is stored as the time at which it ends. With an addition of 0.25, a number of 10
    // becomes 12.5 and is rounded to 13.
    return data["Sides"][force]["Buffs"][buff].real() > now ? int(std::lround(number * (1 + qoWarBuffTable[buff].addition))) : number;
}

// ---- What a fighter does

void War::note(Fighter who, const std::string& line) const {
    if (!isPerson(who.id())) writeLog(who.data, "Log", line, now);
}

void War::march(Fighter who, int to) const {
    bool hastened = data["Sides"][who.force()]["Buffs"][EWarBuff::Attacks].real() > now;  // clients let him walk faster by it
    // With a moveCD of 30 and an addition of 0.2 he arrives after 24 seconds instead of 30.
    double arrival = now + setting("moveCD") * (hastened ? 1 - qoWarBuffTable[EWarBuff::Attacks].addition : 1);
    // Neither the cost nor the way is checked here: the caller must have made sure that he has the
    // power and that the point is next to his, as act() does.
    grow(who.data, "ActionPower", -qoWarMapPointTable[to].actionPowerCost);
    // Must come before ToPoint is set, since point() reads ToPoint.
    who.data.set("FromPoint", who.point());
    who.data.set("ToPoint", to);
    who.data.set("ArriveTm", arrival);
    leaveFirstBlow(who, arrival);
}

void War::goHome(Fighter who) const {
    // Without BeBackInfo and ArriveTm he stands in the camp at once, and his streak is over. Goal
    // is kept, so a person sets out for the same place after his rest.
    for (auto* field : {"BeBackInfo", "ArriveTm", "Streak"}) who.data.remove(field);
    // A side's camp has the same number as the side itself, so the force serves as the point.
    who.data.set("FromPoint", who.force());
    who.data.set("ToPoint", who.force());
    who.data.set("BackCityTm", now + buffed(setting("backCityCD"), who.force(), EWarBuff::Rest));
}

void War::restore(Fighter who) const {
    // Its removal marks the rest as done. If it stayed, recover() would fill him up again at every
    // step.
    who.data.remove("BackCityTm");
    // Both numbers are set, not added to: what he had left is lost, and a buff counts if it runs
    // at this moment.
    who.data.set("ActionPower", buffed(setting("actionPowerMaxNum"), who.force(), EWarBuff::ActionPower));
    who.data.set("AttackNum", buffed(setting("attackMaxNum"), who.force(), EWarBuff::Attacks));
}

void War::engage(Fighter attacker, Fighter defender, int seconds) const {
    attacker.data.set("FightTm", now + seconds);
    // Against a boss this stores 0, which is not the same as having no entry: fightsBoss() wants
    // the entry to be there and to be 0.
    attacker.data.set("Attacked", defender.id());
    if (!defender) return;
    defender.data.set("FightTm", now + seconds);
    // An old 0 from a boss fight would make the defender look as if he were fighting the boss now.
    defender.data.remove("Attacked");
}

void War::decide(Fighter attacker, Fighter defender, bool won) const {
    auto named = [](const Fighter& who) { return fmt::format("[color=0x9C2B1F]{}[/color]", who.data["RoleName"].text()); };
    int streak = won ? attacker["Streak"] + 1 : 0;
    // The first win in a row reads entry 0 of killSeries, the tenth and all later ones entry 9. A
    // loss takes the other branch, so a streak of 0 never becomes index -1.
    int gained = won ? merit("attackWin") + warSettings()["dkp"]["killSeries"][std::min(streak, 10) - 1].num() : merit("attackFail");
    attacker.data.set("Streak", streak);
    grow(attacker.data, "DKP", gained);
    grow(attacker.data, "Kills", won);
    note(attacker, fmt::format("你进攻{}{}，获得{}战功", named(defender), won ? "得胜" : "失利", gained));

    grow(defender.data, "DKP", merit(won ? "defendFail" : "defendWin"));
    grow(defender.data, "Defends", !won);
    note(defender, won ? fmt::format("你被{}击败，退回大本营", named(attacker)) : fmt::format("你抵御了{}的进攻", named(attacker)));
    // A defender who holds out loses one action power, if he has one, and is protected for a
    // while. A beaten person goes home at once. A beaten player outside a camp gets BeBackInfo
    // instead: his point stays recorded, but standsAt() is false, so he neither holds it nor can
    // be attacked there.
    if (!won) {
        grow(defender.data, "ActionPower", -std::min(defender["ActionPower"], 1));
        defender.data.set("ProtectTm", now + setting("protectCD"));
    } else if (isPerson(defender.id())) goHome(defender);
    else if (!isCamp(defender.point()))
        defender.data.set("BeBackInfo", {{"PointId", defender.point()}, {"RoleName", attacker.data["RoleName"]}});
}

static void summon(Value boss, int buff, double time) {
    boss.set("BuffId", buff);
    // Bosses are numbered in the order of their buffs: buff 1 brings 901, buff 3 brings 903.
    boss.set("BossId", FirstBoss + buff - 1);
    boss.set("HpPercent", 100);
    boss.set("ComeTm", time);
}

// The last blow wins the boss's buff for a side.
void War::hitBoss(Fighter attacker, double percent) const {
    Value boss = bossAt(attacker.point()), side = data["Sides"][attacker.force()];
    // Also covers a point without a boss, and one whose next boss has been summoned but is still
    // on his way.
    if (!hasCome(boss)) return;
    // A blow counts for no more than the health that is left: 3 percent against a boss with 1.2
    // left earns merit for 1.2.
    percent = std::clamp(percent, 0.0, boss["HpPercent"].real());
    // Rounded to thousandths, so that small errors of floating point can't keep a beaten boss
    // alive: the kill below depends on exactly 0.
    boss.set("HpPercent", std::round((boss["HpPercent"].real() - percent) * 1000) / 1000);
    // A blow of 2.5 percent earns 600 * 2.5 / 100 = 15. Parts are rounded up, so 0.1 percent still
    // earns 1.
    int gained = int(std::ceil(BossMerit * percent / 100)) + (boss["HpPercent"].flag() ? 0 : merit("killBoss"));
    auto& name = qoHeroTable[boss["BossId"].num()].name;
    grow(attacker.data, "DKP", gained);
    note(attacker, fmt::format("你进攻{}，获得{}战功", name, gained));
    if (boss["HpPercent"].flag()) return;
    auto& buff = qoWarBuffTable[boss["BuffId"].num()];
    // Sets a new end, with expire in minutes: winning the same buff again while it runs renews it
    // and doesn't add the remaining time.
    side["Buffs"].set(std::to_string(buff.buffid), now + buff.expire * 60);
    writeLog(side, "BuffLog", fmt::format("【{}】击杀{}，{}", attacker.data["RoleName"].text(), name, buff.desc), now);
    // The next boss at this point brings the following buff, and after Attacks it starts again
    // with 1. The record is reused, so this must come after the last use of its old BuffId.
    summon(boss, buff.buffid % EWarBuff::Attacks + 1, now + BossSeconds);
}

// ---- What people do

static int nextStep(int from, int goal, int force) {  // on the shortest way, which leads through no camp, and rather through his own land
    // The search goes outward from the goal, not from the person. The first point found to have
    // him as a neighbour is therefore his next step, and no path has to be traced back. This
    // relies on neighbours listing each other.
    std::deque<int> open{goal};
    for (std::vector<int> seen{goal}; !open.empty(); open.pop_front()) {
        std::vector<int> ways = qoWarMapPointTable[open.front()].nearIdList;
        // Own land is queued first, which decides between ways of equal length but doesn't make
        // him take a longer one.
        std::stable_partition(ways.begin(), ways.end(), [force](int way) { return qoWarMapPointTable[way].randPlayer == force; });
        for (int near : ways) {
            // Tested before camps are left out, or nobody could find a way out of his own camp.
            if (near == from) return open.front();
            if (!isCamp(near) && !std::ranges::count(seen, near)) {
                seen.push_back(near);
                open.push_back(near);
            }
        }
    }
    // No way was found: he is told to stay where he is.
    return from;
}

// He follows his legion's mark, seeks out players, takes what is nobody's, or goes for a boss or the front.
static int chooseGoal(const War& war, const Fighter& person) {
    if (int mark = war.data["Marks"][person["LegionId"]].num(); mark && !isCamp(mark) && luck(600)) return mark;
    // A goal's weight is how often it is in the list: once for these four, three times for each
    // enemy player's point, eight times for a neighbouring point that his side doesn't hold. These
    // four also keep the list from being empty.
    std::vector<int> goals{1104, 1205, BossPoints[0], BossPoints[1]};
    for (auto& other : war.fighters())
        if (!isPerson(other.id()) && other.force() != person.force() && !isCamp(other.point())) goals.insert(goals.end(), 3, other.point());
    // Points in the enemy's homeland are left out, even when they aren't held by the enemy.
    for (auto& record : qoWarMapPointTable)
        if (record.randPlayer != enemyOf(person.force()) && war.point(record.pointId)["Holder"].num() != person.force() &&
            !isCamp(record.pointId))
            goals.insert(goals.end(), record.isNear(person.point()) ? 8 : 1, record.pointId);
    return anyOf(goals);
}

static bool isPlayersPrey(const War& war, int point) {  // the boss there: people don't snatch him away in the midst of a fight
    return std::ranges::any_of(war.standing(point), [&](auto& one) { return !isPerson(one.id()) && one.fightsBoss(war.now); });
}

static void attack(const War& war, Fighter person, const std::vector<Fighter>& foes) {
    // Without foes the blow would go to the boss, so he holds back while a player is fighting him,
    // and spends no attack.
    if (foes.empty() && isPlayersPrey(war, person.point())) return;
    Fighter foe = foes.empty() ? Fighter() : anyOf(foes);
    grow(person.data, "AttackNum", -1);
    grow(person.data, "Attacks");
    war.engage(person, foe, 2 * Step);
    // A blow takes 1.0 to 3.0 percent of the boss's health, which is 6 to 18 merit.
    if (!foe) return war.hitBoss(person, roll(10, 30) / 10.0);
    bool won = outweighs(person.data["FV"].real(), foe.data["FV"].real()) && luck(500);  // the defender has the walls
    war.decide(person, foe, won);
    if (won) person.data.remove("FightTm");  // the other has gone, so he is seen standing idle, and may be attacked
}

// Half of the people fight for the whole war, the others come for an hour of it, as players do.
static bool hasTime(const War& war, const Fighter& person) {
    constexpr int Visit = 60 * 60;
    double start = war.data["FightStartTm"].real();
    // Seeded by the war and the person, so each step gets the same answer without storing it. The
    // order of the two draws must stay the same within a war.
    Random chance(uint64_t(start) + uint64_t(person.id()));
    if (chance.RandomRange() < 50) return true;
    // Visits begin in the first 40 minutes, so that the whole hour fits into the fight: a draw of
    // 50 means from minute 20 to minute 80.
    double comes = start + (FightSeconds - Visit) * chance.RandomRange() / 100;
    return war.now >= comes && war.now < comes + Visit;
}

static void act(const War& war, Fighter person) {
    if (person.waits("ArriveTm", war.now) || person.waits("BackCityTm", war.now) || person.waits("FightTm", war.now) || !luck(350)) return;
    int here = person.point();
    // Outside his hour he leaves the field if he is on it, and then waits in the camp.
    if (!hasTime(war, person)) {
        if (!isCamp(here)) war.goHome(person);
        return;
    }
    auto foes = war.targets(person);
    // While there are foes or a boss he doesn't march on. Once his attacks are used up he goes
    // home, where the rest gives him new ones.
    if (!foes.empty() || war.hasCome(war.bossAt(here))) {
        if (person["AttackNum"] <= 0) war.goHome(person);
        else if (luck(300)) attack(war, person, foes);
        return;
    }
    if (!isCamp(here) && war.point(here)["Holder"].num() != person.force()) return;  // he stays until it is taken
    // Choosing a goal takes up this turn, and the march begins in a later one. Outside the camp
    // the goal may be the point itself: he stays, and chooses again at his next turn.
    if (!person["Goal"] || person["Goal"] == here)
        return person.data.set("Goal", isCamp(here) || luck(200) ? chooseGoal(war, person) : here);
    // Worked out anew for each leg, so just the goal has to be remembered.
    int next = nextStep(here, person["Goal"], person.force());
    if (person["ActionPower"] < qoWarMapPointTable[next].actionPowerCost) war.goHome(person);
    else war.march(person, next);
}

// ---- Time

// The side with more people on a point takes it; it is nobody's from when the other's hold is gone until the own is whole.
static void occupy(const War& war) {
    // Red's people less blue's. A point where nobody stands gets no entry and keeps its hold and
    // holder.
    std::map<int, int> lead;
    for (auto& fighter : war.fighters())
        if (!isCamp(fighter.point()) && fighter.standsAt(fighter.point(), war.now))
            lead[fighter.point()] += fighter.force() == RedForce ? 1 : -1;
    for (auto [id, more] : lead) {
        Value point = war.point(id);
        // Nothing changes on a tie, or when the side with more people has the point whole already.
        if (!more || point["Hold"].real() * (more > 0 ? 1 : -1) >= 1) continue;
        // The speed comes from the point and its crowd of both sides, not from how large the lead
        // is.
        double taken = qoWarMapPointTable[id].occupySpeed * war.rate("occupySpeed", id) * Step;
        double hold = std::clamp(point["Hold"].real() + (more > 0 ? taken : -taken), -1.0, 1.0);
        int side = hold > 0 ? RedForce : BlueForce;
        point.set("Hold", hold);
        // Say red holds a point at 1 and blue takes 0.3 per step: at 0.7, 0.4 and 0.1 it is still
        // red's, at -0.2 it is nobody's, and at -1 it is blue's. The clamp gives exactly 1 or -1,
        // so the comparison is exact.
        point.set("Holder", std::abs(hold) == 1 || point["Holder"].num() == side ? side : 0);
    }
}

static void recover(const War& war, Fighter who) {
    Value gathering = warSettings()["resGain"];
    if (who.data["BackCityTm"] && !who.waits("BackCityTm", war.now)) war.restore(who);
    // No time set means that nothing is to be recovered.
    if (!who.data["ResGainRecoverTm"] || who.waits("ResGainRecoverTm", war.now)) return;
    grow(who.data, "ResGainNum");
    // Added to the old time, not to the present, so a late call loses nothing: due at 1000 with a
    // recoverCD of 300 and seen at 1004, the next is due at 1300.
    grow(who.data, "ResGainRecoverTm", gathering["recoverCD"].num());
    if (who["ResGainNum"] >= gathering["maxNum"].num()) who.data.remove("ResGainRecoverTm");
}

static void step(War war) {
    // They act one after another, and each sees what those before him have done. Points are
    // reckoned after that, and scores last, from the new holders.
    for (auto& fighter : war.fighters()) {
        recover(war, fighter);
        if (isPerson(fighter.id())) act(war, fighter);
    }
    occupy(war);
    for (int force : {RedForce, BlueForce}) {
        Value side = war.data["Sides"][force];
        // The fraction is dropped at each step: a speed of 0.25 gives 2 points in ten seconds, not
        // 2.5.
        side.set("Score", std::min(side["Score"].num() + int(war.scoreSpeed(force) * Step), setting("winForceScoreMax")));
        if (side["Score"].num() < setting("winForceScoreMax")) continue;
        war.data.set("Decided", true);
        // The end can be brought forward but not put off: a victory in the last minute leaves it
        // where it was.
        war.data.set("FightEndTm", std::min(war.now + ClosingSeconds, war.data["FightEndTm"].real()));
    }
}

// People even out the sides, since a point falls to the larger number. Half of their legions sign up at once, the others wait for those of
// players. Where a player leads and hasn't chosen a side by the end, the advisers whom he has among the people do.
enum PeopleSigned { Half = 1, All };
static PeopleSigned dueToSign(const War& war) { return war.state() == State::Apply ? Half : All; }

static int lead(const Legion& legion, int force) {  // what it adds to red's
    int people = int(peopleOf(legion).size());
    return force == RedForce ? people : force == BlueForce ? -people : 0;
}

static bool isSignedByPeople(const Legion& legion, bool closing) {
    return isPerson(legion.leader()) ||
           (closing && std::ranges::any_of(peopleOf(legion), [&](int one) { return legion.officeOf(one) == ELegionOffice::Adviser; }));
}

static void signUpPeople(War war) {
    constexpr int Draws = 100;
    bool closing = dueToSign(war) == All, waits = true;
    // Noted before the work, and compared by the callers, so each stage runs once. If nobody
    // looked during the sign-up, All comes at once and covers both.
    war.data.set("PeopleSigned", dueToSign(war));
    std::vector<Legion> undecided = legions();
    int ahead = 0;
    // Must be summed before the next line removes the legions that have a side, since the draws
    // have to balance against them.
    for (auto& legion : undecided) ahead += lead(legion, war.forceOf(legion));
    std::erase_if(undecided, [&](auto& legion) { return war.forceOf(legion) || !isSignedByPeople(legion, closing); });

    std::vector<int> sides(undecided.size()), evenest;
    Random chance(uint64_t(roll(0, 999'999)));
    // Tries a hundred random splits and keeps the most even. With red ahead by 5 and legions of 10
    // and 4 people, the best is 10 to blue and 4 to red: 5 - 10 + 4 = -1.
    for (int draw = 0, least = 0; draw < Draws; draw++) {
        int more = ahead;
        for (size_t i = 0; i < sides.size(); i++) more += lead(undecided[i], sides[i] = chance.RandomRange() < 50 ? RedForce : BlueForce);
        // The first draw is taken whatever it gives: least starts at 0, which nothing could beat,
        // and evenest would stay empty.
        if (draw && std::abs(more) >= least) continue;
        least = std::abs(more);
        evenest = sides;
    }
    for (size_t i = 0; i < sides.size(); i++) {
        // More members than people means that there are players among them. Such a legion isn't
        // made to wait, so its players know their side early.
        bool isPlayed = peopleOf(undecided[i]).size() < undecided[i].members().size();
        // Turns to false for the first legion, so the first, third and fifth sign up now, and the
        // others wait unless closing.
        waits = !waits;
        if (!waits || closing || isPlayed) war.data["Forces"].set(std::to_string(undecided[i].id()), evenest[i]);
    }
}

static void muster(War war) {
    // The war is played from its beginning, however late the first look comes.
    war.data.set("Time", war.data["FightStartTm"]);
    for (auto* list : {"Fighters", "Bosses"}) war.data.set(list, Value::list());
    for (auto* record : {"Points", "Sides", "Marks"}) war.data.set(record, Value::record());
    for (auto& record : qoWarMapPointTable) war.data["Points"].set(std::to_string(record.pointId), {{"Hold", 0}});
    // The sides must be there before the people are enlisted below, since restore() looks up their
    // buffs.
    for (int force : {RedForce, BlueForce}) war.data["Sides"].set(std::to_string(force), {{"Score", 0}, {"Buffs", Value::record()}});
    for (int point : BossPoints) {
        Value boss = {{"PointId", point}};
        // The boss is added after this, so the size is 0 and then 1: the two points begin with
        // buffs 1 and 2.
        summon(boss, war.data["Bosses"].size() + 1, war.data["FightStartTm"].real() + BossSeconds);
        war.data["Bosses"].add(boss);
    }
    for (auto& legion : legions())
        for (int person : peopleOf(legion))
            if (war.forceOf(legion)) war.enlist(person, legion);
}

// ---- The end

int War::meritOf(int legion) const {
    int sum = 0;
    for (auto& fighter : fighters()) sum += fighter["LegionId"] == legion ? fighter["DKP"] : 0;
    return sum;
}

std::vector<Fighter> War::ranked(const char* by, int force) const {
    std::vector<Fighter> all = fighters();
    std::erase_if(all, [force](auto& fighter) { return force && fighter.force() != force; });
    // The sort is stable, so equals stay in the order in which they were enlisted.
    std::ranges::stable_sort(all, std::greater(), [by](auto& fighter) { return fighter[by]; });
    return all;
}

std::vector<Legion> War::rankedLegions(int force) const {
    std::vector<Legion> all = legions();
    std::erase_if(all, [&](auto& legion) { return !forceOf(legion) || (force && forceOf(legion) != force); });
    std::ranges::stable_sort(all, std::greater(), [this](auto& legion) { return meritOf(legion.id()); });
    return all;
}

template <class Row> static const Row& rowFor(const Table<Row>& table, std::string_view name, int rank) {  // it holds up to the next one's
    // Needs rows in rising order of rank. With rows for 1, 2 and 4, rank 3 gets the row of 2; a
    // rank below the first row gets the first.
    const Row* found = table.begin();
    for (auto& row : table)
        if (row.rank <= rank) found = &row;
    return neededRow(table, name, found);
}

static void reward(const War& war, const Fighter& fighter, int rank) {
    bool won = fighter.force() == war.data["Winner"].num();
    auto& own = rowFor(qoWarPlayerScoreAwardTable, "config/legionWar/balancePlayerRank", rank);
    owe(fighter.id(), "军团战个人奖励", fmt::format("主公本轮获得{}战功，位列本方第{}名。", fighter["DKP"], rank),
        won ? own.awardList : own.failAwardList);

    auto all = war.rankedLegions();
    auto legion = std::ranges::find(all, fighter["LegionId"], &Legion::id);
    // The place is among the legions of both sides, while the personal rank is within his own. If
    // the legion is gone, the place isn't used and he is paid as a plain member.
    int office = ELegionOffice::Member, place = int(legion - all.begin()) + 1;
    auto& side = rowFor(qoWarForceWinAwardTable, "config/legionWar/balanceForceRank", won ? 1 : 2);
    if (legion != all.end()) {  // it may have ended before the war
        office = legion->officeOf(fighter.id());
        owe(fighter.id(), "军团战军团奖励", fmt::format("主公的军团本轮战功位列第{}名。", place),
            rowFor(qoWarLegionScoreAwardTable, "config/legionWar/balanceLegionRank", place).awardList);
    }
    owe(fighter.id(), "军团战阵营奖励", won ? "我方大获全胜，特此犒赏三军。" : "胜败乃兵家常事，请主公整军再战。",
        office == ELegionOffice::Leader ? side.awardList3
        : office == ELegionOffice::Adviser
            ? side.awardList2
            : side.awardList1);
}

// Once the winner is known, fights still count until the field is cleared.
static void decide(War war) {
    // Equal scores go to red.
    war.data.set("Winner",
                 war.data["Sides"][RedForce]["Score"].num() >= war.data["Sides"][BlueForce]["Score"].num() ? RedForce : BlueForce);
    war.data.set("Unpaid", 1);
}

static void pay(War war) {
    // Removed before the letters are written, so that a later look doesn't pay again.
    war.data.remove("Unpaid");
    for (int force : {RedForce, BlueForce}) {
        // People are counted too, though they get no letters: a player behind two of them is
        // third.
        int rank = 0;
        for (auto& fighter : war.ranked("DKP", force))
            if (rank++; !isPerson(fighter.id()) && fighter["DKP"] >= PaidMerit) reward(war, fighter, rank);
    }
}

static void fightOn(War war) {
    // Normal is let through, because a war may have to be played out and paid after its end.
    if (war.state() < State::Fighting && war.state() != State::Normal) return;
    if (!war.data["Fighters"]) muster(war);
    // A war with a clock of its own on the same data, so everything in a step happens at that
    // step's time. With Time at 1000 and now at 1035 it plays 1010, 1020 and 1030, and the next
    // look goes on from there. The end is read anew each time, as a victory moves it.
    for (War then{war.data, war.data["Time"].real() + Step}; then.now <= std::min(war.now, war.data["FightEndTm"].real());
         then.now += Step) {
        if (war.data["Decided"]) break;
        step(then);
        war.data.set("Time", then.now);
    }
    for (auto& fighter : war.fighters()) recover(war, fighter);
    // Both tests come after the steps, which may have ended the war. One late look can thus play,
    // decide and pay in one go.
    if (war.state() != State::Fighting && !war.data["Winner"]) decide(war);
    if (war.state() == State::Normal && war.data["Unpaid"]) pay(war);
}

static Value announce(double start) {
    double fight = start + SignUpSeconds + MusterSeconds;
    return {{"ApplyStartTm", start},
            {"ApplyEndTm", start + SignUpSeconds},
            {"FightStartTm", fight},
            {"FightEndTm", fight + FightSeconds},
            {"Forces", Value::record()}};
}

// A new world is in the midst of its first war. One at which nobody has looked leaves no trace until it may have been decided.
static War current() {
    // Puts a new world 27 minutes into the fight.
    constexpr int FirstWarsAge = SignUpSeconds + MusterSeconds + 27 * 60;
    Value world = shared("LegionWar");
    double now = std::floor(serverTime());
    if (!world["War"]) world.set("War", announce(now - FirstWarsAge));
    War war{world["War"], now};
    if (war.data["Fighters"]) fightOn(war);
    double next = war.nextSignUp();
    if (now < next) return war;
    // Must be done before the record is replaced, since the fighters go with it.
    for (auto& fighter : war.fighters())
        if (!isPerson(fighter.id())) sendAchievements(fighter);
    // Skips the rounds that have passed meanwhile: 40000 seconds after the sign-up was due, two
    // cycles of 18000 are dropped and the new round began 4000 seconds ago.
    world.set("War", announce(now - std::fmod(now - next, Cycle)));
    return {world["War"], now};
}

War warCalendar() {
    War war = current();
    if (war.data["PeopleSigned"].num() < dueToSign(war)) signUpPeople(war);
    return war;
}

static double earliestVictory(const War& war) { return war.data["FightStartTm"].real() + EarliestVictory; }

static double nextEvent() {  // while it is fought, each look plays it up to the present
    War war{glance("LegionWar")["War"], std::floor(serverTime())};
    // 0 lies in the past, so this is due at once.
    if (war.data["PeopleSigned"].num() < dueToSign(war)) return 0;
    // The winner is known, but payment has to wait until the field is cleared.
    if (war.data["Unpaid"]) return war.data["FightEndTm"].real();
    if (!war.data["Fighters"] && war.now < war.data["FightEndTm"].real()) return earliestVictory(war);
    if (!war.data["Fighters"] || war.data["Winner"]) return lastOf(war.nextSignUp(), Cycle);
    double step = war.data["Time"].real() + Step;
    return std::max(step, std::min(war.now, war.data["FightEndTm"].real()));
}

static void goOn(const Legion&) {
    War war = warCalendar();
    // A war with fighters has already been brought up to date by warCalendar(); this starts one at
    // which nobody has looked.
    if (!war.data["Fighters"] && war.state() == State::Fighting && war.now >= earliestVictory(war)) fightOn(war);
}
static LegionDue events([](const Legion&) { return nextEvent(); }, goOn);

// Whoever has left his legion is paid for what he has fought.
static Due veterans(
    [](Player& player) {
        // Just glances, so that asking changes nothing. Members are left out, as their legion's
        // own event moves the war on.
        bool gone = !glanceAtLegionOf(player) && glance("LegionWar")["War"]["Fighters"].find("PlayerId", player.id());
        return gone ? nextEvent() : Never;
    },
    [](Player&) { warCalendar(); });

War warNow() {
    War war = warCalendar();
    fightOn(war);
    return war;
}

void creditDonation(int member, int amount) {
    // Does nothing for someone without a legion.
    if (Legion legion = legionOf(member)) grow(memberOf(legion, member), "Donate", amount);
}

}
