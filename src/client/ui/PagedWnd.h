// A full window with a long list of tabs at its side and a sheet of paper, on which each tab has its page.
//
//   struct MealPage : Page {
//       MealPage() : Page("xkbi/meal.xkbi") { ui.onTap("eat", WS_Eat_Req); }          // a layout of 1192 x 592
//       void refresh() override { showBanner({festiveScene("dusk", "roast", 4009), "天天美食", "每日开放", "按时用膳，体力充沛。"}); }
//   };
//   void qoActivityWnd::init() {
//       initPages("福利");
//       setTabs({{"天天美食", [] { return Ref<Page>(make<MealPage>()); }, [] { return kGiftHandler->hasTiliGift(); }}});
//   }
//
// A page is made when its tab is first opened, and kept. Only the open one is on the stage.
#pragma once
#include "qoBaseWnd.h"
#include <optional>

// The path of a landscape ("day", "dusk", "night", "snow", "fire", "mist") in any size, with a thing and a hero (0: nobody) at its right.
std::string festiveScene(std::string_view mood, std::string_view thing, int hero);

class Page : public Node {
public:
    explicit Page(const std::string& layout);
    virtual void refresh() = 0;                       // whenever its tab is opened, and with its window
    virtual void onOpen() {}                          // its tab has been chosen, also once more
    virtual void onSecond() {}                        // while it is open
    virtual void endShow() {}                         // its tab or window is left: what it was about to show is shown now
    virtual bool isTurning() const { return false; }  // a show that nobody leaves
protected:
    struct Banner {
        std::string picture, title, time, text;
    };
    void showBanner(const Banner& words);                                      // across its top, above y = 420 and behind its own controls
    static void showLong(Scroll& sheet, Label& text, std::string_view words);  // scrolls where there is no room for all of it
    const Layout ui;
private:
    std::optional<Layout> banner;
};

class PagedWnd : public qoBaseWnd {
public:
    struct Tab {
        std::string title;
        Function<Ref<Page>()> create;
        Function<bool()> waits;  // its red dot, asked once a second
        bool marked = false;     // as running
    };
    void selectTab(int tab);  // from 1; nothing for one that isn't there
    void openAt(int tab);     // for a window that opens: it shows the next one too, so that this one doesn't look like the last
    void refreshPage();       // and the dots
    void refresh() override { refreshPage(); }
    void onSecond() override;
    int currTab = -1;
protected:
    void initPages(std::string_view title);
    void setTabs(std::vector<Tab> all);  // the old pages go; none is open until one is selected
    void onHide() override;
    Page* page() const { return currTab > 0 ? pages[currTab - 1].get() : nullptr; }
private:
    void refreshDots();
    void showUnseen();

    std::vector<Tab> tabs;
    std::vector<Ref<Page>> pages;
    Ref<Rows> list;
    Ref<Button> above, below;  // where a dot waits beyond those tabs
    Ref<Node> sheet, nothing;
};
