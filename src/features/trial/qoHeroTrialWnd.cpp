// The five trials side by side, and the award for passing them all at one difficulty.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoUIAnimation.h"
#include "features/items/ItemStrip.h"
#include "features/task/claimed.h"
#include "features/task/msg_TargetTask.h"
#include "qoHeroTrialHandler.h"
#include "rules/common/texts.h"
#include "rules/task/qoTargetTaskTable.h"
#include "rules/trial/qoHeroTrialTables.h"
#include "trial.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

class qoHeroTrialWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    void updateFirstPanel();
    std::optional<Layout> ui;
};

static Window<qoHeroTrialWnd> window("Trial", FullScreen, showHeroTrialWnd);
void showHeroTrialWnd() { window.show().refresh(); }

void qoHeroTrialWnd::init() { ui.emplace(load("xkbi/herotrial.xkbi")); }

// The names are read from one trial's rows and stand for the difficulties of all five.
static const std::string& difficultyName(ETrialLevel level) { return qoHeroTrialDegreeTable.at(ETrialType::LimitRoundKill, level).desc; }

// The comma goes before each day but the first, which finds days still empty. Two open days thus
// give one comma between them.
static std::string openDays(const qoHeroTrialBaseRecord& trial) {
    std::string days;
    for (int day : trial.openWeekTime) days += (days.empty() ? "" : ",") + getWeekBig(day);
    return "每周" + days + "开放";
}

static void showTrial(const Layout& cell, int index) {
    // Indexed from 0 while ETrialType counts from 1, so the first entry, hero 602, belongs to
    // trial 1. The order must follow the enum. Each figure has its own scale.
    static constexpr struct {
        int hero;
        float scale;
    } protagonists[ETrialType::MaxCount] = {{602, 1.15f}, {2004, 1.5f}, {4017, 1.6f}, {2002, 1.45f}, {601, 1.5f}};
    ETrialType type = index + 1;
    auto [left, limit] = kHeroTrialHandler->getLeftTrialNumByType(type);
    int passed = kHeroTrialHandler->getTrialCurrDiff(type);
    bool open = limit != 0;
    cell.button("btnOpen")->show(fmt::format("image/herotrial/herotrial_type{}.png", int(type)));
    cell.button("btnOpen")->grey = open ? Node::AsAbove : Node::Yes;
    auto figure = cell.get<qoUIAnimation>("figure");
    figure->refreshHeroTemplateId(protagonists[index].hero);
    figure->scale = protagonists[index].scale;
    figure->play("idle", true);
    // A closed trial's figure is set to idle like the others and then held still by a speed of 0.
    figure->speed = open ? 1 : 0;
    cell.label("name")->show(qoHeroTrialBaseTable[type].name);
    cell.label("days")->show(openDays(qoHeroTrialBaseTable[type]));
    cell.node("days")->visible = !open;
    cell.node("attempts")->visible = open;
    cell.digits("count")->show(fmt::format("{}/{}", left, limit));
    cell.get<Dot>("notify")->show(kHeroTrialHandler->hasChallengeNotify(type));
    cell.node("passed")->visible = passed > 0;
    cell.image("passed")->show(fmt::format("image/herotrial/herotrial_dif{}.png", passed));
    cell.label("difficulty")->show(difficultyName(passed));
    // The limit is asked for again at the tap, since the record may have been replaced after the
    // cell was drawn.
    cell.onTap("btnOpen", [type] {
        if (kHeroTrialHandler->getLeftTrialNumByType(type).limit) showHeroTrialDetailWnd(type);
        else showBubble("今日不开放");
    });
}

void qoHeroTrialWnd::refresh() {
    ui->rows("trials")->fill(ETrialType::MaxCount, showTrial);
    updateFirstPanel();
}

// Awards are counted as claimed in order of difficulty: with two claimed, next is 3, and the row
// sought is the hero trial target whose param2 is 3. The panel disappears when every difficulty is
// claimed or the table has no such row.
void qoHeroTrialWnd::updateFirstPanel() {
    int next = claimedTargets(ETargetTaskType::HeroTrial).size() + 1;
    auto target =
        std::ranges::find_if(qoTargetTaskTable, [&](auto& row) { return row.type == ETargetTaskType::HeroTrial && row.param2 == next; });
    ui->node("target")->visible = next <= ETrialLevel::MaxCount && target != qoTargetTaskTable.end();
    // This return also guards the code below, which reads through target and would otherwise do so
    // at the table's end.
    if (!ui->node("target")->visible) return;
    // Every trial must be passed at least up to next: with next at 3, a single trial standing at 2
    // is enough to withhold the award.
    bool reached = true;
    for (int trial = ETrialType::LimitRoundKill; trial <= ETrialType::MaxCount; trial++)
        reached = reached && kHeroTrialHandler->getTrialCurrDiff(trial) >= next;
    ui->label("targetTitle")->show("全部通过" + difficultyName(next) + "难度可获得");
    ui->get<ItemStrip>("awards")->showAwards(target->award);
    ui->button("btnClaim")->grey = reached ? AsAbove : Yes;
    // reached and the id are copied into the tap, so it acts on what this refresh displayed; a
    // later refresh binds it anew.
    ui->onTap("btnClaim", [reached, id = target->id] {
        if (reached) WS_TargetTask_Award_Req(id);
        else showBubble("所有类型的相同难度通过时可获得奖励");
    });
}
