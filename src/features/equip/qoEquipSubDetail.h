// What a piece of equipment gives, whom it suits, its suit and its gems: the sheet in every place that describes one. It is as
// high as what there is to say; in a layout it is <equipsheet name="sheet" size="560,0"/>, on ink with ground="dark".
//
//   sheet->refreshDetail(equip, hero);
//   sheet->fill(*ui.get<Scroll>("sheetView"));
#pragma once
#include "base/Value.h"
#include "engine/Controls.h"
#include "engine/Scroll.h"
#include "rules/common/records.h"
#include <string>
#include <vector>

struct qoItemRecord;

class qoEquipSubDetail : public Node {
public:
    void refreshDetail(const Value& equip, int hero = 0);     // a piece that somebody owns; with its wearer, the suit's steps light up
    void refreshFragDetail(int item, bool described = true);  // what the table promises of one
    void fill(Scroll& view);                                  // which shows its beginning, but only when it says something new
    bool dark = false;                                        // what it lies on
private:
    void begin(const std::string& what);
    void write(std::string_view text, float size, Color color, float x = 0);
    void rule();
    void showWearers(const qoItemRecord& item);
    void showSuit(const qoItemRecord& item, const std::string& caption, int hero);
    void showGem(const Value& gem);
    void finish();

    std::string subject;
    bool isNew = false;
};
