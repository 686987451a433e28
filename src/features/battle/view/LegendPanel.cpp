/*
 * Shows the weapon's energy, lets the player release it and keeps the balls of energy on the
 * field. refresh clears the panel for a battle, and update then follows energy, readiness and
 * pace. A ball lives from drop to gathered: a tap merely asks the battle to gather it, and the
 * node goes when gathered is called with the same id. The tap handlers look up the current battle
 * when they run, so they hold no pointer to an old one.
 */
#include "LegendPanel.h"
#include "base/Random.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/bubble.h"
#include "features/battle/qoCombatSystem.h"
#include "features/gods/gods.h"
#include "names.h"
#include "rules/gods/qoGodTables.h"

LegendPanel::LegendPanel(const Layout& ui, qoCombatBubble& bubbles)
    : bubbles(bubbles), panel(ui.node("legend")), gifts(ui.node("gifts")), field(ui.node("balls")), icon(ui.image("spriteLegendIcon")),
      energy(ui.bar("legendEnergy")), halo(make<Skeleton>("effect/vorl/ui_shenbingtubiao/ui_shengbingjineng1/ui_shengbingjineng1")),
      flash(make<Skeleton>("effect/vorl/ui_shenbingtubiao/ui_shengbingjineng2/ui_shengbingjineng2")) {
    for (auto& effect : {halo, flash}) {
        effect->put(panel->width / 2, panel->height / 2);
        effect->visible = false;
        panel->add(effect, effect == halo ? -1 : 1);
    }
    halo->play("animation", true);
    ui.onTap("btnLegendTouch", [this] { onTouch(); });
    ui.onTap("btnLegendDetail", [] {
        if (auto* battle = g_CombatSystem.battle.get(); battle && !battle->isOver() && !battle->getLegend().isEmpty())
            showGodDetailWnd(battle->getLegend().getId());
    });
}

void LegendPanel::refresh(const qoCombat& battle) {
    for (auto& [id, ball] : balls) ball.node->remove();
    balls.clear();
    gifts->clear();
    auto* god = qoGodBaseTable.find(battle.getCombatPlayer(battle.getMyForceType()).legend.getId());
    icon->show(god ? god->iconPath : "image/common/lock.png");
    panel->grey = god ? Node::AsAbove : Node::Yes;
    // A glide from the last battle would otherwise go on after the bar is set to 0.
    energy->stop();
    energy->show(0);
    // No real energy, so the next update sets the bar even if the new battle starts at 0.
    last = -1;
}

void LegendPanel::update(qoCombat& battle) {
    auto& legend = battle.getLegend();
    // Starts a glide just when the value changes; restarting it every frame would keep it from
    // arriving. An energy of 40 fills 0.4 of the bar.
    if (int now = legend.getEnergy(); now != last) {
        energy->stop();
        energy->glideTo(now / 100.0, 0.35f);
        last = now;
    }
    halo->visible = legend.canTouch();
    // Balls keep the battle's pace: a speed of 150 runs them at 1.5, a pause stops them.
    field->speed = g_CombatSystem.isPause() ? 0 : float(battle.speed) / 100;
}

void LegendPanel::onTouch() {
    qoCombat* battle = g_CombatSystem.battle.get();
    if (!battle) return;
    if (battle->getLegend().isEmpty()) return showBubble("当前没有激活的神兵");
    if (battle->isPvP()) return showBubble(nameOf(battle->start.type) + "自动释放神兵技能");
    if (!battle->getLegend().isCanExec()) return showBubble("神兵能量不足");
    // The battle may still refuse, and then there is no flash.
    if (!battle->getLegend().execBigSkill()) return;
    flash->visible = true;
    flash->play("animation");
    // The hiding planned by an earlier tap would cut this flash short.
    flash->stop();
    flash->run().wait(0.5f).hide();
}

// Three columns: a name after the other rises in each.
void LegendPanel::nameGifts(const qoCombat& battle) {
    std::vector<std::string> names = battle.getCombatPlayer(ForceType::Left).legend.popPassiveBubble();
    gifts->clear();
    for (int column = 0; column < 3; column++) {
        float at = 0, rise = 1 + 0.2f * float(column + 1);
        // Column 0 takes names 0, 3, 6, column 1 takes 1, 4, 7. A name waits until the one before
        // has risen, plus 0.2 seconds: in column 0, with a rise of 1.2, they start at 0, 1.4 and
        // 2.8.
        for (size_t i = size_t(column); i < names.size(); i += 3, at += rise + 0.2f) {
            auto name = make<Label>(TextStyle{.size = 24, .color = rgb(0xFFE9B8), .outline = 2}, names[i]);
            name->put(gifts->width * (0.17f + 0.33f * float(column)), 0);
            name->alpha = 0;
            name->run().wait(at).fadeTo(1, 0.125f).moveBy(0, float(randomInt(25, 35)), rise).ease(Out).fadeTo(0, 0.05f).remove();
            gifts->add(name);
        }
    }
}

// ---- Balls of energy

void LegendPanel::drop(int id, Point at) {
    auto path = [](int stage) { return "effect/vorl/ui_shenbing2/00" + std::to_string(stage) + "/ui_shenbing2_" + std::to_string(stage); };
    Ball& ball = balls[id];
    auto button = make<Button>("", 110.f, 110.f);
    button->name = "ball" + std::to_string(id);
    button->sound = SOUNDTAG_NOSOUND;
    button->put(at.x, at.y + 50);
    button->tap = [id] {
        if (auto* battle = g_CombatSystem.battle.get()) battle->getLegend().gatherEnergyBall(id);
        g_Audio.playSound("audio/sound/rise_normal.mp3");
    };
    ball.node = button;
    ball.look = make<Skeleton>(path(1));
    ball.look->put(55, 55);
    ball.look->play("animation");
    // The first stage plays once and hands over to the looping second. The capture is a plain
    // pointer, as a Ref held by the skeleton's own handler would keep it alive for good.
    ball.look->ended = [look = ball.look.get(), path] {
        if (look->show(path(2))) look->play("animation", true);
    };
    button->add(ball.look);
    field->add(button);
    g_Audio.playSound("audio/sound/rise_normal.mp3");
}

void LegendPanel::gathered(int id, int gained) {
    auto own = balls.find(id);
    if (own == balls.end()) return;
    // Copies both references, so that node and look outlive the erase on the next line.
    auto [node, look] = own->second;
    balls.erase(own);
    bubbles.showEnergyBubble({node->x, node->y}, gained);
    // Otherwise the end of the third stage would bring the second one back.
    look->ended = {};
    look->show("effect/vorl/ui_shenbing2/003/ui_shenbing2_3");
    look->play("animation");
    // The ball stays for another 0.55 seconds and must not be gathered again.
    static_cast<Button&>(*node).tap = {};
    node->run().wait(0.55f).remove();
}
