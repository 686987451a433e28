// The player's last fights against others. A tap shows who did how much.
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "features/battle/battle.h"
#include "features/battle/msg_Record.h"
#include "features/items/qoItem.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/standings.h"
#include "rules/common/texts.h"

// Opening goes through showBattleRecord, which shows the window and hands the list to present; the
// rows widget then calls showRow with a record for each row. showRow is static and draws from its
// row and record alone, apart from the global handlers it asks for arena visibility and the time
// zone. A tap on a row requests the details by the record's own id and battle type.
class qoBattleRecordWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& list);
private:
    static void showRow(const Layout& row, const Value& record);
    Ref<Rows> records;
};

static Window<qoBattleRecordWnd> window("BattleRecord", FullScreen);
void showBattleRecord(const Value& recordList) { window.show().present(recordList); }

void qoBattleRecordWnd::init() {
    Layout ui = load("xkbi/battleRecord.xkbi");
    records = ui.rows("records");
    records->empty = ui.node("none");
}

void qoBattleRecordWnd::present(const Value& list) { records->fill(list, showRow); }

static const char* nameOf(EBattleType type) {
    using Type = EBattleType;
    switch (type) {
    case Type::Arena: return "竞技场";
    case Type::CrossServerMatch:
    case Type::CrossServerCombat:
    case Type::CrossServerDanRace:
    case Type::CrossServerLadder: return "王者之路";
    case Type::MineWar:
    case Type::MineWarCrossServer: return "逐鹿中原";
    case Type::ForKing: return "天子争夺";
    case Type::MazeExit: return "南华古村";
    default: return "";
    }
}

void qoBattleRecordWnd::showRow(const Layout& row, const Value& record) {
    int grade = record["Result"].num(), type = record["BattleType"].num();
    // Only arena records are masked: the flag goes to the player card, and hero levels are shown
    // as "==".
    bool hidden = type == EBattleType::Arena && !kOsRankHandler->canShowArenaInfo();
    row.node("stars")->visible = grade >= EBattleResult::Win1;
    row.node("fail")->visible = grade < EBattleResult::Win1;
    // With a grade of 2 the first two stars keep their colour and the third turns grey.
    for (int i = 1; i <= 3; i++) row.image("star" + std::to_string(i))->grey = i <= grade ? AsAbove : Yes;

    showPlayerCard(row, record["EnemyBaseInfo"], hidden);
    for (int i = 0; i < 5; i++) {
        Value hero = record["EnemyResultList"][i];
        auto cell = row.get<qoItem>("hero" + std::to_string(i + 1));
        // Visibility is set before the empty check below, so a team of three also hides cells four
        // and five.
        cell->visible = bool(hero);
        row.node("best" + std::to_string(i + 1))->visible = hero["IsBest"].num() == 1;
        if (!hero) continue;
        cell->refreshHero(hero["HeroBaseInfo"]);
        cell->setNeedTip(false);
        if (hidden) cell->setItemLevel("==");
    }
    row.label("type")->show(nameOf(type));
    int64_t time = record["RecordTm"].whole();
    // The shift is added before the modulo, which leaves seconds into the local day: 90000 with a
    // shift of 28800 gives 32400, that is 09:00.
    row.label("time")->show(SprintfMMDD(time) + " " + SprintfHHMM(double((time + kTimeHandler->getTimeZoneDelt()) % 86400)));
    // The record is captured by value, because the tap comes long after the reference passed to
    // showRow has ended.
    row.onTap("row", [record] { WS_Common_RecordInfo_Req(record["UUID"].text(), record["BattleType"].num()); });
}
