#include "base/utf8.h"
#include "engine/Font.h"
#include <gtest/gtest.h>

static std::vector<std::string> linesOf(std::string_view text, float width, float align = 0) {  // as they will be drawn
    TextLines laid(text, {.size = 20, .width = width, .align = align});
    std::vector<std::string> lines;
    float y = -1;
    for (auto& letter : laid.letters()) {
        if (letter.y != y) lines.emplace_back();
        y = letter.y;
        addSign(lines.back(), letter.sign);
        EXPECT_LE(letter.x, width);
    }
    EXPECT_EQ(laid.lines, int(lines.size()));
    return lines;
}

TEST(Font, WrapsAsReadersExpect) {
    using Lines = std::vector<std::string>;
    struct {
        std::string_view text;
        float width;
        Lines lines;
    } cases[] = {
        {"桃园三结义", 60, {"桃园三", "结义"}},
        {"桃园三，结义", 60, {"桃园", "三，结", "义"}},           // no line begins with a comma
        {"他说「来」了", 60, {"他说", "「来」", "了"}},           // nor ends with an opening quote
        {"桃园三人说\"来\"了", 120, {"桃园三人", "说\"来\"了"}},  // a straight one may be either
        {"hello brave world", 70, {"hello ", "brave ", "world"}},
        {"第12345关", 60, {"第", "12345", "关"}},
        {"mmmmmmm", 50, {"mmm", "mmm", "m"}},  // longer than the line: broken where it ends
        {"一\n二", 0, {"一\n", "二"}},
    };
    for (auto& c : cases) EXPECT_EQ(linesOf(c.text, c.width ? c.width : 1000), c.lines) << c.text;
    EXPECT_EQ(linesOf("您要使用追风作为名字吗？", 200), (Lines{"您要使用追风作为名字", "吗？"}));
    EXPECT_EQ(linesOf("您要使用追风作为名字吗？", 200, 0.5f), (Lines{"您要使用追风", "作为名字吗？"}));  // nothing is left over
}

TEST(Font, MeasuresWhatItDraws) {
    EXPECT_FLOAT_EQ(textSize("曹操", {.size = 30}).x, 60);
    EXPECT_FLOAT_EQ(textSize("曹操", {.size = 30}).y, 37.5f);
    EXPECT_FLOAT_EQ(textSize("", {.size = 30}).y, 37.5f);  // an empty label keeps its line
    EXPECT_EQ(textSize("曹操曹操曹", {.size = 30, .width = 61}).y, 3 * 37.5f);
    TextLines right("曹操曹\n操", {.size = 30, .align = 1});
    EXPECT_FLOAT_EQ(right.caret(4).x, 60);
    EXPECT_FLOAT_EQ(right.caret(5).x, 90);
    EXPECT_GT(right.caret(0).y, right.caret(4).y);

    SignShape plain = drawSign(U'曹', Face::Print, 40), fat = drawSign(U'曹', Face::Print, 40, 2);
    EXPECT_NEAR(plain.width, 38, 4);
    EXPECT_EQ(fat.width, plain.width + 4);
    EXPECT_EQ(fat.left, plain.left - 2);
    EXPECT_FALSE(drawSign(0x2603, Face::Hand, 40).cover.empty());  // from whichever font has it
}
