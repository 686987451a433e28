// Publishers bring tables of their own: with more rows, in other orders, with types that nobody knows yet and cells that nobody has filled.
// What can't be used is told in the log; it never keeps anybody out, nor ends a server.
#include "server/host/Guest.h"
#include "support/battle_fixture.h"
#include "support/played.h"
#include "support/tables.h"
#include "tools/samples/samples.h"
#include <fmt/core.h>
#include <sstream>

// Its rows from the last to the first, and three more: one like the others, one of unknown types, and one that is empty.
static std::string varied(const std::string& table, const std::string& name) {
    if (!name.ends_with(".tsv")) return table;
    std::istringstream lines(table);
    std::string captions, fields, line, all;
    std::getline(lines, captions);
    std::getline(lines, fields);
    std::vector<std::string> rows;
    int last = 0;
    while (std::getline(lines, line))
        if (!line.empty() && line[0] != '\t') {
            rows.push_back(line);
            last = std::max(last, std::atoi(line.c_str()));
        }
    if (rows.empty()) return table;
    std::string cells = rows.back().substr(rows.back().find('\t') + 1), unknown;
    std::istringstream parts(cells);
    for (std::string cell; std::getline(parts, cell, '\t');)
        unknown += "\t" + (!cell.empty() && cell.find_first_not_of("0123456789") == cell.npos ? "99" : cell);
    for (auto& more : {"\t" + cells, unknown, std::string()}) rows.push_back(std::to_string(++last) + more);
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) all += *row + "\n";
    return captions + "\n" + fields + "\n" + all;
}

namespace {
struct Evening : Played {
    void TestBody() override {}
    void play() {
        player = world.enter(guest().account, 1);
        EXPECT_FALSE(Value::parse(player->hear(MSG_ID::WS_Login_Game_Req, Value::record()).at(0))["Msg"]["RetCode"]);
        login();
        for (auto& frame : player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record())) {
            EXPECT_FALSE(Value::parse(frame)["Msg"]["RetCode"]) << frame;
            g_WsMsgHandler->receive(frame);
        }
        pass(60);
        for (auto* window = AnyWindow::first; window; window = window->next) {
            std::fprintf(stderr, "%s\n", window->name);
            lookAt(*window);
            pass(0.2);
            window->hide();
        }
        Layout::missing = 0;  // there is a warning for what has no place on the screen
    }
};
}

TEST(Tables, OfAPublisherKeepNobodyOut) {
    playWith(varied, [] { Evening().play(); });
}

// Some skills choose effects of their own, whatever their rows say.
TEST(Tables, OfAPublisherLeaveSkillsTheirOwnEffects) {
    auto otherEffects = [](const std::string& table, const std::string& name) {
        return name == "heroSkill.tsv" ? withCells(table, 6, 10, "7") : table;
    };
    playWith(otherEffects, [] {
        struct Eye : qoCombatView {
            void behit(const qoHero&, int effect) override { seen.push_back(effect); }
            void instantEffect(const qoHero&, int effect, Time) override { seen.push_back(effect); }
            std::vector<int> seen;
        };
        for (auto [unit, slot, effect] : {std::array{2001, 2, 20010021}, {2010, 3, 1001}, {2017, 4, 1001}, {3006, 1, 30060010}}) {
            Eye eye;
            Field field({{unit}}, {{1}});
            qoHero &hero = field.left(), &enemy = field.right();
            field.battle.view = &eye;
            hero.setState(State::Yegui, true);
            enemy.setState(State::Canfei, true);
            hero.lastAttacker = &enemy;
            field.turn(hero, slot);
            EXPECT_GT(std::ranges::count(eye.seen, effect), 0) << unit;
        }
    });
}

TEST(Tables, OfAPublisherNeedNotNameAHerosUsualLooks) {
    playWith([](const std::string& table, const std::string& name) { return name == "hero.tsv" ? withCells(table, 5, 5, "") : table; },
             [] {
                 Field field({{1001}}, {{1}});
                 EXPECT_EQ(field.left().name, "曹操");
                 EXPECT_EQ(field.left().avatar, 1001);
             });
}
