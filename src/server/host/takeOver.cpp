/*
 * Spreads one JSON record of the whole world over the rows of a Ledger. Hero numbers are corrected
 * first, and then everything is written in a single transaction: accounts, players and finally the
 * shared blocks. Blocks come last because the walk over the players finds out which servers need a
 * copy of them.
 */
#include "takeOver.h"
#include "Ledger.h"
#include "accounts.h"
#include "base/number.h"
#include "heroNumbers.h"
#include <algorithm>
#include <set>

namespace server {

static void fill(Value record, const Value& from) {
    for (auto [name, value] : from.fields()) record.set(name, value);
}

static bool isAmong(std::string_view name, std::initializer_list<std::string_view> names) { return std::ranges::count(names, name); }

// All game servers shared one arena, one chat and so on. Each that has a player goes on with its own copy of them.
void takeOver(const Value& saved, Database& db) {
    Ledger ledger(db);
    Value earlier = withTrueHeroes(saved);
    auto keep = [&](int server, std::string name, const Value& block) {
        fill(ledger.touch({Ledger::Blocks, server, std::move(name)}), block);
    };
    ledger.transact([&] {
        for (auto [id, account] : earlier["Accounts"].fields()) {
            // Only hashes of these are stored, so the save no longer holds the secrets themselves.
            for (auto* secret : {"Token", "Ticket"})
                if (account[secret]) account.set(secret, hashOfSecret(account[secret].text()));
            fill(ledger.addAccount(account["Id"].num()), account);
        }
        std::set<int> servers;
        for (auto [role, id] : earlier["Roles"].fields()) {  // "server:account"
            // The key "2:1001" with the value 77 makes player 77 the one of account 1001 on server
            // 2.
            size_t colon = role.find(':');
            int server = toInt(numberOf(role.substr(0, colon)));
            Value player = earlier["Players"][id.num()];
            player.remove("Process");  // milestones, of any length then
            fill(ledger.addPlayer(id.num(), toInt(numberOf(role.substr(colon + 1))), server), player);
            servers.insert(server);
        }
        for (auto [name, block] : earlier.fields()) {
            // The first three are already rows by now, and SmsCodes are left behind.
            if (isAmong(name, {"Accounts", "Roles", "Players", "SmsCodes"})) continue;
            // Each entry becomes a block of its own, so key 17 of ArenaFights is kept as
            // "ArenaFights/17". A list has no field names for fill to set, so it is wrapped in a
            // record under "Lines".
            if (isAmong(name, {"ArenaFights", "Barrage", "HeroComments"})) {
                for (auto [key, entry] : block.fields())
                    keep(Ledger::AllServers, std::string(name) + "/" + std::string(key), entry.isList() ? Value{{"Lines", entry}} : entry);
            } else if (isAmong(name, {"CrossServer", "MineWar", "Turntable", "Counters", "Reports"})) {
                keep(Ledger::AllServers, std::string(name), block);
            } else {
                // With players on servers 1 and 3, this writes the block twice, and from then on
                // the two go separate ways.
                for (int server : servers) keep(server, std::string(name), block);
            }
        }
    });
}

}
