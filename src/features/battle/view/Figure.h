// A fighter as the player sees him: his body, the bars over his head, the signs of what lies on him. What he does he is told,
// and does it at the battle's pace; his health and his buffs he looks up once a frame. He outlives his hero's battle, so he
// keeps no pointer to him.
//
//   auto figure = make<Figure>(hero);
//   figure->animate("phyattack", false, "idle");
//   figure->moveTo(target, 0.06f);
//   figure->update(hero);
#pragma once
#include "HpBar.h"
#include "engine/Controls.h"
#include "qoCombatScene.h"
#include "rules/battle/clock.h"
#include "rules/battle/places.h"
#include <array>
#include <optional>

struct qoHero;
struct qoAvatarRecord;
struct Coins;
struct BuffSign;
constexpr float secondsOf(Time time) { return float(time) / Second; }

class Figure : public Node {
public:
    explicit Figure(const qoHero& hero);
    ~Figure() override;
    void update(const qoHero& hero);

    void animate(std::string_view motion, bool loop, std::string_view rest, float from = 0, float speed = 1);  // once: then he rests
    void moveTo(Point to, float seconds);
    void enter(float seconds);  // from beyond the edge to his cell
    void behit(std::string_view rest);
    void die(bool acts = false);  // acts: a last deed of his has begun, and he falls after it
    void rise(std::string_view motion, std::string_view rest);
    void leave();  // the field, for good
    void wear(int buff, Anchor where, std::string_view look);
    void showHp();  // for a while

    Point feet() const { return goal.value_or(Point{x, y}); }  // also for who still slides there
    Point bone(std::string_view name) const;                   // seen from his feet, as he stands
    float headHeight() const;
    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;

    const bool left;
    const int avatar;     // the family of his looks
    bool chosen = false;  // he stands before the veil; his depth isn't his place's
    bool charmed = false;
private:
    void makeBars();
    void sound(std::string_view motion);
    void followDepth();
    void halt();
    Point middle() const;
    void dye(const qoHero& hero);
    void fadeTo(float to, float after, float seconds);

    const qoAvatarRecord& record;
    const Ref<Skeleton> body;
    const Ref<Node> voice, veil, hud;  // the first two only run: his sounds, and his coming and going
    Ref<Node> shadow, halo, ring, tyranny;
    Ref<Skeleton> aura;                // of who is awake
    std::vector<Ref<Skeleton>> light;  // that plays around him while he rests
    Ref<HpBar> hp, shields, gathered, reserve;
    std::array<Ref<BuffSign>, 3> signs;
    Ref<Coins> coins;
    Point home, dash;           // dash: how far he came in this frame
    std::optional<Point> goal;  // while he slides
    Point resting;              // where his middle is while he rests
    float seenX = 0, seenY = 0;
    float hurt = 0;                    // how red a blow has left him
    bool dead = false, stirs = false;  // stirs: a skill of his plays though he is dead
};
