/*
 * Shows the text of a fault in a window that scrolls; showFaults makes showFault the receiver of
 * such texts on win32 alone.
 */
#include "FaultDialog.h"
#include "Window.h"
#include "base/platform.h"
#include "client/core/faults.h"
#include "engine/Rich.h"
#include "engine/Stage.h"
#include "ui.h"
#include <algorithm>

namespace {

class FaultWnd : public qoBaseWnd {
public:
    void init() override {
        Layout ui = load("xkbi/lua_error_dialog.xkbi");
        scroll = ui.get<Scroll>("scroll");
        content = ui.label("content");
    }
    void present(const std::string& text) {
        content->show(text);
        // The text is set first, because its height counts here. The content is never lower than
        // the view: in a view of 500, a text of 200 gives 500 and one of 900 gives 900.
        scroll->content->resize(scroll->width, std::max(scroll->height, content->height));
        content->put(0, scroll->content->height);
        scroll->scrollTo({});
    }
private:
    Ref<Scroll> scroll;
    Ref<Label> content;
};
Window<FaultWnd> window("Fault", Dark | OnTop | Lasting);

}

void showFault(const std::string& text) {
    // Without a stage there is nothing to show a window on, and the text is dropped.
    if (g_Stage) window.show().present(text);
}

void showFaults() {
    if (getTargetPlatform() == "win32") onFaultText = showFault;
}
