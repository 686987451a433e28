// The regular activities of chance and wit: the wish turntable, the lucky cat and the quiz.
#include "rules/activity/tables.h"
#include "rules/common/keyed.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/weights.h"
#include "server/people/people.h"
#include <algorithm>

using Type = ECommonAwardType;

// ---- The wish turntable: a slot from each library, anew each day or when he asks

static Value wishRules() { return keyed("config/actWishTurntable"); }

// Draws one entry by the weight that the caller gives it. The entry shares its contents with the
// list it came from, so a change to it, such as the mark that spin sets, reaches the list.
static Value drawOneOf(const Value& entries, const Function<int(const Value&)>& weightOf) {
    struct Lot {
        int weight;
        Value entry;
    };
    std::vector<Lot> lots;
    for (Value entry : entries) lots.push_back({weightOf(entry), entry});
    std::vector<const Lot*> all;
    // Pointers are taken only when the lots are complete, for a growing vector may move them and
    // leave earlier pointers dangling.
    for (auto& lot : lots) all.push_back(&lot);
    return drawByWeight(all).entry;
}

static Value drawSlots() {
    Value slots = Value::list();
    for (Value library : wishRules()["randSlot"]) {
        Value award = drawOneOf(library["itemList"], [](const Value& item) { return item["itemRandom"].num(); });
        // The rules name the fields of an award differently, so they are renamed here to what
        // awardsOf reads when the slot is won.
        Value item{{"Type", award["awardType"]}, {"Id", award["awardId"]}, {"Count", award["awardCount"]}};
        slots.add({{"Index", library["index"]}, {"AwardItem", item}, {"State", 0}});
    }
    return slots;
}

static Value turntable(Player& player) {
    Value today = player.today("Turntable"), rules = wishRules();
    // The first look of the day draws the slots; later looks must find the same ones, or the wheel
    // would change under the player.
    if (!today["SlotList"]) today.set("SlotList", drawSlots());
    // Past the end of a list of costs the last one stays in force: with three costs, the fourth
    // turn and those after it use the third.
    auto cost = [&](const char* costs, const char* count) { return rules[costs][std::min(today[count].num(), rules[costs].size() - 1)]; };
    return {{"RunCount", today["RunCount"].num()},    {"RunMax", rules["maxRunNum"]},
            {"RunCost", cost("runCost", "RunCount")}, {"RefreshCount", today["RefreshCount"].num()},
            {"RefreshMax", rules["maxRefreshNum"]},   {"RefreshCost", cost("refreshCost", "RefreshCount")},
            {"SlotList", today["SlotList"]}};
}
static Morning newPrizes([](Player& player) { turntable(player); });
static Block turntableBlock("ActivityAct.WishTurntable", turntable);

// The word is Run or Refresh and makes up the names of the fields, such as RunCount, RunMax and
// RunCost. The configured cost only tells whether this turn is free.
static void payWish(Player& player, const std::string& what, EErrorCode usedUp) {  // what isn't free costs a ticket
    Value wheel = turntable(player);
    if (wheel[what + "Count"].num() >= wheel[what + "Max"].num()) refuse(usedUp);
    if (wheel[what + "Cost"].flag()) player.pay({Type::WishTicket, 0, 1});
    grow(player.today("Turntable"), what + "Count");
}

static Answer spin(MSG_ID::WS_ActivityAct_WishTabRun_Req, [](Player& player, const Value&) -> Value {
    Value slots = turntable(player)["SlotList"];
    // Must come before the payment, or a ticket would go for a wheel with nothing left to win.
    if (!slots.find("State", 0)) refuse(EErrorCode::ActWishTabAlreadyEmpty);
    payWish(player, "Run", EErrorCode::NotEnoughCount);
    // A slot that was won weighs nothing, so the draw goes among the rest, each with the weight of
    // its library in the rules.
    Value won = drawOneOf(slots, [](const Value& slot) {
        return slot["State"].flag() ? 0 : wishRules()["randSlot"].find("index", slot["Index"])["slotRandom"].num();
    });
    // This marks the slot in the day's own list, so the next spin passes it over.
    won.set("State", 1);
    player.gain(awardsOf(Value::list({won["AwardItem"]})));
    player.did("WishTurntable");
    return {{"WishTurntable", turntable(player)}, {"Index", won["Index"]}};
});

static Answer newSlots(MSG_ID::WS_ActivityAct_WishTabRefresh_Req, [](Player& player, const Value&) -> Value {
    payWish(player, "Refresh", EErrorCode::ActWishTabRefreshNumLimit);
    // New slots take the place of the won ones too, but the number of runs stays, so refreshing
    // gives no further turns.
    player.today("Turntable").set("SlotList", drawSlots());
    return {{"WishTurntable", turntable(player)}};
});

// ---- The lucky cat: it always gives back more than it was fed

static constexpr struct {
    int price, vip, most;
} feedings[] = {
    {88, 0, 188}, {288, 0, 520}, {688, 2, 1088}, {1888, 4, 2888}, {3888, 6, 5688}, {8888, 8, 12888}, {18888, 11, 26888},
};

static Value luckyCat(Player& player) {
    // Counts the feedings of all his days, so each step comes once for a player. After the seventh
    // the zeros tell feed and the page that it is over.
    int fed = player.done("LuckyDiamond");
    if (fed >= int(std::size(feedings))) return {{"Diamond", 0}, {"NeedVip", 0}, {"MaxIncome", 0}};
    return {{"Diamond", feedings[fed].price}, {"NeedVip", feedings[fed].vip}, {"MaxIncome", feedings[fed].most}};
}
static Block catBlock("ActivityAct.LuckyDiamond", luckyCat);

// The tenth is rounded down: a feeding of 88 brings 96 to 188 diamonds.
static int winOf(int price, int most) { return roll(price + price / 10, most); }

// The last ones. The server's people feed it too, one every few hours.
static Value winners() {
    constexpr int Kept = 7, Between = 5 * 3600;
    Value cat = shared("LuckyCat");
    if (!cat["RecordList"]) cat.set("RecordList", Value::list());
    Value list = cat["RecordList"];
    // Time is counted in whole spans of five hours, and each span that has passed adds one winner.
    int now = int(serverTime() / Between);
    // Looks back over seven spans at most, since older winners would be dropped again. That also
    // fills the list the first time, when nothing is noted yet. If the last look was in span 100
    // and now is 103, three are added.
    for (int time = std::max(cat["Fed"].num(), now - Kept); time < now; time++) {
        auto& fed = feedings[roll(0, int(std::size(feedings)) - 1)];
        if (list.size() >= Kept) list.remove(0);
        list.add({{"RoleName", personName(firstPerson + roll(0, people - 1))}, {"Diamond", winOf(fed.price, fed.most)}});
    }
    // Noted so that another look in the same span adds nobody.
    cat.set("Fed", now);
    return list;
}
static Answer winnerLog(MSG_ID::WS_ActivityAct_LuckyDiamondLog_Req, [](Player&, const Value&) -> Value {
    return {{"RecordList", winners()}};
});

static Answer feed(MSG_ID::WS_ActivityAct_LuckyDiamond_Req, [](Player& player, const Value&) -> Value {
    // Read before the feeding is counted, because from then on luckyCat tells of the next step.
    Value cat = luckyCat(player);
    if (!cat["Diamond"].flag()) refuse(EErrorCode::ActLuckyDiamondComplete);
    if (player.vip() < cat["NeedVip"].num()) refuse(EErrorCode::NotEnoughVipLevel);
    int won = winOf(cat["Diamond"].num(), cat["MaxIncome"].num());
    player.pay({Type::Diamond, 0, cat["Diamond"].num()});
    player.gain({Type::Diamond, 0, won});
    player.did("LuckyDiamond");
    Value list = winners();
    // The list is full after winners, so the oldest goes to make room for him. It is the shared
    // list, so other players see his win too.
    list.remove(0);
    list.add({{"RoleName", player.data["BaseInfo"]["RoleName"]}, {"Diamond", won}});
    return {{"LuckyDiamond", luckyCat(player)}, {"HitDiamond", won}, {"RecordList", list}};
});

// ---- The quiz: a library a day

static const struct {
    int from, to;
    std::vector<Award> awards;
} grades[] = {
    {0, 3, {{Type::Gold, 0, 10000}}},
    {4, 6, {{Type::Diamond, 0, 20}, {Type::Gold, 0, 20000}}},
    {7, 9, {{Type::Diamond, 0, 40}, {Type::Gold, 0, 30000}, {Type::Item, 2040201, 5}}},
    {10, 10, {{Type::Diamond, 0, 60}, {Type::Gold, 0, 50000}, {Type::Item, 2040201, 10}, {Type::WishTicket, 0, 1}}},
};

static Value quiz(Player& player) {
    Value today = player.today("Quiz"), bands = Value::list();
    // Only whole libraries count, and at least one, so that the day is never divided by zero
    // below.
    int libraries = std::max(int(qoActCrazyAnswerLibsTable.end() - qoActCrazyAnswerLibsTable.begin()) / QUIZ_LENGTH, 1),
        number = today["Answered"].num() + 1;
    for (auto& [from, to, awards] : grades)
        bands.add({{"Num", {{"LeftValue", from}, {"RightValue", to}}}, {"AwardList", awardList(awards)}});
    // The day picks the library and the number the question in it. With three libraries of ten,
    // question 4 on day 100 is 100 % 3 * 10 + 4 = 14. After the last question the unique index is
    // 0.
    return {{"SubjectIndex", number},
            {"UniqueIndex", number > QUIZ_LENGTH ? 0 : serverDay() % libraries * QUIZ_LENGTH + number},
            {"SubjectCount", QUIZ_LENGTH},
            {"TrueCount", today["Right"].num()},
            {"AwardState", today["Paid"].num()},
            {"AwardList", bands}};
}
static Block quizBlock("ActivityAct.CrazyAnswer", quiz);

static Answer judge(MSG_ID::WS_ActivityAct_CrazyAnswerCommit_Req, [](Player& player, const Value& ask) -> Value {
    Value now = quiz(player);
    auto* question = qoActCrazyAnswerLibsTable.find(now["UniqueIndex"].num());
    // Asked before the question is looked up, so that an answer sent twice is called a repeat even
    // when the quiz is over.
    if (ask["SubjectIndex"].num() < now["SubjectIndex"].num()) refuse(EErrorCode::ActCrazyAnswerSubjectRepeat);
    if (!question) refuse(EErrorCode::ActCrazyAnswerSubjectNotExists);
    // The client must have answered the very question that is due, which fails, for one, if the
    // library changed with the day in between.
    if (ask["UniqueIndex"].num() != question->index) refuse(EErrorCode::ActCrazyAnswerInvalidSubject);
    grow(player.today("Quiz"), "Answered");
    // A wrong answer adds 0 and still uses up the question, as the line above counts both kinds.
    grow(player.today("Quiz"), "Right", ask["Answer"].num() == question->answerIndex);
    return {{"ActCrazyAnswer", quiz(player)}};
});

static std::vector<Award> prizeFor(int right) {
    // Five right answers pass the first band, which ends at 3, and fall into the second, which
    // ends at 6. There is no band above 10, so the number must not exceed that.
    return std::ranges::find_if(grades, [&](auto& grade) { return right <= grade.to; })->awards;
}

static Owed untaken("疯狂答题", [](Player& player) {
    Value today = player.today("Quiz");
    // A quiz that wasn't finished earns nothing, however many answers were right.
    return today["Answered"].num() < QUIZ_LENGTH || today["Paid"] ? std::vector<Award>() : prizeFor(today["Right"].num());
});

static Answer reward(MSG_ID::WS_ActivityAct_CrazyAnswerGetAward_Req, [](Player& player, const Value&) -> Value {
    Value today = player.today("Quiz");
    if (today["Answered"].num() < QUIZ_LENGTH) refuse(EErrorCode::ActCrazyAnswerCantGetAward);
    if (today["Paid"]) refuse(EErrorCode::ActCrazyAnswerAwardHasGet);
    today.set("Paid", 1);
    player.gain(prizeFor(today["Right"].num()));
    return {{"ActCrazyAnswer", quiz(player)}};
});
