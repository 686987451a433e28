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
        away = home + 2 * strip->height;
        for (Event done : {Event_Account_CheckCode, Event_Account_Login}) on(done, [this] { stay(0); });  // typed, or not needed
    }
    void present(const std::string& words) {
        constexpr float ToBeTyped = 15;  // seconds
        text->show(words);
        strip->y = away;
        stay(ToBeTyped);
    }
private:
    void stay(float seconds) {
        float x = strip->x;
        strip->stop();
        strip->run().moveTo(x, home, 0.4f).ease(Out).wait(seconds).moveTo(x, away, 0.4f).ease(In).then([this] { hide(); });
    }
    Ref<Node> strip;
    Ref<Label> text;
    float home = 0, away = 0;
};
}
static Window<TextMessageWnd> window("TextMessage", OnTop | Passing);

void showTextMessage(const std::string& text) { window.show().present(text); }
