// The points and altars of the map that the handler shows, standing on a ground that fingers move and zoom.
#pragma once
#include "engine/Layout.h"
#include "engine/ZoomMap.h"
#include <map>

class qoMineCrossMap {
public:
    explicit qoMineCrossMap(const Layout& ui);  // with its "map" and the "focus" ring on it
    void doShow();                              // comes nearer, onto the middle
    void refresh();                             // once a second too: repairs go on, and the store fills
    void focusNode(int pointId);
private:
    const Layout& placed(std::map<int, Layout>& all, const char* kind, int id, Point at);  // made when first asked
    void showPoint(const Value& entry);
    void showAltar(const Value& entry);

    const Layout ui;
    const Ref<ZoomMap> view;
    std::map<int, Layout> points, altars;
};
