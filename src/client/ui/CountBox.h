// Chooses an amount: 最小 − 12 + 最大, 500 x 60. A finger that rests on − or + goes on counting, and the number can be typed.
//
//   <countbox name="count" at="70,140"/>
//   count->start(1, owned);
//   count->changed = [this] { total->show(count->count() * price); };
#pragma once
#include "engine/Controls.h"
#include "engine/EditBox.h"

class CountBox : public Node {
public:
    CountBox();
    void start(int count, int most);  // from 1 to most; 0 when there is nothing to choose from
    void allow(int most);             // as many from now on; what is chosen or typed stays as far as it can
    int count() const { return number > 0 || limit <= 0 ? number : 1; }
    int most() const { return limit; }
    int step = 1, leap = 0;  // of − and +, and of the outer buttons; 0: to the ends
    int blank = 1;           // what stands there when the number has been deleted
    Function<void()> changed;
private:
    void go(int to);
    void typed();
    void write();

    Ref<Button> least, less, more, greatest;
    Ref<EditBox> edit;
    int number = 1, limit = 1;
};
