// A fight that the player draws up his heroes for. Each mode says what its fights are like and shows the line-up window with it:
//
//   void showEmbattleArena(const Value& opponent) {
//       Embattle fight = against(opponent);
//       fight.fight = [id] { WS_Arena_FightStart_Req(id); };
//       fight.leave = showArenaWnd;
//       embattle(fight);
//   }
#pragma once
#include "Troop.h"
#include "base/Function.h"
#include "base/Value.h"
#include "client/player/Handler.h"
#include <string>
#include <vector>

struct Embattle {
    std::string enemy;  // his name, or the place's
    std::string face;   // his picture
    int border = 0;     // around it
    double power = 0;   // 0: nobody knows
    Function<std::vector<Standing>()> enemies;
    bool mirror = false;              // they stand as the player's own do
    int scene = 1, talk = 0;          // of the battlefield, and of what is said there
    bool knowledge = false;           // counts: players fight each other
    bool team = false;                // others may be hired
    bool fixed = false;               // there is no way back
    bool inspired = false;            // the player has bought strength for it
    bool forLegion = false;           // only its members can fight here
    Function<std::string()> refusal;  // why he can't fight here; "" while he can
    Function<void()> fight;           // asks the server for it
    Function<void()> leave;           // back to where it was chosen
};
void embattle(const Embattle& fight);

// What many fights have in common
Embattle against(const Value& player);  // with his line-up, as servers send it
Embattle sparring(const Value& player, void (*request)(Uid player), void (*leave)());
Embattle againstBoss(int hero, int cell);
std::vector<Standing> troopOf(const Value& heroList);

struct Hired {                   // players who join a fight, in the order picked
    std::vector<Value> players;  // their entries, with PlayerBaseInfo
    Value ids() const;
};
extern Handler<Hired> kHired;
void refreshTeamList();  // their heads in the window, after others have been picked
