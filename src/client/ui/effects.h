// Small endless movements that point at things, all in step, and rows that stay centred.
//
//   pulse(*dot);                                     // something waits here
//   layRow(cells, 240, 12);                          // the visible ones, around x = 240
#pragma once
#include "engine/Controls.h"
#include <string_view>
#include <vector>

class Rows;

void pulse(Node& node);                                    // a short beat every three seconds
void bob(Node& node, float distance, float seconds = 1);   // up and down, as a pointing finger
void sway(Node& node, float distance, float seconds = 1);  // left and right
void breathe(Node& node);                                  // bright and faint

// A pop-up's controls appear one after the other: the first after `start` seconds, the next so much later as stands beside it.
void reveal(float start, const std::vector<std::pair<Ref<Node>, float>>& controls);

void layRow(const std::vector<Ref<Node>>& nodes, float centre, float gap = 0);
void layColumn(Node& box, float gap = 0);  // what stands in it, one below the other; the box becomes as high as that

// The red dot on a button's corner: <dot name="new" at="120,64"/>. It is hidden until something waits.
struct Dot : Image {
    Dot();
    void show(bool waits);
};

// A red dot that has been scrolled out of sight is told by one at that end of its list, and a tap there leads to it. The sign holds a
// <dot name="dot"/>; call this whenever the list has moved or shown something new.
enum class End { First, Last };
void pointToDot(Rows& list, std::string_view rowsDot, Button& sign, End end);

// A hero's or a piece of equipment's stars in a row around its place: <stars name="stars" at="55,20"/>.
struct Stars : Node {
    void show(int lit, int places = 5, bool awake = false);  // the places beyond the lit ones are grey
    void showHalves(int rating);                             // ten places, two points each
    void reveal(int lit, int places = 5);                    // one after the other
    std::string picture = "image/star/star_herolist.png";
    float step = 18, size = 28;
private:
    void lay(int places);
    std::vector<Ref<Image>> stars;
};
