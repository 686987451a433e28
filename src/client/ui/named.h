// Windows of other features by their names, for those who only want to know whether one is there, or to close it.
#pragma once
#include "Window.h"
#include <string_view>

inline qoBaseWnd* shownWindow(std::string_view name) {  // nothing while it is hidden
    for (auto* window = AnyWindow::first; window; window = window->next)
        if (name == window->name) return window->shown();
    return nullptr;
}

void closeWithAllOverIt(qoBaseWnd& window);  // where another follows it: else that would lie below the next, and then over the city

inline void hideWindow(std::string_view name) {
    if (auto* window = shownWindow(name)) window->hide();
}
