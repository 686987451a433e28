// Titled texts: a hint that any feature may show, and what heroes' attributes mean.
#include "Window.h"
#include "engine/Rich.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/texts.h"
#include "ui.h"

class qoHintWnd : public qoBaseWnd {
public:
    void init() override;
    void present(std::string_view title, std::string_view text);
private:
    Ref<Label> title;
    Ref<Rich> text;
    Ref<Scroll> scroll;
};
static Window<qoHintWnd> hint("Hint", Dark | Outside);
static Window<qoHintWnd> attributes("AttrExplain", Dark | Outside, showAttrExplainWnd);
void showHintWnd(std::string_view title, std::string_view text) { hint.show().present(title, text); }

void showAttrExplainWnd() {
    static constexpr struct {
        int type;
        const char* effect;
    } meanings[] = {
        {EAttrType::Force, "提升武将的物攻与物防。"},
        {EAttrType::Intelligence, "提升武将的法攻与法防。"},
        {EAttrType::Tili, "提升武将的血量，并少量提升攻击与防御。"},
        {EAttrType::Violent, "提高造成暴击的几率，会被对方的韧性抵消。"},
        {EAttrType::Tough, "降低受到暴击的几率。"},
        {EAttrType::Hit, "提高击中对方的几率，会被对方的闪避抵消。"},
        {EAttrType::Dodge, "提高避开攻击的几率。"},
        {EAttrType::PierceDamage, "提高造成的伤害，会被对方的减伤抵消。"},
        {EAttrType::Block, "降低受到的伤害。"},
    };
    std::string text;
    for (auto& [type, effect] : meanings)
        text += (text.empty() ? "" : "\n") + getRichColorString(getItemPropStr(type), "0x9C2B1F") + "  " + effect;
    attributes.show().present("属性说明", text);
}

void qoHintWnd::init() {
    Layout ui = load("xkbi/hintWnd.xkbi");
    title = ui.label("title");
    scroll = ui.get<Scroll>("scroll");
    text = ui.get<Rich>("text");
}

void qoHintWnd::present(std::string_view about, std::string_view words) {
    title->show(about);
    text->height = 0;
    text->show(words);
    scroll->content->resize(scroll->width, std::max(scroll->height, text->text.y));
    text->put(0, scroll->content->height);
    scroll->scrollTo({});
}
