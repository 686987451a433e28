/*
 * Answers for any id alike: one in the people's range is worked out by the functions of people.h,
 * any other is read from the player's own data. Two traits give the name and summary of a played
 * one by id, and summaryOf adds what belongs to the moment. Coming and going both stamp LoginTm,
 * which ends up as LastTm in the summary.
 */
#include "others.h"
#include "battles.h"
#include "contests.h"
#include "server/heroes/office.h"
#include "server/host/Arrival.h"
#include "server/host/Trait.h"
#include <algorithm>

static Ref<Player> played(int id) {
    auto player = playerOf(id);
    if (!player) refuse(EErrorCode::InvalidId);
    return player;
}

static void noteTime(Player& player) { player.data.set("LoginTm", serverTime()); }  // when he last came or went
static Arrival comes{noteTime};
static Departure goes{noteTime};

static Trait roleName("RoleName", [](const Player& player) { return player.data["BaseInfo"]["RoleName"]; });
std::string server::roleNameOf(int player) { return roleName.of(player).text(); }

std::vector<int> server::allPlayers() {
    std::vector<int> all = playersHere();
    // A player without a name yet is left out.
    std::erase_if(all, [](int id) { return roleNameOf(id).empty(); });
    return all;
}

// LastTm is still plain server time here; summaryOf takes the zone off. OfficeQuality is at least
// 1, also for one without an office.
static Trait summary("Summary", [](const Player& player) -> Value {
    Value base = player.data["BaseInfo"];
    auto& office = officeOf(player);
    return {{"RoleName", base["RoleName"]},
            {"Level", player.level()},
            {"VipLevel", player.vip()},
            {"HeadId", base["HeadId"].num()},
            {"HeadBorderId", base["HeadBorderId"].num()},
            {"FV", player.data["Formation"]["FV"].real()},
            {"OfficeId", office.officeId},
            {"OfficeQuality", std::max(office.quality, 1)},
            {"LastTm", player.data["LoginTm"].real()}};
});

Value server::summaryOf(int id) {
    if (isPerson(id)) return personInfo(id);
    Value known = summary.of(id), info = {{"PlayerId", id}, {"Online", int(isOnline(id))}};
    if (!known) refuse(EErrorCode::InvalidId);
    // The fields go into a new record, so the shift of LastTm below stays out of the trait's own.
    for (auto [field, value] : known.fields()) info.set(field, value);
    info.set("LastTm", stampOf(known["LastTm"].real()));
    return info;
}

Value server::summaryAbroad(int id) { return isPerson(id) ? strangerInfo(id) : summaryOf(id); }

Value server::troopOf(int id, Presence presence) {
    // A player without a line counts as Away whatever the caller asks; for one of the people
    // presence has no effect.
    return isPerson(id) ? personTroop(id) : lineup(*played(id), played(id)->line ? presence : Presence::Away);
}

static Answer card(MSG_ID::WS_Player_Formation_Req, [](Player&, const Value& ask) -> Value {
    int id = ask["PlayerId"].num();
    // tipsOf comes with the legion's name, unlike the summary in the answer to
    // WS_Player_BaseFormation_Req.
    return {{"PlayerTipsInfo", tipsOf(id)}, {"HeroList", heroesOf(id)}};
});
