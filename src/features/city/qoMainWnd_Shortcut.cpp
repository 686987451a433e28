/*
 * Builds the shortcuts from two tables and keeps them up to date. Each table entry brings a look()
 * that computes its present Sign from the game data and an open() for the tap; the constructor
 * makes one cell for each. refresh() first lets show() write every Sign into its cell, then pack()
 * gives places to the visible ones, and the fold button follows the length of the lower line.
 * bshow and lineWidth tie the parts together: pack() needs the first for the overflow, setShow()
 * needs both for the slide.
 */
#include "qoMainWnd_Shortcut.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "engine/Stage.h"
#include "features/activity/activity.h"
#include "features/activity/msg_Activity.h"
#include "features/activity/qoGiftHandler.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gmactivity/gmactivity.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/guide/guide.h"
#include "features/kingroad/kingroad.h"
#include "features/kingroad/qoKingRoadHandler.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "features/rank/msg_Rank.h"
#include "features/shop/shop.h"
#include "features/task/msg_Task.h"
#include "features/task/qoSevenHandler.h"
#include "features/task/task.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/worldmap.h"
#include "qoFunHelper.h"
#include "qoLinkHelper.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/task/taskState.h"
#include <algorithm>
#include <cmath>

constexpr int Day = 86400;

static double now() { return kTimeHandler->getServerTime(); }
static Value act(const char* name) { return g_GameData["ActivityAct"][name]; }
static Value gm(const char* name) { return g_GameData["ActivityGm"][name]; }
static int giftState(const char* offer) { return stateOf(g_GameData["VipInfo"][offer]); }
// Whatever isn't taken yet counts, also an offer whose reward is waiting, so its shortcut stays
// until the reward has been fetched.
static bool toBuy(const char* offer) { return giftState(offer) != Task_Taken; }
static bool isEarned(const char* offer) { return giftState(offer) == Task_Waiting; }

static std::string leftDays(double seconds) { return "剩余:" + TimeMainBtn(Day + seconds); }
// Exactly one day left still goes to the plain countdown; 0 and below give the text for an ended
// activity.
static std::string endCountdown(double left) { return left > Day ? leftDays(left) : left <= 0 ? "活动已结束" : TimeMainBtn(left); }

// ---- The world boss

bool isWorldBossDayOpen() { return kWorldHandler->bossSchedule().isBossDay(now()); }

// Both values count from now and turn negative once passed: with a start at 72000 and the time of
// day at 73000, start is -1000. The boss is on while start is negative and end positive.
BossTime isWorldBossTmOpenEnd() {
    BossSchedule hours = kWorldHandler->bossSchedule();
    int time = hours.timeOfDay(now());
    return {hours.start - time, hours.end - time};
}

// ---- What each of them is

namespace {
// The look() functions fill this by position, so a new field belongs at the end. An empty time
// hides the clock, an empty caption leaves the table's own, and a null icon leaves the picture as
// it is.
struct Sign {  // how a shortcut looks now
    bool shown = false, waits = false;
    std::string time, caption;  // caption: instead of its own
    const char* icon = nullptr;
};
}
// Also filled by position. The cells keep pointers and references to these entries, so the tables
// have to live as long as the cells; being static, they do.
struct Shortcut {
    const char *name, *icon, *caption;
    Sign (*look)();
    void (*open)();
    bool shines = false;
    bool (*closed)() = nullptr;  // to him, so far: a touch tells why
};

namespace {
struct Noticed {                                          // since he came
    bool chargeFirstTouch = false, dbfirstTouch = false;  // he has looked at these offers
    double contestEnd = 0;                                // a contest that has ended is asked for once
};
}
static Handler<Noticed> noticed;
// A template, because closed is a plain function pointer without arguments: each function type
// gets its own.
template <int func> static bool locked() { return qoFunHelper::isLockNoTip(func); }
// Rebate, first charge, card gift and plain charge share one place. Each condition excludes those
// before it and the plain one excludes all three, so exactly one of them is shown. Who changes one
// condition has to look at the others.
static bool isRebate() { return bool(act("RebateAward")); }
static bool isFirstCharge() { return !isRebate() && toBuy("FirstBuy"); }
static bool isCardGift() {
    return !isRebate() && !isFirstCharge() && !g_IOSTSCheck &&
           (toBuy("FirstTwoCard") || toBuy("FirstMonthCard") || toBuy("FirstQuarterCard"));
}

static Sign seven() {
    return {kSevenHandler->getSevenVisible(), kSevenHandler->hasSevenGift(), endCountdown(kSevenHandler->getSevenLessTime())};
}

static Sign createDay() {
    auto left = kGiftHandler->getCreateDayLessTime();
    // Counts down to the nearest stage still ahead: with day15 at -5 and day30 at 200000 it shows
    // the 30th day, and after both the end of the activity.
    double next = left.day15 > 0 ? left.day15 : left.day30 > 0 ? left.day30 : left.activity;
    return {kGiftHandler->getCreateDayVisible(), kGiftHandler->hasCreateDayGift(), leftDays(next)};
}

// Looks at the first entry of that activity only. Without its data, or with no time left, the
// shortcut is hidden.
static Sign ending(const char* activity, bool waits) {  // one that goes when its time is over
    Value info = gm(activity)[0]["GmBaseInfo"];
    double left = double(GetTimeByDate(info["ActEnd"].text())) - now();
    return {info && left > 0, waits, endCountdown(left)};
}

static Sign robber() {
    Value info = gm("RobTreasure")[0]["GmBaseInfo"];
    Sign sign = ending("RobTreasure", false);
    // Can only narrow what ending() found: the activity must still run, and the VIP level and the
    // hours must fit too.
    sign.shown &= g_Self->getVipLevel() >= 4 && kGmActivityHandler->isShowTime(info["ActStartTm"].real(), info["ActEndTm"].real());
    return sign;
}

static Sign turntable() {
    Sign sign = ending("CrossTurntable", kGmActivityHandler->hasCrossTurntableGift());
    // The VIP limit comes with the activity's data, where robber() has a fixed one.
    sign.shown &= g_Self->getVipLevel() >= gm("CrossTurntable")[0]["VipLimit"].num();
    return sign;
}

static Sign legionWar() {
    Sign sign{g_Self->hasLegion()};
    Value war = g_GameData["LegionWarBaseInfo"];
    // A member of a legion sees the shortcut even without war data; it then has its own caption
    // and no clock. A state that the switch doesn't know ends the same way.
    if (!war) return sign;
    int state = war["State"].num(), left = int(kLegionWarHandler->getTimeLeftByState(state));
    bool applied = war["ApplyForceId"].num();
    switch (state) {
    case ELegionWarState::Apply: sign.caption = applied ? "等待开战" : "正在报名"; break;
    case ELegionWarState::Normal:
    case ELegionWarState::Unopen: sign.caption = "等待开启"; break;
    case ELegionWarState::BeforeWar: sign.caption = "等待开战"; break;
    case ELegionWarState::Fighting: sign.caption = "正在交战"; break;
    default: return sign;
    }
    // Who has applied waits for the battle, not for the end of applying, so an hour is added: with
    // 600 seconds left he sees 4200.
    sign.time = TimeMainBtn(left + (state == ELegionWarState::Apply && applied ? 3600 : 0));
    return sign;
}

static Sign worldBoss() {
    if (qoFunHelper::isLockNoTip(EFuncType::World) || kWorldHandler->isWorldBossDead() || !isWorldBossDayOpen()) return {};
    auto [start, end] = isWorldBossTmOpenEnd();
    // In the last hour before the start the clock runs: a start of 1800 shows half an hour. During
    // the fight the other picture stands without a clock; earlier and afterwards the shortcut is
    // hidden. The empty strings fill the places before the icon.
    if (start > 0 && start < 3600) return {true, false, TimeMainBtn(start), "", "image/main/main_worldboss.png"};
    return {start < 0 && end > 0, false, "", "", "image/main/main_worldboss1.png"};
}

static Sign online() {
    Value award = act("OnlineAward");
    double left = award["NextTm"].real() - now();
    // Once the time has come the clock gives way to the dot; openOnline() draws the same line
    // between showing the awards and asking for one.
    return {bool(award), left <= 0, left > 0 ? SprintfMMSS(left) : ""};
}
static void openOnline() {
    Value award = act("OnlineAward");
    if (now() < award["NextTm"].real()) showOnlineAwardWnd(award["AwardList"]);
    else WS_ActivityAct_OnlineAward_Req();
}

static Sign osRank() {
    Value contest = g_GameData["ActivityOp"];
    double end = contest["EndTm"].real(), left = end - now();
    // look() runs once a second, and without the exchange each run after the end would send a
    // request. With an end of 1000 the first run finds 0 stored and asks, the next finds 1000 and
    // keeps still. A contest with another end is asked for again.
    if (contest && left < 0 && std::exchange(noticed->contestEnd, end) != end) WS_ActivityOpenSer_GetData_Req();
    return {contest && left > 0, false, TimeMainBtn(left)};
}
static bool isBelowOsRank() { return g_Self->getLevel() < 20; }
static void openOsRank() {
    if (isBelowOsRank()) showBubble("主公达到20级即可参与开服争霸");
    else WS_ActivityOpenSer_GetData_Req();
}

static Sign guideBook() { return {g_GameData["GuideBook"].size() > 0, anyWaiting(g_GameData["GuideBook"])}; }

static Sign beginner() {
    Value offer = act("Beginner");
    double left = offer["EmdTm"].real() - now();
    return {offer["GoodsId"].num() && left > 0, false, TimeMainBtn(left)};
}

static Sign kingRoad() {
    // Always shown. While open it counts to the end, before that to the start; if it is closed and
    // the start has passed, there is no clock.
    auto [start, end] = kKingRoadHandler->getKingRoadStartTmAndEndTm();
    if (kKingRoadHandler->isKingRoadOpen()) return {true, kKingRoadHandler->hasKingRoadGift(), TimeMainBtn(end - now())};
    return {true, false, start > now() ? TimeMainBtn(start - now()) + "后开启" : ""};
}
// Greys the shortcut only while the road is open; before that the countdown concerns everybody.
static bool isBelowKingRoad() { return kKingRoadHandler->isKingRoadOpen() && g_Self->getLevel() < kKingRoadHandler->levelLimit; }
static void openKingRoad() {  // to the second: who has waited for it taps at once
    if (kKingRoadHandler->isSeasonOver()) showKingRoadSubjectWnd();
    else execLink("kingroad");
}

// The order here is the order on the screen: pack() puts the first visible one next to the corner
// and the others to its left.
static const Shortcut first[] = {
    {"btnWelfare", "welfare", "福利",
     [] {
         return Sign{true, kGiftHandler->hasGift()};
     },
     [] {
         if (!qoFunHelper::isLockAndTip(EFuncType::Activity)) showActivityWnd(1);
     },
     false, locked<EFuncType::Activity>},
    {"btnGmActivity", "gmActivity", "活动",
     [] {
         return Sign{true, kGmActivityHandler->hasGmActivityGift()};
     },
     [] { showGmActivityWnd(); }},
    {"btnSeven", "seven", "七日", seven, showSevenWnd},
    {"btnRebate", "rebate", "返利",
     [] {
         return Sign{isRebate(), true};
     },
     showRebateAwardWnd, true},
    {"btnFirstCharge", "firstCharge", "首充",
     [] {
         // The dot stays until he has opened the offer once, then returns only when its reward is
         // waiting. The card gift works alike.
         return Sign{isFirstCharge(), !noticed->chargeFirstTouch || isEarned("FirstBuy")};
     },
     [] {
         noticed->chargeFirstTouch = true;
         showFirstRechargeWnd();
     },
     true},
    {"btnDbCardGift", "cardGift", "月卡礼",
     [] {
         return Sign{isCardGift(), !noticed->dbfirstTouch || kGiftHandler->isFirstCardGiftEarned()};
     },
     [] {
         noticed->dbfirstTouch = true;
         showDbCardGiftWnd();
     },
     true},
    {"btnChargeComm", "charge", "充值", [] { return Sign{!isRebate() && !isFirstCharge() && !isCardGift()}; }, showVipBuyWnd, true},
    {"btnCreateDay", "createDay", "满月礼", createDay,
     [] {
         WS_ActivityAct_GetCreateDayAward_Req();
         showMonthGiftWnd();
     }},
    {"btnSamllGift", "smallGift", "小礼包",
     [] {
         return Sign{true, kGiftHandler->hasSamllGift()};
     },
     showSmallGiftWnd},
    {"btnGuideBook", "guideBook", "手册", guideBook,
     [] {
         showGuideBookWnd();
         WS_GuideBook_GetData_Req();
     }},
};
static const Shortcut second[] = {
    {"btnFriendBoss", "friendBoss", "好友首领",
     [] {
         return Sign{kFriendHandler->bossList.size() > 0, kFriendHandler->haveNewFriendBoss};
     },
     [] {
         if (!qoFunHelper::isLockAndTip(EFuncType::FriendsBoss)) askFriendBoss();
     },
     false, locked<EFuncType::FriendsBoss>},
    {"btnLuckCat", "luckCat", "招财猫",
     [] {
         return Sign{kGiftHandler->getBtnLuckCatVisible(), kGiftHandler->hasLuckCat()};
     },
     [] { showActivityWnd(EActivityType::LuckCat); }},
    {"btnLimitHero", "limitHero", "限时武将",
     [] {
         return Sign{gm("LimitTimeHero").size() > 0, kGmActivityHandler->getTimeHeroGift()};
     },
     showTimeHeroListWnd},
    {"btnRobber", "robber", "夺宝", robber, showRobberWnd},
    {"btnLimitForce", "limitForce", "限时征讨", [] { return ending("LimitTimeForce", kGmActivityHandler->getTimeForceGift()); },
     [] { showGmTimeForceFightWnd(gm("LimitTimeForce")[0]); }},
    {"btnChatHornGift", "horn", "号角礼",
     [] {
         return Sign{gm("ChatHornGift").size() > 0, kGmActivityHandler->getChatHornGiftGift()};
     },
     [] { showGmActivityWnd(GMTAB_CHATHORNGIFT); }},
    {"btnLegionWar", "legionWar", "军团战", legionWar, openLegionWar},
    {"btnWorldBoss", "worldBoss", "世界首领", worldBoss,
     [] {
         showWorld();
         showWorldBoss();
     }},
    {"btnOnline", "online", "在线奖励", online, openOnline},
    {"btnMainOsRank", "osRank", "开服争霸", osRank, openOsRank, false, isBelowOsRank},
    {"btnBeginner", "beginner", "新手特惠", beginner, showActBeginnerWnd},
    {"btnKingRoad", "kingRoad", "霸王之业", kingRoad, openKingRoad, false, isBelowKingRoad},
    {"btnTimeGift", "timeGift", "限时礼包",
     [] {
         return Sign{gm("LimitTimeGift").size() > 0, kGmActivityHandler->getLimitTimeGiftGift()};
     },
     showGmTimeGiftWnd},
    {"btnCrossTurntable", "turntable", "跨服转盘", turntable, showGmCrossTurntableWnd},
};

// ---- The rows

constexpr float Begin = -50, LineHeight = 100;  // from the corner to the left, and down
// Only the lower line is held to this number. A seen width of 1340 gives the full step of 96, as
// (1340 - 380) / 10; a width of 1136 gives 75.6.
constexpr int LineLength = 11;

// On a narrower screen they stand closer, or the last ones would lie under the player's office.
static float step() { return std::min(96.f, (g_Stage->seen().width - 380) / (LineLength - 1)); }

qoMainWnd_Shortcut::qoMainWnd_Shortcut(Ref<Node> corner) {
    // The second row hangs one line below the corner in a node of its own, so that it can slide
    // without the first.
    nodeMore->put(0, -LineHeight);
    corner->add(nodeMore);
    // Takes the table by reference to keep its array type, as the two differ in length.
    auto fill = [this](std::vector<Entry>& row, const auto& shortcuts, const Ref<Node>& where) {
        for (const Shortcut& shortcut : shortcuts) {
            Layout cell("xkbi/tb_shortcut.xkbi");
            cell.root()->name = shortcut.name;
            cell.image("icon")->show("image/main/icon_" + std::string(shortcut.icon) + ".png");
            cell.node("shine")->visible = shortcut.shines;
            for (const char* part : {"button", "clock"})
                cell.onTap(part, [this, &shortcut] {
                    shortcut.open();
                    // open() may have changed what look() answers, such as a dot that goes after
                    // the first visit; this shows it at once and not a second later. The tap holds
                    // this, so the object has to stay where it is while the cells can be touched.
                    refresh();
                });
            where->add(cell.root());
            row.push_back({&shortcut, cell});
        }
    };
    fill(nodeFirst, first, corner);
    fill(nodeSecond, second, nodeMore);
    btnMore->name = "btnMore";
    btnMore->tap = [this] {
        // Before refresh(), because pack() reads bshow to decide whether the overflow is shown.
        setShow(!bshow);
        refresh();
    };
    notifyMore->put(26, 56);  // folded away, the button stands at the very edge
    btnMore->add(notifyMore);
    nodeMore->add(btnMore);
}

void qoMainWnd_Shortcut::show(Entry& entry) {
    const Layout& cell = entry.cell;
    Sign sign = entry.shortcut->look();
    cell.root()->visible = sign.shown;
    // Kept for the dot on the fold button; a hidden shortcut mustn't light it.
    entry.waits = sign.shown && sign.waits;
    // A hidden cell keeps its old texts, which are written anew before it is seen again.
    if (!sign.shown) return;
    cell.get<Dot>("notify")->show(sign.waits);
    for (const char* part : {"button", "clock"})
        cell.node(part)->grey = entry.shortcut->closed && entry.shortcut->closed() ? Node::Yes : Node::AsAbove;
    cell.node("clock")->visible = !sign.time.empty();
    cell.label("time")->show(sign.time);
    // After the text is set, since the width depends on it.
    fitWidth(*cell.label("time"), cell.node("clock")->width - 4);
    cell.label("caption")->show(sign.caption.empty() ? entry.shortcut->caption : sign.caption);
    // Compared first, so the picture isn't set again every second.
    if (sign.icon && cell.image("icon")->path != sign.icon) cell.image("icon")->show(sign.icon);
}

void qoMainWnd_Shortcut::refresh() {
    // Has to come before pack(), which goes by the visibility set here and may hide cells itself;
    // the next refresh() sets them visible again.
    for (auto* row : {&nodeFirst, &nodeSecond})
        for (Entry& entry : *row) show(entry);
    int count = pack();
    btnMore->visible = count > 0;
    float width = step() * float(count);  // which the screen's shape changes too
    // Just left of the last cell: three cells at step 96 stand at -50, -146 and -242, and the
    // button at -314.
    btnMore->put(Begin - width + 24, 4);
    // Slides only when the width has changed, or every second would start the movement again.
    // lineWidth begins at -1, so the first refresh() always comes through here, even with an empty
    // row.
    if (std::exchange(lineWidth, width) != width) setShow(bshow);
    // Only while the row is folded away. It goes by waits, not by visible, so shortcuts that
    // pack() has hidden for lack of room count too.
    notifyMore->show(!bshow && std::ranges::any_of(nodeSecond, &Entry::waits));
}

// What the lower line has no room for goes on in the upper one, so that the houses stay free.
int qoMainWnd_Shortcut::pack() {
    // upper runs on through both loops, so the first row has to be placed first. With 5 shortcuts
    // above and 13 below, 11 fill the lower line, the other two take places 5 and 6 of the upper
    // one, and 11 is returned.
    int upper = 0, lower = 0;
    for (Entry& entry : nodeFirst)
        if (Node& cell = *entry.cell.root(); cell.visible) cell.put(Begin - step() * float(upper++), 0);
    for (Entry& entry : nodeSecond) {
        Node& cell = *entry.cell.root();
        if (!cell.visible) continue;
        // The overflow still belongs to nodeMore, which hangs one LineHeight lower; raised by as
        // much, it stands level with the first row. Folded, it is hidden, as it would slide along
        // that row.
        if (lower < LineLength) cell.put(Begin - step() * float(lower++), 0);
        else if (bshow) cell.put(Begin - step() * float(upper++), LineHeight);
        else cell.visible = false;
    }
    return lower;
}

// Folded away, the row has slid out beyond the edge, and the button stands in its first place.
void qoMainWnd_Shortcut::setShow(bool expanded) {
    bshow = expanded;
    // An earlier slide must end first, or two would pull at the same node.
    nodeMore->stop();
    // lineWidth leaves out the button, so the button stays in sight: with three cells the row
    // moves by 288 and brings it from -314 to -26.
    nodeMore->run().moveTo(expanded ? 0 : lineWidth, -LineHeight, 0.2f).ease(Out).then([this] {
        btnMore->stretchX = bshow ? -1 : 1;  // it points where the row will go
    });
}
