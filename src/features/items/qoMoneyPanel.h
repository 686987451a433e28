// The bar of up to four currencies at a window's upper right: <money name="money" types="Diamond,Gold"/>. It keeps itself current;
// a tap leads to where one can be had, a finger that rests on it is told what it is.
//
//   ui.get<qoMoneyPanel>("money")->setMoneyTypeList({EMoneyPanelResType::Arena});
#pragma once
#include "client/core/events.h"
#include "engine/Controls.h"
#include "rules/common/enums.h"

class qoMoneyPanel : public Node {
public:
    qoMoneyPanel();
    void setMoneyTypeList(const std::vector<int>& types);  // EMoneyPanelResType
    void onWealthChanged();
protected:
    void unheld() override {
        ears.clear();
        Node::unheld();
    }
private:
    struct Slot {
        int type = 0;
        double amount = 0;
        Ref<Button> ground, plus;
        Ref<Image> icon, discount;
        Ref<Digits> digits;
    };
    void addSlot(float x);
    void count(Slot& slot, double amount);
    void open(int type);
    void showTips(const Slot& slot);

    std::vector<Slot> slots;
    std::vector<Ear> ears;
};
