/*
 * Checks text with marks from its reading to its pixels. The first tests split a text into parts,
 * each a run of text with or without a colour of its own, or the path of a face; richParts and
 * chatParts do so by different rules. The next ones measure where lines break, using the size that
 * richSize gives without a screen. The last two draw a text on a hidden screen and count pixels,
 * to compare the picture with the node's box and with the edge of the screen.
 */
#include "base/utf8.h"
#include "engine/Rich.h"
#include "engine/Screen.h"
#include "engine/Stage.h"
#include <gtest/gtest.h>

using Parts = std::vector<RichPart>;
static const Color red = rgb(0xFF0000), green = rgb(0x00FF00), black = rgb(0);
static RichPart plain(std::string text) { return {std::move(text), ""}; }
static RichPart colored(std::string text, Color color) { return {std::move(text), "", true, color}; }
static RichPart face(std::string path) { return {"", std::move(path)}; }

// A colour mark works only with its closing mark, and the first closing mark ends it: a second
// colour inside stays text, and so does the closing mark left over. A number that can't be read
// gives black.
TEST(Rich, ReadsItsMarks) {
    struct {
        std::string_view text;
        Parts parts;
    } cases[] = {
        {"", {}},
        {"无", {plain("无")}},
        {"获得[color=0xFF0000]元宝[/color]x5", {plain("获得"), colored("元宝", red), plain("x5")}},
        {"a[face=3]b[color=0x00FF00][face=12]c[/color]",
         {plain("a"), face("ui/face/3.png"), plain("b"), face("ui/face/12.png"), colored("c", green)}},
        {"[color=0xZZ]x[/color]", {colored("x", black)}},
        {"[color=0xFF0000]a[color=0x00FF00]b[/color]c[/color]", {colored("a[color=0x00FF00]b", red), plain("c[/color]")}},
        {"[0] [face=x] [color=0xFF0000]", {plain("[0] [face=x] [color=0xFF0000]")}},
    };
    for (auto& c : cases) EXPECT_EQ(richParts(c.text), c.parts) << c.text;
    // Colour marks go, but the mark of a face stays as written.
    EXPECT_EQ(plainText("a[color=0xFF0000]b[/color]c[face=1]"), "abc[face=1]");
}

// Here a face is # and three digits: 120 is one, 121 is text, and of two # the first is text. A
// short colour fills from the left, so 0xFF is the red of 0xFF0000, while 0xF gives black.
TEST(Rich, ReadsWhatPlayersWrite) {
    std::string one = "ui/image/face/001.png";
    struct {
        std::string_view text;
        Parts parts;
    } cases[] = {
        {"abc", {plain("abc")}},
        {"#001", {face(one)}},
        {"hi #ff0000 #12 #c#", {plain("hi #ff0000 #12 #c#")}},
        {"#121曹#120操##001", {plain("#121曹"), face("ui/image/face/120.png"), plain("操#"), face(one)}},
        {"[color=0xFF0000]red[/color] rest", {colored("red", red), plain(" rest")}},
        {"[color=FF0000]x[/color][color=0xF]y[/color]", {colored("x", black), colored("y", black)}},
        {"[color=0xFF]x[/color]", {colored("x", red)}},
        {"[color=0x00FF00]abc", {plain("[color=0x00FF00]abc")}},
        {"[color=0xFF0000]a[color=0x00FF00]b[/color]c[/color]", {colored("a[color=0x00FF00]b", red), plain("c[/color]")}},
        {"[color=0xFF0000]ab#001cd[/color]ef", {colored("ab#001cd", red), face(one), plain("cd[/color]ef")}},
        {"[/color]A[color=0x61E23E]B", {plain("[/color]A"), plain("A[color=0x61E23E]B")}},
    };
    for (auto& c : cases) EXPECT_EQ(chatParts(c.text), c.parts) << c.text;
}

// Three signs of 30 fit into 100. In the first case the full stop would come fourth, so it takes
// the sign before it along: two lines of two signs, 60 by 60. A colour mark between them changes
// nothing, and 200 moves down whole.
TEST(Rich, NoLineBeginsWithAFullStopOrInTheMiddleOfANumber) {
    TextStyle style{.size = 30, .width = 100, .leading = 1};
    struct {
        std::string_view text;
        Point size;
    } cases[] = {
        {"曹操曹。", {60, 60}},   {"曹操[color=0xFF0000]曹[/color]。", {60, 60}},
        {"曹操（曹）", {90, 60}}, {"曹操200", {60, 60}},
        {"曹操曹\n操", {90, 60}}, {"20000000", {90, 60}},  // longer than a line
    };
    for (auto& c : cases) EXPECT_EQ(richSize(c.text, style), c.size) << c.text;
}

TEST(Rich, MeasuresAsItDraws) {
    TextStyle style{.size = 30, .leading = 1};
    // Marks take no room, and a space takes half a sign: 30 + 15 + 30 = 75.
    for (auto& [text, width] : {std::pair{"AB", 37}, {"il", 18}, {"曹操", 60}, {"曹 操", 75}, {"[color=0x1]曹[/color]A", 49}})
        EXPECT_EQ(richSize(text, style).x, float(width)) << text;
    style.width = 100;  // a line ends once the next sign might not fit
    for (auto& [text, lines] : {std::pair{"曹操曹", 1}, {"曹操曹操", 2}, {"曹\n操", 2}, {"曹操曹操曹操", 2}, {"曹操曹操曹操曹", 3}})
        EXPECT_EQ(richSize(text, style).y, 30.f * float(lines)) << text;

    Screen screen({.hidden = true});
    Stage stage;
    auto note = make<Rich>(TextStyle{.size = 40, .color = green, .width = 200});
    // Four red signs come before five green ones, so red belongs to the upper half and green must
    // have more pixels in all.
    note->show("[color=0xFF0000]口口口口[/color]口口口口口");
    note->put(740, 360);
    stage.root->add(note);
    Picture seen = screen.shot(stage);
    Box box = note->bounds();
    int upper = 0, lower = 0;
    for (int y = 0; y < 720; y++)
        for (int x = 0; x < 1480; x++) {
            uint32_t c = seen.row(y)[x];
            if (c == 0xFF000000) continue;
            // Rows of the picture count from the top and the stage's y from the bottom, so the
            // middle of row 0 is at 719.5.
            ASSERT_TRUE(box.has({float(x), 719.5f - float(y)})) << x << "," << y;
            // A red pixel in the lower half costs a thousand, so that a few of them spoil the
            // count.
            if ((c >> 16 & 255) > 200) upper += y < 360 ? 1 : -1000;
            if ((c >> 8 & 255) > 200) lower++;
        }
    EXPECT_GT(upper, 500);
    EXPECT_GT(lower, upper);
}

TEST(Rich, ALineIsSeenUntilItsEndHasPassed) {
    Screen screen({.hidden = true});
    Stage stage;
    auto notice = make<Rich>(TextStyle{.size = 40, .color = green, .width = 100});
    // Ten signs of 40 make a line of about 400, while the width of 100 around -200 ends left of
    // the screen. Judged by that width alone, the text would be left out and no pixel seen.
    notice->showLine("口口口口口口口口口口");
    notice->put(-200, 360);
    stage.root->add(notice);
    Picture seen = screen.shot(stage);
    int pixels = 0;
    for (int x = 0; x < 1480; x++)
        for (int y = 0; y < 720; y++) pixels += seen.row(y)[x] != 0xFF000000;
    EXPECT_GT(pixels, 500);
}
