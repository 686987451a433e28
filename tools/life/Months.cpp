#include "Months.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <functional>

namespace life {

static constexpr int DaysOfAMonth = 30;
static constexpr std::pair<int, const char*> moneys[] = {
    {Type::Diamond, "diamonds"},          {Type::Gold, "gold"},     {Type::Food, "food"}, {Type::Soul, "soul jade"},
    {Type::EquipSoul, "equipment souls"}, {Type::Bgz, "tomb coins"}};

static Purse sumOf(const std::map<std::string, Purse>& books) {
    Purse sum;
    for (auto& [source, purse] : books)
        for (auto& [type, flow] : purse) {
            sum[type].gained += flow.gained;
            sum[type].spent += flow.spent;
        }
    return sum;
}

Months::Month& Months::at(int day) {
    all.resize(std::max(all.size(), size_t((day - 1) / DaysOfAMonth + 1)));
    return all.back();
}

void Months::tried(Contest kind, int day, bool won) {
    if (std::exchange(lastTry[size_t(kind)], day) != day) at(day).tries[size_t(kind)].count(won);
}

void Months::conquered(int day) {
    at(day).conquests++;
    lastConquest = day;
}

void Months::endDay(int day, double power, double strongest, const Line& line) {
    Month& month = at(day);
    month.longestWait = std::max(month.longestWait, day - lastConquest);
    month.power = power;
    month.strongest = strongest;
    if (strongestYesterday) month.largestLeap = std::max(month.largestLeap, strongest / strongestYesterday - 1);
    strongestYesterday = strongest;
    Purse now = sumOf(line.books);
    for (auto& [type, name] : moneys) {
        month.flows[type] = {now[type].gained - before[type].gained, now[type].spent - before[type].spent};
        month.held[type] = line.count({type});
    }
    if (day % DaysOfAMonth == 0) before = now;
}

// ---- The report

static int percent(double part, double whole) { return whole ? int(std::lround(100 * part / whole)) : 0; }

static std::string shortly(double amount) {
    return amount >= 1e6   ? fmt::format("{:.1f}M", amount / 1e6)
           : amount >= 1e4 ? fmt::format("{:.0f}k", amount / 1e3)
                           : fmt::format("{:.0f}", amount);
}

void Months::tellFights() const {
    fmt::print("\nmonth {:>9}{:>10}{:>7}{:>8}{:>6}  first tries of the days: won of all\n", "power", "strongest", "leap", "levels", "wait");
    for (int number = 1; auto& month : all) {
        Tally sum;
        std::string kinds;
        for (size_t kind = 0; kind < std::size(contestNames); kind++) {
            auto& tally = month.tries[kind];
            sum.won += tally.won;
            sum.lost += tally.lost;
            kinds += fmt::format("  {} {}/{}", contestNames[kind], tally.won, tally.won + tally.lost);
        }
        fmt::print("{:5} {:>9}{:>10}{:>6.1f}%{:8}{:6}  {:3}%{}\n", number++, shortly(month.power), shortly(month.strongest),
                   100 * month.largestLeap, month.conquests, month.longestWait, percent(sum.won, sum.won + sum.lost), kinds);
    }
}

void Months::tellMoney() const {
    fmt::print("\nmonth  gained, the share of it that was spent, and held at the end\n");
    for (int number = 1; auto& month : all) {
        fmt::print("{:5}", number++);
        for (auto& [type, name] : moneys)
            if (auto flow = month.flows.find(type); flow != month.flows.end())
                fmt::print("  {} {} {}% {}", name, shortly(flow->second.gained), percent(flow->second.spent, flow->second.gained),
                           shortly(month.held.at(type)));
        fmt::print("\n");
    }
}

static void tellLargest(const Line& line, int type, double Flow::*part, const char* title) {
    constexpr size_t Most = 6;
    std::vector<std::pair<double, std::string>> sources;
    double sum = 0;
    for (auto& [source, purse] : line.books)
        if (auto flow = purse.find(type); flow != purse.end()) {
            sources.emplace_back(flow->second.*part, source);
            sum += flow->second.*part;
        }
    std::ranges::sort(sources, std::greater());
    fmt::print("{}", title);
    for (size_t i = 0; i < std::min(sources.size(), Most); i++)
        if (int share = percent(sources[i].first, sum)) fmt::print("  {} {}%", sources[i].second, share);
    fmt::print("\n");
}

void tellBooks(const Line& line) {
    fmt::print("\nwhere it came from and went to\n");
    for (auto& [type, name] : moneys) {
        tellLargest(line, type, &Flow::gained, fmt::format("{:16} +", name).c_str());
        tellLargest(line, type, &Flow::spent, fmt::format("{:16} -", "").c_str());
    }
}

}
