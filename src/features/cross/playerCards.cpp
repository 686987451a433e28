// The two cards of a player in the war of all servers: his line-up, with the offer of a friendly fight, and his career.
#include "base/number.h"
#include "client/ui/Window.h"
#include "cross.h"
#include "entries.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include <cmath>
#include <optional>

// The layout is made in init(), so present() may only be called after show() has brought the
// window up. The entry is kept because both buttons act on it later.
class qoCSLadderPlayerWnd : public qoBaseWnd {
public:
    void init() override {
        ui.emplace(load("xkbi/cs_ladderplayer.xkbi"));
        ui->onTap("btnChallenge", [this] { onChallenge(); });
        ui->onTap("btnDetail", [this] {
            showCSPlayerWnd(playerInfo);
            giveWay();
        });
    }
    void present(const Value& entry) { showEntry(*ui, playerInfo = entry); }
private:
    void onChallenge() {
        // With no player record there is nobody to name in the request, so the tap does nothing
        // and the card stays open.
        if (!playerInfo["PlayerBaseInfo"].isRecord()) return;
        // The false makes the fight lead back to the ladder and not to the worship window.
        WS_CrossServer_CommonFightStart_Req(playerInfo, false);
        hide();
    }
    std::optional<Layout> ui;
    Value playerInfo;
};

static Window<qoCSLadderPlayerWnd> ladderCard("CSLadderPlayer", Dark);
void showCSLadderPlayerWnd(const Value& player) { ladderCard.show().present(player); }

class qoCSPlayerWnd : public qoBaseWnd {
public:
    void init() override { ui.emplace(load("xkbi/cs_player.xkbi")); }
    void present(const Value& entry) {
        player = entry;
        refresh();
    }
    void refresh() override {
        // The player's own entry is built anew at each refresh, so it follows his present
        // standing, while another's stays as it was handed in.
        Value entry = player ? player : ownEntry();
        showEntry(*ui, entry);
        showCareer(*ui, entry["PlayerAchieveInfo"]);
        double rate = winPercent(entry["PlayerAchieveInfo"]);
        // The rate is rounded up: one win in three, 33.3, shows as "34%". A dash stands for no
        // fights at all.
        ui->label("rate")->show(rate < 0 ? "-" : textOf(std::ceil(rate)) + "%");
    }
private:
    std::optional<Layout> ui;
    Value player;  // none: the player himself
};

static Window<qoCSPlayerWnd> careerCard("CSPlayer", Dark | Outside, [] { showCSPlayerWnd(); });
void showCSPlayerWnd(const Value& player) { careerCard.show().present(player); }
