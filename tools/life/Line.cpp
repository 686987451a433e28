/*
 * Talks to the server in a client's place and keeps a picture of the player from the answers.
 * Requests go through ask(), which lets learn() work the answer into known and book() enter the
 * change of wealth under a source. login() has to come first, because the player's id, level and
 * belongings are all read from known. fight() computes a battle here, moves the clock by its
 * length and reports the result, signed.
 */
#include "Line.h"
#include "base/clock.h"
#include "base/digest.h"
#include "rules/common/settings.h"
#include "rules/player/currencies.h"
#include "rules/protocol/signature.h"
#include "server/host/cashier.h"
#include <cmath>
#include <stdexcept>

namespace life {

// ---- What he knows

static int keyOf(const Value& entry) {
    // Heroes carry their id in an inner record, equipment has one for each piece, and the rest
    // goes by template. Keys are compared only within one list.
    if (entry["HeroBaseInfo"]) return baseOf(entry)["TemplateId"].num();
    return (entry["EquipId"] ? entry["EquipId"] : entry["TemplateId"]).num();
}

// Returns at once after the removal, so the shifted indices are not used again. A key that isn't
// there changes nothing.
static void drop(const Value& list, int key) {
    for (int i = 0; i < list.size(); i++)
        if (keyOf(list[i]) == key) return list.remove(i);
}

void Line::learn(const Value& told) {
    for (auto* block : {"Wealth", "Formation", "GodInfo", "TechList", "TempleInfo", "HeroSoulHallInfo", "OfficeBaseInfo", "VipInfo"})
        if (told[block]) known.set(block, told[block]);
    if (told["BaseInfo"]["PlayerId"]) known.set("BaseInfo", told["BaseInfo"]);  // other records bear that name too
    for (auto [kind, changes] : told["DataChange"].fields()) {
        // The kind names the list: changes under Hero go to HeroList, where hero() looks.
        Value list = known[std::string(kind) + "List"];
        for (Value key : changes["Del"]) drop(list, key.num());
        // The old entry goes before the new one is added, or the list would hold both. An updated
        // entry therefore moves to the end.
        for (Value entry : changes["Update"]) drop(list, keyOf(entry));
        for (auto* fresh : {"New", "Update"})
            for (Value entry : changes[fresh]) list.add(entry);
    }
}

// Only the net change counts: 500 before and 380 after are 120 spent, even if the request also
// brought some of that currency.
void Line::book(const Value& before, std::string_view source) {
    for (auto& currency : currencies()) {
        double change = known["Wealth"][currency.field].real() - before[currency.field].real();
        if (!change) continue;
        Flow& flow = books[std::string(source)][currency.type];
        (change > 0 ? flow.gained : flow.spent) += std::abs(change);
    }
}

int Line::count(const Award& what) const {
    for (auto& currency : currencies())
        if (currency.type == what.type) return known["Wealth"][currency.field].num();
    auto* list = what.type == Type::HeroFrag ? "HeroFragList" : what.type == Type::EquipFrag ? "EquipFragList" : "BagItemList";
    return known[list].find("TemplateId", what.id)["Count"].num();
}

Value Line::hero(int templateId) const {
    for (Value hero : known["HeroList"])
        if (keyOf(hero) == templateId) return hero;
    return {};
}

// ---- Requests

Value Line::ask(MSG_ID request, const Value& fields, std::string_view source) {
    auto frames = player->hear(request, fields);
    Value answer = Value::parse(frames.at(0));
    // A refusal returns before learn(), so known and the books stay as they were.
    if (MSG_ID(answer["Header"]["MsgID"].num()) == MSG_ID::ErrorCode_Ack) return {};
    // An accepted answer without data becomes an empty record, to differ from the none of a
    // refusal.
    Value told = answer["Msg"]["RetData"] ? answer["Msg"]["RetData"] : Value::record();
    // Has to be taken before learn() puts the new block in its place, or there would be no
    // difference to book.
    Value before = known["Wealth"];
    learn(told);
    book(before, source.empty() ? nameOf(request) : source);
    // The further frames are notices. One of a new level calls for a request of its own, which is
    // learnt and booked under its own name.
    for (size_t i = 1; i < frames.size(); i++)
        if (MSG_ID(Value::parse(frames[i])["Msg"]["SyncId"].num()) == MSG_ID::WS_SyncData_UpgradeInfo_Req)
            ask(MSG_ID::WS_SyncData_UpgradeInfo_Req);
    return told;
}

void Line::login() {
    known = ask(MSG_ID::WS_Login_Game_Req);
    if (!known) throw std::runtime_error("the login was refused");
    // The second answer completes the snapshot: its blocks are added to those of the first, or
    // replace them.
    for (auto [name, block] : ask(MSG_ID::WS_Login_GameComplete_Req).fields()) known.set(name, block);
}

void Line::wait(double seconds) { moveClock(int64_t(seconds * 1000)); }

// The order must exist before it can be paid, as its id comes from the answer. The second
// signature is made over the first and a key from the settings.
void Line::payFor(int goods) {
    std::string sign = getMd5(std::to_string(id()) + ":" + std::to_string(goods));
    Value order = ask(MSG_ID::WS_Vip_CreateOrder_Req,
                      {{"GoodsId", goods}, {"Extra", ""}, {"Sign", sign}, {"Cfm", getMd5(sign + settings()["keys"]["order"].text())}});
    if (!order) throw std::runtime_error("the order of goods " + std::to_string(goods) + " was refused");
    server::payOrder(order["GameOrderId"].text());
    ask(MSG_ID::WS_Vip_SuccessOrder_Req);
}

bool Line::fight(const Value& started, CombatStart how, MSG_ID report, Value fields) {
    // Lets a caller pass on the result of ask() unchecked: a refused start is a battle not won.
    if (!started) return false;
    how.record = started["BattleInfo"];
    how.playerId = id();
    if (std::string why = qoCombat::refuse(how.record); !why.empty())
        throw std::runtime_error("the battle for " + std::string(nameOf(report)) + " is none: " + why);
    qoCombat battle(how);
    while (!battle.isOver()) battle.step();
    // The clock moves before the report, so the server sees as much time gone by as the battle
    // lasts.
    wait(double(battle.now) / Second);

    auto &own = battle.getCombatPlayer(ForceType::Left), &foe = battle.getCombatPlayer(ForceType::Right);
    fields.set("RandomSeed", how.record["RandomSeed"]);
    fields.set("Result", battle.result.result);
    fields.set("ResultInfo", battle.result.resultInfo());
    fields.set("Energy", own.legend.getEnergy());
    fields.set("HurtHp", own.getBigBossHitHpStat());
    // A trial reports the damage done, so a foe with 35 percent left gives 65; otherwise it is
    // what the boss has left.
    fields.set("HpPercent", how.trial ? 100 - foe.getCurrHpPercent() : foe.getBigBossCurrHpPercent());
    // Computed from the fields, so it has to come after all the others are set.
    fields.set("Sign", fightResultReqSign(fields, id(), player->ticket));
    lineups = own.curSection;
    settlement = ask(report, fields);
    // A refused report counts as not won, whatever the battle gave, and stays out of the tallies.
    if (!settlement) return false;
    bool won = battle.result.result != EBattleResult::Fail;
    battles[report].count(won, double(battle.now) / Second);
    return won;
}

}
