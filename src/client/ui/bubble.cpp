#include "bubble.h"
#include "Window.h"
#include "base/log.h"
#include "base/utf8.h"
#include <algorithm>

class qoBubble : public qoBaseWnd {
public:
    void init() override;
    void say(std::string_view text, double delay, double stay);
private:
    Ref<Image> ground;
    Ref<Label> label;
};
static Window<qoBubble> window("Bubble", OnTop | Lasting | Passing);

void showBubble(std::string_view text, double delay, double stay) {
    if (!text.empty()) window.show().say(a2u(text), delay, stay);
}
void notOpenYet() { showBubble("功能暂未开放"); }

void qoBubble::init() {
    Layout ui = load("xkbi/bubble.xkbi");
    ground = ui.image("ground");
    label = ui.label("text");
}

void qoBubble::say(std::string_view text, double delay, double stay) {
    echo("bubble: " + std::string(text));
    label->show(text);
    ground->resize(label->width + 160, ground->height);
    ground->stop();
    ground->alpha = 0;
    ground->scale = 0.9f;
    label->put(ground->width / 2, ground->height / 2);
    constexpr double Noticing = 1, Reading = 0.15;  // a sign
    stay = std::max(stay, Noticing + Reading * signCount(text));
    ground->run()
        .wait(delay < 2 ? float(delay) : 0)
        .fadeTo(1, 0.2f)
        .along()
        .scaleTo(1, 0.2f)
        .ease(Out)
        .wait(float(stay))
        .fadeTo(0, 0.3f)
        .then([this] { hide(); });
}
