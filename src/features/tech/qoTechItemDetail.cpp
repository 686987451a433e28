/*
 * Fills the pane for one technology and sends the requests to raise it. refresh remembers the id
 * that both buttons act on, and enables them by the same canUpgrade that mayRise asks again on a
 * press, since food or level may have changed in between. A plain raise is sent at once; the fast
 * one first asks whether its cost is accepted.
 */
#include "qoTechItemDetail.h"
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "features/items/needs.h"
#include "msg_Tech.h"
#include "qoTechHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/tech/qoTechTable.h"
#include <fmt/core.h>

static int food() { return kWealthHandler->getWealthMoneyByType(ECommonAwardType::Food); }

std::string totalGain(const qoTechRecord& tech, int level) {
    constexpr const char* shares[] = {"作为攻击加成", "作为防御加成", "作为血量加成"};
    // A partner's gain is a share of his own strength, so 0.05 is shown as +5%. Types 1, 2 and 3
    // pick attack, defence and health, and type 4 starts again at attack; adding 2 rather than
    // taking 1 away keeps the index from being negative for type 0.
    if (tech.type == ETechType::Parter)
        return "提供自身战斗力的 +" + textOf(tech.attr1.at(level) * 100) + "%" + shares[(tech.attr1.type + 2) % 3];
    std::string text;
    for (auto& attr : {tech.attr1, tech.attr2}) {
        // The first attribute without a type ends the list, so a second one behind an empty first
        // isn't shown.
        if (!attr.type) break;
        std::string total = " +" + textOf(attr.at(level));
        text +=
            (text.empty() ? "" : " ") + (tech.type == ETechType::Func ? "粮食产量" + total + "/分钟" : getItemPropStr(attr.type) + total);
    }
    return text;
}

qoTechItemDetail::qoTechItemDetail() {
    add(ui.root());
    ui.onTap("btnUp", [this] { onLevelUp(); });
    ui.onTap("btnFastUp", [this] { onFastLevelUp(); });
}

void qoTechItemDetail::refresh(int shown) {
    auto* tech = qoTechTable.find(shown);
    // An unknown technology leaves both the pane and the remembered id as they were.
    if (!tech) return;
    id = shown;
    Value studied = kTechHandler->getStudyedTech(id);
    int level = studied["Level"].num(), price = tech->getTechUpgradeCost(level);
    ui.image("icon")->show(tech->iconPath);
    ui.label("name")->show(tech->name);
    ui.label("history")->show(tech->history);
    ui.label("description")->show(tech->description);
    ui.node("locked")->visible = !studied;
    ui.node("studied")->visible = bool(studied);
    ui.digits("level")->show(level);
    ui.label("total")->show(totalGain(*tech, level));
    ui.node("gain")->visible = studied && tech->attr1.type;

    ui.node("further")->visible = level < tech->maxLvl;
    ui.node("top")->visible = level >= tech->maxLvl;
    ui.label("requirement")->show(fmt::format("需要: 角色{}级", tech->needLevel(level)));
    // The requirement shows only while it stands in the way: the technology is locked, or the
    // player's level is too low for the next step.
    ui.label("requirement")->visible = !studied || g_Self->getLevel() < tech->needLevel(level);
    showMoney(*ui.digits("price"), {ECommonAwardType::Food, 0, price});
    ui.button("btnUp")->enabled = ui.button("btnFastUp")->enabled = kTechHandler->canUpgrade(id);
}

bool qoTechItemDetail::mayRise(const char* refusal) const {
    if (kTechHandler->canUpgrade(id)) return true;
    // An id that isn't in the table, such as the -1 before the first refresh, gets a message of
    // its own.
    showBubble(qoTechTable.find(id) ? refusal : "科技数据配置异常");
    return false;
}

void qoTechItemDetail::onLevelUp() const {
    if (mayRise("角色等級不足")) WS_Tech_Upgrade_Req(id);
}

void qoTechItemDetail::onFastLevelUp() {
    if (!mayRise("玩家等級不足")) return;
    // The text is worked out whenever the question is called, from the level and food of that
    // moment. Both lambdas keep the id of the press, so showing another technology meanwhile
    // doesn't change what is paid for.
    auto question = [tech = id] {
        auto [cost, level] = qoTechTable[tech].getTechMaxUpgradeCost(kTechHandler->getStudyedTechLevel(tech), g_Self->getLevel(), food());
        return fmt::format("确定花费{}粮草升级到{}级吗？", cost, level);
    };
    askToPay(question, {this, [tech = id] { WS_Tech_FastUpgrade_Req(tech); }});
}
