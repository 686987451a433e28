/*
 * Works out what an answer adds to the player's possessions, shows it and takes it in. Gains are
 * the difference between the answer and g_GameData, so gainsIn() has to run before takeIn() brings
 * in the new amounts. qoDataChange::update() does one right after the other; hold() takes the
 * answer in at once but keeps its gains back until reveal() or tellLeaver(). noteMissed() compares
 * a whole snapshot in the same way, and tellMissed() shows the result later.
 */
#include "qoDataChange.h"
#include "Gains.h"
#include "Handler.h"
#include "Roster.h"
#include "base/number.h"
#include "client/core/events.h"
#include "client/online/qoWsMsgHandler.h"
#include "qoRedPointHandler.h"
#include "qoSelf.h"
#include "qoWealthHandler.h"
#include "rules/player/currencies.h"
#include <algorithm>
#include <utility>

struct Waiting {
    Value taken;                  // the last answer that was
    std::vector<Ref<Gains>> all;  // that wait for a show
    std::vector<Award> missed;
};
static Handler<Waiting> waiting;

void takeIn(const Value& ack) {
    // A handler may have come here already through update() or hold() when receive() calls this
    // for the same answer. Without the check the lists would take the same entries in twice and
    // send their events again.
    if (std::exchange(waiting->taken, ack) == ack) return;
    kWealthHandler->updateWealth(ack["RetData"]["Wealth"]);
    Value changes = ack["RetData"]["DataChange"];
    if (!changes.isRecord()) return;
    Roster::update(changes);
    kRedPointHandler->refreshHero();
    kRedPointHandler->refreshShop();
}

// ---- Gains

static bool showsItsOwn(MSG_ID answer, const Value& wealth) {
    switch (answer) {
    case MSG_ID::WS_Common_DiamondExchange_Ack: {
        // Compared with the wealth still held, so this too must be asked before takeIn(). If
        // BarMoney goes from 50 to 60, the result is false and the common window shows the
        // exchange.
        auto rose = [&](const char* field) { return wealth[field].real() > g_GameData["Wealth"][field].real(); };
        return !rose("BarMoney") && !rose("WishTicket") && !rose("VoteTicket");
    }
    case MSG_ID::WS_Hero_WearEquip_Ack:
    case MSG_ID::WS_Hero_SwapEquip_Ack:
    case MSG_ID::WS_GameLevel_FightResult_Ack:
    case MSG_ID::WS_Bar_Draw_Ack:
    case MSG_ID::WS_GameLevel_SaoDang_Ack:
    case MSG_ID::WS_Trial_FightResult_Ack:
    case MSG_ID::WS_Pata_StartSaoDang_Ack:
    case MSG_ID::WS_Pata_FightResult_Ack:
    case MSG_ID::WS_Treasure_Start_Ack:
    case MSG_ID::WS_Treasure_TenStart_Ack:
    case MSG_ID::WS_Treasure_FastStart_Ack:
    case MSG_ID::WS_Trial_SaoDang_Ack:
    case MSG_ID::WS_FriendsBoss_FightResult_Ack:
    case MSG_ID::WS_WorldRes_FightResult_Ack:
    case MSG_ID::WS_WorldBoss_FightResult_Ack:
    case MSG_ID::WS_Bag_OpenBox_Ack:
    case MSG_ID::WS_Bag_SelectableBoxOpen_Ack:
    case MSG_ID::WS_ActivityGm_RobTreasure_Ack:
    case MSG_ID::WS_ShopKing_GetAward_Ack:
    case MSG_ID::WS_Maze_Sweep_Ack:
    case MSG_ID::WS_Maze_RandDouble_Ack:
    case MSG_ID::WS_ActivityGm_LimitTimeHero_Ack:
    case MSG_ID::WS_Arena_SaoDang_Ack:
    case MSG_ID::WS_ActivityGm_CrossTurntable_Ack: return true;
    default: return false;
    }
}

void addGain(std::vector<Award>& gains, const Award& gain) {
    // Drops what was spent or stayed the same, so callers can pass plain differences.
    if (gain.count <= 0) return;
    for (auto& known : gains)
        if (known.type == gain.type && known.id == gain.id && known.quality == gain.quality) {
            known.count += gain.count;
            return;
        }
    gains.push_back(gain);
}

static void present(const std::vector<Award>& gains) {
    if (gains.empty()) return;
    // Stored before the hook is called, so that a window opened by it can already read the list.
    g_Self->kDataChange.awardList = gains;
    presentGains(gains);
}

static void addHeroes(std::vector<Award>& gains, const Value& changes) {
    // Kept apart from gainsIn(), which leaves new heroes out; a caller that wants them adds them
    // itself.
    for (Value hero : changes["Hero"]["New"]) addGain(gains, {ECommonAwardType::Hero, hero["HeroBaseInfo"]["TemplateId"].num(), 1});
}

// Asked while the snapshot still holds what was there before.
static std::vector<Award> gainsIn(const Value& wealth, const Value& changes) {
    std::vector<Award> gains;
    if (wealth.isRecord())
        for (auto& [type, field] : currencies()) {
            // Amounts below zero count as zero on both sides: from -1 to 5 is a gain of 5, not 6.
            int gain = toInt(std::max(wealth[field].real(), 0.0) - std::max(g_GameData["Wealth"][field].real(), 0.0));
            // Tili going from 30 to 31 is passed over, from 30 to 32 it is a gain of 2.
            if (type != ECommonAwardType::Tili || gain > 1) addGain(gains, {type, -1, gain});  // a single point grows by itself
        }
    // An updated entry carries the new total: with 7 in the list and 10 in the entry the gain is
    // 3. From 10 down to 7 it is -3, which addGain() drops.
    auto addUpdated = [&](const char* kind, const char* list, int type) {
        for (Value entry : changes[kind]["Update"])
            addGain(gains, {type, entry["TemplateId"].num(),
                            entry["Count"].num() - g_GameData[list].find("TemplateId", entry["TemplateId"])["Count"].num()});
    };
    // Nothing of the kind was there before, so the whole count is gain. A missing or zero quality
    // becomes 1.
    auto addNew = [&](const char* kind, int type) {
        for (Value entry : changes[kind]["New"])
            addGain(gains, {type, entry["TemplateId"].num(), entry["Count"].num(), std::max(entry["Quality"].num(), 1)});
    };
    addUpdated("BagItem", "BagItemList", ECommonAwardType::Item);
    addUpdated("HeroFrag", "HeroFragList", ECommonAwardType::HeroFrag);
    addUpdated("EquipFrag", "EquipFragList", ECommonAwardType::EquipFrag);
    addNew("BagItem", ECommonAwardType::Item);
    addNew("BagEquip", ECommonAwardType::Item);
    addNew("HeroFrag", ECommonAwardType::HeroFrag);
    addNew("EquipFrag", ECommonAwardType::EquipFrag);
    return gains;
}

void qoDataChange::showGains(const Value& wealth, const Value& changes) {
    // Goes by the message being handled, so update() belongs inside the handler of the answer that
    // it is given.
    if (showsItsOwn(g_WsMsgHandler->lastRecvMsgId, wealth)) return;
    present(gainsIn(wealth, changes));
}

void qoDataChange::update(const Value& ack) {
    showGains(ack["RetData"]["Wealth"], ack["RetData"]["DataChange"]);
    takeIn(ack);
}

// ---- Those that wait for a show

Ref<Gains> hold(const Value& ack) {
    Value wealth = ack["RetData"]["Wealth"];
    auto gains = make<Gains>();
    gains->awards = gainsIn(wealth, ack["RetData"]["DataChange"]);
    gains->haveWindow = showsItsOwn(g_WsMsgHandler->lastRecvMsgId, wealth);
    // Needed for tellLeaver(), which sends these awards to the common window when their own won't
    // be seen.
    if (gains->haveWindow) addHeroes(gains->awards, ack["RetData"]["DataChange"]);
    // One holder left means that only this list still has it: the show was given up without
    // reveal().
    std::erase_if(waiting->all, [](auto& left) { return left->holders() == 1; });
    waiting->all.push_back(gains);
    takeIn(ack);
    return gains;
}

void reveal(Ref<Gains>& gains) {
    Ref<Gains> seen = std::exchange(gains, {});
    // erase finds nothing if the same gains were revealed through another Ref, so they are shown
    // once.
    if (!seen || !std::erase(waiting->all, seen)) return;
    if (!seen->haveWindow) present(seen->awards);
    // unseen() has just become smaller, so amounts on the screen have to be read again.
    sendEvent(Event_Update_Wealth);
}

void tellLeaver(Ref<Gains>& gains) {
    if (gains) gains->haveWindow = false;
    reveal(gains);
}

int unseen(int currency) {
    int sum = 0;
    // Two held gains of 200 and 50 make 250. One whose show was given up may stay in the list
    // until the next hold(), but no longer counts.
    for (auto& gains : waiting->all)
        for (auto& award : gains->awards)
            if (gains->holders() > 1 && award.type == currency) sum += award.count;
    return sum;
}

bool isAnyUnseen() {
    return std::ranges::any_of(waiting->all, [](auto& gains) { return gains->holders() > 1; });
}

// ---- Those that nobody has told

static bool isWorn(const Value& equip) {
    for (Value hero : g_GameData["HeroList"])
        for (Value worn : hero["EquipList"])
            if (worn["Equip"]["EquipId"].whole() == equip["EquipId"].whole()) return true;
    return false;
}

void noteMissed(const Value& snapshot) {
    Value changes = Roster::changesIn(snapshot), pieces = Value::list();
    // A piece that a hero here still wears but the snapshot has in the bag was only taken off, not
    // gained.
    for (Value equip : changes["BagEquip"]["New"])
        if (!isWorn(equip)) pieces.add(equip);
    changes["BagEquip"].set("New", pieces);
    std::vector<Award>& gains = waiting->missed;
    gains.clear();
    addHeroes(gains, changes);
    for (auto& award : gainsIn(snapshot["Wealth"], changes))
        if (award.type != ECommonAwardType::Tili) gains.push_back(award);  // that has grown by itself
}

// The exchange leaves the list empty, and present() shows nothing for an empty one, so a second
// call is harmless.
void tellMissed() { present(std::exchange(waiting->missed, {})); }
