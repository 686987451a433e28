// Heroes and equipment as things that a player gains, and the numbers that follow from what has become of them: whoever
// changes a hero's level, stars or equipment only sets that; attributes, skills and fight values are worked out here.
#include "Answer.h"
#include "bag/qoItemTable.h"
#include "equip/qoEquipTables.h"
#include "hero/attributes.h"
#include <algorithm>
#include <cmath>
#include <map>

// ---- Gains

static Value newHero(int id) {
    auto& hero = qoHeroTable[id];
    Value skills = Value::list();
    // A slot without a skill keeps its place with the id -1. Each level starts at 0, and
    // settleHero opens the skill once the hero's quality allows it.
    for (int slot = 0; slot < int(hero.skillId.size()); slot++)
        skills.add({{"Index", slot + 1}, {"SkillId", hero.skillId[slot] > 0 ? hero.skillId[slot] : -1}, {"Level", 0}});
    return {{"HeroBaseInfo", {{"TemplateId", id}, {"Level", 1}, {"Exp", 0}, {"Star", hero.star}, {"Quality", hero.quality}, {"AwakeLevel", 0}, {"AvatarId", hero.avatarId},
                              {"FashionId", 0}, {"KnowledgeLevel", 0}, {"KnowledgeExp", 0}, {"Satisfy", 0}}},
            {"HeroSubInfo", {{"SkillPoint", 0}}}, {"SkillList", skills}, {"EquipList", Value::list()}, {"WashInfo", {{"Level", 0}, {"MAttr", Value::list()}}},
            {"PartnerInfo", {{"MasterTid", 0}, {"PartnerList", Value::list({0, 0, 0})}, {"PartnerAttr", Value::list()}}},
            {"FashionList", Value::list()}, {"FateEquipList", Value::list()}, {"CastList", Value::list()}};
}

static Gain heroes{ECommonAwardType::Hero, [](Player& player, const Award& award) {
    auto* hero = qoHeroTable.find(award.id);
    if (!hero) return false;
    bool known = false;
    for (Value own : player.data["HeroList"]) known = known || own["HeroBaseInfo"]["TemplateId"].num() == award.id;
    // For a new hero !known is 1: one copy becomes the hero himself and only the others turn into
    // fragments. Three copies are worth two lots of getHeroStarRate if he is new, and three lots
    // if he is known.
    int copies = award.count - !known;
    if (!known) player.list("HeroList").add(newHero(award.id));
    player.gain({ECommonAwardType::HeroFrag, award.id, copies * qoHeroTable.getHeroStarRate(award.id, hero->star)});       // whom he has comes as fragments
    return true;
}};

static Gain equips{ECommonAwardType::Item, [](Player& player, const Award& award) {
    // Other goods share this award type, so false says that the award wasn't taken here.
    if (!qoItemTable.isEquip(award.id)) return false;
    Value counter = player.own("Equips");
    for (int i = 0; i < award.count; i++) {
        // Last is the latest EquipId given out. It is raised before each piece and isn't lowered
        // here when one leaves the bag, so an id isn't used twice.
        counter.set("Last", counter["Last"].num() + 1);
        player.list("BagEquipList").add({{"EquipId", counter["Last"]}, {"TemplateId", award.id}, {"Level", 1}, {"Quality", qoItemTable[award.id].quality}, {"Star", 0},
                                         {"SLucky", 0}, {"CLevel", 0}, {"CExp", 0}, {"Count", 1}, {"GemList", Value::list()}});
    }
    return true;
}};

static Start first{[](Player& player) {
    constexpr int Zhangliao = 1011, Yuejin = 1008, Xushu = 2003;
    player.gain({{ECommonAwardType::Hero, Zhangliao, 1}, {ECommonAwardType::Hero, Yuejin, 1}, {ECommonAwardType::Hero, Xushu, 1}});
    // Twelve cells, with 0 for an empty one. The ids must be those of heroes whom he owns, because
    // worths finds the fighters by TemplateId.
    player.own("Formation").set("Layout", Value::list({Yuejin, Zhangliao, 0, 0, 0, 0, 0, Xushu, 0, 0, 0, 0}));
    player.gain({{ECommonAwardType::Item, 1010101, 2}, {ECommonAwardType::Item, 1010201, 1}, {ECommonAwardType::Item, 2020301, 20}, {ECommonAwardType::Item, 2040201, 5}});
}};

// ---- What follows

using Triples = std::map<std::pair<int, int>, double>;           // attribute and kind of addition

// Each triple is attribute, kind of addition and value. Triples that agree in the first two add
// up, whatever source they come from.
static void collect(Triples& sum, const Value& triples) {
    for (Value triple : triples) sum[{triple[0].num(), triple[1].num()}] += triple[2].real();
}

// The map is sorted, so the list comes out by attribute and then by kind, in whatever order the
// additions were collected.
static Value listOf(const Triples& sum) {
    Value list = Value::list();
    for (auto& [what, value] : sum) list.add(Value::list({what.first, what.second, value}));
    return list;
}

// Counts fixed additions only: a percentage has no worth by itself, and an attribute without a
// weight in the table adds nothing. The sum is cut to a whole number at the end, not for each
// attribute.
static int worthOf(const Triples& attrs) {
    double worth = 0;
    for (auto& weight : qoFvAttrTable)
        if (auto attr = attrs.find({weight.attr, EAttrAdditionType::Fixed}); attr != attrs.end()) worth += attr->second * weight.value;
    return int(worth);
}

// Holes beside each other, in a ring once there are five, strengthen the piece when their shapes agree.
static double resonance(const Value& holes) {
    // Indexed by the number of agreeing neighbours, 0 to 5. Four can't come up: a ring of five
    // can't differ at just one place, and four holes in a row have only three pairs.
    constexpr double bonus[] = {0, 0.1, 0.2, 0.3, 0.3, 1};
    int alike = 0, count = std::min(holes.size(), 5);
    for (int i = 0; i < count; i++) {
        // With five holes the last one is compared with the first. With fewer, the last has no
        // neighbour and doesn't count: three equal shapes make two pairs, hence 0.2.
        Value next = holes[(i + 1) % 5];
        alike += next && next["GemShape"].num() == holes[i]["GemShape"].num();
    }
    return bonus[alike];
}

static void settleEquip(Value equip) {
    auto& item = qoItemTable[equip["TemplateId"].num()];
    int level = equip["Level"].num();
    double addition = resonance(equip["GemList"]);
    // Quality sets the base factor and stars raise it by a share: a phase of 1.5 and a star rate
    // of 0.2 give 1.8.
    double factor = qoEquipQualityUpgradeTable.at(item.qualityUpgradeId, equip["Quality"].num()).attrPhase * (1 + qoEquipUpStarTable[equip["Star"].num()].addAttrRate);
    Triples main, sub, all;
    for (auto& attr : item.mainAttrList) {
        double plain = attr.value + attr.grow * (level - 1);
        // Both parts are rounded up separately. With value 100, growth 5 and level 2, plain is
        // 105; a factor of 1.5 gives 158 and an addition of 0.1 gives 11, so 169, where rounding
        // once would give 168.
        main[{attr.type, attr.addition}] += std::ceil(plain * factor) + std::ceil(plain * addition);
    }
    // These grow with the level too, but neither quality, stars nor resonance touches them.
    for (auto& attr : item.subAttrList) sub[{attr.type, attr.addition}] += attr.value + attr.grow * (level - 1);
    Value gems = Value::list();
    int fv = 0;
    for (Value hole : equip["GemList"]) {
        auto* gem = qoItemTable.find(hole["TemplateId"].num());
        // A hole whose TemplateId isn't in the item table adds nothing, though its shape still
        // counts in resonance.
        if (!gem) continue;
        Triples attrs;
        for (auto& attr : gem->mainAttrList) attrs[{attr.type, attr.addition}] += attr.value;
        gems.add({{"TemplateId", gem->id}, {"AttrList", listOf(attrs)}});
        // A gem brings its fight value ready from the table. Its attributes therefore stay out of
        // the sum that worthOf weighs, or they would count twice.
        fv += gem->fv;
    }
    all = main;
    for (auto& [what, value] : sub) all[what] += value;
    equip.set("AttrInfo", {{"MAttr", listOf(main)}, {"SAttr", listOf(sub)}, {"Addition", addition}, {"GemAttr", gems}});
    equip.set("FV", fv + worthOf(all));
}

static void settleHero(Value hero) {
    Value base = hero["HeroBaseInfo"];
    auto& record = qoHeroTable[base["TemplateId"].num()];
    auto power = attributesOf(record, {.level = base["Level"].num(), .quality = base["Quality"].num(), .star = base["Star"].num(), .awake = base["AwakeLevel"].num() > 0});
    Triples more;
    for (Value worn : hero["EquipList"]) {
        Value attrs = worn["Equip"]["AttrInfo"];
        settleEquip(worn["Equip"]);
        for (auto* part : {"MAttr", "SAttr"}) collect(more, attrs[part]);
        for (Value gem : attrs["GemAttr"]) collect(more, gem["AttrList"]);
    }
    collect(more, hero["WashInfo"]["MAttr"]);
    collect(more, hero["PartnerInfo"]["PartnerAttr"]);
    // A cast has a single triple, so it is wrapped in a list, which is what collect goes through.
    for (Value cast : hero["CastList"]) collect(more, Value::list({cast["AttrInfo"]}));

    Value attrs = Value::list();
    for (int type = 1; type <= EAttrType::MaxNum; type++) {
        // Fixed additions come first, and the percentage then applies to the hero's own value and
        // to them: 1000 with 200 fixed and 0.25 percent gives 1500. Pairs that nothing added to
        // read as 0.
        power[type] = std::floor((power[type] + more[{type, EAttrAdditionType::Fixed}]) * (1 + more[{type, EAttrAdditionType::Percent}]));
        // Marked as fixed because the percentages are already worked in; applying them again would
        // count them twice.
        attrs.add(Value::list({type, EAttrAdditionType::Fixed, power[type]}));
    }
    hero.set("HeroAttr", attrs);
    base.set("FV", fightValueOf(power));
    // Index starts at 1 and skillLvl at 0. Only skills still at level 0 are opened, so one that
    // has been raised keeps its level, and empty slots with -1 stay shut.
    for (Value skill : hero["SkillList"])
        if (!skill["Level"].num() && skill["SkillId"].num() > 0 && base["Quality"].num() >= record.skillLvl[skill["Index"].num() - 1]) skill.set("Level", 1);
}

static Settle worths{[](Player& player) {
    for (Value equip : player.data["BagEquipList"]) settleEquip(equip);
    // Must come before the sum below, which reads the FV that settleHero writes into each hero.
    for (Value hero : player.data["HeroList"]) settleHero(hero);
    Value formation = player.own("Formation");
    int fv = 0;
    // Only the first nine of the twelve cells count towards the fight value.
    for (int cell = 0; cell < 9; cell++)
        for (Value hero : player.data["HeroList"])
            if (hero["HeroBaseInfo"]["TemplateId"].num() == formation["Layout"][cell].num()) fv += hero["HeroBaseInfo"]["FV"].num();
    formation.set("FV", fv);
    // The best value only rises; a weaker line-up leaves it alone.
    formation.set("BestFV", std::max(fv, formation["BestFV"].num()));
}};

// ---- The line-up

static Block formation{"Formation"};

static Value lineUp(Player& player) { return {{"Formation", player.own("Formation")}, {"GodInfo", player.show("GodInfo")}}; }
static Answer syncFormation{MSG_ID::WS_SyncData_Formation_Req, [](Player& player, const Value&) { return lineUp(player); }};
static Answer syncHeroes{MSG_ID::WS_SyncData_HeroList_Req, [](Player& player, const Value&) -> Value { return {{"HeroList", player.data["HeroList"]}}; }};
