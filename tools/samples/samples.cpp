#include "samples.h"
#include "base/network.h"
#include <stdexcept>

void awaitAnswers() {
    constexpr int Rounds = 16;  // it lives in this thread: a few carry a request there and back, and one that follows from the answer
    for (int round = 0; round < Rounds; round++) pollNetwork();
}

Value sampleAwards() {
    return Value::parse(R"([{"Type":1,"Id":-1,"Count":24000},{"Type":21,"Id":2020301,"Count":48},{"Type":21,"Id":2022101,"Count":30}])");
}

void lookAt(const AnyWindow& window) {
    opening = std::chrono::steady_clock::now();
    awaitAnswers();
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
