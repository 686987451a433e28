// The bar beside a list that tells which part of it is in view. It finds its place along the list's right edge by itself, and is
// seen only while the list is and enough of it lies out of view. Whoever drags it moves the list:
//
//   <rows name="mails" .../> <scrollbar list="mails"/>
#pragma once
#include "Controls.h"
#include "Scroll.h"
#include "Wheeled.h"

class XkScrollbar : public Node, public Wheeled {
public:
    XkScrollbar();
    void tick(float) override;
    bool press(const Touch& touch) override;
    void drag(const Touch& touch) override;
    void wheel(Point at, float up) override;
    std::string listName;  // of one of its neighbours

private:
    void update(const Scroll& list);

    Weak<Scroll> followed;
    Ref<Image> ground, slider;
    float before = 0;  // the list's offset when it was pressed
};
