#include "MessageBox.h"
#include "Window.h"
#include "engine/Rich.h"
#include "engine/Stage.h"
#include "offer.h"
#include "ui.h"

// Both boxes: a text, two buttons with titles, and what each of them does.
class QuestionWnd : public qoBaseWnd {
public:
    struct Choice {
        const Call& call;
        std::string_view title;
    };
    void present(std::string_view title, std::string_view text, Choice right, Choice left);
    bool onBack() override { return answer({}); }
    void refresh() override {
        if (!offer || offer() == offered) return;
        offer = {};
        hide(false);
    }
    void onHide() override { unread = nullptr; }
    void follow(const Words& words) {
        offer = words;
        offered = words();
    }
protected:
    void bind(const char* file);
private:
    bool answer(const Call& call);
    void write(std::string_view words);
    Ref<Label> title, text;
    Ref<Rich> coloured;
    Ref<Button> right, left;
    Words offer;
    std::string offered;
    Ref<Counted> unread;  // nothing can be touched yet
};

void QuestionWnd::bind(const char* file) {
    Layout ui = load(file);
    title = ui.label("title");
    text = ui.label("text");
    coloured = ui.get<Rich>("coloured");
    right = ui.button("right");
    left = ui.button("left");
}

bool QuestionWnd::answer(const Call& call) {
    Call held = call;
    offer = {};
    hide();
    held();
    return true;
}

// A text with coloured parts stands in the place of the plain one.
void QuestionWnd::write(std::string_view words) {
    text->show(plainText(words));
    text->visible = text->text == words;
    coloured->visible = !text->visible;
    coloured->height = 0;
    coloured->show(coloured->visible ? words : "");
    coloured->x = text->x - coloured->text.x / 2;
}

void QuestionWnd::present(std::string_view about, std::string_view what, Choice yes, Choice no) {
    unread = g_Stage->lock();  // the second of two quick taps, whose first has asked, answers nothing
    title->stop();
    title->run().wait(0.4f).then([this] { unread = nullptr; });
    auto titled = [](std::string_view text, const char* otherwise) { return text.empty() ? otherwise : text; };
    offer = {};
    title->show(titled(about, "确定"));
    write(what);
    right->titled(titled(yes.title, "确定"));
    left->titled(titled(no.title, "取消"));
    right->tap = [this, call = yes.call] {
        refresh();  // under a finger the box is left alone, but not what it asks
        if (isShow()) answer(call);
    };
    left->tap = [this, call = no.call] { answer(call); };
}

// ---- The question that may be asked in any phase of the game

struct MessageBoxWnd : QuestionWnd {
    void init() override { bind("xkbi/messagebox_yesno.xkbi"); }
};
static Window<MessageBoxWnd> box("MessageBox", Dark | OnTop);

void qoMessageBox::showYesNo(std::string_view text, const Call& yes, const Call& no, bool useColor) {
    box.show().present("提示", useColor ? plainText(text) : std::string(text), {yes, ""}, {no, ""});
}

void askToPay(const Words& question, const Call& yes) {
    std::string words = question();
    if (words.empty()) return;
    g_MessageBox.showYesNo(words, yes);
    box.get().follow(question);
}

// ---- The one whose buttons the asker names

struct qoMessageNewBoxWnd : QuestionWnd {
    void init() override { bind("xkbi/messagenewbox.xkbi"); }
};
static Window<qoMessageNewBoxWnd> newBox("MessageNewBox", Dark);

void showMessageNewBoxWnd(std::string_view text, std::string_view title, const Call& first, std::string_view firstTitle, const Call& second,
                          std::string_view secondTitle) {
    newBox.show().present(title, text, {first, firstTitle}, {second, secondTitle});
}

void askToPay(const Words& question, std::string_view title, const Call& yes, std::string_view yesTitle, std::string_view noTitle) {
    std::string words = question();
    if (words.empty()) return;
    showMessageNewBoxWnd(words, title, yes, yesTitle, {}, noTitle);
    newBox.get().follow(question);
}
