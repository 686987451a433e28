/*
 * Shows the campaign's experience bonus as a small button, with a panel of details that is open
 * while a finger is down. The constructor builds both; refresh reads ExpAdditionInfo, decides
 * whether the bonus applies and writes the texts. It has to be called again after that entry or
 * the player's level changes, as nothing here watches them.
 */
#include "qoExpBonus.h"
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/ui/fit.h"
#include "engine/Layout.h"
#include "rules/common/constants.h"
#include <fmt/core.h>

qoExpBonus::qoExpBonus() : Button("image/common/slip.png", 190, 44) {
    zoom = 1;  // what it tells reaches to the edge
    titled("");
    title->restyle({.face = Face::Print, .size = 22, .color = rgb(0x8FD08A), .outline = 2, .edge = rgb(0x1C1A17)});
    detail = make<Image>("image/common/tips_bg.png", 620.f, 140.f);
    lines = make<Label>(TextStyle{.size = 22, .color = rgb(0xF7F0E0), .leading = 1.6f});
    lines->put(310, 70);
    detail->add(lines);
    detail->put(0, -76);
    detail->visible = false;
    add(detail);
    down = [this] {
        // Worked out at each press, from the middle of the button's edge, because the place of the
        // button on the screen decides how far the wide panel has to shift.
        detail->x = toOwn(onScreen(*detail, toWorld({width / 2, 0}), 12)).x;
        detail->visible = true;
    };
    up = [this] { detail->visible = false; };
}

void qoExpBonus::refresh() {
    Value info = g_GameData["ExpAdditionInfo"];
    double rate = info["AddRate"].real();
    // The player's level may equal OpenLevel; a rate of 0 hides the button even if the other
    // fields are there.
    visible = info["AddRate"] && info["OpenLevel"] && rate != 0 && g_Self->getLevel() >= info["OpenLevel"].num();
    // Closes the panel even if the finger is still down, so it can't stay open on a button that is
    // now hidden.
    detail->visible = false;
    if (!visible) return;
    // The rate is a fraction: 0.25 is shown as 25 percent, in the title and in the panel alike.
    std::string share = textOf(rate * 100) + "%";
    titled("经验 +" + share);
    title->put(width / 2, height / 2);
    lines->show(fmt::format("昨日标准等级：{}(等级前{}名玩家的平均等级)\n您的当前等级：{}\n副本经验加成：{}", info["NormalLevel"].num(),
                            info["TopNum"].num(), g_Self->getLevel(), share));
}

static Kind<qoExpBonus> kind("expbonus", nullptr);
