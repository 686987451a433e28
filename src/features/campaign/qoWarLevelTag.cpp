/*
 * Draws one level's marker on a chapter map and decides what a tap on it does. The constructor
 * fixes what depends on the level alone; refresh then reads progress from kWarPathHandler and sets
 * the picture, stars and grey state. It also picks whether the marker is silent, shows its arrow
 * or speaks first, and acts only when that choice changes. Speech goes through placeOfWords, which
 * weighs the boxes passed in as taken against the marker's own room.
 */
#include "qoWarLevelTag.h"
#include "campaign.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "engine/Stage.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"
#include <algorithm>
#include <cmath>

// A level id is chapter times 10000 plus its position, so 30005 is level 5 of chapter 3. The
// header declares forceId before last, and that order matters because last is worked out from
// forceId.
qoWarLevelTag::qoWarLevelTag(ELevelType mode, int level)
    : levelType(mode), levelId(level), forceId(level / 10000), last(level == kWarPathHandler->getLastLevelId(forceId)) {
    resize(ui.root()->width, ui.root()->height);
    anchor = {0.5f, 0};
    name = "stage" + std::to_string(level % 10000);
    add(ui.root());
    // The arrow's resting height is kept here, since point() must put it back there before each
    // new bobbing.
    arrowAt = ui.node("arrow")->y + (isGeneral() ? 20.f : -60.f);
    ui.node("solider")->visible = !isGeneral();
    ui.node("general")->visible = isGeneral();
    ui.node("boss")->visible = last;
    ui.label("name")->show(qoForceSetTable[level].name);
    auto& icon = qoForceSetTable[level].levelIcon;
    ui.button("btnGeneralStage")->show(icon.empty() ? "image/icon/leveltag/50003.png" : icon);
    for (auto* button : {"btnGeneralStage", "btnGeneralName", "btnSoliderStage"}) ui.onTap(button, [this] { onTouch(); });
}

bool qoWarLevelTag::isGeneral() const { return levelType == ELevelType::Nightmare ? last : isGeneralLevel(levelId); }

// Elite first asks for a star on the same level in Normal. Outside Normal, whatever isn't shown as
// a general stays locked. Then progress decides: with curLevelId 30004, level 30005 is locked,
// while 40001 leaves all of chapter 3 open because ids grow with the chapter.
bool qoWarLevelTag::isLocked() const {
    if (levelType == ELevelType::Elite && !kWarPathHandler->blevelPassed(forceId, levelId)) return true;
    return !(levelType == ELevelType::Normal || isGeneral()) || kWarPathHandler->levelModes[levelType].curLevelId < levelId;
}

void qoWarLevelTag::refresh(EForceEnterWay way, const std::vector<Box>& taken) {
    int now = kWarPathHandler->levelModes[levelType].curLevelId;
    bool locked = isLocked(), passed = levelType == ELevelType::Normal && levelId < now;
    ui.root()->grey = locked ? Yes : AsAbove;
    ui.button("btnSoliderStage")
        ->show(locked   ? "image/warpath/forcedetail/stage_disable.png"
               : passed ? "image/warpath/forcedetail/stage_passed.png"
                        : "image/warpath/forcedetail/stage_normal.png");
    int stars = kWarPathHandler->getLevelStar(levelType, forceId, levelId);
    ui.get<Stars>("stars")->show(stars, stars);

    // The next level is the one whose id equals curLevelId, provided it isn't locked. In FragWay
    // this is ignored and only the sought level gets an arrow.
    bool sought = levelType == g_curFragLevelMode && levelId == g_curFragLevelId, next = !locked && levelId == now;
    Word word =
        way == EForceEnterWay::FragWay ? (sought ? Points : Silent)
        : !next                        ? Silent
        : levelType == ELevelType::Nightmare
            ? Points
            : Talks;
    // Repeated refreshes with the same outcome end here, so they don't restart the arrow or the
    // speech.
    if (std::exchange(said, word) == word) return;
    hideArrow();
    // Ends the delayed step talk() may have left running on this node, which would otherwise bring
    // the arrow back after it was hidden.
    stop();
    if (word != Silent) point();
    if (word == Talks) talk(taken);
}

void qoWarLevelTag::hideArrow() {
    ui.node("arrow")->visible = ui.node("talk")->visible = false;
    ui.node("arrow")->stop();
}

void qoWarLevelTag::point() {
    Ref<Node> arrow = ui.node("arrow");
    arrow->visible = true;
    arrow->y = arrowAt;
    bob(*arrow, 15, 0.9f);
}

// A last general reaches from 90 left of the middle to 68 right of it, other generals 68 to both
// sides, a soldier 36.
Box qoWarLevelTag::room() const {
    float middle = bounds().x + anchor.x * width;  // on the map as it is seen
    return isGeneral() ? Box{middle - (last ? 90.f : 68.f), y - 12, last ? 158.f : 136.f, 154} : Box{middle - 36, y, 72, 72};
}

static float overlap(const Box& a, const Box& b) {
    // Both sides are cut off at zero before multiplying; boxes 10 apart in both directions would
    // otherwise give -10 * -10 = 100 as overlap.
    float wide = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x),
          high = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    return std::max(wide, 0.f) * std::max(high, 0.f);
}

// Of the places around him the nearest that covers least.
Point qoWarLevelTag::placeOfWords(const std::vector<Box>& taken) const {
    constexpr float Arrow = 84;
    Box seen = g_Stage->seen(), free{seen.x + Arrow, 128, seen.width - 2 * Arrow, 500};  // between the window's bars and arrows
    std::vector<Point> ways;                                                             // 1 is right beside him
    for (float far : {1.f, 1.4f, 1.8f, 2.2f})
        for (float aside : {0.f, 0.4f, -0.4f, 0.8f, -0.8f})
            ways.insert(ways.end(), {{aside, far}, {aside, -far}, {1, aside * far}, {-1, aside * far}});
    Box own = room(), plate = ui.node("talk")->bounds();
    // A way is measured in half the summed sizes, so 1 makes the edges touch. With own 72 wide and
    // a plate of 200, way.x = 1 gives (72 - 200 + 272) / 2 = 72, exactly at his right edge.
    auto placed = [&](Point way) {
        return Box{own.x + (own.width - plate.width + way.x * (own.width + plate.width)) / 2,
                   own.y + (own.height - plate.height + way.y * (own.height + plate.height)) / 2, plate.width, plate.height};
    };
    // The cost is the plate's area outside the free box plus what it covers of each taken box.
    // Rounding turns tiny differences into ties, and min keeps the first of equals, so the order
    // of ways, nearest first, settles them.
    Box best = placed(std::ranges::min(ways, {}, [&](Point way) {
        float covered = plate.width * plate.height - overlap(placed(way), free);
        for (const Box& other : taken) covered += overlap(placed(way), other);
        return std::round(covered);
    }));
    return {best.x + best.width / 2, best.y + best.height / 2};
}

// First whoever waits there has his say, then the arrow points at him.
void qoWarLevelTag::talk(const std::vector<Box>& taken) {
    auto& words = qoForceSetTable[levelId].desc2;
    // point() has already shown the arrow, so a level without words simply keeps it.
    if (words.empty()) return;
    Ref<Node> bubble = ui.node("talk"), arrow = ui.node("arrow");
    ui.label("words")->show(words);
    Point place = placeOfWords(taken);
    // placeOfWords answers with the plate's centre on the map; subtracting this node's corner
    // makes it local.
    bubble->put(place.x - bounds().x, place.y - bounds().y);
    bubble->visible = true;
    bubble->alpha = 1;
    arrow->visible = false;
    bubble->stop();
    // The plate stays 2 seconds and fades for 1; the arrow returns at 2.5, halfway through the
    // fade.
    bubble->run().wait(2).fadeTo(0, 1).hide();
    run().wait(2.5f).then([arrow] { arrow->visible = true; });
}

void qoWarLevelTag::onTouch() {
    if (levelType == ELevelType::Nightmare) return;  // fought from the panel beside the map
    if (isLocked()) return showBubble("关卡尚未解锁");
    // A beaten soldier in Normal ignores the tap without a message, while generals can be opened
    // again.
    bool beaten = levelType == ELevelType::Normal && !isGeneral() && levelId < kWarPathHandler->levelModes[levelType].curLevelId;
    if (!beaten) showLevelDialog(levelType, forceId, levelId);
}
