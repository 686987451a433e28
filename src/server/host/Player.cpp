/*
 * Holds a player's possessions and carries each request of his client through to its frames.
 * hear() answers repeated fights from memory, and gives the rest to serve(), which runs them in
 * one transaction and gathers the notices in the meantime. Within it, run() first catches up with
 * what is due, then calls the registered answer, settles, and adds to the result what has changed
 * since the client was last told. The texts in told and the digests in notices stand for the
 * client's knowledge, so they must go back whenever the transaction does. Time is asked through
 * moment(), which a fight or the end of a day holds still.
 */
#include "Answer.h"
#include "Owed.h"
#include "base/log.h"
#include "base/number.h"
#include "base/trap.h"
#include "rules/common/constants.h"
#include "rules/player/currencies.h"
#include "rules/protocol/syncIds.h"
#include "times.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>
#include <utility>

namespace server {

struct Refusal {
    EErrorCode code;
};
void refuse(EErrorCode code) { throw Refusal{code}; }

// Returns 0 when the work went through. A Refusal is caught inside the trap and so keeps its own
// code; whatever else ends the work leaves the one set here. Changes made before that stay, unless
// a transaction around it puts them back.
EErrorCode refusal(const Function<void()>& run) {
    EErrorCode code = EErrorCode::ConditionNotMet;  // for a fault of the server's own
    trap("request", [&] {
        try {
            run();
            code = 0;
        } catch (const Refusal& refusal) {
            code = refusal.code;
        }
    });
    return code;
}

std::string frame(MSG_ID id, const Value& fields) {
    return Value{{"Header", {{"MsgID", id}}}, {"Msg", fields ? fields : Value::record()}}.json();
}

// ---- What he has

static Value part(Value of, std::string_view name) {
    if (!of[name]) of.set(name, Value::record());
    return of[name];
}

Value Player::own(std::string_view name) { return part(data, name); }

Value Player::list(std::string_view name) {
    if (!data[name]) data.set(name, Value::list());
    return data[name];
}

Value Player::today(std::string_view name) {
    // While his day is ending, day() still gives the stored day, so what asks for today's records
    // then doesn't end it a second time.
    if (data["Today"]["Day"].num() < day()) endDay();
    return part(data["Today"], name);
}

void Player::endDay() {
    if (data["Today"]) {
        OnServer his(server());
        dayEnds = true;
        sendOwedOfDay(*this);
        dayEnds = false;
    }
    // Comes after dayEnds is cleared, so day() gives the new day; the old records, with Begun
    // among them, go with the old block.
    data.set("Today", {{"Day", day()}});
}

double Player::moment() const {
    // The last second of the stored day: for day 7 that is the start of day 8 less one.
    if (dayEnds) return startOfDay(data["Today"]["Day"].num() + 1) - 1;
    // A fight counts at the time it began, even past midnight, until it has lasted LongestFight;
    // from then on the clock holds again.
    return fightingSince && serverTime() - fightingSince < LongestFight ? fightingSince : serverTime();
}

int Player::day() const { return World::here->time().dayOf(int64_t(moment())); }

// The sum is made as a double, so two large ints don't overflow before toInt() has it.
void grow(Value record, std::string_view field, int by) { record.set(field, toInt(double(record[field].num()) + by)); }

void Player::did(const std::string& deed, int times) {
    grow(own("Deeds"), deed, times);
    grow(today("Deeds"), deed, times);
}

int Player::done(std::string_view deed) const { return data["Deeds"][deed].num(); }
int Player::doneToday(std::string_view deed) { return today("Deeds")[deed].num(); }

Value Player::hero(int templateId) {
    for (Value hero : data["HeroList"])
        if (hero["HeroBaseInfo"]["TemplateId"].num() == templateId) return hero;
    refuse(EErrorCode::InvalidId);
}

Value Player::equip(const Value& equipId) {
    for (Value equip : data["BagEquipList"])
        if (equip["EquipId"].num() == equipId.num()) return equip;
    // What a hero wears isn't in the bag, so both places are searched before the id is refused.
    for (Value hero : data["HeroList"])
        for (Value worn : hero["EquipList"])
            if (worn["Equip"]["EquipId"].num() == equipId.num()) return worn["Equip"];
    refuse(EErrorCode::InvalidId);
}

// ---- Gains and prices

static const char* stackOf(int type) {
    switch (type) {
    case ECommonAwardType::Item: return "BagItemList";
    case ECommonAwardType::HeroFrag: return "HeroFragList";
    case ECommonAwardType::EquipFrag: return "EquipFragList";
    default: return nullptr;
    }
}

int Player::count(const Award& what) const {
    if (auto* money = wealthFieldOf(what.type)) return data["Wealth"][money].num();
    if (auto* list = stackOf(what.type)) return data[list].find("TemplateId", what.id)["Count"].num();
    return 0;
}

void Player::gain(const Award& award) {
    if (award.count <= 0) return;
    if (auto* money = wealthFieldOf(award.type)) return grow(own("Wealth"), money, award.count);
    // A feature that returns false passes the award on, to the next one of that type and at last
    // to the stacks.
    for (auto* gain = Gain::first; gain; gain = gain->next)
        if (gain->type == award.type && gain->give(*this, award)) return;
    auto* stack = stackOf(award.type);
    if (!stack) return echoError("warning: nobody knows how to give an award of type " + std::to_string(award.type));
    if (Value held = data[stack].find("TemplateId", award.id)) return grow(held, "Count", award.count);
    list(stack).add({{"TemplateId", award.id}, {"Count", award.count}});
}

void Player::gain(const std::vector<Award>& awards) {
    for (auto& award : awards) gain(award);
}

static EErrorCode lacking(int type) {
    switch (type) {
    case ECommonAwardType::Gold: return EErrorCode::NotEnoughGold;
    case ECommonAwardType::Food: return EErrorCode::NotEnoughFood;
    case ECommonAwardType::Tili: return EErrorCode::NotEnoughTili;
    case ECommonAwardType::Diamond: return EErrorCode::NotEnoughDiamond;
    default: return wealthFieldOf(type) ? EErrorCode::NotEnoughMoney : EErrorCode::NotEnoughItem;
    }
}

void Player::pay(const Award& price) {
    if (price.count <= 0) return;
    // Checked before anything is taken, so a price is paid whole or not at all.
    if (count(price) < price.count) refuse(lacking(price.type));
    if (auto* money = wealthFieldOf(price.type)) {
        grow(data["Wealth"], money, -price.count);
        return did("Spend" + std::string(money), price.count);
    }
    // stackOf() has a list here: for a type with neither money nor stack count() gives 0, and the
    // price was refused above.
    Value list = data[stackOf(price.type)];
    for (int i = 0; i < list.size(); i++) {
        if (list[i]["TemplateId"].num() != price.id) continue;
        grow(list[i], "Count", -price.count);
        // A used up stack must leave the list, for only then does changesOf() name it under Del.
        if (!list[i]["Count"].num()) list.remove(i);
        return;
    }
}

void Player::pay(const std::vector<Award>& prices) {
    for (auto& price : prices) pay(price);  // whoever can't pay them all gets the first ones back
}

// ---- Answers

void Player::tell(const std::string& frame) {
    // During a request the frames wait in pushed, to follow the answer or be dropped with a
    // refusal.
    if (busy) {
        pushed.push_back(frame);
    } else if (line) {
        // Nothing is sent that a rollback could still undo. The Ref keeps him until then, and the
        // line is checked again because it may be gone by that time.
        afterCommit([self = Ref(this), frame] {
            if (self->line) self->line(frame);
        });
    }
}

void Player::push(MSG_ID message, const Value& data) { tell(frame(message, {{"RetData", data}})); }

void Player::notify(MSG_ID request) {
    std::string notice = frame(MSG_ID::WS_SyncData_Ntf, {{"SyncId", request}});
    // Several changes may call for the same fetch in one request, and one notice is enough.
    if (!std::ranges::count(pushed, notice)) tell(notice);
}

void Player::sync(MSG_ID request) {
    // Marks the watch first, so that the look at the end of the request doesn't send the same
    // notice again.
    notices.asked(request);
    notify(request);
}

struct Things {
    const char *kind, *list;
    Value (*keyOf)(const Value& entry);
};
static const Things things[] = {
    {"Hero", "HeroList", [](const Value& hero) { return hero["HeroBaseInfo"]["TemplateId"]; }},
    {"BagItem", "BagItemList", [](const Value& item) { return item["TemplateId"]; }},
    {"BagEquip", "BagEquipList", [](const Value& equip) { return equip["EquipId"]; }},
    {"HeroFrag", "HeroFragList", [](const Value& frag) { return frag["TemplateId"]; }},
    {"EquipFrag", "EquipFragList", [](const Value& frag) { return frag["TemplateId"]; }},
};

// Compares the entries by key and JSON text. If before has 1 and 2, and now has a changed 2 and a
// 3, then 3 is New, 2 is Update and 1 is Del.
static Value changesOf(const Things& kind, const Value& before, const Value& now) {
    std::map<int, std::string> old;
    for (Value entry : before) old[kind.keyOf(entry).num()] = entry.json();
    Value added = Value::list(), updated = Value::list(), gone = Value::list();
    for (Value entry : now) {
        auto known = old.find(kind.keyOf(entry).num());
        if (known == old.end()) added.add(entry);
        else if (known->second != entry.json()) updated.add(entry);
        // What is found again is struck out, so the entries left in old at the end are those that
        // are gone.
        if (known != old.end()) old.erase(known);
    }
    for (auto& [key, entry] : old) gone.add(key);
    Value changes = Value::record();
    if (added.size()) changes.set("New", added);
    if (updated.size()) changes.set("Update", updated);
    if (gone.size()) changes.set("Del", gone);
    return changes;
}

// Whether a block is other than his client was last told, which it will be now.
bool Player::isNews(const char* block, std::string* before) {
    std::string now = data[block].json(), &last = told[block];
    if (now == last) return false;
    // Afterwards last has the present text and now the former one, which the caller gets through
    // before.
    std::swap(now, last);
    if (before) *before = now;
    return true;
}

// What he owns, his client takes in from any answer. A snapshot has it all.
void Player::tellChanges(MSG_ID ask, Value& result) {
    // isNews() is asked for a snapshot as well, though nothing is added there: it notes the blocks
    // as told, or the next answer would bring them all as changes.
    bool isSnapshot = ask == MSG_ID::WS_Login_Game_Req, paid = isNews("Wealth");
    if (paid && !isSnapshot) result.set("Wealth", data["Wealth"]);
    Value all = Value::record();
    int kinds = 0;
    for (auto& kind : things) {
        std::string before;
        Value changes = isNews(kind.list, &before) ? changesOf(kind, Value::parse(before), data[kind.list]) : Value::record();
        kinds += changes.size() > 0;
        all.set(kind.kind, changes);
    }
    if ((paid || kinds) && !isSnapshot) result.set("DataChange", all);  // also an empty one has a client work out its red points anew
    tellUncarried(result);
}

// An answer may have another's under the same name.
void Player::tellUncarried(const Value& result) {
    static constexpr std::pair<const char*, MSG_ID> blocks[] = {
        {"BaseInfo", MSG_ID::WS_SyncData_UpgradeInfo_Req},
        {"CapacityInfo", MSG_ID::WS_SyncData_UpgradeInfo_Req},
        {"Formation", MSG_ID::WS_SyncData_Formation_Req}};
    // isNews() comes first, so a block that the answer already carries is noted as told too and
    // needs no notice.
    for (auto [block, fetch] : blocks)
        if (isNews(block) && result[block] != data[block]) notify(fetch);
}

static Value kept(const Value& data, const char* name) {
    return data[name] ? data[name] : std::string_view(name).ends_with("List") ? Value::list() : Value();
}

// Adds a block to those that there are, or a part to its block.
static void put(Value& all, Player& player, const Block& block) {
    std::string_view name = block.name;
    // A name without a point gives its whole length here, so top is all of it.
    auto point = std::min(name.find('.'), name.size());
    std::string_view top = name.substr(0, point);
    Value shown = block.show ? block.show(player) : kept(player.data, block.name);
    if (point < name.size()) return part(all, top).set(name.substr(point + 1), shown);
    // Parts may have been put in before their block. They are laid over it, and win where both
    // have the same field.
    for (auto [key, earlier] : all[top].fields()) shown.set(key, earlier);
    if (shown) all.set(top, shown);
}

Value Player::snapshot(bool activities) {
    OnServer his(server());
    Value all = Value::record();
    // Each block is refused on its own, so one that fails is missing while the others still
    // arrive.
    for (auto* block = Block::first; block; block = block->next)
        if (std::string_view(block->name).starts_with("Activity") == activities && refusal([&] { put(all, *this, *block); }))
            echoError("warning: the snapshot lacks " + std::string(block->name));
    return all;
}

Value Player::show(std::string_view wanted) {
    OnServer his(server());
    Value all = Value::record();
    for (auto* block = Block::first; block; block = block->next) {
        std::string_view name = block->name;
        if (name.substr(0, name.find('.')) == wanted) put(all, *this, *block);
    }
    return all[wanted];
}

// A point of stamina grows back every five minutes, up to the limit. There its clock stops, so an idle player has nothing to be saved.
void Player::recover() {
    Value wealth = own("Wealth");
    int limit = data["CapacityInfo"]["Tili"].num(), held = wealth["Tili"].num();
    double now = serverTime(), since = data["TiliTm"] ? std::min(data["TiliTm"].real(), now) : now;
    // If 11 minutes have passed since TiliTm, two points grow and the clock moves on by ten
    // minutes, so the eleventh counts towards the next point. A TiliTm ahead of now is taken as
    // now, and gives none.
    int points = int((now - since) / TILI_RECOVERY_CD);
    if (held < limit && points > 0) wealth.set("Tili", std::min(held + points, limit));
    if (wealth["Tili"].num() < limit) data.set("TiliTm", since + points * TILI_RECOVERY_CD);
    else data.remove("TiliTm");
}

// Built at the first call from all that have registered. Of two answers to one request the first
// in the list stays.
std::map<MSG_ID, Answer::Run>& Answer::all() {
    static auto all = [] {
        std::map<MSG_ID, Answer::Run> all;
        for (auto* answer = Answer::first; answer; answer = answer->next)
            if (!all.emplace(answer->ask, answer->run).second) echoError("warning: two answers to " + std::string(nameOf(answer->ask)));
        return all;
    }();
    return all;
}

// Changes are added to an answer, and a feature may answer with a record that is kept.
static Value detached(const Value& result) {
    // Only a record is copied, and only its top level, since that is where tellChanges() adds its
    // fields.
    if (!result.isRecord()) return result;
    Value copy = Value::record();
    for (auto [name, value] : result.fields()) copy.set(name, value);
    return copy;
}

// The latest start of a period that isn't after now: from 100 every 50, at 230 it is 200. Before
// the first one it is the first itself, so at 80 it is 100.
double lastOf(double first, double period) { return first + std::max(std::floor((serverTime() - first) / period), 0.0) * period; }

bool isNow(double when) { return !when || when == serverTime(); }

// Everybody's requests wait for what is due: where it is refused, as for want of a table's row, he goes on without it.
template <class Part> static void tryTo(Part part) {
    if (EErrorCode code = refusal(part)) echoError("warning: what was due has been refused with " + std::to_string(code));
}

// Due at 0 until Begun is set, so it comes ahead of whatever has a real time.
static Due morning([](Player& player) { return player.data["Today"]["Begun"] ? Never : 0.0; },
                   [](Player& player) {
                       // Set before the parts run, so a part that is refused isn't tried again
                       // with every request of the day.
                       player.data["Today"].set("Begun", 1);
                       for (auto* part = Morning::first; part; part = part->next) tryTo([&] { part->prepare(player); });
                   });

void Player::catchUp() {
    recover();
    if (data["Today"]["Day"].num() < day()) endDay();
    // moment() gives something else once the fight has lasted too long, and then it is forgotten.
    if (moment() != fightingSince) fightingSince = 0;
    std::map<const Due*, double> done;
    while (true) {  // what one has done may have made another due
        const Due* first = nullptr;
        double earliest = Never;
        for (auto* due = Due::first; due; due = due->next) {
            double when = due->when(*this);
            // One whose time hasn't moved since its run is passed over, or the loop would never
            // end. One that is three periods behind, and moves on by one each time, runs three
            // times.
            bool stands = done.contains(due) && when == done[due];  // it should have gone on, but nobody is kept out for that
            if (when > serverTime() || when >= earliest || stands) continue;
            first = due;
            earliest = when;
        }
        if (!first) return;
        done[first] = earliest;
        AtMoment then(earliest);
        tryTo([&] { first->run(*this); });
    }
}

void Player::settle() {
    recover();  // what he has just spent begins to grow back
    countWhatIsUsed(*this);
    for (auto* settle = Settle::first; settle; settle = settle->next) settle->run(*this);
}

Value Player::run(MSG_ID ask, Value (*answer)(Player&, const Value&), const Value& fields) {
    bool enters = ask == MSG_ID::WS_Login_Game_Req;
    catchUp();
    if (enters) settle();  // what has happened in his absence belongs in the snapshot
    // After catchUp(), so that what has just become due counts as news and not as a result of the
    // request.
    notices.expect(*this, ask);
    Value result = detached(answer(*this, fields));
    notices.answered(*this, ask);
    settle();
    if (!result || result.isRecord()) tellChanges(ask, result);  // a list has no place for changes: they wait
    // A client that is still loading takes everything from the snapshot, so the notices gathered
    // on the way to it are dropped.
    if (enters && !notices.hasArrived()) pushed.clear();
    bool inTouch = enters || ask == MSG_ID::WS_Login_GameComplete_Req || ask == MSG_ID::WS_Common_HeartBeat_Req;
    if (inTouch) notices.lookAtAll(*this);
    else notices.lookPromptly(*this);
    return result ? Value{{"RetData", result}} : Value();
}

// One transaction, whose notices are gathered. If it is refused, his client has been told nothing.
EErrorCode Player::serve(const Function<void()>& work) {
    OnServer his(server());
    // Copies of what his client knows, for the answer that would have told it more may never be
    // sent.
    auto knew = std::pair(told, notices);
    busy = true;
    EErrorCode refused = attempt([&] {
        playerOf(id());  // he is the first whom it touches
        work();
    });
    busy = false;
    if (!refused) return 0;
    // Without this the changes noted as told by the refused work would be kept from his client
    // later on.
    std::tie(told, notices) = std::move(knew);
    pushed.clear();
    return refused;
}

std::vector<std::string> Player::keepInStep() {
    serve([this] {
        catchUp();
        settle();
        // There is no answer here to carry the changes, so his client is told to fetch them. After
        // a refusal the list returned is empty.
        if (isNews("Wealth")) notify(MSG_ID::WS_SyncData_UpgradeInfo_Req);
        if (isNews("HeroList")) notify(MSG_ID::WS_SyncData_HeroList_Req);
        tellUncarried({});
        notices.lookAtAll(*this);
    });
    return std::exchange(pushed, {});
}

// Whoever asks for the same fight again, having done nothing since but wait in vain, has never seen it. A second one would cost him
// twice, and take the place of the first, which his client plays when the answer comes after all.
bool Player::Order::isRepeatedBy(const std::string& request) const {
    constexpr double LongestWait = 60;
    double waited = serverTime() - time;
    // A repeat sooner than NET_TIMEOUT counts as a new fight unless the line was lost, for until
    // then his client is still waiting for the first answer.
    return request == ask && (lineLost || waited >= NET_TIMEOUT) && waited <= LongestWait;
}

// From here moment() and day() stay at the start, until the result, a request from outside the
// fight or LongestFight ends that.
void Player::entersFight() { fightingSince = serverTime(); }

// What his client sends during a fight and at its end.
static bool isWithinFight(MSG_ID ask) {
    std::string_view name = nameOf(ask);
    return isSyncId(ask) || name.ends_with("FightResult_Req") || name.starts_with("WS_Barrage_") || ask == MSG_ID::WS_Login_Game_Req ||
           ask == MSG_ID::WS_Common_HeartBeat_Req || ask == MSG_ID::WS_Common_FightExpAddition_Req;
}

std::vector<std::string> Player::hear(MSG_ID ask, const Value& fields) {
    std::string_view name = nameOf(ask);
    bool fightEnds = name.ends_with("FightResult_Req");
    // The whole request as text, so that only one with the very same fields counts as a
    // repetition.
    std::string text = fightEnds || beginsFight(ask) ? frame(ask, fields) : "";
    // A result sent twice gets its first answer again and is not rewarded twice.
    if (fightEnds && data["LastFight"]["Ask"].text() == text) {
        told.erase("Wealth");  // that answer has what he owned then
        return {data["LastFight"]["Answer"].text()};
    }

    if (beginsFight(ask) && lastStart.isRepeatedBy(text)) {
        told.erase("Wealth");
        return {lastStart.answer};
    }

    auto answer = Answer::all().find(ask);
    if (answer == Answer::all().end()) {
        echo("no answer to " + std::string(name));
        return {frame(MSG_ID::ErrorCode_Ack, {{"RetCode", EErrorCode::NotOpen}})};
    }
    std::string said;
    answerId = answerTo(ask);
    // Before the work, so that a request from outside the fight is already counted at the present
    // time.
    if (!isWithinFight(ask)) fightingSince = 0;
    EErrorCode refused = serve([&] {
        Value result = run(ask, answer->second, fields);
        // answerId is read only after run(), so one that was set during the request is the one
        // used.
        said = frame(answerId, result);
        // Written in the same transaction as the rewards, so the two are kept or lost together.
        if (fightEnds) data.set("LastFight", {{"Ask", text}, {"Answer", said}});
        else if (beginsFight(ask)) data.remove("LastFight");
    });
    // Only after the work, because the result must still count at the time the fight began. It is
    // over even if the result was refused.
    if (fightEnds) fightingSince = 0;
    if (refused) {
        Value error = {{"RetCode", refused}};
        // Asked after serve() has put the notices back, or the doubts noted here would be lost
        // again.
        if (MSG_ID doubted = notices.refused(ask); doubted != MSG_ID{}) error.set("SyncId", doubted);
        return {frame(MSG_ID::ErrorCode_Ack, error)};
    }
    // Heartbeats and fetches leave the last start as it is; any other request that succeeds clears
    // it, as his client has gone on. A return after a lost line keeps it and starts the wait anew.
    if (beginsFight(ask)) lastStart = {text, said, serverTime()};
    else if (ask == MSG_ID::WS_Login_Game_Req && notices.hasArrived()) {
        lastStart.lineLost = true;
        lastStart.time = serverTime();  // however long it was away
    } else if (ask != MSG_ID::WS_Common_HeartBeat_Req && !isSyncId(ask)) lastStart = {};
    std::vector<std::string> frames = std::exchange(pushed, {});
    // The answer goes ahead of the notices gathered while it was made.
    frames.insert(frames.begin(), said);
    return frames;
}

}
