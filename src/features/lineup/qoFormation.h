// The player's line-up, the same for every fight: nine cells of battle and three for partners, who stand behind them. Cells 1 to
// 3 are the front column from top to bottom, 4 to 6 the middle, 7 to 9 the back; 10 to 12 are the partners for attack, defence
// and health. Five who fight may draw a shape that makes all stronger, once it has been studied.
//
//   kFormation->exchange(4, 6);
//   kFormation->save();                              // the server's answer brings the new power
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <array>
#include <string>
#include <vector>

constexpr int BattleCells = 9, AllCells = 12;

class qoFormation {
public:
    using Slots = std::array<int, AllCells + 1>;  // heroes by cell; 0: nobody
    qoFormation();

    int at(int cell) const { return cell >= 1 && cell <= AllCells ? slots[cell] : 0; }
    bool isWorking(int hero) const { return standsIn(hero, 1, BattleCells); }  // fights
    bool isPartner(int hero) const { return standsIn(hero, BattleCells + 1, AllCells); }
    bool isInFormation(int hero) const { return standsIn(hero, 1, AllCells); }
    std::vector<Value> getWorkingHero() const;  // the HeroBaseInfo of those who fight; one whom the player has lost doesn't
    int getWorkingHeroCount() const { return int(getWorkingHero().size()); }
    bool isEmpty() const { return getWorkingHeroCount() == 0; }
    int getKnowledge() const;  // of those who fight
    int getCombatPower() const;

    int getTechId() const { return techId; }  // the shape, or 0; whether it has been studied or not
    static bool isPartnerCell(int cell) { return cell > BattleCells; }
    static bool isLocked(int cell);  // a partner's that technology hasn't opened
    bool hasEmptyParter() const;
    std::string getPartPropertyAdd(EParterAttrType position) const;  // "攻击位:全体攻击+162  (曹操)"

    // Changes, which the player sees at once; save() after each
    void replace(int cell, int hero);  // he leaves his old cell, and who stood here the line-up
    void exchange(int from, int to);
    void remove(int cell) { replace(cell, 0); }
    void replaceSlots(const Slots& heroes);
    void save();

    void onEnterGame();
    void updateServerFormation(const Value& formation, const Value& godInfo);
    void onSaved(const Value& formation, const Value& godInfo);
private:
    bool standsIn(int hero, int from, int to) const;
    void refreshFormationId();
    void take(const Value& formation);

    Slots slots{};
    int techId = 0;
    std::vector<std::string> unanswered;  // the cells of each save on its way
};
extern Handler<qoFormation> kFormation;
