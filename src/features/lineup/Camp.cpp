/*
 * Turns the touches of one finger into taps on cells and into heroes carried from cell to cell or
 * in from a list. press or bring claims the finger, drag or bring moves the hero with it, and lift
 * settles the outcome through dropped. The line-up itself belongs to kFormation: this class never
 * changes it but asks dropped to, and then draws it afresh. While carried is set, refresh does
 * nothing, so lift has to empty it before drawing again.
 */
#include "Camp.h"
#include "client/core/qoAudioSystem.h"
#include "engine/Stage.h"
#include "features/hero/qoHeroHandler.h"
#include "qoFormation.h"

// A finger that has moved 20 or less still counts as a tap. The other two are the box, standing on
// the feet, in which a body can be touched.
constexpr float Threshold = 20, BodyWidth = 80, BodyHeight = 130;
constexpr const char* Sound = "audio/sound/ui_click_formation.mp3";

static Standing standingOf(int cell, int hero) {
    Value info = kHeroHandler->getHeroByTemplateId(hero)["HeroBaseInfo"];
    return {cell, hero, info["AvatarId"].num(), info["AwakeLevel"].num() > 0};
}

void Camp::refresh(float pause) {
    if (carried) return;  // until he stands again
    std::vector<Standing> heroes;
    for (int cell = 1; cell <= cellCount(); cell++)
        if (int hero = kFormation->at(cell)) heroes.push_back(standingOf(cell, hero));
    show(heroes, pause);
}

// ---- Fingers

// The ground that is touched; above it somebody may stand whose ground is further down.
int Camp::touchedCell(Point stage) const {
    int cell = cellAt(stage);
    // Somebody on the touched ground goes before a body that reaches over it. If neither is found,
    // the empty cell itself is returned, which matters only where tapped is set.
    if (heroIn(cell)) return cell;
    Point at = toOwn(stage);
    for (auto& body : bodies)
        if (Box{body->x - BodyWidth / 2, body->y, BodyWidth, BodyHeight}.has(at)) return body->as.cell;
    return cell;
}

int Camp::targetOf(Point stage) const {
    int cell = cellAt(stage);
    if (cell) return cell;
    Point at = toOwn(stage), low = places(1), high = low;
    for (int i = 2; i <= cellCount(); i++) {
        Point feet = places(i);
        low = {std::min(low.x, feet.x), std::min(low.y, feet.y)};
        high = {std::max(high.x, feet.x), std::max(high.y, feet.y)};
    }
    // Misses near the cells give 0 and those further off give Away. The border runs 70 outside the
    // outermost feet: with feet from x 100 to 400 it lies at 30 and 470.
    constexpr float edge = 70;
    return Box{low.x - edge, low.y - edge, high.x - low.x + 2 * edge, high.y - low.y + 2 * edge}.has(at) ? 0 : Away;
}

bool Camp::press(const Touch& touch) {
    if (pressed || carried) return false;  // one finger at a time
    int cell = touchedCell(touch.at);
    if (!heroIn(cell) && !(cell && tapped)) return false;
    pressed = cell;
    holder = touch.finger;
    return true;
}

void Camp::drag(const Touch& touch) {
    if (!carried) {
        if (touch.moved() <= Threshold || !heroIn(pressed)) return;
        // He is picked up where the finger went down, not where it is now, so the grip fits the
        // spot that was touched; follow then catches up with the finger.
        carry(bodyIn(pressed), touch.start);
    }
    follow(touch.at);
}

void Camp::bring(int hero, const Touch& touch) {
    // The first call makes the hero and claims the finger, later ones only move him. He isn't in
    // bodies yet: lift puts him there if the drop is accepted.
    if (!carried && !pressed) {
        holder = touch.finger;
        auto body = makeBody(standingOf(0, hero));
        Point at = toOwn(touch.at);
        body->put(at.x, at.y - BodyHeight / 2);
        add(body);
        carry(body, touch.at);
    }
    if (carried && touch.finger == holder) follow(touch.at);
}

// He is held by the feet, so that a finger hides neither him nor the ground under him.
void Camp::carry(Ref<Body> body, Point stage) {
    Point at = toOwn(stage);
    carried = body;
    // Whatever still moves or fades him is ended first, or it would pull against the finger. He
    // may have been caught half faded in, hence the full alpha.
    carried->stop();
    carried->alpha = 1;
    carried->setZ(CarriedDepth);
    carried->figure->play("pickup", true);
    carried->run().scaleTo(1.1f, 0.12f).ease(Out);
    finger = stage;
    grip = {body->x - at.x, body->y - at.y};
    g_Audio.playSound(Sound);
    // The grip slides to just below the finger instead of jumping: from (10, -65) it is at (5,
    // -35.5) halfway. Each step calls follow, so he moves even under a finger that rests.
    run().glide(
        [this, from = grip](float part) {
            grip = {std::lerp(from.x, 0.f, part), std::lerp(from.y, -6.f, part)};
            follow(finger);
        },
        0.12f);
}

void Camp::follow(Point stage) {
    finger = stage;
    Point at = toOwn(finger);
    carried->put(at.x + grip.x, at.y + grip.y);
    light(cellAt(finger));
}

void Camp::light(int target) {
    // Locked cells stay plain even under the finger. With nobody carried all turn plain, which is
    // how lift puts the lights out.
    for (int cell = 1; cell <= cellCount(); cell++)
        glow(cell, !carried || kFormation->isLocked(cell) ? Plain : cell == target ? Target : Open);
}

void Camp::showShape(const bool* cells) {
    for (int cell = 1; cell <= BattleCells; cell++) glow(cell, cells && cells[cell - 1] ? Target : Plain);
}

void Camp::lift(const Touch& touch) {
    if (touch.finger != holder) return;
    // pressed is cleared before any callback runs, so that tapped or dropped finds this finger's
    // press already over. A from of 0 means that he came from a list.
    int from = std::exchange(pressed, 0);
    if (!carried) {
        if (!touch.lost && from && tapped) tapped(from);
        return;
    }
    // This ends the glide of the grip, whose next step would reach for carried, empty from the
    // next line on.
    stop();
    Ref<Body> body = std::exchange(carried, nullptr);
    light(0);
    int hero = body->as.hero, to = targetOf(touch.at);
    bool stands = !from || kFormation->at(from) == hero;  // the server may have had another word meanwhile
    // dropped comes last and is asked only if all the rest holds, since it changes the line-up. A
    // hero from a list let go between cells has 0 on both sides and so counts as not moved.
    bool moved = !touch.lost && to != from && stands && dropped && dropped(hero, from, to);
    if (moved) g_Audio.playSound(Sound);
    // He goes to the front so that show, which takes the first body that fits, prefers him to
    // others of the same look and lets him fly to his cell.
    if (!from && moved) bodies.insert(bodies.begin(), body);
    // This is needed after a refusal too: changes that came while he was carried haven't been
    // drawn yet.
    refresh();
    if (moved) {
        if (changed) changed();
        return;
    }
    // A refused hero has kept his cell, so show sees no change in him and wouldn't send him back.
    // One from a list has no cell and fades away.
    if (from && stands) goHome(*body, true);
    else if (!from) body->run().fadeTo(0, 0.15f).remove();
}
