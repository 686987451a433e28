// What the months of a life come to: the fights that he could lose, how he grows beside the people, and what becomes of his money.
// Of each kind of fight only the first of a day counts: a try at what he hasn't beaten yet, or at the rival who is proposed.
#pragma once
#include "Line.h"
#include <array>
#include <vector>

namespace life {

enum class Contest { Campaign, Trials, Tomb, Arena, Matches, Ladder, Maze };
constexpr const char* contestNames[] = {"campaign", "trials", "tomb", "arena", "matches", "ladder", "maze"};

class Months {
public:
    void tried(Contest kind, int day, bool won);
    void conquered(int day);  // one more level of the campaign
    void endDay(int day, double power, double strongest, const Line& line);
    void tellFights() const;
    void tellMoney() const;

private:
    struct Month {
        std::array<Tally, std::size(contestNames)> tries;
        int conquests = 0, longestWait = 0;                // in days between two new levels
        double power = 0, strongest = 0, largestLeap = 0;  // his own, that of the strongest person, and how he has grown in a day
        Purse flows;
        std::map<int, double> held;
    };
    Month& at(int day);
    std::vector<Month> all;
    std::array<int, std::size(contestNames)> lastTry{};
    int lastConquest = 0;
    double strongestYesterday = 0;
    Purse before;  // as it was when the month began
};

void tellBooks(const Line& line);

}
