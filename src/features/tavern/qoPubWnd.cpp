// The tavern: three ways to draw, and the jar that breaks open while the heroes' cards whirl around it.
#include "qoPubWnd.h"
#include "client/core/qoAudioSystem.h"
#include "client/player/qoSetHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "features/bag/bag.h"
#include "features/bag/price.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/hero.h"
#include "features/tips/tips.h"
#include "msg_Bar.h"
#include "qoPubHandler.h"
#include "rules/common/texts.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/tavern/qoBarRewardTable.h"
#include "tavern.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <numbers>
#include <optional>

// A draw passes through three stages. onPub checks and sends it; the event of the answer starts
// onBarDrawAck, which hides the controls and plays the jar; showResult then opens a window over
// this one. The controls return through backToPub, or through onSecond if nothing else has brought
// them back.
class qoPubWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void onSecond() override;
    bool isPerforming() const override { return !canCloseWnd; }
    bool onBack() override;
    bool onPub(EBarDrawType kind);
    void setDrawNodeVisible(bool shown);
private:
    void showPosters();
    void refreshButton(const Layout& stall, EBarDrawType kind);
    void onBarDrawAck();
    void whirl(float seconds);
    void showResult(const Value& awards);

    std::optional<Layout> ui;
    Ref<qoUIAnimation> jar;
    Ref<Node> cards;
    int pubTmCool = 0;  // seconds until the next press counts
    // False from the start of the show until the controls are back; setDrawNodeVisible alone
    // changes it, so it can't disagree with what is seen.
    bool canCloseWnd = true;
};

static Window<qoPubWnd> window("Pub", FullScreen | Heavy, showPubWnd);
void showPubWnd() { window.show().refresh(); }

static Link way("pub", showPubWnd);

// The windows of results draw through the same onPub, so the pause between presses and the check
// of the price hold for them too.
bool drawInPub(EBarDrawType kind) { return window.shown() && window.shown()->onPub(kind); }
void backToPub() {
    if (auto* pub = window.shown()) pub->setDrawNodeVisible(true);
}

void showDrawPrice(const Layout& ui, EBarDrawType kind) {
    Award price = kPubHandler->getPrice(kind);
    ui.image("coin")->show(qoIconHelper::getCurrencyIconPath(price.type).icon);
    ui.label("cost")->show(fmt::format("x{}", price.count));
}

// Whoever lacks the coins for the other draws is offered some; nothing here has more tokens for the common one.
static bool lacksTokens(EBarDrawType kind) {
    return isNormalDraw(kind) && !kPubHandler->isFree(kind) && !canPay({kPubHandler->getPrice(kind)});
}

EBarDrawType offerAgain(const Layout& ui) {
    EBarDrawType kind = kPubHandler->lastbarWardType;
    // A single common draw turns into ten as soon as ten can be paid: if ten cost 10 tokens, a
    // player with 10 is offered ten more and one with 9 another single. The caller has to draw the
    // kind returned here, since title and price belong to that one.
    if (kind == EBarDrawType::NormalSingle && canPay({kPubHandler->getPrice(EBarDrawType::NormalTen)})) kind = EBarDrawType::NormalTen;
    ui.button("btnAgain")->titled(isTenDraw(kind) ? "再来十次" : "再来一次");
    ui.node("btnAgain")->grey = lacksTokens(kind) ? Node::Yes : Node::AsAbove;
    showDrawPrice(ui, kind);
    return kind;
}

void qoPubWnd::init() {
    ui = load("xkbi/pub.xkbi");
    jar = ui->get<qoUIAnimation>("jar");
    cards = ui->node("cards");
    ui->onTap("btnPreView", showHeroHandbookWnd);
    ui->onTap("btnRate", showRulePubWnd);
    static constexpr const char* actions[] = {"招募一次", "征召一次", "征召十次"};
    // Row i stands for draw kind i + 1. refresh() pairs them in the same way, so the order of the
    // rows and of the titles above must follow the enum.
    ui->rows("draws")->fill(3, [this](const Layout& stall, int i) {
        stall.label("name")->show(nameOfBar(isNormalDraw(i + 1) ? EBarType::Normal : EBarType::High));
        stall.image("wine")->show(fmt::format("image/market/wine_{}.png", i + 1));
        stall.button("btnPub")->titled(actions[i]);
        stall.button("btnPub")->show(i == 2 ? "ui/image/common/btn206x80_red.png" : "ui/image/common/btn206x80_yellow.png");
        stall.onTap("btnPub", [this, i] { onPub(i + 1); });
    });
    for (int country = ECountryType::Wei; country <= ECountryType::Qun; country++) {
        // Each poster has its own pace, so they don't swing in step: a country numbered 1 takes
        // 2.5 seconds each way, one numbered 2 takes 2.8.
        float swing = 2.2f + 0.3f * float(country);
        ui->node(fmt::format("poster{}", country))->run().turnTo(1.2f, swing).ease(InOut).turnTo(-1.2f, swing).ease(InOut).repeat();
    }
    showCB = [this] { setDrawNodeVisible(true); };
    on(Event_BarDraw_Ack, [this] { onBarDrawAck(); });
}

// Of each kingdom one of the rarest who may come, another one every day.
void qoPubWnd::showPosters() {
    // Whole days of server time, so all players see the same choice. A negative time is raised to
    // 0 first, since it has no valid value as size_t.
    auto day = size_t(std::max(kTimeHandler->getServerTime(), 0.0) / 86400);
    for (int country = ECountryType::Wei; country <= ECountryType::Qun; country++) {
        auto heroes = qoBarRewardTable.getHeroPreViewByCountry(country);
        std::erase_if(heroes, [](auto* hero) { return hero->rarity < ERarityType::S; });
        ui->node(fmt::format("poster{}", country))->visible = !heroes.empty();
        if (heroes.empty()) continue;
        // Day 20000 with three heroes gives index 2, and the next day index 0. The check for an
        // empty list above also keeps this from dividing by zero.
        auto& hero = *heroes[day % heroes.size()];
        ui->image(fmt::format("face{}", country))->show(qoIconHelper::getHeroCardIconPath(hero.id));
        ui->label(fmt::format("who{}", country))->show(hero.name);
    }
}

void qoPubWnd::refresh() {
    showPosters();
    auto draws = ui->rows("draws");
    // A stall whose pool hasn't been told yet is left as it stands.
    for (int i = 0; i < draws->count(); i++)
        if (kPubHandler->getPool(i + 1)) refreshButton((*draws)[i], i + 1);
}

// Counts down the pause between presses, and also rescues the controls. If they are still hidden
// while this window is in front and no cards are running, no result is left that could bring them
// back.
void qoPubWnd::onSecond() {
    pubTmCool = std::max(pubTmCool - 1, 0);
    // During the show this window is in front as well, with its controls hidden on purpose; the
    // running cards tell that case apart.
    if (canCloseWnd || frontWindow() != this || cards->running()) return;
    kPubHandler->backtendraw = false;  // the result has gone with a window that had opened below it
    setDrawNodeVisible(true);
}

// The order of the tests decides. Ten draws have no note; with the free draws used up, only the
// single diamond draw may promise a hero; with some left, the wait until the next is shown, or
// nothing if it can be had now.
static std::string noteOn(EBarDrawType kind) {
    Value pool = kPubHandler->getPool(kind);
    if (isTenDraw(kind)) return "";
    if (pool["FreeCount"].num() >= pool["FreeTotalCount"].num())
        return kind == EBarDrawType::DiamondSingle && pool["IsMoneyFirst"].flag() ? "首抽必得角色" : "";
    return kPubHandler->isFree(kind) ? "" : SprintfHHMMSSNo24(pool["NextFreeTm"].real() - kTimeHandler->getServerTime()) + "后免费";
}

void qoPubWnd::refreshButton(const Layout& stall, EBarDrawType kind) {
    Value pool = kPubHandler->getPool(kind);
    bool free = kPubHandler->isFree(kind);
    // FreeCount counts those already used: 2 of 5 leaves 3/5 on the label.
    double total = pool["FreeTotalCount"].real(), left = total - pool["FreeCount"].real();
    stall.get<Dot>("waits")->show(free);
    stall.node("price")->visible = !free;
    stall.label("free")->show(!free ? "" : isNormalDraw(kind) ? fmt::format("免费次数:{}/{}", left, total) : "免费抽取");
    stall.label("note")->show(noteOn(kind));
    showDrawPrice(stall, kind);
    stall.node("btnPub")->grey = lacksTokens(kind) ? Yes : AsAbove;
}

// True means that the draw is under way: either the request has been sent or the question before
// ten draws is open. False means that nothing was started, though a window offering the missing
// coins may have opened.
bool qoPubWnd::onPub(EBarDrawType kind) {
    if (pubTmCool > 0) return false;
    // Set before all checks, so a refused press starts the pause too, and a quick second press
    // can't send a second request. onSecond takes three ticks to bring it back to 0.
    pubTmCool = 3;
    if (!kPubHandler->getPool(kind)) return false;
    Award price = kPubHandler->getPrice(kind);
    if (lacksTokens(kind)) {
        showBubble("募兵令不足");
        return false;
    }
    if (!kPubHandler->isFree(kind) && !canPay({price})) {
        // Offers just what is missing: for a price of 2800 and 1000 owned, 1800. A negative
        // holding counts as 0, so the offer doesn't exceed the price.
        showItemBatchWnd(EBatchType::E_BARMONEY, price.count - std::max(ownedOf(price.type, 0), 0));
        return false;
    }
    if (kind == EBarDrawType::DiamondTen && kSetHandler->getChoukaNotifyState()) showPubTenNotifyWnd();
    else WS_Bar_Draw_Req(kind);
    return true;
}

// Controls, darkness and the leave to close change together here. Showing also ends the
// performance: it stops and clears the cards and sets the jar back to its idle loop. Calling it
// twice does no harm.
void qoPubWnd::setDrawNodeVisible(bool shown) {
    canCloseWnd = ui->node("controls")->visible = shown;
    auto dark = ui->node("dark");
    // A fade still under way would pull against the new one.
    dark->stop();
    dark->run().fadeTo(shown ? 0 : 1, 0.3f);
    if (!shown) return;
    cards->stop();
    cards->clear();
    jar->play("animation", true);
}

bool qoPubWnd::onBack() {
    // While the show runs the press is taken but does nothing, so the result can't be lost by
    // leaving.
    if (canCloseWnd) hide();
    return true;
}

// The jar's light tells what comes: green for things, purple for a hero, gold for one of the rarest.
void qoPubWnd::onBarDrawAck() {
    // Comes before the check for awards, because the event is also sent when only the pools have
    // changed; then new prices and free draws are all there is to show.
    refresh();
    Value awards = kPubHandler->AwardList;
    if (!awards.size() || !isShow()) return;
    int hero = heroAmong(awards);
    // With a hero the cards whirl for 2.5 seconds of the 4, otherwise for 1.5 of the 3.
    float seconds = hero ? 4 : 3;
    setDrawNodeVisible(false);
    jar->play(!hero ? "animation2" : qoHeroTable.getHeroRarity(hero) < ERarityType::S ? "animation3" : "animation4");
    g_Audio.playSound("audio/sound/pub.mp3");
    cards->stop();
    cards->clear();
    whirl(seconds - 1.5f);  // until the jar breaks
    // The whole sequence runs on the cards' node itself. So onSecond sees it as running until the
    // end, and a stop from setDrawNodeVisible also cancels a result that is still to come.
    cards->run()
        .wait(seconds)
        .then([this, awards] { showResult(awards); })
        .wait(0.3f)  // until the result stands: else the jar would be seen whole between its bursting and what was in it
        .then([this] { jar->play("animation", true); });
}

// Cards circle the jar, ever faster and closer, and vanish into it with a flash.
void qoPubWnd::whirl(float seconds) {
    constexpr int Cards = 12;
    for (int i = 0; i < Cards; i++) {
        auto card = make<Image>("image/market/card_back.png", 100.f, 136.f);
        card->alpha = 0;
        cards->add(card);
        card->run()
            .glide(
                [&card = *card, i](float t) {
                    // t runs from 0 to 1. Card i starts at i/12 of a circle and makes 0.3 + 1.5 =
                    // 1.8 turns, most of them late because of the cube. The reach is still 525 of
                    // 560 at half time and falls to 0 only towards the end.
                    float turn = 2 * std::numbers::pi_v<float> * (float(i) / Cards + 0.3f * t + 1.5f * t * t * t),
                          reach = 560 * (1 - std::pow(t, 4.f));
                    // The factor 0.42 flattens the circle into an ellipse, as if seen at a slant.
                    // The scale below adds depth: at the start it is 1.3 where the sine is -1 and
                    // 0.6 where it is 1.
                    card.put(std::cos(turn) * reach, std::sin(turn) * reach * 0.42f - 40);
                    card.scale = (0.95f - 0.35f * std::sin(turn)) * (1 - 0.7f * t * t);
                    card.angle = -22 * std::cos(turn);
                    // Fully visible after a sixth of the time, so the cards don't pop up at once.
                    card.alpha = std::min(t * 6, 1.f);
                },
                seconds)
            .remove();
    }
    // The flash waits as long as the cards circle, so it covers the moment they are removed.
    auto flash = ui->node("flash");
    flash->stop();
    flash->run().wait(seconds).fadeTo(0.9f, 0.05f).fadeTo(0, 0.5f);
}

void qoPubWnd::showResult(const Value& awards) {
    // Set only now, so that offerAgain speaks of the draw whose result is on the screen. Below,
    // awards[0] relies on onBarDrawAck having turned away an empty list.
    kPubHandler->lastbarWardType = kPubHandler->barDrawType;
    if (isTenDraw(kPubHandler->barDrawType)) showPubGetTenWnd(awards);
    else if (awards[0]["Type"].num() == ECommonAwardType::Hero) showPubGetHeroWnd(awards[0], kPubHandler->callBack, false, true);
    else showPubGetItemWnd(awards[0]);
}

// ---- The question before ten draws

class qoPubTenNotifyWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/chouka_notify.xkbi");
        // Sends the request directly, without onPub: pause and price were checked there before
        // this question opened.
        ui->onTap("btnSure", [this] {
            hide();
            WS_Bar_Draw_Req(EBarDrawType::DiamondTen);
        });
        // Only turns the question off for later draws and doesn't draw itself. The refresh then
        // disables this button, as the setting is already off.
        ui->onTap("btnNoMore", [this] {
            kSetHandler->setChoukaNotifyState(false);
            refresh();
        });
    }
    void refresh() override {
        ui->button("btnNoMore")->enabled = kSetHandler->getChoukaNotifyState();
        showDrawPrice(*ui, EBarDrawType::DiamondTen);
    }
private:
    std::optional<Layout> ui;
};

static Window<qoPubTenNotifyWnd> question("PubTenNotify", Dark, showPubTenNotifyWnd);
void showPubTenNotifyWnd() { question.show().refresh(); }
