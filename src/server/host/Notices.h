// What one player's client has last been told of all that features watch (Watch.h), and the notices that follow from it.
#pragma once
#include "rules/protocol/MSG_ID.h"
#include <cstddef>
#include <map>

namespace server {

class Player;
struct Watch;

bool beginsFight(MSG_ID request);

class Notices {
public:
    void forget();    // he begins anew, with a snapshot
    void arrive();    // his client has loaded
    void comeBack();  // after a lost line: nobody knows what has reached it

    bool hasArrived() const { return arrived; }

    void expect(Player& player, MSG_ID request);    // before it is answered: what has changed until now is still news
    void answered(Player& player, MSG_ID request);  // what it has changed is in its answer
    MSG_ID refused(MSG_ID request);                 // what he should fetch first, if anything; the rest follows
    void asked(MSG_ID fetch);                       // a feature has sent that notice itself

    void lookPromptly(Player& player);
    void lookAtAll(Player& player);
private:
    bool isWatched(const Watch& watch) const;
    void look(Player& player, const Watch& watch);

    std::map<const Watch*, size_t> known;  // digests of the views; without one, the next that is seen counts as known
    bool arrived = false;
};

}
