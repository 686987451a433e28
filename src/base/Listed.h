// Objects that register themselves, so that nobody keeps a list of them by hand:
//
//   struct Link : Listed<Link> {...};
//   static Link arena("arena", showArenaWnd);                        // in any file, before main() begins
//   for (auto* link = Link::first; link; link = link->next) ...      // in no order
#pragma once

template <class T> class Listed {
public:
    Listed(const Listed&) = delete;
    static inline constinit T* first = nullptr;
    T* const next;
protected:
    Listed() : next(first) { first = static_cast<T*>(this); }
};
