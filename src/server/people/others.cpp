#include "others.h"
#include "battles.h"
#include "contests.h"
#include "server/host/Arrival.h"
#include <algorithm>

static Ref<Player> played(int id) {
    auto player = playerOf(id);
    if (!player) refuse(EErrorCode::InvalidId);
    return player;
}

static Arrival lastLogin{[](Player& player) { player.data.set("LoginTm", serverTime()); }};

std::vector<Ref<Player>> server::allPlayers() {
    std::vector<Ref<Player>> all;
    for (auto* player : glanceAtPlayers())
        if (!player->data["BaseInfo"]["RoleName"].text().empty()) all.push_back(playerOf(player->id()));
    return all;
}

Value server::summaryOf(int id) {
    if (isPerson(id)) return personInfo(id);
    auto player = played(id);
    Value office = player->show("OfficeBaseInfo"), base = player->data["BaseInfo"];
    return {{"PlayerId", id},
            {"RoleName", base["RoleName"]},
            {"Level", player->level()},
            {"VipLevel", player->vip()},
            {"HeadId", base["HeadId"].num()},
            {"HeadBorderId", base["HeadBorderId"].num()},
            {"FV", player->data["Formation"]["FV"].real()},
            {"OfficeId", office["OfficeId"].num()},
            {"OfficeQuality", std::max(office["OfficeQuality"].num(), 1)},
            {"LastTm", stampOf(player->data["LoginTm"].real())},
            {"Online", int(bool(player->line))}};
}

Value server::troopOf(int id, Presence presence) {
    return isPerson(id) ? personTroop(id) : lineup(*played(id), played(id)->line ? presence : Presence::Away);
}

static Answer card(MSG_ID::WS_Player_Formation_Req, [](Player&, const Value& ask) -> Value {
    int id = ask["PlayerId"].num();
    return {{"PlayerTipsInfo", tipsOf(id)}, {"HeroList", heroesOf(id)}};
});
