/*
 * Fills the card for one point of the war's map and sends what the player chooses there. open
 * places the card, drops the old tips, asks for new ones unless the point is a camp, and calls
 * refresh at once. refresh draws from the tips if they belong to this point and otherwise from the
 * map's coarser entry, so the card has content before the answer comes. It ends in update, which
 * sets the buttons and the note by the clock and the player's position.
 */
#include "qoLegionWarStageWnd.h"
#include "base/number.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Stage.h"
#include "features/legion/qoLegionHandler.h"
#include "msg_LegionWar.h"
#include "qoLegionWarHandler.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <algorithm>
#include <fmt/core.h>

using PointState = ELegionWarPointState;

// With a harvest left, the pause between two harvests alone counts; with none left, one has to
// recover too, so the later time decides. For a pause of 30 seconds and a recovery of 120, that is
// 30 with one left and 120 with none. Zero or less means no wait.
static double untilGathering() {
    Value self = kLegionWarHandler->selfInfo();
    double pause = secondsUntil(self["ResGainNextTm"]);
    return self["ResGainNum"].num() > 0 ? pause : std::max(pause, secondsUntil(self["ResGainRecoverTm"]));
}

static bool isTooTiredFor(int point) {
    // Power equal to the cost is enough: 5 will do for a cost of 5, 4 won't.
    return kLegionWarHandler->selfInfo()["ActionPower"].num() < qoWarMapPointTable[point].actionPowerCost;
}

qoLegionWarStageWnd::qoLegionWarStageWnd() {
    name = "point";
    visible = false;
    ui.root()->solid = true;
    add(ui.root());
    ui.onTap("mark", [this] {
        WS_LegionWar_MarkPoint_Req(point);
        visible = false;
    });
    ui.onTap("move", [this] { onMove(); });
    ui.onTap("gather", [] {
        // Checked again at the tap, so that no request goes out while there is still time to wait.
        if (untilGathering() <= 0) WS_LegionWar_ResGain_Req();
    });
    ui.onTap("enter", [this] {
        WS_LegionWar_GetPointDetail_Req(true);
        visible = false;
    });
    ui.root()->put(0, 0);
}

void qoLegionWarStageWnd::open(int opened, Point beside) {
    constexpr float Gap = 76, Edge = 12, News = 546;  // it passes above that, below the two sides' scores
    float across = ui.root()->width / 2 + Gap, half = ui.root()->height / 2;
    point = opened;
    visible = true;
    // A point in the right half of the stage gets its card on the left, and the other way round.
    // For a card 400 high, the centre stays between 212 and 346. The clamp needs its lower bound
    // not above the upper one, so the card may be at most 534 high.
    put(beside.x + (beside.x > Stage::Width / 2 ? -across : across), std::clamp(beside.y + 30, half + Edge, News - half));
    // Ends a growth still running from an earlier tap, before the scale is set back for the new
    // one.
    stop();
    scale = 0.9f;
    run().scaleTo(1, 0.12f).ease(Out);
    kLegionWarHandler->PointTipsInfo = {};  // they were another point's, or are old
    if (!isCamp(point)) WS_LegionWar_PointTipsInfo_Req(point);
    refresh();
}

void qoLegionWarStageWnd::refresh() {
    Value tips = kLegionWarHandler->PointTipsInfo;
    // An answer for a point tapped earlier may arrive after another has been opened; its number
    // tells, and it is then ignored.
    if (tips["PointBaseInfo"]["PointId"].num() != point) tips = {};
    Value entry = tips ? tips["PointBaseInfo"] : kLegionWarHandler->LegionWarMapInfo["PointBaseList"].find("PointId", point);
    Value forces = entry["PointForceList"];
    // A camp's point number is also the number of its side, so it serves as the holder without a
    // lookup.
    int holder = isCamp(point) ? point : entry["OccupyForceId"].num(), own = warBaseInfo()["ApplyForceId"].num();
    // A camp belongs wholly to its side, so the shares are made up here, red first and blue
    // second, as the two counts below expect.
    if (isCamp(point)) forces = Value::list({{{"OccupyPercent", point == RedForce}}, {{"OccupyPercent", point == BlueForce}}});

    ui.label("name")->show(qoWarMapPointTable[point].pointName);
    ui.label("name")->color(forceColor(holder));
    ui.image("picture")->show(strongpointPicture(point, holder));
    showHolds(ui, forces, 0.99);
    ui.node("camp")->visible = point == own;
    ui.node("enemyCamp")->visible = isCamp(point) && point != own;
    ui.node("counts")->visible = !isCamp(point);
    ui.label("redCount")->show("红方：" + forces[0]["PlayerCount"].text());
    ui.label("blueCount")->show("蓝方：" + forces[1]["PlayerCount"].text());
    // Without tips the state is empty, and showRates hides the rates until they come.
    showRates(tips["PointStateInfo"], holder == own);
    showBoss();
    update();
}

// A point with few people on it yields more, and a crowded one is taken faster.
void qoLegionWarStageWnd::showRates(const Value& state, bool ours) {
    auto& yields = qoWarMapPointTable[point].resAwardList;
    int crowd = state["PointState"].num();
    bool idle = crowd == PointState::Idle, normal = crowd == PointState::Normal;
    ui.node("rates")->visible = bool(state);
    ui.image("state")->show(fmt::format("image/common/seal_{}.png", idle ? "work_富饶" : normal ? "bench_普通" : "拥挤"));
    ui.label("occupySpeed")->show("占领速度：每秒" + textOf(state["OccupySpeed"].real() * 100) + "%");
    ui.label("scoreSpeed")->show("得分速度：每秒" + textOf(state["ScoreSpeed"].real()) + "积分");
    ui.image("yield")->show(yieldPicture(point));
    // The speed is a factor on the first award's count: 1.5 on 200 shows 300. A point without
    // awards shows nothing.
    ui.label("yieldCount")->show(yields.empty() ? "" : textOf(state["ResGainSpeed"].real() * yields[0].count));
    for (int line = 1; line <= 3; line++) {
        bool up = idle == (line > 1);
        ui.image(fmt::format("arrow{}", line))->show(!ours || normal ? "" : up ? "image/arena/arena_up.png" : "image/arena/arena_down.png");
    }
}

void qoLegionWarStageWnd::showBoss() {
    Value boss = kLegionWarHandler->LegionWarMapInfo["BossList"].find("PointId", point);
    ui.node("boss")->visible = bool(boss);
    // A camp without a boss shows neither of the two nodes.
    ui.node("noBoss")->visible = !boss && !isCamp(point);
    if (!boss) return;
    ui.image("bossHead")->show(qoIconHelper::getPlayerHeadIconPath(boss["BossId"].num()));
    ui.label("bossState")->show(boss["BossState"].num() == ELegionWarBossState::Waiting ? "(等待降临)" : "(降临中)");
    ui.label("bossBuff")->show(qoWarBuffTable[boss["BuffId"].num()].desc);
    ui.label("bossMerit")->show("获得战功：" + boss["TotalDKP"].text());
}

void qoLegionWarStageWnd::update() {
    auto& record = qoWarMapPointTable[point];
    Value self = kLegionWarHandler->selfInfo();
    int standing = self["ToPoint"].num();
    // ToPoint already names the goal during a march, so he counts as being here only once the
    // march is over.
    bool free = !isCamp(point) && !kLegionWarHandler->isMarching(), here = free && standing == point, waits = untilGathering() > 0;
    auto mark = ui.node("mark"), move = ui.node("move"), gather = ui.node("gather"), enter = ui.node("enter");
    mark->visible = kLegionHandler->myOffice() != ELegionOffice::Member;
    move->visible = free && record.isNear(standing);
    move->grey = isTooTiredFor(point) ? Yes : AsAbove;
    gather->visible = enter->visible = here;
    // With no harvest left the button stays grey even after the recovery time, until the count
    // held for him rises.
    gather->grey = waits || self["ResGainNum"].num() <= 0 ? Yes : AsAbove;
    layRow({mark, gather, move, enter}, ui.root()->width / 2, 10);
    ui.label("note")->color(here || isTooTiredFor(point) ? rgb(0x9C2B1F) : FONT_COLOR_BLACK);  // red: he has to wait, or lacks the strength
    // At his own point the note tells the wait, or nothing if there is none; elsewhere it tells
    // the cost of the march, except at a camp.
    if (here) ui.label("note")->show(waits ? SprintfHHMMSS(untilGathering()) + "后可收获" : "");
    else ui.label("note")->show(isCamp(point) ? "" : fmt::format("消耗行动力：{}", record.actionPowerCost));
}

void qoLegionWarStageWnd::onMove() {
    // Rest comes before strength: a resting player is first offered an end to his rest, and no
    // march is requested in that case.
    if (kLegionWarHandler->isResting())
        return askAtWar("你当前处于休整中，是否立即完成休整？", {this, [this] {
                                                                     showLegionWarBackWnd();
                                                                     visible = false;
                                                                 }});
    // The card stays open here, unlike after a request.
    if (isTooTiredFor(point)) return showBubble("三军行动力不足，主公请稍事休整");
    WS_LegionWar_Move_Req(point);
    visible = false;
}
