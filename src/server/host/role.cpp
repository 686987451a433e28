// Who the player is: his name, face and level.
#include "Answer.h"
#include "base/lists.h"
#include "base/utf8.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "rules/hero/fashion.h"
#include "rules/player/borderTerms.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "rules/shop/qoVipTable.h"
#include "server/host/Watch.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include <algorithm>
#include <cctype>

// An award reads as kind, id and count, and the currencies here put 0 for the id. Stamina starts
// at TILI_MAX_LIMIT, the highest that fitCapacity gives, even if the capacity of level 1 is lower.
static Start purse([](Player& player) {
    player.gain(
        {{ECommonAwardType::Gold, 0, 50000},
         {ECommonAwardType::Diamond, 0, 500},
         {ECommonAwardType::Food, 0, 5000},
         {ECommonAwardType::Tili, 0, TILI_MAX_LIMIT},
         {ECommonAwardType::BarCard, 0, 5},
         {ECommonAwardType::Soul, 0, 200},
         {ECommonAwardType::Horn, 0, 3},
         {ECommonAwardType::DollsMoney, 0, 3}});
});

// Exp holds only what was gathered since the last level, not a total. If levels 1 and 2 need 100
// and 150, a player of level 1 with 80 who gains 200 has 280, pays 100 and then 150, and stands at
// level 3 with 30.
static Gain experience(ECommonAwardType::RoleExp, [](Player& player, const Award& award) {
    Value base = player.data["BaseInfo"];
    grow(base, "Exp", award.count);
    int level = player.level(), exp = base["Exp"].num();
    // One large award may lift him several levels, and each pays its own stamina, looked up by the
    // level being left. Level and exp are counted in locals, so the record keeps the old level and
    // the undivided sum until the loop is over.
    for (; level < MAX_ROLE_LEVEL && exp >= qoPlayerUpgradeTable.getExpNeed(level); level++) {
        exp -= qoPlayerUpgradeTable.getExpNeed(level);
        player.gain({ECommonAwardType::Tili, 0, qoPlayerUpgradeTable.getLevelAward(level)});
    }
    base.set("Level", level);
    // Below MAX_ROLE_LEVEL the loop has already brought exp under the need, so the cut works only
    // at the top.
    base.set("Exp", std::min(exp, qoPlayerUpgradeTable.getExpNeed(level)));  // the last level stays full
    return true;
});

// How much stamina grows back, and how many pieces his bag holds. An answer under way holds that record, and is to bring the new one.
static void fitCapacity(Player& player) {
    Value capacity = player.own("CapacityInfo");
    // At level 1 this is TILI_BASE_VALUE, and each level adds one until the limit is reached.
    capacity.set("Tili", std::min(TILI_BASE_VALUE + player.level() - 1, TILI_MAX_LIMIT));
    capacity.set("Bag", qoVipTable[player.vip()].bagSlotNum);
}
// One function serves both registrations, since it computes everything from level and VIP rank and
// adds nothing up: running it again with both unchanged writes the same numbers.
static Start firstCapacity(fitCapacity);
static Settle capacity(fitCapacity);

// ---- Names

static bool isPersonsName(std::string_view name) {
    // The people's ids run from firstPerson up to, but not including, firstPerson + people. Their
    // names come from personName, so takeName has to ask here besides looking into RoleNames.
    for (int id = firstPerson; id < firstPerson + people; id++)
        if (personName(id) == name) return true;
    return false;
}

// Every check stands before the first write, so a refused name leaves RoleNames and the player's
// record as they were. RoleNames leads from a name to the id of its holder and has to change
// together with RoleName.
static void takeName(Player& player, const std::string& name) {
    constexpr int BadLength = 4037, Longest = 24;  // in bytes: eight Chinese signs, the most that a renamed player can type
    if (name.empty() || int(name.size()) > Longest) refuse(BadLength);
    if (filter_spec_chars(name) != name || !isValidText(name)) refuse(EErrorCode::ConditionNotMet);  // it will stand in logs and notices
    Value names = shared("RoleNames"), base = player.data["BaseInfo"];
    // A name entered under his own id gets through, which is why changeName compares with the
    // present name itself.
    if ((names[name] && names[name].num() != player.id()) || isPersonsName(name)) refuse(EErrorCode::NameUsed);
    // The old entry goes before the new one is written. The other way round, taking the same name
    // again would delete the entry just made.
    names.remove(base["RoleName"].text());
    names.set(name, player.id());
    base.set("RoleName", name);
}

static Value baseInfo(Player& player) { return {{"BaseInfo", player.data["BaseInfo"]}}; }

// Both ids serve as avatar and as head, and hasHead grants them without any hero.
constexpr int Woman = 10001, Man = 10002;

// Once. A beginner who missed the answer and asks again is told who he has become, or he could never leave that window.
static Answer first(MSG_ID::WS_Common_SetFirst_Req, [](Player& player, const Value& ask) {
    // A name in the record means that this step is done. At level 1 the stored record is sent back
    // and the new request isn't looked at, so another name or avatar in it changes nothing. From
    // level 2 on the request is refused.
    if (!player.data["BaseInfo"]["RoleName"].text().empty()) {
        if (player.level() > 1) refuse(EErrorCode::ConditionNotMet);
        return baseInfo(player);
    }
    int avatar = ask["AvatarId"].num();
    if (avatar != Woman && avatar != Man) refuse(EErrorCode::InvalidId);
    // This may still refuse, so it comes before avatar, head and sex are written. Otherwise a
    // beginner could have a face but no name.
    takeName(player, ask["RoleName"].text());
    Value base = player.data["BaseInfo"];
    base.set("AvatarId", avatar);
    base.set("HeadId", avatar);
    base.set("Sex", avatar == Man ? 1 : 0);
    return baseInfo(player);
});

static Answer tracking(MSG_ID::WS_Common_ProcessTracking_Req, [](Player& player, const Value& ask) -> Value {
    constexpr int MostMilestones = 100;
    Value passed = player.own("Process");
    if (!ask["ProcessId"].isNumber()) refuse(EErrorCode::BadRequest);
    // The id is the key and the time of the report its value. With a hundred entries there,
    // further reports are dropped without an error, even repeated ones, so a client can't make the
    // record grow without end.
    if (passed.size() < MostMilestones) passed.set(std::to_string(ask["ProcessId"].num()), serverTime());
    return {};
});

// The first change is free, later ones take a card, and each holds for two days.
static Answer changeName(MSG_ID::WS_Common_SetRoleName_Req, [](Player& player, const Value& ask) -> Value {
    constexpr int RenameCard = 2041001;
    Value cd = player.own("CDInfo");
    // In spite of its name, LastChangeTm holds the moment from which the next change is allowed. A
    // change at 1000000 stores 1000000 + 172800 = 1172800, and until then requests are refused.
    if (serverTime() < cd["LastChangeTm"].real()) refuse(EErrorCode::ConditionNotMet);
    if (ask["RoleName"].text() == player.data["BaseInfo"]["RoleName"].text()) refuse(EErrorCode::NameUsed);
    // ChangeName tells whether the free change is used up. It is set after the first success and
    // isn't cleared here, so each later change costs a card.
    if (cd["ChangeName"].flag()) player.pay({ECommonAwardType::Item, RenameCard, 1});
    takeName(player, ask["RoleName"].text());
    cd.set("ChangeName", 1);
    cd.set("LastChangeTm", serverTime() + 48 * 3600);
    return {{"BaseInfo", player.data["BaseInfo"]}, {"CDInfo", cd}};
});
static Block cooldowns("CDInfo", [](Player& player) {
    Value cd = player.own("CDInfo");
    // Fields not yet written are filled with 0, and those that have a value keep it. For
    // changeName, zeros mean that the first change is still free and there is nothing to wait for.
    for (auto* field : {"ChangeName", "LastChangeTm", "ChatWorldCD", "ChatLegionCD", "ChatPrivateCD"})
        if (!cd[field]) cd.set(field, 0);
    return cd;
});
static Watch
    watchedCooldowns({.fetch = MSG_ID::WS_SyncData_GameInfo_Req, .block = "CDInfo", .toldBy = {"WS_Common_SetRoleName", "WS_Chat_"}});

static Answer sex(MSG_ID::WS_Common_SetSex_Req, [](Player& player, const Value&) {
    Value base = player.data["BaseInfo"];
    // The request carries nothing that is read: 1 becomes 0 and 0 becomes 1. This relies on the
    // first answer having stored one of the two.
    base.set("Sex", 1 - base["Sex"].num());
    return baseInfo(player);
});

static Answer signature(MSG_ID::WS_Common_SetSignature_Req, [](Player& player, const Value& ask) {
    std::string text = ask["Signature"].text();
    // Counted in signs, whereas takeName counts bytes. An empty text passes and clears the
    // signature.
    if (signCount(text) > MAX_SIGNATURE_LEN) refuse(EErrorCode::ConditionNotMet);
    player.data["BaseInfo"].set("Signature", text);
    return baseInfo(player);
});

// ---- Faces

static bool hasHead(Player& player, int head) {
    for (Value hero : player.data["HeroList"]) {
        if (hero["HeroBaseInfo"]["TemplateId"].num() == head) return true;
        // A fashion brings its own head, known by avatarId. Ids that the table doesn't know are
        // passed over.
        for (Value owned : hero["FashionList"])
            if (auto* fashion = qoFashionTable.find(owned.num()); fashion && fashion->avatarId == head) return true;
    }
    return head == Woman || head == Man;
}

static Answer head(MSG_ID::WS_Common_SetHeadId_Req, [](Player& player, const Value& ask) {
    if (!hasHead(player, ask["HeadId"].num())) refuse(EErrorCode::ConditionNotMet);
    player.data["BaseInfo"].set("HeadId", ask["HeadId"].num());
    return baseInfo(player);
});

static bool hasBorder(Player& player, int border) {
    // 0 stands for no border, so anyone may take his off.
    if (border == 0) return true;
    return holds(player.data["BaseInfo"]["HeadBorderInfo"], border);
}

// This one is not asked for: it comes with the first recharge.
static Settle patronsBorder([](Player& player) {
    constexpr int Patron = 4;
    // The test for the border keeps a second run from adding it to the list again.
    if (player.done("Recharge") > 0 && !hasBorder(player, Patron)) player.data["BaseInfo"]["HeadBorderInfo"].add(Patron);
});

static Answer border(MSG_ID::WS_Common_SetHeadBorderId_Req, [](Player& player, const Value& ask) {
    if (!hasBorder(player, ask["HeadBorderId"].num())) refuse(EErrorCode::ConditionNotMet);
    player.data["BaseInfo"].set("HeadBorderId", ask["HeadBorderId"].num());
    return baseInfo(player);
});

static Merits meritsOf(Player& player) {
    return {.vip = player.vip(),
            .level = player.level(),
            .heroes = player.data["HeroList"],
            .nightmareChapters = player.done("NightmareChapter"),
            .days = int((serverTime() - player.data["CreateTime"].real()) / 86400),
            .friends = int(friendsOf(player).size()),
            .towerLayers = player.done("TowerLayer")};
}

// This only adds the border to those he owns; wearing it takes the separate request above. As an
// owned one is refused first, no border gets into the list twice.
static Answer activate(MSG_ID::WS_Common_ActHeadBorderId_Req, [](Player& player, const Value& ask) {
    int wanted = ask["HeadBorderId"].num();
    auto* term = termOf(wanted);
    if (!term) refuse(EErrorCode::InvalidId);
    if (hasBorder(player, wanted)) refuse(EErrorCode::AwardAlreadyGain);
    if (!isMet(*term, meritsOf(player))) refuse(EErrorCode::ConditionNotMet);
    player.data["BaseInfo"]["HeadBorderInfo"].add(wanted);
    return baseInfo(player);
});

// ---- Gift codes, each once for a player, in capital or small letters

static const struct {
    // Codes have to be written in capitals here, because redeem raises the letters of the request
    // before it compares.
    const char* code;
    std::vector<Award> awards;
} gifts[] = {
    {"SANGUO666", {{ECommonAwardType::Diamond, 0, 200}, {ECommonAwardType::Gold, 0, 50000}}},
    {"TAOYUAN", {{ECommonAwardType::BarMoney, 0, 1}, {ECommonAwardType::Item, 2040301, 5}}},
};

static Answer redeem(MSG_ID::WS_ActivityAct_RedeemCode_Req, [](Player& player, const Value& ask) -> Value {
    std::string code = ask["RedeemCode"].text();
    // The cast matters for signs outside ASCII: their bytes may be negative as char, and toupper
    // is undefined for such values.
    for (char& sign : code) sign = char(std::toupper(uint8_t(sign)));
    auto gift = std::ranges::find_if(gifts, [&](auto& known) { return known.code == code; });
    if (gift == std::end(gifts)) refuse(EErrorCode::ActRedeemCodeInvalid);
    Value used = player.own("GiftCodes");
    // Used codes are kept in their raised form, so "taoyuan" and "TAOYUAN" count as the same one.
    if (used[code]) refuse(EErrorCode::ActRedeemCodeUsed);
    used.set(code, serverTime());
    player.gain(gift->awards);
    return {};
});
