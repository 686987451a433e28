// Short lines of players that fly over a fight, filled up with some of the game's own. Whoever doesn't want them switches them off.
#pragma once
#include "client/core/events.h"
#include "engine/Layout.h"
#include <deque>

class qoCombat;

class BarragePanel {
public:
    explicit BarragePanel(const Layout& ui);
    void refresh(const qoCombat& battle);  // a new fight: none fly
    void begin();                          // the controls are there: as the player has it
    void reset();                          // the controls have gone, and the lines with them
    void update(const qoCombat& battle, float dt);
private:
    bool offered() const { return fight["LevelId"].num() > 0; }
    void open(bool on);
    void fill();                                       // the next hundred: the players', then the game's
    bool fly(const Value& line, bool urgent = false);  // false: no lane is free, and it may wait

    const Ref<Node> layer, boss;
    const Ref<Button> btnOpen, btnSend;
    std::vector<Ear> ears;
    Value fight;  // DungeonType LevelId LevelWave
    std::deque<Value> lines;
    std::deque<Value> canned;  // the game's own, in one order for the whole fight, so that none meets itself
    bool on = false, pulled = false;
    float wait = 0;
};
