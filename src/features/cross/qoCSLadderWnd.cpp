// The fifty best of all servers, ten to a page, each standing on his place. The player may challenge those just above him.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/named.h"
#include "client/ui/offer.h"
#include "client/ui/qoTimeLabel.h"
#include "cross.h"
#include "entries.h"
#include "features/lineup/lineup.h"
#include "features/tips/tips.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include "rules/cross/qoCrossServerTables.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

static constexpr int perPage = 10;
static constexpr float podium = 34;  // so much higher stands the first of all

// present() opens the window, refresh() redraws the whole of it and refreshPage() only the ten
// places. Page and panel state are kept here; ranks, counts and entries are read from
// kCrossServerHandler at each drawing.
class qoCSLadderWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    bool hasPage(int other) const;
    void turnTo(int to);
    void refreshPage();
    void setShow(bool in);

    std::optional<Layout> ui;
    std::vector<Layout> heroes;
    int page = 1;
    bool bshow = true;  // the side panel
    float panelX = 0;
};

static Window<qoCSLadderWnd> window("CSLadder", FullScreen, showCSLadderWnd);
void showCSLadderWnd() { window.show().present(); }

// ---- One place

static const char* barToChallenge() {
    // Null means that he may challenge. The count is tested first, so with none left the countdown
    // is not mentioned.
    Value counts = kCrossServerHandler->counts();
    if (counts["LadderNum"].num() <= 0) return "挑战次数已用完";
    return wholeSecondsUntil(counts["LadderFightTm"]) > 0 ? "挑战倒计时还未结束" : nullptr;
}

static bool holdsPlace(const Value& entry) {
    // The rank is looked up again in the present list: if someone else stands there by now, the
    // question becomes empty.
    Value holder = kCrossServerHandler->getLadderByRank(entry["Rank"].num())["PlayerBaseInfo"];
    return holder["PlayerId"] == entry["PlayerBaseInfo"]["PlayerId"];
}

static void challenge(Node& owner, const Value& entry) {
    // Asked again at the tap, because the countdown may have ended or the count may have changed
    // since the button was drawn.
    if (const char* bar = barToChallenge()) return showBubble(bar);
    askToChallenge(entry, {&owner, [entry] { WS_CrossServer_LadderFightStart_Req(entry); }}, holdsPlace);
}

static void showHolder(const Layout& hero, const Value& entry) {
    // Ranks beyond the end of the list give an empty entry, and their place is hidden.
    hero.root()->visible = bool(entry);
    if (!entry) return;
    Value achieved = entry["PlayerAchieveInfo"], standing = kCrossServerHandler->standing();
    int rank = achieved["LadderRank"].num();
    bool own = isOwnEntry(entry);
    showEntry(hero, entry);
    hero.label("name")->show(nameWithServer(entry));
    hero.image("plate")->show(
        fmt::format("image/office/office_bg{}.png", std::clamp<int>(achieved["OfficeQuality"].num(), 1, EOfficeQuality::MaxNum)));
    hero.label("title")->show(fmt::format("{} NO.{}", qoOfficeTable.getNameAndColor(achieved["OfficeId"].num()).name, rank));
    // Title and name are fitted only now, since their width depends on the texts just set.
    for (auto* line : {"title", "name"}) fitWidth(*hero.node(line), hero.root()->width - 28);
    hero.node("pillar")->visible = own;
    // He needs a standing of his own before reach can be judged, and his own place gets no button.
    hero.node("fight")->visible = standing && !own && isWithinReach(standing["LadderRank"].num(), rank);
    hero.node("fight")->grey = barToChallenge() ? Node::Yes : Node::AsAbove;
    // The taps are set at each drawing because they carry the entry: after a page turn the same
    // place belongs to someone else.
    hero.onTap("fight", [root = hero.root().get(), entry] { challenge(*root, entry); });
    hero.onTap("touch", [own, entry] {
        if (!own) showCSLadderPlayerWnd(entry);
    });
}

// ---- The window

static const char* barToReset() {
    // Null means that he may reset. A full count comes first, so 5 of 5 is told as full whatever
    // the cost; with 3 of 5, a cost of 0 means that no reset is left.
    Value counts = kCrossServerHandler->counts();
    if (counts["LadderNum"].num() >= counts["LadderMaxNum"].num()) return "挑战次数满，不用重置";
    return counts["LadderBuyCost"].num() == 0 ? "重置次数已用完" : nullptr;
}

static void resetChallenges() {
    if (!kCrossServerHandler->counts()) return;
    if (const char* bar = barToReset()) return showBubble(bar);
    // The limit of his VIP level is read once at the tap, but the counts are read whenever the
    // question is asked, so number and price stay up to date.
    auto question = [most = qoVipTable[g_Self->getVipLevel()].csLadderResetNum] {
        Value counts = kCrossServerHandler->counts();
        if (!isSeasonOpen() || barToReset()) return std::string();  // the morning brings them all back
        return fmt::format("今天已重置{}/{}次，本次重置需要{}钻石", counts["LadderResetNum"].num(), most, counts["LadderBuyCost"].num());
    };
    askToPay(question, WS_CrossServer_LadderNumReset_Req);
}

void qoCSLadderWnd::init() {
    ui.emplace(load("xkbi/cs_ladder.xkbi"));
    // Each place gets a hero layout at its middle, and heroes[0] belongs to place1. refreshPage()
    // relies on this order to hand out the ranks.
    for (int i = 1; i <= perPage; i++) {
        auto place = ui->node(fmt::format("place{}", i));
        auto& hero = heroes.emplace_back("xkbi/tb_cs_hero.xkbi");
        hero.root()->put(place->width / 2, place->height / 2);
        place->add(hero.root());
    }
    // Taken before the panel first moves, so that setShow() can aim from a fixed point and the
    // panel does not drift.
    panelX = ui->node("panel")->x;
    ui->onTap("btnLeft", [this] { turnTo(page - 1); });
    ui->onTap("btnRight", [this] { turnTo(page + 1); });
    ui->onTap("btnReset", resetChallenges);
    ui->onTap("btnFormation", [] { showFormationWnd(); });
    ui->onTap("btnRule", showRuleCrossServerWnd);
    ui->onTap("btnLog", [] { WS_CrossServer_GetLogData_Req(ECrossServerLogType::Ladder); });
    ui->onTap("btnDesc", [] { showCSPlayerWnd(); });
    ui->onTap("btnOpen", [this] { setShow(!bshow); });
    showCB = [this] { setShow(true); };
    // Nothing happens while the ladder race and the season are running. Otherwise a covered ladder
    // only hides, while one in front closes together with what lies over it and makes way for the
    // war hall.
    on(Event_Update_CrossServerDetail, [this] {
        if (!isShow() || (kCrossServerHandler->phase() == ECrossServerFightType::LadderRace && isSeasonOpen())) return;
        if (covered) return hide();  // the season has ended while he is elsewhere, as with his line-up
        closeWithAllOverIt(*this);
        showCSWarHallWnd();
    });
    on(Event_CSFightStart_Ack, [this] { hide(); });
}

// The pending result comes last, after the war hall has gone and the ladder is filled, so that it
// is shown over a finished window.
void qoCSLadderWnd::present() {
    hideCSWarHallWnd();
    refresh();
    showPendingResult();
}

void qoCSLadderWnd::refresh() {
    Value counts = kCrossServerHandler->counts();
    int rank = kCrossServerHandler->standing()["LadderRank"].num();
    showEntry(*ui, ownEntry());
    // Has to follow showEntry(), which finds no heroes in the player's own entry.
    showOwnLineup(*ui);
    ui->label("challenges")->show(fmt::format("{}/{}", counts["LadderNum"].num(), counts["LadderMaxNum"].num()));
    ui->digits("rank")->show(rank);
    // Rank 0 means that he has no place; the number then gives way to the "unranked" node.
    ui->node("rank")->visible = rank != 0;
    ui->node("unranked")->visible = rank == 0;
    ui->node("btnReset")->grey = barToReset() ? Yes : AsAbove;
    ui->get<qoTimeLabel>("cooldown")->start(secondsUntil(counts["LadderFightTm"]));
    if (isSeasonOpen()) ui->label("season")->show(seasonEndText());
    refreshPage();
}

bool qoCSLadderWnd::hasPage(int other) const {
    // With 43 entries, page 4 ends at 40, so there is a page 5; that one ends at 50, so there is
    // no sixth. Going back needs only a page of 1 or more. The test forward measures the end of
    // the present page, so it holds for the next page and not for a leap further on.
    return other >= 1 && (other < page || page * perPage < kCrossServerHandler->crossServerLadderList["LadderList"].size());
}

void qoCSLadderWnd::turnTo(int to) {
    if (!hasPage(to)) return;
    page = to;
    refreshPage();
}

void qoCSLadderWnd::refreshPage() {
    // Page 3 has 20 above it, so the label reads "21-30" and the places take ranks 21 to 30.
    int above = (page - 1) * perPage;
    ui->label("page")->show(fmt::format("{}-{}", above + 1, above + perPage));
    ui->node("btnLeft")->grey = hasPage(page - 1) ? AsAbove : Yes;
    ui->node("btnRight")->grey = hasPage(page + 1) ? AsAbove : Yes;
    ui->image("ground")->show(page == 1 ? "image/across/terrace_top.png" : "image/across/terrace.png");
    // The height is measured from the second place and not from its own last value, so it does not
    // add up over page turns, and other pages put the first place level again.
    heroes[0].root()->y = heroes[1].root()->y + (page == 1 ? podium : 0);
    for (int i = 0; auto& hero : heroes) {
        // Here i still counts from 0, so the first three places of page one are mirrored. It is
        // raised only in the call below, which turns it into the rank.
        hero.node("stand")->stretchX = page == 1 && i < 3 ? -1 : 1;
        showHolder(hero, kCrossServerHandler->getLadderByRank(above + ++i));
    }
}

void qoCSLadderWnd::setShow(bool in) {
    bshow = in;
    auto panel = ui->node("panel");
    panel->stop();
    // The old move is stopped first, so that quick taps do not set two against each other. Both
    // targets are reckoned from panelX, and the arrow turns only on arrival, by the state that
    // bshow has then.
    panel->run().moveTo(panelX + (in ? 0 : panel->width), panel->y, 0.2f).then([this] { ui->node("btnOpen")->angle = bshow ? 0 : 180; });
}
