// The player's home: his city, and around it all that he comes back to.
#include "city.h"
#include "qoMainMenu.h"
#include "qoMainWnd_Building.h"
#include "qoMainWnd_Info.h"
#include "qoMainWnd_Scene.h"
#include "player/qoSelf.h"
#include "ui/Scene.h"
#include <optional>

class qoMainWnd : public qoBaseWnd {
public:
    void init() override;
    void onSecond() override;
    void onFrameUpdate(double) override;
    bool onBack() override { return false; }
    Ref<qoMainWnd_Scene> mainScene;
private:
    void dim();
    void flyIn();
    struct Side { Ref<Node> node; Point rest, away; };
    std::vector<Side> sides;                         // the panels, and where they come from
    std::vector<Ref<qoBuildingCommon>> buildings;
    std::optional<qoMainWnd_Info> mainInfo;
    std::optional<qoMainMenu> mainMenu;
    // What covered was in the last frame, so that onFrameUpdate() can tell when the cover goes.
    bool wasCovered = false;
};

static void look();
static Window<qoMainWnd> window{"Main", FullScreen | EveryFrame, look};
void showMain() { window.show().setZ(-1); }

void qoMainWnd::init() {
    Layout ui = load("xkbi/main.xkbi");
    mainScene = make<qoMainWnd_Scene>();
    ui.node("map")->add(mainScene);
    // The buildings are found among the children of earth, so the scene has to be made before this
    // loop.
    for (auto& child : mainScene->earth->children())
        if (auto* building = dynamic_cast<qoBuildingCommon*>(child.get())) buildings.push_back(building);
    mainInfo.emplace(ui);
    mainMenu.emplace(ui);
    // The offsets are relative to each panel's place in the layout. That place is stored now,
    // before flyIn() moves the nodes.
    for (auto [name, away] : {std::pair{"head", Point{-340, 0}}, {"badges", {-340, 0}}, {"money", {0, 90}}, {"menu", {0, -170}}}) {
        auto node = ui.node(name);
        sides.push_back({node, {node->x, node->y}, away});
    }
    for (Event event : {Event_Update_BaseInfo, Event_Update_Formation, Event_Office_Ack}) on(event, [this] { mainInfo->refresh(); });
    on(Event_TargetTask_Award, [this] { mainMenu->refresh(); });
    // Fills the panels at once instead of leaving them until the next second's tick.
    onSecond();
    flyIn();
}

void qoMainWnd::onSecond() {
    if (covered) return;
    for (auto& building : buildings) building->refresh();
    mainInfo->onSecond();
    mainMenu->onSecond();
}

void qoMainWnd::onFrameUpdate(double) {
    // True only in the frame in which the cover goes: the exchange yields the old true while
    // covered is already false.
    if (std::exchange(wasCovered, covered) && !covered) flyIn();
    if (!covered) dim();
}

// What pop-ups leave to be seen of it, by the strictest of them.
void qoMainWnd::dim() {
    int traits = 0;
    for (auto* shown : g_Scene->shown()) if (shown != this) traits |= shown->traits;
    // The traits of all other windows are joined, so one strict window is enough. DarkAll and
    // DarkHead count only when every bit of their mask is set.
    bool dark = traits & Dark, all = (traits & DarkAll) == DarkAll, money = (traits & DarkHead) != DarkHead;
    // Without Dark all panels show. Dark alone hides the menu, DarkHead the money too, and DarkAll
    // everything.
    for (auto& [node, rest, away] : sides) node->visible = !dark || (!all && (node->name == "money" ? money : node->name != "menu"));
}

// The panels come in from their sides when the city is seen again.
void qoMainWnd::flyIn() {
    for (auto& [node, rest, away] : sides) {
        // An earlier flight may still be running and would pull against the new one. Start and end
        // come from rest, not from where the node is now, so a broken-off flight shifts nothing.
        node->stop();
        node->put(rest.x + away.x, rest.y + away.y);
        node->run().moveTo(rest.x, rest.y, 0.35f).ease(Out, 3);
    }
}

static void look() {
    // The sample player is filled in only while there is no role name, so data already loaded
    // stays as it is.
    if (!g_GameData["BaseInfo"]["RoleName"]) {
        Value data{{"BaseInfo", {{"PlayerId", 1}, {"RoleName", "常山赵子龙"}, {"Level", 38}, {"VipLevel", 8}, {"HeadId", 2002}, {"Exp", 4200}}},
                   {"Wealth", {{"Gold", 3560000}, {"Diamond", 12860}, {"Food", 84200}, {"Tili", 96}}}, {"CapacityInfo", {{"Tili", 120}}}, {"Formation", {{"FV", 128640}}}};
        for (auto [key, value] : data.fields()) g_GameData.set(key, value);
    }
    showMain();
}
