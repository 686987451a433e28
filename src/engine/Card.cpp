/*
 * Packs pictures and letters into one shared OpenGL sheet and hands out a Spot that tells where
 * each lies. find takes a place on the shelves, asks crowded to free some if there is none, and at
 * last doubles the sheet. What is too large, or finds no place, gets a texture of its own from
 * putAlone. The spots reach the shelves through the one global card, and cardAge tells sheets of
 * the present card from those of an earlier one.
 */
#include "Card.h"
#include <algorithm>
#include <epoxy/gl.h>

static constexpr int Levels = 3, Rim = 4;  // half and quarter size for what is drawn small; a rim keeps neighbours out
static constexpr int Letter = 64;          // pixels, at most, of one in a running text
static Card* card = nullptr;

// ---- Sheets

static int largest() {  // side of a texture
    static const int most = [] {
        int side = 0;
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
        return side;
    }();
    return most;
}

// A flat sheet stacks its layers in one plain texture: two layers 1024 high make it 2048 high. The
// other kind is an array texture with real layers.
Sheet::Sheet(bool flat, int width, int height, int layers, int levels, bool repeats)
    : kind(flat ? GL_TEXTURE_2D : GL_TEXTURE_2D_ARRAY), layers(layers), width(width), height(height) {
    glGenTextures(1, &texture);
    glBindTexture(kind, texture);
    int wrap = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    for (auto [name, value] : {std::pair{GL_TEXTURE_MAG_FILTER, GL_LINEAR}, {GL_TEXTURE_WRAP_S, wrap}, {GL_TEXTURE_WRAP_T, wrap}})
        glTexParameteri(kind, name, value);
    if (flat) {
        // The default filter for shrinking expects copies down to one pixel; without this limit
        // the texture would be incomplete and couldn't be sampled.
        glTexParameteri(kind, GL_TEXTURE_MAX_LEVEL, levels - 1);
        for (int level = 0; level < levels; level++)
            glTexImage2D(kind, level, GL_BGRA_EXT, width >> level, (height * layers) >> level, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    } else {
        glTexStorage3D(kind, levels, GL_RGBA8, width, height, layers);
        glTexParameteri(kind, GL_TEXTURE_SWIZZLE_R, GL_BLUE);  // pictures are BGRA
        glTexParameteri(kind, GL_TEXTURE_SWIZZLE_B, GL_RED);
    }
}

void Sheet::put(int level, int layer, int x, int y, int wide, int high, const uint32_t* pixels) {
    glBindTexture(kind, texture);
    // A layer's start shrinks with the level: layer 1 of a sheet 1024 high begins at row 1024 on
    // level 0 and at row 512 on level 1.
    if (kind == GL_TEXTURE_2D)
        glTexSubImage2D(kind, level, x, y + (height * layer >> level), wide, high, GL_BGRA_EXT, GL_UNSIGNED_BYTE, pixels);
    else glTexSubImage3D(kind, level, x, y, layer, wide, high, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

Sheet::~Sheet() {
    // A sheet of an earlier age leaves its texture's number alone, as it may stand for another
    // texture by now.
    if (age == cardAge) glDeleteTextures(1, &texture);
}

Spot::~Spot() { vacate(); }

void Spot::vacate() {
    // Gives back the width that find took, with rim and rounding, not the picture's own.
    if (taken && !lost()) card->shelves.take(place, taken);
    sheet = nullptr;
    cuts.clear();
}

static Ref<Sheet> firstSheetOfAnAge(bool flat, int side) {
    // Raised before the sheet is made, so that whatever is older belongs to a past age.
    cardAge++;
    return make<Sheet>(flat, side, side, 2, Levels);  // for a window or two, and the city behind them
}

Card::Card(bool flat) : shared(firstSheetOfAnAge(flat, shelves.side)) {
    card = this;
    while (shelves.count() < shared->layers) shelves.addPage();
}

Card::~Card() {
    cardAge++;
    card = nullptr;
}

bool Card::grow() {  // twice the layers; what lies there is copied on the card
    bool flat = shared->kind == GL_TEXTURE_2D;
    int side = shelves.side, layers = shared->layers;
    if (flat && side * layers * 2 > largest()) return false;
    // Its constructor leaves the new texture bound, and the copies below write to whatever is
    // bound. Binding another texture in between would send them there.
    Sheet larger(flat, side, side, layers * 2, Levels);
    unsigned frame;
    int before;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    for (int level = 0; level < Levels; level++) {
        if (flat) {
            glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, shared->texture, level);
            glCopyTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, 0, 0, side >> level, (side * layers) >> level);
        } else
            for (int layer = 0; layer < layers; layer++) {
                glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, shared->texture, level, layer);
                glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, side >> level, side >> level);
            }
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(before));
    glDeleteFramebuffers(1, &frame);
    // The shared sheet stays the same object, so spots that refer to it remain valid. The old
    // texture passes to `larger`, which deletes it on return.
    std::swap(shared->texture, larger.texture);
    std::swap(shared->layers, larger.layers);
    while (shelves.count() < shared->layers) shelves.addPage();
    return true;
}

// ---- Pictures

static uint32_t middle(uint32_t a, uint32_t b) { return (a & b) + (((a ^ b) & 0xFEFEFEFE) >> 1); }

// Makes one pixel of each four, with each byte averaged and rounded down. Writing never overtakes
// reading, so it can work in place. An odd last row or column is dropped: 5 by 5 becomes 2 by 2.
static void halve(const uint32_t* from, int width, int height, uint32_t* to) {  // which may be the same
    for (int y = 0; y + 1 < height; y += 2)
        for (int x = 0; x + 1 < width; x += 2) {
            const uint32_t *up = from + size_t(y) * width + x, *low = up + width;
            *to++ = middle(middle(up[0], low[1]), middle(up[1], low[0]));
        }
}

Ref<Spot> Card::find(int width, int height, int rim) {
    // Rounds up to a multiple of 4, so the sides can be halved twice without a remainder: 50 wide
    // with a rim of 4 takes 60.
    int wide = (width + 2 * rim + 3) / 4 * 4, high = (height + 2 * rim + 3) / 4 * 4;
    bool letter = rim < Rim;
    Shelves::Place place = shelves.put(wide, high, letter);
    // Calls crowded with 32768, then with half as much each time down to 1, and stops as soon as a
    // place is found.
    for (int frames = 1 << 15; frames; frames /= 2) {
        if (place.page >= 0 || !crowded) break;
        crowded(frames);
        place = shelves.put(wide, high, letter);
    }
    if (place.page < 0) {
        // Null sends the callers to putAlone. When hurried, the sheet grows for small letters
        // only.
        if (hurried && !(letter && std::max(width, height) <= Letter)) return nullptr;  // a call for each letter would be too many
        if (!grow()) return nullptr;
        place = shelves.put(wide, high, letter);
    }
    auto spot = make<Spot>();
    // Wraps after 65535, so serials come round again.
    spot->serial = uint16_t(++puts);
    spot->sheet = shared;
    spot->place = place;
    spot->taken = wide;
    spot->layer = place.page;
    float side = float(shelves.side);
    // The box leaves out the rim and is measured in sides of one layer, not of the whole texture,
    // so it still holds after the sheet has grown.
    spot->box = {float(place.x + rim) / side, float(place.y + rim) / side, float(width) / side, float(height) / side};
    return spot;
}

Ref<Spot> Card::put(const Picture& picture) {
    int width = picture.width(), height = picture.height();
    // 200 by 200 may still go on the sheet; 201 by 200 goes alone.
    bool large = width * height > 40'000 || std::max(width, height) > 1500;  // a high one would need many others to go
    Ref<Spot> spot = large ? nullptr : find(width, height, Rim);
    if (!spot) return putAlone(picture);
    // Must round just as find does, since the spot keeps the width taken but not the height.
    int wide = spot->taken, high = (height + 2 * Rim + 3) / 4 * 4;
    pixels.resize(size_t(wide) * high);
    for (int y = 0; y < high; y++) {  // the rim goes on as the picture ends
        const uint32_t* from = picture.row(std::clamp(y - Rim, 0, height - 1));
        uint32_t* to = &pixels[size_t(y) * wide];
        for (int x = 0; x < wide; x++) to[x] = from[std::clamp(x - Rim, 0, width - 1)];
    }
    // Each round halves the pixels in place for the next level: a width of 60 goes in as 60, 30
    // and 15. The rim of 4 is still one pixel wide on the last.
    for (int level = 0;; halve(pixels.data(), wide >> level, high >> level, pixels.data()), level++) {
        shared->put(level, spot->layer, spot->place.x >> level, spot->place.y >> level, wide >> level, high >> level, pixels.data());
        if (level == Levels - 1) return spot;
    }
}

// A cover has one byte a pixel. The product copies it into all four channels: 0x80 becomes
// 0x80808080.
Ref<Spot> Card::putCover(int width, int height, const uint8_t* cover) {
    Ref<Spot> spot = find(width, height, 1);
    if (!spot) {
        Picture picture(width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) picture.row(y)[x] = *cover++ * 0x01010101u;
        return putAlone(picture);
    }
    int wide = width + 2, high = height + 2;
    // The clear rim is uploaded too, so that what lay there before doesn't show at a letter's
    // edge.
    pixels.assign(size_t(wide) * high, 0);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) pixels[size_t(y + 1) * wide + x + 1] = *cover++ * 0x01010101u;
    shared->put(0, spot->layer, spot->place.x, spot->place.y, wide, high, pixels.data());
    return spot;
}

Ref<Spot> Card::putAlone(const Picture& picture, bool repeats) {
    int width = picture.width(), height = picture.height();
    const uint32_t* from = picture.row(0);  // its rows follow each other without gaps
    auto smaller = [&](int wide, int high) {
        // Each step needs less room than the last and the buffer never shrinks, so it doesn't move
        // while `from` points into it.
        pixels.resize(std::max(pixels.size(), size_t(wide / 2) * (high / 2)));
        halve(from, wide, high, pixels.data());
        from = pixels.data();
    };
    for (; std::max(width, height) > largest(); width /= 2, height /= 2) smaller(width, height);  // more than the card can hold
    // Halves until the shorter side is one pixel: 100 by 30 gets 5 levels, the last of them 6 by
    // 1.
    int levels = 1;
    while (std::min(width, height) >> levels) levels++;
    auto spot = make<Spot>();
    spot->serial = uint16_t(++puts);
    spot->sheet = make<Sheet>(shared->kind == GL_TEXTURE_2D, width, height, 1, levels, repeats);
    spot->repeats = repeats;
    for (int level = 0; level < levels; level++) {  // a driver without a card would compile and draw for the smaller copies
        if (level) smaller(width >> (level - 1), height >> (level - 1));
        spot->sheet->put(level, 0, 0, 0, width >> level, height >> level, from);
    }
    return spot;
}
