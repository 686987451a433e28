/*
 * Builds a battlefield from a row of config/scene and shakes it. load places the ground, the
 * foreground pictures and the listed layers, each at a depth taken from its record. shake starts
 * an animation on the skeleton tremor, and tick copies the movement of its bone to the whole node
 * until the animation is complete. A strength other than zero is the sign that a shake is under
 * way.
 */
#include "qoCombatScene.h"
#include "base/Store.h"
#include "base/log.h"
#include "client/online/qoLogin.h"
#include "engine/Controls.h"
#include "rules/common/keyed.h"
#include <algorithm>

qoCombatScene::qoCombatScene() : Node(1480, 720), tremor(make<Skeleton>("effect/vorl/doudong/doudong")) {
    anchor = {0, 0};
    ticks = true;
}

// In the records the ground lies at -1000000 and the pictures before everybody near 10000000; the figures have 1 to 123.
static int depthOf(const Value& zorder) {
    constexpr double Lowest = -1000000, Foreground = 10000000 - 100, LastFigure = 123;
    double z = zorder.real();
    // Keeps the order of the records within Far to Stones - 1: -999990 becomes -900 + 10 - 1 =
    // -891, while -1000000 would give -901 and is held at -900. The clamp works on doubles, so the
    // cast to int can't overflow.
    if (z < 0) return int(std::clamp(double(Far) + z - Lowest - 1, double(Far), double(Stones) - 1));
    if (z <= LastFigure) return z > 0 ? Figures : Stones;
    return int(std::clamp(double(Front) + z - Foreground, double(Front), double(Veil) - 1));
}

static Ref<Node> layerOf(const Value& layer) {  // one that moves, or a picture; nothing where it is neither
    if (layer["json"] && layer["atlas"] && layer["sequenceName"]) {
        std::string path = layer["json"].text();
        // A path without ".json" stays whole, since rfind then gives npos.
        auto life = make<Skeleton>(path.substr(0, path.rfind(".json")));
        life->play(layer["sequenceName"].text(), true);
        return life;
    }
    if (layer["sprite"].text().empty()) return nullptr;
    auto picture = make<Image>(layer["sprite"].text());
    picture->mask(layer["spriteMask"].text());
    return picture;
}

bool qoCombatScene::load(int sceneId) {
    clear();
    // Cleared before the row is looked up: after a failed load moveTo finds no ground and leaves
    // it alone.
    ground = nullptr;
    add(tremor);
    Value record = keyed("config/scene").find("id", sceneId);
    if (!record) {
        echoError("warning: invalid sceneId: " + std::to_string(sceneId));
        return false;
    }
    constexpr int Arena = 6;
    constexpr float Spare = 1.03f;  // so that it can shake
    ground = make<Image>(record["bg"].text());
    // A ground 740 wide gives scale 2 and is itself drawn at 2.06, so 1524.4 wide: 22.2 to spare
    // on each side. The max keeps a width of zero from dividing.
    float scale = 1480 / std::max(ground->width, 1.f);  // of all its pictures
    middle = {740, sceneId == Arena ? 710 - ground->height / 2 : 360};
    ground->put(middle.x, middle.y);
    ground->scale = scale * Spare;
    add(ground, Ground);
    for (std::string name : {"fg", "fg1", "fg2"}) {
        if (record[name].text().empty()) continue;
        auto picture = make<Image>(record[name].text());
        picture->put(float(record[name + "PosX"].real()), float(record[name + "PosY"].real()));
        picture->scale = scale;
        add(picture, Front);
    }
    for (Value layer : record["layerList"]) {
        Ref<Node> node = layerOf(layer);
        if (!node) continue;
        // Half a position counts as none: the layer then goes to the middle of the screen.
        bool placed = layer["posX"] && layer["posY"];
        node->put(placed ? float(layer["posX"].real()) : 740, placed ? float(layer["posY"].real()) : 360);
        node->scale = scale * (layer["scale"] ? float(layer["scale"].real()) : 1);
        add(node, depthOf(layer["zorder"]));
    }
    return true;
}

static std::string shakeKey() { return g_Login.account + "_" + qoGameCore::getConfigValue("lastServerId") + "_shake"; }
// The stored "1" means switched off, so a player who never chose has the shaking on.
bool qoCombatScene::isShakeEnabled() { return qoGameCore::getConfigValue(shakeKey()) != "1"; }
void qoCombatScene::setShakeEnabled(bool on) { qoGameCore::setConfigValue(shakeKey(), on ? "0" : "1"); }

void qoCombatScene::shake(float how) {
    if (!isShakeEnabled()) return;
    strength = how;
    tremor->play("animation", false, 1.2f);
}

// The ground goes along only as far as it covers the screen.
void qoCombatScene::moveTo(Point offset) {
    put(offset.x, offset.y);
    if (!ground) return;
    // Holds the middle of a ground longer than the screen where no edge comes into view. With
    // 1524.4 on 1480 it stays between 717.8 and 762.2. An offset of 40 would bring it to 780, so
    // it is held at 762.2 and put at 722.2 within the moved node.
    auto held = [](float at, float length, float side) { return length > side ? std::clamp(at, side - length / 2, length / 2) : at; };
    ground->put(held(middle.x + offset.x, ground->width * ground->scale, width) - offset.x,
                held(middle.y + offset.y, ground->height * ground->scale, height) - offset.y);
}

void qoCombatScene::tick(float) {
    if (strength == 0) return;
    Point by = tremor->bone("bone");
    moveTo({by.x * strength, by.y * strength});
    if (tremor->complete()) {
        // Back to rest exactly, whatever the bone's last position was; strength falls to zero so
        // that later ticks do nothing.
        moveTo({0, 0});
        strength = 0;
    }
}
