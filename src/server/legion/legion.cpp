// Belonging to a legion and running it: the list, joining and leaving, members and offices, applications, donations.
#include "base/utf8.h"
#include "legionHall.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/social/mail.h"
#include "server/social/notices.h"
#include <algorithm>
#include <fmt/core.h>

using Type = ECommonAwardType;
using Tech = ELegionTechType;
using Office = ELegionOffice;
// LongestName and LongestSignature are compared with signCount, so they count signs and not bytes.
// HighestLimit is the highest level that a legion may demand of those who join.
static constexpr int PageSize = 4, LongestName = 8, LongestSignature = 50, HighestLimit = 60;

static void payDiamonds(Player& player, const Value& price) { player.pay({Type::Diamond, 0, price.num()}); }

// Gives the player's legion or refuses, so callers needn't test for an empty one. liveOn runs
// before the test of the tech, which therefore sees the legion as liveOn leaves it.
Legion server::homeOf(Player& player, ELegionTechType needed) {
    Legion legion = legionOf(player.id());
    if (!legion) refuse(LegionError::NoLegion);
    liveOn(legion);
    if (!hasOpened(legion, needed)) refuse(LegionError::LowLevel);
    return legion;
}

// Offices are compared as numbers, so the values of ELegionOffice have to rise with rank. The
// order of the roster and the range check in appoint rely on the same.
Legion server::managedBy(Player& player, ELegionOffice least) {
    Legion legion = homeOf(player);
    if (legion.officeOf(player.id()) < least) refuse(LegionError::NoRight);
    return legion;
}

// ---- What a player is told

static int secondsUntilJoin(Player& player) { return int(std::max(player.data["Legion"]["MayJoinTm"].real() - serverTime(), 0.0)); }

static int mostDonations(Player& player) {
    Value rules = legionSettings()["donate"];
    // The comparison adds 1 when it holds. With a dailyCount of 3 and a vipLimit of 5, VIP 4 may
    // donate three times a day and VIP 5 four times.
    return rules["dailyCount"].num() + (player.vip() >= rules["vipLimit"].num());
}
// The legion's own daily limit leaves the VIP extra out: if limitOf gives 20 and dailyCount is 3,
// it is 60.
static int mostDonations(const Legion& legion) { return limitOf(legion, Tech::Member) * legionSettings()["donate"]["dailyCount"].num(); }

// This is also needed for players without a legion, as after quitting, so it uses legionOf and not
// homeOf, which would refuse them.
static Value membership(Player& player) {
    Legion legion = legionOf(player.id());
    Value today = player.today("Legion"), envelopes = legionSettings()["hongbao"];
    return {
        {"LegionId", legion.id()},
        {"LeftTm", secondsUntilJoin(player)},
        {"JoinTm", memberOf(legion, player.id())["JoinTm"].real()},
        {"Welfare", today["Welfare"].num()},
        {"DailyDonate", today["Donations"].num()},
        {"MaxDonate", mostDonations(player)},
        {"LegionBoss", bossFightsOf(player)},
        {"Hongbao",
         {{"SendCount", today["Sent"].num()},
          {"SendMax", envelopes["sendNum"]},
          {"GainCount", today["Grabbed"].num()},
          {"GainMax", envelopes["gainNum"]}}}};
}
static Block block("LegionInfo", membership);
static Answer self(MSG_ID::WS_Legion_GetSelfInfo_Req, [](Player& player, const Value&) -> Value {
    hearLegionTalk(player);
    return {{"LegionInfo", membership(player)}};
});
static Watch watchedMembership({.fetch = MSG_ID::WS_Legion_GetSelfInfo_Req, .toldBy = {"WS_Legion_"}, .clocks = {"LeftTm"}});

static Value managers(const Legion& legion) {
    return {{"LeaderId", legion.leader()}, {"Adviser", legion.data["Adviser"]}, {"LeaderChangeCD", legion.data["LeaderChangeCD"].real()}};
}

static Value detail(Player& player) {
    Legion legion = homeOf(player);
    Value all = {{"LegionBaseInfo", legion.info()},
                 {"ManagerInfo", managers(legion)},
                 {"LegionTech", legion.data["LegionTech"]},
                 {"BossInfoList", bossesOf(player, legion)},
                 {"DonateBaseInfo", {{"DailyDonate", legion.data["Today"]["Donations"].num()}, {"MaxDonate", mostDonations(legion)}}}};
    all.set("Rolling", reelsOf(player));
    all.set("Train", trainingOf(player, legion));
    all.set("LegionDinner", dinnerOf(player, legion));
    all.set("LegionBless", blessingListOf(legion));
    all.set("LegionHongbao", envelopesOf(player, legion));
    return all;
}
static Answer data(MSG_ID::WS_Legion_GetData_Req, [](Player& player, const Value&) { return detail(player); });
// detail refuses a player who has no legion, so the watch gets an empty value for him instead.
static Value detailIfMember(Player& player) { return legionOf(player.id()) ? detail(player) : Value(); }
static Watch watchedDetail({.fetch = MSG_ID::WS_Legion_GetData_Req, .view = detailIfMember, .pace = Watch::FromArrival});

static Value everything(Player& player) {
    hearLegionTalk(player);
    return {{"LegionDetail", detail(player)}, {"LegionInfo", membership(player)}};
}

static Value roster(const Legion& legion) {  // by office, then by what they have given
    Value members = Value::list();
    for (int id : legion.members())
        members.add({{"PlayerBaseInfo", summaryOf(id)}, {"MemberBaseInfo", {{"Donate", memberOf(legion, id)["Donate"]}}}});
    auto weight = [&](const Value& one) {
        // Pairs compare their first part first, and the sort runs downwards. An adviser who has
        // given 10 stands before a member who has given 500, and among equal offices the larger
        // gift wins.
        return std::pair(int(legion.officeOf(one["PlayerBaseInfo"]["PlayerId"].num())), one["MemberBaseInfo"]["Donate"].num());
    };
    members.sort([&](const Value& a, const Value& b) { return weight(a) > weight(b); });
    return {{"MemberList", members}, {"ManagerInfo", managers(legion)}};
}
static Answer members(MSG_ID::WS_Legion_GetMembers_Req, [](Player& player, const Value&) { return roster(homeOf(player)); });
static Answer history(MSG_ID::WS_Legion_GetLog_Req, [](Player& player, const Value&) -> Value {
    return {{"LogList", homeOf(player).data["Log"]}};
});

// ---- Looking for one

static Value listed(const Function<bool(const Legion& legion, int rank)>& wanted) {
    Value list = Value::list();
    int rank = 0;
    for (auto& legion : legions()) {
        // The rank goes up for unwanted legions too, so a search shows a legion's place in the
        // whole list and not among its results.
        if (!wanted(legion, ++rank)) continue;
        Value entry = legion.info();
        entry.set("Rank", rank);
        list.add(entry);
    }
    return list;
}

static Answer page(MSG_ID::WS_Legion_PageList_Req, [](Player&, const Value& ask) -> Value {
    // Nine legions at four a page make (9 + 3) / 4 = 3 pages, so a request for page 7 shows page 3
    // and one for page 0 shows page 1. The inner max keeps one page when there is no legion, as
    // clamp needs an upper bound that isn't below the lower one.
    int count = int(legions().size()), page = std::clamp(ask["Page"].num(), 1, std::max((count + PageSize - 1) / PageSize, 1));
    // Rank 5 gives (5 - 1) / 4 = 1, so ranks 5 to 8 are on page 2.
    Value shown = listed([page](const Legion&, int rank) { return (rank - 1) / PageSize == page - 1; });
    return {{"Page", page}, {"PageSize", PageSize}, {"LegionCount", count}, {"LegionList", shown}};
});

// Any part of a name will do, and an empty text is found in every name, so it lists all legions.
static Answer search(MSG_ID::WS_Legion_Search_Req, [](Player&, const Value& ask) -> Value {
    return {{"LegionList",
             listed([name = ask["LegionName"].text()](const Legion& legion, int) { return legion.name().find(name) != name.npos; })}};
});

// ---- Joining

static void checkFree(Player& player) {
    if (legionOf(player.id())) refuse(LegionError::HasLegion);
    requireOpen(player, EFuncType::Legion);
    // The wait is cut to whole seconds, so the last fraction of one no longer holds anybody back.
    if (secondsUntilJoin(player) > 0) refuse(LegionError::JustLeft);
}

// Founding and renaming share these rules. The comparison includes the player's own legion, so
// renaming it to its present name is refused as used.
static std::string checkedName(const Value& ask) {
    std::string name = ask["LegionName"].text();
    if (name.empty() || signCount(name) > LongestName || filter_spec_chars(name) != name || !isValidText(name))
        refuse(LegionError::BadName);
    if (std::ranges::count(legions(), name, &Legion::name)) refuse(EErrorCode::NameUsed);
    return name;
}

static int checkedBadge(const Value& ask) {
    if (!holds(legionSettings()["legionhead"], ask["IconId"].num())) refuse(EErrorCode::InvalidId);
    return ask["IconId"].num();
}

static void settleIn(Player& player) {
    player.did("LegionJoin");
    player.sync(MSG_ID::WS_LegionWar_GetBaseInfo_Req);  // until his client knows the war, its house stays shut
}

static Answer create(MSG_ID::WS_Legion_Create_Req, [](Player& player, const Value& ask) {
    checkFree(player);
    // Name and badge are checked before the diamonds are taken, so a refused one costs nothing.
    std::string name = checkedName(ask);
    int badge = checkedBadge(ask);
    payDiamonds(player, legionSettings()["createDiamond"]);
    foundLegion(name, badge, player.id());
    settleIn(player);
    return everything(player);
});

static void admit(const Legion& legion, int id) {
    // Told before the enrolment, so this goes to those who were members already. The new one gets
    // the data by his own answer, or by the syncs in approve.
    tellMembers(legion, MSG_ID::WS_Legion_GetData_Req);
    enrol(legion, id);
    announce(legion, "欢迎" + namedInNews(id) + "加入军团，从此并肩作战！");
    if (auto player = playerOf(id)) settleIn(*player);
}

// For those whose own answer doesn't bring the legion's data: applicants accepted later, and those
// whom a leader from the people takes at once. The syncs make their clients fetch it.
static void approve(const Legion& legion, int id) {
    admit(legion, id);
    if (auto player = playerOf(id)) {
        player->sync(MSG_ID::WS_Legion_GetSelfInfo_Req);
        player->sync(MSG_ID::WS_Legion_GetData_Req);
    }
}

// Whom it concerns may be anywhere.
static void writeTo(int id, const std::string& text) {
    if (auto player = playerOf(id)) sendMail(*player, "军团来信", text);
}

// There are three ways on from here. Without Confirm he is a member at once and gets everything in
// the answer. With it, a leader from the people approves him on the spot, while a player as leader
// finds him among the Applicants.
static Value applyTo(const Legion& legion, Player& player) {
    if (player.level() < legion.data["LimitLvl"].num()) refuse(EErrorCode::NotEnoughLevel);
    if (!hasRoom(legion)) refuse(LegionError::Full);
    if (!legion.data["Confirm"].flag()) {
        admit(legion, player.id());
        return everything(player);
    }
    // Built before any approval, so it shows him still without a legion. If he is approved right
    // after, the syncs bring the new state.
    Value waiting = {{"LegionInfo", membership(player)}};
    if (isPerson(legion.leader())) {  // people make up their minds at once
        approve(legion, player.id());
        return waiting;
    }
    // Applying again gives the same answer, without a second entry or more letters.
    if (holds(legion.data["Applicants"], player.id())) return waiting;
    legion.data["Applicants"].add(player.id());
    for (int member : legion.members())
        if (legion.officeOf(member) != Office::Member)
            writeTo(member, fmt::format("{}申请加入军团【{}】，请主公到军团大厅的“审核”中定夺。", memberName(player.id()), legion.name()));
    tellMembers(legion, MSG_ID::WS_Legion_GetApply_Req);
    return waiting;
}

static Answer apply(MSG_ID::WS_Legion_Apply_Req, [](Player& player, const Value& ask) {
    checkFree(player);
    Legion legion = legionById(ask["LegionId"].num());
    if (!legion) refuse(EErrorCode::InvalidId);
    return applyTo(legion, player);
});

static Answer quick(MSG_ID::WS_Legion_JoinQuick_Req, [](Player& player, const Value&) -> Value {
    checkFree(player);
    // The first legion that fits is taken, in the order of legions(). The conditions are those on
    // which applyTo would refuse, so one unsuitable legion doesn't end the search. Legions that
    // want to confirm are passed over.
    for (auto& legion : legions())
        if (!legion.data["Confirm"].flag() && hasRoom(legion) && player.level() >= legion.data["LimitLvl"].num())
            return applyTo(legion, player);
    refuse(LegionError::NoneToJoin);
});

static Value applicants(const Legion& legion) {  // players before the people, of whom there are always some
    Value list = Value::list();
    // Two passes over the same list keep the order of application within each group.
    for (bool people : {false, true})
        for (Value id : legion.data["Applicants"])
            if (isPerson(id.num()) == people) list.add(summaryOf(id.num()));
    return list;
}
static Answer applications(MSG_ID::WS_Legion_GetApply_Req, [](Player& player, const Value&) -> Value {
    return {{"LegionApply", applicants(homeOf(player))}};
});
static Value applicantsForManager(Player& player) { return applicants(managedBy(player)); }
static Watch
    watchedApplicants({.fetch = MSG_ID::WS_Legion_GetApply_Req, .view = applicantsForManager, .toldBy = {"WS_LegionManage_Apply"}});

static void accept(const Legion& legion, int applicant) {
    approve(legion, applicant);
    writeTo(applicant, fmt::format("军团【{}】接受了主公的申请。", legion.name()));
}

static Answer pass(MSG_ID::WS_LegionManage_ApplyPass_Req, [](Player& player, const Value& ask) {
    Legion legion = managedBy(player);
    // Only someone on the list can be accepted, so a manager can't enrol a player who never
    // applied.
    if (!holds(legion.data["Applicants"], ask["PlayerId"].num())) refuse(EErrorCode::InvalidId);
    if (!hasRoom(legion)) refuse(LegionError::Full);
    accept(legion, ask["PlayerId"].num());
    Value told = roster(legion);
    told.set("LegionApply", applicants(legion));
    return told;
});

static Answer turnDown(MSG_ID::WS_LegionManage_ApplyRefuse_Req, [](Player& player, const Value& ask) -> Value {
    // Without a PlayerId this is 0, and then all applicants are turned down. The answer repeats
    // the number, so 0 tells the client that the list is empty.
    int refused = ask["PlayerId"].num();
    Legion legion = managedBy(player);
    // The condition does the work as well: whoever is to go is turned away and written to before
    // true takes him off the list.
    removeIf(legion.data["Applicants"], [&](const Value& id) {
        if (refused && id.num() != refused) return false;
        turnAway(legion, id.num(), 1);
        writeTo(id.num(), fmt::format("军团【{}】婉拒了主公的申请。", legion.name()));
        return true;
    });
    return refused;
});

// ---- Leaving

static void dismiss(const Legion& legion, int adviser) {
    // For someone who is no adviser this changes nothing, so callers needn't ask first.
    removeIf(legion.data["Adviser"], [adviser](const Value& id) { return id.num() == adviser; });
}

// Quitting and being kicked both end here. The boss fights are left first, while he is still a
// member, and the others are told last, when the list is already without him.
void server::strikeOff(const Legion& legion, int id, ELegionLogType why) {
    if (auto player = playerOf(id)) leaveBosses(*player);
    dismiss(legion, id);
    removeIf(legion.data["Members"], [id](const Value& member) { return member["Id"].num() == id; });
    recordOf(legion, id, why);
    tellMembers(legion, MSG_ID::WS_Legion_GetData_Req);
}

static Answer quit(MSG_ID::WS_Legion_Quit_Req, [](Player& player, const Value&) -> Value {
    Legion legion = homeOf(player);
    // Has to be known before strikeOff shortens the list. A leader may go only as the last member,
    // and then the legion is dissolved after him; with two members he must hand over first.
    bool last = legion.members().size() == 1;
    if (legion.leader() == player.id() && !last) refuse(LegionError::HandOverFirst);
    strikeOff(legion, player.id(), ELegionLogType::Quit);
    if (last) dissolve(legion);
    // Holds the end of the wait and not its start: with a quitCDHour of 24 it is 86400 seconds
    // from now.
    player.own("Legion").set("MayJoinTm", serverTime() + legionSettings()["quitCDHour"].num() * Hour);
    hearLegionTalk(player);
    return {{"LegionInfo", membership(player)}};
});

static Answer forgiven(MSG_ID::WS_Legion_ClearJoinCD_Req, [](Player& player, const Value&) -> Value {
    // If the wait is already over, nothing is charged and the answer is the same.
    if (secondsUntilJoin(player) > 0) payDiamonds(player, legionSettings()["clearCDDiamond"]);
    player.own("Legion").remove("MayJoinTm");
    return {{"LegionInfo", membership(player)}};
});

static int otherMember(const Legion& legion, const Value& ask) {
    int id = ask["PlayerId"].num();
    // Both callers are open to the leader alone, so ruling out the leader's id also keeps him from
    // kicking or appointing himself.
    if (!memberOf(legion, id) || id == legion.leader()) refuse(EErrorCode::InvalidId);
    return id;
}

static Answer kick(MSG_ID::WS_LegionManage_Kick_Req, [](Player& player, const Value& ask) {
    Legion legion = managedBy(player, Office::Leader);
    int id = otherMember(legion, ask);
    if (legion.data["Today"]["Kicks"].num() >= legionSettings()["dailyKickLimit"].num()) refuse(LegionError::KicksUsed);
    grow(legion.data["Today"], "Kicks");
    strikeOff(legion, id, ELegionLogType::Kick);
    turnAway(legion, id, 7);
    // He asked for nothing himself, so his client is made to fetch his membership, which by now
    // shows no legion.
    if (auto kicked = playerOf(id)) kicked->sync(MSG_ID::WS_Legion_GetSelfInfo_Req);
    writeTo(id, fmt::format("主公已被移出军团【{}】。", legion.name()));
    return roster(legion);
});

// ---- Running it

static Answer appoint(MSG_ID::WS_LegionManage_OfficeSet_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = managedBy(player, Office::Leader);
    int id = otherMember(legion, ask), office = ask["Office"].num();
    // As his present office is refused, an adviser can't be named again, and the count of advisers
    // below doesn't include him.
    if (office < Office::Member || office > Office::Leader || office == legion.officeOf(id)) refuse(EErrorCode::InvalidId);
    if (office == Office::Adviser && legion.data["Adviser"].size() >= MostAdvisers) refuse(LegionError::AdvisersFull);
    if (office == Office::Leader && serverTime() < legion.data["LeaderChangeCD"].real()) refuse(LegionError::JustHandedOver);
    // Whatever he becomes, he leaves the advisers first. That is all it takes to make him a plain
    // member, and a new leader doesn't stay listed as adviser. The former leader needs no step of
    // his own, since leadership is just the LeaderId that is overwritten.
    dismiss(legion, id);
    if (office == Office::Adviser) legion.data["Adviser"].add(id);
    if (office == Office::Leader) {
        legion.data.set("LeaderId", id);
        legion.data.set("LeaderChangeCD", serverTime() + legionSettings()["leaderChangeCD"].num() * Hour);
    }
    if (office != Office::Member) recordOf(legion, id, office == Office::Leader ? ELegionLogType::Leader : ELegionLogType::Adviser);
    const char* title = office == Office::Leader ? "军团长" : office == Office::Adviser ? "军师" : "成员";
    writeTo(id, fmt::format("主公现为军团【{}】的{}。", legion.name(), title));
    // After a handover to one of the people, those still waiting are accepted at once, as applyTo
    // does for new ones. applicants returns a list of its own, so accepting doesn't disturb the
    // loop. Room is tested each time because every acceptance takes a place.
    if (isPerson(legion.leader()))
        for (Value applicant : applicants(legion))
            if (hasRoom(legion)) accept(legion, applicant["PlayerId"].num());
    tellMembers(legion, MSG_ID::WS_Legion_GetData_Req, player.id());
    return {{"ManagerInfo", managers(legion)}};
});

// The common end of the settings below. The one who made the change is left out of the message, as
// his answer already carries the new info.
static Value changed(Legion legion, Player& by, const Value& fields) {
    for (auto [name, value] : fields.fields()) legion.data.set(name, value);
    tellMembers(legion, MSG_ID::WS_Legion_GetData_Req, by.id());
    return legion.info();
}

static Answer announce(MSG_ID::WS_LegionManage_Signature_Req, [](Player& player, const Value& ask) {
    Legion legion = managedBy(player);
    std::string text = ask["Signature"].text();
    if (text.empty() || signCount(text) > LongestSignature || !isValidText(text)) refuse(EErrorCode::ConditionNotMet);
    return changed(legion, player, {{"Signature", text}});
});

static Answer limit(MSG_ID::WS_LegionManage_JoinSet_Req, [](Player& player, const Value& ask) {
    return changed(managedBy(player), player,
                   {{"LimitLvl", std::clamp(ask["LimitLvl"].num(), 1, HighestLimit)}, {"Confirm", int(ask["Confirm"].flag())}});
});

static Answer badge(MSG_ID::WS_Legion_IconChange_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = managedBy(player);
    int badge = checkedBadge(ask);
    payDiamonds(player, legionSettings()["iconChange"]["costDiamond"]);
    return {{"LegionBaseInfo", changed(legion, player, {{"IconId", badge}})}};
});

static bool justRenamed(const Legion& legion) {
    // Unlike MayJoinTm and LeaderChangeCD, RenameTm is the moment of the change itself, and the
    // wait is added when it is read. A legion never renamed counts from 0, which is long past.
    return serverTime() < legion.data["RenameTm"].real() + legionSettings()["nameChange"]["cdHour"].num() * Hour;
}

static Answer newName(MSG_ID::WS_Legion_NameChange_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = managedBy(player);
    if (justRenamed(legion)) refuse(EErrorCode::ConditionNotMet);
    std::string name = checkedName(ask);
    payDiamonds(player, legionSettings()["nameChange"]["costDiamond"]);
    return {{"LegionBaseInfo", changed(legion, player, {{"LegionName", name}, {"RenameTm", serverTime()}})}};
});

static Answer renameAgain(MSG_ID::WS_Legion_ClearNameChangeCD_Req, [](Player& player, const Value&) -> Value {
    Legion legion = managedBy(player);
    // Only a wait that is still running is charged. Setting RenameTm to 0 then puts its end far
    // into the past.
    if (justRenamed(legion)) payDiamonds(player, legionSettings()["nameChange"]["clearCDCostDiamond"]);
    return {{"LegionBaseInfo", changed(legion, player, {{"RenameTm", 0}})}};
});

// ---- Donations

static Answer donate(MSG_ID::WS_Legion_Donate_Req, [](Player& player, const Value& ask) {
    int tech = ask["LegionTechId"].num(), money = ask["Type"].num();
    // Gold or diamonds, nothing else: the number from the request is used both as the kind of
    // award to pay and to choose the settings. A tech without an upgradeId can't be donated to.
    if (!qoLegionTechTable[tech].upgradeId || (money != Type::Gold && money != Type::Diamond)) refuse(EErrorCode::InvalidId);
    Legion legion = homeOf(player, tech);
    Value gift = legionSettings()["donate"][money == Type::Gold ? "gold" : "diamond"], today = legion.data["Today"];
    if (player.today("Legion")["Donations"].num() >= mostDonations(player)) refuse(EErrorCode::NotEnoughCount);
    player.pay({money, 0, gift["cost"].num()});
    player.gain({Type::Legion, 0, gift["legionMoney"].num()});
    player.did("LegionDonate");
    player.did("LegionDonateExp", gift["exp"].num());
    grow(player.today("Legion"), "Donations");
    // Other techs get their experience from each donation, but Tech::Legion only up to the
    // legion's daily limit. With a limit of 60 the 60th donation still counts, as 59 are noted
    // when it is tested, and the 61st adds none, though the player is rewarded all the same. So
    // the count must grow after this line.
    if (tech != Tech::Legion || today["Donations"].num() < mostDonations(legion)) addTechExp(legion, tech, gift["exp"].num());
    if (tech == Tech::Legion) grow(today, "Donations");
    // Grows by the same legion money that he was given, and this sum is what the roster sorts by
    // within an office.
    grow(memberOf(legion, player.id()), "Donate", gift["legionMoney"].num());
    record(legion, "Log",
           {{"Type", ELegionLogType::Donate}, {"RoleName", memberName(player.id())}, {"Value", gift["cost"]}, {"VType", money}});
    tellMembers(legion, MSG_ID::WS_Legion_GetData_Req, player.id());
    return everything(player);
});
