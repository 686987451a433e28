// Inside the forge: its pages, and the small windows that the page of holes and gems opens.
#pragma once
#include "engine/Call.h"
#include "engine/Layout.h"
#include "msg_Equip.h"

struct qoItemRecord;

// What one tab does with the piece. Its layout shows the piece in "piece" and its name in "title".
class ForgePage : public Node {
public:
    void refresh(int wearer, const Value& piece);  // wearer 0: it lies in the bag
    virtual void present() {}                      // whenever its tab is opened, or the piece is another
protected:
    explicit ForgePage(const char* file);
    virtual void show(const qoItemRecord& item) = 0;
    Value slot() const;  // names the piece to the server

    const Layout ui;
    int hero = 0;
    Value equip;
};
double gaugeOf(int held, int need);  // the part of a bar, which is never drawn full

Ref<ForgePage> createEquipDetail_Upgrade();
Ref<ForgePage> createEquipDetail_Enchant();
Ref<ForgePage> createEquipDetail_Cuilian();
Ref<ForgePage> createEquipDetail_StarUp();
Ref<ForgePage> createEquipDetail_Compose();

struct GemHole {  // one hole of a piece, from 1
    Value equipId;
    int hero = 0, index = 1;
    Value entry() const;  // as it is now; none while it is sealed
    Value slot() const { return equipSlot(hero, equipId); }
};
void showEquipGemTip(const GemHole& hole);
void showGemsSelect(const GemHole& hole);
std::string gemFramePath(int shape);

bool hasDrills(int count);                     // which open and roll holes
bool rollHoles(const Value& equip, int hero);  // false: he can't pay for it
void showXilianYesWnd(const Value& equip, int hero);
void showOpenHoleYesWnd(const GemHole& hole);
void disableXilian();  // until its page is opened anew: one tap too many would spoil the best roll
