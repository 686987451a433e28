/*
 * Gathers a player's progress by months of thirty days and prints it as tables with a column for
 * each. In the course of a day tried() and conquered() record single events; endDay() then fills
 * in the running month from the totals of the line. Those totals run on from the first day, so the
 * figures of a month are differences from copies kept at the end of the month before. tell() and
 * tellBooks() only read and print. Everything rests on today, which counts from 1.
 */
#include "Months.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <functional>

namespace life {

static constexpr int DaysOfAMonth = 30;
static constexpr char Won = '+', Lost = '-', Untried = '.';
// The currencies that are followed, with their names in the report; those not listed here are left
// out of it.
static constexpr std::pair<int, const char*> moneys[] = {
    {Type::Diamond, "diamonds"},          {Type::Gold, "gold"},     {Type::Food, "food"}, {Type::Soul, "soul jade"},
    {Type::EquipSoul, "equipment souls"}, {Type::Bgz, "tomb coins"}};

// Adds up the sources, so that one total is left for each currency.
static Purse sumOf(const std::map<std::string, Purse>& books) {
    Purse sum;
    for (auto& [source, purse] : books)
        for (auto& [type, flow] : purse) {
            sum[type].gained += flow.gained;
            sum[type].spent += flow.spent;
        }
    return sum;
}

Months::Month& Months::now() {
    // Day 30 gives 29 / 30 + 1 = 1 month, day 31 gives 2. The larger of the two sizes is taken so
    // that no month is ever cut off, and skipped months are filled in empty.
    all.resize(std::max(all.size(), size_t((today - 1) / DaysOfAMonth + 1)));
    return all.back();
}

void Months::tried(const std::string& kind, bool won) {
    auto& signs = tries[kind];
    // A string holds one sign for each day, so one as long as today already has its sign, and only
    // the first try of a day counts.
    if (signs.size() >= size_t(today)) return;
    // Fills the days without a try: on day 5, "+-" becomes "+-.." and then gets its fifth sign.
    signs.resize(size_t(today - 1), Untried);
    signs += won ? Won : Lost;
}

void Months::conquered() {
    now().conquests++;
    lastConquest = today;
}

void Months::endDay(double power, double strongest, const Line& line) {
    Month& month = now();
    // Taken each day, so a wait that still goes on counts too, and one from the month before is
    // carried over: with the last conquest on day 25, day 33 gives 8 to the second month.
    month.longestWait = std::max(month.longestWait, today - lastConquest);
    month.power = power;
    month.strongest = strongest;
    // From 1000 to 1250 is a leap of 0.25. Without a value for yesterday, as on the first day,
    // there is nothing to divide by.
    if (strongestYesterday) month.largestLeap = std::max(month.largestLeap, strongest / strongestYesterday - 1);
    strongestYesterday = strongest;
    Purse money = sumOf(line.books);
    for (auto& [type, name] : moneys) {
        // Set anew each day rather than added to, so an unfinished month has its figures as well.
        month.flows[type] = {money[type].gained - moneyBefore[type].gained, money[type].spent - moneyBefore[type].spent};
        month.held[type] = line.count({type});
    }
    for (auto& [report, tally] : line.battles) {
        // A report that is new this month gets an empty tally here, and so all its fights count.
        Tally before = fightsBefore[report];
        month.fights[std::string(nameOf(report))] = {tally.won - before.won, tally.lost - before.lost};
    }
    // Only at the end of a month do the copies move on; moving them daily would leave the month
    // with its last day alone.
    if (today % DaysOfAMonth) return;
    moneyBefore = money;
    fightsBefore = line.battles;
}

// ---- The report

static int percent(double part, double whole) { return whole ? int(std::lround(100 * part / whole)) : 0; }

// 9999 stays as it is, 12345 becomes 12k and 2500000 becomes 2.5M.
static std::string shortly(double amount) {
    return amount >= 1e6   ? fmt::format("{:.1f}M", amount / 1e6)
           : amount >= 1e4 ? fmt::format("{:.0f}k", amount / 1e3)
                           : fmt::format("{:.0f}", amount);
}

static std::string ofAll(const Tally& tally) {
    int sum = tally.won + tally.lost;
    return sum ? fmt::format("{}/{}", tally.won, sum) : "-";
}

static Tally triesIn(const std::string& signs, size_t month) {
    // month counts from 0, so 1 takes the signs from 30 to 59. substr throws for a start beyond
    // the end, hence the min: a kind last tried earlier gives an empty string and no tries.
    std::string own = signs.substr(std::min(signs.size(), month * DaysOfAMonth), DaysOfAMonth);
    return {int(std::ranges::count(own, Won)), int(std::ranges::count(own, Lost))};
}

void Months::tell(const Line& line) const {
    constexpr size_t Days = 10;
    auto row = [&](std::string_view name, auto&& cell) {
        fmt::print("{:48}", name);
        for (auto& month : all) fmt::print("{:>18}", cell(month));
        fmt::print("\n");
    };
    // part chooses which map of the month is printed. The names are gathered over all months
    // first, so one that occurs in a single month still has its row, with "-" in the others.
    auto rows = [&](auto Month::*part, auto&& text) {
        std::map<std::string, int> names;
        for (auto& month : all)
            for (auto& [name, entry] : month.*part) names[name];
        for (auto& [name, none] : names)
            row("  " + name, [&, key = name](auto& month) {
                auto entry = (month.*part).find(key);
                return entry == (month.*part).end() ? "-" : text(entry->second);
            });
    };
    // The index follows from the address within all, so cells must take their month by reference;
    // a copy would give a senseless number.
    auto numberOf = [&](auto& month) { return size_t(&month - all.data()); };

    fmt::print("\n");
    row("month", [&](auto& month) { return numberOf(month) + 1; });
    row("power", [](auto& month) { return shortly(month.power); });
    row("  of the strongest person", [](auto& month) { return shortly(month.strongest); });
    row("  his largest leap in a day", [](auto& month) { return fmt::format("{:.1f}%", 100 * month.largestLeap); });
    row("new levels of the campaign", [](auto& month) { return month.conquests; });
    row("  longest wait for one, in days", [](auto& month) { return month.longestWait; });

    // Wins of all kinds are added before dividing, so a kind that is tried more often weighs more.
    row("first tries of the days, won of all", [&](auto& month) {
        Tally sum;
        for (auto& [kind, signs] : tries) {
            Tally own = triesIn(signs, numberOf(month));
            sum.won += own.won;
            sum.lost += own.lost;
        }
        return fmt::format("{}%", percent(sum.won, sum.won + sum.lost));
    });
    for (auto& [kind, signs] : tries) row("  " + kind, [&, own = signs](auto& month) { return ofAll(triesIn(own, numberOf(month))); });
    fmt::print("all fights, won of all\n");
    rows(&Month::fights, ofAll);
    fmt::print("how often it was so, of all\n");
    rows(&Month::answers, ofAll);
    fmt::print("how much in all\n");
    rows(&Month::sums, shortly);
    fmt::print("how much on the average\n");
    rows(&Month::averages, [](auto& one) { return shortly(one.sum / one.count); });
    fmt::print("how it stood at the end\n");
    rows(&Month::levels, shortly);
    fmt::print("gained, the share of it that was spent, and held at the end\n");
    // 20000 gained and 15000 spent show as "20k 75%". The share passes 100 when savings are used
    // up. held.at() finds its entry because endDay() sets flows and held together.
    for (auto& [type, name] : moneys)
        row(fmt::format("  {}", name), [money = type](auto& month) {
            auto flow = month.flows.find(money);
            return flow == month.flows.end()
                       ? "-"
                       : fmt::format("{} {}% {}", shortly(flow->second.gained), percent(flow->second.spent, flow->second.gained),
                                     shortly(month.held.at(money)));
        });

    fmt::print("\nfirst tries by day: {} won, {} lost\n", Won, Lost);
    for (auto& [kind, signs] : tries) {
        fmt::print("{:10}", kind);
        for (size_t day = 0; day < signs.size(); day += Days) fmt::print(" {}", signs.substr(day, Days));
        fmt::print("\n");
    }
    fmt::print("\n{:48}{:>10}{:>10}\n", "battles, seconds at single speed", "mean", "longest");
    for (auto& [report, tally] : line.battles)
        fmt::print("{:48}{:10.0f}{:10.0f}\n", nameOf(report), tally.seconds / (tally.won + tally.lost), tally.longest);
}

// part chooses the gained or the spent side. Pairs are sorted by amount first, so the largest
// source leads.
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
    // The shares are of the sum over all sources, so the six shown needn't make 100. A source that
    // rounds to 0 percent is left out, and so is everything when the sum is 0.
    for (size_t i = 0; i < std::min(sources.size(), Most); i++)
        if (int share = percent(sources[i].first, sum)) fmt::print("  {} {}%", sources[i].second, share);
    fmt::print("\n");
}

void tellBooks(const Line& line) {
    fmt::print("\nwhere it came from and went to\n");
    for (auto& [type, name] : moneys) {
        // The formatted title lives only until the call returns, which is enough as it is printed
        // there and not kept.
        tellLargest(line, type, &Flow::gained, fmt::format("{:16} +", name).c_str());
        tellLargest(line, type, &Flow::spent, fmt::format("{:16} -", "").c_str());
    }
}

}
