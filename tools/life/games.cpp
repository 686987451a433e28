// Games of chance and wit: turntables, quizzes, the coffer, the summon, the claw machine and treasure hunts. He asks only for what
// his screen would offer, so a refusal here is the server's fault and ends the life.
#include "Life.h"
#include "base/clock.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/gmactivity/tiers.h"
#include <algorithm>
#include <stdexcept>

namespace life {

// Ten is the size of a batch for draws and maps, and also the most maps huntTreasure spends in one
// call.
constexpr int Week = 7, Ten = 10, Choices = 4, TreasureMap = 2041601;

// Hands back only an answer that tests true, so callers read on in it without a check of their
// own. What could be refused for want of tickets or diamonds has to be tested before the call.
static Value play(Life& life, MSG_ID request, const Value& fields = Value::record()) {
    Value told = life.line.ask(request, fields);
    if (!told) throw std::runtime_error(std::string(nameOf(request)) + " was refused: " + fields.json());
    life.note("played: " + std::string(nameOf(request)));
    return told;
}

// ---- Those that are always there

static void spinWishes(Life& life) {
    Value wheel = life.line.known["ActivityAct"]["WishTurntable"];
    // Each answer brings the wheel's new state, on which the next turn is decided. A ticket is
    // needed only when the turn has a cost.
    while (wheel["RunCount"].num() < wheel["RunMax"].num() && wheel["SlotList"].find("State", 0) &&
           (!wheel["RunCost"].flag() || life.line.count({Type::WishTicket})))
        wheel = play(life, MSG_ID::WS_ActivityAct_WishTabRun_Req)["WishTurntable"];
}

static void guessQuiz(Life& life) {
    life.line.login();  // fights may have taken him past midnight, and to other questions
    Value quiz = life.line.known["ActivityAct"]["CrazyAnswer"];
    // Leaves before the award is asked for, since without an open question he has answered nothing
    // here.
    if (!quiz["UniqueIndex"].flag()) return;
    // One answer serves the whole day: on day 6 it is 1 + 6 % 4 = 3, on day 8 it is 1.
    while (quiz["UniqueIndex"].flag())
        quiz = play(life, MSG_ID::WS_ActivityAct_CrazyAnswerCommit_Req,
                    {{"SubjectIndex", quiz["SubjectIndex"]},
                     {"UniqueIndex", quiz["UniqueIndex"]},
                     {"Answer", 1 + life.day % Choices}})["ActCrazyAnswer"];
    play(life, MSG_ID::WS_ActivityAct_CrazyAnswerGetAward_Req);
}

// One vote a day, and the other tickets for whoever is elected. One who may vote buys a ticket when he has none.
static void summon(Life& life) {
    constexpr int VoteVip = 2, TicketPrice = 30;
    auto tickets = [&] { return life.line.count({Type::VoteTicket}); };
    if (!tickets() && life.line.vip() >= VoteVip && life.canSpare({Type::Diamond, 0, TicketPrice}))
        play(life, MSG_ID::WS_Common_DiamondExchange_Req, {{"ExchangeType", EExchangeType::VoteTicket}, {"CountTime", 1}});
    if (!tickets()) return;
    Value info = play(life, MSG_ID::WS_ActivityAct_GetHeroSummonInfo_Req)["SummonInfo"];
    if (info["State"].flag()) {
        // 23 tickets go as two draws of ten and three single ones. The count is taken afresh
        // before each draw.
        while (tickets())
            play(life, MSG_ID::WS_ActivityAct_HeroSummonDraw_Req,
                 {{"TemplateId", info["TemplateId"]},
                  {"DrawType", tickets() >= Ten ? HeroSummonDrawType::Ten : HeroSummonDrawType::Single}});
    } else if (life.line.vip() >= VoteVip) {
        play(life, MSG_ID::WS_ActivityAct_HeroSummonVote_Req,
             {{"TemplateId", info["VoteRecord"][0]["TemplateId"]}, {"VoteType", HeroSummonVoteType::Single}});
    }
}

static void grabDolls(Life& life) {
    int coins = life.line.count({Type::DollsMoney});
    if (!coins) return;
    Value machine = play(life, MSG_ID::WS_Dolls_PutCoin_Req, {{"Count", coins}})["DollsInfo"];
    while (machine["DollsCount"].flag()) {
        // Zero stands for no choice yet. The first doll with an index is taken to begin with, and
        // a later one whose fragments he wishes for replaces it.
        int chosen = 0;
        for (Value doll : machine["ItemList"])
            if (doll["Index"].flag() && (!chosen || life.wishes({Type::HeroFrag, doll["Item"]["Id"].num()}))) chosen = doll["Index"].num();
        machine = play(life, MSG_ID::WS_Dolls_Grab_Req, {{"Index", chosen}})["DollsInfo"];
    }
}

// In the first chapter that has a box left, else in the last that is open.
static void huntTreasure(Life& life) {
    int maps = life.line.count({Type::Item, TreasureMap});
    if (!maps) return;
    auto recordIn = [](const Value& told, int chapter) { return told["TreasureInfo"]["RecordList"].find("ForceId", chapter); };
    Value told = play(life, MSG_ID::WS_Treasure_GetInfo_Req);
    int chapter = 0;
    for (auto& site : qoTreaSureTable) {
        // The sites must follow the order of play: the first one not won ends the search, and the
        // chapter chosen before it stays.
        if (!life.starsOf(site.levelId, ELevelType::Normal)) break;
        chapter = site.chapterId;
        // A chapter whose third box has a negative state is passed over; if that goes for each
        // open one, the last stays chosen.
        if (recordIn(told, chapter)["Box3State"].num() >= 0) break;
    }
    if (!chapter) return;
    // Of 12 maps ten go in a single request and 2 stay. Without the VIP level, or with fewer than
    // ten, each map is a request of its own, ten at most.
    if (maps >= Ten && life.line.vip() >= TREASURE_TEN_VIP_LIMIT)
        told = play(life, MSG_ID::WS_Treasure_TenStart_Req, {{"ForceId", chapter}, {"Count", Ten}});
    else
        for (int left = std::min(maps, Ten); left > 0; left--) told = play(life, MSG_ID::WS_Treasure_Start_Req, {{"ForceId", chapter}});
    // By now told is the answer to the last hunt, so a box that became ready through it is opened
    // too.
    for (int box = 1; box <= 3; box++)
        if (recordIn(told, chapter)["Box" + std::to_string(box) + "State"].num() == 1)
            play(life, MSG_ID::WS_Treasure_GetBoxAward_Req, {{"ForceId", chapter}, {"BoxIndex", box}});
}

// ---- Those of the month

// The last line of its text names all signs but one, which he guesses.
static void openCoffer(Life& life, const Value& coffer) {
    constexpr std::string_view signs[] = {"将魂", "玄铁", "灵玉", "龙鳞", "凤羽"}, untold = "？";
    std::string text = coffer["GmBaseInfo"]["Content"].text();
    bool isOpen = coffer["DayCount"].num() >= coffer["Count"].num();
    for (int guess = 1; !isOpen && guess <= int(std::size(signs)); guess++) {
        // Signs are sent as their places in the list, counted from 1. A last line of 玄铁？龙鳞 gives
        // 2, the guess and 4, so the third guess sends 2, 3, 4.
        Value cipher = Value::list();
        // Moves on byte by byte; in the middle of a character of several bytes nothing matches, so
        // nothing is added there.
        for (std::string_view clue = std::string_view(text).substr(text.rfind('\n')); !clue.empty(); clue.remove_prefix(1)) {
            auto sign = std::ranges::find_if(signs, [&](auto name) { return clue.starts_with(name); });
            if (sign != std::end(signs)) cipher.add(int(sign - signs) + 1);
            else if (clue.starts_with(untold)) cipher.add(guess);
        }
        if (play(life, MSG_ID::WS_ActivityGm_CipherBox_Req, {{"ActId", coffer["ActId"]}, {"Cipher", cipher}})["Result"].flag())
            return life.note("the coffer opened");
    }
}

// He knows no answer, and so always gives the first, until enough have been right.
static void sitTimedQuiz(Life& life, Value quiz) {
    // Bounds the rounds, including those in which he came too late or answered wrong, so that a
    // quiz without an award can't hold him for ever.
    constexpr int Patience = 60;
    Value id = quiz["ActId"];
    for (int asked = 0; asked < Patience && !quiz["Award"]["AwardState"].flag(); asked++) {
        // With 10 seconds left to answer he waits 16; with the time already past, 6.
        life.line.wait(std::max(quiz["Subject"]["AnswerTm"].real() - double(deviceTime()), 0.0) + 6);  // first he is told what was right
        quiz = play(life, MSG_ID::WS_ActivityGm_LimitTimeAnswer_Req)["LimitTimeAnswer"].find("ActId", id);
        Value subject = quiz["Subject"];
        if (!subject) return;
        if (subject["CorrectIndex"].flag()) continue;  // he came too late for this one
        // The reply takes the place of the old quiz, so that the loop sees at once whether the
        // award has come.
        quiz = play(life, MSG_ID::WS_ActivityGm_LimitTimeAnswerSubmit_Req,
                    {{"ActId", id}, {"QuestionId", subject["QuestionId"]}, {"AnswerIndex", 1}})["LimitTimeAnswer"]
                   .find("ActId", id);
    }
    if (quiz["Award"]["AwardState"].flag()) life.note("the timed quiz won");
}

// The price is given as the name of a field, so the same test serves one, five or ten turns.
static bool mayGamble(const Life& life, const Value& game, const char* price) {
    return life.line.vip() >= game["VipLimit"].num() && life.canSpare({Type::Diamond, 0, game[price].num()});
}

static void turnTable(Life& life, Value table) {
    Value id = table["ActId"];
    if (!mayGamble(life, table, "OnceCost") || double(deviceTime()) >= table["GmBaseInfo"]["ActEndTm"].real() - TurntableRankTime) return;
    // Ten turns only while he has had none and can spare the diamonds; otherwise a single one, and
    // one request a call either way.
    bool first = !table["TotalTimes"].flag() && mayGamble(life, table, "TenCost");
    table = play(life, MSG_ID::WS_ActivityGm_CrossTurntable_Req,
                 {{"ActId", id}, {"Type", first ? ECrossTurntableType::Ten : ECrossTurntableType::Single}})["CrossTurntable"]
                .find("ActId", id);
    for (Value box : table["BoxsState"])
        if (box["State"].num() == ETierState::Waits)
            play(life, MSG_ID::WS_ActivityGm_GetCrossTurntableBox_Req, {{"ActId", id}, {"Index", box["Index"]}});
}

// Up to its first chest.
static void raidTreasure(Life& life, Value raid) {
    // The chest is kept from the beginning while the raid is replaced by each answer. If diamonds
    // run short before NeedTm is reached, he leaves without asking for the chest.
    Value id = raid["ActId"], chest = raid["BoxsState"][0];
    while (raid["TotalTimes"].num() < chest["NeedTm"].num()) {
        if (!mayGamble(life, raid, "FiveCost")) return;
        raid = play(life, MSG_ID::WS_ActivityGm_RobTreasure_Req, {{"ActId", id}, {"Type", ERobTreasureType::Five}})["RobTreasure"][0];
    }
    play(life, MSG_ID::WS_ActivityGm_GetRobTreasureBox_Req, {{"ActId", id}, {"Index", chest["Index"]}});
}

void playGames(Life& life, const Value& running) {
    spinWishes(life);
    guessQuiz(life);
    summon(life);
    grabDolls(life);
    huntTreasure(life);
    for (Value coffer : running["CipherBox"]) openCoffer(life, coffer);
    for (Value table : running["CrossTurntable"]) turnTable(life, table);
    // Days 1, 8 and 15 go on from here.
    if (life.day % Week != 1) return;  // one costs many diamonds, the other much time
    for (Value raid : running["RobTreasure"]) raidTreasure(life, raid);
    for (Value quiz : running["LimitTimeAnswer"]) sitTimedQuiz(life, quiz);
}

}
