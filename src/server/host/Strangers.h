// What anybody may do before he has shown who he is: so much at once, then one more after each pause. It is counted for the address
// that asks, so a stranger uses up nobody else's share.
#pragma once
#include <map>
#include <string>

namespace server {

class Allowance {
public:
    Allowance(int most, double pause) : most(most), pause(pause) {}  // in seconds
    bool isSpent(const std::string& who) const;
    void spend(const std::string& who);
    void renew(const std::string& who) { whole.erase(who); }
private:
    const int most;
    const double pause;
    std::map<std::string, double> whole;  // when each has all of his again; then he is forgotten
};

struct Strangers {
    Allowance accounts{1000, 3.6};  // that are made: as many again in an hour
    Allowance guesses{5, 60},
        guessesOfAll{50, 60};  // at the password of an account: from one address, and from all those that are new to it
};

}
