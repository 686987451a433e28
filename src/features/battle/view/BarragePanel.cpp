#include "BarragePanel.h"
#include "base/Random.h"
#include "base/Store.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "engine/Rich.h"
#include "features/battle/battle.h"
#include "features/battle/msg_Barrage.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/common/Cells.h"
#include "rules/common/Table.h"
#include "rules/common/colors.h"
#include "rules/common/filter.h"
#include <algorithm>
#include <cmath>

// ---- The game's own lines

namespace {
struct LineRecord {
    int typeId = 0, subType = 0, orderId = 0;
    std::string SMsg;
};
}
static ListTable<LineRecord> qoBulletScreenTable("config/bulletscreen", [](Cells& c, LineRecord& r) {
    c >> r.typeId >> r.subType >> r.orderId >> r.SMsg;
});

// Those of the level, else those of all levels of its kind, else of the campaign.
static std::vector<const LineRecord*> linesFor(int type, int level) {
    for (auto [wantedType, wantedLevel] : {std::pair{type, level}, {type, 1}, {int(EBarrageDungeonType::Tuitu), 1}}) {
        std::vector<const LineRecord*> found;
        for (auto& row : qoBulletScreenTable)
            if (row.typeId == wantedType && row.subType == wantedLevel) found.push_back(&row);
        if (!found.empty()) return found;
    }
    return {};
}

// ---- Switches

static std::string key() { return "BulletList" + g_GameData["BaseInfo"]["PlayerId"].text(); }

static const char* whyHeIsSilent() {  // nullptr: he may write
    return TimeClose() ? "主公，该功能正在优化" : g_Self->getVipLevel() < 1 ? "需要vip1权限，完成首日日常即可成为VIP1。" : nullptr;
}

BarragePanel::BarragePanel(const Layout& ui)
    : layer(ui.node("barrage")), boss(ui.node("boss")), btnOpen(ui.button("btnOpenBullet")), btnSend(ui.button("btnSendBullet")) {
    btnOpen->tap = [this] {
        open(!on);
        begin();
    };
    btnSend->tap = [this] {
        if (auto* why = whyHeIsSilent()) return showBubble(why);
        if (!on) {
            open(true);
            begin();
        }
        showBulletScreen(fight["DungeonType"].num(), fight["LevelId"].num(), fight["LevelWave"].num());
    };
    ears.emplace_back(Event_Barrage_Pull_Ack, [this] {
        pulled = true;
        lines.clear();
    });
    ears.emplace_back(Event_Barrage_Send_Ack, [this] {  // his own line flies at once, green
        Value own = g_GameData["lastBarrage"];
        if (!own) return;
        g_GameData.remove("lastBarrage");
        Value shown = {{"SMsg", "<<" + own["SMsg"].text() + ">>"}, {"FontColor", 0}, {"FontPos", own["FontPos"]}};
        fly(shown, true);
    });
}

void BarragePanel::refresh(const qoCombat& battle) {
    const Value& ack = g_CombatSystem.ack;
    CombatType type = battle.start.type;
    auto of = [](int dungeon, int level, int wave) -> Value { return {{"DungeonType", dungeon}, {"LevelId", level}, {"LevelWave", wave}}; };
    fight = type == COMBAT_TYPE_LEVEL ? of(EBarrageDungeonType::Tuitu, ack["LevelId"].num(), ack["LevelType"].num())
            : type == COMBAT_TYPE_TRIAL
                ? of(EBarrageDungeonType::HeroTrial, ack["TrialType"].num(), ack["Level"].num())
                : of(EBarrageDungeonType::Tuitu, 0, 0);
    reset();
}

void BarragePanel::reset() {
    layer->clear();
    lines.clear();
    canned.clear();
    on = pulled = false;
    wait = 0;
}

void BarragePanel::open(bool wanted) { qoGameCore::setConfigValue(key(), wanted ? "1" : "0"); }

void BarragePanel::begin() {
    reset();
    on = offered() && qoGameCore::getConfigValue(key()) != "0";
    btnOpen->show(on ? "image/combat/battleui/bulletscreen_open.png" : "image/combat/battleui/bulletscreen_close.png");
    btnSend->grey = whyHeIsSilent() ? Node::Yes : Node::AsAbove;
    if (on) WS_Barrage_Pull_Req(fight);
}

// ---- Flying

void BarragePanel::fill() {
    for (Value line : g_GameData["BarrageList"]) lines.push_back(line);
    if (canned.empty()) {
        for (auto* row : linesFor(fight["DungeonType"].num(), fight["LevelId"].num()))
            canned.push_back({{"SMsg", row->SMsg}, {"FontColor", EBarrageFontColorType::White}, {"FontPos", randomInt(1, 2)}});
        for (size_t i = 0; i < canned.size(); i++) std::swap(canned[i], canned[size_t(randomInt(int(i), int(canned.size()) - 1))]);
    }
    for (; lines.size() < 100 && !canned.empty(); canned.pop_front()) {
        lines.push_back(canned.front());
        canned.push_back(canned.front());
    }
}

void BarragePanel::update(const qoCombat& battle, float dt) {
    layer->speed = g_CombatSystem.isPause() ? 0 : 1;
    int speed = std::min(battle.speed, int(COMBAT_SPEED_20));  // a quicker fight leaves no more time to read
    if (!on || !pulled || g_CombatSystem.isPause() || battle.isOver() || (wait -= dt * float(speed) / 100) > 0) return;
    if (lines.empty()) fill();
    if (lines.empty() || !fly(lines.front())) return;
    lines.pop_front();
    wait = lines.empty() ? 1.5f : 1;
}

static std::string withFaces(std::string text) {  // "[007]" is a face; others write it as "#007"
    for (size_t at = 0; (at = text.find('#', at)) != text.npos; at += 3) text.replace(at, 1, "＃");
    for (size_t at = 0; (at = text.find('[', at)) != text.npos; at++) {
        std::string code = text.substr(at + 1, 4);
        bool face = code.size() == 4 && code.find_first_not_of("0123456789") == 3 && code[3] == ']';
        if (face && std::stoi(code) <= 120) text.replace(at, 5, "#" + code.substr(0, 3));
    }
    return text;
}

constexpr float Crossing = 8.3f, Standing = 2.5f;  // seconds
constexpr int FirstLane = 22, LastLane = 27, LaneHeight = 25;
static bool isOnPlatesEdge(int lane) { return lane == 23 || lane == 26; }  // a boss's would cover half of each sign

// Lines are higher than their lanes, and long ones are faster than short ones. A line in the centre is named so, and stands still.
static bool wouldMeet(const Node& line, const Node& other) {
    constexpr float Gap = 24, Moment = 0.1f;
    auto leftAt = [](const Node& node, float t) { return node.name == "centre" ? node.x : node.x - (1480 + node.width) / Crossing * t; };
    float together = line.name == "centre" || other.name == "centre" ? Standing + 2 * Moment : Crossing;
    for (float t = 0; std::abs(line.y - other.y) <= LaneHeight && t <= together; t += Moment) {
        float own = leftAt(line, t), his = leftAt(other, t);
        if (his + other.width > 0 && own < his + other.width + Gap && his < own + line.width + Gap) return true;
    }
    return false;
}

// Puts it into one of the lanes up to `last` in which it meets no other.
static bool takeLane(Node& line, const Node& layer, int last, bool besidePlate) {
    int lanes = last - FirstLane + 1, first = randomInt(0, lanes - 1);
    for (int i = 0; i < lanes; i++) {
        int lane = FirstLane + (first + i) % lanes;
        if (besidePlate && isOnPlatesEdge(lane)) continue;
        line.y = float(lane * LaneHeight);
        if (std::ranges::none_of(layer.children(), [&](auto& other) { return wouldMeet(line, *other); })) return true;
    }
    return false;
}

static void clearLane(Node& line, const Node& layer) {
    for (auto& other : layer.children())
        if (wouldMeet(line, *other)) {
            other->stop();
            other->run().fadeTo(0, 0.15f).remove();
        }
}

bool BarragePanel::fly(const Value& line, bool urgent) {
    int kind = line["FontColor"].num();
    Color color =
        kind == EBarrageFontColorType::White ? FONT_COLOR_WHITE
        : kind == EBarrageFontColorType::Red
            ? FONT_COLOR_RED
            : FONT_COLOR_GREEN;
    auto text = make<Rich>(TextStyle{.size = 26, .color = color, .outline = 2});
    text->showLine(withFaces(withoutMarks(line["SMsg"].text())));
    if (line["FontPos"].num() == EBarrageFontPos::Center) {  // where that is taken the player's own makes room, and others fly
        text->name = "centre";
        text->x = 740 - text->width / 2;
        int last = boss->visible ? FirstLane : LastLane - 1;  // not behind the boss's plate or the round's
        bool free = takeLane(*text, *layer, last, boss->visible);
        if (urgent && !free) clearLane(*text, *layer);
        if (free || urgent) {
            text->run().wait(Standing).fadeTo(0, 0.2f).remove();
            layer->add(text);
            return true;
        }
    }
    text->name = "flying";
    text->x = 1480;
    if (!takeLane(*text, *layer, LastLane, boss->visible)) {
        if (!urgent) return false;
        clearLane(*text, *layer);
    }
    text->run().moveTo(-text->width, text->y, Crossing).remove();
    layer->add(text);
    return true;
}
