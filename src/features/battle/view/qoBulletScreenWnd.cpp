// Where the player writes a line that flies over this fight, for all who play the same level.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "engine/EditBox.h"
#include "features/battle/battle.h"
#include "features/battle/msg_Barrage.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/common/filter.h"
#include "rules/common/trimmed.h"
#include "rules/shop/qoVipTable.h"
#include <fmt/core.h>

// Pauses the fight while the player composes a line and sends it together with the chosen colour,
// position and level. present notes the level in fight and sets up what the player's VIP level
// allows; the buttons then change colorType and locationType, and onSend gathers it all into one
// request. The window closes itself only when the acknowledgement arrives, and hiding it by
// whatever way resumes the fight.
class qoBulletScreenWnd : public qoBaseWnd {
public:
    void init() override;
    void onHide() override { g_CombatSystem.pause(false); }
    void present(EBarrageDungeonType dungeon, int level, int wave);
private:
    void showLocation();
    void showColor();
    void onSelectColor(EBarrageFontColorType color);
    void onSend();
    Ref<EditBox> edit;
    Ref<Button> btnLocation, btnWhite, btnRed;
    Ref<Node> colors, faces, btnSend;
    Value fight;
    // present doesn't reset these two, so the last choice holds for as long as this object lives.
    int locationType = EBarrageFontPos::Fixed, colorType = EBarrageFontColorType::White;
};

static constexpr const char* VipNeeded = "请先达到VIP等级6";
// The level 6 here is repeated in the text of VipNeeded, so change both together. Red is decided
// by the VIP table's row instead.
static bool mayWrite() { return g_Self->getVipLevel() >= 6; }
static bool mayWriteInRed() { return qoVipTable[g_Self->getVipLevel()].barrageColor; }

static Window<qoBulletScreenWnd> window("BulletScreen", Outside);
void showBulletScreen(EBarrageDungeonType dungeon, int level, int wave) { window.show().present(dungeon, level, wave); }

void qoBulletScreenWnd::init() {
    Layout ui = load("xkbi/bulletScreen.xkbi");
    ui.root()->solid = false;  // beside the bar a tap closes it
    // These were made part of the non-solid root's area; being solid themselves, they keep a tap
    // on them from closing the window.
    for (const char* bar : {"bar", "colors", "faces"}) ui.node(bar)->solid = true;
    edit = ui.get<EditBox>("edit");
    btnLocation = ui.button("btnLocation");
    colors = ui.node("colors");
    faces = ui.node("faces");
    btnWhite = ui.button("btnWhite");
    btnRed = ui.button("btnRed");
    btnSend = ui.node("btnSend");
    btnLocation->tap = [this] {
        locationType = locationType == EBarrageFontPos::Center ? EBarrageFontPos::Fixed : EBarrageFontPos::Center;
        showLocation();
    };
    ui.onTap("btnColor", [this] {
        colors->visible = !colors->visible;
        faces->visible = false;
    });
    ui.onTap("btnWhite", [this] { onSelectColor(EBarrageFontColorType::White); });
    ui.onTap("btnRed", [this] { onSelectColor(EBarrageFontColorType::Red); });
    ui.onTap("btnPicture", [this] {
        faces->visible = !faces->visible;
        colors->visible = false;
    });
    // The assignment inside the call gives one handler to both the button and the end of editing.
    ui.onTap(
        "btnSend", edit->done = [this] { onSend(); });
    // Codes count from one and have three digits: index 0 gives picture 001.png and puts "[001]"
    // into the text.
    ui.rows("faceList")->fill(120, [this](const Layout& row, int i) {
        std::string code = fmt::format("{:03}", i + 1);
        row.button("face")->show("ui/image/face/" + code + ".png");
        row.onTap("face", [this, code] { edit->add("[" + code + "]"); });
    });
    // The text is cleared only here, so a request that is never acknowledged leaves it in place
    // for another try.
    on(Event_Barrage_Send_Ack, [this] {
        edit->show("");
        hide();
    });
}

void qoBulletScreenWnd::present(EBarrageDungeonType dungeon, int level, int wave) {
    g_CombatSystem.pause(true);
    fight = {{"DungeonType", dungeon}, {"LevelId", level}, {"LevelWave", wave}};
    colors->visible = faces->visible = false;
    // Grey is only the look. onSend asks mayWrite again, and onSelectColor asks mayWriteInRed
    // again, before anything happens.
    btnSend->grey = mayWrite() ? AsAbove : Yes;
    edit->placeholder = mayWrite() ? "输入弹幕内容,最多输入15个字" : VipNeeded;
    btnRed->grey = mayWriteInRed() ? AsAbove : Yes;
    showLocation();
    showColor();
}

void qoBulletScreenWnd::showLocation() {
    btnLocation->show(
        fmt::format("image/combat/battleui/bulletscreen/bulletscreen_{}.png", locationType == EBarrageFontPos::Center ? "mid" : "dang"));
}

void qoBulletScreenWnd::showColor() {
    btnRed->selected = colorType == EBarrageFontColorType::Red;
    btnWhite->selected = !btnRed->selected;
}

void qoBulletScreenWnd::onSelectColor(EBarrageFontColorType color) {
    // A refusal returns before anything changes: the old colour stays and the palette remains
    // open.
    if (color == EBarrageFontColorType::Red && !mayWriteInRed()) return showBubble("VIP7以上开启红色弹幕。");
    colorType = color;
    showColor();
    colors->visible = false;
}

void qoBulletScreenWnd::onSend() {
    if (!mayWrite()) return showBubble(VipNeeded);
    // Trimming comes before the empty test, so a line of blanks is refused; repValidText is
    // applied only to what goes out.
    std::string text = trimmed(edit->text);
    if (text.empty()) return showBubble("请输入弹幕内容");
    WS_Barrage_Send_Req(
        {{"DungeonType", fight["DungeonType"]},
         {"SMsg", repValidText(text)},
         {"LevelId", fight["LevelId"]},
         {"LevelWave", fight["LevelWave"]},
         {"FontColor", colorType},
         {"FontPos", locationType}});
}
