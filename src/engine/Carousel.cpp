/*
 * Keeps a place on the ring, at, as a fraction counted in cells, and derives from it where the
 * cells stand, how large, how bright and how far in front. Touches, the wheel and turnTo set at,
 * speed, aim and state; tick moves at on while the state is Rolls or Aims. Whatever moves at calls
 * lay next, which writes it into the cells and reports a new middle one.
 */
#include "Carousel.h"
#include "Layout.h"
#include "Stage.h"
#include <algorithm>
#include <numbers>

static constexpr float Turn = 2 * std::numbers::pi_v<float>;

void Carousel::fill(const std::vector<Ref<Node>>& all) {
    for (auto& cell : cells) cell->remove();
    cells = all;
    for (auto& cell : cells) add(cell);
    at = speed = 0;
    shown = 0;
    state = Rests;
    lay();
}

int Carousel::centre() const {
    int n = count(), i = int(std::lround(at));
    // at may run below 0 or past the end: of 5 cells, -1 gives (-1 + 5) % 5 = 4.
    return n ? (i % n + n) % n : 0;
}

// The further behind, the smaller, higher and darker.
void Carousel::lay() {
    for (int i = 0; i < count(); i++) {
        Node& cell = *cells[i];
        float angle = (float(i) - at) * Turn / float(count()), near = (1 + std::cos(angle)) / 2;
        cell.put(width / 2 + std::sin(angle) * width * 0.38f, height / 2 + (1 - near) * height * 0.1f);
        cell.scale = 0.45f + 0.55f * near;
        float light = 0.35f + 0.65f * near;
        cell.tint = {light, light, light, 1};
        cell.setZ(int(near * 1000));
    }
    if (std::exchange(shown, centre()) != centre() && turned) turned();
}

void Carousel::turnTo(int index, float seconds) {
    if (!count()) return;
    // Of 8 cells, from 7 to 1 the way is 2, not -6; aim becomes 9, which centre wraps to 1.
    float n = float(count()), way = std::remainder(float(index) - at, n);
    if (seconds <= 0) {
        at += way;
        state = Rests;
        return lay();
    }
    aim = at + way;
    speed = way / seconds;
    state = Aims;
}

bool Carousel::press(const Touch& touch) {
    if (!count() || !has(touch.at)) return false;
    state = Held;
    speed = 0;
    return true;
}

bool Carousel::takesOver(const Touch& touch) { return std::abs(touch.at.x - touch.start.x) > 16; }

void Carousel::drag(const Touch& touch) {
    float by = (touch.last.x - touch.at.x) * float(count()) / (width * 0.38f * Turn);  // what is in front follows the finger
    at += by;
    speed = std::lerp(speed, by * 60, 0.5f);
    lay();
}

void Carousel::lift(const Touch& touch) {
    state = Rolls;
    if (touch.lost || touch.moved() >= 15) return;
    // Still Rolls, but without speed: if no cell is hit, the next tick aims at the nearest one.
    speed = 0;
    for (int i = 0; i < count(); i++) {  // the frontmost one under the finger
        Node& cell = *children()[children().size() - 1 - size_t(i)];
        if (!cell.has(touch.at)) continue;
        int index = int(std::ranges::find(cells, &cell, &Ref<Node>::get) - cells.begin());
        if (index != centre()) return turnTo(index);
        if (tapped) tapped();
        return;
    }
}

void Carousel::wheel(Point, float up) {
    if (!count() || state == Held) return;
    // Quick notches add up, since each goes on from the aim not yet reached.
    aim = (state == Aims ? aim : at) - up;
    speed = (aim - at) / 0.2f;
    state = Aims;
}

void Carousel::tick(float dt) {
    if (state == Rests || state == Held) return;
    if (state == Rolls) {
        speed *= std::pow(slowing, dt * 10);
        if (std::abs(speed) < 1) {
            aim = std::round(at + speed * 0.2f);
            speed = (aim - at) / 0.2f;
            state = Aims;
        }
    }
    float way = speed * dt;
    bool there = state == Aims && std::abs(way) >= std::abs(aim - at);
    at = there ? aim : at + way;
    bool rests = there && std::abs(aim - std::round(aim)) < 0.01f;  // a pad's wheel may leave it between two
    if (there) {
        // Between two cells it rolls on with speed 0, so that the next tick rounds to a whole one.
        state = rests ? Rests : Rolls;
        speed = 0;
    }
    lay();
    if (rests && ended) ended();
}

static Kind<Carousel> kind("carousel", nullptr);
