// Where area effects stand, and how what skills show fits what they do.
#include "rules/battle/qoEffectTable.h"
#include "rules/battle/randomBattle.h"
#include "support/battle_fixture.h"
#include <set>

namespace {
// look refers to the row in qoEffectTable instead of copying it, so two areas show the same
// picture exactly when the addresses of their looks are equal. The check for rain below depends on
// that.
struct Area {
    ForceType turned;
    Point at;
    const qoEffectRecord& look;
    bool isAt(ForceType side, Point place) const { return turned == side && at == place; }
};
// Stands in for the screen: battle.view points at it, and each callback notes what would have been
// drawn, so a test can judge a turn after it has been played.
struct Eye : qoCombatView {
    void bombEffect(const qoHero&, ForceType turned, Point at, int id) override { seen.push_back({turned, at, qoEffectTable[id]}); }
    void missile(const Missile& missile) override { thrown.push_back(qoEffectTable[missile.effectId].name); }
    void behit(const qoHero& hero, int id) override {
        struck.insert(&hero);
        if (id) shown.push_back(qoEffectTable[id].name);
        // Only the distance along x counts. Without a last attacker the gap is 0, and since reach
        // keeps the smallest gap, one such hit is enough to make it 0.
        double gap = hero.lastAttacker ? std::abs(hero.position.x - hero.lastAttacker->position.x) : 0;
        // An attacker who stands exactly on one of the five places for striking this hero has
        // walked up to him, so however far that place lies, the gap counts as none.
        for (int slot = 0; slot < 5 && gap > 0; slot++)
            if (hero.getBeattackPosition(*hero.lastAttacker, slot) == hero.lastAttacker->position) gap = 0;  // he is seen to come to him
        reach = std::min(reach, gap);
    }
    void instantEffect(const qoHero&, int id, Time) override { shown.push_back(qoEffectTable[id].name); }
    std::vector<Area> seen;
    std::set<const qoHero*> struck;
    std::vector<std::string> thrown, shown;
    double reach = 1000;  // from who strikes to the nearest whom he strikes
};
}

constexpr int Cells[] = {1, 3, 9};  // of the enemies

// Every unit plays its skills before a side in whose middle nobody stands, and once more: some go on from what they have done.
static std::vector<Eye> performances() {
    std::vector<Eye> all;
    for (int unit : unitsWithSkills())
        for (int slot : {0, 1, 2}) {
            Eye eye;
            // Both turns are played on this one field, so what the first leaves on the heroes is
            // still there in the second.
            Field field({{.unit = unit}}, {{.unit = 1, .cell = Cells[0]}, {.unit = 1, .cell = Cells[1]}, {.unit = 1, .cell = Cells[2]}});
            if (!field.left().skill(slot)) continue;
            field.battle.view = &eye;
            for (int time = 0; time < 2; time++) {
                // Emptied in place: the battle's view still points at this same object, and each
                // copy in the result holds a single turn.
                eye = {};
                field.turn(0, slot);
                all.push_back(eye);
            }
        }
    return all;
}

TEST(Areas, StandWhereTheirPicturesAreDrawnFor) {
    using enum ForceType;
    struct {
        int unit, slot;
        ForceType side;
        Point at;
    } cases[] = {
        {3005, 0, Left, {538, 197}},    // Lvmeng
        {3001, 1, Left, {740, 360}},    // Sunquan
        {2012, 1, Right, {722, 347}},   // Weiyan
        {2016, 1, Right, {875, 277}},   // Xingcai
        {3017, 2, Right, {1025, 527}},  // Xusheng
        {3013, 2, Left, {458, 277}},    // Lusu
        {1001, 4, Left, {581, 237}},    // Caocao
    };
    for (auto& c : cases) {
        Eye eye;
        Field field({{.unit = c.unit}}, {{.unit = 1, .cell = 5}});
        field.battle.view = &eye;
        // A hero whose energy is visible begins with all of it, so the case doesn't hang on how
        // much he would have gathered.
        if (field.left().energy.visible) field.left().energy.count = field.left().energy.maxCount;
        field.turn(0, c.slot);
        auto area = std::ranges::find_if(eye.seen, [&](auto& one) { return one.isAt(c.side, c.at); });
        // This must be an ASSERT, since the iterator is dereferenced next. One area that isn't
        // found therefore ends the whole test, with the later cases unplayed.
        ASSERT_NE(area, eye.seen.end()) << c.unit;
        bool rolls = area->look.name.ends_with("横扫"), gathers = area->look.name.ends_with("出手");  // else it strikes where it stands
        // An area short of x = 740 needs a name that says it rolls or gathers. Weiyan's at 722
        // must have one, while Sunquan's at 740 passes by its place alone.
        EXPECT_TRUE(rolls || gathers || c.at.x >= 740) << c.unit << " strikes his own side";
        if (rolls) {
            bool fromGround = area->look.dummy == "root";  // else from the height of a chest
            // Holds both ways. A rolling area at y = 197 must hang on "root", and one at y = 527
            // must not.
            EXPECT_EQ(fromGround, c.at.y < 300) << c.unit << " strikes over their heads";
        }
    }
}

TEST(Areas, WhatFallsOnASideCoversIt) {  // a small one would strike the empty ground
    for (const Eye& eye : performances())
        for (const Area& area : eye.seen) {
            // The same picture at another point in the same turn means that many small ones fall,
            // and then none of them has to cover the side alone.
            auto elsewhere = [&](auto& other) { return &other.look == &area.look && !(other.at == area.at); };
            auto isHis = [&](int cell) { return area.at == getCombatHeroPos(ForceType::Right, cell); };
            bool rains = std::ranges::any_of(eye.seen, elsewhere), strikes = !area.look.name.empty() && !area.look.name.ends_with("起手");
            // Leaves only single striking areas on the right half that stand on none of the three
            // enemies. Those have to be wide enough to reach heroes from the empty ground between
            // them.
            if (area.at.x > 740 && strikes && !rains && std::ranges::none_of(Cells, isHis)) {
                EXPECT_GE(area.look.scale, 1.9) << area.look.name;
            }
        }
}

TEST(Areas, WhatRollsOnMeetsWhomItStrikes) {
    for (int unit : unitsWithSkills())
        for (int slot : {0, 1, 2}) {
            Eye eye;
            Field field({{.unit = unit, .cell = 5}},
                        {{.unit = 1, .cell = Cells[0]}, {.unit = 1, .cell = Cells[1]}, {.unit = 1, .cell = Cells[2]}});
            if (!field.left().skill(slot)) continue;
            field.battle.view = &eye;
            field.turn(0, slot);
            for (const Area& area : eye.seen) {
                // An area that struck all three enemies is passed over, for they stand in
                // different rows and it can't be level with each. struck is a set, so a hero hit
                // twice counts once.
                if (!area.look.name.ends_with("横扫") || eye.struck.size() == std::size(Cells)) continue;
                for (auto* hero : eye.struck) EXPECT_EQ(hero->fixPosition.y, area.at.y) << area.look.name;
            }
        }
}

TEST(Areas, ACharmedHerosBlowIsSeenOnHisFriends) {
    constexpr int Lantern = 19, Sunshangxiang = 3014, Weiyan = 2012;
    // The first entry spells out std::pair because the list's type can't be deduced from bare
    // braces; the others are then converted to it.
    for (auto [unit, slot] : {std::pair(Lantern, 1), {Sunshangxiang, 2}, {Weiyan, 1}}) {
        Eye eye;
        Field field({{.unit = unit}, {.unit = 1, .cell = 5}}, {{.unit = 1}});
        field.left().setState(State::Meihuo, true);
        field.battle.view = &eye;
        field.turn(0, slot);
        EXPECT_FALSE(eye.seen.empty());
        // The lantern is judged by where its area stands, short of x = 740, and the other two by
        // the side it is turned to.
        for (const Area& area : eye.seen) EXPECT_TRUE(unit == Lantern ? area.at.x < 740 : area.turned == ForceType::Left) << unit;
    }
}

TEST(Areas, WhatIsThrownIsDrawnFlying) {
    for (const Eye& eye : performances())
        for (const std::string& name : eye.thrown) EXPECT_TRUE(name.ends_with("飞行")) << name;
}

// Else he would seem to cut the air, and they to fall by themselves.
TEST(Areas, ABladeThatReachesFarIsSeenOnWhomItStrikes) {
    constexpr double ArmsLength = 200;
    for (int unit : unitsWithSkills())
        for (int slot : {0, 1, 2}) {
            Eye eye;
            // Nobody stands in cell 3 here, so a blow that skips the nearer enemies has a long way
            // to go.
            Field field({{.unit = unit, .cell = 5}}, {{.unit = 1, .cell = Cells[0]}, {.unit = 1, .cell = Cells[2]}});
            qoHero& hero = field.left();
            if (!hero.skill(slot) || hero.skill(slot)->form == qoBaseSkill::Death || hero.attackType != EAttackType::Physic) continue;
            field.battle.view = &eye;
            field.turn(0, slot);
            auto reaches = [](auto& name) { return name.ends_with("横扫") || name.ends_with("目标"); };
            // Only a turn that drew no area, no missile and no far-reaching picture is measured;
            // in the others the player sees how the blow gets there.
            if (eye.seen.empty() && eye.thrown.empty() && std::ranges::none_of(eye.shown, reaches)) {
                // With nobody struck, reach would still be its initial 1000 and fail the check, so
                // 0 is taken instead.
                EXPECT_LE(eye.struck.empty() ? 0 : eye.reach, ArmsLength) << hero.name << ", slot " << slot;
            }
        }
}

TEST(Areas, AFireballBurstsOnTheGroundHoweverHighItFlies) {
    constexpr int ZhouyuSP = 3102;
    for (int cell : {1, 2, 3}) {
        Eye eye;
        Field field({{.unit = ZhouyuSP, .cell = cell}}, {{.unit = 1}});
        field.battle.view = &eye;
        field.turn(0, 1);
        // The same point, cell 5 of the enemy's side, is expected from all three of his starting
        // cells.
        Point middle = getCombatHeroPos(ForceType::Right, 5);
        EXPECT_TRUE(std::ranges::any_of(eye.seen, [=](auto& one) { return one.isAt(ForceType::Right, middle); })) << cell;
    }
}

TEST(Areas, BlackDongbaisWhipIsSeenToReachThemAll) {
    Eye eye;
    Field field({{4101}}, {{1, 1}, {1, 5}});
    qoHero& dongbai = field.left();
    // The buff is put on before the view is attached, so nothing it shows on arrival can be taken
    // for the whip.
    field.battle.buffs.createBuff(&dongbai, dongbai, BUFF_TYPE_MISC_HEIHUA, 0, 0, 2);
    field.battle.view = &eye;
    field.turn(0, 0);
    EXPECT_TRUE(std::ranges::any_of(eye.shown, [](auto& name) { return name.ends_with("横扫"); }));
}
