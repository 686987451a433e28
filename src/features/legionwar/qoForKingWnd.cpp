// The contest for the throne: the player's server runs after the one before it, and the first of all after the emperor.
#include "base/Random.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/player/serverTimes.h"
#include "client/ui/named.h"
#include "client/ui/offer.h"
#include "client/ui/qoUIAnimation.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/legion/qoLegionWnd.h"
#include "features/worldmap/worldmap.h"
#include "legionwar.h"
#include "msg_LegionDispute.h"
#include "qoLegionDisputeHandler.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/hero/qoAvatarTable.h"
#include "warDisplay.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// refreshAvatar gives this figure to the leader in front when no server is ahead, so init takes it
// out of the heads dealt to the others.
constexpr int Emperor = 4019;

static Value race() { return kLegionDisputeHandler->forKingMapInfo; }

namespace {

// One runner with his name plate. Side and lead are fixed when he is made and bound the strip in
// which his random places lie; the window calls refresh for his looks and shift to send him
// elsewhere in that strip.
class qoForKingHero : public Node {
public:
    qoForKingHero(float side, bool leads) : side(side), leads(leads) {
        ui.root()->put(0, 0);
        add(ui.root());
        Point place = somewhere();
        put(place.x, place.y);
    }

    // An empty title hides the plate, as for all who do not lead. The king gets a halo and a red
    // name.
    void refresh(int head, const std::string& title = "", bool king = false) {
        auto figure = ui.get<qoUIAnimation>("figure");
        figure->refreshHeroTemplateId(head);
        figure->stretchX = -1;
        // Heads from 10000 up go straight to idle; a lower one does so only if it cannot play the
        // run.
        if (head >= 10000 || !figure->play("run", true)) figure->play("idle", true);
        // Each starts at a random moment of the animation, or they would all move in step.
        figure->setRandomStartTime();
        ui.node("plate")->visible = !title.empty();
        ui.label("name")->show(title);
        ui.label("name")->color(king ? FONT_COLOR_RED : FONT_COLOR_WHITE);
        ui.node("halo")->visible = king;
    }

    void shift() {
        Point goal = somewhere();
        // A move takes 4 seconds while the window picks runners about every 3, so one picked twice
        // in a row is still on his way. Without the stop two moves would pull at him.
        stop();
        run().moveTo(goal.x, goal.y, 4).ease(InOut);
    }

    const float side;  // -1: of the player's server
    const bool leads;
private:
    Point somewhere() const {  // the leader keeps in front, where his name can be read
        // A leader's y ends at 170 and the others' begins at 190. As the window sets z to minus y,
        // he is drawn over them. On side -1 his x lies between -450 and -250.
        float away = float(leads ? randomInt(250, 450) : randomInt(130, 620));
        return {side * away, float(leads ? randomInt(150, 170) : randomInt(190, 290))};
    }
    const Layout ui{"xkbi/tb_forKingHero.xkbi"};
};

}

class qoForKingWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
    void onFrameUpdate(double) override;
private:
    void refreshForKingMapInfo();
    void refreshAvatar();
    void showWinner();
    void showTime();
    void onGotoCity();
    void onGotoDispute();
    std::vector<Ref<qoForKingHero>> runners;
    // Drawn once with the window and dealt out by index, so a refresh does not change the runners'
    // faces.
    std::vector<int> heads = qoAvatarTable.getRandomHeadIds();
};

static Window<qoForKingWnd> window("ForKing", FullScreen | EveryFrame | Heavy);
void showForKingWnd() { window.show().refresh(); }

static Link way(
    "forking",
    [] {
        askForKing();
        showForKingWnd();
    },
    EFuncType::ForKing);

// ---- Which ranking

class qoForKingRankListWnd : public qoLegionWnd {
public:
    void init() override {
        using Ranking = ELegionDisputeType;
        arrange("xkbi/forKing_ranklist.xkbi");
        for (auto [button, type] :
             {std::pair("servers", Ranking::Distance),
              {"legions", Ranking::LegionRank},
              {"players", Ranking::PlayerRank},
              {"members", Ranking::LegionPlayerRank}})
            ui->onTap(button, [this, type = type] {
                // Only the ranking of the members needs a legion. The refusal comes before hide,
                // so he can still pick another list.
                if (type == Ranking::LegionPlayerRank && !g_Self->hasLegion()) return showBubble("未加入军团");
                hide();
                askDisputeRanks(type);
            });
    }
    void refresh() override { ui->node("members")->grey = g_Self->hasLegion() ? AsAbove : Yes; }
};
static void showForKingRankListWnd();
static Window<qoForKingRankListWnd> rankList("ForKingRankList", Dark | Outside, showForKingRankListWnd);
static void showForKingRankListWnd() { rankList.show().refresh(); }

// ---- The race

static bool mayRun() {  // the window shows the race until it is settled
    if (!isForKingOpen()) showBubble("本期天子争夺正在结算");
    // When the race is closed the second check is not reached, so he is told one reason and not
    // two.
    return isForKingOpen() && !isNewcomerAndTip();
}

static void onFight() {
    if (!mayRun()) return;
    if (timesLeft(forKingBaseInfo(), "AttackNum", "AttackNumMax") > 0) WS_ForKing_FightStart_Req();
    else showBubble("可追击次数不足");
}

static void onAdd() {
    if (!mayRun()) return;
    if (timesLeft(forKingBaseInfo(), "BuyNum", "BuyMax") <= 0) return showBubble("已达购买次数上限");
    // Built from the base info at the time of the call, and empty once the race has closed or his
    // legion has no part in it.
    auto question = [] {
        Value info = forKingBaseInfo();
        if (!isForKingOpen() || !kLegionDisputeHandler->canCrossServerForKing()) return std::string();
        return fmt::format("确认花费{}钻石购买追击次数?已购买{}/{}", info["BuyCost"].num(), info["BuyNum"].num(), info["BuyMax"].num());
    };
    askToPay(question, [] {
        // The price is read again on consent rather than kept from the question, so the money is
        // measured against what holds now.
        if (kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, forKingBaseInfo()["BuyCost"].num())) WS_ForKing_BuyCombatNum_Req();
        else showBubble("钻石不足");
    });
}

void qoForKingWnd::init() {
    arrange("xkbi/forKing.xkbi");
    // This value differs when the race opens, when it ends and when the settlement is over, the
    // moments at which the race held here is out of date.
    askAnew([] { return Value::list({reign(), isForKingOpen()}); }, askForKing);
    on(Event_ForKingFightStart_Ack, [this] { hide(); });
    ruleIs(RuleType_ForKing);
    ui->onTap("fight", onFight);
    ui->onTap("add", onAdd);
    ui->onTap("rank", showForKingRankListWnd);
    ui->onTap("city", [this] { onGotoCity(); });
    ui->onTap("dispute", [this] { onGotoDispute(); });

    // Both go from 0 to -2958 and start over, the road in 14 seconds and the hills in 160: about
    // 211 units a second against 18, so the hills seem far away.
    for (auto [name, seconds] : {std::pair("hills", 160.f), {"road", 14.f}})  // each passes, then its mirror image
        ui->node(name)->run().glide([land = ui->node(name).get()](float t) { land->x = -2958 * t; }, seconds).repeat();
    std::erase(heads, Emperor);  // he is the one they run for
    // Five to ten runners a side; the first of each side is its leader, so there is always exactly
    // one to bear the server's name.
    for (float side : {-1.f, 1.f})
        for (int i = 0, count = randomInt(5, 10); i < count; i++)
            ui->node("runners")->add(runners.emplace_back(make<qoForKingHero>(side, i == 0)));
    ui->node("runners")
        ->run()
        .wait(3)
        .then([this] {
            for (auto& runner : runners)
                if (randomInt(0, 1)) runner->shift();
        })
        .repeat();
}

static bool isBeingSettled() {  // until then the last winner would pass for this one
    Value end = forKingBaseInfo()["FightEndTm"];
    // False without an end time, before the end, and again once SettlementSeconds have gone by
    // since.
    return end && secondsUntil(end) <= 0 && secondsSince(end) < SettlementSeconds;
}

void qoForKingWnd::refresh() {
    Value info = forKingBaseInfo();
    bool joined = kLegionDisputeHandler->canCrossServerForKing(), won = kLegionDisputeHandler->forKingLegionDistanceDetail.size() > 0;
    bool racing = isForKingOpen() || isBeingSettled();
    ui->node("race")->visible = racing;
    ui->node("peace")->visible = !racing;
    // Runners and course need the player's own server in the race, since all places are shown
    // relative to it.
    ui->node("runners")->visible = ui->node("course")->visible = racing && race()["SelfServer"];
    ui->node("rank")->visible = racing || won;
    ui->node("bottom")->visible = joined;
    ui->node("first")->visible = !won;
    ui->node("closed")->visible = won;
    ui->label("pursuits")
        ->show("追击次数:" + qoLegionHelp::outOf(timesLeft(info, "AttackNum", "AttackNumMax"), info["AttackNumMax"].num()));
    ui->node("fight")->grey = timesLeft(info, "AttackNum", "AttackNumMax") > 0 ? AsAbove : Yes;
    ui->node("add")->grey = timesLeft(info, "BuyNum", "BuyMax") > 0 && !isNewcomer() ? AsAbove : Yes;
    ui->node("dispute")->grey = g_Self->hasLegion() ? AsAbove : Yes;
    // Nothing for one who takes part. If the race is known but lacks his server, he learns that
    // none of its legions runs; in every other case, also before the race has been told, he reads
    // the condition for entry.
    ui->label("desc")->show(joined                            ? ""
                            : race() && !race()["SelfServer"] ? "您所在的服没有任何军团参与本期天子争夺"
                                                              : "【诸侯纷争】军团声望排名前三可参加");
    if (racing) refreshForKingMapInfo();
    else showWinner();
    // Must come last: after the end of the race it hides the bottom and the runners, which the
    // lines above may just have shown.
    showTime();
}

void qoForKingWnd::refreshForKingMapInfo() {
    Value self = race()["SelfServer"], behind = race()["BehindServer"], ahead = race()["PreviousServer"];
    for (auto [marker, server] : {std::pair<std::string, Value>("behind", behind), {"self", self}, {"ahead", ahead}}) {
        ui->node(marker)->visible = bool(server);
        // The id is cut to its last four digits: 10023 is shown as S23.
        ui->label(marker + "Server")->show(fmt::format("S{}", server["ServerId"].num() % 10000));
        ui->label(marker + "Distance")->show(server["Distance"].text() + "里");
    }
    double lead = self["Distance"].real() - behind["Distance"].real(), span = ahead["Distance"].real() - behind["Distance"].real();
    // With 100 behind, 131 for himself and 400 ahead, the lead is 31 of a span of 300; 10.33
    // percent is rounded up to 11, giving 0.11. Nobody behind gives 0, even if nobody is ahead
    // either; only nobody ahead gives 0.99. A span of 0 gives the middle instead of a division by
    // zero.
    double part = !behind ? 0 : !ahead ? 0.99 : span > 0 ? std::clamp(std::ceil(100 * lead / span) / 100, 0.0, 1.0) : 0.5;
    ui->bar("progress")->show(part);
    // The same part moves the marker between its neighbours, so it agrees with the bar.
    ui->node("self")->x = std::lerp(ui->node("behind")->x, ui->node("ahead")->x, float(part));
    ui->label("place")->show("当前名次:" + self["Rank"].text());
    refreshAvatar();
}

void qoForKingWnd::refreshAvatar() {
    for (size_t i = 0; i < runners.size() && i < heads.size(); i++) {
        // The left side runs for the player's server, the right for the one ahead of it. If that
        // one is missing he is first, and the right leader becomes the emperor.
        Value server = race()[runners[i]->side < 0 ? "SelfServer" : "PreviousServer"];
        if (!runners[i]->leads) runners[i]->refresh(heads[i]);
        else if (server) runners[i]->refresh(heads[i], serverLabel(server));
        else runners[i]->refresh(Emperor, "天子", true);
    }
}

void qoForKingWnd::showWinner() {
    Value winner = kLegionDisputeHandler->forKingLegionDistanceDetail;
    int server = winner["ServerId"].num() % 10000;
    // A winner without a legion id is named by the server alone.
    std::string who = winner["LegionId"].num() > 0 ? fmt::format("【S{}-{}】军团", server, winner["LegionName"].text())
                                                   : fmt::format("【S{}】服", server);
    ui->label("winner")->show(who + " 获得了本期天子争夺的胜利");
}

void qoForKingWnd::showTime() {
    double left = secondsUntil(forKingBaseInfo()["FightEndTm"]);
    ui->label("opening")->show(spanText(secondsTo(forKingBaseInfo()["FightStartTm"])));
    // After the end left is negative, so the sum counts the settlement down: 90 seconds past the
    // end it shows SettlementSeconds less 90, and it stops at 0.
    ui->label("clock")->show(
        left > 0 ? "剩余时间:" + spanText(left) : "结算时间:" + SprintfHHMMSSNo24(std::max(SettlementSeconds + left, 0.0)));
    if (left <= 0) ui->node("bottom")->visible = ui->node("runners")->visible = false;
    // Visibility serves as the speed, 1 or 0, so the land stands still when nobody runs on it.
    for (auto* land : {"hills", "road"}) ui->node(land)->speed = ui->node("runners")->visible;
}

void qoForKingWnd::onFrameUpdate(double) {
    // Runners change their y while they shift, so their drawing order has to follow frame by
    // frame; it is set only when the whole number changes.
    for (auto& runner : runners)
        if (runner->z() != -int(runner->y)) runner->setZ(-int(runner->y));
}

void qoForKingWnd::onGotoCity() {
    if (qoFunHelper::isBuildingLockAndTip(EBuildingType::World)) return;
    hide();
    showWorld();
}

void qoForKingWnd::onGotoDispute() {
    if (!g_Self->hasLegion()) return showBubble("未加入军团");
    hide();
    // If the dispute window is already shown, hiding this one is enough to get back to it.
    if (!shownWindow("LegionDispute")) showLegionSceneWnd();
}
