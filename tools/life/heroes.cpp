// Whom he fights with, and how they grow.
#include "Life.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/bonds.h"
#include "rules/hero/fashion.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

namespace life {

// The team is cut to this size, counts as complete only at exactly this size, and has one cell of
// the formation for each place.
constexpr size_t TeamSize = 5;
constexpr int SkillBook = 2040201;

// Looks the hero up again at every call. The loops that raise him a step at a time need this,
// since they must see the new value after each accepted request.
static int valueOf(Life& life, int hero, const char* field) { return baseOf(life.line.hero(hero))[field].num(); }

// Sorted by id, so that wherever heroes are otherwise equal the lower id wins, whatever order the
// known list has.
static std::vector<int> ownedHeroes(const Line& line) {
    std::vector<int> ids;
    for (Value hero : line.known["HeroList"]) ids.push_back(baseOf(hero)["TemplateId"].num());
    std::ranges::sort(ids);
    return ids;
}

// ---- The team

bool Life::hasHisTeam() const { return team.size() == TeamSize && qoHeroTable[team.back()].rarity == ERarityType::S; }

// He is no collector: he wants those who fight, who complete the lead's fates, or whose fashion he holds.
static bool isWelcome(const Life& life, const qoHeroRecord& kind) {
    // The team is kept in falling order of rarity, so its last member is the weakest. Until the
    // team is complete anybody is welcome while a place is free, and after that only someone of
    // strictly higher rarity than the last.
    if (!life.hasHisTeam()) return life.team.size() < TeamSize || kind.rarity > qoHeroTable[life.team.back()].rarity;
    // From here on the team has five, so there is a lead at place 0. A hero is wanted if one of
    // the lead's hero fates names him or if an item of his fashion is held.
    auto asksForHim = [&](auto* fate) { return std::ranges::count(fate->fateCondition, kind.id) > 0; };
    auto isHeld = [&](auto& fashion) { return fashion.heroTid == kind.id && life.line.count({Type::Item, fashion.itemTid}); };
    return std::ranges::any_of(qoFateTable.getHeroFateRecord(life.team[0], EFateType::Hero), asksForHim) ||
           std::ranges::any_of(qoFashionTable, isHeld);
}

// Calls those he does not own yet and has enough fragments for, counted for the star they start
// with. It runs before the team is chosen, so a new hero can join it in the same visit.
static void recruit(Life& life) {
    for (auto& kind : qoHeroTable)
        if (int needed = int(qoHeroTable.getHeroStarUpNeedFrag(kind.id, kind.star));
            life.line.count({Type::HeroFrag, kind.id}) >= needed && !life.line.hero(kind.id) && isWelcome(life, kind))
            life.line.ask(MSG_ID::WS_HeroFrag_Compose_Req, {{"TemplateId", kind.id}});
}

// Until he has five of the best rarity he takes whoever is better; then he keeps them.
static void chooseTeam(Life& life) {
    // Present members come first and the sort is stable, so they stay ahead of newcomers of the
    // same rarity. Only a higher rarity pushes someone out.
    std::vector<int> team = life.team;
    for (int hero : ownedHeroes(life.line))
        if (!std::ranges::count(team, hero)) team.push_back(hero);
    std::ranges::stable_sort(team, std::greater(), [](int hero) { return qoHeroTable[hero].rarity; });
    // The smaller number is taken because a resize upwards would fill the team with heroes of id
    // 0.
    team.resize(std::min(team.size(), TeamSize));
    if (team == life.team) return;
    // Stored before the local copy is rearranged for the field: life.team must keep its order by
    // rarity, as the lead is read from its front and the weakest from its back.
    life.team = team;

    constexpr int cells[TeamSize] = {1, 3, 5, 7, 9}, AllCells = 12;  // from the front
    // All but the Intelligence heroes move forward, and within both groups the order stays as it
    // was.
    std::stable_partition(team.begin(), team.end(), [](int hero) { return qoHeroTable[hero].heroType != EHeroType::Intelligence; });
    Value layout = Value::list();
    for (int cell = 1; cell <= AllCells; cell++) {
        // A cell's place in the array is the place of the member who stands there: cell 5 gives 2,
        // the third member. A cell that is not listed gives 5, which is never below the team's
        // size, so it gets 0 for empty, as does cell 9 when there are only four members.
        size_t place = size_t(std::ranges::find(cells, cell) - cells);
        layout.add(place < team.size() ? team[place] : 0);
    }
    life.line.ask(MSG_ID::WS_Formation_Save_Req, {{"Layout", layout}});
}

// The pupil is chosen once and then kept. At least one hero must be owned by then, since the
// maximum of an empty range is undefined.
static void choosePupil(Life& life) {
    if (life.pupil || !life.isOpen(EFuncType::EliteLevel)) return;
    // Heroes who cannot awaken count as -1, so one who can wins even with no fragments at all. If
    // nobody can, the best is still one of the -1 heroes, hence the test before he is stored.
    auto fragments = [&](int hero) { return qoHeroTable[hero].openAwaken ? life.line.count({Type::HeroFrag, hero}) : -1; };
    int best = std::ranges::max(ownedHeroes(life.line), {}, fragments);
    if (qoHeroTable[best].openAwaken) life.pupil = best;
}

// ---- Steps

static void feed(Life& life, int hero) {
    auto isThere = [&](auto* pill) { return life.line.count({Type::Item, pill->id}) > 0; };
    // A hero is fed only while he is below the player's own level and at least one kind of pill is
    // there.
    if (valueOf(life, hero, "Level") < life.line.level() && std::ranges::any_of(qoItemTable.getHeroLevelUpItems(), isThere))
        life.line.ask(MSG_ID::WS_Hero_FastUpgrade_Req, {{"HeroTid", hero}});
}

static void composeWhatLacks(Line& line, const Award& price) {
    auto& recipe = qoItemTable[price.id].itemCompose;
    // Starts from what is lacking and is cut down by each ingredient. If 10 are needed and 4 are
    // there, 6 are lacking; 9 of a part that takes 2 apiece allow only 4, so 4 are made. Enough in
    // stock gives zero or less and no request.
    int count = price.count - line.count(price);
    for (auto& part : recipe) count = std::min(count, line.count({Type::Item, part.itemId}) / part.roundNum);
    // An item without a recipe would pass with its full shortage, since no ingredient cuts the
    // count, so the recipe is tested too.
    if (count > 0 && !recipe.empty()) line.ask(MSG_ID::WS_Bag_ItemCompose_Req, {{"TemplateId", price.id}, {"Count", count}});
}

// Takes one step and tells whether it was accepted; growHeroes repeats it until it fails.
static bool raiseQuality(Life& life, int hero) {
    auto& kind = qoHeroTable[hero];
    int quality = valueOf(life, hero, "Quality");
    auto& step = qoHeroQualityUpgradeTable.at(kind.qualityUpId, quality);
    if (!hasQualityAbove(kind, quality) || valueOf(life, hero, "Level") < step.heroLvl) return false;
    // Composing may fill only part of the gap, so the whole price is checked afterwards. Pieces
    // composed are kept even if the step still cannot be paid.
    for (auto& price : step.item) composeWhatLacks(life.line, price);
    return life.has(step.item) && life.has({{Type::Gold, 0, step.gold}}) &&
           life.line.ask(MSG_ID::WS_Hero_UpgradeQuality_Req, {{"TemplateId", hero}});
}

static bool raiseStar(Life& life, int hero) {
    auto& kind = qoHeroTable[hero];
    int star = valueOf(life, hero, "Star");
    if (star >= kind.startMax) return false;
    // Once awakened, a hero pays the awakening items of the next star on top of fragments and
    // souls. The soul price is looked up under the present star, the other two under the next.
    auto prices = valueOf(life, hero, "AwakeLevel") ? qoHeroAwakeUpgradeTable.at(kind.awakeId, star + 1).item : std::vector<Award>();
    prices.push_back({Type::HeroFrag, hero, int(qoHeroTable.getHeroStarUpNeedFrag(hero, star + 1))});
    prices.push_back({Type::Soul, 0, qoHeroStarUpgradeTable[star].gold});
    return life.has(prices) && life.line.ask(MSG_ID::WS_Hero_UpgradeStar_Req, {{"TemplateId", hero}});
}

static void awaken(Life& life, int hero) {
    // An unawakened pupil stops at OPEN_AWAKE_STAR, because every star beyond it would add another
    // row to the price below. Once awakened he climbs as far as he can pay.
    while ((valueOf(life, hero, "Star") < OPEN_AWAKE_STAR || valueOf(life, hero, "AwakeLevel")) && raiseStar(life, hero)) {}
    if (valueOf(life, hero, "AwakeLevel")) return;
    int stars = std::max(valueOf(life, hero, "Star"), OPEN_AWAKE_STAR);
    auto prices = qoHeroAwakeUpgradeTable.at(qoHeroTable[hero].awakeId, 1).item;
    // The price of awakening is the sum of all rows up to his star: at 5 stars, rows 1 to 5 are
    // added item by item. This needs the rows to list the same items in the same order.
    for (int star = 2; star <= stars; star++)
        for (size_t i = 0; i < prices.size(); i++)
            prices[i].count += qoHeroAwakeUpgradeTable.at(qoHeroTable[hero].awakeId, star).item.at(i).count;
    // A pupil still short of the needed star fails the comparison, since the target was lifted to
    // OPEN_AWAKE_STAR above.
    if (life.has(prices) && valueOf(life, hero, "Star") == stars) life.line.ask(MSG_ID::WS_Hero_AwakeUpgrade_Req, {{"TemplateId", hero}});
}

// One request a visit: the weakest skill, as far as the points go. Books are for the lead's first skill, and what is left of them for all.
static void practise(Life& life, int hero) {
    Value skills = life.line.hero(hero)["SkillList"], chosen = skills[0];
    int cap = valueOf(life, hero, "Level");
    // While the lead's first skill is below his level it stays chosen. Otherwise the lowest skill
    // that has a level at all is taken, and equals go to the earlier one.
    bool favoured = hero == life.team[0] && chosen["Level"].num() < cap;
    for (Value skill : skills)
        if (!favoured && skill["Level"].flag() && skill["Level"].num() < chosen["Level"].num()) chosen = skill;
    // The favoured skill may use all books, any other a tenth: of 37 books that is 37 or 3. The
    // level sent at the end is the highest whose summed need, counted from the present one, fits
    // points and books together.
    int books = life.line.count({Type::Item, SkillBook}) / (favoured ? 1 : 10), from = chosen["Level"].num(), to = from;
    int points = life.line.hero(hero)["HeroSubInfo"]["SkillPoint"].num() + books * qoItemTable[SkillBook].virtualValue;
    int curve = qoHeroSkillTable[chosen["SkillId"].num()].upgradeId;
    while (from && to < cap && qoHeroSkillUpgradeTable.getHeroSkillNeedPoint(curve, from, to + 1) <= points) to++;
    if (to > from) life.line.ask(MSG_ID::WS_Hero_UpgradeSkill_Req, {{"TemplateId", hero}, {"Index", chosen["Index"]}, {"ToLevel", to}});
}

// False when he has run out of something, which those behind him then do without.
static bool train(Life& life, int hero) {
    constexpr int WithPills = 1, ToTheEnd = 10, Handful = 20;
    auto& kind = qoHeroTable[hero];
    // Each round either refines the attributes or, when all are full, breaks through to the next
    // stage. Hero and stage are read again, since an accepted step changes both limits and values.
    for (;;) {
        Value wash = life.line.hero(hero)["WashInfo"];
        auto& stage = *qoHeroMainAttrUpgradeTable.getRecord(kind.rarity + valueOf(life, hero, "AwakeLevel"), wash["Level"].num());
        bool full = true;
        // The attribute of the hero's own type has twice the limit: with a maximum of 300 it must
        // reach 600 before the stage counts as full.
        for (Value attr : wash["MAttr"]) full &= attr[2].num() >= stage.max * (attr[0].num() == kind.heroType ? 2 : 1);
        // Nothing is left to do at the last stage, or while his level does not open the next. That
        // is success, so the heroes behind him may still train.
        if (full && (wash["Level"].num() >= kind.tupo || valueOf(life, hero, "Level") < stage.unlockLvl)) return true;
        Award price = full ? Award{Type::Item, qoItemTable.getHeroTupoItems()->id, stage.cost}
                           : Award{Type::Item, qoItemTable.getHeroXilianItems()->id, Handful};
        MSG_ID step = full ? MSG_ID::WS_Hero_Tupo_Req : MSG_ID::WS_Hero_Xilian_Req;
        if (!life.has({price}) || !life.line.ask(step, {{"TemplateId", hero}, {"Type", WithPills}, {"Count", ToTheEnd}})) return false;
    }
}

// What he lacks for one hero often helps another: the best books come late.
static void study(Life& life, int hero) {
    constexpr int AsOftenAsPossible = 2;
    int id = qoHeroTable[hero].knowledgeId;
    for (;;) {
        auto& level = qoHeroKnowledgeTable.at(id, valueOf(life, hero, "KnowledgeLevel"));
        // How many more studies fit into this level, rounded down: 100 needed, 40 gained and 20 a
        // time make 3.
        int studies = (level.upgradeNum - valueOf(life, hero, "KnowledgeExp")) / level.speedIncrease;
        if (studies <= 0 || life.line.hero(hero)["WashInfo"]["Level"].num() < level.needMainLv) return;
        if (life.has(level.item) && life.line.ask(MSG_ID::WS_Hero_Knowledge_Req, {{"TemplateId", hero}, {"Type", AsOftenAsPossible}}))
            continue;
        // He could not go on, so he wishes for the price of all remaining studies and not just
        // one: at 2 books each and 3 studies, 6 books.
        for (auto& price : level.item) life.wish({price.type, price.id, price.count * studies});
        return;
    }
}

static void chooseFates(Life& life, int hero) {
    for (Value chosen : life.line.hero(hero)["FateEquipList"]) {
        auto& fate = *qoFateTable.getHeroFateRecord(hero, chosen["EquipType"].num()).at(0);
        // Only an empty choice is filled, with the first fate listed for that kind of equipment;
        // one already chosen is never exchanged.
        if (!chosen["FateId"].flag() && valueOf(life, hero, "Level") >= fate.unlockLvl)
            life.line.ask(MSG_ID::WS_Hero_ExchangeFate_Req, {{"TemplateId", hero}, {"FateIdDes", fate.id}});
    }
}

static void takePartners(Life& life, int hero) {
    auto* servants = qoHeroServantTable.find(hero);
    for (int slot = 0; servants && slot < 3; slot++) {
        // Slots already taken and those his level does not open are skipped, and later slots are
        // still tried.
        if (life.line.hero(hero)["PartnerInfo"]["PartnerList"][slot].flag() ||
            valueOf(life, hero, "Level") < servants->slots[slot].attrLevel)
            continue;
        // The first owned hero who is neither in the team nor anyone's partner is sent, and the
        // search stops after that one request. Slots count from zero here but from one in the
        // message.
        for (int other : ownedHeroes(life.line))
            if (!std::ranges::count(life.team, other) && !life.line.hero(other)["PartnerInfo"]["MasterTid"].flag()) {
                life.line.ask(
                    MSG_ID::WS_Hero_PutOnPartner_Req, {{"HeroTemplateId", hero}, {"PartnerTemplateId", other}, {"Index", slot + 1}});
                break;
            }
    }
}

// He wishes for the heroes whose fashions he holds.
static void dress(Life& life) {
    for (auto& fashion : qoFashionTable) {
        // Holding the item decides. If its hero is there the fashion is put to use, otherwise the
        // fragments for his first star are wished for.
        if (!life.line.count({Type::Item, fashion.itemTid})) continue;
        if (life.line.hero(fashion.heroTid)) life.line.ask(MSG_ID::WS_Bag_FashionActivate_Req, {{"TemplateId", fashion.itemTid}});
        else life.wish({Type::HeroFrag, fashion.heroTid, int(qoHeroTable.getHeroStarUpNeedFrag(fashion.heroTid, 1))});
    }
}

// Fragments of those who stay at home become soul jade.
static void meltFragments(Life& life) {
    constexpr int Worthwhile = 20;
    Value spare = Value::list();
    for (Value held : life.line.known["HeroFragList"]) {
        int hero = held["TemplateId"].num();
        bool awaited = !life.line.hero(hero) && isWelcome(life, qoHeroTable[hero]);
        // A pile goes whole or not at all: 19 are kept, 20 all melt. The pupil, the team and
        // welcome heroes not yet owned keep theirs.
        if (held["Count"].num() >= Worthwhile && !awaited && hero != life.pupil && !std::ranges::count(life.team, hero))
            spare.add(Value::list({hero, held["Count"]}));
    }
    if (spare.size()) life.line.ask(MSG_ID::WS_HeroFrag_Decompose_Req, {{"FragList", spare}});
}

void growHeroes(Life& life) {
    recruit(life);
    chooseTeam(life);
    choosePupil(life);
    // Waits until a pupil is chosen, as his fragments could otherwise be melted before anyone
    // knows they are needed.
    if (life.pupil && life.isOpen(EFuncType::Smelt)) meltFragments(life);
    for (int hero : life.team) {
        feed(life, hero);
        while (raiseQuality(life, hero)) {}
    }
    // The pupil goes before the team's stars, because both spend souls and he has the first claim.
    if (life.pupil) awaken(life, life.pupil);
    bool trains = life.isOpen(EFuncType::HeroRefresh), studies = life.isOpen(EFuncType::Knowledge);
    for (int hero : life.team) {
        while (raiseStar(life, hero)) {}
        if (life.unhurried) practise(life, hero);
        // After the first failure the && no longer calls train, so later heroes do not try in this
        // visit.
        trains = trains && train(life, hero);
        if (studies) study(life, hero);
        if (life.isOpen(EFuncType::Fate)) chooseFates(life, hero);
        if (life.isOpen(EFuncType::Follower)) takePartners(life, hero);
    }
    dress(life);
}

}
