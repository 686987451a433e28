// Frames from the game server: read, logged, handed to their answer. The yardstick is what a busy server sends, 10,000 a second.
#include "client/online/qoWsMsgHandler.h"
#include "client/player/qoSelf.h"
#include "engine/Stage.h"
#include <benchmark/benchmark.h>

// Feeds one and the same frame to a qoWsMsgHandler over and over and reports frames and bytes a
// second. heartBeat() and chatLine() build the text before dispatch() starts its loop, so only
// receive() is timed. Deaf is the line the handler gets: what is written to it vanishes, so no
// network is needed.
struct Deaf : Line {
    void write(const std::string&) override {}
};

static void dispatch(benchmark::State& state, const std::string& frame) {
    Stage stage;
    qoWsMsgHandler handler(std::make_unique<Deaf>());
    // Both globals start fresh for every run, and g_Self is dropped before the handler and the
    // stage go.
    g_GameData = Value::record();
    g_Self = std::make_unique<qoSelf>();
    for (auto _ : state) handler.receive(frame);
    state.SetItemsProcessed(state.iterations());
    state.SetBytesProcessed(state.iterations() * int64_t(frame.size()));
    g_Self = nullptr;
}

static void heartBeat(benchmark::State& state) {
    Value wealth = Value::record();
    for (auto* money : {"Diamond", "Gold", "Food", "Tili", "BarMoney", "BarCard", "VoteTicket", "WishTicket", "Horn", "DollsMoney",
                        "Buckle", "Arena", "Soul", "PurpleDiamond", "Legion", "EquipSoul", "Bgz", "MazeMoney"})
        wealth.set(money, 123456);
    Value data{{"Wealth", wealth}, {"GameEnvInfo", {{"ServTime", 1700000000}, {"TimeZone", 8}}}, {"CDInfo", {{"ChatWorldCD", 0}}}};
    dispatch(state, Value{{"Header", {{"MsgID", MSG_ID::WS_Common_HeartBeat_Ack}}}, {"Msg", {{"RetData", data}}}}.json());
}
BENCHMARK(heartBeat);

static void chatLine(benchmark::State& state) {
    dispatch(state, R"({"Header":{"MsgID":)" + std::to_string(int(MSG_ID::WS_Scroll_Ntf)) +
                        R"(},"Msg":{"RetData":{"Text":"恭喜主公在酒馆中获得了神将吕布,真是鸿运当头!"}}})");
}
BENCHMARK(chatLine);

BENCHMARK_MAIN();
