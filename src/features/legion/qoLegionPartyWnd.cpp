// The legion's dinner: stamina for each guest while it lasts, and leftovers for who comes after it.
#include "client/player/qoTimeHandler.h"
#include "features/items/needs.h"
#include "qoLegionWnd.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"

// Looks the dinner up afresh at each call, so one refresh() reads whatever the handler holds at
// that moment and the window keeps no copy of its own.
static Value dinner() { return kLegionHandler->legionDetail["LegionDinner"]; }

class qoLegionPartyWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
};

static Window<qoLegionPartyWnd> window("LegionParty", FullScreen);
void showLegionParty() { window.show().refresh(); }

void qoLegionPartyWnd::init() {
    arrange("xkbi/legion_party.xkbi");
    ruleIs(RuleType_LegionParty);
    ui->onTap("log", WS_LegionGame_GetDinnerLog_Req);
    ui->onTap("host", WS_LegionGame_DinnerOpen_Req);
    // Both buttons send the same request with false; only "luxury" sends true.
    for (auto* name : {"normal", "leftover"}) ui->onTap(name, [] { WS_LegionGame_DinnerGain_Req(false); });
    ui->onTap("luxury", [] { WS_LegionGame_DinnerGain_Req(true); });
}

// Officers opened it until that day; since then the server does.
static bool mayHost() {
    // The dates are compared as text, which orders them rightly because year, month and day stand
    // in that order with fixed widths: "2019-06-25" still passes, "2019-06-26" does not.
    return SprintfYYYYMMDD(int64_t(kTimeHandler->getServerTime())) <= "2019-06-25" && kLegionHandler->myOffice() != ELegionOffice::Member;
}

void qoLegionPartyWnd::refresh() {
    // Everything below reads the dinner, so without one the window closes instead of drawing.
    if (!dinner()) return hide();
    int state = dinner()["OpenState"].num(), share = kLegionHandler->getTechLimit(ELegionTechType::DinnerGain);
    // SelfState counts only once the dinner has left state 0; while it is awaited nobody is shown
    // as having dined. Any state other than 0 and 1 is drawn as ended.
    bool awaited = state == 0, open = state == 1, dined = !awaited && dinner()["SelfState"].flag();
    ui->node("ground")->grey = open ? AsAbove : Yes;
    ui->node("awaited")->visible = awaited;
    ui->node("host")->visible = mayHost();
    ui->node("open")->visible = open;
    ui->node("ended")->visible = !awaited && !open;
    ui->node("shares")->visible = ui->node("leftovers")->visible = !dined;
    ui->node("shares")->grey = dinner()["LeftTili"].flag() ? AsAbove : Yes;
    ui->node("dined")->visible = dined;
    ui->digits("normalTili")->show(share);
    ui->digits("luxuryTili")->show(2 * share);
    // Dividing by 5.0 keeps the fraction: a share of 50 gives 100 for luxury and 40 for leftovers,
    // a share of 51 gives 40.8.
    ui->digits("leftoverTili")->show(share * 4 / 5.0);
    showMoney(*ui->digits("cost"), {ECommonAwardType::Diamond, 0, dinner()["DiamondCost"].num()});
    qoLegionHelp::showProgress(*ui, "pool", dinner()["LeftTili"].num(), kLegionHandler->getTechLimit(ELegionTechType::DinnerOpen));
}
