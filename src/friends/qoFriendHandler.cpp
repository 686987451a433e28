/*
 * Loads the table of friend bosses and shows a newly found one. haveNewBoss() clears its flag
 * before showing, so a find appears once; a boss that another player found leaves the flag as it
 * is.
 */
#include "qoFriendHandler.h"
#include "core/Cells.h"
#include "player/qoSelf.h"
#include "qoFriendBossTable.h"
#include "tips/tips.h"

Table<qoFriendBossRecord> qoFriendBossTable{"config/friendBoss", [](Cells& c, qoFriendBossRecord& r) {
    c >> r.level;
    // The order must match the columns of the config.
    for (auto& f : r.bossInfo) c >> f.templateId >> f.index >> f.difficult >> f.victoryAward >> f.discoveryAward >> f.participationAward >> f.killAward >> f.time >> f.desc;
}};

bool qoFriendHandler::haveNewBoss() {
    if (!haveNewFriendBoss || newBossInfo["BossRoleId"].num() != g_Self->getPlayerId()) return false;
    haveNewFriendBoss = false;
    showFriendBossWnd(newBossInfo);
    return true;
}
