#include "qoCombatScene.h"
#include "base/Store.h"
#include "base/log.h"
#include "engine/Controls.h"

#include "rules/campaign/qoSceneTable.h"

qoCombatScene::qoCombatScene() : Node(1480, 720), tremor(make<Skeleton>("effect/vorl/doudong/doudong")) {
    anchor = {0, 0};
    ticks = true;
}

bool qoCombatScene::load(int sceneId) {
    clear();
    add(tremor);
    const qoSceneRecord* record = qoSceneTable.find(sceneId);
    if (!record) {
        echoError("warning: invalid sceneId: " + std::to_string(sceneId));
        return false;
    }
    constexpr float Margin = 20;  // so that no edge is seen when the ground shakes
    auto ground = make<Image>(record->bg, 1480 + 2 * Margin, 720 + 2 * Margin);
    ground->put(740, record->bgY > 0 ? float(record->bgY) : 360);
    add(ground, Ground);
    for (auto& layer : record->layers) {
        Ref<Node> node;
        if (layer.path.ends_with(".png") || layer.path.ends_with(".jpg")) node = make<Image>(layer.path);
        else {
            auto life = make<Skeleton>(layer.path);
            life->play("animation", true);
            node = life;
        }
        node->put(layer.x != 0 ? float(layer.x) : 740, layer.y != 0 ? float(layer.y) : 360);
        node->scale = layer.scale > 0 ? float(layer.scale) : 1;
        add(node, layer.front ? Front : Far);
    }
    return true;
}

static std::string shakeKey() {
    return qoGameCore::getConfigValue("account") + "_" + qoGameCore::getConfigValue("lastServerId") + "_shake";
}
bool qoCombatScene::isShakeEnabled() { return qoGameCore::getConfigValue(shakeKey()) != "1"; }
void qoCombatScene::setShakeEnabled(bool on) { qoGameCore::setConfigValue(shakeKey(), on ? "0" : "1"); }

void qoCombatScene::shake(float how) {
    if (!isShakeEnabled()) return;
    strength = how;
    tremor->play("animation", false, 1.2f);
}

void qoCombatScene::tick(float) {
    if (strength == 0) return;
    Point by = tremor->bone("bone");
    put(by.x * strength, by.y * strength);
    if (tremor->complete()) {
        put(0, 0);
        strength = 0;
    }
}
