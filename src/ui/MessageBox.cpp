/*
 * Asks the player a question with two buttons, in one of two windows that differ in their layout
 * file and in who names the buttons. A show function brings its window up and hands texts and
 * calls to refresh, which stores each call in a button's tap. A tap goes through answer, which
 * hides the window and then runs the call. refresh uses the labels and buttons that bind finds, so
 * bind has to come first.
 */
#include "MessageBox.h"
#include "Window.h"
#include "ui.h"

// Both boxes: a text, two buttons with titles, and what each of them does.
class QuestionWnd : public qoBaseWnd {
public:
    void refresh(std::string_view title, std::string_view text, const Call& right, std::string_view rightTitle, const Call& left, std::string_view leftTitle);
    bool onBack() override { return answer({}); }
protected:
    void bind(const char* file);
private:
    bool answer(const Call& call);
    Ref<Label> title, text;
    Ref<Button> right, left;
};

void QuestionWnd::bind(const char* file) {
    Layout ui = load(file);
    title = ui.label("title");
    text = ui.label("text");
    right = ui.button("right");
    left = ui.button("left");
}

bool QuestionWnd::answer(const Call& call) {
    // Copied because call may live in a button's tap: if it asks the next question in this window,
    // refresh replaces that tap while the call still runs. Hiding first keeps that next question
    // on the screen.
    Call held = call;
    hide(false);
    held();
    return true;
}

void QuestionWnd::refresh(std::string_view about, std::string_view what, const Call& onRight, std::string_view rightTitle, const Call& onLeft, std::string_view leftTitle) {
    // An empty text gets the default: showYesNo passes "" three times and so shows 确定, 确定 and 取消.
    auto titled = [](std::string_view text, const char* otherwise) { return text.empty() ? otherwise : text; };
    title->show(titled(about, "确定"));
    text->show(what);
    right->titled(titled(rightTitle, "确定"));
    left->titled(titled(leftTitle, "取消"));
    right->tap = [this, onRight] { answer(onRight); };
    left->tap = [this, onLeft] { answer(onLeft); };
}

// ---- The question that may be asked in any phase of the game

struct MessageBoxWnd : QuestionWnd {
    void init() override { bind("xkbi/messagebox_yesno.xkbi"); }
};
static Window<MessageBoxWnd> box{"MessageBox", Dark | OnTop, [] { g_MessageBox.showYesNo("确定花费50元宝购买体力？", {}); }};

void qoMessageBox::showYesNo(std::string_view text, const Call& yes, const Call& no, bool) {
    box.show().refresh("", text, yes, "", no, "");
}

// ---- The one whose buttons the asker names

struct qoMessageNewBoxWnd : QuestionWnd {
    void init() override { bind("xkbi/messagenewbox.xkbi"); }
};
static Window<qoMessageNewBoxWnd> newBox{"MessageNewBox", Dark, [] { showMessageNewBoxWnd("分解后装备无法恢复，是否继续？", "装备分解", {}, "取消分解", {}, "继续分解"); }};

// first goes to the right button and second to the left.
void showMessageNewBoxWnd(std::string_view text, std::string_view title, const Call& first, std::string_view firstTitle, const Call& second, std::string_view secondTitle) {
    newBox.show().refresh(title, text, first, firstTitle, second, secondTitle);
}
