// The lucky cat: five reels, which the player may spin again until he is content with the heads that they show.
#include "client/ui/Reel.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "qoLegionWnd.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <fmt/core.h>

// Spins reels toward faces that are already settled, since the game's state is held in
// kLegionHandler->legionDetail and only read here. The three game buttons send requests;
// Event_LegionRollingOpenAck then runs calNum, which starts the reels and the clock. When the
// clock's wait is over, or the player taps the spinning pad, refresh puts each reel at rest on its
// face and redraws buttons, counts, prices and awards. So refresh must be able to run at any
// moment, even in the middle of a spin.
static Value game() { return kLegionHandler->legionDetail["Rolling"]; }
// The state counts symbols from 1 and a reel counts faces from 0. A level of 0 is raised to 1 and
// gives face 0, and one above HeadSymbol gives the last face, so the result is always an index
// into symbols().
static int faceOn(int reel) { return std::clamp(game()["LevelState"][reel].num(), 1, HeadSymbol) - 1; }
static int luckyHero() { return legionSettings()["rolling"]["heroTemplateId"].num(); }

static std::vector<Ref<Node>> symbols() {
    constexpr float Size = 100;
    std::vector<Ref<Node>> cells;
    // Order matters: symbol n lands at index n - 1 and the head goes in last, at HeadSymbol - 1,
    // which is where faceOn and calNum look for it.
    for (int symbol = 1; symbol < HeadSymbol; symbol++)
        cells.push_back(make<Image>(fmt::format("image/legion/grounds/symbol{}.png", symbol), Size, Size));
    auto head = make<qoItem>(Size);
    head->refreshAward({ECommonAwardType::HeroFrag, luckyHero(), 1}, {.count = false});
    head->setNeedTip(false);
    cells.push_back(head);
    return cells;
}

class qoLegionLuckyCatWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
    bool isPerforming() const override { return clock->running(); }
private:
    void calNum();
    void halt();
    void enableButtons(bool enabled);
    std::vector<Ref<Reel>> reels;
    const Ref<Node> clock = make<Node>();  // runs while they spin
};

static Window<qoLegionLuckyCatWnd> window("LegionLuckyCat", FullScreen, showLegionLuckyCat);
void showLegionLuckyCat() { window.show().refresh(); }

void qoLegionLuckyCatWnd::init() {
    arrange("xkbi/legionGame_LuckCat.xkbi");
    add(clock);
    ruleIs(RuleType_LegionGame);
    for (int i = 1; i <= Reels; i++) reels.push_back(ui->get<Reel>(fmt::format("reel{}", i)));
    for (auto& reel : reels) reel->setFaces(symbols(), 116);
    ui->label("hint")->show("奖励:" + qoHeroTable[luckyHero()].name + "碎片，经验药水");
    ui->onTap("start", WS_LegionGame_RollingOpen_Req);
    ui->onTap("continue", WS_LegionGame_RollingContinue_Req);
    ui->onTap("gain", WS_LegionGame_RollingGain_Req);
    ui->get<Pad>("spinning")->tapped = [this] { refresh(); };
    on(Event_LegionRollingOpenAck, [this] { calNum(); });
}

void qoLegionLuckyCatWnd::enableButtons(bool enabled) {
    for (auto* name : {"start", "continue", "gain"}) ui->button(name)->enabled = enabled;
}

void qoLegionLuckyCatWnd::refresh() {
    clock->stop();
    ui->node("spinning")->visible = false;
    for (int i = 0; i < Reels; i++) reels[size_t(i)]->rest(faceOn(i));
    int heads = countHeads(game()["LevelState"]), games = kLegionHandler->getTechLimit(ELegionTechType::Treasure);
    // The clamp keeps the count from going negative: with 3 games allowed and an OpenCount of 5,
    // none are left.
    int left = games - std::clamp(game()["OpenCount"].num(), 0, games);
    int continues = std::max(game()["ContinueCount"].num(), 0), free = legionSettings()["rolling"]["freeNum"].num();
    ui->node("playing")->visible = game()["State"].flag();
    ui->node("resting")->visible = !game()["State"].flag();
    enableButtons(true);
    // This has to follow enableButtons(true), which would switch the button on again. With the
    // head on every reel there is nothing left to improve.
    ui->button("continue")->enabled = heads < Reels;
    ui->node("continue")->grey = heads < Reels ? AsAbove : Yes;
    qoLegionHelp::showAwards(*ui, rollingAward(heads));
    ui->label("games")->show(qoLegionHelp::outOf(left, games));
    ui->node("start")->grey = left > 0 ? AsAbove : Yes;
    // With 2 free turns and 1 used, this shows 1 of 2 left; after the second, the price takes its
    // place.
    ui->node("free")->visible = continues < free;
    ui->node("price")->visible = continues >= free;
    ui->label("freeLeft")->show(qoLegionHelp::outOf(free - continues, free));
    showMoney(*ui->digits("cost"), {ECommonAwardType::Diamond, 0, continuePrice(continues)});
}

// The reels stop from the right. Within a game, one that shows the head keeps it.
void qoLegionLuckyCatWnd::calNum() {
    // The node still has the visibility that the last refresh gave it, so it tells whether a game
    // was already open before this answer. Calling refresh first would lose that.
    bool continued = ui->node("playing")->visible;
    float longest = 0;
    for (int i = 0; i < Reels; i++) {
        if (continued && reels[size_t(i)]->shows(HeadSymbol - 1)) continue;
        // Reel 0 spins for 3.8 seconds and reel 4 for 1.6, which makes the right one stop first.
        float seconds = 3.8f - 0.55f * float(i);
        reels[size_t(i)]->spin(faceOn(i), 7 - i, seconds);
        // The wait follows the slowest reel that really spins: if reel 0 keeps its head, reel 1
        // sets it at 3.25 seconds.
        longest = std::max(longest, seconds);
    }
    enableButtons(false);
    ui->node("spinning")->visible = true;
    clock->run().wait(longest).then([this] { refresh(); });
}
