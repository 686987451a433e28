// Tables are read once, so who wants others plays in a process of his own. What that has told in its log is answered.
//
//   std::string log = playWith([](const std::string& table, const std::string&) { return headingOf(table); }, [] { Evening().play(); });
#pragma once
#include "base/files.h"
#include "server.h"
#include <cstdio>
#include <cstdlib>
#include <sstream>

using ChangeTable = std::string (*)(const std::string& table, const std::string& name);  // "hero.tsv", "kingRoadBase.json"

inline std::string headingOf(const std::string& table) { return table.substr(0, table.find('\n', table.find('\n') + 1) + 1); }

// All its rows with the same text in some columns.
inline std::string withCells(const std::string& table, int first, int last, const char* text) {
    std::istringstream lines(table.substr(headingOf(table).size()));
    std::string all = headingOf(table);
    for (std::string line; std::getline(lines, line); all += "\n") {
        std::istringstream cells(line);
        std::string cell;
        for (int column = 0; std::getline(cells, cell, '\t'); column++) all += (column >= first && column <= last ? text : cell) + "\t";
    }
    return all;
}

inline void changeTables(const std::filesystem::path& from, const std::filesystem::path& to, ChangeTable change) {
    std::filesystem::create_directories(to);
    for (auto& entry : std::filesystem::directory_iterator(from)) {
        auto place = to / entry.path().filename();
        std::string table;
        if (entry.is_directory()) changeTables(entry.path(), place, change);
        else if ((entry.path().extension() == ".tsv" || entry.path().extension() == ".json") && readFile(entry.path(), table))
            writeFile(place, change(table, entry.path().filename()));
        else std::filesystem::create_symlink(std::filesystem::absolute(entry.path()), place);
    }
}

inline std::string playWith(ChangeTable change, void (*play)()) {
    namespace fs = std::filesystem;
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const char* given = std::getenv("GAME_RES");  // set below, as that process begins this test anew
    fs::path home = given ? fs::path(given).parent_path() : fs::path(Served::folder()), log = home / "log";
    if (!given) {
        changeTables(fs::path(findAsset("config/hero.tsv")).parent_path().parent_path(), home / "res", change);
        setenv("GAME_RES", (home / "res").c_str(), 1);
    }
    EXPECT_EXIT(
        {
            if (!std::freopen(log.c_str(), "w", stderr)) std::_Exit(2);
            play();
            std::fflush(nullptr);
            std::_Exit(testing::Test::HasFailure());
        },
        testing::ExitedWithCode(0), "");
    GTEST_FLAG_SET(death_test_style, "fast");
    unsetenv("GAME_RES");
    std::string told;
    EXPECT_TRUE(readFile(log, told));
    EXPECT_EQ(told.find("error:"), told.npos);
    if (testing::Test::HasFailure()) std::fputs(told.c_str(), stdout);
    return told;
}
