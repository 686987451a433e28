// A world goes on after a pause in the midst of all that ends: contests, wars, seasons, activities, an order and a fight. Nobody in it loses
// anything, even if an earlier version has saved it. tests/data/earlier.sql.gz was saved by commit 3bb37875. To save another:
//
//   GAME_KEEP=build/earlier.db ./test --gtest_filter='Saved.*'
//   sqlite3 build/earlier.db .dump | gzip -9n >tests/data/earlier.sql.gz
#include "rules/common/texts.h"
#include "rules/kingroad/qoKingRoadTables.h"
#include "rules/protocol/signature.h"
#include "server/host/Database.h"
#include "server/host/cashier.h"
#include "server/legion/legionHall.h"
#include "server/legion/legionWar.h"
#include "server/modes/campaign.h"
#include "server/modes/expedition.h"
#include "server/modes/mazes.h"
#include "server/people/contests.h"
#include "server/social/mail.h"
#include "server/versus/cross.h"
#include "support/server.h"
#include <cstdlib>
#include <fstream>
#include <optional>

using Type = ECommonAwardType;
using M = MSG_ID;

static constexpr const char* Begins = "2023-12-04 12:00:00";  // on a Monday
// 55 hours after Monday noon it is Wednesday, 19:00.
static constexpr int Hours = 55, MonthCard = 20001, For648 = 16480;

// What each of them has reached and not taken then comes by letters, whoever is there and whoever stays away for two months.
static constexpr struct {
    const char* title;
    // A lower bound: owed() adds up the awards of this type and id over the letters with the
    // title, so more of them passes as well.
    Award least;
} closing[] = {
    {"七日活动未领奖励", {Type::Item, 3050006, 1}},   {"累计充值未领奖励", {Type::Gold, 0, 360000}},
    {"军团战个人奖励", {Type::Legion, 0, 400}},       {"军团战军团奖励", {Type::Legion, 0, 500}},
    {"军团战阵营奖励", {Type::Legion, 0, 200}},       {"天子争夺战奖励", {Type::Diamond, 0, 200}},
    {"王者之路赛季奖励", {Type::Gold, 0, 10000}},     {"霸王之业未领奖励", {Type::Item, 2020301, 80}},
    {"霸王之业排行奖励", {Type::HeroFrag, 3102, 40}}, {"竞技场每日奖励", {Type::Diamond, 0, 4000}},
    {"未领取的奖励", {Type::Diamond, 0, 2900}}};

// Carries a world over a pause and checks that its two players keep what they had and receive what
// they were owed. live() plays up to a moment full of unfinished things and closes the world;
// takeOver() fills the same file from a stored dump instead. Either way goesOn() then opens that
// file, and relies on finding hero's tower fight, his unpaid order and the raid on him in it.
struct Saved : testing::Test {
    Value ask(Player& player, M id, const Value& fields = Value::record()) {
        Value answer = Value::parse(player.hear(id, fields).at(0));
        EXPECT_FALSE(answer["Msg"]["RetCode"]) << nameOf(id) << answer.json();
        return answer["Msg"]["RetData"];
    }
    void load(Player& player) {
        ask(player, M::WS_Login_Game_Req);
        ask(player, M::WS_Login_GameComplete_Req);
    }
    void open() {
        world.emplace(file);
        hero = world->enter(1001, 1);
        other = world->enter(1002, 1);
    }
    // The players are let go before the world they belong to. The order of the members does the
    // same when the fixture ends.
    void close() {
        hero = other = nullptr;
        world.reset();
    }

    // The heroes are gained before the loop, so it lifts them to the player's level too. The
    // second load() logs him in with the new level and the conquered campaign.
    void raise(Player& player, const char* name, int level) {
        load(player);
        player.data["BaseInfo"].set("RoleName", name);
        player.data["BaseInfo"].set("Level", level);
        player.data["BaseInfo"].set("VipLevel", 6);
        player.gain({{Type::Hero, 2002, 1}, {Type::Hero, 2004, 1}, {Type::VoteTicket, 0, 10}});
        for (Value own : player.data["HeroList"]) infoOf(own).set("Level", level);
        player.own("Formation").set("Layout", Value::list({2002, 0, 2004, 0, 0, 0, firstHero, 0, 0, 0, 0, 0}));
        conquer(player, 80001, ELevelType::Normal);
        load(player);
    }
    void pay(Player& player, int goods) {
        std::string id = order(player, goods);
        EXPECT_TRUE(payOrder(id));
    }
    // The order stays open until payOrder() gets its id. That is made of player and goods, so a
    // second order for the same goods by the same player would carry the same id.
    static std::string order(Player& player, int goods) {
        std::string id = std::to_string(player.id()) + "-" + std::to_string(goods);
        player.list("OpenOrders").add({{"Id", id}, {"GoodsId", goods}});
        return id;
    }
    Value finish(Player& player, M result, const Value& seed) {
        Value fields{{"RandomSeed", seed}, {"Result", EBattleResult::Win3}};
        fields.set("Sign", fightResultReqSign(fields, player.id(), player.ticket));
        return ask(player, result, fields);
    }
    void serve(Player& player) {  // everywhere
        int id = player.id();
        pay(player, MonthCard);
        pay(player, For648);
        walkKingRoad(player, player.level() + 30);
        serveInWar(player, 12);
        // id % 2 gives the two players different points here and different arena ranks below,
        // provided one id is even and the other odd.
        settleAtMine(player, 8 + id % 2, serverTime() - 2 * Hour);
        foundVillage(player, 6000);
        enterArena(player, 20 + id % 2);
        Value summon = ask(player, M::WS_ActivityAct_GetHeroSummonInfo_Req)["SummonInfo"];
        ask(player, M::WS_ActivityAct_HeroSummonVote_Req, {{"TemplateId", summon["VoteRecord"][0]["TemplateId"]}, {"VoteType", 2}});
        for (auto* count : {"Answered", "Right"}) player.today("Quiz").set(count, 10);
        warCalendar().data["Forces"].set(legionOf(id).data["LegionId"].text(), RedForce);
        Fighter fighter = warNow().enlist(id, legionOf(id));
        grow(fighter.data, "DKP", 5000);
        finish(player, M::WS_ForKing_FightResult_Req, ask(player, M::WS_ForKing_FightStart_Req)["BattleInfo"]["RandomSeed"]);
        sendMail(player, "军师来书", "主公亲启。", {{Type::Diamond, 0, 300}});
    }

    void live() {  // up to that moment
        // The clock is held before the world opens, so that the world begins at this very hour.
        holdClock(GetTimeByDate(Begins, deviceZone()) * 1000);
        open();
        raise(*hero, "刘玄德", 60);
        raise(*other, "曹孟德", 65);
        leadBestLegion(*hero);
        enrol(legionOf(hero->id()), other->id());
        moveClock(Hours * Hour * 1000LL);
        for (auto& player : {hero, other}) {
            load(*player);
            serve(*player);
        }
        receiveRaider(hero->id(), *other, serverTime() + Hour);
        yieldToRaider(hero->id(), *other);
        // This order stays unpaid and the fight below unfinished; goesOn() pays the one and
        // reports the other after the pause.
        order(*hero, kingRoadBase("goodsId").num());
        ask(*hero, M::WS_Pata_FightStart_Req, {{"Layer", 1}});
        close();
    }
    void takeOver(const std::string& saved) {
        ASSERT_EQ(std::system(("gzip -dc " + saved + " >" + home + "dump").c_str()), 0);
        std::ofstream(file).close();
        Database db(file);
        std::ifstream dump(home + "dump");
        // Each line is run as a statement of its own, so the dump must not spread one over several
        // lines.
        for (std::string statement; std::getline(dump, statement);) db.run(statement);
        db.run("PRAGMA user_version = 2");  // a dump doesn't tell
        // The clock starts at the time last saved in the world, as if no time had passed, so what
        // was about to end then still lies ahead.
        holdClock(db.one("SELECT data ->> 'Seen' FROM blocks WHERE name = 'Time'").whole() * 1000);
    }

    // ---- What he has, and what comes by letter

    static std::map<std::string, int> belongings(Player& player) {
        std::map<std::string, int> all{{"Heroes", player.data["HeroList"].size()}, {"Pieces", player.data["BagEquipList"].size()}};
        for (auto [name, count] : player.data["Wealth"].fields()) all[std::string(name)] = count.num();
        // The list's name is part of the key, so that equal ids in different lists don't overwrite
        // each other.
        for (auto* list : {"BagItemList", "HeroFragList", "EquipFragList"})
            for (Value held : player.data[list]) all[list + held["TemplateId"].text()] = held["Count"].num();
        return all;
    }
    void comeBack(Player& player) {
        auto had = belongings(player);
        load(player);
        // Compared across the login alone: what has vanished reads as 0 from now[name] and fails.
        for (auto now = belongings(player); auto& [name, count] : had) EXPECT_GE(now[name], count) << name;
        // Awards not yet taken are noted first and taken afterwards, which keeps the next visit
        // from counting them again.
        for (Value letter : ask(player, M::WS_Mail_GetList_Req)["MailList"])
            if (!letter["AwardState"].num())
                for (Value award : letter["AwardList"])
                    letters[player.id()][letter["Title"].text()].push_back(awardsOf(Value::list({award}))[0]);
        ask(player, M::WS_Mail_GetAllAward_Req);
    }
    int owed(const Player& player, std::string_view title, const Award& what) {
        int count = 0;
        for (auto& award : letters[player.id()][std::string(title)])
            if (award.type == what.type && award.id == what.id) count += award.count;
        return count;
    }
    std::map<int, std::map<std::string, std::vector<Award>>> letters;  // by player and title

    void goesOn() {
        open();
        Value result = finish(*hero, M::WS_Pata_FightResult_Req, hero->data["OpenFights"]["Tower"]["RandomSeed"]);
        EXPECT_GT(result["AwardList"].size(), 0);
        // The orders paid before the pause must have left the list, since the open one is expected
        // at its head. Paying it is what brings KingState to 1.
        EXPECT_TRUE(payOrder(hero->data["OpenOrders"][0]["Id"].text()));
        EXPECT_EQ(ask(*hero, M::WS_KingRoad_GetBaseInfo_Req)["KingRoadAwardInfo"]["KingState"].num(), 1);
        EXPECT_EQ(ask(*hero, M::WS_Maze_GetData_Req)["MazeDefendInfo"]["BeCombatCount"].num(), 1);

        // The days add up to 0, 1, 2, 3, 5, 9, 17 and 29, so hero is there while things end one by
        // one. After 32 more, other comes back from 61 days away and must have been owed the same.
        for (int days : {0, 1, 1, 1, 2, 4, 8, 12}) {
            moveClock(days * Day * 1000LL);
            comeBack(*hero);
        }
        moveClock(32 * Day * 1000LL);
        comeBack(*other);
        for (auto& [title, least] : closing)
            for (auto& player : {hero, other}) EXPECT_GE(owed(*player, title, least), least.count) << title << " of " << player->id();
        // Exactly 300 shows that the letter has come through the pause and wasn't counted twice
        // over the eight visits.
        EXPECT_EQ(owed(*hero, "军师来书", {Type::Diamond}), 300);
        EXPECT_GE(owed(*hero, "开服争霸奖励", {Type::Legion}), 1500);
        EXPECT_GE(owed(*hero, "霸王之业未领奖励", {Type::Item, 3040600}), 80);  // by the pass
    }

    Served::Clock clock;
    std::string home = Served::folder(), file = home + "world.db";
    std::optional<World> world;
    Ref<Player> hero, other;
};

TEST_F(Saved, GoesOnFromTheMidstOfEverything) {
    live();
    // Copied before goesOn(), which plays on in the same file; live() has closed the world by
    // then.
    if (auto* wanted = std::getenv("GAME_KEEP")) std::filesystem::copy(file, wanted);
    goesOn();
}

TEST_F(Saved, ByAnEarlierVersionGoesOnToo) {
    takeOver("tests/data/earlier.sql.gz");
    goesOn();
}
