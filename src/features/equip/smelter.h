// Inside the smelter: what its furnaces share, and the windows in which their materials are chosen.
#pragma once
#include "client/ui/qoTabWnd.h"
#include "engine/Call.h"
#include "msg_Equip.h"
#include <array>
#include <optional>

class qoItem;

constexpr size_t FurnaceSlots = 5;
using Materials = std::vector<DecomposeEntry>;  // a gem stands in it once for each that is chosen

bool isSame(const DecomposeEntry& one, const DecomposeEntry& other);  // the same piece, or of the same kind of fragment or gem
void removeFirst(Materials& list, const DecomposeEntry& entry);
bool takeOutSpent(Materials& list);                         // what has become less; the others are then as they are now
int gemsLeft(const Value& owned, const Materials& chosen);  // of a kind in the bag
void showMaterial(qoItem& cell, const DecomposeEntry& entry, Function<void()> tap);  // a finger that rests on it is told what it is

// A furnace with five slots around it. What is put in pops up slot by slot; what is melted flies into the fire.
class FurnaceWnd : public qoBaseWnd {
public:
    void refreshCanExchangeItemList(const Materials& list);
    void refresh() override;
    bool isPerforming() const override { return fire->running(); }
protected:
    const Layout& build(const char* file, int rule);             // the furnace, and over it what this window adds
    void onMelt(std::string_view button, Function<void()> act);  // taps while it still burns were meant for what is in the fire
    void melt(Function<void()> finished = {});
    virtual void onAdd() = 0;
    virtual std::string whyNotAutoAdd() const { return ""; }
    virtual void onAutoAdd() {}
    virtual void onSettings() {}
    void byHandOnly();              // without the buttons for these two
    virtual void showChoice() = 0;  // after each change of the list

    std::optional<Layout> ui;
    Materials selectedList;
private:
    struct Slot {
        Ref<Node> place, plus;
        Ref<qoItem> cell;
        Point home;
    };
    void fill(size_t index, const DecomposeEntry& entry);
    void empty(Slot& slot);
    void changed();

    std::array<Slot, FurnaceSlots> slots;
    Ref<Node> fire;
    Ref<Button> clearButton;
};

// Up to five of what its tabs offer are ticked, in a copy of a furnace's list that is handed back when it is confirmed.
class MaterialSelectWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void setSelectdList(const Materials& list, const CallWith<const Materials&>& then);
protected:
    MaterialSelectWnd(const char* file, int firstTab) : file(file), firstTab(firstTab) {}
    virtual Materials offered() const = 0;  // on the open tab, fragments with all that there are of them
    virtual void describe(const Layout& card, const DecomposeEntry& entry) const = 0;
private:
    void doSelectTab() override;
    bool isSelect(const DecomposeEntry& entry) const;
    void toggle(const DecomposeEntry& entry);
    void choose(DecomposeEntry entry, int count);

    const char* const file;
    const int firstTab;
    std::optional<Layout> ui;
    Materials selectIdList;
    CallWith<const Materials&> confirmed;
};

void showEquipDecomposeSelect(const Materials& chosen, const CallWith<const Materials&>& confirmed);
void showGemsDecomposeSelect(const Materials& chosen, const CallWith<const Materials&>& confirmed);
void showDecomposeCountSelcetWnd(const Value& frag, const Picked& picked);  // told when it closes, whichever way
void showEquipResolveWnd(const Materials& list);
void showEquipDecomposeSet();
void showGemsDecomposeSet();
