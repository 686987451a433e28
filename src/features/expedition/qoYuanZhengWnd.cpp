// A layer of the tomb: five coffins on a ring of eight trigrams, of which one hides the way down, and what is known of the other layers.
#include "base/Random.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/offer.h"
#include "expedition.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/qoFunHelper.h"
#include "features/city/rest.h"
#include "features/guide/qoGuide.h"
#include "features/items/needs.h"
#include "features/rank/rank.h"
#include "features/tips/tips.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/qoWorldMap.h"
#include "features/worldmap/worldmap.h"
#include "msg_Bgz.h"
#include "qoYuanzhengHandler.h"
#include "rules/common/constants.h"
#include "rules/common/settings.h"
#include "rules/expedition/qoBgzTables.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <numbers>
#include <optional>

namespace {

constexpr int Trigrams = 8;

// Looked up afresh at each call, so that a new answer from the server is seen at once.
Value info() { return g_GameData["BgzInfo"]; }
bool isExplored(int hole) { return info()["LayerList"][hole - 1]["State"].num() == 1; }
// The layer counts on past the last one, which is how a finished tomb is told.
bool allPassed() { return kYuanzhengHandler->getLayer() > BgzLayers; }
bool isVip() { return g_Self->getVipLevel() >= BgzResetVip; }
bool isAsleep() { return tellRest(EFuncType::Bgz); }
// There may be no mode at all, and the fight that ended may have been of another kind.
bool foughtHere() { return g_CombatSystem.mode && g_CombatSystem.mode->type == COMBAT_TYPE_YUANZHENG; }
// A hole outside the range, such as the 0 of an unknown one, gives the question mark.
std::string holePicture(int hole) {
    return hole >= 1 && hole <= BgzHoles ? fmt::format("image/bgz/bgz_num{}.png", hole) : "image/bgz/bgz_wenhao.png";
}

void onHole(int hole) {
    if (kYuanzhengHandler->boxWaits()) return showBubble("奖励还未领取");
    if (isExplored(hole)) return showBubble("这个洞口已经探索过了……");
    if (isAsleep()) return;
    // Kept before asking, since the guard's window opens on the answer and is about the hole
    // picked last.
    kYuanzhengHandler->currBtnIndex = hole;
    WS_Bgz_GetBossInfo_Req(hole);
}

void onBox() {
    if (kYuanzhengHandler->boxWaits()) WS_Bgz_GetAward_Req();
}

void onReset() {
    if (!isVip()) return showBubble("VIP等级不足");
    if (!kYuanzhengHandler->getResetsLeft()) return showBubble("已经重置过");
    if (isAsleep()) return;
    // The question is worked out when it is called, not at the tap: it is empty if the tomb rests
    // by then or the layer is no longer the one he tapped on. With three fights left it mentions
    // them; after the last layer it does not.
    auto question = [layer = kYuanzhengHandler->getLayer()]() -> std::string {
        if (rests(EFuncType::Bgz) || kYuanzhengHandler->getLayer() != layer) return "";  // a new day begins at the first
        int left = allPassed() ? 0 : kYuanzhengHandler->getFightsLeft();
        return (left ? fmt::format("本轮还可探索{}次，重置后从第一层重新开始。", left) : "") + "确定重置摸金校尉吗";
    };
    askToPay(question, WS_Bgz_Reset_Req);
}

// The first reason that holds is told, and an empty text means that he may sweep. The resets have
// to be used up before. It is asked at the tap and again by the question, so both follow one rule.
std::string whyNoSweep() {
    if (!isVip()) return "VIP等级不足";
    if (kYuanzhengHandler->getResetsLeft()) return "重置后才可扫荡";
    if (kYuanzhengHandler->boxWaits()) return "请先领取本层奖励";
    if (allPassed()) return "已经全部打完";
    return kYuanzhengHandler->getFightsLeft() ? whyItRests(EFuncType::Bgz) : "本轮挑战次数已用完";
}

void onSaoDang() {
    if (std::string why = whyNoSweep(); !why.empty()) return showBubble(why);
    auto question = [] { return whyNoSweep().empty() ? "每层消耗一次探索次数，直到次数消耗完，确定进行扫荡吗？" : ""; };
    askToPay(question, WS_Bgz_SaoDang_Req);
}

// The hole that was found on a layer, unless a clue names one.
void showMarker(const Layout& marker, int index) {
    int level = index + 1, clue = kWorldHandler->worldInfo["BgzInfo"]["BgzClue"][index].num();
    Value found = info()["LineList"].find("Level", level);
    bool passed = found && level < kYuanzhengHandler->getLayer();
    marker.label("level")->show(fmt::format("第{}层", level));
    // A clue goes before what was found, and 0 becomes the question mark. On layer 3, level 2 with
    // a found Index of 4 and no clue shows hole 4 in grey; level 3 without a clue stays unknown.
    marker.image("hole")->show(holePicture(clue ? clue : passed ? found["Index"].num() : 0));
    marker.image("hole")->grey = passed ? Node::Yes : Node::AsAbove;
    marker.node("here")->visible = level == kYuanzhengHandler->getLayer();
}

// The state of the tomb lies in kYuanzhengHandler and g_GameData, and refresh draws it from there;
// the window itself keeps only its layouts and the turn of the ring. A won fight leads to the next
// layer only if a box waits afterwards.
class qoYuanZhengWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    bool isPerforming() const override { return ui->node("shaft")->running(); }
    void playEffect();
private:
    void showRest();
    void showHoles();
    void showBoxes();
    void goToNextLayer();
    void onBalanceOverWin();
    void onRank();

    std::optional<Layout> ui;
    std::vector<Layout> holes;
    int layerNum = randomInt(1, Trigrams);  // by how many trigrams the ring is turned
};

Window<qoYuanZhengWnd> window("Yuanzheng", FullScreen, showYuanZhengWnd);

void qoYuanZhengWnd::init() {
    ui = load("xkbi/yuanzheng.xkbi");
    for (int hole = 1; hole <= BgzHoles; hole++) {
        // The reference holds only until the next emplace_back, which may move the layouts, so the
        // tap takes the number and not the cell.
        Layout& cell = holes.emplace_back("xkbi/tb_yuanzheng_hole.xkbi");
        cell.root()->name = fmt::format("hole{}", hole);
        cell.image("number")->show(holePicture(hole));
        cell.button("casket")->hanging = cell.node("tag");
        cell.onTap("casket", [hole] { onHole(hole); });
        ui->node("ring")->add(cell.root());
    }
    ui->onTap("box", onBox);
    ui->onTap("btnBox", onBox);
    ui->onTap("btnReset", onReset);
    ui->onTap("btnSaoDang", onSaoDang);
    ui->onTap("btnJiFen", showYuanzhengScoreAwardWnd);
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_Yuanzheng); });
    ui->onTap("btnRank", [this] { onRank(); });
    ui->onTap("btnTask", [] {
        showWorld();
        int found = kWorldHandler->worldInfo["BgzInfo"]["NodeId"].num();
        if (auto* map = shownWorldMap(); map && found) map->foucsNode(found);
        else if (!g_Guide->isGuiding()) showBubble("线索藏在某盏“？”灯笼下");  // the tutorial points at it, and nothing may cover it
    });
    ui->node("rootNodex")->visible = ui->node("btnRank")->visible = !g_IOSTSCheck;
    if (!g_QQTSCheck) ui->label("lbDesc")->show("(每日05:00刷新墓穴线索顺序,可加群" + settings()["chatGroup"].text() + "向其他主公求助)");
    on(Event_Bgz_GetBossInfo_Ack, showYuanzhengPlayerWnd);
    on(Event_BalanceOver_Win, [this] {
        if (foughtHere()) onBalanceOverWin();
    });
    on(Event_BalanceOver_Lose, [] {
        if (foughtHere()) showBubble("很遗憾！您失败了，快去提升战力再来试试。");
    });
}

void qoYuanZhengWnd::refresh() {
    // Once all layers are passed getLayer is above BgzLayers, so the last one stays on show.
    int level = std::min(kYuanzhengHandler->getLayer(), BgzLayers);
    bool resets = kYuanzhengHandler->getResetsLeft();
    ui->digits("lbFloor")->show(level);
    ui->digits("lbTodayScore")->show(info()["DayScore"].num());
    ui->digits("lbCurrScore")->show(bgzLayer(level)["score"].num());
    ui->digits("lbFightCnt")->show(fmt::format("{}/{}", kYuanzhengHandler->getFightsLeft(), info()["TotalFightCnt"].num()));
    ui->get<Dot>("notifyScore")->show(kYuanzhengHandler->getJiFenNotify());
    ui->node("lblReset")->visible = !isVip();
    ui->node("cost")->visible = isVip() && resets;
    showMoney(*ui->digits("resetPrice"), {ECommonAwardType::Diamond, 0, bgzCommon("resetCostDiamond").num()});
    ui->node("btnSaoDang")->visible = isVip() && !resets && !allPassed();
    ui->rows("markers")->fill(BgzLayers, showMarker);
    showHoles();
    showBoxes();
    showRest();
}

void qoYuanZhengWnd::showRest() {
    // Only the look is set here; the taps test their conditions themselves and tell the reason.
    bool resting = rests(EFuncType::Bgz);
    ui->node("ring")->grey = resting || kYuanzhengHandler->boxWaits() ? Yes : AsAbove;
    ui->node("btnSaoDang")->grey = resting || kYuanzhengHandler->boxWaits() || !kYuanzhengHandler->getFightsLeft() ? Yes : AsAbove;
    ui->node("btnReset")->grey = resting || !isVip() || !kYuanzhengHandler->getResetsLeft() ? Yes : AsAbove;
}

void qoYuanZhengWnd::showHoles() {
    Node& ring = *ui->node("ring");
    ring.visible = info() && !allPassed();
    for (int i = 0; i < BgzHoles; i++) {
        // The holes are spread evenly, and the half sets the first one in the middle of a trigram.
        // With five holes and a layerNum of 1 it lies at 1.5/8 of a circle, 67.5 degrees, and the
        // next 72 further. In a ring 400 wide x runs from 0 to 400.
        double angle = (double(i) / BgzHoles + (layerNum + 0.5) / Trigrams) * 2 * std::numbers::pi;
        Node& cell = *holes[i].root();
        cell.put(float(1 + std::sin(angle)) * ring.width / 2, float(1 + std::cos(angle)) * ring.height / 2);
        cell.setZ(-int(cell.y));
        // While the box waits, even an explored coffin is shown closed.
        bool open = isExplored(i + 1) && !kYuanzhengHandler->boxWaits();
        holes[i].button("casket")->show(open ? "image/bgz/bgz_casketover.png" : "image/bgz/bgz_casket.png");
        holes[i].node("tag")->visible = !open;
    }
}

void qoYuanZhengWnd::showBoxes() {
    bool waits = kYuanzhengHandler->boxWaits();
    ui->node("boxPlace")->visible = kYuanzhengHandler->getLayer() > 1 && !allPassed();
    ui->button("box")->show(waits ? "image/bgz/bgz_littlebox.png" : "image/bgz/bgz_littlebox_empty.png");
    ui->node("lastFloor")->visible = allPassed();
    ui->node("shine")->visible = ui->node("btnBox")->visible = waits;
    ui->node("hint")->visible = !waits;
}

void qoYuanZhengWnd::playEffect() {
    for (int i = 0; i < BgzHoles; i++) {
        Node& cell = *holes[i].root();
        // An earlier run is stopped, so that it does not work against this one. The first coffin
        // appears after 0.1 seconds, the fifth after 0.5.
        cell.stop();
        cell.visible = false;
        cell.scale = 0.6f;
        cell.run().wait(0.1f * float(i + 1)).show().scaleTo(1, 0.2f).ease(Back);
    }
}

// The chamber rises out of sight, and the one below comes up, its ring turned otherwise.
void qoYuanZhengWnd::goToNextLayer() {
    // Goes on by 1 to 7 of the 8 steps, so the ring never keeps its turn. From 3, a random 4 gives
    // 7 % 8 + 1 = 8 and a 5 gives 1; only a 7, which is not drawn, would give 3 again.
    layerNum = (layerNum + randomInt(0, Trigrams - 2)) % Trigrams + 1;
    showHoles();
    Node &shaft = *ui->node("shaft"), &layer = *ui->node("layer");
    layer.visible = false;
    shaft.stop();
    shaft.run().moveTo(0, height, 1).ease(InOut).then([this, &shaft, &layer] {
        // The shaft is put back before the layer is shown, so that the new one stands in its
        // place.
        shaft.put(0, 0);
        layer.visible = true;
        playEffect();
    });
}

void qoYuanZhengWnd::onBalanceOverWin() {
    // Winning a fight is not yet finding the way: only a waiting box tells that the hole was the
    // right one.
    if (!kYuanzhengHandler->boxWaits()) {
        if (isExplored(kYuanzhengHandler->currBtnIndex)) showBubble("抱歉！您选择错误。");  // else the tomb has closed over meanwhile
        return;
    }
    showBubble("恭喜您！成功的摸金，快去领取您的奖品。");
    goToNextLayer();
}

void qoYuanZhengWnd::onRank() {
    if (qoFunHelper::isBuildingLockAndTip(EBuildingType::Rank)) return;
    showRankListWnd(ERankTab::Bgz);
    giveWay();
}

}

void showYuanZhengWnd() {
    auto& tomb = window.show();
    // refresh gives the coffins their places, then playEffect hides them and lets them pop up
    // there one by one.
    tomb.refresh();
    tomb.playEffect();
}
