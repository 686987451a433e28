// The ways in which a save could be lost.
#include "base/files.h"
#include "server/heroes/heroes.h"
#include "server/host/Ledger.h"
#include "server/host/SaveKeeper.h"
#include "server/host/SaveTrouble.h"
#include "server/host/accounts.h"
#include "server/people/others.h"
#include "server/social/mail.h"
#include "support/server.h"
#include <csignal>
#include <fmt/core.h>
#include <optional>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;
using Type = ECommonAwardType;

// Each test gets a folder of its own with one database in it and restarts the server on that file
// as often as it needs. What ought to be saved is asked from the world after a restart, since only
// the files outlive stop().
struct Save : testing::Test {
    // Serves as a restart too, for the running world ends before the same file is opened again. If
    // the World throws, the optional stays empty and player null.
    void start() {
        stop();
        player = world.emplace(file).enter(1001, 3);
    }
    void stop() {
        player = nullptr;
        world.reset();
    }
    // Returns the code in the first frame he hears; 0 means that the horn was sold, which the
    // loops below use as their condition.
    int buyHorn() { return Value::parse(player->hear(MSG_ID::WS_Common_BuyHorn_Req, {{"Count", 1}}).at(0))["Msg"]["RetCode"].num(); }
    int bought() const { return player->count({Type::Horn}) - FirstHorns; }
    // Returns why a start was refused. An empty answer means that the world now runs; exceptions
    // other than SaveTrouble go on to the test.
    std::string trouble() {
        try {
            start();
        } catch (const SaveTrouble& trouble) {
            return trouble.what();
        }
        return "";
    }
    static std::string contentOf(const std::string& path) {
        std::string content;
        EXPECT_TRUE(readFile(path, content)) << path;
        return content;
    }
    void startWithCopy() {  // as it is now
        stop();
        // Old copies go while nothing runs, so the one awaited below has to come from the present
        // state. Removing a copy that isn't there does no harm.
        for (int age = 0; age < SaveKeeper::Copies; age++) fs::remove(SaveKeeper::copyOf(file, age));
        start();
        ASSERT_TRUE(until([this] { return fs::exists(SaveKeeper::copyOf(file, 0)); }));
    }
    // Waits at most 500 times 20 ms, ten seconds. After a success in the loop done() is called
    // once more for the result, so a condition that changes something must bear that.
    static bool until(const Function<bool()>& done) {
        for (int i = 0; i < 500 && !done(); i++) usleep(20'000);
        return done();
    }
    // Zeroes the text but keeps the length, so that all other bytes stay where they were. The text
    // must not be empty, or the search would find the same place for ever.
    static std::string spoilt(std::string whole, std::string_view text) {  // wherever it stands
        for (size_t at = 0; (at = whole.find(text, at)) != whole.npos;) whole.replace(at, text.size(), text.size(), '\0');
        return whole;
    }
    std::map<std::string, std::string> files() const {
        std::map<std::string, std::string> all;
        for (auto& entry : fs::directory_iterator(home)) all[entry.path()] = contentOf(entry.path());
        return all;
    }
    // Masks out the owner's bits: 0600 leaves nothing, while 0640 leaves 0040 for the group and
    // fails.
    static bool isPrivate(const fs::path& path) { return (fs::status(path).permissions() & ~fs::perms::owner_all) == fs::perms::none; }

    static constexpr int FirstHorns = 3;
    // Members are made in the order of their declaration, and file is built from home.
    std::string home = Served::folder(), file = home + "world.db";
    // Declared before player, so at the end of a test it is destroyed after him.
    std::optional<World> world;
    Ref<Player> player;
};

TEST_F(Save, KeepsPlayersAndBlocksForItsUserAlone) {
    start();
    int id = player->id();
    buyHorn();
    transact([] {
        sharedOn(3, "Legions").set("1", "蜀汉");
        // The byte 0xFF can't stand in UTF-8. It is expected back as U+FFFD, while the control
        // character and the quote come back unchanged.
        sharedByAll("Odd").set("\xFF", "\xFF\x01\"");
    });
    // The copy has to exist before the rights are looked at, or its own would go unchecked.
    ASSERT_TRUE(until([this] { return fs::exists(SaveKeeper::copyOf(file, 0)); }));
    for (auto& [path, content] : files()) EXPECT_TRUE(isPrivate(path)) << path;
    start();
    EXPECT_FALSE(world->setback());
    EXPECT_EQ(player->id(), id);
    EXPECT_EQ(bought(), 1);
    EXPECT_NE(world->enter(1001, 4)->id(), id);
    EXPECT_EQ(sharedOn(3, "Legions")["1"].text(), "蜀汉");
    EXPECT_EQ(sharedOn(4, "Legions").size(), 0);
    EXPECT_EQ(sharedByAll("Odd")["\uFFFD"].text(), "\uFFFD\x01\"");
}

// The entry told while he was there is compared word for word with the one told after each
// restart. The ledger may not hold his record afterwards, so the ranking has to manage without
// opening it.
TEST_F(Save, ThoseWhoseRecordsAreClosedAreRankedAlike) {
    start();
    auto other = world->enter(1002, 3);
    int id = other->id();
    other->hear(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10001}, {"RoleName", "刘玄德"}});
    transact([&] { playerOf(id)->data["BaseInfo"].set("Level", 109); });
    other->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
    other = nullptr;
    auto first = [this] {
        auto frames = player->hear(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Level}});
        return Value::parse(frames.at(0))["Msg"]["RetData"]["RankList"][0].json();
    };
    std::string known = first();
    EXPECT_NE(known.find("刘玄德"), known.npos);
    start();
    EXPECT_EQ(first(), known);
    EXPECT_FALSE(world->ledger().holds({Ledger::Players, id}));

    stop();
    {
        // The braces close this second connection before the world opens the file.
        Database earlier(file);  // as earlier versions have left it
        earlier.run("DROP TABLE traits");
        earlier.run("PRAGMA user_version = 1");
    }
    start();
    EXPECT_EQ(first(), known);
    EXPECT_FALSE(world->ledger().holds({Ledger::Players, id}));
}

// A child runs the server and writes one byte after each horn sold; the parent kills it once
// enough bytes have come. If 9 are heard, at least 9 more horns must be in the save. There may be
// more, as the last can be saved but not yet told.
TEST_F(Save, KillsRightAfterAnswersLoseNothing) {
    start();
    player->gain({Type::Diamond, 0, 100'000'000});
    int price = player->count({Type::Diamond});
    buyHorn();
    price -= player->count({Type::Diamond});
    for (int answers : {1, 7, 30}) {
        int had = bought(), diamonds = player->count({Type::Diamond}), line[2];
        // The world is closed before the fork, since an open SQLite connection must not be carried
        // into a child.
        stop();
        ASSERT_EQ(pipe(line), 0);
        pid_t server = fork();
        if (!server) {
            if (trouble().empty())
                while (!buyHorn() && write(line[1], "!", 1) == 1) {}
            _exit(1);
        }
        // If the parent kept the writing end too, read would wait for ever after the child's
        // death.
        close(line[1]);
        int heard = 0;
        for (char answer; read(line[0], &answer, 1) == 1;)
            if (++heard == answers) kill(server, SIGKILL);
        close(line[0]);
        waitpid(server, nullptr, 0);

        start();
        EXPECT_GE(heard, answers);
        EXPECT_GE(bought() - had, heard);
        EXPECT_EQ(diamonds - player->count({Type::Diamond}), (bought() - had) * price);  // and none is half done
    }
}

TEST_F(Save, ASecondProcessTouchesNothing) {
    startWithCopy();
    buyHorn();
    auto before = files();
    // The macro runs the block in a child process while this one keeps the file open. The message
    // goes to stderr because the pattern is matched against that.
    EXPECT_EXIT(
        {
            try {
                World second(file);
            } catch (const SaveTrouble& trouble) {
                std::fputs(trouble.what(), stderr);
                _exit(1);
            }
            _exit(0);
        },
        testing::ExitedWithCode(1), "world.db is in use");
    for (auto& [path, content] : files()) EXPECT_TRUE(content == before[path]) << path;
    EXPECT_EQ(buyHorn(), 0);
}

TEST_F(Save, ChangesWaitWhileTheLogIsFolded) {
    start();
    Database folder(file);
    folder.run("BEGIN IMMEDIATE");  // as folding does, which takes long after a rush
    // Gives SQLite's write lock back after 200 ms; the change below has to wait for it instead of
    // throwing. Declared after folder, the thread is joined before that connection closes.
    std::jthread end([&folder] {
        usleep(200'000);
        folder.run("COMMIT");
    });
    EXPECT_NO_THROW(transact([] { sharedOn(3, "NotReadYet").set("1", "蜀汉"); }));
    start();
    EXPECT_EQ(sharedOn(3, "NotReadYet")["1"].text(), "蜀汉");
}

TEST_F(Save, OnAFullDiskChangesAreRefusedUntilTheLogIsFolded) {
    start();
    buyHorn();
    rlimit room{};
    getrlimit(RLIMIT_FSIZE, &room);
    // Files may grow to 5000 bytes beyond the present log. Only the soft limit changes, as an
    // ordinary process can't raise a lowered hard one again.
    rlimit none{fs::file_size(file + "-wal") + 5000, room.rlim_max};  // a little of the next change still fits
    // By default this signal ends the process; ignored, it lets the write fail with an error
    // instead.
    auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &none);
    int refusals = 0;
    for (int i = 0; i < 10; i++) refusals += buyHorn() == EErrorCode::NotSaved;
    EXPECT_GE(refusals, 9);
    // One horn from before and each of the ten tries that wasn't refused: with 9 refusals, 1 + 10
    // - 9 = 2.
    EXPECT_EQ(bought(), 11 - refusals);
    bool hasRoom = false;  // in the log, from its beginning, once that has been folded
    // The flag keeps the last call by until() from buying another horn, which would upset the
    // count at the end.
    EXPECT_TRUE(until([&] { return hasRoom = hasRoom || buyHorn() == 0; }));
    // Limit and handler hold for the whole process, so later tests need both put back.
    setrlimit(RLIMIT_FSIZE, &room);
    std::signal(SIGXFSZ, handler);

    EXPECT_EQ(buyHorn(), 0);
    start();
    EXPECT_EQ(bought(), 13 - refusals);
}

TEST_F(Save, ADamagedFileIsKeptAndTheCopyTaken) {
    start();
    buyHorn();
    // Each harm gets the whole file and returns what is left of it. The last one keeps the
    // database's own structure and spoils only the text within records.
    Function<std::string(std::string)> harms[] = {
        [](std::string whole) { return whole.substr(0, whole.size() - 5000); },  // more than a page, whose end may be empty
        [](std::string whole) { return whole.substr(0, whole.size() / 2); },
        [](std::string) { return ""; },
        [](std::string whole) { return whole.replace(0, 8, "nonsense"); },
        [](std::string whole) { return whole.replace(4096, whole.size() / 2, whole.size() / 2, '\0'); },
        [](std::string whole) { return spoilt(whole, "\"Wealth\""); },
    };
    std::vector<std::string> damaged;
    for (auto& harm : harms) {
        SCOPED_TRACE(damaged.size());
        startWithCopy();
        int copied = bought();
        // This horn isn't in the copy. Depending on the harm it is lost or can still be read from
        // the damaged file, so both counts pass below.
        buyHorn();
        stop();
        damaged.push_back(harm(contentOf(file)));
        writeFile(file, damaged.back());
        start();
        EXPECT_TRUE(world->setback());
        EXPECT_TRUE(bought() == copied || bought() == copied + 1) << bought() << " of " << copied;
        EXPECT_EQ(buyHorn(), 0);
    }
    // Damaged files are numbered from 1 in the order of the harms, and a later one may not replace
    // an earlier.
    for (int n = 1; auto& kept : damaged) EXPECT_TRUE(contentOf(file + ".damaged-" + std::to_string(n++)) == kept);
}

TEST_F(Save, OfADamagedWorldAllIsKeptThatCanBeRead) {
    start();
    auto rename = [](Player& player, const char* name) {
        player.hear(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10001}, {"RoleName", name}});
    };
    rename(*player, "刘玄德");
    int other = world->enter(1002, 3)->id();
    // The copy knows both players without further horns; all that follows is in the main file
    // alone. So each value below tells which of the two it was taken from.
    startWithCopy();
    buyHorn();
    transact([&] {
        playerOf(other)->gain({Type::Horn, 0, 5});
        sharedOn(3, "Chat").set("World", "今日");
        sharedOn(3, "Fund").set("Buyers", 7);
    });
    int late = world->enter(1003, 3)->id();  // only the damaged file has him
    rename(*world->player(late), "赵子龙");
    stop();
    std::string whole = contentOf(file);
    // With the quote and the next field the text is found in a player's own record, but not where
    // the bare name is a key, as in RoleNames.
    for (auto* text : {"刘玄德\",\"Sex", "赵子龙\",\"Sex", "今日"}) whole = spoilt(whole, text);
    writeFile(file, whole);

    start();
    EXPECT_TRUE(world->setback());
    EXPECT_EQ(bought(), 0);  // as in the copy
    EXPECT_EQ(player->data["BaseInfo"]["RoleName"].text(), "刘玄德");
    EXPECT_EQ(playerOf(other)->count({Type::Horn}), FirstHorns + 5);
    EXPECT_EQ(sharedOn(3, "Fund")["Buyers"].num(), 7);
    EXPECT_EQ(sharedOn(3, "RoleNames")["赵子龙"].num(), late);  // and so he isn't gone, but begins anew
    EXPECT_EQ(world->enter(1003, 3)->id(), late);
    EXPECT_EQ(playerOf(late)->count({Type::Horn}), FirstHorns);
    EXPECT_EQ(summaryOf(late)["Level"].num(), 1);
    // What was rescued has to be a good save itself, so that a further start finds nothing to
    // mend.
    start();
    EXPECT_FALSE(world->setback());
    EXPECT_EQ(playerOf(late)->count({Type::Horn}), FirstHorns);
}

TEST_F(Save, CopiesAreMadeWhileItRunsAndTwoAreKept) {
    SaveKeeper::secondsBetweenCopies = 0.1;
    startWithCopy();
    EXPECT_TRUE(until([&] {
        buyHorn();
        return fs::exists(SaveKeeper::copyOf(file, 1));
    }));
    // With an hour between copies none falls due while the two are being tested.
    SaveKeeper::secondsBetweenCopies = 3600;
    int id = player->id(), last = bought();
    stop();
    // In the first round only the file is spoilt and copy 0 has to serve; in the second copy 0 is
    // spoilt too and copy 1 serves. An older copy can't hold more horns.
    for (std::vector<std::string> spoilt{file}; auto& copy : {SaveKeeper::copyOf(file, 0), SaveKeeper::copyOf(file, 1)}) {
        for (auto& path : spoilt) writeFile(path, "no database any more");
        start();
        EXPECT_TRUE(world->setback());
        EXPECT_EQ(player->id(), id);
        EXPECT_LE(bought(), last);
        last = bought();
        stop();
        spoilt.push_back(copy);
    }
}

TEST_F(Save, AnOlderFileMayBePutBackBesideALaterLog) {
    start();
    player->gain({Type::Diamond, 0, 100'000'000});
    buyHorn();
    stop();
    std::string older = contentOf(file);
    start();
    for (int i = 0; i < 20; i++) buyHorn();
    transact([] { sharedOn(3, "Chat").set("World", std::string(50'000, '+')); });
    stop();
    pid_t server = fork();
    if (!server) {
        start();
        buyHorn();
        // Killed, the server can't close its database, which would fold the log into the file and
        // remove it.
        kill(getpid(), SIGKILL);
    }
    waitpid(server, nullptr, 0);
    ASSERT_TRUE(fs::exists(file + "-wal"));
    // Without copies only the older file and the log are left to start from.
    for (int age = 0; age < SaveKeeper::Copies; age++) fs::remove(SaveKeeper::copyOf(file, age));
    writeFile(file, older);
    start();
    // The 22 are the 1 in the older file, the 20 after it and the one of the child.
    EXPECT_TRUE(bought() == 1 || bought() == 22) << bought();  // as in that file; or the log alone holds all that is newer
    EXPECT_EQ(buyHorn(), 0);
}

TEST_F(Save, WithoutAGoodCopyItStops) {
    start();
    stop();
    for (auto& path : {file, file + ".copy"}) writeFile(path, "neither is a database any more");
    auto before = files();
    EXPECT_NE(trouble().find(file), std::string::npos);
    EXPECT_TRUE(files() == before);

    fs::remove(file);  // one that can't even be read is not taken for none
    fs::create_directory(file);
    EXPECT_NE(trouble().find(file), std::string::npos);
    EXPECT_TRUE(fs::is_directory(file));
}

TEST_F(Save, TheOldFileIsTakenOverOnce) {
    std::string old = home + "world.json";
    Value role;
    {
        World earlier;
        role = earlier.enter(1001, 3)->data;
    }
    // More than a new player has, so that 40 bought horns prove where the record came from.
    role["Wealth"].set("Horn", FirstHorns + 40);
    std::string id = role["BaseInfo"]["PlayerId"].text();
    std::string text =
        Value{{"Players", {{id, role}}},
              {"Roles", {{"3:1001", role["BaseInfo"]["PlayerId"]}}},
              {"Accounts", {{"1001", {{"Id", 1001}, {"Name", "liubei"}, {"Token", "0123abcd"}}}}},
              {"Fund", {{"Buyers", 7}}},
              {"CrossServer", {{"Season", 2}}},
              {"ArenaFights", {{"duel-1", {{"Result", 3}}}}}}
            .json();
    // Cut short, the text can't be parsed. No database may be left behind, or the next start would
    // find that and pass over the old file.
    writeFile(old, text.substr(0, text.size() - 100));
    EXPECT_NE(trouble().find(old), std::string::npos);
    EXPECT_FALSE(fs::exists(file));

    writeFile(old, text);
    fs::permissions(old, fs::perms::others_read, fs::perm_options::add);
    start();
    EXPECT_EQ(bought(), 40);
    EXPECT_NE(ticketFor(1001, "0123abcd"), "");
    EXPECT_EQ(sharedOn(3, "Fund")["Buyers"].num(), 7);
    EXPECT_EQ(sharedByAll("CrossServer")["Season"].num(), 2);
    EXPECT_EQ(sharedByAll("ArenaFights/duel-1")["Result"].num(), 3);
    buyHorn();
    start();
    // 40 would mean that the old file had been taken over a second time.
    EXPECT_EQ(bought(), 41);
    EXPECT_EQ(contentOf(old), text);
    EXPECT_TRUE(isPrivate(old));
}

// Earlier worlds have the numbers of 张星彩 and 廖化 the wrong way round, and everybody keeps the hero whom he has.
struct Renumbered : Save {
    // Coins equals the hero's number, so that an amount of 2016 has to stay while the hero 2016
    // becomes 2017.
    static constexpr int Earlier = 2016, True = 2017, Coins = Earlier;
    static std::string commentsOn(int hero) { return "HeroComments/" + std::to_string(hero); }
    static std::string withHero(int number, std::string text) {
        std::string coins = fmt::format("\"Gold\":{}", Coins), earlier = std::to_string(Earlier);
        // Where the digits of the gold begin: the pattern has 11 characters and the number 4, so 7
        // after its start. Both hero numbers have 4 digits, so replacing one doesn't shift this
        // place.
        size_t amount = text.find(coins) + coins.size() - earlier.size();
        for (size_t at = 0; (at = text.find(earlier, at)) != text.npos; at += earlier.size())
            if (at != amount) text.replace(at, earlier.size(), std::to_string(number));
        return text;
    }

    void live() {  // and have that hero wherever heroes are named
        startWithCopy();
        player->gain({{Type::Hero, Earlier, 1}, {Type::HeroFrag, Earlier, 30}});
        Value hero = player->hero(Earlier), master = player->data["HeroList"][0];
        spendOn(*player, hero, Growth::Inborn, {{Type::HeroFrag, Earlier, 5}});
        hero["PartnerInfo"].set("MasterTid", infoOf(master)["TemplateId"]);
        master["PartnerInfo"].set("PartnerList", Value::list({Earlier, 0, 0}));
        player->own("Formation").set("Layout", Value::list({0, Earlier, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
        player->data["BaseInfo"].set("HeadId", Earlier);
        player->data["Wealth"].set("Gold", Coins);
        sendMail(*player, "军师来书", "", {{Type::HeroFrag, Earlier, 3}});
        player->hear(MSG_ID::WS_HeroComment_PullComment_Req, {{"HeroTemplateId", Earlier}});
        transact([] { shared("Chat").set("World", "今日"); });
        said = sharedByAll(commentsOn(Earlier))["Lines"];
        // Goes through text to become a copy of its own, for comparison after the restart.
        lived = Value::parse(player->data.json());
        stop();
    }
    void goesOn(int number) {
        start();
        EXPECT_EQ(player->data.json(), withHero(number, lived.json()));
        EXPECT_EQ(sharedByAll(commentsOn(number))["Lines"].json(), said.json());
        // The sum gives the other of the two numbers: 2016 + 2017 - 2017 = 2016. No comments may
        // be left under it.
        EXPECT_FALSE(sharedByAll(commentsOn(Earlier + True - number)).size());
        EXPECT_EQ(summaryOf(player->id())["HeadId"].num(), number);
    }
    static void mark(const std::string& save, int format) { Database(save).run("PRAGMA user_version = " + std::to_string(format)); }
    // Marks the copy as an earlier one and leaves the file's own mark alone, so a start may have
    // to join two sources that number the heroes differently.
    void damage() {
        mark(SaveKeeper::copyOf(file, 0), 2);
        writeFile(file, spoilt(contentOf(file), "今日"));
    }
    void writeOldFile() {
        Value id = lived["BaseInfo"]["PlayerId"];
        Value world = {{"Players", {{id.text(), lived}}}, {"Roles", {{"3:1001", id}}}, {"HeroComments", {{std::to_string(Earlier), said}}}};
        for (auto& [path, content] : files()) fs::remove(path);
        writeFile(home + "world.json", world.json());
    }
    Value lived, said;
};

TEST_F(Renumbered, HeroesOfAnEarlierSaveStay) {
    live();
    mark(file, 2);
    goesOn(True);
    // Swapping a second time would bring the earlier number back.
    goesOn(True);  // once and for all
}

TEST_F(Renumbered, HeroesOfADamagedSaveStay) {
    live();
    mark(file, 2);
    damage();
    goesOn(True);
    EXPECT_TRUE(world->setback());
}

TEST_F(Renumbered, HeroesOfADamagedSaveStayBesideAnEarlierCopy) {
    live();
    // The file has the present format here, so its heroes keep their number although the copy
    // beside it is older.
    damage();
    goesOn(Earlier);
    EXPECT_TRUE(world->setback());
}

TEST_F(Renumbered, HeroesOfTheOldFileStay) {
    live();
    writeOldFile();
    goesOn(True);
}
