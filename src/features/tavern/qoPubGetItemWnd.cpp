// What draws have brought: one thing, or ten cards that are turned one after the other and pause for each hero among them.
#include "client/core/qoAudioSystem.h"
#include "client/ui/Window.h"
#include "features/items/rareAwards.h"
#include "qoPubHandler.h"
#include "qoPubWnd.h"
#include "rules/hero/qoHeroTable.h"
#include "tavern.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

class qoPubGetItemWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/pub_item.xkbi");
        ui->onTap("btnSure", [this] { onBack(); });
        ui->onTap("btnAgain", [this] {
            // Closes only once the new draw has been accepted.
            if (drawInPub(again)) onBack();
        });
        ui->node("light")->run().turnBy(30, 1).repeat();
    }
    void present(const Value& award) {
        auto cell = ui->get<qoItem>("award");
        showAward(*cell, awardOf(award), {.name = true});
        cell->scale = 0.2f;
        cell->run().scaleTo(1, 0.3f).ease(Back);
        again = offerAgain(*ui);
        g_Audio.playSound(UI_PUB_AWARD);
    }
    bool onBack() override {
        hide();
        backToPub();
        kPubHandler->lastbarWardType = EBarDrawType::DiamondTen;
        return true;
    }
private:
    std::optional<Layout> ui;
    EBarDrawType again;
};

static Window<qoPubGetItemWnd> one("PubGetItem", Dark);
void showPubGetItemWnd(const Value& award) { one.show().present(award); }

// ---- Ten

class qoPubGetTenWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& awardList);
    // Hands the same list back to present, which is how that knows to go on and not to start
    // again.
    void resume() { present(awards); }
    bool onBack() override;
private:
    void step();
    void showFace(const Layout& card, int index);
    void interrupt(const Layout& card, const Value& hero);

    std::optional<Layout> ui;
    Ref<Rows> cards;
    Value awards;
    int lastIndex = 0;  // cards that have been turned
    // False from the first card to the last, also while a hero's windows are in front. It holds
    // back both ways out and tells present whether a run is still open.
    bool actionEnd = true;
};

static Window<qoPubGetTenWnd> ten("PubGetTen", Dark);
void showPubGetTenWnd(const Value& awardList) { ten.show().present(awardList); }
void resumePubGetTenWnd() { ten.show().resume(); }

void qoPubGetTenWnd::init() {
    ui = load("xkbi/pub_ten.xkbi");
    cards = ui->rows("cards");
    ui->onTap("btnSure", [this] { onBack(); });
    ui->onTap("btnAgain", [this] {
        if (actionEnd && drawInPub(kPubHandler->lastbarWardType)) onBack();
    });
}

void qoPubGetTenWnd::present(const Value& awardList) {
    // A run goes on only if it is unfinished and the list is the same. If the fourth card was a
    // hero, lastIndex is 4: cards 0 to 3 are laid face up at once and turning goes on with index
    // 4.
    if (actionEnd || !(awardList == awards)) lastIndex = 0;  // else it goes on after a hero
    awards = awardList;
    actionEnd = ui->node("bottom")->visible = false;
    cards->fill(std::min(awards.size(), 10), [this](const Layout& card, int i) {
        if (i < lastIndex) showFace(card, i);
    });
    ui->node("shine")->stop();
    ui->node("shine")->alpha = 0;
    // Cancels a step that is still waiting; otherwise two chains would turn cards side by side.
    cards->stop();
    cards->run().wait(0.3f).then([this] { step(); });
}

void qoPubGetTenWnd::showFace(const Layout& card, int index) {
    Award award = awardOf(awards[index]);
    bool hero = award.type == ECommonAwardType::Hero;
    // Things other than heroes take the face for rarity 0.
    int rarity = hero ? qoHeroTable[award.id].rarity : 0;
    card.image("back")->show(fmt::format("image/market/card_face_{}.png", rarity));
    card.node("award")->visible = true;
    showAward(*card.get<qoItem>("award"), award, {.name = true, .rarity = true});
}

// Turns one card and sets the wait for the next, until all are done and the buttons appear.
void qoPubGetTenWnd::step() {
    if (lastIndex >= cards->count()) {
        offerAgain(*ui);
        actionEnd = ui->node("bottom")->visible = true;
        return;
    }
    // Counted before the hero is looked at, so his card is already among the turned ones on
    // return. Counted later, it would interrupt the run again and again.
    int index = lastIndex++;
    Layout card = (*cards)[index];
    if (awards[index]["Type"].num() == ECommonAwardType::Hero) return interrupt(card, awards[index]);
    g_Audio.playSound(UI_PUB_AWARD);
    // The face is filled in when the card has no width, after 0.07 s. The whole turn takes 0.16 s,
    // just under the 0.17 s before the next step.
    card.node("card")->run().stretchTo(0, 1.1f, 0.07f).then([this, index] { showFace((*cards)[index], index); }).stretchTo(1, 1, 0.09f);
    cards->run().wait(0.17f).then([this] { step(); });
}

// A hero's card trembles and shines before it gives him away.
void qoPubGetTenWnd::interrupt(const Layout& card, const Value& hero) {
    auto shine = ui->image("shine");
    // The shine has another parent than the card, so the card's middle goes through world
    // coordinates into those of that parent.
    Point middle = shine->parent()->toOwn(card.root()->toWorld({card.root()->width / 2, card.root()->height / 2}));
    shine->show(fmt::format("image/market/rays_{}.png", qoHeroTable[hero["Id"].num()].rarity));
    shine->put(middle.x, middle.y);
    shine->run().fadeTo(1, 0.3f).along().turnBy(60, 0.6f);
    card.node("card")->run().turnTo(5, 0.04f).turnTo(-5, 0.04f).repeat(6);
    g_Audio.playSound(UI_PUB_AWARD);
    // The wait is as long as the shine's turn of 0.6 s; only then does this window give way to the
    // hero.
    cards->run().wait(0.6f).then([this, hero] {
        hide();
        // Set before the hero is shown: when his stage closes, this mark makes it resume the ten
        // cards instead of going to the tavern.
        kPubHandler->backtendraw = true;
        showPubGetHeroWnd(hero, {}, false, true);
    });
}

// Until the last card is turned, going back does nothing, so no award is passed over.
bool qoPubGetTenWnd::onBack() {
    if (actionEnd) {
        hide();
        backToPub();
    }
    return true;
}
