// The fight for one point: red on the left, blue on the right, those who fight in the middle, and the boss when he has come down.
#include "base/Random.h"
#include "base/clock.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/named.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/qoCombatSystem.h"
#include "features/legion/qoLegionWnd.h"
#include "msg_LegionWar.h"
#include "qoLegionWarHandler.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/core.h>
#include <utility>

constexpr int MostOfASide = 20, MostFights = 5;
constexpr float rows[MostFights] = {140, 385, 262, 200, 324};    // of the fights, as they come
constexpr float WalkSeconds = 4, DuelGap = 84, BossPlace = 520;  // places count from the middle of the field

static Value detail() { return kLegionWarHandler->LegionWarPointDetail; }
static float sideOf(int force) { return force == RedForce ? -1 : 1; }

namespace {

class qoLegionWarBattleHero : public Node {  // his name; his body stands behind the names of all others
public:
    explicit qoLegionWarBattleHero(const Value& entry) : side(sideOf(entry["ForceId"].num())), player(entry) {
        ui.root()->put(0, 0);
        add(ui.root());
    }

    void enter(Node& field, Node& ground) {
        field.add(this);
        ground.add(body);
        body->name = "body" + name;
        stand(somewhere());
    }

    void leave() {
        body->remove();
        remove();
    }

    void refresh(const Value& entry) {
        player = entry;
        figure->refreshHeroTemplateId(entry["HeadId"].num());
        ui.label("name")->show(entry["RoleName"].text());
        ui.label("name")->color(entry["PlayerId"].whole() == g_Self->getPlayerId() ? FONT_COLOR_GOLD : FONT_COLOR_WHITE);
        ui.label("level")->show("lv." + entry["Level"].text());
        ui.label("legion")->show(entry["LegionName"].text().empty() ? "山贼" : entry["LegionName"].text());
        float meet = (ui.label("level")->width - ui.label("legion")->width) / 2;  // both together stand below him
        ui.label("level")->x = meet - 3;
        ui.label("legion")->x = meet + 3;
        ui.image("force")->show(forceSeal(entry["ForceId"].num()));
        ui.node("force")->x = ui.node("name")->x - ui.node("name")->width / 2 - 16;
        if (fighting) {
            setFighting(false);
            wander();
            return;
        }
        if (!running()) act("idle", -side);
    }

    void fightAt(Point place, float way) {
        stand(place);
        setFighting(true);
        act("phyattack", way);
    }

    void charge(float row) {
        walkTo({side * DuelGap, row}, "run", "phyattack");
        setFighting(true);
    }

    void wander() {
        if (!fighting) walkTo(somewhere(), "move", "idle");
    }

    void makeWay() {  // for whoever has come to fight where he stands
        for (auto& other : parent()->children())
            if (auto* man = dynamic_cast<qoLegionWarBattleHero*>(other.get()); man && man->fighting)
                if (std::abs(man->goal.x - goal.x) < 130 && std::abs(man->goal.y - goal.y) < 55) return wander();
    }

    void onFrameUpdate() {
        double left = secondsUntil(player["ProtectTm"]);
        ui.label("protection")->show(left > 0 && !fighting ? "保护CD中:" + SprintfHHMMSSNo24(left) : "");
        for (Node* part : parts())
            if (part->z() != -int(y)) part->setZ(-int(y));
    }

    const float side;
private:
    // Of many places the one where he, the others and the boss hide each other least, names above all. They lie in rows, as there is just
    // room for the names of a whole side. The time over a protected man's head would cover the names three rows above: no row is there when
    // he keeps back.
    Point somewhere() const {
        constexpr int Draws = 100, KeepsBack = 2;
        bool isProtected = secondsUntil(player["ProtectTm"]) > 0;
        Point best;
        float least = 1e9f;
        for (int draw = 0; draw < Draws && least > 0; draw++) {
            int row = randomInt(0, 4);
            Point place{side * float(216 + 143 * randomInt(0, 3)), float(150 + 56 * row)};
            float hidden = isProtected && row < KeepsBack ? 20'000 : 0;  // more than bodies are worth, and less than names
            for (auto& other : parent()->children()) {
                if (other.get() == this || other == body->parent() || !other->visible) continue;
                auto* player = dynamic_cast<qoLegionWarBattleHero*>(other.get());
                Point there = player ? player->goal : Point{other->x, other->y}, room = player ? Point{150, 225} : Point{150, 400};
                float across = std::max(room.x - std::abs(place.x - there.x), 0.f), apart = std::abs(place.y - there.y);
                hidden += (player ? 1 : 3) * across * (std::max(room.y - apart, 0.f) + 20 * std::max(55 - apart, 0.f));
            }
            if (hidden >= least) continue;
            least = hidden;
            best = place;
        }
        return best;
    }

    void setFighting(bool fights) { ui.node("swords")->visible = fighting = fights; }

    void act(const char* motion, float way) {  // figures are drawn looking left
        figure->stretchX = -way;
        if (player["HeadId"].num() >= 10000 || !figure->play(motion, true)) figure->play("idle", true);
    }

    std::array<Node*, 2> parts() { return {this, body.get()}; }

    void stand(Point place) {
        goal = place;
        for (Node* part : parts()) {
            part->stop();
            part->put(place.x, place.y);
        }
    }

    void walkTo(Point place, const char* gait, const char* there) {
        goal = place;
        act(gait, goal.x > x ? 1 : -1);
        for (Node* part : parts()) {
            part->stop();
            part->run().moveTo(goal.x, goal.y, WalkSeconds);
        }
        run().wait(WalkSeconds).then([this, there] { act(there, -side); });
    }

    const Layout ui{"xkbi/tb_legionwar_battlehero.xkbi"};
    const Ref<Node> body = ui.node("body");
    const Ref<qoUIAnimation> figure = ui.get<qoUIAnimation>("figure");
    Value player;
    Point goal;  // where he stands, or is going
    bool fighting = false;
};

using Ranks = std::array<Uid, MostFights>;  // who attacks in which of the rows

void fallIn(Ranks& ranks, std::vector<Uid> attackers) {  // whoever fights on stays in his row
    attackers.resize(std::min(attackers.size(), ranks.size()));
    for (Uid& one : ranks)
        if (!std::ranges::count(attackers, one)) one = 0;
    for (Uid attacker : attackers)
        if (!std::ranges::count(ranks, attacker)) *std::ranges::find(ranks, Uid()) = attacker;
}

struct Cooldown {  // of a button
    double seconds, pressed = -1e9;
    double left() const { return pressed + seconds - kTimeHandler->getServerTime(); }
    void start() { pressed = kTimeHandler->getServerTime(); }
};

}

class qoLegionWarBattleFieldWnd : public qoLegionWnd {
public:
    void init() override;
    void open();
    void refresh() override;
    bool isPerforming() const override { return charging; }
    void onFrameUpdate(double) override;
    bool onBack() override;
    void onHide() override { charging = false; }
    bool beginsFight() const override { return charging; }
private:
    using Hero = qoLegionWarBattleHero;
    using Heroes = std::map<Uid, Ref<Hero>>;  // by their players
    Hero* field(Uid player, const Heroes& before);
    void showBoss(const Heroes& before);
    void showCooldown(const char* button, const char* caption, const Cooldown& cooldown, bool idle = false);
    void moveHero();
    void onFight();
    void onRefresh();
    void refreshFightStart();
    Heroes heroes;
    Cooldown fight{15}, look{10};
    int64_t lastPoll = 0;
    Ranks duelists{}, hunters{};  // of each other, and of the boss
    std::string shown;            // the detail of the point
    bool charging = false;        // at his opponent: the fight is paid for, and nothing else may happen
};

static Window<qoLegionWarBattleFieldWnd> window("LegionWarBattleField", FullScreen | EveryFrame | Heavy);
void showLegionWarBattleFieldWnd() {
    if (!detail()) return;
    hideLegionWarForceWnd();
    window.show().open();
}

void qoLegionWarBattleFieldWnd::init() {
    arrange("xkbi/legionwar_battlefield.xkbi");
    ruleIs(RuleType_WarBattle);
    ui->get<Scroll>("field")->bounces = false;
    ui->onTap("fight", [this] { onFight(); });
    ui->onTap("look", [this] { onRefresh(); });
    ui->node("armies")->run().wait(3).then([this] { moveHero(); }).repeat();
    on(Event_LegionWar_FightStart_Ack, [this] { refreshFightStart(); });
    on(Event_War_FightBossStart_Ack, startLegionWarBossBattle);
}

void qoLegionWarBattleFieldWnd::open() {
    auto ground = ui->get<Scroll>("field");
    ground->scrollTo({(ground->least().x + ground->most().x) / 2, 0});
    lastPoll = millisecondNow() / 1000;
    refresh();
}

// Puts him on the field, where he stood before if he did; nobody where he is there already, or his side is full.
qoLegionWarBattleHero* qoLegionWarBattleFieldWnd::field(Uid player, const Heroes& before) {
    Value entry = detail()["PointPlayerList"].find("PlayerId", player);
    float side = sideOf(entry["ForceId"].num());
    auto comrades = std::ranges::count_if(heroes, [side](auto& other) { return other.second->side == side; });
    if (!entry || heroes.contains(player) || (comrades >= MostOfASide && player != g_Self->getPlayerId())) return nullptr;
    auto& hero = heroes[player] = before.contains(player) ? before.at(player) : make<Hero>(entry);
    hero->name = std::to_string(player);
    if (!hero->parent()) hero->enter(*ui->node("armies"), *ui->node("figures"));
    hero->refresh(entry);
    return hero.get();
}

void qoLegionWarBattleFieldWnd::refresh() {
    if (charging) return;
    if (std::string now = detail().json(); std::exchange(shown, now) == now) return;  // nobody begins his fight anew
    Value point = detail()["PointTipsInfo"]["PointBaseInfo"], forces = point["PointForceList"];
    ui->label("place")->show(qoWarMapPointTable[point["PointId"].num()].pointName);
    ui->image("strongpoint")->show(point ? strongpointPicture(point["PointId"].num(), point["OccupyForceId"].num()) : "");
    showHolds(*ui, forces, 0.99);
    ui->label("redCount")->show(fmt::format("红方人数：{}", forces[0]["PlayerCount"].num()));
    ui->label("blueCount")->show(fmt::format("蓝方人数：{}", forces[1]["PlayerCount"].num()));

    Heroes before = std::exchange(heroes, {});
    std::erase_if(before, [](auto& old) {  // before others come, who may take their places; in the next war he may be on the other side
        Value entry = detail()["PointPlayerList"].find("PlayerId", old.first);
        bool gone = !entry || sideOf(entry["ForceId"].num()) != old.second->side;
        if (gone) old.second->leave();
        return gone;
    });
    std::vector<Uid> attackers;
    for (Value duel : detail()["FightingList"]) attackers.push_back(duel["AttackId"].whole());
    fallIn(duelists, attackers);
    for (int i = 0; i < MostFights; i++)
        for (auto* role : {"AttackId", "DefendId"})
            if (auto* hero = field(detail()["FightingList"].find("AttackId", duelists[i])[role].whole(), before))
                hero->fightAt({hero->side * DuelGap, rows[i]}, -hero->side);
    showBoss(before);
    field(g_Self->getPlayerId(), before);
    for (Value entry : detail()["PointPlayerList"]) field(entry["PlayerId"].whole(), before);
    for (auto& [player, hero] : before)
        if (!heroes.contains(player)) hero->leave();
    for (auto& [player, hero] : heroes) hero->makeWay();
}

// He stands on the enemy's half.
void qoLegionWarBattleFieldWnd::showBoss(const Heroes& before) {
    Value boss = detail()["BossInfo"];
    bool there = boss["BossState"].num() == ELegionWarBossState::Coming;
    for (auto* part : {"boss", "bossFigure", "bossPercent"}) ui->node(part)->visible = there;
    if (!there) return;
    float half = -sideOf(warBaseInfo()["ApplyForceId"].num());
    double health = std::min(boss["HpPercent"].real(), 99.0) / 100;
    auto figure = ui->get<qoUIAnimation>("bossFigure");
    figure->refreshHeroTemplateId(boss["BossId"].num());
    figure->play("idle", true);
    figure->stretchX = half;
    ui->node("boss")->x = figure->x = half * BossPlace;
    ui->label("bossName")->show(qoHeroTable[boss["BossId"].num()].name);
    ui->label("bossPercent")->show(boss["HpPercent"].text() + "%");
    ui->bar("bossHp")->show(health);
    ui->bar("redHold")->show(health);
    std::vector<Uid> attackers;
    for (Value player : detail()["BossFightingList"])
        if (player.whole() != g_Self->getPlayerId()) attackers.push_back(player.whole());
    fallIn(hunters, attackers);
    for (int i = 0; i < MostFights; i++)
        if (auto* hero = field(hunters[i], before)) hero->fightAt({half * (BossPlace - 190), rows[i]}, half);
}

void qoLegionWarBattleFieldWnd::moveHero() {
    for (auto& [player, hero] : heroes)
        if (randomInt(1, 4) == 1) hero->wander();
}

static bool isInFight(Uid player) {
    for (Value attacker : detail()["BossFightingList"])
        if (attacker.whole() == player) return true;
    for (Value duel : detail()["FightingList"])
        if (duel["AttackId"].whole() == player || duel["DefendId"].whole() == player) return true;
    return false;
}

static bool isExhausted() {
    Value self = kLegionWarHandler->selfInfo();
    return self && self["AttackNum"].num() <= 0;
}

static bool hasTarget() {
    if (detail()["BossInfo"]["BossState"].num() == ELegionWarBossState::Coming) return true;
    for (Value player : detail()["PointPlayerList"])
        if (player["ForceId"] != warBaseInfo()["ApplyForceId"] && secondsUntil(player["ProtectTm"]) <= 0 &&
            !isInFight(player["PlayerId"].whole()))
            return true;
    return false;
}

// On the button itself: above it stand men and their names.
void qoLegionWarBattleFieldWnd::showCooldown(const char* button, const char* caption, const Cooldown& cooldown, bool idle) {
    ui->node(button)->grey = idle || cooldown.left() > 0 ? Yes : AsAbove;
    ui->button(button)->titled(cooldown.left() > 0 ? SprintfHHMMSS(cooldown.left()) : caption);
}

void qoLegionWarBattleFieldWnd::onFrameUpdate(double) {
    constexpr int SecondsBetweenPolls = 10;
    if (g_CombatSystem.isFighting()) return;
    Value self = kLegionWarHandler->selfInfo();
    for (auto& [player, hero] : heroes) hero->onFrameUpdate();
    ui->label("attacks")->show(fmt::format("攻击次数:{}/{}", self["AttackNum"].num(), self["AttackMaxNum"].num()));
    ui->label("power")->show(fmt::format("行动力:{}", self["ActionPower"].num()));
    ui->label("clock")->show("结束倒计时:" + SprintfHHMMSSNo24(warTimeLeft()));
    showCooldown("fight", "进攻", fight, !hasTarget() || isExhausted());
    showCooldown("look", "刷新", look);
    if (charging) return;

    if (closesForResult(*this, WarAsker::Field)) return;
    if (kLegionWarHandler->isBeaten()) {
        showBubble("你被玩家" + kLegionWarHandler->LegionWarDetail["BeBackInfo"]["RoleName"].text() + "击败，强制回大本营");
        onBack();
    } else if (millisecondNow() / 1000 - lastPoll > SecondsBetweenPolls) {
        lastPoll = millisecondNow() / 1000;
        WS_LegionWar_GetPointDetail_Req();
    }
}

bool qoLegionWarBattleFieldWnd::onBack() {
    if (charging) return true;
    closeWithAllOverIt(*this);  // he may have been beaten while he read the rules
    showLegionWarForceWnd(true);
    WS_LegionWar_GetDetail_Req(true);
    return true;
}

void qoLegionWarBattleFieldWnd::onFight() {
    if (fight.left() > 0) return;
    if (isExhausted()) return showBubble("攻击次数不足");
    if (!hasTarget()) return showBubble("没有可以进攻的对手");
    fight.start();
    WS_LegionWar_FightStart_Req();
}

void qoLegionWarBattleFieldWnd::onRefresh() {
    if (look.left() > 0) return;
    look.start();
    lastPoll = millisecondNow() / 1000 - 5;
    WS_LegionWar_GetPointDetail_Req();
}

void qoLegionWarBattleFieldWnd::refreshFightStart() {
    auto begin = [this] {
        charging = false;
        if (g_CombatSystem.isFighting()) return;
        if (isShow()) closeWithAllOverIt(*this);
        startLegionWarBattle();
    };
    auto own = heroes.find(g_Self->getPlayerId()), other = heroes.find(kLegionWarHandler->warFightStartAckData["PlayerId"].whole());
    if (!isShow() || own == heroes.end() || other == heroes.end()) return begin();
    size_t free = size_t(std::ranges::find(duelists, Uid()) - duelists.begin());
    float row = rows[std::min(free, duelists.size() - 1)];
    charging = true;
    own->second->charge(row);
    other->second->charge(row);
    run().wait(WalkSeconds).then(begin);
}
