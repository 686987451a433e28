// Somebody who walks through the city: one of the player's heroes, a friend, or a player whom he might befriend. He comes out of
// one door, goes to another, and has a moment for a finger that stops him.
#pragma once
#include "base/Value.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Controls.h"
#include "rules/common/enums.h"
#include <vector>

struct Walker {
    enum Who { Nobody, Hero, Friend, Recommended } who = Nobody;
    Value detail;    // an entry of the player's heroes, friends or recommendations
    Uid id() const;  // of the hero or the player
};

class qoMainScene_Hero : public Node {
public:
    explicit qoMainScene_Hero(const std::vector<Point>& doors);
    void refresh(const Walker& person);  // shows him and sends him out
    void actionStroll();
    bool isHide = true;  // he isn't under way
    Walker playerDetail;
private:
    void show();
    void onAvatarTouch();
    void pause(float seconds);

    std::vector<Point> doors;
    int lastStart = -1, lastEnd = -1;
    Ref<Node> feet = make<Node>();  // its runs carry him, so he can stop and still move
    Ref<Node> figure = make<Node>();
    Ref<qoUIAnimation> avatar = make<qoUIAnimation>();
    Ref<Label> name;
    Ref<Button> body;
};

// All who walk there.
class Walkers {
public:
    Walkers(Ref<Node> street, std::vector<Point> doors);
    void onSecond();
    void refreshHero();  // one of each kind sets out, if there is somebody
private:
    void launch(Walker::Who who, const Value& people);

    std::vector<Ref<qoMainScene_Hero>> pools[4];  // by who they are
    int seconds = 0, next = 0;
};
