/*
 * Builds one fighter out of child nodes and plays what he is told to do. The constructor hangs
 * body, shadow, lights, signs and bars on him; update then reads the hero and sets pace, tint,
 * stance, signs and bars, while animate, moveTo, behit, die and rise start motions in between.
 * Timed runs are spread over several nodes so that one can be stopped without the others: the
 * figure carries his moves, the body its recoil and lean, voice a delayed sound, veil the fades.
 * The flag dead, set by die and cleared by rise, decides which motions animate accepts and what
 * update shows.
 */
#include "Figure.h"
#include "BuffSign.h"
#include "base/Random.h"
#include "client/core/qoAudioSystem.h"
#include "engine/Painter.h"
#include "rules/battle/qoBaseSkill.h"
#include "rules/hero/qoAvatarSoundTable.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <cmath>
#include <tuple>

enum { FeetDepth = -20, BodyDepth = 0, LightDepth = 5, FrontDepth = 20, HudDepth = 40 };
// Exact names, looked up by animate: while one of these plays, a pair of idle lights is hidden.
constexpr std::string_view strikes[] = {"phyattack", "skill1", "skill2", "skill1_1", "skill1_2"};
constexpr std::string_view stances[] = {"idle", "weak", "skill1_2", "skill4_2"};  // the last two hidden, and on his knees

// ---- Gold that he sheds when he is hit

struct Coins : Node {  // four bursts at most fly at once
    void burst(Point from) {
        if (flying >= 4) return;
        flying++;
        Point to{float(randomInt(-30, 0)), float(randomInt(430, 450))};
        // Grows with the square of the way: 500 units take 2 * 250000 / 250000 = 2 seconds, 250
        // units half a second.
        float time = 2 * ((to.x - from.x) * (to.x - from.x) + (to.y - from.y) * (to.y - from.y)) / 250000;
        int count = randomInt(5, 10);
        for (int i = 1; i <= count; i++) {
            auto coin = make<Image>("image/common/money_gold.png", 34, 34);
            coin->put(from.x + float(randomInt(-50, 50)), from.y + float(randomInt(-30, 30)));
            coin->alpha = 0;
            add(coin);
            Point by{from.x + float(randomInt(-100, 100)), from.y + float(randomInt(-100, 100))};
            Point via{to.x + float(randomInt(-100, 0)), to.y + float(randomInt(-100, 50))};
            coin->run()
                .wait(float(i) * 0.1f)
                .fadeTo(1, 0.125f)
                .curveTo(by, via, to, time)
                .ease(In, time > 1 ? 2 * time : 2)
                .along()
                .turnBy(360, 1.5f)
                .fadeTo(0, 0.2f)
                .remove();
        }
        // The place is free again when the last coin has started, appeared and flown. Its turn
        // lasts 1.5 seconds, so a shorter flight still counts as that long.
        run().wait(float(count) * 0.1f + 0.125f + std::max(time, 1.5f)).then([this] { flying--; });
        g_Audio.playSound("audio/sound/effect_gold.mp3");
    }
    int flying = 0;
};

// ---- Making him

static float sizeOf(const qoHero& hero) {
    if (hero.isTrialBoss() && hero.isStatue()) return 2;
    bool boss = hero.isLevelBoss() || hero.isTrialBoss() || hero.isLegionBoss() || hero.isFriendBoss() || hero.isWorldBoss() ||
                hero.isTimeForceBoss() || hero.isLegionWarBoss();
    return boss && hero.avatarId != 901 ? 1.2f : 1;
}

static Ref<Skeleton> looping(const std::string& path) {
    auto effect = make<Skeleton>(path);
    effect->play("animation", true);
    return effect;
}

Figure::Figure(const qoHero& hero)
    : left(hero.forceType == ForceType::Left), avatar(hero.avatar), record(*qoAvatarTable.getRecord(hero.avatarId)),
      body(make<Skeleton>(record.bone)), voice(make<Node>()), veil(make<Node>()), hud(make<Node>()), home(hero.fixPosition) {
    // The factors multiply: a boss with avatar 40013 comes to 1.2 * 0.9 = 1.08.
    body->scale = sizeOf(hero) * (avatar == 40013 ? 0.9f : 1);
    body->stretchX = left ? -1 : 1;  // drawn looking left
    body->play("idle", true);
    // Taken after scale, side and idle are set, since middle() depends on all three. update
    // measures the shift of the signs against it.
    resting = middle();
    add(body, BodyDepth);
    shadow = make<Image>("image/combat/yingzi.png");
    shadow->name = "shadow";
    shadow->scale = 0.75f;
    shadow->run().scaleTo(0.75f * 0.9f, 1).scaleTo(0.75f, 1).repeat();
    add(shadow, FeetDepth - 1);
    add(voice);
    add(veil);
    add(hud, HudDepth);
    // The root effect goes behind the body, the particles before it.
    for (auto& path : {record.idleFxRoot, record.idleFxParticle})
        if (!path.empty()) add(light.emplace_back(looping(path)), path == record.idleFxRoot ? BodyDepth - 1 : LightDepth);
    if (hero.hasBossHalo && !hero.isStatue()) {
        halo = looping("effect/vorl/bosscycle/bosscycle");
        add(halo, FeetDepth);
    }
    if (hero.isAwake()) {
        aura = looping(getAwakeJsonAtlasPath(hero.templateId));
        aura->alpha = 0.5f;
        aura->seek(float(randomInt(0, 20)) / 10);
        add(aura, LightDepth);
    }
    if (hero.energy.kind == Energy::Baoli) {
        tyranny = looping("effect/vorl/buff/sunhao_skill3_01/sunhao_skill3_01");
        add(tyranny, FeetDepth);
    }
    if (hero.isStatue()) {
        coins = make<Coins>();
        add(coins, HudDepth);
    }
    for (size_t i = 0; i < signs.size(); i++) {
        // Sign i belongs to Anchor i + 1; wear and the shadow test in update subtract 1 to find it
        // again.
        signs[i] = make<BuffSign>(Anchor(i + 1));
        add(signs[i], signs[i]->where == Anchor::Ground ? FeetDepth : FrontDepth);
    }
    ring = looping("effect/vorl/ui_jihuoguangquan/ui_jihuoguangquan");
    ring->put(float(record.focusOffset.x), float(record.focusOffset.y));
    ring->visible = false;
    add(ring, FrontDepth);
    makeBars();
    put(home.x, home.y);
    // Without this the first update would take his whole distance from the origin for a dash.
    seenX = x;
    seenY = y;
    followDepth();
}
Figure::~Figure() = default;

void Figure::makeBars() {
    auto bar = [&](const char* name, float y) {
        auto made = make<HpBar>("image/combat/battleui/progress/" + std::string(name) + ".png", 90, 14, 0.2f);
        made->fromRight = !left;
        made->put(0, y);
        made->visible = false;
        hud->add(made);
        return made;
    };
    hp = bar(left ? "hud_hp_friend" : "hud_hp_enemy", 0);
    shields = bar("hud_monkeyshield", -12);
    gathered = bar("hud_zuoci", 12);
    // Same picture and height as the bar before; the mark added below tells the two apart.
    reserve = bar("hud_zuoci", 12);
    auto sign = make<Image>("image/combat/battleui/progress/hud_fg_xuebao.png", 22, 22);
    sign->put(left ? 0 : reserve->width, 7);  // where it fills from
    reserve->add(sign);
}

// ---- What changes by itself

Point Figure::bone(std::string_view name) const {
    // Scaled and mirrored like the body, but without the body's own offset, which middle() adds.
    Pose::Place place = body->place(name);
    float size = body->scale;
    return {place.x * size * body->stretchX, place.y * size + (name == "fxdummy_behit" ? 5 : 0)};
}
Point Figure::middle() const {  // of his body, which leaps and leans while he strikes
    Point hip = bone("hip"), head = bone("head");
    return {body->x + (hip.x + head.x) / 2, body->y + (hip.y + head.y) / 2};
}
float Figure::headHeight() const { return float(record.hudOffset.y) * body->scale; }

void Figure::followDepth() {  // who stands nearer is drawn over the others, and who strikes over whom he strikes
    // Steps of two leave a gap for who is away from home: at y 200 he gets 400, or 401 when more
    // than 10 units off, still below the 402 of a fighter at y 199.
    if (!chosen) setZ(Figures + int(400 - y) * 2 + (std::abs(x - home.x) > 10));
}

void Figure::dye(const qoHero& hero) {
    constexpr Color Plain = rgb(0xFFFFFF), Soul = rgb(0xA8DCFF), Black = rgb(0x8468A8), Blow = rgb(0xFF8C80);
    bool soul = hero.is(State::ZuociSoul);
    Color own = soul ? Soul : hero.is(State::DongbaiHeihua) ? Black : Plain;
    body->tint = hero.paused ? own : mix(own, Blow, hurt);  // a blow is not to be seen for longer than it lasts
    // Swings between 0.8 and 0.35 in 1.5 seconds of battle time: 0.8 at 0, 0.35 at 0.75. It is the
    // body's alpha, so it doesn't disturb the figure's own, which fadeTo drives.
    body->alpha = soul ? 0.35f + 0.45f * std::abs(secondsOf(hero.battle.now % 1.5_s) / 0.75f - 1) : 1;  // a soul comes and goes
}

// A tyrant who has gone to strike one of his own stands before him, and has to turn round as the charmed do.
static bool turnsOnHisOwn(const qoHero& hero) {
    return hero.energy.kind == Energy::Baoli && hero.curSkill && !hero.curSkill->isDamageSkill() && hero.position != hero.fixPosition;
}

void Figure::update(const qoHero& hero) {
    bool falls = dead && !hero.isActing();  // to the ground, though the others stand still for a great skill
    speed = hero.paused && !falls ? 0 : 1;
    veil->speed = hero.paused ? 0 : 1;  // and lies there until time goes on
    dye(hero);
    // Either reason turns him round; both together cancel out.
    charmed = hero.is(State::Meihuo) != turnsOnHisOwn(hero);
    body->stretchX = left == charmed ? 1 : -1;
    for (auto& effect : light) {
        effect->stretchX = body->stretchX;
        effect->alpha = dead ? 0.f : 1.f;  // they would play where he stood
    }
    if (aura) aura->visible = !dead;
    std::string stance = body->playing();
    std::string_view rest = hero.getIdleWeakSequence();  // a stun or a heal may come while he rests
    // A motion outside the stances is left to finish, and so is whatever plays during a cast or
    // after death.
    bool rests = !dead && !hero.cast && std::ranges::find(stances, stance) != std::end(stances);
    if (rests && stance != rest && !rest.empty()) body->play(rest, true);
    home = hero.fixPosition;
    // Has to be taken before seenX and seenY move on. draw makes the trail from it, and avatar
    // 1082 loses bars and shadow while it isn't zero.
    dash = {x - seenX, y - seenY};
    seenX = x;
    seenY = y;
    followDepth();

    for (Point now = middle(); auto& sign : signs) {
        sign->update(hero, headHeight(), left != charmed);
        if (sign->visible && sign->where != Anchor::Ground)
            sign->put(sign->x + now.x - (charmed ? -resting.x : resting.x), sign->y + now.y - resting.y);
        sign->alpha = dead ? 0.f : 1.f;  // chains would stand in the air above him
    }
    ring->visible = hero.battle.focus.getTarget() == &hero;
    if (halo && hero.isRealDied) halo->visible = false;
    if (tyranny) tyranny->visible = hero.energy.isBaojun() && !dead;
    // Acts on the change alone, or the fade would start anew with every update. The exchange comes
    // before the last test so that stirs also falls back after rise, which has a fade of its own.
    if (bool acts = dead && hero.isActing(); acts != std::exchange(stirs, acts) && dead) {
        if (acts) fadeTo(1, 0, 0.2f);
        else fadeTo(0, 1.5f, 1);
    }

    hud->put(0, headHeight());
    bool still = avatar != 1082 || dash == Point{};
    hud->visible = still && !dead;
    shadow->visible = avatar == 1082 ? still : avatar != 602 && !signs[size_t(Anchor::Ground) - 1]->visible;
    // Sets the value but not the visibility, which is left to showHp and die; the other three bars
    // show whenever they hold something.
    hp->show(hero.getHpPercent(), hero.battle.isPvP());
    for (auto [bar, value] :
         {std::pair{&shields, hero.getMsPercent()}, {&gathered, hero.getZcPercent()}, {&reserve, hero.getDzPercent()}}) {
        (*bar)->show(value);
        (*bar)->visible = value > 0;
    }
    if (!hero.paused) return;  // he stands still, but what he is given is seen at once
    // A whole second is more than the 0.2 a bar glides for, so tick lands on the wanted value at
    // once.
    for (auto& bar : {hp, shields, gathered, reserve}) bar->tick(1);
    for (auto& sign : signs) sign->appear();
}

void Figure::showHp() {
    // Drops the hiding that an earlier call has planned, so the two seconds count from the latest
    // one.
    hp->stop();
    hp->visible = true;
    hp->alpha = 1;
    hp->run().wait(2).fadeTo(0, 0.2f).hide();
}

// ---- What he does

void Figure::sound(std::string_view motion) {
    // A sound still waiting for its delay belongs to the motion that has just been replaced. This
    // also goes for "run", which has none of its own.
    voice->stop();
    if (motion == "run") return;
    auto [path, delay] = qoAvatarSoundTable.getSound(avatar, motion);
    if (path.empty()) return;
    if (delay <= 0.03) g_Audio.playSound(path);
    else voice->run().wait(float(delay)).then([path = path] { g_Audio.playSound(path); });
}

void Figure::animate(std::string_view motion, bool loop, std::string_view rest, float from, float pace) {
    if (dead && !motion.starts_with("skill")) return;
    if (dead) rest = "die";  // he gets up for a last deed
    // A motion the skeleton can't play falls back to idle, and below a missing rest does the same.
    // The rest loops while he lives; for the dead it is "die", played once.
    bool there = body->play(motion, loop, pace) || body->play("idle", loop);
    if (there && from > 0) body->seek(from);
    if (!loop && !rest.empty() && !body->then(rest, !dead)) body->then("idle", true);
    // Starting midway means a motion is being continued, as in die, and its sound has been heard.
    if (from == 0) sound(motion);
    bool striking = std::ranges::find(strikes, motion) != std::end(strikes);
    for (auto& effect : light) effect->visible = !(striking && light.size() > 1);
}

void Figure::halt() {
    stop();
    // stop() also drops the step that would have cleared the goal on arrival, so feet() would go
    // on naming a place he no longer heads for.
    goal.reset();
}

// A dash takes as long as the eye needs to follow it; who arrives strikes while he still slides.
void Figure::moveTo(Point to, float seconds) {
    float way = std::hypot(to.x - x, to.y - y);
    halt();
    if (seconds <= 0 || way < 1) return put(to.x, to.y);
    goal = to;
    // The time asked for is a minimum: 340 units at 0.06 seconds take 0.1, and 1000 units would
    // need 0.29 but are held to 0.17. feet() names the goal from the first moment.
    run().moveTo(to.x, to.y, std::max(seconds, std::min(way / 3400, 0.17f))).ease(Out, 1.8f).then([this] { goal.reset(); });
    if (way < 60) return;
    float lean = (to.x > x ? 1.f : -1.f) * 9;
    // This may cut off the recoil of behit, whose runs would have brought back colour and place;
    // both are reset by hand, or he would stay red and shifted.
    body->stop();
    hurt = 0;
    body->put(0, 0);
    body->run().turnTo(lean, 0.04f).turnTo(0, 0.16f).ease(Out);
}

void Figure::enter(float seconds) {
    float away = 438 * float(randomInt(9, 11)) / 10;
    put(home.x + (left ? -away : away), home.y);
    // The jump to the edge is no dash; otherwise the next update would give him a trail.
    seenX = x;
    body->play("run", true);
    halt();
    run().moveTo(home.x, home.y, seconds);
}

void Figure::behit(std::string_view rest) {
    if (coins) coins->burst({float(record.focusOffset.x), float(record.focusOffset.y)});
    // With an empty rest he keeps his present motion and shows just the recoil and the red.
    if (!rest.empty()) animate("behit", false, rest);
    float back = left ? -16.f : 16.f;
    body->stop();
    // The stop may have caught him in the lean of moveTo, which would then remain.
    body->angle = 0;
    hurt = 1;
    body->run().moveTo(back, 0, 0.05f).ease(Out).wait(0.04f).moveTo(0, 0, 0.2f).ease(InOut);
    // Full red for 0.07 seconds, gone after 0.19, while the recoil takes 0.29.
    body->run().wait(0.07f).glide([this](float t) { hurt = 1 - t; }, 0.12f);
}

void Figure::fadeTo(float to, float after, float seconds) {
    visible = true;
    veil->stop();
    // Runs on veil, so a halt of the figure doesn't end the fade. The start value is the alpha at
    // the call, not after the wait.
    veil->run().wait(after).glide([this, from = alpha, to](float t) { alpha = std::lerp(from, to, t); }, seconds).then([this, to] {
        visible = to > 0;
    });
}

void Figure::die(bool acts) {
    std::string deed = body->playing();
    acts = acts && deed.starts_with("skill");
    // Must come before dead is set, because animate refuses "die" to the dead. The deed below
    // needs the opposite order: with dead set it ends in "die", and from spent() it goes on where
    // it was.
    if (!acts) animate("die", false, "");
    dead = true;
    if (acts) animate(deed, false, "", body->spent());
    if (!goal) halt();  // a push that kills him sends him there all the same
    hp->stop();
    hp->visible = false;
    hud->visible = false;
    float fall = body->lengthOf("die");
    // A fall of 3.5 seconds is waited out until 3.6. If a last deed plays, update replaces this
    // fade with its own.
    fadeTo(0, std::max(3.f, fall + 0.1f), 1);
    g_Audio.playVoice(avatar, ESoundType::E_DIE);
}

void Figure::rise(std::string_view motion, std::string_view rest) {
    // First of all, or animate would refuse the motion and let him rest in "die".
    dead = false;
    speed = 1;
    animate(motion == "weak" || motion == "idle" ? "show" : motion, false, rest);
    fadeTo(1, 0, 0.25f);
    for (auto [picture, y, depth] : {std::tuple{"effect/rays.png", 80.f, BodyDepth - 1}, {"effect/pillar.png", 140.f, LightDepth}}) {
        auto glory = make<Image>(picture, 340.f, 340.f);
        glory->put(0, y);
        glory->alpha = 0;
        glory->scale = 0.6f;
        glory->run().fadeTo(0.9f, 0.2f).along().scaleTo(1, 0.3f).ease(Out).wait(0.7f).fadeTo(0, 0.6f).along().scaleTo(1.15f, 0.6f).remove();
        add(glory, depth);
    }
}

void Figure::leave() {
    fadeTo(0, 0, 0.3f);
    // The removal is a run of the figure itself, so a halt within these 0.3 seconds would cancel
    // it.
    run().wait(0.3f).remove();
}

// Who dashes leaves his shape behind for a moment.
void Figure::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (std::abs(dash.x) < 14) return;
    Paint faint = paint;
    // The farthest and faintest comes first, so nearer shapes cover it. With a dash of 20 they lie
    // 42, 28 and 14 units behind, at 0.07, 0.16 and 0.25 of his alpha.
    for (int i = 3; i > 0; i--) {
        faint.tint.a = paint.tint.a * (0.34f - 0.09f * float(i));
        body->draw(painter, at * Matrix::place(-dash.x * 0.7f * float(i), -dash.y * 0.7f * float(i), 0, 1, 1) * body->matrix(), faint);
    }
}

void Figure::wear(int buff, Anchor where, std::string_view look) {
    if (where != Anchor::None) signs[size_t(where) - 1]->show(buff, look);
}
