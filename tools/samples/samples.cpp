#include "samples.h"
#include <stdexcept>

void lookAt(const AnyWindow& window) {
    for (auto* sample = Sample::first; sample; sample = sample->next)
        if (sample->window == window.name) return sample->open();
    if (!window.operation) throw std::runtime_error(std::string("the window ") + window.name + " needs a sample in tools/samples");
    window.operation();
}

bool lookAt(std::string_view name) {
    for (auto* window = AnyWindow::first; window; window = window->next) {
        if (name != window->name) continue;
        lookAt(*window);
        return true;
    }
    return false;
}
