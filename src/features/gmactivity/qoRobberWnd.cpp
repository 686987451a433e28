// The treasure raid: a light runs around fourteen lamps and stops on what has been drawn. Draws add up to five boxes.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/bag/price.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/awardCells.h"
#include "features/items/needs.h"
#include "features/tips/tips.h"
#include "gmactivity.h"
#include "msg_RobTreasure.h"
#include "qoGmActivityHandler.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

namespace {

using Draw = ERobTreasureType;
constexpr int Lamps = 14, Boxes = 5, MostDrawn = 5, Claimed = 2;

// Fetched at each call, and false as a condition when no raid runs.
Value raid() { return g_GameData["ActivityGm"]["RobTreasure"][0]; }
// Found by its own Index, 1 to 5, and not by its position in the list.
Value boxOf(int index) { return raid()["BoxsState"].find("Index", index); }
bool isReached(const Value& box) { return box && raid()["TotalTimes"].num() >= box["NeedTm"].num(); }
int priceOf(Draw kind) { return raid()[kind == Draw::Single ? "OnceCost" : "FiveCost"].num(); }
void showPrice(Label& label, Draw kind) {
    label.show(fmt::format("X{}", priceOf(kind)));
    label.color(canPay({{ECommonAwardType::Diamond, 0, priceOf(kind)}}) ? FONT_COLOR_BLACK : rgb(0x9C2B1F));
}

// True when the request was sent, which the award window takes as its sign to close. The light
// starts later, with Event_RobTreasure_Ack.
bool askDraw(Draw kind) {
    if (int limit = raid()["VipLimit"].num(); g_Self->getVipLevel() < limit) {
        showBubble(fmt::format("VIP{}开启限时夺宝", limit));
        return false;
    }
    if (!hasDiamonds(priceOf(kind))) return false;
    WS_ActivityGm_RobTreasure_Req(raid()["ActId"].whole(), kind);
    return true;
}

// awardsOf wants a list, so the one item is wrapped in one. It must yield an award, since at(0)
// throws on an empty vector.
Award prizeOf(const Value& lamp) { return awardsOf(Value::list({lamp["Item"]})).at(0); }

struct Drawn {
    int lamp;  // from 0
    Award award;
};
std::vector<Drawn> lastDrawn() {
    std::vector<Drawn> all;
    for (Value entry : kGmActivityHandler->robTreasureAckData["ItemList"])
        if (all.size() < MostDrawn) all.push_back({std::clamp(entry["Index"].num(), 1, Lamps) - 1, prizeOf(entry)});
    return all;
}

// Each box owns a fifth of the bar.
double boxProgress() {
    double times = raid()["TotalTimes"].real(), from = 0;
    for (int index = 1; index <= Boxes; index++) {
        double to = boxOf(index)["NeedTm"].real();
        // With needs of 10, 20, 40, 70 and 100 and 30 draws, the third box is the first not
        // reached: (2 + (30 - 20) / (40 - 20)) / 5 = 0.5. The needs must rise from box to box.
        // When the last is reached, the loop ends and the bar is full.
        if (times < to) return (index - 1 + (times - from) / std::max(to - from, 1.0)) / Boxes;
        from = to;
    }
    return 1;
}

// ---- What has been drawn, or what a box holds

bool isTurning();  // the light still runs to what he has drawn last

// Serves both for drawn prizes and for a look into a box. Its button buys again and closes the
// window once the request is sent.
struct qoRobberAwardWnd : qoBaseWnd {
    void init() override {
        ui.emplace(load("xkbi/robberAward.xkbi"));
        ui->onTap("btnOk", [this] { hide(); });
        ui->onTap("btnBuy", [this] {
            if (askDraw(buyType)) hide();
        });
    }
    void present(const char* title, const std::vector<Award>& awards, Draw again) {
        // Before refresh, which prices the button by it.
        buyType = again;
        ui->label("title")->show(title);
        layRow(showAwards(*ui, "award", awards, {.name = true}), ui->root()->width / 2, 30);
        ui->button("btnBuy")->titled(again == Draw::Single ? "夺宝一次" : "夺宝五次");
        refresh();
    }
    void refresh() override {
        // He could otherwise draw again from here while the light is still on its way to the last
        // result.
        ui->button("btnBuy")->enabled = raid() && !isTurning();
        if (raid()) showPrice(*ui->label("cost"), buyType);  // the last price stays when the raid has ended
    }
    std::optional<Layout> ui;
    Draw buyType = Draw::Single;
};

// Declared ahead, since the window's opener and this function need each other.
void showBox(int index);
Window<qoRobberAwardWnd> awardWindow("RobberAward", Dark, [] { showBox(Boxes); });
void showBox(int index) { awardWindow.show().present("宝箱奖励", awardsOf(boxOf(index)["AwardList"]), Draw::Single); }

void showDrawn() {
    std::vector<Award> awards;
    for (auto& drawn : lastDrawn()) awards.push_back(drawn.award);
    // One award offers a single draw again, any other number offers five.
    awardWindow.show().present("恭喜获得", awards, awards.size() == 1 ? Draw::Single : Draw::Five);
    introduceHeroes(kGmActivityHandler->robTreasureAckData["ItemList"]);
}

// ---- The lamps

class qoRobberWnd : public qoBaseWnd {
public:
    void init() override;
    void present();  // with the lamps at rest
    void refresh() override;
    void onHide() override { tellLeaver(kGmActivityHandler->raided); }
    // Stays true if he leaves during the run, until present is called again.
    bool isTurning() const { return !showAward; }
private:
    void showLamps();
    void showBoxes();
    void onBox(int index);
    void toTurn();
    void walk(Run& run, int from, int steps);
    void halt(Run& run, int lamp);
    // Takes numbers past the last lamp, so walk can simply count on: 15 is light 1.
    Node& light(int lamp) const { return *ui->node(numbered("light", lamp % Lamps)); }

    std::optional<Layout> ui;
    // Counted from 0 to 13; toTurn starts the next run here.
    int preAngle = 0;       // the lamp on which the light last stopped
    bool showAward = true;  // false from a draw until the player has seen what it brought
};

void qoRobberWnd::init() {
    ui.emplace(load("xkbi/robber.xkbi"));
    ui->onTap("btnOnce", [] { askDraw(Draw::Single); });
    ui->onTap("btnFive", [] { askDraw(Draw::Five); });
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_Robber); });
    for (int i = 0; i < Boxes; i++) {
        ui->onTap(numbered("box", i), [this, i] { onBox(i + 1); });
        // Turns without end, also while hidden; showBoxes just switches it on and off.
        ui->node(numbered("glow", i))->run().turnBy(360, 5).repeat();
    }
    on(Event_RobTreasure_Ack, [this] { toTurn(); });
    // If the light still runs when a box is answered, present ends the run and shows the draw at
    // once.
    on(Event_RobTreasureBox_Ack, [this] { present(); });
}

// Brings everything to rest. It serves as the opening of the window, as the last step of a run and
// as the answer to a box.
void qoRobberWnd::present() {
    refresh();
    if (!raid()) return;
    // Drops the steps that are still to come. The fades are runs of the single lights, so those
    // are stopped one by one below.
    ui->node("lamps")->stop();
    ui->node("results")->visible = false;
    ui->node("detail")->visible = ui->node("draws")->visible = true;
    for (int i = 0; i < Lamps; i++) {
        light(i).stop();
        light(i).alpha = 0;
    }
    reveal(kGmActivityHandler->raided);
    // A draw not yet seen is shown now, also when he left during the run and comes back. The flag
    // must be true before showDrawn, because the award window asks isTurning whether to enable its
    // button.
    if (!std::exchange(showAward, true)) showDrawn();
}

// Also while the light runs.
void qoRobberWnd::refresh() {
    if (!raid()) return hide();
    // Falls below zero once the end has passed, so it is held at 0 for the label.
    double left = double(GetTimeByDate(raid()["GmBaseInfo"]["ActEnd"].text())) - kTimeHandler->getServerTime();
    ui->label("countdown")->show("倒计时:" + getPassTime2(std::max(left, 0.0)));
    showPrice(*ui->label("onceCost"), Draw::Single);
    showPrice(*ui->label("fiveCost"), Draw::Five);
    ui->digits("lucky")->show(raid()["LuckyValue"].num());
    // A luck of 30 out of 120 fills a quarter. The lower bound of 1 avoids a division by zero.
    ui->bar("luck")->glideTo(raid()["LuckyValue"].real() / std::max(raid()["MaxLucky"].real(), 1.0), 0.1f);
    showLamps();
    showBoxes();
}

void qoRobberWnd::showLamps() {
    Value lamps = raid()["ItemList"];
    fillCells(*ui, "lamp", lamps.size(), [&](qoItem& cell, int i) { cell.refreshAward(prizeOf(lamps[i]), {.name = true}); });
    for (int i = 0; i < Lamps; i++) ui->node(numbered("rare", i))->visible = lamps[i]["Rare"].num() == 1;
}

void qoRobberWnd::showBoxes() {
    ui->label("times")->show(fmt::format("{}次", raid()["TotalTimes"].num()));
    ui->bar("progress")->glideTo(boxProgress(), 0.1f);
    for (int i = 0; i < Boxes; i++) {
        Value box = boxOf(i + 1);
        // The picture has three states: 3 is claimed, 2 can be taken, 1 isn't reached. Just the
        // middle one glows.
        bool claimed = box["State"].num() == Claimed, ready = !claimed && isReached(box);
        ui->digits(numbered("need", i))->show(box["NeedTm"].num());
        ui->button(numbered("box", i))->show(fmt::format("image/warpath/forcedetail/giftbox3{}.png", claimed ? 3 : ready ? 2 : 1));
        ui->node(numbered("glow", i))->visible = ready;
    }
}

// The state is read at the tap, not at the last refresh. A box that isn't reached opens as a
// preview.
void qoRobberWnd::onBox(int index) {
    if (boxOf(index)["State"].num() == Claimed) showBubble("已领取");
    else if (isReached(boxOf(index))) WS_ActivityGm_GetRobTreasureBox_Req(raid()["ActId"].whole(), index);
    else showBox(index);
}

// The light ends its lap, makes a whole one, and goes on from one drawn lamp to the next.
void qoRobberWnd::toTurn() {
    // Told at once if he is away. The result itself waits, as showAward stays false until present.
    if (!isShow()) tellLeaver(kGmActivityHandler->raided);
    showAward = false;
    // Takes the draw buttons away for the length of the run; present brings them back.
    ui->node("draws")->visible = false;
    bool several = kGmActivityHandler->robTreasureType != Draw::Single;
    std::vector<Drawn> drawn = lastDrawn();
    // Empties the cells of the last draw; they fill one by one as the light stops.
    showAwards(*ui, "result", {});
    ui->node("lamps")->stop();
    Run& run = ui->node("lamps")->run();
    // From lamp 5 this makes 28 - 5 = 23 steps, 5 to 13 and then 0 to 13. It ends just before lamp
    // 0, so the way to the first prize starts at 0.
    walk(run, preAngle, 2 * Lamps - preAngle);
    int at = 0;
    for (int i = 0; i < int(drawn.size()); i++) {
        int lamp = drawn[i].lamp;
        // Both ends are lit, hence the 1: from 3 to 9 takes 7 steps. When the next lamp isn't
        // ahead, a lap is added: from 9 to 2 takes 2 - 9 + 1 + 14 = 8, and from 9 to 9 again 15,
        // so that a repeated prize is seen to be drawn twice.
        walk(run, at, lamp - at + 1 + (several && lamp <= at ? Lamps : 0));
        if (several)
            run.then([this, i, won = drawn[i].award] {
                ui->node("detail")->visible = false;
                ui->node("results")->visible = ui->node(numbered("result", i))->visible = true;
                ui->get<qoItem>(numbered("result", i))->refreshAward(won);
            });
        halt(run, at = lamp);
    }
    // Set now, though the light arrives later: the steps above are already planned.
    preAngle = at;
    run.then([this] { present(); });
}

// A lamp is lit every 0.05 seconds and needs 0.2 to go dark, so a tail of about four follows the
// light.
void qoRobberWnd::walk(Run& run, int from, int steps) {
    for (int lamp = from; lamp < from + steps; lamp++)
        run.then([&lit = light(lamp)] {
               lit.stop();
               lit.alpha = 1;
               lit.run().wait(0.05f).fadeTo(0, 0.15f);
           })
            .wait(0.05f);
}

// Blinks three times. The fades last 0.7 seconds but the run waits 0.6, so the next step cuts off
// the end of the last one.
void qoRobberWnd::halt(Run& run, int lamp) {
    run.then([&lit = light(lamp)] {
           lit.stop();
           lit.run()
               .fadeTo(0.4f, 0.1f)
               .fadeTo(1, 0.1f)
               .fadeTo(0.4f, 0.1f)
               .fadeTo(1, 0.1f)
               .fadeTo(0.4f, 0.1f)
               .fadeTo(1, 0.1f)
               .fadeTo(0, 0.1f);
       })
        .wait(0.6f);
}

Window<qoRobberWnd> window("Robber", FullScreen);
// False while the raid isn't on screen, so the award window can then still offer a draw.
bool isTurning() { return window.shown() && window.shown()->isTurning(); }

}

void showRobberWnd() { window.show().present(); }

static Link way("robber", showRobberWnd);
