/*
 * Slides a strip with the message into view, and out again after a minute, or sooner when an
 * account event comes or the account window is gone. init notes the strip's two places, between
 * which present and leave move it.
 */
#include "textMessage.h"
#include "client/ui/Window.h"
#include "client/ui/named.h"

namespace {
class TextMessageWnd : public qoBaseWnd {
public:
    void init() override {
        Layout ui = load("xkbi/textMessage.xkbi");
        strip = ui.node("strip");
        text = ui.label("text");
        home = strip->y;
        // With y going up, a strip 50 high whose home is 600 waits at 700, above its place.
        away = home + 2 * strip->height;
        for (Event done : {Event_Account_CheckCode, Event_Account_Login}) on(done, [this] { leave(); });  // typed, or not needed
    }
    void present(const std::string& words) {
        constexpr float UntilTheNext = 60;  // seconds: before that he can't ask for another one
        text->show(words);
        // Drops the earlier message's wait, which would otherwise take the new one away too soon.
        strip->stop();
        strip->y = away;
        strip->run().moveTo(strip->x, home, 0.4f).ease(Out).wait(UntilTheNext).then([this] { leave(); });
    }
    void onSecond() override {
        if (!shownWindow("Account")) leave();  // he has given up
    }
private:
    void leave() {
        strip->stop();
        strip->run().moveTo(strip->x, away, 0.4f).ease(In).then([this] { hide(); });
    }
    Ref<Node> strip;
    Ref<Label> text;
    float home = 0, away = 0;
};
}
static Window<TextMessageWnd> window("TextMessage", OnTop | Passing);

void showTextMessage(const std::string& text) { window.show().present(text); }
