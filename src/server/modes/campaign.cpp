// The campaign: fights and what they bring, sweeps, resets, star chests. Kept of a player are his stars and opened chests;
// what he has done today begins anew each morning.
#include "campaign.h"
#include "base/lists.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/shop/qoVipTable.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/calendar.h"
#include "server/host/locks.h"
#include "server/legion/legions.h"
#include "server/offers/targets.h"
#include "server/people/battles.h"
#include "server/people/fights.h"
#include "server/people/others.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "server/social/notices.h"
#include <algorithm>
#include <cmath>

// Answers the campaign's requests: fights, sweeps, resets and star chests. A request becomes a
// Stage, which stageOf checks for existence and for being open; start then takes the entry stamina
// and opens a battle, and result closes it, keeps the stars and pays out. A sweep skips the battle
// but goes through the same counting, experience and spoils. LevelStars, StarChests and Sieges
// last, while the day's record holds fights and resets, and the replies are built from these by
// detail.
static constexpr FightMode levelFight{"Level"};

using Type = ECommonAwardType;
static constexpr int sweepTicket = 2030001, expPill = 2020301;

// Enough for twenty sweep runs, as each run costs one ticket.
static Start supplies([](Player& player) { player.gain({Type::Item, sweepTicket, 20}); });

// ---- What he has done

namespace {
// It refers to rows of the tables instead of copying them. One built from a request may name a
// mode that its level lacks, so exists() has to be asked before its cost or entries are used.
struct Stage {  // a level in one mode
    explicit Stage(const Value& ask) : Stage(ask["LevelId"].num(), ask["LevelType"].num()) {}
    Stage(int id, int type) : level(qoForceSetTable[id]), force(qoForceTable[level.forceId]), mode(type) {}
    bool exists() const {
        // The level's own levelType is the hardest mode it offers, and a mode without waves counts
        // as missing too.
        return mode >= ELevelType::Normal && mode <= ELevelType::Nightmare && mode <= level.levelType && !cost().heroList.empty();
    }
    const qoForceSetRecord::Mode& cost() const { return level.in(mode); }
    int entries() const { return force.entries(mode); }
    // One key serves LevelStars, Sieges and the day's Levels. allStars cuts the level's id out
    // after the colon, so the two halves can't change places.
    std::string key() const { return std::to_string(mode) + ":" + std::to_string(level.id); }

    // Members are initialised in the order they are declared, and force is looked up through
    // level, so level has to stay first.
    const qoForceSetRecord& level;
    const qoForceRecord& force;
    ELevelType mode;
};
}

static int starsOf(const Player& player, const Stage& stage) { return player.data["LevelStars"][stage.key()].num(); }
int server::starsOf(const Player& player, int level, ELevelType mode) { return ::starsOf(player, {level, mode}); }
// Adds up all modes. From a key that ends in ":20003" it takes 20003 and asks whether that level
// is a general's.
int server::allStars(Player& player) {
    int sum = 0;
    for (auto [key, stars] : player.own("LevelStars").fields())
        if (isGeneralLevel(Value(key.substr(key.find(':') + 1)).num())) sum += stars.num();
    return sum;
}
// Overwrites the stars he had. With last at 50010, ids from 40011 on get 3 stars when odd and 2
// when even, and the ones before get 3, so the newest stretch looks less than perfect.
void server::conquer(Player& player, int last, ELevelType mode) {
    for (auto& level : qoForceSetTable)
        if (Stage stage(level.id, mode); level.id <= last && stage.exists())
            player.own("LevelStars").set(stage.key(), level.id > last - 10000 ? 2 + level.id % 2 : 3);
}
static Value todayOf(Player& player, const Stage& stage) { return player.today("Levels")[stage.key()]; }  // Fights, Resets and Held
// todayOf finds nothing for a stage untouched today, and a change to nothing would be lost.
// Whoever writes comes through here, where an empty record is stored first and then read back.
static Value beginToday(Player& player, const Stage& stage) {
    if (!todayOf(player, stage)) player.today("Levels").set(stage.key(), Value::record());
    return todayOf(player, stage);
}

// The list is made at the first look, so that what chest adds to it lands in the kept one. Keys
// are by chapter here, not by level.
static Value chestsOf(Player& player, int force, ELevelType mode) {
    Value all = player.own("StarChests");
    std::string key = std::to_string(mode) + ":" + std::to_string(force);
    if (!all[key]) all.set(key, Value::list());
    return all[key];
}

// Levels that don't exist in the mode are passed over, but a chapter with no levels in the table
// is not passed.
static bool isPassed(Player& player, int force, ELevelType mode) {
    auto levels = qoForceSetTable.getForceLevelRecordList(force);
    return !levels.empty() && std::ranges::all_of(levels, [&](auto* level) {
        Stage stage(level->id, mode);
        return !stage.exists() || starsOf(player, stage) > 0;
    });
}

// Lists only levels with stars, so an empty LevelList means nothing was won here in this mode;
// section and resultOf leave such a chapter out by that sign.
static Value detail(Player& player, int force, ELevelType mode) {
    Value levels = Value::list(), all = player.data["LevelStars"], days = player.today("Levels");
    for (auto* level : qoForceSetTable.getForceLevelRecordList(force)) {
        std::string key = Stage(level->id, mode).key();
        int stars = all[key].num();
        if (!stars) continue;
        Value today = days[key];
        levels.add(
            {{"LevelId", level->id}, {"StarCount", stars}, {"FightCount", today["Fights"].num()}, {"RefreshCount", today["Resets"].num()}});
    }
    return {{"LevelType", mode},
            {"LevelList", levels},
            {"StarAwardList", chestsOf(player, force, mode)},
            {"Passed", int(isPassed(player, force, mode))}};
}

static Value section(Player& player) {
    Value all = Value::list();
    for (auto& force : qoForceTable) {
        Value modes = Value::list();
        for (ELevelType mode : {ELevelType::Normal, ELevelType::Elite, ELevelType::Nightmare})
            if (Value shown = detail(player, force.id, mode); shown["LevelList"].size()) modes.add(shown);
        if (modes.size()) all.add({{"ForceId", force.id}, {"ForceList", modes}});
    }
    return all;
}
static Block progress("ForceSection", section);
static Answer reload(MSG_ID::WS_GameLevel_GetData_Req, [](Player& player, const Value&) -> Value {
    return {{"ForceSection", section(player)}};
});
static Value kept(Player& player) {  // what all of that follows from
    return {{"Stars", player.data["LevelStars"]}, {"Today", player.today("Levels")}, {"Chests", player.data["StarChests"]}};
}
static Watch watchedProgress({.fetch = MSG_ID::WS_GameLevel_GetData_Req, .view = kept, .toldBy = {"WS_GameLevel_"}});

// The mode is a template parameter so that each task type gets a plain function of the same shape;
// param2 names the chapter.
template <int mode> static bool chapterPassed(Player& player, const qoTargetTaskRecord& target) {
    return isPassed(player, target.param2, mode);
}
static Target targets[] = {
    {ETargetTaskType::GameLevelNormal, chapterPassed<ELevelType::Normal>},
    {ETargetTaskType::GameLevelElite, chapterPassed<ELevelType::Elite>},
    {ETargetTaskType::GameLevelHard, chapterPassed<ELevelType::Nightmare>}};

// ---- A fight

static bool won(Player& player, int level, ELevelType mode) { return server::starsOf(player, level, mode) > 0; }

// The level before it is won, and the chapter in the mode before.
static bool isOpen(Player& player, const Stage& stage) {
    // In the normal mode every level counts; in the others the way goes by every third one.
    int step = stage.mode == ELevelType::Normal ? 1 : 3, force = stage.force.id, number = stage.level.id % 10000;
    if (player.level() < stage.force.loginLevel) return false;
    // A harder mode opens a chapter only when its last level is won in the mode just below.
    if (stage.mode != ELevelType::Normal && !won(player, qoForceSetTable.getLastLevelId(force), stage.mode - 1)) return false;
    // An elite level whose id ends in 0006 needs the one ending in 0003; the one ending in 0003 is
    // the first of its chapter and falls through to the line below. Nightmare does so for any
    // level, so it asks only for the last level of the chapter before.
    if (stage.mode != ELevelType::Nightmare && number > step) return won(player, stage.level.id - step, stage.mode);
    return force == 1 || won(player, qoForceSetTable.getLastLevelId(force - 1), stage.mode);
}

// The gate for start, sweep and reset. Existence comes first because the ids are the client's, and
// isOpen reads the chapter and the mode below from them.
static Stage stageOf(Player& player, const Value& ask) {
    Stage stage(ask);
    if (!stage.exists()) refuse(EErrorCode::InvalidId);
    if (stage.mode == ELevelType::Elite) requireOpen(player, EFuncType::EliteLevel);
    if (stage.mode == ELevelType::Nightmare) requireOpen(player, EFuncType::NightmareLevel);
    if (!isOpen(player, stage)) refuse(EErrorCode::ConditionNotMet);
    return stage;
}

static void checkEntries(Player& player, const Stage& stage, int fights) {
    // Negative entries mean no limit. With 3 entries and 1 fight done, 2 more pass, and 3 more are
    // refused as a whole.
    if (stage.entries() >= 0 && todayOf(player, stage)["Fights"].num() + fights > stage.entries()) refuse(EErrorCode::NotEnoughCount);
}

// Who is stronger than his level strikes harder rather than lasting longer, so that a late level takes minutes.
static Value fierce(const std::vector<Foe>& foes) {
    Value team = wave(foes);
    // Foe and hero are paired by index, so wave has to keep the order of foes.
    for (int i = 0; i < int(foes.size()); i++) {
        // A strength below 1 is raised to 1 here, which makes both factors 1 and leaves weak foes
        // as they are.
        double beyond = std::max(foes[i].strength, 1.0);
        // At strength 2 health is multiplied by about 0.66 and both attacks by about 1.23.
        scale(team["HeroList"][i], EAttrType::HP, EAttrType::HP, std::pow(beyond, -0.6));
        scale(team["HeroList"][i], EAttrType::PhysicAttack, EAttrType::MagicAttack, std::pow(beyond, 0.3));
    }
    return team;
}

// On how many days before this one a level has held out against him. A garrison stands for some, then it starves, so that nobody
// waits for ever at the same gate.
static int siegeOf(Player& player, const Stage& stage) {
    // Today's loss is already in Sieges, so it is taken off again: with 5 in Sieges and Held set
    // today the answer is 4, and trying again the same day meets the same garrison.
    return player.data["Sieges"][stage.key()].num() - todayOf(player, stage)["Held"].num();
}

static void besiege(Player& player, const Stage& stage) {
    // A level that was ever won isn't besieged, and Held lets only the first loss of a day count.
    if (starsOf(player, stage) || todayOf(player, stage)["Held"].flag()) return;
    beginToday(player, stage).set("Held", 1);
    grow(player.own("Sieges"), stage.key());
}

static double hunger(int days) {
    constexpr int Provisions = 4;
    constexpr double LeftOver = 0.9;
    // Four days change nothing; after 6 the share is 0.9 squared, 0.81. Without the max a fresh
    // siege would get a negative exponent and a stronger garrison.
    return std::pow(LeftOver, std::max(days - Provisions, 0));
}

// Each id in heroList is one wave. The share from hunger weakens every hero in it, bosses too,
// before fierce turns strength into harder blows.
static std::vector<Value> enemies(const Stage& stage, double share) {
    std::vector<Value> waves;
    for (int id : stage.cost().heroList) {
        std::vector<Foe> foes;
        for (auto& hero : qoForceHeroTable[id].heroList)
            foes.push_back({hero.templateId, hero.level, hero.formationIndex, share * strengthFor(hero.difficult), hero.boss});
        waves.push_back(fierce(foes));
    }
    return waves;
}

static Value restingOf(Player& player) {  // who have helped him to a win today
    Value today = player.today("TeamHire");
    // The list has to be stored before it is handed out, or helpers added by result would be lost.
    // It belongs to the day, so their rest ends with it.
    if (!today["List"]) today.set("List", Value::list());
    return today["List"];
}
static Block hire("TeamHire", [](Player& player) -> Value { return {{"HireList", restingOf(player)}}; });
static Watch watchedHire({.block = "TeamHire", .toldBy = {"WS_GameLevel_FightResult"}});

// Two of his friends or of his legion may join him in a nightmare, unless they rest.
static Value teamOf(Player& player, const Value& wanted) {
    std::vector<int> free = friendsOf(player);
    if (Legion legion = legionOf(player.id()))
        for (int member : legion.members()) free.push_back(member);
    // His legion's members include himself.
    std::erase(free, player.id());
    for (Value id : restingOf(player)) std::erase(free, id.num());
    Value team = Value::list();
    for (Value id : wanted) {
        // std::erase takes out every copy of the id and tells how many there were. So a friend who
        // is also in his legion can come once only, and a second mention, a stranger or a third
        // helper refuses the whole request.
        if (team.size() == 2 || !std::erase(free, id.num())) refuse(EErrorCode::ConditionNotMet);
        team.add(id.num());
    }
    return team;
}

static Answer start(MSG_ID::WS_GameLevel_FightStart_Req, [](Player& player, const Value& ask) -> Value {
    Stage stage = stageOf(player, ask);
    // The entry is only checked here; result counts it, and only for a win, so a lost fight uses
    // up none.
    checkEntries(player, stage, 1);
    // He must have the stamina for entering and for winning, though only the first part is taken
    // now and the rest when he wins.
    if (player.count({Type::Tili}) < stage.cost().loginTili + stage.cost().winTili) refuse(EErrorCode::NotEnoughTili);
    player.pay({Type::Tili, 0, stage.cost().loginTili});
    std::vector<Value> own{lineup(player)};
    Value team = stage.mode == ELevelType::Nightmare ? teamOf(player, ask["TeamList"]) : Value::list();
    for (Value hired : team) own.push_back(troopOf(hired.num()));
    Value order = battle(player, own, enemies(stage, hunger(siegeOf(player, stage))));
    // result builds its stage from this record and sends the helpers in TeamList to rest, so all
    // three fields are needed there.
    levelFight.open(player, order, {{"LevelId", stage.level.id}, {"LevelType", stage.mode}, {"TeamList", team}});
    return {{"ForceId", stage.force.id}, {"LevelId", stage.level.id}, {"LevelType", stage.mode}, {"BattleInfo", order}};
});

// ---- What it brings

static constexpr int BestCounted = 10;

// By player. Kept up as they play, so that no fight has to look at all of them.
static Value bestLevelsWith(Player& player) {
    Value best = shared("BestLevels");
    // The search begins with himself and moves on only to a strictly lower level. A newcomer who
    // merely ties with the lowest of a full list is therefore the one who drops out again.
    std::string own = std::to_string(player.id()), lowest = own;
    best.set(own, player.level());
    for (auto [id, level] : best.fields())
        if (level.num() < best[lowest].num()) lowest = id;
    // He was added first, so a full list holds eleven for a moment and the lowest goes.
    if (best.size() > BestCounted) best.remove(lowest);
    return best;
}
static Settle amongTheBest([](Player& player) { bestLevelsWith(player); });

// The average of the best ten of the world; whoever is behind learns faster.
static Value bonus(Player& player) {
    std::vector<int> levels;
    for (auto [id, level] : bestLevelsWith(player).fields()) levels.push_back(level.num());
    // The world's people aren't in the shared record, so their levels join the players' here,
    // before sorting and cutting to the best ten.
    for (int id = firstPerson; id < firstPerson + people; id++) levels.push_back(personLevel(id));
    std::ranges::stable_sort(levels, std::greater());
    levels.resize(std::min<size_t>(levels.size(), BestCounted));
    int sum = 0;
    for (int level : levels) sum += level;
    int normal = levels.empty() ? 0 : sum / int(levels.size());
    constexpr int openLevel = 20;
    // With a normal level of 60, one of level 45 is 15 behind and learns 30% faster. The clamp
    // ends it at 25 levels, or 50%, and keeps those ahead from a penalty; below level 20 there is
    // no bonus.
    int behind = player.level() < openLevel ? 0 : std::clamp(normal - player.level(), 0, 25);
    return {{"AddRate", behind * 0.02}, {"OpenLevel", openLevel}, {"NormalLevel", normal}, {"TopNum", 10}};
}
static Block expAddition("ExpAdditionInfo", bonus);
static Answer askBonus(MSG_ID::WS_Common_FightExpAddition_Req, [](Player& player, const Value&) -> Value {
    return {{"ExpAdditionInfo", bonus(player)}};
});
static Watch watchedBonus({.fetch = MSG_ID::WS_Common_FightExpAddition_Req});

// The spoils of a single run, already given to him; the returned list is for telling the client.
static std::vector<Award> takeSpoils(Player& player, const Stage& stage) {
    auto& cost = stage.cost();
    std::vector<Award> spoils;
    // The chance is handed on in whole thousandths: 0.125 becomes 125, and anything finer is cut
    // off.
    for (auto& drop : qoForceLevelAwardTable[cost.awardItemList].awardList)
        if (luck(int(drop.dropRate * 1000))) spoils.push_back(drop);
    using Twice = EActDoubleDropType;
    doubleDrop(player,
               stage.mode == ELevelType::Normal  ? Twice::ForceNormal
               : stage.mode == ELevelType::Elite ? Twice::ForceElite
                                                 : Twice::ForceNightmare,
               spoils);
    addDrops(player, spoils);
    // Added after doubleDrop and addDrops, so neither of them sees the gold.
    if (cost.awardGold) spoils.push_back({Type::Gold, 0, cost.awardGold});
    player.gain(spoils);
    // Experience and skill points go to the heroes standing in one of the nine cells, matched by
    // TemplateId. This happens once a run, so a sweep of ten feeds them ten times.
    for (Value hero : player.list("HeroList"))
        for (int cell = 0; cell < 9; cell++)
            if (player.own("Formation")["Layout"][cell].num() == infoOf(hero)["TemplateId"].num()) {
                addHeroExp(player, hero, cost.heroExp);
                grow(hero["HeroSubInfo"], "SkillPoint", cost.heroSP);
            }
    return spoils;
}

static int takeExp(Player& player, const Stage& stage, int fights) {
    // Rounded down once for all fights together: 50 a fight, 3 fights and a rate of 0.5 make 225.
    // The bonus is read before the gain, so a level won by it doesn't change the sum.
    int exp = int(stage.cost().roleExp * fights * (1 + bonus(player)["AddRate"].real()));
    player.gain({Type::RoleExp, 0, exp});
    return exp;
}

static void countFights(Player& player, const Stage& stage, int fights) {
    grow(beginToday(player, stage), "Fights", fights);
    player.did(stage.mode == ELevelType::Normal  ? "NormalLevel"
               : stage.mode == ELevelType::Elite ? "EliteLevel"
                                                 : "NightmareLevel",
               fights);
}

// Call this last: BaseInfo and the chapter's detail are taken as they stand at that moment.
static Value resultOf(Player& player, const Stage& stage) {
    Value result = {
        {"ForceId", stage.force.id}, {"LevelId", stage.level.id}, {"LevelType", stage.mode}, {"BaseInfo", player.data["BaseInfo"]}};
    // As in the snapshot, which has none of a mode in which he has won nothing there.
    if (Value shown = detail(player, stage.force.id, stage.mode); shown["LevelList"].size()) result.set("ForceDetail", shown);
    return result;
}

// A lord holds two chapters. The first ones fall to everybody within the hour, which is no news.
static void announceConquest(Player& player, const Stage& stage) {
    constexpr int firstNews = 4;
    int chapter = stage.force.id;
    // Only the normal mode's last level of an even chapter from 4 on is news: chapter 6 is,
    // chapters 2 and 5 are not.
    if (stage.mode != ELevelType::Normal || chapter < firstNews || chapter % 2 || stage.level.id != qoForceSetTable.getLastLevelId(chapter))
        return;
    // Only what stands before the dot is announced; a name without one is used whole.
    auto& name = stage.force.name;  // 董卓势力·下篇
    announce("捷报！" + namedInNews(player.id()) + "平定了" + name.substr(0, name.find("·")) + "，威名远播！");
}

static Answer result(MSG_ID::WS_GameLevel_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value fight = levelFight.close(player, ask);
    // The level comes from the record that start opened, not from the request.
    Stage stage(fight);
    int stars = fight["Stars"].num(), exp = 0;
    std::vector<Award> spoils;
    if (stars) {
        // start didn't reserve this part, and he may have spent it since. With 5 due and 3 left he
        // pays 3, and the win still counts.
        player.pay({Type::Tili, 0, std::min(stage.cost().winTili, player.count({Type::Tili}))});
        // Must be read before the next line stores the stars, or no win would ever be the first.
        bool first = !starsOf(player, stage);
        // A poorer win later on doesn't lower what he had.
        player.own("LevelStars").set(stage.key(), std::max(stars, starsOf(player, stage)));
        if (first && stage.mode == ELevelType::Nightmare) player.did("NightmareChapter");
        if (first) announceConquest(player, stage);
        // A fallen level has no siege left to count.
        player.own("Sieges").remove(stage.key());
        // Helpers rest only after a win; after a loss they may be asked again the same day.
        for (Value hired : fight["TeamList"]) restingOf(player).add(hired);
        countFights(player, stage, 1);
        exp = takeExp(player, stage, 1);
        spoils = takeSpoils(player, stage);
    } else {
        besiege(player, stage);
        if (stage.mode == ELevelType::Nightmare) player.did("NightmareLost");
    }
    Value told = resultOf(player, stage);
    told.set("Result", stars);
    told.set("RoleExp", exp);
    told.set("AwardList", awardList(spoils));
    told.set("GodInfo", player.show("GodInfo"));
    told.set("TeamHire", player.show("TeamHire"));
    return told;
});

// ---- Sweeps, resets and chests

// A nightmare is swept by whoever has both cards and has mastered the third chapter after it.
static bool mayDream(Player& player, int force) {
    Value cards = player.show("VipInfo");
    return cards["MonthCard"]["DailyAward"].num() && cards["QuarterCard"]["DailyAward"].num() &&
           starsOf(player, {qoForceSetTable.getLastLevelId(force + 3), ELevelType::Nightmare}) == 3;
}

static Answer sweep(MSG_ID::WS_GameLevel_SaoDang_Req, [](Player& player, const Value& ask) -> Value {
    Stage stage = stageOf(player, ask);
    int count = ask["Count"].num();
    if (count < 1 || count > 10) refuse(EErrorCode::InvalidId);
    bool chapters = won(player, qoForceSetTable.getLastLevelId(2), ELevelType::Normal),
         vip = player.vip() >= qoVipTable.minlevelSweepOpenlv();
    // A single run needs either the second chapter won or the VIP level, several at once need
    // both. In each case the level must be a general's and have three stars.
    if (!isGeneralLevel(stage.level.id) || starsOf(player, stage) < 3 || !(count > 1 ? chapters && vip : chapters || vip))
        refuse(EErrorCode::ConditionNotMet);
    if (stage.mode == ELevelType::Nightmare && !mayDream(player, stage.force.id)) refuse(EErrorCode::ConditionNotMet);
    checkEntries(player, stage, count);
    // The same stamina as fights that are won, and a ticket a run, taken in one payment for all
    // runs.
    player.pay({{Type::Tili, 0, count * (stage.cost().loginTili + stage.cost().winTili)}, {Type::Item, sweepTicket, count}});
    countFights(player, stage, count);
    int exp = takeExp(player, stage, count);
    Value runs = Value::list();
    // Each run draws its own spoils, so that the client can show them one by one, while experience
    // was given above as one sum.
    for (int run = 0; run < count; run++) runs.add(awardList(takeSpoils(player, stage)));
    std::vector<Award> extra{{Type::Item, expPill, count}};
    player.gain(extra);
    Value told = resultOf(player, stage);
    told.set("LevelAwardList", runs);
    told.set("ExtraAwardList", awardList(extra));
    told.set("RoleExp", exp);
    return told;
});

static Answer reset(MSG_ID::WS_GameLevel_Reset_Req, [](Player& player, const Value& ask) -> Value {
    Stage stage = stageOf(player, ask);
    Value today = todayOf(player, stage);
    auto& vip = qoVipTable[player.vip()];
    int resets = today["Resets"].num();
    // A stage without a limit has nothing to reset, and one with a limit must have its entries
    // used up first.
    if (stage.entries() < 0 || today["Fights"].num() < stage.entries()) refuse(EErrorCode::ConditionNotMet);
    if (resets >= (stage.mode == ELevelType::Elite ? vip.eliteLevelResetNum : vip.nightmareLevelResetNum))
        refuse(EErrorCode::NotEnoughCount);
    // The price goes by the resets already made today, so the count is raised only afterwards.
    player.pay({Type::Diamond, 0, resetDiamond(resets)});
    today.set("Fights", 0);
    today.set("Resets", resets + 1);
    return resultOf(player, stage);
});

static Unused resets("关卡重置", [](Player& player) {
    int price = 0;
    // A reset puts Fights back to 0, so a stage still at 0 after one has a reset that he never
    // used; that is what the second argument tells.
    for (auto [stage, today] : player.today("Levels").fields())
        price += paidInVain(today["Resets"].num(), !today["Fights"].flag(), resetDiamond);
    return price;
});

static Answer chest(MSG_ID::WS_GameLevel_StarAward_Req, [](Player& player, const Value& ask) -> Value {
    int force = ask["ForceId"].num(), need = ask["StarCount"].num(), stars = 0;
    ELevelType mode = ask["LevelType"].num();
    // The star count must be exactly one of the chapter's thresholds, or there is no record and no
    // award.
    auto* awards = qoForceStarAwardTable.getRecord(mode, force, need);
    if (!awards) refuse(EErrorCode::InvalidId);
    // Only generals' levels count towards a chest, as in allStars.
    for (int level : qoForceSetTable.getGenerals(mode, force)) stars += starsOf(player, {level, mode});
    if (stars < need) refuse(EErrorCode::ConditionNotMet);
    Value taken = chestsOf(player, force, mode);
    if (holds(taken, need)) refuse(EErrorCode::AwardAlreadyGain);
    // Entered before the reply is built, so that the detail already shows the chest as opened.
    taken.add(need);
    player.gain(*awards);
    return {{"ForceId", force}, {"ForceDetail", detail(player, force, mode)}, {"BaseInfo", player.data["BaseInfo"]}};
});
