// The legion's daily gift: what each office gets, and taking one's own.
#include "qoLegionWnd.h"

class qoLegionWelfareWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legion_welfare.xkbi");
        ui->onTap("hint", [] { showBubble("只有军团长可以领取哟~"); });
    }
    void refresh() override;
};

static Window<qoLegionWelfareWnd> window("LegionWelfare", Dark | Outside, showLegionWelfare);
void showLegionWelfare() { window.show().refresh(); }

void qoLegionWelfareWnd::refresh() {
    static constexpr const char* names[] = {"军团长", "军师", "成员"};
    ui->node("hint")->visible = kLegionHandler->myOffice() != ELegionOffice::Leader;
    ui->rows("gifts")->fill(3, [](const Layout& row, int index) {
        // Relies on the offices being numbered downwards one by one from Leader, in the order of
        // the names above: index 0 is the leader, index 2 is two below him and is called "成员".
        ELegionOffice office = ELegionOffice::Leader - index;
        // The gift's flag is the player's own, so it matters only in the row of his office; the
        // other rows show neither the button nor the mark.
        bool his = office == kLegionHandler->myOffice(), taken = legionInfo()["Welfare"].flag();
        qoLegionHelp::setOfficeTexture(*row.image("post"), office);
        // The gifts depend on the legion's level as well as on the office.
        qoLegionHelp::showAwards(row, qoLegionDailyAwardTable[kLegionHandler->level()].of(office));
        row.label("name")->show(names[index]);
        row.node("his")->visible = his;
        row.node("get")->visible = his && !taken;
        row.node("taken")->visible = his && taken;
        row.onTap("get", WS_LegionGame_Welfare_Req);
    });
}
