#include "Scene.h"
#include "base/log.h"
#include "base/trap.h"
#include "client/online/qoWsMsgHandler.h"
#include "engine/Stage.h"
#include "rules/common/constants.h"
#include <algorithm>
#include <utility>

constinit AnyWindow* AnyWindow::first = nullptr;
Ref<Scene> g_Scene;

static int news = 0;
void noteNews() { news++; }

static Scene* sceneOf(int traits) { return traits & OnTop ? &overlay() : g_Scene.get(); }

qoBaseWnd& AnyWindow::open() { return sceneOf(traits)->open(*this, create); }
qoBaseWnd& AnyWindow::made() { return sceneOf(traits)->hold(*this, create); }
qoBaseWnd* AnyWindow::shown() const {
    Scene* scene = sceneOf(traits);
    qoBaseWnd* window = scene ? scene->find(*this) : nullptr;
    return window && window->isShow() ? window : nullptr;
}

Scene& overlay() {
    static Weak<Scene> scene;  // it goes with its stage
    if (!scene) scene = make<Scene>(ZORDER_TOP).get();
    return *scene.get();
}

Scene::Scene(int z) : Node(Stage::Width, Stage::Height) {
    anchor = {};
    ticks = true;
    renew = [] {
        if (qoBaseWnd* window = frontWindow()) window->keepTrue(true);
    };
    g_Stage->root->add(this, z);
}

// Windows come and go, those in front first. Behind a full one that is coming nothing changes until it stands: else the city, or whoever
// has given way, would flash up. Then nothing behind it is drawn.
void Scene::tick(float dt) {
    auto all = children();  // held: one that goes may open, close and free others
    std::ranges::reverse(all);
    bool waits = false, covered = false;
    for (auto& child : all) {
        if (!child->parent()) continue;
        auto& window = static_cast<qoBaseWnd&>(*child);
        window.move(dt, waits, covered);
        bool isFull = window.traits & FullScreen && window.visible && window.isShow();
        (window.isFading() ? waits : covered) |= isFull;
    }
}

void endScene() {
    if (g_Scene) g_Scene->remove();
    g_Scene = nullptr;
}

qoBaseWnd* Scene::find(const AnyWindow& row) const {
    auto found = windows.find(&row);
    return found == windows.end() ? nullptr : found->second.get();
}

qoBaseWnd& Scene::hold(const AnyWindow& row, Ref<qoBaseWnd> (*create)()) {
    auto& window = windows[&row];
    if (!window) {
        window = create();
        window->name = row.name;
        window->traits = row.traits;
        window->modal = !(row.traits & Passing);
        window->init();
    }
    return *window;
}

qoBaseWnd& Scene::open(const AnyWindow& row, Ref<qoBaseWnd> (*create)()) {
    Ref<qoBaseWnd> window = &hold(row, create);
    auto all = shown();
    if (all.empty() || all.back() != window.get()) add(window);
    window->show();
    return *window;
}

std::vector<qoBaseWnd*> Scene::shown() const {
    std::vector<qoBaseWnd*> all;
    for (auto& child : children())
        if (auto* window = static_cast<qoBaseWnd*>(child.get()); window->isShow()) all.push_back(window);
    return all;
}

qoBaseWnd* Scene::top() const {
    for (auto all = shown(); !all.empty(); all.pop_back())
        if (!(all.back()->traits & Passing)) return all.back();
    return nullptr;
}

qoBaseWnd* Scene::full() const {
    for (auto all = shown(); !all.empty(); all.pop_back())
        if (all.back()->traits & FullScreen && all.back()->visible && !all.back()->isFading()) return all.back();
    return nullptr;
}

void Scene::frame(double dt) {
    second += dt;
    bool tick = second >= 1;
    if (tick) second = 0;  // what is beyond the second is dropped, so two never come at once
    bool due = std::exchange(known, news) != news || tick;
    std::vector<Ref<qoBaseWnd>> all;  // held: a window may close, open and free others
    for (auto* window : shown()) all.push_back(window);
    for (auto& window : all) {
        window->keepTrue(due);
        if (!window->visible || !window->isShow()) continue;
        if (window->traits & EveryFrame) trap(window->name, [&] { window->onFrameUpdate(dt); });
        if (tick) trap(window->name, [&] { window->onSecond(); });
    }
}

void Scene::freeWnd() {
    std::erase_if(windows, [](auto& entry) { return entry.second->traits & Heavy && !entry.second->parent(); });
}

qoBaseWnd* frontWindow() {
    qoBaseWnd* above = overlay().top();
    return above || !g_Scene ? above : g_Scene->top();
}

bool isOnTheWay() {
    qoBaseWnd* front = frontWindow();
    return !front || front->isFading() || (g_WsMsgHandler && g_WsMsgHandler->owesAnswer());
}

void closeWithAllOverIt(qoBaseWnd& window) {
    for (auto all = g_Scene->shown(); !all.empty() && all.back() != &window; all.pop_back()) all.back()->hide();
    window.hide();
}

static bool leaveBy(qoBaseWnd* window, std::initializer_list<const char*> ways) {
    for (auto* way : ways)
        if (auto* button = dynamic_cast<Button*>(findNode(window, way).get()); button && button->shown()) {
            g_Stage->tap(button->toWorld({button->width / 2, button->height / 2}));
            return true;
        }
    return false;
}

void goBack() {
    qoBaseWnd* window = frontWindow();
    if (!window || window->putAway()) return;
    if (leaveBy(window, {"known", "close", "back", "btnKnow", "finish", "left"})) return;  // left: of a question, which says no
    if (window->traits & Outside) {
        g_Stage->tap({1, Stage::Height - 1});  // above what lies along the foot
        return;
    }
    // of settlements, of a hero who has been won, of a battle and its pause, and after a mishap
    leaveBy(window, {"btnReturn", "btnClose", "btnOk", "btnsureTen", "btnsure", "btnTouch", "btnPause", "btnResume", "wayOut"});
}

bool tap(std::string_view path) {
    qoBaseWnd* window = frontWindow();
    auto node = window ? findNode(window, path) : nullptr;
    if (!node) {
        echoError("warning: nothing to tap: " + std::string(path));
        return false;
    }
    g_Stage->tap(node->toWorld({node->width / 2, node->height / 2}));
    return true;
}

void dismissOverlay() {
    for (auto* row = AnyWindow::first; row; row = row->next) {
        qoBaseWnd* window = overlay().find(*row);
        if (!window || window->traits & Lasting) continue;
        window->hide(false);
        window->remove();         // also one that was fading
        window->traits |= Heavy;  // which is what a scene frees
    }
    overlay().freeWnd();
}
