/*
 * Checks when a texture gets its picture and where from. The fixture replaces the stock's drawing
 * by one that counts, so a test can tell a size that was merely asked for from a picture that was
 * drawn. Textures are shared by path, dropped by purge() once nobody holds them, and read anew
 * after forget().
 */
#include "base/log.h"
#include "engine/Texture.h"
#include "engine/stock.h"
#include <cstdio>
#include <gtest/gtest.h>

struct TextureTest : testing::Test {  // the drawn pictures, counted
    // Static, so that the lambda below can count without capturing; it outlives each test and has
    // to be set back.
    static inline int drawn;
    void SetUp() override {
        drawn = 0;
        Texture::purge();
        stock.picture = [](std::string_view path, int w, int h) {
            drawn++;
            return path.starts_with("none") ? Picture() : Picture(w ? w : 30, h ? h : 20);
        };
        stock.size = [](std::string_view) { return std::pair(30, 20); };
    }
    void TearDown() override { stock = before; }
    // Taken when the fixture is made, which is before SetUp changes the stock.
    Stock before = stock;
};

TEST_F(TextureTest, IsDrawnOnceAndOnlyWhenAsked) {
    auto panel = Texture::of("test/panel.png", 62, 48);
    EXPECT_EQ(panel->width(), 62);
    EXPECT_EQ(drawn, 0);
    auto icon = Texture::of("test/icon.png");
    EXPECT_EQ(icon, Texture::of("test/icon.png"));
    EXPECT_EQ(icon->height(), 20);
    EXPECT_EQ(drawn, 0);
    EXPECT_EQ(icon->picture().width(), 30);
    EXPECT_EQ(drawn, 1);

    int before = Texture::count();
    // The icon is still held, so the purge takes the panel alone.
    panel = nullptr;
    Texture::purge();
    EXPECT_EQ(Texture::count(), before - 1);
}

TEST_F(TextureTest, AFileWinsAndCanBeReadAnew) {
    std::string file = testing::TempDir() + "texture_test.png";
    auto face = Texture::of(file);
    int errors = errorsLogged();
    EXPECT_GT(face->width(), 0);  // nothing there yet: a stand-in, one line
    EXPECT_EQ(errorsLogged(), errors + 1);
    Picture(12, 8).save(file);
    // The texture in hand stays the same one and reads its file again when next asked.
    Texture::forget(file);
    EXPECT_EQ(face->width(), 12);
    if (FILE* broken = std::fopen(file.c_str(), "wb")) {
        std::fputs("not a picture", broken);
        std::fclose(broken);
    }
    Texture::forget(file);
    EXPECT_GT(face->width(), 12);
    EXPECT_EQ(errorsLogged(), errors + 2);
    EXPECT_EQ(drawn, 0);
    EXPECT_EQ(Texture::of("none.png", 40, 30)->picture().height(), 30);
    EXPECT_EQ(errorsLogged(), errors + 3);
    // A file left behind would spoil the first check of the next run.
    std::remove(file.c_str());
}
