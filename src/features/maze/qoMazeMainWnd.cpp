// The player's village, with three enemy ones in the land around it. Every way back into the maze leads here, and on to what
// is still going on.
#include "base/Random.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "features/activity/activity.h"
#include "features/guide/qoGuide.h"
#include "features/shop/shop.h"
#include "features/tips/tips.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/maze/qoMazeTables.h"
#include <fmt/core.h>
#include <optional>
#include <utility>

namespace {

constexpr int Villages = 3, Places = 9;
// The numbers are part of the image names: chest 2 when Claimable shows giftbox22.png. Renumbering
// them would need renamed images.
enum ChestState { Locked = 1, Claimable, Claimed };

class qoMazeMainWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    // The dot on the exchange button is for the first visit; hiding the window or opening that
    // shop ends it.
    void onHide() override { firstComeIn = false; }
private:
    void placeVillages();
    void refreshChest(int number, const qoMazeStarAwardRecord& award);
    void refreshScoreAward();
    void onVillage(int number);
    std::optional<Layout> ui;
    bool firstComeIn = true;
};
Window<qoMazeMainWnd> window("MazeMain", FullScreen);

// Claimed is tested first, so an award once taken stays so whatever the star count says. Having
// exactly starId stars is enough: with 10 needed, 10 is Claimable and 9 is Locked.
ChestState stateOf(const qoMazeStarAwardRecord& award) {
    return kMazeHandler->isGetForceAward(award.starId) ? Claimed : kMazeHandler->base("StarNum") < award.starId ? Locked : Claimable;
}

void onTouchBox(const qoMazeStarAwardRecord& award) {
    if (stateOf(award) == Claimed) return showBubble("已领取奖励");
    if (stateOf(award) == Claimable) return WS_Maze_GetStarAward_Req(award.starId);
    // The award window takes the server's form of a list, so the table's parts are rewritten as
    // records with Type, Id and Count.
    Value preview = Value::list();
    for (auto& part : award.awardNormal) preview.add({{"Type", part.type}, {"Id", part.id}, {"Count", part.count}});
    showOnlineAwardWnd(preview);
}

void onScoreAward() {
    Value award = kMazeHandler->mazeSelfBaseInfo["BestScoreAward"];
    // State 1 means that the award can be fetched. Otherwise a record is only the next goal and
    // its contents are shown, and without a record a tap does nothing.
    if (award["State"].num() == 1) WS_Maze_BestScoreAward_Req();
    else if (award.isRecord()) showOnlineAwardWnd(award["AwardList"]);
}

void reportDefence() {
    // Taking the report out of the handler makes sure that it is told once, though this runs each
    // time the village is presented.
    Value report = std::exchange(kMazeHandler->mazeDefendInfo, {});
    if (!report.isRecord()) return;
    auto text = fmt::format("城池被外敌骚扰{}次，俘获辎重{}捆。", report["BeCombatCount"].num(), report["AwardStepNum"].num());
    // Both answers send the same request, so the spoils are fetched whichever button he picks.
    g_MessageBox.showYesNo(text, WS_Maze_GetDefendAward_Req, WS_Maze_GetDefendAward_Req);
}

}

void showMazeMainWnd() {
    // With no raid on, the village is shown. During a raid it is hidden, and he goes on to the
    // doubling window if a result record waits, or else to the force window.
    if (!kMazeHandler->isChallenging()) {
        window.show().present();
        // Zeroed as it is read, so the end is told once. If it was 1000 and the server's clock
        // says 1005, he is told; at 995 the raid ended early by some other way and nothing is
        // said.
        double ends = std::exchange(kMazeHandler->raidEnds, 0);
        if (ends > 0 && ends <= kTimeHandler->getServerTime()) tellMazeRaidOver();  // while he fought, or looked elsewhere
        return;
    }
    window.hide();
    if (kMazeHandler->MazeResultInfo.isRecord()) showMazeDoubleWnd();
    else showMazeForceWnd(EMazeForceType::ForceChallenge);
}
void hideMazeMainWnd() { window.hide(); }

void qoMazeMainWnd::init() {
    ui = load("xkbi/mazeMain.xkbi");
    for (int number = 1; number <= Villages; number++)
        for (const char* part : {"village", "plate"}) ui->onTap(part + std::to_string(number), [this, number] { onVillage(number); });
    ui->onTap("btnHome", showMazeDetailWnd);
    ui->onTap("btnBuy", showMazeDetailWnd);
    ui->onTap("btnStarRule", [] { showRuleWnd(RuleType_MazeStar); });
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_MazeMain); });
    ui->onTap("btnRecord", WS_Maze_GetLogData_Req);
    ui->onTap("btnRank", WS_Maze_GetRankList_Req);
    ui->onTap("btnShop", [] { showShopWnd(EShopTab::Maze); });
    ui->onTap("btnExchange", [this] {
        showMazeShopWnd();
        firstComeIn = false;
    });
    ui->onTap("btnGongPin", showMazeGongPinWnd);
    ui->onTap("btnMyMaze", [this] {
        showMazeSelfWnd();
        hide();
    });
    ui->onTap("btnAward", onScoreAward);
}

// Does what belongs to an arrival, then calls refresh. Placing the villages is kept out of
// refresh, since it draws lots and the villages would jump about with every update.
void qoMazeMainWnd::present() {
    if (kMazeHandler->mazeResultBase.result != -1) showMazeBalanceWnd();
    reportDefence();
    // The guide waits for the map record, because isReleased is also false before that record has
    // come.
    if (kMazeHandler->mazeSelfMapInfo && !kMazeHandler->isReleased()) g_Guide->execGuide(GUIDE_STEP_FIRSTMAZE);
    placeVillages();
    refresh();
}

// Trees grow on the places that no village takes.
void qoMazeMainWnd::placeVillages() {
    // The last call hid the places it used, so all of them are shown again before new ones are
    // drawn.
    for (int place = 1; place <= Places; place++) ui->node(fmt::format("place{}", place))->visible = true;
    std::vector<int> places = getRandomIndex(Places, Villages);
    for (int number = 1; number <= Villages; number++) {
        auto village = ui->node(fmt::format("village{}", number)), place = ui->node(fmt::format("place{}", places[size_t(number - 1)]));
        place->visible = false;
        village->put(place->x, place->y);
        // The village takes over the depth of the place as well as its position, so that it
        // overlaps its neighbours as the tree there did.
        village->setZ(place->z());
        ui->node(fmt::format("sign{}", number))->put(place->x, place->y);
        auto looks = qoMazeIconSetTable.getRecord(number);
        if (looks.empty()) continue;
        // A village number can have several looks, and one is drawn. randomInt is given the last
        // index as its upper bound, hence the size less one; the empty case is skipped above
        // because that bound would be -1.
        auto& look = *looks[size_t(randomInt(0, int(looks.size()) - 1))];
        ui->image(fmt::format("house{}", number))->show(look.levelIcon);
        ui->label(fmt::format("lbEnemyName{}", number))->show(look.name);
    }
}

void qoMazeMainWnd::refresh() {
    int number = 0;
    // The table may hold more awards than the village has chests, and the layout is asked only for
    // the first MazeStarChests of them.
    for (auto& award : qoMazeStarAwardTable)
        if (++number <= MazeStarChests) refreshChest(number, award);
    refreshScoreAward();
    for (int number = 1; number <= Villages; number++)
        for (const char* part : {"village", "sign"}) ui->node(part + std::to_string(number))->grey = canHaveMazeCombat() ? AsAbove : Yes;
    ui->digits("stars")->show(kMazeHandler->base("StarNum"));
    ui->label("lbScore")->show(fmt::format("当前人口:{}", kMazeHandler->base("Score")));
    ui->label("lbCombat")->show(fmt::format("今日可挑战次数:{}", kMazeHandler->base("CombatNum")));
    ui->get<Dot>("notifyGongPin")->show(kMazeHandler->base("GongPinState") != 1);
    ui->get<Dot>("notifyExChange")->show(firstComeIn);
}

void qoMazeMainWnd::refreshChest(int number, const qoMazeStarAwardRecord& award) {
    ChestState state = stateOf(award);
    auto chest = ui->button(fmt::format("chest{}", number));
    chest->show(fmt::format("image/warpath/forcedetail/giftbox{}{}.png", number, int(state)));
    // The handler keeps a reference to the table's own row, not to a copy in this call, so it
    // stays valid after the refresh. onTouchBox works out the state again at the tap.
    chest->tap = [&award] { onTouchBox(award); };
    ui->digits(fmt::format("need{}", number))->show(award.starId);
    ui->node(fmt::format("light{}", number))->visible = state == Claimable;
    ui->get<Dot>(fmt::format("notifyChest{}", number))->show(state == Claimable);
}

void qoMazeMainWnd::refreshScoreAward() {
    Value award = kMazeHandler->mazeSelfBaseInfo["BestScoreAward"];
    // Three cases follow from the record: none means that all has been taken, State 1 that the
    // population is reached, and anything else that AwardScore is still ahead. The score text is
    // left unused in the first case.
    bool waits = award["State"].num() == 1;
    std::string score = award["AwardScore"].text();
    ui->label("lbAward")->show(
        !award.isRecord() ? "奖励全部领取"
        : waits           ? "人口已达" + score + "可以领取奖励"
                          : "拥有人口达到" + score + "可领取奖励");
    ui->button("btnAward")->titled(award.isRecord() ? "领取" : "已领完");
    ui->button("btnAward")->grey = waits ? AsAbove : Yes;
    ui->get<Dot>("notifyAward")->show(waits);
}

void qoMazeMainWnd::onVillage(int number) {
    if (!hasMazeCombat()) return;
    // The name is read back from the label, because the look was drawn at random and is stored
    // nowhere else here. The request itself carries only the village's number.
    std::string name = ui->label(fmt::format("lbEnemyName{}", number))->text;
    g_MessageBox.showYesNo("确定挑战 " + name + " 城池吗？", {this, [number] { WS_Maze_ChallengeStart_Req(number); }});
}
