// A new player chooses his figure and his name.
#include "base/Random.h"
#include "client/online/Mishap.h"
#include "client/online/msg_Sync.h"
#include "client/online/online.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/player/msg_Common.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/EditBox.h"
#include "features/tips/tips.h"
#include "rules/common/Cells.h"
#include "rules/common/Table.h"
#include "rules/common/filter.h"
#include "rules/common/trimmed.h"
#include <iterator>

namespace {

// One row of the name list. The halves needn't stay together: randomName() draws each from a row
// of its own, so 200 rows allow 40000 pairs.
struct qoRandomNameRecord {
    std::string first, last;
};
ListTable<qoRandomNameRecord> qoRandomNameTable("config/random_name", [](Cells& c, qoRandomNameRecord& r) { c >> r.first >> r.last; });

// Any first part meets any last one; a name that may not be used isn't proposed.
std::string randomName() {
    int rows = int(std::distance(qoRandomNameTable.begin(), qoRandomNameTable.end()));
    // After 50 forbidden names it gives up, and an empty table ends the loop before it starts, so
    // randomInt isn't asked for a range up to -1. In both cases the name is empty, and create()
    // asks him to type one.
    for (int tries = 0; rows && tries < 50; tries++) {
        std::string name = qoRandomNameTable.begin()[randomInt(0, rows - 1)].first;
        name += qoRandomNameTable.begin()[randomInt(0, rows - 1)].last;
        if (isValidText(name)) return name;
    }
    return "";
}

constexpr int Woman = 10001, Man = 10002;

// present() starts with the man and a proposed name, choose() changes the whole scene to the other
// figure, and create() checks the name and asks once more before it sends the request. The
// server's answer arrives as Event_FirstRoleInfoSet_Ack and leads to welcome().
class qoRoleCreateWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void welcome();
    bool onBack() override { return false; }
private:
    void choose(int avatar);
    void create();
    // An avatarId of 0 is neither figure, so the first choose() gets past its early return and
    // builds the scene.
    int avatarId = 0, randomCount = 0;
    Ref<EditBox> name;
    Ref<qoUIAnimation> figure, change;
    Ref<Skeleton> below, above;
    Ref<Image> ground;
    Ref<Button> man, woman, dice;
    Ref<Node> marker;
};

}

static Window<qoRoleCreateWnd> window("RoleCreate", FullScreen, showRoleCreateWnd);
void showRoleCreateWnd() { window.show().present(); }
void hideRoleCreateWnd() { window.hide(); }
// If the connection was lost after the request, the answer may be lost too. Once there is a new
// line and the player has a name, welcome() is called here in its place, unless the ShowNewRole
// window is already up.
static Mishap unanswered([](Mishap::Kind kind) {  // he may have his name all the same
    auto* shown = window.shown();
    if (shown && kind == Mishap::NewLine && !g_Self->getName().empty() && !shownWindow("ShowNewRole")) shown->welcome();
});

void qoRoleCreateWnd::init() {
    Layout ui = load("xkbi/role_create.xkbi");
    ground = ui.image("ground");
    name = ui.get<EditBox>("name");
    man = ui.button("man");
    woman = ui.button("woman");
    dice = ui.button("random");
    marker = ui.node("marker");
    auto stand = ui.node("figure");
    below = make<Skeleton>();
    figure = make<qoUIAnimation>();
    above = make<Skeleton>();
    change = make<qoUIAnimation>();
    // The order of adding is the order of drawing: one effect behind the figure, one before it,
    // and the change of scene over all.
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{below, figure, above, change}) stand->add(part);
    stand->scale = 2.2f;
    change->y = 62;  // about his middle
    change->refreshBone("effect/vorl/zhuanchang/zhuanchang");
    ui.onTap("figureTouch", [this] {
        static constexpr const char* motions[] = {"phyattack", "skill1", "skill2", "skill3"};
        figure->playAnimationOnce(motions[randomInt(0, 3)], "idle");
    });
    man->tap = [this] { choose(Man); };
    woman->tap = [this] { choose(Woman); };
    dice->tap = [this] {
        name->show(randomName());
        // Four full turns. The angle is set back first, since after an earlier throw it would
        // already stand at 1440 and nothing would move.
        dice->angle = 0;
        dice->run().turnTo(1440, 0.4f).ease(Out).then([this] {
            // The count goes up before the test, so the first throw shows random2, the second
            // random1, and so on in turn.
            dice->show(++randomCount % 2 ? "ui/image/role/random2.png" : "ui/image/role/random1.png");
        });
    };
    // The handler stored for the end of typing is also the button's, through the value of the
    // assignment.
    ui.onTap(
        "create", name->done = [this] { create(); });
    on(Event_FirstRoleInfoSet_Ack, [this] { welcome(); });
}

void qoRoleCreateWnd::welcome() {
    showNewRoleWnd(avatarId);
    WS_Common_ProcessTracking_Req(EProcessTracking::FirstRoleNameEnd);
}

void qoRoleCreateWnd::present() {
    choose(Man);
    name->show(randomName());
    qoChannelUtil_Report::submitRoleInfoByChannel(6);
}

void qoRoleCreateWnd::choose(int avatar) {
    // A tap on the figure already chosen must not start the animations over.
    if (avatarId == avatar) return;
    avatarId = avatar;
    bool male = avatar == Man;
    change->play("animation");
    ground->show(male ? "ui/scene/zhanchang23/layer03/layer03.jpg" : "ui/scene/zhanchang24/layer03/layer03.jpg");
    std::string effects = male ? "effect/vorl/role/caopi/caopi_effect" : "effect/vorl/role/liuchan/liuchan_effect";
    for (auto& [effect, number] : {std::pair{below, "1_1"}, {above, "2_1"}}) {
        std::string file = effects + number;
        // The skeleton's file bears the name of its folder: caopi_effect and 1_1 give the folder
        // caopi_effect1_1 and in it caopi_effect1_1 again, cut from behind the last slash.
        effect->show(file + "/" + file.substr(file.rfind('/') + 1));
        effect->play("animation", true);
    }
    figure->refreshAvatarId(avatar);
    figure->playAnimationOnce("win", "idle");
    for (auto& button : {man, woman}) {
        bool chosen = button == (male ? man : woman);
        button->grey = chosen ? AsAbove : Yes;
        button->scale = chosen ? 1 : 0.85f;
        if (!chosen) continue;
        // The marker's earlier swaying is stopped before it moves to the chosen button, so that
        // the new one starts from the new place.
        marker->stop();
        marker->put(button->x + 131, button->y);
        sway(*marker, 10, 1.1f);
    }
}

void qoRoleCreateWnd::create() {
    qoGlobalUtil::GameCallSDKFunction("hideNavigation");
    // The checks run from the plainest to the strictest. Only a forbidden name empties the field;
    // after the other refusals he can mend what he typed.
    std::string typed = trimmed(name->text);
    if (typed.empty()) return showBubble("起个响亮的名字吧");
    if (filter_spec_chars(typed) != typed) return showBubble("只能输入中文英文数字和下划线");
    if (!isValidText(typed)) {
        name->show("");
        return showBubble("名字含有非法字符");
    }
    // The name is copied into the answer's handler, as create() has returned long before he taps.
    // The figure is read from the window at that moment.
    g_MessageBox.showYesNo(
        "您要使用【" + typed + "】作为游戏角色名吗？", {this, [this, typed] { WS_Common_SetFirst_Req(avatarId, typed); }});
}
