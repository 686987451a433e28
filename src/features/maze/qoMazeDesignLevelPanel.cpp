/*
 * Turns taps on the map into changes of a maze design and redraws the land after them. A tap is
 * first given to touched(), which settles the cell that is meant, then to openEarth(), which hands
 * it to the editor of the current step and rebuilds tiles and highlights from the design. Nothing
 * is saved here: the owner of the panel works on the same design, passes in what is left of the
 * limit and stores the result.
 */
#include "qoMazeDesignLevelPanel.h"
#include "client/ui/bubble.h"
#include "engine/Controls.h"
#include "maze.h"
#include <algorithm>
#include <cmath>

using Type = EMazeEventType;

qoMazeDesignLevelPanel::qoMazeDesignLevelPanel() {
    earth->tint = rgb(0xA0ACA4);  // in shade, so that the cells on offer stand out
    add(earth);
    add(highlights);
    highlights->run().fadeTo(0.7f, 0.9f).ease(InOut).fadeTo(1, 0.9f).ease(InOut).repeat();
}

// The order counts: the whole land becomes woods, the design lays its roads over them, and only
// then can the woods be darkened by their distance from a road.
void qoMazeDesignLevelPanel::refreshEarth() {
    earth->resetGrid(MazeTile::Block);
    earth->showDesign(design.map);
    earth->darkenWoods();
    refreshCanDig();
}

void qoMazeDesignLevelPanel::highlight(MazeSpot at, const char* picture, Color tint) {
    auto light = make<Image>(picture, 150, 150);
    light->name = at.key();
    light->tint = tint;
    light->put(earth->placeOf(at).x, earth->placeOf(at).y);
    highlights->add(light);
}

void qoMazeDesignLevelPanel::refreshCanDig() {
    highlights->clear();
    if (design.step >= EMazeStep::EventDesign) return;
    if (design.step == EMazeStep::ExitDesign || tool == Build) {
        for (MazeSpot at : design.map.frontier()) highlight(at, "image/maze/earth/dig.png");
        return;
    }
    // Only restoring in the road step comes this far. Cells missing from distances() are lit in
    // red, as removing a road in the middle can cut off others.
    auto linked = design.map.distances();
    for (auto& cell : design.map)
        if (cell.at != mazeEntry) highlight(cell.at, "image/maze/earth/fill.png", linked.contains(cell.at) ? rgb(0xFFFFFF) : rgb(0xFF715F));
}

void qoMazeDesignLevelPanel::dim(bool isUsedUp) {
    bool restores = design.step == EMazeStep::PathDesign && tool == Restore;
    // Restoring stays lit at the limit, because it frees roads again: with 20 of 20 laid, building
    // turns grey and restoring doesn't.
    highlights->grey = isUsedUp && !restores ? Yes : AsAbove;
}

bool qoMazeDesignLevelPanel::isOffered(MazeSpot at) const { return std::ranges::count(design.map.frontier(), at); }

MazeSpot qoMazeDesignLevelPanel::touched(Point place, float reach) const {
    MazeSpot at = qoMazeEarthManager::spotAt(place);
    if (design.step >= EMazeStep::EventDesign || design.map.find(at) || isOffered(at)) return at;
    // This helps only when zoomed out. A cell ends 80 from its middle, so a reach of 30 changes
    // nothing, while one of 100 also accepts taps up to 20 outside an offered cell.
    for (MazeSpot offer : design.map.frontier()) {
        Point middle = qoMazeEarthManager::placeOf(offer);
        if (std::abs(middle.x - place.x) <= reach && std::abs(middle.y - place.y) <= reach) return offer;
    }
    return at;
}

void qoMazeDesignLevelPanel::openEarth(MazeSpot at, int left) {
    if (at == mazeEntry || !at.inside()) return;
    if (design.step == EMazeStep::PathDesign) editPath(at, left);
    if (design.step == EMazeStep::ExitDesign) editExit(at);
    if (design.step == EMazeStep::EventDesign) editTrap(at, left);
    refreshEarth();
}

void qoMazeDesignLevelPanel::editPath(MazeSpot at, int left) {
    if (tool == Restore) return design.map.remove(at);
    if (!isOffered(at)) return showBubble("修路只能放置在高亮处。");
    if (left <= 0) return showBubble("挖掘数已达上限，不可继续挖掘。");
    design.map.put({at});
}

void qoMazeDesignLevelPanel::editExit(MazeSpot at) {
    auto* exit = design.map.exit();
    if (exit && exit->at == at) return design.map.remove(at);
    if (!isOffered(at)) return showBubble("出口只能放置在高亮处。");
    if (!exit) design.map.put({at, Type::Exit});
}

void qoMazeDesignLevelPanel::editTrap(MazeSpot at, int left) {
    auto* cell = design.map.find(at);
    if (!cell) return showBubble("陷阱只能放置在道路上。");
    if (!cell->isRoad()) return;
    // Removal comes before the limit, so a design that exceeds it can be brought back. A new trap
    // is only chosen from here; makeDebuff() of the window lays it.
    if (cell->hasEvent()) cell->type = Type::Empty;
    else if (left <= 0) showBubble("防御值超标。");
    else showMazeSelectWnd(at.x, at.y);
}
