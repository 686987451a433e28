// A point of the mine war and who holds its four slots. At home one is occupied or fought for; abroad the whole point is attacked.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "client/ui/offer.h"
#include "client/ui/qoIconHelper.h"
#include "features/rank/standings.h"
#include "minewar.h"
#include "msg_MineCross.h"
#include "qoMineCrossHandler.h"
#include "rules/common/texts.h"
#include <fmt/core.h>
#include <optional>

// Shows the slots of one point and leads to a fight in two steps. A tap only notes the attack and
// asks for the list of servers; when the list arrives, the conditions are checked against it and
// the fight begins or a bubble tells why not. The slots themselves live in the handler, so they
// must be emptied when the window turns to another point.
class qoMineCrossNodeInfoWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void initData(const Value& point);
private:
    void ask(Asking how) const;
    void onFight(int slot);
    void prepareFight(int slot);
    void synServerNodeInfoFight();

    // Slots count from 1; 0 stands for the whole point, as attacked abroad. The occupant is the
    // one seen at the tap, and the request at home names him even if the slot has changed hands
    // since.
    struct Attack {
        int slot;
        Uid occupant;
    };
    std::optional<Layout> ui;
    std::optional<Attack> attack;  // waits for a fresh list of servers
    int pointId = 0;
};

static Window<qoMineCrossNodeInfoWnd> window("MineCrossNodeInfo", Dark);
void showMineCrossNodeInfoWnd(const Value& node) { window.show().initData(node); }

// ---- Slots

static Value slotAt(int index) { return kMineCrossHandler->mineWarCurReqPointdata["IndexList"].find("Index", index); }
// A slot without this record is an empty one, but so looks a slot not yet received; where that
// matters, callers test the slot itself too.
static bool isHeld(const Value& slot) { return slot["PlayerBaseInfo"].isRecord(); }
static bool isOwn(const Value& slot) { return isHeld(slot) && slot["PlayerBaseInfo"]["PlayerId"].whole() == g_Self->getPlayerId(); }
// Neither under protection nor in the midst of another fight.
static bool isAssailable(const Value& slot) {
    return isHeld(slot) && secondsTo(slot["OccupyProtectTm"]) == 0 && secondsTo(slot["FightingTm"]) == 0;
}

// Costs 1 where the list has no entry for the shown server.
static int attackCost() {
    Value server = kMineCrossHandler->getMineWarServerInfoById(kMineCrossHandler->curServerId);
    return server ? server["AttackCost"].num() : 1;
}
static bool isTired() { return kMineCrossHandler->baseInfo()["AttackNum"].num() < attackCost(); }
static double untilNextAttack() { return secondsTo(kMineCrossHandler->baseInfo()["NextAttackTm"]); }

static bool anySlot(bool (*is)(const Value& slot)) {
    for (int index = 1; index <= MINE_SLOTS; index++)
        if (is(slotAt(index))) return true;
    return false;
}

// Nobody may take a second slot of a point where he already holds one. With slot 1 held and 2 and
// 3 empty, 2 can be taken but 3 cannot, since the slot before it is empty. Slot 1 has none before
// it and is free to take.
static bool canBeTaken(int index) {  // empty ones only in their order
    Value slot = slotAt(index), before = slotAt(index - 1);
    if (!slot || anySlot(isOwn)) return false;
    return isHeld(slot) ? isAssailable(slot) : !before || isHeld(before);
}

static void updateState(const Layout& card, int index) {
    Value slot = slotAt(index);
    double protection = isHeld(slot) ? secondsTo(slot["OccupyProtectTm"]) : 0;
    bool fighting = secondsTo(slot["FightingTm"]) > 0, home = kMineCrossHandler->isAtHome();
    card.node("fighting")->visible = fighting;
    card.node("shield")->visible = !home && !fighting && protection > 0;
    card.label("protection")->show(SprintfMMSS(protection));
    auto button = card.button("fight");
    button->visible = home && slot;
    // Disabled means that the slot cannot be had at all; grey alone still lets the tap through,
    // and the answer to it names the reason.
    button->enabled = canBeTaken(index);
    // The wait between attacks greys held slots only, as occupying an empty one does not ask for
    // it.
    button->grey = isTired() || (isHeld(slot) && untilNextAttack() > 0) ? Node::Yes : Node::AsAbove;
    button->show(isHeld(slot) ? "ui/image/common/btn140x80_red.png" : "ui/image/common/btn140x80_green.png");
    button->titled(protection > 0 ? SprintfMMSS(protection) : isHeld(slot) ? "挑战" : "占领");
}

// ---- The window

void qoMineCrossNodeInfoWnd::init() {
    ui.emplace(load("xkbi/minecross_nodeinfo.xkbi"));
    ui->onTap("btnOutput", showMineCrossResOutWnd);
    ui->onTap("btnDestroy", [this] { prepareFight(0); });
    auto holders = [this] {  // who they are only the slots tell, and each morning they are others
        return Value::list({kMineCrossHandler->pointOnMap(pointId), kMineCrossHandler->getMyMineCrossNode(), gameDay()});
    };
    askAnew(holders, [this] { ask(Quietly); });
    // Other windows ask for this list as well, so only a noted attack marks the answer as one to
    // act on.
    on(Event_MineCrossServerList_Ack, [this] {
        if (isShow() && attack) synServerNodeInfoFight();
    });
}

void qoMineCrossNodeInfoWnd::ask(Asking how) const {
    if (kMineCrossHandler->isAtHome()) WS_MineWar_GetPointData_Req(pointId, how);
    else WS_MineWar_CrossServerPointData_Req(kMineCrossHandler->curServerId, pointId, how);
}

// The order matters: ask() reads pointId, and refresh() must find the old slots gone or it would
// show another point's holders. Dropping the attack keeps a late list from starting a fight at the
// point looked at now.
void qoMineCrossNodeInfoWnd::initData(const Value& point) {
    pointId = point["PointId"].num();
    attack.reset();
    kMineCrossHandler->mineWarCurReqPointdata = {};  // another point's
    ask(Openly);
    refresh();
}

void qoMineCrossNodeInfoWnd::refresh() {
    if (std::string ruin = kMineCrossHandler->ruinText(pointId); !ruin.empty()) {  // raiders came while he looked at it
        closeWithAllOverIt(*this);
        return showBubble(ruin);
    }
    auto& record = qoMinenodeTable[pointId];
    bool home = kMineCrossHandler->isAtHome();
    ui->label("title")->show(record.name);
    ui->image("icon")->show(record.icon);
    ui->image("goods")->show(qoIconHelper::getAwardIconPath(record.resOut.type).icon);
    ui->label("output")->show(fmt::format("{}/小时", record.resOut.count));
    ui->node("btnOutput")->visible = home && anySlot(isOwn);
    ui->node("btnDestroy")->visible = !home;
    // Rows count from 0 and slots from 1, hence the i + 1 throughout.
    ui->rows("slots")->fill(MINE_SLOTS, [this](const Layout& card, int i) {
        Value slot = slotAt(i + 1);
        card.node("occupant")->visible = isHeld(slot);
        card.node("empty")->visible = slot && !isHeld(slot);  // what nobody has answered yet may be held
        if (isHeld(slot)) showPlayerCard(card, slot["PlayerBaseInfo"]);
        card.onTap("fight", [this, i] { onFight(i + 1); });
        updateState(card, i + 1);
    });
    Value server = kMineCrossHandler->getMineWarServerInfoById(kMineCrossHandler->curServerId);
    // Holds also until the slots have come, so the attack button stays disabled while nothing is
    // known.
    bool targetless = !kMineCrossHandler->isAtHome() && !anySlot(isAssailable);
    ui->label("cost")->show(fmt::format("所需行动力:{}", attackCost()));
    ui->node("cost")->visible = ui->button("btnDestroy")->enabled = !targetless;
    // These reasons only grey the button; a tap still goes through and is answered after a fresh
    // list.
    bool barred = kMineCrossHandler->barFrom(server) != RaidBar::None || isTired() || untilNextAttack() > 0;
    ui->node("btnDestroy")->grey = barred ? Yes : AsAbove;
    ui->node("targetless")->visible = targetless;
}

void qoMineCrossNodeInfoWnd::onFight(int slot) {
    if (isTired()) return showBubble("行动力不足");
    if (isHeld(slotAt(slot))) return prepareFight(slot);
    // Judged when the question is called, not at the tap: if the point has been ruined by then,
    // the text is empty.
    auto question = [point = pointId] {
        return std::string(kMineCrossHandler->ruinText(point).empty() ? "是否花费1行动力进行占领？" : "");
    };
    askToPay(question, {this, [this] { WS_MineWar_OccupyEmptyPoint_Req(pointId); }});
}

void qoMineCrossNodeInfoWnd::prepareFight(int slot) {
    // For slot 0 no slot is found and the occupant means nothing; abroad he is not used.
    attack = Attack{slot, slotAt(slot)["PlayerBaseInfo"]["PlayerId"].whole()};
    WS_MineWar_ServerList_Req();
}

void qoMineCrossNodeInfoWnd::synServerNodeInfoFight() {
    auto [slot, occupant] = *attack;
    // Cleared before the checks, so that the next list cannot start the same fight again.
    attack.reset();
    bool home = kMineCrossHandler->isAtHome();
    Value server = kMineCrossHandler->getMineWarServerInfoById(kMineCrossHandler->curServerId);
    // Without an entry for the foreign server its state cannot be judged, and the attack is
    // dropped without a word.
    if (!home && !server) return;
    // Raid bars concern foreign servers; at home tiredness and the wait alone can stop him.
    RaidBar bar = home ? RaidBar::None : kMineCrossHandler->barFrom(server);
    if (bar == RaidBar::Barren) return showBubble("该服务器已处于贫瘠状态，请主公手下留情");
    if (bar != RaidBar::None) return showBubble(qoMineCrossHandler::textOf(bar));
    if (isTired()) return showBubble("行动力不足");
    if (double wait = untilNextAttack(); wait > 0) return showBubble(SprintfMMSS(wait) + "后可继续挑战");
    hide();
    // Set before either way on, as the next step abroad is given no point of its own.
    kMineCrossHandler->pointId = pointId;
    if (home) WS_MineWar_FightStart_Req(pointId, slot, occupant);
    else showMineCrossFightNotifyWnd();
}
