/*
 * Draws again only those parts of the stage whose shapes differ from the last call. over() reduces
 * each quad to a hash and a pixel rectangle, changes() compares that list with the one in before
 * and returns patches, and each patch is painted black before the shapes that meet it are drawn,
 * cut to it. draw() sorts quads into batches through take(), which keeps pixels in step with
 * frame.batches so that part() can weigh them at the end.
 */
#include "Retouch.h"
#include "Stage.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

// ---- Finding what has changed

static constexpr int Side = 32;     // pixels of a square
static constexpr size_t Far = 200;  // so many shapes may have gone at once; what is found later has come

namespace {
struct Squares {
    Squares(int width, int height) : wide((width + Side - 1) / Side), high((height + Side - 1) / Side), touched(size_t(wide) * high) {}
    uint8_t* row(int y) { return &touched[size_t(y) * wide]; }
    // Clamped to the grid, so a patch outside it touches nothing. The upper ends round up: pixels
    // 30 to 70 give columns from 30 / 32 = 0 to below (70 + 31) / 32 = 3. rest falls only when a
    // square is touched for the first time.
    void touch(const Patch& on) {
        int left = std::max(on.left, 0) / Side, right = std::min((on.right + Side - 1) / Side, wide);
        int low = std::max(on.low, 0) / Side, top = std::min((on.high + Side - 1) / Side, high);
        for (int y = low; y < top; y++)
            for (int x = left; x < right; x++) rest -= !std::exchange(row(y)[x], uint8_t(1));
    }
    // They stand before touched and rest, which are sized from them, as members are initialised in
    // this order.
    int wide, high;
    std::vector<uint8_t> touched;
    int rest = wide * high;  // that aren't touched
};
}

// Walks both lists once, in drawing order. With A B C before and A C D now, A matches, C is found
// behind B, so B's squares are touched as gone, and D's as come. A shape that moved in the order
// is touched too, since old never goes back.
std::vector<Patch> changes(const std::vector<Shape>& before, const std::vector<Shape>& now, int width, int height) {
    Squares squares(width, height);
    auto old = before.begin();
    for (const Shape& shape : now) {
        auto until = old + std::min<ptrdiff_t>(Far, before.end() - old);
        auto same = std::find_if(old, until, [&](auto& other) { return other.look == shape.look; });
        if (same == until) {
            squares.touch(shape.on);
            if (!squares.rest) return {{0, 0, width, height}};
            continue;
        }
        for (; old != same; old++) squares.touch(old->on);
        old++;
    }
    for (; old != before.end(); old++) squares.touch(old->on);

    // Squares taken into a patch are set to 0, so no later patch contains them. Columns 1 and 2
    // touched in rows 0 and 1 become one patch from (32, 0) to (96, 64), or to the target's edge.
    std::vector<Patch> patches;
    for (int y = 0; y < squares.high; y++)
        for (int x = 0; x < squares.wide; x++) {  // as wide as it goes, then as high
            uint8_t* row = squares.row(y);
            int right = int(std::find(row + x, row + squares.wide, 0) - row), top = y;
            if (right == x) continue;
            for (; top < squares.high; top++) {
                uint8_t *from = squares.row(top) + x, *to = squares.row(top) + right;
                if (std::find(from, to, 0) != to) break;
                std::fill(from, to, uint8_t(0));
            }
            patches.push_back({x * Side, y * Side, std::min(right * Side, width), std::min(top * Side, height)});
        }
    return patches;
}

// Takes whole words of 8 bytes and ignores a remainder, so sizes have to be multiples of 8.
static uint64_t mixed(uint64_t sum, const void* data, size_t size) {
    auto* from = static_cast<const char*>(data);
    for (uint64_t word; size >= sizeof word; size -= sizeof word, from += sizeof word) {
        std::memcpy(&word, from, sizeof word);
        sum = (sum ^ word) * 0x9E3779B97F4A7C15u;
        sum ^= sum >> 32;
    }
    return sum;
}

static uint64_t lookOf(const Vertex* quad, const Batch& batch) {
    static_assert(sizeof(Vertex) % 8 == 0 && sizeof(Point) == 8);
    uint64_t sum = uint64_t(batch.traits & Batch::Shrunk);  // the sheet follows from the picture's serial number
    if (batch.mask) {
        // Both members fill 8 bytes, so there is no padding whose stray contents would change the
        // sum.
        struct {
            uint64_t sheet;
            Point drift;
        } mask{uint64_t(batch.mask->number), batch.drift};
        sum = mixed(sum, &mask, sizeof mask);
    }
    return mixed(sum, quad, 4 * sizeof(Vertex));
}

// Rounds outwards, so that a pixel covered in part counts: at unit 1.5, x from 10.2 to 20.2 gives
// 15 to 31, less the hidden margin.
static Patch placeOf(const Vertex* quad, Point unit, int hidden) {
    auto [left, right] = std::minmax({quad[0].x, quad[1].x, quad[2].x, quad[3].x});
    auto [low, high] = std::minmax({quad[0].y, quad[1].y, quad[2].y, quad[3].y});
    return {int(std::floor(left * unit.x)) - hidden, int(std::floor(low * unit.y)), int(std::ceil(right * unit.x)) - hidden,
            int(std::ceil(high * unit.y))};
}

// ---- Finding how to draw it

static constexpr int Call = 4000;       // one more call costs as much as to draw so many pixels in a dearer way,
static constexpr int Finish = 100'000;  // and to have the driver finish what it has got, as these

// The driver knows an upright picture only if its corners agree to the last bit, which they don't where a list has cut it.
static bool straighten(Vertex* v) {
    auto near = [](float a, float b) { return std::abs(a - b) < 0.001f; };
    // The corners may begin at a side edge; moved on by one, they begin at a level one. A picture
    // that really stands at a right angle then fails the test of u and v below.
    if (!near(v[0].y, v[1].y)) std::rotate(v, v + 1, v + 4);
    const Vertex &foot = v[0], &head = v[2];
    if (!near(v[1].y, foot.y) || !near(v[3].x, foot.x) || !near(v[1].x, head.x) || !near(v[3].y, head.y)) return false;
    auto same = [](float a, float b) { return std::abs(a - b) < 0.00001f; };
    if (!same(v[1].v, foot.v) || !same(v[3].u, foot.u) || !same(v[1].u, head.u) || !same(v[3].v, head.v)) return false;
    v[1].x = head.x;
    v[1].y = foot.y;
    v[1].u = head.u;
    v[1].v = foot.v;
    v[3].x = foot.x;
    v[3].y = head.y;
    v[3].u = foot.u;
    v[3].v = head.v;
    return true;
}

static int traitsOf(const Vertex* v, const Batch& batch, Point unit) {
    int traits = batch.traits & Batch::Masked;
    if (v->grey) traits |= Batch::Greyed;
    if (std::any_of(v, v + 4, [](auto& corner) { return corner.color != 0xFFFFFFFF; })) traits |= Batch::Tinted;
    auto steps = [&](const Vertex& a, const Vertex& b) {  // of the picture's pixels, for each of the screen's
        float own = std::hypot((a.u - b.u) * float(batch.sheet->width), (a.v - b.v) * float(batch.sheet->height));
        return own / std::max(std::hypot((a.x - b.x) * unit.x, (a.y - b.y) * unit.y), 0.001f);
    };
    float across = steps(v[0], v[1]), up = steps(v[1], v[2]);
    // In a batch that has smaller copies, they are seen from here on.
    if (batch.traits & Batch::Shrunk && std::max(across, up) > 1.4f) traits |= Batch::Shrunk;
    // The quick path rounds what lies between pixels in its own way, which adds up where pictures lie over each other.
    auto between = [](float pixel) { return std::abs(pixel - std::round(pixel)) > 0.01f; };
    bool shifted = between(v->x * unit.x - v->u * float(batch.sheet->width)) || between(v->y * unit.y + v->v * float(batch.sheet->height));
    // Fills have across 0, as their corners share one u and v, and are left out. A picture 50
    // pixels wide drawn over 100 has across 0.5 and leaves the quick path.
    if (across > 0 && (shifted || std::max(std::abs(across - 1), std::abs(up - 1)) > 0.01f)) traits |= Batch::Tinted;
    return traits;
}

static bool isFill(const Vertex* v) {
    return std::all_of(v, v + 4, [&](auto& other) { return other.u == v->u && other.v == v->v && other.color == v->color; });
}

// A tint takes the quick path from a picture, but not from one that has the colour itself.
void Retouch::fill(Vertex* quad, Batch& batch, uint32_t color, Card& card) {
    Ref<Spot>& spot = fills[color];
    if (!spot || spot->lost()) {
        Picture picture(4, 4);
        uint32_t swapped = (color & 0xFF00FF00) | (color & 255) << 16 | (color >> 16 & 255);
        for (int y = 0; y < 4; y++) std::fill_n(picture.row(y), 4, swapped);
        spot = card.put(picture);
    }
    batch.sheet = spot->sheet;
    for (int i = 0; i < 4; i++) {
        quad[i].u = spot->box.x + spot->box.width / 2;
        quad[i].v = spot->box.y + spot->box.height / 2;
        // The spot holds the colour now; white corners keep traitsOf() from adding Tinted.
        quad[i].color = 0xFFFFFFFF;
        quad[i].layer = uint8_t(spot->layer);
    }
}

// Quads in one batch all get its traits. With 3000 plain pixels in the last batch and a tinted
// quad of 500, the 3000 become dearer, which is less than Call, so they join; with 5000 a new
// batch begins. That starts at frame.quads(), so take() has to come before the quad is added.
void Retouch::take(const Batch& batch, int traits, int area) {
    if (!frame.batches.empty()) {
        Batch& last = frame.batches.back();
        int both = last.traits | traits;
        bool alike = last.sheet.get() == batch.sheet.get() && last.mask.get() == batch.mask.get() && last.drift == batch.drift;
        if (alike && (both == last.traits ? 0 : pixels.back()) + (both == traits ? 0 : area) < Call) {
            last.traits = both;
            pixels.back() += area;
            return;
        }
    }
    frame.batches.push_back({batch.sheet, batch.mask, batch.drift, frame.quads(), traits});
    pixels.push_back(area);
}

void Retouch::cut(const Vertex* quad, bool upright, const Patch& to) {
    float left = begin + float(to.left) / unit.x, right = begin + float(to.right) / unit.x, low = float(to.low) / unit.y,
          high = float(to.high) / unit.y;
    if (!upright || quad[0].color != quad[2].color) return frame.add(quad, 4, {{1, 0, -left}, {-1, 0, right}, {0, 1, -low}, {0, -1, high}});
    Vertex part[4];
    // Corners 0 to 1 run along u and 0 to 3 along v, as straighten() has checked. A quad from x 0
    // to 100 with u 0 to 1, cut at 25, gets u 0.25 there.
    for (int i = 0; i < 4; i++) {
        part[i] = quad[i];
        part[i].x = std::clamp(quad[i].x, left, right);
        part[i].y = std::clamp(quad[i].y, low, high);
        if (part[i].x != quad[i].x) part[i].u = std::lerp(quad[0].u, quad[1].u, (part[i].x - quad[0].x) / (quad[1].x - quad[0].x));
        if (part[i].y != quad[i].y) part[i].v = std::lerp(quad[0].v, quad[3].v, (part[i].y - quad[0].y) / (quad[3].y - quad[0].y));
    }
    frame.add(part, 4);
}

// One turned picture in a square of 64 pixels takes the quick path from all others that the driver finishes with it.
void Retouch::part() {
    bool turned = false;
    int quick = 0;
    for (size_t i = 0; i < frame.batches.size(); i++) {
        Batch& batch = frame.batches[i];
        bool turns = batch.traits & Batch::Turned;
        // quick counts from the last split. 150,000 plain pixels before a turned batch exceed
        // Finish, so that batch is set apart; behind a turned one, a single plain batch has to
        // exceed it by itself.
        if (turns ? quick > Finish : turned && !batch.traits && pixels[i] > Finish) {
            batch.apart = true;
            turned = false;
            quick = 0;
        }
        turned |= turns;
        if (!batch.traits) quick += pixels[i];
    }
}

void Retouch::draw(const Vertex* shape, Batch batch, const Patch& on, const std::vector<Patch>& patches, Card& card) {
    // Patches don't overlap, so the sum is exact. A shape outside the target comes with its edges
    // crossed over, meets no patch and ends here.
    int pixels = 0;
    for (const Patch& patch : patches)
        if (patch.meets(on)) pixels += patch.within(on).pixels();
    if (!pixels) return;
    Vertex quad[4];
    std::copy_n(shape, 4, quad);
    bool upright = straighten(quad);
    // This comes before traitsOf() and take(), which look at the new sheet and colours. Another
    // sheet can cost a call, so small fills keep theirs.
    if (upright && isFill(quad) && pixels > Call) fill(quad, batch, quad->color, card);
    take(batch, traitsOf(quad, batch, unit) | (upright ? 0 : Batch::Turned), pixels);
    if (pixels == on.pixels()) return frame.add(quad, 4);
    for (const Patch& patch : patches)
        if (patch.meets(on)) cut(quad, upright, patch);
}

const Frame& Retouch::over(const Frame& all, int width, int height, int hidden, bool whole, Card& card) {
    unit = {float(width) / Stage::Width, float(height) / Stage::Height};
    begin = float(hidden) / unit.x;
    width -= 2 * hidden;
    shapes.clear();
    for (size_t b = 0; b < all.batches.size(); b++)
        for (int i = all.batches[b].from; i < all.after(b); i++) {
            const Vertex* quad = &all.vertices[size_t(i) * 4];
            shapes.push_back({lookOf(quad, all.batches[b]), placeOf(quad, unit, hidden)});
        }
    std::vector<Patch> patches{{0, 0, width, height}};
    if (!whole) patches = changes(before, shapes, width, height);

    frame.clear();
    pixels.clear();
    if (fills.size() > 16) fills.clear();
    for (const Patch& patch : patches) {  // on black
        Batch batch;
        // The last frame's pixels have to go first, or translucent shapes would blend with them.
        float left = begin + float(patch.left) / unit.x, right = begin + float(patch.right) / unit.x;
        float low = float(patch.low) / unit.y, high = float(patch.high) / unit.y;
        Vertex square[] = {{left, low}, {right, low}, {right, high}, {left, high}};
        fill(square, batch, 0xFF000000, card);
        take(batch, 0, patch.pixels());
        frame.add(square, 4);
    }
    // shapes[i] belongs to quad i only because the batches follow each other from quad 0 without
    // gaps.
    for (size_t b = 0; b < all.batches.size(); b++)
        for (int i = all.batches[b].from; i < all.after(b); i++)
            draw(&all.vertices[size_t(i) * 4], all.batches[b], shapes[size_t(i)].on.within({0, 0, width, height}), patches, card);
    part();
    std::swap(before, shapes);
    return frame;
}
