// How long the player must wait to join or to rename again, and what it costs not to; before he quits, how long he will have to.
#include "client/player/serverTimes.h"
#include "features/items/needs.h"
#include "qoLegionWnd.h"
#include "rules/common/texts.h"
#include <fmt/core.h>

class qoLegionJoinCdClearWnd : public qoLegionWnd {
public:
    void init() override;
    void present(int seconds, LegionWait wait);
    void refresh() override;
private:
    double end = 0;  // of the wait
    int price = 0;   // of ending it
};

static Window<qoLegionJoinCdClearWnd> window("LegionJoinCdClear", Dark | Outside);
void showLegionJoinCdClearWnd(int secondsLeft, LegionWait kind) { window.show().present(secondsLeft, kind); }

void qoLegionJoinCdClearWnd::init() {
    arrange("xkbi/legionjoincdclear.xkbi");
    ui->onTap("no", [this] { hide(); });
    ui->onTap("yes", [this] {
        hide();
        WS_Legion_Quit_Req();
    });
}

void qoLegionJoinCdClearWnd::present(int seconds, LegionWait wait) {
    bool quits = wait == LegionWait::Quit, renames = wait == LegionWait::Rename;
    ui->node("exit")->visible = quits;
    ui->node("cooling")->visible = !quits;
    ui->label("hours")->show(fmt::format("退出后需等待{}小时才可再次加入军团", legionSettings()["quitCDHour"].num()));
    ui->label("until")->show(renames ? "后才可再次修改名称" : "后才可再次加入军团");
    price = (renames ? legionSettings()["nameChange"]["clearCDCostDiamond"] : legionSettings()["clearCDDiamond"]).num();
    ui->onTap("clear", [this, renames] {
        hide();
        if (renames) WS_Legion_ClearNameChangeCD_Req();
        else WS_Legion_ClearJoinCD_Req();
    });
    end = kTimeHandler->getServerTime() + seconds;
    refresh();
}

void qoLegionJoinCdClearWnd::refresh() {
    showMoney(*ui->digits("cost"), {ECommonAwardType::Diamond, 0, price});
    bool last = kLegionHandler->baseInfo()["MemberCount"].num() == 1;  // then the legion ends with him
    ui->label("question")->show(last ? "退出后军团随之解散，确定要退出吗？" : "确定要退出军团吗？");
    if (!ui->node("cooling")->visible) return;
    ui->label("time")->show(SprintfHHMMSSNo24(secondsTo(end)));
    if (secondsUntil(end) <= 0) hide();
}
