#include "people.h"
#include "rules/hero/attributes.h"
#include "rules/office/qoOfficeTable.h"
#include <iterator>

namespace server {

constexpr int heroes[] = {1001, 1002, 1005, 2001, 2002, 2004, 2007, 2009, 2011, 2014, 3001, 3008, 3014, 4001, 4008, 4009};
constexpr const char *first[] = {"常山", "燕人", "江东", "西凉", "许都", "荆襄", "琅琊", "河北"},
                     *last[] = {"小将", "剑客", "书生", "铁骑", "渔翁", "游侠", "军师"};

static int levelOf(int id) { return 12 + id * 7 % 60; }

Value personHeroes(int id) {
    Value list = Value::list();
    for (int i = 0; i < 5; i++) {
        auto& kind = qoHeroTable[heroes[size_t(id + i * 3) % std::size(heroes)]];
        HeroGrade grade = gradeAt(kind, levelOf(id));
        list.add({{"Index", 2 * i + 1},
                  {"TemplateId", kind.id},
                  {"AvatarId", 0},
                  {"Level", grade.level},
                  {"Quality", grade.quality},
                  {"Star", grade.star},
                  {"AwakeLevel", 0},
                  {"FV", fightValueOf(attributesOf(kind, grade))}});
    }
    return list;
}

Value personInfo(int id) {
    auto& office = qoOfficeTable[1000 + levelOf(id) / 2];
    double power = 0;
    for (Value hero : personHeroes(id)) power += hero["FV"].real();
    return {{"PlayerId", id},
            {"RoleName", std::string(first[size_t(id) % std::size(first)]) + last[size_t(id) % std::size(last)]},
            {"Level", levelOf(id)},
            {"VipLevel", id % 8},
            {"HeadId", heroes[size_t(id) % std::size(heroes)]},
            {"HeadBorderId", 0},
            {"FV", power},
            {"OfficeId", office.officeId},
            {"OfficeQuality", office.quality},
            {"LastTm", serverTime() - serverZone() - id * 37 % 100 * 1700},
            {"Online", id % 2}};
}

}
