// Plays a life against the stand-in, by messages and real battles, and tells on which day each thing was first reached.
//
//   life 300           so many days without paying
//   life 365 648       with so many yuan a month
//   life 365 0 once    comes once a day
//   life 365 0 founder leads a legion of his own
//   life 365 648 2     and another seed
#include "Life.h"
#include <cstdlib>
#include <fmt/format.h>

static void tellStanding(life::Life& life) {
    Value ranking = life.line.ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::FV}});
    fmt::print(
        "day {:3}  = level {}, power {} (rank {}, the best {}), arena rank {}, world boss rank {}, tower layer {}\n", life.day,
        life.line.level(), life.power(), ranking["SelfRankInfo"]["Rank"].num(), ranking["RankList"][0]["RankInfo"]["RankValue"].num(),
        life.arenaRank, life.line.ask(MSG_ID::WS_WorldBoss_DamageRank_Req)["SelfRank"].num(), life.towerLayer);
}

static void tellDay(life::Life& life, size_t from) {
    constexpr int Stride = 10;
    std::string news;
    for (size_t i = from; i < life.diary.size(); i++) news += (i == from ? "" : ", ") + life.diary[i].what;
    if (!news.empty()) fmt::print("day {:3}  {}\n", life.day, news);
    if (life.day % Stride == 0) tellStanding(life);
    std::fflush(stdout);
}

static std::string dayText(int day) { return day ? std::to_string(day) : "-"; }

static void tellEnd(const life::Life& life) {
    fmt::print("\n{:16}{:>12}{:>12}{:>16}\n", "way of growing", "first step", "last step", "reached");
    for (auto& one : life::progressOf(life))
        fmt::print("{:16}{:>12}{:>12}{:>16}\n", one.way, dayText(one.firstDay), dayText(one.lastDay),
                   fmt::format("{} of {}", one.reached, one.top));
    life.months.tell(life.line);
    life::tellBooks(life.line);
}

int main(int count, char** words) {
    int days = count > 1 ? std::atoi(words[1]) : 0;
    if (days <= 0) {
        fmt::print(stderr, "life DAYS [YUAN_A_MONTH [once] [founder] [SEED]]\n");
        return 2;
    }
    try {
        life::Means means{.yuanAMonth = count > 2 ? std::atoi(words[2]) : 0};
        for (int i = 3; i < count; i++)
            if (words[i] == std::string_view("once")) means.onceADay = true;
            else if (words[i] == std::string_view("founder")) means.leads = true;
            else means.seed = std::atoi(words[i]);
        life::Life life(means);
        while (life.day < days) {
            size_t told = life.diary.size();
            life.liveADay();
            tellDay(life, told);
        }
        tellEnd(life);
    } catch (const std::exception& fault) {
        fmt::print(stderr, "life: {}\n", fault.what());
        return 1;
    }
}
