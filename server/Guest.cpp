/*
 * Lets someone into the game on a guest account and hands back the account and ticket that stand
 * for it. On the first entry the player is still at level 1, so he is filled with a high level,
 * money, heroes, fragments and goods. That lifts his level, and later calls leave him as he is.
 */
#include "Guest.h"
#include "accounts.h"
#include "bag/qoItemTable.h"
#include "core/constants.h"
#include "player/qoPlayerUpgradeTable.h"

namespace server {

static void seasoned(Player& player) {
    using Type = ECommonAwardType;
    Value base = player.data["BaseInfo"];
    base.set("RoleName", "常山赵子龙");
    base.set("AvatarId", 10002);
    base.set("HeadId", 2014);
    base.set("Level", 68);
    // Multiplied before it is divided: in whole numbers 2 / 3 alone would be 0.
    base.set("Exp", qoPlayerUpgradeTable.getExpNeed(68) * 2 / 3);
    base.set("VipLevel", 6);
    for (int type : {Type::Gold, Type::Food}) player.gain({type, 0, 3560000});
    for (int type : {Type::Diamond, Type::Soul, Type::EquipSoul, Type::Arena, Type::Bgz, Type::Legion, Type::MazeMoney, Type::PurpleDiamond}) player.gain({type, 0, 12860});
    for (int type : {Type::BarCard, Type::BarMoney, Type::Horn, Type::DollsMoney, Type::Buckle, Type::VoteTicket, Type::WishTicket}) player.gain({type, 0, 25});
    for (int hero : {2014, 2002, 2004, 2009, 2001, 1001, 1002, 3001, 3014, 4001, 4009, 4008}) player.gain({Type::Hero, hero, 1});
    for (int hero : {2011, 2007, 1005, 3008}) player.gain({Type::HeroFrag, hero, 34});
    int kept = 0;                                    // something of every kind
    // Ids divisible by 3 are taken, up to 90 of them. Equipment comes singly, since each copy
    // becomes an entry of its own in the bag.
    for (auto& item : qoItemTable)
        if (kept < 90 && item.id % 3 == 0) player.gain({Type::Item, item.id, qoItemTable.isEquip(item.id) ? 1 : 12}), kept++;
    player.data.set("CreateTime", serverTime() - 30 * 86400);
}

Guest guest() {
    auto [account, ticket] = guestAccount();
    auto player = World::here->enter(account, 1);
    if (player->level() == 1) refusal([&] { seasoned(*player); });
    return {account, ticket};
}

}
