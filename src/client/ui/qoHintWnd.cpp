// Titled texts: a hint that any feature may show, and what heroes' attributes and the states that skills lay on them mean.
#include "Window.h"
#include "engine/Rich.h"
#include "rules/bag/qoItemTable.h"
#include "rules/battle/buffs.h"
#include "rules/battle/enums.h"
#include "rules/common/texts.h"
#include "ui.h"

// Both windows below are of this class. They differ in who gives them their words: the first shows
// whatever its caller passes, the second a list put together here.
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
    // Only the choice and the order of the states are fixed here. Their names and descriptions
    // come from the buff table, so a change there shows here too.
    static constexpr int states[] = {
        BUFF_TYPE_CONTROL_HUNMI,  BUFF_TYPE_CONTROL_MEIHUO, BUFF_TYPE_CONTROL_CHENMO, BUFF_TYPE_CONTROL_CHAOFENG, BUFF_TYPE_CONTROL_FENGYIN,
        BUFF_TYPE_CONTROL_CANFEI, BUFF_TYPE_MISC_JIAOXIE,   BUFF_TYPE_MISC_SUODING,   BUFF_TYPE_MISC_ZUZHOU,      BUFF_TYPE_MISC_ZHANLI,
        BUFF_TYPE_MISC_DIANRAN,   BUFF_TYPE_MISC_ZHUOSHAO,  BUFF_TYPE_MISC_ZHONGDU,
    };
    std::string text;
    auto explain = [&](std::string_view name, std::string_view effect) {
        // The line break goes before each entry but the first, so the text neither begins nor ends
        // with an empty line.
        text += (text.empty() ? "" : "\n") + getRichColorString(name, "0x9C2B1F") + "  " + std::string(effect);
    };
    for (auto& [type, effect] : meanings) explain(getItemPropStr(type), effect);
    explain("先攻", "与其他玩家交战时，总先攻高的一方先行动。");
    for (int state : states) explain(qoBuffTable[state].name, qoBuffTable[state].description);
    attributes.show().present("属性与状态", text);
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
    // The content is never lower than the view: in a view of 300, a text of 120 gives 300 and one
    // of 500 gives 500. The words must have been shown before, since their height is read here.
    scroll->content->resize(scroll->width, std::max(scroll->height, text->text.y));
    // Placed by the content's height, so it has to follow the resize. A short text thus hangs from
    // the upper edge of the view instead of lying at its foot.
    text->put(0, scroll->content->height);
    // The window may have been scrolled for an earlier text, and a new one has to start from its
    // beginning.
    scroll->scrollTo({});
}
