// After the login: the first day of the seven that isn't taken yet, beside the hero whom the last one brings.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "features/items/rareAwards.h"
#include "features/tips/tips.h"
#include "msg_Seven.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/task/taskState.h"
#include "task.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

static constexpr int Days = 7;

class qoSevenPopWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/seven_pop.xkbi");
        ui->onTap("btnGoto", [this] {
            // Hides itself first, so that the full event window doesn't open beneath this one.
            hide();
            showSevenWnd();
        });
    }
    void refresh() override;
private:
    void showHero(const qoHeroRecord& hero);
    std::optional<Layout> ui;
};

static Window<qoSevenPopWnd> window("SevenPop", Dark);
void showSevenPopWnd() { window.show().refresh(); }

void qoSevenPopWnd::refresh() {
    Value login = g_GameData["ActivityOs"]["LoginAward"], due;
    // Without login data there is no day to show.
    if (!login) return hide(false);
    int reached = 0, taken = 0;
    for (Value day : login["LoginAwardList"]) {
        // Each comparison adds 0 or 1: reached counts the days that are no longer going, taken
        // those already collected.
        reached += stateOf(day) != Task_Going;
        taken += stateOf(day) == Task_Taken;
        // The first day not yet taken wins, and day 7 stands in when all are taken, so the window
        // still has awards to show. With days 1 and 2 taken and 3 waiting, due is day 3, reached
        // is 3 and taken is 2.
        if (!due && (stateOf(day) != Task_Taken || day["Day"].num() == Days)) due = day;
    }
    bool waits = stateOf(due) == Task_Waiting;
    ui->image("progress")->show(fmt::format("image/seven/pop_login/compose0{}.png", std::min(reached, Days)));
    ui->label("loginDays")->show(fmt::format("已登录{}天", std::clamp(login["LoginCount"].num(), 0, Days)));
    ui->label("day")->show(fmt::format("第{}天奖励", std::clamp(due["Day"].num(), 1, Days)));
    // Three cases: nothing to say while the award can be collected, a closing line once all seven
    // are taken, and otherwise the hour from which it goes on.
    ui->label("note")->show(waits ? "" : taken >= Days ? "奖励已全部领取" : "凌晨05:00后继续领取以上奖励");
    ui->node("btnGet")->visible = waits;
    // Set anew at each refresh, because the step to be claimed changes with due.
    ui->onTap("btnGet", [due] { WS_ActivityOs_Award_Req(ESevenType::Sign, due); });
    layRow(showShining(*ui, awardsOf(due["AwardList"])), ui->node("day")->x, 24);
    showHero(qoHeroTable[login["HeroTid"].num()]);
}

void qoSevenPopWnd::showHero(const qoHeroRecord& hero) {
    // A hero without an id gets an empty picture.
    ui->image("hero")->show(hero.id ? qoIconHelper::getHeroCardIconPath(hero.id) : "");
    ui->label("heroName")->show(hero.name);
    for (int slot = 1; slot <= 5; slot++) {
        int skill = qoHeroTable.getHeroSkillId(hero.id, slot);
        auto cell = ui->get<qoItem>(fmt::format("skill{}", slot));
        // The layout has five fixed cells; one whose skill isn't in the table is hidden and
        // skipped, so no handlers are set for it.
        cell->visible = qoHeroSkillTable.find(skill);
        if (!cell->visible) continue;
        cell->refreshSkill(skill, 1);
        // The description shows while the cell is held down and goes on release. Skill and slot
        // are captured by value, as the loop moves on before any touch.
        cell->down = [skill, slot] { showSkillDescTips(0, skill, true, slot); };
        cell->up = hideSkillDescTips;
        cell->name->visible = false;
    }
}
