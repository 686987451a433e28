// For a window over which a card may float that is none itself: the phone's back key puts that away first, then the window.
//   class qoLegionWarForceWnd : public qoLegionWnd, public Floating { ... };
#pragma once

class Floating {
public:
    virtual bool putAway() = 0;  // false when there was none
protected:
    ~Floating() = default;
};
