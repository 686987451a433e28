// A player's letters, oldest first: he reads them, takes what they carry and throws them away.
#include "mail.h"
#include "server/host/Arrival.h"
#include "server/host/Watch.h"

constexpr int keptFor = 30 * 86400, mostLetters = 100;

static bool holdsAwards(const Value& mail) { return mail["AwardList"].size() && !mail["AwardState"].num(); }

// Without those that have run out. A full box loses its oldest letters, but none that still carries something.
static Value mailOf(Player& player) {
    Value all = player.list("Mails"), kept = Value::list();
    int tooMany = all.size() - mostLetters;
    for (Value mail : all) {
        if (mail["ExpireTm"].real() <= serverTime() || (tooMany > 0 && !holdsAwards(mail))) tooMany--;
        else kept.add(mail);
    }
    player.data.set("Mails", kept);
    return kept;
}

void server::sendMail(Player& to, std::string_view title, std::string_view text, const std::vector<Award>& awards,
                      std::string_view sender) {
    int id = to.data["LastMailId"].num() + 1;
    to.data.set("LastMailId", id);
    mailOf(to).add(
        {{"MailId", id},
         {"Title", title},
         {"SenderName", sender},
         {"SenderTm", serverTime()},
         {"ExpireTm", serverTime() + keptFor},
         {"Content", text},
         {"ReadState", 0},
         {"AwardState", 0},
         {"AwardList", awardList(awards)}});
    to.sync(MSG_ID::WS_Mail_GetList_Req);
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

static Answer takeAll(MSG_ID::WS_Mail_GetAllAward_Req, [](Player& player, const Value&) -> Value {
    for (Value mail : mailOf(player)) unpack(player, mail);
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
    letters.add({{"Title", title}, {"Text", text}, {"Awards", awardList(awards)}});
    dues.set(std::to_string(player), letters);
}

void server::payDues(Player& player) {
    for (Value letter : shared("Dues")[player.id()])
        sendMail(player, letter["Title"].text(), letter["Text"].text(), awardsOf(letter["Awards"]));
    shared("Dues").remove(std::to_string(player.id()));
}
static Arrival arrival{payDues};
static Settle duesAfterRequests(payDues);
