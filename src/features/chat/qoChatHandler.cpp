/*
 * Keeps what was said in the chat and decides who may speak, who is heard and what counts as
 * unread. Pushed lines and the record sent by the server are tidied, checked against the shields
 * and then filed: world, legion and system lines in memory, private ones in a file for each
 * partner. Because the server may repeat lines, those from its record and private ones from others
 * are first compared with what is held. Unread partners are kept in notifyChat_private and written
 * along with the partner list, so a change to that set needs saveChatObjList to outlast the
 * session.
 */
#include "qoChatHandler.h"
#include "Broadcast.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/utf8.h"
#include "chat.h"
#include "client/core/events.h"
#include "client/online/qoLogin.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "features/city/qoFunHelper.h"
#include "features/friends/profile.h"
#include "features/friends/qoFriendHandler.h"
#include "rules/chat/chatRules.h"
#include "rules/common/constants.h"
#include "rules/common/keyed.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <utility>

constexpr int OldestLine = 8 * 3600, ReportPause = 60;  // seconds

// ---- Files: a list in each

static Value readList(const std::string& name) {
    std::string text;
    readFile(writablePath() + name, text);
    Value list = Value::parse(text);
    return list.isList() ? list : Value::list();
}
static void writeList(const std::string& name, const Value& list) { writeFile(writablePath() + name, list.json()); }

static const std::string shieldFile = "shielding.txt";
static std::string partnerFile() { return fmt::format("{}_chatobjlist.txt", g_Self->getPlayerId()); }
// Both ids are in the name, so two players on one device keep their talks with the same partner
// apart.
static std::string conversationFile(Uid partner) { return fmt::format("{}_{}.txt", g_Self->getPlayerId(), partner); }

qoChatHandler::qoChatHandler() : shielding(readList(shieldFile)), toldAt(millisecondNow()) {}

void qoChatHandler::onSecond() {
    followLegion();
    // Derived anew each time from the two sources. To keep the dot off, clear those rather than
    // this flag.
    notifyChat = notifyChat_legion || !notifyChat_private.empty();
    kRedPointHandler->refreshChat();
}

// ---- Lines

// What was said in a legion that he has left stays there.
void qoChatHandler::followLegion() {
    // The exchange stores the new legion and compares it with the old in one step. Besides the
    // regular call, this runs before lines are filed, so that the first line from a new legion
    // isn't added to the old one's list and then thrown away with it.
    Uid now = g_GameData["LegionInfo"]["LegionId"].whole();
    if (std::exchange(legion, now) == now) return;
    cityChats = Value::list();
    notifyChat_legion = false;
}

// A copy that fits on one line.
static Value tidy(const Value& line) {
    // Going through text makes a copy of its own. A Value shares its contents, so changing the
    // line directly would change the caller's too.
    Value copy = Value::parse(line.json());
    std::string text(firstSigns(line["ChatMsg"].text(), LongestChatLine));
    std::erase(text, '\r');
    // A carriage return is dropped and a line feed becomes a blank, so two rows ended by both are
    // joined by a single blank.
    std::ranges::replace(text, '\n', ' ');
    copy.set("ChatMsg", text);
    return copy;
}

// Although the list is passed by value, it shares its contents with the caller's, and that is how
// insert changes the channel itself. The oldest lines go first when it is too long.
static void append(Value lines, const Value& line) {
    lines.add(line);
    while (lines.size() > CHAT_MAX_LINE) lines.remove(0);
}

// A private channel gives an empty Value, since its lines lie in files and are read by
// getPrivateChatData.
Value qoChatHandler::getChatDatasByType(EChatType channel) const {
    return channel == EChatType::EWorld    ? worldChats
           : channel == EChatType::ELegion ? cityChats
           : channel == EChatType::ESystem
               ? systemChats
               : Value();
}

// Reads the file at each call and keeps its last CHAT_MAX_LINE lines. A shorter file is taken from
// index 0, as the difference would be negative.
Value qoChatHandler::getPrivateChatData(Uid partner) const {
    Value all = readList(conversationFile(partner)), last = Value::list();
    for (int i = std::max(all.size() - CHAT_MAX_LINE, 0); i < all.size(); i++) last.add(tidy(all[i]));
    return last;
}

void qoChatHandler::insert(EChatType channel, const Value& line) {
    // A line without a time isn't held to be old. Otherwise the limit is 28800 seconds before the
    // server's time, and only system lines may be older.
    bool old = line["ChatTm"] && line["ChatTm"].real() < kTimeHandler->getServerTime() - OldestLine;
    if (channel == EChatType::ESystem || !old) append(getChatDatasByType(channel), line);
}

// The player's own were written here, and the server's copy differs from them in its details.
static bool isSameSpeech(const Value& one, const Value& other) {
    return one["SenderId"].whole() == g_Self->getPlayerId() && one["SenderId"] == other["SenderId"] && one["ChatMsg"] == other["ChatMsg"] &&
           std::abs(one["ChatTm"].real() - other["ChatTm"].real()) < NET_TIMEOUT;
}

static bool holds(const Value& lines, const Value& line) {
    for (Value held : lines)
        if (held.json() == line.json() || isSameSpeech(held, line)) return true;
    return false;
}

// A full channel has let go of whatever is older than its first line, and the server may still know it. That line may itself bear an earlier
// time than the one before it: his own do so by his clock, which runs late.
static bool isForgotten(const Value& lines, const Value& line) {
    constexpr int Astray = 3;  // seconds
    // A notice, marked by scroll, has its time in Tm and not in ChatTm. If a full list begins at
    // 1000, a line of 1002 counts as forgotten and one of 1003 doesn't. A list that isn't full has
    // forgotten nothing.
    Value first = lines[0], since = first["scroll"].num() == 1 ? first["Tm"] : first["ChatTm"];
    return lines.size() >= CHAT_MAX_LINE && line["ChatTm"] && line["ChatTm"].real() < since.real() + Astray;
}

void qoChatHandler::newPrivateChat(Uid partner, const Value& line) {
    // The whole file is rewritten with the shortened list, so it doesn't grow beyond CHAT_MAX_LINE
    // lines.
    Value lines = getPrivateChatData(partner);
    append(lines, line);
    writeList(conversationFile(partner), lines);
}

// After a lost line the server repeats what may not have arrived.
bool qoChatHandler::knows(Uid partner, const Value& line) const {
    Value lines = getPrivateChatData(partner);
    return isForgotten(lines, line) || holds(lines, line);
}

void qoChatHandler::announceHorn(const Value& line) {
    // Room is made before the line is added. The other way round, his own horn, put at the front,
    // would be the one to go.
    if (int(hornChats.size()) >= CHAT_MAX_LINE) hornChats.pop_front();
    if (line["SenderId"].whole() == g_Self->getPlayerId()) hornChats.push_front(line);  // he waits to see it
    else hornChats.push_back(line);
    sendEvent(Event_Chat_Horn);
    std::string text = "[color=0xFF0000]小喇叭 [/color][color=0x61E23E]" + profile::nameInMarkup(line["SenderName"]) + ":[/color]" +
                       line["ChatMsg"].text();
    g_Broadcast.refresh(
        {{"Priority", 1}, {"Repeat", 1}, {"Interval", 0}, {"SysChat", 0}, {"Content", text}, {"Tm", line["ChatTm"].real()}});
}

void qoChatHandler::onNewChatNtf(const Value& told) {
    followLegion();
    // Everything below works on the copy, so the line that the caller still holds stays as it was
    // sent.
    Value line = tidy(told);
    int channel = line["ChatType"].num();
    Uid sender = line["SenderId"].whole();
    // The range is checked before the number is used as a channel, since insert has no list for
    // others.
    if (channel < EChatType::EWorld || channel > EChatType::ESystem || isShielded(sender)) return;
    if (channel == EChatType::EPrivate) {
        // His own line belongs to the talk with its target, not with its sender, and mustn't mark
        // anything unread.
        if (sender == g_Self->getPlayerId()) return newPrivateChat(line["TargetId"].whole(), line);
        // A repeated line isn't filed again, but its sender is still marked unread and his details
        // are brought up to date.
        if (!knows(sender, line)) newPrivateChat(sender, line);
        return hearFrom(profile::senderOf(line));
    }
    if (channel == EChatType::EWorld && line["IsHorn"].num() == 1) announceHorn(line);
    if (channel == EChatType::ELegion) notifyChat_legion = true;
    insert(channel, line);
}

// The server lists the newest first.
static std::vector<Value> recorded(const Value& list) {
    std::vector<Value> lines;
    // Takes at most the newest 2 * CHAT_MAX_LINE entries and walks backwards, so the result runs
    // from old to new, the order in which append expects them. Of five entries, index 4 comes
    // first and 0 last.
    for (int i = std::min(list.size(), 2 * CHAT_MAX_LINE) - 1; i >= 0; i--) {
        lines.push_back(tidy(list[i]));
        // isForgotten would otherwise look for the time of such a line in Tm.
        lines.back().remove("scroll");
    }
    return lines;
}

void qoChatHandler::onLoginChatNtf(const Value& record) {
    followLegion();
    static constexpr std::pair<int, const char*> channels[] = {
        {EChatType::EWorld, "ChatWorldRecord"}, {EChatType::ELegion, "ChatLegionRecord"}, {EChatType::ESystem, "ChatSystemRecord"}};
    for (auto [channel, field] : channels) {
        // This shares its contents with the channel, so each line inserted below is already seen
        // when the next is compared.
        Value lines = getChatDatasByType(channel);
        for (auto& line : recorded(record[field]))
            if (!isShielded(line["SenderId"].whole()) && !isForgotten(lines, line) && !holds(lines, line)) insert(channel, line);
    }

    getChatObjectList();  // tells what he hasn't read since his last visit
    for (Value group : record["ChatPrivateRecord"]) {
        Uid partner = group["SenderId"].whole();
        if (partner == g_Self->getPlayerId() || isShielded(partner)) continue;
        bool news = false;
        for (auto& line : recorded(group["RecordList"])) {
            if (knows(partner, line)) continue;
            newPrivateChat(partner, line);
            // Only new words from the partner count as news. His own lines, which the record holds
            // too, are filed without raising the dot.
            news |= line["SenderId"].whole() == partner;
        }
        if (news) hearFrom(profile::senderOf(group));
    }
}

// Tells whether a line that still waits for its answer has turned up in its channel, by the loose
// comparison, since the server's copy isn't identical.
bool qoChatHandler::hasFiled(const Value& speech) const {
    int channel = speech["ChatType"].num();
    for (Value held : channel == EChatType::EPrivate ? getPrivateChatData(speech["TargetId"].whole()) : getChatDatasByType(channel))
        if (isSameSpeech(held, speech)) return true;
    return false;
}

// ---- Limits

static constexpr struct {
    // For each channel, the name of its pause in the configuration and of the time of its last
    // line in CDInfo.
    int channel;
    const char *pause, *last;
} pauses[] = {{EChatType::EWorld, "worldCD", "ChatWorldCD"},
              {EChatType::ELegion, "legionCD", "ChatLegionCD"},
              {EChatType::EPrivate, "privateCD", "ChatPrivateCD"}};

bool qoChatHandler::isCdEnd(EChatType channel) const {
    Value cdInfo = g_GameData["CDInfo"];
    // The server's time as known here may lag behind the time it gave for the last line, so the
    // later of two estimates is used. If that line was at 1000, told 5 seconds ago, and the clock
    // says 990, now is 1005. With a pause of 10 the channel stays closed until now has passed
    // 1010.
    double now = std::max(kTimeHandler->getServerTime(), lastSpoken + double(millisecondNow() - toldAt) / 1000);
    for (auto& row : pauses)
        if (row.channel == channel) return keyed("config/gameCommon")["chat"][row.pause].real() < now - cdInfo[row.last].real();
    return !cdInfo;
}

// Fields are merged one by one, so those that this answer doesn't mention are kept. lastSpoken and
// toldAt belong together: isCdEnd adds the time since the second to the first.
void qoChatHandler::setCdInfo(const Value& info) {
    if (!info.isRecord()) return;
    if (!g_GameData["CDInfo"].isRecord()) g_GameData.set("CDInfo", Value::record());
    for (auto [name, since] : info.fields()) g_GameData["CDInfo"].set(name, since);  // it also holds when he was last renamed
    lastSpoken = 0;
    for (auto& row : pauses) lastSpoken = std::max(lastSpoken, info[row.last].real());
    toldAt = millisecondNow();
}

// Looks in the stored talk, so it also holds for partners who wrote in an earlier session.
static bool hasWritten(Uid partner) {
    for (Value line : kChatHandler->getPrivateChatData(partner))
        if (line["SenderId"].whole() == partner) return true;
    return false;
}

// Whoever has been written to may answer, friend or not.
std::string qoChatHandler::whySilent(EChatType channel, Uid target) const {
    // Returns the first reason that applies, or an empty text if he may speak. TimeClose doesn't
    // touch private talk. hasWritten comes last in its condition, because it has to read a file.
    int vip = g_Self->getVipLevel();
    if (channel != EChatType::EPrivate && TimeClose()) return "主公，该功能正在优化";
    if (channel == EChatType::EWorld && vip < WORLD_CHAT_VIP_LEVEL) return fmt::format("请先达到VIP等级{}", WORLD_CHAT_VIP_LEVEL);
    if (channel == EChatType::ELegion && !g_Self->hasLegion()) return "请先加入军团";
    if (channel == EChatType::EPrivate && vip < STRANGER_CHAT_VIP_LEVEL && !kFriendHandler->getFriendInfoById(target) &&
        !hasWritten(target))
        return "对方不是你的好友";
    return "";
}

// True means that he may not speak, and that he has been told why.
bool qoChatHandler::chatLimit(EChatType channel, Uid target) const {
    std::string why = whySilent(channel, target);
    if (!why.empty()) showBubble(why);
    return !why.empty();
}

int qoChatHandler::secondsUntilReport() const {
    // Rounded up, so the wait doesn't read 0 while a fraction is left: after 12.4 seconds, 47.6
    // remain and 48 is returned. Without an accepted report there is no wait.
    return isReportCD ? int(std::ceil(std::max(*isReportCD + ReportPause - double(millisecondNow()) / 1000, 0.0))) : 0;
}

// ---- Partners

static Value partnerOf(const Value& player) {
    // Stored entries spell the key playerId, while a player from the server has PlayerId. Lookups
    // in the list need the former.
    Value entry = {{"playerId", player["PlayerId"].whole()}, {"RoleName", player["RoleName"].text()}};
    for (auto* field : {"Level", "VipLevel", "HeadId", "HeadBorderId", "OfficeId", "OfficeQuality"}) entry.set(field, player[field].num());
    return entry;
}

const Value& qoChatHandler::getChatObjectList() {
    // The list is read when it is first needed, and the unread partners are taken from it into
    // notifyChat_private at the same time. Go through this method rather than the field until that
    // has happened.
    if (chatobjList) return chatobjList;
    chatobjList = Value::list();
    for (Value partner : readList(partnerFile()))
        if (chatobjList.size() < CHAT_MAX_OBJECT && partner["playerId"].whole() != g_Self->getPlayerId()) {
            chatobjList.add(partner);
            if (partner["unread"].flag()) notifyChat_private.insert(partner["playerId"].whole());
        }
    return chatobjList;
}

// He has written something.
void qoChatHandler::hearFrom(const Value& sender) {
    // The entry found shares its contents with the list, so setting its fields below updates the
    // list in place and the partner keeps his position. A new one goes to the top.
    Value known = getChatObjectList().find("playerId", sender["PlayerId"]), now = partnerOf(sender);
    // Marked before either way of saving, as the unread flags are written from this set.
    notifyChat_private.insert(sender["PlayerId"].whole());
    if (!known) return addChatObjList(sender);
    for (auto [field, value] : now.fields()) known.set(field, value);
    saveChatObjList();
}

void qoChatHandler::markRead(Uid partner) {
    // The file is written only if he was in fact unread.
    if (notifyChat_private.erase(partner)) saveChatObjList();
}

// The first unread partner in the order of the list, or else the one at its top.
Uid qoChatHandler::nextPartner() {
    for (Value partner : getChatObjectList())
        if (Uid id = partner["playerId"].whole(); notifyChat_private.contains(id)) return id;
    return chatobjList[0]["playerId"].whole();
}

void qoChatHandler::addChatObjList(const Value& player) {
    Uid id = player["PlayerId"].whole();
    if (id == g_Self->getPlayerId()) return;
    // The list is built anew with this player at the top, and his former entry is skipped, so he
    // is in it once. In a full list that he wasn't part of, the last partner drops out.
    Value list = Value::list({partnerOf(player)});
    for (Value other : getChatObjectList()) {
        Uid otherId = other["playerId"].whole();
        if (otherId == id) continue;
        if (list.size() < CHAT_MAX_OBJECT) list.add(other);
        else notifyChat_private.erase(otherId);  // or the dot would tell of lines that can't be opened
    }
    chatobjList = list;
    saveChatObjList();
}

void qoChatHandler::delChatObjList(Uid partner) {
    // Backwards, so that a removal doesn't shift entries still to be visited. The file of the
    // conversation stays, and with it what hasWritten finds there.
    for (int i = getChatObjectList().size() - 1; i >= 0; i--)
        if (chatobjList[i]["playerId"].whole() == partner) chatobjList.remove(i);
    notifyChat_private.erase(partner);
    saveChatObjList();
}

void qoChatHandler::saveChatObjList() const {
    // The flag in an entry is brought up to date only here; in between, notifyChat_private is what
    // counts.
    for (Value partner : chatobjList) partner.set("unread", int(notifyChat_private.contains(partner["playerId"].whole())));
    writeList(partnerFile(), chatobjList);
}

// ---- Shields: one file holds those of all servers

static bool isHere(const Value& shield) { return shield["serverId"].num() == g_Login.selectServerId; }

Value qoChatHandler::getShielding() const {
    Value here = Value::list();
    for (Value shield : shielding)
        if (isHere(shield)) here.add(shield);
    return here;
}

bool qoChatHandler::isShielded(Uid player) const {  // by whoever plays on this device, but nobody is deaf to himself
    if (player == g_Self->getPlayerId()) return false;
    // Ids are compared together with the server, since the list also holds shields set on others.
    // A sender of 0 is never shielded.
    for (Value shield : shielding)
        if (player > 0 && isHere(shield) && shield["playId"].whole() == player) return true;
    return false;
}

void qoChatHandler::saveShielding(const Value& player) {
    if (isShielded(player["PlayerId"].whole())) return;
    Value list = Value::list({Value{
        {"serverId", g_Login.selectServerId},
        {"playId", player["PlayerId"].whole()},
        {"headId", player["HeadId"].num()},
        {"level", player["Level"].num()},
        {"name", player["RoleName"].text()}}});
    // The newest shield comes first, and those of other servers are carried over, because the file
    // is written as a whole.
    for (Value shield : shielding) list.add(shield);
    writeList(shieldFile, shielding = list);
}

void qoChatHandler::delShielding(Uid player) {
    for (int i = shielding.size() - 1; i >= 0; i--)
        if (isHere(shielding[i]) && shielding[i]["playId"].whole() == player) shielding.remove(i);
    writeList(shieldFile, shielding);
}

// While the chat is still locked for the player there is no dot, even if lines have come in.
static RedPoint unread(ERedPointType::Chat, [] { return kChatHandler->notifyChat && !qoFunHelper::isLockNoTip(EFuncType::Chat); });
