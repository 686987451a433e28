// All that the player knows of the enemy's maze, as a map.
#include "client/ui/Window.h"
#include "engine/ZoomMap.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include <algorithm>
#include <fmt/core.h>

// The icons are kept between visits and rebuilt only when the challenge record has changed, while
// the view is fitted anew each time the map is opened.
class qoMazeForceSmallWnd : public qoBaseWnd {
public:
    void init() override;
    bool onBack() override {
        hide();
        // Back to the maze, unless the raid has ended meanwhile; then he simply leaves.
        if (kMazeHandler->isChallenging()) showMazeForceWnd(EMazeForceType::ForceChallenge);
        return true;
    }
    void present();
    void refresh() override;
private:
    // Spot 0,0 lies in the middle of the content. Spot 2,-1 is 96 to the right of it and 48 less
    // in y.
    Point placeOf(MazeSpot at) const {
        return {map->content->width / 2 + Pitch * float(at.x), map->content->height / 2 + Pitch * float(at.y)};
    }
    void showAround(MazeSpot here, const MazeGrid& grid);
    Image& put(std::string_view sign, MazeSpot at, int z);
    void drawCell(const MazeGridInfo& cell);
    // Both the distance between cells and the size of an icon, so neighbouring icons meet without
    // a gap.
    static constexpr float Pitch = 48;
    std::string drawn;  // the raid
    Ref<ZoomMap> map;
};

static Window<qoMazeForceSmallWnd> window("MazeForceSmall", FullScreen);
void showMazeForceSmallWnd(EMazeForceType) {
    if (kMazeHandler->mazeChallengeInfo.isRecord()) window.show().present();
}

void qoMazeForceSmallWnd::init() {
    Layout ui = load("xkbi/mazeForceSmall.xkbi");
    map = bindMazeMap(ui, 1);
    ui.onTap("btnBig", [this] { onBack(); });
}

void qoMazeForceSmallWnd::present() {
    // May find nothing to redraw; the view is still set below, since the player may have left it
    // elsewhere.
    refresh();
    showAround(MazeSpot::of(kMazeHandler->mazeChallengeInfo["CurrentGrid"]), kMazeHandler->challengeMap());
}

void qoMazeForceSmallWnd::refresh() {
    // The record's whole text is compared, so any change in it redraws the map. The exchange
    // stores the new text and gives back the old one in a single step.
    if (std::string now = kMazeHandler->mazeChallengeInfo.json(); std::exchange(drawn, now) == now) return;
    MazeGrid grid = kMazeHandler->challengeMap();
    MazeSpot here = MazeSpot::of(kMazeHandler->mazeChallengeInfo["CurrentGrid"]);
    map->content->clear();
    for (auto& cell : grid) drawCell(cell);
    // Layer 2 keeps the hero above ground and signs. He swells to 1.15 and back, one second a
    // round.
    put("hero", here, 2).run().scaleTo(1.15f, 0.5f).ease(InOut).scaleTo(1, 0.5f).ease(InOut).repeat();
}

// All that he knows, from halfway between him and the first exit, or as near to there as shows it.
void qoMazeForceSmallWnd::showAround(MazeSpot here, const MazeGrid& grid) {
    // Without an exit the player stands in for it, and the wanted middle is the player himself.
    // The bounds also start at him, so they are valid even if every cell is skipped.
    Point player = placeOf(here), exit = placeOf(grid.exit() ? grid.exit()->at : here), low = player, high = player;
    for (auto& cell : grid) {
        // Leaves out cells still in their initial state. Exits and landmarks count in any state,
        // because drawCell draws them in any state.
        if (cell.state == EMazeEventState::Initial && cell.type != EMazeEventType::Exit && !cell.isLandmark()) continue;
        Point at = placeOf(cell.at);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    // One pitch of margin on each side, and no enlarging beyond 1. Cells spanning 672 need 768, so
    // a width of 480 gives 0.625. The margin also keeps the divisor above zero for a single cell.
    float zoom = std::min({1.f, map->width / (high.x - low.x + 2 * Pitch), map->height / (high.y - low.y + 2 * Pitch)});
    // Moves the wanted middle just far enough to keep first and last in view. With size 480 at
    // zoom 1, reach is 192; cells from -144 to 192 allow a middle from 0 to 48, so a wanted 96
    // becomes 48. The zoom above makes reach at least half the span, so this range is not empty.
    auto middle = [zoom](float wanted, float first, float last, float size) {
        float reach = size / zoom / 2 - Pitch;
        return std::min(std::max(wanted, last - reach), first + reach);
    };
    map->look({middle((player.x + exit.x) / 2, low.x, high.x, map->width), middle((player.y + exit.y) / 2, low.y, high.y, map->height)},
              zoom);
}

Image& qoMazeForceSmallWnd::put(std::string_view sign, MazeSpot at, int z) {
    auto image = make<Image>(fmt::format("ui/image/maze/smallmap/smallmap_{}.png", sign), Pitch, Pitch);
    // Ground tiles on layer 0 get no cell name; signs and the hero are named after their cell.
    image->name = z ? at.key() : "";
    image->put(placeOf(at).x, placeOf(at).y);
    map->content->add(image, z);
    return *image;
}

void qoMazeForceSmallWnd::drawCell(const MazeGridInfo& cell) {
    // Picked by the last two digits of a landmark's id: 203 gives 3 and so "shui". Outside 1 to 5
    // no sign is drawn.
    constexpr const char* elements[] = {"jin", "mu", "shui", "huo", "tu"};
    bool exit = cell.type == EMazeEventType::Exit, visited = cell.state == EMazeEventState::Activate;
    if (exit || cell.isLandmark() || cell.isRevealed()) put("bg", cell.at, 0);
    else if (cell.state == EMazeEventState::Invisible) put("shade", cell.at, 0);

    if (exit) put(cell.isFightExit() ? "chukou" : "ma", cell.at, 1);
    if (!cell.isLandmark()) return;
    // Tested before type and element, so an unrevealed landmark does not give away what it is.
    if (!cell.isRevealed()) put("wenhao", cell.at, 1);
    else if (cell.type == EMazeEventType::NpcFight) put(visited ? "yijiejiu" : "jiejiu", cell.at, 1);
    else if (int element = cell.id % 100; element >= 1 && element <= 5)
        put(elements[element - 1], cell.at, 1).grey = visited ? Yes : AsAbove;
}
