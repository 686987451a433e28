// Red envelopes: sending one with a few words, grabbing a share of those that others sent, and who got how much.
#include "client/player/qoSelf.h"
#include "client/ui/effects.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "engine/EditBox.h"
#include "features/items/needs.h"
#include "features/rank/standings.h"
#include "qoLegionWnd.h"
#include "rules/common/filter.h"
#include "rules/common/trimmed.h"
#include <algorithm>
#include <fmt/core.h>

using namespace qoLegionHelp;

static Value counts() { return legionInfo()["Hongbao"]; }
static int sendsLeft() { return timesLeft(counts(), "SendCount", "SendMax"); }
static int grabsLeft() { return timesLeft(counts(), "GainCount", "GainMax"); }
static std::string moneyOf(int type) { return qoIconHelper::getCurrencyIconPath(qoLegionHongbaoTable[type].content().type).icon; }
// The argument is the table's key, while the picture's number comes from the type field of the
// record found there.
static std::string pictureOf(int type) { return fmt::format("image/legion/red/red_type{}.png", qoLegionHongbaoTable[type].type); }

class qoLegionRedWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override;
    void showEnvelope(const Layout& cell, const Value& envelope);
};

static Window<qoLegionRedWnd> window("LegionRed", FullScreen, showLegionRed);
void showLegionRed() { window.show().selectTab(ELegionRedTab::Send); }

void qoLegionRedWnd::init() {
    arrange("xkbi/legion_red.xkbi");
    ui->rows("envelopes")->empty = ui->node("none");
    initTab(*ui);
}

// The Gain tab asks the server for the envelopes, then draws at once from what the handler already
// holds; the Send tab needs no request, as its rows come from the table.
void qoLegionRedWnd::doSelectTab() {
    if (currTab == ELegionRedTab::Gain) WS_LegionGame_GetHongbao_Req();
    refresh();
}

// Checks the VIP level first and the day's limit second, so a player who fails both is told of the
// VIP level. Nothing is sent here: passing both only opens the box, whose own "send" button makes
// the request.
static void onSendRed(const qoLegionHongbaoRecord& kind) {
    if (g_Self->getVipLevel() < kind.needVip) return showBubble(fmt::format("Vip{}可以发此红包", kind.needVip));
    if (sendsLeft() == 0) return showBubble("今日发红包已达上限");
    showLegionRedSendBox(kind.type, fmt::format("确定花费{}钻石发【{}】吗?", kind.diamond, kind.name));
}

static void showKind(const Layout& cell, int index) {
    // The index is the row's position in the table, not the envelope's type. The record is held by
    // reference, and the tap handler below keeps that reference, so the table must stay in place
    // as long as the rows do.
    auto& kind = qoLegionHongbaoTable.begin()[index];
    bool allowed = g_Self->getVipLevel() >= kind.needVip;
    cell.image("ground")->show(pictureOf(kind.type));
    cell.label("name")->show(kind.name);
    cell.image("money")->show(moneyOf(kind.type));
    cell.digits("amount")->show(kind.content().count);
    cell.digits("shares")->show(kind.num);
    showAwards(cell, kind.awardList);
    layRow({cell.node("award1"), cell.node("award2"), cell.node("award3")}, cell.root()->width / 2, 4);
    cell.node("price")->visible = allowed;
    showMoney(*cell.digits("cost"), {ECommonAwardType::Diamond, 0, kind.diamond});
    cell.label("vip")->show(allowed ? "" : fmt::format("VIP{}可发", kind.needVip));
    // Grey if either condition fails: the VIP level is too low or no sends are left today.
    // onSendRed() tests both again at the tap, since the count may have changed after the row was
    // drawn.
    cell.node("send")->grey = allowed && sendsLeft() > 0 ? Node::AsAbove : Node::Yes;
    cell.onTap("send", [&kind] { onSendRed(kind); });
}

void qoLegionRedWnd::showEnvelope(const Layout& cell, const Value& envelope) {
    int type = envelope["Type"].num();
    // Grabbing needs three things: not grabbed yet, shares left in the envelope, and grabs left
    // for today. If one is missing, "details" takes the place of "grab", so each cell shows
    // exactly one of the two.
    bool grabbed = envelope["State"].num() == 1, mayGrab = !grabbed && envelope["LeftCount"].flag() && grabsLeft() > 0;
    std::string words = envelope["Desc"].text();
    cell.image("ground")->show(pictureOf(type));
    cell.node("ground")->grey = grabbed ? Yes : AsAbove;
    cell.label("name")->show(qoLegionHongbaoTable[type].name);
    cell.label("sender")->show(envelope["RoleName"].text());
    // Leaves 36 units of the cell's width free: in a cell 300 wide the sender's name gets 264.
    fitWidth(*cell.label("sender"), cell.root()->width - 36);
    cell.label("words")->show(words.empty() ? "恭喜发财，大吉大利" : words);
    cell.label("shares")->show(outOf(envelope["LeftCount"].num(), envelope["SendCount"].num()));
    cell.node("grabbed")->visible = grabbed;
    cell.node("grab")->visible = mayGrab;
    cell.node("details")->visible = !mayGrab;
    // The id is captured by itself because the envelope is only a reference passed in for this one
    // fill, while the handler runs later.
    cell.onTap("grab", [uuid = envelope["UUID"]] { WS_LegionGame_GainHongbao_Req(uuid); });
    // Sends the same request as "grab", but also opens the ranking. The log must be emptied before
    // the ranking opens, because present() draws straight from it and would show the names of the
    // envelope looked at before.
    cell.onTap("details", [type, uuid = envelope["UUID"]] {
        kLegionHandler->legionHongbaoLogList = {};  // those were of another envelope
        WS_LegionGame_GainHongbao_Req(uuid);
        showLegionRedRank(type);
    });
}

void qoLegionRedWnd::refresh() {
    bool sends = currTab == ELegionRedTab::Send;
    ui->label("caption")->show(sends ? "发红包剩余次数：" : "抢红包剩余次数：");
    ui->digits("left")->show(sends ? outOf(sendsLeft(), counts()["SendMax"].num()) : outOf(grabsLeft(), counts()["GainMax"].num()));
    ui->get<Dot>("waits")->show(kLegionHandler->hasNotifyHongbao());
    // The Send tab ends here. It has one row for each record of the table, and the code below is
    // for the Gain tab alone.
    if (sends) return ui->rows("kinds")->fill(int(qoLegionHongbaoTable.end() - qoLegionHongbaoTable.begin()), showKind);
    // The envelopes are gathered in a new list, so that sorting does not disturb the order in the
    // handler's own data.
    Value envelopes = Value::list();
    for (Value envelope : kLegionHandler->legionDetail["LegionHongbao"]) envelopes.add(envelope);
    // Compares the ids as numbers, the largest first: 12 comes before 7, where a comparison as
    // text would put them the other way round.
    envelopes.sort([](const Value& a, const Value& b) { return a["UUID"].real() > b["UUID"].real(); });
    ui->rows("envelopes")->fill(envelopes, [this](const Layout& cell, const Value& envelope) { showEnvelope(cell, envelope); });
}

// ---- A few words with it

class qoLegionRedSendBoxWnd : public qoLegionWnd {
public:
    void init() override { arrange("xkbi/legionRedSendBox.xkbi"); }
    void ask(ELegionHongbaoType type, std::string_view text);
};

static Window<qoLegionRedSendBoxWnd> box("LegionRedSendBox", Dark);
void showLegionRedSendBox(ELegionHongbaoType type, std::string_view text) { box.show().ask(type, text); }

// Called at each opening, since the one window serves every type: the handler is set anew with the
// type just chosen. The words are read when "send" is tapped, not now, then trimmed and filtered.
// The box closes right after sending, without waiting for an answer.
void qoLegionRedSendBoxWnd::ask(ELegionHongbaoType type, std::string_view text) {
    ui->label("text")->show(text);
    ui->onTap("send", [this, type] {
        WS_LegionGame_SendHongbao_Req(type, repValidText(trimmed(ui->get<EditBox>("words")->text)));
        hide();
    });
}

// ---- Who got how much

class qoLegionRedRankWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legion_redrank.xkbi");
        ui->rows("ranks")->empty = ui->node("nobody");
    }
    void refresh() override;
    // The type must be set before refresh(), which takes the currency's icon from it. Scrolling to
    // the top comes last, so a list left halfway down for one envelope starts at its head for the
    // next.
    void present(ELegionHongbaoType of) {
        type = of;
        refresh();
        ui->rows("ranks")->scrollTo({});
    }
private:
    ELegionHongbaoType type = ELegionHongbaoType::SeniorGold;
};

static Window<qoLegionRedRankWnd> ranking("LegionRedRank", Dark | Outside);
void showLegionRedRank(ELegionHongbaoType type) { ranking.show().present(type); }

// Places are counted in the order of the log; nothing is sorted here. The type stays as present()
// set it, so a later refresh keeps the right currency.
void qoLegionRedRankWnd::refresh() {
    int place = 0;
    ui->rows("ranks")->fill(kLegionHandler->legionHongbaoLogList, [&](const Layout& row, const Value& share) {
        place++;
        // The first three get a rank and no text, the others rank 0 and a text instead: place 3
        // gives rank 3, place 4 gives rank 0 and "第4名".
        showStanding(row, {{"Rank", place <= 3 ? place : 0}});
        row.label("placeText")->show(place <= 3 ? "" : fmt::format("第{}名", place));
        row.label("name")->show(share["RoleName"].text());
        fitWidth(*row.label("name"), 274);  // beside the money
        row.image("money")->show(moneyOf(type));
        row.digits("amount")->show(share["Gain"].num());
    });
}
