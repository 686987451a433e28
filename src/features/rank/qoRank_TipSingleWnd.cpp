// A hero at a glance, the player's own or another's: skills, equipment, attributes, and his servants while a finger asks for them.
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/heldCard.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/quality.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/windows/heroDisplay.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/qoFormation.h"
#include "rank.h"
#include "rules/hero/bonds.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Fills one popup from a single hero record. showRankTipSingleWnd shows the window and then calls
// present, which keeps the record in heroDetail and has showWho, showBelongings and showAttributes
// fill in their parts from it. The servants are filled later, when their button is held, and
// onDetail trades the popup for the full hero window. Tables looked up by template id supply what
// is not read from the record, such as rarity, country and attack type.
class qoRank_TipSingleWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& hero, bool fromFormation);
private:
    int templateId() const { return heroDetail["HeroBaseInfo"]["TemplateId"].num(); }
    void showWho();
    void showBelongings();
    void showAttributes();
    void showServants();
    void onDetail();
    std::optional<Layout> ui;
    // Kept beyond present because showServants and onDetail run on later touches and read it then.
    Value heroDetail;
};

static Window<qoRank_TipSingleWnd> window("RankTipSingle", Dark | Outside);
void showRankTipSingleWnd(const Value& hero, bool fromFormation) { window.show().present(hero, fromFormation); }

void qoRank_TipSingleWnd::init() {
    ui.emplace(load("xkbi/rank_tipsingle.xkbi"));
    ui->get<qoItem>("hero")->setNeedTip(false);
    openWhileHeld(*ui->button("btnServant"), ui->node("servants"), [this] { showServants(); });
    ui->onTap("btnDetail", [this] { onDetail(); });
}

void qoRank_TipSingleWnd::present(const Value& hero, bool fromFormation) {
    heroDetail = hero;
    // The window is already shown when present is called, so an empty record has to close it
    // again.
    if (!hero) return hide();
    // Level 6 is the first to get the button, and then only for a hero opened from a formation.
    ui->button("btnDetail")->visible = fromFormation && g_Self->getLevel() > 5;
    ui->node("servants")->visible = false;  // of the hero before him
    showWho();
    showBelongings();
    showAttributes();
}

void qoRank_TipSingleWnd::showWho() {
    Value info = heroDetail["HeroBaseInfo"];
    ui->get<qoItem>("hero")->refreshHero(info);
    ui->digits("fv")->show(info["FV"].real());
    auto* kind = qoHeroTable.find(templateId());
    if (!kind) return echo(fmt::format("error hero template id: {}", templateId()));
    // AwakeLevel raises the number of the picture: rarity 3 with AwakeLevel 2 gives
    // herodetail_rarity5.png. The clamp counts a level above 9 as 9 and a negative one as 0.
    ui->image("rarity")->show(
        fmt::format("image/herodetail/herodetail_rarity{}.png", kind->rarity + std::clamp(info["AwakeLevel"].num(), 0, 9)));
    ui->image("country")->show(qoIconHelper::getHeroCountryBgAndText(kind->country).tag);
    ui->image("type")->show(qoIconHelper::getHeroTypeIconPath(kind->heroType));
    auto [text, color] = heroName(info);
    ui->label("name")->show(text);
    colorByQuality(*ui->label("name"), color);
}

void qoRank_TipSingleWnd::showBelongings() {
    std::vector<Value> skills, worn;
    for (Value skill : heroDetail["SkillList"])
        if (skill["SkillId"].num() > 0) skills.push_back(skill);
    for (Value piece : heroDetail["EquipList"]) worn.push_back(piece);
    // Stable, so pieces of equal EEquipType keep the order they have in the record.
    std::ranges::stable_sort(worn, {}, [](const Value& piece) { return piece["EEquipType"].num(); });
    ui->get<ItemStrip>("skills")->show(int(skills.size()), [&](qoItem& cell, int i) {
        cell.refreshSkill(skills[i]["SkillId"].num(), skills[i]["Level"].num());
    });
    ui->get<ItemStrip>("equips")->show(int(worn.size()), [&](qoItem& cell, int i) { cell.refreshEquip(worn[i]["Equip"]); });
    ui->node("unarmed")->visible = worn.empty();
}

void qoRank_TipSingleWnd::showAttributes() {
    using Type = EAttrType;
    static constexpr std::pair<const char*, int> shown[] = {
        {"force", Type::Force},
        {"intelligence", Type::Intelligence},
        {"tili", Type::Tili},
        {"hp", Type::HP},
        {"physicDefend", Type::PhysicDefend},
        {"magicDefend", Type::MagicDefend},
        {"violent", Type::Violent},
        {"tough", Type::Tough},
        {"hit", Type::Hit},
        {"dodge", Type::Dodge},
        {"pierce", Type::PierceDamage},
        {"block", Type::Block}};
    auto values = getHeroAttributeTable(heroDetail);
    for (auto [control, type] : shown) ui->digits(control)->show(values[type]);
    // One control serves both kinds of attack, so the label and the number must follow the same
    // flag.
    bool magic = qoHeroTable[templateId()].attackType == EAttackType::Magic;
    ui->label("attackName")->show(magic ? "法攻:" : "物攻:");
    ui->digits("attack")->show(values[magic ? Type::MagicAttack : Type::PhysicAttack]);
}

void qoRank_TipSingleWnd::showServants() {
    static constexpr const char* names[] = {"", "力量", "智力", "体力"};
    auto* row = qoHeroServantTable.find(templateId());
    Value partners = heroDetail["PartnerInfo"];
    bool any = false;
    for (int slot = 0; slot < 3; slot++) {
        // Without a row in qoHeroServantTable each slot counts as empty, and the continue below is
        // taken before row is dereferenced.
        int servant = row ? partners["PartnerList"][slot].num() : 0;
        auto line = ui->label(fmt::format("servant{}", slot + 1));
        line->visible = servant > 0;
        if (!line->visible) continue;
        any = true;
        // The clamp keeps type within the four entries of names. With type 2 and an entry of
        // PartnerAttr whose first value is 2 and third 35, the line ends in "智力 +35"; without a
        // matching entry the gain stays 0.
        int type = std::clamp(row->slots[slot].attrType.number, 0, 3), gain = 0;
        for (Value attr : partners["PartnerAttr"])
            if (attr[0].num() == type) gain = attr[2].num();
        line->show(fmt::format("{}  {} +{}", qoHeroTable[servant].name, names[type], gain));
    }
    ui->node("noServant")->visible = !any;
    ui->node("servants")->visible = true;
}

void qoRank_TipSingleWnd::onDetail() {
    bool working = kFormation->isInFormation(templateId());
    Value heroes = Value::list();
    for (auto& hero : working ? kHeroHandler->getWorkHeros() : kHeroHandler->getNoUseHeros()) heroes.add(hero);
    // hide comes before top() so that the window beneath is found, and top() before
    // showHeroDetailWnd so that the new window is not taken for it.
    hide();
    qoBaseWnd* formation = g_Scene->top();
    showHeroDetailWnd(heroDetail, heroes, working ? EHeroTabType::Battle : EHeroTabType::UnUse);
    if (formation && formation->traits & FullScreen) formation->giveWay();
}
