// The enemy's maze as far as the player knows it, and his party in it. The panel asks the server for each step and plays what
// the answer tells; it decides nothing.
#pragma once
#include "engine/Layout.h"
#include "engine/ZoomMap.h"
#include "qoMazeEarthManager.h"

struct qoMazeEventRecord;

class qoMazeForceLevelPanel : public Node {
public:
    explicit qoMazeForceLevelPanel(ZoomMap& map);
    void gotoForce();
    void refreshChallenge();
    void refreshRoads();
    void centre(float seconds) { lookAt(here, seconds); }
    Point markerPlace() const { return party->toWorld({}); }

    // The player's hand
    void onCell(MazeSpot at);
    void aim(const qoMazeEventRecord& tool);
    void release();          // of a choice, or of a move that nothing will end
    bool isMoveing = false;  // a move, a choice or a scout is under way

    // The server's answers
    void emptyEvent();
    void noEmptyEvent(EMazeEventType kind);
    void flashMoveTool(MazeSpot to);
    void tanluTool();
    void openGridTool();
    Function<void(EMazeEventType kind)> arrived;  // at the end of a step
    Function<void()> released;
private:
    void rideToExit();
    void dressParty();
    void drawCell(const MazeGridInfo& cell);
    void drawLandmark(const MazeGridInfo& cell);
    qoUIAnimation& showEvent(const qoMazeEventRecord& event, MazeSpot at);
    void createEffect(int event, MazeSpot at);
    void onRoad(MazeSpot step);
    void onFinger(MazeSpot step);
    void moveStep(EMazeEventType kind);
    void endStep(EMazeEventType kind);
    void playParty(const char* motion);
    void lookAt(MazeSpot at, float seconds) { map.look(earth->placeOf(at), map.zoom(), seconds); }

    ZoomMap& map;
    Layout ui{"xkbi/mazeMap.xkbi"};
    Ref<qoMazeEarthManager> earth = make<qoMazeEarthManager>();
    Ref<Node> party = ui.node("party"), fightGate = ui.node("fightGate"), roads = ui.node("roads"), fingers = ui.node("fingers");
    Ref<Node> settling = make<Node>();  // times what follows a step
    Ref<qoUIAnimation> explorer = ui.get<qoUIAnimation>("explorer");
    std::vector<Ref<qoUIAnimation>> heroes;
    MazeGrid grid;
    MazeSpot here;
    int aimedTool = 0;
    Uid shownExit = 0;    // of the raid that ends then
    bool riding = false;  // the view is on its way there and back
};
