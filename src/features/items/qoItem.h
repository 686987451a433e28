// The square cell that shows one thing: an award, an item, a hero, a piece of equipment, a skill. Its frame tells the grade.
// A finger on it shows what it is; in a layout it is <item name="award1" at="40,60" size="110,110"/>,
// with ground="paper" where its name stands on paper.
//
//   ui.get<qoItem>("award1")->refreshAward({ECommonAwardType::Item, 2001, 20});
//   cell->refreshHero(entry["HeroBaseInfo"]);
#pragma once
#include "base/Value.h"
#include "client/ui/effects.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

class qoItem : public Button {
public:
    struct Shown {
        bool name = false, count = true, rarity = false, stars = false;
    };
    explicit qoItem(float size = 110);

    void refreshAward(const Award& award, Shown what);
    void refreshAward(const Award& award) { refreshAward(award, Shown()); }
    void refreshAward(const Value& award) { refreshAward({award["Type"].num(), award["Id"].num(), award["Count"].num()}); }
    void refreshHero(const Value& hero, bool rarity = false);  // a HeroBaseInfo
    void refreshNpc(int hero, int quality, int level);
    void refreshEquip(const Value& equip, int hero = 0, int subType = 0);
    void refreshSkill(int skill, int level);
    void refreshOther(std::string_view picture, std::string_view count = {});  // an empty slot, any picture

    void setItemNumber(std::string_view text);
    void setItemLevel(std::string_view text);
    void setItemCanCompose(int item);
    void showCompose(bool can);                              // the mark of what can be made at once
    void setShowGetWay(int item, const Award& wanted = {});  // a tap tells where it comes from, in place of what it is
    void setNeedTip(bool tip) { needTip = tip; }
    void fadeOut(float seconds);
    // one that does nothing lets a finger through
    bool press(const Touch& touch) override { return (needTip || tap || hold || down) && Button::press(touch); }

    const Ref<Image> icon;
    const Ref<Label> name;
    const Ref<Stars> stars;
    bool tapTip = false;  // the tip opens with a tap, and not while a finger rests on it
private:
    void plain(std::string_view frame, std::string_view picture, bool round);
    void bindTip(Function<void()> show);

    const Ref<Label> count, level;
    const Ref<Image> rarity, frag, compose;
    bool needTip = true;
};
