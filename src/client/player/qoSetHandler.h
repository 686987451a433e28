// What the player has chosen on this device, and what he has already looked at. Nothing of it goes to the server.
#pragma once
#include "Handler.h"
#include "base/Value.h"
#include "rules/common/enums.h"

class qoSetHandler {
public:
    bool getDecomposeQuality(EItemQuality quality) const;  // smelting picks pieces of that quality by itself
    void setDecomposeQuality(EItemQuality quality, bool on);
    int getGemLevel() const;  // which gems synthesis picks, 0: not chosen
    void setGemLevel(int level);

    bool getChoukaNotifyState() const;  // ask before ten draws,
    void setChoukaNotifyState(bool on);
    bool getXilianNotifyState() const;  // before an equipment's holes are rolled anew,
    void setXilianNotifyState(bool on);
    bool getDecomposeNotifyState() const;  // before smelting
    void setDecomposeNotifyState(bool on);

    bool getGmFirstRedType(EGmActivityType type, Uid actId) const;  // not seen yet: its red point shows
    void setGmFirstRedType(EGmActivityType type, Uid actId);
    bool getCSFirstRedType(ECSType type) const;  // not seen today
    void setCSFirstRedType(ECSType type);
};
extern Handler<qoSetHandler> kSetHandler;
