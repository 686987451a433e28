// What the stand-in costs, with its file on the disk:
//
// - a request that touches one player may take 1.5 times as long among a thousand seasoned players as alone
// - one about everybody may take 20 ms among a thousand and 50 ms among ten thousand, and the first one after a start a second
// - while the save is flushed and copied, no answer may take longer than a frame
// - 200 clients at once must all be answered, and then the look at each, every other second, may take 0.3 ms
//
// It ends with 1 when any is missed. `bench_world one` measures the first alone; the others are all, copy and rush.
#include "base/Http.h"
#include "rules/common/enums.h"
#include "rules/common/settings.h"
#include "rules/protocol/forms.h"
#include "server/host/Guest.h"
#include "server/host/SaveKeeper.h"
#include "server/host/Server.h"
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fmt/core.h>
#include <list>
#include <unistd.h>

using namespace server;
namespace fs = std::filesystem;

// Seconds on a clock that is never set back; only the difference of two calls means anything.
static double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Sorts a copy, so the caller's list keeps its order. It must not be empty; of an even number it
// takes the upper of the two in the middle, the eleventh of 20.
static double median(std::vector<double> all) {
    std::ranges::sort(all);
    return all[all.size() / 2];
}

// ---- One among many

static constexpr int Crowd = 1000;

// Fills a file with players who all carry the first one's data: he gets his diamonds, his data is
// kept as text, and everyone after him has his fields set from it. With 1 only the first is made,
// which is what crowd() starts from.
static void people(const std::string& file, int players) {
    World world(file);
    auto first = world.enter(guest().account, 1);
    first->gain({ECommonAwardType::Diamond, 0, 100'000'000});
    std::string seasoned = first->data.json();
    for (int account = 2; account <= players; account++) {
        auto other = world.enter(account, 1);
        // Read before the fields are copied: BaseInfo comes along with them and would leave
        // everyone with the first player's PlayerId.
        int id = other->id();
        for (auto [name, value] : Value::parse(seasoned).fields()) other->data.set(name, value);
        other->data["BaseInfo"].set("PlayerId", id);
        other->hear(MSG_ID::WS_Arena_GetData_Req, Value::record());
    }
}

static const struct {
    const char* what;
    MSG_ID request;
} kinds[] = {{"a purchase", MSG_ID::WS_Common_BuyHorn_Req},
             {"a heartbeat", MSG_ID::WS_Common_HeartBeat_Req},
             {"the bonus by the world's level", MSG_ID::WS_Common_FightExpAddition_Req}};

// Adds 300 times of each kind to lists that grow from call to call: five turns make 1500.
// times[kind] belongs to kinds[kind].
static void measure(const std::string& file, std::vector<double> (&times)[std::size(kinds)]) {
    World world(file);
    for (int id : playersHere()) playerOf(id);  // all are in memory, as after a long day
    auto player = world.enter(guest().account, 1);
    player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    for (int i = 0; i < 300; i++)
        for (size_t kind = 0; kind < std::size(kinds); kind++) {
            double start = now();
            auto frames = player->hear(kinds[kind].request, {{"Count", 1}});
            times[kind].push_back(now() - start);
            // A refusal may come sooner than a real answer and would spoil the median, so it ends
            // the benchmark. So does an empty answer, through at().
            if (Value::parse(frames.at(0))["Msg"]["RetCode"]) throw std::runtime_error("refused: " + frames[0]);
        }
}

static bool oneAmongMany(const fs::path& home) {
    std::string lonely = home / "alone.db", crowded = home / "crowd.db";
    people(lonely, 1);
    people(crowded, Crowd);
    fmt::print("{} players take {:.1f} MB\n", Crowd, double(fs::file_size(crowded)) / 1e6);
    std::vector<double> alone[std::size(kinds)], among[std::size(kinds)];
    for (int turn = 0; turn < 5; turn++) {  // in turns, so that a busy machine slows both alike
        measure(lonely, alone);
        measure(crowded, among);
    }
    bool met = true;
    for (size_t kind = 0; kind < std::size(kinds); kind++) {
        double one = median(alone[kind]), many = median(among[kind]);
        fmt::print("{}: {:.0f} us alone, {:.0f} us among them, {:.2f} times\n", kinds[kind].what, one * 1e6, many * 1e6, many / one);
        // 40 us alone allow 60 among the crowd. The other kinds are still compared and printed
        // after a miss.
        met = met && many <= 1.5 * one;
    }
    return met;
}

// ---- About everybody

static const struct {
    const char* what;
    MSG_ID request;
    Value fields;
} general[] = {
    {"the ranking by strength", MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::FV}}},
    {"by souls", MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::HeroSoul}}},
    {"of heroes", MSG_ID::WS_Rank_Hero_Req, Value::record()},
    {"of villages", MSG_ID::WS_Maze_GetRankList_Req, Value::record()},
    {"of the king's road", MSG_ID::WS_KingRoad_GetRankList_Req, Value::record()},
    {"a search by name", MSG_ID::WS_Friends_Search_Req, {{"RoleName", "99"}}},
    {"recommended friends", MSG_ID::WS_Friends_Recommend_Req, Value::record()}};

// As an earlier version has left them.
static void crowd(const std::string& file, int players) {
    // Must leave exactly one row, because the SELECT below pairs every player in the table with
    // every number.
    people(file, 1);
    Database db(file);
    db.run("BEGIN");
    // n counts from 1 to players - 1, so a thousand are the first one and 999 copies, 路人1 to
    // 路人999. The id also stands in the data and has to change in both places. players must be at
    // least 2, since n gives its 1 before the limit is looked at.
    db.run("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?1) "
           "INSERT INTO players SELECT id + i, account + i, server, json_set(data, '$.BaseInfo.PlayerId', id + i, '$.BaseInfo.RoleName', "
           "'路人' || i) FROM players, n",
           {players - 1});
    // The next World to open the file finds no traits; aboutEverybody() times that start.
    db.run("DELETE FROM traits");
    db.run("COMMIT");
}

// Seconds from the request until its first frame has been parsed. A refusal throws, as in
// measure().
static double took(Player& player, MSG_ID request, const Value& fields) {
    double start = now();
    auto frames = player.hear(request, fields);
    if (Value::parse(frames.at(0))["Msg"]["RetCode"]) throw std::runtime_error("refused: " + frames[0]);
    return now() - start;
}

static bool aboutEverybody(const fs::path& home, int players, double allowed) {
    std::string file = home / fmt::format("{}.db", players);
    crowd(file, players);
    // This span holds both the opening and the closing of a world; the second one ends with its
    // world still open, as the requests need it.
    double start = now();
    { World first(file); }
    fmt::print("{} players: {:.1f} s for the first start with an earlier version's world", players, now() - start);
    start = now();
    World world(file);
    fmt::print(", {:.1f} s for a later one\n", now() - start);
    auto player = world.enter(guest().account, 1);
    player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record());
    bool met = true;
    for (auto& [what, request, fields] : general) {
        // Held apart because it has a limit of its own, 1 s; the median of the next 20 must keep
        // to allowed, which is in seconds too.
        double first = took(*player, request, fields);
        std::vector<double> later;
        for (int i = 0; i < 20; i++) later.push_back(took(*player, request, fields));
        fmt::print("  {}: {:.1f} ms, the first time {:.0f} ms\n", what, median(later) * 1e3, first * 1e3);
        met = met && median(later) <= allowed && first <= 1;
    }
    return met;
}

static bool aboutAll(const fs::path& home) {
    // Both are run before the verdict, so a miss with a thousand doesn't keep the ten thousand
    // from being measured.
    bool few = aboutEverybody(home, 1000, 0.020), many = aboutEverybody(home, 10000, 0.050);
    return few && many;
}

// ---- Meanwhile

static bool whileItIsCopied(const fs::path& home) {
    constexpr double frame = 1 / 30.0;
    std::string file = home / "copied.db", copy = SaveKeeper::copyOf(file, 0);
    crowd(file, 5000);
    { World renewed(file); }
    // The start before this has done the work on an older file, which would disturb the times. A
    // copy it may have left would end the loop below at once.
    fs::remove(copy);
    World world(file);
    auto player = world.enter(guest().account, 1);
    player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    double start = now();
    std::vector<double> times;
    // Buys again and again, 2 ms apart, until the copy is there or 300 s are over.
    while (!fs::exists(copy) && now() - start < 300) {
        times.push_back(took(*player, MSG_ID::WS_Common_BuyHorn_Req, {{"Count", 1}}));
        usleep(2000);
    }
    // Once sorted, the list gives all three figures: of 2000 times, number 1998 counted from 0
    // bounds 999 in 1000, and the last is the longest, which alone decides.
    std::ranges::sort(times);
    fmt::print("{} purchases while {:.1f} GB were copied in {:.0f} s: {:.1f} ms, 999 of 1000 within {:.1f}, at most {:.1f} ms\n",
               times.size(), double(fs::file_size(copy)) / 1e9, now() - start, median(times) * 1e3, times[times.size() * 999 / 1000] * 1e3,
               times.back() * 1e3);
    return times.back() <= frame;
}

// ---- Many at once

static constexpr int Clients = 200, Purchases = 10;

// Registers, gets a ticket, logs in and buys.
class Customer {
public:
    // Only starts the registration; the rest follows in callbacks: the answer brings the account,
    // askForTicket() the ticket, enter() the socket and hear() the purchases. host has no scheme,
    // because both http and ws are put before it.
    Customer(int number, int port) : host("://127.0.0.1:" + std::to_string(port)) {
        Value fields{{"account", fmt::format("customer{}", number)}, {"password", "taoyuan3"}, {"account_type", 1}};
        std::string form = signedForm(fields, settings()["keys"]["appSecret"].text(), Encoded);
        http.post("http" + host + "/user/register", form, [this](bool, std::string_view body) {
            askForTicket(Value::parse(body)["data"]);
        });
    }
    int bought = 0;
private:
    void askForTicket(const Value& account) {
        std::string url = "http" + host + "/index.php?Token=" + account["userid"].text() + ";" + account["token"].text();
        http.get(url, [this](bool, std::string_view body) { enter(Value::parse(body)["Msg"]); });
    }
    // Taken by value: it gets its ServerId here, and onOpen keeps a copy for when the line is
    // open. The handlers are set before connect(), so that nothing arrives without them.
    void enter(Value login) {
        login.set("ServerId", 1);
        line.onOpen = [this, login] {
            line.send(frame(MSG_ID::WS_Login_Game_Req, login));
            line.send(frame(MSG_ID::WS_Login_GameComplete_Req, {}));
        };
        line.onMessage = [this](std::string_view text) { hear(MSG_ID(Value::parse(text)["Header"]["MsgID"].whole())); };
        line.connect("ws" + host);
    }
    // The login's answer sends the first purchase and each purchase's answer the next, so one is
    // under way at a time. The tenth makes bought 10 and sends nothing more, so served() can ask
    // for exactly Purchases.
    void hear(MSG_ID answer) {
        if (answer == MSG_ID::WS_Common_BuyHorn_Ack) bought++;
        else if (answer != MSG_ID::WS_Login_Game_Ack) return;
        if (bought < Purchases) line.send(frame(MSG_ID::WS_Common_BuyHorn_Req, {{"Count", 1}}));
    }
    std::string host;
    Http http;
    Socket line;
};

// Processor time of the calling thread alone: neither sleep nor the work of other threads is in
// it.
static double processorTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// And what they cost while they only look on.
static bool manyAtOnce(const fs::path& home) {
    constexpr double betweenLooks = 2, rounds = 12;
    Server server(home / "rush.db");
    // A list, since the callbacks hold the address of their customer, and a vector may move its
    // elements as it grows.
    std::list<Customer> customers;
    double start = now();
    for (int number = 0; number < Clients; number++) customers.emplace_back(number, server.port());
    auto served = [&] { return std::ranges::count(customers, Purchases, &Customer::bought); };
    while (served() < Clients && now() - start < 60) pollNetwork(0.01);
    fmt::print("{} of {} clients at once registered, logged in and made {} purchases in {:.1f} s\n", served(), Clients, Purchases,
               now() - start);
    auto wait = [](double seconds) {
        for (double from = now(); now() - from < seconds;) pollNetwork(0.5);
    };
    wait(rounds * betweenLooks);  // until nothing changes any more
    double before = processorTime();
    wait(rounds * betweenLooks);
    // 12 rounds with 200 clients are 2400 looks, so 0.72 s would be just the 0.3 ms allowed.
    double look = (processorTime() - before) / rounds / Clients;
    fmt::print("a look at one who is there: {:.2f} ms\n", look * 1e3);
    return served() == Clients && look <= 0.3e-3;
}

// Runs the part named by the first argument, or all four in this order, in a directory named after
// the process, so that two runs don't share files. A name that isn't in the list runs nothing and
// ends with 0.
int main(int argc, char** argv) {
    static constexpr struct {
        std::string_view name;
        bool (*run)(const fs::path& home);
    } parts[] = {{"one", oneAmongMany}, {"all", aboutAll}, {"copy", whileItIsCopied}, {"rush", manyAtOnce}};
    fs::path home = fs::temp_directory_path() / ("bench." + std::to_string(getpid()));
    fs::create_directories(home);
    bool met = true;
    for (auto& part : parts)
        if (argc < 2 || part.name == argv[1]) met = part.run(home) && met;
    fs::remove_all(home);
    return !met;
}
