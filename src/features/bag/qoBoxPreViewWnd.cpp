// What a box may hold, heroes first.
#include "bag.h"
#include "client/ui/Window.h"
#include "features/items/qoItem.h"
#include "features/tips/tips.h"
#include "rules/bag/qoItemTable.h"
#include <algorithm>

// One window serves every box, so present replaces title, awards and scroll position each time.
class qoBoxPreViewWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const qoItemRecord& box);
    void onHide() override { hideCommonTip(); }
private:
    Ref<Label> title;
    Ref<Rows> awards;
};
static Window<qoBoxPreViewWnd> window("BoxPreView", Dark | Outside);
void showBoxPreViewWnd(int item) { window.show().present(qoItemTable[item]); }

void qoBoxPreViewWnd::init() {
    Layout ui = load("xkbi/boxpreview.xkbi");
    title = ui.label("title");
    awards = ui.rows("awards");
}

// Each part of the box leads to several rows of the box table, and those marked for preview are
// taken. Equal awards are not merged.
static std::vector<Award> getPreItem(const qoItemRecord& box) {
    std::vector<Award> found;
    for (auto& part : box.box)
        for (auto* row : qoItemBoxTable.getRecord(part.itemId))
            if (row->bPreview) found.push_back({row->awardType, row->templateId, row->count});
    auto isHero = [](auto& award) { return award.type == ECommonAwardType::Hero || award.type == ECommonAwardType::HeroFrag; };
    // Stable, so the table's order holds within both groups: item A, hero B, item C, hero D
    // becomes B, D, A, C.
    std::stable_partition(found.begin(), found.end(), isHero);
    return found;
}

void qoBoxPreViewWnd::present(const qoItemRecord& box) {
    title->show(box.name);
    auto found = getPreItem(box);
    awards->fill(int(found.size()), [&](const Layout& row, int i) { row.get<qoItem>("award")->refreshAward(found[i], {.name = true}); });
    // Otherwise the list could open at the place where the last box was left.
    awards->scrollTo({});
}
