// What the windows of the login do to each other.
#pragma once
#include "base/Color.h"
#include "base/Value.h"

void comeOutOfWhite();                   // the scene that has just begun
void showLoginControls(bool visible);    // the login window's own, while others cover it
Color serverColor(const Value& server);  // of its name on ink, by its state
void showServerListWnd();
void showAdviceWnd();
void showLimmitPop();       // the privacy notice
void showChannelChoice();   // which of the channel's two logins
void showAcCenter();        // the account window at the account that is logged in
void showAccountUpgrade();  // or what can still be done to keep it safe
