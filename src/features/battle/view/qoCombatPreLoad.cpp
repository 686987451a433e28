/*
 * Collects the picture and skeleton paths of a battle into a queue without duplicates, then works
 * it off bit by bit. start fills tasks, each tick turns one task into textures in fresh, and draw
 * hands these over from the front.
 */
#include "qoCombatPreLoad.h"
#include "engine/Painter.h"
#include "rules/battle/qoBaseSkill.h"
#include "rules/battle/qoEffectTable.h"
#include <set>

// May be called again while tasks still wait, as the window does at a new wave: both queues start
// anew. The set known spares doubles within one call only.
void qoCombatPreLoad::start(const qoCombat& battle) {
    tasks.clear();
    fresh.clear();
    std::set<std::string> known;
    auto need = [&](const std::string& path, int width = 0, int height = 0) {
        if (!path.empty() && known.insert(path).second) tasks.push_back({path, width, height});
    };
    for (const char* word : {"self_pj_red", "enemy_pj_orange", "self_bj_red", "enemy_bj_orange", "self_pj_green", "bj_enemydechp",
                             "bj_selfdechp", "unhit", "died", "mp_up", "mp_down", "killmpback"})
        need("image/combat/bubble/" + std::string(word) + ".png");
    for (int slot = 0; slot < 5; slot++)  // what comes first is needed first
        for (const qoHero* hero : battle.getHeros()) {
            const qoBaseSkill* skill = hero->skill(slot);
            if (!skill) continue;
            auto& row = skill->skillRecord;
            // An id of 0 means that the skill has no such effect, and an id without a row is
            // passed over.
            for (int id : {row.riseEffectId, row.riseAttackEffectId, row.flyEffectId, row.hitEffectId, row.targetEffectId})
                if (auto* effect = id ? qoEffectTable.find(id) : nullptr) need(effect->xkbi);
            if (slot == 1) need("image/combat/bust/" + std::to_string(hero->avatarId) + ".png", 300, 300);
        }
    need("effect/vorl/ui_jusedazhao2/ui_jusedazhao2");
}

void qoCombatPreLoad::tick(float) {
    if (tasks.empty()) return;
    Task task = tasks.front();
    tasks.pop_front();
    if (task.path.ends_with(".png")) return fresh.push_back(Texture::of(task.path, task.width, task.height));
    // A skeleton that doesn't load adds nothing, and its task is gone all the same, so a bad path
    // can't hold up the queue.
    if (Ref<SkeletonData> data = SkeletonData::load(task.path))
        for (auto& piece : data->pieces) fresh.push_back(piece.picture);
}

// The first texture that place() doesn't accept goes to the painter and stays in front until a
// later draw finds it placed. fresh is mutable because this const method empties it.
void qoCombatPreLoad::draw(Painter& painter, const Matrix&, const Paint&) const {
    while (!fresh.empty() && fresh.front()->place()) fresh.pop_front();
    if (!fresh.empty()) painter.soon(*fresh.front());
}
