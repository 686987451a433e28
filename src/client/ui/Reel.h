// A ring of faces behind an opening, as in a slot machine: <reel name="reel1" at="40,60" size="120,200"/>.
//
//   reel->setFaces(symbols, 116);
//   reel->spin(3, 5, 2.4f).then([this] { payOut(); });              // five laps, and on to the fourth face
#pragma once
#include "engine/Node.h"
#include <vector>

class Reel : public Node {
public:
    void setFaces(std::vector<Ref<Node>> all, float step);  // step: from the middle of one to that of the next
    void rest(int face) {
        stop();
        turnTo(float(face));
    }
    Run& spin(int face, int laps, float seconds);
    bool shows(int face) const { return position == float(face); }
    bool cuts() const override { return true; }
private:
    void turnTo(float face);

    std::vector<Ref<Node>> faces;
    float step = 0, position = 0;
};
