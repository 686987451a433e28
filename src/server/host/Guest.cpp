/*
 * Makes one role for tools and fills it, once, with a long player's life: heroes, equipment,
 * technology, mail, contests. guest() enters the world and runs seasoned() if the role is still at
 * level 1. seasoned() sets the basic values and then calls the helpers in an order that counts,
 * since some of them work on whatever the bag or the hero list holds by then. Many numbers are
 * worked out from an id or a place in a list, so they vary without being drawn by chance.
 */
#include "Guest.h"
#include "accounts.h"
#include "calendar.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/growth.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "server/heroes/heroes.h"
#include "server/heroes/smiths.h"
#include "server/legion/legionDispute.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"
#include "server/modes/expedition.h"
#include "server/modes/mazes.h"
#include "server/modes/worldmap.h"
#include "server/people/contests.h"
#include "server/social/friends.h"
#include "server/social/mail.h"
#include "server/versus/cross.h"
#include <algorithm>

namespace server {

// The best piece that he may wear in each place.
static void arm(Player& player, const Value& hero, int quality) {
    // Places that have no fitting item are left empty. Among items of equal quality the later one
    // in the table wins, because of the >=.
    for (int place = EEquipType::Weapon; place <= EEquipType::Magic; place++) {
        const qoItemRecord* best = nullptr;
        for (auto& item : qoItemTable)
            if (item.type == EItemType::Equip && item.subType == place && item.quality <= quality &&
                std::ranges::count(item.heroTypeList, kindOf(hero).heroType) && (!best || item.quality >= best->quality))
                best = &item;
        if (!best) continue;
        player.gain({ECommonAwardType::Item, best->id, 1});
        // The new piece is taken to be the last in the bag, so nothing else may be gained between
        // these two lines.
        Value bag = player.list("BagEquipList"), equip = bag[bag.size() - 1];
        // A hero of level 66 gets a piece of level 66 less the number of its place, so the pieces
        // of one hero differ.
        equip.set("Level", infoOf(hero)["Level"].num() - place);
        appraise(equip);
        // An empty hero stands for the bag: the piece leaves it before the hero puts it on.
        takeOff(player, {}, equip);
        putOn(player, hero, equip);
    }
}

// The first ones have come furthest; five stand in the line-up.
static void train(Player& player) {
    Value heroes = player.list("HeroList"), cells = Value::list();
    for (int i = 0; i < heroes.size(); i++) {
        Value hero = heroes[i], info = infoOf(hero);
        // The first hero gets level 66, the second 63, the fifth 54. The quality then climbs from
        // 1 for as long as there is a higher one and the hero's level meets what the table asks
        // for the step.
        int level = 66 - i * 3, quality = 1;
        while (hasQualityAbove(kindOf(hero), quality) && qoHeroQualityUpgradeTable.at(kindOf(hero).qualityUpId, quality).heroLvl <= level)
            quality++;
        info.set("Level", level);
        // A quarter, a half or three quarters of what the level needs, in turn, so the bar is
        // never full.
        info.set("Exp", qoHeroUpgradeTable.getHeroUpgradeNeedExp(level) * (i % 3 + 1) / 4);
        // Every second hero stays one quality below what his level allows.
        info.set("Quality", quality - i % 2);
        hero.set("WashInfo", {{"Level", 3}, {"MAttr", Value::list({attrEntry(1, 74), attrEntry(2, 52), attrEntry(3, 66)})}});
        // Stars fall by one with every second hero: 6, 6, 5, 5 and so on, but not below 1.
        info.set("Star", std::max(6 - i / 2, 1));
        // Places without a skill have no id above 0 and are left alone. At level 66 the skill with
        // Index 2 gets 58.
        for (Value skill : hero["SkillList"])
            if (skill["SkillId"].num() > 0) skill.set("Level", level - skill["Index"].num() * 4);
        // Only the first eight are armed: the first three with up to Golden, the next three one
        // quality lower, the last two lower by two.
        if (i < 8) arm(player, hero, EItemQuality::Golden - i / 3);
    }
    // to feed, train and awaken with
    for (int item : {2030801, 2040401, 2040501, 2050904, 2060912}) player.gain({ECommonAwardType::Item, item, 60});
    // Cells 0, 2, 4, 6 and 8 take the first five heroes of the list, and the other seven hold 0.
    // The list must therefore have at least five.
    for (int cell = 0; cell < 12; cell++) cells.add(cell < 9 && cell % 2 == 0 ? infoOf(heroes[cell / 2])["TemplateId"] : Value(0));
    player.own("Formation").set("Layout", cells);
}

// He has studied most of it, and fights with a god weapon.
static void study(Player& player) {
    Value skills = Value::list();
    // The id spreads the levels between 12 and 51: 1001 * 7 % 40 is 7, which gives 19. 3001 has a
    // fixed level instead.
    for (int tech : {1001, 1002, 1003, 1004, 2001, 2002, 2004, 2006, 2007, 3001, 4001, 4002})
        player.list("TechList").add({{"TechId", tech}, {"Level", tech == 3001 ? 11 : 12 + tech * 7 % 40}});
    // The levels are 8, 6, 4 and 2 for the first four places, and 0 from the fifth on.
    for (int slot = 1; slot <= 9; slot++) skills.add({{"Index", slot}, {"SkillId", 100 + slot}, {"Level", std::max(10 - 2 * slot, 0)}});
    player.data.set(
        "GodInfo",
        {{"GodId", 1},
         {"Level", 24},
         {"Exp", 5200},
         {"Star", 4},
         {"Energy", 40},
         {"Power", 2600},
         {"SkillList", skills},
         {"GodList", Value::list({1, 2, 3})}});
}

// He is known: friends, and letters that he hasn't opened yet.
static void correspond(Player& player) {
    using Type = ECommonAwardType;
    gatherFriends(player);
    sendMail(player, "军师来书", "主公：\n近日山中有异兽出没，征战途中或可撞见。\n此兽皮糙肉厚，非一人可敌，宜邀好友同往。", {}, "诸葛亮");
    sendMail(player, "神兵阁的贺礼", "闻主公神兵初成，特备薄礼，助其更进一阶。",
             {{Type::Item, 2042201, 40}, {Type::Item, 2042301, 30}, {Type::Item, 2032101, 60}}, "神兵阁");
    sendMail(player, "三十日同袍之礼", "主公举兵已满[color=0xC8402C]三十日[/color]。\n三军将士感念主公恩德，凑得军资若干，请主公笑纳。",
             {{Type::Diamond, 0, 300}, {Type::Gold, 0, 200000}, {Type::Horn, 0, 3}});
}

// Something of every kind: each so many-th item of a type, up to a number.
static void fillBag(Player& player) {
    static constexpr struct {
        int type, every, most, count;
    } kinds[] = {{EItemType::Equip, 9, 34, 1}, {EItemType::Material, 4, 36, 36}, {EItemType::Box, 2, 14, 6},
                 {EItemType::Key, 1, 2, 4},    {EItemType::Gem, 6, 24, 7},       {EItemType::Fashion, 3, 6, 1}};
    for (auto& kind : kinds) {
        int seen = 0, kept = 0;
        // seen counts the items of the type and kept those that were picked. For equipment that
        // means the first, the tenth, the nineteenth and so on, until 34 are taken.
        for (auto& item : qoItemTable)
            if (item.type == kind.type && seen++ % kind.every == 0 && kept++ < kind.most)
                player.gain({ECommonAwardType::Item, item.id, kind.count});
    }
    for (auto [piece, count] : {std::pair(1010401, 40), {1030501, 12}, {1020301, 55}, {1040601, 80}})
        player.gain({ECommonAwardType::EquipFrag, piece, count});
    // TimeLimit is a moment and not a length: two days and three hours from now.
    player.data["BagItemList"].find("TemplateId", 4020001).set("TimeLimit", serverTime() + 2 * 86400 + 3 * 3600);
    Value pieces = player.list("BagEquipList");
    // This goes over everything in the bag, not only what was gained above. The piece at place 8
    // gets level 7 (1 + 56 % 50) and star 0; those at places 1, 6, 11 and so on get gems. Each is
    // appraised last, when its values stand.
    for (int i = 0; i < pieces.size(); i++) {
        pieces[i].set("Level", 1 + i * 7 % 50);
        pieces[i].set("Star", i % 8);
        if (i % 5 == 1)
            pieces[i].set(
                "GemList",
                Value::parse(R"([{"TemplateId":5040311,"GemShape":1},{"TemplateId":5030211,"GemShape":1},{"TemplateId":0,"GemShape":2}])"));
        appraise(pieces[i]);
    }
}

// Work for the smiths, fragments for the temple, and an office at court.
static void furnish(Player& player) {
    using Type = ECommonAwardType;
    player.gain({{Type::Item, 1031063, 1}, {Type::EquipFrag, 1031063, 96}, {Type::Item, 2041501, 120}, {Type::Item, 2041701, 40}});
    for (auto* stone : qoItemTable.getEquipLevelUpItems()) player.gain({Type::Item, stone->id, 60 / stone->quality});
    // The glaive is found as the last piece of the bag, so no other equipment may be gained after
    // it and before this line.
    Value bag = player.list("BagEquipList"), glaive = bag[bag.size() - 1];
    for (auto [field, value] : {std::pair("Level", 42), {"Quality", 5}, {"Star", 7}, {"SLucky", 60}, {"CLevel", 12}, {"CExp", 35}})
        glaive.set(field, value);
    glaive.set(
        "GemList",
        Value::parse(
            R"([{"TemplateId":5040311,"GemShape":1},{"TemplateId":5030215,"GemShape":1},{"TemplateId":5040343,"GemShape":4},{"TemplateId":0,"GemShape":2}])"));
    appraise(glaive);
    player.gain(qoEquipQualityUpgradeTable.at(itemOf(glaive).qualityUpgradeId, EItemQuality::Golden).item);
    infoOf(player.hero(4001)).set("Star", MAX_HERO_STAR);
    player.gain({{Type::HeroFrag, 4001, 24}, {Type::HeroFrag, 1002, 9}});
    // Between 2 and 9 fragments each, by the id: 1019 % 8 is 3, which gives 5.
    for (int hero : {1019, 1021, 2020, 2022, 2023, 3019, 3020}) player.gain({Type::HeroFrag, hero, 2 + hero % 8});
    // The block is taken as his client would be shown it, changed, and then put into his data, so
    // that the levels are kept even if it was made only for showing. A room of type 1 gets level
    // 12, one of type 3 level 4.
    Value temple = player.show("TempleInfo");
    for (Value room : temple) room.set("Level", 16 - 4 * room["RoomType"].num());
    player.data.set("TempleInfo", temple);
    player.own("Office").set("OfficeId", 1024);
}

// Some of his heroes have a fashion, and the first soul halls have begun to shine.
static void collect(Player& player) {
    for (auto [hero, fashion] : {std::pair(2014, 20141), {4001, 40011}, {4001, 40012}, {2009, 20091}, {2002, 20021}})
        player.hero(hero)["FashionList"].add(fashion);
    for (auto [hall, position] : {std::pair(11, 1), {11, 3}, {11, 5}, {12, 1}, {13, 1}, {13, 3}}) lightSoul(player, hall, position, 11);
    for (int hero : {2014, 2002, 4001}) player.gain({ECommonAwardType::HeroFrag, hero, 26});
}

// Brings a fresh role to where a player of thirty days might be. Levels and experience are written
// straight into the records, and what he owns comes through gain().
static void seasoned(Player& player) {
    using Type = ECommonAwardType;
    Value base = player.data["BaseInfo"];
    base.set("RoleName", "常山赵子龙");
    base.set("AvatarId", 10002);
    base.set("HeadId", 2014);
    base.set("Level", 68);
    base.set("Exp", qoPlayerUpgradeTable.getExpNeed(68) * 2 / 3);
    base.set("VipLevel", 6);
    for (int type : {Type::Gold, Type::Food}) player.gain({type, 0, 3560000});
    for (int type :
         {Type::Diamond, Type::Soul, Type::EquipSoul, Type::Arena, Type::Bgz, Type::Legion, Type::MazeMoney, Type::PurpleDiamond})
        player.gain({type, 0, 12860});
    for (int type : {Type::BarCard, Type::BarMoney, Type::Horn, Type::DollsMoney, Type::Buckle, Type::VoteTicket, Type::WishTicket})
        player.gain({type, 0, 25});
    // train() ranks the heroes by their place in HeroList, not by their ids.
    for (int hero : {2014, 2002, 2004, 2009, 2001, 1001, 1002, 3001, 3014, 4001, 4009, 4008}) player.gain({Type::Hero, hero, 1});
    for (Value hero : player.data["HeroList"]) {
        Value grown = hero["HeroBaseInfo"];
        grown.set("Level", 60);
        grown.set("Quality", 18);
        grown.set("Star", 4);
    }
    player.own("Formation").set("Layout", Value::list({0, 2002, 0, 2001, 2014, 1002, 0, 2009, 0, 0, 0, 0}));
    for (int hero : {2011, 2007, 1005, 3008}) player.gain({Type::HeroFrag, hero, 34});
    train(player);
    study(player);
    correspond(player);
    // This has to come before furnish(): it gives every piece in the bag a level and a star by its
    // place, and would overwrite those of the glaive.
    fillBag(player);
    furnish(player);
    leadBestLegion(player);
    crownLegionOf(player);
    player.gain({Type::Item, TreasureMap, 12});
    conquer(player, 120004, ELevelType::Normal);
    player.settle();  // his reports tell what he was worth
    enterArena(player, 23);
    inventArenaPast(player);
    climbTower(player, 38);
    passTrials(player, ETrialLevel::Difficult);
    openContest(serverTime() - 3 * 86400);
    conquer(player, 60006, ELevelType::Elite);
    conquer(player, 30006, ELevelType::Nightmare);
    explore(player);
    serveInWar(player, 12);
    settleAtMine(player, 8, serverTime() - 2 * 3600);
    raidTomb(player, 2, 14000);
    walkKingRoad(player, 22);
    collect(player);
    celebrate(player);
    player.data.set("TestRecharge", 1000);
    // Fits the letter in correspond() that speaks of thirty days.
    player.data.set("CreateTime", serverTime() - 30 * 86400);
    foundVillage(player, 23400);
}

Guest guest() {
    auto [account, ticket] = guestAccount();
    auto player = World::here->enter(account, 1);
    // Level 1 marks a role that hasn't been filled yet. seasoned() sets 68, so a later call finds
    // the same guest and gives him nothing twice.
    if (player->level() == 1) attempt([&] { seasoned(*playerOf(player->id())); });
    return {account, ticket};
}

}
