// The player's own maze as the server holds it, and how it has fared.
#include "client/ui/Window.h"
#include "engine/ZoomMap.h"
#include "mazeDisplay.h"
#include "qoMazeEarthManager.h"
#include "qoMazeHandler.h"
#include <optional>

class qoMazeSelfWnd : public qoBaseWnd {
public:
    void init() override;
    // Opens the village before hiding itself, and returns true to say that the back key has been
    // dealt with.
    bool onBack() override {
        showMazeMainWnd();
        hide();
        return true;
    }
    void present();
    void refresh() override;
private:
    std::optional<Layout> ui;
    Ref<ZoomMap> map;
    Ref<qoMazeEarthManager> earth = make<qoMazeEarthManager>();
};

static Window<qoMazeSelfWnd> window("MazeSelf", FullScreen);
void showMazeSelfWnd() { window.show().present(); }

void qoMazeSelfWnd::init() {
    ui = load("xkbi/mazeSelf.xkbi");
    map = bindMazeMap(*ui, 0.5f);
    map->content->add(earth);
    ui->onTap("btnDesign", [this] {
        showMazeDesignWnd();
        hide();
    });
}

// Only an arrival moves the view to the entry, at the zoom the map already has. A later refresh
// leaves the view where he dragged it.
void qoMazeSelfWnd::present() {
    refresh();
    map->look(earth->placeOf(mazeEntry), map->zoom());
}

void qoMazeSelfWnd::refresh() {
    MazeGrid grid(kMazeHandler->mazeSelfMapInfo["SelfMazeMap"]);
    earth->resetGrid();
    // The entry gets its walls apart from the loop, so they are drawn even when the server's map
    // is empty and the loop has no cells to visit.
    earth->showWalls(grid, mazeEntry);
    for (auto& cell : grid) earth->showWalls(grid, cell.at);
    earth->showDesign(grid);
    showMazeDefence(*ui);
}
