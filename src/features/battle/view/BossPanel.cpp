/*
 * Draws a boss's health, rage and great skill, the red edge of danger and the call before a boss.
 * refresh() takes the boss from the battle and forgets what was shown, so that updateHp() sets
 * every bar anew. From then on update() compares the battle with the last values and starts a
 * glide or fade only on a change. makeRoom() sets a time during which update() keeps the panel
 * faded out.
 */
#include "BossPanel.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/heldCard.h"
#include "client/ui/qoIconHelper.h"
#include "rules/battle/qoCombat.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <cmath>

BossPanel::BossPanel(const Layout& ui)
    : panel(ui.node("boss")), target(ui.node("target")), danger(ui.node("danger")), call(ui.node("bossWarning")),
      skill(ui.node("bossSkill")), detail(ui.node("skillDetail")), name(ui.label("lbBossName")), skillName(ui.label("lbSkillName")),
      skillDesc(ui.label("lbSkillDesc")), icon(ui.image("iconSkill")), icon2(ui.image("iconSkill2")), below(ui.bar("bossBelow")),
      above(ui.bar("bossHp")), rage(ui.bar("bossMp")), section(ui.digits("lbBossHpSection")) {
    openWhileHeld(*ui.button("btnBossSkill"), detail, [this] { detail->visible = true; });
}

void BossPanel::refresh(const qoCombat& battle) {
    boss = battle.getBossHero();
    detail->visible = false;
    // Values that no running battle gives: updateHp() never counts fewer than one layer, so 0
    // makes it set up the pictures again.
    lastLayer = 0;
    lastRage = -1;
    lastPart = -1;
    if (!boss) return;
    int id = boss->heroRecord->skillId[1];
    name->show(boss->name);
    skill->visible = !boss->isStatue();
    for (auto& shown : {icon, icon2}) shown->show(qoIconHelper::getSkillIconPath(id));
    if (auto* row = qoHeroSkillTable.find(id)) {
        skillName->show(row->name);
        skillDesc->show(row->descBase);
    }
    updateHp(battle);
}

// How many layers the health is split into. updateHp() divides by it, so no case may give 0.
static int sectionsOf(const CombatStart& start) {
    switch (start.type) {
    case COMBAT_TYPE_FRIENDBOSS: return start.bossDegree == 2 ? 15 : 10;
    case COMBAT_TYPE_LEGIONBOSS:
    case COMBAT_TYPE_WORLDBOSS: return 50;
    case COMBAT_TYPE_GMTIMEFORCE: return 10;
    default: return 2;
    }
}
// Sections 1 to 5 give pictures 1 to 5, and 6 begins again at 1. Section 0, asked for under the
// last layer, gives 5 and so still a valid path.
static std::string layer(int section) { return "image/combat/battleui/boss/progress_x" + std::to_string((section + 4) % 5 + 1) + ".png"; }

// Five colours take turns. A new layer begins full; what has been taken from it slides away.
void BossPanel::updateHp(const qoCombat& battle) {
    // With 1000 health in 50 sections a layer holds 20. At 950 left, 47.5 rounds up to layer 48,
    // and its part is (950 - 940) / 20, a half.
    double whole = boss->maxHp / sectionsOf(battle.start), hp = boss->curHp;
    // At no health it stays layer 1 with part 0, so the last bar slides empty.
    int left = std::max(int(std::ceil(hp / whole)), 1);
    if (left != lastLayer) {
        above->stop();
        above->path = layer(left);
        below->path = layer(left - 1);
        above->show(1);
        below->show(left > 1 ? 1 : 0);
        lastLayer = left;
        // The new layer stands full, so the check below glides from there.
        lastPart = 1;
        section->visible = left > 1;
        section->show(left);
    }
    double part = (hp - whole * (left - 1)) / whole;
    if (part != lastPart) {
        above->stop();
        above->glideTo(part, 0.35f);
        lastPart = part;
    }
    int now = boss->getMpPercent();
    if (now != lastRage) {
        rage->stop();
        rage->glideTo(now / 100.0, 0.35f);
        lastRage = now;
    }
}

void BossPanel::updateWarning(const qoCombat& battle) {
    Targets own = battle.getHeros(battle.getMyForceType());
    bool low = battle.state == CombatState_Fight && std::ranges::all_of(own, [](const qoHero* hero) { return hero->getHpPercent() < 30; });
    if (low == warned) return;
    warned = low;
    danger->stop();
    // An edge still fading out goes on from its present strength instead of jumping to nothing.
    if (!danger->visible) danger->alpha = 0;
    danger->visible = true;
    if (low) danger->run().fadeTo(1, 1.5f).fadeTo(0.5f, 1.5f).repeat();
    else danger->run().fadeTo(0, 1.5f).hide();
}

void BossPanel::update(const qoCombat& battle, float dt, float speed) {
    if (boss) updateHp(battle);
    call->speed = speed;
    dt *= speed;
    away = std::max(away - dt, 0.f);
    // Out in a tenth of a second, back in about a sixth, both in battle time.
    panel->alpha = std::clamp(panel->alpha + (away > 0 ? -10 : 6) * dt, 0.f, 1.f);
    if (battle.isPvP()) {  // the target lies as low, in the way of numbers, and is always the same
        constexpr float Read = 4;
        if (target->visible && panel->alpha > 0) told += dt;
        // Full until a third of a second before the end: at 3.8 seconds told it is 0.6, at 4 it is
        // gone. The time counts only while it can be seen.
        target->alpha = std::min(panel->alpha, std::clamp((Read - told) * 3, 0.f, 1.f));
    }
    updateWarning(battle);
}

void BossPanel::calm() {
    // With warned cleared, updateWarning() takes heroes who are still low as a new danger.
    call->visible = danger->visible = detail->visible = warned = false;
    away = told = 0;
    panel->alpha = target->alpha = 1;
}

void BossPanel::warn() {
    call->stop();
    call->visible = true;
    call->alpha = 0;
    // Six fades of half a second, three seconds at normal speed.
    call->run().fadeTo(1, 0.5f).fadeTo(0.5f, 0.5f).fadeTo(1, 0.5f).fadeTo(0.5f, 0.5f).fadeTo(1, 0.5f).fadeTo(0, 0.5f).hide();
    g_Audio.playSound("audio/sound/effect_boss.mp3");
}
