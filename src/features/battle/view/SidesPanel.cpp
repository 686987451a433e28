/*
 * Fills the formation badges, gift lists and buff list of a battle, and opens the tips that
 * explain them. refresh copies formations, gifts and buffs out of the battle, and the taps and
 * holds wired in the constructor read those copies later. sides keeps left and right order, while
 * mine and enemy are chosen by the side on which the player fights. refreshRecord goes by the pvp
 * flag that refresh has set, so refresh has to come first.
 */
#include "SidesPanel.h"
#include "Versus.h"
#include "base/number.h"
#include "client/ui/fit.h"
#include "client/ui/heldCard.h"
#include "engine/Stage.h"
#include "features/battle/buffLine.h"
#include "features/rank/qoRankHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/battle/qoCombat.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

SidesPanel::SidesPanel(const Layout& layout) : ui(layout) {
    auto held = [&](const char* button, Function<void()> show) {
        openWhileHeld(*ui.button(button), ui.node("formationTip"), std::move(show));
    };
    // The side is read while the button is held, not here, because refresh may have swapped the
    // two badges by then.
    held("btnMyFormation", [this] { tipOf(mine, ui.node("btnMyFormation")->side); });
    held("btnEnemyFormation", [this] { tipOf(enemy, ui.node("btnEnemyFormation")->side); });
    ui.onTap("btnMyBuff", [this] { showGifts(gifts[0]); });
    ui.onTap("btnEnemyBuff", [this] { showGifts(gifts[1]); });
    ui.onTap("btnBuffList", [this] {
        std::vector<std::string> lines;
        for (Value entry : climb) lines.push_back(buffLine(entry));
        // Without buffs one row says so; the tip would open blank otherwise.
        if (lines.empty()) lines.push_back("暂无增益");
        showList(lines);
    });
    // A touch that ends outside the list closes the tips. One that ends on the list, or is lost,
    // leaves them open.
    ui.get<Pad>("touchTip")->lifted = [this](const Touch& touch) {
        if (!touch.lost && !ui.node("giftTip")->has(touch.at)) closeTips();
    };
}

// curSection counts from 1: section 2 reads entry 1, and max lets 0 read entry 0 as well.
static Value entryOf(const qoCombatPlayer& side) { return side.battleFormation[std::max(side.curSection - 1, 0)]; }

void SidesPanel::takeGifts(const qoCombat& battle) {
    gifts[0] = entryOf(battle.getCombatPlayer(ForceType::Left))["BattleAttrList"];
    gifts[1] = entryOf(battle.getCombatPlayer(ForceType::Right))["BattleAttrList"];
    ui.node("btnMyBuff")->visible = gifts[0].size();
    ui.node("btnEnemyBuff")->visible = gifts[1].size();
}

void SidesPanel::refresh(const qoCombat& battle) {
    pvp = battle.isPvP();
    for (int i = 0; i < 2; i++) {
        ForceType force = i ? ForceType::Right : ForceType::Left;
        // Fewer than five heroes make no formation: id 0 keeps the badge hidden.
        sides[i] = {battle.getHeros(force).size() < 5 ? 0 : battle.getFormationId(force), battle.getFormationLevel(force)};
    }
    bool meLeft = battle.getMyForceType() == ForceType::Left;
    mine = sides[meLeft ? 0 : 1];
    enemy = sides[meLeft ? 1 : 0];
    // Taken from the first entry, whatever the present wave.
    climb = battle.getCombatPlayer(ForceType::Left).battleFormation[0]["BuffList"];

    Ref<Node> own = ui.node("btnMyFormation"), his = ui.node("btnEnemyFormation");
    // The badge's own side tells where it stands now, so a repeated refresh doesn't swap the pair
    // back. x and side change together because tipOf places the tip by side.
    if ((own->side == Sides::Left) != meLeft) {  // each is under the name of whose it is
        std::swap(own->x, his->x);
        std::swap(own->side, his->side);
    }
    auto badge = [&](const char* name, const Shape& shape, bool shown) {
        ui.node(name)->visible = shown && shape.id && shape.level > 0;
        if (ui.node(name)->visible) ui.button(name)->show(qoFormationHelper::iconOf(shape.id));
    };
    badge("btnMyFormation", mine, true);
    badge("btnEnemyFormation", enemy, pvp);
    takeGifts(battle);
    CombatType type = battle.start.type;
    ui.node("btnBuffList")->visible = type == COMBAT_TYPE_PATA || type == COMBAT_TYPE_MAZENPC || type == COMBAT_TYPE_MAZEPLAY;
}

void SidesPanel::showFormationEffect() {
    ui.get<qoFormationBadge>("leftShape")->show(sides[0].id, sides[0].level);
    ui.get<qoFormationBadge>("rightShape")->show(sides[1].id, sides[1].level, pvp);
}

// ---- Tips

void SidesPanel::closeTips() {
    for (const char* tip : {"formationTip", "giftTip", "touchTip"}) ui.node(tip)->visible = false;
}

void SidesPanel::tipOf(const Shape& shape, Sides side) {
    auto desc = qoFormationHelper::getFormationDesc(shape.id, shape.level);
    ui.label("lbShapeName")->show(desc.name);
    ui.label("lbShapeLevel")->show("LV." + std::to_string(shape.level));
    ui.label("lbShapeAttr1")->show(desc.bonus1);
    ui.label("lbShapeAttr2")->show(desc.bonus2);
    auto tip = ui.node("formationTip");
    float middle = 20 + tip->width / 2;
    // With a tip 300 wide, middle is 170: the tip's centre lies 170 from the left edge or from the
    // right, which leaves a margin of 20.
    tip->x = side == Sides::Left ? middle : Stage::Width - middle;
    tip->side = side;
    tip->visible = true;
}

static std::string lineOf(const Value& gift) {  // "阵法加成:暴击+42 韧性+15% "
    static constexpr const char* kinds[] = {"", "阵法加成:", "支援加成:", "军团祈福:", "矿战Buff:"};
    int kind = gift["BattleAttrType"].num();
    std::string line = kind >= 1 && kind <= 4 ? kinds[kind] : "";
    // Each attr holds the property, the kind of addition and the amount.
    for (Value attr : gift["AttrList"]) {
        bool percent = attr[1].num() == EAttrAdditionType::Percent;
        // The 1e-9 makes up for binary fractions: 0.29 * 100 comes out just below 29, and floor
        // alone would show 28%.
        int value = toInt(std::floor(attr[2].real() * (percent ? 100 : 1) + 1e-9));
        line += fmt::format("{}+{}{} ", getItemPropStr(attr[0].num()), value, percent ? "%" : "");
    }
    return line;
}

void SidesPanel::showGifts(const Value& list) {
    std::vector<std::string> lines;
    for (Value gift : list) lines.push_back(lineOf(gift));
    showList(lines);
}

void SidesPanel::showList(const std::vector<std::string>& lines) {
    ui.rows("giftList")->fill(int(lines.size()), [&](const Layout& row, int i) {
        auto text = row.label("text");
        text->show(lines[size_t(i)]);
        fitWidth(*text, row.root()->width - 2 * text->x);
    });
    ui.node("giftTip")->visible = ui.node("touchTip")->visible = true;
}

// ---- The players

bool SidesPanel::refreshRecord(const qoCombat& battle) {
    takeGifts(battle);
    Value left = playerOf(battle.getCombatPlayer(ForceType::Left)), right = playerOf(battle.getCombatPlayer(ForceType::Right));
    // One filled field is enough to know the opponent. The gifts above are renewed even when this
    // returns false.
    bool known = !right["RoleName"].text().empty() || right["Level"].num() || right["HeadId"].num() || right["FV"].num();
    if (!pvp || !known) return false;
    auto versus = ui.get<Versus>("versus");
    versus->show(left, right, battle.start.type == COMBAT_TYPE_ARENA && !kOsRankHandler->canShowArenaInfo());
    if (battle.start.type == COMBAT_TYPE_FOFKING) versus->renameRight("天子争夺者");
    return true;
}
