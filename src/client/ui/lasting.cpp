#include "lasting.h"
#include "Scene.h"

void dismissOverlay() {
    for (auto* row = AnyWindow::first; row; row = row->next) {
        qoBaseWnd* window = overlay().find(*row);
        if (!window || window->traits & Lasting) continue;
        window->hide(false);
        window->remove();         // also one that was fading
        window->traits |= Heavy;  // which is what a scene frees
    }
    overlay().freeWnd();
}
