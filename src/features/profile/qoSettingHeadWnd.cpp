// Lets the player show a picture of his own: from the device's album or its camera.
#include "client/online/qoGlobalUtil.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "player.h"

struct qoSettingHeadWnd : qoBaseWnd {
    void init() override {
        Layout ui = load("xkbi/sethead.xkbi");
        ui.onTap("album", [] { use(qoGlobalUtil::openPhoto); });
        ui.onTap("camera", [] { use(qoGlobalUtil::openCamera); });
    }
    static void use(const Function<void()>& device) {
        if (device) device();
        else showBubble("此设备不支持");
    }
};
static Window<qoSettingHeadWnd> window("SettingHead", Dark | Outside, showSettingHeadWnd);
void showSettingHeadWnd() { window.show(); }
