// The houses of the city. Each opens a feature, and tells what waits there, what is new and what is still locked:
//
//   <building name="Arena" number="6" at="400,232" size="276,276"/>
//
// is a house on its foot, with its sign below. The city window calls refresh() once a second.
#pragma once
#include "client/ui/effects.h"
#include "engine/Controls.h"
#include "rules/common/enums.h"

struct BuildingRecord {
    EBuildingType buildingType;
    float rotate;  // where the city has to be scrolled for it to be in view
    void (*open)();
    bool (*waits)();  // something for the player, its red dot
};
const BuildingRecord* buildingConfig(EBuildingType type);

class qoBuildingCommon : public Button {
public:
    void build(int number);
    void stepForward();  // the house keeps its place among the others; the sign comes before all roofs
    virtual void refresh();
    virtual void onTouch();
    bool press(const Touch& touch) override;
    void lift(const Touch& touch) override;
    int number = 0;
    static const qoBuildingCommon* signedAt(const Node& city, Point at);  // a finger on a sign means its house, whatever else is there
protected:
    virtual bool opens() const { return true; }  // whether its sign hangs
    const BuildingRecord* config = nullptr;
    Ref<Node> sign;
private:
    Ref<Image> house, plate, lock, mark, offer;  // mark: new; offer: a discount or double drops
    Ref<Label> condition;
    Ref<Image> conditionPlate;
    Ref<Dot> notify;
};
