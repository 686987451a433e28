// What a dan race or a fight on the ladder has made of the player's standing.
#include "base/number.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "cross.h"
#include "entries.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include "rules/common/keyed.h"
#include "rules/office/qoOfficeTable.h"
#include <optional>
#include <utility>

// Shows how a dan race or a ladder fight ended, in a large window with rank and office before and
// after, or in a small one of two lines that can lead on to the ladder. The large one works from
// kCrossServerHandler: showPendingResult takes the kind of result noted there, and showCSResultWnd
// reads the answer. The old rank and office come from the handler too, so they must be stored
// before the window is filled. Losses are held as negative scores, and the text turns the sign:
// -20 reads as 20 points.
static std::string lossText(const Value& score) { return "扣除" + textOf(0 - score.real()) + "点积分，请再接再厉"; }
// Rank 0 stands for having no rank and reads as "无".
static std::string rankText(int rank) { return rank ? std::to_string(rank) : "无"; }
static std::string newOfficeName(const Value& result) { return qoOfficeTable.getNameAndColor(result["NewOfficeId"].num()).name; }

class qoCSResultWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& result, bool ofLadder);
private:
    void showSuccess(const Value& result, bool ofLadder);
    std::optional<Layout> ui;
};

static Window<qoCSResultWnd> window("CSResult", Dark);
qoBaseWnd* shownResultWnd() { return window.shown(); }

void showCSResultWnd(bool ofLadder) {
    if (Value result = kCrossServerHandler->resultData) window.show().present(result, ofLadder);
}

void showPendingResult() {
    // The note is cleared as it is read, so a second call shows nothing until another result is
    // noted.
    auto pending = std::exchange(kCrossServerHandler->showResult, qoCrossServerHandler::None);
    // Only a ladder result is tested for a new office. One that lacks it is dropped for good,
    // since its note is already gone.
    bool changesNothing = pending == qoCrossServerHandler::Ladder && !kCrossServerHandler->resultData["NewOfficeId"];  // it came too late
    if (pending != qoCrossServerHandler::None && !changesNothing) showCSResultWnd(pending == qoCrossServerHandler::Ladder);
}

void qoCSResultWnd::init() {
    ui.emplace(load("xkbi/cs_result.xkbi"));
    ui->node("shine")->run().turnBy(360, 12).repeat();
    bob(*ui->node("changes"), 5, 2);
}

void qoCSResultWnd::present(const Value& result, bool ofLadder) {
    // The ladder goes by the battle's result, a dan race by the sign of its score, so there a
    // score of 0 counts as success.
    bool failed = ofLadder ? result["Result"].num() == EBattleResult::Fail : result["Score"].real() < 0;
    ui->node("success")->visible = !failed;
    ui->node("failure")->visible = failed;
    // The words about an unchanged rank are for an answer without a score. That can only be a
    // ladder loss, as a failed dan race has a negative one.
    if (failed) ui->label("hint")->show(result["Score"] ? lossText(result["Score"]) : "排名没有任何变化");
    else showSuccess(result, ofLadder);
}

void qoCSResultWnd::showSuccess(const Value& result, bool ofLadder) {
    bool best = result["BestOffice"].num() == 1;
    ui->label("title")->show("您凭借自己的英勇，夺得了 " + newOfficeName(result) + " 的位置");
    showOfficeBadge(*ui->image("badge"), result["NewOfficeId"].num());
    ui->node("rank")->visible = ofLadder;
    ui->label("rankBefore")->show(rankText(kCrossServerHandler->oldLadderRank));
    ui->label("rankAfter")->show(rankText(result["NewLadderRank"].num()));
    ui->label("officeTitle")->show(best ? "历史最佳：" : "当前官职：");
    showOfficeName(*ui->label("officeBefore"), kCrossServerHandler->oldOfficeId);
    showOfficeName(*ui->label("officeAfter"), result["NewOfficeId"].num());
    ui->node("award")->visible = best;
    // The shift is the distance between the two controls: with "rankBefore" at 200 and "diamonds"
    // at 140 the award moves by 60. It is assigned in both cases, so no shift from an earlier
    // showing can remain.
    ui->node("award")->y = ofLadder ? 0 : ui->node("rankBefore")->y - ui->node("diamonds")->y;  // in the rank's place
    // Only the first entry of the award list is shown.
    ui->label("diamonds")->show("钻石X" + result["BestAwardList"][0]["Count"].text());
}

// ---- The end of a dan race in two lines

class qoCSYesNoWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& result);
private:
    void onUse();
    std::optional<Layout> ui;
};

static Window<qoCSYesNoWnd> box("CSYesNo", Dark);
void showCSYesNoWnd(const Value& result) { box.show().present(result); }

void qoCSYesNoWnd::init() {
    ui.emplace(load("xkbi/cs_yesno.xkbi"));
    ui->onTap("btnOk", [this] { onUse(); });
}

void qoCSYesNoWnd::present(const Value& result) {
    // Only a score above 0 reads as a rise.
    bool risen = result["Score"].real() > 0;
    ui->label("title")->show(risen ? "晋级成功" : "晋级失败");
    ui->label("line1")->show(risen ? "您已成功晋级" : "晋级失败");
    // The loss comes from the configuration and not from the answer. lossText turns its sign, so
    // it has to be stored as a negative number.
    ui->label("line2")->show(
        risen ? "您的官职升至" + newOfficeName(result) : lossText(keyed("config/crossServer/crossServerBase")["score"]["danGradingFail"]));
}

void qoCSYesNoWnd::onUse() {
    hide();
    // Outside the ladder's phase the button merely closes the box. Within it, the ladder opens at
    // once, without waiting for the data just asked for.
    if (kCrossServerHandler->phase() != ECrossServerFightType::LadderRace) return;
    WS_CrossServer_GetData_Req();
    showCSLadderWnd();
}
