// The graphics card's memory. Small pictures and letters share the layers of one sheet, so that a whole window is drawn in a few
// calls; a large one, one that repeats, or one that finds no room there has a sheet to itself.
#pragma once
#include "Picture.h"
#include "Shelves.h"
#include "base/Function.h"
#include "base/Matrix.h"
#include "base/Ref.h"

inline int cardAge = 0;  // counts the screens there were: what an earlier one held is lost

struct Sheet : Counted {
    // A flat one has its layers above each other, and its pixels in the order of pictures: only then has a processor a quick way to draw.
    Sheet(bool flat, int width, int height, int layers, int levels, bool repeats = false);
    ~Sheet() override;
    void put(int level, int layer, int x, int y, int wide, int high, const uint32_t* pixels);
    unsigned texture = 0;
    const unsigned kind;  // of texture
    int layers;
    const int width, height, age = cardAge, number = ++count;  // tells it from others, also from one that lay at its address
private:
    static inline int count = 0;
};

struct Spot : Counted {  // where a picture lies, until nobody needs it any more
    ~Spot() override;
    bool lost() const { return !sheet || sheet->age != cardAge; }
    void vacate();  // it is lost from now on
    Ref<Sheet> sheet;
    Box box{0, 0, 1, 1};  // on its sheet, 0 to 1, from the upper left
    int layer = 0, taken = 0;
    uint16_t serial = 0;       // tells it from others that lay there before
    int pixels = 0, seen = 0;  // of its picture, and the frame that last showed it
    bool repeats = false;      // beyond its edges
    Shelves::Place place;
    struct Cut {
        Ref<Counted> mask;
        Ref<Spot> spot;
    };
    std::vector<Cut> cuts;  // this picture through masks
};

class Card {
public:
    explicit Card(bool flat);
    ~Card();
    Ref<Spot> put(const Picture& picture);
    Ref<Spot> putAlone(const Picture& picture, bool repeats = false);
    Ref<Spot> putCover(int width, int height, const uint8_t* cover);  // a white one, of this strength
    bool hurried = false;  // somebody waits for this frame: the shared sheet doesn't grow for a picture
    int puts = 0;          // so far: the same shapes show something else once it has risen
    // The shared sheet is full: off with what nobody has seen for so many frames. Growing stalls the driver, so it comes last.
    Function<void(int frames)> crowded;
private:
    friend struct Spot;
    Ref<Spot> find(int width, int height, int rim);  // none: there is no room, and no time to make it
    bool grow();                                     // false: no further
    Shelves shelves{2048, 384};  // the foot is kept for letters: a sheet full of pictures would have to grow for the next word
    const Ref<Sheet> shared;
    std::vector<uint32_t> pixels;
};
