// One hero passes what he has learnt to another of his aptitude.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "features/bag/price.h"
#include "features/equip/msg_Equip.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/ItemStrip.h"
#include "features/items/needs.h"
#include "heroDisplay.h"
#include "rules/hero/growth.h"
#include <fmt/core.h>

namespace {

// Worked out at each call, so a change of the VIP level counts at once.
int needMoney() { return passingPrice(g_Self->getVipLevel()); }

// Both sides are always set together through showSides, which then asks obstacle() whether the
// button is grey. The same answer stops a tap, so the look of the button and what it does can't
// differ.
class qoHeroChuangongWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
private:
    struct Side {
        void show(const OwnHero& chosen);
        Layout ui{"xkbi/tb_hero_chuangong.xkbi"};
        OwnHero hero;
    };
    void onAdd(Side& side);
    void onChuangong();
    std::string obstacle() const;  // to the transfer; "" when there is none
    void showSides(const OwnHero& from, const OwnHero& to);
    void showPrice();
    void showDone(bool done) {
        ui->node("success")->visible = done;
        ui->node("middle")->visible = !done;
    }

    std::optional<Layout> ui;
    Side left, right;
};

Window<qoHeroChuangongWnd> window("HeroChuangong", FullScreen | Heavy, showHeroChuangong);

void qoHeroChuangongWnd::init() {
    ui = load("xkbi/hero_chuangong.xkbi");
    for (auto [place, side] : {std::pair("left", &left), {"right", &right}}) {
        ui->node(place)->add(side->ui.root());
        // The lambda holds a pointer to a member of the window, not to the loop's variable, so it
        // stays valid as long as the window does.
        side->ui.onTap("btnHero", [this, side = side] { onAdd(*side); });
    }
    // Mirrors the left stand; both sides come from the same layout.
    left.ui.node("stand")->stretchX = -1;
    ui->onTap("btnChuangong", [this] { onChuangong(); });
    sway(*ui->node("arrow"), 6);
    on(Event_HeroChuangongSuccess, [this] { showDone(true); });
}

// Leaves the sign of success alone, so it stays while the heroes are read again after the
// transfer.
void qoHeroChuangongWnd::refresh() {
    showPrice();
    showSides(left.hero.again(), right.hero.again());
}

void qoHeroChuangongWnd::present() {
    showDone(false);
    showPrice();
    showSides({}, {});
}

void qoHeroChuangongWnd::showPrice() {
    int vip = g_Self->getVipLevel();
    // Below 10 the half price is announced, from 10 to 14 only the free transfer, and from 15 that
    // it is free now.
    ui->label("vipNote")->show(vip < 10 ? "(Vip10以上半价)" : vip >= 15 ? "(当前Vip15免费)" : "(Vip15免费)");
    ui->node("cost")->visible = needMoney() > 0;
    showMoney(*ui->digits("price"), {ECommonAwardType::Diamond, 0, needMoney()}, "yellow");
}

void qoHeroChuangongWnd::showSides(const OwnHero& from, const OwnHero& to) {
    left.show(from);
    right.show(to);
    ui->node("btnChuangong")->grey = obstacle().empty() ? AsAbove : Yes;
}

void qoHeroChuangongWnd::Side::show(const OwnHero& chosen) {
    hero = chosen;
    showOnStand(ui, hero);
    ui.node("facts")->visible = bool(hero);
    ui.digits("level")->show(hero.level);
    ui.label("stage")->show(fmt::format("修炼:{}级阶段", hero.stage));
    // Empty slots are dropped first, because the strip needs the number of cells before it fills
    // them.
    Value skills = Value::list();
    for (Value skill : hero.entry["SkillList"])
        if (skill["SkillId"].num() > 0) skills.add(skill);
    ui.get<ItemStrip>("skills")->show(skills.size(), [&](qoItem& cell, int i) {
        cell.refreshSkill(skills[i]["SkillId"].num(), skills[i]["Level"].num());
        cell.setItemLevel(skills[i]["Level"].flag() ? skills[i]["Level"].text() : "");
        cell.name->visible = false;  // too small to be read under so small a cell
    });
}

void qoHeroChuangongWnd::onAdd(Side& side) {
    showDone(false);
    showHeroSelectChuangong(
        {this,
         [this, &side](int id) {
             OwnHero chosen(kHeroHandler->getHeroByTemplateId(id));
             // The chosen hero goes to the side that was tapped, and the other side keeps its own.
             showSides(&side == &left ? chosen : left.hero, &side == &right ? chosen : right.hero);
         }},
        {left.hero.id, right.hero.id});
}

// The first reason found is the one told. Both heroes must be there before their aptitudes and
// stages are compared, and money comes last.
std::string qoHeroChuangongWnd::obstacle() const {
    if (!left.hero || !right.hero) return "请选择需要传功的两个武将";
    if (left.hero.aptitude() != right.hero.aptitude()) return "传功需要双方武将相同资质";
    // Checked both ways: with stages 12 and 3, the second hero must be able to reach 12 and the
    // first one 3.
    for (auto [hero, other] : {std::pair(&left.hero, &right.hero), {&right.hero, &left.hero}})
        if (auto& kind = hero->record(); !canTrainTo(kind, other->stage))
            return fmt::format("{}最多修炼到{}级阶段，无法承接{}的修炼", kind.name, kind.tupo, other->record().name);
    return canPay({{ECommonAwardType::Diamond, 0, needMoney()}}) ? "" : "钻石不足";
}

void qoHeroChuangongWnd::onChuangong() {
    if (std::string reason = obstacle(); !reason.empty()) return showBubble(reason);
    // The price in the question and the two ids are read when their lambdas run, not when the
    // button is tapped.
    askToPay([] { return fmt::format("确认花费{}钻石进行武将传功?", needMoney()); },
             {this, [this] { WS_Hero_Chuangong_Req(left.hero.id, right.hero.id); }});
}

}

void showHeroChuangong() { window.show().present(); }
