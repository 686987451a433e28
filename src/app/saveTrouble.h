// Tells the player, above all else, that his save can't be used or was set back.
#pragma once
#include "server/host/SaveTrouble.h"

void showSaveTrouble(const server::SaveTrouble& trouble);
bool isSaveTroubleShown();
