/*
 * Shows the trouble's words for the player in a window that a tap on "known" hides. The window is
 * shown first, because init fetches the label they go into.
 */
#include "saveTrouble.h"
#include "client/ui/Window.h"

namespace {
struct SaveTroubleWnd : qoBaseWnd {
    void init() override {
        Layout ui = load("xkbi/saveTrouble.xkbi");
        text = ui.label("text");
        ui.onTap("known", [this] { hide(); });
    }
    Ref<Label> text;
};
}
static Window<SaveTroubleWnd> window("SaveTrouble", Dark | OnTop);

void showSaveTrouble(const server::SaveTrouble& trouble) {
    auto& shown = window.show();
    shown.text->show(trouble.forPlayer);
}

bool isSaveTroubleShown() { return window.shown(); }
