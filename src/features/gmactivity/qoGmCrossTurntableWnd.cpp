// The turntable of all servers: diamonds turn it, and the turns open chests and make a ranking. What a turn brings is shown
// only when the pointer stands.
#include "GmPage.h"
#include "base/Random.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "features/friends/profile.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "features/tips/tips.h"
#include "gmactivity.h"
#include "msg_ActivityGm.h"
#include "rules/common/constants.h"
#include "rules/gmactivity/qoCrossTurntableRankTable.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

using Turn = ECrossTurntableType;
// Sector comes to 45 degrees. A number of sectors that doesn't divide 360 would be rounded down
// here, and the angles in toTurn and onFrameUpdate would no longer fill the circle.
static constexpr int Sectors = 8, Sector = 360 / Sectors, Boxes = 5;

// Looked up anew at each call, so nobody here keeps a stale record. It tests false when no
// turntable runs.
static Value turntable() { return gmRecords("CrossTurntable")[0]; }
static int costOf(Turn type) { return turntable()[type == Turn::Single ? "OnceCost" : "TenCost"].num(); }

static Award priceOf(Turn type) { return {ECommonAwardType::Diamond, 0, costOf(type)}; }
// True means that the request has gone out, not that the turns are granted: the result comes later
// with Event_CrossTurntable_Ack. Without enough diamonds nothing is sent.
static bool buyTurns(Turn type) {
    if (!hasDiamonds(costOf(type))) return false;
    WS_ActivityGm_CrossTurntable_Req(turntable()["ActId"].whole(), type);
    return true;
}

static std::string nameInText(const Award& award) {  // no picture shows there that it is a fragment
    return qoIconHelper::nameOf(award) + (award.type == ECommonAwardType::HeroFrag ? "碎片" : "");
}

// ---- What a turn has brought, or what a chest holds

class qoGmCrossTurntableAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void present(std::string_view title, const std::vector<Award>& awards, Turn again);
    void refresh() override;
private:
    std::optional<Layout> ui;
    Turn buyType = Turn::Single;
};
// Declared ahead because the window's own opener calls it, while its body needs the window.
static void showBox(const Value& box);
static Window<qoGmCrossTurntableAwardWnd> awardWindow("GmCrossTurntableAward", Dark, [] { showBox(turntable()["BoxsState"][Boxes - 1]); });
static void showBox(const Value& box) { awardWindow.show().present("宝箱奖励", awardsOf(box["AwardList"]), Turn::Single); }

// Reads the last answer that the handler keeps, so it must run after that answer has come. The
// button repeats the same purchase, told by the count: one award offers a single turn, any other
// number offers ten.
static void showResults() {
    Value results = kGmActivityHandler->crossTurntableAckData["ItemList"];
    std::vector<Award> awards;
    for (Value result : results) awards.push_back(awardOf(result["Item"]));
    awardWindow.show().present("恭喜获得", awards, awards.size() == 1 ? Turn::Single : Turn::Ten);
    introduceHeroes(results);
}

void qoGmCrossTurntableAwardWnd::init() {
    ui = load("xkbi/gm_crossturntableaward.xkbi");
    ui->onTap("confirm", [this] { hide(); });
    ui->onTap("buy", [this] {
        // Stays open when nothing was sent, so that he still sees his awards.
        if (buyTurns(buyType)) hide();
    });
}

void qoGmCrossTurntableAwardWnd::present(std::string_view title, const std::vector<Award>& awards, Turn again) {
    constexpr size_t InRow = 5;
    auto cells = showShining(*ui, awards, {.name = true});
    // Up to five awards stand in one row at 290. With ten, the first five go to 360 and the others
    // to 218. Both rows are cut at the fifth cell, so showShining must hand back at least five
    // cells, however few the awards.
    for (size_t i = 0; i < cells.size(); i++) cells[i]->y = awards.size() <= InRow ? 290 : i < InRow ? 360 : 218;
    layRow({cells.begin(), cells.begin() + InRow}, 420, 44);
    layRow({cells.begin() + InRow, cells.end()}, 420, 44);
    ui->label("title")->show(title);
    ui->button("buy")->titled(again == Turn::Single ? "转一次" : "转十次");
    // Must be set before refresh, which takes the price from it.
    buyType = again;
    refresh();
}

// No more turns can be bought once the ranking is being settled or the turntable is gone, so the
// buttons vanish, also while the window is open.
void qoGmCrossTurntableAwardWnd::refresh() {
    ui->node("buttons")->visible = turntable() && !kGmActivityHandler->isCrossTurntableRankTime();
    showMoney(*ui->digits("cost"), priceOf(buyType));
}

// ---- The turntable

class qoGmCrossTurntableWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    bool isPerforming() const override { return spinning; }
    void onFrameUpdate(double) override;
    // During a spin the base doesn't get to handle the step back.
    bool onBack() override { return spinning || qoBaseWnd::onBack(); }
    // Leaving in the middle of a spin settles it at once. The leaver is told first, because
    // stopSpin reveals the same kGmActivityHandler->turned.
    void onHide() override {
        tellLeaver(kGmActivityHandler->turned);
        if (spinning) stopSpin();
    }
private:
    void showPrizes();
    void showBoxes();
    void showRanks();
    void onTurn(Turn type);
    void onBox(const Value& box);
    void toTurn();
    void stopSpin();
    void setSpinning(bool spins);

    std::optional<Layout> ui;
    Ref<Node> pointer;
    // Degrees where the pointer stands, or will stand once the present spin ends. It stays below
    // 360, which the sum in toTurn counts on.
    int restAngle = 1;
    bool runs = false;  // as it was last seen
    bool spinning = false;
};
static Window<qoGmCrossTurntableWnd> window("GmCrossTurntable", FullScreen | EveryFrame, showGmCrossTurntableWnd);
void showGmCrossTurntableWnd() {
    window.show().refresh();
    WS_ActivityGm_CrossTurntableRank_Req();
}

void qoGmCrossTurntableWnd::init() {
    ui = load("xkbi/gm_crossturntable.xkbi");
    pointer = ui->node("pointer");
    pointer->angle = float(restAngle);
    ui->onTap("once", [this] { onTurn(Turn::Single); });
    ui->onTap("ten", [this] { onTurn(Turn::Ten); });
    ui->onTap("rule", [] { showRuleWnd(RuleType_CrossTurntable); });
    ui->rows("ranks")->empty = ui->node("nobody");
    auto lines = ui->node("lines");
    for (int i = 1; i <= 7; i++) ui->label(fmt::format("line{}", i))->show(qoCrossTurntableRankTable.getAwardStringByRank(i, nameInText));
    layColumn(*lines, 10);
    auto sheet = ui->get<Scroll>("rankAwards");
    // The content takes its height from the lines, so they must be filled and laid out before.
    sheet->content->resize(sheet->width, lines->height);
    sheet->settle();
    on(Event_CrossTurntable_Ack, [this] { toTurn(); });
    // The values that go with a new ranking: his turns, the day, his level and whether the
    // settling has begun.
    auto standing = [] {  // at last as it is settled
        return Value::list({turntable()["TotalTimes"], gameDay(), g_Self->getLevel(), kGmActivityHandler->isCrossTurntableRankTime()});
    };
    askAnew(standing, [] { WS_ActivityGm_CrossTurntableRank_Req(Quietly); });
}

void qoGmCrossTurntableWnd::refresh() {
    if (!turntable()) {
        // Hides just once, when a turntable that was seen running has ended. The flag falls before
        // hide, since hiding during a spin leads through stopSpin back to here.
        if (std::exchange(runs, false)) hide();
        return;
    }
    runs = true;
    bool over = kGmActivityHandler->isCrossTurntableRankTime();
    ui->node("turns")->visible = !over;
    ui->node("over")->visible = over;
    ui->label("time")->show("活动时间：" + activityTime(turntable()));
    ui->label("settles")->show("排行榜结算时间：" + kGmActivityHandler->getCrossTurntableRankTime());
    ui->label("times")->show(fmt::format("转动次数：{}", turntable()["TotalTimes"].num()));
    showMoney(*ui->digits("onceCost"), priceOf(Turn::Single));
    showMoney(*ui->digits("tenCost"), priceOf(Turn::Ten));
    showPrizes();
    showBoxes();
    showRanks();
}

void qoGmCrossTurntableWnd::showPrizes() {
    for (int i = 1; i <= Sectors; i++) {
        // The cells count from 1, the list from 0. Prize i must lie between (i - 1) * 45 and i *
        // 45 degrees on the picture, as toTurn and onFrameUpdate reckon with that.
        Value prize = turntable()["ItemList"][i - 1];
        auto cell = ui->get<qoItem>(fmt::format("prize{}", i));
        cell->visible = bool(prize);
        cell->refreshAward(prize["Item"]);
        setGlow(*cell, prize["Rare"].num() == 1);
        ui->node(fmt::format("rare{}", i))->visible = prize["Rare"].num() == 1;
    }
}

// Each chest owns a fifth of the bar.
void qoGmCrossTurntableWnd::showBoxes() {
    // With needs of 10, 30, 60, 100 and 150 and 40 turns, the first two chests add 1 each, the
    // third (40 - 30) / (60 - 30) = 0.33 and the rest 0, so the bar stands at 2.33 / 5 = 0.47. The
    // needs must rise from chest to chest.
    double turns = turntable()["TotalTimes"].real(), filled = 0, last = 0;
    for (int i = 1; i <= Boxes; i++) {
        Value box = turntable()["BoxsState"][i - 1];
        std::string name = fmt::format("box{}", i);
        double need = box["NeedTm"].real();
        bool claimed = box["State"].num() == ETierState::Claimed, waits = !claimed && turns >= need;
        ui->node(name)->visible = bool(box);
        ui->label(name + "/need")->show(box["NeedTm"].text());
        ui->node(name + "/light")->visible = waits;
        ui->button(name + "/open")->show(fmt::format("image/warpath/forcedetail/giftbox3{}.png", claimed ? 3 : waits ? 2 : 1));
        // Bound again at each refresh, because the tap holds the chest as it was then; an old
        // binding would still see it unclaimed.
        ui->onTap(name + "/open", [this, box] { onBox(box); });
        if (box) filled += turns >= need ? 1 : turns > last ? (turns - last) / (need - last) : 0;
        last = need;
    }
    ui->bar("part")->show(filled / Boxes);
}

void qoGmCrossTurntableWnd::showRanks() {
    // Found while the rows are filled, so the label for it has to come after them. When he isn't
    // in the list it keeps this text; with no list at all the label is blank.
    std::string own = "未上榜";
    Value list = kGmActivityHandler->crossTurntableRankAckData["RankList"];
    ui->rows("ranks")->fill(list, [&](const Layout& row, const Value& entry) {
        constexpr const char* medals[] = {"image/common/1st.png", "image/common/2nd.png", "image/common/3rd.png"};
        constexpr float NameRoom = 154;  // before the turns
        Value info = entry["PlayerBaseInfo"];
        int rank = entry["Rank"].num();
        if (rank >= 1 && rank <= 3) row.image("medal")->show(medals[rank - 1]);
        else row.label("rank")->show(fmt::format("第{}名", rank));
        row.get<profile::Head>("head")->show(info);
        row.label("name")->show(info["RoleName"].text());
        fitWidth(*row.label("name"), NameRoom);
        // Just the last four digits are shown: 10023 becomes S-23.
        row.label("server")->show(fmt::format("S-{}", entry["Serverid"].num() % 10000));
        row.digits("turns")->show(entry["Times"].num());
        if (info["PlayerId"].whole() == g_Self->getPlayerId()) own = std::to_string(rank);
    });
    ui->label("ownRank")->show(list ? "我的排名：" + own : "");
}

// A chest not yet reached shows what it holds; one that is reached and unclaimed is asked for from
// the server.
void qoGmCrossTurntableWnd::onBox(const Value& box) {
    if (spinning) return;
    if (box["State"].num() == ETierState::Claimed) return showBubble("已领取");
    if (turntable()["TotalTimes"].num() < box["NeedTm"].num()) return showBox(box);
    WS_ActivityGm_GetCrossTurntableBox_Req(turntable()["ActId"].whole(), box["Index"].num());
}

void qoGmCrossTurntableWnd::onTurn(Turn type) {
    int limit = turntable()["VipLimit"].num();
    if (g_Self->getVipLevel() < limit) return showBubble(fmt::format("VIP{}开启跨服转盘", limit));
    // The pointer doesn't move yet. It waits for the answer, since the answer tells where to stop.
    buyTurns(type);
}

// ---- A spin

void qoGmCrossTurntableWnd::setSpinning(bool spins) {
    spinning = spins;
    for (auto* name : {"once", "ten", "rule", "close"}) ui->button(name)->enabled = !spins;
    ui->node("shield")->visible = spins;  // over the money, which leads to shops
}

// Runs on the answer to a purchase, whether made here or from the award window. If the turntable
// isn't shown, the results appear without a spin.
void qoGmCrossTurntableWnd::toTurn() {
    if (!isShow()) {  // he has left, but is told all the same
        showResults();
        return reveal(kGmActivityHandler->turned);
    }
    // Ten turns make one spin as well, and it stops on the first of their prizes. An index out of
    // range is drawn to the nearest sector, as the pointer must stop somewhere.
    int sector = std::clamp(kGmActivityHandler->crossTurntableAckData["ItemList"][0]["Index"].num(), 1, Sectors);
    // Three degrees stay free at both edges, so the pointer doesn't rest on a border: sector 3
    // gives 93 to 132.
    int target = randomInt((sector - 1) * Sector + 3, sector * Sector - 3);
    setSpinning(true);
    pointer->stop();
    pointer->angle = float(restAngle);
    // Turns by a difference, so it must start exactly at restAngle. From 1 to a target of 100 that
    // is 2880 + 100 - 1 = 2979 degrees, ending at 2980, which is 100 after eight laps.
    pointer->run().turnBy(float(8 * 360 + target - restAngle), 5).ease(InOut).then([this] {
        showResults();
        stopSpin();
    });
    // Already set while the pointer still turns, so that stopSpin can put it on the right prize if
    // he leaves early. It must follow the sum above, which needs the old angle.
    restAngle = target;
}

// Ends a spin both on arrival and when he leaves. The pointer returns from 2980 to plain 100. What
// was held back is revealed before refresh.
void qoGmCrossTurntableWnd::stopSpin() {
    pointer->stop();
    pointer->angle = float(restAngle);
    setSpinning(false);
    reveal(kGmActivityHandler->turned);
    refresh();
}

void qoGmCrossTurntableWnd::onFrameUpdate(double) {
    // At 100 degrees this is 100 / 45 + 1 = 3, so prize 3 grows. The remainder is needed because
    // the angle runs through many laps. At rest it is 0, which matches no prize.
    int lit = spinning ? int(pointer->angle) % 360 / Sector + 1 : 0;
    for (int i = 1; i <= Sectors; i++) ui->node(fmt::format("prize{}", i))->scale = i == lit ? 1.15f : 1;
}
