// Knowledge: each study adds to a hero's initiative, each level to his attributes.
#include "client/ui/bubble.h"
#include "detail.h"
#include "features/hero/msg_Hero.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/growth.h"
#include <fmt/core.h>

namespace {

// lesson finds the record for the hero's present knowledge level, and price, obstacle and the
// shown gains all rest on it, so after a study they follow the hero without any state kept here.
// fill draws from it and offers the button only when nothing stands in the way.
class qoHeroDetailWnd_Knowledge : public HeroPanel {
public:
    qoHeroDetailWnd_Knowledge() : HeroPanel("xkbi/heroDetail_Knowledge.xkbi") {
        onTap("btnStudy", [this] { onStudy(); });
    }
private:
    void fill() override;
    void showGains();
    void onStudy();
    const qoHeroKnowledgeRecord& lesson() const {
        return qoHeroKnowledgeTable.at(hero.record().knowledgeId, bounded(hero.info["KnowledgeLevel"]));
    }
    // It is the hero's stage that counts here, not his level. An empty text means that he may
    // study.
    std::string obstacle() const {
        return hero.stage < lesson().needMainLv ? fmt::format("需要武将修炼突破至{}级", lesson().needMainLv) : "";
    }
    std::vector<Award> price() const;
};

std::vector<Award> qoHeroDetailWnd_Knowledge::price() const {
    auto parts = lesson().item;
    parts.push_back({ECommonAwardType::Gold, 0, lesson().gold});
    return parts;
}

void qoHeroDetailWnd_Knowledge::fill() {
    auto& now = lesson();
    ui.root()->visible = now.id;
    // A record with id 0 means that there is nothing to learn for this hero. The whole panel is
    // hidden, and leaving here keeps the steps below from working with that record.
    if (!now.id) return;
    int points = hero.info["KnowledgeExp"].num();
    // The end is judged by points, not by level, so studying can go on within the last level until
    // its points are full.
    bool top = points >= qoHeroKnowledgeTable.getMaxExpById(now.id);
    showGains();
    ui.digits("level")->show(now.knowledgeLv);
    ui.digits("nowLevel")->show(now.knowledgeLv);
    // Below the top, !top adds one: level 4 is followed by 5, while at the top both numbers read
    // 4.
    ui.digits("nextLevel")->show(now.knowledgeLv + !top);
    // The badge goes by level instead, so it is already hidden on the last level, even while
    // points are still missing there.
    ui.node("nextBadge")->visible = now.knowledgeLv < qoHeroKnowledgeTable.getMaxLvById(now.id);
    ui.label("points")->show(fmt::format("先攻：{}/{}", points, now.upgradeNum));
    ui.label("description")->show(fmt::format("每次增加{}点先攻，PVP是先攻高的一方先动。", now.speedIncrease));
    // The cast keeps the fraction: 30 of 120 points fill a quarter, where whole numbers would give
    // 0. At the top a fixed value replaces the division.
    ui.bar("bar")->show(top ? 0.99 : double(points) / now.upgradeNum);
    ui.get<Costs>("costs")->show(top ? std::vector<Award>() : price());
    ui.label("limit")->show(top ? "已达最高学识" : obstacle());
    // The label set just above decides this, so the order matters: the button shows only when
    // neither the top nor an obstacle has put text there.
    ui.node("btnStudy")->visible = ui.label("limit")->text.empty();
    ui.node("summit")->visible = top;
}

void qoHeroDetailWnd_Knowledge::showGains() {
    auto& now = lesson();
    auto attrs = getHeroAttributeTable(hero.entry);
    ui.rows("attrs")->fill(int(now.attrIncrease.size()), [&](const Layout& row, int i) {
        // The record says which attributes get a row, while the gain is looked up by id, level and
        // type. A gain of 0 leaves its place empty.
        int type = now.attrIncrease[i].type, gain = qoHeroKnowledgeTable.getAttrById(now.id, now.knowledgeLv, type);
        row.image("icon")->show(fmt::format("image/herodetail/knowledge/knowledge_attr{}.png", type));
        row.label("name")->show(getItemPropStr(type));
        row.digits("value")->show(attrs.at(type));
        row.digits("gain")->show(gain > 0 ? fmt::format("+{}", gain) : "");
    });
}

void qoHeroDetailWnd_Knowledge::onStudy() {
    constexpr int once = 1;
    // The stage is tested before the price, so a hero who lacks both hears about the stage first.
    if (!obstacle().empty()) return showBubble(obstacle());
    if (affords(price())) WS_Hero_Knowledge_Req(hero.id, once);
}

}

Ref<HeroPanel> createHeroDetailWnd_KnowledgePanel() { return make<qoHeroDetailWnd_Knowledge>(); }
