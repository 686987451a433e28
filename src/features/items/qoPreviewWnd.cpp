// What boxes hold that can still be earned; those that the player has taken are marked.
#include "client/ui/Window.h"
#include "items.h"
#include "qoItem.h"

class qoPreviewWnd : public qoBaseWnd {
public:
    void init() override { boxes = load("xkbi/preview.xkbi").rows("boxes"); }
    void refresh(const Value& info);
private:
    Ref<Rows> boxes;
};
static void look() {
    Value list = Value::list();
    for (int i = 1; i <= 7; i++) list.add({{"State", i < 3}, {"AwardList", Value::list({{{"Type", i}, {"Id", 0}, {"Count", i * 100}}})}});
    showPreviewWnd({{"BoxList", list}});
}
static Window<qoPreviewWnd> window("Preview", Dark | Outside, look);
void showPreviewWnd(const Value& info) { window.show().refresh(info); }

void qoPreviewWnd::refresh(const Value& info) {
    Value list = info["BoxList"];
    boxes->fill(list.size(), [list](const Layout& row, int i) {
        Value box = list[list.size() - 1 - i], award = box["AwardList"][0];  // the last one first
        auto cell = row.get<qoItem>("award");
        if (award) cell->refreshAward({award["Type"].num(), award["Id"].num(), award["Count"].num()}, {.name = true});
        cell->grey = box["State"].num() == 1 ? Node::Yes : Node::AsAbove;
        row.node("got")->visible = box["State"].num() == 1;
    });
}
