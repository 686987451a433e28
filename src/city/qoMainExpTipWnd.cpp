// How much experience the player has, and what the next level takes.
#include "city.h"
#include "engine/number.h"
#include "player/qoPlayerUpgradeTable.h"
#include "player/qoSelf.h"
#include "ui/Window.h"

class qoMainExpTipWnd : public qoBaseWnd {
public:
    void init() override { progress = load("xkbi/main_exptip.xkbi").digits("progress"); }
    void refresh() { progress->show(textOf(g_GameData["BaseInfo"]["Exp"].real()) + "/" + textOf(qoPlayerUpgradeTable.getExpNeed(g_Self->getLevel()))); }
private:
    Ref<Digits> progress;
};

static Window<qoMainExpTipWnd> window("MainExpTip", Dark | Outside, showMainExpTipWnd);
void showMainExpTipWnd() { window.show().refresh(); }
