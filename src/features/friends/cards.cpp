// The cards of a friend and of somebody who might become one.
#include "PlayerCard.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "features/chat/chat.h"
#include "features/lineup/embattle.h"
#include "msg_Friends.h"
#include "profile.h"
#include "qoFriendHandler.h"
#include "rules/friends/friendRules.h"

// The card of a friend. Each refresh looks his entry up again, so the card follows changes to the
// friend list and closes when he is no longer on it.
class qoFriendInfoWnd : public PlayerCard {
public:
    void init() override;
    void present(const Value& entry) { introduce(entry["PlayerBaseInfo"]); }
    void refresh() override;
private:
    void onChallenge();
    void onDelete();
};
static Window<qoFriendInfoWnd> friendCard("FriendInfo", Dark | Outside);
void showFriendInfo(const Value& friendDetail) { friendCard.show().present(friendDetail); }

void qoFriendInfoWnd::init() {
    arrange(Event_FriendBaseFormationAck,
            {{"btnDelete", [this] { onDelete(); }},
             {"btnChat",
              [this] {
                  hide();
                  hideFriendWnd();
                  showChatPrivate(info);
              }},
             {"btnMeet",
              [this] {
                  // The entry is looked up at the tap, since info holds only its PlayerBaseInfo
                  // and this window wants the whole detail.
                  showFriendJiohuWnd(kFriendHandler->getFriendInfoById(playerId()));
                  giveWay();
              }},
             {"btnFight", [this] { onChallenge(); }}});
}

static bool mayDelete() { return kFriendHandler->frienddata["FriendsBaseInfo"]["DelCount"].num() < friendRules::DeletionsADay; }

void qoFriendInfoWnd::refresh() {
    Value entry = kFriendHandler->getFriendInfoById(playerId());
    if (!entry) return hide();
    // This has to come before the base refresh, which draws from info.
    info = entry["PlayerBaseInfo"];
    PlayerCard::refresh();
    ui->node("btnDelete")->grey = mayDelete() ? AsAbove : Yes;
}

static void showEmbattleFriend(const Value& player) {
    embattle(sparring(player, WS_Friends_FightStart_Req, [] { kFriendHandler->openFriend(); }));
}

void qoFriendInfoWnd::onChallenge() {
    // Without a line-up the tap only asks for it again and the card stays open; a later tap goes
    // on once it has come.
    if (!hasLineUp()) return;
    showEmbattleFriend(formation);
    hide();
    hideFriendWnd();
}

void qoFriendInfoWnd::onDelete() {
    if (!mayDelete()) return showBubble("今日删除好友次数已用完");
    hide();
    // The card is hidden by now and may be showing somebody else when the answer is given, so both
    // the question and the request keep the id from the moment of the tap.
    auto question = [id = playerId()]() -> std::string {  // none when he has ended the friendship himself
        Value entry = kFriendHandler->getFriendInfoById(id);
        if (!entry) return "";
        return "确定删除好友[color=0xff0000]" + profile::nameInMarkup(entry["PlayerBaseInfo"]["RoleName"]) + "[/color]吗？";
    };
    askToPay(question, {this, [id = playerId()] { WS_Friends_Delete_Req(id); }});
}

// The card of a stranger. applied remembers that a request went out from this showing of the card,
// and present clears it for the next player.
class qoFriendRecommendWnd : public PlayerCard {
public:
    void init() override {
        arrange(Event_FriendBaseFormationAck, {{"btnAdd", [this] {
                                                    // Set before the refresh, so that the button is
                                                    // already disabled when the request goes out and a
                                                    // second tap can't send another.
                                                    applied = true;
                                                    refresh();
                                                    WS_Friends_Apply_Req(playerId());
                                                }}});
    }
    void present(const Value& player) {
        applied = false;
        introduce(player);
        // introduce draws with the base refresh only, which knows nothing of the add button;
        // without this call it would keep its state from the player before.
        refresh();
    }
    void refresh() override {
        Value entry = kFriendHandler->getFriendInfoById(playerId());  // he may have agreed
        if (entry) info = entry["PlayerBaseInfo"];
        PlayerCard::refresh();
        // Having applied, or being friends already, both disables and greys the button. A full
        // friend list only greys it.
        bool open = !applied && !entry;
        ui->button("btnAdd")->enabled = open;
        ui->node("btnAdd")->grey = open && !kFriendHandler->isFull() ? AsAbove : Yes;
    }
private:
    bool applied = false;
};
static Window<qoFriendRecommendWnd> strangerCard("FriendRecommend", Dark | Outside);
void showFriendRecommend(const Value& player) { strangerCard.show().present(player); }
