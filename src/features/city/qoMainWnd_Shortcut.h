// The offers and events of the day, in two rows at the right. Once a second each decides whether it is shown; those that are
// stand side by side. The second row can be folded away.
#pragma once
#include "client/ui/effects.h"
#include "engine/Layout.h"

class qoMainWnd_Shortcut {
public:
    explicit qoMainWnd_Shortcut(Ref<Node> corner);  // the upper right one of the rows
    void refresh();
    void setShow(bool expanded);
    bool bshow = true;
private:
    struct Entry {
        const struct Shortcut* shortcut;
        Layout cell;
        bool waits = false;
    };
    int pack();  // how many stand in the lower line
    void show(Entry& entry);

    std::vector<Entry> nodeFirst, nodeSecond;
    Ref<Node> nodeMore = make<Node>();  // holds the second row
    Ref<Button> btnMore = make<Button>("image/common/btn_left.png", 44.f, 64.f);
    Ref<Dot> notifyMore = make<Dot>();
    float lineWidth = -1;  // of the lower line, without btnMore
};

// The world boss of today, in seconds from now.
bool isWorldBossDayOpen();
struct BossTime {
    int start = 0, end = 0;
};
BossTime isWorldBossTmOpenEnd();
