/*
 * Gives friends and legion members one interface, for picking helpers. The lists aren't kept here:
 * each call reads what the two handlers hold at that moment, so ask first and read once the answer
 * has come. Picked entries are copies of the list's, which is why dropWhoLeft must check them
 * against the current lists.
 */
#include "mates.h"
#include "client/player/qoSelf.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "features/friends/msg_Friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/legion/msg_Legion.h"
#include "features/legion/qoLegionHandler.h"
#include "features/rank/msg_Player.h"
#include "rules/player/qoHeadBorderTable.h"
#include <algorithm>
#include <array>
#include <fmt/core.h>

void askForMates(Mates which) {
    if (which == Mates::Friends) WS_Friends_GetData_Req();
    else if (g_Self->hasLegion()) WS_Legion_GetMembers_Req();
}

// Outside a legion the answer is an empty list, whatever the handler may still hold of a former
// one.
static Value entriesOf(Mates which) {
    if (which == Mates::Friends) return kFriendHandler->frienddata["FriendsList"];
    return g_Self->hasLegion() ? kLegionHandler->legionMemberDetail["MemberList"] : Value::list();
}

bool areKnown(Mates which) { return bool(entriesOf(which)); }

std::vector<Value> knownMates(Mates which) {
    std::vector<Value> list;
    for (Value mate : entriesOf(which))
        if (mate["PlayerBaseInfo"]["PlayerId"].whole() != g_Self->getPlayerId()) list.push_back(mate);
    return list;
}

std::vector<Value> strongestMates(Mates which) {
    auto list = knownMates(which);
    // Being stable, the sort leaves players of equal power in the order of the list, so rows don't
    // change places between two openings.
    std::ranges::stable_sort(list, std::greater(), [](const Value& mate) { return mate["PlayerBaseInfo"]["FV"].real(); });
    return list;
}

static Uid idOf(const Value& mate) { return mate["PlayerBaseInfo"]["PlayerId"].whole(); }

bool isMate(Uid player) {
    // Either list is enough: a helper who leaves the legion but is still a friend stays picked.
    return std::ranges::any_of(std::array{Mates::Friends, Mates::Legion}, [&](Mates which) {
        return std::ranges::count(knownMates(which), player, idOf);
    });
}

void dropWhoLeft(std::vector<Value>& mates) {
    std::erase_if(mates, [](const Value& mate) { return !isMate(idOf(mate)); });
}

void showMate(const Layout& row, const Value& info, bool resting, int order, bool full, Function<void()> hire) {
    row.image("face")->show(qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()));
    row.image("border")->show(qoHeadBorderTable.getHeadBorderPath(info["HeadBorderId"].num()).image);
    row.label("name")->show(info["RoleName"].text());
    fitWidth(*row.label("name"), 250);  // beside his power
    row.label("level")->show("lv." + info["Level"].text());
    row.label("vip")->show(info["VipLevel"].text());
    row.digits("power")->show(info["FV"].real());
    // One of rest, order and hire is visible: resting goes first, then the place of someone
    // chosen, and only a player with neither can be hired.
    row.node("rest")->visible = resting;
    row.node("order")->visible = order && !resting;
    if (order) row.image("order")->show(fmt::format("image/warpath/teamforce/teamforce_sort{}.png", order));
    row.node("hire")->visible = !resting && !order;
    row.node("hire")->grey = full ? Node::Yes : Node::AsAbove;
    row.onTap("hire", std::move(hire));
    row.onTap("row", [id = info["PlayerId"].whole()] { WS_Player_BaseFormation_Req(id); });
}
