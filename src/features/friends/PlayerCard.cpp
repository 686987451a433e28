#include "PlayerCard.h"
#include "client/ui/qoIconHelper.h"
#include "features/items/ItemStrip.h"
#include "features/rank/msg_Player.h"
#include "profile.h"

void PlayerCard::arrange(Event told, std::initializer_list<Offer> offers) {
    ui.emplace(load("xkbi/playercard.xkbi"));
    std::vector<Ref<Node>> buttons;
    for (auto& offer : offers) {
        ui->onTap(offer.button, offer.tap);
        buttons.push_back(ui->node(offer.button));
        buttons.back()->visible = true;
    }
    layRow(buttons, ui->root()->width / 2, 24);
    on(answered = told, [this] { onUpdateFormationInfo(); });
}

void PlayerCard::introduce(const Value& baseInfo) {
    info = baseInfo;
    formation = {};
    ui->get<profile::Plate>("who")->show(info);
    ui->image("portrait")->show(qoIconHelper::getHeroCardIconPath(info["HeadId"].num()));
    showStanding(info);
    ui->node("heroes")->visible = false;
    WS_Player_Formation_Req(playerId(), answered);
}

void PlayerCard::showStanding(const Value& known) {
    ui->node("standing")->visible = known["FV"] || known["LastTm"];
    ui->digits("power")->show(known["FV"].real());
    ui->label("seen")->show(profile::lastSeen(known));
    ui->node("member")->visible = !known["LegionName"].text().empty();
    ui->label("legion")->show(known["LegionName"].text());
}

void PlayerCard::onUpdateFormationInfo() {
    if (PlayerFormationInfo["PlayerTipsInfo"]["PlayerId"].whole() != playerId()) return;  // asked for by an earlier card
    formation = PlayerFormationInfo;
    Value known = Value::record();  // it adds to what his entry tells
    for (auto& record : {formation["PlayerTipsInfo"], info})
        for (auto [name, value] : record.fields()) known.set(name, value);
    if (Value legion = formation["PlayerTipsInfo"]["LegionName"]) known.set("LegionName", legion);
    showStanding(known);
    ui->node("heroes")->visible = true;
    ui->get<ItemStrip>("heroes")->showHeroes(formation["HeroList"]);
}
