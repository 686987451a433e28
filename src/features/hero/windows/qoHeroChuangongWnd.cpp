// One hero passes what he has learnt to another of his aptitude.
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/bag/price.h"
#include "features/equip/msg_Equip.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/ItemStrip.h"
#include "heroDisplay.h"
#include "rules/hero/growth.h"
#include <fmt/core.h>

namespace {

int needMoney() { return passingPrice(g_Self->getVipLevel()); }

class qoHeroChuangongWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh();
private:
    struct Side {
        void show(const OwnHero& chosen);
        Layout ui{"xkbi/tb_hero_chuangong.xkbi"};
        OwnHero hero;
    };
    void onAdd(Side& side);
    void onChuangong();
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
        side->ui.onTap("btnHero", [this, side = side] { onAdd(*side); });
    }
    left.ui.node("stand")->stretchX = -1;
    ui->onTap("btnChuangong", [this] { onChuangong(); });
    sway(*ui->node("arrow"), 6);
    on(Event_HeroChuangongSuccess, [this] {
        showDone(true);
        for (Side* side : {&left, &right}) side->show(side->hero.again());
    });
}

void qoHeroChuangongWnd::refresh() {
    int vip = g_Self->getVipLevel();
    showDone(false);
    ui->label("vipNote")->show(vip < 10 ? "(Vip10以上半价)" : vip >= 15 ? "(当前Vip15免费)" : "(Vip15免费)");
    ui->node("cost")->visible = needMoney() > 0;
    ui->digits("price")->show(needMoney());
    for (Side* side : {&left, &right}) side->show({});
}

void qoHeroChuangongWnd::Side::show(const OwnHero& chosen) {
    hero = chosen;
    showOnStand(ui, hero);
    ui.node("facts")->visible = bool(hero);
    ui.digits("level")->show(hero.level);
    ui.label("stage")->show(fmt::format("修炼:{}级阶段", hero.stage));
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
        {this, [&side](int hero) { side.show(OwnHero(kHeroHandler->getHeroByTemplateId(hero))); }}, {left.hero.id, right.hero.id});
}

void qoHeroChuangongWnd::onChuangong() {
    if (!left.hero || !right.hero) return showBubble("请选择需要传功的两个武将");
    if (left.hero.aptitude() != right.hero.aptitude()) return showBubble("传功需要双方武将相同资质");
    if (!canPay({{ECommonAwardType::Diamond, 0, needMoney()}})) return showBubble("钻石不足");
    g_MessageBox.showYesNo(
        fmt::format("确认花费{}钻石进行武将传功?", needMoney()), {this, [this] { WS_Hero_Chuangong_Req(left.hero.id, right.hero.id); }});
}

}

void showHeroChuangong() { window.show().refresh(); }
