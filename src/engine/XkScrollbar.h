// The bar beside a list that tells which part of it is in view. It finds its place along the list's right edge by itself, and is
// seen only while the list is and enough of it lies out of view:
//
//   <rows name="mails" .../> <scrollbar list="mails"/>
#pragma once
#include "Controls.h"
#include "Scroll.h"

class XkScrollbar : public Node {
public:
    XkScrollbar();
    void tick(float) override;
    std::string listName;  // of one of its neighbours

private:
    void update(const Scroll& list);

    Weak<Scroll> followed;
    Ref<Image> ground, slider;
};
