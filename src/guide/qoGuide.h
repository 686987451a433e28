// The tutorial. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

enum GuideStep {
    GUIDE_STEP_STORY = 1000, GUIDE_STEP_FRISTIN, GUIDE_STEP_LEVEL002, GUIDE_STEP_LEVEL003, GUIDE_STEP_LEVEL004, GUIDE_STEP_LEVEL005, GUIDE_STEP_LEVEL006,
    GUIDE_STEP_WEAREQUIP, GUIDE_STEP_DAILYTASK = 2008, GUIDE_STEP_HEROTRAIL = 2010, GUIDE_STEP_TECH, GUIDE_STEP_HEROXIULIAN = 2020, GUIDE_STEP_WORLD = 3002,
    GUIDE_STEP_ARENA = 3004, GUIDE_STEP_PATA = 3006, GUIDE_STEP_TUANSHU = 3008, GUIDE_STEP_FIRSTMAZE = 4001,
};

struct qoGuide {
    bool isGuiding() const { return false; }                            // a step runs
    void execGuide(int) {}                                              // one of GUIDE_STEP_..., else none runs any more
    void notifyGuideWndHide() {}                                        // its mask has closed
};
inline Handler<qoGuide> g_Guide;
