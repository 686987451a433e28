// The player's heroes, as the server tells them. An entry is never changed in place: answers replace it.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "client/player/Roster.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include <array>
#include <map>
#include <vector>

class qoHeroHandler {
public:
    Value getHeroByTemplateId(int hero) const;  // none when the player hasn't got him
    bool hasHeroByTemplateId(int hero) const { return bool(getHeroByTemplateId(hero)); }
    int getHeroLevel(int hero) const;  // 1 for a hero that he hasn't got
    int getHeroAvatarId(int hero) const;
    int getHeroCount() const;
    Value getHeroEquipByPos(int hero, EEquipType slot) const;
    std::vector<Value> getHeroEquips(int hero) const;
    int getEmboitement(int hero, const std::vector<int>& suit) const;  // the pieces of a suit that he wears

    std::vector<Value> getWorkHeros() const;       // in the line-up
    std::vector<Value> getEntourageHeros() const;  // partners of other heroes
    std::vector<Value> getNoUseHeros() const;
    std::vector<Value> getSortedHeros() const;  // all but partners
    std::vector<Value> getHeroByTabType(EHeroTab tab) const;
    bool isEntourage(int hero) const;
    int getHasCountryNum(int country) const;
    std::vector<int> getExitFasionList(std::vector<int> fashions) const;  // those of them that some hero owns

    // What a hero could do right now (notify.cpp); his entry, as the server sent it
    bool getHeroNotify(const Value& hero) const;  // any of it
    bool getHeroCanParner(const Value& hero, int slot) const;
    bool getHeroCanParners(const Value& hero) const;
    bool getHeroCanskillUp(const Value& hero) const;
    bool getHeroCanJuxingUp(const Value& hero) const;  // rise in quality
    bool getHeroCanKnowledge(const Value& hero) const;
    bool getHeroCanXiLian(const Value& hero) const;  // be refined, or break through
    bool getHeroEquipNotify(const Value& hero) const;
    bool equipCanUpgrade(const Value& worn) const;  // an item of his EquipList
    bool hasBestEquipCanChange(const Value& hero, EEquipType slot) const;
    bool getBattleHeroNotify() const;
    bool getEntourageHeroNotify() const;
    bool getUnObtainHeroNotify() const;  // somebody can be composed
    bool getAllHeroNotify() const;

    void updateHeroList(const Value& list);
    void addHeroCommentToList(const Value& comment);

    int lastTemplateId = 0;   // whom the last request was about; a window that celebrates him sets it back
    Call customHideCallback;  // after a composed hero has been shown
    int commentHeroTemlatedId = 0;
    Value heroCommentList = Value::list();
    std::map<int, bool> isNewHero;  // until he has been looked at; only those who idle are marked
};
extern Handler<qoHeroHandler> kHeroHandler;
extern Roster heroRoster;

std::array<double, 3> getHeroGrow(const Value& heroBaseInfo, int star, int quality);  // of strength, intelligence and stamina

struct HeroName {  // color: 1 to 8, as of items
    std::string text;
    int color;
};
HeroName heroName(const Value& heroBaseInfo);

struct qoItemRecord;
