// What floats up over fighters for a moment: losses, cures, critical hits, and words such as 闪避. The kind says how it looks.
//
//   bubbles->showBubble(*figure, ECombatBubble::SelfDecHp, -1234, 0.1f, 0);
#pragma once
#include "Figure.h"
#include <map>
#include <vector>

class qoCombatBubble : public Node {
public:
    qoCombatBubble() { ticks = true; }
    void tick(float dt) override;
    void showBubble(const Figure& over, ECombatBubble kind, double number, float delay, float hold, float spread = 0);
    void showEnergyBubble(Point at, double number);
    void showSkillName(const Figure& over, std::string_view name, float delay);
    void forget(const Figure& figure);
    Ref<Node> plate, round;  // a boss's, and that of the rounds: what floats up stays below them
private:
    struct Text {  // its node's name says what it tells
        Ref<Node> node;
        float due, stays;
    };
    struct Line {          // what is told at one place, one after the other
        float legible;     // each for so long at least
        Ref<Node> shown;   // the last one,
        float since = -1;  // and when it came
        std::vector<Text> waiting;
        bool isSeen() const { return shown && shown->parent(); }
        bool tells(std::string_view what) const { return isSeen() && shown->name == what; }
    };
    struct Told {  // of one fighter
        Line fate{0}, word{0.6f}, skill{0.8f};
        bool fallen = false;  // his fate: he has fallen, or risen,
        Point fell;           // there
        float skillAt = -1;   // when he named that skill last, seen or not
        float lift = 0;       // of his numbers, over his words
    };
    struct Number {  // its foot, half its width, its height, when it shows, and whose it is
        Point at;
        float half, high, time;
        const Figure* over;
        Ref<Node> node;
    };
    float ceiling(float x, float half) const;  // half: of the width of what floats there
    Point room(const Number& number, int spread);
    void rise(const Figure* over, Point at, const Ref<Node>& number, float size, float delay, float hold, int spread, int z);
    void tell(Line& line, std::string_view what, const Ref<Node>& node, float delay, float stays);
    void goOn(Line& line);
    void showFate(const Figure& over, bool fallen, float delay);
    void lay(float dt);  // the texts, once a frame
    std::map<const Figure*, Told> told;
    std::vector<Number> numbers;  // lately
    float now = 0;
};
