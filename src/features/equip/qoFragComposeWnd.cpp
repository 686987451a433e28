// Fragments become a whole: a piece of equipment, for gold, or a hero. It stays open while fragments of the piece are left.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "equip.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "msg_Equip.h"
#include "qoEquipFragHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/qoHeroTable.h"
#include <fmt/core.h>
#include <optional>

// present takes the fragments and draws everything from them; refresh looks the same id up in the
// player's data again and either presents what it finds or closes the window. Apart from the
// layout, fragData and ofHero are the whole state, and what is needed is worked out from them at
// each call.
class qoFragComposeWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Value& frag, ELinkType type);
private:
    // The fragment and what it becomes share this id: it finds the one in the player's lists and
    // the other in the tables.
    int id() const { return fragData["TemplateId"].num(); }
    int needed() const {
        return ofHero ? kHeroFragHandler->getHeroComposeNeeds(id()).needFrag : kEquipFragHandler->getEquipComposeNeeds(id()).frags;
    }
    bool isComplete() const { return fragData && fragData["Count"].num() >= needed(); }
    void onCompose() const;

    std::optional<Layout> ui;
    Value fragData;
    bool ofHero = false;
};
static Window<qoFragComposeWnd> window("FragCompose", Dark | Outside);
void showFragComposeWnd(const Value& frag, ELinkType type) { window.show().present(frag, type); }

// Who has such a piece already raises it with the same fragments.
static std::string otherUse(const qoItemRecord& item) {
    std::vector<Value> pieces;
    for (Value equip : g_GameData["BagEquipList"]) pieces.push_back(equip);
    // Of each hero only the place in which this kind of piece is worn matters.
    for (Value hero : g_GameData["HeroList"]) pieces.push_back(hero["EquipList"].find("EEquipType", item.subType)["Equip"]);
    for (auto& piece : pieces) {
        // The step depends on the quality that the owned piece has reached, not on the one in its
        // record. The first piece that has a step decides, and the bag comes before the heroes.
        int quality = piece["Quality"].num();
        if (itemOf(piece).id != item.id || !item.qualityUpgradeId || quality >= EItemQuality::MaxNum) continue;
        if (auto* step = qoEquipQualityUpgradeTable.find(item.qualityUpgradeId, quality))
            return fmt::format("已有此装备，它进阶需要{}个碎片。", step->frag);
    }
    return "";
}

void qoFragComposeWnd::init() {
    ui = load("xkbi/fragCompose.xkbi");
    ui->onTap("compose", [this] { onCompose(); });
}

void qoFragComposeWnd::present(const Value& frag, ELinkType type) {
    using Type = ECommonAwardType;
    // These two come first, since id and needed below read them.
    fragData = frag;
    ofHero = type == ELinkType::Hero;
    ui->get<qoItem>("frag")->refreshAward({ofHero ? Type::HeroFrag : Type::EquipFrag, id()});
    ui->get<qoItem>("whole")->refreshAward({ofHero ? Type::Hero : Type::Item, id()});
    ui->label("name")->show(ofHero ? qoHeroTable[id()].name : qoItemTable[id()].name);
    ui->label("name")->color(
        ofHero ? qoColor::getHeroNameColor(qoHeroTable[id()].quality) : qoColor::getItemColor(qoItemTable[id()].quality));
    showNeed(*ui->digits("count"), frag["Count"].num(), needed());
    ui->node("money")->visible = !ofHero;
    showNeed(*ui->digits("price"), {Type::Gold, 0, kEquipFragHandler->getEquipComposeNeeds(id()).gold});
    ui->label("otherUse")->show(ofHero ? "" : otherUse(qoItemTable[id()]));
    ui->node("compose")->grey = isComplete() ? AsAbove : Yes;
}

void qoFragComposeWnd::onCompose() const {
    // Tested here as well as for the grey of the button; just as many as are needed will do.
    if (isComplete()) {
        if (ofHero) WS_HeroFrag_Compose_Req(id());
        else WS_Equip_Compose_Req(id());
    }
}

void qoFragComposeWnd::refresh() {
    // A hero who has joined closes the window even if fragments of him are left. A piece closes it
    // when its fragments are no longer in the list.
    bool joined = ofHero && kHeroHandler->hasHeroByTemplateId(id());
    Value left = joined ? Value() : g_GameData[ofHero ? "HeroFragList" : "EquipFragList"].find("TemplateId", id());
    if (left) present(left, ofHero ? ELinkType::Hero : ELinkType::Equip);
    else hide();
}
