// Lines of what has happened, each with its time: of the war of all servers, or of the maze.
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/fit.h"
#include "cross.h"
#include "engine/Rich.h"
#include "features/rank/standings.h"
#include "msg_CrossServer.h"
#include "rules/common/texts.h"

class qoCSLogWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& logList);
private:
    Ref<Rows> lines;
};

static Window<qoCSLogWnd> window("CSLog", Dark);
void showCSLogWnd(const Value& logList) { window.show().present(logList); }

void qoCSLogWnd::init() {
    Layout ui = load("xkbi/cs_log.xkbi");
    lines = ui.rows("lines");
    lines->empty = ui.node("nothing");
}

static std::string timeText(const Value& time) {  // a timestamp, or a text that is ready
    return time == Value(time.real()) ? SprintfYYYYMMDD(time.whole()) + " " + timeOfDayText(time) : time.text();
}

void qoCSLogWnd::present(const Value& logList) {
    lines->fill(logList, [](const Layout& row, const Value& line) {
        row.label("time")->show(timeText(line["LogTm"]));
        auto text = row.get<Rich>("text");
        text->show(line["Log"].text());
        fitWidth(*text, 650);
    });
    lines->scrollTo({});
}
