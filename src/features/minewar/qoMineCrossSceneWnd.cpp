// The mine war: the map of the player's own server or of one that he raids, and over it what he has left to fight with.
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "features/city/city.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/cross/cross.h"
#include "features/rank/msg_Rank.h"
#include "features/tips/tips.h"
#include "minewar.h"
#include "msg_MineCross.h"
#include "qoMineCrossHandler.h"
#include "qoMineCrossMap.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <fmt/core.h>
#include <optional>

// Holds the map and the signs over it, both drawn from the handler. Which server they show hangs
// on curServerId alone, so changing that must be followed by a refresh. Opening the window resets
// it to the player's own server and asks for new data; until the answer comes, what the handler
// last had is drawn.
class qoMineCrossSceneWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doShow();
    void showServer();
    void showActionPoints();
    void onMyPoint();
    std::optional<Layout> ui;
    std::optional<qoMineCrossMap> mineCrossMap;
};

static Window<qoMineCrossSceneWnd> window("MineCrossScene", FullScreen, showMineCrossScene);
void showMineCrossScene() { window.show().refresh(); }

static Link way(
    "minecross",
    [] {
        hideBeStrongWnd();
        seenToday(ECSType::Minecross);
        showMineCrossScene();
    },
    EFuncType::MineWar);

static void buyActionPoint() {
    // The price is read when the text is made, so it follows the latest BuyCost.
    askToPay([] { return fmt::format("确认花费{}钻石购买1行动力吗?", kMineCrossHandler->baseInfo()["BuyCost"].num()); },
             WS_MineWar_BuyCount_Req);
}

void qoMineCrossSceneWnd::init() {
    ui.emplace(load("xkbi/minecross_scene.xkbi"));
    // The map takes its nodes from the loaded layout, so the layout must come first.
    mineCrossMap.emplace(*ui);
    ui->onTap("btnLog", showMineCrossLogWnd);
    ui->onTap("btnRule", showRuleMineCrossWnd);
    ui->onTap("btnBuff", showMineCrossBuffWnd);
    ui->onTap("btnRank", [] { WS_Rank_Comm_Req(ERankType::MineWarScore); });
    ui->onTap("btnAdd", buyActionPoint);
    ui->onTap("btnServer", [] {
        if (!qoFunHelper::isLockAndTip(EFuncType::CrossServerMineWar)) showMineCrossServerListWnd();
    });
    ui->onTap("btnMine", [this] { onMyPoint(); });
    showCB = [this] { doShow(); };  // not after a fight, during which it stays open
}

void qoMineCrossSceneWnd::doShow() {
    mineCrossMap->doShow();
    // A raid's map does not outlast the closing of the window: opened again, it starts at home.
    kMineCrossHandler->curServerId = qoMineCrossHandler::OwnServer;
    WS_MineWar_GetData_Req();
}

void qoMineCrossSceneWnd::refresh() {
    mineCrossMap->refresh();
    showServer();
    showActionPoints();
    // Grey is only a look here: the tap still arrives, and onMyPoint answers it with a bubble.
    ui->node("btnMine")->grey = kMineCrossHandler->getMyMineCrossNode() ? AsAbove : Yes;
}

void qoMineCrossSceneWnd::showServer() {
    // The home server comes from the login, so its name needs no server list. A foreign one
    // missing from the list falls back to the general word for one's own.
    Value server = kMineCrossHandler->isAtHome() ? g_Login.getCurServer()
                                                 : kMineCrossHandler->getMineWarServerInfoById(kMineCrossHandler->curServerId);
    ui->label("server")->show(server ? server["ServerName"].text() : "本服");
    int level = qoFunctionUnlockTable[EFuncType::CrossServerMineWar].requireLevel;
    bool open = g_Self->getLevel() >= level;
    ui->node("btnServer")->grey = open ? AsAbove : Yes;
    ui->label("hint")->show(open ? "（点击切换）" : fmt::format("{}级开放跨服挑战", level));
    ui->label("hint")->color(open ? FONT_COLOR_WHITE : FONT_COLOR_RED);
    // Keeps the hint's red readable when what lies above it is grey.
    ui->label("hint")->grey = No;
}

void qoMineCrossSceneWnd::showActionPoints() {
    Value own = kMineCrossHandler->baseInfo();
    int left = own["AttackNum"].num(), most = own["AttackMaxNum"].num();
    // Hidden until his record has come, or it would show 0/0.
    ui->node("own")->visible = bool(own);
    ui->node("destroyed")->visible = own["IsDestroy"].flag();
    ui->label("actions")->show(fmt::format("行动力:{}/{}", left, most));
    // At 3/5 the time to the next point is shown; at 5/5, or above the maximum, nothing is.
    ui->label("recovery")->show(left < most ? getPassTime2(secondsTo(own["AttackRecoverTm"])) + "后恢复1次" : "");
    ui->label("actions")->y = left < most ? 66 : 50;  // alone it stands in the middle of its plate
}

void qoMineCrossSceneWnd::onMyPoint() {
    int point = kMineCrossHandler->getMyMineCrossNode();
    if (!point) return showBubble("啥家庭啊,有地么?没地别点我!");
    // He may be looking at a foreign map, so the way home comes first. The refresh then draws the
    // home map and makes its nodes, without which focusNode would find nothing and return.
    kMineCrossHandler->curServerId = qoMineCrossHandler::OwnServer;
    refresh();
    mineCrossMap->focusNode(point);
}
