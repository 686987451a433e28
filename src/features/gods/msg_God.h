// What the player does to his god weapon. Event_Update_GodInfo tells of every answer.
#pragma once

void WS_God_Change_Req(int god);
void WS_God_Upgrade_Req(int stone, int count);
void WS_God_FastUpgrade_Req();  // the server chooses the stones
void WS_God_UpgradeStar_Req();
void WS_God_UpgradeSkill_Req(int slot);
