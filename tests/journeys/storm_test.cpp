// Players of many stages tap at random through all windows, each button twice at once, while anything happens: answers and lines are
// lost, the day turns, they rise, and a rival acts. At every place the client then holds what the server holds, nothing has been bought
// twice, and the city can be reached. GAME_LONG=1 takes several long walks, and GAME_LONG=2, 3 and so on others than these.
#include "base/clock.h"
#include "server/host/Answer.h"
#include "server/people/contests.h"
#include "support/Walk.h"
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <set>

namespace {

class Storm {
public:
    Storm(const LifeStage& life, int seed) : walk(life, seed) {
        walk.fingers = 2;
        walk.beforeTap = [this] {
            countDealings();
            if (!walk.upTo(5)) happen();
        };
        walk.beforeLeaving = [this] { lookAbout(); };
    }
    Walk walk;

private:
    enum Happening { LostRequest, LostAnswer, Refusal, LateAnswer, BrokenLine, Morning, Rise, Rival, Happenings };
    static constexpr const char* names[] = {"LostRequest", "LostAnswer", "Refusal", "LateAnswer", "BrokenLine", "Morning", "Rise", "Rival"};

    void happen() {
        auto what = Happening(walk.upTo(Happenings - 1));
        walk.trail += fmt::format(" > ({})", names[what]);
        Shaken& game = walk.game;
        switch (what) {
        case LostRequest: return game.befallAny(Shaken::LostRequest);
        case LostAnswer: return game.befallAny(Shaken::LostAnswer);
        case Refusal: return game.befallAny(Shaken::Refused);
        case LateAnswer: return game.befallAny(Shaken::Late);
        case BrokenLine: return game.cut();
        case Morning: return game.turnDay();
        case Rival:
            if (server::bestArenaRank(*game.player)) return game.meddle();
            [[fallthrough]];
        default: rise();
        }
    }

    void rise() {
        transact([&] {
            auto me = playerOf(walk.game.player->id());
            for (int type : {ECommonAwardType::Gold, ECommonAwardType::Food, ECommonAwardType::Diamond}) me->gain({type, 0, 7777});
            me->data["BaseInfo"].set("Level", std::min(me->level() + 1, 110));
        });
    }

    void countDealings() {
        for (auto& [request, times] : walk.game.dealings)
            if (times > 1) report(fmt::format("{} has been dealt {} times", nameOf(request), times));
        walk.game.dealings.clear();
    }

    void lookAbout() {
        countDealings();
        walk.game.spare();
        walk.game.settle();
        if (!walk.game.findCity()) report("caught in " + walk.game.front());
        walk.game.pass(3);
        if (!walk.game.differences().empty()) walk.game.pass(3);  // the people may just have done something
        if (std::string apart = walk.game.differences(); !apart.empty()) report(apart);
        walk.game.dealings.clear();
        walk.game.asked.clear();
    }

    void report(const std::string& what) {
        if (!told.insert(what).second) return;
        std::string asked;
        for (MSG_ID request : walk.game.asked) asked += std::string(nameOf(request)) + " ";
        ADD_FAILURE() << what << "\n    after " << walk.trail << "\n    and " << asked;
    }
    std::set<std::string> told;
};

struct Storms : testing::TestWithParam<Walker> {};

TEST_P(Storms, LeaveThingsAsTheyAre) {
    Storm storm(lifeStages[size_t(std::get<0>(GetParam()))], std::get<1>(GetParam()));
    storm.walk.go(std::getenv("GAME_LONG") ? 1000 : 150);
}

INSTANTIATE_TEST_SUITE_P(Journey, Storms, testing::ValuesIn(walkers(1, 3)), nameOfWalker);

}
