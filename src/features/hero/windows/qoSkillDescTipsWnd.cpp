// The card of a skill: what it does, and for one that has been learnt what its next level brings. Any tap takes it away.
#include "base/number.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "detail.h"
#include "engine/Rich.h"
#include "features/tips/tips.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/player/qoPlayerUpgradeTable.h"

namespace {

class qoSkillDescTipsWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int skill, int slot, int level, const SkillLabel& texts, float x);
private:
    void write(const char* name, const std::string& text);
    std::optional<Layout> ui;
};

Window<qoSkillDescTipsWnd> window("SkillDescTips", 0);

void qoSkillDescTipsWnd::init() { ui = load("xkbi/skillDescTip.xkbi"); }

// An empty text hides its control, and present goes by that visibility for the titles.
void qoSkillDescTipsWnd::write(const char* name, const std::string& text) {
    auto rich = ui->get<Rich>(name);
    rich->height = 0;
    rich->show(text);
    rich->visible = !text.empty();
}

void qoSkillDescTipsWnd::present(int skill, int slot, int level, const SkillLabel& texts, float x) {
    // True for a learnt skill that can still grow. With a highest level of 100, levels 1 to 99
    // rise, while 0 and 100 don't.
    bool rises = level > 0 && level < qoPlayerUpgradeTable.maxLevel();
    ui->image("icon")->show(qoIconHelper::getSkillIconPath(skill));
    ui->label("name")->show(qoHeroSkillTable[skill].name);
    ui->label("kind")->show(skillKind(slot));
    ui->digits("level")->show(level);
    ui->node("badge")->visible = rises;
    ui->label("nowTitle")->show(rises ? "当前效果" : "技能效果");
    write("description", texts.base);
    write("now", texts.now);
    // Without a further level the text is dropped, even if the caller gave one, and its title goes
    // with it.
    write("next", rises ? texts.next : "");
    // The titles follow their texts, so these lines must come after the calls of write.
    ui->node("nowTitle")->visible = ui->node("now")->visible;
    ui->node("nextTitle")->visible = ui->node("next")->visible;
    Node &body = *ui->node("body"), &card = *ui->node("card");
    // Visibility is settled before the column is laid, and the card is measured after it. The
    // offset of the body serves as margin at both ends: a body 300 high at y 20 makes a card of
    // 340.
    layColumn(body, 10);
    card.height = body.height + 2 * body.y;
    card.x = x;
}

constexpr float atLeft = 450, inMiddle = 740;

}

void showSkillCard(int skill, int slot, int level, const SkillLabel& texts) { window.show().present(skill, slot, level, texts, atLeft); }

// Builds the text from the record for callers who have only a level. The next text is left empty,
// so this card has no part for the next level, even where the skill can rise.
void showSkillDescTips(int level, int skill, bool left, int slot) {
    auto& record = qoHeroSkillTable[skill];
    std::string effect = record.descLevel;
    // Only the first %d is replaced, and a text without one stays as it is. With a base of 10, a
    // growth of 2.5 and level 4 it becomes 20.
    if (size_t place = effect.find("%d"); place != effect.npos)
        effect.replace(place, 2, std::to_string(toInt(record.skillBase + record.skillGrowth * level)));
    window.show().present(skill, slot, level, {record.descBase, effect, ""}, left ? atLeft : inMiddle);
}

void hideSkillDescTips() { window.hide(); }
