// The race for fight value, whose winner gets a hero's fashion: the ranking with its awards, how far the player is from the next
// place, and a second window of the ways to grow stronger.
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "engine/Rich.h"
#include "features/city/qoLinkHelper.h"
#include "features/friends/profile.h"
#include "features/items/ItemStrip.h"
#include "msg_Rank.h"
#include "qoRankHandler.h"
#include "rank.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/hero/fashion.h"
#include "rules/rank/qoRankTables.h"
#include "standings.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// A place beyond lastListed counts as unlisted, for the player as well as for those he is measured
// against.
static constexpr int lastListed = 50, prizeFashion = 40012;

static std::string red(std::string_view text) { return getRichColorString(text, HEX_FONT_COLOR_RED); }
static double valueOf(const Value& entry) { return entry["RankInfo"]["RankValue"].real(); }

// Searches by the Rank in the entry, not by position. Without a match the result is an empty
// Value, which showLead tests for.
static Value entryAt(const Value& list, int rank) {
    for (Value entry : list)
        if (entry["RankInfo"]["Rank"].num() == rank) return entry;
    return {};
}

// Relies on the list running from strongest to weakest and keeps the last entry that is still
// stronger. With values 900, 700, 500 and a power of 600 it passes 900 and 700, stops at 500 and
// returns 700. An equal value counts as beaten. For a player weaker than everybody the walk ends
// at place 50, the first goal within reach.
static Value nextToBeat(const Value& list, double power) {  // none for one who has passed them all
    Value next;
    for (Value entry : list) {
        if (valueOf(entry) <= power || entry["RankInfo"]["Rank"].num() > lastListed) break;
        next = entry;
    }
    return next;
}

class qoMainLvbuWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    void showTimeLeft();
    void showLead(const Value& second, double best);
    void showGap(const Value& next, double best, bool listed);
    std::optional<Layout> ui;
    // Stays true until fight value data has arrived, so a lost answer is asked for again at the
    // next opening.
    bool firstOpen = true;
};

static Window<qoMainLvbuWnd> window("MainLvbu", FullScreen, showMainLvbuWnd);
void showMainLvbuWnd() { window.show().present(); }

void qoMainLvbuWnd::init() {
    ui.emplace(load("xkbi/main_lvbu.xkbi"));
    if (auto* fashion = qoFashionTable.find(prizeFashion)) ui->label("bonus")->show("攻防血+" + textOf(fashion->attrRate * 100) + "%");
    ui->onTap("btnRaise", showMainLvbuSubWnd);
    askAnew(gameDay, [] { WS_Rank_Comm_Req(ERankType::FV); });
    // The event is shared by all common rankings. Testing FVRankData keeps the answer to another
    // one from clearing the flag.
    on(Event_UpdateCommonRankAck, [this] { firstOpen = firstOpen && !kRankHandler->FVRankData; });
}

// Draws what is already held before asking, so the window needn't wait for the server.
void qoMainLvbuWnd::present() {
    refresh();
    if (firstOpen) WS_Rank_Comm_Req(ERankType::FV);
}

void qoMainLvbuWnd::showTimeLeft() {
    Value race = g_GameData["ActivityOp"]["FVRank"];
    double left = race["EndTm"].real() - kTimeHandler->getServerTime();
    // Without a race in the snapshot the label is left alone, as a missing end would otherwise
    // read as a finished race.
    if (race) ui->label("left")->show(left <= 0 ? "活动已结束" : spanText(left));
}

void qoMainLvbuWnd::refresh() {
    showTimeLeft();
    Value list = kRankHandler->FVRankData["RankList"];
    int rank = kRankHandler->FVRankData["SelfRankInfo"]["Rank"].num();
    // The player is measured by his best value in the snapshot, while the others' values come from
    // the ranking; his place and his power can therefore disagree.
    double best = g_GameData["Formation"]["BestFV"].real();
    bool listed = rank >= 1 && rank <= lastListed;
    ui->label("rank")->show(listed ? std::to_string(rank) : "未入榜");
    ui->node("progress")->visible = false;
    // The branches below fill only some of these lines, and none with an empty list, so the texts
    // of the last drawing have to go first.
    for (auto* line : {"top", "description"}) ui->get<Rich>(line)->show("");
    // The first in the ranking gets the lead text even if an entry shows a higher value, and is
    // warned of place 2. One who has outgrown everybody but isn't first yet is warned of place 1.
    if (Value next = nextToBeat(list, best); next && rank != 1) showGap(next, best, listed);
    else if (list.size()) showLead(entryAt(list, rank == 1 ? 2 : 1), best);

    ui->rows("list")->fill(list, [](const Layout& row, const Value& entry) {
        showPlayerCard(row, entry["PlayerBaseInfo"]);
        showStanding(row, entry["RankInfo"]);
        row.digits("value")->show(valueOf(entry));
        row.get<ItemStrip>("awards")->showAwards(qoActSgWuShuangAwardTable.getAwardByRank(entry["RankInfo"]["Rank"].num()));
    });
}

// A list with the player as its only entry has no second, and then just the congratulation is
// shown. Otherwise the warning names the distance: a best of 1200 against 1150 gives 50.
void qoMainLvbuWnd::showLead(const Value& second, double best) {
    ui->get<Rich>("top")->show("您历史最佳战力" + red(textOf(best)) + "，恭喜您超过了所有玩家的昨日战力！");
    if (!second) return;
    ui->get<Rich>("description")
        ->show(fmt::format("请主公小心，{}在今日再提升{}战力就会超过你！", profile::nameInMarkup(second["PlayerBaseInfo"]["RoleName"]),
                           red(textOf(best - valueOf(second)))));
}

// The bar is the player's share of the next one's value: 600 against 700 fills about 86%.
void qoMainLvbuWnd::showGap(const Value& next, double best, bool listed) {
    int place = next["RankInfo"]["Rank"].num();
    std::string gap = red(textOf(valueOf(next) - best));
    ui->node("progress")->visible = true;
    // The lower limit of 1 keeps the divisor from being zero.
    ui->bar("bar")->show(best / std::max(valueOf(next), 1.0));
    ui->label("reached")->show(textOf(best) + "/" + textOf(valueOf(next)));
    // An unlisted player whose next goal is the last listed place is told what he lacks to enter
    // the list. In all other cases the text names the place to beat, also for an unlisted player
    // who aims at a higher one.
    ui->get<Rich>("description")
        ->show(!listed && place == lastListed ? "超过98%昨日数据，再提升" + gap + "战力可以入榜"
                                              : fmt::format("距{}就差{}战力，就差一点了！", red(fmt::format("第{}名", place)), gap));
}

// ---- The ways

class qoMainLvbuSubWnd : public qoBaseWnd {
public:
    void init() override { rows = load("xkbi/main_lvbusub.xkbi").rows("ways"); }
    void refresh() override;
private:
    Ref<Rows> rows;
};

static Window<qoMainLvbuSubWnd> ways("MainLvbuSub", Dark, showMainLvbuSubWnd);
void showMainLvbuSubWnd() { ways.show().refresh(); }

void qoMainLvbuSubWnd::refresh() {
    auto* all = qoActSgWuShuangTable.begin();
    rows->fill(int(qoActSgWuShuangTable.end() - all), [all](const Layout& row, int i) {
        auto& way = all[i];
        bool closed = isLinkClosed(way.linkUrl);
        row.image("icon")->show(way.icon);
        row.label("name")->show(way.name);
        row.label("desc")->show(way.desc);
        row.get<Stars>("stars")->show(way.star);
        row.node("btnGo")->grey = closed ? Yes : AsAbove;
        // The handler refers to the table's own row, not to a local copy, and keeps the closed
        // state from the time of drawing.
        row.onTap("btnGo", [&way, closed] {
            // A closed link is executed too, but both windows stay open then. An open one hides
            // this window and the ranking behind it.
            execLink(way.linkUrl);
            if (closed) return;
            ways.hide();
            window.hide();
        });
    });
}
