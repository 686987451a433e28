// What the score of all raids together pays.
#include "client/ui/Window.h"
#include "expedition.h"
#include "features/rank/ScoreAwardWnd.h"
#include "msg_Bgz.h"
#include "qoYuanzhengHandler.h"

class qoYuanzhengScoreAwardWnd : public ScoreAwardWnd {
public:
    // The awards go in as a function rather than as a value, so that each call reads the score and
    // the list of claimed awards from the current record.
    qoYuanzhengScoreAwardWnd() : ScoreAwardWnd([] { return kYuanzhengHandler->getScoreAwards(); }, WS_Bgz_GetScoreAward_Req) {}
};

static Window<qoYuanzhengScoreAwardWnd> window("YuanzhengScoreAward", Dark, showYuanzhengScoreAwardWnd);
void showYuanzhengScoreAwardWnd() { window.show().present(); }
