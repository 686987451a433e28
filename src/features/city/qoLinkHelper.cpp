#include "qoLinkHelper.h"
#include "city.h"
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "features/activity/activity.h"
#include "features/arena/arena.h"
#include "features/bag/bag.h"
#include "features/campaign/campaign.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/chat/chat.h"
#include "features/chat/qoChatHandler.h"
#include "features/cross/cross.h"
#include "features/equip/equip.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/friends/friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gmactivity/gmactivity.h"
#include "features/gods/gods.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/kingroad/kingroad.h"
#include "features/kingroad/qoKingRoadHandler.h"
#include "features/legion/legion.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "features/lineup/lineup.h"
#include "features/maze/maze.h"
#include "features/minewar/minewar.h"
#include "features/office/office.h"
#include "features/shop/shop.h"
#include "features/task/task.h"
#include "features/tavern/tavern.h"
#include "features/tech/tech.h"
#include "features/temple/temple.h"
#include "features/tower/qoPataHandler.h"
#include "features/trial/msg_HeroTrial.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/worldmap.h"
#include "qoFunHelper.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/souls.h"
#include "rules/legion/qoLegionTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <algorithm>
#include <fmt/core.h>

// ---- Heroes and their equipment

static Value openHero(EHeroDetailTab tab = 0) {  // the first of the line-up; none when it is empty
    Value heroes = Value::list();
    for (auto& hero : kHeroHandler->getWorkHeros()) heroes.add(hero);
    if (heroes.size()) showHeroDetailWnd(heroes[0], heroes, EHeroTabType::Battle, tab);
    return heroes[0];
}

static void openHeroLevel() {
    if (Value hero = openHero()) showHeroDetailAddExpWnd(hero);
}

static void openHeroFashion() {
    if (Value hero = openHero()) showHeroFashionWnd(hero["HeroBaseInfo"]["TemplateId"].num());
}

// A weapon, or else armour, or else the best piece.
template <class Kind, class Quality> static Value choose(const Value& pieces, Kind kindOf, Quality qualityOf) {
    for (int kind : {EEquipType::Weapon, EEquipType::Armor})
        for (Value piece : pieces)
            if (kindOf(piece) == kind) return piece;
    Value best;
    for (Value piece : pieces)
        if (!best || qualityOf(piece) > qualityOf(best)) best = piece;
    return best;
}

static void openEquip(EEquipForgeTab tab) {
    for (auto& hero : kHeroHandler->getWorkHeros()) {
        Value worn = choose(
            hero["EquipList"], [](const Value& e) { return e["EEquipType"].num(); },
            [](const Value& e) { return e["Equip"]["Quality"].num(); });
        if (worn) return showEquipDetailWnd(worn["Equip"], hero["HeroBaseInfo"]["TemplateId"].num(), tab);
    }
    showBagWnd();
    Value piece = choose(
        g_GameData["BagEquipList"], [](const Value& e) { return qoItemTable[e["TemplateId"].num()].subType; },
        [](const Value& e) { return e["Quality"].num(); });
    if (piece) showEquipDetailWnd(piece, 0, tab);
}

static void openSoul() {
    for (auto& hall : qoHeroSoulHallTable)
        if (g_GameData["HeroSoulHallInfo"]["HeroSoulHallList"].find("HallId", hall.id)) return showHeroSoulView(hall.id);
    showHeroSoulHall();
    showBubble("请先点亮一个将魂");
}

static void openGodSkill() {
    showGodWnd();
    if (Value skill = g_GameData["GodInfo"]["SkillList"][0]) showGodSkillUpWnd(skill);
}

// ---- Campaign and trials

static void openFirstChapter() { showWarForce(ELevelType::Normal, 1); }

template <int type> static void openTrialByType() {
    kHeroTrialHandler->openHeroTrial();
    if (kHeroTrialHandler->getLeftTrialNumByType(type).limit == 0) return showBubble("今日不开放");
    showHeroTrialDetailWnd(type);
}

static void openKingRoad() {
    int level = kKingRoadHandler->levelLimit;
    if (g_Self->getLevel() < level) return showBubble(fmt::format("霸王之业{}级开启", level));
    showKingRoadWnd();
}

// ---- The world map

static void openWorld() {
    hideBeStrongWnd();
    showWorld();
}

template <int node> static void openWorldRes() {
    openWorld();
    kWorldHandler->openWorldInfoRes(node);
}

static void openWorldTask() {
    constexpr int FirstTaskNode = 11;
    openWorld();
    Value task = kWorldHandler->getWorldTaskInfoById(FirstTaskNode);
    if (task || !kWorldHandler->worldInfo) showWorldTaskWnd(task);  // a map that is still on its way will bring it
}

// ---- The legion

static void openLegion() {
    hideBeStrongWnd();
    if (g_Self->hasLegion()) showLegionSceneWnd();
    else showLegionNoWnd();
}

static void openInLegion(ELegionTechType tech, void (*show)(), const char* refusal) {
    openLegion();
    if (!g_Self->hasLegion()) return;
    auto enter = [=] {
        int level = qoLegionTechTable.getUnlocak(tech);
        if (kLegionHandler->level() < level) showBubble(std::to_string(level) + refusal);
        else if (shownWindow("LegionScene")) show();  // he may have gone on while the answer was on its way
    };
    if (kLegionHandler->legionDetail) enter();
    else kLegionHandler->onceKnown = enter;  // the scene has asked for it
}

// ---- Across servers

static void seen(ECSType type) {
    kSetHandler->setCSFirstRedType(type);
    refreshCSRedState();
}

static void openOffice() {
    int level = qoFunctionUnlockTable[EFuncType::CrossServer].requireLevel;
    if (g_Self->getLevel() < level) return showBubble(fmt::format("玩家{}级开启【官职】", level));
    showOfficeWnd();
}

static void openWorship() {
    if (!qoFunHelper::isBuildingLockAndTip(EBuildingType::Worship)) showCSWorshipWnd();
}

static void openCrossServer() {
    seen(ECSType::Crossserver);
    enterCrossServer();
}

// ---- Others

static void openTimeHero() {
    if (g_GameData["ActivityGm"]["LimitTimeHero"].size()) showTimeHeroListWnd();
    else showBubble("不在玩法开启时间内");
}

static void openVipFirst() {
    if (g_GameData["VipInfo"]["FirstBuy"]["State"].num() == 2) showBubble("首充大礼包已领取");
    else showFirstRechargeWnd();
}

static void openChatGift() {
    kChatHandler->notifyChat = false;
    if (qoFunHelper::isLockAndTip(EFuncType::Chat)) return;
    hideGmActivityWnd();
    showChatAndHorn();
}

// ---- All names, in order

namespace {
struct Link {  // lock: the feature that must be open
    std::string_view name;
    void (*open)();
    int lock = 0;
};
constexpr Link links[] = {
    {"activity", [] { showActivityWnd(EActivityType::Vip); }},
    {"arena", showArenaWnd, EFuncType::Arena},
    {"arenashop", [] { showShopWnd(EShopTab::Arena); }, EFuncType::Shop},
    {"bagualu", showEquipDecompose, EFuncType::Smelt},
    {"bgz", [] { kYuanzhengHandler->openYuanzheng(); }},
    {"chat", showChat},
    {"chatgift", openChatGift},
    {"csworship", openWorship},
    {"cuilian", showBagWnd},
    {"daily", [] { showTaskWnd(ETaskType::Daily); }, EFuncType::DailyTask},
    {"desire", [] { showActivityWnd(EActivityType::Desire); }},
    {"eliteLevel", [] { showWarPath(ELevelType::Elite); }, EFuncType::EliteLevel},
    {"equip", showBagWnd},
    {"equipDecompose", showEquipDecompose, EFuncType::Smelt},
    {"equip_compose", [] { openEquip(EEquipForgeTab::Compose); }},
    {"equip_cuilian", [] { openEquip(EEquipForgeTab::Cuilian); }},
    {"equip_emchant", [] { openEquip(EEquipForgeTab::Emchant); }},
    {"equip_fate", [] { openEquip(EEquipForgeTab::Upgrade); }},
    {"equip_starup", [] { openEquip(EEquipForgeTab::StarUp); }},
    {"equip_upgrade", [] { openEquip(EEquipForgeTab::Upgrade); }},
    {"exchangeFood", [] { showGoldenTouch(EExchangeType::Food); }},
    {"exchangeGemOpenHole", [] { showGoldenTouch(EExchangeType::GemOpenHole); }},
    {"exchangeGold", [] { showGoldenTouch(EExchangeType::Gold); }},
    {"exchangeSkillBook", [] { showGoldenTouch(EExchangeType::SkillBook); }},
    {"exchangeTili", [] { showGoldenTouch(EExchangeType::Tili); }},
    {"fate", showHeroListWnd},
    {"forceTreasure",
     [] {
         openFirstChapter();
         showTreasureWnd(1, ELevelType::Normal);
     }},
    {"forking",
     [] {
         askForKing();
         showForKingWnd();
     },
     EFuncType::ForKing},
    {"formation", [] { showFormationWnd(); }},
    {"friend", [] { kFriendHandler->openFriend(); }, EFuncType::Friends},
    {"friend_boss", askFriendBoss, EFuncType::FriendsBoss},
    {"friendboss", askFriendBoss, EFuncType::FriendsBoss},
    {"fuling", showBagWnd},
    {"gmactivity", [] { showGmActivityWnd(); }},
    {"god_levelup",
     [] {
         showGodWnd();
         showGodLevelUpWnd();
     },
     EFuncType::God},
    {"god_skill", openGodSkill, EFuncType::God},
    {"god_starup",
     [] {
         showGodWnd();
         showGodStarUpWnd();
     },
     EFuncType::God},
    {"hero", showHeroListWnd},
    {"heroDecompose", showHeroDecompose, EFuncType::Smelt},
    {"heroSummon", [] { showActivityWnd(EActivityType::HeroSummon); }},
    {"hero_fashion", openHeroFashion},
    {"hero_fate", [] { openHero(EHeroDetailTab::Fate); }, EFuncType::Fate},
    {"hero_levelup", openHeroLevel},
    {"hero_phase", [] { openHero(EHeroDetailTab::Phase); }},
    {"hero_skill", [] { openHero(EHeroDetailTab::Skill); }},
    {"hero_star", [] { openHero(EHeroDetailTab::StarUp); }},
    {"herosoul_levelup", openSoul, EFuncType::HeroSoul},
    {"huilu", showHeroReset},
    {"kingroad", openKingRoad},
    {"kuafuzhan", openCrossServer, EFuncType::CrossServer},
    {"legion", openLegion, EFuncType::Legion},
    {"legion_battle",
     [] {
         if (g_Self->hasLegion() && warBaseInfo().isRecord()) hideBeStrongWnd();
         openLegionWar();
     }},
    {"legion_boss", [] { openInLegion(ELegionTechType::LegionBoss, showLegionBoss, "级军团开启军团Boss"); }, EFuncType::Legion},
    {"legion_donate", [] { openInLegion(ELegionTechType::LegionDonate, showLegionDonateWnd, "级军团开启"); }, EFuncType::Legion},
    {"legion_luckcat", [] { openInLegion(ELegionTechType::Treasure, showLegionLuckyCat, "级军团开启"); }, EFuncType::Legion},
    {"legion_party", [] { openInLegion(ELegionTechType::DinnerOpen, askLegionParty, "级军团开启军团宴会"); }, EFuncType::Legion},
    {"luckcat", [] { showActivityWnd(EActivityType::LuckCat); }},
    {"magic", showGodWnd, EFuncType::God},
    {"maze",
     [] {
         seen(ECSType::Maze);
         askMaze();
     },
     EFuncType::Maze},
    {"minecross",
     [] {
         hideBeStrongWnd();
         seen(ECSType::Minecross);
         showMineCrossScene();
     },
     EFuncType::MineWar},
    {"mysteryshop", [] { showShopWnd(EShopTab::Mystery); }, EFuncType::Shop},
    {"nightmareLevel", [] { showWarPath(ELevelType::Nightmare); }, EFuncType::NightmareLevel},
    {"normalLevel", [] { showWarPath(ELevelType::Normal); }},
    {"normalSweep",
     [] {
         constexpr int worthASweep = 10003;
         auto& now = kWarPathHandler->levelModes[ELevelType::Normal];
         openFirstChapter();
         showLevelDialog(ELevelType::Normal, 1, now.curForceId > 1 ? worthASweep : std::min(now.curLevelId, worthASweep));
     }},
    {"office", openOffice},
    {"pata", [] { kPataHandler->openPata(); }},
    {"pub", showPubWnd},
    {"purpleshop", [] { showShopWnd(EShopTab::Purple); }, EFuncType::Shop},
    {"robber", showRobberWnd},
    {"shop", [] { showShopWnd(); }, EFuncType::Shop},
    {"sign", [] { showActivityWnd(EActivityType::Sign); }},
    {"success", [] { showTaskWnd(ETaskType::Success); }, EFuncType::MainTask},
    {"suicong", showHeroListWnd},
    {"tech", [] { showTechWnd(ETechTab::Hero); }, EFuncType::Tech},
    {"tech_formation", [] { showTechWnd(ETechTab::Formation); }, EFuncType::Tech},
    {"tech_parter", [] { showTechWnd(ETechTab::Parter); }, EFuncType::Tech},
    {"temple", [] { showHeroTempleWnd(ETempleRoomType::Force); }, EFuncType::Temple},
    {"tili", [] { showActivityWnd(EActivityType::Tili); }},
    {"timehero", openTimeHero},
    {"trial", [] { kHeroTrialHandler->openHeroTrial(); }, EFuncType::Trial},
    {"trial_1", openTrialByType<1>, EFuncType::Trial},
    {"trial_2", openTrialByType<2>, EFuncType::Trial},
    {"trial_3", openTrialByType<3>, EFuncType::Trial},
    {"trial_4", openTrialByType<4>, EFuncType::Trial},
    {"trial_5", openTrialByType<5>, EFuncType::Trial},
    {"upstars", showBagWnd},
    {"vip", showVipBuyWnd},
    {"vipTequan", [] { showActivityWnd(EActivityType::VipDaily); }},
    {"vip_first", openVipFirst},
    {"wawaji", WS_Dolls_GetInfo_Req},
    {"world", openWorld, EFuncType::World},
    {"world_boss",
     [] {
         openWorld();
         showWorldBoss();
     },
     EFuncType::World},
    {"world_resexp", openWorldRes<20>, EFuncType::World},
    {"world_resgod", openWorldRes<21>, EFuncType::World},
    {"world_resgold", openWorldRes<22>, EFuncType::World},
    {"world_shop",
     [] {
         openWorld();
         showShopWorldWnd();
     },
     EFuncType::World},
    {"world_task", openWorldTask, EFuncType::World},
    {"xilian", showHeroListWnd},
    {"yaollingge", showHeroSoulHall, EFuncType::HeroSoul},
    {"zhuangbeijinjie", showBagWnd},
};
static_assert(std::ranges::is_sorted(links, {}, &Link::name));
}

static const Link* linkOf(std::string_view name) {
    auto link = std::ranges::lower_bound(links, name, {}, &Link::name);
    return link != std::end(links) && link->name == name ? link : nullptr;
}

void execLink(std::string_view name) {
    auto* link = linkOf(name);
    if (link && (!link->lock || !qoFunHelper::isLockAndTip(link->lock))) link->open();
}

bool isLinkClosed(std::string_view name) {
    auto* link = linkOf(name);
    return link && link->lock && qoFunHelper::isLockNoTip(link->lock);
}
