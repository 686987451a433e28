// The kinds of node on the world map.
#include "base/Store.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "features/city/qoFunHelper.h"
#include "features/guide/guide.h"
#include "features/guide/qoGuide.h"
#include "features/legionwar/qoLegionDisputeHandler.h"
#include "features/shop/msg_Shop.h"
#include "msg_World.h"
#include "qoMapNodeBase.h"
#include "qoWorldHandler.h"
#include "rules/common/texts.h"
#include "worldmap.h"
#include <fmt/core.h>

using Occupy = EWorldNodeOccupyType;
using Special = EWorldSpecialNode;

// Members are initialised in their order of declaration, and resBg takes its image from ui, so ui
// has to stay declared before it. The record is kept by reference and must outlive the node.
qoMapNodeBase::qoMapNodeBase(const qoWorldNodeRecord& record, const char* layout) : record(record), ui(layout), resBg(ui.image("resBg")) {
    constexpr float foot = 30;  // of its picture, above its name
    name = "node" + std::to_string(record.id);
    resize(ui.root()->width, ui.root()->height);
    // The record's place is met 30 units up from the lower edge: a height of 120 puts the anchor
    // at 0.25. It divides by height, so resize has to come first.
    anchor = {0.5f, foot / height};
    put(record.place().x, record.place().y);
    add(ui.root());
    resBg->show(record.picture());
    if (ui.has("name")) ui.label("name")->show(record.name);
    for (auto* sign : {"timer", "banner"})  // a finger on what it tells of the place means the place
        if (ui.has(sign)) ui.button("btn")->hanging = ui.node(sign);
    ui.onTap("btn", [this] { doClickAction(); });
}

// onClick runs after both halves of the nod, 0.1 seconds in all. The map may have changed by then,
// so onClick should look its state up again.
void qoMapNodeBase::doClickAction() {
    stop();
    run().scaleTo(1.1f, 0.05f).scaleTo(1, 0.05f).then([this] { onClick(); });
}

namespace {

constexpr const char *Named = "xkbi/tb_worldnode.xkbi", *Nameless = "xkbi/tb_worldrandnode.xkbi";

void showTime(const Layout& ui, double seconds) {
    ui.node("timer")->visible = seconds > 0;
    ui.label("shopLeftTm")->show(SprintfHHMMSS(seconds));
}

// A land that yields a resource. Whether it is held, listed for a fight or neither is looked up in
// kWorldHandler at each refresh and tap, not stored here.
class qoMapNodeRes : public qoMapNodeBase {
public:
    explicit qoMapNodeRes(const qoWorldNodeRecord& record) : qoMapNodeBase(record, Named) {
        ui.image("yield")->show(qoIconHelper::getAwardIconPath(record.hourly().type, record.hourly().id).icon);
        ui.onTap("holdHud", [this] { doClickAction(); });
        bob(*ui.node("holdHud"), 8);
    }

    void refresh() override {
        Occupy type = kWorldHandler->getWorldResTypeByNodeId(record.id);
        bool held = type == Occupy::E_HOLD;
        visible = type != 0;
        ui.node("hud")->visible = !held;
        ui.node("flag")->visible = held;
        // Just one of flag and hud is visible, and the tappable area has to follow that one.
        ui.button("btn")->hanging = ui.node(held ? "flag" : "hud");
        ui.node("holdHud")->visible = isRipe();
        ui.image("plate")->show(held ? "image/world/scene/plate_own.png" : "image/world/scene/plate.png");
        ui.digits("nodelv")->show(kWorldHandler->getWorldNodeResInfoById(type, record.id)["NpcLevel"].num());
        // On a held land the dot says that the store is full; on another, that the last
        // WS_WorldRes_Change_Ack named this node. A tap clears that mark.
        ui.get<Dot>("notifyTag")->show(held ? stored() >= record.maxOut : kWorldHandler->changeNodeId == record.id);
    }

    void onClick() override {
        Occupy type = kWorldHandler->getWorldResTypeByNodeId(record.id);
        if (type == 0) return;
        if (kWorldHandler->changeNodeId == record.id) kWorldHandler->changeNodeId = 0;
        if (type == Occupy::E_HOLD) {
            if (isRipe()) WS_WorldRes_Gain_Req(record.id);
            else showWorldResWnd(record.id);
            return;
        }
        showWorldResInfoWnd(record.id);
        introduce();
    }
private:
    double stored() const { return kWorldHandler->getHoldAndFullSecondsByNodeId(record.id).amount; }
    // Ripe means more than a twentieth of what it can store: with maxOut 1000, 50 isn't ripe yet
    // and 51 is.
    bool isRipe() const { return stored() * 20 > record.maxOut; }

    void introduce() const {  // each kind of resource once
        std::string talk = "2" + std::to_string(qoWorldNodeTable.getGuideTalkId(record.id));
        // The key joins account, server and talk, so lands with the same talk id share one entry.
        // A table id of 5 gives the talk "25", which ends the key and, as a number, picks the talk
        // to show.
        std::string key = fmt::format("{}_{}_world{}", g_Login.account, g_Login.lastServerId, talk);
        if (g_Guide->mayTalk() && qoGameCore::getConfigValue(key).empty()) showGuideTalkWnd(int(numberOf(talk)), {}, true);
        qoGameCore::setConfigValue(key, 1);
        qoGameCore::saveConfig();
    }
};

// A place for tasks, seen while TaskList has an entry for it.
struct qoMapNodeTask : qoMapNodeBase {
    explicit qoMapNodeTask(const qoWorldNodeRecord& record) : qoMapNodeBase(record, Named) {
        ui.image("plate")->show("image/world/scene/plate_task.png");
    }
    void refresh() override {
        visible = bool(kWorldHandler->getWorldTaskInfoById(record.id));
        ui.get<Dot>("notifyTag")->show(kWorldHandler->hasNotiFyTaskNodeById(record.id));
    }
    void onClick() override { showWorldTaskWnd(kWorldHandler->getWorldTaskInfoById(record.id)); }
};

struct qoMapNodeGodDomain : qoMapNodeBase {
    explicit qoMapNodeGodDomain(const qoWorldNodeRecord& record) : qoMapNodeBase(record, Named) { resBg->grey = Yes; }
    void refresh() override { visible = bool(kWorldHandler->worldInfo["GodDomainList"].find("NodeId", record.id)); }
    void onClick() override { showBubble("暂未开放"); }
};

// The legion that has won the throne shows its name here, and everybody may have an audience.
struct qoMapNodeMainCity : qoMapNodeBase {
    // Unlike in the other kinds, refresh leaves visible alone, so the lists of the map can't hide
    // the city.
    explicit qoMapNodeMainCity(const qoWorldNodeRecord& record) : qoMapNodeBase(record, "xkbi/tb_worldcity.xkbi") {}
    // onClick tells three states apart: no value while the winner isn't known, an empty one when
    // nobody has won, and a filled one with the winner.
    static Value winner() { return kLegionDisputeHandler->forKingLegionDistanceDetail; }

    void refresh() override {
        bool ruled = winner().size() > 0;
        ui.node("banner")->visible = ruled;
        std::string legion = winner()["LegionName"].text();  // none when only its server is known
        // The server's number is cut to its last four digits: 10023 with the legion Wolf gives
        // "S23-Wolf", and "S23" without a legion.
        ui.label("lbString")->show(fmt::format("S{}{}{}", winner()["ServerId"].num() % 10000, legion.empty() ? "" : "-", legion));
        ui.get<Dot>("notifyTag")->show(ruled && g_GameData["ShopKingInfo"]["LeftCount"].num() > 0);
        resBg->grey = isThroneBeingSettled() ? Yes : AsAbove;
    }

    void onClick() override {
        if (isThroneBeingSettled()) return showBubble("天子争夺战结算中，22点10分开启觐见天子");
        if (winner().size() > 0) WS_ShopKing_GetDetail_Req();
        else if (winner()) showBubble("天子争夺战尚未决出胜者，周六22点10分开启觐见天子");
    }
};

struct qoMapNodeBoss : qoMapNodeBase {
    explicit qoMapNodeBoss(const qoWorldNodeRecord& record) : qoMapNodeBase(record, "xkbi/tb_worldbossnode.xkbi") {}

    void refresh() override {
        visible = kWorldHandler->isNodeOpenById(record.id) && !qoFunHelper::isLockNoTip(EFuncType::WorldBoss);
        BossSchedule hours = kWorldHandler->bossSchedule();
        double now = kTimeHandler->getServerTime();
        int time = hours.timeOfDay(now);
        // The timer counts down twice, first to start and then to end, and is hidden at other
        // times. With start 72000 and end 73800, second 71940 shows one minute and second 72000
        // shows thirty.
        bool today = hours.isBossDay(now) && time >= hours.showStart && time < hours.end;
        showTime(ui, today ? (time < hours.start ? hours.start : hours.end) - time : 0);
        ui.get<Dot>("notifyTag")->show(kWorldHandler->hasNotiFyWorldBossNode());

        auto beast = ui.get<qoUIAnimation>("beast");
        int boss = kWorldHandler->worldBossInfo["BossId"].num();
        beast->visible = today && boss > 0 && !kWorldHandler->isWorldBossDead();
        // refresh runs again and again, so play depends on the answer of refreshHeroTemplateId,
        // and a hidden beast is never asked for its picture.
        if (beast->visible && beast->refreshHeroTemplateId(boss)) beast->play("idle", true);
    }
    void onClick() override { showWorldBoss(); }
};

// A place whose content comes and goes: it is seen while it has a special, opened or not.
struct qoMapNodeRand : qoMapNodeBase {
    explicit qoMapNodeRand(const qoWorldNodeRecord& record) : qoMapNodeBase(record, Nameless) { bob(*resBg, 3); }

    void refresh() override {
        Special kind = kWorldHandler->getSpecialKind(record.id);
        visible = kind != 0 || kWorldHandler->isUnopenedSpecial(record.id);
        if (kind == Special::BgzClue) resBg->show("image/world/scene/world_noen_tuanshu.png");
        else resBg->show(kind == Special::Shop ? "image/world/scene/world_none_shop.png" : record.picture());
        showTime(ui, kind == Special::Shop ? kWorldHandler->getWorldShopLessTimeByNodeId() : 0);
    }

    void onClick() override {
        // An opened special shows its window at once. For an unopened one the server is asked, and
        // the answer in msg_World.cpp opens the window through the same openSpecial.
        if (Special kind = kWorldHandler->getSpecialKind(record.id); kind != 0) kWorldHandler->openSpecial(kind, record.id);
        else if (kWorldHandler->isUnopenedSpecial(record.id)) WS_WorldSpe_Open_Req(record.id);
    }
};

}

// Pass a record that lasts, such as a row of the table, since the node refers to it. NullNode
// isn't an empty case but makes the places for specials. The empty Ref has to be checked by the
// caller.
Ref<qoMapNodeBase> createMapNode(const qoWorldNodeRecord& record) {
    switch (record.nodeType) {
    case EWorldNodeType::ResNode: return make<qoMapNodeRes>(record);
    case EWorldNodeType::TaskNode: return make<qoMapNodeTask>(record);
    case EWorldNodeType::GodDomain: return make<qoMapNodeGodDomain>(record);
    case EWorldNodeType::MainCity: return make<qoMapNodeMainCity>(record);
    case EWorldNodeType::WorldBoss: return make<qoMapNodeBoss>(record);
    case EWorldNodeType::NullNode: return make<qoMapNodeRand>(record);
    default: return {};
    }
}
