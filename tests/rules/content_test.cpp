// What was written for the game reaches the player: talks, barrage, units and awakenings.
#include "rules/bag/qoItemTable.h"
#include "rules/battle/buffs.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include "rules/hero/bonds.h"
#include "rules/hero/fashion.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/shop/qoShopTable.h"
#include "rules/task/qoTaskTables.h"
#include "rules/trial/qoHeroTrialTables.h"
#include "support/battle_fixture.h"
#include <fmt/core.h>
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <set>

TEST(Content, EveryGeneralTalksAtMomentsThatHisFightHas) {
    constexpr int AfterTheWin = 100;
    for (auto& level : qoForceSetTable) {
        Value talk = keyed("config/combattalk").find("id", level.id)["talk"];
        EXPECT_TRUE(talk.size() || level.id % 10000 % 3) << level.id;
        std::set<std::pair<int, int>> moments;
        for (Value entry : talk) {
            int wave = entry["section"].num(), round = entry["triggerRound"].num();
            bool comes = round == AfterTheWin || (wave >= 1 && wave <= int(level.in(ELevelType::Normal).heroList.size()) && round != 1);
            EXPECT_TRUE(comes && moments.emplace(wave, round).second) << level.id << " " << wave << " " << round;
            for (Value line : entry["content"])
                EXPECT_TRUE(!line["avatarId"].num() || qoHeroTable.find(line["avatarId"].num())) << line.json();
        }
    }
}

TEST(Content, EveryChaptersEndAndEveryTrialHasItsBarrage) {
    struct Line {
        int type = 0, subType = 0, order = 0;
        std::string text;
    };
    static ListTable<Line> lines("config/bulletscreen", [](Cells& c, Line& r) { c >> r.type >> r.subType >> r.order >> r.text; });
    const std::regex roundTold("(第|还有)(一|二|三|四|五|六|七|八|九|十)+回合");
    std::map<std::pair<int, int>, int> groups;
    for (auto& line : lines) {
        EXPECT_EQ(line.order, (++groups[{line.type, line.subType}])) << line.text;
        EXPECT_LE(line.text.size(), 45u) << line.text;
        EXPECT_FALSE(std::regex_search(line.text, roundTold)) << line.text;  // it may come in any other
    }
    for (auto& force : qoForceTable)
        EXPECT_TRUE(groups.contains({EBarrageDungeonType::Tuitu, qoForceSetTable.getLastLevelId(force.id)})) << force.name;
    for (auto& trial : qoHeroTrialBaseTable) EXPECT_TRUE(groups.contains({EBarrageDungeonType::HeroTrial, trial.trialId})) << trial.name;
}

TEST(Content, EveryTroopAndCampaignBossIsMet) {
    constexpr int FirstOfOtherModes = 600;
    std::set<int> met;
    for (auto& level : qoForceSetTable)
        for (int mode = ELevelType::Normal; mode <= level.levelType; mode++)
            for (int wave : level.in(mode).heroList)
                for (auto& foe : qoForceHeroTable[wave].heroList) met.insert(foe.templateId);
    for (auto& wave : qoHeroTrialBossTable)
        for (auto& foe : wave.monsterList) met.insert(foe.monsterId);
    for (auto& unit : qoHeroTable) EXPECT_TRUE(unit.id >= FirstOfOtherModes || met.contains(unit.id)) << unit.name;
}

TEST(Content, AHeroCanDoWhatHisTextsAndMarksPromise) {
    for (auto& hero : qoHeroTable) {
        if (!hero.heroBookShow) continue;
        for (int skill : hero.skillId)
            EXPECT_TRUE(hero.openAwaken || qoHeroSkillTable[skill].descBase.find("觉醒") == std::string::npos) << hero.name;
        bool hasPartnerTab = hero.rarity != ERarityType::B || hero.openAwaken;
        EXPECT_TRUE(hasPartnerTab || !qoHeroServantTable.find(hero.id)) << hero.name;
    }
}

TEST(Content, AHeroGrowsInNoAttackThatHeNeverUses) {
    for (auto& hero : qoHeroTable) {
        if (!hero.heroBookShow) continue;
        EAttrType other = hero.attackType == EAttackType::Physic ? EAttrType::MagicAttack : EAttrType::PhysicAttack;
        EXPECT_EQ(std::ranges::count(hero.extraAttrList, other.number), 0) << hero.name;
        for (auto* fate : qoFateTable.getRecordTemplateId(hero.id)) EXPECT_NE(fate->fateAttr, other) << hero.name << fate->fateName;
        EXPECT_EQ(std::ranges::count(qoHeroKnowledgeTable.at(hero.knowledgeId, 1).attrIncrease, other, &AttrPoints::type), 0) << hero.name;
    }
}

TEST(Content, AHerosTextsNameTheControlsThatHeLaysOnOthers) {
    constexpr std::pair<State, const char*> Controls[] = {
        {State::Chenmo, "沉默"}, {State::Hunmi, "昏迷"}, {State::Meihuo, "魅惑"}, {State::Fengyin, "封印"}, {State::Jiaoxie, "缴械"}};
    for (auto& hero : qoHeroTable) {
        if (!hero.heroBookShow) continue;
        std::string texts;
        for (int skill : hero.skillId) texts += qoHeroSkillTable[skill].descBase;
        for (int slot = 0; slot < 3; slot++) {
            Field field({{.unit = hero.id, .awake = 1}}, {{.unit = 1}});
            if (field.left().skill(slot)) field.turn(0, slot);
            for (auto [state, name] : Controls)
                EXPECT_TRUE(!field.right().is(state) || texts.find(name) != texts.npos) << hero.name << " " << slot << " " << name;
        }
    }
}

TEST(Content, AGuardHasTheNameOfTheSkillThatRaisesIt) {
    for (auto [skill, guard] : {std::pair(9014, BUFF_TYPE_MISC_XIONGMAO_BIN), {9024, BUFF_TYPE_MISC_XIONGMAO_HUO}})
        EXPECT_EQ(qoHeroSkillTable[skill].name, qoBuffTable[guard].name);
}

static int opensAt(EFuncType func) { return qoFunctionUnlockTable[func].requireLevel; }

TEST(Content, NoShopSellsWhatIsOfNoUseYet) {
    using Kind = EMaterialType;
    const std::map<int, int> materials = {
        {Kind::HeroXilian, EFuncType::HeroRefresh},
        {Kind::HeroTupo, EFuncType::HeroRefresh},
        {Kind::EquipCuilian, EFuncType::Cuilian},
        {Kind::GemOpenHole, EFuncType::GemSet},
        {Kind::UpStarStone, EFuncType::EquipUpStar}};
    auto neededLevel = [&](const qoItemRecord& item) {
        auto use = materials.find(item.subType);
        if (item.type == EItemType::Material) return use == materials.end() ? 0 : opensAt(use->second);
        auto content = item.type == EItemType::Box ? qoItemBoxTable.getRecord(item.id) : std::vector<const qoItemBoxRecord*>();
        bool gems = !content.empty() && qoItemTable.getItemType(content[0]->templateId) == EItemType::Gem;
        return gems || item.type == EItemType::Gem ? opensAt(EFuncType::GemSet) : 0;
    };
    for (auto& goods : qoShopTable)
        if (goods.awardType == ECommonAwardType::Item) {
            auto& item = qoItemTable[goods.templateId];
            EXPECT_GE(std::max(goods.comeOutLevel, opensAt(EFuncType::Shop)), neededLevel(item)) << goods.index << " " << item.name;
        }
}

TEST(Content, ABoxForSaleTellsHowManyPiecesItHolds) {
    for (auto& goods : qoShopTable) {
        auto& item = qoItemTable[goods.templateId];
        if (goods.awardType != ECommonAwardType::Item || item.type != EItemType::Box) continue;
        std::set<int> counts;
        for (auto* part : qoItemBoxTable.getRecord(item.id)) counts.insert(part->count);
        if (counts.size() == 1 && !counts.contains(1))
            EXPECT_NE(item.description.find(std::to_string(*counts.begin())), std::string::npos) << item.name;
    }
}

TEST(Content, AFashionTellsWhatItAdds) {
    for (auto& fashion : qoFashionTable) {
        auto& item = qoItemTable[fashion.itemTid];
        EXPECT_NE(item.description.find(fmt::format("攻防血+{:g}%", fashion.attrRate * 100)), std::string::npos) << item.name;
    }
}

TEST(Content, AMaterialTellsHowManyPointsItAdds) {
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Material && item.virtualValue)
            EXPECT_NE(item.description.find(std::to_string(item.virtualValue)), std::string::npos) << item.name;
}

TEST(Content, TextsTellWhatElseIsNeeded) {
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Box && item.key)
            EXPECT_NE(item.description.find(qoItemTable[item.key].name), std::string::npos) << item.name;

    constexpr int AnyHero = 1001;  // tasks that open long after their page in the guide book
    int fate = qoFateTable.getHeroFateRecord(AnyHero, EEquipType::Weapon).at(0)->unlockLvl;
    auto& task = qoFunctionTaskTable.at(EFuncType::Fate, 3).taskDesc;
    EXPECT_NE(task.find(std::to_string(fate) + "级"), std::string::npos) << task;
}

TEST(Content, RaidsOnOtherServersAreOpenWhenADailyTaskAsksForThem) {
    constexpr int RaidAbroad = 21;
    EXPECT_LE(opensAt(EFuncType::CrossServerMineWar), qoDailyTaskTable[RaidAbroad].requireLevel);
}
