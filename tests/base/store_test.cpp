/*
 * Checks the basic helpers: settings, files and assets, digests, text encodings, the clock and
 * random numbers. StoreTest gives each settings test a folder of its own and loads from it, so
 * that nothing set by one test reaches the next. setConfigValue shows at once, flush writes to the
 * file and loadConfig reads it back, so flush followed by loadConfig acts out a restart. The
 * environment, the clock and the current folder belong to the whole program, so tests that change
 * them undo it at the end.
 */
#include "base/Random.h"
#include "base/Store.h"
#include "base/clock.h"
#include "base/digest.h"
#include "base/files.h"
#include "base/log.h"
#include "base/utf8.h"
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <set>

using namespace qoGameCore;
namespace fs = std::filesystem;

struct StoreTest : testing::Test {
    StoreTest() {
        // mkdtemp writes the folder's real name over the X's, so this has to be an array and not a
        // pointer to a literal.
        char name[] = "/tmp/settings.XXXXXX";
        home = mkdtemp(name);
        setenv("GAME_HOME", home.c_str(), 1);
        loadConfig();
    }
    ~StoreTest() override {
        unsetenv("GAME_HOME");
        fs::remove_all(home);
    }
    std::string home;
};

TEST_F(StoreTest, OutliveTheGame) {
    // Tab, backslash and line breaks could be taken for the file's own marks, and \xC4\xE3 isn't
    // UTF-8; used as key and as value, all of it must come back unchanged.
    const std::string odd = "a\tb\\n\nend\n\xC4\xE3 你好";
    EXPECT_EQ(getConfigValue("userid"), "");
    // Too big for 32 bits, and a double: it must be written as a whole number, without a fraction
    // or exponent.
    setConfigValue("userid", 10001000234.0);
    setConfigValue(odd, odd);
    EXPECT_EQ(getConfigValue("userid"), "10001000234");
    flush();
    loadConfig();
    EXPECT_EQ(getConfigValue("userid"), "10001000234");
    EXPECT_EQ(getConfigValue(odd), odd);
}

TEST_F(StoreTest, AFileCutAnywhereGivesTheLastGoodOne) {
    setConfigValue("level", "1");
    flush();
    // The second flush leaves two generations: the new file with "2" and the one before it with
    // "1".
    setConfigValue("level", "2");
    flush();
    std::string file = home + "/settings.txt", whole;
    ASSERT_TRUE(readFile(file, whole));
    // Tries each length from nothing to one byte short. A damaged file must never give "2" or an
    // empty value, and loading must not harm the older copy, as the next round needs it.
    for (size_t left = 0; left < whole.size(); left++) {
        ASSERT_TRUE(writeFile(file, whole.substr(0, left)));
        loadConfig();
        EXPECT_EQ(getConfigValue("level"), "1") << left;
    }
    flush();  // mends the file, and what it came from is still there
    int errors = errorsLogged();
    loadConfig();
    EXPECT_EQ(getConfigValue("level"), "1");
    EXPECT_EQ(errorsLogged(), errors);
}

TEST_F(StoreTest, AFullDiskIsToldOnceAChange) {
    // A folder of that name can't be opened for writing, whoever runs the test.
    fs::create_directory(home + "/settings.txt.new");  // nothing can be written there
    int errors = errorsLogged();
    setConfigValue("level", "1");
    flush();
    // Nothing has changed since the first try, so no second error is logged; the value stays in
    // memory.
    flush();
    EXPECT_EQ(errorsLogged(), errors + 1);
    EXPECT_EQ(getConfigValue("level"), "1");
}

TEST(Files, AreReadAndWrittenWhole) {
    std::string content = "before";
    EXPECT_FALSE(readFile("/tmp", content));
    EXPECT_FALSE(readFile("", content));
    EXPECT_EQ(content, "before");
    EXPECT_FALSE(writeFile("/no/such/folder/file", "x"));
    EXPECT_TRUE(findAsset("xkbi/styles.xml").ends_with("res/xkbi/styles.xml"));
    // The sum is empty only if both are: a folder is not an asset, nor is a missing file.
    EXPECT_EQ(findAsset("xkbi") + findAsset("xkbi/none.xkbi"), "");
}

TEST(Files, OfTheInterfaceAreFoundInItsFolderAndBesideIt) {
    std::string folder = fs::temp_directory_path() / ("assets." + std::to_string(getpid()));
    for (auto* part : {"/ui/image", "/image"}) fs::create_directories(folder + part);
    setenv("GAME_RES", folder.c_str(), 1);
    ASSERT_TRUE(writeFile(folder + "/image/a.png", ""));
    // Without a file in ui/image the one beside that folder is taken; once both exist, the exact
    // path wins.
    EXPECT_EQ(findAsset("ui/image/a.png"), folder + "/image/a.png");
    ASSERT_TRUE(writeFile(folder + "/ui/image/a.png", ""));
    EXPECT_EQ(findAsset("ui/image/a.png"), folder + "/ui/image/a.png");
    EXPECT_EQ(findAsset("image/a.png"), folder + "/image/a.png");
    unsetenv("GAME_RES");
    fs::remove_all(folder);
}

TEST(Files, AreFoundFromAnyFolder) {
    fs::path before = fs::current_path(), other = fs::temp_directory_path() / ("other." + std::to_string(getpid()));
    fs::create_directories(other / "res");  // of another program
    for (auto& folder : {fs::path("/"), other}) {
        fs::current_path(folder);
        EXPECT_NE(findAsset("xkbi/styles.xml"), "") << folder;
    }
    // Once GAME_RES is set, the usual folder is no longer searched.
    setenv("GAME_RES", "/tmp", 1);
    EXPECT_EQ(findAsset("xkbi/styles.xml"), "");
    unsetenv("GAME_RES");
    fs::current_path(before);
    fs::remove_all(other);
}

TEST(Digest, SpeaksLikeEverybodyElse) {
    EXPECT_EQ(getMd5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(getMd5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    // One byte left over takes two = signs, two bytes take one, and three bytes, like the whole of
    // 你, take none.
    for (auto [bytes, text] : {std::pair("", ""), {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"你", "5L2g"}}) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
    }
    // Bad padding, anything after it, and foreign signs make the whole text invalid; no decoded
    // part is returned.
    for (auto bad : {"Zg", "Zg=", "Z===", "====", "Zg==Zg==", "Z g=", "你"}) EXPECT_EQ(fromBase64(bad), "") << bad;
}

TEST(Utf8, CountsSignsAndStandsBrokenOnes) {
    // One to four bytes long, up to the highest code point there is.
    for (char32_t sign : {U'a', U'é', U'你', U'\U0001F600', U'\U0010FFFF'}) {
        std::string text;
        addSign(text, sign);
        std::string_view rest = text;
        EXPECT_EQ(nextSign(rest), sign);
        EXPECT_TRUE(rest.empty());
    }
    EXPECT_EQ(signCount("主公a😀"), 4);
    EXPECT_EQ(firstSigns("主公a😀", 3), "主公a");
    EXPECT_EQ(firstSigns("主公", 9), "主公");
    // Each byte that can't be part of a valid sign counts as one: a cut sign, an overlong form, a
    // surrogate, a value above U+10FFFF. In the last pair, \xFF counts one and 公 one.
    for (auto [bad, count] : {std::pair("\xE4\xBD", 2), {"\xC0\x80", 2}, {"\xED\xA0\x80", 3}, {"\xF4\x90\x80\x80", 4}, {"\xFF公", 2}})
        EXPECT_EQ(signCount(bad), count);
}

TEST(Utf8, ReadsWhatIsntUtf8AsGbk) {
    EXPECT_EQ(a2u("\xD6\xF7\xB9\xAB"), "主公");
    // Valid UTF-8 is left alone, even if it holds the replacement sign itself.
    EXPECT_EQ(a2u("主公\uFFFD"), "主公\uFFFD");
    // As GBK, \xD6\xF7 is 主; \xFF starts nothing and the last \xB9 lacks its second byte, so both
    // are replaced.
    EXPECT_EQ(a2u("\xFF\xD6\xF7\xB9"), "\uFFFD主\uFFFD");
}

TEST(Clock, StandsWhenHeld) {
    int64_t before = millisecondNow();
    holdClock(1'700'000'000'000);
    moveClock(2500);
    EXPECT_EQ(millisecondNow(), 1'700'000'002'500);
    // Whole seconds, rounded down from 1,700,000,002.5.
    EXPECT_EQ(deviceTime(), 1'700'000'002);
    releaseClock();
    EXPECT_LT(millisecondNow() - before, 60'000);
    EXPECT_GE(millisecondNow(), before);
}

TEST(Random, DrawsAlikeOnEveryMachine) {
    Random chance(1), other(7);
    std::vector<int> draws;
    for (int i = 0; i < 8; i++) {
        draws.push_back(chance.RandomRange());
        // Draws from a second generator in between, to show that the two share no state.
        other.RandomRange();
    }
    EXPECT_EQ(draws, (std::vector{65, 19, 90, 35, 61, 48, 45, 33}));
    int counts[100] = {};
    for (int seed = 0; seed < 100'000; seed++) {  // first draws of neighbouring seeds too
        chance.RandomSeed(seed);
        // The draw is used as an index, so it has to lie in 0 to 99. 100,000 seeds over 100 values
        // give about 1000 each.
        counts[chance.RandomRange()]++;
    }
    for (int count : counts) EXPECT_NEAR(count, 1000, 200);
    std::set<int> seen;
    for (int i = 0; i < 1000; i++) seen.insert(randomInt(-1, 2));
    // Both ends of the range can be drawn.
    EXPECT_EQ(seen, (std::set<int>{-1, 0, 1, 2}));
    EXPECT_EQ(randomInt(3, 3), 3);
}
