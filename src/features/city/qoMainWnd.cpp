// The player's home: his city, and around it all that he comes back to.
#include "city.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "features/rank/msg_Rank.h"
#include "newFunctions.h"
#include "qoMainMenu.h"
#include "qoMainScene_Hero.h"
#include "qoMainTip.h"
#include "qoMainWnd_Building.h"
#include "qoMainWnd_Info.h"
#include "qoMainWnd_Scene.h"
#include "qoMainWnd_Shortcut.h"
#include "rules/common/constants.h"
#include <optional>

class qoMainWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void onSecond() override;
    void onFrameUpdate(double) override;
    bool onBack() override { return false; }
    Ref<qoBuildingCommon> getBuilding(EBuildingType type) const;
    Ref<qoMainWnd_Scene> mainScene;
private:
    void dim();
    void flyIn();
    struct Side {  // dimmedBy: the mildest veil that hides it
        Ref<Node> node;
        Point rest, away;
        int dimmedBy;
    };
    std::vector<Side> sides;  // the panels, and where they come from
    std::vector<Ref<qoBuildingCommon>> buildings;
    std::optional<Walkers> walkers;
    std::optional<qoMainWnd_Info> mainInfo;
    std::optional<qoMainMenu> mainMenu;
    std::optional<qoMainWnd_Shortcut> mainShortcut;
    std::optional<qoMainTip> mainTip;
    // Whether the city was covered in the frame before; it shows when the cover has just gone.
    bool wasCovered = false;
};

static Window<qoMainWnd> window("Main", FullScreen | EveryFrame, showMain);
void showMain() {
    auto& home = window.show();
    home.setZ(-1);
    home.refresh();
}

// Goes down the whole tree and collects the picture of each image and button, at the size of its
// node. Nodes without a path add nothing themselves, but their children are still visited.
static void gather(const Node& node, std::vector<Ref<Texture>>& all) {
    std::string path;
    if (auto* image = dynamic_cast<const Image*>(&node)) path = image->path;
    if (auto* button = dynamic_cast<const Button*>(&node)) path = button->picture;
    if (!path.empty()) all.push_back(Texture::of(path, int(node.width), int(node.height)));
    for (auto& child : node.children()) gather(*child, all);
}

std::vector<Ref<Texture>> mainPictures() {
    std::vector<Ref<Texture>> all;
    // refresh sets pictures too, such as the offers on the houses, so it has to come before the
    // gathering.
    window.get().refresh();
    gather(window.get(), all);
    return all;
}

Ref<Node> showBuilding(EBuildingType type) {
    // A house without a record can't be turned to, but is still looked up and returned if it
    // stands in the city.
    if (auto* record = buildingConfig(type)) window.get().mainScene->rotateScene(record->rotate, true);
    return window.get().getBuilding(type);
}

bool isOnlyMainVisible() {
    if (!window.shown()) return false;
    // Windows may lie in the game's scene or in the overlay, so both are searched. Those marked as
    // Passing don't count as covering the city.
    for (Scene* scene : {g_Scene.get(), &overlay()})
        for (auto* other : scene->shown())
            if (other != window.shown() && !(other->traits & Passing)) return false;
    return true;
}

void qoMainWnd::init() {
    Layout ui = load("xkbi/main.xkbi");
    mainScene = make<qoMainWnd_Scene>();
    ui.node("map")->add(mainScene);
    // The scene must be built by now, as its houses are made with it. The cast finds the leaders'
    // terrace as well, which is a kind of house.
    for (auto& child : mainScene->earth->children())
        if (auto* building = dynamic_cast<qoBuildingCommon*>(child.get())) buildings.push_back(building);
    std::vector<Point> doors;
    // A walker needs at least four doors to set out, so the layout's doors can't be cut down
    // freely.
    for (int i = 1; i <= 5; i++) {
        auto door = mainScene->ui.node("door" + std::to_string(i));
        doors.push_back({door->x, door->y});
    }
    walkers.emplace(mainScene->ui.node("street"), doors);
    mainInfo.emplace(ui);
    mainMenu.emplace(ui);
    mainShortcut.emplace(ui.node("shortcut"));
    mainTip.emplace(ui);
    // The place in the layout is taken as the place of rest, so this must run before flyIn moves
    // the panels away.
    auto side = [&](const char* name, Point away, int dimmedBy) {
        auto node = ui.node(name);
        sides.push_back({node, {node->x, node->y}, away, dimmedBy});
    };
    side("head", {-340, 0}, DarkAll);
    side("badges", {-340, 0}, DarkAll);
    side("money", {0, 90}, DarkHead);
    side("menu", {0, -170}, Dark);
    side("btnChat", {-120, 0}, DarkAll);
    side("shortcut", {420, 0}, Dark);
    flyIn();
    auto isFirst = [] { return Value(g_GameData["SelfArenaInfo"]["ArenaBaseInfo"]["Rank"].num() == 1); };
    askAnew(isFirst, [] { WS_Rank_Arena_Req(true); });  // then he stands on the terrace himself
}

// Gives an empty reference if no house has that number.
Ref<qoBuildingCommon> qoMainWnd::getBuilding(EBuildingType type) const {
    for (auto& building : buildings)
        if (building->number == type) return building;
    return {};
}

void qoMainWnd::refresh() {
    for (auto& building : buildings) building->refresh();
    mainInfo->refresh();
    mainMenu->refresh();
    mainShortcut->refresh();
}

void qoMainWnd::onSecond() {
    // Under a cover the walkers aren't sent out and the herald's seconds stand still.
    if (covered) return;
    walkers->onSecond();
    mainTip->onSecond();
}

void qoMainWnd::onFrameUpdate(double) {
    // Reads the old state and stores the new one in a single step, so flyIn starts just in the
    // frame in which the cover goes.
    if (std::exchange(wasCovered, covered) && !covered) flyIn();
    kNewFunctions->checkNewFunction();
    if (!covered) dim();
}

// What pop-ups leave to be seen of it, by the strictest of them.
void qoMainWnd::dim() {
    int traits = 0;
    for (auto* shown : g_Scene->shown())
        if (shown != this) traits |= shown->traits;
    // A veil may consist of several bits, and lies only if each of them is set: of a veil 6,
    // traits 2 are not enough, while 2 and 4 from two windows together are.
    auto lies = [traits](int veil) { return (traits & veil) == veil; };
    constexpr float SpeechHeight = 200;
    bool speech = shownWindow("GuideTalk");  // it lies over what stands at the foot
    for (Side& side : sides) {
        bool barred = g_IOSTSCheck && side.node->name == "shortcut";  // a store's reviewers see no offers
        // The place of rest is asked, not the present one, as the panel may still be flying in.
        side.node->visible = !barred && !lies(DarkAll) && !lies(side.dimmedBy) && !(speech && side.rest.y < SpeechHeight);
    }
}

// The panels come in from their sides when the city is seen again.
void qoMainWnd::flyIn() {
    for (auto& [node, rest, away, dimmedBy] : sides) {
        node->stop();
        // Starts from the place of rest and not from where the panel is, so an interrupted flight
        // doesn't shift it: the head begins 340 to the left and is home after 0.35 seconds.
        node->put(rest.x + away.x, rest.y + away.y);
        node->run().moveTo(rest.x, rest.y, 0.35f).ease(Out, 3);
    }
}
