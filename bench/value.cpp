// Reading a player's snapshot of a megabyte: Value against the library whose parser it drives. At most 1.5 times its time.
#include "base/Value.h"
#include <benchmark/benchmark.h>
#include <boost/json.hpp>
#include <fmt/core.h>

// Parses one large JSON text with Value and with Boost.JSON, and then times reading from a Value
// that is already parsed. snapshot() puts the text together from lists that many() writes: it
// calls item with 0, 1, 2 and so on and sets commas between, so a count of 0 gives "[]". item is a
// plain function pointer, so the lambdas passed to it can't capture anything.
static std::string many(int count, std::string (*item)(int)) {
    std::string list = "[";
    for (int i = 0; i < count; i++) list += (i ? "," : "") + item(i);
    return list + "]";
}

// Put together at the first call and kept, so all benchmarks read the very same text.
static const std::string& snapshot() {  // its fields in the order of a server, not of the alphabet
    static const std::string text =
        R"({"BaseInfo":{"PlayerId":10001000234,"Name":"常山赵子龙","Level":78,"Exp":1234567},"HeroList":)" +
        many(
            700,
            [](int i) {
                auto skills = many(5, [](int slot) { return fmt::format(R"({{"SkillId":{},"Level":{}}})", 10010 + slot, 60 + slot); });
                auto attrs = many(8, [](int type) { return fmt::format(R"({{"Type":{},"Value":{}}})", type, type * 12.75); });
                // In a format string a doubled brace stands for a single one in the JSON. The
                // skills and attributes are finished lists by now and go in unquoted.
                return fmt::format(
                    R"({{"TemplateId":{},"Level":{},"Exp":{},"Star":{},"Quality":{},"FightValue":{},"SkillList":{},"EquipList":[101,102,103,104,0,0],"AttrList":{},"TrainInfo":{{"Level":3,"Value":[10,20,30],"IsOpen":true}}}})",
                    1001 + i, 1 + i % 110, i * 731, i % 9, i % 15, 12345.5 + i, skills, attrs);
            }) +
        R"(,"BagItemList":)" +
        many(5000,
             [](int i) { return fmt::format(R"({{"TemplateId":{},"Count":{},"GetTime":{}}})", 2010001 + i, i % 999, 1500000000 + i); }) +
        R"(,"BagEquipList":)" +
        many(2500,
             [](int i) {
                 return fmt::format(R"({{"Id":{},"TemplateId":{},"HeroTid":0,"Level":{},"Refine":{},"Star":{},"GemList":[0,0,0,0]}})",
                                    5000000 + i, 301001 + i, i % 100, i % 20, i % 6);
             }) +
        R"(,"FriendList":)" +
        many(1800,
             [](int i) {
                 return fmt::format(
                     R"({{"PlayerId":{},"Name":"三国好友{}","Level":{},"LegionName":"卧龙凤雏","HeadId":1001,"IsOnline":{}}})",
                     10001000234 + i, i, i % 110, i % 3 == 0);
             }) +
        "}";
    return text;
}

static void value(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Value::parse(snapshot()));
    state.SetBytesProcessed(state.iterations() * snapshot().size());
}
BENCHMARK(value)->Unit(benchmark::kMillisecond);

static void boostJson(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(boost::json::parse(snapshot()));
    // The same count of bytes as in value(), so the two speeds can be set side by side.
    state.SetBytesProcessed(state.iterations() * snapshot().size());
}
BENCHMARK(boostJson)->Unit(benchmark::kMillisecond);

static void readField(benchmark::State& state) {
    // Parsed outside the loop: a round is just two lookups by name and the number.
    Value game = Value::parse(snapshot());
    for (auto _ : state) benchmark::DoNotOptimize(game["BaseInfo"]["Level"].num());
}
BENCHMARK(readField);

static void walkHeroes(benchmark::State& state) {
    Value game = Value::parse(snapshot());
    for (auto _ : state) {
        int stars = 0;
        // Goes through 700 heroes with stars from 0 to 8, which add up to 77 * 36 + 21 = 2793.
        for (Value hero : game["HeroList"]) stars += hero["Star"].num();
        benchmark::DoNotOptimize(stars);
    }
}
BENCHMARK(walkHeroes);

BENCHMARK_MAIN();
