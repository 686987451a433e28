/*
 * Builds one scroll message and pushes it to whoever is online, or to those members of a legion
 * for whom a player is found; the two ways differ only in whom they walk through and in the
 * channel sent along.
 */
#include "notices.h"
#include "server/people/others.h"

namespace server {

namespace {
enum class Channel { System = 1, Legion = 2 };
}

static void tell(Player& player, Channel channel, const std::string& text) {
    player.push(MSG_ID::WS_Scroll_Ntf,
                {{"Priority", 1}, {"Repeat", 1}, {"Interval", 0}, {"SysChat", int(channel)}, {"Content", text}, {"Tm", serverTime()}});
}

void announce(const std::string& text) {
    for (auto& player : playersOnline()) tell(*player, Channel::System, text);
}

void announce(const Legion& legion, const std::string& text) {
    for (int member : legion.members())
        if (auto player = playerOf(member)) tell(*player, Channel::Legion, text);
}

std::string namedInNews(int id) { return "[color=0x61E23E]" + summaryOf(id)["RoleName"].text() + "[/color]"; }

}
