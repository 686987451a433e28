// The way to the chat, on the player's home and on whatever window he spends his time in: <chat at="16,120"/>. Its dot tells of
// something unread.
#include "chat.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/effects.h"
#include "engine/Layout.h"
#include "features/city/qoFunHelper.h"
#include "qoChatHandler.h"

namespace {
class ChatButton : public Button {
public:
    ChatButton() : Button("image/main/mm_chat_normal.png", 80, 80) {
        notify = make<Dot>();
        notify->put(66, 66);
        add(notify);
        tap = [] {
            kChatHandler->notifyChat = false;
            if (!qoFunHelper::isLockAndTip(EFuncType::Chat)) showChat();
        };
    }
    void tick(float dt) override {
        Button::tick(dt);
        notify->show(g_Self && kRedPointHandler->hasRedPoint(ERedPointType::Chat));
        grey = g_Self && qoFunHelper::isLockNoTip(EFuncType::Chat) ? Yes : AsAbove;
    }
private:
    Ref<Dot> notify;
};
}

static Kind<ChatButton> chat("chat", [](ChatButton& b, const Element&) { b.resize(80, 80); });
