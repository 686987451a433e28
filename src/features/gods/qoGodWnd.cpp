// The player's god weapon above its altar, in a ring of its nine skills.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "features/city/qoLinkHelper.h"
#include "features/tips/tips.h"
#include "godParts.h"
#include "gods.h"
#include "qoGodHandler.h"
#include "rules/gods/qoGodTables.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <numbers>
#include <optional>

class qoGodWnd : public qoBaseWnd {
public:
    void init() override;
    void present() {
        // refresh decides which slots are visible, and playChange animates just those, so the
        // order matters.
        refresh();
        playChange();
    }
    void refresh() override;
private:
    void laySlots();
    void refreshSkill(const Layout& slot, const Value& entry);
    void playChange();
    std::optional<Layout> ui;
    std::vector<Layout> slots;
};
static Window<qoGodWnd> window("God", FullScreen | Heavy, showGodWnd);
void showGodWnd() { window.show().present(); }

// Gives the slot's Index, which showGodSkillUpWnd expects, and not the SkillId. Closed skills are
// passed over; if no skill can grow, it falls back to the first slot.
static int skillToRaise() {  // the first that isn't at its top
    for (Value skill : g_GameData["GodInfo"]["SkillList"])
        if (int level = skill["Level"].num(); level > 0 && level < godRules::getGodMaxSkillLevel()) return skill["Index"].num();
    return 1;
}

// Each link opens the weapon's own window first, so that the window for raising it lies above that
// one and closing it leads back there.
static Link links[] = {
    {"magic", showGodWnd, EFuncType::God},
    {"god_levelup",
     [] {
         showGodWnd();
         showGodLevelUpWnd();
     },
     EFuncType::God},
    {"god_skill",
     [] {
         showGodWnd();
         // With an empty skill list there is no slot to show, so the link stops at the weapon's
         // window.
         if (g_GameData["GodInfo"]["SkillList"].size()) showGodSkillUpWnd(skillToRaise());
     },
     EFuncType::God},
    {"god_starup",
     [] {
         showGodWnd();
         showGodStarUpWnd();
     },
     EFuncType::God},
};

// Slots count from 0 here but from 1 in the record: slot 0 is the entry with Index 1.
static Value skillIn(size_t slot) { return g_GameData["GodInfo"]["SkillList"].find("Index", slot + 1); }

void qoGodWnd::init() {
    ui.emplace(load("xkbi/godequip.xkbi"));
    ui->onTap("btnGod", showGodListWnd);
    ui->onTap("btnChange", showGodListWnd);
    ui->onTap("btnLvUp", showGodLevelUpWnd);
    ui->onTap("btnQualityUp", showGodStarUpWnd);
    laySlots();
    // The event follows any new record, not just a change of weapon; playChange tells them apart
    // by bgodChange.
    on(Event_Update_GodInfo, [this] { playChange(); });
}

// The first at the top, the others after it as the hands of a clock go.
void qoGodWnd::laySlots() {
    auto ring = ui->node("slots");
    for (int i = 0; i < godRules::Slots; i++) {
        auto& slot = slots.emplace_back("xkbi/tb_godskillslot.xkbi").root();
        float angle = 2 * std::numbers::pi_v<float> * float(i) / godRules::Slots;
        slot->name = "slot" + std::to_string(i + 1);
        // Sine for x and cosine for y make angle 0 the top, as y grows upwards, and later slots go
        // clockwise. In a ring of 400 by 400 with nine slots, the first is at (200, 400) and the
        // second, 40 degrees on, at about (329, 353).
        slot->put(ring->width / 2 * (1 + std::sin(angle)), ring->height / 2 * (1 + std::cos(angle)));
        ring->add(slot);
    }
}

void qoGodWnd::refresh() {
    Value info = g_GameData["GodInfo"];
    int god = info["GodId"].num(), level = info["Level"].num();
    int exp = info["Exp"].num(), full = godRules::getCurLevelMaxExp(level);
    godParts::showGod(*ui, god);
    godParts::showStar(*ui->image("star"), info["Star"].num());
    ui->image("icon")->show(qoGodBaseTable[god].iconPath);
    ui->label("ringName")->show(qoGodBaseTable[god].name);
    ui->digits("power")->show(std::ceil(info["Power"].real()));
    ui->digits("level")->show(level);
    ui->label("exp")->show(fmt::format("{}/{}", exp, full));
    // Guards against a level whose full amount is 0.
    ui->bar("progress")->show(full > 0 ? double(exp) / full : 0);

    // The active skill is the one in the first slot; its text is shown apart from the ring.
    int active = skillIn(0)["SkillId"].num();
    ui->label("activeName")->show(qoGodSkillTable[active].name);
    ui->label("activeText")->show(kGodHandler->getGodSkillDesc(active, skillIn(0)["Level"].num()));
    for (size_t i = 0; i < slots.size(); i++) refreshSkill(slots[i], skillIn(i));
    ui->get<Dot>("canLevelUp")->show(kGodHandler->isGodCanLevelUp());
    ui->get<Dot>("canStarUp")->show(kGodHandler->isGodCanStarUp());
}

void qoGodWnd::refreshSkill(const Layout& slot, const Value& entry) {
    slot.root()->visible = entry && !slot.root()->running();  // it may be about to appear
    bool open = entry["Level"].num() > 0;
    godParts::showSkill(slot, entry["SkillId"].num(), entry["Level"].num());
    slot.node("lock")->visible = !open;
    slot.label("opens")->show(entry["Index"].text() + "阶开启");
    slot.get<Dot>("canUp")->show(kGodHandler->isGodSkillCanUp(entry));
    auto button = slot.button("btnSkill");
    // The handlers are set anew at each refresh and hold the values of that moment, so a slot that
    // opens changes from tip to window with the next refresh. An open skill reacts to a tap; a
    // closed one shows its tip while the finger is down.
    button->tap = [index = entry["Index"].num(), open] {
        if (open) showGodSkillUpWnd(index);
    };
    button->down = [entry, open] {
        if (!open) showGodEquipSkillTips(entry);
    };
    button->up = hideCommonTip;
}

void qoGodWnd::playChange() {
    // Reading the flag also clears it, so the change is played once, whether the event or the
    // opening of the window comes first.
    if (!std::exchange(kGodHandler->bgodChange, false)) return;
    auto god = ui->node("god");
    // A movement still under way is stopped first, so that two don't pull at the scale together.
    god->stop();
    god->run().scaleTo(1.5f, 0.2f).scaleTo(1, 0.08f);
    for (size_t i = 0; i < slots.size(); i++) {
        auto& slot = slots[i].root();
        slot->stop();
        // Slots that are hidden stay hidden. The others vanish and return one after the other, 0.1
        // seconds apart, the first after 0.1.
        if (std::exchange(slot->visible, false)) slot->run().wait(0.1f * float(i + 1)).show();
    }
}
