// The connection to the game server is lost: until it is back, nothing else can be touched.
#include "base/clock.h"
#include "client/ui/Window.h"
#include "online.h"
#include "qoWsMsgHandler.h"

class qoWsConnectWait : public qoBaseWnd {
public:
    void init() override { load("xkbi/wsconnectwait.xkbi"); }  // the waiting circle turns in its middle
    void present() { lasttime = millisecondNow(); }
    void onFrameUpdate(double) override {
        if (millisecondNow() - lasttime <= 3000) return;
        present();
        g_WsMsgHandler->keepTrying();
    }
    bool onBack() override { return true; }
private:
    int64_t lasttime = 0;
};
static Window<qoWsConnectWait> window("WsConnectWait", Dark | EveryFrame | OnTop, showWsConnectWaitWnd);
void showWsConnectWaitWnd() { window.show().present(); }
void hideWsConnectWaitWnd() { window.hide(); }
