// A battlefield without fighters: its ground, and what drifts over it behind and before them. Windows show it as a backdrop too.
//
//   auto scene = make<qoCombatScene>();
//   scene->load(6);
//   scene->shake();
#pragma once
#include "engine/Skeleton.h"

// What lies before what on a battlefield; figures stand between Stones and Front, by the line on which they stand.
enum FieldDepth {
    Ground = -1000,
    Far = -900,
    Stones = 0,
    Behind = 10,
    Figures = 100,
    Front = 9000,
    Veil = 10000,
    Chosen,
    Effects = 20000,
    Splash = 30000,
    Bubbles = 40000
};

class qoCombatScene : public Node {
public:
    qoCombatScene();
    bool load(int sceneId);              // false, and it is empty, for an id that no row has
    void shake(float strength = 1.15f);  // unless the player has switched that off
    static bool isShakeEnabled();
    static void setShakeEnabled(bool on);
    void tick(float dt) override;
private:
    void moveTo(Point offset);
    Ref<Skeleton> tremor;
    Ref<Node> ground;
    Point middle;  // of the ground, at rest
    float strength = 0;
};
