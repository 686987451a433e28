// Heroes, their equipment, the tavern and the line-up.
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"
#include "features/campaign/campaign.h"
#include "features/equip/equip.h"
#include "features/equip/forge.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/equip/smelter.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/windows/detail.h"
#include "features/hero/windows/heroDisplay.h"
#include "features/hero/windows/sections.h"
#include "features/lineup/lineup.h"
#include "features/rank/msg_Rank.h"
#include "features/tavern/tavern.h"
#include "features/temple/temple.h"
#include "features/tips/tips.h"
#include "rules/hero/fashion.h"
#include "rules/hero/souls.h"
#include "samples.h"
#include <algorithm>

// What they show stays the same, whatever has become better since: so a window can be compared with the same one opened earlier.
struct Subjects {
    // Template ids of the chosen heroes; 0 until again() has made its first choice. reserve serves
    // only HeroSwap.
    int hero = 0, reserve = 0;
    // Empty until samplePiece() has chosen, then a copy to fall back on.
    Value piece;
};
// Shared by the samples below, so that windows opened one after another show the same hero and the
// same piece.
static Handler<Subjects> subjects;

// The subject is a reference into the shared Subjects, and is written only when its hero isn't
// found. If 2002 was the best at the first call, 2002 is returned later too, even when best has
// become 4001. Should he no longer be there, the present best takes his place and is remembered.
static Value again(int& subject, const Value& best) {
    Value known = kHeroHandler->getHeroByTemplateId(subject);
    if (known) return known;
    subject = OwnHero(best).id;
    return best;
}

static Value strongestHero() {
    // The list comes sorted with the strongest in front. Without any hero the result is an empty
    // Value and nothing is remembered.
    auto heroes = kHeroHandler->getSortedHeros();
    return heroes.empty() ? Value() : again(subjects->hero, heroes.front());
}

static Value samplePiece() {
    if (subjects->piece) {
        // The remembered piece is looked up again by its EquipId, so that changes made to it
        // since, such as a higher level, are seen. If it isn't found, the remembered one is shown.
        Value known = kBagEquipHandler->getItemFromHeroBagByItemId(subjects->piece["EquipId"]);
        return known ? known : subjects->piece;
    }
    // Something to show for a player without equipment. It carries no EquipId, unlike pieces of
    // his own.
    Value finest = {{"TemplateId", 1031063}, {"Level", 1}, {"Quality", EItemQuality::Blue}};
    for (Value equip : g_GameData["BagEquipList"])
        if (equip["CLevel"].num() > finest["CLevel"].num()) finest = equip;
    // Stores the choice and returns it, so later calls take the branch at the top.
    return subjects->piece = finest;
}

// One award in the common form of type, id and count, for the tavern's samples.
static Value threeOf(int item) { return {{"Type", ECommonAwardType::Item}, {"Id", item}, {"Count", 3}}; }

// Entries that need a hero or a piece go through strongestHero() and samplePiece(); the others
// name fixed ids or take the first row of a table. An entry runs only when its window is asked
// for, so the choices are made then and not at start.
static const Sample samples[] = {
    {"DecomposeCountSelect",
     [] {
         // Twelve pieces are claimed here without a look into the player's own list.
         showDecomposeCountSelcetWnd({{"TemplateId", 1020301}, {"Count", 12}}, {});
     }},
    {"EquipDecomposeSelect", [] { showEquipDecomposeSelect({}, {}); }},
    {"GemsDecomposeSelect", [] { showGemsDecomposeSelect({}, {}); }},
    {"EquipResolve", [] { showEquipResolveWnd(samplePiece()); }},
    {"EquipDetail", [] { showEquipDetailWnd(samplePiece()); }},
    {"EquipGemTip", [] { showEquipGemTip({samplePiece()["EquipId"]}); }},
    {"GemsSelect", [] { showGemsSelect({samplePiece()["EquipId"]}); }},
    {"EquipXilian", [] { showXilianYesWnd(samplePiece(), 0); }},
    {"EquipSelect", [] { showEquipSelectWnd(2002, EEquipType::Weapon); }},
    {"EquipTips", [] { showEquipTipsWnd(samplePiece(), 0, EEquipType::Weapon); }},
    {"FragCompose",
     [] {
         Value frag{{"TemplateId", 1020301}, {"Count", 55}};
         // The fragments are put into the player's list only if he has none of this kind. The list
         // is then replaced as a whole, by this single entry of 55.
         if (!g_GameData["EquipFragList"].find("TemplateId", frag["TemplateId"])) g_GameData.set("EquipFragList", Value::list({frag}));
         showFragComposeWnd(frag, ELinkType::Equip);
     }},
    {"HeroAwake", [] { showHeroAwakeWnd(strongestHero()); }},
    {"HeroComment", [] { openComments(OwnHero(strongestHero()).id); }},
    {"HeroDetail", [] { showHeroDetailWnd(strongestHero(), heroesOf(EHeroTabType::Battle)); }},
    {"HeroAddExp", [] { showHeroDetailAddExpWnd(strongestHero()); }},
    {"EquipFateList", [] { showEquipFateListWnd(strongestHero(), EEquipType::Weapon); }},
    {"HeroSatisfy", [] { showHeroDetailSatisfyWnd(strongestHero()); }},
    {"HeroEquipSlotTips",
     [] {
         // The point is where the tip is to stand, as no slot was tapped that could give one.
         showHeroEquipSlotTips(OwnHero(strongestHero()), EEquipType::Mount, {140, 300});
     }},
    {"HeroExtraAttr", [] { showHeroExtraAttrWnd(strongestHero()); }},
    {"HeroFashion", [] { showHeroFashionWnd(4001); }},
    {"HeroFashionChange",
     [] {
         // Hero and fashion are read from the same row, so they belong together whatever the table
         // begins with.
         auto& fashion = *qoFashionTable.begin();
         showHeroFashionChangeWnd({{"TemplateId", fashion.heroTid}}, 0, fashion.fashionId, false);
     }},
    {"HeroFasionDetail", [] { showHeroFasionDetailWnd(*qoHeroFationHallTable.begin()); }},
    {"HeroFasionTip", [] { showHeroFasionTipWnd(qoFashionTable.begin()->fashionId); }},
    {"HeroSelect", [] { showHeroSelect({}); }},
    {"HeroSoulDetail", [] { showHeroSoulDetail(qoHeroSoulHallTable.getMinForceId(), 1); }},
    {"HeroSoulView", [] { showHeroSoulView(qoHeroSoulHallTable.getMinForceId()); }},
    {"HeroSoulList", [] { showHeroSoulList(qoHeroSoulHallTable.getMinForceId(), 1); }},
    {"HeroSoulRank",
     [] {
         // The window comes first and the ranking is asked for after, so it stands without waiting
         // for the server.
         showHeroSoulRank();
         WS_Rank_Comm_Req(ERankType::HeroSoul);
     }},
    {"HeroSwap", [] { showHeroSwapWnd(again(subjects->reserve, heroesOf(EHeroTabType::UnUse)[0]), strongestHero()); }},
    {"SkillDescTips", [] { showSkillDescTips(0, 20141, false, 2); }},
    {"Embattle", [] { showEmbattleLevel(ELevelType::Nightmare, 6, 60009); }},
    {"FormationTip", [] { showFormationTip(2006); }},
    {"PubGetHero",
     [] {
         // Only the Id is given; the window for a new hero below takes the same form.
         showPubGetHeroWnd({{"Id", 2002}});
     }},
    {"PubGetNewHero",
     [] {
         showPubGetNewHeroWnd({{"Id", 2002}});
     }},
    {"PubGetItem", [] { showPubGetItemWnd(threeOf(2040301)); }},
    {"PubGetTen",
     [] {
         Value awards = Value::list();
         // Ten different items, three of each, to fill all places of a tenfold draw.
         for (int item : {2040301, 2040201, 2050301, 2040601, 2040602, 2040603, 2040501, 2041701, 2040401, 2041501})
             awards.add(threeOf(item));
         showPubGetTenWnd(awards);
     }},
    {"HeroTempleSelect", [] { showHeroTempleSelectWnd(ETempleRoomType::Force); }},
};
