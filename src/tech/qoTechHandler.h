// Technology. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoTechHandler {
    bool hasTechCanUpgrade() const { return false; }
};
inline Handler<qoTechHandler> kTechHandler;
