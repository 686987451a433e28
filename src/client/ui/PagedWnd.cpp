/*
 * Keeps one page of a tabbed window on its sheet and makes pages on demand. initPages() comes
 * first, since setTabs() fills the list and sheet it finds. setTabs() leaves each page slot null;
 * selectTab() ends the old page's show, fills an empty slot, and opens and refreshes the page. The
 * dots in the rows feed the signs at both ends of the list, which also follow its scrolling.
 */
#include "PagedWnd.h"
#include "effects.h"
#include "fit.h"
#include <fmt/core.h>

std::string festiveScene(std::string_view mood, std::string_view thing, int hero) {
    return fmt::format("image/festive/{}-{}-{}.png", mood, thing, hero);
}

Page::Page(const std::string& layout) : ui(layout) {
    anchor = {};
    resize(ui.root()->width, ui.root()->height);
    add(ui.root());
}

void Page::showBanner(const Banner& words) {
    if (!banner) add(banner.emplace("xkbi/paged_banner.xkbi").root(), -1);
    banner->image("scene")->show(words.picture);
    banner->label("title")->show(words.title);
    banner->label("time")->show(words.time);
    // The title is shown first because its width counts here: a left edge at 40 and a width of 160
    // put the time at x = 224.
    banner->label("time")->x = banner->label("title")->bounds().x + banner->label("title")->width + 24;
    showLong(*banner->get<Scroll>("words"), *banner->label("about"), words.text);
}

void Page::showLong(Scroll& sheet, Label& text, std::string_view words) {
    text.show(words);
    // The text must have its new words by now, for its height decides how far the sheet scrolls.
    sheet.content->resize(sheet.width, text.height);
    sheet.settle();
}

void PagedWnd::initPages(std::string_view title) {
    Layout ui = load("xkbi/paged.xkbi");
    ui.image("heading")->show(fmt::format("ui/image/title/title_{}.png", title));
    list = ui.rows("tabs");
    above = ui.button("above");
    below = ui.button("below");
    list->scrolled = [this] { showUnseen(); };
    sheet = ui.node("page");
    nothing = ui.node("nothing");
}

void PagedWnd::onHide() {
    if (page()) page()->endShow();
}

void PagedWnd::setTabs(std::vector<Tab> all) {
    // The old page ends its show while currTab still finds it in pages.
    if (page()) page()->endShow();
    tabs = std::move(all);
    pages.assign(tabs.size(), nullptr);
    currTab = -1;
    sheet->clear();
    nothing->visible = tabs.empty();
    list->fill(int(tabs.size()), [this](const Layout& row, int i) {
        row.button("open")->titled(tabs[i].title);
        fitWidth(*row.button("open")->title, row.node("room")->width);
        row.node("mark")->visible = tabs[i].marked;
        row.onTap("open", [this, i] { selectTab(i + 1); });
    });
}

void PagedWnd::selectTab(int tab) {
    if (tab < 1 || tab > int(tabs.size())) return;
    if (page()) page()->endShow();
    currTab = tab;
    // page() already reads the new currTab; null means that this tab has not been opened since
    // setTabs().
    if (!page()) pages[tab - 1] = tabs[tab - 1].create();
    sheet->clear();
    sheet->add(page());
    for (int i = 0; i < list->count(); i++) (*list)[i].button("open")->selected = i + 1 == tab;
    list->showRow(tab - 1);
    page()->onOpen();
    refreshPage();
}

void PagedWnd::openAt(int tab) {
    list->showRow(0);  // else those above it may be out of sight, and seem to be gone
    selectTab(tab);
    // Rows count from 0 and tabs from 1, so this is the row after the chosen one: openAt(3)
    // selects row 2 and shows row 3.
    list->showRow(tab);
}

void PagedWnd::refreshPage() {
    if (page()) page()->refresh();
    refreshDots();
}

void PagedWnd::onSecond() {
    if (page()) page()->onSecond();
}

void PagedWnd::refreshDots() {
    for (int i = 0; i < list->count(); i++) (*list)[i].get<Dot>("dot")->show(tabs[i].waits && tabs[i].waits());
    showUnseen();
}

void PagedWnd::showUnseen() {
    pointToDot(*list, "dot", *above, End::First);
    pointToDot(*list, "dot", *below, End::Last);
}
