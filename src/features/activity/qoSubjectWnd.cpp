// The posters that greet a player who enters the game: what is going on, one offer that fits his purchases, then the common ones.
#include "activity.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/PagedWnd.h"
#include "client/ui/Window.h"
#include "features/items/rareAwards.h"
#include "features/shop/shop.h"
#include "features/task/task.h"
#include "rules/common/constants.h"
#include <chrono>

namespace {

using namespace std::chrono_literals;

// The mood, thing and hero go together to festiveScene, which gives the picture; the other three
// strings fill the labels. An empty text leaves its label blank, as on the first-charge poster.
struct Poster {
    const char *mood, *thing;
    int hero;
    const char *title, *motto, *text;
};
constexpr Poster activityPoster{
    "dusk", "lantern", 4009, "福利盛典", "群英齐聚，好礼不停", "每日签到，神将免费相送\n愿望转盘，每日首转免费\n三餐美食，体力源源不断"};
constexpr Poster firstChargePoster{"fire", "chest", 2011, "首充豪礼", "任意充值，名将来投", ""};
constexpr Poster monthCardPoster{
    "day", "diamond", 3009, "月卡福利", "一卡在手，钻石日日有", "月卡、季卡每日返还钻石\n双卡同持，另有加赠\n首次购卡，再送厚礼"};
constexpr Poster lvBuPoster{"fire", "halberd", 4001, "天下无双", "人中吕布，马中赤兔", "方天画戟，横扫千军\n温侯已在帐外，只等明主相召"};
constexpr Poster commonPosters[] = {{"day", "wine", 2002, "桃园聚义", "兄弟同心，共图大业", "加入军团，结交好友\n并肩作战，共享福利"}};

// A poster holds strictly between its two moments. sys_days gives midnight, so with the 5 hours
// added the first entry runs from 05:00 on 7 June to 05:00 on 10 June.
constexpr struct {
    std::chrono::sys_seconds from, to;
    Poster poster;
} datedPosters[] = {
    // on the server's own clock
    {std::chrono::sys_days(2019y / 6 / 7) + 5h,
     std::chrono::sys_days(2019y / 6 / 10) + 5h,
     {"day", "boat", 3014, "端午安康", "龙舟竞渡，粽叶飘香", "佳节活动限时开启\n登录即有好礼相赠"}},
};

// The zone offset is added to the server time because the dates in the table are written as local
// wall-clock time. The first entry that matches wins, and without one the general activity poster
// is shown.
const Poster& posterOfToday() {
    double now = kTimeHandler->getServerTime() + kTimeHandler->getTimeZoneDelt();
    for (auto& [from, to, poster] : datedPosters)
        if (double(from.time_since_epoch().count()) < now && now < double(to.time_since_epoch().count())) return poster;
    return activityPoster;
}

// The order is the priority: the first purchase comes first while its State is 0, then the cards
// until their State is 2. If neither block is in the snapshot, the last poster remains.
const Poster& offerPoster() {
    Value first = g_GameData["VipInfo"]["FirstBuy"], cards = g_GameData["VipInfo"]["FirstTwoCard"];
    if (first && first["State"].num() == 0) return firstChargePoster;
    return cards && cards["State"].num() != 2 ? monthCardPoster : lvBuPoster;
}

class qoSubjectWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/subject.xkbi");
        ui->onTap("btnKnow", [this] { onKnow(); });
        ui->onTap("btnCharge", [this] {
            hide();
            showVipBuyWnd();
        });
    }
    void present() {
        // Without this reset a second greeting would go on counting where the last one ended and
        // skip its posters.
        seen = 0;
        showPoster(posterOfToday());
    }
    bool onBack() override {
        // The back key counts as a tap on btnKnow. It also leads on from the first-charge poster,
        // where that button is hidden.
        onKnow();
        return true;
    }
private:
    void onKnow() {
        if (++seen == 1) return showPoster(offerPoster());
        if (g_QQTSCheck) return hide();
        // The count is 1 for the offer, so 2 gives common poster 0. With one common poster, 3
        // gives index 1, which is past the end, and the window closes. The subtraction can't wrap,
        // as a count of 1 has returned above.
        if (size_t common = seen - 2; common < std::size(commonPosters)) return showPoster(commonPosters[common]);
        hide();
        if (g_GameData["ActivityOs"]["LoginAward"]["LoginAwardList"].find("State", 1)) showSevenPopWnd();
    }
    void showPoster(const Poster& poster) {
        // The poster is recognised by its address, so it must arrive as a reference to the
        // constant itself; a copy would lose its charge button and awards.
        bool charge = &poster == &firstChargePoster;
        ui->image("scene")->show(festiveScene(poster.mood, poster.thing, poster.hero));
        ui->label("title")->show(poster.title);
        ui->label("motto")->show(poster.motto);
        ui->label("text")->show(poster.text);
        ui->node("charge")->visible = ui->node("close")->visible = charge;
        ui->node("btnKnow")->visible = !charge;
        if (charge) showShining(*ui, awardsOf(g_GameData["VipInfo"]["FirstBuy"]["AwardList"]));
    }

    std::optional<Layout> ui;
    size_t seen = 0;  // posters that he has put away
};
Window<qoSubjectWnd> window("Subject", DarkAll | Heavy, showSubjectWnd);

}

void showSubjectWnd() { window.show().present(); }
