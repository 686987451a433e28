/*
 * Draws a line-up and turns each new list of heroes into movement: who is already there is kept,
 * who has changed his cell walks or flies, who is gone fades out and who is new fades in. show
 * matches the old bodies with the new list and hands those who must move to goHome. bodies keeps
 * the order of the last list, not of the cells, so a cell's hero is found by searching. Positions
 * come from the places function, and touches are turned from the stage into this node's own
 * coordinates before they are compared with it.
 */
#include "Troop.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

constexpr float CellWidth = 123, CellHeight = 91, Below = 36;  // of a cell's ground; Below: from the feet to its lower edge
constexpr int MarkDepth = -10;

Troop::Troop(bool left, int cells, Places places) : Node(1480, 720), left(left), places(places) {
    anchor = {};
    for (int cell = 1; cell <= cells; cell++) {
        marks.push_back(make<Image>("", 118.f, 62.f));
        marks.back()->name = "cell" + std::to_string(cell);
        marks.back()->put(places(cell).x, places(cell).y);
        add(marks.back(), MarkDepth);
        glow(cell, Plain);
    }
}

void Troop::glow(int cell, Glow glow) {
    static constexpr const char* own[] = {"stand_green", "stand_open", "stand_sel"};
    // Only the player's side changes its marks with the glow; the other side's stay red. A plain
    // mark beyond cell 9 is left without a picture but still lights up for a drag.
    bool bare = glow == Plain && cell > 9;  // partners stand on stones
    marks.at(size_t(cell) - 1)->show(bare ? "" : "image/formation/" + std::string(left ? own[glow] : "stand_red") + ".png");
}

// ---- Who stands there

Ref<Troop::Body> Troop::makeBody(const Standing& hero) {
    auto body = make<Body>();
    body->as = hero;
    body->figure = make<qoUIAnimation>();
    body->figure->refreshHeroTemplateId(hero.hero, hero.avatar);
    body->figure->play("idle", true);
    body->figure->setRandomStartTime();
    body->add(body->figure);
    face(*body, true);
    if (hero.awake) {
        auto aura = make<Skeleton>(getAwakeJsonAtlasPath(hero.hero));
        aura->play("animation", true);
        aura->alpha = 0.5f;
        body->add(aura, 1);
    }
    Point at = places(hero.cell);
    body->put(at.x, at.y);
    return body;
}

// Figures are drawn looking left.
void Troop::face(Body& body, bool enemy) const { body.figure->stretchX = left == enemy ? -1 : 1; }

void Troop::show(const std::vector<Standing>& heroes, float pause) {
    // The old bodies move to before, and bodies starts out with one empty place for each hero.
    // Whatever keep doesn't take back from before is faded out below.
    std::vector<Ref<Body>> before = std::exchange(bodies, std::vector<Ref<Body>>(heroes.size()));
    auto keep = [&](auto fits) {  // soldiers look alike: first those who stay where they are
        for (size_t i = 0; i < heroes.size(); i++) {
            auto found = std::ranges::find_if(before, [&](auto& body) { return fits(body->as, heroes[i]); });
            if (bodies[i] || found == before.end()) continue;
            bodies[i] = *found;
            // A body that has been taken leaves the search, so two heroes of the same look never
            // share one.
            before.erase(found);
        }
    };
    // With a pause nobody is kept. Otherwise the order of the two passes matters: if equal
    // soldiers on 2 and 5 become 5 and 7, the first pass keeps the one on 5 and the second sends
    // the one from 2 to 7. By looks alone both would walk.
    if (!pause) {
        keep([](auto& was, auto& is) { return was == is; });
        keep([](auto& was, auto& is) { return was.hero == is.hero && was.avatar == is.avatar && was.awake == is.awake; });
    }
    for (auto& gone : before) {
        gone->stop();
        gone->run().fadeTo(0, 0.15f).remove();
    }
    for (size_t i = 0; i < heroes.size(); i++) {
        if (auto& body = bodies[i]) {
            // The new standing is stored before goHome, which reads the cell from it. The depth
            // shows whether he comes from a finger, and it has to be read here because goHome
            // resets it.
            if (std::exchange(body->as, heroes[i]).cell != heroes[i].cell) goHome(*body, body->z() == CarriedDepth);
            continue;
        }
        bodies[i] = makeBody(heroes[i]);
        add(bodies[i]);
        bodies[i]->alpha = 0;
        // With a pause of 0.2 the first waits 0.1 seconds and the third 0.5.
        bodies[i]->run().wait(pause ? 0.1f + pause * float(i) : 0).fadeTo(1, 0.2f);
        // Who stands lower is drawn in front: y 200 gives depth 520, y 300 gives 420.
        bodies[i]->setZ(int(720 - bodies[i]->y));
    }
}

void Troop::goHome(Body& body, bool flies) {
    Point to = places(body.as.cell);
    float way = std::hypot(to.x - body.x, to.y - body.y);
    // He goes away from the enemy if the player's side moves left or the other side moves right;
    // he then turns his back while he runs.
    bool away = (to.x < body.x) == left;
    body.setZ(int(720 - to.y));
    body.stop();
    // The speed is 1200 a second within limits: a way of 240 takes 0.2 seconds, one of 60 is held
    // at 0.1 and one of 1200 at 0.3.
    float seconds = std::clamp(way / 1200, 0.1f, 0.3f);
    body.run().scaleTo(1, seconds);
    body.run().moveTo(to.x, to.y, seconds).ease(flies ? Out : InOut).then([this, &body, flies] {
        face(body, true);
        body.figure->play("idle", true);
        if (flies) body.run().stretchTo(1.12f, 0.88f, 0.06f).stretchTo(0.97f, 1.04f, 0.08f).stretchTo(1, 1, 0.06f);
    });
    // A flying hero keeps his pose, and a way under half a cell's height, 45.5, is too short for
    // turning and running.
    if (flies || way < CellHeight / 2) return;
    face(body, !away);
    body.figure->play("run", true);
}

std::vector<Standing> Troop::standing() const {
    std::vector<Standing> heroes;
    for (auto& body : bodies) heroes.push_back(body->as);
    return heroes;
}

Troop::Body* Troop::bodyIn(int cell) const {
    for (auto& body : bodies)
        if (body->as.cell == cell) return body.get();
    return nullptr;
}

int Troop::heroIn(int cell) const {
    auto* body = bodyIn(cell);
    return body ? body->as.hero : 0;
}

int Troop::cellAt(Point stage) const {
    Point at = toOwn(stage);
    // The ground reaches from 36 below the feet to 55 above them and 61.5 to either side. Where
    // two overlap, the lower number wins.
    for (int cell = 1; cell <= cellCount(); cell++)
        if (Point feet = places(cell); Box{feet.x - CellWidth / 2, feet.y - Below, CellWidth, CellHeight}.has(at)) return cell;
    return 0;
}

Point Troop::headOf(int cell) const {
    Point feet = places(cell);
    auto* body = bodyIn(cell);
    auto* avatar = body ? qoAvatarTable.getRecord(body->figure->getAvatarId()) : nullptr;
    // An empty cell, or an avatar without a record, gets a height of 140 above the feet.
    return {feet.x, feet.y + (avatar ? float(avatar->hudOffset.y) : 140)};
}
