// The card of somebody who has said something.
#include "chat.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/friends/PlayerCard.h"
#include "features/friends/msg_Friends.h"
#include "features/friends/profile.h"
#include "features/friends/qoFriendHandler.h"
#include "features/lineup/embattle.h"
#include "msg_Chat.h"
#include "qoChatHandler.h"
#include "rules/common/constants.h"
#include <fmt/core.h>

// Shows the card of whoever said a chat line, with what can be done about him. present() keeps the
// line, hands its sender to the PlayerCard and redraws; refresh() asks the chat and friend
// handlers which buttons to grey. The taps don't rely on that colour: chatting, adding and
// reporting test their own limits again before they act.
class qoChatTipWnd : public PlayerCard {
public:
    void init() override;
    void present(const Value& line) {
        applied = false;
        // The line is stored whole, not just its sender, because onTipoff() sends it with the
        // report.
        introduce(profile::senderOf(chatDetail = line));
        refresh();
    }
    void refresh() override;
private:
    void onChat();
    void onChanlenge();
    void onAddFriend();
    void onShielding();
    void onTipoff();
    Value chatDetail;
    bool applied = false;
};
static Window<qoChatTipWnd> window("ChatTip", Dark | Outside);
void showChatTip(const Value& line) { window.show().present(line); }

void qoChatTipWnd::init() {
    arrange(Event_ChatBaseFormationAck,
            {{"btnReport", [this] { onTipoff(); }},
             {"btnShield", [this] { onShielding(); }},
             {"btnAdd", [this] { onAddFriend(); }},
             {"btnChat", [this] { onChat(); }},
             {"btnFight", [this] { onChanlenge(); }}});
}

void qoChatTipWnd::refresh() {
    PlayerCard::refresh();
    auto offer = [this](const char* button, bool open) { ui->node(button)->grey = open ? AsAbove : Yes; };
    offer("btnReport", !kChatHandler->secondsUntilReport());
    // Grey and enabled are separate: only a request already made switches the button off. Below
    // the friends' level it is grey, yet a tap still gets the bubble of onAddFriend().
    ui->button("btnAdd")->enabled = !applied;
    offer("btnAdd", !applied && g_Self->getLevel() >= OPEN_FRIENDS_LEVEL && !kFriendHandler->isFull() &&
                        !kFriendHandler->getFriendInfoById(playerId()));
    offer("btnChat", kChatHandler->whySilent(EChatType::EPrivate, playerId()).empty());
}

void qoChatTipWnd::onChat() {
    if (!hasLineUp() || kChatHandler->chatLimit(EChatType::EPrivate, playerId())) return;
    hide();
    showChatPrivate(formation["PlayerTipsInfo"]);
}

static void showEmbattleChat(const Value& player) {
    embattle(sparring(
        player, [](Uid id) { WS_Common_FightStart_Req(id); }, showChat));
}

void qoChatTipWnd::onChanlenge() {
    if (!hasLineUp()) return;
    showEmbattleChat(formation);
    hide();
    hideChat();
}

void qoChatTipWnd::onAddFriend() {
    if (g_Self->getLevel() < OPEN_FRIENDS_LEVEL) return showBubble(fmt::format("加好友{}级开放", OPEN_FRIENDS_LEVEL));
    // Set before refresh(), which reads it to switch the button off; present() clears it for the
    // next card.
    applied = true;
    refresh();
    WS_Friends_Apply_Req(playerId());
}

void qoChatTipWnd::onShielding() {
    // `info` is captured when the question is put, so the answer concerns the player who was named
    // in it.
    g_MessageBox.showYesNo("是否屏蔽玩家" + profile::nameInMarkup(info["RoleName"]) + "，可以在好友中解除屏蔽。",
                           {this, [player = info] {
                                kChatHandler->saveShielding(player);
                                showBubble("屏蔽成功");
                            }});
}

void qoChatTipWnd::onTipoff() {
    if (int wait = kChatHandler->secondsUntilReport()) return showBubble(fmt::format("还有{}秒可举报", wait));
    WS_Chat_TipOff_Req(chatDetail);
}
