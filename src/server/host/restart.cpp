// Heroes who start again, and heroes who pass on what they have learnt.
#include "rules/common/keyed.h"
#include "rules/hero/bonds.h"
#include "rules/hero/growth.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/heroes/skillPoints.h"
#include "server/heroes/smiths.h"

// What was spent on a hero: {Type, Id, Count}.
static Value spentOn(Player& player, int hero, Growth kind) {
    // What was learnt and what is inborn are kept apart, because heroes who pass on their learning
    // exchange only the first. The list is made when first asked for and returned as it lies in
    // the player's data, so adding to it is saving.
    Value all = player.own(kind == Growth::Learnt ? "SpentOnLearning" : "SpentOnHeroes");
    std::string id = std::to_string(hero);
    if (!all[id]) all.set(id, Value::list());
    return all[id];
}

void server::spendOn(Player& player, const Value& hero, Growth kind, const std::vector<Award>& prices) {
    // Payment comes first, so that only what has been paid is noted as spent.
    player.pay(prices);
    countAsSpentOn(player, hero, kind, prices);
}

void server::countAsSpentOn(Player& player, const Value& hero, Growth kind, const std::vector<Award>& prices) {
    Value all = spentOn(player, kindOf(hero).id, kind);
    for (auto& price : prices) {
        Value known;
        // Prices of one type and id are added up in a single entry: 100 and later 50 of the same
        // item are kept as 150. A price of 0 opens no new entry.
        for (Value spent : all)
            if (spent["Type"].num() == price.type && spent["Id"].num() == price.id) known = spent;
        if (known) grow(known, "Count", price.count);
        else if (price.count) all.add({{"Type", price.type}, {"Id", price.id}, {"Count", price.count}});
    }
}

static std::vector<Award> worthOf(Player& player, const Value& hero) {
    auto all = awardsOf(spentOn(player, kindOf(hero).id, Growth::Learnt)),
         inborn = awardsOf(spentOn(player, kindOf(hero).id, Growth::Inborn));
    all.insert(all.end(), inborn.begin(), inborn.end());
    // The books are reckoned from the hero's skills as they are now and not from the notes. Any
    // that were noted are taken out first, or they would come back twice.
    Award books = skillBooksOf(hero);
    std::erase_if(all, [&](auto& spent) { return spent.type == books.type && spent.id == books.id; });  // noted by earlier worlds
    if (books.count) all.push_back(books);
    return all;
}

static void forget(Value list) {
    while (list.size()) list.remove(0);
}

// ---- All comes back: what he has had, and what he wears

static Value resettable(Player& player, const Value& ask) {
    // Preview and reset both begin here, so they refuse the same heroes.
    Value hero = player.hero(ask["TemplateId"].num());
    if (infoOf(hero)["Level"].num() < LevelToReset) refuse(EErrorCode::NotEnoughLevel);
    return hero;
}

static Answer preview(MSG_ID::WS_Hero_CalcReset_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = resettable(player, ask);
    auto awards = worthOf(player, hero);
    // Equipment is no part of worthOf, as reset takes it off instead of paying for it. It is added
    // here only to be shown.
    for (Value slot : hero["EquipList"]) awards.push_back({ECommonAwardType::Item, slot["Equip"]["TemplateId"].num(), 1});
    return {{"AwardList", awardList(summed(awards))}};
});

static Answer reset(MSG_ID::WS_Hero_ConfirmReset_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = resettable(player, ask), fresh = newHero(kindOf(hero).id);
    payMaterial(player, EMaterialType::HeroReset, 1);
    // The worth has to be given before the notes are emptied and the skills replaced, since it is
    // reckoned from both.
    player.gain(worthOf(player, hero));
    for (auto kind : {Growth::Learnt, Growth::Inborn}) forget(spentOn(player, kindOf(hero).id, kind));
    // Equipment is taken off and partners are released while the hero's lists still name them.
    // Below, EquipList is replaced by that of a new hero.
    for (Value slot : hero["EquipList"]) putOn(player, {}, slot["Equip"]);
    for (Value partner : hero["PartnerInfo"]["PartnerList"])
        if (partner.flag()) releasePartner(player, partner.num());
    // HeroBaseInfo is replaced as a whole, so what the hero keeps is first copied into the fresh
    // one.
    for (auto* kept : {"FashionId", "AvatarId", "Satisfy"}) infoOf(fresh).set(kept, infoOf(hero)[kept]);
    for (auto* part : {"HeroBaseInfo", "HeroSubInfo", "SkillList", "EquipList", "WashInfo", "FateEquipList", "CastList"})
        hero.set(part, fresh[part]);
    return {};
});

// ---- Two heroes of one aptitude exchange what they have learnt

static void exchange(Value a, Value b, std::initializer_list<const char*> fields) {
    for (auto* field : fields) {
        Value first = a[field];
        a.set(field, b[field]);
        b.set(field, first);
    }
}

// A hero's own attribute may rise twice as high as the others, so its points go to the other hero's own.
static void turnTraining(const Value& hero, int from, int to) {
    Value trained = Value::list();
    // The points of the two types change places, and other types keep theirs. With types 1 and 2
    // and points 70, 30 and 10, the result is 30, 70 and 10. A new list is built, so each value is
    // read before it is replaced. If both heroes have the same type, nothing moves.
    for (Value attr : hero["WashInfo"]["MAttr"]) {
        int type = attr[0].num(), source = type == to ? from : type == from ? to : type;
        for (Value other : hero["WashInfo"]["MAttr"])
            if (other[0].num() == source) trained.add(attrEntry(type, other[2].num()));
    }
    hero["WashInfo"].set("MAttr", trained);
}

static bool canTakeTraining(const Value& hero, const Value& of) { return canTrainTo(kindOf(hero), of["WashInfo"]["Level"].num()); }

// The exchange can leave a hero at a lower level than before, so partners in places that now ask
// for more are released. A hero who isn't in the table has no such places.
static void leaveClosedSlots(Player& player, const Value& hero) {
    auto* slots = qoHeroServantTable.find(kindOf(hero).id);
    for (int i = 0; slots && i < 3; i++)
        if (int partner = hero["PartnerInfo"]["PartnerList"][i].num(); partner && infoOf(hero)["Level"].num() < slots->slots[i].attrLevel)
            releasePartner(player, partner);
}

static Answer pass(MSG_ID::WS_Hero_Chuangong_Req, [](Player& player, const Value& ask) -> Value {
    Value from = player.hero(ask["SrcHero"].num()), to = player.hero(ask["DstHero"].num());
    // Awakening counts like rarity: a hero awakened once matches one of the next higher rarity who
    // hasn't been awakened.
    auto aptitude = [](const Value& hero) { return kindOf(hero).rarity + infoOf(hero)["AwakeLevel"].num(); };
    if (kindOf(from).id == kindOf(to).id || kindOf(from).rarity < ERarityType::A || aptitude(from) != aptitude(to))
        refuse(EErrorCode::ConditionNotMet);
    if (player.level() < keyed("config/gameCommon")["chuangong"]["needLevel"].num()) refuse(EErrorCode::NotEnoughLevel);
    // Each hero receives the other's training, so both directions have to be possible. All
    // conditions are checked before the price is paid.
    if (!canTakeTraining(to, from) || !canTakeTraining(from, to)) refuse(EErrorCode::ConditionNotMet);
    player.pay({ECommonAwardType::Diamond, 0, passingPrice(player.vip())});
    // The levels have to change hands before the loop below, as leaveClosedSlots goes by the new
    // ones.
    exchange(infoOf(from), infoOf(to), {"Level", "Exp", "Quality", "KnowledgeLevel", "KnowledgeExp"});
    exchange(from, to, {"HeroSubInfo", "WashInfo"});
    for (auto& hero : {from, to}) {
        turnTraining(hero, kindOf(from).heroType, kindOf(to).heroType);
        leaveClosedSlots(player, hero);
    }
    // Only the levels are exchanged, place by place, and each hero keeps his own skills. Where one
    // of the two has no skill, neither level moves.
    for (int slot = 0; slot < 5; slot++)  // who lacks a skill keeps its place empty
        if (Value a = from["SkillList"][slot], b = to["SkillList"][slot]; a["SkillId"].num() > 0 && b["SkillId"].num() > 0)
            exchange(a, b, {"Level"});
    for (auto& hero : {from, to}) unlockSkills(hero);  // one hero's may open at a lower quality than the other's
    // The notes follow the learning, so a later reset returns what the hero now carries, while
    // inborn spending stays where it is. The lists are emptied and refilled in place, and first
    // holds the entries of a meanwhile.
    Value a = spentOn(player, kindOf(from).id, Growth::Learnt), b = spentOn(player, kindOf(to).id, Growth::Learnt), first = Value::list();
    for (Value spent : a) first.add(spent);
    forget(a);
    for (Value spent : b) a.add(spent);
    forget(b);
    for (Value spent : first) b.add(spent);
    return {};
});
