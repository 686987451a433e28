// A hero has risen, or is shown to others.
#include "Celebration.h"
#include "base/platform.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/qoUIAnimation.h"
#include "features/chat/Broadcast.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/windows/heroDisplay.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include "tips.h"
#include <cmath>

namespace {

// Serves two kinds of rise, in stars or in phase, chosen by the tab that present is given. Whose
// rise it is comes from kHeroHandler->lastTemplateId, which must be set before the window is
// shown.
class qoShowHeroStarUpWnd : public Celebration {
public:
    void init() override;
    void present(EHeroDetailTab what);
};
Window<qoShowHeroStarUpWnd> starUp("ShowHeroStarUp", DarkAll);

void qoShowHeroStarUpWnd::init() {
    arrange("xkbi/show_starup.xkbi");
    for (const char* arrow : {"forceArrow", "intelligenceArrow", "tiliArrow"}) sway(*ui->node(arrow), 3, 1.1f);
}

void qoShowHeroStarUpWnd::present(EHeroDetailTab what) {
    // Takes the id and sets it to 0 in one step, so the same rise isn't picked up a second time.
    int id = std::exchange(kHeroHandler->lastTemplateId, 0);
    Value hero = kHeroHandler->getHeroByTemplateId(id)["HeroBaseInfo"];
    if (!hero) return hide(false);
    bool phase = what == EHeroDetailTab::Phase;
    int star = hero["Star"].num(), quality = hero["Quality"].num();
    // The hero's record already holds the new values, so the old growth is worked out by going one
    // step back in whichever rose. At star 4 and quality 2, a star rise compares (3, 2) with (4,
    // 2), a phase rise (4, 1) with (4, 2).
    auto before = getHeroGrow(hero, phase ? star : star - 1, phase ? quality - 1 : quality), now = getHeroGrow(hero, star, quality);
    const char* rows[] = {"force", "intelligence", "tili"};
    // Rounds to one decimal: 2.34 becomes 23.4, then 23, then 2.3.
    auto shorten = [](double growth) { return std::round(growth * 10) / 10; };
    for (int i = 0; i < 3; i++) {
        ui->digits(std::string(rows[i]) + "Before")->show(shorten(before[i]));
        ui->digits(std::string(rows[i]) + "Now")->show(shorten(now[i]));
    }
    ui->image("title")->show(phase ? "image/title/title_武将进阶.png" : "image/title/title_武将升星.png");
    ui->get<qoUIAnimation>("avatar")->refreshHeroTemplateId(id, hero["AvatarId"].num());
    ui->get<qoUIAnimation>("avatar")->play("idle", true);
    shine(*ui->node("light"));
    ui->get<Stars>("stars")->show(star, 5, hero["AwakeLevel"].num() > 0);
    setHeroName(*ui->label("name"), hero);
    // Hides both, since appear reveals just the one that changed. The other stays hidden, even if
    // an earlier showing had revealed it.
    ui->node("stars")->visible = ui->node("name")->visible = false;
    g_Audio.playVoice(qoHeroTable[id].avatarId, ESoundType::E_GET);
    g_Audio.playSound(UI_EQUIP_UPGRADE);
    appear({"title", phase ? "name" : "stars", "force", "intelligence", "tili", "finish"});
    last = nullptr;  // he may go at once
}

// Doesn't call appear, so last stays null and the window can be left at once. The hero is again
// the one in lastTemplateId, which is only read here and keeps its value.
class qoShowHeroAwakeWnd : public Celebration {
public:
    void init() override { arrange("xkbi/show_awake.xkbi"); }
    void present();
};
Window<qoShowHeroAwakeWnd> awake("ShowHeroAwake", DarkAll);

void qoShowHeroAwakeWnd::present() {
    int id = kHeroHandler->lastTemplateId;
    Value hero = kHeroHandler->getHeroByTemplateId(id)["HeroBaseInfo"];
    if (!hero) return hide(false);
    ui->get<Stars>("stars")->show(hero["Star"].num(), 5, true);
    ui->get<qoUIAnimation>("avatar")->refreshHeroTemplateId(id, hero["AvatarId"].num());
    ui->get<qoUIAnimation>("avatar")->play("idle", true);
    // Each awakening moves the picture one rarity up: rarity 4 with AwakeLevel 1 loads
    // herodetail_rarity5.png.
    ui->image("rarity")->show(
        "image/herodetail/herodetail_rarity" + std::to_string(qoHeroTable[id].rarity + hero["AwakeLevel"].num()) + ".png");
    setHeroName(*ui->label("name"), hero);
    ui->get<qoUIAnimation>("banner")->playAnimationOnce("newfunc_1", "newfunc_2");
    // The aura's skeleton differs from hero to hero, so it is loaded before its animation is
    // started.
    ui->get<qoUIAnimation>("aura")->refreshBone(getAwakeJsonAtlasPath(id));
    ui->get<qoUIAnimation>("aura")->play("animation", true);
}

// Keeps the broadcast out of the picture while the card is up: present hides it and onHide brings
// it back, whichever way the window closes.
class qoShowPubShareWnd : public Celebration {
public:
    void init() override { arrange("xkbi/shareui_pub.xkbi").root()->solid = false; }  // a tap anywhere closes it
    void onHide() override { g_Broadcast.setBroadCastVisible(true); }
    void present(int hero);
};
Window<qoShowPubShareWnd> share("ShowPubShare", Dark | Outside);

void qoShowPubShareWnd::present(int hero) {
    // Tested before the broadcast is hidden, and before fillHeroCard, which expects a known hero.
    if (!qoHeroTable.find(hero)) return hide(false);
    g_Broadcast.setBroadCastVisible(false);
    fillHeroCard(*ui, hero);
    // The code is shown on iOS whatever the channel, and elsewhere only for the channels that
    // isQOChannel accepts.
    ui->node("qrCode")->visible = getTargetPlatform() == "ios" || qoChannelUtil::isQOChannel(g_Login.channel);
    ui->label("player")->show(g_Self->getName());
    ui->label("server")->show(std::to_string(g_Login.selectServerId) + "区" + g_Login.getCurServer()["ServerName"].text());
}

}

void showHeroStarUpWnd(EHeroDetailTab what) { starUp.show().present(what); }
void showAwakeSuccessWnd() { awake.show().present(); }
void showShowPubShareWnd(int hero) { share.show().present(hero); }
