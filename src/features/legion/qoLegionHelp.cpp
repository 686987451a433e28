/*
 * Turns levels, offices, experience and log entries into the pictures, bars and lines that players
 * see. No state is kept here: functions that take a layout write into its controls by name, the
 * others return text or small records for the caller to show. Only showLegionExp asks
 * kLegionHandler itself. Values outside the known range are clamped, left undrawn or given an
 * empty text, according to the function.
 */
#include "qoLegionHelp.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/qoIconHelper.h"
#include "features/items/qoItem.h"
#include "features/rank/standings.h"
#include "qoLegionHandler.h"
#include "rules/common/texts.h"
#include "rules/legion/qoLegionTables.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

namespace qoLegionHelp {

// ---- Pictures

void setLegionLvTexture(Image& image, int level) { image.show(fmt::format("ui/image/legion/legionlv{}.png", std::clamp(level, 1, 99))); }

// The pictures are numbered in another order than the offices, hence the table. The range test
// guards its index, and an unknown office leaves the image as it was.
void setOfficeTexture(Image& image, ELegionOffice office) {
    static constexpr int pictures[] = {0, 2, 1};
    if (office >= ELegionOffice::Member && office <= ELegionOffice::Leader)
        image.show(fmt::format("ui/image/legion/office{}.png", pictures[office - 1]));
}

// ---- Parts of layouts

std::string outOf(int some, int all) { return fmt::format("{}/{}", some, all); }

void showLegion(const Layout& ui, const Value& baseInfo) {
    ui.image("badge")->show(qoIconHelper::getLegionIconPath(baseInfo["IconId"].num()));
    ui.label("name")->show(baseInfo["LegionName"].text());
    setLegionLvTexture(*ui.image("level"), baseInfo["Level"].num());
}

void showProgress(const Layout& ui, const std::string& bar, int value, int most) {
    // Rounded up to a whole percent, so that the smallest progress can be seen: 1 of 300 shows as
    // 0.01. Where there is nothing to reach, as without a further rung, the bar is full. A value
    // above most isn't cut off here.
    ui.bar(bar)->show(most > 0 ? std::ceil(100.0 * value / most) / 100 : 1);
    ui.label(bar + "Text")->show(outOf(value, most));
}

void showLegionExp(const Layout& ui) {
    showProgress(ui, "exp", kLegionHandler->getTechExp(ELegionTechType::Legion), getLegionMaxExp(kLegionHandler->level()));
}

void showAwards(const Layout& ui, const std::vector<Award>& awards) {
    // Cells count from 1, awards from 0, and the first missing name ends the loop. Two awards in a
    // layout of four hide award3 and award4; awards beyond the last cell aren't shown.
    for (size_t i = 0; ui.has(fmt::format("award{}", i + 1)); i++) {
        auto cell = ui.get<qoItem>(fmt::format("award{}", i + 1));
        cell->visible = i < awards.size();
        if (cell->visible) cell->refreshAward(awards[i]);
    }
}

// ---- Donations

int getLegionMaxExp(int level) { return techRung(ELegionTechType::Legion, level).exp; }

std::vector<const qoLegionTechRecord*> getLegionDonateList() {
    std::vector<const qoLegionTechRecord*> list;
    // By reference, since the list keeps the addresses of the table's own records; a copy would be
    // gone after each turn.
    for (auto& tech : qoLegionTechTable)
        if (tech.upgradeId) list.push_back(&tech);
    // Stable, so technologies that open at the same level keep the table's order.
    std::ranges::stable_sort(list, {}, &qoLegionTechRecord::unlock);
    return list;
}

// A technology without an entry, such as LegionWelfare, gets an empty picture and text.
DonateType getDonateType(ELegionTechType tech) {
    static constexpr struct {
        int tech, picture;
        const char* text;
    } types[] = {
        {ELegionTechType::Legion, 0, "提升军团等级"},
        {ELegionTechType::Member, 1, "提升军团可容纳成员数量"},
        {ELegionTechType::LegionBoss, 2, "提升精英挑战赛可以挑战的精英数量"},
        {ELegionTechType::Treasure, 4, "提升军团成员在翻滚吧宝藏中的开局次数"},
        {ELegionTechType::DinnerOpen, 5, "提升宴会提供的总体力数量"},
        {ELegionTechType::DinnerGain, 6, "提升军团成员可以在宴会中领取的体力数量"},
        {ELegionTechType::Training, 3, "提升练武场中同时可训练的武将数量"}};
    for (auto& type : types)
        if (type.tech == tech) return {fmt::format("ui/image/legion/donate/donatetype{}.png", type.picture), type.text};
    return {};
}

// ---- Logs

static std::string byWhom(const Value& entry, std::string_view did) { return fmt::format("【{}】{}", entry["RoleName"].text(), did); }

// An unknown type gives an empty line, which callers can tell from a real one.
std::string getLogDesc(const Value& entry) {
    switch (entry["Type"].num()) {
    case ELegionLogType::Join: return byWhom(entry, "加入军团");
    case ELegionLogType::Quit: return byWhom(entry, "离开军团");
    case ELegionLogType::Kick: return byWhom(entry, "被踢出军团");
    case ELegionLogType::Leader: return byWhom(entry, "成为军团长");
    case ELegionLogType::Adviser: return byWhom(entry, "成为军师");
    case ELegionLogType::Donate:
        // Whatever isn't gold is written as diamonds.
        return byWhom(entry, "捐献了" + entry["Value"].text() + (entry["VType"].num() == EMoneyType::Gold ? "金币" : "钻石"));
    case ELegionLogType::Dinner: return byWhom(entry, "开启了宴会");
    default: return "";
    }
}

std::string getBlessLogDesc(const Value& entry) {
    // In the order of EAttrType from HP to MagicDefend. The index below is the distance from HP,
    // so the enum and this list must change together, and the test before it keeps it inside.
    static constexpr const char* names[] = {"生命", "物理攻击", "物理防御", "法术攻击", "法术防御"};
    int attribute = entry["AttrType"].num();
    if (attribute < EAttrType::HP || attribute > EAttrType::MagicDefend) return "";
    // Health is called 生命 in the blessing's name but 血量 where its gain is told; the other four use
    // one word for both.
    const char *name = names[attribute - EAttrType::HP], *raised = attribute == EAttrType::HP ? "血量" : name;
    return byWhom(
        entry, fmt::format("花费{}钻石进行【{}祈福】，{}加成为{}%", entry["Cost"].text(), name, raised, entry["Addition"].text()));
}

std::string getPartyLogDesc(const Value& entry) {
    // Anything other than joining reads as opening the dinner. For who joined, Value tells a guest
    // of honour from an ordinary one.
    if (entry["Type"].num() != ELegionLogType::JoinDinner) return byWhom(entry, "开启了宴会");
    return byWhom(entry, entry["Value"].flag() ? "以贵宾的身份参加了宴会" : "以普通人的身份参加了宴会");
}

std::string getLogTime(const Value& entry) { return SprintfYYYYMMDD(entry["Tm"].whole()) + " " + timeOfDayText(entry["Tm"]); }

// ---- Who may join

Limit getLimitedLevel(int level) {
    constexpr int Highest = 60;
    // Below 1 means no limit, and the value becomes 1. Above the highest, text and value are cut
    // alike: 75 gives "60级以上" and 60.
    if (level < 1) return {"无等级限制", 1};
    return {fmt::format("{}级以上", std::min(level, Highest)), std::min(level, Highest)};
}

// Any index is brought to one of two choices: 0 becomes 1, 7 becomes 2.
Limit getLimitedType(int index) { return index < 2 ? Limit{"任何人可加入", 1} : Limit{"需要申请", 2}; }

}
