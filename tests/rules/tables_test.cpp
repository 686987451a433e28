#include "base/files.h"
#include "features/bag/qoGetWayHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/Cells.h"
#include "rules/common/colors.h"
#include "rules/common/keyed.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/player/qoHeadBorderTable.h"
#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>
#include <regex>
#include <set>
#include <sstream>

TEST(Cells, TakeWhatDesignersWrite) {
    for (auto [cell, json] :
         {std::pair("[[2,-1,10]]", "[[2,-1,10]]"),
          {"[ [2, -1, 10], [3] ]", "[[2,-1,10],[3,0,0]]"},
          {"[1, 2,x]", "[[1,0,0],[2,0,0],[0,0,0]]"},
          {"7", "[]"},
          {"0", "[]"},
          {"", "[]"},
          {"[]", "[]"},
          {"[[1,2]", "[]"},
          {"[1]]", "[]"}}) {
        std::vector<Award> awards;
        Cells(std::vector<std::string_view>{cell}) >> awards;
        Value read = Value::list();
        for (auto& award : awards) read.add(Value::list({award.type, award.id, award.count}));
        EXPECT_EQ(read.json(), json) << cell;
    }
    for (auto [cell, numbers] : {std::pair("[1, 2,x]", std::vector{1, 2, 0}), {"7", {7}}, {"0", {0}}, {"", {}}, {"[1,2", {}}}) {
        std::vector<int> read;
        Cells(std::vector<std::string_view>{cell}) >> read;
        EXPECT_EQ(read, numbers) << cell;
    }
}

namespace {
struct Ordered {
    int id = 0, sort = 0;
};
void fill(Cells& c, Ordered& r) { c >> r.id >> r.sort; }
constexpr const char* shuffled = "../tests/data/shuffled";
Table<Ordered> byId(shuffled, fill), byField(shuffled, fill, &Ordered::sort), asInFile(shuffled, fill, RowOrder::AsInFile);
}

TEST(Table, HasItsOwnOrderWhateverTheFiles) {
    for (auto [table, ids] : {std::pair(&byId, std::vector{10, 20, 30, 40}), {&byField, {20, 30, 40, 10}}, {&asInFile, {30, 10, 40, 20}}}) {
        std::vector<int> met;
        for (auto& record : *table) met.push_back(record.id);
        EXPECT_EQ(met, ids);
        for (int id : ids) EXPECT_EQ((*table)[id].id, id);
        EXPECT_EQ((*table)[10].sort, 4);  // the later row
    }
}

// Columns are read by place, whatever stands above them. One that is put into the middle shifts all later ones: then their names no longer
// stand where the fields of these names are read.
static std::vector<std::string> split(const std::string& text, char at) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, at);) parts.push_back(part);
    return parts;
}

static std::vector<std::string> fieldsOf(const std::string& code) {  // in the order of their columns, up to the first loop
    static const std::regex read("\\s>>\\s*([^\\s;]+)"), loop("\\b(for|if)\\b");
    std::vector<std::string> fields;
    for (auto& statement : split(code, ';')) {
        if (std::regex_search(statement, loop)) break;
        if (statement.find("c.next()") != statement.npos) fields.emplace_back();
        else
            for (std::sregex_iterator field(statement.begin(), statement.end(), read), end; field != end; ++field)
                fields.push_back((*field)[1]);
    }
    return fields;
}

TEST(Table, HasItsColumnsWhereTheyAreRead) {
    const std::set<std::string> otherwise = {"config/legion/legionDailyAward",  // its names count backwards
                                             "config/maze/achievementShop",
                                             "config/tech"};  // an award and an attribute take several columns
                                                              // an attribute takes three columns
    static const std::regex table("\"(config/[\\w/]+)\",\\s*\\[\\]\\(Cells& c, [\\w:]+& r\\) \\{([^{}]*)");
    int compared = 0;
    for (auto& source : std::filesystem::recursive_directory_iterator("src/rules")) {
        std::string code, file;
        if (source.path().extension() != ".cpp" || !readFile(source.path(), code)) continue;
        for (std::sregex_iterator found(code.begin(), code.end(), table), end; found != end; ++found) {
            std::string name = (*found)[1];
            if (otherwise.contains(name) || !readFile("res/" + name + ".tsv", file)) continue;
            auto columns = split(split(file, '\n').at(1), '\t'), fields = fieldsOf((*found)[2]);
            for (size_t i = 0; i < fields.size(); i++) {
                auto column = std::ranges::find(columns, fields[i], [](auto& column) { return "r." + column; });
                if (column == columns.end()) continue;
                EXPECT_EQ(column - columns.begin(), i) << name << ": " << *column;
                compared++;
            }
        }
    }
    EXPECT_GT(compared, 500);
}

TEST(HeadBorders, FallBackOnTheCommonOne) {
    EXPECT_EQ(qoHeadBorderTable.begin()->borderId, 3);
    auto known = qoHeadBorderTable.getHeadBorderPath(4);
    EXPECT_EQ(known.image, "image/icon/headborder/4.png");
    EXPECT_EQ(known.desc, "充值任意金额激活头像框");
    EXPECT_EQ(known.color, qoColor::getItemColor(4));
    EXPECT_EQ(known.active, 0);
    for (int border : {0, 99}) EXPECT_EQ(qoHeadBorderTable.getHeadBorderPath(border).name, "默认头像框");
}

TEST(Campaign, KnowsItsLevels) {
    EXPECT_EQ(qoForceTable.getRecordName(1), "张角势力·上篇");
    EXPECT_EQ(qoForceTable.getMaxForceId(), 42);
    EXPECT_EQ(qoForceSetTable.getLastLevelId(12), 120009);
    EXPECT_EQ(qoForceSetTable.getLastLevelId(43), 0);
    EXPECT_EQ(qoForceSetTable.getNeedStarCount(ELevelType::Elite, 1), (std::array{2, 4, 6}));
    EXPECT_EQ(qoForceSetTable.getNeedStarCount(ELevelType::Nightmare, 2), (std::array{1, 2, 3}));
    EXPECT_EQ(qoForceSetTable[10003].in(ELevelType::Elite).awardGold, 1000);
    EXPECT_EQ(qoForceSetTable.getLevelAwardItems(10003, ELevelType::Normal)[2].id, 3021);
    EXPECT_EQ(qoForceSetTable.getLevelAwardItems(10001, ELevelType::Elite).size(), 0u);  // a soldiers' level: it has no elite mode
    auto& waves = qoForceSetTable[420009].in(ELevelType::Normal).heroList;
    ASSERT_EQ(waves.size(), 3u);
    EXPECT_EQ(qoForceSetTable.getLevelHeroList(420009, ELevelType::Normal)[0].templateId, 4003);  // the last wave's
    EXPECT_EQ(qoForceStarAwardTable.getRecord(ELevelType::Normal, 1, 6)->at(0).count, 10);
    EXPECT_FALSE(qoForceStarAwardTable.getRecord(ELevelType::Normal, 1, 5));
    for (auto [bought, price] : {std::pair(0, 20), {4, 200}, {5, 200}}) EXPECT_EQ(resetDiamond(bought), price);
}

TEST(Campaign, NamesOnlyWhatExists) {
    auto exists = [](const Award& award) {
        return award.type == ECommonAwardType::HeroFrag ? !!qoHeroTable.find(award.id)
               : award.type == ECommonAwardType::Item || award.type == ECommonAwardType::EquipFrag
                   ? !!qoItemTable.find(award.id)
                   : award.id < 1;
    };
    for (auto& level : qoForceSetTable)
        for (int mode = 1; mode <= level.levelType; mode++) {
            EXPECT_FALSE(level.in(mode).heroList.empty()) << level.id;
            for (int wave : level.in(mode).heroList) EXPECT_TRUE(qoForceHeroTable.find(wave)) << wave;
            for (auto& drop : qoForceSetTable.getLevelAwardItems(level.id, mode)) EXPECT_TRUE(exists(drop)) << level.id << ": " << drop.id;
        }
    for (auto& team : qoForceHeroTable) {
        int cells = 0;
        for (auto& hero : team.heroList) {
            EXPECT_TRUE(qoHeroTable.find(hero.templateId)) << team.npcID;
            EXPECT_FALSE(cells & 1 << hero.formationIndex) << team.npcID;
            cells |= 1 << hero.formationIndex;
        }
    }
    for (auto& chest : qoForceStarAwardTable)
        for (auto& award : chest.nightmare.awards) EXPECT_TRUE(exists(award)) << chest.forceId;
    for (auto& place : qoTreaSureTable) EXPECT_TRUE(qoForceSetTable.find(place.levelId)) << place.chapterId;
}

TEST(Settings, PriceWhatDiamondsBuy) {
    Value exchange = keyed("config/gameCommon")["diamondExchange"];
    EXPECT_EQ(exchange["gold"]["diamond"][5].num(), 20);
    EXPECT_EQ(exchange["barMoney"]["diamond"][0].num(), 240);
    EXPECT_EQ(exchange["food"]["violent"].size(), 22);
}

TEST(Maze, FindsEventsOfAllKinds) {
    EXPECT_EQ(qoMazeEventTable.find(3014)->earthIcon2, 1002);
    EXPECT_EQ(qoMazeEventTable.find(5015)->rem, "受到法术伤害+20%");
    EXPECT_EQ(qoMazeEventTable.find(6002)->awardList.at(0).id, 1023);
    EXPECT_EQ(qoMazeEventTable.find(7081)->toolType, 8);
    EXPECT_FALSE(qoMazeEventTable.find(8001));
    EXPECT_EQ(qoMazeEventTable.buffs().end() - qoMazeEventTable.buffs().begin(), 20);
}
