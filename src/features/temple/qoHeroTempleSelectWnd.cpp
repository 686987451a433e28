// Chooses the fragments that a room of the temple is offered, of up to five heroes, and shows how far they would raise it.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "features/bag/price.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/temple/qoTempleTable.h"
#include "temple.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Bounds both the slots that refresh draws, "slot1" to "slot5", and what objectionTo lets in, so
// the layout needs a slot for each choice.
constexpr size_t MostChoices = 5;

// The choice lives in chosen, and each change to it ends in refresh, which rereads the room and
// the fragments, drops offers that no longer hold and redraws everything. Nothing is sent to the
// server until onJiSi.
class qoHeroTempleSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void present(ETempleRoomType type);
    void refresh() override;
private:
    // Serves two lists: in heroes the count is what the player owns, in chosen it is what he
    // offers. isMaxStar is worked out for heroes only; in chosen it keeps its default.
    struct Offer {
        int hero = 0, count = 0;
        bool isMaxStar = true;
    };
    void getHeroList();
    void dropSpent();
    void showCard(const Layout& card, const Offer& owned);
    void showProgress() const;
    // Matches by hero alone, so an offer of 3 out of 10 owned fragments still marks the card.
    bool isChosen(const Offer& owned) const { return std::ranges::count(chosen, owned.hero, &Offer::hero); }
    std::string objectionTo(const Offer& owned) const;
    void toggle(const Offer& owned);
    void selectHero(int hero, int count);
    void onJiSi();
    int fragments() const {
        int count = 0;
        for (auto& offer : chosen) count += offer.count;
        return count;
    }
    // The cost is per fragment, not per hero: offers of 3 and 2 fragments cost 5 times
    // templeCost().
    Award price() const { return {ECommonAwardType::Soul, 0, templeCost() * fragments()}; }

    std::optional<Layout> ui;
    std::vector<Offer> heroes, chosen;
    // level and exp are copied from the room's record by refresh; objectionTo and showProgress
    // work from these copies.
    int room = 0, level = 0, exp = 0;
};
static Window<qoHeroTempleSelectWnd> window("HeroTempleSelect", DarkAll);
void showHeroTempleSelectWnd(ETempleRoomType room) { window.show().present(room); }

void qoHeroTempleSelectWnd::init() {
    ui = load("xkbi/heroTempleSelect.xkbi");
    ui->rows("cards")->empty = ui->node("nothing");
    ui->onTap("sacrifice", [this] { onJiSi(); });
    ui->onTap("clear", [this] {
        chosen.clear();
        refresh();
    });
}

void qoHeroTempleSelectWnd::present(ETempleRoomType type) {
    // The room is set first, since refresh looks up its record and filters the heroes by it. The
    // old choice goes because it may hold heroes of another room.
    room = type;
    chosen.clear();
    refresh();
    ui->rows("cards")->scrollTo({});
}

// Lists the roster's heroes of this room's type, of rarity S or above, with at least one fragment.
// Heroes short of full stars are listed too, but showCard gives them no tap.
void qoHeroTempleSelectWnd::getHeroList() {
    heroes.clear();
    for (Value hero : heroRoster.list()) {
        auto& kind = qoHeroTable[hero["HeroBaseInfo"]["TemplateId"].num()];
        int owned = kHeroFragHandler->getHeroFragCount(kind.id);
        if (owned > 0 && kind.rarity >= ERarityType::S && kind.heroType == room)
            heroes.push_back({kind.id, owned, hero["HeroBaseInfo"]["Star"].num() >= MAX_HERO_STAR});
    }
    // Brings the heroes with full stars to the front; within both groups the order of the roster
    // stays.
    std::stable_partition(heroes.begin(), heroes.end(), [](auto& hero) { return hero.isMaxStar; });
}

void qoHeroTempleSelectWnd::dropSpent() {  // fragments that have gone elsewhere
    std::erase_if(chosen, [this](auto& offer) {
        auto owned = std::ranges::find(heroes, offer.hero, &Offer::hero);
        // An offer that is no longer covered goes as a whole and is not cut down: 10 offered with
        // 8 left is dropped, 8 offered with 8 left stays.
        return owned == heroes.end() || owned->count < offer.count;
    });
}

void qoHeroTempleSelectWnd::refresh() {
    Value detail = g_GameData["TempleInfo"].find("RoomType", room);
    // Keeps the level within 0 and maxLevel(), as it is used as an index into qoTempleTable below
    // and in showProgress.
    level = std::clamp(detail["Level"].num(), 0, qoTempleTable.maxLevel());
    exp = detail["Exp"].num();
    // Must run before dropSpent, which measures the offers against the new list. Both come before
    // the slots and the price, which are drawn from what remains in chosen.
    getHeroList();
    dropSpent();
    ui->label("nothing/words")->show(fmt::format("天生S级{}满星后，碎片才能用于祭祀", EHeroTypeDesc[room]));
    ui->rows("cards")->fill(int(heroes.size()), [this](const Layout& card, int i) { showCard(card, heroes[i]); });
    for (size_t i = 0; i < MostChoices; i++) {
        auto slot = ui->get<qoItem>("slot" + std::to_string(i + 1));
        slot->visible = i < chosen.size();
        if (!slot->visible) continue;
        slot->refreshAward({ECommonAwardType::HeroFrag, chosen[i].hero}, {.name = true, .count = false});
        slot->name->show(fmt::format("{}x{}", qoHeroTable[chosen[i].hero].name, chosen[i].count));
        fitWidth(*slot->name, slot->width + 8);
    }
    // The player's level that the temple's present level asks for before it can be raised further.
    // If he is below it, the price gives way to a note with that level.
    int required = qoTempleTable[level].requireLvl;
    showNeed(*ui->digits("cost"), price());
    ui->label("owned")->show(fmt::format("拥有:{}", ownedOf(ECommonAwardType::Soul, 0)));
    ui->node("price")->visible = g_Self->getLevel() >= required;
    ui->label("limit")->show(g_Self->getLevel() >= required ? "" : fmt::format("({}级继续祭祀)", required));
    // Grey only changes the look here, so onJiSi tests the same two conditions again.
    ui->node("sacrifice")->grey = chosen.empty() || !canPay({price()}) ? Yes : AsAbove;
    showProgress();
}

void qoHeroTempleSelectWnd::showCard(const Layout& card, const Offer& owned) {
    auto cell = card.get<qoItem>("cell");
    cell->refreshAward({ECommonAwardType::HeroFrag, owned.hero}, {.name = true});
    cell->setNeedTip(false);
    cell->name->show(owned.isMaxStar ? fmt::format("{}x{}", qoHeroTable[owned.hero].name, owned.count) : "未满星");
    // A card with an objection is grey but keeps its tap, so that toggle can tell the player the
    // reason.
    cell->grey = owned.isMaxStar && objectionTo(owned).empty() ? AsAbove : Yes;
    // Takes a copy of the entry, because heroes is rebuilt at each refresh and a reference into it
    // would not last.
    if (owned.isMaxStar) cell->tap = [this, owned] { toggle(owned); };
    card.image("badge")->show(dutyBadgeOf(owned.hero));
    card.node("tick")->visible = card.node("chosen")->visible = isChosen(owned);
}

void qoHeroTempleSelectWnd::showProgress() const {
    // The share of a level's exp that is filled, 50 of 200 giving 0.25. The cap of 0.9999 keeps a
    // bar from looking complete while the level has not changed.
    auto part = [](double held, int atLevel) { return std::clamp(held / qoTempleTable[atLevel].exp, 0.0, 0.9999); };
    double added = double(heroFragExp()) * fragments();
    // Starts from the present level with the old and the added exp together; the player's level
    // goes in as well. The result is a level and the exp held within it.
    auto reached = qoTempleTable.rise({level, exp + added}, g_Self->getLevel());
    bool any = !chosen.empty();
    ui->digits("level")->show(level);
    ui->digits("nextLevel")->show(any ? reached.level : std::min(level + 1, qoTempleTable.maxLevel()));
    // If the offer reaches a higher level, the exp held now belongs to a level already passed, so
    // its part shrinks to 0 and only the preview shows. Otherwise both are measured against the
    // same level.
    ui->node("held")->stretchX = any && reached.level > level ? 0 : float(part(exp, level));
    ui->bar("preview")->show(any ? part(reached.exp, reached.level) : 0);
    ui->label("exp")->show(
        fmt::format("{}{}/{}", exp, any ? fmt::format("(+{:.0f})", added) : "", qoTempleTable[any ? reached.level : level].exp));
}

// Gives the first reason why the card can't be toggled, or an empty string if it can. showCard
// uses it for the grey and toggle for the bubble, so the two agree.
std::string qoHeroTempleSelectWnd::objectionTo(const Offer& owned) const {
    if (int required = qoTempleTable[level].requireLvl; g_Self->getLevel() < required) return fmt::format("等级{}级可以继续祭祀", required);
    if (level >= qoTempleTable.maxLevel()) return "等级已达最大值";
    // A hero already chosen is exempt from the limit, or with all five slots taken none could be
    // tapped out again.
    return chosen.size() >= MostChoices && !isChosen(owned) ? "熔炼位已满" : "";
}

void qoHeroTempleSelectWnd::toggle(const Offer& owned) {
    if (std::string objection = objectionTo(owned); !objection.empty()) return showBubble(objection);
    // A second tap takes the hero back: erase_if returns how many it removed, and anything but 0
    // means he was chosen.
    if (std::erase_if(chosen, [&](auto& offer) { return offer.hero == owned.hero; })) return refresh();
    // With a single fragment there is no number to ask for.
    if (owned.count == 1) return selectHero(owned.hero, 1);
    // The count arrives after toggle has returned, so the hero's id is copied into the callback.
    Picked counted{this, [this, hero = owned.hero](int count) { selectHero(hero, count); }};
    showDecomposeHeroCountSelcetWnd({{"TemplateId", owned.hero}, {"Count", owned.count}}, counted);
    giveWay();
}

void qoHeroTempleSelectWnd::selectHero(int hero, int count) {
    // Adds without looking for a duplicate or a free slot; toggle has seen to both before the
    // number is asked for.
    chosen.push_back({hero, count});
    refresh();
}

void qoHeroTempleSelectWnd::onJiSi() {
    if (chosen.empty()) return showBubble("没有任何祭祀材料");
    if (!canPay({price()})) return showBubble("玉魂不足");
    Value list = Value::list();
    // Each offer goes out as a pair of hero and count: 3 fragments of hero 12 become {12, 3}.
    for (auto& offer : chosen) list.add(Value::list({offer.hero, offer.count}));
    WS_Temple_Upgrade_Req(room, list);
    hide();
}
