// The forest in which a maze is designed: it shows the cells, lights up those that the step may change, and changes the one
// that is tapped.
#pragma once
#include "qoMazeEarthManager.h"
#include "qoMazeHandler.h"

class qoMazeDesignLevelPanel : public Node {
public:
    enum Tool { Build = 1, Restore };
    qoMazeDesignLevelPanel();
    void refreshEarth();
    void dim(bool isUsedUp);                           // what can be put, once the step's limit allows no more
    MazeSpot touched(Point place, float reach) const;  // what is on offer may be missed by that much
    void openEarth(MazeSpot at, int left);             // left: of the step's limit

    MazeDesign design;  // with the changes that aren't saved yet
    Tool tool = Build;
private:
    void editPath(MazeSpot at, int left);
    void editExit(MazeSpot at);
    void editTrap(MazeSpot at, int left);
    bool isOffered(MazeSpot at) const;
    void refreshCanDig();
    void highlight(MazeSpot at, const char* picture, Color tint = {1, 1, 1, 1});

    Ref<qoMazeEarthManager> earth = make<qoMazeEarthManager>();
    Ref<Node> highlights = make<Node>();
};
