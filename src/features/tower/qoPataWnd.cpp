// The tower: the player's figure on the ledge that he has reached, and what waits there: an opponent, buffs or cards. The way up
// winds from side to side, so even layers are the mirror of odd ones.
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/qoFunHelper.h"
#include "features/city/rest.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/embattle.h"
#include "features/lineup/lineup.h"
#include "features/rank/rank.h"
#include "features/rank/standings.h"
#include "features/task/claimed.h"
#include "features/tips/tips.h"
#include "msg_Pata.h"
#include "offers.h"
#include "qoPataHandler.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/task/qoTargetTaskTable.h"
#include "rules/tower/qoPataTables.h"
#include "tower.h"
#include <fmt/core.h>
#include <optional>
#include <tuple>

// Places on an odd layer, where he comes from the left and leaves by the stairs on the right.
static constexpr Point wayIn{-120, 190}, standing{290, 190}, guardPlace{1010, 200}, stairsFoot{1210, 215}, stairsTop{1600, 470};
// The world moves by ledgeHeight for one climb; revealStep is the wait between two parts of a
// layer.
static constexpr float ledgeHeight = 720, revealStep = 0.25f;

// present() and refresh() both lead through enterLayer(), which settles the side, to showNode(),
// which draws what waits there. A tap on the way up only sends a request; the climb starts with
// Event_Pata_NextLayerAck and ends in refresh(). The walker's running action doubles as the lock
// against further taps.
class qoPataWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    // True while he walks to the opponent or climbs. onFight(), onSweep() and onGoOn() do nothing
    // during that time.
    bool isPerforming() const override { return walker->running(); }
private:
    // Turns a place on an odd layer into one on the present layer. With a width of 1280, the
    // standing place at 290 becomes 990 on an even layer.
    float across(float x) const { return mirrored ? width - x : x; }
    Value cards() const { return kPataHandler->part("AwardLayerInfo")["AwardLayerInfo"]; }
    void enterLayer();
    void hideNode();
    void showNode();
    std::vector<Ref<Node>> showFight();
    std::vector<Ref<Node>> showBuffs();
    std::vector<Ref<Node>> showAwards();
    void showNotice();
    void showRest();
    void updateFirstPanel();
    void appear();
    void showParts();
    void onFight();
    void onSweep();
    void onGoOn();
    void onGoOnResult();
    void onRank();

    std::optional<Layout> ui;
    Ref<qoUIAnimation> hero;
    Ref<Node> walker, world;  // he and his shadow; the ledges, on which he stands
    // Set only in enterLayer(), so across() keeps to the old side until then, even if the snapshot
    // already names the next layer.
    bool mirrored = false;
    std::vector<Ref<Node>> parts;  // of his layer, in the order in which they appear
    int there = 0;                 // how many of them have
    int shownLayer = 0;            // on which that has begun
};

static Window<qoPataWnd> window("Pata", FullScreen, showPataWnd);
void showPataWnd() { window.show().present(); }

// Asking also tells the player, so the silent checks such as isPerforming() come before it.
static bool isAsleep() { return tellRest(EFuncType::Pata); }
static void turnCard(int card) {
    if (!isAsleep()) WS_Pata_GetAward_Req(card);
}

static void tellAfterFight(const char* text) {
    // The events are not the tower's own, so the mode is checked. It may be null, too.
    if (g_CombatSystem.mode && g_CombatSystem.mode->type == COMBAT_TYPE_PATA) showBubble(text);
}

void qoPataWnd::init() {
    ui.emplace(load("xkbi/pata.xkbi"));
    hero = ui->get<qoUIAnimation>("hero");
    walker = ui->node("walker");
    world = ui->node("world");
    // Forgetting the layer makes the parts appear one by one again each time the window is shown,
    // even on the same layer.
    showCB = [this] { shownLayer = 0; };
    bindHeldBuffs(*ui);
    for (auto* button : {"btnFight", "btnGuard"}) ui->onTap(button, [this] { onFight(); });
    ui->onTap("btnSweep", [this] { onSweep(); });
    ui->onTap("btnGoOn", [this] { onGoOn(); });
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_DailyFuben_Pata); });
    ui->onTap("btnScoreAward", showPataScoreAwardWnd);
    ui->onTap("btnFirstAward", showPataFirstAwardWnd);
    ui->onTap("btnRank", [this] { onRank(); });
    ui->button("btnRank")->visible = !g_IOSTSCheck;
    on(Event_Pata_NextLayerAck, [this] { onGoOnResult(); });
    on(Event_BalanceOver_Win, [] { tellAfterFight("恭喜您获得胜利！不要停下脚步，后面还有更多奖励等待着您。"); });
    on(Event_BalanceOver_Lose, [] { tellAfterFight("很遗憾！您失败了，不要灰心，提升战力后再来挑战。"); });
}

void qoPataWnd::present() {
    // A walk still under way has to end before refresh() puts him back on his standing place, or
    // it would carry him off again.
    walker->stop();
    ui->node("held")->visible = false;
    refresh();
}

void qoPataWnd::refresh() {
    // onFight() hides the button for the walk; this brings it back however the walk ended.
    ui->button("close")->visible = true;
    // This must come before across() is used, as it decides the side.
    enterLayer();
    walker->put(across(standing.x), standing.y);
    hero->refreshHeroTemplateId(g_GameData["BaseInfo"]["HeadId"].num());
    hero->play("idle", true);
    showNode();
}

// Gives the ledge its side and takes back the shift of the last climb. The world is stopped first,
// so that no move still running changes y again. The next ledge gets the opposite stretch, since
// it stands for a layer of the other parity: on layer 4 the ledge is mirrored and the next one is
// not.
void qoPataWnd::enterLayer() {
    mirrored = kPataHandler->getLayer() % 2 == 0;
    world->stop();
    world->y = 0;
    ui->node("ledge")->stretchX = ui->node("figure")->stretchX = mirrored ? -1 : 1;
    ui->node("nextLedge")->stretchX = hero->stretchX = mirrored ? 1 : -1;
}

// ---- What waits on a layer

void qoPataWnd::hideNode() {
    for (auto* name : {"guard", "guardInfo", "btnFight", "btnSweep", "canSweep", "btnGoOn", "offers", "cards", "preview", "summit"})
        ui->node(name)->visible = false;
    // With no parts left, a reveal still due from appear() finds nothing to show while he climbs.
    parts.clear();
}

// Clears the layer, draws what is common to the layer types, then the parts of its own type. The
// order matters: showRest() sets the grey of buttons that showAwards() may grey further, and the
// parts must be known before showParts() decides which of them are visible.
void qoPataWnd::showNode() {
    int layer = kPataHandler->getLayer();
    hideNode();
    ui->digits("layer")->show(layer);
    ui->digits("score")->show(kPataHandler->part("BaseInfo")["DayScore"].num());
    ui->get<Dot>("scoreNotify")->show(kPataHandler->getJiFenNotify());
    ui->node("summit")->visible = kPataHandler->isOnTop();
    ui->node("summit")->x = across(stairsFoot.x + 60);
    showHeldBuffs(*ui);
    showNotice();
    showRest();
    updateFirstPanel();
    // During a sweep the layer stays bare and the window of the sweep's step takes over.
    if (kPataHandler->getSweepStep()) return showPataSaoDangWnd();
    EPataLayerType type = kPataHandler->getLayerType(layer);
    parts = type == EPataLayerType::Fight ? showFight() : type == EPataLayerType::Buff ? showBuffs() : showAwards();
    // showParts() would make the button visible again if it stayed in the list.
    if (kPataHandler->isOnTop()) std::erase(parts, ui->node("btnGoOn"));
    // Only another layer starts the reveal anew. A refresh after a purchase or a turned card keeps
    // the count, so parts already there don't vanish and return.
    if (shownLayer != layer) appear();
    shownLayer = layer;
    showParts();
}

// Five steps are enough for the longest lists, a fight that can be swept and an award layer; with
// shorter ones the last steps change nothing. The steps read the parts when they run, so a refresh
// halfway doesn't break the reveal.
void qoPataWnd::appear() {
    constexpr int Most = 5;
    there = 0;
    // Steps left from an earlier layer would count into this one.
    stop();
    // The waits are 0, 0.25, 0.5, 0.75 and 1, so the first part comes without delay.
    for (int place = 0; place < Most; place++)
        run().wait(revealStep * float(place)).then([this] {
            there++;
            showParts();
        });
}

void qoPataWnd::showParts() {
    // With two there, places 0 and 1 are visible and the rest stay hidden.
    for (int place = 0; place < int(parts.size()); place++) parts[place]->visible = place < there;
}

std::vector<Ref<Node>> qoPataWnd::showFight() {
    Value fight = kPataHandler->part("FightLayerInfo");
    // Without an opponent the layer has no parts, so neither the fight nor the way on is offered.
    if (!fight["PlayerInfo"]) return {};
    int layer = kPataHandler->getLayer(), sweepsTo = kPataHandler->part("BaseInfo")["TodaySaoDangLayer"].num();
    bool beaten = fight["FightResultState"].num() != 0;
    auto figure = ui->get<qoUIAnimation>("figure");
    // A refresh while the opponent falls would start the fall again. The time spent is noted
    // before the card is drawn, and the animation is taken up from there.
    float fallen = figure->playing() == "die" ? figure->spent() : 0;
    showPlayerCard(*ui, fight["PlayerInfo"]["PlayerBaseInfo"]);
    if (beaten) {
        figure->play("die");
        figure->seek(fallen);
    }
    ui->node("guard")->put(across(guardPlace.x), guardPlace.y);
    ui->node("guardInfo")->x = across(guardPlace.x);
    ui->node("btnGuard")->visible = !beaten;
    ui->digits("baseScore")->show(qoPataMatchBossTable[layer].baseScore);
    ui->label("sweepsTo")->show(fmt::format("可扫荡到:{}层", sweepsTo));

    // A beaten opponent stays on the ledge, but the button to fight gives way to the one that
    // leads on.
    std::vector found{ui->node("guard"), ui->node("guardInfo"), ui->node(beaten ? "btnGoOn" : "btnFight")};
    // A sweep must lead past this layer: on layer 8 it is offered with a reach of 12, but not with
    // one of 8.
    if (!beaten && sweepsTo > layer) found.insert(found.end(), {ui->node("btnSweep"), ui->node("canSweep")});
    return found;
}

std::vector<Ref<Node>> qoPataWnd::showBuffs() {
    Rows& offers = *ui->rows("offers");
    // This fills the rows first, as the cells returned below must exist by then.
    showBuffOffers(offers, kPataHandler->part("BuffLayerInfo")["BuffBuyList"], mirrored, WS_Pata_BuyBuff_Req);
    offers.visible = true;
    // The button is no part of the returned list, so it is there at once, and the top has to be
    // checked here instead of in showNode().
    ui->node("btnGoOn")->visible = !kPataHandler->isOnTop();
    return {offers[0].root(), offers[1].root(), offers[2].root()};
}

std::vector<Ref<Node>> qoPataWnd::showAwards() {
    Rows& boxes = *ui->rows("cards");
    showCards(boxes, cards()["BrandList"], kPataHandler->getLayer(), mirrored, turnCard);
    boxes.visible = true;
    ui->get<ItemStrip>("possible")->showAwards(awardsOf(cards()["AwardList"]));
    // Only ever adds grey. showRest() has set the button earlier in showNode(), and run after this
    // it would clear the mark. The grey is for the eye; onGoOn() itself refuses.
    if (!cards()["BrandList"].size()) ui->node("btnGoOn")->grey = Yes;
    return {boxes[0].root(), boxes[1].root(), boxes[2].root(), ui->node("preview"), ui->node("btnGoOn")};
}

// Shows this layer and the four after it. If the tower had 100 layers and he stood on 98, the
// marks would be 98, 99, 100 and two tops without a number. Beyond is tested before the type,
// since a layer without a row reports itself as a fight.
void qoPataWnd::showNotice() {
    ui->rows("ahead")->fill(5, [](const Layout& mark, int i) {
        int layer = kPataHandler->getLayer() + i, type = kPataHandler->getLayerType(layer);
        bool beyond = layer > qoPataLayerBaseTable.number();
        const char* kind = beyond ? "Top" : type == EPataLayerType::Fight ? "Fight" : type == EPataLayerType::Buff ? "Buff" : "Box";
        mark.image("kind")->show(fmt::format("image/pata/pata_layer{}.png", kind));
        mark.label("number")->show(beyond ? "" : fmt::format("{}{}层", i ? "" : "当前", layer));
        mark.label("number")->color(i ? FONT_COLOR_RED : FONT_COLOR_GREEN);
    });
}

void qoPataWnd::showRest() {
    bool resting = rests(EFuncType::Pata);
    for (auto* name : {"btnFight", "btnSweep", "btnGoOn", "cards"}) ui->node(name)->grey = resting ? Yes : AsAbove;
}

void qoPataWnd::updateFirstPanel() {
    ui->get<Dot>("firstNotify")->show(kRedPointHandler->hasTargetTaskRed(ETargetTaskType::Pata));
    // Hidden first, so that the panel stays away when this layer has no first award or it has been
    // claimed.
    ui->node("first")->visible = false;
    for (auto& target : qoTargetTaskTable) {
        if (target.type != ETargetTaskType::Pata || target.param2 != kPataHandler->getLayer() || isTargetClaimed(target.type, target.id))
            continue;
        ui->node("first")->visible = true;
        ui->get<ItemStrip>("firstAwards")->showAwards(target.award);
    }
}

// ---- Where he goes

static void showEmbattlePata(const Value& guard) {
    Embattle fight = against({{"PlayerTipsInfo", guard["PlayerBaseInfo"]}, {"HeroList", guard["HeroList"]}});
    // Sums up what the line-up was drawn for: the layer, the opponent, whether he is beaten and
    // whether a sweep is on.
    auto opponent = [] {
        Value fight = kPataHandler->part("FightLayerInfo");
        return std::tuple(kPataHandler->getLayer(), fight["PlayerInfo"]["PlayerBaseInfo"]["PlayerId"].whole(),
                          fight["FightResultState"].num(), bool(kPataHandler->getSweepStep()));
    };
    fight.refusal = [] { return whyItRests(EFuncType::Pata); };
    // drawnUpFor is worked out once, when the line-up opens, while opponent() is asked again at
    // the press. If one of the four values differs, no request is sent.
    fight.fight = [opponent, drawnUpFor = opponent()] {
        if (opponent() == drawnUpFor) return WS_Pata_FightStart_Req();
        hideEmbattle();  // over night he has come back to the foot, or on a detour he has beaten this one or begun a sweep
        showPataWnd();
    };
    fight.leave = showPataWnd;
    embattle(fight);
}

// He walks up first, and the line-up opens only on arrival. No request is sent from here; that
// happens when the line-up is confirmed.
void qoPataWnd::onFight() {
    if (isPerforming() || isAsleep()) return;
    ui->button("close")->visible = false;
    hero->play("move", true);
    // Stops short of the opponent: 1010 - 190 = 820 and 200 - 20 = 180 on an odd layer, with x
    // mirrored on an even one.
    walker->run().moveTo(across(guardPlace.x - 190), guardPlace.y - 20, 2).then([this] {
        // Read after the walk, not before it, since an answer may have changed the layer
        // meanwhile.
        Value guard = kPataHandler->part("FightLayerInfo")["PlayerInfo"];
        if (g_Scene->top() != this || !guard) return refresh();  // he has turned to something else
        hero->play("idle", true);
        showEmbattlePata(guard);
    });
}

void qoPataWnd::onSweep() {
    if (!isPerforming() && !isAsleep()) WS_Pata_StartSaoDang_Req();
}

void qoPataWnd::onGoOn() {
    if (isPerforming()) return;
    bool hasCards = kPataHandler->getLayerType(kPataHandler->getLayer()) == EPataLayerType::Award;
    // Only an award layer demands a turned card, and hasTurnedCard() tells him if it is missing.
    // The scene stays as it is until the answer comes.
    if (!isAsleep() && (!hasCards || hasTurnedCard(cards()["BrandList"]))) WS_Pata_NextLayer_Req();
}

// He climbs the stairs out of sight while the next ledge comes down, and enters it from the same side.
void qoPataWnd::onGoOnResult() {
    hideNode();
    hero->play("move", true);
    // The ledge comes to rest after 2.4 + 1.5 = 3.9, the walker's climb takes 2.2 + 1.2 + 0.6 = 4.
    // So the world has arrived before enterLayer() sets y back to 0; change one of these times and
    // the others must follow, or the picture jumps.
    world->run().wait(2.4f).moveTo(0, -ledgeHeight, 1.5f).ease(InOut);
    walker->stop();
    walker->run().moveTo(across(stairsFoot.x), stairsFoot.y, 2.2f).moveTo(across(stairsTop.x), stairsTop.y, 1.2f).wait(0.6f).then([this] {
        // From here on across() works for the new side. Up to this point he has to use the old
        // one, on whose stairs he climbs.
        enterLayer();
        walker->put(across(wayIn.x), wayIn.y);
        // The new layer's parts are drawn only when he stands in his place, as refresh() follows
        // the walk.
        walker->run().moveTo(across(standing.x), standing.y, 1).then([this] { refresh(); });
    });
}

void qoPataWnd::onRank() {
    // The rank list has a lock of its own, apart from the tower's.
    if (qoFunHelper::isBuildingLockAndTip(EBuildingType::Rank)) return;
    showRankListWnd(ERankTab::Pata);
    giveWay();
}
