#include "Broadcast.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "engine/Rich.h"
#include "engine/Stage.h"
#include "features/items/qoMoneyPanel.h"
#include "qoChatHandler.h"
#include <algorithm>
#include <utility>

namespace {

class BroadcastWnd : public qoBaseWnd {
public:
    void init() override;
    void onHide() override {
        text->stop();
        moving = strip->visible = false;
    }
    void play(const std::string& text);
    void onFrameUpdate(double) override {
        if (!moving) return;
        qoBaseWnd* front = frontWindow();
        if (front && !front->isFading() && std::exchange(over, front) != front) makeWay();
        waitForOthers();
    }
    void onSecond() override {
        if (moving) makeWay();
        g_Broadcast.next(0);
    }
    bool moving = false;
    Ref<Node> all;
private:
    void makeWay();
    void waitForOthers();
    Ref<Node> strip;
    Point home;
    Ref<Rich> text;
    qoBaseWnd* over = nullptr;  // the window in front, once it has opened; only compared
};
Window<BroadcastWnd> window("Broadcast", Passing | OnTop | EveryFrame);

}

void qoBroadcast::refresh(const Value& notice) {
    if (!g_Self || g_Self->getName().empty()) return;
    if (int copy = notice["SysChat"].num(); (copy == 1 || copy == 2) && notice["Repeat"].num() > 0)
        kChatHandler->onNewChatNtf(
            {{"ChatType", copy == 1 ? EChatType::ESystem : EChatType::ELegion},
             {"scroll", 1},
             {"Content", notice["Content"].text()},
             {"Tm", notice["Tm"].real()}});
    constexpr size_t most = 49;
    for (int i = 0; i < std::min(notice["Repeat"].num(), int(most)); i++)
        notices.push_back({notice["Priority"].num(), notice["Tm"].real() + notice["Interval"].real() * i, notice["Content"].text()});
    std::ranges::stable_sort(notices, [](const Notice& a, const Notice& b) {
        return a.priority != b.priority ? a.priority < b.priority : a.due < b.due;
    });
    if (notices.size() > most) notices.resize(most);
    next();
}

void qoBroadcast::next(double early) {
    if (!g_Self || g_Self->getName().empty() || shownWindow("Loading")) return;
    double now = std::ceil(kTimeHandler->getServerTime());
    auto due = std::ranges::find_if(notices, [&](const Notice& notice) { return notice.due - early <= now; });
    if (due == notices.end()) {
        if (!notices.empty()) window.show();  // it looks again every second
        return;
    }
    BroadcastWnd& strip = window.show();
    if (strip.moving) return;
    std::string text = due->text;
    notices.erase(due);
    strip.play(text);
}

void qoBroadcast::clear() {
    notices.clear();
    setBroadCastVisible(true);
    window.hide();
}

void qoBroadcast::setBroadCastVisible(bool visible) { window.get().all->visible = visible; }

void BroadcastWnd::init() {
    Layout ui = load("xkbi/broadcast.xkbi");
    all = ui.root();
    strip = ui.node("strip");
    text = ui.get<Rich>("text");
    strip->visible = false;
    home = {strip->x, strip->y};
}

// Buttons, bars and titles, be they written or painted; in a pop-up also names. A button as high as the stage is only there for a tap
// anywhere.
static bool isToBeSeen(const Node& node, bool isPopUp) {
    const float smallest = isPopUp ? 24 : 34;
    constexpr const char* painted[] = {"image/title/", "image/balance/", "crossserver_result"};
    if (node.height >= Stage::Height) return false;
    auto* label = dynamic_cast<const Label*>(&node);
    auto* image = dynamic_cast<const Image*>(&node);
    return dynamic_cast<const Button*>(&node) || dynamic_cast<const Bar*>(&node) ||
           (label && label->style.size >= smallest && !label->text.empty()) ||
           (image && std::ranges::any_of(painted, [&](auto* name) { return image->path.find(name) != std::string::npos; }));
}

// The money above the tabs of a full window isn't what he looks for there: it can be read again in a moment.
static bool isTaken(const Node& node, const Box& place, bool isPopUp) {
    if (!node.visible || dynamic_cast<const qoMoneyPanel*>(&node)) return false;
    const float rim = dynamic_cast<const Image*>(&node) ? 12 : 0;  // where a painted stroke runs out
    Point low = node.toWorld({rim, rim}), high = node.toWorld({node.width - rim, node.height - rim});
    if (isToBeSeen(node, isPopUp) && place.meets({low.x, low.y, high.x - low.x, high.y - low.y})) return true;
    return !node.cuts() && std::ranges::any_of(node.children(), [&](auto& child) { return isTaken(*child, place, isPopUp); });
}

// A window may name the place for it by a node "placeOfNews". In others it goes out of the way of tabs, which stand at the same height: above
// them, beside the title, or to where a pop-up leaves room.
void BroadcastWnd::makeWay() {
    strip->put(home.x, home.y);
    qoBaseWnd* front = frontWindow();
    Box place = strip->bounds();
    if (!front) return;
    auto moveTo = [&](Point at) { strip->put(home.x + at.x - place.x, home.y + at.y - place.y); };
    if (auto kept = findNode(front, "placeOfNews")) return moveTo(kept->toWorld({0, 0}));
    constexpr float Rim = 4;  // of the strip, which hides nothing
    bool isPopUp = !(front->traits & FullScreen);
    auto isFree = [&](Point at) { return !isTaken(*front, {at.x, at.y + Rim, place.width, place.height - 2 * Rim}, isPopUp); };
    if (isFree({place.x, place.y})) return;
    float edge = g_Stage->seen().x, left = edge + 8, besideTitle = edge + place.x, top = Stage::Height - place.height + Rim;
    std::vector<Point> ways{{besideTitle, top}, {left, place.y}};
    if (isPopUp) ways = {{left, place.y}, {place.x, 0}, {place.x, top}, {left, top}};  // above, greater power may be told
    if (auto free = std::ranges::find_if(ways, isFree); free != ways.end()) moveTo(*free);
}

// In a fight it would cover the plate of a boss and then the result, and beside a title what tells there of greater power: it stops until that
// is over.
void BroadcastWnd::waitForOthers() {
    auto* rise = shownWindow("FightPowerUp");
    bool waits = shownWindow("Combat") || (rise && isTaken(*findNode(rise, "power"), strip->bounds(), false));
    strip->visible = !waits;
    text->speed = waits ? 0 : 1;
}

// In from the right, a pause to read its beginning, then out to the left.
void BroadcastWnd::play(const std::string& words) {
    moving = true;
    makeWay();
    waitForOthers();
    text->stop();
    text->showLine(words);
    float wide = std::max(650.f, text->text.x), y = text->y;
    text->put(strip->width, y);
    text->run().moveTo(70, y, 0.25f).ease(Out).wait(2.5f).moveTo(-wide, y, 5 * wide / 600).then([this] {
        moving = strip->visible = false;
        g_Broadcast.next();
        if (!moving && !g_Broadcast.waiting()) hide();
    });
}
