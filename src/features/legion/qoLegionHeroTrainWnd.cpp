// The training ground: heroes in slots earn skill points as time passes. One of them shows what he has learnt.
#include "client/core/qoAudioSystem.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTimeLabel.h"
#include "client/ui/qoUIAnimation.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "qoLegionWnd.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <fmt/core.h>

static Value slots() { return kLegionHandler->legionDetail["Train"]; }
// Empty when the slot has no hero or the player doesn't hold him; the callers use this as their
// test for somebody being there.
static Value heroIn(const Value& slot) { return kHeroHandler->getHeroByTemplateId(slot["TemplateId"].num())["HeroBaseInfo"]; }
// An end that has passed gives 0, and more than a day is cut to 23:59:59. Without an EndTm an hour
// is assumed, so that the slot counts as still working and not as done.
static double secondsLeft(const Value& slot) {
    return slot["EndTm"] ? std::clamp(slot["EndTm"].real() - kTimeHandler->getServerTime(), 0.0, 86399.0) : 3600;
}

class qoLegionHeroTrainWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
private:
    void showSlot(const Layout& cell, const Value& slot);
    void callOut(const Value& slot);
    void refreshHero();
    void refreshProgress();
    Value trainData;  // the slot whose hero is shown
    int voice = -1;   // his
};

static Window<qoLegionHeroTrainWnd> window("LegionHeroTrain", FullScreen, showLegionHeroTrain);
void showLegionHeroTrain() { window.show().refresh(); }

void qoLegionHeroTrainWnd::init() {
    arrange("xkbi/legionHeroTrain.xkbi");
    ruleIs(RuleType_LegionTrain);
    // The slot is read when he taps, so it is the hero on show at that moment who is collected.
    ui->onTap("collect", [this] { WS_LegionGame_TrainComplete_Req(trainData["Index"].num()); });
    hintAtMore(*ui->rows("slots"));
}

void qoLegionHeroTrainWnd::refresh() {
    // The slot held from before is out of date after an answer, so it is looked up again by its
    // Index.
    trainData = slots().find("Index", trainData["Index"]);
    // If the shown slot has lost its hero, the first slot with one takes over; from then on the
    // test fails and later slots change nothing. With nobody training, refreshHero shows the idle
    // part.
    for (Value slot : slots())
        if (!heroIn(trainData) && heroIn(slot)) trainData = slot;
    refreshHero();
    ui->rows("slots")->fill(slots(), [this](const Layout& cell, const Value& slot) { showSlot(cell, slot); });
    ui->rows("slots")->scrolled();
}

static int openingLevel(int slot) {  // of the legion's technology; 0: none opens it
    auto* rung = qoLegionTechUpgradeTable.getTechLvByTrainIdx(qoLegionTechTable[ELegionTechType::Training].upgradeId, slot);
    return rung ? rung->lv : 0;
}

// A cell takes one of three forms: locked, with the level that opens it; free, leading to the
// choice of heroes; or busy, with hero and countdown.
void qoLegionHeroTrainWnd::showSlot(const Layout& cell, const Value& slot) {
    int state = slot["State"].num();
    // A slot whose hero can't be found isn't busy, whatever its state says, and is shown like a
    // free one.
    bool locked = state == ELegionTrainState::Lock, busy = !locked && state != ELegionTrainState::Free && heroIn(slot);
    int level = locked ? openingLevel(slot["Index"].num()) : 0;
    const std::string& tech = qoLegionTechTable[ELegionTechType::Training].title;
    cell.node("lock")->visible = locked;
    cell.label("opening")->show(level ? fmt::format("{}{}级", tech, level) : "未开启");
    cell.node("add")->visible = !locked && !busy;
    cell.node("busy")->visible = busy;
    cell.node("slot")->grey = locked ? Yes : AsAbove;
    auto time = cell.get<qoTimeLabel>("time");
    time->start(busy ? secondsLeft(slot) : 0);
    // The title is held by reference, which is fine as it belongs to the rules table. What follows
    // is for busy slots only.
    if (!busy)
        return cell.onTap("slot", [locked, level, &tech] {
            if (!locked) showLegionHeroTrainSelect();
            else if (level) showBubble(fmt::format("需要{}等级{}级", tech, level));
        });
    cell.button("slot")->show(fmt::format("image/legion/train/train_item{}.png", trainMode(slot["TrainMode"].num())["modeType"].num()));
    auto hero = cell.get<qoItem>("hero");
    hero->refreshHero(heroIn(slot));
    hero->setNeedTip(false);
    // Hero and slot answer alike. Tapping the one already on show does nothing, so his voice
    // doesn't start over.
    hero->tap = cell.button("slot")->tap = [this, slot] {
        if (trainData != slot) callOut(slot);
    };
    // Kept in the label's own callback below, so it takes plain pointers; a label held by its own
    // callback could keep itself alive.
    auto showReady = [time = time.get(), dot = cell.get<Dot>("ready")](bool ready) {
        time->visible = !ready;
        dot->show(ready);
    };
    // For a hero who had finished before the window was filled; the callback covers one who
    // finishes while it is open.
    showReady(secondsLeft(slot) <= 0);
    time->over = [this, slot, showReady] {
        showReady(true);
        callOut(slot);
    };
}

// Brings a slot's hero to the front and lets him speak. trainData must change first, because
// refreshHero reads it.
void qoLegionHeroTrainWnd::callOut(const Value& slot) {
    trainData = slot;
    refreshHero();
    g_Audio.stopSound(voice);  // those who were sent together finish together
    voice = g_Audio.playVoice(qoHeroTable[slot["TemplateId"].num()].avatarId, ESoundType::E_CLICK);
}

// Shows either the hero of trainData or the idle part, never both.
void qoLegionHeroTrainWnd::refreshHero() {
    Value hero = heroIn(trainData);
    ui->node("detail")->visible = bool(hero);
    ui->node("idle")->visible = !hero;
    if (!hero) return;
    int id = hero["TemplateId"].num();
    ui->label("name")->show(qoHeroTable[id].name);
    ui->label("name")->color(qoColor::getItemColor(heroName(hero).color));
    ui->label("level")->show("LV." + hero["Level"].text());
    auto figure = ui->get<qoUIAnimation>("figure"), aura = ui->get<qoUIAnimation>("aura");
    // The avatar is compared before and after, so that a refresh with the same hero doesn't break
    // off his drill and start it again.
    int before = figure->getAvatarId();
    figure->refreshHeroTemplateId(id, hero["AvatarId"].num());
    if (figure->getAvatarId() != before) {
        // The drill of the hero before must end before a new one is run on the same figure.
        figure->stop();
        Run& drill = figure->run();
        // Each motion is played once and followed by a wait of 3, so the four take 12 before the
        // round repeats.
        for (auto* motion : {"phyattack", "skill1", "skill2", "skill3"})
            drill.then([figure = figure.get(), motion] { figure->playAnimationOnce(motion, "idle"); }).wait(3);
        drill.repeat();
    }
    aura->visible = hero["AwakeLevel"].num() >= 1;
    if (aura->visible && aura->refreshBone(getAwakeJsonAtlasPath(id))) aura->play("animation", true);
    refreshProgress();
}

void qoLegionHeroTrainWnd::refreshProgress() {
    Value mode = trainMode(trainData["TrainMode"].num());
    double left = secondsLeft(trainData);
    // The share of the time that has passed: with needHour 4 and 3600 seconds left it is 1 - 3600
    // / 14400 = 0.75. The lower bound of 1 keeps a mode without hours from dividing by 0.
    ui->bar("progress")->show(1 - left / std::max(mode["needHour"].real() * 3600, 1.0));
    ui->digits("points")->show("+" + mode["point"].text());
    ui->node("done")->visible = left <= 0;
    ui->node("working")->visible = left > 0;
}

// ---- Choosing heroes for the free slots

class qoLegionHeroTrainSelectWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override;
    void showCard(const Layout& card, const Value& hero);
    void selectCard(int hero);
    void onAddHeroTrain();
    // The price is for each hero: three at 20 cost 60, and an empty choice costs 0.
    int cost() const { return trainMode(currTrainMode)["needMoney"].num() * int(curTemplateList.size()); }
    bool isFull() const;
    // Template ids of the chosen heroes, in the order they were tapped.
    std::vector<int> curTemplateList;
    int currTrainMode = ELegionTrainMode::Mode1;
};

// Must match the layout, which needs mode, hint and chosen controls numbered from 1 to this.
static constexpr int Modes = 3;
static Window<qoLegionHeroTrainSelectWnd> choice("LegionHeroTrainSelect", FullScreen, showLegionHeroTrainSelect);
// Opens on the tab that was current last time.
void showLegionHeroTrainSelect() {
    auto& shown = choice.show();
    shown.selectTab(shown.currTab);
}

void qoLegionHeroTrainSelectWnd::init() {
    arrange("xkbi/legionHerotrainSelect.xkbi");
    for (int mode = 1; mode <= Modes; mode++) {
        ui->label(fmt::format("hint{}", mode))
            ->show(fmt::format("{}小时{}技能点", trainMode(mode)["needHour"].num(), trainMode(mode)["point"].num()));
        // The mode is captured by value, as each button needs its own. The refresh brings price
        // and marks into line with it.
        ui->onTap(fmt::format("mode{}", mode), [this, mode] {
            currTrainMode = mode;
            refresh();
        });
    }
    ui->onTap("start", [this] { onAddHeroTrain(); });
    ui->rows("heroes")->empty = ui->node("nobody");
    // Closes on the server's answer, not on the tap, so that a request that fails leaves the
    // choice in place.
    on(Event_LegionTrainStart_Ack, [this] { hide(); });
    initTab(*ui);
}

// A choice doesn't reach across tabs: it is emptied, and the modes stay hidden until a hero is
// picked. The list is filled before it is scrolled back to its start.
void qoLegionHeroTrainSelectWnd::doSelectTab() {
    curTemplateList.clear();
    ui->node("modes")->visible = false;
    ui->node("askFirst")->visible = true;
    refresh();
    ui->rows("heroes")->scrollTo({});
}

static bool isTraining(int hero) { return bool(slots().find("TemplateId", hero)); }

static int freeSlots() {
    int count = 0;
    for (Value slot : slots()) count += slot["State"].num() == ELegionTrainState::Free;
    return count;
}
// At least, not exactly: slots may fill up while the window is open and leave more chosen than
// free. With no free slot even an empty choice is full.
bool qoLegionHeroTrainSelectWnd::isFull() const { return int(curTemplateList.size()) >= freeSlots(); }

void qoLegionHeroTrainSelectWnd::refresh() {
    auto heroes =
        currTab == EHeroTabType::Battle ? kHeroHandler->getWorkHeros()
        : currTab == EHeroTabType::Entourage
            ? kHeroHandler->getEntourageHeros()
            : kHeroHandler->getNoUseHeros();
    // Heroes in a slot already can't be sent again, so they aren't offered.
    std::erase_if(heroes, [](const Value& hero) { return isTraining(hero["HeroBaseInfo"]["TemplateId"].num()); });
    std::erase_if(curTemplateList, isTraining);  // the answer that would have closed the window may be lost
    ui->rows("heroes")->fill(int(heroes.size()), [&](const Layout& card, int index) { showCard(card, heroes[size_t(index)]); });
    // One comparison sets both the button's state and its mark, so exactly the current mode is
    // marked.
    for (int mode = 1; mode <= Modes; mode++)
        ui->button(fmt::format("mode{}", mode))->selected = ui->node(fmt::format("chosen{}", mode))->visible = mode == currTrainMode;
    ui->label("count")->show(qoLegionHelp::outOf(int(curTemplateList.size()), freeSlots()));
    ui->image("costIcon")->show(qoIconHelper::getCurrencyIconPath(trainMode(currTrainMode)["needMoneyType"].num()).icon);
    showMoney(*ui->digits("cost"), {trainMode(currTrainMode)["needMoneyType"].num(), 0, cost()});
    ui->node("start")->grey = curTemplateList.empty() ? Yes : AsAbove;
}

void qoLegionHeroTrainSelectWnd::showCard(const Layout& card, const Value& hero) {
    int id = hero["HeroBaseInfo"]["TemplateId"].num();
    bool chosen = std::ranges::count(curTemplateList, id);
    auto icon = card.get<qoItem>("hero");
    icon->refreshHero(hero["HeroBaseInfo"]);
    icon->setNeedTip(false);
    // When the free slots are used up only the others turn grey; a chosen hero can still be tapped
    // to take him back.
    icon->grey = !chosen && isFull() ? Yes : AsAbove;
    icon->tap = card.button("card")->tap = [this, id] { selectCard(id); };
    card.button("card")->selected = card.node("chosen")->visible = chosen;
    card.label("name")->show(qoHeroTable[id].name);
    card.digits("points")->show(hero["HeroSubInfo"]["SkillPoint"].num());
}

// A tap switches a hero on or off. With two free slots and 5 and 8 chosen, tapping 8 leaves 5, and
// then 9 can join; a third one gets the bubble.
void qoLegionHeroTrainSelectWnd::selectCard(int hero) {
    // std::erase returns how many it removed, so 0 means that he wasn't chosen and is to be added.
    if (!std::erase(curTemplateList, hero)) {
        if (isFull()) return showBubble("所选武将已超空余训练位");
        curTemplateList.push_back(hero);
    }
    // Stays so even when the last hero is taken back; only doSelectTab returns to the first hint.
    ui->node("modes")->visible = true;
    ui->node("askFirst")->visible = false;
    refresh();
}

void qoLegionHeroTrainSelectWnd::onAddHeroTrain() {
    if (!kWealthHandler->hasEnoughMoney(trainMode(currTrainMode)["needMoneyType"].num(), cost())) return showBubble("金钱不足");
    // An empty choice costs nothing, so lack of money is no test for it and it needs its own.
    if (curTemplateList.empty()) return showBubble("请选择武将");
    Value heroes = Value::list();
    for (int hero : curTemplateList) heroes.add(hero);
    // The choice isn't emptied here: the answer hides the window, and refresh drops those who are
    // training by then.
    WS_LegionGame_TrainStart_Req(heroes, currTrainMode);
}
