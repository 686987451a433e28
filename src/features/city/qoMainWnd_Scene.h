// The player's city, wider than the screen. A finger drags it and it glides on, or the wheel moves it; what lies far away moves less.
// The layout xkbi/main_scene.xkbi says what stands where.
//
//   scene->rotateScene(buildingConfig[EBuildingType::Arena].rotate, true);
#pragma once
#include "engine/Layout.h"
#include "engine/Wheeled.h"
#include <cstdint>

class qoMainWnd_Scene : public Node, public Wheeled {
public:
    qoMainWnd_Scene();
    void rotateScene(float x, bool animated = false, float seconds = 0.5f);
    const Layout ui{"xkbi/main_scene.xkbi"};
    const Ref<Node> earth = ui.node("earth");  // its x is how far the city has been moved to the right
    float curRotate = 0;                       // the same, or where it is gliding to

    bool press(const Touch& touch) override;
    void drag(const Touch& touch) override;
    void lift(const Touch& touch) override;
    bool takesOver(const Touch& touch) override;
    void wheel(Point at, float up) override;
private:
    struct Sample {  // milliseconds
        float x;
        int64_t time;
    };
    void move(float x);
    int finger = 0;  // that leads it: the last one that went down
    float startRotate = 0;
    Sample older{}, newer{};
};
