// What stops a walk through the maze: a question beside all that has been gathered, and the talk of an event.
#include "base/log.h"
#include "client/ui/Speakers.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/common/keyed.h"
#include <utility>

namespace {

// A question has one or two answers. Each answer is bound to a button by offer(), which hides the
// button when its title is empty, so a question with a single answer passes an empty second title.
class qoMazeShowAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override { showMazeAwards(*list, kMazeHandler->mazeChallengeInfo["MazeAwardList"]); }
    void present(std::string_view text, const Call& first, std::string_view firstTitle, const Call& second, std::string_view secondTitle);
private:
    void offer(Button& button, const Call& answer, std::string_view title);
    Ref<Label> message;
    Ref<Button> yellow, red;
    Ref<Rows> list;
};
Window<qoMazeShowAwardWnd> question("MazeShowAward", Dark);

void qoMazeShowAwardWnd::init() {
    Layout ui = load("xkbi/mazeShowAward.xkbi");
    message = ui.label("text");
    yellow = ui.button("left");
    red = ui.button("right");
    list = ui.rows("list");
    list->empty = ui.node("nothing");
}

void qoMazeShowAwardWnd::present(std::string_view text, const Call& first, std::string_view firstTitle, const Call& second,
                                 std::string_view secondTitle) {
    message->show(text);
    offer(*yellow, first, firstTitle);
    offer(*red, second, secondTitle);
    layRow({yellow, red}, message->x, 60);
    refresh();
}

void qoMazeShowAwardWnd::offer(Button& button, const Call& answer, std::string_view title) {
    button.visible = !title.empty();
    button.titled(title);
    button.tap = [this, answer] {
        Call kept = answer;  // hiding drops this callback
        // Hiding comes before the answer: an answer that puts the next question into this same
        // window would otherwise have it closed again at once.
        hide();
        kept();
    };
}

class qoMazeTalkWnd : public qoBaseWnd {
public:
    void init() override;
    bool onBack() override {
        goOn();
        return true;
    }
    // The callback is taken out before it runs, so it runs once for each talk, and a new talk
    // started from it can store its own without losing it afterwards.
    void onHide() override { std::exchange(over, {})(); }
    void present(const Value& talk, const Call& then, bool dark);
private:
    void goOn() {
        if (!speakers.show(lines[next++])) hide();
    }
    Speakers speakers;
    Ref<Node> veil;
    Value lines;
    int next = 0;
    Call over;
};
Window<qoMazeTalkWnd> talk("MazeTalk", 0);

void qoMazeTalkWnd::init() {
    Layout ui = load("xkbi/combat_talk.xkbi");
    speakers = Speakers(ui);
    veil = ui.node("veil");
    ui.onTap("btnTouch", [this] { goOn(); });
}

void qoMazeTalkWnd::present(const Value& talk, const Call& then, bool dark) {
    // All state is set before goOn(), which reads lines and next and, if the first line is
    // refused, hides at once and so calls over.
    lines = talk;
    next = 0;
    over = then;
    veil->visible = dark;
    goOn();
}

}

void showMazeShowAwardWnd(std::string_view text, std::string_view, const Call& first, std::string_view firstTitle, const Call& second,
                          std::string_view secondTitle) {
    question.show().present(text, first, firstTitle, second, secondTitle);
}

void showMazeTalkWnd(int id, const Call& over, bool dark) {
    Value lines = keyed("config/mazetalk").find("id", id)["talk"];
    if (lines.size()) return talk.show().present(lines, over, dark);
    // A talk without lines must still call over, or whatever waits for the end of the talk would
    // never go on.
    echoError("warning: invalid guide talkId: " + std::to_string(id));
    over();
}
