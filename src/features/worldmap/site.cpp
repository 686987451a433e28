/*
 * Fills a window's picture, title and description from the place's row in qoWorldNodeTable.
 */
#include "site.h"
#include "rules/worldmap/qoWorldTables.h"

void showSite(const Layout& ui, int node) {
    auto& row = qoWorldNodeTable[node];
    ui.image("site")->show(row.picture());
    ui.label("title")->show(row.name);
    ui.label("desc")->show(row.desc);
}
