// The treasure hunt of a chapter: the player runs, and finds. Boxes on the way wait for those who hunt often.
#include "campaign.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoUIAnimation.h"
#include "features/bag/bag.h"
#include "features/items/qoItem.h"
#include "features/tips/tips.h"
#include "qoTreaSureHandler.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include <algorithm>
#include <fmt/core.h>

// Cells without an award are hidden: two awards fill the first two of three cells. Awards beyond
// the last cell are not shown.
static void showAwards(const std::vector<Ref<Node>>& cells, const Value& awards, float centre, float gap) {
    for (int i = 0; i < int(cells.size()); i++) {
        cells[i]->visible = i < awards.size();
        if (cells[i]->visible) static_cast<qoItem&>(*cells[i]).refreshAward(awards[i]);
    }
    layRow(cells, centre, gap);
}

static std::vector<Ref<Node>> awardCells(const Layout& ui) { return {ui.node("award1"), ui.node("award2"), ui.node("award3")}; }

// ---- The hunt

class qoTreaSureWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int force, ELevelType level);
    void refresh() override;
    bool isPerforming() const override { return state != Rests || awards->visible; }
    void onHide() override { tellLeaver(gains); }
    bool putAway() override {
        if (!awards->visible) return false;
        putFindAway();
        return true;
    }
    // Ends just the run. In Finds the reply is already there, and stopping would cut off the steps
    // that reveal it.
    void giveUp() {  // what he has found already is shown all the same
        if (state == Runs) rest();
    }
private:
    struct Box {
        Ref<Node> node, light;
        Ref<Button> button;
        Ref<Digits> times;
    };
    void showBoxes();
    void showButtons();
    void rest();
    bool mayHunt() const;
    void putFindAway() { awards->visible = found->visible = false; }
    void runAndThen(Function<void()> send);
    void onFast();
    void onMany();
    void onFound();
    void onBox(int box);

    int chapterId = 0;
    ELevelType levelType = ELevelType::Normal;
    qoTreaSureRecord treasure;
    qoTreaSureHandler::Hunt hunt;
    Ref<Gains> gains;  // of the hunt, until the box has opened or he leaves
    // runAndThen() leads from Rests to Runs, onFound() to Finds, and its last step back to Rests.
    // rest() returns to Rests from anywhere. The hunt buttons and the boxes take a tap in Rests
    // alone.
    enum { Rests, Runs, Finds } state = Rests;
    Ref<Node> ground, found, awards, locator;
    Ref<Image> near, far;
    Ref<qoUIAnimation> role, smoke;
    Ref<Bar> bar;
    Box boxes[3];
    Ref<Digits> done, maps;
    Ref<Label> goTip, fastTip, manyTip;
    Ref<Button> close, btnGo, btnFast, btnMany;
    std::vector<Ref<Node>> cells;
};

static Window<qoTreaSureWnd> window("Treasure", FullScreen);
void showTreasureWnd(int force, ELevelType level) { window.show().present(force, level); }
// A run would otherwise wait for a reply that may not come, with its buttons disabled. The window
// may be closed by then, hence the test.
static Mishap stopped([](Mishap::Kind) {
    if (auto* wnd = window.shown()) wnd->giveUp();
});

void qoTreaSureWnd::init() {
    Layout ui = load("xkbi/treasure.xkbi");
    ground = ui.node("ground");
    near = ui.image("near");
    far = ui.image("far");
    found = ui.node("found");
    awards = ui.node("awards");
    locator = ui.node("locator");
    role = ui.get<qoUIAnimation>("role");
    smoke = ui.get<qoUIAnimation>("smoke");
    bar = ui.bar("bar");
    done = ui.digits("done");
    maps = ui.digits("maps");
    goTip = ui.label("goTip");
    fastTip = ui.label("fastTip");
    manyTip = ui.label("manyTip");
    close = ui.button("close");
    btnGo = ui.button("btnGo");
    btnFast = ui.button("btnFast");
    btnMany = ui.button("btnMany");
    cells = awardCells(ui);
    for (int i = 0; i < 3; i++) {
        Ref<Node> box = ui.node("box" + std::to_string(i + 1));
        boxes[i] = {box, findNode(box, "light"), static_cast<Button*>(findNode(box, "btn").get()),
                    static_cast<Digits*>(findNode(box, "times").get())};
        boxes[i].light->run().turnBy(360, 5).repeat();
        boxes[i].button->tap = [this, i] { onBox(i + 1); };
    }
    // The ground slides 1480 to the left in five seconds and jumps back by the same amount, so the
    // next round starts where the last did. The action repeats without end; rest() and
    // runAndThen() halt and release it through ground->speed.
    ground->run().moveBy(-1480, 0, 5).then([this] { ground->x += 1480; }).repeat();
    ui.node("shadow")->run().scaleTo(0.9f, 1).scaleTo(1, 1).repeat();
    role->stretchX = -1;
    smoke->refreshBone("effect/vorl/ui_yanwu/ui_yanwu");
    btnGo->tap = [this] {
        if (!mayHunt()) return;
        if (kTreaSureHandler->maps() <= 0) return showBubble("藏宝图不足");
        runAndThen([this] { WS_Treasure_Start_Req(chapterId, levelType); });
    };
    btnFast->tap = [this] { onFast(); };
    btnMany->tap = [this] { onMany(); };
    ui.onTap("rule", [] { showRuleWnd(RuleType_TreaSure); });
    ui.get<Pad>("awards")->tapped = [this] { putFindAway(); };
    ui.onTap("closeAwards", [this] { putFindAway(); });
    on(Event_TreaSure_Ack, [this] { onFound(); });
}

void qoTreaSureWnd::present(int force, ELevelType level) {
    chapterId = force;
    levelType = level;
    refresh();
}

// Ends in rest(), which drops pending steps and sets Rests. Whoever needs another state has to set
// it afterwards, as onFound() does.
void qoTreaSureWnd::refresh() {
    treasure = qoTreaSureTable[chapterId];
    hunt = kTreaSureHandler->getTreaSureInfoById(chapterId);
    near->show(treasure.scenePath);
    far->show(treasure.scenePath);
    role->refreshAvatarId(g_Self->getAvatarId());
    found->visible = awards->visible = smoke->visible = false;
    maps->show(kTreaSureHandler->maps());
    showBoxes();
    rest();
}

void qoTreaSureWnd::rest() {
    // Drops the steps queued by runAndThen() or onFound(). Without it, a run given up during its
    // first 0.8 seconds would still send its request.
    stop();
    alpha = 1;
    state = Rests;
    ground->speed = 0;
    role->play("idle", true);
    close->visible = true;
    showButtons();
}

void qoTreaSureWnd::showBoxes() {
    // most is at least 1, so the divisions below hold even when the table has 0. With boxes at 10,
    // 30 and 50, a width of 500 and 20 hunts, the bar stands at 0.4, the locator at 200 and the
    // first box at 100. The locator stays at 500 from the fiftieth hunt on.
    int times[] = {treasure.box1Times, treasure.box2Times, treasure.box3Times}, most = std::max(treasure.box3Times, 1);
    float width = bar->width;
    bar->show(double(hunt.count) / most);
    locator->x = width * float(std::min(hunt.count, most)) / float(most);
    done->show(hunt.count);
    for (int i = 0; i < 3; i++) {
        int state = hunt.boxes[i];
        boxes[i].node->x = width * float(times[i]) / float(most);
        boxes[i].times->show(times[i]);
        // State 0 takes picture 1, a waiting box picture 2 and a taken one picture 3.
        boxes[i].button->show(fmt::format("image/warpath/forcedetail/giftbox{}{}.png", i + 1, state < 0 ? 3 : state + 1));
        boxes[i].light->visible = state == 1;
    }
}

static std::string openingLevel(const qoTreaSureRecord& treasure) { return "通关" + qoForceSetTable[treasure.levelId].name + "后开启"; }

bool qoTreaSureWnd::mayHunt() const {  // or it says from when
    bool open = kTreaSureHandler->isOpen(chapterId);
    if (!open) showBubble(openingLevel(treasure));
    return open;
}

void qoTreaSureWnd::showButtons() {
    int vip = g_Self->getVipLevel();
    bool open = kTreaSureHandler->isOpen(chapterId);
    // Grey is set apart from enabled: a grey button can still be enabled, and its handler then
    // says what is missing.
    for (auto& button : {btnGo, btnFast, btnMany}) button->grey = open && kTreaSureHandler->maps() > 0 ? AsAbove : Yes;
    goTip->show(open ? "" : openingLevel(treasure));
    btnGo->enabled = state == Rests;
    btnFast->enabled = state == Rests && vip >= TREASURE_FAST_VIP_LIMIT && hunt.count < treasure.box3Times;
    btnMany->enabled = state == Rests && vip >= TREASURE_TEN_VIP_LIMIT;
    // The button shows up one VIP level early, disabled and with the tip. Were the limit 5, level
    // 3 would see nothing, level 4 the tip and level 5 a working button.
    btnMany->visible = vip >= TREASURE_TEN_VIP_LIMIT - 1;
    fastTip->show(vip < TREASURE_FAST_VIP_LIMIT ? fmt::format("（vip{}级开启）", TREASURE_FAST_VIP_LIMIT) : "");
    manyTip->show(vip == TREASURE_TEN_VIP_LIMIT - 1 ? fmt::format("（vip{}级开启）", TREASURE_TEN_VIP_LIMIT) : "");
}

// Closing is blocked for the 0.8 seconds before the request goes out and allowed again while the
// reply is awaited. The state is set before showButtons(), which reads it to disable the buttons.
void qoTreaSureWnd::runAndThen(Function<void()> send) {
    state = Runs;
    putFindAway();
    ground->speed = 1;
    role->play("run", true);
    close->visible = false;
    showButtons();
    stop();
    run().wait(0.8f).then([this, send = std::move(send)] {
        close->visible = true;
        send();
    });
}

void qoTreaSureWnd::onFast() {
    if (!mayHunt()) return;
    // Up to the last box, as far as the maps reach: with 45 of 50 done, 8 maps give 5 and 3 maps
    // give 3. The number serves the question; the request carries none. If maps are there but
    // count is not above 0, the last box is already reached and nothing happens.
    int owned = kTreaSureHandler->maps(), count = std::min(treasure.box3Times - hunt.count, owned);
    if (owned <= 0) return showBubble("藏宝图不足");
    if (count <= 0) return;
    g_MessageBox.showYesNo(fmt::format("消耗{}藏宝图,确定一键寻宝吗？", count),
                           {this, [this] { runAndThen([this] { WS_Treasure_FastStart_Req(chapterId, levelType); }); }});
}

void qoTreaSureWnd::onMany() {
    if (!mayHunt()) return;
    int owned = kTreaSureHandler->maps();
    if (owned <= 0) return showBubble("藏宝图不足");
    showMagnifierCountSelcetWnd(
        owned, {this, [this](int count) { runAndThen([this, count] { WS_Treasure_TenStart_Req(chapterId, levelType, count); }); }});
}

// Smoke, a box in it, and then what is in the box.
void qoTreaSureWnd::onFound() {
    // Taken out of the handler, so the same gains are not picked up twice. If the window is no
    // longer shown, they go to tellLeaver() without the smoke.
    gains = std::exchange(kTreaSureHandler->found, {});
    if (!isShow()) return tellLeaver(gains);
    // refresh() stops pending steps and sets Rests, so both the state and the new steps must
    // follow it.
    refresh();
    state = Finds;  // another hunt would hide what this one has brought
    showButtons();
    smoke->visible = true;
    smoke->play("animation");
    run()
        .wait(0.5f)
        .then([this] {
            found->visible = true;
            g_Audio.playSound(UI_ITEM_GET);
        })
        .wait(0.5f)
        .then([this] {
            // One second in. Until here onHide() still has the unrevealed gains to pass on if the
            // player leaves.
            reveal(gains);
            state = Rests;
            showButtons();
            awards->visible = true;
            showAwards(cells, kTreaSureHandler->treaSurewardList, 860, 20);
        });
}

void qoTreaSureWnd::onBox(int box) {
    // Opening a box overwrites treaSurewardList, which onFound() reads a second later, so boxes
    // wait until the find is shown.
    if (state != Rests) return;
    putFindAway();  // as long as it is shown, no chest changes
    // Just a waiting box is asked for. One not reached yet or already taken opens the preview of
    // its awards.
    if (hunt.boxes[box - 1] == 1) return WS_Treasure_GetBoxAward_Req(chapterId, levelType, box);
    showTreaSureBoxView(awardList(box == 1 ? treasure.box1Award : box == 2 ? treasure.box2Award : treasure.box3Award));
}

// ---- What is said of it on the map

class qoTreaSureTipWnd : public qoBaseWnd {
public:
    void init() override {
        Layout ui = load("xkbi/treasurenode_tip.xkbi");
        title = ui.label("title");
        text = ui.label("text");
        ui.onTap("btnGo", [this] {
            hide();
            showTreasureWnd(force, level);
        });
    }
    void present(int chapter, ELevelType mode) {
        force = chapter;
        level = mode;
        title->show(qoTreaSureTable[force].treasureName);
        text->show(qoTreaSureTable[force].treasureDes);
    }
private:
    int force = 0;
    ELevelType level = 0;
    Ref<Label> title, text;
};
static Window<qoTreaSureTipWnd> tipWindow("TreasureTip", Dark | Outside);
void showTreasureTipWnd(int force, ELevelType level) {
    // Chapters without a treasure open nothing; present() relies on the record being there.
    if (qoTreaSureTable.find(force)) tipWindow.show().present(force, level);
}

// ---- What is in a box

class qoTreaSureBoxPreviewWnd : public qoBaseWnd {
public:
    void init() override { cells = awardCells(load("xkbi/treasureboxview.xkbi")); }
    void present(const Value& awards) { showAwards(cells, awards, 280, 0); }
private:
    std::vector<Ref<Node>> cells;
};
static Window<qoTreaSureBoxPreviewWnd> previewWindow("TreasureBoxView", Dark | Outside);
void showTreaSureBoxView(const Value& awardList) { previewWindow.show().present(awardList); }
