// The player's last fights in the arena, the newest first.
#include "arena.h"
#include "base/number.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "features/battle/msg_Record.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/standings.h"
#include "msg_Arena.h"
#include "qoArenaHandler.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <cmath>

// Rows are drawn from the handler's RecordList and nothing is kept here but the list control, so
// refresh can be called at any time, also before the first answer.
class qoArenaRecordWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    Ref<Rows> records;
};

static Window<qoArenaRecordWnd> window("ArenaRecord", Dark, showArenaRecordWnd);

// Shows the records already held at once, then asks for the current ones.
void showArenaRecordWnd() {
    window.show().refresh();
    WS_Arena_RecordList_Req();
}

void qoArenaRecordWnd::init() {
    Layout ui = load("xkbi/arena_record.xkbi");
    records = ui.rows("records");
    records->empty = ui.node("none");
}

static void showRecord(const Layout& row, const Value& record) {
    bool won = record["Result"].num() == 1;
    // The sign of ChangeRank is dropped, as the result gives the direction. A win with -3 shows
    // the up arrow and 3; a fight with 0 shows neither arrow and the text for no change.
    double places = std::abs(record["ChangeRank"].real());
    showPlayerCard(row, record["PlayerBaseInfo"], !kOsRankHandler->canShowArenaInfo());
    row.node("win")->visible = won;
    row.node("lose")->visible = !won;
    row.node("up")->visible = won && places > 0;
    row.node("down")->visible = !won && places > 0;
    row.label("places")->show(places > 0 ? textOf(places) : "无变化");
    // A record stamped later than the current server time counts as 0 seconds old, not as a
    // negative age.
    row.label("time")->show(getPassTime(std::max(kTimeHandler->getServerTime() - record["RecordTm"].real(), 0.0)));
    row.onTap("btnRecord", [uuid = record["UUID"].text()] { WS_Common_RecordInfo_Req(uuid, EBattleType::Arena); });
}

void qoArenaRecordWnd::refresh() {
    Value list = kArenaHandler->RecordList;
    // Sorted here by time, so the rows don't depend on the order in which the server lists them.
    list.sort([](const Value& a, const Value& b) { return a["RecordTm"].real() > b["RecordTm"].real(); });
    records->fill(list, showRecord);
}
