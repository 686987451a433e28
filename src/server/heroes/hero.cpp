// The heroes: how a player gets them and how they grow.
#include "heroes.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/hero/bonds.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "server/host/locks.h"
#include "server/offers/targets.h"
#include "skillPoints.h"
#include <algorithm>

// Answers the requests that make, raise and refine heroes, and works out what each hero is worth.
// Hero entries are handles: what is set on a Value taken out of HeroList changes the entry itself.
// A request usually checks, pays and then raises, with refuse ending it on the way; feeding pills
// raises first and pays afterwards. Strength objects add their parts to a Bonus, powerOf joins
// these with the hero's grade, and settling stores the result as HeroAttr and FV.
static constexpr int skillBook = 2040201;
// At level 10 he has been given 5 + 9 * 2 = 23 points. skillBooksOf takes the same sum off again,
// so both numbers count for heroes that exist already.
static constexpr int firstSkillPoints = 5, pointsPerLevel = 2;

// ---- New heroes

void server::unlockSkills(const Value& hero) {
    auto& kind = kindOf(hero);
    for (Value skill : hero["SkillList"]) {
        int slot = skill["Index"].num() - 1;
        // Skills above level 0 are left alone, so this can run again after a rise in quality
        // without undoing any training.
        if (kind.skillId[slot] && !skill["Level"].num() && infoOf(hero)["Quality"].num() >= kind.skillLvl[slot]) skill.set("Level", 1);
    }
}

Value server::newHero(int id) {
    auto& kind = qoHeroTable[id];
    Value skills = Value::list(), refined = Value::list(), cast = Value::list(), fates = Value::list();
    // All five slots exist from the start, those without a skill under the id -1.
    for (int slot = 1; slot <= 5; slot++)
        skills.add({{"Index", slot}, {"SkillId", kind.skillId[slot - 1] ? kind.skillId[slot - 1] : -1}, {"Level", 0}});
    for (int type = EAttrType::Force; type <= EAttrType::Tili; type++) refined.add(attrEntry(type, 0));
    // Level 1 with the value 0 means that nothing has been cast yet; ownAttack relies on that.
    for (int index = 1; int type : kind.extraAttrList) cast.add({{"Index", index++}, {"Level", 1}, {"AttrInfo", attrEntry(type, 0)}});
    for (int type = EEquipType::Weapon; type <= EEquipType::Magic; type++)
        if (!qoFateTable.getHeroFateRecord(id, type).empty()) fates.add({{"EquipType", type}, {"FateId", 0}});
    Value hero = {
        {"HeroBaseInfo",
         {{"TemplateId", id},
          {"Level", 1},
          {"Exp", 0},
          {"Star", kind.star},
          {"Quality", kind.quality},
          {"AwakeLevel", 0},
          {"FV", 0},
          {"AvatarId", kind.avatarId},
          {"FashionId", 0},
          {"KnowledgeLevel", 0},
          {"KnowledgeExp", 0},
          {"Satisfy", 0}}},
        {"HeroSubInfo", {{"SkillPoint", firstSkillPoints}}},
        {"HeroAttr", Value::list()},
        {"SkillList", skills},
        {"EquipList", Value::list()},
        {"WashInfo", {{"Level", 1}, {"MAttr", refined}}},
        {"PartnerInfo", {{"MasterTid", 0}, {"PartnerList", Value::list({0, 0, 0})}, {"PartnerAttr", Value::list()}}},
        {"FashionList", Value::list()},
        {"FateEquipList", fates},
        {"CastList", cast},
    };
    // Comes last, as it reads the quality and the SkillList from the finished entry.
    unlockSkills(hero);
    return hero;
}

bool server::owns(const Player& player, int id) {
    for (Value hero : player.data["HeroList"])
        if (infoOf(hero)["TemplateId"].num() == id) return true;
    return false;
}

// Whoever has him already gets what he is made of.
static Gain gainHero(ECommonAwardType::Hero, [](Player& player, const Award& award) {
    auto* kind = qoHeroTable.find(award.id);
    if (!kind) return false;
    // Of 3 copies of a new hero one becomes his entry and 2 turn into fragments, 20 of them at a
    // rate of 10. If he is there already, all 3 turn.
    int more = award.count;
    if (!owns(player, award.id)) {
        player.list("HeroList").add(newHero(award.id));
        more--;
    }
    player.gain({ECommonAwardType::HeroFrag, award.id, more * qoHeroTable.getHeroStarRate(award.id, kind->star)});
    return true;
});

static Start start([](Player& player) {  // a sword and a horse for each half of a first pair, pills and books to try
    player.gain({{ECommonAwardType::Hero, firstHero, 1},
                 {ECommonAwardType::Item, 1010101, 2},
                 {ECommonAwardType::Item, 1010201, 2},
                 {ECommonAwardType::Item, 2020301, 20},
                 {ECommonAwardType::Item, skillBook, 5}});
});

static Answer compose(MSG_ID::WS_HeroFrag_Compose_Req, [](Player& player, const Value& ask) -> Value {
    int id = ask["TemplateId"].num();
    auto* kind = qoHeroTable.find(id);
    // A hero who is there already must be refused, or gainHero would turn him straight back into
    // fragments.
    if (!kind || owns(player, id)) refuse(EErrorCode::InvalidId);
    player.pay({ECommonAwardType::HeroFrag, id, int(qoHeroTable.getHeroStarUpNeedFrag(id, kind->star))});
    player.gain({ECommonAwardType::Hero, id, 1});
    return {};
});

static Answer list(MSG_ID::WS_SyncData_HeroList_Req, [](Player& player, const Value&) -> Value {
    return {{"HeroList", player.data["HeroList"]}};
});

static Target collected{ETargetTaskType::HeroHandBook, [](Player& player, const qoTargetTaskRecord& target) {
                            int owned = 0;
                            for (Value hero : player.data["HeroList"])
                                owned += kindOf(hero).heroBookShow && kindOf(hero).country == target.param1;
                            return owned >= target.param2;
                        }};

// The list is taken by value, so the table's own row stays as it was.
static std::vector<Award> with(std::vector<Award> prices, const Award& more) {
    prices.push_back(more);
    return prices;
}

// ---- Levels

int server::addHeroExp(Player& player, Value hero, int exp) {
    Value info = infoOf(hero);
    // The old level is kept for the difference: from 3 to 6 he gets 3 * 2 = 6 points.
    int level = info["Level"].num();
    auto reached = qoHeroUpgradeTable.getLevelExpAfterAddExp(level, info["Exp"].num(), exp, player.level());
    info.set("Level", reached.level);
    info.set("Exp", reached.exp);
    grow(hero["HeroSubInfo"], "SkillPoint", (reached.level - level) * pointsPerLevel);
    return reached.level - level;
}

// As many pills as he has use for. Those that were counted for him go on to fill his bar at the player's level.
enum class Until { PlayersLevel, FullBar };
// Raises him pill by pill and then pays for those that were used, so `most` must not exceed what
// the player holds; both callers see to that. Returns the levels gained.
static int feed(Player& player, Value hero, const qoItemRecord& pill, int most, Until end) {
    auto hasUse = [&] {
        // Under PlayersLevel `full` is 0, so eating ends at the player's level. Under FullBar it
        // goes on there until Exp reaches what the level needs. Both are read anew for each pill,
        // as addHeroExp changes them.
        int level = infoOf(hero)["Level"].num(), full = end == Until::FullBar ? qoHeroUpgradeTable.getHeroUpgradeNeedExp(level) : 0;
        return level < player.level() || infoOf(hero)["Exp"].num() < full;
    };
    int levels = 0, count = 0;
    for (; count < most && hasUse(); count++) levels += addHeroExp(player, hero, pill.virtualValue);
    spendOn(player, hero, Growth::Learnt, {{ECommonAwardType::Item, pill.id, count}});
    return levels;
}

static Value growable(Player& player, int id) {
    Value hero = player.hero(id);
    // A hero at the player's level is refused even if his bar has room. Only a request that finds
    // him below that level can go on to fill it.
    if (infoOf(hero)["Level"].num() >= player.level()) refuse(EErrorCode::NotEnoughLevel);
    return hero;
}

static Answer upgrade(MSG_ID::WS_Hero_Upgrade_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = growable(player, ask["HeroTid"].num());
    auto& pill = qoItemTable[ask["ItemTid"].num()];
    if (pill.type != EItemType::Material || pill.subType != EMaterialType::HeroExpPill || ask["Count"].num() < 1)
        refuse(EErrorCode::InvalidId);
    // The whole number must be there even if fewer turn out to be of use, since feed raises him
    // before it pays.
    if (player.count({ECommonAwardType::Item, pill.id}) < ask["Count"].num()) refuse(EErrorCode::NotEnoughItem);
    return {{"UpLevel", feed(player, hero, pill, ask["Count"].num(), Until::FullBar)}};
});

static Answer fastUpgrade(MSG_ID::WS_Hero_FastUpgrade_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = growable(player, ask["HeroTid"].num());
    int levels = 0;
    for (auto* pill : qoItemTable.getHeroLevelUpItems())
        levels += feed(player, hero, *pill, player.count({ECommonAwardType::Item, pill->id}), Until::PlayersLevel);
    return {{"UpLevel", levels}};
});

static Answer satisfy(MSG_ID::WS_Hero_UpgradeSatisfy_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["HeroTemplateId"].num());
    bool all = ask["ActionType"].num() == EUpSatisfyActType::Fast;
    int eaten = 0, taste = kindOf(hero).heroType;
    for (int dessert : all ? plainDesserts(taste) : qoHeroSatisfyTable[taste].dessertList) {
        // For a single dessert the comparison gives 1 for the one asked for and 0 for the others.
        // One that isn't in the list leaves `eaten` at 0 and is refused below.
        int count = all ? player.count({ECommonAwardType::Item, dessert}) : dessert == ask["DessertTemplateId"].num();
        player.pay({ECommonAwardType::Item, dessert, count});
        grow(infoOf(hero), "Satisfy", count * qoItemTable[dessert].virtualValue);
        eaten += count;
    }
    if (!eaten) refuse(EErrorCode::NotEnoughItem);
    return {};
});

// ---- Quality, stars, awakening, skills

static Answer quality(MSG_ID::WS_Hero_UpgradeQuality_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["TemplateId"].num()), info = infoOf(hero);
    auto& kind = kindOf(hero);
    auto* step = qoHeroQualityUpgradeTable.find(kind.qualityUpId, info["Quality"].num());
    if (!step || !hasQualityAbove(kind, info["Quality"].num())) refuse(EErrorCode::MaxLevel);
    if (info["Level"].num() < step->heroLvl) refuse(EErrorCode::NotEnoughLevel);
    spendOn(player, hero, Growth::Learnt, with(step->item, {ECommonAwardType::Gold, 0, step->gold}));
    grow(info, "Quality");
    // Must follow the rise, as it compares the new quality with what the skills need.
    unlockSkills(hero);
    return {};
});

static Answer star(MSG_ID::WS_Hero_UpgradeStar_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["TemplateId"].num()), info = infoOf(hero);
    auto& kind = kindOf(hero);
    int star = info["Star"].num();
    if (star >= kind.startMax) refuse(EErrorCode::MaxLevel);
    // An awakened hero also pays the awakening items of his next star. Awakening at 6 stars costs
    // rows 1 to 6, and the seventh star then costs row 7, so these items come to the same total
    // whenever he awakes.
    auto prices = info["AwakeLevel"].num() ? qoHeroAwakeUpgradeTable.at(kind.awakeId, star + 1).item : std::vector<Award>();
    prices.push_back({ECommonAwardType::Soul, 0, qoHeroStarUpgradeTable[star].gold});
    prices.push_back({ECommonAwardType::HeroFrag, kind.id, int(qoHeroTable.getHeroStarUpNeedFrag(kind.id, star + 1))});
    spendOn(player, hero, Growth::Inborn, prices);
    grow(info, "Star");
    return {};
});

// Who awakes late pays for the stars that he has.
static Answer awake(MSG_ID::WS_Hero_AwakeUpgrade_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["TemplateId"].num()), info = infoOf(hero);
    auto& kind = kindOf(hero);
    if (!kind.openAwaken || info["AwakeLevel"].num() || info["Star"].num() < OPEN_AWAKE_STAR) refuse(EErrorCode::ConditionNotMet);
    for (int star = 1; star <= info["Star"].num(); star++)
        spendOn(player, hero, Growth::Inborn, qoHeroAwakeUpgradeTable.at(kind.awakeId, star).item);
    info.set("AwakeLevel", 1);
    return {};
});

// At least 1, because it is used as a divisor.
static int worthOfBook() { return std::max(qoItemTable[skillBook].virtualValue, 1); }

// Adds the points he holds to those in his skills and takes off what his level gave him. At level
// 10, with 3 held and 40 spent, 3 + 40 - 23 = 20 remain: 2 books if one is worth 10. A remainder
// is rounded up to a whole book, and a negative sum gives none.
Award server::skillBooksOf(const Value& hero) {
    int points = hero["HeroSubInfo"]["SkillPoint"].num() - firstSkillPoints - (infoOf(hero)["Level"].num() - 1) * pointsPerLevel;
    for (Value skill : hero["SkillList"])
        points +=
            qoHeroSkillUpgradeTable.getHeroSkillNeedPoint(qoHeroSkillTable[skill["SkillId"].num()].upgradeId, 1, skill["Level"].num());
    return {ECommonAwardType::Item, skillBook, std::max((points + worthOfBook() - 1) / worthOfBook(), 0)};
}

// What his own points don't cover comes from books, whose rest stays with him.
static Answer skill(MSG_ID::WS_Hero_UpgradeSkill_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["TemplateId"].num()), skill = hero["SkillList"].find("Index", ask["Index"]), points = hero["HeroSubInfo"];
    int level = skill["Level"].num(), wanted = ask["ToLevel"].num();
    // Level 0 is a skill that is still locked; it opens through unlockSkills, not through points.
    if (!level || wanted <= level) refuse(EErrorCode::InvalidId);
    if (wanted > infoOf(hero)["Level"].num()) refuse(EErrorCode::NotEnoughLevel);
    int lacking = qoHeroSkillUpgradeTable.getHeroSkillNeedPoint(qoHeroSkillTable[skill["SkillId"].num()].upgradeId, level, wanted) -
                  points["SkillPoint"].num();
    int worth = worthOfBook(), books = lacking > 0 ? (lacking + worth - 1) / worth : 0;
    player.pay({ECommonAwardType::Item, skillBook, books});
    // One formula for both cases. Lacking 7 at 5 a book takes 2 books and leaves 2 * 5 - 7 = 3
    // points; lacking -4 takes none and leaves 4.
    points.set("SkillPoint", books * worth - lacking);
    skill.set("Level", wanted);
    return {};
});

// ---- Refining: points for strength, intelligence and stamina up to the stage's limits, then the next stage

static const qoHeroMainAttrUpgradeRecord& stageOf(const Value& hero) {
    // AwakeLevel is added to the rarity, so an awakened hero goes by the rows of the next rarity.
    // limitOf and isFull come through here too and refuse in the same way when there is no row.
    auto* stage =
        qoHeroMainAttrUpgradeTable.getRecord(kindOf(hero).rarity + infoOf(hero)["AwakeLevel"].num(), hero["WashInfo"]["Level"].num());
    if (!stage) refuse(EErrorCode::MaxLevel);
    return *stage;
}

// With a stage limit of 100, the attribute that matches heroType can reach 200 and the others 100.
static int limitOf(const Value& hero, int attr) { return stageOf(hero).max * (attr == kindOf(hero).heroType ? 2 : 1); }

static bool isFull(const Value& hero) {
    // Entries are built by attrEntry: [0] is the type, [2] the value.
    for (Value attr : hero["WashInfo"]["MAttr"])
        if (attr[2].num() < limitOf(hero, attr[0].num())) return false;
    return true;
}

static void refineOnce(Value hero, const std::vector<int>& range) {
    Value refined = Value::list();
    for (Value attr : hero["WashInfo"]["MAttr"]) {
        int kind = attr[0].num();
        // Each attribute has its own roll, and what goes beyond the limit is lost: 95 + 8 under a
        // limit of 100 becomes 100.
        refined.add(attrEntry(kind, std::min(attr[2].num() + roll(range.at(0), range.at(1)), limitOf(hero, kind))));
    }
    hero["WashInfo"].set("MAttr", refined);
}

// Diamonds have counted towards activities and rankings, so they never come back: a reset returns the pills that they have saved.
static Answer refine(MSG_ID::WS_Hero_Xilian_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::HeroRefresh);
    Value hero = player.hero(ask["TemplateId"].num());
    if (isFull(hero)) refuse(EErrorCode::MaxLevel);
    auto& stage = stageOf(hero);
    // Count is a switch, not a number of rounds: anything above 1 goes on until he is full or the
    // means run out.
    bool diamonds = ask["Type"].num() == 2, toTheEnd = ask["Count"].num() > 1;
    auto& range = diamonds ? stage.diamondRange : stage.itemRange;
    Award pills{ECommonAwardType::Item, qoItemTable.getHeroXilianItems()->id, stage.itemCost};
    Award price = diamonds ? Award{ECommonAwardType::Diamond, 0, stage.diamondCost} : pills;
    // Must come after `price` has copied the unscaled pills. If a round costs 10 pills, and
    // diamonds give at least 6 where pills give at least 2, then 10 * 6 / 2 = 30 pills are
    // remembered. The max avoids a division by 0.
    pills.count = pills.count * range.at(0) / std::max(stage.itemRange.at(0), 1);
    // The first round leaves it to pay whether he can afford it. Later ones look first, so running
    // out ends the request normally and keeps what was gained.
    do {
        player.pay(price);
        countAsSpentOn(player, hero, Growth::Learnt, {pills});
        refineOnce(hero, range);
        player.did("HeroXilian");
    } while (toTheEnd && price.count > 0 && !isFull(hero) && player.count(price) >= price.count);
    return {};
});

static Answer breakThrough(MSG_ID::WS_Hero_Tupo_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::HeroRefresh);
    Value hero = player.hero(ask["TemplateId"].num());
    auto& stage = stageOf(hero);
    if (hero["WashInfo"]["Level"].num() >= kindOf(hero).tupo) refuse(EErrorCode::MaxLevel);
    if (!isFull(hero)) refuse(EErrorCode::ConditionNotMet);
    if (infoOf(hero)["Level"].num() < stage.unlockLvl) refuse(EErrorCode::NotEnoughLevel);
    spendOn(player, hero, Growth::Learnt, {{ECommonAwardType::Item, qoItemTable.getHeroTupoItems()->id, stage.cost}});
    // His points stay as they are; what changes is the row by which stageOf and limitOf go.
    grow(hero["WashInfo"], "Level");
    return {};
});

static Strength refined{[](Player&, const Value& hero, Bonus& bonus) {
    for (Value attr : hero["WashInfo"]["MAttr"]) bonus.add(attr[0].num(), attr[2].num());
}};

// ---- Soul-forging: a hero's own fragments raise single attributes

static int castValue(const qoHeroExtraAttrUpgradeRecord& step, int attr) {
    switch (attr) {
    case EAttrType::HP: return step.hp;
    case EAttrType::PhysicAttack: return step.physicAttack;
    case EAttrType::PhysicDefend: return step.physicDefend;
    case EAttrType::MagicAttack: return step.magicAttack;
    case EAttrType::MagicDefend: return step.magicDefend;
    default: return 0;
    }
}

static Answer cast(MSG_ID::WS_Hero_Cast_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["TemplateId"].num()), slot = hero["CastList"].find("Index", ask["Index"]);
    auto& kind = kindOf(hero);
    int level = slot["Level"].num(), attr = slot["AttrInfo"][0].num();
    // The price stands in the row of the present level, the value in the next one. Without a next
    // row he is at the top.
    auto* next = qoHeroExtraAttrUpgradeTable.find(kind.extraAttrUpId, level + 1);
    if (!slot || !next) refuse(EErrorCode::MaxLevel);
    spendOn(player, hero, Growth::Inborn,
            {{ECommonAwardType::HeroFrag, kind.id, qoHeroExtraAttrUpgradeTable.at(kind.extraAttrUpId, level).costFrag}});
    slot.set("Level", level + 1);
    // The row's value replaces the old one instead of adding to it: 50 followed by 120 leaves 120.
    slot.set("AttrInfo", attrEntry(attr, castValue(*next, attr)));
    return {};
});

// Older worlds offered everybody both attacks. What has been cast into him stays.
static Morning ownAttack([](Player& player) {
    for (Value hero : player.data["HeroList"]) {
        Value kept = Value::list();
        for (Value slot : hero["CastList"])
            if (slot["Level"].num() > 1 || std::ranges::count(kindOf(hero).extraAttrList, slot["AttrInfo"][0].num())) kept.add(slot);
        hero.set("CastList", kept);
    }
});

static Strength forged{[](Player&, const Value& hero, Bonus& bonus) {
    for (Value slot : hero["CastList"]) bonus.add(slot["AttrInfo"][0].num(), slot["AttrInfo"][2].num());
}};

// ---- Knowledge

static Answer study(MSG_ID::WS_Hero_Knowledge_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::Knowledge);
    Value hero = player.hero(ask["TemplateId"].num()), info = infoOf(hero);
    int id = kindOf(hero).knowledgeId, top = qoHeroKnowledgeTable.getMaxExpById(id);
    bool asOftenAsPossible = ask["Type"].num() == 2;
    // An obstacle in the first round is refused; later it ends the loop quietly, as something has
    // been learnt by then. Types other than 2 stop after one round.
    for (int times = 0;; times++) {
        auto* level = qoHeroKnowledgeTable.find(id, info["KnowledgeLevel"].num());
        EErrorCode obstacle =
            !level || info["KnowledgeExp"].num() >= top ? EErrorCode::MaxLevel
            : hero["WashInfo"]["Level"].num() < level->needMainLv
                ? EErrorCode::NotEnoughLevel
                : 0;
        // With an obstacle `level` may be null, so no prices may be read from it.
        auto prices = obstacle ? std::vector<Award>() : with(level->item, {ECommonAwardType::Gold, 0, level->gold});
        bool rich = std::ranges::all_of(prices, [&](auto& price) { return player.count(price) >= price.count; });
        if (times && (obstacle || !rich || !asOftenAsPossible)) return {};
        if (obstacle) refuse(obstacle);
        spendOn(player, hero, Growth::Learnt, prices);
        // The experience isn't set back when the level rises, so upgradeNum is a running total:
        // with 100 and then 250, the second rise takes 150 more. A round gives at most one level.
        grow(info, "KnowledgeExp", level->speedIncrease);
        if (info["KnowledgeExp"].num() >= level->upgradeNum && info["KnowledgeLevel"].num() < qoHeroKnowledgeTable.getMaxLvById(id))
            grow(info, "KnowledgeLevel");
    }
});

static Strength learnt{[](Player&, const Value& hero, Bonus& bonus) {
    for (auto& attr : qoHeroKnowledgeTable.at(kindOf(hero).knowledgeId, infoOf(hero)["KnowledgeLevel"].num()).attrIncrease)
        bonus.add(attr.type, attr.value);
    bonus.add(EAttrType::HP, infoOf(hero)["Satisfy"].num());  // who eats well fights well
}};

// ---- Altogether

HeroAttributes server::powerOf(Player& player, const Value& hero, Presence presence) {
    Value info = infoOf(hero);
    Bonus bonus;
    // Parts are static objects of several features, and the language doesn't fix their order
    // across source files, so none should count on what others have added.
    for (auto* part = Strength::first; part; part = part->next)
        if (part->needs <= presence) part->add(player, hero, bonus);
    HeroGrade grade{info["Level"].num(), info["Quality"].num(), info["Star"].num(), info["AwakeLevel"].num() > 0};
    return attributesOf(kindOf(hero), grade, bonus.points, bonus.shares);
}

int server::worthOf(const HeroAttributes& power, const Value& skills) {
    // Skill levels of 3, 2 and 1 add 10 * 6 = 60.
    int learnt = 0;
    for (Value skill : skills) learnt += skill["Level"].num();
    return fightValueOf(power) + 10 * learnt;
}

// HeroAttr gets whole numbers with the fractions cut off, while FV is reckoned from the uncut
// ones.
static void weigh(Player& player, Value hero) {
    Value info = infoOf(hero);
    auto power = powerOf(player, hero, Presence::AtHome);
    Value attrs = Value::list();
    for (int type = EAttrType::Force; type <= EAttrType::MaxNum; type++) attrs.add(attrEntry(type, int(power[type])));
    hero.set("HeroAttr", attrs);
    info.set("FV", worthOf(power, hero["SkillList"]));
}

static Settle settle([](Player& player) {  // partners first: their masters go by what they are worth
    // A MasterTid above 0 marks a partner. The two rounds weigh each hero once, and the line-up
    // follows because it reads the FV stored here.
    for (bool serving : {true, false})
        for (Value hero : player.data["HeroList"])
            if (serving == (hero["PartnerInfo"]["MasterTid"].num() > 0)) weigh(player, hero);
    weighFormation(player);
});
