/*
 * Locks the stage and shows a turning circle while a request is out. show takes the lock, hide
 * lets it go, and update gives up when more than NET_TIMEOUT seconds have passed since the latest
 * show.
 */
#include "qoNetTipConnecting.h"
#include "base/clock.h"
#include "base/platform.h"
#include "client/ui/bubble.h"
#include "engine/Stage.h"
#include "rules/common/constants.h"

void qoNetTipConnecting::show() {
    if (!g_Stage) return;
    lastTime = double(millisecondNow()) / 1000;
    // Another request during the wait merely moves lastTime on; a second lock or sprite isn't
    // made.
    if (lock) return;
    lock = g_Stage->lock();
    sprite = make<Image>("image/common/loading.png", 96.f, 96.f);
    sprite->x = Stage::Width / 2;
    sprite->y = Stage::Height / 2;
    // Touches are blocked from the start, but the picture waits for the delay below.
    sprite->visible = false;
    g_Stage->root->add(sprite, ZORDER_TOP + 1);
    constexpr float Flicker = 0.1f;               // a near server answers within it
    bool phone = getTargetPlatform() != "win32";  // where a quick answer shows no circle at all
    sprite->run().wait(phone ? 1 : Flicker).show();
    sprite->run().turnBy(-360, 1).repeat();
}

void qoNetTipConnecting::hide() {
    if (sprite) sprite->remove();
    sprite = nullptr;
    lock = nullptr;
}

void qoNetTipConnecting::update() {
    if (!lock || double(millisecondNow()) / 1000 - lastTime <= NET_TIMEOUT) return;
    hide();
    showBubble("服务器连接失败");
}
