// The course of a battle: running in, the opening, rounds and waves, the end.
#include "qoBaseSkill.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

// Stands in when no view is given, so the battle can call view without a null check. All battles
// without a view share this one.
static qoCombatView nobody;

bool isPvPCombatType(CombatType type) {
    switch (type) {
    case COMBAT_TYPE_OCCUPY_PLAYER:
    case COMBAT_TYPE_ARENA:
    case COMBAT_TYPE_ARENARECORD:
    case COMBAT_TYPE_FRIEND:
    case COMBAT_TYPE_LEGIONBATTLE:
    case COMBAT_TYPE_CSMATCH:
    case COMBAT_TYPE_CSCOMBAT:
    case COMBAT_TYPE_CSDANRACE:
    case COMBAT_TYPE_CSLADDER:
    case COMBAT_TYPE_MINEWAR:
    case COMBAT_TYPE_RANDROB:
    case COMBAT_TYPE_CSCOMMON:
    case COMBAT_TYPE_CSCOMMONWOR:
    case COMBAT_TYPE_LEGIONDISPUTE:
    case COMBAT_TYPE_FOFKING:
    case COMBAT_TYPE_MAZEPLAY:
    case COMBAT_TYPE_CHAT:
    case COMBAT_TYPE_ARENACOMMONWOR: return true;
    default: return false;
    }
}

// Read by isTimeOver(). The PvP types get the limit through isPvPCombatType(), friendly fights
// excepted, so a type added to that switch is limited here as well.
bool hasTimeLimit(CombatType type) {
    if (isPvPCombatType(type)) return type != COMBAT_TYPE_FRIEND;
    return type == COMBAT_TYPE_FRIENDBOSS || type == COMBAT_TYPE_WORLDBOSS || type == COMBAT_TYPE_MAZENPC;
}

// A wave may be empty, or hold nobody whom this client knows: then it is over at once.
std::string qoCombat::refuse(const Value& record) {
    // An empty answer means the record is accepted. Both formations must have entries, but the
    // heroes inside aren't looked at.
    bool whole = record["SelfFormation"].size() && record["EnemyFormation"].size();
    return whole ? "" : "战斗数据校验失败";
}

// Both generators start from RandomSeed, luck from its bitwise complement, so they run as separate
// streams: sorting heroes with luck doesn't shift the draws made from chance.
qoCombat::qoCombat(const CombatStart& start, qoCombatView* view)
    : autoCombat(start.autoCombat), speed(start.speed), start(start), chance(start.record["RandomSeed"].whole()),
      luck(~uint64_t(start.record["RandomSeed"].whole())), view(view ? view : &nobody) {
    const Value& record = start.record;
    // Zero or less leaves the default that round already holds.
    if (record["MaxRound"].num() > 0) round.maxRound = record["MaxRound"].num();
    left = std::make_unique<qoCombatPlayer>(*this, ForceType::Left, record["SelfFormation"], record["SelfBaseInfo"]);
    right = std::make_unique<qoCombatPlayer>(*this, ForceType::Right, record["EnemyFormation"], record["EnemyBaseInfo"]);
    left->initHeros(1);
    right->initHeros(1);
    auto isPlayer = [&](const char* side) { return start.playerId && record[side][0]["PlayerId"].whole() == start.playerId; };
    // The player is moved to the right side just for a replay in which he is found there and not
    // on the left. With a playerId of 0 nobody matches and the side stays as it was.
    if (start.type == COMBAT_TYPE_ARENARECORD && !isPlayer("SelfBaseInfo") && isPlayer("EnemyBaseInfo")) myForceType = ForceType::Right;
    // Must come before Ready, where the weapons' passive skills change max HP: the totals noted
    // here are those without these skills.
    boostWinner();
    setCurrState(CombatState_Ready);
}
qoCombat::~qoCombat() = default;

void qoCombat::step() {
    if (isPause || isOver()) return;
    stepActions();
    if (state == CombatState_Ready) updateReady();
    else if (state == CombatState_Mp) {
        // Counted in action time: at speed 200 it passes in half as many steps as at 100.
        if ((stateTime += Step * speed / 100) >= 10_s / 3) setCurrState(CombatState_Fight);
    } else if (state == CombatState_Fight) updateFight();
    // When the state's update has just ended the battle, finish() has already settled the heroes,
    // so they aren't updated again.
    if (!isOver()) updateHeros();
}

void qoCombat::stepHeros() {
    stepActions();
    updateHeros();
}

void qoCombat::stepActions() {
    // The battle's clock leaves speed out, while actions get the scaled span. At speed 200 a step
    // moves the actions by two Steps and now by one, so twice as much action fits in before
    // isTimeOver().
    now += Step;
    Time span = Step * speed / 100;
    // getHeros() returns a fresh list, so an action that changes a side's heroes doesn't upset the
    // loop.
    for (qoHero* hero : getHeros()) hero->act(span);
    left->legend.update(span);
    right->legend.update(span);
    left->qipan.update(span);
    right->qipan.update(span);
    effects.update(span);
    followUps.update();
    for (qoHero* hero : left->heros) hero->playWaitingCast();
    for (qoHero* hero : right->heros) hero->playWaitingCast();
    updateDarkening();
}

void qoCombat::updateHeros() {
    for (qoHero* hero : getHeros()) hero->update();
    buffs.update();
    qte.update();
}

void qoCombat::setCurrState(CombatState next) {
    state = next;
    stateTime = 0;
    if (next == CombatState_Ready) {
        for (qoHero* hero : getHeros()) hero->setCurrState(HeroState_Enter);
        // A second loop, so that everyone has entered before a passive skill touches anyone. Each
        // hero meets both weapons: his own side's gives, the other side's takes.
        for (qoHero* hero : getHeros()) {
            left->legend.execInitPassiveSkill(*hero);
            right->legend.execInitPassiveSkill(*hero);
        }
    } else if (next == CombatState_Mp) {
        // Equal values count as a win for the left.
        mpWinType = left->pkValue >= right->pkValue ? ForceType::Left : ForceType::Right;
        view->pkShow(mpWinType);
    } else if (next == CombatState_Fight) {
        view->formation();
    } else if (next == CombatState_Finish) {
        finish();
    }
}

// Nothing is stepped any more, so what was under way ends here: who was held goes free, and who has no HP left falls.
void qoCombat::finish() {
    getLegend().gatherEnergyBallImmediate();
    // The result is worked out before the last buff update and before casts are stopped, so what
    // these still do comes too late for it.
    result.calcFightResult(*this);
    result.calcHeroFightData(*this);
    buffs.update();
    resumeAll();
    for (qoHero* hero : getHeros()) {
        hero->stopCasts();
        if (hero->isDie()) hero->setCurrState(HeroState_Die);
        else if (hero->position != hero->fixPosition) hero->moveTo(hero->fixPosition, FIGHT_RETREAT_TIME);
    }
}

void qoCombat::updateReady() {
    if (!std::ranges::all_of(getHeros(), &qoHero::isReadyFight)) return;
    // Without PvP, or with both values below 1, the fight follows at once.
    setCurrState(isPvP() && (left->pkValue >= 1 || right->pkValue >= 1) ? CombatState_Mp : CombatState_Fight);
}

// The formations' badges, a talk, and the call to begin; meanwhile the first round is opened.
bool qoCombat::updateOpening() {
    constexpr Time BadgeTime = 1.5_s, FirstRoundDelay = 0.7_s, ReadyGoTime = 1.8_s;
    // The badges are timed without speed and so stay equally long at any speed; the later stages
    // are scaled. One call moves on by one stage at most, and the call that reaches Opened already
    // returns true.
    stateTime += opening == Formation ? Step : Step * speed / 100;
    if (opening == Formation) {
        auto hasBadge = [this](ForceType side) { return getFormationId(side) && getFormationLevel(side) > 0; };
        bool shown = hasBadge(ForceType::Left) || hasBadge(ForceType::Right);
        if (shown && stateTime <= BadgeTime) return false;
        opening = Talk;
        stateTime = 0;
        // The pause makes step() return early, so the call to begin waits until it is lifted.
        if (view->talk(right->curSection, 0)) pause(true);
    } else if (opening == Talk) {
        opening = ReadyGo;
        view->readyStart();
    } else if (opening == ReadyGo) {
        // The check for a current round keeps start() from being called again in the steps between
        // 0.7 s and 1.8 s.
        if (!round.getCurRound() && stateTime >= FirstRoundDelay) round.start();
        if (stateTime >= ReadyGoTime) opening = Opened;
    }
    return opening == Opened;
}

bool qoCombat::isTimeOver() const { return hasTimeLimit(start.type) && now > COMBAT_PVP_MAXTIME; }

bool qoCombat::isDecided() const { return round.isTimeOver() || isTimeOver() || left->isOver() || right->isOver(); }

void qoCombat::updateFight() {
    // Waves are handled before the verdict below, so a side that has another wave can bring it on
    // first. A true answer from updateWaves() ends this step's work.
    if (!updateOpening() || updateWaves()) return;
    if (isDecided()) return setCurrState(CombatState_Finish);
    if (subState == FightSubState_Fight) return round.update();
    // Rounds rest until the new wave stands ready. The dead are passed over, so that nobody has to
    // wait for them.
    if (std::ranges::all_of(getHeros(), [](qoHero* hero) { return hero->isDie() || hero->isReadyFight; })) {
        subState = FightSubState_Fight;
        if (view->talk(right->curSection, 0)) pause(true);
    }
}

bool qoCombat::loses(ForceType side) {
    // With a wave left, the side loses just the present one; the answer is then false and
    // updateFight() carries on.
    if (getCombatPlayer(side).isLastSection()) setCurrState(CombatState_Finish);
    else gotoNextSection(side);
    return isOver();
}

bool qoCombat::updateWaves() {
    // With a maxRound of 5, round 6 is the first late one.
    bool late = round.getCurRound() > round.maxRound;
    // In these trials no further wave comes once the battle is decided; updateFight() then
    // finishes it.
    if ((start.trial == ETrialType::LimitRoundKill || start.trial == ETrialType::LimitRoundSurvival) && isDecided()) return false;
    // The lower share of HP loses. At 40 against 40 the left isn't lower, so the right side loses.
    if (start.trial == ETrialType::NarrowMeet && late)
        return loses(left->getCurrHpPercent() < right->getCurrHpPercent() ? ForceType::Left : ForceType::Right);
    // Out of rounds, the left gives up its wave for the next one. On its last wave it falls
    // through, and isDecided() has the say.
    if (start.trial != ETrialType::NarrowMeet && late && !left->isLastSection()) {
        gotoNextSection(ForceType::Left);
        return true;
    }
    if (left->needNextSection()) gotoNextSection(ForceType::Left);
    else if (right->needNextSection()) gotoNextSection(ForceType::Right);
    return false;
}

void qoCombat::gotoNextSection(ForceType side) {
    if (subState == FightSubState_NextSection) return;  // one side after the other
    subState = FightSubState_NextSection;
    // The old wave is settled before its heroes are replaced: balls feed their weapons, and
    // resumeAll() clears darkHero, which could otherwise still point to a hero of that wave.
    getLegend().gatherEnergyBallImmediate();
    resumeAll();
    getCombatPlayer(side).gotoNextSection();
    for (qoHero* hero : getHeros(getFlipForceType(side))) hero->clearHeroAddedProperty();
    for (qoHero* hero : getHeros(side)) hero->setCurrState(HeroState_Enter);
    view->newWave(side);
    round.resetSection();
}

Targets qoCombat::getHeros(ForceType side, bool livingOnly) const {
    Targets heros = getCombatPlayer(side).heros;
    if (livingOnly) std::erase_if(heros, [](qoHero* hero) { return hero->isDie(); });
    return heros;
}
Targets qoCombat::getHeros() const {
    Targets heros = left->heros;
    heros.insert(heros.end(), right->heros.begin(), right->heros.end());
    return heros;
}

Targets qoCombat::getLiveHerosRandomSort(ForceType side) {
    // Each living hero draws one key from luck and is sorted by it alone, so pointer values don't
    // matter. Equal keys keep the list's order: A 40, B 7, C 40 gives B, A, C.
    std::vector<std::pair<int, qoHero*>> keys;
    for (qoHero* hero : getHeros(side, true)) keys.emplace_back(luck.range(), hero);
    std::ranges::stable_sort(keys, {}, &std::pair<int, qoHero*>::first);
    Targets heros;
    for (auto& key : keys) heros.push_back(key.second);
    return heros;
}

int qoCombat::getLiveCountryCount(ForceType side, ECountryType country) const {
    return int(std::ranges::count(getHeros(side, true), country, &qoHero::country));
}
bool qoCombat::isMorePhysicHero(ForceType side) const {
    Targets heros = getHeros(side, true);
    // Strictly more: 3 against 3 is false.
    return std::ranges::count(heros, EAttackType::Physic, &qoHero::attackType) >
           std::ranges::count(heros, EAttackType::Magic, &qoHero::attackType);
}
qoHero* qoCombat::getLiveHeroByFormationIndex(ForceType side, int cell) const {
    for (qoHero* hero : getCombatPlayer(side).heros)
        if (hero->cell == cell && !hero->isDie()) return hero;
    return nullptr;
}
int qoCombat::getFormationId(ForceType side) const {
    bool cells[9] = {};
    // Cells run from 1 to 9, and a number outside that range would write past the array. The dead
    // still hold their cells, so the formation outlasts losses.
    for (qoHero* hero : getCombatPlayer(side).heros) cells[hero->cell - 1] = true;
    return ::getFormationId(cells);
}
int qoCombat::getFormationLevel(ForceType side) const {
    if (side == ForceType::Right && !isPvP()) return 1;
    auto& player = getCombatPlayer(side);
    // Waves count from 1 and entries from 0: wave 3 reads entry 2, and both 0 and 1 read entry 0.
    return player.battleFormation[std::max(player.curSection - 1, 0)]["TechDetail"]["Level"].num();
}
qoHero* qoCombat::getBossHero() const {
    for (qoHero* hero : right->heros)
        if (hero->hasBossHalo && !hero->isDie()) return hero;
    return nullptr;
}

void qoCombat::pauseExclude(const qoHero& hero) {
    // This assigns the flag instead of just setting it, so the hero himself and those in the
    // middle of a big skill are also freed from an earlier pause.
    for (qoHero* other : getHeros()) other->paused = other != &hero && !other->isExecBigSkilling();
    darkHero = &hero;
    darkTime = 0;
}
void qoCombat::resumeExclude(const qoHero& hero) {
    for (qoHero* other : getHeros())
        if (other != &hero) other->resume();
    // Another hero may have darkened the field since; his darkening then stays on record.
    if (darkHero == &hero) darkHero = nullptr;
    view->lift(hero);
}
void qoCombat::resumeAll() {
    // The dark hero goes first, so the view lifts its darkening; the loop then frees him too, whom
    // resumeExclude() leaves out.
    if (darkHero) resumeExclude(*darkHero);
    for (qoHero* hero : getHeros()) hero->resume();
}

// While a god weapon holds him, his time doesn't run either.
void qoCombat::updateDarkening() {
    constexpr Time LongestDarkening = 4.5_s;
    // A limit in unscaled time: if nothing has ended the darkening after 4.5 s, it ends here.
    if (darkHero && !darkHero->paused && (darkTime += Step) > LongestDarkening) resumeExclude(*darkHero);
}

void qoCombat::bubble(ECombatBubble kind, const qoHero& over, double number, Time delay, Time hold) const {
    if (over.isDie()) return;  // what else a killing blow brings needs no word
    bool gains = kind == ECombatBubble::MpUp, loses = kind == ECombatBubble::MpDown;
    if (gains && (over.is(State::Canfei) || over.is(State::ZuociSoul))) return;
    if ((gains || loses) && over.is(State::Yikong)) return;
    view->bubble(kind, over, number, delay, hold);
}

void qoCombat::heroDied(qoHero& hero) {
    focus.heroDied(hero);
    getLegend().heroDied(hero);
    // Each death weighs the replay anew, so the extra luck grows from one death to the next.
    steerReplay();
    if (hero.lastAttacker) hero.lastAttacker->killStat++;
}

// A replay is fought again and might end otherwise: whoever won begins with more HP, and has luck while he is behind.
void qoCombat::boostWinner() {
    // A negative recordLeftWin means that no winner is known, 0 that the right side won.
    if (start.type != COMBAT_TYPE_ARENARECORD || start.recordLeftWin < 0) return;
    for (qoHero* hero : getHeros(start.recordLeftWin ? ForceType::Left : ForceType::Right, true)) hero->addBuffMaxHp(nullptr, 0.15);
    // Taken after the bonus, so steerReplay() measures both sides against what they really began
    // with.
    recordTotalHp[0] = left->getMaxTotalHp();
    recordTotalHp[1] = right->getMaxTotalHp();
}

void qoCombat::steerReplay() {
    if (start.type != COMBAT_TYPE_ARENARECORD || start.recordLeftWin < 0 || recordTotalHp[0] <= 0 || recordTotalHp[1] <= 0) return;
    auto &winner = start.recordLeftWin ? *left : *right, &loser = start.recordLeftWin ? *right : *left;
    double winnerHp = recordTotalHp[start.recordLeftWin ? 0 : 1], loserHp = recordTotalHp[start.recordLeftWin ? 1 : 0];
    // Equal numbers already count as behind. With 4 against 3 alive, 50% of HP against 60% does so
    // too.
    bool behind =
        winner.getLivedHeroCount() <= loser.getLivedHeroCount() || winner.getCurTotalHp() / winnerHp < loser.getCurTotalHp() / loserHp;
    for (qoHero* hero : getHeros(winner.forceType, true)) {
        // Behind at each death, a hero goes 200, 400 and so on up to 1000; once ahead, he drops
        // back to 0. This luck is a local number and not the battle's generator.
        int luck = behind ? std::min(hero->recordExtraDodge + 200, 1000) : 0;
        hero->recordExtraDodge = hero->recordExtraViolent = luck;
    }
}

void qoCombat::checkLiuchanShieldTrans(qoHero& hero) {
    if (!hero.is(State::LiuchanShield)) return;
    int shu = getLiveCountryCount(hero.forceType, ECountryType::Shu), level = hero.liuchanShieldLevel;
    // With three or more living Shu heroes the shield passes on at full level, with two at one
    // level less. Level 3 becomes 3 or 2, and level 1 among two is lost. It goes to the first in
    // random order who has none or a weaker one.
    if (shu > 2 || (shu == 2 && level > 1))
        for (qoHero* next : getLiveHerosRandomSort(hero.forceType))
            if (next != &hero && next->isCountryShu() && (!next->is(State::LiuchanShield) || next->liuchanShieldLevel < level)) {
                buffs.createBuff(&hero, *next, BUFF_TYPE_MISC_LIUCHAN, shu > 2 ? level : std::max(level - 1, 1), 0, 1000);
                break;
            }
    // The bearer loses it whether or not an heir was found.
    buffs.removeBuff(hero, BUFF_TYPE_MISC_LIUCHAN);
}
