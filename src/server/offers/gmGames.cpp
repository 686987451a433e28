// Activities that are games: a coffer with a cipher, cards to scratch, a quiz, and the turntable of all servers.
#include "rules/activity/tables.h"
#include "rules/gmactivity/qoCrossTurntableRankTable.h"
#include "rules/gmactivity/tiers.h"
#include "server/heroes/heroes.h"
#include "server/host/calendar.h"
#include "server/people/others.h"
#include "server/social/mail.h"
#include "server/versus/cross.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

using M = MSG_ID;
using Type = ECommonAwardType;

// Gatekeeper for every claim in which a prize must be in state Waits. A prize that was not found
// is an invalid id; otherwise a nonzero state reads as already gained and zero as not reached.
// Callers set their mark and pay out right after it, so it has to come first.
static void mustWait(const Value& prize) {
    if (!prize) refuse(EErrorCode::InvalidId);
    if (prize["State"].num() != ETierState::Waits)
        refuse(prize["State"].flag() ? EErrorCode::ActAwardAlreadyGain : EErrorCode::ActAwardConditionNotMet);
}

// ---- The coffer: a new cipher each day, of which its text tells all but one sign

static Value cipherOf(Activity act) {
    // The first call of the day draws the cipher and stores it, so each later showing or guess of
    // that day meets the same one.
    if (act.today["Cipher"]) return act.today["Cipher"];
    Value cipher = Value::list();
    for (int i = 0; i < 4; i++) cipher.add(roll(1, 5));
    act.today.set("Cipher", cipher);
    // Untold is a position from 0 to 3. It is stored with the cipher because a new roll at each
    // showing would hide another sign each time and so give the whole cipher away.
    act.today.set("Untold", roll(0, 3));
    return cipher;
}

static Showing coffer{
    "CipherBox", [](Player&, const Activity& act, Value record) {
        // cipherOf must run before the text is built, since it is what sets Untold on the day's
        // first showing.
        Value cipher = cipherOf(act), boxes = record["BoxList"];
        std::string text = act.plan["Content"].text() + "\n今日线索：";
        // Signs in the cipher count from 1, but the plan's Signs from 0. A cipher of 3, 1, 5, 2
        // with Untold 1 gives Signs[2], a question mark, Signs[4] and Signs[1].
        for (int i = 0; i < cipher.size(); i++)
            text += (i ? " · " : "") + (i == act.today["Untold"].num() ? "？" : act.plan["Signs"][cipher[i].num() - 1].text());
        record["GmBaseInfo"].set("Content", text);
        // Boxes open strictly in order, so one counter is enough: with Opened at 2, boxes 0 and 1
        // show 1 and the rest 0.
        for (int i = 0; i < boxes.size(); i++) boxes[i].set("State", int(i < act.kept["Opened"].num()));
        // DayCount also becomes 1 once all boxes are open. With a Count of 1, that keeps guess
        // from reaching past the last box.
        record.set("DayCount", int(act.today["Opened"] || act.kept["Opened"].num() >= boxes.size()));
    }};

static Answer guess(M::WS_ActivityGm_CipherBox_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "CipherBox", ask);
    Value record = recordOf(player, act);
    // Only a right guess raises DayCount, so after a wrong one he may try again on the same day.
    if (record["DayCount"].num() >= record["Count"].num()) refuse(EErrorCode::NotEnoughCount);
    // The comparison is of JSON text, so the length, the order and the kind of each value must all
    // agree.
    bool right = ask["Cipher"].json() == cipherOf(act).json();
    if (right) {
        // Opened is the index of the next closed box only until it grows; growing it first would
        // pay for the box after.
        player.gain(awardsOf(record["BoxList"][act.kept["Opened"].num()]["AwardList"]));
        grow(act.kept, "Opened");
        act.today.set("Opened", 1);
    }
    Value answer = told(player, "CipherBox");
    answer.set("Result", int(right));
    return answer;
});

// ---- Cards to scratch: a prize is won when its three faces lie open, wherever

static constexpr int Cards = 9;

static Value sheetOf(Activity act) {  // the faces by card, and the prizes that are taken
    // The sheet is made on first use, and again after coverAgain has removed it, so callers can
    // write to it without checking.
    if (!act.kept["Sheet"]) act.kept.set("Sheet", Value::record());
    return act.kept["Sheet"];
}

// A card without an entry reads as 0, so 0 stands for covered and no face in a plan may have that
// number.
static std::vector<int> facesOf(const Activity& act) {
    std::vector<int> faces;
    for (int card = 1; card <= Cards; card++) faces.push_back(sheetOf(act)[card].num());
    return faces;
}

// The price that is shown and the charge in coverAgain both rest on this test, so they agree. With
// four cards open, five are covered, which is neither 0 nor 9, and the reset costs diamonds.
static bool isCoveredForNothing(const Activity& act) {  // all lie open, or none
    auto covered = std::ranges::count(facesOf(act), 0);
    return covered == 0 || covered == Cards;
}

// The faces come as a copy, because each one matched is struck out and cannot serve twice. A
// pattern of 7, 7, 2 against faces 7, 2 and blanks fails at the second 7. The order of the cards
// plays no part.
static bool wins(std::vector<int> faces, const Value& pattern) {
    for (Value ball : pattern) {
        auto found = std::ranges::find(faces, ball.num());
        if (found == faces.end()) return false;
        faces.erase(found);
    }
    return true;
}

static Showing cards{
    "ScratchCard",
    [](Player&, const Activity& act, Value record) {
        auto faces = facesOf(act);
        record.set("ScratchCard", Value::list());
        for (int face : faces) record["ScratchCard"].add(face);
        record.set("ResetCount", act.today["Resets"].num());
        // This replaces the plan's price in the shown record alone; coverAgain reads its charge
        // from act.record().
        if (isCoveredForNothing(act)) record.set("ResetDiamond", 0);
        for (Value prize : record["ScratchPrize"]) {
            bool taken = sheetOf(act)["Taken" + prize["Index"].text()].flag();
            // Taken is looked at first, since the faces of a claimed prize still lie open and
            // would otherwise make it wait again.
            prize.set("State", taken ? ETierState::Claimed : wins(faces, prize["BallList"]) ? ETierState::Waits : ETierState::NotReached);
        }
    },
    [](Player& player, const Activity& act) { return waitingIn(recordOf(player, act)["ScratchPrize"]); }};

static Answer scratch(M::WS_ActivityGm_ScratchCard_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "ScratchCard", ask);
    int card = ask["Index"].num();
    // A card that already lies open is refused here, before a ticket is spent on it.
    if (card < 1 || card > Cards || sheetOf(act)[card]) refuse(EErrorCode::InvalidId);
    player.pay({Type::Item, act.plan["Ticket"].num(), 1});
    // Each card draws from the whole of Faces regardless of the others, so a face listed twice
    // there comes up twice as often.
    sheetOf(act).set(std::to_string(card), act.plan["Faces"][roll(0, act.plan["Faces"].size() - 1)]);
    return told(player, "ScratchCard");
});

static Answer takePrize(M::WS_ActivityGm_ScratchGetAward_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "ScratchCard", ask);
    Value prize = recordOf(player, act)["ScratchPrize"].find("Index", ask["Index"]);
    mustWait(prize);
    // The mark lives on the sheet beside the faces, so it lasts until the next reset and the prize
    // can then be won anew.
    sheetOf(act).set("Taken" + prize["Index"].text(), 1);
    player.gain(awardsOf(prize["AwardList"]));
    return told(player, "ScratchCard");
});

static Answer coverAgain(M::WS_ActivityGm_ScratchReset_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "ScratchCard", ask);
    // A free reset skips the limit as well as the price and does not count towards ResetMax.
    if (!isCoveredForNothing(act)) {
        if (act.today["Resets"].num() >= act.record()["ResetMax"].num()) refuse(EErrorCode::NotEnoughCount);
        player.pay({Type::Diamond, 0, act.record()["ResetDiamond"].num()});
        grow(act.today, "Resets");
    }
    // This has to come before the sheet is removed: the faces and the marks of what was taken are
    // both on it, and without them nothing would be left to pay.
    player.gain(waitingIn(recordOf(player, act)["ScratchPrize"]));  // won, and not taken yet
    act.kept.remove("Sheet");
    return told(player, "ScratchCard");
});

// ---- The quiz: all through its days, with the same question for all; its prize once a day

// What was right stands for at least three seconds, though clients' clocks may be two behind.
static constexpr int QuestionSeconds = 20, DisclosedFor = 5, Round = QuestionSeconds + DisclosedFor;

// Rounds are counted from time zero, so the number needs no storing. At server time 1007 it is 40:
// that round began at 1000, its question ends at 1020, and round 41 starts at 1025.
static int questionNow() { return int(serverTime() / Round); }
static double questionEnd() { return double(questionNow()) * Round + QuestionSeconds; }  // from then on clients ask every second
// The mark is the question's number, so it lapses by itself when the next round begins and nothing
// has to clear it.
static bool isDisclosed(const Activity& act) { return act.today["Question"].num() == questionNow(); }
static const qoActCrazyAnswerLibsRecord& subjectNow() {  // the daily quiz has the same library
    int all = int(qoActCrazyAnswerLibsTable.end() - qoActCrazyAnswerLibsTable.begin());
    // The remainder runs from 0, so 1 is added to get numbers from 1 to the table's size. The max
    // avoids a division by zero when the library is empty.
    return qoActCrazyAnswerLibsTable[questionNow() % std::max(all, 1) + 1];
}

// He may answer until he has been shown what is right, so a client whose clock is behind loses nothing.
static void disclose(Activity act, int given) {
    // A Given of 0 records that he was shown the solution without having answered.
    act.today.set("Question", questionNow());
    act.today.set("Given", given);
}

static Showing quiz{"LimitTimeAnswer", [](Player&, const Activity& act, Value record) {
                        auto& subject = subjectNow();
                        Value answers = Value::list();
                        for (auto& answer : subject.answersItem) answers.add({{"Content", answer}});
                        // CorrectIndex stays 0 until disclosure, so the client does not hold the
                        // solution while he can still answer.
                        record.set("Subject",
                                   {{"QuestionId", questionNow()},
                                    {"Question", subject.content},
                                    {"AnswerList", answers},
                                    {"CorrectIndex", isDisclosed(act) ? subject.answerIndex : 0},
                                    {"AnswerTm", questionEnd()}});
                        // Given may be left over from an earlier round, so it is shown only if it
                        // belongs to the current question.
                        record.set("Progress", {{"AnswerIndex", isDisclosed(act) ? act.today["Given"].num() : 0},
                                                {"CorrectCount", act.today["Correct"].num()}});
                        record["Award"].set("AwardState", act.today["Won"].num());
                    }};

static Answer poll(M::WS_ActivityGm_LimitTimeAnswer_Req, [](Player& player, const Value&) {
    // Once the time is up, whoever has not answered is noted with 0. A later submit then finds the
    // question disclosed and a different answer given, and is refused.
    for (auto& act : running(player, "LimitTimeAnswer"))
        if (!isDisclosed(act) && serverTime() >= questionEnd()) disclose(act, 0);
    return told(player, "LimitTimeAnswer");
});

static Answer submit(M::WS_ActivityGm_LimitTimeAnswerSubmit_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "LimitTimeAnswer", ask);
    int given = ask["AnswerIndex"].num();
    if (ask["QuestionId"].num() != questionNow() || given < 1 || given > 4) refuse(EErrorCode::ActCrazyAnswerInvalidSubject);
    // A repeated request with the same answer gets the same reply again and is not counted twice.
    if (isDisclosed(act) && act.today["Given"].num() == given) return told(player, "LimitTimeAnswer");  // he has said so already
    // After the day's prize is won, no further answers are taken until today's record starts anew.
    if (isDisclosed(act) || act.today["Won"]) refuse(EErrorCode::ActCrazyAnswerSubjectRepeat);
    // Disclosing comes before the reply is built, so the reply already carries the right answer.
    disclose(act, given);
    if (given == subjectNow().answerIndex) grow(act.today, "Correct");
    if (act.today["Correct"].num() >= act.record()["Award"]["CorrectLimit"].num()) {
        act.today.set("Won", 1);
        player.gain(planned(act.record()["Award"]["AwardList"]));
    }
    return told(player, "LimitTimeAnswer");
});

// ---- The turntable

namespace {
struct Turner {
    int id, times;
};
}

// The people who may turn it do so steadily from its start until the ranks stand.
static std::vector<Turner> rankingOf(const Activity& act) {
    // The share of the turning time that has passed, from 0 at the start to 1 at TurntableRankTime
    // before the end. That is also when turn stops accepting, so the ranks no longer move.
    double part = std::clamp((serverTime() - act.start) / (act.end - TurntableRankTime - act.start), 0.0, 1.0);
    std::vector<Turner> all;
    for (int id = firstPerson; id < firstPerson + people; id++)
        if (personInfo(id)["VipLevel"].num() >= act.record()["VipLimit"].num()) all.push_back({id, 0});
    // No chance is involved, so every request sees the same ranks. With i at 0, act.id 10 and
    // count 8, the remainder is 2 and the divisor 5: 180 turns at the end, 90 halfway.
    for (int i = 0, count = int(all.size()); i < count; i++) all[size_t(i)].times = int(part * 900 / (3 + (i * 13 + act.id) % count));
    for (auto [id, times] : sharedByAll("Turntable")[act.id].fields()) all.push_back({Value(id).num(), times.num()});
    std::erase_if(all, [](auto& one) { return one.times <= 0; });
    // The sort is stable, so on equal turns the people, who were added first, stay ahead of
    // players.
    std::ranges::stable_sort(all, std::greater(), &Turner::times);
    all.resize(std::min<size_t>(all.size(), CrossTurntableRankTable::LastRank));
    return all;
}

// His total replaces the one entered before instead of adding to it, so entering him again at each
// showing changes nothing.
static void enter(const Player& player, const Activity& act) {
    Value turners = sharedByAll("Turntable")[act.id];
    turners.set(std::to_string(player.id()), act.kept["Turns"]);
    sharedByAll("Turntable").set(std::to_string(act.id), turners);
}

static void payRank(Player& player, const Activity& over) {
    auto all = rankingOf(over);
    auto own = std::ranges::find(all, player.id(), &Turner::id);
    // Whoever has no turns, or stands below LastRank, is not in the list and gets no mail.
    if (own == all.end()) return;
    int rank = int(own - all.begin()) + 1;
    sendMail(player, "跨服转盘排名奖励", fmt::format("主公在跨服转盘中位列第{}名，请查收奖励。", rank),
             qoCrossTurntableRankTable.getAwardByRank(rank));
}

static Showing turntable{
    "CrossTurntable",
    [](Player& player, const Activity& act, Value record) {
        int turns = act.kept["Turns"].num();
        // Showing the turntable is what puts him among the ranks, and those without a turn are
        // left out.
        if (turns) enter(player, act);
        record.set("TotalTimes", turns);
        record.set("ItemList", Value::list());
        // Each entry of the pool is wrapped in a list of one, as planned takes a list; its element
        // 4 tells whether it is rare.
        for (Value prize : act.plan["Pool"])
            record["ItemList"].add({{"Item", awardList(planned(Value::list({prize})))[0]}, {"Rare", prize[4].num()}});
        for (Value box : record["BoxsState"])
            box.set("State", act.kept["Box" + box["Index"].text()] ? ETierState::Claimed
                             : turns >= box["NeedTm"].num()        ? ETierState::Waits
                                                                   : ETierState::NotReached);
    },
    [](Player& player, const Activity& act) { return waitingIn(recordOf(player, act)["BoxsState"]); }, payRank};

static Answer turn(M::WS_ActivityGm_CrossTurntable_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "CrossTurntable", ask);
    bool once = ask["Type"].num() == ECrossTurntableType::Single;
    if (!once && ask["Type"].num() != ECrossTurntableType::Ten) refuse(EErrorCode::InvalidId);
    // Turning ends before the activity does; later turns would change ranks that already stand.
    if (serverTime() >= act.end - TurntableRankTime) refuse(EErrorCode::ActOpenTimeInvalid);
    if (player.vip() < act.record()["VipLimit"].num()) refuse(EErrorCode::NotEnoughVipLevel);
    player.pay({Type::Diamond, 0, act.record()[once ? "OnceCost" : "TenCost"].num()});
    Value results = Value::list();
    for (int i = 0; i < (once ? 1 : 10); i++) {
        // The sector counts from 0 here and from 1 in the answer, hence the 1 added below.
        int sector = drawFrom(act.plan["Pool"]);
        Award prize = planned(act.plan["Pool"])[size_t(sector)];
        player.gain(prize);
        results.add({{"Index", sector + 1}, {"Item", awardList({prize})[0]}});
    }
    // The turns must grow before told is called, so that the boxes and his entry in the ranks are
    // shown with the new total.
    grow(act.kept, "Turns", results.size());
    Value answer = told(player, "CrossTurntable");
    answer.set("ItemList", results);
    return answer;
});

static Answer openBox(M::WS_ActivityGm_GetCrossTurntableBox_Req, [](Player& player, const Value& ask) {
    Activity act = asked(player, "CrossTurntable", ask);
    Value box = recordOf(player, act)["BoxsState"].find("Index", ask["Index"]);
    mustWait(box);
    // Marked in what is kept for the whole run, so a box opens once per run and not once per day.
    act.kept.set("Box" + box["Index"].text(), 1);
    player.gain(awardsOf(box["AwardList"]));
    return told(player, "CrossTurntable");
});

static Answer ranks(M::WS_ActivityGm_CrossTurntableRank_Req, [](Player& player, const Value&) -> Value {
    Value list = Value::list();
    // A rank is the length of the list before its row is added, plus one, so the order of
    // rankingOf gives the ranks directly.
    for (auto& act : running(player, "CrossTurntable"))
        for (auto [id, times] : rankingOf(act))
            list.add({{"Rank", list.size() + 1}, {"Times", times}, {"Serverid", homeServerOf(id)}, {"PlayerBaseInfo", summaryAbroad(id)}});
    return {{"RankList", list}};
});
