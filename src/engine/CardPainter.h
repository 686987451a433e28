// The painter of the screen. It gathers a whole frame, then hands it to the graphics card at once. Clipping cuts the shapes
// themselves, and a mask is laid over its picture once, so neither parts the frame into more calls.
//
// A picture is made when it is first seen, and so is a letter. A frame that has taken long leaves further new ones to the next
// frames, so a window full of them opens at once; and those that nobody has seen for longest make room on the card for them.
#pragma once
#include "Painter.h"
#include "Retouch.h"
#include <array>
#include <chrono>
#include <map>
#include <memory>

class CardPainter : public Painter {
public:
    explicit CardPainter(bool retouches);  // the target keeps what was drawn: see Retouch
    ~CardPainter() override;
    using Clock = std::chrono::steady_clock;
    // The stage's size on the target, in pixels, and how many of them lie outside it at each side. Whole: however long it takes.
    void begin(int width, int height, int hidden, bool whole);
    void prepare();                        // after all has been gathered: what will be seen soon
    bool changed() const;                  // what was gathered differs from what was last drawn
    void end(bool whole);                  // draws it all; whole: nothing of the frame before is left
    void copy(const Ref<Sheet>& picture);  // as large as the target
    int calls = 0, quads = 0;              // of the last frame
    int postponed = 0;                     // pictures of this one that are left to the next
    Clock::duration drawing{};             // how long the driver took for it

    void picture(const Texture& texture, const Matrix& at, Box to, const Paint& paint, Box part) override;
    void masked(const Texture& texture, const Texture& mask, const Matrix& at, Box to, const Paint& paint, Point drift) override;
    void round(const Texture& texture, const Matrix& at, Box to, const Paint& paint, float part) override;
    void text(const TextLines& text, const Matrix& at, const Paint& paint) override;
    void fill(const Matrix& at, Box to, const Paint& paint) override;
    void veil(const Matrix& at, Box to, const Paint& paint, Point centre, float radius) override;
    void clip(const Matrix& at, Box to) override;
    void unclip() override;
    bool ready(const Texture& texture) override;
    void soon(const Texture& texture) override;
    void hold() override;
    bool release() override;
    bool complete() const override { return !postponed; }
    bool sees(const Matrix& at, Box box) const override;
private:
    struct Clip {
        Box box;
        size_t edges;
    };
    struct Sign {  // in pixels
        Ref<Spot> spot;
        float left, top, width, height;
        bool known = false;
    };
    struct Signs {
        std::vector<std::unique_ptr<std::array<Sign, 256>>> blocks;
        int used = 0;
    };
    struct Write;

    bool affords(const Texture& texture);
    void makeRoom();
    Spot& spotOf(const Texture& texture, bool repeats = false);
    Spot& cut(const Texture& texture, const Texture& mask);
    void onto(const Spot& spot, const Paint& paint, Sheet* mask = nullptr, Point drift = {});
    void quad(const Spot& spot, const Matrix& at, Box to, const Paint& paint, Box part);
    void letters(const TextLines& text, const Matrix& at, const Paint& paint, float pixels, bool sharp, float outline, Color top,
                 Color foot);
    const Sign& sign(Signs& signs, char32_t code, Face face, float pixels, float outline, float shift);

    void send(const Frame& frame);

    Card card;
    unsigned programs[Batch::Programs]{}, arrays = 0, corners = 0, order = 0;
    int ordered = 0;                        // quads that `order` holds
    int width = 0, height = 0, hidden = 0;  // of the stage on the target
    Point unit{1, 1};                       // in pixels
    Frame gathered, drawn;
    int drawnPuts = -1;
    std::unique_ptr<Retouch> retouch;
    std::vector<Edge> edges;
    std::vector<Clip> clips;
    struct {
        size_t used, batches;
        int postponed;
    } held{};                                   // what had been gathered by then
    std::map<std::array<int, 4>, Signs> sizes;  // letters by face, size, outline and shift
    std::vector<Ref<Spot>> pictures;            // on the card
    Ref<Spot> white;
    Clock::time_point late;     // from when this frame makes no more pictures
    Clock::duration lettering;  // how long it may still draw new letters
    bool made = false;          // it has made one: every frame gets on
    Ref<const Texture> next;    // one that will be seen soon
    int frame = 0;
};
