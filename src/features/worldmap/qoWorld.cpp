// The window of the world map: the map, what steers it, and the drawer with the news of the player's lands.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/heldCard.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/city.h"
#include "features/city/qoLinkHelper.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/qoLegionDisputeHandler.h"
#include "features/shop/shop.h"
#include "features/tips/tips.h"
#include "msg_World.h"
#include "qoWorldHandler.h"
#include "qoWorldMap.h"
#include "rules/common/constants.h"
#include "worldmap.h"
#include <algorithm>
#include <optional>
#include <utility>

// GatherPause is in seconds, since the handler's onSecond takes off one at a time.
constexpr int GatherVip = 6, GatherPause = 60, MostNews = 100;
constexpr float ZoomStep = 0.03f;

// Holds what belongs to the display; the state of the map lives in kWorldHandler. ui is empty
// until init has loaded the layout, so nothing may use it earlier.
class qoWorld : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    bool onBack() override;
    Ref<qoWorldMap> wordMap;
    int sought = 0;  // a land that he was led to before the map had come
private:
    void initControls();
    void doShow();
    void onFastGather();
    void refreshFastGather();
    void onFightOver(bool won);
    void setLogShow(bool open);
    void refreshLog();

    std::optional<Layout> ui;
    bool logOpen = false;
};

static Window<qoWorld> window("World", FullScreen, showWorld);
void showWorld() { window.show(); }
void hideWorld() { window.hide(); }
// Null while the window isn't shown, so callers have to check.
qoWorldMap* shownWorldMap() { return window.shown() ? window.shown()->wordMap.get() : nullptr; }

static void open() {
    hideBeStrongWnd();
    showWorld();
}

// The node is a template argument so that each link gets a function without parameters. open comes
// first because doShow sets sought to 0. With a map the land opens at once, otherwise the node
// waits in sought for Event_UpdateWorldInfo.
template <int node> static void openResource() {
    open();
    if (kWorldHandler->worldInfo) kWorldHandler->openWorldInfoRes(node);
    else window.get().sought = node;
}

static void openTask() {
    constexpr int FirstTaskNode = 11;
    open();
    Value task = kWorldHandler->getWorldTaskInfoById(FirstTaskNode);
    if (task || !kWorldHandler->worldInfo) showWorldTaskWnd(task);  // a map that is still on its way will bring it
}

static Link links[] = {
    {"world", open, EFuncType::World},
    {"world_boss",
     [] {
         open();
         showWorldBoss();
     },
     EFuncType::World},
    {"world_resexp", openResource<20>, EFuncType::World},
    {"world_resgod", openResource<21>, EFuncType::World},
    {"world_resgold", openResource<22>, EFuncType::World},
    {"world_shop",
     [] {
         open();
         showShopWorldWnd();
     },
     EFuncType::World},
    {"world_task", openTask, EFuncType::World},
};

void qoWorld::init() {
    ui.emplace(load("xkbi/word.xkbi"));
    wordMap = ui->get<qoWorldMap>("map");
    initControls();
    showCB = [this] { doShow(); };
    on(Event_UpdateWorldInfo, [this] {
        // exchange clears the wish as it reads it, so later updates don't open the land again. If
        // another window is in front by then, the wish is dropped.
        int node = std::exchange(sought, 0);
        if (node && frontWindow() == this) kWorldHandler->openWorldInfoRes(node);
    });
    on(Event_UnlockWorldAck, [this] { wordMap->worldUnlock(kWorldHandler->unlockedNodeId); });
    askAnew(reign, WS_ForKing_WinResult_Req);
    askAnew(gameDay, [this] {
        if (logOpen) WS_World_GetLog_Req();
    });
    on(Event_BalanceOver_Win, [this] { onFightOver(true); });
    on(Event_BalanceOver_Lose, [this] { onFightOver(false); });
}

void qoWorld::initControls() {
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_World); });
    ui->onTap("btnZoomIn", [this] { wordMap->zoomBy(ZoomStep); });
    ui->onTap("btnZoomOut", [this] { wordMap->zoomBy(-ZoomStep); });
    ui->onTap("btn_fastgetRes", [this] { onFastGather(); });
    openWhileHeld(*ui->button("btnInfo"), ui->node("nodeInfo"), [this] {
        ui->node("nodeInfo")->visible = true;
        ui->label("lbInfo")->show("已占领资源:" + std::to_string(kWorldHandler->worldInfo["HoldNodeList"].size()));
    });
    ui->onTap("btnLog", [this] { setLogShow(!logOpen); });
    ui->get<Pad>("besideLog")->tapped = [this] { setLogShow(false); };
    ui->rows("news")->empty = ui->node("noNews");
}

void qoWorld::doShow() {
    sought = 0;
    setLogShow(false);
    wordMap->doShow();
    refresh();

    Layout clouds("xkbi/world_clouds.xkbi");  // they part by themselves
    // Clouds from the last showing may still be here if the window is opened again within two
    // seconds.
    ui->node("clouds")->clear();
    ui->node("clouds")->add(clouds.root());
    clouds.root()->run().wait(2).remove();

    if (Value left = kWorldHandler->worldInfo["SettleList"]; left.size()) showWorldLeftResWnd(left);
    // The whole map is asked for only while there is none; later showings renew just the specials.
    // The boss and the throne are asked about each time.
    if (kWorldHandler->worldInfo) WS_WorldSpe_GetInfo_Req();
    else WS_World_GetInfo_Req();
    WS_WorldBoss_GetInfo_Req();
    WS_ForKing_WinResult_Req();
}

void qoWorld::refresh() {
    wordMap->refresh();
    // The player sees the map now, so hasNewNodeCanOpen stays false until this flag is set again.
    kWorldHandler->needRefreshOpenDlg = false;
    refreshFastGather();
    if (logOpen) refreshLog();
}

bool qoWorld::onBack() {
    // With the drawer open, back closes just the drawer, and it takes another press to leave the
    // map.
    if (logOpen) setLogShow(false);
    else hide();
    return true;
}

// ---- Gathering all at once

void qoWorld::onFastGather() {
    if (g_Self->getVipLevel() < GatherVip) return showBubble("vip6开启一键收获");
    // The pause begins with the request, not with its answer, so the button is disabled before a
    // second tap.
    kWorldHandler->fastgetResCoolTm = GatherPause;
    refreshFastGather();
    WS_WorldRes_GainAll_Req();
}

void qoWorld::refreshFastGather() {
    int vip = g_Self->getVipLevel(), pause = kWorldHandler->fastgetResCoolTm;
    auto button = ui->button("btn_fastgetRes");
    ui->node("lbl_fastViplimit")->visible = vip == GatherVip - 1;
    // At level 4 the button is hidden. At 5 it is grey with a note beside it, yet enabled outside
    // a pause, so that a tap still reaches the bubble in onFastGather. From 6 on it gathers.
    button->visible = vip >= GatherVip - 1;
    button->enabled = pause == 0;
    button->grey = vip >= GatherVip ? AsAbove : Yes;
    button->titled(pause ? std::to_string(pause) : "一键收获");
}

void qoWorld::onFightOver(bool won) {
    // The events don't tell which fight is over, so the type comes from the combat system. Without
    // a mode it is unknown, and nothing is said.
    CombatType type = g_CombatSystem.mode ? g_CombatSystem.mode->type : COMBAT_TYPE_UNKNOWN;
    if (type == COMBAT_TYPE_RANDROB) showBubble(won ? "恭喜您！成功的截获了车队。" : "很遗憾！您失败了，失去了对方的踪迹。");
    if (type != COMBAT_TYPE_OCCUPY_PLAYER) return;
    if (!won) return showBubble("很遗憾！抢夺失败，提升战力后再来试试吧。");
    // Sooner it would hide the fireworks, and over the window of another land it would seem to speak of that one.
    wordMap->playVictorEffectNode(kWorldHandler->fightResNodeId, [this] {
        if (frontWindow() == this) showBubble("恭喜您！成功占领该资源点。");
    });
}

// ---- The drawer

void qoWorld::setLogShow(bool open) {
    logOpen = open;
    ui->node("besideLog")->visible = open;
    wordMap->setMarksVisible(!open);
    auto drawer = ui->node("drawer");
    drawer->stop();
    // Both ways begin just beyond the left edge: opening slides in from there, closing ends here
    // without a slide. An earlier slide is stopped first, or it would go on moving the drawer.
    drawer->x = -ui->node("logPanel")->width;
    if (!open) return;
    drawer->run().moveTo(0, drawer->y, 0.2f).ease(Out);
    // Shows the news already at hand, so that the drawer needn't wait for the answer to the
    // request below.
    refreshLog();
    WS_World_GetLog_Req();
}

static std::string newsText(const Value& entry) {
    switch (entry["LogType"].num()) {
    case EWorldLogType::ResNodeAttacked: return entry["LogData"].text() + "攻击了你的资源点";
    case EWorldLogType::ResNodeOccupy: return entry["LogData"].text() + "占领了你的资源点";
    case EWorldLogType::TaskComplete: return "有任务完成了";
    default: return "";
    }
}

void qoWorld::refreshLog() {
    auto show = [this](const Layout& row, const Value& news) {
        auto& node = qoWorldNodeTable[news["NodeId"].num()];
        row.label("text")->show(newsText(news));
        row.label("place")->show(node.name);
        row.image("picture")->show(node.picture());
        row.image("mark")->show(
            news["LogType"].num() == EWorldLogType::TaskComplete ? "image/hero/hero_报.png" : "image/common/seal_警.png");
        // The tap comes after fill has ended, so the id is copied. Closing the drawer first brings
        // the marks back before the map turns to the node.
        row.onTap("row", [this, id = node.id] {
            setLogShow(false);
            wordMap->foucsNode(id);
        });
    };
    ui->rows("news")->fill(kWorldHandler->worldLogList, show, MostNews);
}
