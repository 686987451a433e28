/*
 * Turns the shapes of a window into corner points on the stage and draws them through OpenGL in as
 * few calls as their order allows. Between begin() and end() the shape methods find or make the
 * spot of a picture or letter on the card, open or continue a batch with onto(), and add corners
 * that are cut by the current clips. prepare() may use spare time for a coming picture, and
 * changed() compares the gathered frame with the last one drawn, so both belong before end(),
 * which swaps the two. Time limits set in begin() decide how many new pictures and letters a frame
 * may make; what is left over raises `postponed`.
 */
#include "CardPainter.h"
#include "Stage.h"
#include <algorithm>
#include <cairo.h>
#include <cstddef>
#include <cstring>
#include <epoxy/gl.h>
#include <numbers>
#include <stdexcept>
#include <utility>

// ---- The card's part

static const char* const Corners = R"(
layout(location = 0) in vec4 place;
layout(location = 1) in vec4 color;
layout(location = 2) in vec4 more;
out highp vec3 on;
out PART vec4 tint;
out PART float grey;
uniform vec2 stage;
#ifdef FLAT
uniform float layers;
#endif
void main() {
    gl_Position = vec4(place.xy / stage * 2.0 - 1.0, 0.0, 1.0);
#ifdef FLAT
    on = vec3(place.z, (place.w + more.x) / layers, 0.0);
#else
    on = vec3(place.zw, more.x);
#endif
    tint = color;
    grey = more.y;
})";

// Colours are premultiplied here, so a tint or a mask's alpha multiplies all four parts. The mask
// is held half a texel inside its edges, because its sheet repeats and smoothing would mix in the
// opposite edge. The weights for grey add up to 0.875, so a fully greyed white comes out a little
// darker.
static const char* const Pixels = R"(
precision highp float;
in vec3 on;
in PART vec4 tint;
in PART float grey;
out PART vec4 seen;
#ifdef FLAT
precision highp sampler2D;
#define SHEET sampler2D
#define AT(place) (place).xy
#else
precision mediump sampler2DArray;
#define SHEET sampler2DArray
#define AT(place) (place)
#endif
uniform SHEET sheet;
#ifdef MASK
uniform SHEET mask;
uniform vec2 drift;
#endif
void main() {
#ifdef MASK
    vec2 rim = 0.5 / vec2(textureSize(mask, 0).xy);
    PART vec4 c = texture(sheet, AT(vec3(on.xy + drift, 0.0))) * texture(mask, AT(vec3(clamp(on.xy, rim, 1.0 - rim), 0.0))).a;
#else
#ifdef SMALL
    PART vec4 c = texture(sheet, AT(on), -0.5);
#else
    PART vec4 c = texture(sheet, AT(on));
#endif
#endif
#ifdef TINT
    c *= tint;
#ifdef FLAT
    c = min(c, 1.0);  // it never was more, but this keeps llvmpipe off its quick path, which gets tinted colours wrong
#endif
#endif
#ifdef GREY
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.263, 0.513, 0.099))), grey);
#endif
    seen = c;
})";

// The caller owns the shader it gets back. A refusal ends in an exception that carries the start
// of the driver's own message.
static unsigned compile(unsigned kind, std::string source) {
    unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char why[500] = "";
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    throw std::runtime_error(std::string("the graphics driver refuses a shader: ") + why);
}

// Builds the variant for one set of traits by writing its defines before both sources. The version
// has to be the very first line of a shader, which is why it stands in the head and not in the
// sources. The new program is left in use.
static unsigned link(int traits, bool flat) {
    std::string head = "#version 300 es\n#define PART ";
    head += flat ? "highp\n#define FLAT\n" : "mediump\n";  // a processor would only lose time over half a number
    for (auto [trait, name] :
         {std::pair{Batch::Tinted, "TINT"}, {Batch::Greyed, "GREY"}, {Batch::Shrunk, "SMALL"}, {Batch::Masked, "MASK"}})
        if (traits & trait) head.append("#define ").append(name).append("\n");
    unsigned program = glCreateProgram();
    for (unsigned shader : {compile(GL_VERTEX_SHADER, head + Corners), compile(GL_FRAGMENT_SHADER, head + Pixels)}) {
        // Deleting an attached shader only marks it; it goes when the program does.
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    glUseProgram(program);
    // Uniforms are kept by the program, so these need setting only once, but it must be in use by
    // then. The sheet is read from texture unit 0 and the mask from unit 1, as send() binds them.
    glUniform2f(glGetUniformLocation(program, "stage"), Stage::Width, Stage::Height);
    glUniform1i(glGetUniformLocation(program, "sheet"), 0);
    if (traits & Batch::Masked) glUniform1i(glGetUniformLocation(program, "mask"), 1);
    return program;
}

// Needs a current OpenGL context. The one flag decides both the flat layout of the sheets and
// whether a Retouch exists, and send() takes the latter as the sign for flat shaders; the two must
// not part.
CardPainter::CardPainter(bool retouches) : card(retouches) {
    if (retouches) retouch = std::make_unique<Retouch>();
    glGenVertexArrays(1, &arrays);
    glGenBuffers(1, &corners);
    glGenBuffers(1, &order);
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    // An attribute remembers the buffer that is bound at this moment, so `corners` must be bound
    // before. send() may then refill that buffer without describing it again.
    glVertexAttribPointer(0, 4, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, x)));
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), at(offsetof(Vertex, color)));
    // Not normalised, unlike the colour: layer 3 has to arrive as 3.0, not as 3/255. The shader
    // reads only the first two of the four bytes.
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, false, sizeof(Vertex), at(offsetof(Vertex, layer)));
    for (unsigned i : {0, 1, 2}) glEnableVertexAttribArray(i);
    const std::array<uint8_t, 16> full = [] {
        std::array<uint8_t, 16> all;
        all.fill(255);
        return all;
    }();
    white = card.putCover(4, 4, full.data());
    // With frame 500 and 60 frames asked for, what was last used in frame 440 stays and what was
    // last used in 439 goes. letters() stamps a set of signs with the current frame before sign()
    // asks the card for room, so the set being filled survives this. A vacated picture counts as
    // lost, and spotOf() makes it again when it is next needed.
    card.crowded = [this](int frames) {
        std::erase_if(sizes, [&](auto& entry) { return entry.second.used < frame - frames; });
        std::erase_if(pictures, [&](auto& spot) {
            if (!spot->taken || spot->seen >= frame - frames) return false;
            spot->vacate();
            return true;
        });
    };
}

// The context must still be current. Variants that were never linked are 0, which OpenGL ignores.
CardPainter::~CardPainter() {
    for (unsigned program : programs) glDeleteProgram(program);
    glDeleteBuffers(1, &corners);
    glDeleteBuffers(1, &order);
    glDeleteVertexArrays(1, &arrays);
}

void CardPainter::begin(int wide, int high, int outside, bool whole) {
    // Where a frame takes long to draw, a window would come in pieces if each brought as little as elsewhere.
    using std::chrono::milliseconds;
    // Half of what the driver last took, within limits: after 60 ms both pictures and letters get
    // 30 ms, after 4 ms pictures get 10 and letters 8. `late` is a point in time, while
    // `lettering` is an allowance that sign() uses up.
    auto atLeast = [&](int least) { return std::clamp<Clock::duration>(drawing / 2, milliseconds(least), milliseconds(100)); };
    late = whole ? Clock::time_point::max() : Clock::now() + atLeast(10);
    lettering = whole ? Clock::duration::max() : atLeast(8);
    made = false;
    postponed = 0;
    card.hurried = !whole;
    // Must come before the frame number rises: makeRoom() spares what was seen in frame `frame`,
    // which is still the previous one here.
    makeRoom();
    width = wide;
    height = high;
    hidden = outside;
    unit = {float(width) / Stage::Width, float(height) / Stage::Height};
    gathered.clear();
    edges.clear();
    // From pixels to stage units: 100 hidden pixels at 0.5 pixels a unit are 200 units at each
    // side. This lowest clip has no edges of its own and has to stay on the stack, since sees()
    // and clip() read the topmost one.
    float cut = float(hidden) / unit.x;
    clips.assign(1, {{cut, 0, Stage::Width - 2 * cut, Stage::Height}, 0});
    // Now and then, sets of letters go that nobody used for 3600 frames: in frame 7200, those last
    // used before 3600.
    if (++frame % 600 == 0) std::erase_if(sizes, [&](auto& entry) { return entry.second.used < frame - 3600; });
}

// Compares the cheap things first and the corners byte by byte last. Equal corners alone prove
// nothing once the card has taken in something new, hence the look at `puts`.
bool CardPainter::changed() const {
    return card.puts != drawnPuts || gathered.batches != drawn.batches || gathered.used != drawn.used ||
           (gathered.used && std::memcmp(gathered.vertices.data(), drawn.vertices.data(), gathered.used * sizeof(Vertex)));
}

void CardPainter::end(bool whole) {
    calls = 0;
    quads = gathered.quads();
    glEnable(GL_BLEND);
    // The factor for premultiplied colours: the source is added as it is, and its alpha only dims
    // what lies below.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    send(retouch ? retouch->over(gathered, width, height, hidden, whole, card) : gathered);
    // The frame becomes the one that changed() compares with, without a copy of its corners.
    // `drawnPuts` has to be taken at the same time; it starts at -1, so the first frame counts as
    // changed.
    std::swap(gathered, drawn);
    gathered.clear();
    drawnPuts = card.puts;
}

// Uses a frame of its own and leaves the gathered one alone. Here v grows with y, whereas quad()
// lets it fall, so the sheet's first row lands at the bottom. Without blending its pixels replace
// the target's, alpha included; end() turns blending on again.
void CardPainter::copy(const Ref<Sheet>& picture) {
    Frame frame;
    frame.batches.push_back({picture, nullptr, {}, 0, 0});
    auto corner = [](float u, float v) { return Vertex{u * Stage::Width, v * Stage::Height, u, v, 0xFFFFFFFF, 0, 0, 0}; };
    const Vertex all[] = {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
    frame.add(all, 4);
    glDisable(GL_BLEND);
    send(frame);
}

void CardPainter::send(const Frame& frame) {
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(frame.used * sizeof(Vertex)), frame.vertices.data(), GL_STREAM_DRAW);
    // This binding belongs to the vertex array, which therefore has to be bound first.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order);
    // The order of corners is the same for any frame, so it is written again only when a frame has
    // more quads than before, and then for at least twice as many. Quad 1 reads corners 4, 5, 6
    // and 4, 6, 7.
    if (frame.quads() > ordered) {
        ordered = std::max(frame.quads(), ordered * 2);
        std::vector<uint32_t> all;
        for (uint32_t i = 0; i < uint32_t(ordered) * 4; i += 4) all.insert(all.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(all.size() * 4), all.data(), GL_STATIC_DRAW);
    }
    for (size_t i = 0; i < frame.batches.size(); i++) {
        const Batch& batch = frame.batches[i];
        int count = frame.after(i) - batch.from;
        // A batch can be empty, as when clipping cut away what it was opened for.
        if (!count) continue;
        if (batch.apart) glFlush();
        unsigned kind = batch.sheet->kind;
        // Variants are linked when a batch first needs them, which costs time in that frame.
        unsigned& program = programs[batch.traits % Batch::Programs];
        if (!program) program = link(batch.traits, retouch != nullptr);
        glUseProgram(program);
        if (retouch) glUniform1f(glGetUniformLocation(program, "layers"), float(batch.sheet->layers));
        if (batch.mask) {
            glUniform2f(glGetUniformLocation(program, "drift"), batch.drift.x, batch.drift.y);
            glActiveTexture(GL_TEXTURE1);
            glBindTexture(kind, batch.mask->texture);
            // Back to unit 0, or the sheet would be bound over the mask.
            glActiveTexture(GL_TEXTURE0);
        }
        glBindTexture(kind, batch.sheet->texture);
        // The filter is kept with the texture, not with the program, and one sheet may serve
        // batches of both kinds, so it is set for each draw.
        glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, batch.traits & Batch::Shrunk ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
        // A quad has six indices of four bytes: a batch that starts at quad 10 starts at byte 240.
        glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(batch.from) * 24));
        calls++;
    }
}

// ---- Shapes

void CardPainter::onto(const Spot& spot, const Paint& paint, Sheet* mask, Point drift) {
    // Call it before adding corners, as these fall to the last batch. Only that last one is
    // compared: joining an earlier batch with the same sheet would change what lies above what.
    auto& all = gathered.batches;
    if (all.empty() || all.back().sheet.get() != spot.sheet.get() || all.back().mask.get() != mask || !(all.back().drift == drift))
        all.push_back({spot.sheet, mask, drift, gathered.quads(), Batch::Tinted | (mask ? Batch::Masked : 0)});
    // The trait only gives the batch the shader that knows grey; each corner's own value decides
    // whether its shape turns grey.
    if (paint.grey) all.back().traits |= Batch::Greyed;
}

static uint32_t packed(const Color& c) {  // as the card mixes it: premultiplied
    // Red takes the lowest byte. Red 1, green 0.5, blue 0 at alpha 0.5 gives 128, 64, 0 and 128,
    // that is 0x80004080.
    auto byte = [](float part) { return uint32_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
    return byte(c.r * c.a) | byte(c.g * c.a) << 8 | byte(c.b * c.a) << 16 | byte(c.a) << 24;
}

static Color times(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// Compares upright bounds only: a square of 100 turned by 45 degrees counts as about 141 each way.
// It may say yes to something that slanted edges will cut away entirely, but the shape methods
// rely on its no to avoid making pictures for nothing.
bool CardPainter::sees(const Matrix& at, Box box) const {
    float wide = std::abs(at.a * box.width) + std::abs(at.c * box.height), high = std::abs(at.b * box.width) + std::abs(at.d * box.height);
    Point middle = at.at(box.x + box.width / 2, box.y + box.height / 2);
    return clips.back().box.meets({middle.x - wide / 2, middle.y - high / 2, wide, high});
}

void CardPainter::clip(const Matrix& at, Box to) {
    Point corner[] = {
        at.at(to.x, to.y), at.at(to.x + to.width, to.y), at.at(to.x + to.width, to.y + to.height), at.at(to.x, to.y + to.height)};
    auto [left, right] = std::ranges::minmax(corner, {}, &Point::x);
    auto [low, high] = std::ranges::minmax(corner, {}, &Point::y);
    Box now = clips.back().box;
    float x = std::max(now.x, left.x), y = std::max(now.y, low.y);
    // Remembers how many edges there were before its own four, so that unclip() can cut the list
    // back to them. The outer edges stay in force, and the box is only the upright bound of what
    // is left.
    clips.push_back({{x, y, std::min(now.x + now.width, right.x) - x, std::min(now.y + now.height, high.y) - y}, edges.size()});
    // For each edge, first * x + second * y + third is positive on the inner side. From (0,0) to
    // (10,0) the three are 0, 10, 0: the point (5,3) gives 30 and (5,-1) gives -10. That holds for
    // corners that run anticlockwise; a mirroring matrix reverses them, and the sign puts it
    // right.
    float turn = at.a * at.d - at.b * at.c < 0 ? -1.f : 1.f;  // mirrored: the other way round
    for (int i = 0; i < 4; i++) {
        Point a = corner[i], b = corner[(i + 1) % 4];
        float dx = (b.x - a.x) * turn, dy = (b.y - a.y) * turn;
        edges.push_back({-dy, dx, a.x * dy - a.y * dx});
    }
}

void CardPainter::unclip() {
    // Before the pop, since the count is in the clip that goes. Each call must match one clip().
    edges.resize(clips.back().edges);
    clips.pop_back();
}

// ---- Pictures

static Spot* lying(const Texture& texture) {
    // A place may outlive its pixels: the spot is still there, but its sheet was given up or
    // belongs to an earlier screen. Then it counts as not placed.
    auto* spot = static_cast<Spot*>(texture.place().get());
    return spot && !spot->lost() ? spot : nullptr;
}

// A great picture waits for a frame in which it is the first.
bool CardPainter::affords(const Texture& texture) {
    constexpr float Great = 700'000;  // units; the stage has a million
    // The first picture of a frame passes whatever its size and the time, so each frame brings at
    // least one and a great one gets its turn. After that, 1000 by 600 still passes while there is
    // time, and 1000 by 700 waits.
    if (!made || !card.hurried || lying(texture)) return true;
    if (Clock::now() < late && texture.width() * texture.height() < Great) return true;
    postponed++;
    return false;
}

// On success the picture is on the card and counts as seen in this frame, though nothing was
// drawn.
bool CardPainter::ready(const Texture& texture) {
    if (!affords(texture)) return false;
    spotOf(texture);
    return true;
}

void CardPainter::soon(const Texture& texture) {
    // Only the first one asked for is kept, and held by reference until prepare().
    if (!next && !lying(texture)) next = &texture;
}

void CardPainter::hold() {
    constexpr auto Longer = std::chrono::milliseconds(25);  // nobody sees it grow: better fewer frames than quick ones
    late = std::max(late, Clock::now() + Longer);
    lettering = std::max<Clock::duration>(lettering, Longer);
    // There is one set of marks, so a second hold() before release() would replace the first.
    held = {gathered.used, gathered.batches.size(), postponed};
}

// Everything since hold() is shown together or not at all. The pictures and letters made meanwhile
// stay on the card, so the next try has less to do; `postponed` stays raised, and so the frame
// doesn't count as complete.
bool CardPainter::release() {
    if (postponed == held.postponed) return true;
    gathered.used = held.used;
    gathered.batches.resize(held.batches);
    return false;
}

void CardPainter::prepare() {
    // Only in a frame that made no picture of its own, so that the one made ahead delays nothing
    // that is visible now.
    if (next && !made && card.hurried) spotOf(*next);
    next = nullptr;
}

void CardPainter::makeRoom() {
    constexpr size_t Most = 20'000'000, Kept = 18'000'000;  // pixels; a full screen has a million
    // One holder means that only this list still knows the spot: its texture is gone or has been
    // given another.
    std::erase_if(pictures, [](auto& spot) { return spot->holders() == 1; });
    size_t pixels = 0;
    for (auto& spot : pictures) pixels += size_t(spot->pixels);
    if (pixels <= Most) return;
    // The latest seen come first, so the oldest are taken off the end. With 21 pictures of a
    // million pixels each, three go and 18 stay; stopping well below the limit keeps this from
    // happening again in the next frame. The list can't run empty here, as its pixels are still
    // above `Kept`.
    std::ranges::stable_sort(pictures, std::greater(), [](auto& spot) { return spot->seen; });
    for (; pixels > Kept && pictures.back()->seen < frame; pictures.pop_back()) {
        pixels -= size_t(pictures.back()->pixels);
        pictures.back()->vacate();
    }
}

// Doesn't look at the time, so callers that may wait ask affords() first. A repeating spot also
// serves plain use, but not the reverse: then the picture is made again on a sheet of its own, and
// the old spot is left to makeRoom().
Spot& CardPainter::spotOf(const Texture& texture, bool repeats) {
    if (Spot* spot = lying(texture); spot && (spot->repeats || !repeats)) {
        spot->seen = frame;
        return *spot;
    }
    Picture picture = texture.picture();
    Ref<Spot> placed = repeats ? card.putAlone(picture, true) : card.put(picture);
    placed->pixels = picture.width() * picture.height();
    placed->seen = frame;
    texture.placed(placed);
    pictures.push_back(placed);
    made = true;
    return *placed;
}

// The matrix gives the four corners by one addition each.
void CardPainter::quad(const Spot& spot, const Matrix& at, Box to, const Paint& paint, Box part) {
    // Needs onto() for the same spot just before, as it may mark the last batch. The stage's y
    // goes up and the sheet's goes down, so the lower corners take the larger v.
    Point a = at.at(to.x, to.y), right{at.a * to.width, at.b * to.width}, up{at.c * to.height, at.d * to.height};
    float left = spot.box.x + part.x * spot.box.width, wide = part.width * spot.box.width;
    float top = spot.box.y + part.y * spot.box.height, high = part.height * spot.box.height;
    // Texels used against pixels covered. 400 by 400 texels on 200 by 200 pixels is a ratio of 4
    // and stays plain; on 150 by 150 it is about 7.1 and the batch reads smaller copies.
    float own = wide * high * float(spot.sheet->width * spot.sheet->height),
          seen = std::abs(right.x * up.y - right.y * up.x) * unit.x * unit.y;
    if (own > 4.4f * seen) gathered.batches.back().traits |= Batch::Shrunk;  // down to half its size a picture needs no smaller copies
    uint32_t color = packed(paint.tint);
    uint8_t layer = uint8_t(spot.layer), grey = paint.grey;
    const Vertex v[] = {
        {a.x, a.y, left, top + high, color, layer, grey, spot.serial},
        {a.x + right.x, a.y + right.y, left + wide, top + high, color, layer, grey, spot.serial},
        {a.x + right.x + up.x, a.y + right.y + up.y, left + wide, top, color, layer, grey, spot.serial},
        {a.x + up.x, a.y + up.y, left, top, color, layer, grey, spot.serial},
    };
    gathered.add(v, 4, edges);
}

void CardPainter::picture(const Texture& texture, const Matrix& at, Box to, const Paint& paint, Box part) {
    if (!sees(at, to) || !affords(texture)) return;
    // Beyond 0 to 1 the shared sheet would show a neighbour, so such a part needs a sheet of its
    // own that repeats. The small excess allows for rounding.
    bool beyond = part.x < 0 || part.y < 0 || part.x + part.width > 1.0001f || part.y + part.height > 1.0001f;
    const Spot& spot = spotOf(texture, beyond);
    onto(spot, paint);
    quad(spot, at, to, paint, part);
}

Spot& CardPainter::cut(const Texture& texture, const Texture& mask) {
    // The mask's place is the key to the finished cuts, so it has to be a valid one before the
    // search. A mask that was lost gets a new place, finds no match, and the cut is made afresh.
    spotOf(mask);
    if (lying(texture))
        for (auto& known : spotOf(texture).cuts)
            if (known.mask.get() == mask.place().get()) return *known.spot;
    Picture from = texture.picture(), through = mask.picture(), picture(from.width(), from.height());
    cairo_t* cr = cairo_create(picture.surface());
    cairo_set_source_surface(cr, from.surface(), 0, 0);
    cairo_paint(cr);
    // Stretches the mask over the whole picture: for a picture 200 wide and a mask 50 wide, by 4.
    cairo_scale(cr, double(from.width()) / through.width(), double(from.height()) / through.height());
    cairo_set_source_surface(cr, through.surface(), 0, 0);
    // Keeps what has been painted, multiplied by the mask's alpha.
    cairo_set_operator(cr, CAIRO_OPERATOR_DEST_IN);
    cairo_paint(cr);
    cairo_destroy(cr);
    // The cut is kept with the texture's spot, so that later frames find it there and draw it like
    // a plain picture.
    return *spotOf(texture).cuts.emplace_back(Spot::Cut{mask.place(), card.put(picture)}).spot;
}

void CardPainter::masked(const Texture& texture, const Texture& mask, const Matrix& at, Box to, const Paint& paint, Point drift) {
    if (!sees(at, to) || !affords(texture)) return;
    // A still mask is worth a finished copy, which needs no batch with a second texture. A
    // drifting one would need a new copy for each position, so there the shader combines the two,
    // and both need repeating sheets of their own.
    bool drifts = drift != Point();
    const Spot& spot = drifts ? spotOf(texture, true) : cut(texture, mask);
    if (drifts) onto(spot, paint, spotOf(mask, true).sheet.get(), drift);
    else onto(spot, paint);
    quad(spot, at, to, paint, {0, 0, 1, 1});
}

void CardPainter::round(const Texture& texture, const Matrix& at, Box to, const Paint& paint, float part) {
    if (part <= 0 || !sees(at, to) || !affords(texture)) return;
    const Spot& spot = spotOf(texture);
    onto(spot, paint);
    // Turns run clockwise from the top: 0.25 gives the middle of the right edge, and 0.125 the
    // upper right corner, where `far` is 0.707. A negative turn stands for the centre.
    auto corner = [&](float turn) {  // where the hand meets the box's edge
        float angle = turn * 2 * std::numbers::pi_v<float>, x = std::sin(angle), y = std::cos(angle),
              far = 0.5f / std::max(std::abs(x), std::abs(y));
        if (turn < 0) far = 0;
        float u = 0.5f + x * far, v = 0.5f + y * far;
        Point p = at.at(to.x + to.width * u, to.y + to.height * v);
        return Vertex{
            p.x,
            p.y,
            spot.box.x + u * spot.box.width,
            spot.box.y + (1 - v) * spot.box.height,
            packed(paint.tint),
            uint8_t(spot.layer),
            paint.grey,
            spot.serial};
    };
    float from = 0;
    // The steps end at the box's corners, so that each triangle has a straight piece of the edge.
    // For a part of 0.25 there are two, from 0 to 0.125 and on to 0.25. This `to` hides the box
    // only here; corner() still uses the box.
    for (float to : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
        if (from >= part) return;
        const Vertex v[] = {corner(-1), corner(from), corner(std::min(to, part))};
        gathered.add(v, 3, edges);
        from = to;
    }
}

void CardPainter::fill(const Matrix& at, Box to, const Paint& paint) {
    if (!sees(at, to)) return;
    onto(*white, paint);
    // A part without any extent: all four corners read the middle of the white spot, so no
    // neighbour on the sheet can mix in.
    quad(*white, at, to, paint, {0.5f, 0.5f, 0, 0});
}

void CardPainter::veil(const Matrix& at, Box to, const Paint& paint, Point centre, float radius) {
    if (radius <= 0) return fill(at, to, paint);
    if (!sees(at, to)) return;
    onto(*white, paint);
    // The outer ring reaches far beyond the box, so the box has to cut it; unclip() below must
    // follow on any way out.
    clip(at, to);
    Box spot = white->box;
    // From clear at the hole's radius to full tint in about two pixels, which makes its edge soft,
    // then full tint for another 5000 units. At 0.5 pixels a unit the soft part is 4 units wide.
    const struct {
        float radius;
        uint32_t color;
    } rings[] = {{radius, 0}, {radius + 2 / unit.x, packed(paint.tint)}, {radius + 5000, packed(paint.tint)}};
    constexpr int Sides = 96;
    for (int ring : {0, 1})
        for (int i = 0; i < Sides; i++) {
            auto corner = [&](int side, int of) {
                float angle = float(side) * 2 * std::numbers::pi_v<float> / Sides, far = rings[of].radius;
                Point p = at.at(centre.x + std::sin(angle) * far, centre.y + std::cos(angle) * far);
                return Vertex{
                    p.x,        p.y,          spot.x + spot.width / 2, spot.y + spot.height / 2, rings[of].color, uint8_t(white->layer),
                    paint.grey, white->serial};
            };
            const Vertex v[] = {corner(i, ring), corner(i + 1, ring), corner(i + 1, ring + 1), corner(i, ring + 1)};
            gathered.add(v, 4, edges);
        }
    unclip();
}

// ---- Letters: drawn once for each size, exactly as large as the window shows them

const CardPainter::Sign& CardPainter::sign(Signs& signs, char32_t code, Face face, float pixels, float outline, float shift) {
    // U+20AC lies in block 32 at entry 172. Blocks are made when first needed and held by pointer,
    // so a sign's address stays valid while the list of blocks grows.
    size_t block = code >> 8;
    if (signs.blocks.size() <= block) signs.blocks.resize(block + 1);
    if (!signs.blocks[block]) signs.blocks[block] = std::make_unique<std::array<Sign, 256>>();
    Sign& sign = (*signs.blocks[block])[code & 255];
    // With the time used up, the sign comes back unknown, and the caller has to look for that.
    if (sign.known || lettering <= Clock::duration::zero()) return sign;
    auto start = Clock::now();
    SignShape drawn = drawSign(code, face, pixels, outline, shift);
    // Known even if it has no ink, so that an empty sign isn't drawn again each time; its spot
    // stays null.
    sign = {nullptr, float(drawn.left), float(drawn.top), float(drawn.width), float(drawn.height), true};
    if (!drawn.cover.empty()) sign.spot = card.putCover(drawn.width, drawn.height, drawn.cover.data());
    lettering -= Clock::now() - start;
    return sign;
}

void CardPainter::letters(const TextLines& text, const Matrix& at, const Paint& paint, float pixels, bool sharp, float outline, Color top,
                          Color foot) {
    const TextStyle& style = text.style;
    constexpr int Shifts = 4;  // letters stand on quarters of a pixel
    Signs* shifted[Shifts]{};
    auto of = [&](char32_t code, int shift) -> const Sign& {
        if (!shifted[shift]) {
            // Sizes count in sixteenths of a pixel: 20.03 and 20 share a set. Entries of a map
            // keep their address when others are added, so the pointer lasts through the text.
            shifted[shift] = &sizes[{int(style.face), int(pixels * 16 + 0.5f), int(outline * 16 + 0.5f), shift}];
            shifted[shift]->used = frame;
        }
        return sign(*shifted[shift], code, style.face, pixels, outline, float(shift) / Shifts);
    };
    auto find = [&](char32_t code, int shift) -> const Sign& {  // until there is time for it, that of another quarter stands in
        // Begins with the wanted quarter, which is drawn at once if there is time; the others
        // matter only when there isn't.
        for (int off = 0; off < Shifts; off++)
            if (auto& s = of(code, (shift + off) % Shifts); s.known) return s;
        postponed++;
        return of(code, shift);
    };
    bool plain = top == foot;
    uint32_t color = packed(times(top, paint.tint));
    // The height above the base line, as a part of the letter's size, sets the mix: 0 from 0.84
    // upwards, 1 from 0.06 below the line.
    auto toned = [&](float y) { return packed(times(mix(top, foot, std::clamp((0.84f - y / pixels) / 0.9f, 0.f, 1.f)), paint.tint)); };
    float scale = style.size / pixels;
    for (auto& letter : text.letters()) {
        if (letter.sign <= ' ') continue;
        Point pen = at.at(letter.x, letter.y);
        // A pen at 10.3 pixels is at 41 quarters: shift 1 and whole pixel 10. Left of zero it
        // works too: -1 gives shift 3 and pixel -1.
        int quarters = sharp ? int(std::floor(pen.x * unit.x * Shifts + 0.5f)) : 0, shift = quarters & (Shifts - 1);
        const Sign& s = find(letter.sign, shift);
        // Either the sign has no ink or there was no time for it; neither leaves anything to draw.
        if (!s.spot) continue;
        onto(*s.spot, paint);
        Box on = s.spot->box;
        uint8_t layer = uint8_t(s.spot->layer), grey = paint.grey;
        uint32_t up = plain ? color : toned(s.top), low = plain ? color : toned(s.top - s.height);
        Vertex v[4] = {
            {0, 0, on.x, on.y + on.height, low, layer, grey, s.spot->serial},
            {0, 0, on.x + on.width, on.y + on.height, low, layer, grey, s.spot->serial},
            {0, 0, on.x + on.width, on.y, up, layer, grey, s.spot->serial},
            {0, 0, on.x, on.y, up, layer, grey, s.spot->serial},
        };
        if (sharp) {
            // Whole pixels on both axes, so that a texel falls on exactly one pixel; the quarter
            // is already in the sign's own drawing.
            float left = float((quarters - shift) / Shifts) + s.left, high = std::floor(pen.y * unit.y + 0.5f) + s.top;
            v[0].x = v[3].x = left / unit.x;
            v[1].x = v[2].x = (left + s.width) / unit.x;
            v[2].y = v[3].y = high / unit.y;
            v[0].y = v[1].y = (high - s.height) / unit.y;
        } else {
            // A sign's top is measured upwards, so the way down is negative. `scale` turns its
            // pixels back into units of the text before the matrix applies.
            Point right{at.a * s.width * scale, at.b * s.width * scale}, down{-at.c * s.height * scale, -at.d * s.height * scale};
            Point corner = at.at(letter.x + s.left * scale, letter.y + s.top * scale);
            v[3].x = corner.x;
            v[3].y = corner.y;
            v[2].x = corner.x + right.x;
            v[2].y = corner.y + right.y;
            v[0].x = corner.x + down.x;
            v[0].y = corner.y + down.y;
            v[1].x = v[2].x + down.x;
            v[1].y = v[2].y + down.y;
        }
        gathered.add(v, 4, edges);
    }
}

void CardPainter::text(const TextLines& text, const Matrix& at, const Paint& paint) {
    const TextStyle& style = text.style;
    // Room for outlines and for letters that reach beyond their line, or text at the edge would
    // vanish too early.
    float rim = style.outline + style.size * 0.2f;
    if (!sees(at, {-rim, -rim, std::max(text.size.x, style.width) + 2 * rim, text.size.y + 2 * rim})) return;
    // The mean growth, also for a turned matrix. Sizes then go up in quarter powers of two: a
    // growth of 1.3 uses letters made for 1.41, drawn slightly smaller.
    float grown = std::sqrt(std::abs(at.a * at.d - at.b * at.c));
    // Only upright text at its own size may snap to pixels; while it moves in size or turns,
    // snapping would make the letters jump.
    bool sharp = std::abs(grown - 1) < 0.01f && at.a > 0 && at.d > 0 && at.b == 0 && at.c == 0;
    // Few sizes while it grows, and its own from where a window begins to arrive.
    grown = std::abs(grown - 1) < 0.05f ? 1 : std::exp2(std::ceil(std::log2(std::max(grown, 0.01f)) * 4 - 0.02f) / 4);
    float pixels = std::clamp(style.size * unit.x * grown, 4.f, 500.f);
    // The outline goes first, so that the letters lie on top of it. It is scaled along with the
    // size that the letters are made in.
    if (style.outline > 0) letters(text, at, paint, pixels, sharp, style.outline * pixels / style.size, style.edge, style.edge);
    // A foot with negative alpha means one colour from top to bottom.
    letters(text, at, paint, pixels, sharp, 0, style.color, style.foot.a < 0 ? style.color : style.foot);
}
