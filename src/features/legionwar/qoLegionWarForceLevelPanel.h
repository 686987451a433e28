// What stands on the war's map: a tag for each point, the roads between them in their holder's colour, and the player, standing or on the march.
#pragma once
#include "engine/Layout.h"
#include <map>

class qoLegionWarForceLevelPanel : public Node {
public:
    qoLegionWarForceLevelPanel();
    void refreshStages(bool takesPart);
    void update();  // each frame
    Point placeOf(int point) const;
    Function<void(int point)> touched;
private:
    struct Road {
        int from, to;
        Ref<Image> dye;
    };
    void addTag(int point);
    void addRoad(int from, int to);
    void refreshTag(int point);
    bool hasNameAbove(int point) const;
    void march();
    const Layout ui{"xkbi/legionwarforce_1.xkbi"};
    std::map<int, Layout> stages;
    std::map<int, Ref<Image>> lands;  // around each, in its holder's colour
    std::vector<Road> roads;
    bool takesPart = false, marching = false;
};
