// How much experience the player has, and what the next level takes.
#include "base/number.h"
#include "city.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "rules/player/qoPlayerUpgradeTable.h"

class qoMainExpTipWnd : public qoBaseWnd {
public:
    void init() override { progress = load("xkbi/main_exptip.xkbi").digits("progress"); }
    void refresh() override {
        // What has been gathered stands before the slash, what the present level asks for behind
        // it. Both are read anew at each refresh, so a level gained changes the second number too.
        progress->show(textOf(g_GameData["BaseInfo"]["Exp"].real()) + "/" + textOf(qoPlayerUpgradeTable.getExpNeed(g_Self->getLevel())));
    }
private:
    Ref<Digits> progress;
};

static Window<qoMainExpTipWnd> window("MainExpTip", Dark | Outside, showMainExpTipWnd);
void showMainExpTipWnd() { window.show().refresh(); }
