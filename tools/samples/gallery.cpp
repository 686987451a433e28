// Every control once, with something in it: what there is, and how it looks together. See it with tools/look Gallery.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoTimeLabel.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Carousel.h"
#include "engine/EditBox.h"
#include "engine/Fog.h"
#include "engine/Joystick.h"
#include "engine/Rich.h"
#include "engine/ZoomMap.h"
#include "features/items/qoItem.h"
#include <algorithm>

// Shows the controls of one layout with fixed contents. init loads the layout, fills its controls,
// leaves the map and the ring of heroes to two helpers, and then builds the joystick by hand. From
// then on the joystick drives the hero: its callback picks the animation and the facing, while
// onFrameUpdate moves him along each frame. Both share stick and hero, so init must have set hero
// before either runs.
class Gallery : public qoBaseWnd {
public:
    void init() override;
    void onFrameUpdate(double dt) override;
private:
    void showMap(ZoomMap& map);
    void showHeroes(Carousel& ring);
    std::vector<Ref<Button>> tabs;
    // Made along with the window, so init only has to dress and place it.
    Ref<Joystick> stick = make<Joystick>(84.f, 84.f);
    Ref<qoUIAnimation> hero;
};
// Declared ahead because the window takes this function as an argument, while the function itself
// needs the window.
static void showGallery();
static Window<Gallery> window("Gallery", FullScreen | EveryFrame, showGallery);
static void showGallery() { window.show(); }

struct Rival {
    int hero, quality, level;
    const char *name, *note;
    // A share of the full bar, from 0 to 1.
    double strength;
};
static constexpr Rival rivals[] = {
    {1001, 5, 72, "曹孟德", "魏 · 统帅", 0.96}, {1002, 4, 70, "夏侯惇", "魏 · 猛将", 0.81}, {2001, 6, 69, "刘玄德", "蜀 · 仁君", 0.74},
    {2002, 5, 69, "关云长", "蜀 · 武圣", 0.66}, {3001, 4, 66, "孙仲谋", "吴 · 英主", 0.52}, {4001, 6, 64, "吕奉先", "群 · 无双", 0.43},
};

void Gallery::init() {
    Layout ui = load("xkbi/gallery.xkbi");
    ui.get<qoTimeLabel>("left")->start(3671);
    ui.bar("health")->glideTo(0.8, 0.5f);
    ui.onTap("ask", [] { showBubble("钻石不足"); });
    // The tabs are gathered before any tap is set, as every tap walks the whole list.
    for (const char* name : {"tab1", "tab2", "tab3"}) tabs.push_back(ui.button(name));
    for (size_t i = 0; i < tabs.size(); i++)
        tabs[i]->tap = [this, i] {
            // Exactly one tab ends up selected: a tap on tab2 has i = 1, so index 1 gets true and
            // the other two false. The index is captured by value, since the loop variable is gone
            // by then.
            for (size_t other = 0; other < tabs.size(); other++) tabs[other]->selected = other == i;
        };
    auto award = [&](const char* name, int id, int count) { ui.get<qoItem>(name)->refreshAward({ECommonAwardType::Item, id, count}); };
    award("item1", 3040600, 20);
    award("item2", 5070635, 5);
    award("item3", 1031062, 1);
    ui.get<Dot>("dot")->show(true);
    ui.get<Stars>("stars")->show(3);

    ui.rows("rivals")->fill(int(std::size(rivals)), [](const Layout& row, int i) {
        // A reference is enough, as the table is static and outlives the rows.
        const Rival& rival = rivals[i];
        row.get<qoItem>("head")->refreshNpc(rival.hero, rival.quality, rival.level);
        row.label("name")->show(rival.name);
        row.label("note")->show(rival.note);
        row.bar("strength")->show(rival.strength);
        row.onTap("fight", [] { notOpenYet(); });
        // The second row shows a disabled button and the third a grey one; the rest stay as the
        // layout has them.
        if (i == 1) row.button("fight")->enabled = false;
        if (i == 2) row.button("fight")->grey = Node::Yes;
    });
    showMap(*ui.get<ZoomMap>("map"));
    showHeroes(*ui.get<Carousel>("heroes"));

    hero = ui.get<qoUIAnimation>("hero");
    auto ring = make<Image>("ui/image/common/headborder/1.png", 84.f, 84.f), knob = make<Image>("ui/image/common/energy_2.png", 46.f, 46.f);
    // Ring and knob are both centred in the stick's 84 by 84, hence 42.
    ring->put(42, 42);
    knob->put(42, 42);
    stick->add(ring);
    stick->add(knob);
    stick->put(518, 344);
    // The plain pointer to the knob holds as long as the stick keeps the knob as its child.
    stick->moved = [this, knob = knob.get()] {
        // The knob shifts by up to 14 either way when way is at 1: pushed fully right it stands at
        // 56.
        knob->put(42 + stick->way.x * 14, 42 + stick->way.y * 14);
        hero->play(stick->side() ? "run" : "idle", true);
        // With no side he keeps his last facing. A side of 1 gives a stretch of -1, which mirrors
        // the picture.
        if (stick->side()) hero->stretchX = -float(stick->side());
    };
    ui.root()->add(stick);
}

// The step is counted per frame, not by time: at way.x = 1 he goes 6 further, and stops at 400 and
// 1080.
void Gallery::onFrameUpdate(double) { hero->x = std::clamp(hero->x + stick->way.x * 6, 400.f, 1080.f); }

void Gallery::showMap(ZoomMap& map) {
    Node& ground = *map.content;
    auto land = make<Image>("scene/zhanchang11/layer03/layer03.jpg", ground.width, ground.height);
    land->put(ground.width / 2, ground.height / 2);
    // The land lies at -2 and the fog at 2, which leaves room between them for what stands on the
    // map.
    ground.add(land, -2);
    auto fog = make<Fog>("image/world/fog/fog.bmp", ground.width, ground.height);
    fog->put(ground.width / 2, ground.height / 2);
    // All openings are cut first and committed once below, before the fog joins the map.
    for (Point open : {Point{600, 300}, Point{760, 260}, Point{900, 330}}) fog->clear(open, 230, 170);
    fog->commit();
    ground.add(fog, 2);
    map.look({720, 340}, 0.8f);
    map.tapped = [](Point) { showBubble("迷雾深处，尚未探明"); };
}

void Gallery::showHeroes(Carousel& ring) {
    std::vector<Ref<Node>> cells;
    // The order here is the order of the cells in the ring.
    for (int hero : {1001, 2002, 4001, 3001, 2001}) {
        auto card = make<Image>("image/icon/herocard/" + std::to_string(hero) + ".png", 150, 210);
        cells.push_back(card);
    }
    ring.fill(cells);
}
