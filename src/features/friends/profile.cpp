/*
 * Fills heads and name plates from a player's record and turns names and times into text for lists
 * and lines. A plate hands the record to showPlayerCard and then adds the VIP mark itself. Chat
 * lines name the same facts differently, so senderOf rebuilds them into such a record first.
 */
#include "profile.h"
#include "base/utf8.h"
#include "client/player/qoTimeHandler.h"
#include "features/rank/standings.h"
#include "rules/common/filter.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <fmt/core.h>

namespace profile {

void Head::lay() {
    PlayerHead::lay();
    slip->put(width / 2, 8);
    level->put(width / 2, 8);
    level->scale = 0.44f;
}

void Head::show(const Value& info) {
    PlayerHead::show(info);
    level->show(info["Level"].num());
}

void Plate::show(const Value& info) const {
    showPlayerCard(ui, info);
    ui.node("noble")->visible = info["VipLevel"].num() > 0;
    ui.label("vipText")->show(fmt::format("VIP {}", info["VipLevel"].num()));
}

Value senderOf(const Value& line) {
    Value info = {{"PlayerId", line["SenderId"].whole()}, {"RoleName", line["SenderName"].text()}};
    // The chat line has the same names behind "Sender": "Level" is read from "SenderLevel".
    for (std::string field : {"Level", "VipLevel", "HeadId", "HeadBorderId", "OfficeId", "OfficeQuality"})
        info.set(field, line["Sender" + field].num());
    return info;
}

std::string timeAgo(const Value& time) {
    // A time slightly ahead of the server's clock would give a negative span; it counts as 0.
    return getPassTimeShort(std::max(kTimeHandler->getServerTime() - time.real() - kTimeHandler->getTimeZoneDelt(), 0.0));
}

std::string lastSeen(const Value& info) { return info["Online"].num() == 1 ? "在线" : timeAgo(info["LastTm"]); }

std::string nameInMarkup(const Value& name) {
    std::string plain;
    // Going byte by byte is sound in UTF-8, where no byte of a longer sign equals '#'. "a#b"
    // becomes "a＃b", and the name is cut to length before that.
    for (char sign : withoutMarks(firstSigns(name.text(), LongestName))) plain += sign == '#' ? "＃" : std::string(1, sign);
    return plain;
}

static Kind<Head> head("profilehead", [](Head& h, const Element&) { h.lay(); });
static Kind<Plate> plate("profileplate", [](Plate& p, const Element&) { p.resize(340, 94); });

}
