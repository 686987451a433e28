// The legion's bosses: their chain, the halos bought before a fight, who has hurt one most and what that brings, and a fight's end.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/fit.h"
#include "client/ui/heldCard.h"
#include "client/ui/qoIconHelper.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/settlement.h"
#include "features/items/ItemStrip.h"
#include "features/items/needs.h"
#include "features/lineup/embattle.h"
#include "features/rank/standings.h"
#include "msg_Legion.h"
#include "qoLegionWnd.h"
#include "rules/common/constants.h"
#include "rules/common/errors.h"
#include "rules/common/texts.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/legion/qoLegionTables.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

using namespace qoLegionHelp;
using BossState = ELegionBossState;

// Leads a member through a boss fight: from the chain of stages to the halos, the line-up, the
// battle and its balance, and from there back to the chain or on to another try. The bosses come
// from BossInfoList of the legion's detail, the counts and bought halos from LegionBoss of the
// player's own info. kLegionHandler->fightBossInfo carries the chosen boss from window to window
// and must be set before the halos open. Since all members fight the same bosses, whether one can
// still be fought is checked again at several steps.
static Value fights() { return legionInfo()["LegionBoss"]; }
static int fightsLeft() { return timesLeft(fights(), "FightCount", "FightMax"); }
static std::string fightsLeftText() { return outOf(fightsLeft(), fights()["FightMax"].num()); }
static Value chain() { return kLegionHandler->legionDetail["BossInfoList"]; }

static std::string whyClosed(const Value& boss) {  // "" for one who can be fought
    // A missing boss counts as no hindrance here, so whoever goes on to fight must test for it
    // separately.
    if (!boss) return "";
    switch (boss["State"].num()) {
    case BossState::PreLevelNotPass: return "击败前个boss才可攻打";
    case BossState::Locked: return "请前往军团科技馆，提升对应科技的等级";
    case BossState::Pass: return "BOSS已经被击杀";
    default: return "";
    }
}

// ---- The chain

class qoLegionBossWnd : public qoLegionWnd {
public:
    void init() override;
    void present() {
        // Forgetting the stage makes the next refresh scroll to the current boss again, so this
        // has to come before refresh(). A preview left open from the last time is hidden as well.
        fought = 0;
        ui->node("preview")->visible = false;
        refresh();
    }
    void refresh() override;
    // Leads back to the legion's scene instead of merely closing.
    bool onBack() override {
        hide();
        showLegionSceneWnd();
        return true;
    }
private:
    void showStage(const Layout& card, const Value& boss, int stage);
    void showChest(const Layout& card, const Value& boss);
    void setSelBoss(int stage);
    void onFight() const;
    Value bosses;    // as shown: a later detail of the legion may come without them
    int fought = 0;  // the stage
    Ref<Rows> stages;
};

static Window<qoLegionBossWnd> window("LegionBoss", FullScreen, showLegionBoss);
void showLegionBoss() {
    if (!g_Self->hasLegion()) return;
    window.show().present();
    // What is held is shown first. The bosses are asked for only when the detail is known but
    // lacks them.
    if (kLegionHandler->legionDetail && !chain()) WS_LegionBoss_GetInfo_Req();
}

static std::string resetTime() {
    // Empty while the counts are unknown. A reset time already past is shown as zero, not as a
    // negative time.
    return fights() ? "重置倒计时:" + SprintfHHMMSSNo24(std::max(fights()["ResetTm"].real() - kTimeHandler->getServerTime(), 0.0)) : "";
}

void qoLegionBossWnd::onFight() const {
    // The boss being fought is the target; with none, the first one stands in, so that there is
    // something to give a reason for. With the states Pass, Pass, Fighting the third is taken;
    // with Pass and Locked the first is taken, and its Pass leads to the message that all opened
    // ones are beaten.
    Value fought = bosses.find("State", BossState::Fighting), boss = fought ? fought : bosses[0];
    if (!boss) return;
    if (legionBossesRest(gameDay())) return showBubble(errorText(LegionBossesRest));
    if (fightsLeft() == 0) return showBubble("次数已经用完");
    // Asked before whyClosed, which would speak of a single dead boss and leave out when they come
    // back.
    if (boss["State"].num() == BossState::Pass) return showBubble("已开启的首领均已被击败，" + resetTime());
    if (std::string why = whyClosed(boss); !why.empty()) return showBubble(why);
    // Set before the halo window opens, since that window judges and fights this boss.
    kLegionHandler->fightBossInfo = boss;
    showLegionBossHalo();
}

void qoLegionBossWnd::init() {
    arrange("xkbi/legion_boss.xkbi");
    ruleIs(RuleType_LegionBoss);
    ui->onTap("fight", [this] { onFight(); });
    ui->onTap("awards", showLegionBossAwardRank);
    stages = ui->rows("stages");
    hintAtMore(*stages);
}

void qoLegionBossWnd::refresh() {
    ui->label("left")->show(fightsLeftText());
    // The button only looks disabled. A tap still reaches onFight, which says why it cannot be
    // done.
    ui->node("fight")->grey = kLegionHandler->getFightingLegionBoss() && fightsLeft() > 0 ? AsAbove : Yes;
    bosses = chain();
    stages->fill(bosses.size(), [this](const Layout& card, int index) { showStage(card, bosses[index], index + 1); });
    // Scrolls only when the current stage has changed. With fought at 0 and the third boss
    // current, exchange stores 3 and returns 0, so stage 3 is chosen; at the next refresh it
    // returns 3, and the player's own scrolling is left in peace. The first half of the condition
    // keeps the other stages from touching fought.
    for (int index = 0; index < bosses.size(); index++)
        if (bosses[index] == kLegionHandler->getFightingLegionBoss() && std::exchange(fought, index + 1) != index + 1)
            setSelBoss(index + 1);
    stages->scrolled();
}

void qoLegionBossWnd::setSelBoss(int stage) {
    ui->button("fight")->titled(fmt::format("挑战第{}关", stage));
    // Puts the middle of the card at the middle of the view: with a step of 200 and a width of
    // 600, stage 3 has its middle at 500 and the list scrolls to 200.
    stages->scrollTo({(float(stage) - 0.5f) * stages->step - stages->width / 2, 0});
}

void qoLegionBossWnd::showStage(const Layout& card, const Value& boss, int stage) {
    int id = boss["BossId"].num(), state = boss["State"].num();
    auto& hero = qoHeroTable[qoLegionBossTable[id].teampId];
    // LeftHp is a percentage. 42.5 fills the bar to 0.425 and reads 42.500%.
    double health = std::clamp(boss["LeftHp"].real(), 0.0, 100.0);
    // The reason is worked out when the card is filled. A beaten boss gives none, as its card
    // already shows that it has passed.
    card.onTap("card", [why = state == BossState::Pass ? "" : whyClosed(boss)] {
        if (!why.empty()) showBubble(why);
    });
    card.node("known")->visible = state != BossState::Locked;
    card.node("locked")->visible = state == BossState::Locked;
    card.node("waiting")->visible = state == BossState::PreLevelNotPass;
    card.node("fighting")->visible = card.node("current")->visible = state == BossState::Fighting;
    card.node("passed")->visible = state == BossState::Pass;
    // Only a boss that is being fought or has fallen can have a ranking of damage.
    card.node("rank")->visible = state == BossState::Fighting || state == BossState::Pass;
    card.node("firstKill")->visible = boss["FirstKillTm"].flag();
    card.label("stage")->show(fmt::format("第{}关", stage));
    card.label("reset")->show(resetTime());
    card.label("name")->show(hero.name);
    // A locked stage gets an empty path, and so does a hero without an id, so a locked boss's
    // looks are not given away.
    card.image("portrait")->show(hero.id && state != BossState::Locked ? qoIconHelper::getHeroCardIconPath(hero.avatarId) : "");
    card.node("portrait")->grey = state == BossState::Pass ? Yes : AsAbove;
    card.label("best")->show(boss["BestHurtInfo"]["PlayerInfo"]["RoleName"].text());
    fitWidth(*card.label("best"), card.root()->width - 30);
    card.bar("health")->show(health / 100);
    card.label("healthText")->show(fmt::format("{:.3f}%", health));
    card.onTap("rank", [id] { showLegionBossDamageRank(id); });
    showChest(card, boss);
}

void qoLegionBossWnd::showChest(const Layout& card, const Value& boss) {
    // The order gives the values compared with AwardState: 0, 1 and 2. The pictures count from 1,
    // so AwardState 1, Ready, shows giftbox32.png and the glow.
    enum { Unearned, Ready, Taken };
    int id = boss["BossId"].num(), state = boss["AwardState"].num();
    auto chest = card.button("chest");
    card.image("chestPicture")->show(fmt::format("image/warpath/forcedetail/giftbox3{}.png", state == Ready ? 2 : state == Taken ? 3 : 1));
    card.label("chestText")->show(state == Ready ? "本月可领取" : state == Taken ? "本月已领取" : "本月首次击败可领取");
    card.node("glow")->visible = state == Ready;
    card.get<Dot>("ready")->show(state == Ready);
    if (state == Ready) chest->tap = [id] { WS_LegionBoss_GetAward_Req(id); };
    openWhileHeld(*chest, ui->node("preview"), [this, id, state] {  // also when others win it under his finger, or the card would stay
        // Only a chest not yet earned shows what it holds; a ready one is tapped to collect it.
        if (state != Unearned) return;
        showAwards(*ui, qoLegionBossTable[id].passAward);
        ui->node("preview")->visible = true;
    });
}

// ---- Halos

class qoLegionBossHaloWnd : public qoLegionWnd {
public:
    void init() override;
    void present() {
        // Each opening starts with nothing chosen, whatever was ticked the last time.
        select.clear();
        refreshSel();
    }
    void refresh() override;
private:
    void refreshSel();
    void onFight();
    void doFight();
    int costMoney() const;
    // The ids of the halos ticked but not yet bought.
    std::vector<int> select;
};

static Window<qoLegionBossHaloWnd> halos("LegionBossHalo", Dark | Outside, showLegionBossHalo);
void showLegionBossHalo() { halos.show().present(); }

// The offers spell their key buffId, while the bought ones in BuffList use BuffId; a search in
// either list needs the right one.
static Value offers() { return legionSettings()["legionBoss"]["BuffBuy"]; }

void qoLegionBossHaloWnd::init() {
    arrange("xkbi/legion_bosshalo.xkbi");
    ui->onTap("fight", [this] { onFight(); });
    on(Event_LegionBossBuff_Ack, [this] {
        // The purchase is answered later. If the player has closed the window meanwhile, he is not
        // pulled into the line-up.
        if (isShow()) doFight();
    });
}

void qoLegionBossHaloWnd::refresh() {
    // Has to come first, so that the checks below judge the boss as it is now and not as it was
    // when picked.
    kLegionHandler->updateFightBossInfo();
    if (legionBossesRest(gameDay())) {
        showBubble(errorText(LegionBossesRest));
        return hide();
    }
    if (std::string why = whyClosed(kLegionHandler->fightBossInfo); !why.empty()) {  // others were quicker, or the day has turned
        showBubble(why);
        return hide();
    }
    // A halo that has been bought leaves the choice. It would otherwise stay in the total and be
    // asked for a second time.
    std::erase_if(select, [](int id) { return bool(fights()["BuffList"].find("BuffId", id)); });
    refreshSel();
}

int qoLegionBossHaloWnd::costMoney() const {
    int sum = 0;
    // Prices are looked up at each call, so the total follows the settings. Two chosen halos at 20
    // and 50 give 70.
    for (int id : select) sum += offers().find("buffId", id)["costDiamond"].num();
    return sum;
}

void qoLegionBossHaloWnd::refreshSel() {
    showMoney(*ui->digits("total"), {ECommonAwardType::Diamond, 0, costMoney()});
    // The layout numbers its parts from 1 and the list counts from 0: halo1, cost1 and box1 belong
    // to offers()[0].
    for (int i = 1; i <= 2; i++) {
        auto part = [i](const char* name) { return name + std::to_string(i); };
        int id = offers()[i - 1]["buffId"].num();
        bool bought = bool(fights()["BuffList"].find("BuffId", id));
        ui->digits(part("cost"))->show(offers()[i - 1]["costDiamond"].num());
        ui->node(part("bought"))->visible = bought;
        ui->node(part("box"))->visible = !bought;
        ui->button(part("halo"))->selected = ui->node(part("chosen"))->visible = std::ranges::count(select, id);
        ui->onTap(part("halo"), [this, id, bought] {
            // A tap turns the choice over. erase returns how many it removed: 1 means the halo was
            // chosen and is now out, 0 means it was not, and it is added. For a bought halo
            // neither happens.
            if (!bought && !std::erase(select, id)) select.push_back(id);
            refreshSel();
        });
    }
}

void qoLegionBossHaloWnd::onFight() {
    // With nothing to pay the line-up opens at once. Otherwise only the purchase is sent, and
    // doFight waits for Event_LegionBossBuff_Ack, so the fight cannot get ahead of its halos.
    if (costMoney() == 0) return doFight();
    if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, costMoney())) return showBubble("钻石不足");
    Value wanted = Value::list();
    for (int id : select) wanted.add(id);
    WS_LegionBoss_BuyBuff_Req(wanted);
}

static void showEmbattleLegionBoss(const Value& boss) {
    int id = boss["BossId"].num();
    Embattle fight = againstBoss(qoLegionBossTable[id].teampId, 5);
    // Takes only the id and looks the boss up when asked, because another member may have beaten
    // it while the player arranges his heroes.
    fight.refusal = [id] {
        return legionBossesRest(gameDay()) ? errorText(LegionBossesRest) : whyClosed(kLegionHandler->getLegionBossInfoById(id));
    };
    fight.fight = [id] { WS_LegionBoss_StartFight_Req(id); };
    // Leaving the line-up leads back to the chain, which doFight has closed.
    fight.leave = showLegionBoss;
    fight.forLegion = true;
    embattle(fight);
}

void qoLegionBossHaloWnd::doFight() {
    if (!kLegionHandler->fightBossInfo) return;
    // Closes the legion's windows, this one among them, before the line-up opens in their place.
    hideLegionWnds();
    showEmbattleLegionBoss(kLegionHandler->fightBossInfo);
}

// ---- Ranks

class qoLegionBossDamageRankWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionboss_rank.xkbi");
        ui->rows("ranks")->empty = ui->node("nobody");
        // Reads boss when it runs, so after a change of day the ranking asked for is that of the
        // boss now shown.
        askAnew(gameDay, [this] { WS_LegionBoss_GetHurtRank_Req(boss); });
    }
    void present(int id) {
        // Has to be set before the request and kept, as the change of day asks for the same boss
        // again.
        boss = id;
        refresh();
        WS_LegionBoss_GetHurtRank_Req(boss);
    }
    void refresh() override;
    // The answer is stored without regard to which boss it was for. Emptying it on closing keeps
    // one boss's ranking from showing under the next while that one's answer is on its way.
    void onHide() override { kLegionHandler->legionBossDamageRank = {}; }
private:
    int boss = 0;
};

static Window<qoLegionBossDamageRankWnd> damage("LegionBossDamageRank", Dark | Outside);
void showLegionBossDamageRank(int boss) { damage.show().present(boss); }

void qoLegionBossDamageRankWnd::refresh() {
    int place = 0;
    ui->rows("ranks")->fill(kLegionHandler->legionBossDamageRank["RankList"], [&](const Layout& row, const Value& entry) {
        // Places come from the order of the list, not from a field of the entries: the first is 1.
        showStanding(row, {{"Rank", ++place}});
        showPlayerCard(row, entry["PlayerInfo"]);
        row.digits("damage")->show(entry["HurtHp"].real());
    });
}

class qoLegionBossAwardRankWnd : public qoLegionWnd {
public:
    void init() override;
};

static Window<qoLegionBossAwardRankWnd> prizes("LegionBossAwardRank", Dark | Outside | Heavy, showLegionBossAwardRank);
void showLegionBossAwardRank() { prizes.show(); }

void qoLegionBossAwardRankWnd::init() {
    arrange("xkbi/legionboss_rankaward.xkbi");
    auto& table = qoLegionBossAwardRankTable;
    // Filled once, in init, because the prizes come from a fixed table. Row 0 is the prize for the
    // first place.
    ui->rows("ranks")->fill(int(table.end() - table.begin()), [&](const Layout& row, int index) {
        showStanding(row, {{"Rank", index + 1}});
        row.label("placeText")->show(fmt::format("第{}名奖励：", index + 1));
        showAwards(row, table.begin()[index].rankAward);
    });
}

// ---- After a fight. It stays when the player is no member any more, since it leads out of the battle.

class qoLegionBossBalanceWnd : public qoBaseWnd {
public:
    void init() override;
    void refreshResultData();
    void refresh() override;
    bool onBack() override;
private:
    void onAgain();
    std::optional<Layout> ui;
    // The node on which the awards' step-by-step appearance is timed; init adds it to the window.
    const Ref<Node> clock = make<Node>();
};

// Looks the boss up again by its id, since fightBossInfo may still describe it as it was before
// the fight.
static Value foughtBoss() { return kLegionHandler->getLegionBossInfoById(kLegionHandler->fightBossInfo["BossId"].num()); }

static bool hasFallen() { return foughtBoss()["State"].num() == BossState::Pass; }

static std::string whyNotAgain() {  // "" when he may go on with the same one
    // Membership is asked first, because the boss and the counts mean nothing without a legion.
    if (!g_Self->hasLegion()) return "未加入军团";
    if (hasFallen()) return "BOSS已经被击杀";
    return fightsLeft() == 0 ? "次数已经用完" : "";
}

static Window<qoLegionBossBalanceWnd> balance("LegionBossBalance", Dark);
void showLegionBossBalance() { balance.show().refreshResultData(); }

void qoLegionBossBalanceWnd::init() {
    add(clock);
    ui = load("xkbi/legionBossBalance.xkbi");
    ui->onTap("btnDamageStat", [] { showBalanceData({}, COMBAT_TYPE_LEGIONBOSS); });
    ui->onTap("btnAgain", [this] { onAgain(); });
    ui->onTap("btnReturn", [this] { onBack(); });
}

// Kept apart from refreshResultData, so that a later answer can renew the counts and the fallen
// mark without playing the awards again.
void qoLegionBossBalanceWnd::refresh() {
    ui->node("killed")->visible = hasFallen();
    ui->label("left")->show("攻击次数: " + fightsLeftText());
    ui->node("btnAgain")->grey = whyNotAgain().empty() ? AsAbove : Yes;
}

void qoLegionBossBalanceWnd::refreshResultData() {
    refresh();
    hideCombatUI();
    hideCombatHeros();
    // The damage noted when the result was sent, not a figure from the server's answer.
    ui->digits("damage")->show(kLegionHandler->legionbossHit);
    std::vector<Award> awards = awardsOf(g_CombatSystem.awardList);
    auto strip = ui->get<ItemStrip>("awards");
    strip->show(int(awards.size()), [&](qoItem& cell, int i) { cell.refreshAward(awards[i], {.name = true}); });
    Reveal reveal{*clock};
    // Goes through the filled cells only, handing them to the reveal in the order of the awards.
    for (auto& cell : strip->filled()) reveal.next(*cell);
}

bool qoLegionBossBalanceWnd::onBack() {
    closeSettlement(*this);
    // Opens nothing for a player who is no longer in a legion; for him only the settlement closes.
    showLegionBoss();
    return true;
}

void qoLegionBossBalanceWnd::onAgain() {
    Value boss = foughtBoss();
    if (std::string why = whyNotAgain(); !why.empty()) return showBubble(why);
    if (!boss) return;
    // The boss found anew replaces the old record before the halos open, since they work from it.
    kLegionHandler->fightBossInfo = boss;
    // Leaves the battle and brings back the chain first, so that the halo window opens over it as
    // it does on the usual way in.
    onBack();
    showLegionBossHalo();
}
