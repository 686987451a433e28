// The halls where heroes are honoured: the soul hall, whose souls strengthen those who stand there, and the temple's three
// rooms, which strengthen all heroes of a kind.
#include "heroes.h"
#include "rules/common/constants.h"
#include "rules/hero/souls.h"
#include "rules/temple/qoTempleTable.h"
#include "server/host/Watch.h"
#include "server/offers/targets.h"
#include "server/versus/rank.h"
#include <algorithm>
#include <cmath>

// ---- The soul hall

static int starOf(const Player& player, int id) {
    // Searches the raw hero list, so a hero he doesn't own simply counts as 0 stars.
    for (Value hero : player.data["HeroList"])
        if (infoOf(hero)["TemplateId"].num() == id) return infoOf(hero)["Star"].num();
    return 0;
}

// Hands out the stored list itself, made on first use. What entry and lightSoul add to it is
// therefore kept with the player.
static Value halls(Player& player) {
    Value own = player.own("HeroSoulHallInfo");
    if (!own["HeroSoulHallList"]) own.set("HeroSoulHallList", Value::list());
    return own["HeroSoulHallList"];
}

// What a lit position gives, with its hero's stars.
static int additionOf(const Player& player, int hall, const Value& position) {
    int place = position["Position"].num(), sum = 0;
    for (Value soul : position["SoulList"]) sum += HeroSoulTable::getAddition(qoHeroSoulTable[soul["HeroSoulId"].num()], place);
    // The hero's stars raise the whole sum, which is rounded once at the end: souls worth 200 with
    // a share of 0.15 give 230.
    return int(std::lround(sum * (1 + soulStarShare(starOf(player, qoHeroSoulHallTable.getHeroID(hall, place))))));
}

// The attribute values are worked out for the answer and not stored, so they follow the hero's
// present stars each time.
static Value hallInfo(Player& player) {
    Value all = Value::list();
    for (Value hall : halls(player)) {
        Value attrs = Value::list();
        for (Value position : hall["HeroSoulList"]) {
            int type = soulAttrOf(position["Position"].num()), value = additionOf(player, hall["HallId"].num(), position);
            attrs.add({{"Position", position["Position"]}, {"AttrType", type}, {"AttrValue", value}});
        }
        all.add({{"HallId", hall["HallId"]}, {"HeroSoulList", hall["HeroSoulList"]}, {"HeroAddAttrList", attrs}});
    }
    return {{"HeroSoulHallList", all}};
}

static Block soulHall("HeroSoulHallInfo", hallInfo);
static Watch watched({.fetch = MSG_ID::WS_HeroSoul_GetInfo_Req, .block = "HeroSoulHallInfo", .toldBy = {"WS_HeroSoul_"}});
static Answer visit(MSG_ID::WS_HeroSoul_GetInfo_Req, [](Player& player, const Value&) -> Value {
    return {{"HeroSoulHallInfo", hallInfo(player)}};
});

static Value entry(Value list, const char* key, int id, const char* content) {  // made when it isn't there
    if (!list.find(key, id)) list.add({{key, id}, {content, Value::list()}});
    // Searches again after adding, so the caller gets the entry that is in the list and can add to
    // it.
    return list.find(key, id);
}

// Goes down from hall to position to souls, making each level that is missing, so the first soul
// of a hall needs no preparation. The same soul can't be lit twice in one position.
void server::lightSoul(Player& player, int hall, int position, int soul) {
    Value souls = entry(entry(halls(player), "HallId", hall, "HeroSoulList")["HeroSoulList"], "Position", position, "SoulList")["SoulList"];
    if (souls.find("HeroSoulId", soul)) refuse(EErrorCode::AwardAlreadyGain);
    souls.add({{"HeroSoulId", soul}});
}

static Answer light(MSG_ID::WS_HeroSoul_Buy_Req, [](Player& player, const Value& ask) -> Value {
    int id = ask["HallId"].num(), place = ask["Position"].num();
    auto* hall = qoHeroSoulHallTable.find(id);
    auto* soul = qoHeroSoulTable.find(ask["HeroSoulId"].num());
    int hero = qoHeroSoulHallTable.getHeroID(id, place);
    if (!hall || !soul || !hero) refuse(EErrorCode::InvalidId);
    if (player.level() < hall->openLevel || player.level() < soul->openLevel) refuse(EErrorCode::NotEnoughLevel);
    player.hero(hero);
    // Lighting goes before paying because it refuses a soul that is lit already, and that must
    // happen before its price is taken.
    lightSoul(player, id, place, soul->id);
    player.pay(soul->price);
    player.did("SoulLit");
    return {{"HeroSoulHallInfo", hallInfo(player)}};
});

static int worthOf(const Player& player) {
    HeroAttributes all{};
    // Reads the stored data directly, since halls may create the list and needs a player that can
    // be changed. Without any halls the sum stays empty.
    for (Value hall : player.data["HeroSoulHallInfo"]["HeroSoulHallList"])
        for (Value position : hall["HeroSoulList"])
            all.at(soulAttrOf(position["Position"].num())) += additionOf(player, hall["HallId"].num(), position);
    return fightValueOf(all);
}
static Measure worth{ERankType::HeroSoul, [](const Player& player) { return Score{worthOf(player)}; },
                     [](const Value& person) { return Score{person["FV"].num() / 40}; }};

// Counts lit positions in the hall named by param2, not souls: two souls in one position count
// once.
static Target allLit{ETargetTaskType::HeroSoulHall, [](Player& player, const qoTargetTaskRecord& target) {
                         return halls(player).find("HallId", target.param2)["HeroSoulList"].size() >= target.param3;
                     }};

static Strength souls{[](Player& player, const Value& hero, Bonus& bonus) {
    for (Value hall : halls(player)) {
        int id = hall["HallId"].num();
        bool stands = false;
        // Whoever belongs to the hall gets the additions of all its positions, not only of his
        // own.
        for (int member : qoHeroSoulHallTable[id].heroId) stands = stands || member == kindOf(hero).id;
        if (!stands) continue;
        for (Value position : hall["HeroSoulList"]) bonus.add(soulAttrOf(position["Position"].num()), additionOf(player, id, position));
    }
}};

// ---- The temple

static Value rooms(Player& player) {
    // All rooms are made at once, at level 0, the first time they are needed. The numbers from
    // Force to Tili must follow each other, as skillId and growth are indexed by them.
    if (!player.data["TempleInfo"]) {
        Value list = Value::list();
        for (int type = ETempleRoomType::Force; type <= ETempleRoomType::Tili; type++)
            list.add({{"RoomType", type}, {"Level", 0}, {"Exp", 0}});
        player.data.set("TempleInfo", list);
    }
    return player.data["TempleInfo"];
}

// What it was given beyond his level counts as soon as he has risen.
static TempleTable::Progress progressOf(const Player& player, const Value& room) {
    // Only computes the level that his own level now allows; nothing is stored. Every reader goes
    // through here, so a rise in his level shows before sacrifice writes it back.
    return qoTempleTable.rise({room["Level"].num(), room["Exp"].real()}, player.level());
}

static Value templeInfo(Player& player) {
    Value list = Value::list();
    for (Value room : rooms(player)) {
        int type = room["RoomType"].num();
        // Room types count from 1, the skill ids of a level from 0.
        auto skillAt = [type](int level) { return qoTempleTable[level].skillId[type - 1]; };
        auto [level, exp] = progressOf(player, room);
        // Looks for the first higher level with another skill. If levels 3 to 5 share one and
        // level 6 has the next, a room at 3 finds 6. If it reaches the top with the same skill,
        // the answer has 0 for both fields.
        int next = level;
        while (next < qoTempleTable.maxLevel() && skillAt(next) == skillAt(level)) next++;
        bool more = skillAt(next) != skillAt(level);
        list.add({{"RoomType", type},
                  {"Level", level},
                  {"Exp", exp},
                  {"SkillId", skillAt(level)},
                  {"NextSkillId", more ? skillAt(next) : 0},
                  {"NextSkillUnlockLevel", more ? next : 0}});
    }
    return list;
}

static Block temple("TempleInfo", templeInfo);
static Watch raised({.block = "TempleInfo", .toldBy = {"WS_Temple_"}});

Value server::templeBuffs(Player& player) {
    Value buffs = Value::list();
    // Reads the stored rooms without making them, so a player who has none gets no buffs. A skill
    // id of 0 is left out.
    for (Value room : player.data["TempleInfo"])
        if (int buff = qoTempleTable[progressOf(player, room).level].skillId[room["RoomType"].num() - 1]) buffs.add(buff);
    return buffs;
}

static int fragmentsToTop(const TempleTable::Progress& held) {
    // Starts below zero by what the room already holds, then adds each step up to the top. With 30
    // held and two steps of 100 left, 170 is needed, and at 50 a fragment that takes 4.
    double need = -held.exp;
    for (auto& step : qoTempleTable)
        if (step.lvl >= held.level && step.lvl < qoTempleTable.maxLevel()) need += step.exp;
    // The lower bound of 1 keeps the division from being by zero.
    return int(std::ceil(need / std::max(heroFragExp(), 1)));
}

// Takes no more than the room's highest level needs.
static Answer sacrifice(MSG_ID::WS_Temple_Upgrade_Req, [](Player& player, const Value& ask) -> Value {
    Value room = rooms(player).find("RoomType", ask["RoomType"]);
    // An unknown room needs nothing and is refused just like a full one.
    int needed = room ? fragmentsToTop(progressOf(player, room)) : 0;
    if (needed <= 0) refuse(EErrorCode::MaxLevel);
    for (Value offer : ask["FragList"]) {
        Value hero = player.hero(offer[0].num());
        int count = offer[1].num();
        auto& kind = kindOf(hero);
        // Only fragments of a hero of the room's own type, of rarity S or above and with all his
        // stars, are taken.
        if (count < 1 || kind.heroType != room["RoomType"].num() || kind.rarity < ERarityType::S ||
            infoOf(hero)["Star"].num() < MAX_HERO_STAR)
            refuse(EErrorCode::ConditionNotMet);
        // Trims each offer to what the room still needs. With 5 needed, offers of 3 and 4 are
        // taken as 3 and 2, and a further one ends the loop unpaid.
        count = std::min(count, needed);
        if (!count) break;
        needed -= count;
        player.pay({{ECommonAwardType::HeroFrag, kind.id, count}, {ECommonAwardType::Soul, 0, count * templeCost()}});
        grow(room, "Exp", count * heroFragExp());
    }
    // The offers only raised Exp. Now the level follows, as far as his own allows, and the rest
    // stays in Exp for later.
    auto [level, exp] = progressOf(player, room);
    room.set("Level", level);
    room.set("Exp", exp);
    return {{"TempleInfo", templeInfo(player)}};
});

static Strength blessed{[](Player& player, const Value& hero, Bonus& bonus) {
    int type = kindOf(hero).heroType;
    // Only the room of the hero's own type counts. If it isn't there yet, nothing is added.
    if (Value room = player.data["TempleInfo"].find("RoomType", type))
        for (auto& attr : qoTempleTable[progressOf(player, room).level].growth[type - 1]) bonus.add(attr.type, attr.value);
}};
