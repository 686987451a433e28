// Raising the god weapon by a star, which opens a skill, and a skill by a level, which may fail.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "godParts.h"
#include "gods.h"
#include "msg_God.h"
#include "qoGodHandler.h"
#include "rules/gods/qoGodTables.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <optional>

using namespace godRules;
using namespace godParts;

// Takes the record's own Index, which counts from 1.
static Value skillIn(int slot) { return godInfo()["SkillList"].find("Index", slot); }

// grows is false at the top, where the button is disabled and the other panel shows. already is
// false when something else is still lacking: then the button is only grey and can be tapped, so
// that the tap can say what is missing.
static void showWhetherItGrows(const Layout& ui, bool grows, bool already = true) {
    ui.node("growing")->visible = ui.button("btnUp")->enabled = grows;
    ui.node("btnUp")->grey = grows && already ? Node::AsAbove : Node::Yes;
    ui.node("grown")->visible = !grows;
}

class qoGodStarUpWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    std::optional<Layout> ui;
};
static Window<qoGodStarUpWnd> starWindow("GodStarUp", Dark | Outside, showGodStarUpWnd);
void showGodStarUpWnd() { starWindow.show().refresh(); }

void qoGodStarUpWnd::init() {
    ui.emplace(load("xkbi/godstarup.xkbi"));
    ui->onTap("btnUp", [this] {
        // leadToWhatLacks answers true when the price can't be paid and has then taken over, so
        // the request goes out only on false.
        if (!leadToWhatLacks(*this, starPrice(godInfo()["Star"].num()))) WS_God_UpgradeStar_Req();
    });
}

void qoGodStarUpWnd::refresh() {
    // At the highest star next stays at that star, so that the power and the skill below are still
    // looked up for a star that exists.
    int star = godInfo()["Star"].num(), most = getGodMaxStar(), next = star < most ? star + 1 : most;
    showWhetherItGrows(*ui, star < most);
    for (auto* badge : {"star", "topStar"}) showStar(*ui->image(badge), star);
    for (auto* power : {"power", "topPower"}) ui->digits(power)->show(std::ceil(godInfo()["Power"].real()));
    showStar(*ui->image("nextStar"), next);
    ui->digits("nextPower")->show(std::ceil(getGodPower(godInfo()["Level"].num(), next)));
    showPrice(*ui, starPrice(star));

    // Star and slot go together: raising to star 4 opens the skill with Index 4. So the preview
    // takes the entry at next and describes it at level 1.
    int skill = skillIn(next)["SkillId"].num();
    ui->image("skill")->show(qoIconHelper::getGodSkillIconPath(skill));
    ui->label("skillName")->show(qoGodSkillTable[skill].name);
    ui->label("skillText")->show(kGodHandler->getGodSkillDesc(skill, 1));
}

// What the weapon lacks for a skill's next level; empty where it lacks nothing.
static std::string objectionTo(int level) {
    // The same condition as in isGodSkillCanUp: a skill at level 4 is held against what level 5
    // needs. If the two drift apart, the red point promises what this window refuses.
    int needed = getSkillUpNeedLv(level + 1);
    return needed > godInfo()["Level"].num() ? fmt::format("需要神兵{}级", needed) : "";
}

class qoGodSkillUpWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int slot) {
        index = slot;
        refresh();
    }
    void refresh() override;
private:
    void onSkillUp();
    std::optional<Layout> ui;
    // The slot's Index and not a skill's id, so a refresh after an answer finds the entry again
    // with its new level and blessing.
    int index = 0;
};
// Opened without a slot, the window shows the first.
static Window<qoGodSkillUpWnd> skillWindow("GodSkillUp", Dark, [] { showGodSkillUpWnd(1); });
void showGodSkillUpWnd(int slot) { skillWindow.show().present(slot); }

void qoGodSkillUpWnd::init() {
    ui.emplace(load("xkbi/godskillup.xkbi"));
    ui->onTap("btnUp", [this] { onSkillUp(); });
}

void qoGodSkillUpWnd::refresh() {
    Value entry = skillIn(index);
    // The clamp keeps the level within the range that the price and the table of success rates are
    // asked for, also when the record has no such entry.
    int skill = entry["SkillId"].num(), most = getGodMaxSkillLevel(), level = std::clamp(entry["Level"].num(), 0, most),
        bless = entry["Bless"].num();
    std::string objection = objectionTo(level);
    showWhetherItGrows(*ui, level < most, objection.empty());
    ui->label("objection")->show(objection);
    ui->node("hint")->visible = objection.empty();
    showSkill(*ui, skill, level);
    ui->label("title")->show(qoGodSkillTable[skill].name);
    ui->label("now")->show("当前等级:" + kGodHandler->getGodSkillDesc(skill, level));
    ui->label("next")->show("下一等级:" + kGodHandler->getGodSkillDesc(skill, level + 1));
    ui->digits("fromLevel")->show(level);
    ui->digits("toLevel")->show(level + 1);
    ui->label("bless")->show(fmt::format("{}/{}", bless, FullBless));
    ui->bar("blessing")->show(double(bless) / FullBless);
    // Full blessing makes success certain, whatever the table says. Below that, a successrate of
    // 0.25 shows as 25.
    ui->digits("rate")->show(fmt::format("{:g};", bless >= FullBless ? 100 : qoGodSkillUpgradeTable[level].successrate * 100));
    showPrice(*ui, skillPrice(level));
}

void qoGodSkillUpWnd::onSkillUp() {
    // Read again at the tap, since the record may have changed since the window was drawn. Without
    // an entry nothing is sent.
    Value entry = skillIn(index);
    int level = std::clamp(entry["Level"].num(), 0, getGodMaxSkillLevel());
    // The price comes first: if both materials and weapon level are lacking, he is led to the
    // materials, and the bubble about the level comes only once he can pay.
    if (!entry || leadToWhatLacks(*this, skillPrice(level))) return;
    if (std::string objection = objectionTo(level); !objection.empty()) return showBubble(objection);
    WS_God_UpgradeSkill_Req(index);
}
