// What the stand-in's save costs, with its file on the disk. A request that touches one player may take 1.5 times as long among a
// thousand seasoned players as alone, and 200 clients at once must all be answered. It ends with 1 when either is missed.
#include "base/Http.h"
#include "rules/common/settings.h"
#include "rules/protocol/forms.h"
#include "server/host/Guest.h"
#include "server/host/Server.h"
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fmt/core.h>
#include <list>
#include <unistd.h>

using namespace server;
namespace fs = std::filesystem;

static double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

static double median(std::vector<double> all) {
    std::ranges::sort(all);
    return all[all.size() / 2];
}

// ---- One among many

static constexpr int Crowd = 1000;

static void people(const std::string& file, int players) {
    World world(file);
    auto first = world.enter(guest().account, 1);
    first->gain({ECommonAwardType::Diamond, 0, 100'000'000});
    std::string seasoned = first->data.json();
    for (int account = 2; account <= players; account++) {
        auto other = world.enter(account, 1);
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

static void measure(const std::string& file, std::vector<double> (&times)[std::size(kinds)]) {
    World world(file);
    glanceAtPlayers();  // all are in memory, as after a long day
    auto player = world.enter(guest().account, 1);
    player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    for (int i = 0; i < 300; i++)
        for (size_t kind = 0; kind < std::size(kinds); kind++) {
            double start = now();
            auto frames = player->hear(kinds[kind].request, {{"Count", 1}});
            times[kind].push_back(now() - start);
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
        met = met && many <= 1.5 * one;
    }
    return met;
}

// ---- Many at once

static constexpr int Clients = 200, Purchases = 10;

// Registers, gets a ticket, logs in and buys.
class Customer {
public:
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
    void enter(Value login) {
        login.set("ServerId", 1);
        line.onOpen = [this, login] { line.send(frame(MSG_ID::WS_Login_Game_Req, login)); };
        line.onMessage = [this](std::string_view text) { hear(MSG_ID(Value::parse(text)["Header"]["MsgID"].whole())); };
        line.connect("ws" + host);
    }
    void hear(MSG_ID answer) {
        if (answer == MSG_ID::WS_Common_BuyHorn_Ack) bought++;
        else if (answer != MSG_ID::WS_Login_Game_Ack) return;
        if (bought < Purchases) line.send(frame(MSG_ID::WS_Common_BuyHorn_Req, {{"Count", 1}}));
    }
    std::string host;
    Http http;
    Socket line;
};

static bool manyAtOnce(const fs::path& home) {
    Server server(home / "rush.db");
    std::list<Customer> customers;
    double start = now();
    for (int number = 0; number < Clients; number++) customers.emplace_back(number, server.port());
    auto served = [&] { return std::ranges::count(customers, Purchases, &Customer::bought); };
    while (served() < Clients && now() - start < 60) pollNetwork(0.01);
    fmt::print("{} of {} clients at once registered, logged in and made {} purchases in {:.1f} s\n", served(), Clients, Purchases,
               now() - start);
    return served() == Clients;
}

int main() {
    fs::path home = fs::temp_directory_path() / ("bench." + std::to_string(getpid()));
    fs::create_directories(home);
    bool cheap = oneAmongMany(home), answered = manyAtOnce(home);
    fs::remove_all(home);
    return !(cheap && answered);
}
