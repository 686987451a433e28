// The servers' notices: a title on the left for each, the text of the chosen one on the right.
#include "client/online/online.h"
#include "client/online/qoLogin.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "engine/Rich.h"
#include "loginWindows.h"
#include <algorithm>

namespace {
class qoServerNoticeWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    // The counterpart of the call in showServerNotice: without it the login would be left without
    // its controls.
    void onHide() override { showLoginControls(true); }
private:
    void select(const Value& notice);
    Ref<Rows> notices;
    Ref<Label> title, none;
    Ref<Scroll> scroll;
    Ref<Rich> text;
};
}
static Window<qoServerNoticeWnd> window("ServerNotice", Dark | Outside, showServerNotice);
void showServerNotice() {
    showLoginControls(false);
    window.show().present();
    moveBubble();  // it tells of the login, which these follow at once
}

void qoServerNoticeWnd::init() {
    Layout ui = load("xkbi/servernotice.xkbi");
    notices = ui.rows("notices");
    title = ui.label("title");
    none = ui.label("none");
    scroll = ui.get<Scroll>("scroll");
    text = ui.get<Rich>("text");
}

// Without notices the first one is empty, and select then shows the none label.
void qoServerNoticeWnd::present() { select(g_Login.noticeData[0]); }

void qoServerNoticeWnd::select(const Value& notice) {
    int selectId = notice["SortId"].num();
    none->visible = !notice;
    title->show(notice["Title"].text());
    fitWidth(*title, 600);  // beside the cross
    text->height = 0;
    text->show(notice["Content"].text());
    // The content takes the greater of the text's height and the scroll's own: in a scroll of 400
    // a text of 250 gets 400, and one of 900 gets 900.
    scroll->content->resize(scroll->width, std::max(scroll->height, text->text.y));
    // Put at the content's height, its upper edge, so that a short text begins at the top.
    text->put(0, scroll->content->height);
    scroll->scrollTo({});
    notices->fill(g_Login.noticeData, [&](const Layout& row, const Value& one) {
        auto tab = row.button("tab");
        tab->titled(one["SubTitle"].text());
        fitWidth(*tab->title, 164);  // beside the badge
        tab->selected = one["SortId"].num() == selectId;
        // Captured by value, because the reference ends with fill while the tap comes later.
        tab->tap = [this, one] { select(one); };
        int status = one["Status"].num();
        row.image("badge")->visible = status == 1 || status == 2;
        // The numbers cross: status 1 takes noticestate2, and status 2 takes noticestate1.
        row.image("badge")->show(status == 1 ? "ui/image/login/noticestate2.png" : "ui/image/login/noticestate1.png");
    });
}
