// What other features may open here.
#pragma once

void openLegionWar();      // whichever of its windows the state of the war calls for
void askLegionWarPoint();  // the battle for the point where he stands, which opens with the answer
void refreshLegionWar();   // its state, when the time of the last one is over

void showLegionDisputeWnd();
void askLegionDispute();  // and shows it

void showForKingWnd();
void askForKing();                // the last winner and the race; shows nothing
void WS_ForKing_WinResult_Req();  // the winner alone
void refreshForKing();            // the race alone
