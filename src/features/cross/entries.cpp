/*
 * Fills the controls that the cross-server windows share from an entry: a record with
 * PlayerBaseInfo, PlayerAchieveInfo and, for other players, PlayerHeroList. ownEntry() builds the
 * same shape from local data, so the player himself goes through showEntry() like anyone else. The
 * season functions read g_GameData afresh at each call, so their answers may change while a window
 * is open.
 */
#include "entries.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/offer.h"
#include "client/ui/quality.h"
#include "features/friends/profile.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/qoFormation.h"
#include "features/rank/standings.h"
#include "qoCrossServerHandler.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "rules/gods/qoGodTables.h"
#include "rules/office/qoOfficeTable.h"
#include <algorithm>
#include <fmt/core.h>

// ---- Players

static std::string withServer(const Value& player, const char* field) {
    // The server number is the remainder: ServerId 20007 gives "S7-" and the name. Without a
    // ServerId the text is empty, so no "S0-" appears.
    return player["ServerId"] ? fmt::format("S{}-{}", player["ServerId"].num() % 10000, player[field].text()) : "";
}

std::string nameWithServer(const Value& entry) { return withServer(entry["PlayerBaseInfo"], "RoleName"); }

void showEntry(const Layout& ui, const Value& entry) {
    // The fields are gathered in a new record, because the office fields are added to them and the
    // entry itself has to stay as it came.
    Value player = Value::record(), achieved = entry["PlayerAchieveInfo"];
    for (auto [name, value] : entry["PlayerBaseInfo"].fields()) player.set(name, value);
    for (auto* field : {"OfficeId", "OfficeQuality"}) player.set(field, achieved[field].num());
    showPlayerCard(ui, player);
    if (ui.has("server")) ui.label("server")->show(withServer(player, "ServerName"));
    if (ui.has("legion")) ui.label("legion")->show(player["LegionName"].text().empty() ? "无" : player["LegionName"].text());
    if (ui.has("badge")) showOfficeBadge(*ui.image("badge"), achieved["OfficeId"].num());
    if (ui.has("heroes")) ui.get<ItemStrip>("heroes")->showHeroes(entry["PlayerHeroList"]);
}

// There is no PlayerHeroList in this entry; his heroes are shown by showOwnLineup(), which has to
// come after showEntry() where a layout has the strip.
Value ownEntry() {
    Value player = ownPlayerCard(), achieved = kCrossServerHandler->standing();
    if (Value server = g_Login.getCurServer())
        for (auto* field : {"ServerId", "ServerName"}) player.set(field, server[field]);
    // As long as no standing is known, the office block of the game data takes its place.
    return {{"PlayerBaseInfo", player}, {"PlayerAchieveInfo", achieved ? achieved : g_GameData["OfficeBaseInfo"]}};
}

bool isOwnEntry(const Value& entry) { return entry["PlayerBaseInfo"]["PlayerId"].whole() == g_Self->getPlayerId(); }

// The question is a function that gives an empty text once the season is closed or isThere says
// no; a null isThere leaves out the second test. The entry is captured by value, as the caller's
// own may be gone by then.
void askToChallenge(const Value& entry, const Call& yes, bool (*isThere)(const Value& entry)) {
    auto question = [entry, isThere] {
        if (!isSeasonOpen() || (isThere && !isThere(entry))) return std::string();
        return "确定挑战 " + profile::nameInMarkup(entry["PlayerBaseInfo"]["RoleName"]) + " 玩家吗？";
    };
    askToPay(question, yes);
}

// ---- Offices

void showOfficeName(Label& label, int office) {
    label.show(qoOfficeTable.getNameAndColor(office).name);
    colorByQuality(label, qoOfficeTable[office].quality);
}

void showOfficeBadge(Image& badge, int office) {
    // A quality of 0 is raised to 1, so that someone without an office still gets a picture.
    badge.show(fmt::format("image/crossserver/crossserver_{}.png", std::max(qoOfficeTable[office].quality, 1)));
}

void showCareer(const Layout& ui, const Value& achieveInfo) {
    for (auto [label, field] : {std::pair("officeNow", "OfficeId"), {"seasonBest", "BestOfficeId"}, {"everBest", "HistoryBestOfficeId"}})
        showOfficeName(*ui.label(label), achieveInfo[field].num());
    ui.label("fights")->show(std::to_string(achieveInfo["FightCount"].num()));
    ui.label("wins")->show(std::to_string(achieveInfo["FightWinCount"].num()));
}

// Three wins in eight fights give 37.5. The -1 keeps "no fight yet" apart from 0, which means that
// every fight was lost.
double winPercent(const Value& achieveInfo) {
    int fights = achieveInfo["FightCount"].num();
    return fights > 0 ? 100.0 * achieveInfo["FightWinCount"].num() / fights : -1;
}

void showOwnLineup(const Layout& ui) {
    auto heroes = kFormation->getWorkingHero();
    ui.get<ItemStrip>("heroes")->show(int(heroes.size()), [&](qoItem& cell, int i) { cell.refreshHero(heroes[size_t(i)]); });
    ui.digits("fv")->show(kFormation->getCombatPower());
    auto* god = qoGodBaseTable.find(g_GameData["GodInfo"]["GodId"].num());
    ui.node("god")->visible = god;
    // Without a god his node is hidden and there is no row to read the icon from.
    if (!god) return;
    ui.image("godIcon")->show(god->iconPath);
    ui.digits("godLevel")->show(g_GameData["GodInfo"]["Level"].num());
}

// ---- The season

bool isSeasonOpen() { return g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["State"].num() != ECrossServerState::Unopen; }
// Exactly 86400 seconds still go to the clock; the days begin at 86401.
std::string daysOrClock(int seconds) { return seconds > 86400 ? getExpireTime(seconds) : SprintfHHMMSSNo24(seconds); }

std::string seasonEndText() {
    int left = wholeSecondsUntil(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"]);
    return left > 0 ? "本赛季跨服战于" + daysOrClock(left) + "后结束" : "跨服战已结束";
}
