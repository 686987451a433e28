// The window of the activities that the server runs, a tab each; and the small hub that leads to three of them during the world cup.
#include "GmPage.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "features/city/qoLinkHelper.h"
#include "gmactivity.h"
#include "msg_ActivityGm.h"
#include <algorithm>

class qoGmActivityWnd : public PagedWnd {
public:
    void init() override { initPages("活动"); }
    void refresh() override;
    void present(int tab);
private:
    void build(const std::vector<GmTab>& all);
    std::vector<GmTab> listed;
};
static Window<qoGmActivityWnd> window("GmActivity", FullScreen, [] { showGmActivityWnd(); });
void showGmActivityWnd(int tab) { window.show().present(tab); }
void hideGmActivityWnd() { window.hide(); }

static Link way("gmactivity", [] { showGmActivityWnd(); });

static bool areSame(const std::vector<GmTab>& some, const std::vector<GmTab>& others) {
    return std::ranges::equal(some, others, {}, &GmTab::key, &GmTab::key);
}

static std::string titleOf(const GmTab& tab) { return tab.act ? gmBaseInfo(tab.act)["Title"].text() : "霸王之业"; }

// Others may run by now, or the same anew. When the one that he looks at has ended, its page tells him, and he finds the new ones when
// he comes again.
void qoGmActivityWnd::refresh() {
    auto all = kGmActivityHandler->tabs();
    if (areSame(all, listed)) return refreshPage();
    if (!page()) {  // he was here before they were
        build(all);
        return selectTab(1);
    }
    GmTab shown = listed[size_t(currTab) - 1];
    auto here = std::ranges::find(all, shown.key(), &GmTab::key);
    if (here == all.end())
        here = std::ranges::find_if(all, [&](auto& tab) { return tab.kind == shown.kind && titleOf(tab) == titleOf(shown); });
    if (here == all.end()) return refreshPage();
    int tab = int(here - all.begin()) + 1;
    build(all);
    selectTab(tab);
}

// The tabs of these kinds all show the same red point.
static bool sharesPoint(std::string_view kind) {
    return kind == "LimitTimeForce" || kind == "ScratchCard" || kind == "JiZiYouLi" || kind == "LimitTimeAnswer";
}

static bool isThere(const GmTab& tab) {  // itself, or the same anew
    for (Value act : gmRecords(tab.kind))
        if (titleOf({tab.kind, act}) == titleOf(tab)) return true;
    return false;
}

static bool waitsIn(const GmTab& tab) {
    if (sharesPoint(tab.kind)) return isThere(tab) && kGmActivityHandler->anyGift(tab.kind);
    return kGmActivityHandler->hasGift(
        tab.kind == "Notice" ? tab : GmTab{tab.kind, kGmActivityHandler->getInfoByActId(tab.kind, tab.act["ActId"].whole())});
}

void qoGmActivityWnd::build(const std::vector<GmTab>& all) {
    listed = all;
    std::vector<Tab> made;
    for (auto& tab : all)
        made.push_back({titleOf(tab), [tab] { return Ref<Page>(makePage(tab)); }, [tab] { return waitsIn(tab); },
                        !tab.act || kGmActivityHandler->isRunning(tab.act)});
    setTabs(std::move(made));
}

void qoGmActivityWnd::present(int tab) {
    auto all = kGmActivityHandler->tabs();
    if (!areSame(all, listed)) build(all);
    WS_ActivityGm_GetData_Req();
    openAt(tab > 0 ? tab : currTab);
    if (!page()) selectTab(1);
}

// ---- The world cup

struct qoWorldCupSubWnd : qoBaseWnd {
    void init() override { load("xkbi/gmWorldCupSub.xkbi"); }
};
static void showGmWorldCupSubWnd();
static Window<qoWorldCupSubWnd> prediction("WorldCupSub", Dark, showGmWorldCupSubWnd);
static void showGmWorldCupSubWnd() { prediction.show(); }

class qoWorldCupWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    static constexpr const char* kinds[] = {"JiZiYouLi", "ScratchCard", "LimitTimeAnswer"};
    std::optional<Layout> ui;
};
static Window<qoWorldCupWnd> hub("WorldCup", Dark, showGmWorldCupWnd);
void showGmWorldCupWnd() { hub.show().refresh(); }

void qoWorldCupWnd::init() {
    ui = load("xkbi/gmWorldCup.xkbi");
    ui->onTap("predict", showGmWorldCupSubWnd);
    for (auto* kind : kinds)
        ui->onTap(kind, [this, kind] {
            if (int tab = kGmActivityHandler->firstTabOf(kind)) {
                hide();
                showGmActivityWnd(tab);
            }
        });
}

void qoWorldCupWnd::refresh() {
    for (std::string kind : kinds) ui->get<Dot>(kind + "/dot")->show(kGmActivityHandler->anyGift(kind));
}
