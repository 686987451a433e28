/*
 * Turns what the battle reports into moving figures, effects, numbers, sounds and a veil. The
 * calls reach a fighter through figure(), which makes his Figure when first asked, and effects are
 * skeletons added to the scene or to that figure. load() has to come first, as it makes the veil
 * that darken(), lighten() and legend() work on. update() then hands each fighter's state to his
 * figure. Figures may stand elsewhere than the rules have them, so placeOf() and whereItStrikes()
 * correct the places where effects land.
 */
#include "CombatField.h"
#include "GreatSkill.h"
#include "base/Random.h"
#include "base/log.h"
#include "client/core/qoAudioSystem.h"
#include "rules/battle/qoBaseSkill.h"
#include "rules/battle/qoEffectTable.h"
#include "rules/hero/qoAvatarSoundTable.h"
#include "rules/hero/qoAvatarTable.h"
#include <algorithm>

constexpr float Dark = 0.36f;  // of the veil: a third of the light goes

CombatField::CombatField()
    : root(make<Node>(1480, 720)), front(make<Node>(1480, 720)), scene(make<qoCombatScene>()), bubbles(make<qoCombatBubble>()),
      preload(make<qoCombatPreLoad>()) {
    root->anchor = front->anchor = {0, 0};
    root->add(scene);
    front->add(bubbles, 1);
    root->add(preload, -1);
}

bool CombatField::load(int sceneId) {
    // The numbers must let go of the figures before the map does.
    for (auto& [hero, gone] : figures) bubbles->forget(*gone);
    figures.clear();
    stones.clear();
    bubbles->stop();  // numbers that the last fight still owed
    bubbles->clear();
    uncover();  // whoever left during a great skill left its banner
    bool known = scene->load(sceneId);
    // Made for known and unknown scenes alike, so that later calls find a veil. It is put at the
    // middle of the 1480 by 720 field and is 120 larger both ways.
    veil = make<Fill>(Color{0.06f, 0.05f, 0.04f, 1}, 1600, 840);
    veil->put(740, 360);
    veil->alpha = 0;
    scene->add(veil, Veil);
    return known;
}

// The reference is good until freed() or load() drops the figure. Asking again after that makes a
// new one.
Figure& CombatField::figure(const qoHero& hero) {
    auto& made = figures[&hero];
    if (!made) scene->add(made = make<Figure>(hero));
    return *made;
}

Point CombatField::placeOf(const qoHero& hero) {
    const Figure& seen = figure(hero);
    // A paused fighter is taken where his figure is at this moment, any other where his feet()
    // are.
    return hero.paused ? Point{seen.x, seen.y} : seen.feet();
}

void CombatField::update(const qoCombat& battle) {
    for (qoHero* hero : battle.getHeros()) figure(*hero).update(*hero);
    // The bubbles are a child of front themselves, so more than one child means a banner is up.
    bubbles->speed = front->children().size() > 1 ? 0.f : 1.f;  // what a great skill's banner covers waits, as the fighters do
}

void CombatField::uncover() {
    // This takes out the bubbles along with the banners, so they are put back.
    front->clear();
    front->add(bubbles, 1);
}

void CombatField::hideHeros() {
    for (auto& [hero, shown] : figures) shown->visible = false;
    for (auto& [cell, stone] : stones) stone->visible = false;
    bubbles->visible = false;
}

// ---- The veil

void CombatField::darken(Figure& behind) {
    // Only one figure stands before the veil, so the former one gives up its mark. It is held
    // weakly and may be gone by now.
    if (auto* before = chosen.get()) before->chosen = false;
    chosen = &behind;
    behind.chosen = true;
    behind.setZ(Chosen);
    veil->stop();
    veil->run().fadeTo(Dark, 0.1f).wait(4.5f).then([this] { lighten(); });  // nothing stays dark because a skill was cut off
}

void CombatField::lighten(const Figure* whom) {
    Figure* before = chosen.get();
    // A skill that ends late can't lift the veil once another fighter has it. lighten() without a
    // name lifts it in any case.
    if (whom && before != whom) return;
    if (before) before->chosen = false;
    chosen = nullptr;
    veil->stop();
    veil->run().fadeTo(0, 0.16f);
}

// ---- What fighters do

void CombatField::animate(const qoHero& hero, std::string_view motion, bool loop, Time from, double speed) {
    figure(hero).animate(motion, loop, hero.getIdleWeakSequence(), secondsOf(from), float(speed));
}

// The rules stop some attackers far before their target, by the skill that strikes: it may be another than that of the turn.
// Figures reach less far, so they come closer; and who is sent right into his target stops before it. A great skill may meet its
// target while he is out himself: then he is where he is seen.
Point CombatField::withinReach(const qoHero& hero, Point to) {
    constexpr float Reach = 50;
    if (to == hero.fixPosition) return to;  // home, whoever stands before it
    for (const qoHero* target : hero.battle.getHeros())
        for (int slot = 0; slot < 5; slot++) {
            // The target is known only by the place: to must be exactly one of his five slots, and
            // the first fighter who matches is taken.
            if (target == &hero || target->getBeattackPosition(hero, slot) != to) continue;
            float front = target->frontHeroPos().x;
            Point seen = placeOf(*target);
            // Say the target's position is 1000, his front 940 and to 800: that is drawn in to
            // 890. If he is seen at 970 instead of 1000, the attacker goes to 860. The height
            // keeps its distance from the target in the same way.
            return {seen.x + std::clamp(to.x, front - Reach, front + Reach) - target->position.x, seen.y + to.y - target->position.y};
        }
    return to;
}

void CombatField::move(const qoHero& hero, Point to, Time span) { figure(hero).moveTo(withinReach(hero, to), secondsOf(span)); }
void CombatField::enter(const qoHero& hero, Time span) { figure(hero).enter(secondsOf(span)); }

void CombatField::freed(const qoHero& hero) {
    // Looked up without figure(), which would make one just to send it off.
    auto gone = figures.find(&hero);
    if (gone == figures.end()) return;
    bubbles->forget(*gone->second);
    gone->second->leave();
    figures.erase(gone);
}

void CombatField::behit(const qoHero& hero, int effectId) {
    Figure& seen = figure(hero);
    seen.behit(hero.is(State::Buqu) ? "" : hero.getIdleWeakSequence());
    // The sound goes by the skill the last attacker is using now; without attacker, skill or
    // record there is none.
    if (const qoHero* attacker = hero.lastAttacker; attacker && attacker->curSkill)
        if (auto* blow = qoAvatarSoundTable.getAttackSoundRecord(attacker->avatar, attacker->curSkill->slot))
            g_Audio.playSound(blow->attackSound);
    if (effectId) instantEffect(hero, effectId, 0);
}

void CombatField::hpChanged(const qoHero& hero, double amount, bool violent, int parts, Time delay, Time interval) {
    using enum ECombatBubble;
    if (hero.state == HeroState_Invalid) return;  // he only gets ready, for the first wave or a later one
    figure(hero).showHp();
    bool own = hero.forceType == ForceType::Left, heals = amount > 0;
    ECombatBubble kind =
        violent
            ? (own     ? heals ? SelfViolentAddHp : SelfViolentDecHp
               : heals ? EnemyViolentAddHp
                       : EnemyViolentDecHp)
            : (own     ? heals ? SelfAddHp : SelfDecHp
               : heals ? EnemyAddHp
                       : EnemyDecHp);
    double left = amount;
    for (int i = 0; i < parts; i++) {
        // Each part varies a little around an equal share, and the last takes what is left, so the
        // sum is exact. With -1000 in three parts and a factor of 1, they are -333, -333 and -334.
        double part = i + 1 == parts ? left : std::ceil(amount / parts * (0.96 + randomInt(0, 8) * 0.01));
        left -= part;
        bubbles->showBubble(figure(hero), kind, part, secondsOf(delay + i * interval), 0, parts > 1 ? 25 : 8);
    }
}

void CombatField::died(const qoHero& hero) {
    if (hero.avatar == 4017) instantEffect(hero, 40170050, 0);
    figure(hero).die(hero.isExecSkill(EPassiveTriggerType::DeathAttack));
    bubbles->showBubble(figure(hero), ECombatBubble::Died, 0, 1, 0);
}

void CombatField::revived(const qoHero& hero) {
    figure(hero).rise(hero.reviveSequence, hero.getIdleWeakSequence());
    bubbles->showBubble(figure(hero), ECombatBubble::Relived, 0, 0, 0);
}

void CombatField::finish(int winForce) {
    lighten();
    // Only the living of the winning side cheer.
    for (auto& [hero, seen] : figures)
        if (int(hero->forceType) == winForce && !hero->isDie()) seen->animate("win", true, "");
}

void CombatField::bubble(ECombatBubble kind, const qoHero& over, double number, Time delay, Time hold) {
    bubbles->showBubble(figure(over), kind, number, secondsOf(delay), secondsOf(hold));
}
void CombatField::skillName(const qoHero& hero, std::string_view name, Time delay) {
    bubbles->showSkillName(figure(hero), name, secondsOf(delay));
}
void CombatField::buffEffect(const qoHero& hero, int buffId, Anchor where, std::string_view look) {
    figure(hero).wear(buffId, where, look);
}
// Null is allowed and gives the small shake.
void CombatField::shake(const qoHero* hero) { scene->shake(hero && hero->avatar >= 901 && hero->avatar <= 903 ? 3.5f : 1.15f); }
void CombatField::sound(std::string_view path) { g_Audio.playSound(path); }

// ---- Effects

void CombatField::play(const qoEffectRecord& row, const Place& place, float delay) {
    auto effect = make<Skeleton>(row.xkbi);
    effect->put(place.at.x, place.at.y);
    effect->scale = float(row.scale);
    effect->stretchX = place.mirrored ? -1 : 1;
    // A plain pointer, since a Ref held by the skeleton's own callback would keep it alive for
    // ever. The parent owns it.
    effect->ended = [effect = effect.get()] { effect->remove(); };
    // The layers depend on the parent: the scene has named ones, while on a figure -30 lies behind
    // the body and 30 before it.
    place.parent->add(effect, place.parent == scene.get() ? place.behind ? Behind : Effects : place.behind ? -30 : 30);
    // The row is held by reference through the delay, so it must come from the table and not from
    // a local copy.
    auto begin = [effect = effect.get(), &row] {
        // Without that sequence, ended could not be counted on to clear it away, so it goes at
        // once and makes no sound.
        if (!effect->play(row.sequenceName, false, float(row.timeScale))) return effect->remove();
        effect->visible = true;
        g_Audio.playSound(row.sound);
    };
    if (delay <= 0) return begin();
    effect->visible = false;
    effect->run().wait(delay).then(begin);
}

// Gives null for id 0, for an unknown id, which is also logged, and for a row without a skeleton,
// so callers need one check only.
static const qoEffectRecord* effectOf(int id) {
    const qoEffectRecord* row = id ? qoEffectTable.find(id) : nullptr;
    if (id && !row) echo("warning: no effect " + std::to_string(id));
    return row && !row->xkbi.empty() ? row : nullptr;
}

void CombatField::instantEffect(const qoHero& hero, int id, Time delay) {
    const qoEffectRecord* row = effectOf(id);
    if (!row) return;
    Figure& on = figure(hero);
    Point at = on.bone(row->dummy);
    // A charmed fighter is turned round, so his side alone doesn't tell which way he faces.
    bool facesRight = on.left != on.charmed;
    at.x += float(facesRight ? row->attackEffectPosX : -row->attackEffectPosX);
    at.y += float(row->attackEffectPosY);
    // With parentNode the effect hangs on the figure and moves with him, mirrored by the way he
    // faces. Otherwise it stays in the scene where he stood when it was asked for, and is mirrored
    // only if the row has rotateY.
    if (row->parentNode) play(*row, {&on, at, facesRight, row->heroBehide}, secondsOf(delay));
    else play(*row, {scene.get(), {on.feet().x + at.x, on.feet().y + at.y}, row->rotateY && facesRight, row->heroBehide}, secondsOf(delay));
}

void CombatField::cureEffect(const qoHero& healer, const qoHero& hero) {
    // These lists hold avatars of healers. The numbers given to instantEffect() are effect ids,
    // though 2002 and 2004 occur as both.
    static constexpr int soft[] = {
        2, 25, 1002, 1003, 1008, 1017, 2002, 2004, 2007, 2009, 2010, 2013, 2016, 3002, 3006, 3007, 3008, 3015, 3018, 4003, 4004, 4014};
    static constexpr int green[] = {3010, 3014, 4001, 4021};
    if (healer.avatar == 3013) return;
    if (healer.avatar == 22) return instantEffect(hero, 220021, 0);
    if (std::ranges::find(green, healer.avatar) != std::end(green)) return instantEffect(hero, 2004, 0);
    if (std::ranges::find(soft, healer.avatar) != std::end(soft)) return instantEffect(hero, 2003, 0);
    instantEffect(hero, 2002, 0);
    instantEffect(hero, 2001, 0);
}

void CombatField::bomb(int id, Point at, bool mirrored, float delay) {
    if (const qoEffectRecord* row = effectOf(id)) play(*row, {scene.get(), at, mirrored, row->heroBehide}, delay);
}

static bool isMirrored(int id, ForceType side) {
    static constexpr int turned[] = {1011012, 1061013, 20120011, 20160021, 30100011, 6610103, 6650104, 31020001};
    const qoEffectRecord* row = qoEffectTable.find(id);
    // Without rotateY nothing is mirrored. Otherwise it is mirrored for the left side, and for the
    // ids in turned for the right: 1011012 stays as drawn on the left.
    return row && row->rotateY && (side == ForceType::Left) != (std::ranges::find(turned, id) != std::end(turned));
}

// What is meant for the middle of a side, or comes down on it, would miss whoever stands there alone in another place, as a boss.
Point CombatField::whereItStrikes(const qoCombat& battle, ForceType side, Point at) {
    Targets there = battle.getHeros(side, true);
    Point middle = getCombatHeroPos(side, 5);
    // Only a point in the middle column, at the middle's height or with a greater y, is moved, and
    // only for a single fighter. With the middle at (1000, 300) and him at (1100, 260), a point at
    // (1000, 490) becomes (1100, 450).
    if (there.size() != 1 || at.x != middle.x || at.y < middle.y) return at;
    Point alone = placeOf(*there.front());
    return {alone.x, alone.y + at.y - middle.y};
}

// The effect of a buff that covers a whole side plays for as long as the buff lasts.
void CombatField::bombEffect(const qoHero& caster, ForceType side, Point at, int id) {
    constexpr int falseWall = 30170011;
    // Only the false wall of a caster who has this buff is looped; the rest plays once through
    // bomb(). Holding the Ref lets the check below still read gone after the buff has ended.
    Ref<Buff> cover = id == falseWall ? caster.battle.buffs.getHeroBuff(caster, BUFF_TYPE_SHIELD_ROUNDREDUCE_XUSHENG) : nullptr;
    const qoEffectRecord* row = cover ? effectOf(id) : nullptr;
    if (!row) return bomb(id, whereItStrikes(caster.battle, side, at), isMirrored(id, side));
    auto effect = make<Skeleton>(row->xkbi);
    effect->put(at.x, at.y);
    effect->scale = float(row->scale);
    effect->stretchX = isMirrored(id, side) ? -1 : 1;
    effect->run()
        .wait(0.1f)
        .then([effect = effect.get(), cover] {
            if (!cover->gone) return;
            // Ends the repeated check, so that the fade runs once and removes the effect.
            effect->stop();
            effect->run().fadeTo(0, 0.3f).remove();
        })
        .repeat();
    effect->alpha = 0;
    effect->run().fadeTo(1, 0.3f);
    scene->add(effect, Behind);
    effect->play(row->sequenceName, true, float(row->timeScale));
}

// Things are drawn flying to the left. An arc rises as far as its time in the air allows.
void CombatField::fly(Skeleton& thing, Point from, Point to, float seconds, bool arc) {
    thing.stretchX = to.x > from.x ? -1 : 1;
    // The height added is rise * t * (1 - t), at most a quarter of rise halfway. Half a second
    // gives a rise of 367.5 and a top of about 92.
    float rise = arc ? 0.5f * 9.8f * 300 * seconds * seconds : 0;
    thing.run()
        .glide(
            [thing = &thing, from, to, rise](float t) {
                float dx = to.x - from.x, dy = to.y - from.y;
                thing->put(from.x + dx * t, from.y + dy * t + rise * t * (1 - t));
                // The slope of the path at t, in degrees. It is taken from the width without its
                // sign, and the next line turns it for flights to the right.
                float slope = std::atan2(dy + rise * (1 - 2 * t), std::abs(dx)) * 57.29578f;
                thing->angle = dx > 0 ? -slope : slope;
            },
            seconds)
        .remove();
}

void CombatField::missile(const Missile& missile) {
    const qoEffectRecord* row = effectOf(missile.effectId);
    if (!row) return;
    Figure& from = figure(missile.attacker);
    Point begin{missile.from.x + float(from.left ? row->attackEffectPosX : -row->attackEffectPosX),
                missile.from.y + float(row->attackEffectPosY)};
    Point end = missile.to;
    // A row with no height of its own starts from the attacker's chest.
    if (Point chest = from.bone("fxdummy_behit"); row->attackEffectPosY == 0) begin.y += chest.y;
    // With a target it flies to the chest where he is seen; without one, to the place on the other
    // side that whereItStrikes() gives.
    if (missile.target) {
        Point hit = figure(*missile.target).bone("fxdummy_behit"), place = placeOf(*missile.target);
        end = {place.x + hit.x, place.y + hit.y};
    } else end = whereItStrikes(missile.attacker.battle, getFlipForceType(missile.attacker.forceType), end);
    auto thing = make<Skeleton>(row->xkbi);
    thing->scale = float(row->scale);
    thing->put(begin.x, begin.y);
    thing->play(row->sequenceName, true, float(row->timeScale));
    scene->add(thing, Effects);
    // The lower bound keeps a flight without length from being a glide of zero seconds.
    fly(*thing, begin, end, std::max(secondsOf(missile.flight), 0.02f), missile.arc);
    g_Audio.playSound(row->sound);
}

void CombatField::stone(const Stone& stone, bool lands, Time delay) {
    // One skeleton for each side and cell, made when first asked for and used again for every
    // later stone there.
    auto& lies = stones[{stone.side, stone.cell}];
    if (!lies) {
        lies = make<Skeleton>("effect/vorl/caopi_qizi/caopi_qizi");
        Point at = getCombatHeroPos(stone.side, stone.cell);
        lies->put(at.x, at.y);
        scene->add(lies, Stones);
    }
    std::string colour = stone.colour == Baiqi ? "_bai" : "_hei";
    // A newer order replaces one that is still waiting out its delay.
    lies->stop();
    lies->run().wait(secondsOf(delay)).then([lies = lies.get(), colour, lands] {
        lies->play((lands ? "enter" : "exit") + colour);
        if (lands) lies->then("loop" + colour, true);
        g_Audio.playSound("audio/sound/rise_normal.mp3");
    });
}

// ---- Great skills and weapons of the gods

void CombatField::screen(const qoHero& hero, bool splash) {
    // The veil comes with or without a banner. The voice further down needs the banner, the left
    // side and a battle that isn't being resolved fast.
    darken(figure(hero));
    if (!splash) return;
    showGreatSkill(*front, hero);
    if (hero.forceType == ForceType::Left && !hero.battle.fastResulting()) g_Audio.playVoice(hero.avatar, ESoundType::E_BIGSKILL);
}
void CombatField::lift(const qoHero& hero) { lighten(&figure(hero)); }

void CombatField::legend(int godId, ForceType side, bool begins) {
    if (!begins) return lighten();
    // Nobody is chosen here and no time is set, unlike in darken(), so the veil stays until a
    // lighten() that applies.
    veil->stop();
    veil->run().fadeTo(Dark + 0.14f, 0.1f);
    bool left = side == ForceType::Left;
    // For godId 1 the ids are 6610100 and 6610103, for 3 they are 6630100 and 6630104. The right
    // side's first effect is one higher than the left's.
    int first = 6600100 + godId * 10000, second = first + (godId <= 2 ? 3 : 4);
    bomb(left ? first : first + 1, {740, 360}, !left);
    ForceType over = godId == 4 ? getFlipForceType(side) : side;  // the tally comes down on the enemy
    Point at = getCombatHeroPos(over, 5);
    if (godId == 4) at.x += left ? -170 : 170;
    if (godId == 2) at.y += 190;
    bool serves = godId == 2 || godId == 3;
    if (!serves && !figures.empty()) {  // whom it strikes may be alone, and out; its light reaches every line
        Point middle = getCombatHeroPos(getFlipForceType(side), 5);
        // Only the sideways shift is taken over: how far a lone enemy stands from the middle of
        // his side, or 0 if there are several. The first figure serves just to reach the battle,
        // hence the check that there is one.
        at.x += whereItStrikes(figures.begin()->first->battle, getFlipForceType(side), middle).x - middle.x;
    }
    // Comes 68 / 30, about 2.27 seconds, after the first effect.
    bomb(second, at, isMirrored(second, over), 68 / 30.f);
}
