/*
 * Turns kinds and numbers into picture paths, and for some of them into a name and a description
 * too. Currencies, exchanges and meeting places are looked up in the fixed lists below through
 * find(); heroes go through their avatar record, items and skills through their own tables, and a
 * few paths are simply built from a number. Most lookups that come to nothing end in a substitute
 * picture, so that a caller has something to draw. An award's text may be drawn from two lists,
 * first its own and then that of the money panel.
 */
#include "qoIconHelper.h"
#include "base/Random.h"
#include "rules/bag/qoItemTable.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/player/currencies.h"
#include "rules/player/qoFunctionUnlockTable.h"

// The common substitute. The money panel, a player's head and a hero's card have others of their
// own.
static const char* invalid = "image/icon/invalid/invald.png";

namespace {
// The kind is a plain int so that lists of different enums can share this type and one search. A
// number therefore means something only within its own list.
struct Look {
    int type;
    const char *icon, *name, *description;
};
}
// Goes through the list from the front, and the first entry of that kind wins, so a second one
// would never be seen. A kind that isn't listed gets the given picture with an empty name and
// description; getAwardIconPath() tells by the empty name that nothing was found.
template <size_t n> static IconText find(const Look (&looks)[n], int type, const char* unknown) {
    for (auto& look : looks)
        if (look.type == type) return {look.icon, look.name, look.description};
    return {unknown, "", ""};
}

// These descriptions also serve the awards below that have none, so a change of wording here shows
// in both places.
static constexpr Look money[] = {
    {EMoneyPanelResType::Gold, "image/common/money_gold.png", "金币", "有钱走遍天下，没钱寸步难行。"},
    {EMoneyPanelResType::Diamond, "image/common/money_diamond.png", "钻石", "钻石恒久远，颗颗永流传，硬通货，拥有即可成为高富帅。"},
    {EMoneyPanelResType::Food, "image/common/money_food.png", "粮草", "主要来自农田收获，可用于科技升级和世界探索。"},
    {EMoneyPanelResType::Tili, "image/common/money_tili.png", "体力", "出战必备的消耗材料,每5分钟获得一点体力。"},
    {EMoneyPanelResType::BarCard, "image/common/money_barcard.png", "募兵令", "用于酒馆中进行召唤的道具。"},
    {EMoneyPanelResType::Soul, "image/common/money_soul.png", "玉魂", "武将碎片熔炼获得的材料，可在神秘商店中使用。"},
    {EMoneyPanelResType::EquipSoul, "image/common/money_equipmoney.png", "器魂", "装备熔炼获得的材料，可在神秘商店中使用。"},
    {EMoneyPanelResType::Arena, "image/common/money_arena.png", "竞技币", "通过竞技场玩法获得，可在荣誉商店中使用。"},
    {EMoneyPanelResType::Bgz, "image/common/money_bgz.png", "古墓币", "通过摸金玩法获得，可在神秘商店中使用。"},
    {EMoneyPanelResType::Legion, "image/common/money_legion.png", "军团币", "通过军团玩法获得，可在荣誉商店中使用。"},
    {EMoneyPanelResType::Horn, "image/common/money_horn.png", "喇叭", "通过购买获得，可以在聊天中说话更大声。"},
    {EMoneyPanelResType::BarMoney, "image/common/money_barmoney.png", "征将令", "用于酒馆中召唤【稀有武将】。"},
    {EMoneyPanelResType::DollsMoney, "image/common/money_dolls.png", "充军令", "充军令，可用于抓壮丁。"},
    {EMoneyPanelResType::SkillBook, "image/common/money_skillbook.png", "技能书", "记录战斗中技能感悟的小册子，用于角色技能升级。"},
    {EMoneyPanelResType::Reset, "image/common/money_reset.png", "回炉石", "通过限时武将积分兑换获得，用于武将的回炉功能。"},
    {EMoneyPanelResType::Buckle, "image/common/money_buckle.png", "平安扣", "平安扣，用于军团战复活，可通过军团红包获得。"},
    {EMoneyPanelResType::GemOpen, "image/common/money_gembook.png", "金刚钻", "金刚钻，用于装备镶嵌灵槽开孔。"},
    {EMoneyPanelResType::MazeMoney, "image/common/money_maze.png", "古币", "通过古村玩法获得，可在古村商店中使用。"},
    {EMoneyPanelResType::Sweep, "image/common/money_sweep.png", "扫荡卷", "扫荡卷，用于关卡扫荡。"},
    {EMoneyPanelResType::VoteTicket, "image/common/money_voteticket.png", "云虚符", "云虚符，用于给神将贡献能量来召唤神将。"},
    {EMoneyPanelResType::MazeSteps, "image/common/money_steps.png", "辎重", "通过粮草1000:1兑换获得，可在古村中使用。"},
    {EMoneyPanelResType::PurpleDiamond, "image/common/money_purplediamond.png", "紫钻",
     "极为稀缺的昂贵钻石，仅限充值获得，每充值10钻，可得1紫钻。"},
    {EMoneyPanelResType::WishTicket, "image/common/money_wish.png", "愿望币", "我用转盘实现你的愿望。"},
};
// An empty description means that the money panel's text is to be used. Only the two kinds of
// experience bring their own words. A new award that the money panel doesn't know needs its
// description here.
static constexpr Look awards[] = {
    {ECommonAwardType::Gold, "image/icon/item/item_gold.png", "金币", ""},
    {ECommonAwardType::Diamond, "image/icon/item/item_diamond.png", "钻石", ""},
    {ECommonAwardType::Food, "image/icon/item/item_food.png", "粮草", ""},
    {ECommonAwardType::Tili, "image/icon/item/item_tili.png", "体力", ""},
    {ECommonAwardType::BarCard, "image/icon/item/item_barcard.png", "募兵令", ""},
    {ECommonAwardType::BarMoney, "image/icon/item/item_barmoney.png", "征将令", ""},
    {ECommonAwardType::Soul, "image/icon/item/item_soul.png", "玉魂", ""},
    {ECommonAwardType::EquipSoul, "image/icon/item/item_equip.png", "器魂", ""},
    {ECommonAwardType::DollsMoney, "image/icon/item/item_dolls.png", "充军令", ""},
    {ECommonAwardType::Arena, "image/icon/item/item_arena.png", "竞技币", ""},
    {ECommonAwardType::Bgz, "image/icon/item/item_bgz.png", "古墓币", ""},
    {ECommonAwardType::Legion, "image/icon/item/item_legion.png", "军团币", ""},
    {ECommonAwardType::Horn, "image/icon/item/item_horn.png", "喇叭", ""},
    {ECommonAwardType::RoleExp, "image/icon/item/item_exp.png", "经验值", "主公的经验，积满即可提升等级。"},
    {ECommonAwardType::Buckle, "image/icon/item/item_buckle.png", "平安扣", ""},
    {ECommonAwardType::VipExp, "image/icon/item/item_vipexp.png", "Vip经验值", "积满即可提升VIP等级，享受更多特权。"},
    {ECommonAwardType::VoteTicket, "image/icon/item/item_voteticket.png", "云虚符", ""},
    {ECommonAwardType::MazeMoney, "image/icon/item/item_maze.png", "古币", ""},
    {ECommonAwardType::PurpleDiamond, "image/icon/item/purplediamond.png", "紫钻", ""},
    {ECommonAwardType::WishTicket, "image/icon/item/item_wish.png", "愿望币", ""},
};
// The pictures are those of the money panel, but name and description speak of the exchange, which
// is why these kinds have a list of their own.
static constexpr Look exchanges[] = {
    {EExchangeType::Gold, "image/common/money_gold.png", "金币兑换", "少量钻石兑换大量金币"},
    {EExchangeType::Food, "image/common/money_food.png", "粮草兑换", "少量钻石换取大量粮草"},
    {EExchangeType::Tili, "image/common/money_tili.png", "体力兑换", "少量钻石换取大量体力"},
    {EExchangeType::SkillBook, "image/common/money_skillbook.png", "技能书兑换", "少量钻石换取大量技能书"},
    {EExchangeType::GemOpenHole, "image/common/money_gembook.png", "金刚钻兑换", "少量钻石换取大量金刚钻"},
    {EExchangeType::DollsMoney, "image/common/money_dolls.png", "充军令兑换", "少量钻石换取大量充军令"},
    {EExchangeType::Sweep, "image/common/money_sweep.png", "扫荡卷兑换", "少量钻石换取大量扫荡卷"},
    {EExchangeType::BarMoney, "image/common/money_barmoney.png", "征将令兑换", "少量钻石换取大量征将令"},
    {EExchangeType::WishTicket, "image/common/money_wish.png", "愿望币兑换", "少量钻石换取大量愿望币"},
    {EExchangeType::VoteTicket, "image/common/money_voteticket.png", "云虚符兑换", "少量钻石换取大量云虚符"},
};

// Both QQ groups share one picture, so only the words tell them apart.
static constexpr Look social[] = {
    {ESocialType::BaiDu, "image/set/set_baidu.png", "贴吧", "来贴吧与各路主公交流心得"},
    {ESocialType::WeiBo, "image/set/set_weibo.png", "微博", "关注微博，第一时间获取最新资讯"},
    {ESocialType::WeiXin, "image/set/set_weixin.png", "微信", "关注公众号，领取专属礼包"},
    {ESocialType::QQ, "image/set/set_qq.png", "QQ群", "加入玩家群，与主公们畅聊"},
    {ESocialType::FORUM, "image/set/set_forum.png", "论坛", "访问论坛，查看攻略与公告"},
    {ESocialType::QQ2, "image/set/set_qq.png", "QQ二群", "一群已满，欢迎加入二群"},
};

IconText qoIconHelper::getMoneyPanelIconPath(EMoneyPanelResType type) { return find(money, type, "image/common/invalid.png"); }
// The same currency has one picture in the money panel and another as an award. This takes the
// panel's, after turning the award's kind into the panel's.
IconText qoIconHelper::getCurrencyIconPath(ECommonAwardType currency) { return getMoneyPanelIconPath(panelTypeOf(currency)); }
IconText qoIconHelper::getExchangeValue(EExchangeType type) { return find(exchanges, type, invalid); }

IconText qoIconHelper::getSetSocialIconDesc(ESocialType type) { return find(social, type, invalid); }

// The id counts only for items, equipment fragments, heroes and hero fragments, whose texts come
// from their tables; a fragment looks like the whole thing. All other kinds leave the switch and
// are looked up in the list, where the id plays no part, so its default of -1 will do for them.
IconText qoIconHelper::getAwardIconPath(ECommonAwardType type, int id) {
    switch (type) {
    case ECommonAwardType::Item:
    case ECommonAwardType::EquipFrag: return {getItemIconPath(id), qoItemTable[id].name, qoItemTable[id].description};
    case ECommonAwardType::Hero:
    case ECommonAwardType::HeroFrag: return {getHeroIconPath(id), qoHeroTable[id].name, qoHeroTable[id].description};
    }
    IconText look = find(awards, type, invalid);
    // Gold, for example, is found with a picture and a name but no description, and borrows only
    // the description; its picture stays that of the award. RoleExp has its own and is left as it
    // is. An unknown kind has no name either, and is not passed on to be turned into a panel kind.
    if (look.description.empty() && !look.name.empty()) look.description = getCurrencyIconPath(type).description;  // a currency
    return look;
}

// ---- Heroes: their pictures belong to the avatar that they wear

static std::string ofAvatar(int heroOrAvatar, int avatar, std::string qoAvatarRecord::*picture, const char* none) {
    // The first number may be that of a hero or of an avatar. An avatar above 0 goes before it;
    // else the hero's own avatar is taken, and a number that no hero has is read as an avatar
    // itself. If hero 12 wears avatar 305, then (12, 0) leads to 305 and (12, 7) to 7; without a
    // hero 12, (12, 0) leads to avatar 12. A number that both a hero and an avatar have means the
    // hero.
    auto* hero = qoHeroTable.find(heroOrAvatar);
    if (avatar <= 0) avatar = hero ? hero->avatarId : heroOrAvatar;
    auto* record = qoAvatarTable.getRecord(avatar);
    // The substitute serves both when there is no such avatar and when its record leaves this
    // picture empty.
    return record && !(record->*picture).empty() ? record->*picture : none;
}
std::string qoIconHelper::getPlayerHeadIconPath(int hero, int head) {
    // The head is itself the number of an avatar, so a player can show one that his hero doesn't
    // wear.
    return ofAvatar(hero, head, &qoAvatarRecord::lordhead, "image/icon/headicon/1.jpg");
}
std::string qoIconHelper::getHeroIconPath(int hero, int avatar) { return ofAvatar(hero, avatar, &qoAvatarRecord::headIcon, invalid); }
std::string qoIconHelper::getHeroCardIconPath(int hero, int avatar) {
    return ofAvatar(hero, avatar, &qoAvatarRecord::iconPath, "image/icon/herocard/1.png");
}

const char* qoIconHelper::getHeroTypeIconPath(EHeroType type) {
    static const char* paths[] = {
        invalid, "image/icon/herotag/type_li.png", "image/icon/herotag/type_zhi.png", "image/icon/herotag/type_ti.png"};
    // The kind's number is the index, so the pictures above must stand in the order of the enum,
    // with the substitute at 0 for whatever lies outside Force to Tili.
    return paths[type < EHeroType::Force || type > EHeroType::Tili ? 0 : int(type)];
}

const char* qoIconHelper::getHeroAttackTypeIconPath(EAttackType type) {
    // There are only two pictures: whatever isn't Physic gets the second, also a value that isn't
    // known.
    return type == EAttackType::Physic ? "image/icon/herotag/type_wuli.png" : "image/icon/herotag/type_fa.png";
}

CountryPictures qoIconHelper::getHeroCountryBgAndText(ECountryType country) {
    static const char *backgrounds[] = {"weiguo", "shuguo", "wuguo", "qunxiong"}, *tags[] = {"wei", "shu", "wu", "qun"};
    // Wei to Wu become 0 to 2, which counts on Wei being 1 and on both lists keeping the enum's
    // order. Any other value takes the fourth entry, so an unknown country looks like qunxiong
    // rather than reading past the end. For Wei the paths are bg_weiguo.jpg, title_wei.png,
    // type_wei.png and bg_weiguo2.jpg, each in its folder.
    int at = country < ECountryType::Wei || country > ECountryType::Wu ? 3 : country - 1;
    std::string background = std::string("image/background/bg_") + backgrounds[at], tag = std::string(tags[at]) + ".png";
    return {background + ".jpg", "image/title/title_" + tag, "image/icon/herotag/type_" + tag, background + "2.jpg"};
}

// ---- What tables name

static std::string orInvalid(const std::string& path) { return path.empty() ? invalid : path; }
// Here and in the next three only an empty path is replaced; whether the file is there isn't
// looked at.
std::string qoIconHelper::getItemIconPath(int item) { return orInvalid(qoItemTable[item].icon); }
std::string qoIconHelper::getSkillIconPath(int skill) { return orInvalid(qoHeroSkillTable[skill].icon); }
std::string qoIconHelper::getGodSkillIconPath(int skill) { return orInvalid(qoGodSkillTable[skill].iconPath); }
std::string qoIconHelper::getLockIconPath(EFuncType func) { return orInvalid(qoFunctionUnlockTable[func].icon); }

// ---- What an id names

std::string qoIconHelper::getLegionIconPath(int badge) { return badge ? "image/icon/legion/" + std::to_string(badge) + ".png" : ""; }
std::string qoIconHelper::getLegionWarStateIconPath(ELegionWarState state) {
    // Normal shares the picture of state 1; the other states use their own number, so that 3 gives
    // legionwar_state3.png. Renumbering the enum would mean renaming the pictures.
    return "image/legionwar/legionwar_state" + std::to_string(state == ELegionWarState::Normal ? 1 : int(state)) + ".png";
}
std::string qoIconHelper::getTimeHeroIconPath(int hero) { return "image/icon/timehero/" + std::to_string(hero) + ".png"; }
std::string qoIconHelper::getHeroSoundPath(int voice) {
    // Voice 12 gives 12_1.mp3 or 12_2.mp3, so both files must exist for each voice. Two calls may
    // differ: who needs the same sound again has to keep the path.
    return "audio/sound/voice/" + std::to_string(voice) + "_" + std::to_string(randomInt(1, 2)) + ".mp3";
}
