/*
 * Checks the arena's award tables at the edges of their ranges, and the rule sheets by the text
 * they show. For the sheets the fixture gathers the labels below the node "sheet" into one string
 * after a page has been opened, and the tests search that string for what must or must not be
 * there.
 */
#include "features/arena/qoArenaHandler.h"
#include "features/items/qoItem.h"
#include "features/tips/tips.h"
#include "rules/arena/qoArenaTables.h"
#include "rules/common/constants.h"
#include "rules/protocol/addresses.h"
#include "support/game.h"

TEST(ArenaTables, PayForPlaces) {
    // Place 0 is paid like place 1, 15 and 20 are paid alike, and the table ends at 5000.
    struct {
        int place, diamond;
    } daily[] = {{0, 500}, {1, 500}, {15, 200}, {20, 200}, {21, 150}, {5000, 1}};
    for (auto& c : daily) EXPECT_EQ(qoArenaDailyAwardTable.getRecord(c.place)->diamond, c.diamond) << c.place;
    EXPECT_FALSE(qoArenaDailyAwardTable.getRecord(5001));
    struct {
        int old, best;
        double diamond;
    } rises[] = {{5, 3, 350}, {4, 1, 600}, {6000, 5999, 0.02}, {3, 3, 0}, {3, 9, 0}, {102, 100, 7}};
    // Fractions such as 0.02 call for a tolerance; staying at 3 or dropping to 9 brings nothing.
    for (auto& c : rises) EXPECT_NEAR(qoArenaBestRankAwardTable.getBestRankAward(c.old, c.best), c.diamond, 1e-9) << c.old << " " << c.best;
}

struct Rules : Game {
    std::string written() {  // all that the sheet says
        std::string all;
        collect(see<Node>("sheet"), all);
        return all;
    }
    void collect(const Node& node, std::string& all) {
        for (auto& child : node.children()) {
            // The bar after a label keeps its end and the start of the next from being found as
            // one text.
            if (auto* label = dynamic_cast<Label*>(child.get())) all += label->text + "|";
            collect(*child, all);
        }
    }
};

TEST_F(Rules, TellThePlayersPlaceAndWhatItBrings) {
    g_Self = std::make_unique<qoSelf>();
    showRuleArenaWnd();
    EXPECT_EQ(written().find("您的竞技场排名"), std::string::npos);  // not known yet
    kArenaHandler->ArenaBaseInfo = {{"Rank", 15}, {"BestRank", 9}};
    showRuleArenaWnd();
    EXPECT_NE(written().find("您的竞技场排名是15名,"), std::string::npos);
    EXPECT_NE(written().find("历史最高排名：9"), std::string::npos);

    showRuleCipherBoxWnd(ERuleWeixinType::Subject);
    EXPECT_EQ(written().find("3."), std::string::npos);
    showRuleCipherBoxWnd(ERuleWeixinType::CipherBox);
    EXPECT_NE(written().find("3."), std::string::npos);
}

TEST_F(Rules, HaveAPageForEveryFeature) {
    for (int rule = RuleType_World; rule <= RuleType_CrossTurntable; rule++) {
        showRuleWnd(rule);
        EXPECT_NE(written().find("1"), std::string::npos) << rule;
        frontWindow()->hide(false);
    }
    showRuleWnd(33);
    EXPECT_FALSE(frontWindow());
}

TEST_F(Rules, LeaveOutTheRankingThatABuildLacks) {
    showRuleWnd(RuleType_OsRank);
    EXPECT_NE(written().find("充值排行"), std::string::npos);
    // The platform is a global, so it is put back at once for later tests; the text has been made
    // by then.
    auto usual = std::exchange(g_playformType, EPlatformType::Android2);
    showRuleWnd(RuleType_OsRank);
    g_playformType = usual;
    EXPECT_EQ(written().find("充值排行"), std::string::npos);
}
