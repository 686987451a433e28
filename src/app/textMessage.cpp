#include "textMessage.h"
#include "client/ui/Window.h"

namespace {
class TextMessageWnd : public qoBaseWnd {
public:
    void init() override {
        Layout ui = load("xkbi/textMessage.xkbi");
        strip = ui.node("strip");
        text = ui.label("text");
        home = strip->y;
    }
    void present(const std::string& words) {
        constexpr float ToBeTyped = 15;  // seconds
        float x = strip->x, away = home + 2 * strip->height;
        text->show(words);
        strip->stop();
        strip->put(x, away);
        strip->run().moveTo(x, home, 0.4f).ease(Out).wait(ToBeTyped).moveTo(x, away, 0.4f).ease(In).then([this] { hide(); });
    }
private:
    Ref<Node> strip;
    Ref<Label> text;
    float home = 0;
};
}
static Window<TextMessageWnd> window("TextMessage", OnTop | Passing);

void showTextMessage(const std::string& text) { window.show().present(text); }
