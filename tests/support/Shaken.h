// The whole game, city and all, with a seasoned player, and a line to the stand-in on which anything may happen.
//
//   Shaken game;
//   game.follow("@shop btnRefresh");                 // a link or a control of the city, then the controls that are tapped
//   game.befall(MSG_ID::WS_Shop_Refresh_Req, Shaken::LostAnswer);
//   game.touch("right");
//   game.settle();
//   EXPECT_EQ(game.differences(), "");
#pragma once
#include "base/Function.h"
#include "engine/Stage.h"
#include "server/host/World.h"
#include "sight.h"
#include <deque>
#include <map>
#include <optional>

class qoBaseWnd;

class Shaken : public Sight {
public:
    explicit Shaken(const Function<void(server::Player&)>& raise = {});  // another player, as that brings him up before he comes
    ~Shaken();

    // The player
    bool follow(std::string_view route);  // false when one of its controls isn't there
    bool
    touch(std::string_view control);  // of the window in front, as soon as it can be touched; "Embattle:btnFight" waits for that window
    void tapAnyway(std::string_view control);  // at once, if he sees it
    void pass(double seconds);                 // battles are fought at once
    void settle();                             // the line is back, every answer has come and every show has ended
    bool findCity();                           // by taps, as somebody who only wants to get out
    std::string front() const;
    static bool openTab(qoBaseWnd& window, int tab);  // from 1; false when there are no more
    static std::vector<Node*> buttons();              // that the window in front shows

    // The line
    enum Fate { LostRequest, LostAnswer, Refused, Late };  // Late: it comes when all settles, unless the client has given up before
    void befall(MSG_ID request, Fate fate) { doom = {request, fate}; }  // the next one of that kind,
    void befallAny(Fate fate) { doom = {MSG_ID{}, fate}; }              // or the next that he taps for
    void spare() { doom = {}; }
    bool hasBefallen() const { return !doom; }
    void cut();
    void mend();     // the line is back, and what came late comes
    void turnDay();  // to a minute after the next five o'clock
    void meddle();   // a rival writes, asks for friendship, applies to the player's legion and takes his place in the arena

    // What came of it
    std::string differences();       // between what the client holds and what the server would tell it now, a line each
    std::vector<MSG_ID> asked;       // by the client, in order
    std::map<MSG_ID, int> dealings;  // how often a request has changed what he owns
    Function<void(MSG_ID request, int code)> onRefusal;
    Function<void(std::string& message)> retell;  // makes the client hear something else

    Stage stage;
    struct Clock {
        Clock();
        ~Clock();
    } clock;
    server::World world;
    Ref<server::Player> player;
private:
    struct Doom {
        MSG_ID request;
        Fate fate;
    };
    int meddled = 0;
    void frame();
    void serve(const std::string& request);
    bool renew();

    bool down = false;
    std::optional<Doom> doom;
    std::deque<std::string> toServer, toClient, late;
    int frames = 0;
};
