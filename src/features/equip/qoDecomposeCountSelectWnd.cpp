// How many fragments of a kind go into the fire, be they of equipment or of a hero. Whichever way it closes, the number counts.
#include "client/ui/CountBox.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/price.h"
#include "features/hero/hero.h"
#include "features/items/qoItem.h"
#include "smelter.h"
#include <fmt/core.h>
#include <utility>

// Asks how many fragments of one kind to use and passes the number to the caller's callback. Both
// show functions go through ask, which opens the window and then calls present with the stock and
// the callback; present needs the ui and count that init sets up. Confirming merely hides the
// window, so the answer leaves through onHide.
class qoDecomposeCountSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Award& owned, const Picked& then);
    // picked is emptied before it is called, so a callback that leads to present again can store a
    // new one without its being wiped afterwards.
    void onHide() override { std::exchange(picked, {})(count->count()); }
private:
    std::optional<Layout> ui;
    Ref<CountBox> count;
    Award frag;
    Picked picked;
};
static Window<qoDecomposeCountSelectWnd> window("DecomposeCountSelect", DarkAll | Outside);

static void ask(ECommonAwardType type, const Value& frag, const Picked& picked) {
    // With none owned the window doesn't open and picked isn't called.
    if (frag["Count"].num() > 0) window.show().present({type, frag["TemplateId"].num(), frag["Count"].num()}, picked);
}
void showDecomposeCountSelcetWnd(const Value& frag, const Picked& picked) { ask(ECommonAwardType::EquipFrag, frag, picked); }
void showDecomposeHeroCountSelcetWnd(const Value& frag, const Picked& picked) { ask(ECommonAwardType::HeroFrag, frag, picked); }

void qoDecomposeCountSelectWnd::init() {
    ui = load("xkbi/decomposecountselect.xkbi");
    count = ui->get<CountBox>("count");
    count->changed = [this] {
        ui->digits("chosen")->show(fmt::format("{}/{}", count->count(), count->most()));
        // The cast keeps the fraction: 3 of 12 fills a quarter of the bar, where whole numbers
        // would give 0.
        ui->bar("bar")->show(double(count->count()) / count->most());
    };
    ui->onTap("confirm", [this] { hide(); });
}

void qoDecomposeCountSelectWnd::present(const Award& owned, const Picked& then) {
    frag = owned;
    picked = then;
    ui->get<qoItem>("cell")->refreshAward(owned, {.count = false});
    ui->label("name")->show(qoIconHelper::getAwardIconPath(owned.type, owned.id).name);
    ui->label("owned")->show("拥有:" + std::to_string(owned.count));
    count->start(1, owned.count);
}

void qoDecomposeCountSelectWnd::refresh() {
    int owned = ownedOf(frag.type, frag.id);
    ui->label("owned")->show("拥有:" + std::to_string(owned));
    count->allow(owned);
}
