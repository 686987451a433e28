// What the tower pays once: for passing a layer for the first time, and for the score of all climbs together.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/items/ItemStrip.h"
#include "features/rank/ScoreAwardWnd.h"
#include "features/task/claimed.h"
#include "features/task/msg_TargetTask.h"
#include "msg_Pata.h"
#include "qoPataHandler.h"
#include "rules/task/qoTargetTaskTable.h"
#include "tower.h"
#include <algorithm>
#include <fmt/core.h>

// The most rows that the list of first passes shows at a time.
static constexpr int PageCount = 10;

class qoPataFirstAwardWnd : public qoBaseWnd {
public:
    void init() override;
    // An opening starts at the top of the list; refresh alone leaves the scroll position, so
    // claiming an award does not throw the player back.
    void present() {
        refresh();
        targets->scrollTo({});
    }
    void refresh() override;
private:
    Ref<Rows> targets;
};

static Window<qoPataFirstAwardWnd> firstAwards("PataFirstAward", Dark, showPataFirstAwardWnd);
void showPataFirstAwardWnd() { firstAwards.show().present(); }

void qoPataFirstAwardWnd::init() {
    Layout ui = load("xkbi/pataFirstAward.xkbi");
    targets = ui.rows("targets");
    targets->empty = ui.node("none");
}

void qoPataFirstAwardWnd::refresh() {
    std::vector<const qoTargetTaskRecord*> open;
    for (auto& target : qoTargetTaskTable)
        if (target.type == ETargetTaskType::Pata && !isTargetClaimed(target.type, target.id)) open.push_back(&target);
    // Sorted by layer before the list is cut, so the lowest layers are the ones shown. With 14
    // open targets the first 10 appear, and as they are claimed the others move up.
    std::ranges::stable_sort(open, {}, &qoTargetTaskRecord::param2);
    targets->fill(std::min(int(open.size()), PageCount), [&](const Layout& row, int i) {
        bool passed = kPataHandler->hasPassed(open[i]->param2);
        row.label("title")->show(fmt::format("首次通过{}层获得：", open[i]->param2));
        row.get<ItemStrip>("awards")->showAwards(open[i]->award);
        // Grey is only the look: the button can still be tapped and then tells what is missing.
        row.button("btnClaim")->grey = passed ? AsAbove : Yes;
        // The id is copied, because the list of open targets is gone by the time of the tap.
        row.onTap("btnClaim", [passed, id = open[i]->id] {
            if (passed) WS_TargetTask_Award_Req(id);
            else showBubble("首次通过可获得奖励");
        });
    });
}

// ---- The score

class qoPataScoreAwardWnd : public ScoreAwardWnd {
public:
    // The awards are passed as a function and not as a list, so the base class can ask the handler
    // for their present state.
    qoPataScoreAwardWnd() : ScoreAwardWnd([] { return kPataHandler->getScoreAwards(); }, WS_Pata_GetScoreAward_Req) {}
};

static Window<qoPataScoreAwardWnd> scoreAwards("PataScoreAward", Dark, showPataScoreAwardWnd);
void showPataScoreAwardWnd() { scoreAwards.show().present(); }
