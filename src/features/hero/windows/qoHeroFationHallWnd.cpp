// The series of fashions, which add to attack, defence and health as they are collected: all of them, one of them, and one of its fashions.
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "heroDisplay.h"
#include "outfits.h"
#include "rules/common/colors.h"
#include "rules/hero/fashion.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

using Series = qoHeroFationHallRecord;
// Three windows lead from all series to one series and then to one fashion, each opened by a tap
// in the one before. An opening function shows its window first and then hands it the record,
// since refresh() draws into the layout that init() loads. Ownership isn't kept here: each drawing
// asks kHeroHandler again, so a plain refresh() brings a window up to date. The tiers from
// FirstTier to LastTier decide which bonuses are listed, and LastTier also limits how many
// fashions of a series are drawn.
constexpr int FirstTier = 2, LastTier = 4;

int ownedIn(const Series& series) { return int(kHeroHandler->getExitFasionList(series.fationList).size()); }
// Asks the handler with a list of one, so a single fashion is judged by the same rule as the
// counts of ownedIn().
bool isOwned(int fashion) { return !kHeroHandler->getExitFasionList({fashion}).empty(); }
Outfit outfitOf(int fashion) { return {qoFashionTable[fashion].heroTid, fashion}; }

// ---- A fashion

class qoHeroFationTipWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/heroFashionTip.xkbi");
        ui->onTap("touch", [this] { hide(); });
    }
    void present(int id) {
        fashion = id;
        refresh();
    }
    void refresh() override;
private:
    std::optional<Layout> ui;
    int fashion = 0;
};

Window<qoHeroFationTipWnd> tip("HeroFasionTip", Dark | Outside);

void qoHeroFationTipWnd::refresh() {
    Outfit look = outfitOf(fashion);
    bool owned = isOwned(look.id);
    look.dress(*ui);
    // The moon follows the kingdom of the hero who wears the fashion, since it is looked up
    // through his record.
    ui->image("moon")->show(hallPicture("moon", qoHeroTable[look.hero].country));
    ui->label("name")->show(look.fullName());
    ui->label("description")->show(look.description);
    ui->label("bonus")->show(look.bonus());
    ui->label("bonus")->color(owned ? FONT_COLOR_GREEN : FONT_COLOR_WHITE);
    ui->label("status")->show(owned ? "已拥有该时装" : "尚未拥有该时装");
    ui->label("status")->color(owned ? FONT_COLOR_GREEN : FONT_COLOR_RED);
}

// ---- A series

class qoHeroFationdetailWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/herofasiondetail.xkbi"); }
    void present(const Series& chosen) {
        series = &chosen;
        refresh();
    }
    void refresh() override;
private:
    std::optional<Layout> ui;
    // Borrowed, not copied: the record must outlive the window, as those of the table do.
    // refresh() dereferences it, so present() has to set it first.
    const Series* series = nullptr;
};

Window<qoHeroFationdetailWnd> detail("HeroFasionDetail", FullScreen | Heavy);

void qoHeroFationdetailWnd::refresh() {
    // The places end at LastTier: three fashions give 3 places, five would still give 4.
    int owned = ownedIn(*series), count = std::min(int(series->fationList.size()), LastTier);
    ui->image("title")->show("image/title/title_" + series->name + ".png");
    ui->label("current")->show(owned < FirstTier ? "无属性加成" : "攻防血 +" + percentText(series->bonusFor(owned)));
    for (int tier = FirstTier; tier <= LastTier; tier++) {
        auto line = ui->label(fmt::format("tier{}", tier));
        // A tier without a bonus gets an empty text, so that nothing from an earlier series stays
        // on its line.
        line->show(series->bonusFor(tier) ? fmt::format("收集{}个时装,攻防血+{}", tier, percentText(series->bonusFor(tier))) : "");
        // Only the tier equal to the number owned is green: with three owned, tier3 is green while
        // tier2 and tier4 are white.
        line->color(tier == owned ? FONT_COLOR_GREEN : FONT_COLOR_WHITE);
    }
    Rows& places = *ui->rows("places");
    // Each place short of four moves the row right by half a step, which keeps it centred. Two
    // fashions move it by (4 - 2) / 2, one whole step. The position is computed from the window's
    // width, not from the old x, so refreshing again doesn't shift it further.
    places.x = width / 2 + places.step * float(LastTier - count) / 2;
    places.fill(count, [&](const Layout& place, int i) {
        int fashion = series->fationList[i];
        place.image("card")->show(fmt::format("image/icon/herocard/{}.png", fashion));
        place.label("name")->show(outfitOf(fashion).fullName());
        place.root()->grey = isOwned(fashion) ? AsAbove : Yes;
        place.onTap("btnTouch", [fashion] { showHeroFasionTipWnd(fashion); });
    });
}

// ---- All

void showSeries(const Layout& cell, int index) {
    auto& series = qoHeroFationHallTable.begin()[index];
    int owned = ownedIn(series), count = int(series.fationList.size());
    // The second ground marks a complete series, such as 3/3.
    cell.image("ground")->show(owned == count ? "image/herofasionhall/bg2.png" : "image/herofasionhall/bg1.png");
    cell.image("picture")->show(series.linkIcon);
    cell.label("name")->show(series.name);
    cell.label("owned")->show(fmt::format("{}/{}", owned, count));
    std::vector<Ref<Node>> likenesses;
    // All four likenesses are gone through, not just those in use: a series of three must hide the
    // fourth. Visibility is set before layRow() gets the list, which includes the hidden ones.
    for (int i = 0; i < LastTier; i++) {
        auto likeness = cell.image(fmt::format("likeness{}", i + 1));
        likeness->visible = i < count;
        if (i < count) likeness->show(hallPicture("likeness", series.fationList[i]));
        likenesses.push_back(likeness);
    }
    layRow(likenesses, cell.root()->width / 2, -44);
    for (int tier = FirstTier; tier <= LastTier; tier++) {
        auto label = cell.label(fmt::format("tier{}", tier));
        label->show(series.bonusFor(tier) ? "(+" + percentText(series.bonusFor(tier)) + ")" : "");
        label->color(tier == owned ? FONT_COLOR_GREEN : FONT_COLOR_WHITE);
    }
    // One owned fashion is enough to keep the cell in colour; it is grey only at zero.
    cell.root()->grey = owned ? Node::AsAbove : Node::Yes;
    // The reference leads to the table's record and not to a local copy, so it still holds when
    // the tap comes after this function has returned.
    cell.onTap("btnTouch", [&series] { showHeroFasionDetailWnd(series); });
}

class qoHeroFationHallWnd : public qoBaseWnd {
public:
    void init() override { sets = load("xkbi/herofasionhall.xkbi").rows("sets"); }
    // The count is taken from the same table that showSeries() indexes, so each index it receives
    // is within range.
    void refresh() override { sets->fill(int(qoHeroFationHallTable.end() - qoHeroFationHallTable.begin()), showSeries); }
private:
    Ref<Rows> sets;
};

Window<qoHeroFationHallWnd> hall("HeroFasionHall", FullScreen | Heavy, showHeroFasionHallWnd);

}

void showHeroFasionHallWnd() { hall.show().refresh(); }

void showHeroFasionDetailWnd(const Series& series) { detail.show().present(series); }

void showHeroFasionTipWnd(int fashion) { tip.show().present(fashion); }
