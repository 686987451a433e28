// What the furnaces may take by themselves: any qualities of equipment, and gems up to one level.
#include "client/player/qoSetHandler.h"
#include "client/ui/Window.h"
#include "client/ui/quality.h"
#include "rules/common/colors.h"
#include "smelter.h"
#include <fmt/core.h>

// Shows a row for each value from first to last and writes a tapped one to kSetHandler. One class
// serves both windows; a Settings table supplies the texts and functions. present fills the rows
// and is called again after each touch, so the ticks are read back from the handler and not kept
// here.
class qoDecomposeSetWnd : public qoBaseWnd {
public:
    // The row handlers hold a reference to the table they came from, so a table must outlive its
    // window's rows; both tables here are static.
    struct Settings {
        const char *title, *note;
        int first, last;  // a row for each
        std::string (*caption)(int value);
        int (*quality)(int value);  // colours it
        bool (*ticked)(int value);
        void (*touch)(int value);
    };
    void init() override { ui = load("xkbi/decomposeset.xkbi"); }
    void present(const Settings& settings);
private:
    std::optional<Layout> ui;
};

// Each quality is a switch of its own: touch flips that one and names no other.
static const qoDecomposeSetWnd::Settings qualities{
    "熔炼设置",
    "自动添加白色装备与勾选品质的装备",
    EItemQuality::Green,
    EItemQuality::Red,
    [](int quality) { return fmt::format("{}色装备", qoColor::getItemColorDesc(quality)); },
    [](int quality) { return quality; },
    [](int quality) { return kSetHandler->getDecomposeQuality(quality); },
    [](int quality) { kSetHandler->setDecomposeQuality(quality, !kSetHandler->getDecomposeQuality(quality)); },
};
// One level is ticked at a time, since ticked compares with the single stored level. The colour is
// the quality one above the level's number: level 2 takes quality 3.
static const qoDecomposeSetWnd::Settings levels{
    "合成设置",
    "一键合成会消耗所选等级及以下的宝石",
    EGemType::Level1,
    EGemType::Level4,
    [](int level) { return level == EGemType::Level1 ? std::string("1级宝石") : fmt::format("1～{}级宝石", level); },
    [](int level) { return level + 1; },
    [](int level) { return kSetHandler->getGemLevel() == level; },
    [](int level) { kSetHandler->setGemLevel(level); },
};

static Window<qoDecomposeSetWnd> equipment("EquipDecomposeSet", DarkAll | Outside, showEquipDecomposeSet);
static Window<qoDecomposeSetWnd> gems("GemsDecomposeSet", DarkAll | Outside, showGemsDecomposeSet);
void showEquipDecomposeSet() { equipment.show().present(qualities); }
void showGemsDecomposeSet() { gems.show().present(levels); }

void qoDecomposeSetWnd::present(const Settings& settings) {
    ui->label("title")->show(settings.title);
    ui->label("note")->show(settings.note);
    auto rows = ui->rows("rows");
    // Both ends count, so 3 to 6 makes 4 rows.
    int count = settings.last - settings.first + 1;
    rows->step = rows->height / float(count);
    rows->fill(count, [&](const Layout& row, int index) {
        int value = settings.first + index;
        row.label("caption")->show(settings.caption(value));
        colorByQuality(*row.label("caption"), settings.quality(value));
        row.node("tick")->visible = settings.ticked(value);
        row.onTap("choose", [this, &settings, value] {
            settings.touch(value);
            present(settings);
        });
    });
}
