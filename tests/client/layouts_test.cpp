// What every layout keeps to, so that it can be read and touched.
#include "base/files.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <regex>

TEST(Layouts, NothingIsTooSmall) {
    // "1?\d" before the quote covers sizes 0 to 19, so 20 passes. The second pattern takes widths
    // 10 to 59 with two-digit heights: 48,48 is caught, 60,60 is not.
    const std::pair<const char*, std::regex> faults[] = {
        {"letters below 20", std::regex(R"(font="\w+,1?\d")")},
        {"a close button too small for a finger", std::regex(R"re(style="close" at="[\d,]+" size="[1-5]\d,\d\d")re")},
    };
    int seen = 0;
    for (auto& file : std::filesystem::directory_iterator(std::filesystem::path(findAsset("xkbi/styles.xml")).parent_path())) {
        std::string text;
        ASSERT_TRUE(readFile(file.path(), text));
        for (auto& [what, fault] : faults) EXPECT_FALSE(std::regex_search(text, fault)) << file.path() << ": " << what;
        seen++;
    }
    // Guards against a pass over an empty folder.
    EXPECT_GT(seen, 1);
}
