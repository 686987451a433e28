// A sweep of the tower goes step by step: what its fights have brought, then the buffs and the cards of the layers that it has passed.
// The first of these windows serves the arena's sweeps, too.
#include "client/ui/Window.h"
#include "client/ui/named.h"
#include "features/campaign/qoLevelSweepAward.h"
#include "features/items/ItemStrip.h"
#include "msg_Pata.h"
#include "offers.h"
#include "qoPataHandler.h"
#include "rules/tower/qoPataTables.h"
#include "tower.h"
#include <fmt/core.h>
#include <optional>

static int sweptTo() { return kPataHandler->part("BaseInfo")["TodaySaoDangLayer"].num(); }
// Decides between the two windows: a step with awards belongs to the first, buffs and cards to the
// second.
static bool hasWon(const Value& step) { return step["Index"].num() == EPataSaoDangStateType::GetAward; }

static void leave(qoBaseWnd* step) {  // the tower would open it again
    step->hide();
    hideWindow("Pata");
}

// For the tower its button only asks for the next step, and the window closes when refresh() finds
// that the sweep has moved on. For the arena it is a plain list that closes itself.
class qoPataSaoDangAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& list, bool ofArena);
    void refresh() override;
    bool onBack() override;
private:
    Ref<Rows> lines;
    Ref<Pad> beside;
    Ref<Label> text;
    Ref<Button> btnOk;
    bool isArenaSweep = false;
    std::string told;  // the list that it shows
};

static Window<qoPataSaoDangAwardWnd> awards("PataSaoDangAward", Dark);
void showPataSaoDangAwardWnd(const Value& awardList, bool ofArena) { awards.show().present(awardList, ofArena); }

void qoPataSaoDangAwardWnd::init() {
    Layout ui = load("xkbi/pata_saodang_award.xkbi");
    lines = ui.rows("lines");
    beside = ui.get<Pad>("beside");
    text = ui.label("text");
    btnOk = ui.button("btnOk");
    btnOk->tap = [this] { onBack(); };
    ui.onTap("wayOut", [this] { leave(this); });
}

bool qoPataSaoDangAwardWnd::onBack() {
    // An arena sweep has no next step to ask for.
    if (isArenaSweep) hide();
    else WS_Pata_SaoDangNext_Req();
    return true;
}

void qoPataSaoDangAwardWnd::refresh() {
    // An arena's list doesn't come from the tower's snapshot, so a change there must not close or
    // replace it.
    if (isArenaSweep) return;
    Value step = kPataHandler->getSweepStep();
    if (!hasWon(step)) hide();
    else if (step["AwardList"].json() != told) present(step["AwardList"], false);
}

void qoPataSaoDangAwardWnd::present(const Value& list, bool ofArena) {
    isArenaSweep = ofArena;
    told = list.json();
    text->show(ofArena ? "" : fmt::format("本次扫荡直接挑战了{}层，获得如下奖励", sweptTo()));
    btnOk->titled(ofArena ? "确定" : "下一步");
    lines->fill(list.size(), [&](const Layout& line, int i) {
        // An arena's entry is the award itself and is numbered by its place, from 1. A tower's
        // entry names its layer and holds the awards inside.
        if (ofArena) showSweepAwards(line, fmt::format("第 {} 次", i + 1), list[i]);
        else showSweepAwards(line, fmt::format("第 {} 层", list[i]["Layer"].num()), list[i]["AwardList"]);
    });
    // Hidden until the lines have been revealed; the callback brings it back.
    btnOk->visible = false;
    revealSweep(*lines, *beside, [this] { btnOk->visible = true; });
}

// ---- Buffs and cards

class qoPataSaoDangBuyWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    bool onBack() override { return true; }  // a sweep is gone through to its end
private:
    void showStep(const Value& step);
    void showCardPage(const Value& info);
    void showBuffPage(const Value& info);
    static constexpr float Glance = 0.25f;  // a double click doesn't pass the next buffs unseen
    std::optional<Layout> ui;
};

static Window<qoPataSaoDangBuyWnd> offers("PataSaoDangBuy", Dark);
void showPataSaoDangBuyWnd() { offers.show().present(); }

// Call this only while getSweepStep() holds a step, as showNode() does. A window already open is
// left alone, so its reveal isn't started over.
void showPataSaoDangWnd() {
    Value step = kPataHandler->getSweepStep();
    if (hasWon(step) && !awards.shown()) showPataSaoDangAwardWnd(step["AwardList"]);
    if (!hasWon(step) && !offers.shown()) showPataSaoDangBuyWnd();
}

void qoPataSaoDangBuyWnd::init() {
    ui.emplace(load("xkbi/pata_saodang_buy.xkbi"));
    bindHeldBuffs(*ui);
    ui->onTap("wayOut", [this] { leave(this); });
}

void qoPataSaoDangBuyWnd::present() {
    ui->node("held")->visible = false;
    showStep(kPataHandler->getSweepStep());
}

void qoPataSaoDangBuyWnd::refresh() {
    Value step = kPataHandler->getSweepStep();
    // The sweep has ended or come to awards, which the other window shows.
    if (!step || hasWon(step)) hide();
    else showStep(step);
}

// Picks the page by the step's index and draws it from that page's own record. Both pages share
// the title, the hint and the button.
void qoPataSaoDangBuyWnd::showStep(const Value& step) {
    bool cards = step["Index"].num() == EPataSaoDangStateType::Brand;
    Value info = step[cards ? "TurnBrandInfo" : "BuffLayerInfo"];
    ui->node("cardPage")->visible = cards;
    ui->node("buffPage")->visible = !cards;
    showHeldBuffs(*ui);
    auto title = ui->label("title");
    std::string layer = fmt::format("第 {} 层", info["Layer"].num());
    // A new layer starts a short wait on the title, which showBuffPage() reads as a lock. The text
    // must be compared before it is replaced. After a purchase the layer is the same, so the
    // button works at once.
    if (title->text != layer) title->run().wait(Glance);
    title->show(layer);
    if (cards) showCardPage(info);
    else showBuffPage(info);
}

void qoPataSaoDangBuyWnd::showCardPage(const Value& info) {
    int layer = info["Layer"].num(), ahead = qoPataLayerBaseTable.countBetween(EPataLayerType::Award, layer, sweptTo());
    // The request names the layer as well as the card. Sweeps are drawn unmirrored, whatever the
    // layer's parity.
    showCards(*ui->rows("cards"), info["BrandList"], layer, false, [layer](int card) { WS_Pata_SaoDangTurnBrand_Req(layer, card); });
    ui->get<ItemStrip>("possible")->showAwards(awardsOf(info["AwardList"]));
    ui->label("hint")->show(fmt::format("还有{}层奖励可激活", ahead));
    ui->node("btnNext")->grey = info["BrandList"].size() ? AsAbove : Yes;
    // Bound again at each drawing, because both pages use this button and the tap must judge by
    // the cards now shown. While award layers lie ahead it stays within this step; at 0 it asks
    // for the sweep's next one.
    ui->onTap("btnNext", [info, ahead] {
        if (hasTurnedCard(info["BrandList"])) {
            if (ahead) WS_Pata_SaoDangTurnBrandNext_Req();
            else WS_Pata_SaoDangNext_Req();
        }
    });
}

void qoPataSaoDangBuyWnd::showBuffPage(const Value& info) {
    int ahead = qoPataLayerBaseTable.countBetween(EPataLayerType::Buff, info["Layer"].num(), sweptTo());
    showBuffOffers(*ui->rows("offers"), info["BuyList"], false, WS_Pata_SaoDangBuyBuff_Req);
    ui->label("hint")->show(fmt::format("还有{}层增益效果可激活", ahead));
    // The card page may have left the button grey.
    ui->node("btnNext")->grey = AsAbove;
    ui->onTap("btnNext", [this, ahead] {
        // Still within the glance after a change of layer, so the tap is dropped.
        if (ui->label("title")->running()) return;
        if (ahead) WS_Pata_SaoDangBuyBuffNext_Req();
        else WS_Pata_SaoDangNext_Req();
    });
}
