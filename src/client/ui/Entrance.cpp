/*
 * Moves the parts of a full window in and out along the bones of a fade skeleton. of decides
 * whether a layout qualifies, and open and close start the sequences. While one runs, draw shifts
 * the layout's direct children by the offsets of their bones, and drawOver puts them back. The two
 * share places, so they have to run as a pair, with the list of children unchanged in between.
 */
#include "Entrance.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "engine/Stage.h"

constexpr const char *UI_SEQUENCE_SHOW = "animation_01", *UI_SEQUENCE_HIDE = "animation_02";
constexpr float UI_FADE_SPEED = 1;
constexpr const char *BONES_SEQUENCE_CLOSE = "00", *BONES_SEQUENCE_MONEYPANEL = "01", *BONES_SEQUENCE_TAB = "02";
constexpr const char *BONES_SEQUENCE_TITLE = "03", *BONES_SEQUENCE_SMBG = "06";

static bool isGround(const Node& part) { return part.width >= Stage::Width && part.height >= Stage::Height; }

// The name decides first, then the place. A part that begins at y 616 or more belongs to the head:
// at (100, 650) it takes the title's bone, at (700, 650) that of the money panel, and at (100,
// 600) the one for the rest.
static const char* boneOf(const Node& part) {
    constexpr float HeadLine = 616, TitleEnd = 640;
    if (part.name == "close") return BONES_SEQUENCE_CLOSE;
    if (part.name.starts_with("tab")) return BONES_SEQUENCE_TAB;
    Box place = part.bounds();
    if (place.y < HeadLine) return BONES_SEQUENCE_SMBG;
    return place.x < TitleEnd ? BONES_SEQUENCE_TITLE : BONES_SEQUENCE_MONEYPANEL;
}

Ref<Entrance> Entrance::of(const Ref<Node>& layout) {
    // Only the first child can be the ground. A layout without such a picture, or without a part
    // named "close", gets no entrance, and callers must expect null.
    auto* ground = layout->children().empty() ? nullptr : dynamic_cast<Image*>(layout->children().front().get());
    if (!ground || !isGround(*ground) || !findNode(layout, "close")) return nullptr;
    auto entrance = make<Entrance>(layout);
    if (ground->path.find("background/") != ground->path.npos) entrance->addClouds(*ground);  // a landscape has its own weather
    return entrance;
}

Entrance::Entrance(Ref<Node> layout) : layout(std::move(layout)), bones(make<Skeleton>("effect/vorl/peijingxiaoguo/peijingxiaoguo")) {
    resize(Stage::Width, Stage::Height);
    anchor = {};
    // It only supplies the positions of its bones and isn't to be seen itself.
    bones->visible = false;
    add(bones);
    // The parameter of the same name has been moved from and is empty, so the member must be
    // named.
    add(this->layout);
}

void Entrance::addClouds(Node& ground) {
    auto add = [&](const char* path, Point corner, Sides side) {
        auto cloud = make<Skeleton>(path);
        cloud->put(corner.x, corner.y);
        cloud->side = side;
        cloud->alpha = 0.4f;  // texts stand on it
        // The clouds hang on the ground, which draw leaves in its place, so they don't fly with
        // the other parts.
        ground.add(cloud);
        clouds.push_back(cloud);
    };
    add("effect/vorl/beijingxiaoguo_l/beijingxiaoguo_l", {0, Stage::Height}, Sides::Left);
    add("effect/vorl/beijingxiaoguo_r/beijingxiaoguo_r", {Stage::Width, 0}, Sides::Right);
}

float Entrance::open() {
    for (auto& cloud : clouds) {
        cloud->play("animation1");
        cloud->then("animation2", true);
    }
    return play(UI_SEQUENCE_SHOW);
}

float Entrance::close() {
    for (auto& cloud : clouds) cloud->play("animation3");
    return play(UI_SEQUENCE_HIDE);
}

float Entrance::play(const char* sequence) {
    bones->play(sequence, false, UI_FADE_SPEED);
    // Played at speed 2, a sequence of 0.5 seconds would be over after 0.25.
    return bones->lengthOf(sequence) / UI_FADE_SPEED;
}

void Entrance::draw(Painter&, const Matrix&, const Paint&) const {
    bool arrived = bones->complete() && bones->playing() == UI_SEQUENCE_SHOW;  // what has flown out may still lie behind its successor
    // Before the first sequence and after the arrival nothing is moved. places stays empty then,
    // and drawOver has nothing to put back.
    if (bones->playing().empty() || arrived) return;
    for (auto& part : layout->children()) {
        // Noted for every child, even the ground that doesn't move, so that the indices in
        // drawOver match the children.
        places.push_back({part->x, part->y});
        Point by = isGround(*part) ? Point{} : bones->bone(boneOf(*part));
        part->put(part->x + by.x, part->y + by.y);
    }
}

void Entrance::drawOver(Painter&, const Matrix&, const Paint&) const {
    // The noted places are restored rather than the offsets subtracted, so no rounding error adds
    // up over the frames.
    for (size_t i = 0; i < places.size(); i++) layout->children()[i]->put(places[i].x, places[i].y);
    // Without this the next frame would append its places behind these, and the old ones would be
    // restored.
    places.clear();
}
