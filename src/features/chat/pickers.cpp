// What can be put into a line beside letters: a face, or the name of a hero.
#include "chat.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "engine/EditBox.h"
#include "rules/common/colors.h"
#include "rules/hero/qoHeroTable.h"
#include <fmt/core.h>

class qoChatFaceWnd : public qoBaseWnd {
public:
    void init() override;
    void present(EditBox* line);
private:
    // Weak, because the box belongs to another window and may be gone by the time a face is
    // picked; the tap then does nothing.
    Weak<EditBox> into;
    Ref<Node> panel;
};
static Window<qoChatFaceWnd> faces("ChatFace", Outside);
void showChatFaceWnd(EditBox* into) { faces.show().present(into); }

void qoChatFaceWnd::init() {
    constexpr int count = 120;
    Layout ui = load("xkbi/chatface.xkbi");
    panel = ui.root();
    ui.rows("faces")->fill(count, [this](const Layout& cell, int index) {
        // Codes count from 001 to 120, so the cell with index 0 shows 001.png and writes #001.
        std::string code = fmt::format("{:03}", index + 1);
        cell.button("face")->show("ui/image/face/" + code + ".png");
        cell.onTap("face", [this, code] {
            if (!into) return;
            size_t before = into->text.size();
            into->add("#" + code);
            // A box that is full leaves its text as it was, and the unchanged size is how that is
            // noticed. A code such as #001 takes four characters, as the message says.
            if (into->text.size() == before) showBubble(fmt::format("最多输入{}个字，一个表情占4个字", into->most));
        });
    });
}

// Above the line that is written, or below one that stands high: there the picked faces can be seen.
void qoChatFaceWnd::present(EditBox* line) {
    constexpr float Gap = 4;
    into = line;
    // The foot is where the panel's lower edge would lie. With a panel 400 high and a box at 604
    // it is 600, so the panel's middle goes to 400 and it spans 200 to 600. A box at 300 gives
    // 296, too little room, so the panel is centred in the window. Without a box the foot is 0,
    // with the same result.
    float foot = line ? line->toWorld({0, 0}).y - Gap : 0;
    panel->y = foot < panel->height ? height / 2 : foot - panel->height / 2;
}

class qoChatURLWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    Weak<EditBox> into;
private:
    void doSelectTab() override {
        // The other tab has another list, so it is filled first and then shown from its beginning.
        refresh();
        things->scrollTo({});
    }
    Ref<Rows> things;
};
static Window<qoChatURLWnd> links("ChatURL", Dark | Outside);
void showChatURLWnd(EditBox* into) {
    links.show().into = into;
    links.get().selectTab(EChatURLTab::Equip);
}

void qoChatURLWnd::init() {
    Layout ui = load("xkbi/chat_url.xkbi");
    things = ui.rows("things");
    things->empty = ui.node("nothing");
    initTab(ui);
}

void qoChatURLWnd::refresh() {
    bool heroes = currTab == EChatURLTab::Hero;
    things->fill(g_GameData[heroes ? "HeroList" : "BagEquipList"], [&](const Layout& cell, const Value& entry) {
        // A hero keeps these fields one level down, in HeroBaseInfo, while a piece of equipment
        // has them in the entry itself.
        Value thing = heroes ? entry["HeroBaseInfo"] : entry;
        int id = thing["TemplateId"].num(), quality = thing["Quality"].num();
        cell.button("pick")->show(heroes ? qoColor::getHeroFrameTex(quality) : qoColor::getEquipFrameTex(quality));
        cell.image("icon")->show(heroes ? qoIconHelper::getHeroIconPath(id) : qoIconHelper::getItemIconPath(id));
        // The tab and the id are copied, since the tap comes long after refresh has returned.
        cell.onTap("pick", [this, heroes, id] {
            if (heroes && into) into->add(qoHeroTable[id].name);
            hide();
        });
    });
}
