/*
 * Keeps digests of what one player's client is believed to know of the watched views, and tells it
 * of a view that has moved on. Around each request, expect() marks what had changed before it, and
 * answered() then reports that but takes the request's own changes as known. The looks in between
 * compare a fresh digest with the kept one. After a refusal or a lost line, marks stand in for
 * digests and steer the next look.
 */
#include "Notices.h"
#include "Watch.h"
#include "base/digest.h"
#include "rules/protocol/syncIds.h"
#include <algorithm>
#include <functional>
#include <string>
#include <utility>

namespace server {

// Doubtful differs from the digest of a view, so the next look tells of it; Asked has that look
// note the digest and stay silent.
static constexpr size_t Nothing = 0, Doubtful = 1, Asked = 2;  // in place of a digest; Asked: a notice is on its way
// Left out of every digest, or each look would find the summary changed by the clock alone.
static constexpr std::string_view LastSeen = "LastTm";         // a clock in the summary of any player

static Value answerOf(Player& player, MSG_ID fetch) { return Answer::all().at(fetch)(player, Value::record()); }

static size_t digestOf(Player& player, const Watch& watch) {
    auto& terms = watch.terms;
    Value view;
    // A refused view stays empty and counts as Nothing, of which look() tells nobody.
    refusal([&] { view = terms.view ? terms.view(player) : terms.block ? player.show(terms.block) : answerOf(player, terms.fetch); });
    if (!view) return Nothing;
    return ::digestOf(view, [&](std::string_view field) { return field == LastSeen || std::ranges::count(terms.clocks, field); });
}

bool beginsFight(MSG_ID request) { return nameOf(request).ends_with("FightStart_Req") || nameOf(request).ends_with("StartFight_Req"); }

static bool belongsTo(const Watch& watch, MSG_ID request) {
    return std::ranges::any_of(watch.terms.toldBy, [name = nameOf(request)](std::string_view start) { return name.starts_with(start); });
}

static bool bringsAll(const Watch& watch, MSG_ID request) {
    return request == watch.terms.fetch || (request == MSG_ID::WS_Login_GameComplete_Req && belongsTo(watch, request));
}

static void tell(Player& player, const Watch& watch) {
    auto& terms = watch.terms;
    if (isSyncId(terms.fetch)) player.notify(terms.fetch);
    else if (terms.fetch != MSG_ID{}) player.push(answerTo(terms.fetch), answerOf(player, terms.fetch));
    else player.push(MSG_ID::WS_Login_Game_Ack, {{terms.block, player.show(terms.block)}});  // in the game, a client merges that
}

// ---- Comings and goings

void Notices::forget() { *this = {}; }

void Notices::arrive() {
    arrived = true;
    // The other watches stay without an entry, so their first look only notes what it sees.
    for (auto* watch = Watch::first; watch; watch = watch->next)
        if (watch->terms.pace == Watch::FromArrival) known[watch] = Doubtful;
}

void Notices::comeBack() {
    arrived = true;
    for (auto* watch = Watch::first; watch; watch = watch->next) known[watch] = Doubtful;
}

// One that waits for his arrival is looked at earlier if an answer has already brought it.
bool Notices::isWatched(const Watch& watch) const { return arrived || watch.terms.pace != Watch::FromArrival || known.contains(&watch); }

// ---- Requests

void Notices::expect(Player& player, MSG_ID request) {
    // Without this mark answered() would take an older change for part of the answer, and his
    // client would never hear of it.
    for (auto& [watch, last] : known)
        if (last != Asked && belongsTo(*watch, request) && !bringsAll(*watch, request) && digestOf(player, *watch) != last) last = Doubtful;
}

void Notices::answered(Player& player, MSG_ID request) {
    for (auto* watch = Watch::first; watch; watch = watch->next) {
        if (bringsAll(*watch, request)) {
            known[watch] = digestOf(player, *watch);
        } else if (known.contains(watch) && belongsTo(*watch, request)) {
            // What a fight costs is mostly told with its result, which he who runs away never gets: that waits for the next look.
            if (known[watch] == Doubtful) look(player, *watch);
            else if (!beginsFight(request)) known[watch] = digestOf(player, *watch);
        }
    }
}

MSG_ID Notices::refused(MSG_ID request) {
    MSG_ID first{};
    for (auto* watch = Watch::first; watch; watch = watch->next) {
        auto digest = known.find(watch);
        if (digest == known.end() || digest->second == Nothing || watch->terms.fetch == request || !belongsTo(*watch, request)) continue;
        // What the client believed may have led to the refusal, so each view concerned is told
        // anew, the first one with a sync id through the error itself.
        digest->second = Doubtful;
        if (first == MSG_ID{} && isSyncId(watch->terms.fetch)) first = watch->terms.fetch;
    }
    if (first != MSG_ID{}) asked(first);
    return first;
}

void Notices::asked(MSG_ID fetch) {
    for (auto& [watch, last] : known)
        if (watch->terms.fetch == fetch) last = Asked;
}

// ---- Looking

void Notices::look(Player& player, const Watch& watch) {
    if (!isWatched(watch)) return;
    size_t now = digestOf(player, watch);
    // A watch without an entry gets the present digest as its last one too, so nothing is told of
    // it.
    size_t last = std::exchange(known.try_emplace(&watch, now).first->second, now);
    if (last != now && last != Asked && now != Nothing) tell(player, watch);
}

void Notices::lookPromptly(Player& player) {
    for (auto* watch = Watch::first; watch; watch = watch->next)
        if (watch->terms.pace == Watch::Promptly) look(player, *watch);
}

void Notices::lookAtAll(Player& player) {
    for (auto* watch = Watch::first; watch; watch = watch->next) look(player, *watch);
}

}
