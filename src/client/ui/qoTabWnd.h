// A window with a row of tabs and a page for each: buttons tab1, tab2 ... and pages page1, page2 ... of its layout, counted from 1.
//
//   void qoBagWnd::init() { initTab(load("xkbi/bag.xkbi")); }
//   void qoBagWnd::doSelectTab() { refresh(); }      // currTab is the open one
//
// A tab without a page of its own shows what is there for all.
#pragma once
#include "qoBaseWnd.h"

class qoTabWnd : public qoBaseWnd {
public:
    void selectTab(int tab);  // again for the open one: it shows itself anew
    int currTab = -1;
    int tabCount() const { return int(tabs.size()); }
    void setTabVisible(int tab, bool visible);  // its button; a hidden tab can still be selected
    Ref<Button> tab(int number) const { return tabs.at(number - 1).button; }
protected:
    void initTab(const Layout& ui);           // selects the first: call it when what the pages need is there
    virtual bool bopen(int) { return true; }  // refuses a tab, and says why
    virtual void doSelectTab() {}             // after every selection
private:
    struct Tab {
        Ref<Button> button;
        Ref<Node> page;
    };
    std::vector<Tab> tabs;
};
