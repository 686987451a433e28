// For tests that go through fights. The player of Fought has one hero, who beats anybody.
//
//   tap("btnFight");                                 // of the mode's window
//   fight();
//   ASSERT_TRUE(settlement("BalanceWin"));
#pragma once
#include "client/player/qoTimeHandler.h"
#include "features/battle/qoCombatSystem.h"
#include "played.h"
#include "rules/protocol/signature.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/modes/campaign.h"

// Plays a fight from the line-up window to its settlement: fight() starts it through the client,
// settlement() steps the battle itself to its end, and frames then carry the result to the server
// and back. The later helpers go straight to the player on the server, so the client's own data
// stays as it was until login().
struct Fighting : Played {
    // Runs before the destructors of Played and Game, so the battle goes while the stage and the
    // player still exist.
    ~Fighting() override {
        g_CombatSystem = {};
        g_GameData = Value::record();
    }

    void fight() {  // from the line-up window on
        ASSERT_TRUE(until("Embattle"));
        tap("btnFight");
        ASSERT_TRUE(g_CombatSystem.isFighting()) << said();
    }
    bool settlement(std::string_view window) {
        if (!until([] { return g_CombatSystem.isFighting(); })) return false;
        // No frame passes in this loop, so the held clock stands still however long the battle is.
        for (g_CombatSystem.battle->autoCombat = true; !g_CombatSystem.battle->isOver();) g_CombatSystem.battle->step();
        pass(1);
        closeAwards();
        // The button may show later than its window, so each wait has its own five seconds.
        return until(window) && until([&] { return see<Node>("btnReturn").visible; });
    }
    void closeAwards() {
        if (frontWindow()->name.starts_with("Award")) frontWindow()->hide();
        pass(0.2);
    }

    // Past the client
    Value hear(MSG_ID id, const Value& fields) { return Value::parse(player->hear(id, fields).at(0))["Msg"]; }
    Value ask(MSG_ID id, const Value& fields = Value::record()) { return hear(id, fields)["RetData"]; }
    int refused(MSG_ID id, const Value& fields = Value::record()) { return hear(id, fields)["RetCode"].num(); }
    // Awards and unused chances add up: diamonds of 50 and 30 and a price of 20 give 100.
    int diamondsOwedFor(std::string_view occasion) {  // if his day ended now
        int sum = 0;
        for (auto* owed = server::Owed::first; owed; owed = owed->next)
            if (owed->name == occasion)
                for (auto& award : owed->find(*player)) sum += award.type == ECommonAwardType::Diamond ? award.count : 0;
        for (auto* unused = server::Unused::first; unused; unused = unused->next)
            if (unused->name == occasion) sum += unused->price(*player);
        return sum;
    }
    Value signedResult(Value fields) {
        // The signature is made before Sign is added, so all other fields must be final by then.
        fields.set("Sign", fightResultReqSign(fields, player->id(), player->ticket));
        return fields;
    }
};

struct Fought : Fighting {
    Fought() {
        player->data["BaseInfo"].set("RoleName", "赵子龙");
        player->data["BaseInfo"].set("Level", 80);
        // Before train(), whose login() brings this to the client too.
        conquer(*player, 70001, ELevelType::Normal);
        train(110, 50, 8);
        kTimeHandler->setServerTime(serverTime());
    }
    void train(int level, int quality, int star) {
        Value hero = infoOf(player->hero(firstHero));
        hero.set("Level", level);
        hero.set("Quality", quality);
        hero.set("Star", star);
        player->data["Formation"].set("BestFV", 0);  // as if he had never been stronger
        login();
    }
    void weaken() { train(1, 1, 1); }
};
