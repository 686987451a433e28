// What floats up over fighters for a moment: losses, cures, critical hits, and words such as 闪避. The kind says how it looks.
//
//   bubbles->showBubble(*figure, ECombatBubble::SelfDecHp, -1234, 0.1f);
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
    void follow(const Figure& figure);  // words stay over who moves
    void forget(const Figure& figure);
    Ref<Node> plate, round;  // a boss's, and that of the rounds: what floats up stays below them
private:
    struct Waiting {
        ECombatBubble kind;
        float due, hold;
    };
    struct Words {                      // of one fighter, read one after the other
        std::vector<Ref<Node>> skills;  // their names
        float namedAt = -1;             // when the last name of a skill appears
        std::string lastSkill;          // whose name he has told last, seen or not,
        float heardAt = -1;             // and when
        Ref<Image> word;
        ECombatBubble lastWord = ECombatBubble::Unknown;
        float toldAt = -1;
        std::vector<Waiting> waiting;  // words that are still to be told
        Ref<Image> fate;               // he has fallen, or risen
        bool fallen = false;
        bool isSpoken() const;  // his word is to be seen,
        bool isNamed() const;   // his skill's name,
        bool isTold() const;    // or the news that he has risen: the rest floats higher
    };
    struct Risen {  // a number's foot, half its width, its height, and when it shows
        Point at;
        float half, high, time;
        const Figure* over;
        float up;  // because his words float higher
        Ref<Node> number;
    };
    float ceiling(float x, float half = 40) const;                              // half: of the width of what floats there
    float below(const Figure& figure, float width, float high, float y) const;  // what is told of who stands further away
    Point room(Point at, int spread, float width, float high, float time);
    void pop(Node& bubble, float delay, float size, float hold);
    void rise(const Figure& over, const Ref<Node>& number, float size, float delay, float hold, int spread, bool critical);
    void word(const Figure& over, ECombatBubble kind, float delay, float hold);
    void tell(const Figure& over, Words& own);
    void showFate(const Figure& over, bool fallen, float delay);
    std::map<const Figure*, Words> words;
    std::vector<Risen> risen;  // lately
    float now = 0;
};
