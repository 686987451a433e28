// The lobby of the boss of a limited time. He keeps the wounds of earlier fights; the player's friends stroll about before him.
#include "GmPage.h"
#include "base/Random.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/offer.h"
#include "client/ui/qoUIAnimation.h"
#include "features/activity/activity.h"
#include "features/battle/qoCombatSystem.h"
#include "features/lineup/mates.h"
#include "features/tips/tips.h"
#include "gmactivity.h"
#include "msg_ActivityGm.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "timeForce.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

constexpr Point Home{1000, 150}, AtBoss{1080, 200};
// Each walk takes this long, whatever the distance. It must stay below MarchLock, since the
// request for the fight goes out on arrival and its answer needs time before the lock opens.
constexpr float WalkSeconds = 4;
constexpr int MarchLock = 10;  // seconds
// Two neighbours may stray 10 towards each other, which leaves 130 between them. Names of at most
// 120 then keep a gap of 10.
constexpr int Apart = 150, Stray = 10, WidestName = Apart - 2 * Stray - 10;
constexpr int InARow = 7, FrontRow = 150, RowDepth = 142;  // a figure and the plate of him who stands behind it

// Each of the crowd keeps near a spot of his own, so that no name covers anybody. The first of the front row is the player's.
Point spotOf(size_t figure) {
    // Eight shares no factor with 21, so 21 figures in turn get 21 different spots, and neighbours
    // in the list stand apart. Figure 0 gets spot 8, row 1 and column 1; figure 2 gets 24 % 21 = 3
    // in the front row. Spot 0, the player's, would first fall to figure 20, and there are just 19
    // others.
    int spot = int((figure + 1) * 8 % (3 * InARow)), row = spot / InARow;
    return {Home.x - float(spot % InARow * Apart + randomInt(-Stray, Stray)), float(FrontRow + row * RowDepth)};
}

// The figure and its name plate hang in two different layers, so the plate doesn't move or vanish
// with the figure by itself: tick carries the place over, and setPresent the visibility. Change
// visible through setPresent, or a name stays behind without a body.
class qoGmTimeForceHero : public Node {  // stands on its place
public:
    explicit qoGmTimeForceHero(Node& plates) {  // his name stands there, in front of all figures
        ticks = true;
        ui.root()->put(0, 0);
        add(ui.root());
        plates.add(plate.root());
        setPresent(false);
    }
    void setPresent(bool present) { visible = plate.root()->visible = present; }
    void refresh(const Value& info, int officeQuality);
    void standAt(Point place);
    // Gives back the run, so that a caller can add what shall happen on arrival.
    Run& walkTo(Point place, const char* motion);
    void setFighting(bool fights) { ui.node("fighting")->visible = fights; }
    // The mark on the picture is itself the state; there is no second flag to keep in step.
    bool isFighting() const { return ui.node("fighting")->visible; }
    void tick(float) override;
    Uid playerId = 0;
private:
    void face(bool right, const char* motion);
    const Layout ui{"xkbi/tb_timeForceHero.xkbi"}, plate{"xkbi/tb_timeForcePlate.xkbi"};
    const Ref<qoUIAnimation> figure = ui.get<qoUIAnimation>("figure");
};

// Dresses the figure and makes it appear, but leaves it where it is. Whoever brings in a newcomer
// must call standAt as well.
void qoGmTimeForceHero::refresh(const Value& info, int officeQuality) {
    playerId = info["PlayerId"].whole();
    figure->refreshHeroTemplateId(info["HeadId"].num());
    auto name = plate.label("name");
    name->show(info["RoleName"].text());
    name->color(qoColor::getItemColor(officeQuality));
    fitWidth(*name, WidestName);
    plate.label("level")->show(fmt::format("lv.{}", info["Level"].num()));
    setPresent(true);
}

void qoGmTimeForceHero::tick(float) {
    // The lower a figure stands, the further in front it is drawn: y 150 gives -150, y 292 gives
    // -292.
    if (z() != -int(y)) setZ(-int(y));
    plate.root()->put(x, y);
}

void qoGmTimeForceHero::face(bool right, const char* motion) {
    // The pictures look to the left, so the right needs mirroring.
    figure->stretchX = right ? -1 : 1;
    // Not every hero has each motion; those without it stand idle.
    if (!figure->play(motion, true)) figure->play("idle", true);
}

// Ends a walk together with the steps that were to follow it, and takes the fighting mark away.
// The tick moves plate and depth at once instead of a moment later. The random start keeps the
// crowd from moving in unison.
void qoGmTimeForceHero::standAt(Point place) {
    stop();
    put(place.x, place.y);
    tick(0);
    setFighting(false);
    face(true, "idle");
    figure->setRandomStartTime();
}

Run& qoGmTimeForceHero::walkTo(Point place, const char* motion) {
    // An earlier walk must end first, or two would pull at the same figure.
    stop();
    face(place.x > x, motion);
    return run().moveTo(place.x, place.y, WalkSeconds).then([this] { face(true, "idle"); });
}

}

// A march starts in goToFight: it locks the window, lets the figures run and sends the request
// when the player's figure arrives. If the battle is ready, the window hides. If not, onSecond
// opens the lock after ten seconds and sends him home.
class qoGmTimeForceFightWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Value& boss);
    void goToFight(const TimeForceTeam& team);
    void onSecond() override;
    bool isPerforming() const override { return isMarching(); }
    bool onBack() override { return isMarching() || qoBaseWnd::onBack(); }
private:
    bool isMarching() const { return fightTime < MarchLock; }
    bool isKilled() const { return timeForceInfo["LeftHpPercent"].real() <= 0; }
    bool mayBuy() const { return timeForceInfo["BuyCount"].num() < timeForceInfo["BuyLimit"].num(); }
    // Comes from the record held here, so refresh can find the newer record of the same boss by
    // it.
    Uid actId() const { return timeForceInfo["ActId"].whole(); }
    void showState();
    void showSelf() { self->refresh(g_GameData["BaseInfo"], g_GameData["OfficeBaseInfo"]["OfficeQuality"].num()); }
    void showLock();
    void refreshAvatar();
    void moveHero();
    qoGmTimeForceHero& figureFor(const Value& mate);
    void onFight();
    void onAdd();

    std::optional<Layout> ui;
    Ref<qoGmTimeForceHero> self;
    // Three rows of seven spots, less the player's own, have room for these.
    std::array<Ref<qoGmTimeForceHero>, 19> others;
    Value timeForceInfo;
    int fightTime = MarchLock;  // seconds since the last march began
};
static Window<qoGmTimeForceFightWnd> window("GmTimeForceFight", FullScreen);
void showGmTimeForceFightWnd(const Value& boss) { window.show().present(boss); }
// Uses the record that goToFight left with the handler. Nothing opens when that activity has ended
// meanwhile.
void backToGmTimeForce() {
    Value boss = kGmActivityHandler->getInfoByActId("LimitTimeForce", kGmActivityHandler->timeForceInfo["ActId"].whole());
    if (boss) showGmTimeForceFightWnd(boss);
}
// Without the lobby on screen there is nobody to march, and the call does nothing.
void marchOnBoss(const TimeForceTeam& team) {
    if (auto* lobby = window.shown()) lobby->goToFight(team);
}

void qoGmTimeForceFightWnd::init() {
    ui = load("xkbi/gmTimeForceFight.xkbi");
    auto crowd = ui->node("crowd"), plates = ui->node("plates");
    crowd->add(self = make<qoGmTimeForceHero>(*plates));
    for (auto& other : others) crowd->add(other = make<qoGmTimeForceHero>(*plates));
    // Begins anew every three seconds, while a walk takes four, so a figure may be picked again on
    // its way; walkTo then starts from where it is.
    crowd->run().then([this] { moveHero(); }).wait(3).repeat();
    // Taps bound through here do nothing during a march, so the team and the request can't change
    // under it.
    auto bind = [this](const char* name, Function<void()> act) {
        ui->onTap(name, [this, act] {
            if (!isMarching()) act();
        });
    };
    bind("rule", [] { showRuleWnd(RuleType_TimeForce); });
    bind("award", [this] { showOnlineAwardWnd(timeForceInfo["AwardList"]); });
    bind("fight", [this] { onFight(); });
    bind("add", [this] { onAdd(); });
    bind("box", [this] { WS_ActivityGm_ForceGetAward_Req(actId()); });
    on(Event_LevelBattleReady_Ack, [this] { hide(); });
}

void qoGmTimeForceFightWnd::refresh() {
    timeForceInfo = kGmActivityHandler->getInfoByActId("LimitTimeForce", actId());
    // The boss is gone from the list, so there is nothing left to show.
    if (!timeForceInfo) return hide();
    showSelf();
    showState();
    refreshAvatar();
}

void qoGmTimeForceFightWnd::present(const Value& boss) {
    timeForceInfo = boss;
    // Opens the lock that a former march may have left behind.
    fightTime = MarchLock;
    // A scene of 0 falls back to zhanchang01; 7 gives zhanchang07.
    ui->image("ground")->show(fmt::format("scene/zhanchang{:02}/layer03/layer03.jpg", std::max(boss["SceneId"].num(), 1)));
    ui->label("title")->show(boss["BossTitle"].text());
    ui->label("end")->show(SprintfMMDDCh(gmBaseInfo(boss)["ActEnd"].text()) + "结束");
    auto figure = ui->get<qoUIAnimation>("boss");
    if (figure->refreshHeroTemplateId(boss["BossId"].num())) figure->play("idle", true);
    showSelf();
    self->standAt(Home);
    showState();
    // The crowd isn't placed here but in refreshAvatar, when a refresh comes.
    for (Mates which : {Mates::Friends, Mates::Legion}) askForMates(which);
}

void qoGmTimeForceFightWnd::showState() {
    ui->bar("hp")->show(timeForceInfo["LeftHpPercent"].real() / 100);
    ui->label("health")->show(fmt::format("血量剩余:{:g}%", timeForceInfo["LeftHpPercent"].real()));
    ui->label("attacks")->show(fmt::format("攻击次数:{}/{}", timeForceInfo["LeftCount"].num(), timeForceInfo["FightLimit"].num()));
    // Grey is just a look: the tap still works, and onAdd tells him why he can't buy.
    ui->node("add")->grey = mayBuy() ? AsAbove : Yes;
    ui->node("alive")->visible = !isKilled();
    ui->node("lastBox")->visible = isKilled();
    showLock();
}

void qoGmTimeForceFightWnd::showLock() {
    ui->node("close")->visible = !isMarching();
    ui->node("fight")->grey = isMarching() || isKilled() || timeForceInfo["LeftCount"].num() <= 0 ? Yes : AsAbove;
}

void qoGmTimeForceFightWnd::onSecond() {
    // The tenth call after the start makes fightTime 10 and goes on below. From then on isMarching
    // is false, so it neither counts further nor comes here twice.
    if (!isMarching() || ++fightTime < MarchLock) return;
    showLock();  // no fight has come of it
    self->standAt(Home);
}

// ---- The crowd

// Friends first, and nobody twice. Whoever is there already stays where he is.
void qoGmTimeForceFightWnd::refreshAvatar() {
    std::vector<Value> crowd;
    for (Mates which : {Mates::Friends, Mates::Legion})
        for (Value mate : knownMates(which)) {
            Value info = mate["PlayerBaseInfo"];
            // A friend may be in the legion too. He keeps his place among the friends.
            if (std::ranges::none_of(crowd, [&](const Value& known) { return known["PlayerId"] == info["PlayerId"]; }))
                crowd.push_back(info);
        }
    // Figure i belongs to entry i, so when one drops out, those after him move up and are placed
    // again. Those beyond the last figure aren't shown. A figure marked as fighting is placed anew
    // too, as figureFor may have lent it to somebody else.
    for (size_t i = 0; i < others.size(); i++) {
        auto& other = *others[i];
        if (i >= crowd.size()) other.setPresent(false);
        else if (!other.visible || other.isFighting() || other.playerId != crowd[i]["PlayerId"].whole()) {
            other.refresh(crowd[i], crowd[i]["OfficeQuality"].num());
            other.standAt(spotOf(i));
        }
    }
}

void qoGmTimeForceFightWnd::moveHero() {
    // Up to five walk: a pick that is hidden, fighting or drawn twice is simply lost. They keep
    // their own spots, and just the random part of the place changes.
    for (int pick = 0; pick < 5; pick++) {
        size_t i = size_t(randomInt(0, int(others.size()) - 1));
        if (others[i]->visible && !others[i]->isFighting()) others[i]->walkTo(spotOf(i), "move");
    }
}

qoGmTimeForceHero& qoGmTimeForceFightWnd::figureFor(const Value& mate) {
    for (auto& other : others)
        if (other->visible && other->playerId == mate["PlayerId"].whole()) return *other;
    // A mate who isn't in the crowd borrows the first figure, or the second if the first fights
    // already. The caller must mark him as fighting before it asks for the next mate, or both
    // would get the same one.
    auto& spare = *others[others[0]->isFighting() ? 1 : 0];
    spare.refresh(mate, mate["OfficeQuality"].num());
    spare.standAt(spotOf(0));
    return spare;
}

// ---- A fight

void qoGmTimeForceFightWnd::onFight() {
    if (!isRunningOrTip(timeForceInfo)) return;
    if (isKilled()) return showBubble("请领取奖励后，BOSS复活继续挑战");
    if (timeForceInfo["LeftCount"].num() <= 0) return showBubble("次数已经用完");
    showGmTimeForceTeamWnd(timeForceInfo);
}

void qoGmTimeForceFightWnd::onAdd() {
    if (!isRunningOrTip(timeForceInfo)) return;
    if (!mayBuy()) return showBubble("次数已经用完");
    // The text is made when it is asked for, so it has the present counts and price. It is empty
    // once the activity has ended.
    auto question = [this] {
        if (!kGmActivityHandler->isRunning(timeForceInfo)) return std::string();
        return fmt::format("今日已购买挑战次数{}/{}次，本次购买需花费钻石{}。", timeForceInfo["BuyCount"].num(),
                           timeForceInfo["BuyLimit"].num(), timeForceInfo["BuyDiamond"].num());
    };
    askToPay(question, {this, [this] { WS_ActivityGm_ForceBuyFight_Req(actId()); }});
}

void qoGmTimeForceFightWnd::goToFight(const TimeForceTeam& team) {
    // Kept for backToGmTimeForce, which looks up the boss by it after the fight.
    kGmActivityHandler->timeForceInfo = timeForceInfo;
    g_CombatSystem.combatSceneId = timeForceInfo["SceneId"].num();
    Value teamList = Value::list();
    for (size_t i = 0; i < team.size(); i++) {
        // An empty place in the team is neither sent nor drawn.
        if (!team[i]) continue;
        teamList.add(team[i]["PlayerId"]);
        auto& mate = figureFor(team[i]);
        mate.setFighting(true);
        // Both stop at x 970, short of the player's 1080: the first at y 260, the other at 140.
        mate.walkTo({AtBoss.x - 110, AtBoss.y + (i ? -60 : 60)}, "run");
    }
    self->setFighting(true);
    // Sent on arrival, not now. By then this method has long returned, so the list is captured by
    // value.
    self->walkTo(AtBoss, "run").then([this, teamList] { WS_ActivityGm_ForceFightStart_Req(actId(), teamList); });
    fightTime = 0;
    // Must follow the line above, as it reads the lock from fightTime.
    showLock();
}
