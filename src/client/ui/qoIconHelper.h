// The pictures of kinds and ids, and for currencies their names:
//
//   auto [icon, name, description] = qoIconHelper::getMoneyPanelIconPath(EMoneyPanelResType::Gold);
//
// Whatever isn't known has a picture that says so.
#pragma once
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>

struct IconText {
    std::string icon, name, description;
};
struct CountryPictures {
    std::string background, title, tag, background2;
};

namespace qoIconHelper {
IconText getMoneyPanelIconPath(EMoneyPanelResType type);
IconText getCurrencyIconPath(ECommonAwardType currency);  // as the money panel shows it
IconText getAwardIconPath(ECommonAwardType type, int id = -1);
inline std::string nameOf(const Award& award) { return getAwardIconPath(award.type, award.id).name; }
IconText getExchangeValue(EExchangeType type);  // what diamonds buy

IconText getSetSocialIconDesc(ESocialType type);  // where players meet: a picture and an invitation

std::string getPlayerHeadIconPath(int heroOrAvatar, int head = 0);  // the second, where it is given, instead
std::string getHeroIconPath(int heroOrAvatar, int avatar = 0);
std::string getHeroCardIconPath(int heroOrAvatar, int avatar = 0);
const char* getHeroTypeIconPath(EHeroType type);
const char* getHeroAttackTypeIconPath(EAttackType type);
CountryPictures getHeroCountryBgAndText(ECountryType country);

std::string getItemIconPath(int item);
std::string getSkillIconPath(int skill);
std::string getGodSkillIconPath(int skill);
std::string getLockIconPath(EFuncType func);

std::string getLegionIconPath(int badge);
std::string getLegionWarStateIconPath(ELegionWarState state);
std::string getTimeHeroIconPath(int hero);
std::string getHeroSoundPath(int voice);  // one of its two, by chance
}
