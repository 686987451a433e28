// What ties heroes to others: fates, partners who serve them, and their fashions.
#include "rules/hero/bonds.h"
#include "heroes.h"
#include "rules/bag/qoItemTable.h"
#include "rules/battle/pierce.h"
#include "rules/hero/fashion.h"
#include "server/host/locks.h"
#include <algorithm>

// ---- Fates

static Answer exchangeFate(MSG_ID::WS_Hero_ExchangeFate_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::Fate);
    Value hero = player.hero(ask["TemplateId"].num());
    auto* fate = qoFateTable.getRecord(ask["FateIdDes"].num());
    // The fate must belong to this hero's kind, and the hero must have an entry for its type;
    // otherwise chosen stays empty. A fate that is already set is refused below, so nobody pays
    // for no change.
    Value chosen = fate && fate->templateId == kindOf(hero).id ? hero["FateEquipList"].find("EquipType", fate->fateType) : Value();
    if (!chosen || chosen["FateId"].num() == fate->id) refuse(EErrorCode::InvalidId);
    if (infoOf(hero)["Level"].num() < fate->unlockLvl) refuse(EErrorCode::NotEnoughLevel);
    spendOn(player, hero, Growth::Inborn, {{ECommonAwardType::Gold, 0, fate->changeGold}});
    chosen.set("FateId", fate->id);
    return {};
});

// Adds what the hero's fulfilled fates give. Fates with other heroes need every hero in the
// condition to be owned; fates of equipment need just one of the listed pieces to be worn. Both
// kinds count from their unlock level on.
static Strength fates{[](Player& player, const Value& hero, Bonus& bonus) {
    auto fulfil = [&](const qoFateRecord& fate) {
        // Most heroes have no points of these two, so their share is one of the damage: as many points as make it so among equals.
        if (fate.fateAttr == EAttrType::PierceDamage || fate.fateAttr == EAttrType::Block)
            bonus.add(fate.fateAttr, fate.growthPercent * pointsOfWholeDamage(infoOf(hero)["Level"].num()));
        else bonus.shares.at(fate.fateAttr) += fate.growthPercent;
        // The flat points come on top in either case, whichever way the percentage was added.
        bonus.points.at(fate.fateAttr) += fate.growthValue;
    };
    for (auto* fate : qoFateTable.getHeroFateRecord(kindOf(hero).id, EFateType::Hero))
        if (infoOf(hero)["Level"].num() >= fate->unlockLvl &&
            std::ranges::all_of(fate->fateCondition, [&](int other) { return owns(player, other); }))
            fulfil(*fate);
    for (Value chosen : hero["FateEquipList"]) {
        // The entry may name a fate that the table doesn't have, so the pointer is tested before
        // use below.
        auto* fate = qoFateTable.getRecord(chosen["FateId"].num());
        auto worn = [&](int piece) {
            for (Value slot : hero["EquipList"])
                if (slot["Equip"]["TemplateId"].num() == piece) return true;
            return false;
        };
        if (fate && infoOf(hero)["Level"].num() >= fate->unlockLvl && std::ranges::any_of(fate->fateCondition, worn)) fulfil(*fate);
    }
}};

// ---- Partners

void server::releasePartner(Player& player, int partner) {
    for (Value hero : player.data["HeroList"]) {
        if (infoOf(hero)["TemplateId"].num() == partner) hero["PartnerInfo"].set("MasterTid", 0);
        Value kept = Value::list();
        // The place is emptied, not removed, because it decides which slot's rule applies:
        // releasing 7 from 5, 7, 9 leaves 5, 0, 9.
        for (Value other : hero["PartnerInfo"]["PartnerList"]) kept.add(other.num() == partner ? Value(0) : other);
        hero["PartnerInfo"].set("PartnerList", kept);
    }
}

// Puts a partner in place 1 to 3 and writes the list anew with all three places: 7 at index 2
// turns 5, 0, 9 into 5, 7, 9. It doesn't set the partner's MasterTid; the caller does.
static void seat(Value master, int index, int partner) {
    Value list = Value::list();
    for (int i = 1; i <= 3; i++) list.add(i == index ? Value(partner) : master["PartnerInfo"]["PartnerList"][i - 1]);
    master["PartnerInfo"].set("PartnerList", list);
}

static Answer putOn(MSG_ID::WS_Hero_PutOnPartner_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["HeroTemplateId"].num()), partner = player.hero(ask["PartnerTemplateId"].num());
    int index = ask["Index"].num(), id = infoOf(partner)["TemplateId"].num(), master = infoOf(hero)["TemplateId"].num();
    auto* slots = qoHeroServantTable.find(master);
    if (!slots || index < 1 || index > 3 || id == master) refuse(EErrorCode::InvalidId);
    if (infoOf(hero)["Level"].num() < slots->slots[index - 1].attrLevel) refuse(EErrorCode::NotEnoughLevel);
    // Refused are a master who serves somebody himself and a partner who stands in the formation.
    // With the release of the partner's own servants below, this keeps service one level deep.
    bool busy = hero["PartnerInfo"]["MasterTid"].num();
    for (Value cell : player.data["Formation"]["Layout"]) busy = busy || cell.num() == id;
    if (busy) refuse(EErrorCode::ConditionNotMet);
    // He may serve another master, or this one in another place, so he is released before he is
    // seated; done afterwards, it would wipe out his new place.
    releasePartner(player, id);
    for (Value own : partner["PartnerInfo"]["PartnerList"])  // who serves has nobody to serve him
        if (own.flag()) releasePartner(player, own.num());
    // Read after the release above, so a partner put again in the place he had finds it empty
    // here.
    if (int before = hero["PartnerInfo"]["PartnerList"][index - 1].num()) releasePartner(player, before);
    seat(hero, index, id);
    partner["PartnerInfo"].set("MasterTid", master);
    return {};
});

static Answer putDown(MSG_ID::WS_Hero_PutDownPartner_Req, [](Player& player, const Value& ask) -> Value {
    // An empty place holds 0, and nothing happens.
    if (int partner = player.hero(ask["HeroTemplateId"].num())["PartnerInfo"]["PartnerList"][ask["Index"].num() - 1].num())
        releasePartner(player, partner);
    return {};
});

// Each partner adds a share of his own fight value to the attribute of his slot, a special share
// if he is the hero that the slot names. A partner of 12000 at 0.25 gives 3000. The amounts are
// also written into the master's PartnerAttr, so this calculation changes the player's data, and
// leaves an empty list where there are no partners.
static Strength partners{[](Player& player, const Value& hero, Bonus& bonus) {
    Value shown = Value::list();
    if (auto* slots = qoHeroServantTable.find(kindOf(hero).id))
        for (int i = 0; i < 3; i++) {
            int partner = hero["PartnerInfo"]["PartnerList"][i].num();
            if (!partner) continue;
            auto& slot = slots->slots[i];
            int value = int(infoOf(player.hero(partner))["FV"].real() * (partner == slot.heroId ? slot.specialPercent : slot.percent));
            bonus.add(slot.attrType, value);
            shown.add(attrEntry(slot.attrType, value));
        }
    hero["PartnerInfo"].set("PartnerAttr", shown);
}};

// ---- Fashions

static Answer dress(MSG_ID::WS_Hero_FashionSelect_Req, [](Player& player, const Value& ask) -> Value {
    Value hero = player.hero(ask["TemplateId"].num());
    int fashion = ask["FashionId"].num();
    // Fashion 0 is the hero's own look, which needs no owning and brings back the avatar of his
    // kind.
    bool owned = !fashion;
    for (Value other : hero["FashionList"]) owned = owned || other.num() == fashion;
    if (!owned) refuse(EErrorCode::InvalidId);
    infoOf(hero).set("FashionId", fashion);
    infoOf(hero).set("AvatarId", fashion ? qoFashionTable[fashion].avatarId : kindOf(hero).avatarId);
    return {};
});

// A fashion that he has already is worth some of its hero's fragments.
static Answer activate(MSG_ID::WS_Bag_FashionActivate_Req, [](Player& player, const Value& ask) -> Value {
    int item = ask["TemplateId"].num();
    // For a fashion item, virtualValue holds the fashion's id.
    auto* fashion = qoFashionTable.find(qoItemTable[item].virtualValue);
    if (!fashion || qoItemTable[item].type != EItemType::Fashion) refuse(EErrorCode::InvalidId);
    Value hero = player.hero(fashion->heroTid);
    player.pay({ECommonAwardType::Item, item, 1});
    // The item is used up either way; IsHave tells the client whether it became fragments or a new
    // fashion.
    for (Value other : hero["FashionList"])
        if (other.num() == fashion->fashionId) {
            player.gain({ECommonAwardType::HeroFrag, fashion->heroTid, fashion->turnNum});
            return {{"IsHave", 1}};
        }
    hero["FashionList"].add(fashion->fashionId);
    return {{"IsHave", 0}};
});

// Of the hero's own fashions the best rate counts, not their sum, whether he wears it or not. Each
// series that lists him adds its bonus: with rates 0.05 and 0.08 and an add3 of 0.1 for three
// owned, the share is 0.18.
static Strength fashions{[](Player& player, const Value& hero, Bonus& bonus) {
    double best = 0;
    for (Value fashion : hero["FashionList"]) best = std::max(best, qoFashionTable[fashion.num()].attrRate);
    for (auto& series : qoHeroFationHallTable) {
        if (std::ranges::count(series.heroList, kindOf(hero).id) == 0) continue;
        int owned = 0;
        // Fashions of the series count with whichever of the player's heroes they are.
        for (Value other : player.data["HeroList"])
            for (Value fashion : other["FashionList"]) owned += int(std::ranges::count(series.fationList, fashion.num()));
        // The steps replace each other: three owned give add3 without add2.
        best += owned >= 4 ? series.add4 : owned == 3 ? series.add3 : owned == 2 ? series.add2 : 0;
    }
    // Relies on the attributes from HP to MagicDefend following one another in the enum.
    for (int attr = EAttrType::HP; attr <= EAttrType::MagicDefend; attr++) bonus.shares.at(attr) += best;
}};
