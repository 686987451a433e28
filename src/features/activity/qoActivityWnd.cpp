// The window of the regular activities. Its pages are made anew each time it opens.
#include "activity.h"
#include "client/ui/Scene.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/hero.h"
#include "features/items/qoMoneyPanel.h"
#include "pages.h"
#include "qoActivityHandler.h"
#include "qoGiftHandler.h"
#include "rules/hero/qoHeroTable.h"

namespace {

// A row joins a tab's title, the maker of its page and the test for a waiting gift. Tabs are
// counted from 1 in this order, so a row put in or moved shifts the numbers after it and must be
// matched in EActivityType.
constexpr struct {
    const char* title;
    Ref<Page> (*create)();
    bool (qoGiftHandler::*waits)() const;
} activities[] = {
    // by EActivityType
    {"人人VIP", createActivityWnd_Vip, &qoGiftHandler::hasVIPGift},
    {"每日签到", createActivityWnd_Sign, &qoGiftHandler::hasSignGift},
    {"特权礼包", createActivityWnd_VipDaily, &qoGiftHandler::hasVipDailyGift},
    {"疯狂答题", createActivityWnd_Answer, &qoGiftHandler::hasAnswerGift},
    {"召唤神将", createActivityWnd_HeroSummon, &qoGiftHandler::hasHeroSummonGift},
    {"月卡福利", createActivityWnd_Card, &qoGiftHandler::hasCardGift},
    {"聚财山庄", createActivityWnd_LuckCat, &qoGiftHandler::hasLuckCat},
    {"愿望转盘", createActivityWnd_Desire, &qoGiftHandler::hasDesireGift},
    {"天天美食", createActivityWnd_Tili, &qoGiftHandler::hasTiliGift},
    {"疯狂升级", createActivityWnd_Upgrade, &qoGiftHandler::hasUpgradeGift},
    {"至尊福利", createActivityWnd_SignCard, &qoGiftHandler::hasSigniaCardGift},
};

class qoActivityWnd : public PagedWnd {
public:
    void init() override {
        using Money = EMoneyPanelResType;
        initPages("福利");
        if (auto* money = dynamic_cast<qoMoneyPanel*>(findNode(this, "money").get()))
            money->setMoneyTypeList({Money::Diamond, Money::Gold, Money::WishTicket, Money::VoteTicket});
        shield->modal = true;
        add(shield, 1);
    }
    void present(int tab) {
        std::vector<Tab> all;
        // Keeping a reference to the row is fine, as the table lives as long as the program. The
        // member pointer needs a plain pointer on its left, which is why operator-> is called by
        // name.
        for (auto& row : activities) all.push_back({row.title, row.create, [&row] { return (kGiftHandler.operator->()->*row.waits)(); }});
        // Cuts rows off the end: a count of 12 keeps all eleven, a count of 11 drops the last. A
        // tab that isn't always there must therefore stay last.
        all.resize(kGiftHandler->getActivityTabCount() - 1);
        // Measured against the shortened list, and before that list is moved away. A tab outside
        // it opens the first one.
        bool known = tab >= 1 && tab <= int(all.size());
        setTabs(std::move(all));
        openAt(known ? tab : 1);
    }
    void onFrameUpdate(double) override {
        // Set anew on every frame from the page's own state, so the shield can't outlast a turn.
        shield->visible = isPerforming();
        // With another window on top, the page is told to finish its show and hand over the gains.
        // A turning wheel is exempt and plays to its end.
        if (page() && !isPerforming() && g_Scene->top() != this) page()->endShow();  // he doesn't watch the reels
    }
    void onSecond() override {
        PagedWnd::onSecond();
        watchSummonPhase();
    }
    bool isPerforming() const override { return page() && page()->isTurning(); }
    // Returning true counts the back key as dealt with, so the window stays open during a turn.
    bool onBack() override { return isPerforming() || qoBaseWnd::onBack(); }
private:
    const Ref<Node> shield = make<Node>();  // nothing can be touched while the turntable turns
};
Window<qoActivityWnd> window("Activity", FullScreen | EveryFrame, [] { showActivityWnd(EActivityType::Vip); });

}

void showActivityWnd(EActivityType tab) { window.show().present(tab); }
void hideActivityWnd() { window.hide(); }

static Link links[] = {
    {"activity", [] { showActivityWnd(EActivityType::Vip); }},
    {"desire", [] { showActivityWnd(EActivityType::Desire); }},
    {"heroSummon", [] { showActivityWnd(EActivityType::HeroSummon); }},
    {"luckcat", [] { showActivityWnd(EActivityType::LuckCat); }},
    {"sign", [] { showActivityWnd(EActivityType::Sign); }},
    {"tili", [] { showActivityWnd(EActivityType::Tili); }},
    {"vipTequan", [] { showActivityWnd(EActivityType::VipDaily); }},
};

void previewActivityHero(int hero) {
    // A hero who isn't in the table has no country to preview, so nothing opens and the window
    // stays.
    auto* record = qoHeroTable.find(hero);
    if (!record) return;
    showHeroPreview(record->country, hero);
    // The preview may also be asked for while the activity window is closed; then there is nothing
    // to give way.
    if (auto* shown = window.shown()) shown->giveWay();
}
