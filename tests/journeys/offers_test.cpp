// Nothing that a window offers is refused. Players of many stages tap at random through all windows, on a healthy line, at every
// hour and on every weekday. The window has announced each refusal, the server's and the game's own, before the tap: by a grey control,
// or by a price in red. A short walk of some runs here; GAME_LONG=1 takes several long ones, and GAME_LONG=2, 3 and so on others than
// these.
#include "base/clock.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "engine/Rich.h"
#include "features/legion/msg_Legion.h"
#include "features/legion/qoLegionHandler.h"
#include "rules/common/texts.h"
#include "server/legion/legionHall.h"
#include "server/people/people.h"
#include "support/Walk.h"
#include <algorithm>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using M = MSG_ID;

// ---- What a window need not announce

struct Refusal {
    M request;
    int code;
};
constexpr Refusal onlyTheServerKnows[] = {
    {M::WS_Common_SetRoleName_Req, EErrorCode::NameUsed},  // somebody else has it
    {M::WS_Legion_Create_Req, EErrorCode::NameUsed},       // or another legion
    {M::WS_Legion_NameChange_Req, EErrorCode::NameUsed},
    {M::WS_Common_ActHeadBorderId_Req, EErrorCode::ConditionNotMet},  // its condition stands beside the button, but he doesn't count
    {M::WS_LegionBoss_StartFight_Req, LegionError::BossClosed},       // another member was quicker
};

// The price stands on the button and his purse above it, and the refusal leads to where there is more. Equipment may find the bag full.
constexpr int shortages[] = {
    EErrorCode::NotEnoughGold, EErrorCode::NotEnoughFood, EErrorCode::NotEnoughTili, EErrorCode::NotEnoughDiamond, EErrorCode::BagFull};

// What a coloured control may say without doing anything, by how its place and the words begin.
struct Word {
    std::string_view place, says;
};
constexpr Word fairWords[] = {
    {"", "请输入"},        // only he can know what
    {"", "已"},            // it is done, and a seal or a switch shows it
    {"", "该商品已售罄"},  // so does its seal
    {"", "钻石不足"},      // as with the shortages above
    {"", "金币不足"},
    {"", "粮草不足"},
    {"", "价格已变为"},                                 // while he looked at it
    {"", "发言频繁"},                                   // for a moment
    {"", "当前正在引导中"},                             // the tutorial's finger points elsewhere
    {"ChatFace/", "最多输入"},                          // the line is full
    {"WorldHeroSelect/", "队伍已满"},                   // his head is grey
    {"Combat/", ""},                                    // pictures of their own have locks, and gauges fill
    {"Activity/page/meals", ""},                        // the table tells its hours
    {"LegionWelfare/hint", ""},                         // a question mark that explains
    {"LegionBoss/stages/content/*/card", ""},           // it bears what opens it
    {"KingRoad/page1/levels/content/*/btnNormal", ""},  // the prize below it is grey
    {"Pata/world/guard/btnGuard", ""},                  // as is the way to his fight
    {"Yuanzheng/", "这个洞口已经探索过了"},             // its casket stands open
    {"LegionMember/", "招募信息发送成功"},              // it is on its way
    {"MineCrossScene/map/", "该处已被摧毁"},            // it lies in ruins
};

bool isFair(std::string_view place, std::string_view says) {
    return std::ranges::any_of(fairWords, [&](auto& word) { return place.starts_with(word.place) && says.starts_with(word.says); });
}

// ---- What he sees when he taps

bool isGrey(const Node& node) {
    for (const Node* at = &node; at; at = at->parent())
        if (at->grey != Node::AsAbove) return at->grey == Node::Yes;
    return false;
}

// Of a house the walls are grey, not the sign that says from when on it is open.
bool isPartGrey(const Button& button) {
    return std::ranges::any_of(button.children(), [](auto& part) { return part->visible && part->grey == Node::Yes; });
}

void findPrices(const Node& node, std::vector<const Digits*>& prices) {
    if (!node.visible) return;
    auto* digits = dynamic_cast<const Digits*>(&node);
    if (digits && (digits->strip.ends_with("_green.png") || digits->strip.ends_with("_red.png"))) prices.push_back(digits);
    for (auto& child : node.children()) findPrices(*child, prices);
}

bool isPriceRed(const Node& node) {  // of those that stand nearest to it
    std::vector<const Digits*> prices;
    for (const Node* at = &node; at && prices.empty(); at = dynamic_cast<const qoBaseWnd*>(at) ? nullptr : at->parent())
        findPrices(*at, prices);
    return std::ranges::any_of(prices, [](auto* digits) { return digits->strip.ends_with("_red.png"); });
}

void read(const Node& node, std::string& text) {
    constexpr size_t Enough = 200;
    if (!node.visible || text.size() > Enough) return;
    if (auto* label = dynamic_cast<const Label*>(&node)) text += label->text + "|";
    if (auto* rich = dynamic_cast<const Rich*>(&node)) text += plainText(rich->shown) + "|";
    if (auto* digits = dynamic_cast<const Digits*>(&node)) text += digits->text + "|";
    for (auto& child : node.children()) read(*child, text);
}

std::string spokenWords() {
    auto* bubble = shownWindow("Bubble");
    return bubble ? dynamic_cast<Label&>(*findNode(bubble, "text")).text : "";
}

class Buyer {
public:
    Buyer(const LifeStage& life, int seed) : walk(life, seed) {
        walk.onTap = [this](const Button& button) { look(button); };
        walk.afterTap = [this] { listen(); };
        walk.game.onRefusal = [this](M request, int code) { judge(request, code); };
    }
    Walk walk;
    std::map<std::pair<std::string, int>, std::string> faults;  // by control and code: how it came to that

private:
    void look(const Button& button) {
        if (auto* bubble = shownWindow("Bubble")) bubble->hide(false);
        std::string place = placeOf(button);
        if (place == "MessageBox/right") return;  // he stands by what he has tapped before
        control = place;
        grey = isGrey(button);
        partIsGrey = isPartGrey(button);
        priceIsRed = isPriceRed(button);
        tapped = true;
        asked = walk.game.asked.size();
        window = frontWindow();
        words.clear();
        const Node* around = button.parent();
        read(dynamic_cast<const qoBaseWnd*>(around) ? button : *around, words);
    }

    // What a tap has said that neither asks the server nor leads anywhere can only be why it doesn't.
    void listen() {
        std::string says = spokenWords();
        if (!std::exchange(tapped, false) || says.empty() || grey || partIsGrey || priceIsRed) return;
        if (walk.game.asked.size() > asked || frontWindow() != window) return;
        if (!isFair(control, says)) faults.try_emplace({control, 0}, fmt::format("says \"{}\", after {}", says, walk.trail));
    }

    void judge(M request, int code) {
        if (walk.trail.starts_with('@') && walk.trail.find('>') == std::string::npos) control = walk.trail;
        bool isNews = std::ranges::any_of(onlyTheServerKnows, [&](auto& known) { return known.request == request && known.code == code; });
        bool isShort = code == EErrorCode::NotEnoughItem || code == EErrorCode::NotEnoughMoney;
        if (grey || isNews || std::ranges::count(shortages, code) || (isShort && priceIsRed)) return;
        int64_t now = int64_t(serverTime()) + serverZone();
        faults.try_emplace(
            {control, code}, fmt::format("{} is refused with \"{}\", on day {} at {:02}:{:02}, beside \"{}\", after {}", nameOf(request),
                                         errorText(code), now / 86400, now / 3600 % 24, now / 60 % 60, words, walk.trail));
    }

    std::string control, words;
    bool grey = false, partIsGrey = false, priceIsRed = false, tapped = false;
    size_t asked = 0;                   // before the tap,
    const qoBaseWnd* window = nullptr;  // and in front then
};

// ---- What is closed for a while says so

Value pointsOf(int area) { return sharedByAll("MineWar")[area]["Points"]; }

// He stands before a point of another server, which somebody holds, when something happens.
template <void (*happens)(Shaken& game)> void whileHeRaids(Shaken& game) {
    ASSERT_TRUE(game.follow("@minecross btnServer servers/1/row"));
    transact([] { pointsOf(2)[2].set("Slots", Value::list({Value{{"Id", firstPerson}}})); });
    ASSERT_TRUE(game.follow("point3/touch"));
    happens(game);
    game.pass(3);
}
void threeHoursPass(Shaken&) { moveClock(3 * 3600'000); }
void heLosesHisPoint(Shaken& game) {
    transact([&] {
        for (Value point : pointsOf(game.player->server()))
            for (int i = point["Slots"].size(); i--;)
                if (point["Slots"][i]["Id"].num() == game.player->id()) point["Slots"].remove(i);
    });
}
void theCapitalFalls(Shaken&) {
    constexpr int Capital = 13;
    transact([] { pointsOf(2)[Capital - 1].set("BreakRepairTm", serverTime() + 1200); });
}

void heHasFoughtAllDay(Shaken& game) {
    transact([&] {
        auto fighter = playerOf(game.player->id());
        Value mines = fighter->own("MineWar"), cross = fighter->data["CrossServer"];
        mines.set("AttackNum", 0);
        mines.set("AttackRecoverTm", serverTime() + 3600);
        cross.set("MatchNum", 0);
        cross.set("MatchRecoverTm", serverTime() + 3600);
        fighter->today("CrossServer").set("Combats", 2);
        fighter->today("CrossServer").set("Climbs", 5);
        for (auto* contest : {"ForKing", "LegionDispute"}) fighter->today(contest).set("Fights", 5);
    });
    game.pass(3);
}

void heStandsOnTheLadder(Shaken& game) {
    transact([&] {
        Value cross = playerOf(game.player->id())->data["CrossServer"];
        cross.set("DanGrading", 52);
        cross.set("FightType", ECrossServerFightType::LadderRace);
    });
    game.pass(3);
}

void heHasClimbedAllDay(Shaken& game) {
    heStandsOnTheLadder(game);
    heHasFoughtAllDay(game);
}

template <int count> void turnCards(Shaken& game) {
    transact([&] {
        Value turned = playerOf(game.player->id())->today("ShopKingCards");
        for (int card = 1; card <= count; card++) turned.set(std::to_string(card), {{"ShopIndex", card}});
    });
}

void heHasDrunkAllDay(Shaken& game) {
    transact([&] {
        auto guest = playerOf(game.player->id());
        guest->today("NormalBar").set("Free", 5);
        guest->data["Wealth"].set("BarCard", 0);
    });
    game.pass(3);
}

void heHasRaidedVillagesAllDay(Shaken& game) {
    transact([&] {
        Value today = playerOf(game.player->id())->today("Maze");
        today.set("Bought", 5);
        today.set("Combats", 11);
    });
}

void leaveLegion(Shaken& game) {
    WS_Legion_GetMembers_Req();
    game.pass(0.5);
    Value heir = kLegionHandler->legionMemberDetail["MemberList"][1]["PlayerBaseInfo"]["PlayerId"];
    WS_LegionManage_OfficeSet_Req(heir.whole(), ELegionOffice::Leader);
    WS_Legion_Quit_Req();
    game.settle();
}

void heHasUsedUpHisThings(Shaken& game) {
    transact([&] {
        auto owner = playerOf(game.player->id());
        owner->data.set("BagItemList", Value::list());
        for (Value hero : owner->data["HeroList"]) hero["HeroSubInfo"].set("SkillPoint", 0);
    });
    game.pass(3);
}

void hisHeroesAreAsHighAsHe(Shaken& game) {
    transact([&] {
        auto lord = playerOf(game.player->id());
        for (Value hero : lord->data["HeroList"]) hero["HeroBaseInfo"].set("Level", lord->data["BaseInfo"]["Level"]);
    });
    game.pass(3);
}

struct Closed {
    const char* name;
    double days, hour;  // from the fixture's Wednesday, 3 June 2026
    const char *route, *says;
    void (*before)(Shaken& game) = nullptr;
};
constexpr Closed closed[] = {
    {"Pills", 0, 12, "@hero_levelup pills/0/btnFrame", "角色等级不能超过玩家等级", hisHeroesAreAsHighAsHe},
    {"NoPills", 0, 12, "@hero_levelup pills/0/btnFrame", "此经验药已用完", heHasUsedUpHisThings},
    {"Skills", 0, 12, "@hero_skill skills/0/btnAddUp", "角色技能点不足", heHasUsedUpHisThings},
    {"Holes", 0, 12, "@equip_emchant hole1/frame yes", "金刚钻不足", heHasUsedUpHisThings},
    {"Quiz", 0, 12, "@activity tabs/3/open btnSure", "请选择"},
    {"KingRoadLevels", 23, 12, "@kingroad btnBuyLevel btnBuy", "本期霸王之业已经结束，请等待下一期"},
    {"KingRoadPass", 23, 12, "@kingroad btnActive btnActive", "本期霸王之业已经结束，请等待下一期"},
    {"KingRoadTasks", 23, 12, "@kingroad tab2 tasks/1/btnRefresh", "本期霸王之业已经结束，请等待下一期"},
    {"KingRoadOnlyTask", 0, 13, "@kingroad tab2 tasks/0/btnRefresh", "此处没有其他任务可以更换"},
    {"Merchant", 3, 12, "@world_shop", "商人不在此地，请在世界地图上寻访"},
    {"Tower", 1, 4, "@pata btnFight", "夜间休整中，清晨5点重新开放"},
    {"Tomb", 1, 4, "@bgz hole1/casket", "夜间休整中，清晨5点重新开放"},
    {"LegionBosses", 5, 12, "@legion_boss fight", "周一休战，明日再来挑战"},
    {"RaidAfterHours", 0, 12, "btnDestroy", "不在挑战时间内", whileHeRaids<threeHoursPass>},
    {"RaidWithoutAHome", 0, 12, "btnDestroy", "占领地块后才能进入其他服务器", whileHeRaids<heLosesHisPoint>},
    {"RaidOnTheFallen", 0, 12, "btnDestroy", "该服务器保护中,无法进入", whileHeRaids<theCapitalFalls>},
    {"RaidWithoutActions", 0, 12, "btnDestroy", "行动力不足", whileHeRaids<heHasFoughtAllDay>},
    {"MineWithoutActions", 0, 12, "@minecross point13/touch fight", "行动力不足", heHasFoughtAllDay},
    {"NoMatchLeft", 0, 12, "@kuafuzhan btnRandom", "挑战次数已用完", heHasFoughtAllDay},
    {"NoAppointmentLeft", 0, 12, "@kuafuzhan btnAppoint", "挑战次数已用完", heHasFoughtAllDay},
    {"NoClimbLeft", 0, 12, "@kuafuzhan btnRight btnRight btnRight btnRight place6/fight", "挑战次数已用完", heHasClimbedAllDay},
    {"NoClimbToReset", 0, 12, "@kuafuzhan btnReset", "挑战次数满，不用重置", heStandsOnTheLadder},
    {"NoPursuitLeft", 0, 12, "@forking fight", "可追击次数不足", heHasFoughtAllDay},
    {"NoDisputeLeft", 0, 12, "@legion dispute fight", "剩余攻击次数不足", heHasFoughtAllDay},
    {"EmperorsCards", 0, 12, "@world node1/btn btnBuyCount", "没有更多牌子可翻了", turnCards<8>},
    {"EmperorsLastCard", 0, 12, "@world node1/btn cards/7/card", "次数不足", turnCards<7>},
    {"DrawWithoutTokens", 0, 12, "@pub draws/0/btnPub", "募兵令不足", heHasDrunkAllDay},
    {"NoVillageLeft", 0, 12, "@maze village1", "挑战次数已用完", heHasRaidedVillagesAllDay},
    {"ServersAfterHours", 0, 15, "@minecross btnServer servers/1/row", "不在挑战时间内"},
    {"OwnLegionsRaceRanks", 0, 12, "@forking rank members", "未加入军团", leaveLegion},
};

struct Rest : testing::TestWithParam<Closed>, Shaken {};

TEST_P(Rest, IsToldBeforeAnythingIsAsked) {
    auto& [name, days, hour, route, says, before] = GetParam();
    moveClock(int64_t((days * 24 + hour - 12) * 3600'000));
    pass(3);
    if (before) before(*this);
    onRefusal = [](M request, int code) { ADD_FAILURE() << nameOf(request) << " " << code; };
    EXPECT_TRUE(follow(route)) << front();
    EXPECT_EQ(spokenWords(), says);
    std::string_view last(route);
    last.remove_prefix(last.rfind(' ') + 1);
    if (last.starts_with('@')) return;
    EXPECT_TRUE(isGrey(*findNode(frontWindow(), last))) << "it looks as if it could be done";
}

INSTANTIATE_TEST_SUITE_P(Offers, Rest, testing::ValuesIn(closed), [](const testing::TestParamInfo<Closed>& info) {
    return info.param.name;
});

// ---- The tests

struct Offers : testing::TestWithParam<Walker> {};

TEST_P(Offers, AreKept) {
    auto& life = lifeStages[size_t(std::get<0>(GetParam()))];
    bool isLong = std::getenv("GAME_LONG");
    Buyer buyer(life, std::get<1>(GetParam()));
    buyer.walk.go(isLong ? 3000 : 250);
    for (auto& [fault, how] : buyer.faults) ADD_FAILURE() << fault.first << " " << fault.second << "\n" << how;
}

INSTANTIATE_TEST_SUITE_P(Journey, Offers, testing::ValuesIn(walkers(0, 2)), nameOfWalker);

}
