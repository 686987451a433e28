// The small windows beside the war's map: the rest, the buffs, the achievements, the log, the standings and what the war pays.
#include "base/clock.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Rich.h"
#include "features/legion/qoLegionWnd.h"
#include "features/rank/standings.h"
#include "msg_LegionWar.h"
#include "qoLegionWarHandler.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarAwardTables.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <algorithm>
#include <fmt/core.h>

// ---- The rest

class qoLegionWarBackWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionwar_back.xkbi");
        ui->onTap("revive", [this] { onRevive(); });
        ui->onTap("breakOff", [this] { onBreakOff(); });
    }

    // The window is only of use during a rest in a running war, so an update that finds either at
    // an end hides it. Opening it goes to present directly, without that check.
    void refresh() override {
        if (kLegionWarHandler->isResting() && warState() == ELegionWarState::Fighting) present();
        else hide();
    }
    void present() {
        // Whoever isn't of the blue force gets the red camp. A camp's number as a point is the
        // same as its force's number, which is why camp can stand for both arguments below.
        int camp = warBaseInfo()["ApplyForceId"].num() == BlueForce ? BlueForce : RedForce;
        ui->image("camp")->show(strongpointPicture(camp, camp));
        // A buckle is spent before diamonds: with at least one, the price is shown as one buckle
        // out of those he has, and only without any as the diamonds from the war's settings.
        ui->image("price")->show(
            qoIconHelper::getMoneyPanelIconPath(buckles() > 0 ? EMoneyPanelResType::Buckle : EMoneyPanelResType::Diamond).icon);
        ui->label("cost")->show(buckles() > 0 ? qoLegionHelp::outOf(buckles(), 1) : std::to_string(diamonds()));
        // Red needs both to fail: no buckle, and too few diamonds.
        ui->label("cost")->color(canRevive() ? FONT_COLOR_WHITE : FONT_COLOR_RED);
        ui->node("breakOff")->grey = kLegionWarHandler->selfInfo()["ActionPower"].num() > 0 ? AsAbove : Yes;
    }
private:
    static int buckles() { return g_GameData["Wealth"]["Buckle"].num(); }
    static int diamonds() { return warSettings()["reviveDiamond"].num(); }
    static bool canRevive() { return buckles() > 0 || kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, diamonds()); }
    // paid tells the server which way the rest ends: true for the bought revival, false for
    // breaking off. The window goes at once and doesn't wait for the answer.
    void end(bool paid) {
        WS_LegionWar_CancelBackCity_Req(paid);
        hide();
    }

    // Whether he can pay is worked out again at the tap, since his wealth may have changed after
    // the window was drawn.
    void onRevive() {
        if (canRevive()) end(true);
        else showBubble("钻石不足");
    }

    void onBreakOff() {
        Value self = kLegionWarHandler->selfInfo();
        // Breaking off makes sense only for one whose way leads to a camp; for anyone else the tap
        // does nothing and says nothing.
        if (!isCamp(self["ToPoint"].num())) return;
        if (self["ActionPower"].num() <= 0) return showBubble("三军行动力不足，主公请稍事休整");
        // askAtWar ties the question to the present rest, so a yes can't be meant for a rest that
        // has ended in the meantime.
        askAtWar("【取消修整】不会恢复行动力和攻击次数，重新修整时间会重新计算，请主公三思，是否取消修整？",
                 {this, [this] { end(false); }});
    }
};
static Window<qoLegionWarBackWnd> rest("LegionWarBack", Dark | Outside, showLegionWarBackWnd);
void showLegionWarBackWnd() { rest.show().present(); }

// ---- The buffs

class qoLegionWarBuffWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionwar_buff.xkbi");
        ui->onTap("log", [] { WS_LegionWar_LogData_Req(ELegionWarLogType::Buff); });
        // The button only sends the request; the log opens when this event comes. It is shown even
        // if this window has been closed by then, and only an open one gives way to it.
        on(Event_Update_LegionWarBuffLog, [this] {
            showLegionLog(kLegionWarHandler->BuffLog, ELegionPartLogType::LegionWar);
            if (isShow()) giveWay();
        });
        // Sign, description and duration come from the rules and don't change, so they are filled
        // in once here. refresh touches only the grey and the time left.
        ui->rows("buffs")->fill(Buffs, [](const Layout& card, int i) {
            static constexpr const char* signs[Buffs] = {"tent", "boot", "sword"};
            card.image("sign")->show(fmt::format("image/icon/item/{}.png", signs[i]));
            // Rows count from 0 and buffs from 1: row 0 has the sign "tent" and shows buff 1.
            // refresh uses the same shift.
            card.label("desc")->show(qoWarBuffTable[i + 1].desc);
            card.label("lasts")->show(fmt::format("持续{}分钟", qoWarBuffTable[i + 1].expire));
        });
    }

    void refresh() override {
        for (int i = 0; i < Buffs; i++) {
            const Layout& card = (*ui->rows("buffs"))[i];
            // A buff with no time left, or one he never had, turns grey and loses its countdown; a
            // positive rest keeps its colour and shows as a clock.
            double left = kLegionWarHandler->getBuffLeftTimeById(i + 1);
            card.root()->grey = left > 0 ? AsAbove : Yes;
            card.label("left")->show(left > 0 ? SprintfHHMMSSNo24(left) : "");
        }
    }
private:
    static constexpr int Buffs = 3;
};
static Window<qoLegionWarBuffWnd> buffs("LegionWarBuff", Dark | Outside, showLegionWarBuffWnd);
void showLegionWarBuffWnd() { buffs.show().refresh(); }

// ---- The achievements

static void showAchievement(const Layout& row, const Value& entry) {
    // The entry brings only his progress and the id; name, description and awards are looked up in
    // the rules by that id.
    auto& record = qoWarAchieveAwardTable[entry["AchieveId"].num()];
    int state = entry["State"].num();
    row.label("name")->show(record.name);
    row.label("desc")->show(record.desc);
    qoLegionHelp::showAwards(row, record.awardList);
    row.label("reach")->show(qoLegionHelp::outOf(entry["Reach"].num(), entry["Target"].num()));
    // The target counts as at least 1, so that a 0 can't divide, and the bar stops just short of
    // full: 3 of 4 gives 0.75, while 4 of 4 gives 1 and is cut to 0.99.
    row.bar("progress")->show(std::min(entry["Reach"].real() / std::max(entry["Target"].real(), 1.0), 0.99));
    row.node("ground")->grey = state == EWarAchieveState::Claimed ? Node::Yes : Node::AsAbove;
    // Button and stamp exclude each other. Reached shows the button, Claimed a grey row with one
    // stamp, and the remaining states the other stamp.
    row.node("get")->visible = state == EWarAchieveState::Reached;
    row.node("stamp")->visible = state != EWarAchieveState::Reached;
    row.image("stamp")->show(state == EWarAchieveState::Claimed ? "image/activity/activity_ylq.png" : "image/activity/activity_wdc.png");
    // The id is copied into the callback, because entry is only a reference to the row being
    // filled and the tap comes later.
    row.onTap("get", [id = entry["AchieveId"].num()] { WS_LegionWar_AchieveAward_Req(id); });
}

class qoLegionWarAchieveWnd : public qoLegionWnd {
public:
    void init() override { arrange("xkbi/legionwar_achieve.xkbi"); }
    void refresh() override { ui->rows("list")->fill(kLegionWarHandler->achievements(), showAchievement); }
};
static Window<qoLegionWarAchieveWnd> achievements("LegionWarAchieve", Dark | Outside, showLegionWarAchieveWnd);
void showLegionWarAchieveWnd() { achievements.show().refresh(); }

// ---- His own log

class qoLegionWarLogWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionwar_log.xkbi");
        askAnew(gameDay, [] { WS_LegionWar_LogData_Req(ELegionWarLogType::Self); });
        ui->rows("list")->empty = ui->node("nothing");
    }

    void refresh() override {
        ui->rows("list")->fill(kLegionWarHandler->SelfLog, [](const Layout& row, const Value& entry) {
            // The age is reckoned when the row is filled, so it moves on only with the next
            // refresh.
            row.label("time")->show(getPassTime(secondsSince(entry["LogTm"])));
            row.get<Rich>("text")->show(entry["Log"].text());
        });
    }
};
static Window<qoLegionWarLogWnd> ownLog("LegionWarLog", Dark | Outside, showLegionWarLogWnd);
// What the handler already holds is shown first, so the window isn't blank while the newer log is
// on its way.
void showLegionWarLogWnd() {
    ownLog.show().refresh();
    WS_LegionWar_LogData_Req(ELegionWarLogType::Self);
}

// ---- The standings

class qoLegionWarRankWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionwar_rank.xkbi");
        ui->rows("list")->empty = ui->node("nothing");
        askAnew(gameDay, [this] { askForTab(); });
        // The time is noted for the tab that is open when a list arrives; doSelectTab reads it to
        // spare the server a request.
        on(Event_Update_LegionWarRank, [this] { lastRankTime[currTab] = millisecondNow(); });
        initTab(*ui);
    }

    void refresh() override {
        // currTab is the index, so a new tab needs its caption at the matching place, and the
        // empty first entry has to stay.
        static constexpr const char* captions[] = {"", "战功", "战功", "次数", "击杀", "防守"};
        bool legions = currTab == EWarRankTab::Legion;
        ui->node("legionTitles")->visible = legions;
        ui->node("playerTitles")->visible = !legions;
        ui->label("caption")->show(captions[currTab]);
        // One row serves legions and players alike. They differ in where the name is found, in the
        // key of the value, and in the legion's column, which is emptied for legions so that a
        // reused row keeps no old text.
        ui->rows("list")->fill(kLegionWarHandler->rankLists[currTab], [legions](const Layout& row, const Value& entry) {
            showStanding(row, entry);
            row.label("name")->show((legions ? entry["LegionName"] : entry["PlayerBaseInfo"]["RoleName"]).text());
            fitWidth(*row.label("name"), 208);  // beside his legion
            row.label("legion")->show(legions ? "" : entry["LegionName"].text());
            row.image("force")->show(forceSeal(entry["ForceId"].num()));
            row.digits("value")->show(entry[legions ? "LegionDKP" : "RankValue"].real());
        });
    }
private:
    // The list at hand is shown at once and from its top, then a new one is asked for unless the
    // last came less than 1000 ms ago. For a list of 5000, a change back at 5600 sends nothing and
    // one at 6000 asks again. contains comes first, so a tab without a time counts as old.
    void doSelectTab() override {
        refresh();
        ui->rows("list")->showRow(0);
        bool fresh = lastRankTime.contains(currTab) && millisecondNow() - lastRankTime[currTab] < 1000;
        if (isShow() && !fresh) askForTab();
    }
    // The legions have a message of their own; the players' tabs share one, which carries the
    // tab's number.
    void askForTab() const {
        if (currTab == EWarRankTab::Legion) WS_LegionWar_LegionRank_Req();
        else WS_LegionWar_SelfRank_Req(currTab);
    }
    std::map<int, int64_t> lastRankTime;
};
static Window<qoLegionWarRankWnd> standings("LegionWarRank", Dark | Outside, showLegionWarRankWnd);
void showLegionWarRankWnd() { standings.show().selectTab(EWarRankTab::Legion); }

// ---- What the war pays

namespace {
struct Prize {
    std::string title;
    std::vector<Award> awards;
};
}

static std::vector<Prize> prizesOf(int tab) {
    // The values match the numbers of the tabs, which start at 1, so the order here has to follow
    // the order in the layout.
    enum { Winners = 1, Losers, Legions, Sides };
    // The limit is for players only: once five places are in, the remaining rows of the table add
    // nothing. Legions and sides are listed in full.
    constexpr int PlayersShown = 5;
    std::vector<Prize> prizes;
    auto place = [](int rank) { return fmt::format("第{}名", rank); };
    // Winners and Losers end in the last branch together: the same rows and places, but awardList
    // for the one and failAwardList for the other.
    if (tab == Legions)
        for (auto& row : qoWarLegionScoreAwardTable) prizes.push_back({place(row.rank), row.awardList});
    else if (tab == Sides)
        for (auto& row : qoWarForceWinAwardTable) {
            std::string side = row.rank == 1 ? "胜方" : "败方";
            // A row for a side becomes three prizes, and the lists run backwards: awardList3 is
            // for the leader, awardList2 for the adviser and awardList1 for the members. Rank 1
            // gives the three of the winning side.
            prizes.insert(
                prizes.end(), {{side + "军团长", row.awardList3}, {side + "军师", row.awardList2}, {side + "成员", row.awardList1}});
        }
    else
        for (auto& row : qoWarPlayerScoreAwardTable)
            if (prizes.size() < PlayersShown) prizes.push_back({place(row.rank), tab == Winners ? row.awardList : row.failAwardList});
    return prizes;
}

class qoLegionWarAwardWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionwar_award.xkbi");
        initTab(*ui);
    }
private:
    // Everything comes from the rules, so a change of tab needs no answer from the server. The
    // list goes back to its top, or a short tab would open where a long one was left.
    void doSelectTab() override {
        auto prizes = prizesOf(currTab);
        ui->rows("list")->fill(int(prizes.size()), [&](const Layout& row, int i) {
            row.label("title")->show(prizes[i].title);
            qoLegionHelp::showAwards(row, prizes[i].awards);
        });
        ui->rows("list")->showRow(0);
    }
};
static Window<qoLegionWarAwardWnd> preview("LegionWarAward", Dark | Outside, showLegionWarAwardWnd);
void showLegionWarAwardWnd() { preview.show(); }
