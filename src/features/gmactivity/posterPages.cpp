// Activities that are one large picture with a button: those that lead to another feature, and those with a single gift. And notices.
#include "GmPage.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "engine/Rich.h"
#include "features/activity/activity.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/rareAwards.h"
#include "features/kingroad/qoKingRoadHandler.h"
#include "features/shop/msg_Vip.h"
#include "gmactivity.h"
#include "msg_ActivityGm.h"
#include "rules/common/texts.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

// Shows a notice as rich text in a scroll under a banner; it adds no button and sends nothing.
class NoticePage : public GmPage {
public:
    explicit NoticePage(const GmTab& tab) : GmPage("xkbi/gmactivity_notice.xkbi", tab) {}
private:
    void show() override {
        Page::showBanner({festiveScene("day", "edict", 1010), title(), "", activityTime(act)});
        auto body = ui.get<Rich>("body");
        auto sheet = ui.get<Scroll>("sheet");
        body->height = 0;
        body->show(content());
        // The content takes its height from body, so the text must be shown before this resize,
        // and the sheet settles after it.
        sheet->content->resize(sheet->width, body->height);
        sheet->settle();
    }
};
PageKind<NoticePage> noticePage{"Notice"};

// Common frame of the pages below: a subclass fills the picture, button and gift in show() through
// these helpers, and answers the one button in onTap.
class Poster : public GmPage {
public:
    explicit Poster(const GmTab& tab) : GmPage("xkbi/gmactivity_poster.xkbi", tab) {
        // onTap is pure virtual here; the lambda calls it at the tap, when the subclass is
        // complete, and not during this constructor.
        ui.onTap("act", [this] { onTap(); });
    }
protected:
    virtual void onTap() = 0;
    void showPoster(const std::string& picture, std::string_view button, const char* color = "red") {
        ui.image("scene")->show(picture);
        ui.label("title")->show(title());
        ui.label("time")->show(activityTime(act));
        showLong(*ui.get<Scroll>("words"), *ui.label("about"), content());
        ui.button("act")->show(fmt::format("ui/image/common/btn206x80_{}.png", color));
        ui.button("act")->titled(button);
    }
    // Returns the cells so that the caller can add to them. The min keeps resize from padding a
    // short list with empty awards: of two awards with most at 4, two remain.
    std::vector<Ref<Node>> showGift(size_t most) {
        auto awards = awardsOf(act["AwardList"]);
        awards.resize(std::min(awards.size(), most));
        ui.node("gift")->visible = true;
        auto cells = showShining(ui, awards, {.name = true});
        layRow(cells, 356, 34);
        return cells;
    }
    void showMotto(std::string_view text) {
        ui.node("slogan")->visible = true;
        ui.label("motto")->show(text);
    }
};

// ---- Leading elsewhere

struct Way {
    std::string_view kind;
    // 0 fits whatever Type the activity has; another value must equal it.
    int type;
    const char *link, *motto, *mood, *thing;
    int hero;
};
// execLink and isLinkClosed take link; mood, thing and hero compose the picture in festiveScene. A
// new kind must be named in linkPages as well.
constexpr Way ways[] = {
    {"DoubleDrop", EActDoubleDropType::ForceNormal, "normalLevel", "普通关卡 双倍掉落", "day", "flag", 2014},
    {"DoubleDrop", EActDoubleDropType::ForceElite, "eliteLevel", "精英关卡 双倍掉落", "dusk", "chest", 2002},
    {"DoubleDrop", EActDoubleDropType::ForceNightmare, "nightmareLevel", "噩梦关卡 双倍掉落", "fire", "halberd", 4001},
    {"DoubleDrop", EActDoubleDropType::HeroTrial, "trial", "武将试炼 双倍掉落", "mist", "tower", 2011},
    {"DoubleDrop", EActDoubleDropType::Pata, "pata", "定军山 双倍掉落", "night", "mountain", 2007},
    {"DoubleDrop", EActDoubleDropType::Bgz, "bgz", "摸金校尉 双倍掉落", "snow", "torch", 1011},
    {"HeroReset", 0, "huilu", "武将回炉 从头再来", "fire", "tripod", 4003},
    {"DiscountShop", 0, "shop", "商店折扣 机不可失", "day", "abacus", 2019},
    {"RobTreasure", 0, "robber", "限时夺宝 珍品尽出", "night", "chest", 3004},
    {"DiscountBar", 0, "pub", "酒馆折扣 开怀畅饮", "dusk", "wine", 1003},
    {"KingRoad", 0, "kingroad", "逐鹿天下 成就霸业", "dusk", "crown", 3003},
};

// Poster whose button opens another feature. Its row of ways is chosen once, at construction, and
// copied.
class LinkPage : public Poster {
public:
    explicit LinkPage(const GmTab& tab) : Poster(tab) {
        // No two rows fit the same activity, so the loop needs no break. A DoubleDrop whose Type
        // isn't listed keeps the default of way, with a general motto and an empty link.
        for (auto& known : ways)
            if (known.kind == kind && (!known.type || known.type == act["Type"].num())) way = known;
    }
private:
    void show() override;
    void showKingRoad();
    void onTap() override;
    // Only the treasure raid is limited here. shown() lists it from one level below the limit, so
    // with VipLimit 5 a player of level 4 sees the page, but with a grey button.
    bool isVip() const { return kind != "RobTreasure" || g_Self->getVipLevel() >= act["VipLimit"].num(); }
    bool isOpen() const { return isVip() && !isLinkClosed(way.link); }
    Way way{"", 0, "", "双倍掉落", "dusk", "chest", 0};
};
PageKind<LinkPage> linkPages{"DoubleDrop", "HeroReset", "DiscountShop", "RobTreasure", "DiscountBar", "KingRoad"};

void LinkPage::show() {
    showPoster(festiveScene(way.mood, way.thing, way.hero), "前往", "blue");
    showMotto(way.motto);
    ui.node("act")->grey = isOpen() ? AsAbove : Yes;
    if (kind == "HeroReset") ui.label("time")->show("每日开放");
    // Must follow showPoster, since it overwrites the title, time and text that were filled from
    // act, which is empty in the tab that tabs() adds for the king road.
    if (kind == "KingRoad") showKingRoad();
    if (kind != "DoubleDrop") return;
    Value info = gmBaseInfo(act);
    ui.label("note")->show("活动时间:" + SprintfMMDDCh(info["ActStart"].text()) + " - " + SprintfMMDDCh(info["ActEnd"].text()));
}

void LinkPage::showKingRoad() {
    ui.label("title")->show("霸王之业");
    ui.label("time")->show(kKingRoadHandler->getKingRoadOpenTime());
    showLong(*ui.get<Scroll>("words"), *ui.label("about"), "霸王之业开启期间，主公可以提升霸业等级获得大量奖励。");
}

void LinkPage::onTap() {
    // The king road's tab may carry an empty act and so has no times to check; double drops pass
    // unchecked too.
    if (kind != "DoubleDrop" && kind != "KingRoad" && !isRunningOrTip(act)) return;
    if (!isVip()) return showBubble(fmt::format("VIP{}限时夺宝", act["VipLimit"].num()));
    hideGmActivityWnd();
    execLink(way.link);
}

// ---- Gifts that are earned

class ActivePage : public Poster {
public:
    using Poster::Poster;
private:
    // The count belongs to the daily tasks, not to act: act's State tells whether the gift is
    // claimed, this count against FullActiveness whether it is earned.
    static int activeness() { return g_GameData["DailyTask"]["ActiveCount"].num(); }
    bool isClaimed() const { return act["State"].num() == 1; }
    static bool isEarned() { return activeness() >= FullActiveness; }
    void show() override {
        showPoster(festiveScene("day", "drum", 3007), isClaimed() ? "已领取" : "领取", isEarned() ? "green" : "yellow");
        showGift(4);
        ui.node("act")->grey = isClaimed() || !isEarned() ? Yes : AsAbove;
        ui.node("progress")->visible = true;
        ui.bar("part")->show(double(activeness()) / FullActiveness);
        ui.label("count")->show(fmt::format("{}/{}", activeness(), FullActiveness));
    }
    void onTap() override {
        if (!isRunningOrTip(act)) return;
        if (isClaimed()) return showBubble("奖励已领取～");
        if (!isEarned()) return showBubble("活跃度不足呦～");
        WS_ActivityGm_DailyActive_Req(actId());
    }
};
PageKind<ActivePage> activePage{"DailyActive"};

class ChatHornPage : public Poster {
public:
    using Poster::Poster;
private:
    // With AwardCount 2 and TotalCount 3 the button claims; with 3 and 3 it leads to the chat gift
    // link. The ChatHornGift rule for red points makes the same comparison, so change both
    // together.
    bool waits() const { return act["AwardCount"].num() < act["TotalCount"].num(); }
    void show() override {
        showPoster(festiveScene("dusk", "horn", 2004), waits() ? "领取" : "前往", waits() ? "green" : "blue");
        ui.node("act")->grey = !waits() && isLinkClosed("chatgift") ? Yes : AsAbove;
        showGift(4);
        ui.label("note")->show(
            fmt::format("已领取 {}/{}    上限 {}", act["AwardCount"].num(), act["TotalCount"].num(), act["Limit"].num()));
    }
    void onTap() override {
        if (waits()) WS_ActivityGm_GetChatHornGift_Req(actId(), act["AwardCount"].num());
        else execLink("chatgift");
    }
};
PageKind<ChatHornPage> chatHornPage{"ChatHornGift"};

// ---- Gifts that are bought

class SigniaCardPage : public Poster {
public:
    using Poster::Poster;
private:
    void show() override {
        // A State other than 0 and 1 leaves bought as it was, so the picture's button keeps its
        // last known look.
        if (int state = act["State"].num(); state == 0 || state == 1) bought = state;
        showPoster(festiveScene("night", "token", 4008), bought ? "领取" : "激活", bought ? "green" : "red");
        showGift(3);
        auto* goods = qoVipShopTable.find(act["GoodsId"].num());
        std::string note = kGmActivityHandler->hasGift({kind, act}) ? "已激活，可领取今日礼包" : "已激活，今日礼包已领取";
        if (!bought) note = goods ? fmt::format("售价{}元", goods->price) : "";
        ui.label("note")->show(note);
    }
    void onTap() override {
        if (act["State"].num() == 0) return buyOffer(act["GoodsId"].num());
        if (act["State"].num() != 1) return;
        hideGmActivityWnd();
        showActivityWnd(EActivityType::SigniaCard);
    }
    bool bought = false;  // as far as its state has told
};
PageKind<SigniaCardPage> signiaCardPage{"SigniaCard"};

bool shinesInGift(const Value& award) { return isNeedEffectId(award["Id"].num()) || isNeedEffectType(award["Type"].num()); }

class TimeGiftPage : public Poster {
public:
    using Poster::Poster;
private:
    void show() override;
    void onTap() override { buyOffer(act["GoodsId"].num()); }
};
PageKind<TimeGiftPage> timeGiftPage{"LimitTimeGift"};

void TimeGiftPage::show() {
    static constexpr struct Grade {
        int price;
        const char* thing;
        int hero;
    } grades[] = {{6, "redenvelope", 3015}, {30, "coinbag", 3009}, {68, "chest", 4009},
                  {198, "ruyi", 1013},      {328, "tripod", 3008}, {648, "crown", 1001}};
    int price = act["SalePrice"].num(), most = act["MaxNum"].num(), bought = act["BuyNum"].num();
    // SalePrice must equal a grade exactly: 30 gives the coinbag with hero 3009, while 50 finds no
    // row and falls back to the chest with hero 0.
    auto grade = std::ranges::find(grades, price, &Grade::price);
    // A MaxNum of 0 means no limit, so such an offer is never sold out.
    bool soldOut = most && bought >= most, graded = grade != std::end(grades);
    showPoster(graded ? festiveScene("dusk", grade->thing, grade->hero) : festiveScene("dusk", "chest", 0),
               soldOut ? "已购买" : fmt::format("{}元", price));
    ui.button("act")->enabled = !soldOut;
    ui.node("act")->grey = soldOut ? Yes : AsAbove;
    // The first number is what is left, not what was bought: MaxNum 3 and BuyNum 1 show 2/3. The
    // max keeps it from going below zero.
    ui.label("note")->show(act["ShowPrice"].text() + (most ? fmt::format("    限购 {}/{}", std::max(most - bought, 0), most) : ""));
    auto cells = showGift(4);
    // One index serves both the cells and AwardList, which relies on awardsOf keeping the order of
    // the list.
    for (int i = 0; i < int(cells.size()); i++) setGlow(*cells[i], shinesInGift(act["AwardList"][i]));
}

}
