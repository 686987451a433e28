// The legions of the world: those of its people, there from the beginning, and what people do in any legion.
#include "legionHall.h"
#include "legionWar.h"
#include "server/host/locks.h"
#include "server/host/weights.h"
#include "server/people/duels.h"
#include <algorithm>
#include <numeric>

namespace server {

using Tech = ELegionTechType;
// With seven applicants waiting only one more is added, for the limit of eight also ends the
// round.
constexpr int ApplicantsAtOnce = 3, MostApplicants = 8, SecondsBetweenApplicants = 600;

// Goes from the back, because a removal shifts what follows it: going forward would skip the entry
// after each one removed.
void removeIf(const Value& list, const Function<bool(const Value&)>& goes) {
    for (int i = list.size() - 1; i >= 0; i--)
        if (goes(list[i])) list.remove(i);
}

// ---- Members

std::vector<int> Legion::members() const {
    std::vector<int> ids;
    for (Value member : data["Members"]) ids.push_back(member["Id"].num());
    return ids;
}

std::vector<int> peopleOf(const Legion& legion) {
    std::vector<int> ids = legion.members();
    std::erase_if(ids, [](int id) { return !isPerson(id); });
    return ids;
}

// The leader is asked for first, so he counts as Leader even if he is still listed as an adviser.
// Anyone else comes out as Member, strangers too, so membership must be known beforehand.
ELegionOffice Legion::officeOf(int member) const {
    return member == leader() ? ELegionOffice::Leader : holds(data["Adviser"], member) ? ELegionOffice::Adviser : ELegionOffice::Member;
}

// Added up anew from the summaries of all members at every call, so keep it out of comparisons.
double Legion::power() const {
    double sum = 0;
    for (int member : members()) sum += summaryOf(member)["FV"].real();
    return sum;
}

Value Legion::info() const {
    Value info = {{"Level", level()},
                  {"FV", power()},
                  {"MemberCount", data["Members"].size()},
                  {"MaxMemberCount", limitOf(*this, Tech::Member)},
                  {"ChangeName", {{"LastTm", data["RenameTm"].real()}}}};
    for (auto* field : {"LegionId", "LegionName", "IconId", "LimitLvl", "Confirm", "Signature"}) info.set(field, data[field]);
    return info;
}

// Members for whom playerOf finds no player are passed over, and so is the one whose id is given
// as the exception.
void tellMembers(const Legion& legion, MSG_ID request, int except) {
    for (int id : legion.members())
        if (auto member = id == except ? nullptr : playerOf(id)) member->sync(request);
}

void record(Legion legion, const char* log, Value entry) {
    entry.set("Tm", serverTime());
    keepNewest(legion.data, log, entry, LogLength);
    legion.data[log].sort([](const Value& a, const Value& b) { return a["Tm"].real() > b["Tm"].real(); });  // some of it is told late
}

void recordOf(const Legion& legion, int member, ELegionLogType what) {
    record(legion, "Log", {{"Type", what}, {"RoleName", memberName(member)}});
}

// The joining time decides when a member first gives: with 0 days he is too late for this morning
// and gives from tomorrow on, while 20 days make him give today.
static void seat(const Legion& legion, int member, int donated = 0, int days = 0) {  // for so many days he has been there
    legion.data["Members"].add({{"Id", member}, {"Donate", donated}, {"JoinTm", serverTime() - days * Day}});
}

// ---- All of them

static Legion add(Value all, std::string_view name, int badge, int leader) {
    // The counter only ever grows here, so the id of a dissolved legion is not handed out again.
    grow(all, "LastId");
    Legion legion{
        {{"LegionId", all["LastId"]},
         {"LegionName", name},
         {"IconId", badge},
         {"LeaderId", leader},
         {"LimitLvl", 1},
         {"Confirm", 1},
         {"Signature", "同心同德，共图大业！"}}};
    // These lists exist from the start, so the rest can add to them without asking. TurnedAway and
    // Today are made when first needed.
    for (auto* list :
         {"Members", "Adviser", "Applicants", "LegionTech", "Log", "Blessings", "BlessLog", "DinnerLog", "Envelopes", "Bosses"})
        legion.data.set(list, Value::list());
    // Only technologies that can be upgraded get an entry, and addTechExp looks its technology up
    // among these.
    for (auto& tech : qoLegionTechTable)
        if (tech.upgradeId) legion.data["LegionTech"].add({{"LegionTechId", tech.id}, {"Level", 1}, {"Exp", 0}});
    // The list and the returned legion share the same data: settlePeople goes on filling the
    // legion after this. Nobody is seated yet, not even the leader, so each caller has to do that.
    all["List"].add(legion.data);
    return legion;
}

// Looks through glance instead of world(), so that merely asking when something is due does not
// settle the legions. Without a legion it gives an empty one, which tests as false.
Legion glanceAtLegionOf(const Player& player) {
    for (Value data : glance("Legion")["List"])
        if (memberOf({data}, player.id())) return {data};
    return {};
}

static Due life(
    [](Player& player) {
        // One due time stands for the whole chain of legion dues: the earliest of them, or Never
        // for a player without a legion.
        double next = Never;
        if (Legion legion = glanceAtLegionOf(player))
            for (auto* due = LegionDue::first; due; due = due->next) next = std::min(next, due->when(legion));
        return next;
    },
    [](Player& player) {
        Legion legion = legionOf(player.id());
        // Each due is asked for its time again just before it would run, since one that ran
        // earlier in the chain may have changed the legion.
        for (auto* due = LegionDue::first; due; due = due->next)
            if (isNow(due->when(legion))) due->run(legion);
    });

// A quarter of the people are left over, to apply to the legions of players.
static void settlePeople(const Value& all) {
    // The member counts add up to 45 people, taken in blocks of consecutive ids from firstPerson
    // on. A legion needs at least two, for the second in rank becomes adviser.
    static constexpr struct {
        const char *name, *signature;
        int level, members, limit, confirm;
    } founded[] = {
        {"桃园义盟", "不求同年同月同日生，但求每日投资不缺席！晚上七点宴会，首领记得打满三次。", 8, 10, 30, 1},
        {"虎豹骑", "天下骁锐，尽在此营。", 7, 8, 18, 0},
        {"江东子弟", "江东子弟多才俊，卷土重来未可知。", 6, 7, 18, 1},
        {"陷阵营", "陷阵之志，有死无生！", 5, 6, 25, 0},
        {"白马义从", "义之所至，生死相随。", 3, 5, 18, 0},
        {"水镜山庄", "卧龙凤雏，得一可安天下。", 2, 5, 40, 1},
        {"青梅煮酒", "青梅已熟，只待天下英雄。", 1, 4, 1, 0}};
    constexpr int Veteran = 20;
    int person = firstPerson;
    for (auto& one : founded) {
        std::vector<int> ranked(size_t(one.members));  // who has come furthest leads, and has given most
        std::iota(ranked.begin(), ranked.end(), person);
        std::ranges::sort(ranked, std::greater(), seniorityOf);
        // The badge follows the number of legions already listed, so the first legion gets entry
        // 0, the second entry 1.
        Legion legion = add(all, one.name, legionSettings()["legionhead"][all["List"].size()].num(), ranked[0]);
        legion.data.set("Signature", one.signature);
        legion.data.set("LimitLvl", one.limit);
        legion.data.set("Confirm", one.confirm);
        legion.data["Adviser"].add(ranked[1]);
        // Donations fall with rank: in the first legion, of level 8 with 10 members, the leader
        // has given 8 * 10 * 140 = 11200 and the last 8 * 1 * 140 = 1120. The counter runs on into
        // the next legion's block.
        for (int last = person + one.members; person < last; person++)
            seat(legion, person, one.level * int(ranked.end() - std::ranges::find(ranked, person)) * 140, Veteran);
        for (Value tech : legion.data["LegionTech"]) {
            // The other technologies trail the legion by two to four levels, depending on the id,
            // but never fall below 1: at legion level 8 they stand at 6, 5 or 4.
            int id = tech["LegionTechId"].num(), level = id == Tech::Legion ? one.level : std::max(one.level - 2 - id % 3, 1);
            tech.set("Level", level);
            // Between two and six tenths of what the level asks for, so none starts out ready to
            // rise.
            tech.set("Exp", techRung(id, level).exp * (2 + id % 5) / 10);
        }
    }
}

static Value world() {
    Value all = shared("Legion");
    // The first call settles the world and later ones find it there. The list has to be set before
    // settlePeople, which adds to it, and RisenOn starts today so that the first rise is two days
    // off.
    if (all["List"]) return all;
    all.set("List", Value::list());
    all.set("RisenOn", serverDay());
    settlePeople(all);
    return all;
}

Legion legionById(int id) { return {world()["List"].find("LegionId", id)}; }

Legion legionOf(int member) {
    // A player is sought on his own server, wherever the call comes from, and one of the people on
    // the current one. The guard has to last for the whole search.
    OnServer his(isPerson(member) ? currentServer() : serverOf(member));
    for (Value data : world()["List"])
        if (memberOf({data}, member)) return {data};
    return {};
}

// Ordered by level, then by power, and equals keep their order in the list. Power is worked out
// once for each legion before sorting, not at every comparison.
std::vector<Legion> legions() {
    std::vector<std::pair<std::pair<int, double>, Legion>> weighed;
    for (Value data : world()["List"]) weighed.push_back({{Legion{data}.level(), Legion{data}.power()}, {data}});
    std::ranges::stable_sort(weighed, [](auto& a, auto& b) { return a.first > b.first; });
    std::vector<Legion> ranked;
    for (auto& entry : weighed) ranked.push_back(entry.second);
    return ranked;
}

// Keeps the time until which the person stays away. mayCome compares it with the clock, so the
// entry need not be removed when it has run out.
void turnAway(Legion legion, int person, int days) {
    if (!legion.data["TurnedAway"]) legion.data.set("TurnedAway", Value::record());
    legion.data["TurnedAway"].set(std::to_string(person), serverTime() + days * Day);
}

void enrol(Legion legion, int member) {
    // Has to come before the new seat: legionOf returns the first legion that lists him, so nobody
    // may be in two.
    if (Legion last = legionOf(member)) strikeOff(last, member, ELegionLogType::Quit);  // one of the people may come from another
    // His applications vanish from every legion, this one included. Whether there is room is not
    // asked here; come() does that before it enrols.
    for (Value other : world()["List"]) removeIf(other["Applicants"], [member](const Value& id) { return id.num() == member; });
    seat(legion, member);
    recordOf(legion, member, ELegionLogType::Join);
}

Legion foundLegion(std::string_view name, int badge, int leader) {
    Legion legion = add(world(), name, badge, leader);
    enrol(legion, leader);
    return legion;
}

// Taking the legion off the list is enough to leave its members without one, since legionOf
// searches only there.
void dissolve(const Legion& legion) {
    removeIf(world()["List"], [&](const Value& other) { return other == legion.data; });
}

// No technology outgrows its legion, and the last level only fills.
void addTechExp(const Legion& legion, ELegionTechType id, int exp) {
    Value tech = legion.data["LegionTech"].find("LegionTechId", int(id));
    auto mayRise = [&] { return id == Tech::Legion || legion.techLevel(id) < legion.level(); };
    // A technology level with its legion takes nothing, and the experience offered is lost. The
    // legion's own technology has no such bound.
    if (!mayRise()) return;
    grow(tech, "Exp", exp);
    // What is left over carries on. If levels 1 and 2 asked for 100 and 300, a gift of 450 would
    // lead from an empty level 1 to level 3 with 50. The bound is asked again at every step, so on
    // reaching the legion's level the rest stays in Exp.
    for (int level = legion.techLevel(id); mayRise() && tech["Exp"].num() >= techRung(id, level).exp; level++) {
        // A next level that asks for no experience marks this one as the last, so Exp is held at
        // its full mark.
        if (!techRung(id, level + 1).exp) return tech.set("Exp", techRung(id, level).exp);
        grow(tech, "Exp", -techRung(id, level).exp);
        grow(tech, "Level");
    }
}

// ---- What people do

static Tech weakestTech(const Legion& legion) {
    // With the strict comparison Member wins every tie, and it is also the answer when nothing
    // else is open.
    Tech weakest = Tech::Member;
    for (auto& tech : qoLegionTechTable)
        if (tech.upgradeId && hasOpened(legion, tech.id) && legion.techLevel(tech.id) < legion.techLevel(weakest)) weakest = tech.id;
    return weakest;
}

static Tech neediestTech(const Legion& legion) {  // the bosses first, for there is nothing new to fight without them
    // Once the boss technology has caught up with the legion it could take nothing more, so the
    // gift goes to the weakest instead.
    bool bossesLag = hasOpened(legion, Tech::LegionBoss) && legion.techLevel(Tech::LegionBoss) < legion.level();
    return bossesLag ? Tech(Tech::LegionBoss) : weakestTech(legion);
}

static void donate(const Legion& legion, int person, bool logged) {  // once to the legion, and once to a technology
    bool rich = luck(400);
    Value gift = legionSettings()["donate"][rich ? "diamond" : "gold"];
    // Both technologies are chosen before the first gift is given, so a legion that rises by it
    // does not change the second choice. The giver is credited for each, even if the technology
    // could take nothing.
    for (Tech tech : {Tech(Tech::Legion), neediestTech(legion)}) {
        addTechExp(legion, tech, gift["exp"].num());
        grow(memberOf(legion, person), "Donate", gift["legionMoney"].num());
    }
    grow(legion.data["Today"], "Donations");
    if (!logged) return;
    record(legion, "Log",
           {{"Type", ELegionLogType::Donate}, {"RoleName", memberName(person)}, {"Value", gift["cost"]}, {"VType", rich ? 2 : 1}});
}

// The ladders are made for full legions, and the world has too few people to fill one. So its people give for the empty seats too,
// the more the higher it stands. Half of what it may take in a day is left to players.
static void collectDonations(const Legion& legion, int person, bool logged) {
    int allowance = limitOf(legion, Tech::Member) * legionSettings()["donate"]["dailyCount"].num();
    std::vector<int> givers = peopleOf(legion);
    // The person has to be one of the legion's people, for his place among them decides which
    // gifts are his.
    size_t gifts = std::min(givers.size() * size_t(legion.level()), size_t(allowance / 2)),
           first = size_t(std::ranges::find(givers, person) - givers.begin());
    // The gifts are dealt out in turn. With 25 gifts and 10 givers, the one at place 4 gives
    // numbers 4, 14 and 24, the one at place 5 only 5 and 15. Just his first gift is logged, to
    // keep the log readable.
    for (size_t i = first; i < gifts; i += givers.size()) donate(legion, person, logged && i == first);
}

// Each gives when he comes, if he was a member in the morning.
static double givesAt(const Legion& legion, const Value& member) {
    Value today = legion.data["Today"];
    int id = member["Id"].num(), day = today["Day"].num();
    // Given exists only once liveOn has begun the day. Being noted there turns a member's time
    // into Never, and that is what lets the loop in liveOn end.
    bool gives = today["Given"] && isPerson(id) && !today["Given"][id] && member["JoinTm"].real() < startOfDay(day);
    return gives ? comesAt(id, day) : Never;
}

static double nextGift(const Legion& legion) {
    double next = Never;
    for (Value member : legion.data["Members"]) next = std::min(next, givesAt(legion, member));
    return next;
}

static void takeGift(const Legion& legion) {
    for (Value member : legion.data["Members"]) {
        if (!isNow(givesAt(legion, member))) continue;
        int person = member["Id"].num();
        // Without this note the same moment would come up again and he would give once more.
        legion.data["Today"]["Given"].set(std::to_string(person), 1);
        collectDonations(legion, person, true);
    }
}

static LegionDue gifts(nextGift, takeGift);

// Someone never turned away has no entry, which reads as time 0 and lets him pass. Room and
// confirmation are left to come().
static bool mayCome(const Legion& legion, int person) {
    return !holds(legion.data["Applicants"], person) && legion.data["TurnedAway"][person].real() <= serverTime() &&
           personInfo(person)["Level"].num() >= legion.data["LimitLvl"].num();
}

static void come(const Legion& legion, int person) {
    // Where the leader confirms, he only applies. Otherwise he is in at once, and if the legion is
    // full nothing happens.
    if (legion.data["Confirm"].flag()) legion.data["Applicants"].add(person);
    else if (hasRoom(legion)) enrol(legion, person);
}

// Where everybody has a legion, a small one wins somebody over from the largest that people lead, every other day.
static void winOver(const Legion& legion) {
    constexpr int Small = 8, Least = 5, DaysBetween = 2;
    Value members = legion.data["Members"];
    // New members are added at the end, so the last entry tells when somebody last joined.
    if (members.size() >= Small || serverTime() < members[members.size() - 1]["JoinTm"].real() + DaysBetween * Day) return;
    std::vector<int> largest;
    for (auto& other : legions()) {
        std::vector<int> there = peopleOf(other);
        // The first legion to count needs at least six people, and a later one must have more than
        // the largest so far. On a tie the one ranked higher by legions() stays.
        if (!isPerson(other.leader()) || there.size() <= std::max(largest.size(), size_t(Least))) continue;
        largest = there;
    }
    // Leaders and advisers are not won over. The first ordinary member who may come is taken and
    // the search ends.
    for (int person : largest)
        if (legionOf(person).officeOf(person) == ELegionOffice::Member && mayCome(legion, person)) return come(legion, person);
}

static void attractPeople(const Legion& home) {
    Legion legion = home;
    // Set before the search, so that a round in which nobody is found also waits its 600 seconds.
    legion.data.set("NextApplicantTm", serverTime() + SecondsBetweenApplicants);
    Value applicants = legion.data["Applicants"];
    int came = 0;
    // Starts at a random person and wraps around, asking each at most once: with 60 people and a
    // start at 58 the order is 58, 59, 0, 1.
    for (int i = 0, from = roll(0, people - 1); i < people && came < ApplicantsAtOnce && applicants.size() < MostApplicants; i++) {
        int id = firstPerson + (from + i) % people;
        if (legionOf(id) || !mayCome(legion, id)) continue;
        came++;
        come(legion, id);
    }
    if (!came && !applicants.size()) winOver(legion);
}

// Nobody has missed those who would have come while he was away.
static LegionDue applicants(
    [](const Legion& legion) { return isPerson(legion.leader()) ? Never : std::max(legion.data["NextApplicantTm"].real(), serverTime()); },
    attractPeople);

static void playGames(const Legion& legion) {
    static constexpr const char* wishes[] = {"", "有福同享，有难同当", "首领就靠诸位了", "欢迎新来的兄弟"};
    std::vector<int> people = peopleOf(legion);
    // A round for every three people, but no more than there are wishes, which keeps the index in
    // range: 10 people make 3 rounds, 12 or more make 4.
    for (size_t i = 0; i < std::min(people.size() / 3, std::size(wishes)); i++) {
        int person = anyOf(people), type = roll(ELegionHongbaoType::SeniorGold, ELegionHongbaoType::SeniorDiamond);
        if (hasOpened(legion, ELegionTechType::Hongbao)) sendEnvelope(legion, person, type, wishes[i]);
        pray(legion);
    }
}

void liveOn(Legion legion) {
    // Makes it harmless to call this again on the same day, as leadBestLegion and the daily due
    // may both do.
    if (legion.data["Today"]["Day"].num() == serverDay()) return;
    // Must be read before the next line, which creates the record it looks for.
    bool unseen = !legion.data["Today"];  // so far: its people have some days behind them
    legion.data.set("Today", {{"Day", serverDay()}, {"Given", Value::record()}});
    // Makes up for the gifts whose hour has already passed today, earliest first. Later ones are
    // left to the gifts due.
    for (double next = nextGift(legion); next <= serverTime(); next = nextGift(legion)) {
        // takeGift passes over those whose time is not now, so each gift needs the clock set to
        // its own moment.
        AtMoment then(next);
        takeGift(legion);
    }
    playGames(legion);
    // A legion seen for the first time fights even on a day of rest, and with twice the daily
    // number of fights.
    if (unseen || !legionBossesRest(serverDay()))
        fightBosses(legion, legionSettings()["legionBoss"]["dailyFightNum"].num() * (unseen ? 2 : 1));
}

static LegionDue
    today([](const Legion& legion) { return legion.data["Today"]["Day"].num() < serverDay() ? startOfDay(serverDay()) : Never; },
          [](const Legion& legion) { liveOn(legion); });

// A blessing lasts for hours, so they pray again in the evening, when most players are there.
static LegionDue evening(
    [](const Legion& legion) {
        constexpr int Evening = 14 * Hour;  // from the beginning of a day
        Value today = legion.data["Today"];
        // Waits until liveOn has begun the day, because that replaces Today and with it the Prayed
        // mark of the day before.
        return today["Day"].num() == serverDay() && !today["Prayed"] ? startOfDay(serverDay()) + Evening : Never;
    },
    [](const Legion& legion) {
        legion.data["Today"].set("Prayed", true);
        for (size_t i = 0; i < peopleOf(legion).size() / 3; i++) pray(legion);
    });

// Those in which nobody plays, or whose players have stayed away, only rise, half as fast, as their ranks show. The rest of their lives
// begins when somebody comes.
constexpr int DaysBetweenRises = 2;
static Due elsewhere(
    [](Player&) {
        Value all = glance("Legion");
        // If they last rose on day 10, they are due from the beginning of day 12.
        return all["List"] && all["RisenOn"].num() + DaysBetweenRises <= serverDay() ? startOfDay(serverDay()) : Never;
    },
    [](Player&) {
        Value all = world();
        // One date serves the whole world, so the first player for whom this runs does it for
        // everybody.
        all.set("RisenOn", serverDay());
        // Legions that lived today or yesterday are passed over, as their people have given
        // through liveOn. The others get one day's gifts for every two days, unlogged.
        for (Value data : all["List"])
            if (Legion legion{data}; legion.data["Today"]["Day"].num() + DaysBetweenRises <= serverDay())
                for (int person : peopleOf(legion)) collectDonations(legion, person, false);
    });

void leadBestLegion(Player& player) {
    Legion legion = legions().front();
    // Nothing happens if the player already has a legion or if a player leads the best one.
    if (legionOf(player.id()) || !isPerson(legion.leader())) return;
    warCalendar();  // its old leader has signed it up for the present war
    // Has to come first, since the next lines change the member entry that it creates.
    enrol(legion, player.id());
    memberOf(legion, player.id()).set("Donate", 12860);
    memberOf(legion, player.id()).set("JoinTm", serverTime() - 20 * Day);
    // The old leader is made adviser while LeaderId still names him. After the next line this
    // would add the player himself.
    legion.data["Adviser"].add(legion.leader());
    legion.data.set("LeaderId", player.id());
    recordOf(legion, player.id(), ELegionLogType::Leader);
    liveOn(legion);
    Value training = Value::list();
    // The heroes in the first two slots are put in training: the first is finished at once, the
    // second 2400 seconds later.
    for (int slot = 1; slot <= 2; slot++)
        training.add({{"Index", slot},
                      {"TemplateId", infoOf(player.data["HeroList"][slot])["TemplateId"]},
                      {"TrainMode", slot},
                      {"EndTm", serverTime() + (slot - 1) * 2400}});
    // Training is kept in the player's own data, not in the legion that all members share.
    player.own("Legion").set("Train", training);
}

}
