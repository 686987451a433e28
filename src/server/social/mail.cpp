// A player's letters, oldest first: he reads them, takes what they carry and throws them away.
#include "mail.h"
#include "server/heroes/boxes.h"
#include "server/host/Arrival.h"
#include "server/host/Watch.h"
#include <algorithm>
#include <fmt/core.h>

constexpr int keptFor = 30 * 86400, mostLetters = 100;

static bool holdsAwards(const Value& mail) { return mail["AwardList"].size() && !mail["AwardState"].num(); }

// Its days are counted from when he finds it.
static bool isNew(const Value& mail) { return !mail["ExpireTm"]; }

// What came while he was away is written when he returns, in any order: he finds it by its dates.
static void arrangeNew(const Player& player, const Value& all) {
    if (!all.size() || !isNew(all[all.size() - 1])) return;
    all.sort([](const Value& a, const Value& b) {
        return isNew(a) && isNew(b) ? a["SenderTm"].real() < b["SenderTm"].real() : isNew(b) && !isNew(a);
    });
    int number = player.data["LastMailId"].num();
    for (int i = all.size() - 1; i >= 0 && isNew(all[i]); i--) all[i].set("MailId", number--);
}

// Whoever was away in a letter's last days finds what he has left in it, or hasn't read, for as long again.
static bool isMissed(const Player& player, const Value& mail) {
    constexpr int lastDays = 7 * 86400;
    bool waits = holdsAwards(mail) || !mail["ReadState"].flag();
    return waits && player.data["LoginTm"].real() < mail["ExpireTm"].real() - lastDays;
}

static Value mailOf(Player& player) {
    Value all = player.list("Mails");
    arrangeNew(player, all);
    for (int i = all.size() - 1; i >= 0; i--) {
        bool isOver = all[i]["ExpireTm"].real() <= serverTime();
        if (isNew(all[i]) || (isOver && isMissed(player, all[i]))) all[i].set("ExpireTm", serverTime() + keptFor);
        else if (isOver) all.remove(i);
    }
    return all;
}
static Settle looksAt([](Player& player) {
    payDues(player);
    mailOf(player);
});

// A full box loses its oldest letters, but none that still carries something.
static void makeRoom(const Value& all) {
    for (int i = 0; all.size() >= mostLetters && i < all.size();)
        if (holdsAwards(all[i])) i++;
        else all.remove(i);
}

// Whoever stays away gets what says the same in one letter, and after many letters all that comes again and again.
static bool joinsAnother(const Value& all, const Value& mail) {
    constexpr int mostNew = 40, mostKinds = 5;
    if (!holdsAwards(mail)) return false;
    int waiting = 0;
    Value same, alike;
    for (Value other : all) {
        if (!isNew(other)) continue;
        waiting++;
        if (other["Title"] != mail["Title"]) continue;
        alike = other;
        if ((other["Text"] ? other["Text"] : other["Content"]) == mail["Content"]) same = other;
    }
    Value joined = same ? same : waiting < mostNew ? Value() : alike;
    if (!joined) return false;
    auto awards = awardsOf(joined["AwardList"]), more = awardsOf(mail["AwardList"]);
    awards.insert(awards.end(), more.begin(), more.end());
    awards = summed(awards);
    if (awards.size() > mostKinds) return false;
    int letters = std::max(joined["Letters"].num(), 1) + 1;
    joined.set("Letters", letters);
    joined.set("Text", mail["Content"]);
    joined.set("Content", fmt::format("{}\n同类的信共{}封，奖励已合在一处。", mail["Content"].text(), letters));
    joined.set("SenderTm", mail["SenderTm"]);
    joined.set("AwardList", awardList(awards));
    return true;
}

void server::sendMail(Player& to, std::string_view title, std::string_view text, const std::vector<Award>& awards,
                      std::string_view sender) {
    Value all = to.list("Mails"), mail = {{"Title", title}, {"SenderName", sender}, {"SenderTm", serverTime()},      {"Content", text},
                                          {"ReadState", 0}, {"AwardState", 0},      {"AwardList", awardList(awards)}};
    to.sync(MSG_ID::WS_Mail_GetList_Req);
    if (joinsAnother(all, mail)) return;
    grow(to.data, "LastMailId");
    mail.set("MailId", to.data["LastMailId"]);
    makeRoom(all);
    all.add(mail);
}

static Value letter(Player& player, const Value& id) {
    Value mail = mailOf(player).find("MailId", id.num());
    if (!mail) refuse(EErrorCode::InvalidId);
    return mail;
}

static void unpack(Player& player, Value mail) {
    mail.set("ReadState", 1);
    if (!holdsAwards(mail)) return;
    mail.set("AwardState", 1);
    player.gain(awardsOf(mail["AwardList"]));
}

static Start welcome([](Player& player) {
    sendMail(player, "致主公", "主公：\n天下纷乱，正是英雄用武之时。\n各处的战报与犒赏都会送到驿站，请常来看看。信件只保留三十日。", {},
             "驿丞");
});

static Answer getList(MSG_ID::WS_Mail_GetList_Req, [](Player& player, const Value&) -> Value { return {{"MailList", mailOf(player)}}; });
static Watch watched({.fetch = MSG_ID::WS_Mail_GetList_Req, .toldBy = {"WS_Mail_"}, .pace = Watch::FromArrival});

static Answer readOne(MSG_ID::WS_Mail_Read_Req, [](Player& player, const Value& ask) -> Value {
    letter(player, ask["MailId"]).set("ReadState", 1);
    return {};
});

static Answer takeOne(MSG_ID::WS_Mail_GetAward_Req, [](Player& player, const Value& ask) -> Value {
    Value mail = letter(player, ask["MailId"]);
    if (!holdsAwards(mail)) refuse(EErrorCode::AwardAlreadyGain);
    unpack(player, mail);
    return {{"MailDetail", mail}};
});

// News that carries nothing stays on top to be read, until he asks once more.
static Answer takeAll(MSG_ID::WS_Mail_GetAllAward_Req, [](Player& player, const Value&) -> Value {
    Value all = mailOf(player);
    bool isWorthIt = false;
    for (Value mail : all) isWorthIt |= holdsAwards(mail);
    for (Value mail : all)
        if (!isWorthIt || holdsAwards(mail)) unpack(player, mail);
    return {{"MailList", mailOf(player)}};
});

static Answer throwAway(MSG_ID::WS_Mail_Delete_Req, [](Player& player, const Value& ask) -> Value {
    Value gone = Value::list(), kept = Value::list();
    for (Value mail : mailOf(player)) {
        bool named = false;
        for (Value id : ask["DelList"]) named = named || id.num() == mail["MailId"].num();
        if (named && holdsAwards(mail)) refuse(EErrorCode::ConditionNotMet);
        if (named) gone.add(mail["MailId"]);
        else kept.add(mail);
    }
    player.data.set("Mails", kept);
    return gone;
});

// ---- What players are owed

void server::owe(int player, std::string_view title, std::string_view text, const std::vector<Award>& awards) {
    // On his own server, where he will look for it: a stranger's request may have brought it about.
    Value dues = sharedOn(serverOf(player), "Dues"), letters = dues[player];
    letters.add({{"Title", title}, {"Text", text}, {"Awards", awardList(awards)}, {"Tm", serverTime()}});
    dues.set(std::to_string(player), letters);
}

void server::payDues(Player& player) {
    if (!glance("Dues")[player.id()]) return;
    for (Value letter : shared("Dues")[player.id()]) {
        AtMoment sent(letter["Tm"].real());
        sendMail(player, letter["Title"].text(), letter["Text"].text(), awardsOf(letter["Awards"]));
    }
    shared("Dues").remove(std::to_string(player.id()));
}
static Arrival arrival{payDues};
