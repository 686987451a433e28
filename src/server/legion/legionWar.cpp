// What clients ask of the war of the legions, and what players do in it.
#include "legionWar.h"
#include "rules/common/usable.h"
#include "server/heroes/boxes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/weights.h"
#include "server/people/battles.h"
#include "server/people/duels.h"
#include "server/people/fights.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>
#include <iterator>

// A fight is closed by the mode that opened it: fieldFight for those against players, beastFight
// for those against bosses.
static constexpr FightMode fieldFight{.name = "LegionWar", .versus = true};
static constexpr FightMode beastFight{"LegionWarBoss"};

using State = ELegionWarState;

// A fight on the map lapses after HeartbeatSeconds unless the client reports again, and the next
// attack can start SecondsBetweenAttacks after the last one began.
constexpr int HeartbeatSeconds = 15, SecondsBetweenAttacks = 12, BossLevelsAbove = 2;

// ---- The calendar

static Value baseInfo(Player& player) {
    War war = warCalendar();
    Legion legion = legionOf(player.id());
    Fighter self = war.fighter(player.id());
    // Once he is enlisted his own side counts, even if his legion is another by now. Before that
    // it is the side for which his legion has signed up.
    Value info = {{"State", war.state()}, {"ApplyForceId", self ? self.force() : war.forceOf(legion)}};
    for (auto* time : {"ApplyStartTm", "ApplyEndTm", "FightStartTm", "FightEndTm"}) info.set(time, war.data[time]);
    // Between wars the stored start is replaced by that of the next sign-up, which is what a
    // client then counts down to.
    if (war.state() == State::Normal) info.set("ApplyStartTm", war.nextSignUp());
    return info;
}
static Block block("LegionWarBaseInfo", [](Player& player) { return legionOf(player.id()) ? baseInfo(player) : Value(); });
static Answer calendar(MSG_ID::WS_LegionWar_GetBaseInfo_Req, [](Player& player, const Value&) { return baseInfo(player); });
static Watch watched({.fetch = MSG_ID::WS_LegionWar_GetBaseInfo_Req, .block = "LegionWarBaseInfo", .toldBy = {"WS_LegionWar_Apply"}});

static Value defeat(Player& player) {  // he is told of it, but of none in a war that is over
    if (!legionOf(player.id())) return {};
    War war = warCalendar();
    return war.state() == State::Fighting ? war.fighter(player.id()).data["BeBackInfo"] : Value();
}
static Watch defeats({.fetch = MSG_ID::WS_LegionWar_GetDetail_Req, .view = defeat, .toldBy = {"WS_LegionWar_"}});

static Value legionList(const War& war, int force) {
    Value list = Value::list();
    for (auto& legion : war.rankedLegions(force)) {
        Value entry = legion.info();
        // Merit is shown only once the war has fighters; before that the entry has no such field.
        if (war.data["Fighters"]) entry.set("LegionDKP", war.meritOf(legion.id()));
        list.add(entry);
    }
    return list;
}

static Value signUps(Player& player, const Value&) {
    War war = warCalendar();
    return {{"LegionWarBaseInfo", baseInfo(player)},
            {"ForceApplyList", Value::list({{{"LegionList", legionList(war, RedForce)}}, {{"LegionList", legionList(war, BlueForce)}}})}};
}
static Answer signUpList(MSG_ID::WS_LegionWar_ApplyList_Req, signUps);

static Answer signUp(MSG_ID::WS_LegionWar_Apply_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = managedBy(player);
    War war = warCalendar();
    if (!isCamp(ask["ForceId"].num())) refuse(EErrorCode::InvalidId);
    if (war.state() != State::Apply) refuse(WarError::NotSigning);
    // One sign-up for each war: a legion that has chosen a side can't change it.
    if (war.forceOf(legion)) refuse(WarError::Signed);
    // Nothing is written before all the refusals are past. The key is the legion's id as text, and
    // the others of the legion are told to ask anew, while the asker finds it in his answer.
    war.data["Forces"].set(std::to_string(legion.id()), ask["ForceId"].num());
    tellMembers(legion, MSG_ID::WS_LegionWar_GetBaseInfo_Req, player.id());
    return signUps(player, ask);
});

// ---- The map

static Value pointBase(const War& war, const qoWarNodeRecord& record) {
    int id = record.pointId;
    double hold = id == RedForce ? 1 : id == BlueForce ? -1 : war.point(id)["Hold"].real();
    auto share = [&](int force, double held) -> Value {
        return {{"OccupyPercent", std::max(held, 0.0)}, {"PlayerCount", war.standing(id, force).size()}};
    };
    return {{"PointId", id},
            {"PointType", record.pointType},
            {"OccupyForceId", isCamp(id) ? id : war.point(id)["Holder"].num()},
            {"PointForceList", Value::list({share(RedForce, hold), share(BlueForce, -hold)})}};
}

// Occupying and scoring have a speed of their own at each point, which the present rate
// multiplies: 2 at a rate of 1.5 is shown as 3. For gathering the rate itself is shown, since
// gather multiplies the yields by it.
static Value pointTips(const War& war, int id) {
    auto& record = qoWarMapPointTable[id];
    return {{"PointBaseInfo", pointBase(war, record)},
            {"PointStateInfo",
             {{"PointState", war.crowdAt(id)},
              {"OccupySpeed", record.occupySpeed * war.rate("occupySpeed", id)},
              {"ScoreSpeed", record.scoreSpeed * war.rate("scoreSpeed", id)},
              {"ResGainSpeed", war.rate("resGainSpeed", id)}}}};
}

static Value bossInfo(const War& war, const Value& boss) {
    return {
        {"PointId", boss["PointId"]},     {"BossId", boss["BossId"]},
        {"BuffId", boss["BuffId"]},       {"TotalDKP", BossMerit},
        {"HpPercent", boss["HpPercent"]}, {"BossState", war.hasCome(boss) ? ELegionWarBossState::Coming : ELegionWarBossState::Waiting}};
}

static Value mapInfo(const War& war) {
    Value map = {{"PointBaseList", Value::list()}, {"ForceScoreList", Value::list()}, {"BossList", Value::list()}};
    for (auto& record : qoWarMapPointTable) map["PointBaseList"].add(pointBase(war, record));
    for (int force : {RedForce, BlueForce})
        map["ForceScoreList"].add({{"ScoreCount", war.data["Sides"][force]["Score"].num()}, {"ScoreSpeed", war.scoreSpeed(force)}});
    for (Value boss : war.data["Bosses"]) map["BossList"].add(bossInfo(war, boss));
    return map;
}

// Clients poll the map and the field: there they learn of all that has happened to their player, and that the war is over.
static War polled(Player& player) {
    War war = warNow();
    // The detail is asked for only on behalf of a fighter with a legion, because that request goes
    // through fighterOf, which refuses anybody without one.
    if (war.state() != State::Fighting) player.sync(MSG_ID::WS_LegionWar_GetBaseInfo_Req);
    else if (war.fighter(player.id()) && legionOf(player.id())) player.sync(MSG_ID::WS_LegionWar_GetDetail_Req);
    return war;
}

static Answer map(MSG_ID::WS_LegionWar_MapInfo_Req, [](Player& player, const Value&) { return mapInfo(polled(player)); });

// For every point that a client names: an unknown one is refused here, before it is looked up in
// the map table or stored as a mark.
static int pointIn(const Value& ask) {
    if (!qoWarMapPointTable.find(ask["PointId"].num())) refuse(EErrorCode::InvalidId);
    return ask["PointId"].num();
}
static Answer tips(MSG_ID::WS_LegionWar_PointTipsInfo_Req, [](Player&, const Value& ask) { return pointTips(warNow(), pointIn(ask)); });

// ---- A player's part

// He takes the field when he first looks at it, and stays on that side whatever becomes of his legion.
static Fighter fighterOf(const War& war, Player& player) {
    Legion legion = homeOf(player);
    // A known fighter is returned before the state is looked at, so he is still found when the
    // fighting is over, and can claim his achievements then. Only a new one needs a running war
    // and a legion that has signed up.
    if (Fighter known = war.fighter(player.id())) return known;
    if (war.state() != State::Fighting) refuse(WarError::NotFighting);
    if (!war.forceOf(legion)) refuse(WarError::NotSigned);
    return war.enlist(player.id(), legion);
}

// For what may be done by anybody who isn't on the march, the beaten and the resting included:
// going home and rising again.
static Fighter halted(const War& war, Player& player) {
    if (war.state() != State::Fighting) refuse(WarError::NotFighting);
    Fighter self = fighterOf(war, player);
    // A defeat overrides the march: a beaten man passes even if his arrival still lies ahead, or
    // he couldn't go home.
    if (self.waits("ArriveTm", war.now) && !self.data["BeBackInfo"]) refuse(WarError::Marching);
    return self;
}

// The stricter gate, for marching, gathering and attacking: beyond standing still he must be
// neither beaten nor on his way back to the city.
static Fighter ready(const War& war, Player& player) {
    Fighter self = halted(war, player);
    if (self.data["BeBackInfo"]) refuse(WarError::Beaten);
    if (self.waits("BackCityTm", war.now)) refuse(WarError::Resting);
    return self;
}

static constexpr const char* feats[] = {"", "DKP", "Attacks", "Kills", "Defends"};  // by the type of an achievement

static const std::vector<const qoWarAchieveAwardRecord*>& achievementRows() {
    // The type is used as an index into feats, so rows of any type but 1 to 4 are left out here,
    // and whoever walks this list needn't check again.
    static const auto all = usableRows<qoWarAchieveAwardRecord>(qoWarAchieveAwardTable, "config/legionWar/achieveAward", [](auto& record) {
        return record.type > 0 && record.type < int(std::size(feats));
    });
    return all;
}

static Value achievement(const Fighter& self, const qoWarAchieveAwardRecord& record) {
    // Capped at the target, so that reaching it can be told by equality: 14 kills of a target of
    // 10 show as 10 of 10. Claimed is tested before that, for a claimed one has reached its target
    // too.
    int reach = std::min(self[feats[record.type]], record.target);
    int state = holds(self.data["Claimed"], record.id) ? EWarAchieveState::Claimed
                : reach == record.target               ? EWarAchieveState::Reached
                                                       : EWarAchieveState::Unfinished;
    return {{"AchieveId", record.id}, {"Reach", reach}, {"Target", record.target}, {"State", state}};
}

static Value achievements(const Fighter& self) {  // of each chain up to its first that isn't claimed
    Value list = Value::list();
    // One pass for each state, which puts those to be claimed at the top and the claimed ones at
    // the bottom. Within a state the order of the table is kept.
    for (int state : {EWarAchieveState::Reached, EWarAchieveState::Unfinished, EWarAchieveState::Claimed})
        for (auto* record : achievementRows())
            if (Value entry = achievement(self, *record);
                self && entry["State"].num() == state && (!record->preId || holds(self.data["Claimed"], record->preId)))
                list.add(entry);
    return list;
}

// Takes every row that is reached and not claimed, also those that achievements hides behind an
// earlier one: whoever has passed the targets 10 and 20 gets both. It marks nothing as claimed, so
// it should run once for a fighter and a war.
void server::sendAchievements(const Fighter& who) {
    std::vector<Award> awards;
    for (auto* record : achievementRows()) {
        if (achievement(who, *record)["State"].num() != EWarAchieveState::Reached) continue;
        awards.insert(awards.end(), record->awardList.begin(), record->awardList.end());
        creditDonation(who.id(), record->donate);
    }
    if (!awards.empty())
        owe(who.id(), "军团战成就奖励", "新一轮军团战已经开始报名。主公上一轮达成而未领取的成就奖励，在此奉上。", summed(awards));
}

static Value detail(const War& war, const Fighter& self) {
    Value info = {
        {"LegionDKP", war.meritOf(self["LegionId"])},
        {"ResGainMaxNum", warSettings()["resGain"]["maxNum"]},
        {"AttackMaxNum", std::max(self["AttackNum"], war.buffed(warSettings()["attackMaxNum"].num(), self.force(), EWarBuff::Attacks))},
        {"ActionPowerMax",
         std::max(self["ActionPower"], war.buffed(warSettings()["actionPowerMaxNum"].num(), self.force(), EWarBuff::ActionPower))}};
    for (auto* field : {"DKP", "AttackNum", "ActionPower", "ResGainNum", "ResGainNextTm", "ResGainRecoverTm", "FromPoint", "ToPoint",
                        "ArriveTm", "BackCityTm"})
        info.set(field, self.data[field].real());
    Value buffs = Value::list();
    // Buffs belong to a side and not to a player; those without an entry on his side are left out.
    for (auto& buff : qoWarBuffTable)
        if (Value until = war.data["Sides"][self.force()]["Buffs"][buff.buffid]) buffs.add({{"BuffId", buff.buffid}, {"ExpireTm", until}});
    Legion home = legionOf(self.id());  // it needn't be the one for which he fights
    return {{"LegionWarSelfInfo", info},
            {"BuffList", buffs},
            {"AchieveList", achievements(self)},
            {"MarkPoint", war.data["Marks"][home ? home.id() : self["LegionId"]].num()},
            {"BeBackInfo", self.data["BeBackInfo"] ? self.data["BeBackInfo"] : Value{{"PointId", 0}}}};
}

static Value withDetail(const War& war, const Fighter& self) { return {{"LegionWarDetail", detail(war, self)}}; }

static Answer detailed(MSG_ID::WS_LegionWar_GetDetail_Req, [](Player& player, const Value&) -> Value {
    War war = warNow();
    Value all = war.state() == State::Fighting ? detail(war, fighterOf(war, player)) : Value::record();  // he may not know that it is over
    all.set("AchieveList", achievements(war.fighter(player.id())));  // they can still be claimed after it
    all.set("LegionWarBaseInfo", baseInfo(player));
    all.set("LegionWarMapInfo", mapInfo(war));
    return all;
});

static Answer mark(MSG_ID::WS_LegionWar_MarkPoint_Req, [](Player& player, const Value& ask) -> Value {
    War war = warNow();
    Legion legion = managedBy(player);
    Fighter self = fighterOf(war, player);
    // Kept by the legion he manages now, which is also where detail looks for the mark first. So
    // its members see it, on whichever side each of them fights.
    war.data["Marks"].set(std::to_string(legion.id()), pointIn(ask));
    return detail(war, self);
});

static Answer march(MSG_ID::WS_LegionWar_Move_Req, [](Player& player, const Value& ask) -> Value {
    War war = warNow();
    Fighter self = ready(war, player);
    auto& goal = qoWarMapPointTable[pointIn(ask)];
    // Only the points next to his own can be reached, and neither camp can be a goal; the way back
    // is by going home.
    if (isCamp(goal.pointId) || !goal.isNear(self.point())) refuse(WarError::TooFar);
    // The cost is that of the goal and not of the point he leaves.
    if (self["ActionPower"] < goal.actionPowerCost) refuse(WarError::Exhausted);
    war.march(self, goal.pointId);
    return detail(war, self);
});

static Answer gather(MSG_ID::WS_LegionWar_ResGain_Req, [](Player& player, const Value&) -> Value {
    War war = warNow();
    Fighter self = ready(war, player);
    Value rules = warSettings()["resGain"];
    // A copy, since the counts are changed below and the row of the table must stay as it is.
    std::vector<Award> yields = qoWarMapPointTable[self.point()].resAwardList;
    if (yields.empty()) refuse(EErrorCode::ConditionNotMet);
    if (self["ResGainNum"] <= 0) refuse(EErrorCode::NotEnoughCount);
    if (self.waits("ResGainNextTm", war.now)) refuse(WarError::CoolingDown);
    // Rounded to the nearest: 10 at a rate of 1.25 give 13. The player is paid from this changed
    // list, and the same one is shown to him.
    for (auto& yield : yields) yield.count = int(std::lround(yield.count * war.rate("resGainSpeed", self.point())));
    player.gain(yields);
    grow(self.data, "ResGainNum", -1);
    grow(self.data, "DKP", warSettings()["dkp"]["resGain"].num());
    // Two clocks: this one holds back the next gathering and is set each time.
    self.data.set("ResGainNextTm", war.now + rules["gainCD"].num());
    // The recovery clock is set only if it isn't running. Otherwise each gathering would push the
    // recovery further away.
    if (!self.data["ResGainRecoverTm"]) self.data.set("ResGainRecoverTm", war.now + rules["recoverCD"].num());
    return {{"LegionWarDetail", detail(war, self)}, {"AwardList", awardList(yields)}};
});

static Answer rest(MSG_ID::WS_LegionWar_BackCity_Req, [](Player& player, const Value&) -> Value {
    War war = warNow();
    Fighter self = halted(war, player);
    // Asking again on the way home changes nothing; a new start would make the wait longer.
    if (!self.waits("BackCityTm", war.now)) war.goHome(self);
    return withDetail(war, self);
});

// Breaks off the way home. If he pays while the wait is running he is restored at once; without
// paying, or after it, only the wait is taken away.
static Answer rise(MSG_ID::WS_LegionWar_CancelBackCity_Req, [](Player& player, const Value& ask) -> Value {
    War war = warNow();
    Fighter self = halted(war, player);
    Award buckle{ECommonAwardType::Buckle, 0, 1};
    if (self.waits("BackCityTm", war.now) && ask["Diamond"].flag()) {
        // A buckle is used up first, and diamonds are asked only of those who have none.
        player.pay(player.count(buckle) > 0 ? buckle : Award{ECommonAwardType::Diamond, 0, warSettings()["reviveDiamond"].num()});
        war.restore(self);
    }
    self.data.remove("BackCityTm");
    return withDetail(war, self);
});

static Answer claim(MSG_ID::WS_LegionWar_AchieveAward_Req, [](Player& player, const Value& ask) -> Value {
    War war = warNow();
    Fighter self = fighterOf(war, player);
    auto& record = qoWarAchieveAwardTable[ask["AchieveId"].num()];
    // Looked up among those he can see, and not worked out from the row alone: the list leaves out
    // an achievement until the one before it is claimed, so a chain is claimed in its order.
    int state = achievements(self).find("AchieveId", record.id)["State"].num();
    if (state != EWarAchieveState::Reached)
        refuse(state == EWarAchieveState::Claimed ? EErrorCode::AwardAlreadyGain : EErrorCode::ConditionNotMet);
    player.gain(record.awardList);
    creditDonation(player.id(), record.donate);
    // From here on the row counts as claimed, and the next of its chain appears in the detail that
    // is sent back.
    self.data["Claimed"].add(record.id);
    return {{"LegionWarDetail", detail(war, self)}, {"AwardList", awardList(record.awardList)}};
});

// ---- Fights

static std::string legionName(const Fighter& fighter) {  // it may bear another by now, or have ended
    Legion legion = legionById(fighter["LegionId"]);
    return legion ? legion.name() : fighter.data["LegionName"].text();
}

static Value cardOf(const Fighter& fighter) {
    Value card = summaryOf(fighter.id());
    card.set("LegionName", legionName(fighter));
    for (auto* field : {"ForceId", "DKP", "ProtectTm"}) card.set(field, fighter.data[field].real());
    return card;
}

static Value pointDetail(const War& war, int id) {
    Value field = {{"PointTipsInfo", pointTips(war, id)},
                   {"PointPlayerList", Value::list()},
                   {"FightingList", Value::list()},
                   {"BossFightingList", Value::list()}};
    if (Value boss = war.bossAt(id)) field.set("BossInfo", bossInfo(war, boss));
    for (auto& fighter : war.standing(id)) {
        field["PointPlayerList"].add(cardOf(fighter));
        // Each fighter goes into one list of fights at most. A pair is shown only while the
        // attacker's time runs and the one attacked still stands at this point, so nobody is drawn
        // fighting a foe who has left.
        if (fighter.fightsBoss(war.now)) field["BossFightingList"].add(fighter.id());
        else if (fighter.waits("FightTm", war.now) && war.fighter(fighter["Attacked"]).standsAt(id, war.now))
            field["FightingList"].add({{"AttackId", fighter.id()}, {"DefendId", fighter["Attacked"]}});
    }
    return field;
}

static Value withField(const War& war, const Fighter& self) {
    return {{"LegionWarDetail", detail(war, self)}, {"LegionWarPointDetail", pointDetail(war, self.point())}};
}

static Answer field(MSG_ID::WS_LegionWar_GetPointDetail_Req, [](Player& player, const Value&) -> Value {
    // Polled comes first, so that the news of the war goes along with the answer about the field.
    War war = polled(player);
    return pointDetail(war, fighterOf(war, player).point());
});

// The enemy's people first, then the boss.
static Answer start(MSG_ID::WS_LegionWar_FightStart_Req, [](Player& player, const Value&) -> Value {
    War war = warNow();
    Fighter self = ready(war, player);
    auto foes = war.targets(self);
    Value boss = war.bossAt(self.point());
    if (self["AttackNum"] <= 0) refuse(EErrorCode::NotEnoughCount);
    if (self.waits("AttackNextTm", war.now)) refuse(WarError::CoolingDown);
    // Refused before anything is spent, when there is neither an enemy nor a boss that has come.
    if (foes.empty() && !war.hasCome(boss)) refuse(WarError::NoOpponent);

    // One of the enemies by chance. An empty Fighter means the boss from here on: the troop, the
    // mode, what is kept of the fight and the answer all go by it.
    Fighter foe = foes.empty() ? Fighter() : anyOf(foes);
    // The boss is made to the measure of whoever attacks it: a player of level 40 meets one of
    // level 42.
    Foe beast{.templateId = boss["BossId"].num(), .level = player.level() + BossLevelsAbove, .cell = 5, .boss = true};
    Value order = battle(player, {lineup(player)}, {foe ? troopOf(foe.id()) : wave({beast})}, foe ? summaryOf(foe.id()) : Value());
    const FightMode& mode = foe ? fieldFight : beastFight;
    // What the result will need is kept with the fight: the foe, the coming of the boss by which
    // it is known again, and the start, by which counts tells whether the fight belongs to this
    // war.
    mode.open(player, order, {{"PlayerId", foe.id()}, {"ComeTm", boss["ComeTm"].real()}, {"Began", war.now}});
    player.did("LegionWar");
    // The attack is spent when the fight starts and not when it ends, so leaving a fight doesn't
    // bring it back. The second count only goes up, for the achievements and the ranking.
    grow(self.data, "AttackNum", -1);
    grow(self.data, "Attacks");
    self.data.set("AttackNextTm", war.now + SecondsBetweenAttacks);
    war.engage(self, foe, HeartbeatSeconds);

    // Made after all the changes, so the client sees the attack spent and the fight under way.
    Value answer = withField(war, self);
    answer.set("BattleInfo", order);
    answer.set(foe ? "PlayerId" : "BossId", foe ? foe.id() : boss["BossId"].num());
    // The request is the same for both kinds of fight, but the client expects another answer for a
    // boss.
    if (!foe) player.answerAs(MSG_ID::WS_LegionWar_BossFightStart_Ack);
    return mode.tellAgain(player, answer);
});

static Answer heartbeat(MSG_ID::WS_LegionWar_FightingHeartBeat_Req, [](Player& player, const Value&) -> Value {
    War war = warNow();
    Fighter self = war.fighter(player.id());
    // Prolongs only what is still running: a fight that was silent for longer than
    // HeartbeatSeconds has lapsed and isn't brought back.
    if (self.data["Attacked"] && self.waits("FightTm", war.now)) war.engage(self, war.fighter(self["Attacked"]), HeartbeatSeconds);
    return Value::record();
});

// A fight counts until the field is cleared. One that outlasts that still pays, but changes nothing, and he is told so.
static bool counts(const War& war, Player& player, const Value& fight) {
    // Both ends are tested. The first leaves out results that come after the field is cleared, the
    // second a fight begun before this war's start, such as one left over from the war before.
    if (war.now < war.data["FightEndTm"].real() && fight["Began"].real() >= war.data["FightStartTm"].real()) return true;
    tellItCameLate(player, "军团战");
    return false;
}

// The common end of both kinds of fight. It pays whether or not the fight still counted; what that
// changes in the war has been done by the caller before.
static Value settle(const War& war, Player& player, int stars, const Value& triples) {
    Fighter self = war.fighter(player.id());
    // Taken away before the field is shown, or he would still be drawn as fighting.
    self.data.remove("FightTm");
    player.gain(awardsIn(triples));
    // Someone who isn't a fighter in this war has no field to see, and gets only the result and
    // the award.
    Value answer = self ? withField(war, self) : Value::record();
    answer.set("Result", stars);
    answer.set("AwardList", awardList(awardsIn(triples)));
    return answer;
}

static Answer ended(MSG_ID::WS_LegionWar_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    War war = warNow();
    Value fight = fieldFight.close(player, ask);
    if (counts(war, player, fight)) {
        Fighter foe = war.fighter(fight["PlayerId"].num());
        // The one attacked is released as well, before the outcome is decided.
        foe.data.remove("FightTm");
        war.decide(war.fighter(player.id()), foe, fight["Stars"].flag());
    }
    // The same award for a victory and a defeat; the stars only tell the client which it was.
    return settle(war, player, fight["Stars"].num(), warSettings()["attackAwardList"]);
});

static Answer bossEnded(MSG_ID::WS_LegionWar_BossFightResult_Req, [](Player& player, const Value& ask) -> Value {
    War war = warNow();
    Value fight = beastFight.close(player, ask);
    Fighter self = war.fighter(player.id());
    if (counts(war, player, fight)) {
        // A boss is known by the time of its coming. If others have killed it meanwhile, the point
        // has none or one with another time, and the blow must not fall on that one.
        bool stands = war.bossAt(self.point())["ComeTm"] == fight["ComeTm"];
        if (stands) war.hitBoss(self, ask["HpPercent"].real());
        else war.note(self, "你鏖战之时，首领已被他人击杀，此战未获战功");
    }
    // Against a boss there is no defeat: whatever part of its strength he took, it is reported as
    // a win.
    Value answer = settle(war, player, EBattleResult::Win1, warSettings()["bossFight"]["fightAward"]);
    // Only sent back for show; the war itself goes by HpPercent. Negative numbers become 0, and a
    // part counts as a whole: 12.3 is shown as 13.
    answer.set("HurtHp", std::ceil(std::max(ask["HurtHp"].real(), 0.0)));
    return answer;
});

// ---- Standings, logs and the result

// Made anew every ten minutes, as its window says. The letters at the end go by the exact places.
static Value ranking(const char* name, const War& war, const Function<void(Value list)>& fill) {
    constexpr int Seconds = 10 * 60;
    Value kept = shared(std::string("LegionWarRanks/") + name);
    // The time is cut into stretches of 600 seconds: 1200 to 1799 are all turn 2. Whoever asks
    // first in a new turn has the list filled, and the others get that one until the turn is over.
    int turn = int(war.now / Seconds);
    if (kept["Turn"].num() == turn) return kept["List"];
    kept.set("Turn", turn);
    kept.set("List", Value::list());
    fill(kept["List"]);
    // The list is kept under the given name and shared by all who ask, so fill mustn't put in
    // anything that is meant for one player.
    return kept["List"];
}

static Answer legionRanks(MSG_ID::WS_LegionWar_LegionRank_Req, [](Player&, const Value&) -> Value {
    War war = warNow();
    return {{"LegionRankList", ranking("Legions", war, [&war](Value list) {
                 for (auto& legion : war.rankedLegions())
                     list.add({{"Rank", list.size() + 1},
                               {"LegionName", legion.name()},
                               {"LegionDKP", war.meritOf(legion.id())},
                               {"ForceId", war.forceOf(legion)}});
             })}};
});

static Answer playerRanks(MSG_ID::WS_LegionWar_SelfRank_Req, [](Player&, const Value& ask) -> Value {
    static constexpr const char* fields[] = {"DKP", "Attacks", "Kills", "Defends"};
    int type = ask["RankType"].num();
    // Checked before the type is used as an index: fields stands in the order of the rank types,
    // beginning with DKP.
    if (type < ELegionWarRankType::DKP || type > ELegionWarRankType::Defend) refuse(EErrorCode::InvalidId);
    const char* by = fields[type - ELegionWarRankType::DKP];
    War war = warNow();
    return {{"RankType", type}, {"RankList", ranking(by, war, [&war, by](Value list) {
                                     // Those with nothing to show are left out, and the rank is
                                     // the place in the list as it grows, so the ranks run from 1
                                     // without gaps.
                                     for (auto& fighter : war.ranked(by))
                                         if (fighter[by] > 0)
                                             list.add({{"Rank", list.size() + 1},
                                                       {"PlayerBaseInfo", summaryOf(fighter.id())},
                                                       {"LegionName", legionName(fighter)},
                                                       {"RankValue", fighter[by]},
                                                       {"ForceId", fighter.force()}});
                                 })}};
});

static Answer logs(MSG_ID::WS_LegionWar_LogData_Req, [](Player& player, const Value& ask) -> Value {
    War war = warNow();
    Fighter self = war.fighter(player.id());
    // The log of buffs is common to a side; for any other type he gets his own.
    Value lines = ask["LogType"].num() == ELegionWarLogType::Buff ? war.data["Sides"][self.force()]["BuffLog"] : self.data["Log"];
    return {{"LogType", ask["LogType"].num()}, {"LogList", lines ? lines : Value::list()}};
});

static Answer outcome(MSG_ID::WS_LegionWar_ResultInfo_Req, [](Player& player, const Value&) -> Value {
    War war = warNow();
    int winner = war.data["Winner"].num();
    // The achievements go in first, as they are sent whether or not there is a winner.
    Value result = {{"AchieveList", achievements(war.fighter(player.id()))}};
    payDues(player);
    // Without a winner there is no result to show, so the client is made to fetch the calendar
    // again.
    if (!winner) player.sync(MSG_ID::WS_LegionWar_GetBaseInfo_Req);
    else
        for (auto [part, force] : {std::pair<std::string, int>("Win", winner), {"Fail", enemyOf(winner)}}) {
            // Both sides are filled alike, under Win and Fail: the score, the legions and the
            // players in the order of their merit.
            Value players = Value::list();
            for (auto& fighter : war.ranked("DKP", force)) players.add(cardOf(fighter));
            result.set(part + "Force", {{"ForceId", force}, {"ScoreCount", war.data["Sides"][force]["Score"]}});
            result.set(part + "LegionList", legionList(war, force));
            result.set(part + "PlayerList", players);
        }
    return result;
});
