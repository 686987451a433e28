// What boxes hold that can still be earned; those that the player has taken are marked.
#include "client/ui/Window.h"
#include "items.h"
#include "qoItem.h"

class qoPreviewWnd : public qoBaseWnd {
public:
    void init() override { boxes = load("xkbi/preview.xkbi").rows("boxes"); }
    void present(const Value& info);
private:
    Ref<Rows> boxes;
};
static Window<qoPreviewWnd> window("Preview", Dark | Outside);
void showPreviewWnd(const Value& info) { window.show().present(info); }

void qoPreviewWnd::present(const Value& info) {
    Value list = info["BoxList"];
    boxes->fill(list.size(), [list](const Layout& row, int i) {
        Value box = list[list.size() - 1 - i], award = box["AwardList"][0];  // the last one first
        auto cell = row.get<qoItem>("award");
        if (award) cell->refreshAward({award["Type"].num(), award["Id"].num(), award["Count"].num()}, {.name = true});
        cell->grey = box["State"].num() == 1 ? Node::Yes : Node::AsAbove;
        row.node("got")->visible = box["State"].num() == 1;
    });
}
