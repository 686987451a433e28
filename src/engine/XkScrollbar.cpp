/*
 * Shows which part of a list is in view and moves the list when dragged. Each tick() looks for the
 * list if it has none, decides whether the bar is seen, and lets update() lay out bar and slider
 * from the list's present offset. A drag or wheel therefore changes only the list, and the slider
 * follows with the next tick.
 */
#include "XkScrollbar.h"
#include "Layout.h"
#include "Stage.h"
#include <algorithm>

constexpr float Width = 14, Gap = 2;
constexpr float MostInView = 0.9f;  // of a list that needs a bar
constexpr float SliderShare = 0.65f, ShortestSlider = 20;
constexpr const char* Slider = "ui/image/common/scrollbar_slider.png";

XkScrollbar::XkScrollbar() : ground(make<Image>("ui/image/common/scrollbar_ground.png")), slider(make<Image>(Slider)) {
    ticks = true;
    slider->name = "slider";
    ground->anchor = slider->anchor = {};
    add(ground);
    add(slider);
}

void XkScrollbar::tick(float) {
    if (!followed && parent()) followed = dynamic_cast<Scroll*>(findNode(parent(), listName).get());
    // A list 400 high gets its bar once the content is higher than about 444.
    visible = followed && followed->visible && followed->height < MostInView * followed->content->height;
    if (visible) update(*followed.get());
}

void XkScrollbar::update(const Scroll& list) {
    anchor = {};
    side = list.side;
    put(list.x + (1 - list.anchor.x) * list.width + Gap, list.y - list.anchor.y * list.height);
    resize(Width, list.height);
    ground->resize(Width, height);

    // With a list of 400 and a content of 800, share is 0.325, length 130 and room 270. Offset 0
    // puts the slider at 270, the greatest offset at 0.
    float share = SliderShare * height / list.content->height, length = std::max(ShortestSlider, height * share);
    float room = height - length, place = room * (1 - list.offset().y / list.most().y);
    float beyond = std::max({place - room, -place, 0.f});  // pulled past an end, the slider is pressed against it
    float pressed = std::max(ShortestSlider, (height - beyond) * share);
    slider->resize(Width, length);
    slider->stretchY = pressed / length;  // a new size would be a new picture in every frame
    // Past either end the slider shrinks but keeps touching that end. In the example above, a
    // place of 300 is 30 beyond: pressed is 120.25, and the slider stands at 279.75.
    slider->put(0, std::clamp(place > room ? height : place, 0.f, height - pressed));
}

bool XkScrollbar::press(const Touch& touch) {
    if (!followed || !has(touch.at)) return false;
    before = followed->offset().y;
    return true;
}

void XkScrollbar::drag(const Touch& touch) {
    if (!followed) return;
    float pace = followed->most().y / (height - slider->height);
    // Reckoned from the offset at the press and the whole way since, so that moves don't add up
    // their errors. If the list can scroll by 400 and the slider by 270, one unit of the finger is
    // about 1.48 of the list.
    followed->scrollTo({followed->offset().x, before + (touch.start.y - touch.at.y) * pace});
}

void XkScrollbar::wheel(Point, float up) {
    // The bar stands beside the list, so the search at the list's centre doesn't come back to the
    // bar.
    if (followed) g_Stage->wheel(followed->toWorld({followed->width / 2, followed->height / 2}), up);
}

static Kind<XkScrollbar> kind("scrollbar", [](XkScrollbar& bar, const Element& e) { bar.listName = e["list"]; });
