/*
 * Changes the places of two hero numbers in saved data, and leaves the rest as it is. A value
 * doesn't show by itself whether it names a hero, so the walk through records and lists carries
 * the name of the field along, and that decides. The exchange undoes itself when done twice, so
 * data may pass through here only once.
 */
#include "heroNumbers.h"
#include "rules/common/enums.h"
#include <algorithm>

namespace server {

static constexpr int XingCai = 2016, LiaoHua = 2017;
static constexpr std::string_view comments = "HeroComments/";

static int trueNumber(int hero) { return hero == XingCai ? LiaoHua : hero == LiaoHua ? XingCai : hero; }
static std::string trueNumber(std::string_view hero) {
    for (int number : {XingCai, LiaoHua})
        if (hero == std::to_string(number)) return std::to_string(trueNumber(number));
    return std::string(hero);
}

static bool isAmong(std::string_view field, std::initializer_list<std::string_view> names) { return std::ranges::count(names, field); }

static Value correct(std::string_view field, const Value& value);  // what stands in that field, or in its list

static Value correctRecord(std::string_view field, const Value& record) {
    bool isByHero = isAmong(field, {"HeroComments", "SpentOnHeroes", "SpentOnLearning"});
    int award = record["Type"].num();
    bool isOfHero = award == ECommonAwardType::Hero || award == ECommonAwardType::HeroFrag;
    Value corrected = Value::record();
    // In an award, Id means a hero only if its Type says so, and is then treated as a TemplateId.
    // In the records listed above the keys themselves are heroes.
    for (auto [name, value] : record.fields())
        corrected.set(isByHero ? trueNumber(name) : std::string(name), correct(isOfHero && name == "Id" ? "TemplateId" : name, value));
    return corrected;
}

static Value correct(std::string_view field, const Value& value) {
    if (value.isRecord()) return correctRecord(field, value);
    if (value.isList()) {
        Value list = Value::list();
        for (Value item : value) list.add(correct(field, item));
        return list;
    }
    constexpr int SkillsOfAHero = 10;
    bool isHero = isAmong(field, {"TemplateId", "AvatarId", "HeadId", "SenderHeadId", "Layout", "HeroList", "MasterTid", "PartnerList"});
    // A skill's number is its hero's times ten plus a digit, so 20163 becomes 20173. In other
    // fields hero stays 0, which no exchange touches.
    int span = isHero ? 1 : SkillsOfAHero, hero = isHero || field == "SkillId" ? value.num() / span : 0;
    return trueNumber(hero) == hero ? value : Value(trueNumber(hero) * span + value.num() % span);
}

Value withTrueHeroes(const Value& data) { return correct("", data); }

std::string withTrueHero(const std::string& block) {
    return block.starts_with(comments) ? std::string(comments) + trueNumber(block.substr(comments.size())) : block;
}

}
