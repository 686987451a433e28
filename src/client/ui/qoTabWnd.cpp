/*
 * Gathers numbered buttons and pages from a layout and shows the page of one tab. Taps and calls
 * both pass through selectTab, which asks bopen before it changes anything and calls doSelectTab
 * last, with currTab already set.
 */
#include "qoTabWnd.h"

void qoTabWnd::initTab(const Layout& ui) {
    // Stops at the first gap: with tab1, tab2 and tab4 there are two tabs.
    for (int i = 1; ui.has("tab" + std::to_string(i)); i++) {
        std::string page = "page" + std::to_string(i);
        tabs.push_back({ui.button("tab" + std::to_string(i)), ui.has(page) ? ui.node(page) : nullptr});
        tabs.back().button->tap = [this, i] {
            if (i != currTab) selectTab(i);
        };
    }
    selectTab(1);
}

void qoTabWnd::selectTab(int chosen) {
    if (chosen < 1 || chosen > tabCount() || !bopen(chosen)) return;
    for (int i = 1; i <= tabCount(); i++) {
        tabs[i - 1].button->selected = i == chosen;
        if (tabs[i - 1].page) tabs[i - 1].page->visible = i == chosen;
    }
    currTab = chosen;
    doSelectTab();
}

void qoTabWnd::setTabVisible(int number, bool visible) {
    if (number >= 1 && number <= tabCount()) tabs[number - 1].button->visible = visible;
}
