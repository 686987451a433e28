// Where area effects stand.
#include "rules/battle/qoEffectTable.h"
#include "support/battle_fixture.h"

namespace {
struct Eye : qoCombatView {
    void bombEffect(const qoHero&, ForceType turned, Point at, int id) override {
        seen.push_back({turned, at});
        names.push_back(qoEffectTable[id].name);
    }
    std::vector<std::pair<ForceType, Point>> seen;
    std::vector<std::string> names;
};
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
        {2017, 1, Right, {875, 277}},   // Xingcai
        {3017, 2, Right, {1025, 527}},  // Xusheng
        {3013, 2, Left, {458, 277}},    // Lusu
        {1001, 4, Left, {581, 237}},    // Caocao
    };
    for (auto& c : cases) {
        Eye eye;
        Field field({{.unit = c.unit}}, {{.unit = 1, .cell = 5}});
        field.battle.view = &eye;
        if (field.left().energy.visible) field.left().energy.count = field.left().energy.maxCount;
        field.turn(0, c.slot);
        auto area = std::ranges::find(eye.seen, std::pair{c.side, c.at});
        ASSERT_NE(area, eye.seen.end()) << c.unit;
        bool rolls = eye.names[area - eye.seen.begin()].ends_with("横扫");  // else it strikes where it stands
        EXPECT_TRUE(rolls || c.at.x > 740) << c.unit << " strikes his own side";
    }
}

TEST(Areas, AFireballBurstsOnTheGroundHoweverHighItFlies) {
    constexpr int ZhouyuSP = 3102;
    for (int cell : {1, 2, 3}) {
        Eye eye;
        Field field({{.unit = ZhouyuSP, .cell = cell}}, {{.unit = 1}});
        field.battle.view = &eye;
        field.turn(0, 1);
        std::pair middle{ForceType::Right, getCombatHeroPos(ForceType::Right, 5)};
        EXPECT_NE(std::ranges::find(eye.seen, middle), eye.seen.end()) << cell;
    }
}
