// Places small pictures side by side on large square pages: in rows ("shelves") of similar height, from which they can be taken again.
// The foot of each page can be kept for some of them, which also lie elsewhere.
#pragma once
#include <vector>

class Shelves {
public:
    struct Place {  // page -1: there is no room
        int page = -1, x = 0, y = 0;
    };
    explicit Shelves(int side, int kept = 0) : side(side), kept(kept) {}
    void addPage();
    Place put(int width, int height, bool anywhere = true);  // or not at the foot
    void take(Place place, int width);
    int count() const { return pages; }
    const int side, kept;
private:
    struct Gap {
        int x, width;
    };
    struct Shelf {
        int page, y, height;
        std::vector<Gap> gaps;  // from left to right
        bool empty(int side) const { return gaps.size() == 1 && gaps[0].width == side; }
    };
    int pages = 0;
    std::vector<Shelf> shelves;  // by page, then from the top; together they fill their page
};
