// A legion's lucky cat. A player has reels while his game is open.
#include "legionHall.h"
#include "server/host/Owed.h"
#include <algorithm>

using Type = ECommonAwardType;
using Tech = ELegionTechType;

// Runs a slot game of five reels, whose whole state is the Reels record: it exists from the
// opening spin until the award is paid. Opening and continuing both end in the same spin, which
// replaces the record. Collecting pays by the number of heads and removes it, as does the mail for
// a player who may no longer enter.
Value server::reelsOf(Player& player) {
    Value reels = player.own("Legion")["Reels"], today = player.today("Legion");
    return {{"State", int(bool(reels))},
            {"LevelState", reels ? reels : Value::list({1, 2, 3, 4, 5})},
            {"OpenCount", today["Games"].num()},
            {"ContinueCount", today["Continues"].num()}};
}

static Value spin(Player& player) {
    Value before = player.own("Legion")["Reels"], reels = Value::list();
    for (int i = 0; i < Reels; i++) {
        // A head once won stays, so the old reels must be read before the new ones are stored.
        // Each reel has its own rate.
        bool head = before[i].num() == HeadSymbol || luck(10 * legionSettings()["rolling"]["rate"][i].num());
        // The roll stops below HeadSymbol, so a failed draw can't yield a head after all.
        reels.add(head ? HeadSymbol : roll(1, HeadSymbol - 1));
    }
    player.own("Legion").set("Reels", reels);
    return {{"Rolling", reelsOf(player)}};
}

static Value openReels(Player& player) {
    // Called only for its refusals; the legion isn't needed.
    homeOf(player, Tech::Treasure);
    Value reels = player.own("Legion")["Reels"];
    if (!reels) refuse(EErrorCode::ConditionNotMet);
    return reels;
}

static Answer openGame(MSG_ID::WS_LegionGame_RollingOpen_Req, [](Player& player, const Value&) {
    Legion legion = homeOf(player, Tech::Treasure);
    if (player.own("Legion")["Reels"]) refuse(EErrorCode::ConditionNotMet);
    if (player.today("Legion")["Games"].num() >= limitOf(legion, Tech::Treasure)) refuse(EErrorCode::NotEnoughCount);
    grow(player.today("Legion"), "Games");
    player.did("LegionRolling");
    return spin(player);
});

static Answer spinAgain(MSG_ID::WS_LegionGame_RollingContinue_Req, [](Player& player, const Value&) {
    if (countHeads(openReels(player)) == Reels) refuse(EErrorCode::ConditionNotMet);
    // The price follows the count before this spin. Ending a game doesn't reset that count.
    player.pay({Type::Diamond, 0, continuePrice(player.today("Legion")["Continues"].num())});
    grow(player.today("Legion"), "Continues");
    return spin(player);
});

static Answer endGame(MSG_ID::WS_LegionGame_RollingGain_Req, [](Player& player, const Value&) -> Value {
    player.gain(rollingAward(countHeads(openReels(player))));
    player.own("Legion").remove("Reels");
    return {{"Rolling", reelsOf(player)}};
});

static Due leftOpen([](Player& player) { return player.data["Legion"]["Reels"] && !mayEnter(player, Tech::Treasure) ? 0 : Never; },
                    [](Player& player) {
                        Value reels = player.data["Legion"]["Reels"];
                        sendOwed(player, "翻滚吧宝藏未领奖励", "主公离开军团时，翻滚吧宝藏尚未结算，所得奖励在此奉上。",
                                 rollingAward(countHeads(reels)));
                        // Without the record the condition above gives Never, so the mail goes out
                        // once.
                        player.own("Legion").remove("Reels");
                    });
