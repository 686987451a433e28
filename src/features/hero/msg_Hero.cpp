/*
 * Sends the player's requests about heroes and handles the answers. A request packs its arguments
 * and sends them; a static Ack object ties a message id to its handler. Most handlers first pass
 * the answer to apply, which updates the player's data, and then play an effect, open a window or
 * send an event, so that whatever redraws finds the new state. Where a handler or a window must
 * know which hero was meant, the request notes him beforehand. Some blocks of game data are
 * replaced whole instead.
 */
#include "msg_Hero.h"
#include "client/core/events.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/messages.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "features/tavern/tavern.h"
#include "features/tips/tips.h"
#include "qoHeroHandler.h"
#include "rules/common/constants.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"

static void apply(const Value& ack) { g_Self->kDataChange.update(ack); }
// The data comes first, so that what lies behind the effect is already up to date.
static void applyAndPlay(const Value& ack, const char* effect) {
    apply(ack);
    showEffectUIPlayWnd(effect);
}
// The block has the same name in the answer and in g_GameData. It is exchanged as a whole: fields
// that the answer leaves out are gone afterwards.
static void replace(const char* block, const Value& ack) { g_GameData.set(block, ack["RetData"][block]); }

// A new hero is shown before the roster has him.
void WS_HeroFrag_Compose_Req(int hero, const Call& closed) {
    kHeroHandler->lastTemplateId = hero;
    // Set at every request, even to an empty call, so that the callback of an earlier one is not
    // run for this hero.
    kHeroHandler->customHideCallback = closed;
    send(MSG_ID::WS_HeroFrag_Compose_Req, {{"TemplateId", hero}});
}
static Ack composed(MSG_ID::WS_HeroFrag_Compose_Ack, [](const Value& ack) {
    // Taking the id out and leaving 0 means that a further answer without a new request opens no
    // window.
    if (int hero = std::exchange(kHeroHandler->lastTemplateId, 0); hero > 0)
        showPubGetHeroWnd({{"Id", hero}, {"bHave", false}}, kHeroHandler->customHideCallback);
    apply(ack);
    sendEvent(Event_WS_HeroFrag_Compose_Ack);
});

void WS_SyncData_HeroList_Req() { send(MSG_ID::WS_SyncData_HeroList_Req); }
// The full list goes to the hero handler, not through apply like the changes that other answers
// bring.
static Ack synchronized(MSG_ID::WS_SyncData_HeroList_Ack, [](const Value& ack) {
    kHeroHandler->updateHeroList(ack["RetData"]["HeroList"]);
});

void WS_Hero_Upgrade_Req(int hero, int item, int count) {
    send(MSG_ID::WS_Hero_Upgrade_Req, {{"HeroTid", hero}, {"ItemTid", item}, {"Count", count}});
}
void WS_Hero_FastUpgrade_Req(int hero) { send(MSG_ID::WS_Hero_FastUpgrade_Req, {{"HeroTid", hero}}); }
static void upgraded(const Value& ack) {
    apply(ack);
    // Experience that does not reach the next level changes the data without an effect. An UpLevel
    // of 3 still plays it once.
    if (ack["RetData"]["UpLevel"].num() > 0) showEffectUIPlayWnd(UI_EFFECT_SHENGJI_SUC);
}
// Feeding one item and feeding at once differ in the request alone; the answers share a handler.
static Ack fed(MSG_ID::WS_Hero_Upgrade_Ack, upgraded), fedAll(MSG_ID::WS_Hero_FastUpgrade_Ack, upgraded);

void WS_Hero_UpgradeSatisfy_Req(int dessert, int hero, EUpSatisfyActType type) {
    // For the fast kind the dessert is sent as 0, whatever the caller passed.
    send(MSG_ID::WS_Hero_UpgradeSatisfy_Req,
         {{"DessertTemplateId", type == EUpSatisfyActType::Fast ? 0 : dessert}, {"HeroTemplateId", hero}, {"ActionType", type}});
}
static Ack satisfied(MSG_ID::WS_Hero_UpgradeSatisfy_Ack, apply);

// The windows that celebrate ask the handler whom the request was about.
static void growing(MSG_ID request, int hero) {
    // One slot, shared with the composing of heroes: it holds the hero of the latest request. The
    // handlers below do not clear it, so the window that celebrates can still read him.
    kHeroHandler->lastTemplateId = hero;
    send(request, {{"TemplateId", hero}});
}
void WS_Hero_UpgradeQuality_Req(int hero) { growing(MSG_ID::WS_Hero_UpgradeQuality_Req, hero); }
void WS_Hero_UpgradeStar_Req(int hero) { growing(MSG_ID::WS_Hero_UpgradeStar_Req, hero); }
void WS_Hero_AwakeUpgrade_Req(int hero) { growing(MSG_ID::WS_Hero_AwakeUpgrade_Req, hero); }
static Ack advanced(MSG_ID::WS_Hero_UpgradeQuality_Ack, [](const Value& ack) {
    apply(ack);
    // Quality and stars share this window; the tab tells it which of the two has grown.
    showHeroStarUpWnd(EHeroDetailTab::Phase);
});
static Ack starred(MSG_ID::WS_Hero_UpgradeStar_Ack, [](const Value& ack) {
    apply(ack);
    showHeroStarUpWnd(EHeroDetailTab::StarUp);
});
static Ack awakened(MSG_ID::WS_Hero_AwakeUpgrade_Ack, [](const Value& ack) {
    apply(ack);
    showAwakeSuccessWnd();
});

void WS_Hero_UpgradeSkill_Req(int hero, int slot, int toLevel) {
    send(MSG_ID::WS_Hero_UpgradeSkill_Req, {{"TemplateId", hero}, {"Index", slot}, {"ToLevel", toLevel}});
}
static Ack learnt(MSG_ID::WS_Hero_UpgradeSkill_Ack, [](const Value& ack) { applyAndPlay(ack, UI_EFFECT_SHENGJI_SUC); });

void WS_Hero_Xilian_Req(int hero, int type, int count) {
    Value request{{"TemplateId", hero}, {"Type", type}};
    // A count of 0 is left out of the message, not sent as 0.
    if (count) request.set("Count", count);
    send(MSG_ID::WS_Hero_Xilian_Req, request);
}
static Ack refined(MSG_ID::WS_Hero_Xilian_Ack, [](const Value& ack) { applyAndPlay(ack, UI_EFFECT_XIULIAN_SUC); });

// Kept apart from lastTemplateId, so a breakthrough does not change the hero that the celebrating
// windows ask for.
static int breakingThrough = 0;
void WS_Hero_Tupo_Req(int hero) {
    breakingThrough = hero;
    send(MSG_ID::WS_Hero_Tupo_Req, {{"TemplateId", hero}});
}
static Ack brokenThrough(MSG_ID::WS_Hero_Tupo_Ack, [](const Value& ack) {
    applyAndPlay(ack, UI_EFFECT_TUPO_SUC);
    // The answer's handler finds the hero by the id noted at the request; an id that the table
    // lacks gives null and no voice. The voice goes by his avatar, not by his hero id.
    if (auto* hero = qoHeroTable.find(breakingThrough)) g_Audio.playVoice(hero->avatarId, ESoundType::E_GET);
});

void WS_Hero_Cast_Req(int hero, int index) { send(MSG_ID::WS_Hero_Cast_Req, {{"TemplateId", hero}, {"Index", index}}); }
static Ack cast(MSG_ID::WS_Hero_Cast_Ack, [](const Value& ack) { applyAndPlay(ack, UI_EFFECT_ZHUZAO_SUC); });

void WS_Hero_ExchangeFate_Req(int hero, int from, int to) {
    send(MSG_ID::WS_Hero_ExchangeFate_Req, {{"TemplateId", hero}, {"FateIdRes", from}, {"FateIdDes", to}});
}
static Ack fated(MSG_ID::WS_Hero_ExchangeFate_Ack, apply);

void WS_Hero_PutOnPartner_Req(int index, int hero, int partner) {
    send(MSG_ID::WS_Hero_PutOnPartner_Req, {{"Index", index}, {"HeroTemplateId", hero}, {"PartnerTemplateId", partner}});
}
void WS_Hero_PutDownPartner_Req(int index, int hero) {
    send(MSG_ID::WS_Hero_PutDownPartner_Req, {{"Index", index}, {"HeroTemplateId", hero}});
}
// Shared by putting a partner on and taking one off. The event comes after apply, so its listeners
// read the new partners.
static void partnered(const Value& ack) {
    apply(ack);
    sendEvent(Event_Update_HeroPartner);
}
static Ack partnerCame(MSG_ID::WS_Hero_PutOnPartner_Ack, partnered), partnerLeft(MSG_ID::WS_Hero_PutDownPartner_Ack, partnered);

void WS_Hero_FashionSelect_Req(int hero, int fashion) {
    send(MSG_ID::WS_Hero_FashionSelect_Req, {{"TemplateId", hero}, {"FashionId", fashion}});
}
static Ack dressed(MSG_ID::WS_Hero_FashionSelect_Ack, [](const Value& ack) {
    apply(ack);
    // The fashion is part of the applied data by now; windows that listen can redraw at once.
    sendEvent(Event_Update_HeroFashionWear);
});

void WS_Hero_Knowledge_Req(int hero, int type) { send(MSG_ID::WS_Hero_Knowledge_Req, {{"TemplateId", hero}, {"Type", type}}); }
static Ack studied(MSG_ID::WS_Hero_Knowledge_Ack, apply);

// The slots are passed on just as the caller built them, while the swap below takes two hero ids.
void WS_Hero_WearEquip_Req(const Value& from, const Value& to) {
    send(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", from}, {"DstSlot", to}});
}
void WS_Hero_SwapEquip_Req(int from, int to) { send(MSG_ID::WS_Hero_SwapEquip_Req, {{"SrcHero", from}, {"DstHero", to}}); }
void WS_Hero_FastUpgradeEquip_Req(int hero) { send(MSG_ID::WS_Hero_FastUpgradeEquip_Req, {{"TemplateId", hero}}); }
static Ack worn(MSG_ID::WS_Hero_WearEquip_Ack, apply), swapped(MSG_ID::WS_Hero_SwapEquip_Ack, apply);
static Ack forged(MSG_ID::WS_Hero_FastUpgradeEquip_Ack, [](const Value& ack) { applyAndPlay(ack, UI_EFFECT_SHENGJI_SUC); });

void WS_HeroComment_AddComment_Req(int hero, std::string_view content) {
    send(MSG_ID::WS_HeroComment_AddComment_Req, {{"HeroTemplateId", hero}, {"Content", content}});
}
void WS_HeroComment_Thumb_Req(int hero, const Value& comment) {
    send(MSG_ID::WS_HeroComment_Thumb_Req, {{"HeroTemplateId", hero}, {"UUID", comment}});
}
void WS_HeroComment_PullComment_Req(int hero) {
    // LastRecordTm is fixed at 0, so each pull asks from the same point; its answer replaces the
    // list and does not extend it.
    send(MSG_ID::WS_HeroComment_PullComment_Req, {{"HeroTemplateId", hero}, {"LastRecordTm", 0}});
}
static Ack commented(MSG_ID::WS_HeroComment_AddComment_Ack, [](const Value& ack) {
    // With any other result nothing is added and no event is sent, so the list on the screen stays
    // as it was.
    if (ack["RetData"]["Result"].num() != 1) return;
    // The comment is taken from the answer, so the list is complete without another pull.
    kHeroHandler->addHeroCommentToList(ack["RetData"]["Comment"]);
    sendEvent(Event_Update_HeroComment);
});
static Ack liked(MSG_ID::WS_HeroComment_Thumb_Ack, [](const Value&) {});  // the comment has counted it already
static Ack pulled(MSG_ID::WS_HeroComment_PullComment_Ack, [](const Value& ack) {
    // The list is exchanged whole, so comments added one by one since the last pull remain only if
    // the answer contains them.
    kHeroHandler->heroCommentList = ack["RetData"]["CommentList"];
    sendEvent(Event_Update_HeroComment);
});

void WS_Temple_Upgrade_Req(int room, const Value& fragments) {
    send(MSG_ID::WS_Temple_Upgrade_Req, {{"RoomType", room}, {"FragList", fragments}});
}
static Ack sacrificed(MSG_ID::WS_Temple_Upgrade_Ack, [](const Value& ack) {
    replace("TempleInfo", ack);  // first: the heroes' red point goes by it
    apply(ack);
    showBubble("成功祭祀");
    // Last, when both the temple block and the player's data are new, as a listener may read
    // either.
    sendEvent(Event_Temple_Upgrade);
});

void WS_HeroSoul_Buy_Req(int hall, int position, int soul) {
    send(MSG_ID::WS_HeroSoul_Buy_Req, {{"HallId", hall}, {"Position", position}, {"HeroSoulId", soul}});
}
static Ack lit(MSG_ID::WS_HeroSoul_Buy_Ack, [](const Value& ack) {
    apply(ack);
    replace("HeroSoulHallInfo", ack);
    // Must follow replace: the red point is worked out again after the hall has its new state, and
    // the event goes out when both are done.
    kRedPointHandler->refreshHeroSoulHall();
    showEffectUIPlayWnd(UI_EFFECT_JIHUO_SUC);
    sendEvent(Event_HeroSoulHall_Ack);
});

void WS_HeroSoul_GetInfo_Req() { send(MSG_ID::WS_HeroSoul_GetInfo_Req); }
static Ack hallSeen(MSG_ID::WS_HeroSoul_GetInfo_Ack, [](const Value& ack) {
    // Just the hall block is taken here; this answer does not go through apply. Buying sends the
    // same event, so one listener serves both.
    replace("HeroSoulHallInfo", ack);
    sendEvent(Event_HeroSoulHall_Ack);  // the window may be open already
});
