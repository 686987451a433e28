// Investing in the legion: what there is to raise, and paying for one of them in gold or diamonds.
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/effects.h"
#include "client/ui/offer.h"
#include "features/items/needs.h"
#include "qoLegionWnd.h"
#include <algorithm>
#include <fmt/core.h>

using namespace qoLegionHelp;
using Tech = ELegionTechType;

// Counts the player's own donations of the day, from the snapshot's LegionInfo. The legion's
// common count, in legionDetail's DonateBaseInfo, uses the same two keys, so mind which record is
// read: this one decides whether he may pay.
static int donationsLeft() { return timesLeft(legionInfo(), "DailyDonate", "MaxDonate"); }
// What is left comes first, not what is used: 2 of 5 used gives "3/5".
static std::string donationsLeftText() { return outOf(donationsLeft(), legionInfo()["MaxDonate"].num()); }
// The legion's own level comes from its base info, not from the list of technologies, where
// getTechLevel would answer 1 if it had no entry.
static int levelOf(Tech tech) { return tech == Tech::Legion ? kLegionHandler->level() : kLegionHandler->getTechLevel(tech); }

class qoLegionDonateWnd : public qoLegionWnd {
public:
    void init() override { arrange("xkbi/legiondonate.xkbi"); }
    void refresh() override;
};

static Window<qoLegionDonateWnd> window("LegionDonate", FullScreen | Heavy, showLegionDonateWnd);
void showLegionDonateWnd() { window.show().refresh(); }

// The tap keeps a reference to the record, which holds because getLegionDonateList points into the
// rules table. Whether the target is open is kept as it was when the row was filled, so a legion
// that has risen shows it after the next refresh.
static void showTarget(const Layout& row, const qoLegionTechRecord& tech) {
    bool open = kLegionHandler->isOpen(tech.id);
    row.image("picture")->show(getDonateType(tech.id).picture);
    row.label("title")->show(tech.title);
    row.label("text")->show(getDonateType(tech.id).text);
    setLegionLvTexture(*row.image("level"), levelOf(tech.id));
    showProgress(row, "exp", kLegionHandler->getTechExp(tech.id), techRung(tech.id, levelOf(tech.id)).exp);
    row.node("open")->grey = open ? Node::AsAbove : Node::Yes;
    row.node("arrow")->visible = open;
    breathe(*row.node("arrow"));
    row.onTap("open", [&tech, open] {
        if (!open) return showBubble(fmt::format("军团{}级解锁", tech.unlock));
        if (tech.id == Tech::Legion) showLegionDonateOpe();
        else showLegionDonateOther(tech.id);
    });
}

void qoLegionDonateWnd::refresh() {
    // The legion's count for the day, all members together; the label "left" below is the player's
    // own.
    Value today = kLegionHandler->legionDetail["DonateBaseInfo"];
    showLegion(*ui, kLegionHandler->baseInfo());
    showLegionExp(*ui);
    showProgress(*ui, "today", today["DailyDonate"].num(), today["MaxDonate"].num());
    ui->label("left")->show(donationsLeftText());
    auto targets = getLegionDonateList();
    ui->rows("targets")->fill(int(targets.size()), [&](const Layout& row, int index) { showTarget(row, *targets[size_t(index)]); });
}

// ---- One of them: the legion itself, or a technology

class qoLegionDonateOpeWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
    // One window serves the legion and its technologies. The target must be set before refresh,
    // which takes everything it shows from it, and it stays for later refreshes.
    void present(Tech target) {
        tech = target;
        refresh();
    }
private:
    void onDonate(ECommonAwardType money, int cost);
    Tech tech = Tech::Legion;
};

static Window<qoLegionDonateOpeWnd> one("LegionDonateOpe", Dark | Outside, showLegionDonateOpe);
void showLegionDonateOpe() { one.show().present(Tech::Legion); }
void showLegionDonateOther(ELegionTechType tech) { one.show().present(tech); }

// Gains and taps are the same for every target, so they are set up here once; what depends on the
// target or on the day is left to refresh.
void qoLegionDonateOpeWnd::init() {
    arrange("xkbi/legiondonate_one.xkbi");
    for (std::string kind : {"gold", "diamond"}) {
        Value gift = legionSettings()["donate"][kind];
        ui->digits(kind + "Exp")->show("+" + gift["exp"].text());
        ui->digits(kind + "Coins")->show("+" + gift["legionMoney"].text());
        // The settings and the kind of money are held by value, as the loop's variables are gone
        // when he taps.
        ui->onTap(kind, [this, gift, money = kind == "gold" ? ECommonAwardType::Gold : ECommonAwardType::Diamond] {
            onDonate(money, gift["cost"].num());
        });
    }
}

void qoLegionDonateOpeWnd::refresh() {
    // A technology may not pass the legion: at level 4 in a legion of level 6 the next is 5, at
    // level 6 it stays 6. The legion itself can go on rising, and the cap makes level 999 its own
    // next one.
    int level = levelOf(tech), next = tech == Tech::Legion || level < kLegionHandler->level() ? std::min(level, 998) + 1 : level;
    showLegion(*ui, kLegionHandler->baseInfo());
    // For the legion, showLegion has filled badge, name and level already. A technology writes
    // over these same controls, so this has to come after it.
    if (tech != Tech::Legion) {
        ui->image("badge")->show(getDonateType(tech).picture);
        ui->label("name")->show(qoLegionTechTable[tech].title);
        setLegionLvTexture(*ui->image("level"), level);
    }
    showProgress(*ui, "exp", kLegionHandler->getTechExp(tech), techRung(tech, level).exp);
    ui->label("now")->show(techRung(tech, level).desc);
    // A rung without lv means that the table ends here; the text of the present level is then
    // repeated.
    ui->label("next")->show(techRung(tech, techRung(tech, next).lv ? next : level).desc);
    ui->label("left")->show("今日可投资次数:" + donationsLeftText());
    for (auto [kind, money] : {std::pair<std::string, int>("gold", ECommonAwardType::Gold), {"diamond", ECommonAwardType::Diamond}}) {
        // Grey only shows that no donation is left; onDonate checks the count again and says why.
        ui->node(kind)->grey = donationsLeft() > 0 ? AsAbove : Yes;
        showMoney(*ui->digits(kind + "Cost"), {money, 0, legionSettings()["donate"][kind]["cost"].num()});
    }
}

static std::string whyInVain(Tech tech) {  // "" where a donation brings experience, and for who has left the legion
    // With the detail emptied, the legion's level would read as 0 and a technology's as 1, and he
    // would be warned of a limit that has nothing to do with him.
    if (!g_Self->hasLegion()) return "";
    // Equal levels are enough to warn: legion 5 and technology 5 ask first, technology 4 doesn't.
    // The legion's daily limit below isn't looked at for a technology.
    if (tech != Tech::Legion)
        return kLegionHandler->level() > levelOf(tech)
                   ? ""
                   : "科技等级不能超过军团等级,继续捐献只能获得军团贡献,不获得科技经验,确定要捐献吗？";
    // At the top means both that there is no further rung and that the last one's experience is
    // full. At the last level with experience still missing, a donation goes on counting.
    if (int level = kLegionHandler->level(); !techRung(tech, level + 1).lv && kLegionHandler->getTechExp(tech) >= techRung(tech, level).exp)
        return "军团等级已经达到上限,继续捐献只能获得军团贡献,不获得任何经验值,确定要捐献吗？";
    if (timesLeft(kLegionHandler->legionDetail["DonateBaseInfo"], "DailyDonate", "MaxDonate") > 0) return "";
    return "军团今日捐献已经达到上限,继续捐献只能获得军团贡献,不获得任何经验值,确定要捐献吗？";
}

// Refusals come first, the player's count before his money; only then is he asked about a donation
// that would bring no experience.
void qoLegionDonateOpeWnd::onDonate(ECommonAwardType money, int cost) {
    if (donationsLeft() <= 0) return showBubble("今日投资次数已用完");
    if (!kWealthHandler->hasEnoughMoney(money, cost)) return showBubble(money == ECommonAwardType::Gold ? "金币不足" : "钻石不足");
    // The target is copied, here and in the question below, so that showing another one before he
    // has answered doesn't change what he pays for.
    Call donate{this, [target = tech, money] { WS_Legion_Donate_Req(target, money); }};
    if (whyInVain(tech).empty()) donate();
    else askToPay([target = tech] { return whyInVain(target); }, donate);
}
