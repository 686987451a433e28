// The player has risen: in level, in VIP level, or into the ladder race of all servers.
#include "Celebration.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/msg_Sync.h"
#include "client/online/qoChannelUtil.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Rich.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/newFunctions.h"
#include "features/gods/qoGodHandler.h"
#include "features/guide/qoGuide.h"
#include "features/items/rareAwards.h"
#include "features/shop/qoVipHandler.h"
#include "features/shop/shop.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "rules/shop/qoVipTable.h"
#include "tips.h"
#include <algorithm>

namespace {

// present fills the window anew for each rise, while init only arranges what stays the same. What
// the player gained is worked out from the level he was last told of, so one celebration can cover
// several levels.
class qoShowLevelUpWnd : public Celebration {
public:
    void init() override;
    void present();
private:
    void showDetails(int before);
    void left() override;
    // Where the layout puts the stamina row; showDetails places the award by it.
    float rowY = 0;
};
Window<qoShowLevelUpWnd> levelUp("ShowLevelUp", DarkAll);

void qoShowLevelUpWnd::init() {
    arrange("xkbi/show_celebrate.xkbi");
    for (const char* arrow : {"levelArrow", "tiliArrow"}) sway(*ui->node(arrow), 3, 1.1f);
    rowY = ui->node("tili")->y;
}

void qoShowLevelUpWnd::present() {
    ui->get<qoUIAnimation>("avatar")->refreshAvatarId(g_Self->getAvatarId());
    ui->get<qoUIAnimation>("avatar")->play("idle", true);
    shine(*ui->node("light"));
    g_Audio.playSound(UI_NEWHERO);
    // Before the list below is chosen: showDetails decides whether the stamina row is visible, and
    // a hidden row must not be among the parts that appear.
    showDetails(kNewFunctions->tellLevel());
    if (ui->node("tili")->visible) appear({"title", "figure", "level", "tili", "award", "finish", "close"});
    else appear({"title", "figure", "level", "award", "finish", "close"});
    qoChannelUtil_Report::submitRoleInfoByChannel(ESubRoleInfoType::E_LVUP);
}

void qoShowLevelUpWnd::showDetails(int before) {
    constexpr int LastGrowth = 51;  // of the stamina that he can hold
    int level = g_Self->getLevel(), tili = 0;
    // Each step is looked up under the level that is left: from 10 to 13 the awards of 10, 11 and
    // 12 are added up.
    for (int step = before; step < level; step++) tili += qoPlayerUpgradeTable.getLevelAward(step);
    ui->digits("levelBefore")->show(before);
    ui->digits("levelNow")->show(level);
    ui->digits("awardCount")->show("+" + std::to_string(tili));
    // From 50 to 53 the row reads 149 and 150, because the growth ends at level 51. Who starts at
    // 51 or above sees no row, and the award moves up from 75 below into its place.
    bool grows = before < LastGrowth;
    ui->node("tili")->visible = grows;
    ui->node("award")->y = grows ? rowY - 75 : rowY;
    ui->digits("tiliBefore")->show(before + 99);
    ui->digits("tiliNow")->show(std::min(level, LastGrowth) + 99);
    int crossServer = qoFunctionUnlockTable[EFuncType::CrossServer].requireLevel;
    // Asked for only when this rise crosses the level, even if it jumps over it: with a required
    // level of 40, going from 38 to 41 asks, going from 40 to 41 does not.
    if (before < crossServer && crossServer <= level) WS_SyncData_GameInfo_Req();
}

void qoShowLevelUpWnd::left() {
    // The exchange sets the id back to 0, so a new god is shown once, after this celebration and
    // not on top of it.
    if (int god = std::exchange(kGodHandler->getnewGodId, 0)) showNewGodWnd(god);
}

class qoShowVipLevelUpWnd : public Celebration {
public:
    void init() override {
        arrange("xkbi/viplevelup.xkbi");
        shine(*ui->node("light"));
    }
    void present();
private:
    // The celebration leads on to the privileges of the level he has when he leaves it.
    void left() override { showVipTequanOf(g_Self->getVipLevel()); }
};
Window<qoShowVipLevelUpWnd> vipLevelUp("ShowVipLevelUp", DarkAll, showVipLevelUpWnd);

void qoShowVipLevelUpWnd::present() {
    int level = g_Self->getVipLevel();
    g_Audio.playSound(UI_NEWHERO);
    ui->digits("level")->show(level);
    ui->label("heading")->show("VIP" + std::to_string(level) + "特权");
    auto& lines = qoVipTequanTable[level].vipDescList;
    ui->rows("privileges")->fill(int(lines.size()), [&](const Layout& row, int i) { row.get<Rich>("text")->show(lines[i]); });
    // The list may still be scrolled from an earlier showing.
    ui->rows("privileges")->scrollTo({});
    Value gift = kVipHandler->getVipGiftDetailByLevel(level);
    showShining(*ui, awardsOf(gift["AwardList"]));
    if (!gift) return;
    ui->label("fullPrice")->show(gift["ShowDiamond"].text());
    ui->label("salePrice")->show(gift["SaleDiamond"].text());
}

class qoShowLadderUpWnd : public Celebration {
public:
    void init() override { arrange("xkbi/show_CSLadder.xkbi"); }
    void present();
};
Window<qoShowLadderUpWnd> ladderUp("ShowLadderUp", DarkAll, showLadderUpWnd);

void qoShowLadderUpWnd::present() {
    ui->get<qoUIAnimation>("avatar")->refreshAvatarId(g_Self->getAvatarId());
    g_Audio.playSound(UI_NEWHERO);
    ui->get<qoUIAnimation>("banner")->playAnimationOnce("newfunc_1", "newfunc_2");
    appear({"title", "figure", "finish"});
    // The avatar waits 0.75 seconds while the figure appears, plays "win" once and goes over to
    // "idle".
    ui->node("figure")->run().wait(0.75f).then([this] { ui->get<qoUIAnimation>("avatar")->playAnimationOnce("win", "idle"); });
}

}

bool checkShowLevelUpWnd() {
    if (!kNewFunctions->hasRisen()) return false;
    // show comes first, for present writes into the nodes of the window that it returns.
    levelUp.show().present();
    return true;
}

void showVipLevelUpWnd() { vipLevelUp.show().present(); }

// A payment may be credited while he fights, is taught, watches what a draw brings or celebrates something else, or on his way into the
// game: first he sees that through.
struct VipRise {
    // Set while a rise waits to be shown. Two rises during one fight leave a single celebration,
    // which reads the level at the time it opens.
    bool untold = false;
    static bool isBusy() {
        // The VIP celebration itself does not count as another one: a second rise while it is in
        // front fills it anew at once. Below, a window that performs counts only while it is not
        // covered.
        auto* other = dynamic_cast<Celebration*>(frontWindow());
        if (std::ranges::any_of(g_Scene->shown(), [](auto* window) { return !window->covered && window->isPerforming(); })) return true;
        return g_CombatSystem.isFighting() || g_Guide->isGuiding() || shownWindow("Loading") || (other && other != vipLevelUp.shown());
    }
    // Called when the level changes and then once a frame as long as the rise is untold; the first
    // call that finds him free clears the mark and opens the window.
    void tell() {
        untold = isBusy();
        if (!untold) showVipLevelUpWnd();
    }
    void onFrameUpdate(double) {
        if (untold) tell();
    }
};
static Handler<VipRise> vipRise;
static Hooked vipLevelShown(presentVipLevel, [] { vipRise->tell(); });
void showLadderUpWnd() { ladderUp.show().present(); }
