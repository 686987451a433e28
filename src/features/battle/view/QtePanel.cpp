/*
 * Shows the closing ring, the grade of a tap and the combo count. ring opens the event with a
 * target and closes it with none; the tap goes to the battle's rules, and grade and combo show the
 * outcome. update keeps the ring in step with the rules and lets the combo fade.
 */
#include "QtePanel.h"
#include "features/battle/qoCombatSystem.h"

QtePanel::QtePanel(const Layout& ui)
    : layerQte(ui.node("qte")), layerQteCombo(ui.node("combo")), btnQte(ui.button("btnQte")),
      fxQte(make<Skeleton>("effect/vorl/ui_qte/qte1")), fxPingjia(make<Skeleton>("effect/vorl/ui_pingjia/pingjia1")),
      lbQteComboCount(ui.digits("lbQteComboCount")), spriteQteComboDamage(ui.image("spriteQteComboDamage")) {
    fxQte->put(layerQte->width / 2, layerQte->height / 2);
    layerQte->add(fxQte);
    fxPingjia->name = "grade";
    fxPingjia->ended = [this] { fxPingjia->visible = false; };
    ui.node("front")->add(fxPingjia, -1);  // where the numbers of the blow rise
    btnQte->tap = [] {
        if (auto* battle = g_CombatSystem.battle.get()) battle->qte.onQteTouch();
    };
    reset();
}

void QtePanel::reset() { layerQte->visible = layerQteCombo->visible = fxPingjia->visible = false; }

void QtePanel::ring(qoCombat& battle, const qoHero* target, Point at) {
    layerQte->visible = target;
    if (!target) return;
    layerQte->put(at.x, at.y);
    constexpr float Highest = 500;  // further up lie the numbers of the farthest line, a boss's plate and the names of great skills
    // At y 380 the grade stands above the ring at 480; from y 400 on it moves 150 to the side
    // instead.
    if (at.y + 100 < Highest) fxPingjia->put(at.x, at.y + 100);
    else fxPingjia->put(at.x + 150, at.y);
    // Kept for update, which compares it with the present length: if that has halved, the ring
    // closes twice as fast.
    length = battle.qte.ringLength();
    fxQte->play("animation", false, float(Second) / float(length));  // it closes with the ring of the rules
    btnQte->visible = true;
}

void QtePanel::grade(EQTEEval eval) {
    // No second tap on this ring; the next call of ring with a target brings the button back.
    btnQte->visible = false;
    fxPingjia->visible = true;
    fxPingjia->play(
        eval == EQTEEval::Bad     ? "bad"
        : eval == EQTEEval::Good  ? "good"
        : eval == EQTEEval::Great ? "great"
                                  : "perfect",
        false, 0.92f);
}

static void punch(Node& node, float size) {
    // Blows may come faster than the 0.325 seconds this takes, so it starts again from the plain
    // size: 1.6 swells to 2.4, dips to 1.44 and returns.
    node.stop();
    node.scale = size;
    node.run().scaleTo(size * 1.5f, 0.125f).scaleTo(size * 0.9f, 0.1f).scaleTo(size, 0.1f);
}

void QtePanel::combo(const qoHero& attacker) {
    lbQteComboCount->show(attacker.qteComboCount);
    punch(*lbQteComboCount, 1.6f);
    if (attacker.qteEval != EQTEEval::Bad) {
        const char* picture = attacker.qteEval == EQTEEval::Good ? "11" : attacker.qteEval == EQTEEval::Great ? "13" : "15";
        spriteQteComboDamage->show("ui/image/combat/battleui/combo/damage_" + std::string(picture) + ".png");
        punch(*spriteQteComboDamage, 1);
    }
    // Drops a fade-out that update has begun. Alpha starts from 0 only if the layer was hidden, so
    // a further blow doesn't make it blink.
    layerQteCombo->stop();
    if (!layerQteCombo->visible) layerQteCombo->alpha = 0;
    layerQteCombo->visible = true;
    layerQteCombo->run().fadeTo(1, 0.25f);
}

void QtePanel::update(const qoCombat& battle) {
    layerQte->speed = g_CombatSystem.isPause() ? 0 : float(length) / float(battle.qte.ringLength());
    // The test for running() keeps the wait from being started again each frame, and lets the
    // fade-in finish first.
    if (layerQteCombo->visible && !layerQteCombo->running() && !battle.qte.getQteAttack())
        layerQteCombo->run().wait(1).fadeTo(0, 0.25f).hide();
}
