// The lucky cat: five reels, which the player may spin again until he is content with the heads that they show.
#include "qoLegionWnd.h"
#include "core/constants.h"
#include "hero/qoHeroTable.h"
#include "ui/qoItem.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// Read afresh at each call instead of being kept, so a new legionDetail counts at once.
static Value game() { return kLegionHandler->legionDetail["Rolling"]; }
// The clamp keeps the symbol on the ring even when the data holds 0 or a number too large.
static int symbolOn(int reel) { return std::clamp(game()["LevelState"][reel].num(), 1, HeadSymbol); }
static int luckyHero() { return legionSettings()["rolling"]["heroTemplateId"].num(); }

// A ring of the seven symbols behind an opening that shows one of them, and the edges of its neighbours: <reel name="reel1" size="120,200"/>
class qoLuckyReel : public Node {
public:
    void build();
    void rest(int symbol) { stop(), turnTo(float(symbol)); }
    // Runs forward through whole rounds and ends on the symbol; rest has to follow before
    // showsHead can be asked again.
    void spin(int symbol, int laps, float seconds);
    bool showsHead() const { return position == HeadSymbol; }
    bool cuts() const override { return true; }
private:
    void turnTo(float symbol);
    // Symbol n is at index n - 1, and the last cell is the head.
    std::vector<Ref<Node>> cells;
    // The symbol in the middle of the opening, with fractions while the reel turns. After a spin
    // it still includes the laps, so a head no longer equals HeadSymbol until rest sets the plain
    // number.
    float position = 1;
};
static Kind<qoLuckyReel> kind{"reel", [](qoLuckyReel& reel, const Element&) { reel.build(); }};

void qoLuckyReel::build() {
    constexpr float Size = 100;
    for (int symbol = 1; symbol < HeadSymbol; symbol++) cells.push_back(make<Image>(fmt::format("image/legion/grounds/symbol{}.png", symbol), Size, Size));
    auto head = make<qoItem>(Size);
    // The head is drawn as one fragment of the lucky hero, without its count; its tip is switched
    // off.
    head->refreshAward({ECommonAwardType::HeroFrag, luckyHero(), 1}, {.count = false});
    head->setNeedTip(false);
    cells.push_back(head);
    for (auto& cell : cells) add(cell);
    turnTo(1);
}

void qoLuckyReel::turnTo(float symbol) {
    constexpr float Step = 116;
    position = symbol;
    // The remainder takes the shorter way round the ring, to either side. With seven symbols and
    // position 1, symbol 7 is 6 ahead, which becomes -1, so it sits 116 before the middle as a
    // neighbour should. Position 22 looks the same as 1, which is what lets spin add laps.
    for (int i = 0; i < HeadSymbol; i++) cells[size_t(i)]->put(width / 2, height / 2 + Step * std::remainder(float(i + 1) - position, float(HeadSymbol)));
}

void qoLuckyReel::spin(int symbol, int laps, float seconds) {
    // The start is caught when the spin begins, because turnTo changes position at every step.
    // With seven symbols, 3 laps from 1 to symbol 4 run from 1 to 25.
    auto along = [this, from = position, to = float(symbol + laps * HeadSymbol)](float part) { turnTo(from + (to - from) * part); };
    run().glide(along, seconds).ease(Out, 2.4f);
}

class qoLegionLuckyCatWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
private:
    void calNum();
    void enableButtons(bool enabled);
    std::vector<Ref<qoLuckyReel>> reels;
    const Ref<Node> clock = make<Node>();            // runs while they spin
};

static Window<qoLegionLuckyCatWnd> window{"LegionLuckyCat", FullScreen, showLegionLuckyCat};
// Opening it again refreshes too, so the reels rest on what the data says.
void showLegionLuckyCat() { window.show().refresh(); }

void qoLegionLuckyCatWnd::init() {
    arrange("xkbi/legionGame_LuckCat.xkbi", {Event_LegionLuckCatEnd});
    add(clock);
    ruleIs(RuleType_LegionGame);
    // reel1 gets index 0, the same index that LevelState uses.
    for (int i = 1; i <= Reels; i++) reels.push_back(ui->get<qoLuckyReel>(fmt::format("reel{}", i)));
    ui->label("hint")->show("奖励:" + qoHeroTable[luckyHero()].name + "碎片，经验药水");
    ui->onTap("start", WS_LegionGame_RollingOpen_Req);
    ui->onTap("continue", WS_LegionGame_RollingContinue_Req);
    ui->onTap("gain", WS_LegionGame_RollingGain_Req);
    on(Event_LegionRollingOpenAck, [this] { calNum(); });
    // Legion data that comes during a spin is not shown yet: refresh would stop the reels and give
    // the result away. The refresh at the end of the spin picks it up.
    on(Event_LegionDetailAck, [this] { if (!clock->running()) refresh(); });
}

void qoLegionLuckyCatWnd::enableButtons(bool enabled) {
    for (auto* name : {"start", "continue", "gain"}) ui->button(name)->enabled = enabled;
}

void qoLegionLuckyCatWnd::refresh() {
    // Drops the refresh that a running spin has waiting, since this one does its work.
    clock->stop();
    for (int i = 0; i < Reels; i++) reels[size_t(i)]->rest(symbolOn(i));
    int heads = countHeads(game()["LevelState"]), games = kLegionHandler->getTechLimit(ELegionTechType::Treasure);
    int continues = std::max(game()["ContinueCount"].num(), 0), free = legionSettings()["rolling"]["freeNum"].num();
    ui->node("playing")->visible = game()["State"].flag();
    ui->node("resting")->visible = !game()["State"].flag();
    enableButtons(true);
    // Has to come after enableButtons, which would switch it on again. With heads on all reels
    // there is nothing left to spin for.
    ui->button("continue")->enabled = heads < Reels;
    ui->node("continue")->grey = heads < Reels ? AsAbove : Yes;
    qoLegionHelp::showAwards(*ui, rollingAward(heads));
    // Shows the games left: 1 opened of 3 gives 2 of 3. The clamp keeps the number from going
    // below 0 when more were opened than the limit allows.
    ui->label("games")->show(qoLegionHelp::outOf(games - std::clamp(game()["OpenCount"].num(), 0, games), games));
    // With 2 free turns, the first two continues show the free label and the third shows the
    // price.
    ui->node("free")->visible = continues < free;
    ui->node("price")->visible = continues >= free;
    ui->label("freeLeft")->show(qoLegionHelp::outOf(free - continues, free));
    ui->digits("cost")->show(continuePrice(continues));
}

// The reels stop from the right. Within a game, one that shows the head keeps it.
void qoLegionLuckyCatWnd::calNum() {
    // The node still shows what the last refresh set, before this answer, and so tells a continued
    // game from a new one.
    bool continued = ui->node("playing")->visible;
    float longest = 0;
    for (int i = 0; i < Reels; i++) {
        if (continued && reels[size_t(i)]->showsHead()) continue;
        // With five reels the first turns 7 laps in 3.8 seconds and the last 3 laps in 1.6.
        float seconds = 3.8f - 0.55f * float(i);
        reels[size_t(i)]->spin(symbolOn(i), 7 - i, seconds);
        longest = std::max(longest, seconds);
    }
    // No button works until the refresh below puts them back, so no second request goes out during
    // a spin. If every reel was kept, longest is 0 and the refresh comes without a spin.
    enableButtons(false);
    clock->run().wait(longest).then([this] { refresh(); });
}
