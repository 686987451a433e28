// A hero's next quality: what he becomes, and what it takes.
#include "client/ui/bubble.h"
#include "detail.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "rules/hero/growth.h"
#include <fmt/core.h>

namespace {

// All that is shown comes from step, the record for the hero's present quality, which holds the
// level and the price for reaching the next. fill sets the present grade beside the next one and
// offers the button only when there is a next and the level is reached; onStarUpgrade tests level
// and price again before it sends the request.
class qoHeroDetailWnd_Juexing : public HeroPanel {
public:
    qoHeroDetailWnd_Juexing() : HeroPanel("xkbi/heroDetail_Juexing.xkbi") {
        onTap("btnAdvance", [this] { onStarUpgrade(); });
    }
private:
    void fill() override;
    void showGrade(const std::string& which, int quality);
    void onStarUpgrade();
    const qoHeroQualityUpgradeRecord& step() const { return qoHeroQualityUpgradeTable.at(hero.record().qualityUpId, hero.quality); }
    std::vector<Award> price() const;
};

std::vector<Award> qoHeroDetailWnd_Juexing::price() const {
    // A copy of the list, so that adding the gold does not change the table's record.
    auto parts = step().item;
    parts.push_back({ECommonAwardType::Gold, 0, step().gold});
    return parts;
}

void qoHeroDetailWnd_Juexing::showGrade(const std::string& which, int quality) {
    ui.get<qoItem>(which + "Head")->refreshNpc(hero.id, quality, hero.level);
    // The name is made from a small info of id and quality alone, which lets the same function
    // name a grade that the hero does not have yet.
    setHeroName(*ui.label(which + "Name"), {{"TemplateId", hero.id}, {"Quality", quality}});
}

void qoHeroDetailWnd_Juexing::fill() {
    // Reaching heroLvl exactly is enough: at 40, a hero of 39 is too young and one of 40 is not.
    bool top = !hasQualityAbove(hero.record(), hero.quality), young = hero.level < step().heroLvl;
    showGrade("now", hero.quality);
    if (!top) showGrade("next", hero.quality + 1);
    ui.node("arrow")->visible = ui.node("after")->visible = !top;
    layRow({ui.node("before"), ui.node("arrow"), ui.node("after")}, ui.root()->width / 2, 24);
    // Left empty at the highest quality, so no growth is asked for a grade that does not exist.
    std::optional<Triple> next;
    if (!top) next = getHeroGrow(hero.info, hero.star, hero.quality + 1);
    showRise(*ui.rows("growth"), "成长", getHeroGrow(hero.info, hero.star, hero.quality), next);
    ui.get<Costs>("costs")->show(top ? std::vector<Award>() : price());
    // The highest grade goes before the level, so a hero at the top is not told to gain levels.
    ui.label("lbLimitLevel")->show(top ? "已达最高阶" : young ? fmt::format("需要角色{}级", step().heroLvl) : "");
    ui.node("btnAdvance")->visible = !top && !young;
    ui.node("summit")->visible = top;
}

void qoHeroDetailWnd_Juexing::onStarUpgrade() {
    if (hero.level < step().heroLvl) return showBubble("角色等级不足");
    // The whole price, gold included, must be affordable before the request goes out.
    if (affords(price())) WS_Hero_UpgradeQuality_Req(hero.id);
}

}

Ref<HeroPanel> createHeroDetailJuexingPanel() { return make<qoHeroDetailWnd_Juexing>(); }
