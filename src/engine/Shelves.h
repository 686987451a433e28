// Places small pictures side by side on large square pages: in rows ("shelves") of similar height, from which they can be taken again.
#pragma once
#include <vector>

class Shelves {
public:
    struct Place {
        int page = -1, x = 0, y = 0;
    };  // page -1: there is no room
    explicit Shelves(int side) : side(side) {}
    void addPage() { shelves.push_back({pages++, 0, side, {{0, side}}}); }
    Place put(int width, int height);
    void take(Place place, int width);
    int count() const { return pages; }
    const int side;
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
