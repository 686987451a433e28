/*
 * Draws the card of one hero: health, rage, what he gathers, and the button for his great skill.
 * refresh binds a hero and sets what stays fixed, then update brings the changing values up to
 * date and calls updateEnergy. Both the bars and the marks remember the last value shown, so that
 * animations start on a change and not on every call. The card keeps a plain pointer to the hero,
 * so refresh must be called with null or another hero before he goes away.
 */
#include "qoCombatHeroUI.h"
#include "client/core/qoAudioSystem.h"
#include "client/ui/qoIconHelper.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/common/colors.h"
#include <algorithm>
#include <fmt/format.h>

static const std::string console = "image/combat/battleui/console/";

// What a unit gathers, by the family of its looks: a row of marks, or one with its number.
static const struct {
    // Compared with the hero's avatar. One without an entry gets the plain "energy" mark, and for
    // charges the single mark with a number.
    int avatar;
    const char* mark;
    bool row;
} marks[] = {
    {1001, "energy_jianyi", true},   {1017, "energy_xunyou", false},   {2002, "energy_wuhun", true},   {2014, "energy_longdan", false},
    {3005, "enery_wuxing", true},    {4013, "energy_congyi", false},   {4008, "energy_yinlv", true},   {2001, "energy_liubei", false},
    {2101, "energy_jiangwei", true}, {4101, "energy_dongbai", true},   {4012, "energy_mateng", false}, {1102, "energy_zhangliaosp", true},
    {3102, "energy_zhouyusp", true}, {2103, "energy_zhaoyunsp", true},
};

qoCombatHeroUI::qoCombatHeroUI() {
    Layout ui("xkbi/tb_combatheroui.xkbi");
    resize(ui.root()->width, ui.root()->height);
    ui.root()->anchor = {0, 0};
    ui.root()->put(0, 0);
    add(ui.root());
    frame = ui.button("btnFrame");
    for (const char* place : {"btnFrame", "btnHitMe"}) ui.onTap(place, [this] { onTouch(); });
    mp = ui.bar("mp");
    warning = ui.node("warning");
    mpFull = ui.node("mpFull");
    one = ui.node("one");
    row = ui.node("row");
    finger = ui.node("finger");
    half = ui.node("lbHalf");
    oneIcon = ui.image("oneIcon");
    oneHalo = ui.image("oneHalo");
    count = ui.label("lbCount");
    hp = make<HpBar>("image/combat/battleui/progress/tb_hpfg.png", 104, 17, 0.35f);
    hp->put(52, 8.5f);
    ui.node("hp")->add(hp);
    // These blink without end; update only switches whether they are seen.
    for (Node* node : {warning.get(), mpFull.get()}) node->run().fadeTo(1, 0.4f).fadeTo(0.08f, 0.4f).repeat();
    for (int i = 0; i < 5; i++) {
        halos.push_back(make<Image>("", 36.f, 36.f));
        pips.push_back(make<Image>("", 27.f, 27.f));
        for (auto& node : {halos.back(), pips.back()}) {
            // Centres are 22 apart, from 11 to 99, and refreshEnergy shifts the whole row to
            // centre fewer of them.
            node->put(11 + 22 * float(i), 13);
            row->add(node);
        }
    }
    ready = make<Skeleton>("effect/vorl/ui_nuqizhiman/ui_nuqizhiman");
    release = make<Skeleton>("effect/vorl/ui_jinengshifang/ui_jinengshifang");
    ready->visible = release->visible = false;
    release->ended = [this] { release->visible = false; };
    for (auto& effect : {ready, release}) {
        effect->put(54, 98);
        add(effect, 5);
    }
    auto hand = make<Skeleton>("effect/vorl/ui_yindaodianji_finger/ui_yindaodianji_finger");
    hand->play("animation", true);
    finger->add(hand);
}

// Null hides the card and ends here. Otherwise the order matters: lastEnergy becomes -1 so that
// the first count doesn't flash as a gain, and the marks are chosen before update fills them.
void qoCombatHeroUI::refresh(qoHero* shown) {
    hero = shown;
    visible = hero;
    stop();  // whoever was here may have been on his way forward
    ready->visible = false;
    if (!hero) return;
    // In a scripted battle the card shows fixed values, five stars, quality 11 and level 60,
    // whatever the hero has.
    bool scripted = hero->battle.start.script;
    int stars = scripted ? 5 : hero->star, quality = scripted ? 11 : hero->quality;
    frame->show(qoColor::getHeroFrameTex(quality));
    auto part = [&](const char* name) { return findNode(frame, name); };
    static_cast<Image&>(*part("head")).show(qoIconHelper::getHeroIconPath(hero->templateId, hero->avatarId));
    static_cast<Digits&>(*part("lbLevel")).show(scripted ? 60 : hero->level);
    static_cast<Stars&>(*part("stars")).show(stars, 5, hero->isAwake());
    lastEnergy = -1;
    refreshEnergy();
    update();
}

void qoCombatHeroUI::update() {
    if (!hero) return;
    bool dead = hero->isDie(), halves = hero->battle.isPvP();
    grey = dead ? Yes : AsAbove;
    int percent = hero->getHpPercent(), rage = hero->getMpPercent();
    hp->show(percent, halves);
    half->visible = halves && percent > 50;
    warning->visible = !dead && percent <= 30;
    // Only a change starts the glide; restarting it on each call would keep it from running its
    // course. A rage of 45 glides to 0.45.
    if (rage != lastMp) {
        mp->stop();
        mp->glideTo(rage / 100.0, 0.35f);
        lastMp = rage;
    }

    bool glows = canTouch();
    // Until it is set further down, ready->visible still holds the state of the last call. The
    // sound and the step therefore come once per change.
    if (glows && !ready->visible) {
        g_Audio.playSound(UI_BATTLE_MPFULL);
        ready->play("animation", true);
    }
    if (glows != ready->visible) {  // he steps forward
        stop();
        run().moveTo(x, glows ? 14 : 0, 0.16f).ease(Back);
    }
    ready->visible = mpFull->visible = glows;
    finger->visible = glows && hinted;
    updateEnergy();
}

// ---- What he gathers

void qoCombatHeroUI::refreshEnergy() {
    const Energy& energy = hero->energy;
    one->visible = row->visible = false;
    if (!energy.visible) return;
    auto* mark = std::ranges::find(marks, hero->avatar, [](auto& m) { return m.avatar; });
    // Only charges can appear as one mark with a number; the other kinds are a row whatever the
    // table says.
    bool known = mark != std::end(marks), asRow = energy.kind != Energy::Charges || (known && mark->row);
    std::string name =
        energy.kind == Energy::Stones  ? "energy_caopi"
        : energy.kind == Energy::Baoli ? "energy_sunhao"
        : known                        ? mark->mark
                                       : "energy";
    (asRow ? row : one)->visible = true;
    oneIcon->show(console + name + ".png");
    oneHalo->show(console + name + "_halo.png");
    oneHalo->visible = false;
    // Each missing mark moves the row by half a space: with three it stands at 54 + 2 * 11 = 76.
    // The limit of 5 keeps larger maximums at 54.
    row->x = 54 + float(5 - std::min(energy.maxCount, 5)) * 11;
    for (int i = 0; i < 5; i++) {
        pips[i]->visible = i < energy.maxCount;
        pips[i]->show(console + name + ".png");
        halos[i]->show(console + name + "_halo.png");
        halos[i]->visible = false;
    }
}

void qoCombatHeroUI::flash(Node& halo) {
    // Ends a flash still under way, whose hide would otherwise cut the new one short.
    halo.stop();
    halo.visible = true;
    halo.alpha = 0;
    halo.run().fadeTo(1, 0.5f).fadeTo(0, 0.5f).hide();
}

void qoCombatHeroUI::updateEnergy() {
    const Energy& energy = hero->energy;
    // Catches energy that appears or vanishes in mid-fight, before the early return for an
    // unchanged count.
    if (energy.visible != (one->visible || row->visible)) refreshEnergy();
    if (!energy.visible || energy.count == lastEnergy) return;
    for (int i = 0; i < 5; i++) {
        if (energy.kind == Energy::Stones)
            pips[i]->show(console + (energy.stones[i] == 0       ? "energy_caopiempty.png"
                                     : energy.stones[i] == Heiqi ? "energy_caopihei.png"
                                                                 : "energy_caopibai.png"));
        else if (energy.kind == Energy::Baoli)
            pips[i]->show(console + (i < energy.count ? "energy_sunhao_red.png" : "energy_sunhao_green.png"));
        bool lacks = energy.kind == Energy::Charges && i >= energy.count;
        pips[i]->grey = lacks ? Yes : AsAbove;
        pips[i]->alpha = lacks ? 0.5f : 1;  // dark beads hardly differ by their colour
        // Only newly gained marks flash: from 2 to 4 these are indices 2 and 3. A fall flashes
        // none.
        if (lastEnergy >= 0 && i >= lastEnergy && i < energy.count) flash(*halos[i]);
    }
    bool isShare = energy.maxCount == 100;  // in per cent, and less of it is news too
    if (lastEnergy >= 0 && (isShare || energy.count > lastEnergy)) flash(*oneHalo);
    count->show(isShare ? fmt::format("+{}%", energy.count) : fmt::format("X{}", energy.count));
    one->x = 70 - count->width / 2;  // the mark and its number keep to the middle of the card
    lastEnergy = energy.count;
}

// ---- His great skill

bool qoCombatHeroUI::canTouch() const { return g_CombatSystem.battle && hero && !hero->battle.isPvP() && hero->canExecBigSkill(); }

void qoCombatHeroUI::onTouch() {
    // The effect plays only if the skill was really carried out. Clearing hinted takes the finger
    // away at the next update.
    if (!canTouch() || !hero->checkAndExecBigSkill()) return;
    release->visible = true;
    release->play("animation");
    hinted = false;
}
