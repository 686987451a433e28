/*
 * Fits a portrait and its border to the node's size, which must be set before lay(), and picks
 * both pictures from the player's record.
 */
#include "PlayerHead.h"
#include "qoIconHelper.h"
#include "rules/player/qoHeadBorderTable.h"

void PlayerHead::lay() {
    // A width of 100 gives a face of 84.
    face->resize(width * 0.84f, height * 0.84f);
    border->resize(width, height);
    face->put(width / 2, height / 2);
    border->put(width / 2, height / 2);
    face->mask("image/common/headicon_mask.png");
}

void PlayerHead::show(const Value& player) {
    face->show(qoIconHelper::getPlayerHeadIconPath(player["HeadId"].num()));
    border->show(qoHeadBorderTable.getHeadBorderPath(player["HeadBorderId"].num()).image);
}
