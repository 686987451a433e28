// A full screen: 10,000 sprites that move and turn and 2,000 labels that change every frame, by our nodes and by SFML, which
// has all its pictures in one texture. "drawn" includes the pixels; without them only the processor's own part is left.
// It needs a display: xvfb-run -s "-screen 0 1600x900x24" build/play/bench_scene
#include "engine/Controls.h"
#include "engine/Screen.h"
#include "engine/Stage.h"
#include <SDL.h>
#include <SFML/Graphics.hpp>
#include <benchmark/benchmark.h>
#include <cmath>
#include <epoxy/gl.h>
#include <fontconfig/fontconfig.h>

// Draws the same restless scene through ours() and through sfml(), so that their times can be
// compared. Both take positions from place(), texts from caption() and pictures from icon(), and
// change every sprite and label in every round. ours() builds a tree of nodes once and then only
// alters it, while sfml() keeps plain lists and hands each item to the window itself.
constexpr int Sprites = 10'000, Labels = 2'000, Kinds = 40, Side = 32;

struct Where {
    float x, y, angle;
};
// Everything stays within 1480 x 720: the widest swing is 20 + 699, so x lies between 21 and 1459,
// and y, with 20 + 329, between 11 and 709. Sprite 0 in frame 0 is at 740, 380. The angle is in
// whole degrees, 3 more each frame.
static Where place(int i, int frame) {
    float turn = float(i) * 0.7f + float(frame) * 0.02f;
    return {740 + std::sin(turn) * float(20 + i % 700), 360 + std::cos(turn * 1.3f) * float(20 + i % 330), float((i + frame * 3) % 360)};
}
// The frame is part of the number, so no label can keep its text from one frame to the next.
static std::string caption(int i, int frame) { return "战力 " + std::to_string(100'000 + i * 37 + frame); }

static Picture icon(int kind) {
    Picture picture(Side, Side);
    for (int y = 0; y < Side; y++)
        for (int x = 0; x < Side; x++)
            picture.row(y)[x] = std::hypot(x - 15.5, y - 15.5) < 15 ? 0xFF000000u | uint32_t(kind * 6000 + x * 8 + y * 2048) : 0;
    return picture;
}

static void ours(benchmark::State& state) {
    static const int held = SDL_InitSubSystem(SDL_INIT_VIDEO);  // a virtual display starts anew once its last visitor leaves
    benchmark::DoNotOptimize(held);
    Screen screen({.title = "ours"});
    Stage stage;
    std::vector<Ref<Texture>> icons;
    std::vector<Ref<Image>> sprites;
    std::vector<Ref<Label>> labels;
    for (int i = 0; i < Kinds; i++) icons.push_back(Texture::of(icon(i)));
    for (int i = 0; i < Sprites; i++) {
        sprites.push_back(make<Image>());
        sprites[i]->show(icons[i % Kinds]);
        stage.root->add(sprites[i]);
    }
    for (int i = 0; i < Labels; i++) {
        labels.push_back(make<Label>(TextStyle{.size = 16, .color = rgb(0xFFFFFF)}));
        // Twelve columns, and rows only 4 apart, so the labels overlap: the last, 1999, is in
        // column 7 and row 166, at 900, 674.
        labels[i]->put(float(60 + i % 12 * 120), float(i / 12 * 4 + 10));
        stage.root->add(labels[i]);
    }
    // With "drawn" at 0, OpenGL drops everything after the vertex stage and no pixels are made.
    // The call needs a current context, so it comes after the screen.
    if (!state.range(0)) glEnable(GL_RASTERIZER_DISCARD);
    int frame = 0;
    for (auto _ : state) {
        frame++;
        for (int i = 0; i < Sprites; i++) {
            Where at = place(i, frame);
            sprites[i]->put(at.x, at.y);
            sprites[i]->angle = at.angle;
        }
        for (int i = 0; i < Labels; i++) labels[i]->show(caption(i, frame));
        stage.update(1 / 60.f);
        screen.show(stage);
    }
    // Both counters tell of the last frame, not of an average.
    state.counters["calls"] = screen.last.calls;
    state.counters["gather"] = screen.last.cpu;
}

static std::string fontFile() {
    FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>("LXGW WenKai:bold"));
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    FcPattern* found = FcFontMatch(nullptr, wanted, &result);
    FcChar8* file = nullptr;
    FcPatternGetString(found, FC_FILE, 0, &file);
    // The name belongs to the found pattern, so it is copied before the pattern is destroyed.
    std::string name = reinterpret_cast<const char*>(file);
    FcPatternDestroy(found);
    FcPatternDestroy(wanted);
    return name;
}

static void sfml(benchmark::State& state) {
    sf::RenderWindow window(sf::VideoMode(1480, 720), "SFML");
    sf::Font font;
    font.loadFromFile(fontFile());
    sf::Image sheet;
    sheet.create(Side * Kinds, Side);
    for (int i = 0; i < Kinds; i++) {
        Picture picture = icon(i);
        for (int y = 0; y < Side; y++)
            for (int x = 0; x < Side; x++) {
                uint32_t c = picture.row(y)[x];
                sheet.setPixel(unsigned(i * Side + x), unsigned(y), sf::Color(c >> 16 & 255, c >> 8 & 255, c & 255, c >> 24));
            }
    }
    // Sprites only point to their texture, and texts to their font, so both are declared before
    // the lists and outlive them.
    sf::Texture texture;
    texture.loadFromImage(sheet);
    texture.setSmooth(true);
    std::vector<sf::Sprite> sprites;
    std::vector<sf::Text> labels;
    for (int i = 0; i < Sprites; i++) {
        sprites.emplace_back(texture, sf::IntRect(i % Kinds * Side, 0, Side, Side));
        sprites[i].setOrigin(Side / 2, Side / 2);
    }
    for (int i = 0; i < Labels; i++) {
        labels.emplace_back("", font, 16);
        labels[i].setPosition(float(i % 12 * 120), float(710 - i / 12 * 4));
    }
    if (!state.range(0)) glEnable(GL_RASTERIZER_DISCARD);
    int frame = 0;
    for (auto _ : state) {
        frame++;
        window.clear();
        for (int i = 0; i < Sprites; i++) {
            Where at = place(i, frame);
            // SFML counts y from the top, place() from the bottom.
            sprites[i].setPosition(at.x, 720 - at.y);
            sprites[i].setRotation(at.angle);
            window.draw(sprites[i]);
        }
        for (int i = 0; i < Labels; i++) {
            std::string text = caption(i, frame);
            labels[i].setString(sf::String::fromUtf8(text.begin(), text.end()));
            window.draw(labels[i]);
        }
        window.display();
    }
}

// Counts the processor time of all threads, as a driver without a graphics card may draw on
// several.
BENCHMARK(ours)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(sfml)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_MAIN();
