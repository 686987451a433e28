// How long the player must wait to join or to rename again, and what it costs not to; before he quits, how long he will have to.
#include "qoLegionWnd.h"
#include "rules/common/texts.h"
#include <fmt/core.h>

class qoLegionJoinCdClearWnd : public qoLegionWnd {
public:
    void init() override;
    void tell(int seconds, LegionWait wait);
    void onSecond() override;
private:
    int leftTm = 0;
};

static Window<qoLegionJoinCdClearWnd> window("LegionJoinCdClear", Dark | Outside);
void showLegionJoinCdClearWnd(int secondsLeft, LegionWait kind) { window.show().tell(secondsLeft, kind); }

void qoLegionJoinCdClearWnd::init() {
    arrange("xkbi/legionjoincdclear.xkbi");
    ui->onTap("no", [this] { hide(); });
    ui->onTap("yes", [this] {
        hide();
        WS_Legion_Quit_Req();
    });
}

void qoLegionJoinCdClearWnd::tell(int seconds, LegionWait wait) {
    bool quits = wait == LegionWait::Quit, renames = wait == LegionWait::Rename;
    ui->node("exit")->visible = quits;
    ui->node("cooling")->visible = !quits;
    ui->label("hours")->show(fmt::format("退出后需等待{}小时才可再次加入军团", legionSettings()["quitCDHour"].num()));
    ui->label("until")->show(renames ? "后才可再次修改名称" : "后才可再次加入军团");
    ui->digits("cost")->show((renames ? legionSettings()["nameChange"]["clearCDCostDiamond"] : legionSettings()["clearCDDiamond"]).num());
    ui->onTap("clear", [this, renames] {
        hide();
        if (renames) WS_Legion_ClearNameChangeCD_Req();
        else WS_Legion_ClearJoinCD_Req();
    });
    ui->label("time")->show(SprintfHHMMSSNo24(leftTm = seconds));
}

void qoLegionJoinCdClearWnd::onSecond() {
    if (!ui->node("cooling")->visible) return;
    if (leftTm <= 0) return hide();
    ui->label("time")->show(SprintfHHMMSSNo24(--leftTm));
}
