// What the player asks of his scholars.
#pragma once

void WS_Tech_Upgrade_Req(int tech);
void WS_Tech_FastUpgrade_Req(int tech);  // as far as his level and his food allow
