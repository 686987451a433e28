/*
 * Sends what the player asks about equipment, gems, smelting and heroes, and takes in the answers.
 * A request only builds its message and returns; the result arrives later at a static Ack object,
 * bound to its message id when the program starts. A handler first passes the answer to the
 * player's data and only then plays an effect, shows a bubble or sends an event, so whoever reacts
 * finds the new state. One thing is carried from request to answer: the id of the piece whose
 * holes are being rolled.
 */
#include "msg_Equip.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "forge.h"
#include "qoBagEquipHandler.h"
#include "rules/common/constants.h"

Value equipSlot(int hero, const Value& equipId) {
    // Hero 7 gives a Hero slot with HeroTid 7; 0 or less gives a Bag slot with HeroTid 0.
    return {{"SlotType", hero > 0 ? EEquipSlotType::Hero : EEquipSlotType::Bag}, {"HeroTid", hero > 0 ? hero : 0}, {"EquipId", equipId}};
}

static void apply(const Value& ack) { g_Self->kDataChange.update(ack); }

// What was gained shows after the effect.
static void applyAfter(const Value& ack, const char* effect) {
    // The delay is global, so it is raised for this one answer and put back to 0 at the end. Left
    // at 2, it would still hold for later answers.
    g_AwardShowDelayTime = 2;
    apply(ack);
    showEffectUIPlayWnd(effect);
    g_AwardShowDelayTime = 0;
}

void WS_Equip_Upgrade_Req(const Value& slot, int toLevel) { send(MSG_ID::WS_Equip_Upgrade_Req, {{"SrcSlot", slot}, {"ToLevel", toLevel}}); }
void WS_Equip_Cuilian_Req(const Value& slot, int item, int count) {
    send(MSG_ID::WS_Equip_Cuilian_Req, {{"ItemTid", item}, {"Count", count}, {"SrcSlot", slot}});
}
// There is no piece yet that a slot could name, so the template's id is sent.
void WS_Equip_Compose_Req(int equip) { send(MSG_ID::WS_Equip_Compose_Req, {{"TemplateId", equip}}); }
void WS_Equip_OpenHole_Req(const Value& slot) { send(MSG_ID::WS_Equip_OpenHole_Req, {{"SrcSlot", slot}}); }
void WS_Equip_GemSet_Req(const Value& slot, int hole, int gem) {
    send(MSG_ID::WS_Equip_GemSet_Req, {{"SrcSlot", slot}, {"Index", hole}, {"GemTid", gem}});
}
void WS_Equip_GemRemove_Req(const Value& slot, int hole) { send(MSG_ID::WS_Equip_GemRemove_Req, {{"SrcSlot", slot}, {"Index", hole}}); }
void WS_Equip_UpStar_Req(const Value& slot) { send(MSG_ID::WS_Equip_UpStar_Req, {{"SrcSlot", slot}}); }
void WS_Equip_QualityUpgrade_Req(const Value& slot) { send(MSG_ID::WS_Equip_QualityUpgrade_Req, {{"SrcSlot", slot}}); }

static Ack upgraded(MSG_ID::WS_Equip_Upgrade_Ack, [](const Value& ack) {
    apply(ack);
    showEffectUIPlayWnd(UI_EFFECT_SHENGJI_SUC);
});
static Ack tempered(MSG_ID::WS_Equip_Cuilian_Ack, [](const Value& ack) { applyAfter(ack, UI_EFFECT_CUILIAN_SUC); });
static Ack composed(MSG_ID::WS_Equip_Compose_Ack, [](const Value& ack) {
    apply(ack);
    sendEvent(Event_WS_Equip_Compose_Ack);
});
static Ack opened(MSG_ID::WS_Equip_OpenHole_Ack, [](const Value& ack) {
    apply(ack);
    showEffectUIPlayWnd(UI_EFFECT_JIEYIN_SUC);
});
static Ack gemSet(MSG_ID::WS_Equip_GemSet_Ack, [](const Value& ack) {
    apply(ack);
    showEffectUIPlayWnd(UI_EFFECT_FULING_SUC);
});
static Ack gemRemoved(MSG_ID::WS_Equip_GemRemove_Ack, apply);
static Ack advanced(MSG_ID::WS_Equip_QualityUpgrade_Ack, [](const Value& ack) {
    apply(ack);
    showEffectUIPlayWnd(UI_EFFECT_QIANGHUA_SUC);
});
// The answer is applied whatever its Result, so what a failed try has changed is kept too. Only
// Result 1 reads as success.
static Ack starred(MSG_ID::WS_Equip_UpStar_Ack, [](const Value& ack) {
    apply(ack);
    showBubble(ack["RetData"]["Result"].num() == 1 ? "升星成功" : "升星失败，幸运值已提升");
});

// Five holes of one shape are the best that can come.
static Value reshaped;
void WS_Equip_RefreshHole_Req(const Value& slot, const Value& equip) {
    // The answer's handler finds the piece by this id. There is room for one, so a further request
    // replaces it.
    reshaped = equip["EquipId"];
    send(MSG_ID::WS_Equip_RefreshHole_Req, {{"SrcSlot", slot}});
}
static Ack refreshed(MSG_ID::WS_Equip_RefreshHole_Ack, [](const Value& ack) {
    apply(ack);
    // The piece is looked up after the update, so the new shapes are counted and not the old ones.
    // It may lie in the bag or be worn by a hero, and the lookup covers both.
    if (!kBagEquipHandler->isEquipGemShapeSame(kBagEquipHandler->getItemFromHeroBagByItemId(reshaped))) return;
    showEffectUIPlayWnd(UI_EFFECT_WUKONG_SUC);
    disableXilian();
});

// ---- The smelter

void WS_Equip_Decompose_Req(const std::vector<DecomposeEntry>& what) {
    Value pieces = Value::list(), fragments = Value::list();
    for (auto& entry : what) {
        // Fragments are alike and go as a pair of template and count, say [501, 20]; a piece goes
        // by its own id, and its count is ignored. Any other kind would be taken for a piece, so
        // callers must pass only these two.
        if (entry.kind == DecomposeEntry::Fragment) fragments.add(Value::list({entry.equip["TemplateId"], entry.count}));
        else pieces.add(entry.equip["EquipId"]);
    }
    send(MSG_ID::WS_Equip_Decompose_Req, {{"EquipList", pieces}, {"FragList", fragments}});
}
void WS_Bag_GemCompose_Req(const std::vector<int>& gems) {
    Value list = Value::list();
    // There are no counts here, so a gem given twice must appear twice: 11, 11, 12 goes out as
    // three entries.
    for (int gem : gems) list.add(gem);
    send(MSG_ID::WS_Bag_GemCompose_Req, {{"ItemList", list}});
}
void WS_Bag_FastGemCompose_Req(int toLevel) { send(MSG_ID::WS_Bag_FastGemCompose_Req, {{"ToLevel", toLevel}}); }
void WS_HeroFrag_Decompose_Req(const std::vector<HeroFrags>& what) {
    Value list = Value::list();
    // The names bind by the order of the fields in HeroFrags, and the server gets the pair by
    // position. Swapping the fields would send the count as the hero.
    for (auto& [hero, count] : what) list.add(Value::list({hero, count}));
    send(MSG_ID::WS_HeroFrag_Decompose_Req, {{"FragList", list}});
}

// The event comes last, so listeners that read the bag again see it without what was melted. Both
// ways of composing gems end in the same event.
static void smelted(const Value& ack, Event event) {
    applyAfter(ack, UI_EFFECT_RONGLIAN_SUC);
    sendEvent(event);
}
static Ack equipMelted(MSG_ID::WS_Equip_Decompose_Ack, [](const Value& ack) { smelted(ack, Event_EquipDecomposeSuccess); });
static Ack heroMelted(MSG_ID::WS_HeroFrag_Decompose_Ack, [](const Value& ack) { smelted(ack, Event_HeroDecomposeSuccess); });
static Ack gemsMelted(MSG_ID::WS_Bag_GemCompose_Ack, [](const Value& ack) { smelted(ack, Event_GemsDecomposeSuccess); });
static Ack allGemsMelted(MSG_ID::WS_Bag_FastGemCompose_Ack, [](const Value& ack) { smelted(ack, Event_GemsDecomposeSuccess); });

// ---- Heroes who start anew, or teach another

void WS_Hero_CalcReset_Req(int hero, int diamond) { send(MSG_ID::WS_Hero_CalcReset_Req, {{"TemplateId", hero}, {"Diamond", diamond}}); }
// Carries the same hero and diamonds as the CalcReset request; only the message id tells them
// apart.
void WS_Hero_ConfirmReset_Req(int hero, int diamond) {
    send(MSG_ID::WS_Hero_ConfirmReset_Req, {{"TemplateId", hero}, {"Diamond", diamond}});
}
void WS_Hero_Chuangong_Req(int from, int to) { send(MSG_ID::WS_Hero_Chuangong_Req, {{"SrcHero", from}, {"DstHero", to}}); }

static Ack reset(MSG_ID::WS_Hero_ConfirmReset_Ack, [](const Value& ack) {
    apply(ack);
    sendEvent(Event_HeroResetSuccess);
});
static Ack taught(MSG_ID::WS_Hero_Chuangong_Ack, [](const Value& ack) {
    apply(ack);
    showEffectUIPlayWnd(UI_EFFECT_CHUANGONG_SUC);
    sendEvent(Event_HeroChuangongSuccess);
});
