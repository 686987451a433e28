// The battlefield as the player sees it: fighters, what their skills look like, numbers, the veil behind a great skill. It hears
// from the battle what happens, and never changes its course. What it shows moves at the battle's pace and stands still with it.
//
//   CombatField field;                               // before the battle, which tells it from its first moment
//   window->add(field.root);
//   window->add(field.front);
//   field.load(combatSceneId);
//   field.update(*battle);                           // once a frame
#pragma once
#include "Figure.h"
#include "qoCombatBubble.h"
#include "qoCombatPreLoad.h"
#include "qoCombatScene.h"
#include "rules/battle/qoCombatView.h"
#include <map>

struct qoEffectRecord;
class qoCombat;

class CombatField : public qoCombatView {
public:
    CombatField();
    bool load(int sceneId);  // an empty field
    void update(const qoCombat& battle);
    void hideHeros();                            // settlements stand where they stood
    Figure& figure(const qoHero& hero);          // made when first asked
    void darken(Figure& behind);                 // until lighten()
    void lighten(const Figure* whom = nullptr);  // only his own veil; nullptr: any
    void uncover();                              // no banner stays over them

    const Ref<Node> root;
    const Ref<Node> front;  // numbers, words and the great skills' banners; the window puts it before its panels
    const Ref<qoCombatScene> scene;
    const Ref<qoCombatBubble> bubbles;
    const Ref<qoCombatPreLoad> preload;

    void animate(const qoHero&, std::string_view sequence, bool loop, Time from, double speed) override;
    void move(const qoHero&, Point to, Time) override;
    void freed(const qoHero&) override;
    void enter(const qoHero&, Time) override;
    void behit(const qoHero&, int effectId) override;
    void hpChanged(const qoHero&, double amount, bool violent, int bubbles, Time delay, Time interval) override;
    void died(const qoHero&) override;
    void revived(const qoHero&) override;
    void bubble(ECombatBubble, const qoHero& over, double number, Time delay, Time hold) override;
    void skillName(const qoHero&, std::string_view name, Time delay) override;
    void instantEffect(const qoHero&, int id, Time delay) override;
    void cureEffect(const qoHero& healer, const qoHero&) override;
    void bombEffect(const qoHero& caster, ForceType, Point, int id) override;
    void missile(const Missile&) override;
    void buffEffect(const qoHero&, int buffId, Anchor, std::string_view look) override;
    void shake(const qoHero*) override;
    void sound(std::string_view path) override;
    void screen(const qoHero&, bool splash) override;
    void lift(const qoHero&) override;
    void stone(const Stone&, bool lands, Time delay) override;
    void legend(int godId, ForceType, bool begins) override;
    void finish(int winForce) override;
private:
    struct Place {
        Node* parent;
        Point at;
        bool mirrored = false, behind = false;
    };
    Point placeOf(const qoHero& hero);  // where he is seen: out to strike, he comes closer than the rules have him
    Point withinReach(const qoHero& hero, Point to);
    Point whereItStrikes(const qoCombat& battle, ForceType side, Point at);
    void play(const qoEffectRecord& row, const Place& place, float delay);
    void bomb(int id, Point at, bool mirrored, float delay = 0);
    void fly(Skeleton& thing, Point from, Point to, float seconds, bool arc);

    std::map<const qoHero*, Ref<Figure>> figures;
    std::map<std::pair<ForceType, int>, Ref<Skeleton>> stones;
    Ref<Fill> veil;
    Weak<Figure> chosen;  // who stands before it
};
