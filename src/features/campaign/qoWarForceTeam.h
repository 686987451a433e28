// Beside a chapter's map in the nightmare mode: its one enemy, fought from here.
#pragma once
#include "engine/Layout.h"
#include "levelRules.h"

class qoWarForceTeam : public Node {
public:
    qoWarForceTeam();
    void refresh(int force);
private:
    void showEntries();
    void showSweep();
    void onAttack();
    void onSweep();

    Layout ui{"xkbi/warforce_team.xkbi"};
    LevelAt at;
};
