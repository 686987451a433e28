// The player in the game: there from the login to the logout. What a feature knows of him stands in its own handler.
//
//   if (g_Self->getLevel() < 18) return;
//   g_Self->kDataChange.update(ack);                 // in an answer that changes what he owns
#pragma once
#include "base/Value.h"
#include "client/core/Hook.h"
#include "qoDataChange.h"
#include <memory>
#include <string>

inline Value g_GameData;  // the servers' snapshot of the player

class qoSelf {
public:
    qoSelf();
    ~qoSelf();
    void onAfterEnterGame();  // when everything has been loaded
    void update(double seconds);

    std::string getName() const { return g_GameData["BaseInfo"]["RoleName"].text(); }
    Uid getPlayerId() const { return g_GameData["BaseInfo"]["PlayerId"].whole(); }
    int getLevel() const { return g_GameData["BaseInfo"]["Level"].num(); }
    int getVipLevel() const { return g_GameData["BaseInfo"]["VipLevel"].num(); }
    int getAvatarId() const { return g_GameData["BaseInfo"]["AvatarId"].num(); }
    int getFightValue() const { return g_GameData["Formation"]["FV"].num(); }
    bool hasLegion() const { return g_GameData["LegionInfo"]["LegionId"].num() > 0; }
    bool isHeadBorderLocker(int border) const;  // whether he may wear it

    void updateBaseInfo(const Value& info);
    void updateCapacityInfo(const Value& info);
    void updateGameEnvInfo(const Value& info);

    qoDataChange kDataChange;
    int initFightPower = 0;  // when he came: what he gains since is celebrated
private:
    double second = 0;
};
extern std::unique_ptr<qoSelf> g_Self;

inline Hook<void()> presentVipLevel;  // it has risen
