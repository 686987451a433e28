/*
 * Draws another player's card from two sources: the entry that introduce is given, and the line-up
 * that the server sends later. arrange has to run first, because it loads the layout and stores
 * the event that the line-up requests pass along. introduce then draws what is known and asks for
 * the rest, and refresh takes the answer from PlayerFormationInfo.
 */
#include "PlayerCard.h"
#include "client/ui/qoIconHelper.h"
#include "features/items/ItemStrip.h"
#include "features/rank/msg_Player.h"
#include "profile.h"
#include "qoFriendHandler.h"

void PlayerCard::arrange(Event told, std::initializer_list<Offer> offers) {
    ui.emplace(load("xkbi/playercard.xkbi"));
    std::vector<Ref<Node>> buttons;
    for (auto& offer : offers) {
        ui->onTap(offer.button, offer.tap);
        buttons.push_back(ui->node(offer.button));
        buttons.back()->visible = true;
    }
    layRow(buttons, ui->root()->width / 2, 24);
    answered = told;
    // A friend who has grown may have another one.
    askAnew([this] { return kFriendHandler->getFriendInfoById(playerId())["PlayerBaseInfo"]["FV"]; },
            [this] { WS_Player_Formation_Req(playerId(), answered); });
}

void PlayerCard::introduce(const Value& baseInfo) {
    info = baseInfo;
    // The shared answer is emptied too, or refresh would take an old line-up of the same player
    // for the new one.
    formation = PlayerFormationInfo = {};
    // The qualified call keeps out a derived refresh(), which may do more, such as hiding the
    // card.
    PlayerCard::refresh();
    WS_Player_Formation_Req(playerId(), answered);
}

bool PlayerCard::hasLineUp() {
    if (!formation) WS_Player_Formation_Req(playerId(), answered);  // the answer was lost
    return bool(formation);
}

void PlayerCard::refresh() {
    // A late answer about another player fails this test and is left alone.
    if (PlayerFormationInfo["PlayerTipsInfo"]["PlayerId"].whole() == playerId()) formation = PlayerFormationInfo;
    Value known = Value::record();  // it adds to what his entry tells
    // The entry comes second and wins: with an FV of 900 in the line-up and 950 in the entry, 950
    // is shown.
    for (auto& record : {formation["PlayerTipsInfo"], info})
        for (auto [name, value] : record.fields()) known.set(name, value);
    if (Value legion = formation["PlayerTipsInfo"]["LegionName"]) known.set("LegionName", legion);
    ui->get<profile::Plate>("who")->show(info);
    ui->image("portrait")->show(qoIconHelper::getHeroCardIconPath(info["HeadId"].num()));
    showStanding(known);
    ui->node("heroes")->visible = bool(formation);
    if (formation) ui->get<ItemStrip>("heroes")->showHeroes(formation["HeroList"]);
}

void PlayerCard::showStanding(const Value& known) {
    ui->node("standing")->visible = known["FV"] || known["LastTm"];
    ui->digits("power")->show(known["FV"].real());
    ui->label("seen")->show(profile::lastSeen(known));
    ui->node("member")->visible = !known["LegionName"].text().empty();
    ui->label("legion")->show(known["LegionName"].text());
}
