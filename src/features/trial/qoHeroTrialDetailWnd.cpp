// A trial's six difficulties, to be fought or swept, and what a sweep has brought.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "features/campaign/qoLevelSweepAward.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/embattle.h"
#include "features/lineup/lineup.h"
#include "features/lineup/qoFormation.h"
#include "msg_HeroTrial.h"
#include "qoHeroTrialHandler.h"
#include "rules/shop/qoVipTable.h"
#include "rules/trial/qoHeroTrialTables.h"
#include "trial.h"
#include <fmt/core.h>
#include <optional>

// The limit tells the two refusals apart: 0 left of 3 means the attempts are used up, while 0 left
// of 0 means the trial is closed today. The counts are read from the handler at each call, so the
// answer fits the moment of the tap.
static std::string whyNoAttempt(ETrialType trial) {  // "" while one is left
    auto [left, limit] = kHeroTrialHandler->getLeftTrialNumByType(trial);
    return left > 0 ? "" : limit ? "今日次数已用完" : "今日不开放";  // the day may have turned while he is here
}

static bool hasAttempt(ETrialType trial) {  // or he is told so
    std::string why = whyNoAttempt(trial);
    if (!why.empty()) showBubble(why);
    return why.empty();
}

// A VIP level without a row in the table counts as allowed. The refusal names the lowest level
// that opens sweeps, not the player's own.
static std::string whyNoSweeps() {  // "" when he may leave trials to the troops
    auto* vip = qoVipTable.find(g_Self->getVipLevel());
    return !vip || vip->heroTrialSweepbOpen ? "" : fmt::format("扫荡vip{}开启", qoVipTable.minheroTrialSweepOpenlv());
}

// The VIP rule comes first, so a player without the right hears of that and not of his attempts.
// hasAttempt shows its own bubble, so a failure there needs no further word.
static void onSweep(ETrialType trial, ETrialLevel level) {
    if (std::string why = whyNoSweeps(); !why.empty()) return showBubble(why);
    if (hasAttempt(trial)) WS_Trial_SaoDang_Req(trial, level);
}

// The level is checked before the stars, so a player who lacks both is told the level. Easy has no
// difficulty before it to master. For another one, say level 3, level 2 must stand at exactly 3
// stars, which is the most getTrialStars returns.
static std::string whyClosed(const qoHeroTrialDegreeRecord& degree) {
    if (g_Self->getLevel() < degree.openLevel) return fmt::format("({}级开放）", degree.openLevel);
    bool earned =
        degree.difficultyId == ETrialLevel::Easy || kHeroTrialHandler->getTrialStars(degree.trialId, degree.difficultyId - 1) == 3;
    return earned ? "" : "前置3星可挑战本难度";
}

// The window remembers only which trial it shows. Counts, stars and locks are read from the
// handler at every refresh, so an update of the record needs nothing more than a refresh here.
class qoHeroTrialDetailWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(ETrialType trial);
private:
    void showDifficulty(const Layout& cell, ETrialLevel level);
    void onFight(ETrialLevel level);
    std::optional<Layout> ui;
    ETrialType type = ETrialType::LimitRoundKill;
};

// The callback takes no argument and so must name a trial itself. It names the one that type
// starts with.
static Window<qoHeroTrialDetailWnd> window("TrialDetail", Dark, [] { showHeroTrialDetailWnd(ETrialType::LimitRoundKill); });
void showHeroTrialDetailWnd(ETrialType trial) { window.show().present(trial); }

void qoHeroTrialDetailWnd::init() { ui.emplace(load("xkbi/herotrialdetail.xkbi")); }

// A trial without a row in the base table leaves type as it was, so the window keeps to the trial
// it last had. refresh must come after this, because it reads type.
void qoHeroTrialDetailWnd::present(ETrialType trial) {
    if (qoHeroTrialBaseTable.find(trial)) type = trial;
    ui->label("title")->show(qoHeroTrialBaseTable[type].name);
    ui->label("desc")->show(qoHeroTrialBaseTable[type].desc);
    refresh();
}

void qoHeroTrialDetailWnd::refresh() {
    auto [left, limit] = kHeroTrialHandler->getLeftTrialNumByType(type);
    ui->digits("count")->show(fmt::format("{}/{}", left, limit));
    ui->label("sweepsLocked")->show(whyNoSweeps());
    // Rows count from 0 and difficulties from 1, so row 0 shows level 1 and the last row shows
    // MaxCount.
    ui->rows("levels")->fill(ETrialLevel::MaxCount, [this](const Layout& cell, int i) { showDifficulty(cell, i + 1); });
}

// A card is in one of three states: closed, with its reason and a grey card; open with fewer than
// 3 stars, with btnFight; or open with 3 stars, with the mastered mark in place of that button.
void qoHeroTrialDetailWnd::showDifficulty(const Layout& cell, ETrialLevel level) {
    auto& degree = qoHeroTrialDegreeTable.at(type, level);
    int stars = kHeroTrialHandler->getTrialStars(type, level);
    std::string closed = whyClosed(degree);
    cell.node("card")->grey = closed.empty() ? AsAbove : Yes;
    cell.image("scene")->show(fmt::format("image/herotrial/herotrial_type{}.png", int(type)));
    cell.image("plaque")->show(fmt::format("image/herotrial/herotrial_dif{}.png", int(level)));
    cell.label("name")->show(degree.desc);
    auto figure = cell.get<qoUIAnimation>("figure");
    // The first monster on the list lends its figure to the whole troop, just as it lends its icon
    // in showEmbattleTrial.
    figure->refreshHeroTemplateId(kHeroTrialHandler->getMonsterList(type, level)[0]["TemplateId"].num());
    figure->play("idle", true);
    // All the cards play the same idle action; a random start keeps the figures from moving in
    // step.
    figure->setRandomStartTime();
    cell.get<Stars>("stars")->show(stars, 3);
    cell.get<ItemStrip>("awards")->showAwards(degree.awardList);
    cell.label("condition")->show(closed);
    cell.button("btnFight")->visible = closed.empty() && stars < 3;
    cell.node("mastered")->visible = closed.empty() && stars == 3;
    // Attempts are counted for the trial as a whole, so this is the same for each card. The taps
    // are bound even when none is left: onFight and onSweep ask again and tell the reason.
    bool left = kHeroTrialHandler->hasChallengeNotify(type);
    for (auto* button : {"btnFight", "btnSmallFight"}) {
        cell.onTap(button, [this, level] { onFight(level); });
        cell.button(button)->grey = left ? AsAbove : Yes;
    }
    cell.button("btnSweep")->grey = left && whyNoSweeps().empty() ? AsAbove : Yes;
    cell.onTap("btnSweep", [this, level] { onSweep(type, level); });
}

void showEmbattleTrial(ETrialType trial, ETrialLevel level) {
    constexpr int AnyScene = 1, KillScene = 16, SurvivalScene = 3, MirrorScene = 7, MeetingScene = 12, GoldScene = 10;
    // Indexed by the trial's number, so the order must follow ETrialType: trial 2 gives scenes[2],
    // which is 3. Slot 0 is for numbers outside 1 to MaxCount, which get scene 1.
    static constexpr int scenes[] = {AnyScene, KillScene, SurvivalScene, MirrorScene, MeetingScene, GoldScene};
    bool mirror = trial == ETrialType::ImageFight;
    Value monsters = kHeroTrialHandler->getMonsterList(trial, level);
    // In the mirror trial the opponent is the player himself, so his own head icon and border are
    // used. In the others the first monster gives the face and the border is 0.
    std::string face = mirror ? qoIconHelper::getPlayerHeadIconPath(g_GameData["BaseInfo"]["HeadId"].num())
                              : qoIconHelper::getHeroIconPath(monsters[0]["TemplateId"].num());
    // The callbacks hold copies of monsters, trial and level, because they may run after this
    // function has returned. refusal asks the handler anew instead of keeping today's answer.
    embattle({.enemy = qoHeroTrialBaseTable[trial].name,
              .face = face,
              .border = mirror ? g_GameData["BaseInfo"]["HeadBorderId"].num() : 0,
              .enemies = [monsters] { return troopOf(monsters); },
              .mirror = mirror,
              .scene = scenes[trial >= 1 && trial <= ETrialType::MaxCount ? int(trial) : 0],
              .refusal = [trial] { return whyNoAttempt(trial); },
              .fight = [=] { WS_Trial_FightStart_Req(trial, level); }});
}

// An empty formation is dealt with first: the player is sent to fill it, and his attempts are not
// looked at until he taps again.
void qoHeroTrialDetailWnd::onFight(ETrialLevel level) {
    if (kFormation->isEmpty()) {
        showFormationWnd();
        giveWay();
        return;
    }
    if (hasAttempt(type)) showEmbattleTrial(type, level);
}

// ---- A sweep

class qoHeroTrialSweepWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& result);
    void refresh() override { ui->button("btnAgain")->grey = kHeroTrialHandler->hasChallengeNotify(trialType) ? AsAbove : Yes; }
    // Closing the result leads back to the trial it came from, where present reads the counts and
    // stars afresh.
    void onHide() override { showHeroTrialDetailWnd(trialType); }
private:
    std::optional<Layout> ui;
    // This and level are taken from the result in present. btnAgain sends both back, so another
    // sweep repeats the one shown.
    ETrialType trialType;
    ETrialLevel level;
};

static Window<qoHeroTrialSweepWnd> swept("TrialSweep", Dark);
void showHeroTrialSweepWnd(const Value& result) { swept.show().present(result); }

void qoHeroTrialSweepWnd::init() {
    ui.emplace(load("xkbi/herotrial_sweep.xkbi"));
    ui->onTap("btnAgain", [this] {
        if (hasAttempt(trialType)) WS_Trial_SaoDang_Req(trialType, level);
    });
}

// trialType has to be set before refresh, which greys btnAgain by that trial's attempts.
void qoHeroTrialSweepWnd::present(const Value& result) {
    trialType = result["TrialType"].num();
    level = result["Level"].num();
    refresh();
    Rows& lines = *ui->rows("lines");
    lines.fill(1, [&](const Layout& line, int) { showSweepAwards(line, "本次扫荡", result["AwardList"]); });
    // The row must have been filled before lines[0] is used. The two buttons wait for the time
    // popSweepAwards returns plus 0.15, so they come after the awards.
    reveal(popSweepAwards(lines[0]) + 0.15f, {{ui->node("btnAgain"), 0}, {ui->node("close"), 0}});
}
