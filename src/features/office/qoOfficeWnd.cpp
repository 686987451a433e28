// The offices of the court from the highest down, the player's own among them, and his daily salary.
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/quality.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/cross/cross.h"
#include "features/items/qoItem.h"
#include "office.h"
#include "rules/common/colors.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <fmt/core.h>
#include <optional>

// Shows the table of offices as a list beside the details of one chosen office, and lets the
// player collect his salary or leave for the cross server. What concerns his own office is read
// from OfficeBaseInfo in g_GameData through the small helpers below, at each call. A tap on the
// salary button sends a request; the answer replaces OfficeBaseInfo and only then sends
// Event_Office_Ack, so listeners find the new state. The window keeps just the chosen id, and each
// tap in the list sets it and fills everything again.
static Ack paid(MSG_ID::WS_Office_GetAward_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    g_GameData.set("OfficeBaseInfo", ack["RetData"]["OfficeBaseInfo"]);
    sendEvent(Event_Office_Ack);
});

static Value own() { return g_GameData["OfficeBaseInfo"]; }
static int ownId() { return own()["OfficeId"].num(); }
static bool isOwn(const qoOfficeRecord& office) { return office.officeId == ownId(); }
static bool isPaid() { return own()["AwardState"].flag(); }
// His own office takes its quality from the player's data, the others from the table, so the same
// office may be coloured differently for two players.
static int qualityOf(const qoOfficeRecord& office) { return isOwn(office) ? own()["OfficeQuality"].num() : office.quality; }

class qoOfficeWnd : public qoBaseWnd {
public:
    void init() override;
    void present();  // his own office first
    void refresh() override;
private:
    void refreshDetail(const qoOfficeRecord& office) const;
    void onGo();
    std::optional<Layout> ui;
    Ref<Rows> offices;
    int selected = 0;  // 0: his own, whichever that is
};
static Window<qoOfficeWnd> window("Office", FullScreen, showOfficeWnd);
void showOfficeWnd() { window.show().present(); }

static int levelNeeded() { return qoFunctionUnlockTable[EFuncType::CrossServer].requireLevel; }
// Used twice by the link below: handed over as its condition, and asked again in the action, which
// names the level needed instead of opening the window.
static bool isTooLow() { return g_Self->getLevel() < levelNeeded(); }
static Link way(
    "office",
    [] {
        if (isTooLow()) showBubble(fmt::format("玩家{}级开启【官职】", levelNeeded()));
        else showOfficeWnd();
    },
    0, isTooLow);

void qoOfficeWnd::init() {
    ui = load("xkbi/office.xkbi");
    offices = ui->rows("offices");
    ui->onTap("go", [this] { onGo(); });
    ui->onTap("getAward", [] {
        if (isPaid()) showBubble("今日俸禄已领取");
        else send(MSG_ID::WS_Office_GetAward_Req);
    });
}

// The rows are filled before the scrolling. The list runs from the table's end, so the last record
// has its middle at row 0.5. With a step of 100 and a height of 500, the fifth from the end gives
// 4.5 * 100 - 250 = 200, which puts it in the middle of the view.
void qoOfficeWnd::present() {
    selected = 0;
    refresh();
    if (auto* office = qoOfficeTable.find(ownId())) {
        float row = float(qoOfficeTable.end() - office) - 0.5f;
        offices->scrollTo({0, row * offices->step - offices->height / 2});
    }
}

void qoOfficeWnd::refresh() {
    int shown = selected ? selected : ownId();
    offices->fill(int(qoOfficeTable.end() - qoOfficeTable.begin()), [&](const Layout& row, int index) {
        // The table runs from the lowest office up, the list from the highest down: index 0 is the
        // last record.
        const qoOfficeRecord& office = *(qoOfficeTable.end() - 1 - index);
        row.button("choose")->selected = office.officeId == shown;
        // The id is copied into the handler, because the locals of this filling are gone by the
        // time of the tap.
        row.onTap("choose", [this, id = office.officeId] {
            selected = id;
            refresh();
        });
        row.label("name")->show(office.name);
        colorByQuality(*row.label("name"), qualityOf(office));
        row.node("own")->visible = isOwn(office);
        row.get<Dot>("dot")->show(isOwn(office) && !isPaid());
    });
    // An id without a record, such as that of a player without office, hides the details instead
    // of showing stale ones.
    auto* office = qoOfficeTable.find(shown);
    ui->node("detail")->visible = office;
    if (office) refreshDetail(*office);
}

void qoOfficeWnd::refreshDetail(const qoOfficeRecord& office) const {
    constexpr int BelowFirst = 1000;
    ui->image("badge")->show(fmt::format("image/common/office_{}.png", office.quality));
    ui->label("title")->show(office.name);
    colorByQuality(*ui->label("title"), qualityOf(office));
    ui->label("desc")->show(office.desc);
    ui->label("condition")->show(office.conditionDesc);
    // The table is asked for the grade plus 1000: an initDanGrading of 3 looks up record 1003.
    ui->label("season")->show(fmt::format("新赛季重置官职【{}】", qoOfficeTable.getNameAndColor(BelowFirst + office.initDanGrading).name));
    std::vector<Ref<Node>> cells;
    // The cells are named from 1, the awards counted from 0. With two awards, award1 and award2
    // are filled and award3 is hidden.
    for (size_t i = 0; i < 3; i++) {
        auto cell = ui->get<qoItem>("award" + std::to_string(i + 1));
        cell->visible = i < office.dailyAward.size();
        if (cell->visible) cell->refreshAward(office.dailyAward[i]);
        cells.push_back(cell);
    }
    layRow(cells, ui->node("salary")->width / 2, 20);
    ui->node("getAward")->visible = isOwn(office);
    // A grey button still has its tap handler, which answers with a bubble that today's salary is
    // taken.
    ui->node("getAward")->grey = isPaid() ? Yes : AsAbove;
    ui->get<Dot>("unpaid")->show(!isPaid());
}

void qoOfficeWnd::onGo() {
    // While the function is locked, the window stays open; it is hidden only when he really
    // leaves.
    if (qoFunHelper::isLockAndTip(EFuncType::CrossServer)) return;
    hide();
    enterCrossServer();
}
