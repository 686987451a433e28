// The card of another player: who he is, and his line-up once it has come. Each kind of card offers its own buttons.
//
//   void qoFriendRecommendWnd::init() { arrange(Event_FriendBaseFormationAck, {{"btnAdd", [this] { onAdd(); }}}); }
#pragma once
#include "client/ui/qoBaseWnd.h"
#include <optional>

class PlayerCard : public qoBaseWnd {
protected:
    struct Offer {
        const char* button;
        Function<void()> tap;
    };
    void arrange(Event told, std::initializer_list<Offer> offers);
    void introduce(const Value& baseInfo);  // and asks for the rest
    Uid playerId() const { return info["PlayerId"].whole(); }

    std::optional<Layout> ui;
    Value info;
    Value formation;  // his PlayerTipsInfo and HeroList; none until they have come
private:
    void onUpdateFormationInfo();
    void showStanding(const Value& known);
    Event answered{};
};
