/*
 * Builds, parses, reads, changes and prints Value, and mostly compares the printed JSON, so one
 * line checks structure, key order and number format together. Reading is expected to be
 * forgiving: absent entries count as empty and odd texts as 0, while parsing refuses malformed
 * input outright. Copies are expected to share their contents, so a change through one holder
 * shows in the others until set() puts a new block in place.
 */
#include "base/Value.h"
#include "base/number.h"
#include <clocale>
#include <gtest/gtest.h>
#include <vector>

enum class Id : unsigned short { Seven = 7 };

TEST(Value, BuildsRecordsAndListsWithoutAmbiguity) {
    int hero = 1001;
    std::string name = "曹操";
    long long big = 10001000234;
    std::vector<int> ids{1, 2};
    EXPECT_EQ(Value({{"HeroTid", hero}}).json(), R"({"HeroTid":1001})");
    EXPECT_EQ(Value({{"a", "b"}}).json(), R"({"a":"b"})");
    EXPECT_EQ(Value({{"a", "b"}, {"c", "d"}}).json(), R"({"a":"b","c":"d"})");
    // The fields come back sorted by name, not in the order given. Big needs more than 32 bits,
    // and the scoped enum prints as its number.
    EXPECT_EQ(Value({{"Name", name}, {"Id", Id::Seven}, {"Big", big}, {"Ok", true}, {"N", ids.size()}}).json(),
              R"({"Big":10001000234,"Id":7,"N":2,"Name":"曹操","Ok":true})");
    EXPECT_EQ(Value({{"Header", {{"MsgID", 5}}}, {"Msg", Value::record()}, {"L", Value::list()}}).json(),
              R"({"Header":{"MsgID":5},"L":[],"Msg":{}})");
    EXPECT_EQ(Value::list({1, "2", 0.1, {{"a", 1}}, {{{"a", 1}}}}).size(), 5);
    EXPECT_EQ(Value::list({{{"a", 1}, {"b", 2}}}).json(), R"([{"a":1,"b":2}])");
    // Braces around one Value must copy it; wrapping it in a list needs Value::list.
    Value one{{"a", 1}}, copy{one}, list = Value::list({one});
    EXPECT_EQ(copy.json(), R"({"a":1})");
    EXPECT_EQ(list.json(), R"([{"a":1}])");
    EXPECT_EQ(Value{}.json(), "null");
}

TEST(Value, ReadsWhatIsAbsentAndWhatIsOdd) {
    Value v = Value::parse(
        R"({"A":{"Level":"12","Big":3e12,"T":" +0.5 ","W":"zwölf","Inf":"inf","X":"0x1F"},"L":[1,[2]],"M":{"1001":5},"A":{"Level":" 7"}})");
    EXPECT_EQ(v["A"]["Level"].num(), 7);  // the later of two
    EXPECT_EQ(v["A"]["B"]["C"][3]["D"].num(), 0);
    EXPECT_EQ(v["L"][1][0].num(), 2);
    // -1 and 2 lie just outside the two entries and read as 0.
    EXPECT_EQ(v["L"][-1].num() + v["L"][2].num(), 0);
    EXPECT_EQ(v["M"][1001].num(), 5);
    EXPECT_EQ(Value(3e12).num(), 2147483647);
    EXPECT_EQ(Value(0.0 / 0.0).num(), 0);
    // The whole text must be a plain decimal number, blanks around it aside: "5 6" gives 0, not 5.
    for (auto [text, number] :
         {std::pair(" +0.5 ", 0.5),
          {"-1", -1.0},
          {"1e3", 1000.0},
          {"zwölf", 0.0},
          {"inf", 0.0},
          {"0x1F", 0.0},
          {"", 0.0},
          {"5 6", 0.0},
          {"+-5", 0.0}})
        EXPECT_EQ(numberOf(text), number) << text;
    for (const char* bad : {"", "{", "{}x", "[1,]", "{\"a\":}", "\"\xff\"", "nope"}) EXPECT_FALSE(Value::parse(bad)) << bad;
    // Nesting this deep must be refused rather than exhaust the stack.
    EXPECT_FALSE(Value::parse(std::string(100000, '[')));
    for (Value item : v["Nothing"]) ADD_FAILURE() << item.json();
}

TEST(Value, SharesAndReplaces) {
    Value game = Value::parse(R"({"HeroList":[{"Id":2},{"Id":1},{"Id":3}],"Wealth":{"Gold":5}})");
    Value held = game["HeroList"], wealth = game["Wealth"];
    game["HeroList"].sort([](const Value& a, const Value& b) { return a["Id"].num() < b["Id"].num(); });
    EXPECT_EQ(held.json(), R"([{"Id":1},{"Id":2},{"Id":3}])");  // in place, for all who hold it
    held.find("Id", 2).set("Level", 9);
    EXPECT_EQ(game["HeroList"][1]["Level"].num(), 9);
    game.set("Wealth", {{"Gold", 6}});
    EXPECT_EQ(wealth["Gold"].num(), 5);  // the old block stays with its holder
    int seen = 0;
    for (Value hero : game["HeroList"]) {  // the loop outlives the list that it walks
        game.set("HeroList", Value::list());
        held = {};
        seen += hero["Id"].num();
    }
    EXPECT_EQ(seen, 6);
    Value rows = Value::list({1, 2, 3});
    // 1 and 2 add 11 and 12 while the loop runs. Neither is below 3, so it stays at 3 + 2 = 5
    // rows.
    for (Value row : rows)
        if (row.num() < 3) rows.add(row.num() + 10);
    EXPECT_EQ(rows.size(), 5);
}

TEST(Value, WritesNumbersAlike) {
    std::setlocale(LC_ALL, "de_DE.UTF-8");
    // Fourteen significant digits cut 1/3; 2^53 still prints whole, while infinity, which JSON
    // cannot express, becomes 0. The points must stay points under a German locale.
    EXPECT_EQ(Value::list({0.1, 1e16, 0x1p53, -123456789012345.0, 1.0 / 3, -0.5, 100, 1e-7, 1.0 / 0.0}).json(),
              "[0.1,1e+16,9007199254740992,-123456789012345,0.33333333333333,-0.5,100,1e-07,0]");
    EXPECT_EQ(Value("a\"b\\\n\x01").json(), R"("a\"b\\\u000a\u0001")");
    EXPECT_EQ(Value::parse(Value("a\"b\\\n\x01/").json()).text(), "a\"b\\\n\x01/");
}

TEST(Value, KeepsWideRecordsInOrderToo) {
    std::string json = "{", sorted;
    // Every key comes twice, first with 0 and then with its own number, and from 99 down to 10.
    for (int i = 99; i >= 10; i--)
        json += "\"" + std::to_string(i) + "\":0,\"" + std::to_string(i) + "\":" + std::to_string(i) + (i > 10 ? "," : "}");
    for (int i = 10; i < 100; i++) sorted += (i > 10 ? ",\"" : "{\"") + std::to_string(i) + "\":" + std::to_string(i);
    EXPECT_EQ(Value::parse(json).json(), sorted + "}");  // and of two with one key, the later
}
