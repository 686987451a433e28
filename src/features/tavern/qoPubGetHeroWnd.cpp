// A hero joins, from the tavern or from anywhere else: his card is turned over, then he steps onto the stage. One whom the player
// has already turns into his fragments.
#include "client/core/qoAudioSystem.h"
#include "client/player/Gains.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "features/chat/Broadcast.h"
#include "features/guide/qoGuide.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "features/tips/Celebration.h"
#include "qoPubHandler.h"
#include "qoPubWnd.h"
#include "rules/common/colors.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include "tavern.h"
#include <cmath>
#include <fmt/core.h>
#include <set>
#include <utility>

// Sets bHave on each hero's entry, also where the award itself lies within Item. It must run
// before the drawn heroes join. If a new hero is drawn twice, the first entry gets false and the
// second true, because the insert fails for an id already seen. The insert comes first in the
// condition, so each id is noted whether or not he is owned.
void markOwnedHeroes(const Value& drawn) {
    std::set<int> seen;
    for (Value entry : drawn) {
        Value award = entry["Item"] ? entry["Item"] : entry;
        if (int id = award["Id"].num(); award["Type"].num() == ECommonAwardType::Hero)
            entry.set("bHave", !seen.insert(id).second || kHeroHandler->hasHeroByTemplateId(id));
    }
}

// With several heroes the last one counts. With none the result is 0, which revealThenGain takes
// as nobody to show.
int heroAmong(const Value& awardList) {
    int hero = 0;
    for (Value award : awardList)
        if (award["Type"].num() == ECommonAwardType::Hero) hero = award["Id"].num();
    return hero;
}

void revealThenGain(int hero, const Value& ack, const std::vector<Award>& experience) {
    bool known = kHeroHandler->hasHeroByTemplateId(hero);  // before he joins
    Ref<Gains> gains = hold(ack);
    // Other heroes who join through the same answer are listed among the gains; the one with a
    // card of his own is left out, so he isn't announced twice.
    for (Value joined : ack["RetData"]["DataChange"]["Hero"]["New"])
        if (int id = joined["HeroBaseInfo"]["TemplateId"].num(); id != hero) gains->awards.push_back({ECommonAwardType::Hero, id, 1});
    for (auto& award : experience) addGain(gains->awards, award);
    // Without a hero the gains appear at once. With one they wait for his windows to close, and
    // the callback holds on to them until then.
    if (hero <= 0) reveal(gains);
    else showPubGetHeroWnd({{"Id", hero}, {"bHave", known}}, {g_Scene.get(), [gains]() mutable { reveal(gains); }});
}

// What both windows say of him; the light behind him has the colour of his rarity.
static void introduce(const Layout& ui, const qoHeroRecord& hero) {
    auto country = qoIconHelper::getHeroCountryBgAndText(hero.country);
    ui.image("ground")->show(country.background);
    ui.image("country")->show(country.tag);
    ui.label("name")->show(hero.name);
    ui.label("name")->color(qoColor::getHeroNameColor(hero.quality));
    ui.label("place")->show(hero.description0);
    ui.image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", hero.rarity));
    ui.image("heroType")->show(qoIconHelper::getHeroTypeIconPath(hero.heroType));
    ui.get<Stars>("stars")->show(hero.star);
    ui.image("light")->show(fmt::format("image/market/rays_{}.png", hero.rarity));
}

// ---- His card

class qoPubGetHeroWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& award, const Call& closed, bool bottom, bool scroll);
    bool onBack() override;
private:
    void turnCard(const qoHeroRecord& hero);
    std::optional<Layout> ui;
    // Leads from the card to the stage with the same award; present sets it and onBack runs it.
    Function<void()> next;
};

static Window<qoPubGetHeroWnd> cardWindow("PubGetHero", Dark);
void showPubGetHeroWnd(const Value& award, const Call& closed, bool bottom, bool scroll) {
    cardWindow.show().present(award, closed, bottom, scroll);
}

void qoPubGetHeroWnd::init() {
    ui = load("xkbi/pub_hero.xkbi");
    // A tap takes the same way as going back, so both are held off until the card has turned.
    ui->onTap("btnTouch", [this] { onBack(); });
    ui->node("light")->run().turnBy(30, 1).repeat();
}

void qoPubGetHeroWnd::present(const Value& award, const Call& closed, bool bottom, bool scroll) {
    stop();  // the last card may still be about to go
    // Copies everything, since it runs after present has returned.
    next = [=] {
        if (award) showPubGetNewHeroWnd(award, closed, bottom, scroll);
    };
    // Stays off until the last step of turnCard switches it on again.
    ui->button("btnTouch")->enabled = false;
    auto& hero = qoHeroTable[award["Id"].num()];
    // An id the table doesn't know gives a record with id 0. The card then keeps what it had, but
    // it still turns, as otherwise the button would never come on and the window could not be
    // left.
    if (hero.id) {
        fillHeroCard(*ui, hero.id);
        introduce(*ui, hero);
        if (!award["bHave"].flag()) kHeroHandler->isNewHero[hero.id] = true;
    }
    g_Audio.playSound(UI_ITEM_GET);
    turnCard(hero);
}

// It flies in face down and turns over in a flash; his rarity falls onto it like a seal.
void qoPubGetHeroWnd::turnCard(const qoHeroRecord& hero) {
    auto holder = ui->node("holder"), back = ui->node("back"), face = ui->node("card"), light = ui->node("aura"),
         rarity = ui->node("rarity"), flash = ui->node("flash");
    // Movements left from the last card would work against the new ones, so they are stopped
    // before the starting pose is set.
    for (auto& node : {holder, light, rarity, flash}) node->stop();
    back->visible = true;
    face->visible = false;
    holder->scale = light->scale = 0.1f;
    holder->stretchX = 1;
    holder->angle = -200;
    rarity->alpha = flash->alpha = 0;
    rarity->scale = 4;
    // The card grows and turns for 0.3 s, then narrows to nothing in 0.1 s, so the sides change at
    // 0.4 s. It widens for 0.1 s and settles for 0.3 s, which brings the voice at 0.8 s. A second
    // later, at 1.8 s, the tap is allowed.
    holder->run()
        .scaleTo(1.2f, 0.3f)
        .ease(Out)
        .along()
        .turnTo(0, 0.3f)
        .stretchTo(0, 1, 0.1f)
        .then([back, face] {
            // The sides are exchanged while the card has no width, so the change can't be seen.
            back->visible = false;
            face->visible = true;
        })
        .stretchTo(1, 1, 0.1f)
        .scaleTo(1, 0.3f)
        .ease(Back)
        .then([&hero] {
            if (hero.id) g_Audio.playVoice(hero.avatarId, ESoundType::E_CLICK);
        })
        .wait(1)
        .then([this] { ui->button("btnTouch")->enabled = true; });
    // These three run beside the card and are timed by hand to match it. The flash is brightest at
    // 0.42 s, just after the sides change; the light grows from 0.4 s; the rarity falls from 0.8
    // s, when the card has settled. A change to the times above must be carried over here.
    flash->run().wait(0.38f).fadeTo(0.8f, 0.04f).fadeTo(0, 0.4f);
    light->run().wait(0.4f).scaleTo(1, 0.4f).ease(Out);
    rarity->run().wait(0.8f).scaleTo(1, 0.15f).ease(In).along().fadeTo(1, 0.15f);
    reveal(0.6f, {{ui->node("heading"), 0.2f}, {ui->node("about"), 0.2f}, {ui->node("skill"), 0.8f}, {ui->node("notice"), 0}});
}

bool qoPubGetHeroWnd::onBack() {
    if (ui->button("btnTouch")->enabled) {
        next();
        // If the next hero's card is asked for within these 0.2 s, the stop in present cancels the
        // hiding, which would otherwise close the new card.
        run().wait(0.2f).then([this] { hide(false); });  // once he stands: else what lies behind both would flash up between them
    }
    return true;
}

// ---- Himself

class qoPubGetNewHeroWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& award, const Call& closed, bool bottom, bool scroll);
    bool onBack() override;
private:
    void enter(const qoHeroRecord& hero);
    void onTouch();
    void showBottom(bool shown);
    std::optional<Layout> ui;
    Call hideCallback;
    EBarDrawType again;
    // Decides what a tap does: it closes the window for a new hero and brings the fragments for
    // one he has.
    bool owned = false;
};

static Window<qoPubGetNewHeroWnd> stageWindow("PubGetNewHero", Dark);
void showPubGetNewHeroWnd(const Value& award, const Call& closed, bool bottom, bool scroll) {
    stageWindow.show().present(award, closed, bottom, scroll);
}

void qoPubGetNewHeroWnd::init() {
    ui = load("xkbi/pub_heronew.xkbi");
    ui->onTap("btnTouch", [this] { onTouch(); });
    for (auto* sure : {"btnsure", "btnsureTen"}) ui->onTap(sure, [this] { onBack(); });
    ui->onTap("btnAgain", [this] {
        // Closes only if the draw has been accepted; otherwise the window stays with its buttons.
        if (drawInPub(again)) onBack();
    });
    ui->node("light")->run().turnBy(20, 1).repeat();
    ui->node("shadow")->run().scaleTo(0.9f, 1).scaleTo(1, 1).repeat();
}

static void broadcast(const qoHeroRecord& hero) {
    auto text = fmt::format("恭喜玩家[color=0x00FF00]{}[/color]在酒馆获得武将[color={}]{}[/color]！手气不错啊，欧版的！", g_Self->getName(),
                            qoColor::getItemColorHex(hero.quality), hero.name);
    g_Broadcast.refresh(
        {{"ScrollType", EScrollNotifyType::BarHero},
         {"Priority", 1},
         {"Repeat", 1},
         {"Interval", 0},
         {"SysChat", 0},
         {"Content", text},
         {"Tm", std::ceil(kTimeHandler->getServerTime())}});
}

void qoPubGetNewHeroWnd::present(const Value& award, const Call& closed, bool bottom, bool scroll) {
    hideCallback = closed;
    owned = award["bHave"].flag();
    // Must stand before the kind is read below, as it decides which buttons a guided player sees.
    if (g_Guide->isGuiding()) kPubHandler->lastbarWardType = EBarDrawType::DiamondTen;
    EBarDrawType kind = kPubHandler->lastbarWardType;
    again = offerAgain(*ui);
    ui->node("single")->visible = !isTenDraw(kind);
    ui->node("btnsureTen")->visible = isTenDraw(kind);
    auto touch = ui->button("btnTouch");
    touch->enabled = false;
    // Ends the wait of an earlier hero, which could otherwise allow the tap before this one's
    // second is over.
    touch->stop();
    touch->run().wait(1).then([this, &touch = *touch] {
        touch.enabled = true;
        // Keeps the bottom as it is; the call is there for the notice, which may only appear now
        // that the tap works.
        showBottom(ui->node("bottom")->visible);
    });
    // A new hero gets the buttons at once unless he comes from a diamond ten. One already owned
    // starts without them, unless the caller asks, as his fragments are still to be shown.
    showBottom(bottom || (!owned && kind != EBarDrawType::DiamondTen));
    auto& hero = qoHeroTable[award["Id"].num()];
    enter(hero);
    if (scroll && hero.id) broadcast(hero);
}

void qoPubGetNewHeroWnd::enter(const qoHeroRecord& hero) {
    ui->node("hero")->visible = hero.id;
    ui->node("fragments")->visible = false;
    ui->node("fresh")->visible = !owned;
    if (!hero.id) return;
    introduce(*ui, hero);
    // The fragments are filled in now but stay hidden until onTouch exchanges them for the hero.
    ui->get<qoItem>("frag")->refreshAward(
        {ECommonAwardType::HeroFrag, hero.id, qoHeroTable.getHeroStarRate(hero.id, hero.star)}, {.name = true});
    auto avatar = ui->get<qoUIAnimation>("avatar");
    avatar->refreshHeroTemplateId(hero.id);
    avatar->playAnimationOnce("phyattack", "idle");
    g_Audio.playSound(UI_NEWHERO);
}

void qoPubGetNewHeroWnd::showBottom(bool shown) {
    ui->node("bottom")->visible = shown;
    ui->node("notice")->visible = !shown && ui->button("btnTouch")->enabled;  // nobody is invited to a tap that does nothing
}

// For an owned hero a tap never closes the window: it shows the fragments and the buttons, and the
// way out is through those or by going back.
void qoPubGetNewHeroWnd::onTouch() {
    if (!owned) {
        onBack();
        return;
    }
    ui->node("hero")->visible = false;
    ui->node("fragments")->visible = true;
    again = offerAgain(*ui);
    showBottom(true);
}

bool qoPubGetNewHeroWnd::onBack() {
    hide();
    // The mark set by the window of ten is cleared as it is read, so only a hero who interrupted
    // the ten cards leads back to them. Everyone else returns to the tavern.
    if (std::exchange(kPubHandler->backtendraw, false)) resumePubGetTenWnd();
    else backToPub();
    if (kPubHandler->lastbarWardType != EBarDrawType::NormalTen) kPubHandler->lastbarWardType = EBarDrawType::DiamondTen;
    kPubHandler->callBack = kHeroHandler->customHideCallback = {};
    // The member is emptied before the call is made. If the callback presents another hero, his
    // own callback is stored there meanwhile and must not be wiped.
    std::exchange(hideCallback, {})();  // last: it may reveal the next one
    return true;
}
