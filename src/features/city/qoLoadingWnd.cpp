// Between the login and the city: draws what will be seen first, a picture a frame, and then opens the game.
#include "base/Random.h"
#include "base/files.h"
#include "city.h"
#include "client/online/msg_Login.h"
#include "client/online/online.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/named.h"
#include "engine/Rich.h"
#include "features/activity/activity.h"
#include "features/chat/Broadcast.h"
#include "features/guide/qoGuide.h"
#include "features/hero/hero.h"
#include "features/rank/msg_Rank.h"
#include "rules/city/qoLoadTipTable.h"
#include "rules/common/Cells.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include <algorithm>

LoadTipTable qoLoadTipTable("config/loadTip", [](Cells& c, qoLoadTipRecord& r) { c >> r.id >> r.desc; });

// The draw runs from 1 to the number of rows and serves as the key, so the ids are expected to run
// on from 1. An empty table gives an empty text before anything is drawn.
std::string LoadTipTable::getRandomDesc() const {
    int count = int(end() - begin());
    return count ? (*this)[randomInt(1, count)].desc : "";
}

// ---- What is loaded

static std::vector<std::string>& logingameRes() {  // for all loads of this run
    // Read on the first call and kept from then on. The callers get the list itself, so what
    // addFirstBattle appends is there for later loads as well. Empty lines, such as the one after
    // a last line break, would become empty paths and are dropped.
    static std::vector<std::string> all = [] {
        std::string text;
        readFile(findAsset("config/preload.txt"), text);
        auto lines = Split(text, "\n");
        std::erase(lines, "");
        return lines;
    }();
    return all;
}

static void addFirstBattle() {
    constexpr const char* heroes[] = {
        "character_caocao/character_caocao",
        "character_caocao/character_caocao2",
        "character_gongjianshou/character_gongjianshou",
        "character_changqiangbing/character_changqiangbing",
        "character_lejin/character_lejin",
        "character_sunquan/character_sunquan",
        "character_zhouyu/character_zhouyu",
        "character_zhayaobing/character_zhayaobing",
        "xiongmaoguai_huo/xiongmaoguai_1"};
    // The list outlives a single load, so each path is looked up first; a second load by a player
    // still without a name adds nothing twice.
    auto& list = logingameRes();
    for (std::string hero : heroes)
        if (std::string path = "animation/hero/" + hero + ".png"; std::ranges::find(list, path) == list.end()) list.push_back(path);
}

// ---- The window

class qoLoadingWnd : public qoBaseWnd {
public:
    qoLoadingWnd() { ticks = true; }
    void init() override;
    void beginLoad();
    void tick(float) override;
    bool onBack() override { return true; }
private:
    void enterGame();
    void comeHome();
    Ref<Image> background;
    Ref<Bar> bar;
    Ref<Rich> tip;
    std::vector<Ref<Texture>> list, city;  // list: held, so that they stay
    // How many pictures of the list are prepared, and so the index of the next one.
    size_t curCount = 0;
    bool finish = true;
};

static Window<qoLoadingWnd> window("Loading", FullScreen, showLoadingWnd);
void showLoadingWnd() { window.show().beginLoad(); }
void hideLoadingWnd() { window.hide(); }

void qoLoadingWnd::init() {
    Layout ui = load("xkbi/loading.xkbi");
    background = ui.image("background");
    bar = ui.bar("progress");
    tip = ui.get<Rich>("tip");
    ui.node("frame")->visible = tip->visible = !g_IOSTSCheck;
}

// The battle's pictures must join the paths before the textures are made from them. Clearing
// finish comes after the list and the count are set, for tick works on both.
void qoLoadingWnd::beginLoad() {
    if (g_Self->getName().empty()) addFirstBattle();
    list.clear();
    for (auto& path : logingameRes()) list.push_back(Texture::of(path));
    curCount = 0;
    finish = false;
    background->show("ui/image/login/loading_bg" + std::to_string(randomInt(1, 10)) + ".jpg");
    bar->show(0);
    tip->show(qoLoadTipTable.getRandomDesc());
    // Half the width of the text goes to the left of 740, so it must be shown before it is
    // measured: a text 200 wide starts at 640.
    tip->x = 740 - tip->text.x / 2;
}

static void prepare(const Texture& picture) {
    if (!picture.place()) picture.picture();  // else it has been seen, and would be kept twice
}

void qoLoadingWnd::tick(float) {
    if (finish || !isShow()) return;
    bar->visible = true;
    if (curCount == 0) city = mainPictures();
    // This stands before the divisions below: with an empty list 0 == 0 holds, and the game opens
    // at once instead of dividing by zero.
    if (curCount == list.size()) return enterGame();
    // The city's pictures are spread evenly over the frames. With 10 of them and a list of 4, the
    // bounds are 0, 2, 5, 7 and 10, so the last frame reaches the last picture.
    size_t from = city.size() * curCount / list.size();
    prepare(*list[curCount++]);
    for (size_t to = city.size() * curCount / list.size(); from < to; from++) prepare(*city[from]);  // so that it doesn't stutter in
    bar->show(double(curCount) / double(list.size()));
}

void qoLoadingWnd::enterGame() {
    // Set first, so that a later tick doesn't enter the game again.
    finish = true;
    city.clear();
    g_Self->onAfterEnterGame();
    closeWithAllOverIt(*this);  // what a server's notice has opened meanwhile
    g_Guide->welcome();
    // A player without a name goes to the story and doesn't see his city yet.
    if (g_Self->getName().empty()) g_Guide->execGuide(GUIDE_STEP_STORY);
    else comeHome();
    WS_Login_GameComplete_Req();
    WS_Rank_Arena_Req(true);
}

void qoLoadingWnd::comeHome() {
    g_Broadcast.clear();
    showMain();
    createHeroListWnd();
    int level = g_Self->getLevel();
    // The levels 1 to 4 have a guide step each, in a row: level 3 starts GUIDE_STEP_FRISTIN + 2.
    // This needs the four steps to stay consecutive.
    if (level >= 1 && level <= 4) g_Guide->execGuide(GUIDE_STEP_FRISTIN + level - 1);
    else if (!g_IOSTSCheck) showSubjectWnd();
}
