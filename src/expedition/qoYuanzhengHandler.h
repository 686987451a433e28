// The expedition. So far it only answers what other features ask.
#pragma once
#include "expedition.h"
#include "player/Handler.h"
#include "player/qoFunHelper.h"

struct qoYuanzhengHandler {
    void openYuanzheng() { if (!qoFunHelper::isLockAndTip(EFuncType::Bgz)) showYuanZhengWnd(); }
    bool getJiFenNotify() const { return false; }                       // a score award to collect
};
inline Handler<qoYuanzhengHandler> kYuanzhengHandler;
