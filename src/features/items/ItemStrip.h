// A few cells side by side, of which as many are seen as there is something to show. They are called item1, item2 ...
//
//   <itemstrip name="awards" at="40,20" count="3" cell="80" gap="10" align="centre" tip="tap"/>      columns="2" breaks it into lines
//   ui.get<ItemStrip>("awards")->showAwards(row.award);
#pragma once
#include "qoItem.h"

class Element;

class ItemStrip : public Node {
public:
    void show(int count, const Function<void(qoItem& cell, int index)>& fill);  // what finds no cell isn't shown
    void showAwards(const std::vector<Award>& awards);
    void showHeroes(const Value& heroList, bool hideLevels = false);
    std::vector<Ref<qoItem>> filled() const;
    void arrange(const Element& e);
private:
    std::vector<Ref<qoItem>> cells;
    int columns = 1;
    float step = 0;
    bool centred = false;
};
