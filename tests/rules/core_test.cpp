#include "base/Value.h"
#include "base/digest.h"
#include "base/files.h"
#include "base/trap.h"
#include "client/core/faults.h"
#include "rules/common/colors.h"
#include "rules/common/errors.h"
#include "rules/common/filter.h"
#include "rules/common/settings.h"
#include "rules/common/texts.h"
#include "rules/protocol/signature.h"
#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>

TEST(Errors, ReadInWordsOrAsTheirNumber) {
    EXPECT_EQ(errorText(EErrorCode::UserKicked), "你已被踢线！");
    EXPECT_EQ(errorText(3915), "升级消耗碎片必须为已达最大星级神将碎片");
    EXPECT_EQ(errorText(9999), "9999");
}

TEST(Enums, TakeAndGiveTheNumbersOfServers) {
    EExchangeType type = Value::parse(R"({"Type":3})")["Type"].num();
    EXPECT_TRUE(type == EExchangeType::Tili);
    EXPECT_EQ(Value({{"ExchangeType", type}}).json(), R"({"ExchangeType":3})");
}

TEST(Texts, TellTimesAndNumbers) {
    EXPECT_EQ(SprintfHHMMSS(86400 + 3600 + 60 + 1.6), "01:01:02");
    EXPECT_EQ(SprintfHHMMSSNo24(86400 + 3600 + 60 + 1.6), "25:01:02");
    EXPECT_EQ(SprintfMMSSHave60(3599.4), "59:59");
    EXPECT_EQ(SprintfMMSSHave60(3600), "60:00");
    struct {
        double seconds;
        const char *pass, *brief, *full, *exact, *left;
    } cases[] = {
        {59.2, "一分钟内", "一分钟内", "60秒", "60秒", "60秒"},
        {3725, "1小时2分钟前", "1小时前", "1小时2分钟", "1小时2分钟5秒", "1小时"},
        {97565, "1天3小时前", "1天前", "1天3时6分", "1天3时6分5秒", "1天"},
        {300000, "3天前", "3天前", "3天11时20分", "3天11时20分0秒", "3天"},
    };
    for (auto& c : cases) {
        EXPECT_EQ(getPassTime(c.seconds), c.pass);
        EXPECT_EQ(getPassTimeShort(c.seconds), c.brief);
        EXPECT_EQ(getPassTime2(c.seconds), c.full);
        EXPECT_EQ(getPassTime3(c.seconds), c.exact);
        EXPECT_EQ(getExpireTime(c.seconds), c.left);
    }
    for (auto [seconds, shown] : {std::pair(3601., "1小时"), {3600., "60:00"}, {3599.6, "60:00"}, {3599.4, "59:59"}, {0.4, ""}})
        EXPECT_EQ(TimeMainBtn(seconds), shown) << seconds;
    constexpr int zone = 8 * 3600;
    int64_t time = GetTimeByDate("2024-2-29 9:05:07", zone);
    EXPECT_EQ(SprintfYYYYMMDD(time, zone), "2024-02-29");
    EXPECT_EQ(GetTimeByDate("2024-3-1 0:00:00", zone) - time, 86400 - GetTimeByStr("9:05:07"));
    EXPECT_EQ(SprintfMMDDCh("2024-2-29 9:05:07") + SprintfHHCh("2024-2-29 9:05:07"), "02月29日09时");
    EXPECT_EQ(getNumberBig(10) + getNumberBig(15) + getNumberBig(40) + getNumberBig(99) + getNumberBig(100), "十十五四十九十九100");
    EXPECT_EQ(getWeekBig(7) + getWeekBig(0), "日0");
}

TEST(Texts, DrawDifferentNumbers) {
    auto drawn = getRandomIndex(9, 9);
    std::ranges::sort(drawn);
    EXPECT_EQ(drawn, (std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9}));
    EXPECT_EQ(getRandomIndex(3, 5).size(), 3u);
}

TEST(Signatures, CoverWhatTheyShould) {
    std::string key = settings()["keys"]["fight"].text();
    EXPECT_EQ(key.size(), 32u);
    Value attrs = Value::list();
    for (int i = 1; i <= 14; i++) attrs.add(Value::list({i, 1, i * 0.5}));
    Value battle{{"SelfFormation", Value::list({{{"BattleGod", {{"Level", 3}, {"Energy", 40}, {"Power", 1e15}}}}})},
                 {"EnemyFormation", Value::list({{{"HeroList", Value::list({{{"HeroAttr", attrs}}})}}})}};
    EXPECT_EQ(fightReqAckSign(battle), getMd5("3:40:1e+15:0.5:1:1.5:2:2.5:3:3.5:4:4.5:5:5.5:6:6.5:7:" + key));
    EXPECT_EQ(fightReqAckSign(Value::record()), getMd5(":" + key));
    EXPECT_EQ(fightReqAckSign({}), "");

    Value request{{"Result", 1},
                  {"RandomSeed", 123},
                  {"PlayerId", 42},
                  {"ResultInfo", Value::list({"", 3, Value::list({5, 6})})},
                  {"TeamList", Value::list()}};
    std::string before = request.json();
    EXPECT_EQ(fightResultReqSign(request, 7, "ticket"),
              getMd5("PlayerId:42;RandomSeed:123;Result:1;ResultInfo:3,5,6;SignLoginTicket:ticket;SignPlayerId:7;TeamList:;" + key));
    EXPECT_EQ(request.json(), before);
}

TEST(Filter, RefusesAndMasks) {
    EXPECT_TRUE(isValidText("诸葛_kongming"));
    for (auto* bad : {"it's", "a\"b", "a\\b", "卖外挂", "BitCh", "你他妈", "色情狂"}) EXPECT_FALSE(isValidText(bad)) << bad;
    EXPECT_EQ(repValidText("Hello 外挂, FUCK!"), "hello **, **!");
    for (auto* plain : {"Hello", "看看你的角色情况", "我们去死守虎牢关", "他妈妈也在玩", "商铺卖号角吗", "派长枪支援", "曹操你练了吗",
                        "支援交给我", "你去死守左边", "哪里刷钻石快", "军团红包夜里发", "xiaoshitou", "中了智障怎么清除", "单身狗日常刷本"})
        EXPECT_EQ(repValidText(plain), plain);
    EXPECT_EQ(filter_spec_chars("曹操_99"), "曹操_99");
    EXPECT_EQ(filter_spec_chars("曹 操，\xF0\x9F\x98\x80"
                                "a\xE9\xBE\xA6\xE4"),
              "曹操a");
}

[[gnu::noinline]] static void stumble() { throw std::runtime_error("stumbled"); }

TEST(Faults, TellWhatHappenedAndWhere) {
    static std::string text;
    onFaultText = [](const std::string& told) { text = told; };
    EXPECT_FALSE(trap("test", stumble));
    onFaultText = nullptr;
    std::string line(40, '-');
    EXPECT_TRUE(text.starts_with(line + "\nPLAT: win32\nCUR VERSION: \nLUA ERROR: stumbled\n")) << text;
    EXPECT_NE(text.find("TellWhatHappenedAndWhere"), text.npos) << text;  // among the calls that led there
    EXPECT_TRUE(text.ends_with("\n" + line + "\n"));
}

TEST(Faults, FillAFileOnlySoFar) {
    std::string file = testing::TempDir() + "faults/luaLog.txt", kept;
    std::filesystem::remove(file);
    keepFault(file, std::string(204800, 'a'));
    keepFault(file, "b");  // full to the brim, but not over it
    keepFault(file, "c");
    ASSERT_TRUE(readFile(file, kept));
    EXPECT_EQ(kept.substr(204799), "ab");
}

TEST(Colors, FollowTheGrade) {
    EXPECT_EQ(qoColor::getItemColor(0), FONT_COLOR_WHITE);
    EXPECT_EQ(qoColor::getItemColor(99), FONT_COLOR_PINK);
    EXPECT_EQ(qoColor::getHeroNameColor(20), FONT_COLOR_GOLD);
    EXPECT_EQ(qoColor::getHeroNameColor(51), FONT_COLOR_BLUE);  // a level that the table doesn't know
}
