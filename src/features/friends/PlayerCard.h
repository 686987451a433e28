// The card of another player: who he is, and his line-up once it has come. Each kind of card offers its own buttons.
// Where a card has a refresh() of its own, that begins with this one's.
//
//   void qoFriendRecommendWnd::init() { arrange(Event_FriendBaseFormationAck, {{"btnAdd", [this] { onAdd(); }}}); }
#pragma once
#include "client/ui/qoBaseWnd.h"
#include <optional>

class PlayerCard : public qoBaseWnd {
public:
    void refresh() override;
protected:
    struct Offer {
        const char* button;
        Function<void()> tap;
    };
    void arrange(Event told, std::initializer_list<Offer> offers);
    void introduce(const Value& baseInfo);  // and asks for the rest
    bool hasLineUp();                       // else it is asked for again
    Uid playerId() const { return info["PlayerId"].whole(); }

    std::optional<Layout> ui;
    Value info;
    Value formation;  // his PlayerTipsInfo and HeroList; none until they have come
private:
    void showStanding(const Value& known);
    Event answered{};
};
