// What the player has had time to read. While his finger rests he sees whatever comes; while it taps on, it means what has stood there
// since before. A button that pays or decides names what must have been read, in its layout, and only shakes at any other tap:
//
//   <button name="draw" read="price total" .../>    the nearest controls of these names; what is hidden needs no reading
//   <button name="smelt" read="smelt" .../>         itself: that it is there, and its title
//
// In a window that he knows, a finger that comes from elsewhere, as from a tab, has aimed at a button that is new there.
#pragma once
#include "Node.h"

class Stage;
struct Button;

class Eyes {
public:
    explicit Eyes(const Stage& stage) : stage(stage) {}
    void look();                            // each frame
    void press(Point at);                   // whenever a finger goes down, also while nothing can be touched
    enum State { Unknown, Changed, Read };  // Changed: since he has read it
    State of(const Button& button);
    double rest() const;  // for so many seconds no finger has come
private:
    struct Sight {
        Weak<Node> node;
        std::vector<Weak<Node>> parts;  // what it names
        std::string words;              // that stand there
        double since = 0;
        State state = Unknown;
    };
    const Stage& stage;
    std::vector<Sight> all;  // of the buttons that he can reach, and last of the window in which they are
    double pressed = -1;     // when,
    Point finger;            // where,
    bool aimed = false;      // and whether it had come from elsewhere
};
