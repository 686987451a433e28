// What the months of a life come to, a column each: how he grows beside the people, what he wins and loses, and what it brings him.
#pragma once
#include "Line.h"
#include <string>
#include <vector>

namespace life {

class Months {
public:
    void begin(int day) { today = day; }
    void endDay(double power, double strongest, const Line& line);

    // Of each kind the first of a day counts: a try at what he hasn't beaten yet, or at the rival who is proposed.
    void tried(const std::string& kind, bool won);
    void conquered();  // one more level of the campaign
    void asked(const std::string& question, bool yes) { now().answers[question].count(yes); }
    void counted(const std::string& what, double number = 1) { now().sums[what] += number; }
    void averaged(const std::string& what, double number) { now().averages[what].add(number); }
    void stands(const std::string& what, double number) { now().levels[what] = number; }

    void tell(const Line& line) const;

private:
    struct Average {
        double sum = 0;
        int count = 0;
        void add(double number) {
            sum += number;
            count++;
        }
    };
    struct Month {
        int conquests = 0, longestWait = 0;                // in days between two new levels
        double power = 0, strongest = 0, largestLeap = 0;  // his own, that of the strongest person, and how that has grown in a day
        std::map<std::string, Tally> fights, answers;
        std::map<std::string, double> sums, levels;
        std::map<std::string, Average> averages;
        Purse flows;
        std::map<int, double> held;
    };
    Month& now();
    std::vector<Month> all;
    std::map<std::string, std::string> tries;  // by kind, a sign for each day
    int today = 1, lastConquest = 0;
    double strongestYesterday = 0;
    Purse moneyBefore;  // as it was when the month began
    std::map<MSG_ID, Tally> fightsBefore;
};

void tellBooks(const Line& line);

}
