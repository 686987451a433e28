// The page of one activity. A kind says which page is its own:
//
//   static PageKind<NoticePage> notice{"Notice"};
#pragma once
#include "client/ui/PagedWnd.h"
#include "qoGmActivityHandler.h"
#include <initializer_list>

class GmPage : public Page {
public:
    GmPage(const std::string& layout, const GmTab& tab);
    void refresh() final;  // finds its activity again; once that is gone it turns grey, and a touch says why
    void onSecond() final {
        if (!cover->visible) second();
    }
    bool alone = false;  // in a window of its own, without tabs
protected:
    virtual void show() = 0;
    virtual void second() {}
    Uid actId() const { return act["ActId"].whole(); }
    std::string title() const { return gmBaseInfo(act)["Title"].text(); }
    std::string content() const { return gmBaseInfo(act)["Content"].text(); }
    void showBanner(const std::string& picture);  // with its title, time and text

    const std::string_view kind;
    Value act;
private:
    bool findAgain();
    const Ref<Button> cover;
    bool filled = false;  // also by one that had ended before its tab was opened
};

std::string activityTime(const Value& act);  // "06月01日00时 - 06月07日23时"
bool isRunningOrTip(const Value& act);
void showClaim(const Layout& row, int state, Function<void()> claim);  // an ETierState: the button "claim", or the seal "stamp"

using MakePage = Ref<GmPage> (*)(const GmTab& tab);
void addPageKind(std::string_view kind, MakePage make);
Ref<GmPage> makePage(const GmTab& tab);
template <class T> struct PageKind {
    PageKind(std::initializer_list<std::string_view> kinds) {
        for (auto kind : kinds) addPageKind(kind, [](const GmTab& tab) { return Ref<GmPage>(make<T>(tab)); });
    }
};
