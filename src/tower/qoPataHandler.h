// The tower. So far it only answers what other features ask.
#pragma once
#include "tower.h"
#include "core/enums.h"
#include "player/Handler.h"
#include "player/qoFunHelper.h"

struct qoPataHandler {
    void openPata() { if (!qoFunHelper::isLockAndTip(EFuncType::Pata)) showPataWnd(); }
    bool getJiFenNotify() const { return false; }                       // a score award to collect
    EPataLayerType getLayerType(int) const { return EPataLayerType::Fight; }
};
inline Handler<qoPataHandler> kPataHandler;
