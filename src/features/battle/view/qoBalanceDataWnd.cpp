// Who did how much in a fight: damage, blows taken, cures, of both sides. Of the one that has just ended, or of one that the
// server remembers.
#include "Versus.h"
#include "client/ui/Window.h"
#include "combatWindow.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/items/qoItem.h"
#include "features/rank/qoRankHandler.h"
#include <algorithm>
#include <cmath>

namespace {
struct Deeds {  // damage, blows taken, cures
    Value hero;
    double values[3] = {};
    bool best = false, dead = false;
};
}

class qoDamageStatItem : public Node {  // a hero's row; its bars grow, the longest in 1.3 s
public:
    explicit qoDamageStatItem(bool left) : Node(680, 88), ui(left ? "xkbi/tb_damage_left.xkbi" : "xkbi/tb_damage_right.xkbi") {
        ui.root()->anchor = {0, 0};
        ui.root()->put(0, 0);
        add(ui.root());
        ui.get<qoItem>("hero")->setNeedTip(false);
    }
    // most holds the greatest values of both sides together, so bars can be compared across the
    // screen. A row is filled again at each showing and must therefore reset whatever the last one
    // left.
    void refresh(const Deeds& deeds, const double (&most)[3], bool isBoss, bool unknownLevel) {
        auto cell = ui.get<qoItem>("hero");
        cell->refreshHero(deeds.hero);
        cell->grey = deeds.dead ? Yes : AsAbove;
        cell->stars->visible = !isBoss;
        // A boss gets an empty level text, which goes before the mark for an unknown level.
        if (isBoss || unknownLevel) cell->setItemLevel(isBoss ? "" : "==");
        ui.node("good")->visible = deeds.best;
        ui.node("fashion")->visible = deeds.hero["FashionMaxRateId"].num() != 0;
        int i = 0;
        for (const char* name : {"damage", "hit", "cure"}) {
            // Amounts are rounded up, so 0.2 counts as 1. values[i] is read before i++ steps on,
            // and the names in the loop must keep the order of Deeds::values.
            double value = std::ceil(deeds.values[i]), whole = most[i++];
            auto bar = ui.bar(name);
            auto count = ui.digits(std::string(name) + "Count");
            // Growth from an earlier showing may still be running; it would overwrite the zeros
            // set next.
            bar->stop();
            bar->show(0);
            count->show(0);
            auto grow = [bar = bar.get(), count = count.get(), value, whole](float t) {
                bar->show(value * t / whole);
                count->show(std::ceil(value * t));
            };
            // The time is in proportion to the value, so bars of a kind grow at one speed: 500
            // where the most is 1000 takes 0.65 s. A value of 0 starts no run and stays at 0.
            if (value > 0) bar->run().glide(grow, float(1.3 * value / whole));
        }
    }
private:
    Layout ui;
};

class qoBalanceDataWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& record, bool ofArena, bool isBoss);
private:
    struct Side {
        Value player;
        std::vector<Deeds> heros;
    };
    static Side recorded(const Value& player, const Value& list);
    static Side fought(ForceType side);
    void showResult(int result, bool isBoss);
    Ref<Versus> players;
    Ref<Node> sides, heros;
    Ref<Image> ground, result;
    Ref<Label> sideNames[2];
    std::vector<Ref<qoDamageStatItem>> rows[2];
};

static Window<qoBalanceDataWnd> window("BalanceData", FullScreen);
void showBalanceData(const Value& resultInfo, int type) {
    // Boss display is for the battle at hand only. With a record given, even a boss fight is shown
    // by its recorded result.
    bool ofBoss = type == COMBAT_TYPE_WORLDBOSS || type == COMBAT_TYPE_FRIENDBOSS || type == COMBAT_TYPE_LEGIONBOSS;
    window.show().present(resultInfo, type == COMBAT_TYPE_ARENA, ofBoss && !resultInfo);
}
void showRecordData(const Value& resultInfo, EBattleType type) { window.show().present(resultInfo, type == EBattleType::Arena, false); }

void qoBalanceDataWnd::init() {
    Layout ui = load("xkbi/balance_data.xkbi");
    players = ui.get<Versus>("players");
    sides = ui.node("sides");
    heros = ui.node("heros");
    ground = ui.image("ground");
    result = ui.image("result");
    sideNames[0] = ui.label("leftSide");
    sideNames[1] = ui.label("rightSide");
    for (int side = 0; side < 2; side++)
        for (int i = 0; i < 5; i++) {
            rows[side].push_back(make<qoDamageStatItem>(side == 0));
            // The five rows of a side are built once and refilled by present. They lie 92 apart,
            // at 414, 322, 230, 138 and 46.
            rows[side].back()->put(side ? 1090.f : 390.f, 414 - 92 * float(i));
            heros->add(rows[side].back());
        }
}

qoBalanceDataWnd::Side qoBalanceDataWnd::recorded(const Value& player, const Value& list) {
    Side side{player, {}};
    for (Value hero : list)
        side.heros.push_back(
            {hero["HeroBaseInfo"],
             {hero["Damage"].real(), hero["Behit"].real(), hero["Cure"].real()},
             hero["IsBest"].num() == 1,
             hero["IsDead"].num() == 1});
    return side;
}

// Looks in the wave that his player now fights with, matching by template id; 0 when no entry has
// it.
static int fashionOf(const qoHero& hero) {
    for (Value entry : hero.player.battleFormation[hero.player.curSection - 1]["HeroList"])
        if (entry["HeroBaseInfo"]["TemplateId"].num() == hero.templateId) return entry["HeroBaseInfo"]["FashionMaxRateId"].num();
    return 0;
}

// Builds from the live battle what recorded reads from a record. info uses the keys of a recorded
// HeroBaseInfo, so a row needn't know where its hero came from. The battle must exist, which
// present checks before it calls this.
qoBalanceDataWnd::Side qoBalanceDataWnd::fought(ForceType force) {
    auto& battle = *g_CombatSystem.battle;
    Side side{playerOf(battle.getCombatPlayer(force)), {}};
    auto& fights = battle.result.heros[force == ForceType::Left ? 0 : 1];
    Targets own = battle.getHeros(force);
    for (size_t i = 0; i < own.size(); i++) {
        const qoHero& hero = *own[i];
        Value info = {
            {"TemplateId", hero.templateId},
            {"AvatarId", hero.avatarId},
            {"Level", hero.level},
            {"Quality", hero.quality},
            {"Star", hero.star},
            {"AwakeLevel", hero.awakeLevel},
            {"FashionMaxRateId", fashionOf(hero)}};
        // fights is matched to own by position, so both must list the heroes in the same order. It
        // may be shorter than own; heroes past its end are not marked best.
        side.heros.push_back({info, {hero.damageStat, hero.behitStat, hero.cureStat}, i < fights.size() && fights[i].mvp, hero.isDie()});
    }
    return side;
}

void qoBalanceDataWnd::present(const Value& record, bool ofArena, bool isBoss) {
    auto* battle = g_CombatSystem.battle.get();
    // The window has already been opened by the caller, so with neither record nor battle it is
    // hidden again.
    if (!record && !battle) return hide();
    bool unknownLevel = ofArena && !kOsRankHandler->canShowArenaInfo();
    Side both[2];
    if (record) {
        both[0] = recorded(record["SelfBaseInfo"], record["SelfResultList"]);
        both[1] = recorded(record["EnemyBaseInfo"], record["EnemyResultList"]);
    } else {
        both[0] = fought(ForceType::Left);
        both[1] = fought(ForceType::Right);
    }

    // A record always names its players; a live battle does so only between players and when the
    // right one is known. Testing record first matters here and for meLeft, since battle may be
    // null when there is a record.
    bool named = record || (battle->isPvP() && both[1].player);
    players->visible = named;
    ground->show(named ? "image/background/bg_balance.jpg" : "image/background/bg_balance1.jpg");
    // Without player cards the side names and the rows both shift by 50.
    sides->y = named ? 497 : 547;
    heros->y = named ? 242 : 292;
    if (named) players->show(both[0].player, both[1].player, unknownLevel);
    bool meLeft = record || battle->getMyForceType() == ForceType::Left;
    sideNames[0]->show(meLeft ? "我方" : "敌方");
    sideNames[1]->show(meLeft ? "敌方" : "我方");
    showResult(record ? record["Result"].num() : g_CombatSystem.result, isBoss);

    // Starting at 1 keeps the rows from dividing by zero when nobody did any damage or no one was
    // cured.
    double most[3] = {1, 1, 1};
    for (auto& side : both)
        for (auto& hero : side.heros)
            for (int i = 0; i < 3; i++) most[i] = std::max(most[i], hero.values[i]);
    for (int side = 0; side < 2; side++)
        for (size_t i = 0; i < rows[side].size(); i++) {
            // Spare rows are hidden. Heroes beyond the fifth have no row, though they still count
            // in most.
            rows[side][i]->visible = i < both[side].heros.size();
            if (rows[side][i]->visible) rows[side][i]->refresh(both[side].heros[i], most, isBoss && side == 1, unknownLevel && side == 1);
        }
}

void qoBalanceDataWnd::showResult(int grade, bool isBoss) {
    // A boss fight counts as won whatever its grade. Otherwise grades above 3 share the three-star
    // picture: 4 gives star3, while a grade below Win1 gives lose1 in grey.
    bool won = grade >= int(EBattleResult::Win1) || isBoss;
    result->show("image/balance/balance_" + (isBoss ? "boss" : won ? "star" + std::to_string(std::min(grade, 3)) : "lose1") + ".png");
    result->grey = won ? AsAbove : Yes;
}
