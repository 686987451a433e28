// Around the hero: his six slots, his level, and what else can be done with him.
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "detail.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "rules/common/constants.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/growth.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include <fmt/core.h>

namespace {

// What can be done with the hero is decided by functions that return the reason against it as
// text, with an empty text meaning yes. fill greys the buttons by them, and the tap handlers ask
// them again and show the reason in a bubble, so look and behaviour follow one rule. A new
// condition belongs in those functions, not in fill or in a handler.
class qoHeroDetailWnd_Base : public LevelPanel {
public:
    qoHeroDetailWnd_Base();
private:
    void fill() override;
    // A hero whose AwakeLevel tests false counts as awake too, so he gets the same label and the
    // same refusal as one who has awakened.
    bool isAwake() const { return hero.awake || !hero.info["AwakeLevel"]; }
    std::string whyNotAwaken() const;  // "" when he can be
    void onAuto();
    void onAwake();

    std::vector<Layout> slots;
};

qoHeroDetailWnd_Base::qoHeroDetailWnd_Base() : LevelPanel("xkbi/heroDetail_Base.xkbi") {
    for (const char* place : {"equipWeapon", "equipArmor", "equipMount", "equipCloak", "equipBook", "equipMagic"})
        ui.node(place)->add(slots.emplace_back("xkbi/tb_hero_equipslot.xkbi").root());
    // These handlers hold the panel, not a hero, so they can be tied once here and a tap still
    // acts on whoever is shown at that moment.
    onTap("btnAddExp", [this] { showHeroDetailAddExpWnd(hero.entry); });
    onTap("btnAuto", [this] { onAuto(); });
    onTap("btnSwapAllequip", [this] { showHeroSelectSwapEquip(hero.entry); });
    onTap("btnAwake", [this] { onAwake(); });
    onTap("btnSatisfy", [this] { showHeroDetailSatisfyWnd(hero.entry); });
    onTap("btnCast", [this] { showHeroExtraAttrWnd(hero.entry); });
    onTap("btnFashion", [this] { showHeroFashionWnd(hero.id); });
    onTap("btnComment", [this] {
        playClickVoice(hero.record());
        openComments(hero.id);
    });
}

// One piece that can rise is enough for an empty answer. If none can but some piece is below the
// player's level, the reason given is lack of gold; if no piece is below it, or he wears none,
// there is nothing to upgrade.
std::string whyNotUpgrade(const OwnHero& hero) {  // what he wears; "" when a piece can rise
    bool below = false, canRise = false;
    for (Value worn : hero.entry["EquipList"]) {
        below |= worn["Equip"]["Level"].num() < g_Self->getLevel();
        canRise |= kHeroHandler->equipCanUpgrade(worn);
    }
    return canRise ? "" : below ? "金币不足" : "没有可升级的装备";
}

// What the upgrade of all that he wears would cost; nothing when none can rise. With less gold it goes only that far.
std::string upgradeOffer(const OwnHero& hero) {
    if (!whyNotUpgrade(hero).empty()) return "";
    double gold = 0;
    // Each piece is priced from its present level up to the player's level, so the sum is that of
    // the full upgrade even when the gold covers only a part.
    for (Value worn : hero.entry["EquipList"])
        gold += equipUpgradeCost(worn["Equip"]["TemplateId"].num(), worn["Equip"]["Level"].num(), g_Self->getLevel());
    // Having exactly the sum is enough. With 800 gold against a price of 1000, the second text
    // asks whether to go as far as the gold allows.
    bool enough = g_GameData["Wealth"]["Gold"].real() >= gold;
    return fmt::format(
        fmt::runtime(enough ? "确定花费{}金币升级全身装备吗？" : "升级全身装备需要{}金币，是否用现有的金币尽量升级？"), textOf(gold));
}

void qoHeroDetailWnd_Base::fill() {
    for (int slot = EEquipType::Weapon; slot <= EEquipType::Magic; slot++) showHeroEquipSlot(slots[slot - 1], hero, slot);
    for (const char* banner : {"bannerLeft", "bannerRight"}) ui.image(banner)->show(hallPicture("banner", hero.record().country));
    int need = qoHeroUpgradeTable.getHeroUpgradeNeedExp(hero.level);
    showLevel(hero.level, hero.exp, need);
    ui.label("exp")->show(fmt::format("{}/{}", hero.exp, need));
    // At the highest level there is no more exp to collect, so the button and the numbers go
    // together.
    ui.node("btnAddExp")->visible = ui.node("exp")->visible = hero.level < qoPlayerUpgradeTable.maxLevel();
    ui.label("awake")->show(isAwake() ? "已觉醒" : "觉醒");
    ui.node("btnAwake")->grey = whyNotAwaken().empty() ? AsAbove : Yes;
    ui.node("btnAuto")->grey = whyNotUpgrade(hero).empty() ? AsAbove : Yes;
}

void qoHeroDetailWnd_Base::onAuto() {
    if (std::string why = whyNotUpgrade(hero); !why.empty()) return showBubble(why);
    // The offer is passed as a function, not as finished text, and each call works it out from
    // shown.again(). It can therefore come out differently from the first time, or empty once no
    // piece can rise. The hero and his id are copies, so the question stays with him when the
    // panel moves on.
    askToPay([shown = hero] { return upgradeOffer(shown.again()); }, {this, [id = hero.id] { WS_Hero_FastUpgradeEquip_Req(id); }});
}

// The order settles which reason is heard when several apply: a hero not yet open for awakening is
// told so and not sent off to gather stars. Having exactly OPEN_AWAKE_STAR stars is enough.
std::string qoHeroDetailWnd_Base::whyNotAwaken() const {
    if (isAwake()) return "该武将已觉醒";
    if (!hero.record().openAwaken) return "此武将尚未开放觉醒";
    return hero.star < OPEN_AWAKE_STAR ? fmt::format("只有不低于{}星的武将可以觉醒", OPEN_AWAKE_STAR) : "";
}

void qoHeroDetailWnd_Base::onAwake() {
    std::string why = whyNotAwaken();
    if (why.empty()) showHeroAwakeWnd(hero.entry);
    else showBubble(why);
}

}

Ref<LevelPanel> createHeroDetailBasePanel() { return make<qoHeroDetailWnd_Base>(); }
