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
#include "talk.h"
#include <algorithm>
#include <cmath>
#include <numeric>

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

static bool isThere(int person) { return summaryOf(person)["Online"].num() == 1; }

static std::vector<int> talkersAround(const Player& player, int channel) {
    std::vector<int> all(people);
    std::iota(all.begin(), all.end(), firstPerson);
    if (channel == EChatType::ELegion) all = peopleOf(legionOf(player.id()));
    int vipNeeded = channel == EChatType::EWorld ? WORLD_CHAT_VIP_LEVEL : 0;
    std::erase_if(all, [&](int person) { return !isThere(person) || summaryOf(person)["VipLevel"].num() < vipNeeded; });
    return all;
}

static bool isTalk(const Value& line) { return isPerson(line["SenderId"].num()) && !isReply(line["ChatMsg"].text()); }

static Value withoutTalk(const Value& lines) {
    Value kept = Value::list();
    for (Value line : lines)
        if (!isTalk(line)) kept.add(line);
    return kept;
}

// Whoever has been silent for longest goes first.
static Value nextTalk(const Player& player, int channel) {
    Value chat = shared("Chat"), turns = chat["Turns"] ? chat["Turns"] : Value::record();
    std::string room = roomOf(player, channel);
    int turn = turns[room].num();
    std::vector<int> talkers = talkersAround(player, channel);
    if (talkers.empty()) return {};
    std::rotate(talkers.begin(), talkers.begin() + turn % int(talkers.size()), talkers.end());
    std::ranges::stable_sort(talkers, std::greater(), [lines = chat[room]](int talker) {
        int since = 0;
        while (since < lines.size() && lines[since]["SenderId"].num() != talker) since++;
        return since;
    });
    Remark remark = channel == EChatType::EWorld ? worldTalk(turn, talkers) : legionTalk(turn, talkers, legionOf(player.id()));
    turns.set(room, turn);
    chat.set("Turns", turns);
    return remark.speaker ? lineOf(remark.speaker, channel, remark.text) : Value();
}

// Whoever comes into a room that has been silent for an hour finds that they have been talking. What they said before makes room.
static Value linesOf(const Player& player, int channel) {
    Value chat = shared("Chat");
    std::string room = roomOf(player, channel);
    if (talkersAround(player, channel).empty() || chat[room][0]["ChatTm"].real() > serverTime() - Hour) return chat[room];
    chat.set(room, withoutTalk(chat[room]));
    for (int left = channel == EChatType::EWorld ? 10 : 4; left; left--) {
        AtMoment then(serverTime() - 170 * left);
        if (Value line = nextTalk(player, channel)) keepNewest(chat, room.c_str(), line, CHAT_MAX_LINE);
    }
    return chat[room];
}

// As long as somebody is there to hear it, they talk on in the world, also after his device has slept for hours. They don't talk
// players' lines out of the room.
static Due talkOn(
    [](Player& player) {
        constexpr int Pause = 300;
        double last = player.line ? glance("Chat")["World"][0]["ChatTm"].real() : 0;
        if (last > serverTime() - Hour) return last + Pause;
        bool stays = player.notices.hasArrived() && player.data["Session"];  // whoever logs in finds that they have been talking
        return last && stays ? lastOf(last + Pause, Pause) : Never;
    },
    [](Player& player) {
        constexpr int MostTalk = 10;
        Value lines = shared("Chat")["World"];
        if (lines.size() - withoutTalk(lines).size() >= MostTalk)
            for (int i = lines.size(); i--;)
                if (isTalk(lines[i])) {
                    lines.remove(i);
                    break;
                }
        if (Value line = nextTalk(player, EChatType::EWorld)) spread(player, line);
    });

// ---- What they answer: after a moment, and whoever isn't there when he has come

static void awaitAnswer(Player& player, int person, int channel) {
    Value waiting = player.list("Answers");
    for (Value answer : waiting)
        if (answer["Id"].num() == person && answer["ChatType"].num() == channel) return;  // he has read all of it by then
    double reads = isThere(person) ? serverTime() : comesAt(person) > serverTime() ? comesAt(person) : comesAt(person) + Day;
    waiting.add({{"Id", person}, {"ChatType", channel}, {"Tm", std::floor(reads) + roll(4, 12)}});
}

static void answerNowAndThen(Player& player, int channel) {
    std::vector<int> talkers = talkersAround(player, channel);
    if (!talkers.empty() && luck(400)) awaitAnswer(player, anyOf(talkers), channel);
}

static void tellPrivately(Player& player, Value line) {
    player.own("WrittenBy").set(line["SenderId"].text(), 1);
    if (player.line) {
        player.push(MSG_ID::WS_Chat_Ntf, line);
        AtMoment now(0);  // the people may have written while he was away
        line.set("Sent", serverTime());
    }
    keepNewest(player.data, "Whispers", line, mostWhispers);
}

static Due answers(
    [](Player& player) {
        double next = Never;
        for (Value answer : player.data["Answers"]) next = std::min(next, answer["Tm"].real());
        return next;
    },
    [](Player& player) {
        Value waiting = player.list("Answers");
        int next = 0;
        while (!isNow(waiting[next]["Tm"].real())) next++;
        int person = waiting[next]["Id"].num(), channel = waiting[next]["ChatType"].num();
        waiting.remove(next);
        if (channel == EChatType::ELegion && !memberOf(legionOf(player.id()), person)) return;
        grow(player.data, "Answered");
        Value line = lineOf(person, channel, replyAt(player.data["Answered"].num()), channel == EChatType::EPrivate ? player.id() : 0);
        if (channel == EChatType::EPrivate) tellPrivately(player, line);
        else spread(player, line);
    });

// ---- Coming

// A line may have been dead already when a whisper was sent into it, or the answer to his own, so each is told again for a while: his client
// files none twice.
static Value takeWhispers(Player& player) {
    constexpr int LongestDeafness = 20 * 60;
    Value groups = Value::list(), kept = Value::list();
    for (Value whisper : player.data["Whispers"]) {
        if (!whisper["Sent"]) whisper.set("Sent", serverTime());
        if (whisper["Sent"].real() <= serverTime() - LongestDeafness) continue;
        kept.add(whisper);
        Value line = Value::parse(whisper.json());
        line.remove("Sent");
        bool own = line["SenderId"].num() == player.id();
        int partner = line[own ? "TargetId" : "SenderId"].num();
        if (!groups.find("SenderId", partner)) groups.add({{"SenderId", partner}, {"RecordList", Value::list()}});
        Value group = groups.find("SenderId", partner);
        for (auto [field, value] : line.fields())
            if (!own && field.starts_with("Sender") && !group[field]) group.set(field, value);
        group["RecordList"].add(line);
    }
    player.data.set("Whispers", kept);
    Value oldestFirst = Value::list();  // his client puts each above the one before
    for (int i = groups.size() - 1; i >= 0; i--) oldestFirst.add(groups[i]);
    return oldestFirst;
}

static Arrival record{[](Player& player) {
    Value welcome = {
        {"ChatType", EChatType::ESystem}, {"ChatTm", serverTime()}, {"ChatMsg", "欢迎主公！请文明发言，切勿向任何人透露账号与密码。"}};
    Value all = {{"ChatSystemRecord", Value::list({welcome})},
                 {"ChatPrivateRecord", takeWhispers(player)},
                 {"ChatWorldRecord", linesOf(player, EChatType::EWorld)}};
    if (Value lines = linesOf(player, EChatType::ELegion)) all.set("ChatLegionRecord", lines);
    player.own("LegionTalk").set("Heard", legionOf(player.id()).id());
    player.push(MSG_ID::WS_ChatRecord_Ntf, all);
}};

void server::hearLegionTalk(Player& player) {
    int legion = legionOf(player.id()).id();
    if (player.own("LegionTalk")["Heard"].num() == legion) return;
    player.own("LegionTalk").set("Heard", legion);
    if (legion) player.push(MSG_ID::WS_ChatRecord_Ntf, {{"ChatLegionRecord", linesOf(player, EChatType::ELegion)}});
}

// His client files no line twice, but the people's talk would be new to it: he has read that when he came.
static Comeback missed([](Player& player) {
    Value chat = glance("Chat");
    player.push(MSG_ID::WS_ChatRecord_Ntf,
                {{"ChatPrivateRecord", takeWhispers(player)},
                 {"ChatWorldRecord", withoutTalk(chat[roomOf(player, EChatType::EWorld)])},
                 {"ChatLegionRecord", withoutTalk(chat[roomOf(player, EChatType::ELegion)])}});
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
    line.set("TargetId", target);
    Value own = Value::parse(line.json());
    own.set("Sent", serverTime());
    keepNewest(player.data, "Whispers", own, mostWhispers);
    if (he) tellPrivately(*he, line);
    else awaitAnswer(player, target, EChatType::EPrivate);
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
