// What stands on the world map: a picture that can be tapped, with its name and marks. Each kind reads what it shows from
// kWorldHandler, and is seen as long as the player's map lists it.
#pragma once
#include "engine/Layout.h"
#include "rules/worldmap/qoWorldTables.h"

class qoMapNodeBase : public Node {
public:
    qoMapNodeBase(const qoWorldNodeRecord& record, const char* layout);  // called "node20"; a finger taps its "btn"
    virtual void refresh() = 0;                                          // after a change of the map, and once a second
    virtual void onClick() = 0;
    void doClickAction();  // it nods first

    const qoWorldNodeRecord& record;
protected:
    const Layout ui;
public:
    const Ref<Image> resBg;  // its picture
};

Ref<qoMapNodeBase> createMapNode(const qoWorldNodeRecord& record);  // none for a type that nobody knows
