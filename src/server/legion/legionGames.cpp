// What a legion offers its members day by day: the welfare, the lucky cat, training, the dinner, blessings and red envelopes.
#include "base/utf8.h"
#include "legionHall.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "server/host/news.h"
#include <algorithm>
#include <cmath>

using Type = ECommonAwardType;
using Tech = ELegionTechType;

// ---- Welfare

static Answer welfare(MSG_ID::WS_LegionGame_Welfare_Req, [](Player& player, const Value&) -> Value {
    Legion legion = homeOf(player, Tech::LegionWelfare);
    if (player.today("Legion")["Welfare"].flag()) refuse(EErrorCode::AwardAlreadyGain);
    // The mark of the day goes in before the award, so a second request on the same day stops at
    // the refusal above.
    player.today("Legion").set("Welfare", 1);
    player.gain(qoLegionDailyAwardTable[legion.level()].of(legion.officeOf(player.id())));
    player.did("LegionWelfare");
    return {{"LegionInfo", player.show("LegionInfo")}};
});

// ---- The lucky cat. A player has reels while his game is open.

static Value rolling(Player& player) {
    // The reels are themselves the sign of an open game: while there are none the state is 0 and
    // the client gets the row 1 to 5 to show.
    Value reels = player.own("Legion")["Reels"], today = player.today("Legion");
    return {{"State", int(bool(reels))},
            {"LevelState", reels ? reels : Value::list({1, 2, 3, 4, 5})},
            {"OpenCount", today["Games"].num()},
            {"ContinueCount", today["Continues"].num()}};
}

// Serves both the first spin and every further one. A head once won stays, and only the other
// reels turn; the new row replaces the stored one, from which the next spin, the price check and
// the award are worked out.
static Value spin(Player& player) {
    Value before = player.own("Legion")["Reels"], reels = Value::list();
    for (int i = 0; i < Reels; i++) {
        // A kept head is tested first, so it doesn't depend on luck again. The rate of the
        // settings is brought to the finer scale of luck: a rate of 30 is passed as 300. Whoever
        // misses gets one of the symbols below the head, so a head comes by this chance alone.
        bool head = before[i].num() == HeadSymbol || luck(10 * legionSettings()["rolling"]["rate"][i].num());
        reels.add(head ? HeadSymbol : roll(1, HeadSymbol - 1));
    }
    player.own("Legion").set("Reels", reels);
    return {{"Rolling", rolling(player)}};
}

// The gate for spinning again and for ending: both need a running game, and refuse without one.
static Value openReels(Player& player) {
    homeOf(player, Tech::Treasure);
    Value reels = player.own("Legion")["Reels"];
    if (!reels) refuse(EErrorCode::ConditionNotMet);
    return reels;
}

static Answer openGame(MSG_ID::WS_LegionGame_RollingOpen_Req, [](Player& player, const Value&) {
    Legion legion = homeOf(player, Tech::Treasure);
    // One game at a time: the reels stay until endGame takes them away, and opening anew would
    // throw away heads that were paid for.
    if (player.own("Legion")["Reels"]) refuse(EErrorCode::ConditionNotMet);
    // Only opening uses up the day's games. Further spins are counted apart, in Continues, and
    // have a price instead of a limit.
    if (player.today("Legion")["Games"].num() >= limitOf(legion, Tech::Treasure)) refuse(EErrorCode::NotEnoughCount);
    grow(player.today("Legion"), "Games");
    player.did("LegionRolling");
    return spin(player);
});

static Answer spinAgain(MSG_ID::WS_LegionGame_RollingContinue_Req, [](Player& player, const Value&) {
    // With a head on each reel a spin could change nothing, so it is refused before he pays.
    if (countHeads(openReels(player)) == Reels) refuse(EErrorCode::ConditionNotMet);
    // The price goes by the spins bought so far today, in whatever game, and is read before the
    // count grows: the first costs continuePrice(0), the second continuePrice(1).
    player.pay({Type::Diamond, 0, continuePrice(player.today("Legion")["Continues"].num())});
    grow(player.today("Legion"), "Continues");
    return spin(player);
});

static Answer endGame(MSG_ID::WS_LegionGame_RollingGain_Req, [](Player& player, const Value&) -> Value {
    // The award is worked out from the reels, so they may go only after it. Once they are gone
    // openReels refuses a repeated request, and the next game can be opened.
    player.gain(rollingAward(countHeads(openReels(player))));
    player.own("Legion").remove("Reels");
    return {{"Rolling", rolling(player)}};
});

// ---- Training. Kept are the slots in which a hero is.

static Value training(Player& player) {
    if (!player.own("Legion")["Train"]) player.own("Legion").set("Train", Value::list());
    Value busy = player.own("Legion")["Train"];
    removeIf(busy, [&](const Value& slot) { return !owns(player, slot["TemplateId"].num()); });
    return busy;
}

// Makes the full row of slots that a client shows out of the few that are kept. With a limit of 3
// and a ladder that knows 5 slots, 1 to 3 are free and 4 and 5 locked; a hero kept in slot 2 turns
// that one to Train.
static Value slots(Player& player, const Legion& legion) {
    Value all = Value::list(), busy = training(player);
    int open = hasOpened(legion, Tech::Training) ? limitOf(legion, Tech::Training) : 0,
        ladder = qoLegionTechTable[Tech::Training].upgradeId;
    // The ladder of the tech decides how many slots are shown, the locked ones included: the row
    // ends at the first index for which it has no level. The first slot is shown in any case.
    for (int index = 1; index == 1 || qoLegionTechUpgradeTable.getTechLvByTrainIdx(ladder, index); index++) {
        Value slot = {{"Index", index}, {"State", index <= open ? ELegionTrainState::Free : ELegionTrainState::Lock}, {"TemplateId", 0}};
        // What is kept of the slot is laid over the defaults, so the hero's id replaces the 0 and
        // his mode and end time come along. An index that isn't kept has no fields and stays as it
        // was made.
        for (auto [name, value] : busy.find("Index", index).fields()) slot.set(name, value);
        // The state isn't kept but follows from the hero. It is set last, so a hero in training
        // shows as such even where the slot would count as locked by now.
        if (slot["TemplateId"].flag()) slot.set("State", ELegionTrainState::Train);
        all.add(slot);
    }
    return all;
}

static Answer train(MSG_ID::WS_LegionGame_TrainStart_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::Training);
    Value mode = trainMode(ask["TrainMode"].num());
    if (!mode || !ask["TemplateList"].size()) refuse(EErrorCode::InvalidId);
    // Each hero is checked, charged and entered before the next is looked at. So a hero named
    // twice in one request is found in training the second time, and refused.
    for (Value hero : ask["TemplateList"]) {
        if (!owns(player, hero.num()) || training(player).find("TemplateId", hero.num())) refuse(EErrorCode::InvalidId);
        // The row is made anew for every hero, because the one before him has just taken the first
        // free slot.
        Value slot = slots(player, legion).find("State", ELegionTrainState::Free);
        if (!slot) refuse(LegionError::NoSlot);
        player.pay({mode["needMoneyType"].num(), 0, mode["needMoney"].num()});
        // The end is fixed at the start from the hours of the mode: one of 8 hours ends at the
        // present time plus 8 * Hour. The mode is kept as well, since the points are looked up by
        // it when the hero is done.
        training(player).add(
            {{"Index", slot["Index"]},
             {"TemplateId", hero.num()},
             {"TrainMode", mode["modeType"]},
             {"EndTm", serverTime() + mode["needHour"].num() * Hour}});
        player.did("LegionTrain");
    }
    return {{"Train", slots(player, legion)}};
});

static Answer trained(MSG_ID::WS_LegionGame_TrainComplete_Req, [](Player& player, const Value& ask) -> Value {
    // Any legion will do here, of whatever level: training that was paid for can be finished where
    // none could be started.
    Legion legion = homeOf(player);
    Value slot = training(player).find("Index", ask["Index"].num());
    if (!slot) refuse(EErrorCode::InvalidId);
    if (serverTime() < slot["EndTm"].real()) refuse(LegionError::StillTraining);
    grow(player.hero(slot["TemplateId"].num())["HeroSubInfo"], "SkillPoint", trainMode(slot["TrainMode"].num())["point"].num());
    // The slot is known by its whole content. Its removal is what frees the index and keeps the
    // points from being given twice.
    removeIf(training(player), [&](const Value& other) { return other == slot; });
    return {{"Train", slots(player, legion)}};
});

// ---- The dinner. The tables are laid at five in the afternoon; it opens at seven, or earlier by an officer, and ends at five in the morning.

enum DinnerState { Laid, Open, Ended };
// The last two hours are counted from the first: 17 + 2 is seven in the evening, 17 + 12 five in
// the morning. DoubleShare is the Type by which a client asks for a double share, and the kind
// under which it is logged.
static constexpr int LaidAt = 17 * Hour, OpensAfter = 2 * Hour, EndsAfter = 12 * Hour, DoubleShare = 2;

// Shifts local time so that a day of dinners begins when the tables are laid. Three in the morning
// then lies ten hours into the dinner of the evening before, and midnight doesn't cut a dinner in
// two.
static int64_t dinnerClock() { return int64_t(serverTime()) + serverZone() - LaidAt; }
// Goes up by one at five each afternoon. The legion's dinner and the player's Dined are compared
// with it, so nobody has to reset them for a new day.
static int dinnerNumber() { return int(dinnerClock() / Day); }

static void serve(const Legion& legion, int guest, int stamina, int kind) {
    // Takes no more than there is, so the store ends at 0 and not below: with 30 left, a share of
    // 50 takes 30.
    grow(legion.data["Dinner"], "LeftTili", -std::min(stamina, legion.data["Dinner"]["LeftTili"].num()));
    record(legion, "DinnerLog", {{"Type", ELegionLogType::JoinDinner}, {"RoleName", memberName(guest)}, {"Value", kind}});
}

static void openDinner(Legion legion, int host) {
    // The number comes first: with it stored, dinnerState takes the dinner for opened and doesn't
    // open it again. The full store has to be there before anybody is served from it.
    legion.data.set("Dinner", {{"Number", dinnerNumber()}, {"LeftTili", limitOf(legion, Tech::DinnerOpen)}});
    record(legion, "DinnerLog", {{"Type", ELegionLogType::Dinner}, {"RoleName", memberName(host)}});
    recordOf(legion, host, ELegionLogType::Dinner);
    // The store is looked at before each serving, so the last one may go below the half. Of 1000
    // with shares of 60, 520 are left after eight, which is still more than 500, and a ninth
    // leaves 460.
    for (int person : peopleOf(legion))  // they leave half of it for players
        if (legion.data["Dinner"]["LeftTili"].num() > limitOf(legion, Tech::DinnerOpen) / 2 && luck(600))
            serve(legion, person, limitOf(legion, Tech::DinnerGain), 0);
}

// Asking for the state may open the dinner: the first to ask after seven does so in the leader's
// name, and nothing else needs to run at that hour. An officer who was earlier has stored today's
// number, so the dinner counts as open before seven too.
static DinnerState dinnerState(const Legion& legion) {
    int64_t since = dinnerClock() % Day;
    if (legion.data["Dinner"]["Number"].num() != dinnerNumber()) {
        if (since < OpensAfter || !hasOpened(legion, Tech::DinnerOpen)) return Laid;
        openDinner(legion, legion.leader());
    }
    // If nobody asked all night, the dinner is opened by a look after five in the morning and is
    // found ended at once.
    return since < EndsAfter ? Open : Ended;
}

static bool hasDined(Player& player) { return player.own("Legion")["Dined"].num() == dinnerNumber(); }

// Number and state together change whenever there is something new to tell: the same dinner goes
// from number:1 when open to number:2 when ended.
static std::string dinnerNews(const Legion& legion) { return std::to_string(dinnerNumber()) + ":" + std::to_string(dinnerState(legion)); }

// A client doesn't watch the hour: it is told when the dinner opens and ends.
static Settle bell([](Player& player) {
    // The text is made through dinnerState, so the bell itself may be what opens the dinner at
    // seven.
    if (Legion legion = legionOf(player.id())) tellNews(player, "Dinner", dinnerNews(legion), MSG_ID::WS_LegionGame_GetDinner_Req);
});

static Value dinner(Player& player, const Legion& legion) {
    DinnerState state = dinnerState(legion);
    // The answer shows this very state, so it is marked as told and the bell needn't repeat it.
    markTold(player, "Dinner", dinnerNews(legion));
    return {{"OpenState", state},
            {"SelfState", int(hasDined(player))},
            {"LeftTili", legion.data["Dinner"]["LeftTili"].num()},
            {"DiamondCost", legionSettings()["dinner"]["diamondGainCost"]}};
}

static Answer seeDinner(MSG_ID::WS_LegionGame_GetDinner_Req, [](Player& player, const Value&) -> Value {
    return {{"LegionDinner", dinner(player, homeOf(player))}};
});
static Answer dinnerLog(MSG_ID::WS_LegionGame_GetDinnerLog_Req, [](Player& player, const Value&) -> Value {
    return {{"LogList", homeOf(player).data["DinnerLog"]}};
});

static Answer host(MSG_ID::WS_LegionGame_DinnerOpen_Req, [](Player& player, const Value&) -> Value {
    Legion legion = managedBy(player);
    // Laid is found only between five and seven where the legion has the dinner, for later
    // dinnerState has opened it by itself. So an officer can be early, but can't open a second
    // one.
    if (!hasOpened(legion, Tech::DinnerOpen) || dinnerState(legion) != Laid) refuse(EErrorCode::ConditionNotMet);
    openDinner(legion, player.id());
    tellMembers(legion, MSG_ID::WS_LegionGame_GetDinner_Req, player.id());
    return {{"LegionDinner", dinner(player, legion)}};
});

static Answer dine(MSG_ID::WS_LegionGame_DinnerGain_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::DinnerGain);
    DinnerState state = dinnerState(legion);
    bool twice = ask["Type"].num() == DoubleShare;
    // After the end a plain share can still be had, but no double one.
    if (state == Laid || (state == Ended && twice)) refuse(LegionError::NoDinner);
    if (hasDined(player)) refuse(EErrorCode::AwardAlreadyGain);
    // An empty store turns people away only while the dinner is open. Latecomers don't depend on
    // what was left.
    if (state == Open && !legion.data["Dinner"]["LeftTili"].flag()) refuse(LegionError::DinnerEaten);
    if (twice) player.pay({Type::Diamond, 0, legionSettings()["dinner"]["diamondGainCost"].num()});
    int share = limitOf(legion, Tech::DinnerGain);
    // With a share of 50 he gets 50, or 100 if he paid for double, or 40 after the end.
    player.gain({Type::Tili, 0, state == Ended ? share * 4 / 5 : twice ? 2 * share : share});
    player.own("Legion").set("Dined", dinnerNumber());
    player.did("LegionDinner");
    // The store gives one plain share whatever he got, so a double one takes no more from the
    // others.
    serve(legion, player.id(), share, twice ? DoubleShare : 0);
    return {{"LegionDinner", dinner(player, legion)}};
});

// ---- Blessings. One that has run out begins again at its first level.

static int blessLevel(const Legion& legion, int attribute) {
    Value blessing = legion.data["Blessings"].find("AttrType", attribute);
    return blessing["EndTm"].real() > serverTime() ? blessing["Level"].num() : 0;
}
// Rounded, because a share such as 0.29 times 100 falls just short of 29 as a double and would be
// cut to 28.
static int perCentOf(int level) { return int(std::lround(qoLegionBlessTable[level].addition * 100)); }

static Value blessings(const Legion& legion) {
    Value list = Value::list();
    int highest = int(qoLegionBlessTable.end() - qoLegionBlessTable.begin());
    for (int attribute = EAttrType::HP; attribute <= EAttrType::MagicDefend; attribute++) {
        int level = blessLevel(legion, attribute);
        // At the highest level there is no next row, so the cost and VIP level shown are those of
        // the highest itself.
        auto& next = qoLegionBlessTable[std::min(level + 1, highest)];
        list.add({{"AttrType", attribute},
                  {"Level", level},
                  {"MaxLevel", highest},
                  {"Addition", perCentOf(level)},
                  {"Cost", next.cost},
                  {"VipLevel", next.vipLvl},
                  {"EndTm", legion.data["Blessings"].find("AttrType", attribute)["EndTm"].real()}});
    }
    return list;
}

static void bless(const Legion& legion, int member, int attribute) {
    // The row is chosen before anything is changed, from the level that still runs: after level 2
    // comes 3, after one that has run out comes 1.
    auto& next = qoLegionBlessTable[blessLevel(legion, attribute) + 1];
    Value all = legion.data["Blessings"];
    if (!all.find("AttrType", attribute)) all.add({{"AttrType", attribute}});
    Value blessing = all.find("AttrType", attribute);
    blessing.set("Level", next.level);
    // What is left of the time is kept: with 5 hours to go, a row of 24 hours ends in 29. One that
    // has run out counts from now, not from its old end.
    blessing.set("EndTm", std::max(blessing["EndTm"].real(), serverTime()) + next.expire * Hour);
    record(legion, "BlessLog",
           {{"AttrType", attribute}, {"RoleName", memberName(member)}, {"Cost", next.cost}, {"Addition", perCentOf(next.level)}});
}

HeroAttributes server::blessingsOf(int member) {
    HeroAttributes shares{};
    Legion legion = legionOf(member);
    for (Value blessing : legion.data["Blessings"]) {
        int attribute = blessing["AttrType"].num();
        shares.at(attribute) = qoLegionBlessTable[blessLevel(legion, attribute)].addition;
    }
    return shares;
}

static Strength blessed{[](Player& player, const Value&, Bonus& bonus) {
    HeroAttributes shares = blessingsOf(player.id());
    for (size_t type = 0; type < shares.size(); type++) bonus.shares[type] += shares[type];
}};

static Answer seeBless(MSG_ID::WS_LegionGame_GetBless_Req, [](Player& player, const Value&) -> Value {
    return {{"LegionBless", blessings(homeOf(player))}};
});
static Answer blessLog(MSG_ID::WS_LegionGame_GetBlessLog_Req, [](Player& player, const Value&) -> Value {
    return {{"LogList", homeOf(player).data["BlessLog"]}};
});

static Answer buyBless(MSG_ID::WS_LegionGame_BuyBless_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::Bless);
    int attribute = ask["AttrType"].num();
    // The attribute comes from the client and is stored with the blessing, and blessingsOf later
    // uses it as an index, so nothing outside the range may get in.
    if (attribute < EAttrType::HP || attribute > EAttrType::MagicDefend) refuse(EErrorCode::InvalidId);
    // There is no row past the highest level, so a blessing at its height is refused before the
    // price is asked.
    auto* next = qoLegionBlessTable.find(blessLevel(legion, attribute) + 1);
    if (!next) refuse(EErrorCode::MaxLevel);
    if (player.vip() < next->vipLvl) refuse(EErrorCode::NotEnoughVipLevel);
    player.pay({Type::Diamond, 0, next->cost});
    player.did("LegionBless");
    bless(legion, player.id(), attribute);
    tellMembers(legion, MSG_ID::WS_LegionGame_GetBless_Req, player.id());
    return {{"LegionBless", blessings(legion)}};
});

// ---- Red envelopes

static constexpr int EnvelopeLife = 2 * Day;

static const qoLegionHongbaoRecord& kindOfEnvelope(const Value& envelope) { return qoLegionHongbaoTable[envelope["Type"].num()]; }
static int sharesLeft(const Value& envelope) { return kindOfEnvelope(envelope).num - envelope["Shares"].size(); }

// There must be a share left, since the spare is divided by their number. Of 100 in 5 shares of at
// least 10, the spare is 50 and the first gets 10 to 30. If he got 25, the spare for 4 is 35, and
// the next gets 10 to 27. The last takes all that remains, so the shares add up to the whole.
static int grab(const Value& envelope, int member) {  // at least the smallest share, and that is left for all who follow
    auto& kind = kindOfEnvelope(envelope);
    int left = sharesLeft(envelope), spare = kind.content().count - left * kind.min;
    for (Value share : envelope["Shares"]) spare -= share["Gain"].num();
    int gain = kind.min + (left == 1 ? spare : roll(0, 2 * spare / left));
    envelope["Shares"].add({{"Id", member}, {"RoleName", memberName(member)}, {"Gain", gain}});
    envelope["Shares"].sort([](const Value& a, const Value& b) { return a["Gain"].num() > b["Gain"].num(); });
    return gain;
}

static void sendEnvelope(const Legion& legion, int sender, int type, std::string_view words) {
    // The count only goes up, also when old envelopes are dropped, so no two in a legion have the
    // same UUID.
    grow(legion.data, "LastEnvelope");
    Value envelope = {
        {"UUID", legion.data["LastEnvelope"]},
        {"Type", type},
        {"RoleName", memberName(sender)},
        {"Desc", words},
        {"Tm", serverTime()},
        {"Shares", Value::list()}};
    legion.data["Envelopes"].add(envelope);
    // People stop when two shares are left: of five they take three at most.
    for (int person : peopleOf(legion))
        if (sharesLeft(envelope) > 2 && luck(500)) grab(envelope, person);
}

static Value shown(const Value& envelope, Player& player) {
    Value entry = {{"SendCount", kindOfEnvelope(envelope).num},
                   {"LeftCount", sharesLeft(envelope)},
                   {"State", int(bool(envelope["Shares"].find("Id", player.id())))}};
    for (auto* field : {"UUID", "Type", "RoleName", "Desc"}) entry.set(field, envelope[field]);
    return entry;
}

static Value envelopes(Player& player, const Legion& legion) {
    // Envelopes are cleared out when somebody looks at the list: those older than EnvelopeLife go
    // first, and the rest are shown.
    removeIf(legion.data["Envelopes"], [](const Value& envelope) { return serverTime() > envelope["Tm"].real() + EnvelopeLife; });
    Value list = Value::list();
    for (Value envelope : legion.data["Envelopes"]) list.add(shown(envelope, player));
    return list;
}

static Answer seeEnvelopes(MSG_ID::WS_LegionGame_GetHongbao_Req, [](Player& player, const Value&) -> Value {
    return {{"LegionHongbao", envelopes(player, homeOf(player))}};
});

static Answer give(MSG_ID::WS_LegionGame_SendHongbao_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::Hongbao);
    auto* kind = qoLegionHongbaoTable.find(ask["Type"].num());
    if (!kind) refuse(EErrorCode::InvalidId);
    if (player.vip() < kind->needVip) refuse(EErrorCode::NotEnoughVipLevel);
    if (player.today("Legion")["Sent"].num() >= legionSettings()["hongbao"]["sendNum"].num()) refuse(EErrorCode::NotEnoughCount);
    player.pay({Type::Diamond, 0, kind->diamond});
    player.gain(kind->awardList);
    player.did("LegionHongbao");
    grow(player.today("Legion"), "Sent");
    // The words are cut to the length of a chat line before they go through repValidText.
    sendEnvelope(legion, player.id(), kind->type, repValidText(firstSigns(ask["Desc"].text(), MAX_CHAT_LEN)));
    tellMembers(legion, MSG_ID::WS_LegionGame_GetHongbao_Req, player.id());
    return {{"LegionInfo", player.show("LegionInfo")}, {"LegionHongbao", envelopes(player, legion)}};
});

// Whoever can't take a share is only told who has.
static Answer take(MSG_ID::WS_LegionGame_GainHongbao_Req, [](Player& player, const Value& ask) -> Value {
    Value envelope = homeOf(player, Tech::Hongbao).data["Envelopes"].find("UUID", ask["UUID"].num());
    if (!envelope) refuse(EErrorCode::InvalidId);
    bool mayGrab = player.today("Legion")["Grabbed"].num() < legionSettings()["hongbao"]["gainNum"].num();
    // He needs a grab left today, a share left in the envelope, and none of his own in it yet. The
    // second also keeps grab from dividing by 0.
    if (mayGrab && sharesLeft(envelope) > 0 && !envelope["Shares"].find("Id", player.id())) {
        // The share is entered in the envelope and paid out in one step, so the two amounts agree.
        player.gain({kindOfEnvelope(envelope).content().type, 0, grab(envelope, player.id())});
        grow(player.today("Legion"), "Grabbed");
    }
    return {{"LegionInfo", player.show("LegionInfo")}, {"HongbaoDetail", shown(envelope, player)}, {"LogList", envelope["Shares"]}};
});

// ---- All of them

void server::addGames(Value detail, Player& player, const Legion& legion) {
    detail.set("Rolling", rolling(player));
    detail.set("Train", slots(player, legion));
    detail.set("LegionDinner", dinner(player, legion));
    detail.set("LegionBless", blessings(legion));
    detail.set("LegionHongbao", envelopes(player, legion));
}

void server::playGames(const Legion& legion) {
    static constexpr const char* wishes[] = {"", "有福同享，有难同当", "首领就靠诸位了", "欢迎新来的兄弟"};
    std::vector<int> people = peopleOf(legion);
    // One round for every three people, four at most: seven make two rounds. With fewer than three
    // there is none, so nobody is drawn from an empty list.
    for (size_t i = 0; i < std::min(people.size() / 3, std::size(wishes)); i++) {
        int person = people[size_t(roll(0, int(people.size()) - 1))],
            type = roll(ELegionHongbaoType::SeniorGold, ELegionHongbaoType::SeniorDiamond);
        if (hasOpened(legion, Tech::Hongbao)) sendEnvelope(legion, person, type, wishes[i]);
        if (hasOpened(legion, Tech::Bless)) bless(legion, person, roll(EAttrType::HP, EAttrType::MagicDefend));
    }
}
