// The world map. So far it only answers what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoWorldHandler {
    bool worldhasNotify = false;                                        // some node has something for the player
    Value getWorldTaskInfoById(int) const { return {}; }                // the task of a node
    void openWorldInfoRes(int) {}                                       // gains what a node holds, or shows who has taken it
    Value getWorldNpcList(int) const { return {}; }                     // who guards a node: {Index, TemplateId}
    int combatSeceneId = 1;                                             // where the next fight takes place
    bool needRefreshOpenDlg = false;                                    // scouting has risen since he last saw the map
    bool isWorldBossDead() const { return false; }
    double getWorldShopLessTimeByNodeId() const { return 0; }           // seconds until the pedlar leaves
};
inline Handler<qoWorldHandler> kWorldHandler;
