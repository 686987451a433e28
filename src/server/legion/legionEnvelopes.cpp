// The red envelopes that a legion's members send each other.
#include "base/utf8.h"
#include "legionHall.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include <algorithm>

using Type = ECommonAwardType;
using Tech = ELegionTechType;

// Hands out a fixed sum in random shares. Each envelope is a record in its legion's list that
// holds the shares taken so far; what is left is always reckoned from them and from the table
// entry of its type. Sending adds the record and lets some made-up members help themselves, then
// players take shares by request. A timer clears out those past their life.
static constexpr int EnvelopeLife = 2 * Day;

static const qoLegionHongbaoRecord& kindOfEnvelope(const Value& envelope) { return qoLegionHongbaoTable[envelope["Type"].num()]; }
static int sharesLeft(const Value& envelope) { return kindOfEnvelope(envelope).num - envelope["Shares"].size(); }

// Needs at least one share left. With 100 in 5 shares of at least 10, spare is 50 at first, so the
// gain is 10 to 30. If four have taken 80, the last gets 10 + 10 and the sum comes out exactly.
// While two or more are left, the roll can't exceed spare.
static int grab(const Value& envelope, int member) {  // at least the smallest share, and that is left for all who follow
    auto& kind = kindOfEnvelope(envelope);
    int left = sharesLeft(envelope), spare = kind.content().count - left * kind.min;
    for (Value share : envelope["Shares"]) spare -= share["Gain"].num();
    int gain = kind.min + (left == 1 ? spare : roll(0, 2 * spare / left));
    envelope["Shares"].add({{"Id", member}, {"RoleName", memberName(member)}, {"Gain", gain}});
    envelope["Shares"].sort([](const Value& a, const Value& b) { return a["Gain"].num() > b["Gain"].num(); });
    return gain;
}

void server::sendEnvelope(const Legion& legion, int sender, int type, std::string_view words) {
    // The counter grows first and then serves as the id, so no two envelopes of a legion share
    // one.
    grow(legion.data, "LastEnvelope");
    Value envelope = {
        {"UUID", legion.data["LastEnvelope"]},
        {"Type", type},
        {"RoleName", memberName(sender)},
        {"Desc", words},
        {"Tm", serverTime()},
        {"Shares", Value::list()}};
    legion.data["Envelopes"].add(envelope);
    for (int person : peopleOf(legion))
        if (sharesLeft(envelope) > 2 && luck(500)) grab(envelope, person);
}

static Value shown(const Value& envelope, Player& player) {
    Value entry = {{"SendCount", kindOfEnvelope(envelope).num},
                   {"LeftCount", sharesLeft(envelope)},
                   {"State", int(bool(envelope["Shares"].find("Id", player.id())))}};
    for (auto* field : {"UUID", "Type", "RoleName", "Desc"}) entry.set(field, envelope[field]);
    return entry;
}

static double endOf(const Value& envelope) { return envelope["Tm"].real() + EnvelopeLife; }

// They go when somebody looks. A morning's end on another morning, and after an absence one after the other would be lived through.
static LegionDue oldOnes(
    [](const Legion& legion) {
        // New envelopes are added at the end, so the first is the oldest.
        Value oldest = legion.data["Envelopes"][0];
        return oldest ? std::max(endOf(oldest), serverTime()) : Never;
    },
    [](const Legion& legion) {
        // An envelope whose end is exactly now must go as well, or it would stay due.
        removeIf(legion.data["Envelopes"], [](const Value& envelope) { return endOf(envelope) <= serverTime(); });
    });

Value server::envelopesOf(Player& player, const Legion& legion) {
    Value list = Value::list();
    for (Value envelope : legion.data["Envelopes"]) list.add(shown(envelope, player));
    return list;
}

static Answer seeEnvelopes(MSG_ID::WS_LegionGame_GetHongbao_Req, [](Player& player, const Value&) -> Value {
    return {{"LegionHongbao", envelopesOf(player, homeOf(player))}};
});

static Answer give(MSG_ID::WS_LegionGame_SendHongbao_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::Hongbao);
    auto* kind = qoLegionHongbaoTable.find(ask["Type"].num());
    if (!kind) refuse(EErrorCode::InvalidId);
    if (player.vip() < kind->needVip) refuse(EErrorCode::NotEnoughVipLevel);
    if (player.today("Legion")["Sent"].num() >= legionSettings()["hongbao"]["sendNum"].num()) refuse(EErrorCode::NotEnoughCount);
    // Payment follows all refusals, so a failed request costs nothing.
    player.pay({Type::Diamond, 0, kind->diamond});
    player.gain(kind->awardList);
    player.did("LegionHongbao");
    grow(player.today("Legion"), "Sent");
    // The text is shortened before it's filtered.
    sendEnvelope(legion, player.id(), kind->type, repValidText(firstSigns(ask["Desc"].text(), MAX_CHAT_LEN)));
    tellMembers(legion, MSG_ID::WS_LegionGame_GetHongbao_Req, player.id());
    return {{"LegionInfo", player.show("LegionInfo")}, {"LegionHongbao", envelopesOf(player, legion)}};
});

// Whoever can't take a share is only told who has.
static Answer take(MSG_ID::WS_LegionGame_GainHongbao_Req, [](Player& player, const Value& ask) -> Value {
    Value envelope = homeOf(player, Tech::Hongbao).data["Envelopes"].find("UUID", ask["UUID"].num());
    if (!envelope) refuse(EErrorCode::InvalidId);
    bool mayGrab = player.today("Legion")["Grabbed"].num() < legionSettings()["hongbao"]["gainNum"].num();
    // One share per player and envelope, within the day's number. The check for shares left also
    // protects grab from dividing by 0.
    if (mayGrab && sharesLeft(envelope) > 0 && !envelope["Shares"].find("Id", player.id())) {
        // grab enters the share in the envelope, so the answer below already shows it.
        player.gain({kindOfEnvelope(envelope).content().type, 0, grab(envelope, player.id())});
        grow(player.today("Legion"), "Grabbed");
    }
    return {{"LegionInfo", player.show("LegionInfo")}, {"HongbaoDetail", shown(envelope, player)}, {"LogList", envelope["Shares"]}};
});
