// Titled texts: a hint that any feature may show, and what heroes' attributes mean.
#include "ui.h"
#include "Window.h"
#include "engine/Rich.h"

class qoHintWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh(std::string_view title, std::string_view text);
private:
    Ref<Label> title;
    Ref<Rich> text;
    Ref<Scroll> scroll;
};
static Window<qoHintWnd> hint{"Hint", Dark | Outside, [] { showHintWnd("提示", "每日五点刷新挑战次数。"); }};
static Window<qoHintWnd> attributes{"AttrExplain", Dark | Outside, showAttrExplainWnd};
void showHintWnd(std::string_view title, std::string_view text) { hint.show().refresh(title, text); }

// Takes no arguments, so attributes can be given the function itself, where hint needs a lambda
// with sample words.
void showAttrExplainWnd() {
    attributes.show().refresh("属性说明",
        "[color=0x7A4E1C]武力[/color]  提升武将的物理攻击与物理防御。\n[color=0x7A4E1C]智力[/color]  提升武将的法术攻击与法术防御。\n"
        "[color=0x7A4E1C]体力[/color]  提升武将的生命上限。\n[color=0x7A4E1C]暴击[/color]  提高造成暴击伤害的几率，可被对方的韧性抵消。\n"
        "[color=0x7A4E1C]韧性[/color]  降低受到暴击的几率。\n[color=0x7A4E1C]命中[/color]  提高击中对方的几率，可被对方的闪避抵消。\n"
        "[color=0x7A4E1C]闪避[/color]  提高避开攻击的几率。\n[color=0x7A4E1C]破击[/color]  提高攻击穿透格挡的几率。\n"
        "[color=0x7A4E1C]格挡[/color]  提高格挡攻击、减少所受伤害的几率。");
}

// refresh uses all three parts, so the layout has to hold them under these names and types.
void qoHintWnd::init() {
    Layout ui = load("xkbi/hintWnd.xkbi");
    title = ui.label("title");
    scroll = ui.get<Scroll>("scroll");
    text = ui.get<Rich>("text");
}

// The height is read after show, so it belongs to the new words. The content is never lower than
// the scroll: with a scroll 300 high, words of 120 give 300 and words of 500 give 500.
void qoHintWnd::refresh(std::string_view about, std::string_view words) {
    title->show(about);
    text->height = 0;
    text->show(words);
    scroll->content->resize(scroll->width, std::max(scroll->height, text->text.y));
    text->put(0, scroll->content->height);
    // The same window is filled again for the next text, which has to start from the beginning and
    // not where the last one was left.
    scroll->scrollTo({});
}
