/*
 * Shows who a player is, from a Value with his fields: head, border, level, name, office and VIP
 * level. Head and Plate are registered at the end as kinds that a layout can name; a Plate fills
 * its Head and leaves name and office to showName(). senderOf() brings the sender's fields of a
 * line under the same names, so that these can show him too.
 */
#include "profile.h"
#include "core/colors.h"
#include "core/texts.h"
#include "engine/utf8.h"
#include "player/qoHeadBorderTable.h"
#include "player/qoTimeHandler.h"
#include "temple/qoOfficeTable.h"
#include "ui/qoIconHelper.h"
#include <algorithm>
#include <fmt/core.h>

namespace profile {

constexpr int LongestName = 12;                      // in signs; no real one is as long

Head::Head() {
    face->mask("image/common/headicon_mask.png");
    level->scale = 0.44f;
    for (Node* part : std::initializer_list<Node*>{face.get(), border.get(), slip.get(), level.get()}) add(part);
}

// Everything is placed by width and height, so this must run again after the size has changed.
void Head::lay() {
    face->resize(width * 0.85f, height * 0.85f), face->put(width / 2, height / 2);
    border->resize(width, height), border->put(width / 2, height / 2);
    slip->put(width / 2, 8), level->put(width / 2, 8);
}

void Head::show(const Value& info) {
    face->show(qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()));
    border->show(qoHeadBorderTable.getHeadBorderPath(info["HeadBorderId"].num()).image);
    level->show(info["Level"].num());
}

void Plate::show(const Value& info) const {
    ui.get<Head>("head")->show(info);
    showName(ui, info);
    ui.node("noble")->visible = info["VipLevel"].num() > 0;
    ui.label("vip")->show(fmt::format("VIP {}", info["VipLevel"].num()));
}

void showName(const Layout& ui, const Value& info) {
    // Keeps the number within the eight grounds and colours: a player without an office has 0 and
    // gets those of 1.
    int quality = std::clamp(info["OfficeQuality"].num(), 1, 8);
    ui.label("name")->show(firstSigns(info["RoleName"].text(), LongestName));
    ui.label("name")->color(qoColor::getPaperColor(quality));
    ui.label("office")->show(qoOfficeTable.getNameAndColor(info["OfficeId"].num()).name);
    ui.label("office")->color(mix(qoColor::getItemColor(quality), FONT_COLOR_WHITE, 0.55));
    ui.image("officeGround")->show(fmt::format("image/office/office_bg{}.png", quality));
}

Value senderOf(const Value& line) {
    Value info = {{"PlayerId", line["SenderId"].num()}, {"RoleName", line["SenderName"].text()}};
    // Only the prefix differs: "SenderLevel" becomes "Level".
    for (std::string field : {"Level", "VipLevel", "HeadId", "HeadBorderId", "OfficeId", "OfficeQuality"}) info.set(field, line["Sender" + field].num());
    return info;
}

std::string timeAgo(const Value& time) {
    // A time slightly ahead of the server's clock counts as just now.
    return getPassTimeShort(std::max(kTimeHandler->getServerTime() - time.real() - kTimeHandler->getTimeZoneDelt(), 0.0));
}

std::string lastSeen(const Value& info) { return info["Online"].num() == 1 ? "在线" : timeAgo(info["LastTm"]); }

std::string nameInMarkup(const Value& name) {
    std::string plain;
    // Swaps the signs that markup would read for their full-width twins. Going byte by byte is
    // sound, as no part of a longer UTF-8 sign equals an ASCII one.
    for (char sign : std::string(firstSigns(name.text(), LongestName))) plain += sign == '[' ? "［" : sign == '#' ? "＃" : std::string(1, sign);
    return plain;
}

static Kind<Head> head{"profilehead", [](Head& h, const Element&) { h.lay(); }};
static Kind<Plate> plate{"profileplate", [](Plate& p, const Element&) { p.resize(340, 94); }};

}
