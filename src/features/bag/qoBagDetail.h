// The right half of the bag: the thing that the player has chosen, and what he can do with it.
#pragma once
#include "engine/Layout.h"
#include "features/equip/qoBagEquipHandler.h"

class qoBaseWnd;
using BagRow = qoBagEquipHandler::Cell;  // an entry of the bag, as its lists show them

inline bool isEquip(const BagRow& row) { return bool(row.bagItem["EquipId"]); }

class qoBagDetail {
public:
    qoBagDetail(const Layout& ui, qoBaseWnd& window);
    qoBagDetail(const qoBagDetail&) = delete;
    void refreshDetail(const BagRow& row);  // one without an entry: there is nothing
private:
    void refreshEquip();
    void refreshOther();
    void refreshFrag();
    void showKey();
    void showTime();
    void say(const char* line, std::string_view text);
    void offer(const char* title, void (qoBagDetail::*act)(), const char* picture = "btn206x80_red");

    void sell();
    void strengthen();
    void openBox();
    void openSelectable();
    void findFrag();
    void composeFrag();
    void activate();
    void resolve();

    bool hasKey() const;     // for the box, if it needs one
    bool hasWearer() const;  // the hero whose fashion it is
    int count() const { return row.bagItem["Count"].num(); }
    Layout ui;
    qoBaseWnd& window;
    BagRow row;
    const qoItemRecord* item = nullptr;
    int fragNum = 0;  // that make the piece
};
