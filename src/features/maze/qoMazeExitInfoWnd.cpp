// Who guards the exit of a village, and the three ways to attack him.
#include "base/number.h"
#include "client/ui/Window.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Rich.h"
#include "features/cross/msg_PlayerFormation.h"
#include "features/minewar/qoMineCrossHandler.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/maze/qoMazeTables.h"
#include <fmt/core.h>
#include <optional>

class qoMazeExitInfoWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    void showGuard();
    std::optional<Layout> ui;
};

static Window<qoMazeExitInfoWnd> window("MazeExitInfo", FullScreen, showMazeExitInfoWnd);
void showMazeExitInfoWnd() { window.show().present(); }

// The guard's formation is asked for only when the raid names a player. showGuard() later reads it
// from kMineCrossHandler, not from the maze's own handler.
static void askForGuard() {
    Value raid = kMazeHandler->mazeChallengeInfo;
    if (raid["ChallengePlayerId"])
        WS_CrossServer_GetPlayerFormation_Req(raid["ChallengePlayerId"].whole(), raid["ChallengeServerId"].num());
}

void qoMazeExitInfoWnd::init() {
    ui = load("xkbi/mazeExitInfo.xkbi");
    askAnew([] { return kMazeHandler->mazeChallengeInfo["ChallengePlayerId"]; }, askForGuard);
}

void qoMazeExitInfoWnd::present() {
    // The page is drawn without waiting for the guard: the ways to attack depend on the raid
    // alone, and the card stays hidden as long as nothing is known of him.
    askForGuard();
    refresh();
}

void qoMazeExitInfoWnd::refresh() {
    showGuard();
    auto& level = qoMazeLevelTable.getRecord(kMazeHandler->mazeChallengeInfo["ChallengeIndex"].num());
    ui->rows("ways")->fill(MazeWays, [&](const Layout& row, int index) {
        constexpr struct {
            const char *guards, *picture;
        } ways[] = {{"大幅降低", "facemask"}, {"适当降低", "dagger"}, {"维持不变", "drum"}};
        // Rows count from 0, ways from 1: the first row shows level.star[1] and asks for a fight
        // with way 1. A star value of 0.5 is shown as 50%.
        int way = index + 1;
        std::string share = getRichColorString(textOf(level.star[size_t(way)] * 100) + "%", HEX_FONT_COLOR_GREEN);
        row.image("icon")->show(fmt::format("image/icon/item/{}.png", ways[index].picture));
        row.label("lbTitle")->show(mazeWayNames[index]);
        row.get<Rich>("desc")->show(fmt::format("守卫属性{} 战斗胜利获得{}人口", ways[index].guards, share));
        // The number is captured by value, because the tap comes long after this row has been
        // filled.
        row.onTap("btnFight", [this, way] {
            WS_Maze_ExitFightStart_Req(way);
            hide();
        });
    });
}

void qoMazeExitInfoWnd::showGuard() {
    Value info = kMineCrossHandler->mineCrossPlayerFormationInfo["PlayerFormationInfo"]["PlayerBaseInfo"];
    ui->node("defender")->visible = bool(info);  // until then nobody knows who he is
    if (!info) return;
    ui->image("card")->show(qoIconHelper::getHeroCardIconPath(info["HeadId"].num()));
    ui->digits("level")->show(info["Level"].num());
    ui->label("lbName")->show(info["RoleName"].text());
    // Fitting follows the new text, since it is this name that has to keep within the width of the
    // card.
    fitWidth(*ui->label("lbName"), ui->node("card")->width);
}
