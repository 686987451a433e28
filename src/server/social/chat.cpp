// Chat. Of a line that a client sends only its text, channel and target are believed: who said it, and when, the server knows itself.
// The world keeps the last lines of the open channels; a private line for somebody who is away waits with him.
#include "base/utf8.h"
#include "friends.h"
#include "rules/chat/chatRules.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "rules/common/keyed.h"
#include "server/host/Arrival.h"
#include "server/host/weights.h"
#include "server/legion/legionHall.h"
#include "server/people/duels.h"
#include "server/people/others.h"
#include <algorithm>
#include <numeric>
#include <span>

using Type = ECommonAwardType;
constexpr int TooOften = 3865, NoLegion = 3867, mostWhispers = 100, mostReports = 200;

static Value lineOf(int sender, int channel, std::string_view text, int target = 0) {
    Value info = summaryOf(sender);
    Value line = {{"ChatType", channel}, {"ChatMsg", text},           {"ChatTm", serverTime()}, {"TargetId", target},
                  {"IsHorn", 0},         {"LinkList", Value::list()}, {"SenderId", sender},     {"SenderName", info["RoleName"]}};
    for (std::string field : {"Level", "VipLevel", "HeadId", "HeadBorderId", "OfficeId", "OfficeQuality"})
        line.set("Sender" + field, info[field]);
    return line;
}

// ---- What is kept: the newest first

static std::string roomOf(const Player& player, int channel) {
    return channel == EChatType::EWorld ? "World" : "Legion" + std::to_string(legionOf(player.id()).id());
}

// To all in the player's room; its sender has it already.
static void spread(Player& player, const Value& line) {
    int channel = line["ChatType"].num();
    std::string room = roomOf(player, channel);
    keepNewest(shared("Chat"), room.c_str(), line, CHAT_MAX_LINE);
    for (auto& other : playersOnline())
        if (other->id() != line["SenderId"].num() && roomOf(*other, channel) == room) other->push(MSG_ID::WS_Chat_Ntf, line);
}

// ---- What the people say

static constexpr const char* gossip[] = {
    "今日酒馆十连，竟招到了赵子龙 #015", "哪位主公指点一下，虎牢关的吕布怎么打？",
    "先用貂蝉控住他，再集火就行 #006",   "军团招人，每日宴会不断，速来",
    "求加好友，体力每日必送 #013",       "我发现了一只熊猫怪，好友们快来帮忙！",
    "竞技场又被人挤下来了 #009#009",     "神兵升到三阶，又开了一个技能",
    "天下大势，分久必合，合久必分。",    "有没有人切磋一场？点我头像就行 #008"};
static constexpr const char* legionGossip[] = {
    "今日的投资别忘了，军团就快升级了", "首领还剩不少血，有次数的都去打 #008", "晚上七点宴会，不见不散 #015", "多谢方才的红包！#006"};
static constexpr const char* replies[] = {
    "主公所言极是 #006", "哈哈，英雄所见略同 #015", "正在征战，稍后再叙。", "改日到酒馆痛饮三杯！", "久仰久仰 #013"};

static bool isThere(int person) { return summaryOf(person)["Online"].num() == 1; }

static std::vector<int> talkersAround(const Player& player, int channel) {
    std::vector<int> all(people);
    std::iota(all.begin(), all.end(), firstPerson);
    if (channel == EChatType::ELegion) all = peopleOf(legionOf(player.id()));
    int vipNeeded = channel == EChatType::EWorld ? WORLD_CHAT_VIP_LEVEL : 0;
    std::erase_if(all, [&](int person) { return !isThere(person) || summaryOf(person)["VipLevel"].num() < vipNeeded; });
    return all;
}

static Value without(std::span<const char* const> talk, const Value& lines) {
    Value kept = Value::list();
    for (Value line : lines)
        if (!std::ranges::count(talk, line["ChatMsg"].text())) kept.add(line);
    return kept;
}

// Whoever comes into a room that has been silent for an hour finds that they have been talking. What they said before makes room
// for it, or he would read it twice.
static Value linesOf(const Player& player, int channel, std::span<const char* const> talk) {
    Value chat = shared("Chat");
    std::string room = roomOf(player, channel);
    std::vector<int> talkers = talkersAround(player, channel);
    if (talkers.empty() || chat[room][0]["ChatTm"].real() > serverTime() - Hour) return chat[room];
    chat.set(room, without(talk, chat[room]));
    constexpr int Stride = 61;  // a prime above their number, so each says one thing before anybody says a second
    static_assert(Stride > people);
    for (int left = int(talk.size()); const char* text : talk) {
        Value line = lineOf(talkers[size_t(serverDay() + left * Stride) % talkers.size()], channel, text);
        line.set("ChatTm", serverTime() - 170 * left--);
        keepNewest(chat, room.c_str(), line, CHAT_MAX_LINE);
    }
    return chat[room];
}

static void answerNowAndThen(Player& player, int channel) {
    std::vector<int> talkers = talkersAround(player, channel);
    if (talkers.empty() || !luck(400)) return;
    int talker = talkers[size_t(roll(0, int(talkers.size()) - 1))];
    spread(player, lineOf(talker, channel, anyOf(replies)));
}

// ---- Coming

// A line may have been dead already when a whisper was sent into it, so each is told again for a while: his client files none twice.
static Value takeWhispers(Player& player) {
    constexpr int LongestDeafness = 20 * 60;
    Value groups = Value::list(), kept = Value::list();
    for (Value whisper : player.data["Whispers"]) {
        if (!whisper["Sent"]) whisper.set("Sent", serverTime());
        if (whisper["Sent"].real() <= serverTime() - LongestDeafness) continue;
        kept.add(whisper);
        Value line = Value::parse(whisper.json());
        line.remove("Sent");
        if (!groups.find("SenderId", line["SenderId"])) {
            Value group = {{"RecordList", Value::list()}};
            for (auto [field, value] : line.fields())
                if (field.starts_with("Sender")) group.set(field, value);
            groups.add(group);
        }
        groups.find("SenderId", line["SenderId"])["RecordList"].add(line);
    }
    player.data.set("Whispers", kept);
    return groups;
}

static Arrival record{[](Player& player) {
    Value welcome = {
        {"ChatType", EChatType::ESystem}, {"ChatTm", serverTime()}, {"ChatMsg", "欢迎主公！请文明发言，切勿向任何人透露账号与密码。"}};
    Value all = {{"ChatSystemRecord", Value::list({welcome})},
                 {"ChatPrivateRecord", takeWhispers(player)},
                 {"ChatWorldRecord", linesOf(player, EChatType::EWorld, gossip)}};
    if (Value lines = linesOf(player, EChatType::ELegion, legionGossip)) all.set("ChatLegionRecord", lines);
    player.own("LegionTalk").set("Heard", legionOf(player.id()).id());
    player.push(MSG_ID::WS_ChatRecord_Ntf, all);
}};

void server::hearLegionTalk(Player& player) {
    int legion = legionOf(player.id()).id();
    if (player.own("LegionTalk")["Heard"].num() == legion) return;
    player.own("LegionTalk").set("Heard", legion);
    if (legion) player.push(MSG_ID::WS_ChatRecord_Ntf, {{"ChatLegionRecord", linesOf(player, EChatType::ELegion, legionGossip)}});
}

// His client files no line twice, but the people's talk would be new to it: he has read that when he came.
static Comeback missed([](Player& player) {
    Value chat = glance("Chat");
    player.push(MSG_ID::WS_ChatRecord_Ntf,
                {{"ChatPrivateRecord", takeWhispers(player)},
                 {"ChatWorldRecord", without(gossip, chat[roomOf(player, EChatType::EWorld)])},
                 {"ChatLegionRecord", without(legionGossip, chat[roomOf(player, EChatType::ELegion)])}});
});

// ---- Speaking

static void keepPause(Player& player, const char* length, const char* last) {
    Value cooldowns = player.own("CDInfo");
    if (serverTime() - cooldowns[last].real() < keyed("config/gameCommon")["chat"][length].real()) refuse(TooOften);
    cooldowns.set(last, serverTime());
}

static bool recruits(const Player& player, const Value& line) {
    Legion legion = legionOf(player.id());
    return legion && legion.officeOf(player.id()) != ELegionOffice::Member && line["ChatMsg"].text() == recruitingLine(legion.name());
}

static void sayToWorld(Player& player, Value line, bool horn) {
    int vipNeeded = horn ? HORN_VIP_LEVEL : recruits(player, line) ? 0 : WORLD_CHAT_VIP_LEVEL;
    if (player.vip() < vipNeeded) refuse(EErrorCode::NotEnoughVipLevel);
    if (horn) {
        player.pay({Type::Horn, 0, 1});
        player.did("ChatHorn");
    } else keepPause(player, "worldCD", "ChatWorldCD");
    line.set("IsHorn", int(horn));
    spread(player, line);
    answerNowAndThen(player, EChatType::EWorld);
}

static void sayToLegion(Player& player, const Value& line) {
    if (!legionOf(player.id())) refuse(NoLegion);
    keepPause(player, "legionCD", "ChatLegionCD");
    spread(player, line);
    answerNowAndThen(player, EChatType::ELegion);
}

// Whoever has been written to may answer, friend or not.
static void whisper(Player& player, Value line, int target) {
    auto he = neighbourOf(target);
    if (target == player.id() || !(he || isPerson(target))) refuse(EErrorCode::InvalidId);
    bool known = std::ranges::count(friendsOf(player), target) || player.own("WrittenBy")[target];
    if (!known && player.vip() < STRANGER_CHAT_VIP_LEVEL) refuse(EErrorCode::NotEnoughVipLevel);
    keepPause(player, "privateCD", "ChatPrivateCD");
    if (!he) {
        if (!isThere(target)) return;
        player.own("WrittenBy").set(std::to_string(target), 1);
        return player.push(MSG_ID::WS_Chat_Ntf, lineOf(target, EChatType::EPrivate, anyOf(replies), player.id()));
    }
    line.set("TargetId", target);
    he->own("WrittenBy").set(std::to_string(player.id()), 1);
    if (he->line) {
        he->push(MSG_ID::WS_Chat_Ntf, line);
        line.set("Sent", serverTime());
    }
    keepNewest(he->data, "Whispers", line, mostWhispers);
}

static Answer say(MSG_ID::WS_Chat_Send_Req, [](Player& player, const Value& ask) -> Value {
    std::string text = ask["ChatMsg"].text();
    // masking may have made it longer than was typed
    if (text.empty() || signCount(text) > 2 * MAX_CHAT_LEN) refuse(EErrorCode::InvalidId);
    int channel = ask["ChatType"].num();
    Value line = lineOf(player.id(), channel, withoutMarks(repValidText(text)));
    if (channel == EChatType::EWorld) sayToWorld(player, line, ask["IsHorn"].num() == 1);
    else if (channel == EChatType::ELegion) sayToLegion(player, line);
    else if (channel == EChatType::EPrivate) whisper(player, line, ask["TargetId"].num());
    else refuse(EErrorCode::InvalidId);
    player.did("Chat");
    return {{"CDInfo", player.show("CDInfo")}};
});

static Answer buyHorns(MSG_ID::WS_Common_BuyHorn_Req, [](Player& player, const Value& ask) -> Value {
    int count = ask["Count"].num();
    if (count < 1) refuse(EErrorCode::InvalidId);
    if (count > player.count({Type::Diamond}) / HORN_PRICE) refuse(EErrorCode::NotEnoughDiamond);
    player.pay({Type::Diamond, 0, count * HORN_PRICE});
    player.gain({Type::Horn, 0, count});
    return {};
});

// Kept for whoever runs the server: one a day from a player about another.
static Answer report(MSG_ID::WS_Chat_TipOff_Req, [](Player& player, const Value& ask) -> Value {
    int accused = summaryOf(ask["LRoleId"].num())["PlayerId"].num();
    Value today = player.today("Reported");
    if (today[accused]) return {{"Result", 0}};
    today.set(std::to_string(accused), 1);
    Value entry = {
        {"By", player.id()}, {"Of", accused}, {"Tm", serverTime()}, {"Content", firstSigns(ask["Content"].text(), 2 * MAX_CHAT_LEN)}};
    keepNewest(shared("Chat"), "Reports", entry, mostReports);
    return {{"Result", 1}};
});
