// What two friends do together once a day, what they have done, and the line that rises when it is done.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "engine/Rich.h"
#include "features/items/needs.h"
#include "goodwill.h"
#include "msg_Friends.h"
#include "profile.h"
#include "qoFriendHandler.h"
#include "rules/common/enums.h"
#include "rules/common/texts.h"
#include "rules/friends/friendRules.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

using namespace friendRules;

// Levels count from 0 and the pictures from 1, so level 0 shows intimacy1.png. The clamp also lets
// callers ask for the level after the top one and get the top picture again.
std::string goodwillIcon(int level) { return fmt::format("ui/image/friend/intimacy{}.png", std::clamp(level, 0, TopGoodwill) + 1); }

void showGoodwill(const Layout& ui, const Value& friendDetail) {
    Value bond = friendDetail["FriendsBaseData"];
    // The level is clamped before it is used to look up the points needed.
    int level = std::clamp(bond["Level"].num(), 0, TopGoodwill), points = bond["Friendly"].num(), need = getFriendlyByLv(level);
    ui.image("goodwill")->show(goodwillIcon(level));
    ui.image("nextGoodwill")->show(goodwillIcon(level + 1));
    ui.label("points")->show(need > 0 ? fmt::format("{}/{}", points, need) : std::to_string(points));
    // With 30 points of 120 the bar stands at 0.25 and the label says "30/120". A need of 0 would
    // divide by zero, so it shows a full bar and the bare points.
    ui.bar("progress")->show(need > 0 ? double(points) / need : 1);
}

bool hasMetToday(const Value& friendDetail) { return friendDetail["FriendsBaseData"]["ActionCount"].num() >= actionLimit(); }

// "你请关羽到酒肆小酌"; nothing for a kind without words.
static std::string tell(const Value& action, const std::string& actor, const std::string& other) {
    auto parts = Split(getActionInfo(action["ActionType"].num())["action_des"].text(), "%s");
    std::string text;
    // A part is preceded by whoever stood at the cut before it: "%s请%s到酒肆小酌" splits into "", "请"
    // and "到酒肆小酌", which get nothing, the actor and the other in front. Text without "%s" comes
    // back unchanged.
    for (size_t i = 0; i < parts.size(); i++) text += (i == 0 ? "" : i == 1 ? actor : other) + parts[i];
    return text;
}

static std::string gainOf(const Value& action) { return fmt::format("增加好感度{}点", action["ActionValue"].num()); }

static std::string logLine(const Value& action, const Value& friendName) {
    // The friend's name is stripped of markup signs before the colour is put round it; afterwards
    // the colour's own signs would be lost too.
    std::string you = getRichColorString("你", "0x019801"), he = getRichColorString(profile::nameInMarkup(friendName), "0x019801");
    // The log holds the deeds of both, so the action's PlayerId decides who is the actor.
    std::string deed = action["PlayerId"].whole() == g_Self->getPlayerId() ? tell(action, you, he) : tell(action, he, you);
    if (deed.empty()) return "";
    // Kinds beyond the offered interactions are told as fights: there ActionValue means won when
    // it isn't 0, not points gained, and no time is shown.
    if (action["ActionType"].num() > Interactions) return deed + (action["ActionValue"].num() ? ",胜利了" : ",战败了");
    return profile::timeAgo(action["ActionTm"]) + " " + deed + "," + gainOf(action);
}

class qoFriendJiaohuWnd : public qoBaseWnd {
public:
    void init() override { ui.emplace(load("xkbi/friendjiaohuinfo.xkbi")); }
    void refresh() override;
    void present(const Value& entry);
private:
    void showOffer(const Layout& card, int kind);
    void showLog(const Value& entry);
    void onAction(int kind);
    std::optional<Layout> ui;
    Uid friendId = 0;
};
static Window<qoFriendJiaohuWnd> window("FriendJiaohu", Dark | Outside);
void showFriendJiohuWnd(const Value& friendDetail) {  // a card may have been opened before they last met
    Value now = kFriendHandler->getFriendInfoById(friendDetail["PlayerBaseInfo"]["PlayerId"].whole());
    window.show().present(now ? now : friendDetail);
}

void qoFriendJiaohuWnd::refresh() {
    // Once the friend is gone from the list there is nobody left to interact with, so the window
    // closes.
    if (Value entry = kFriendHandler->getFriendInfoById(friendId)) present(entry);
    else hide();
}

void qoFriendJiaohuWnd::showOffer(const Layout& card, int kind) {
    static constexpr struct {
        const char *name, *thing;
    } looks[Interactions] = {
        {"问好", "invitation"}, {"小酌", "goblet"}, {"赠酒", "wine"}, {"游猎", "bow"}, {"赠马", "horse"}, {"结义", "peach"}};
    Value offer = getActionInfo(kind);
    int money = offer["MoneyType"].num();
    // Kinds count from 1 and the table from 0: kind 3 takes looks[2], the wine. The frame's
    // picture is numbered by the kind itself.
    card.label("name")->show(looks[kind - 1].name);
    card.image("frame")->show(fmt::format("image/frame/frame_{}.png", kind));
    card.image("thing")->show(fmt::format("image/icon/item/{}.png", looks[kind - 1].thing));
    card.label("gain")->show("+" + offer["friendly"].text());
    // A money type of 0 means that the offer is free; then the price is hidden, though it is still
    // filled in below.
    card.node("free")->visible = !money;
    card.node("price")->visible = money;
    // Type 2 is paid in diamonds, and other types are shown as gold. The same test picks the award
    // type for the cost, so the two must change together.
    card.image("money")->show(money == 2 ? "image/common/money_diamond.png" : "image/common/money_gold.png");
    showMoney(*card.digits("cost"), {money == 2 ? ECommonAwardType::Diamond : ECommonAwardType::Gold, 0, offer["MoneyCount"].num()});
    card.onTap("choose", [this, kind] { onAction(kind); });
}

void qoFriendJiaohuWnd::present(const Value& entry) {
    friendId = entry["PlayerBaseInfo"]["PlayerId"].whole();
    ui->get<profile::Plate>("who")->show(entry["PlayerBaseInfo"]);
    showGoodwill(*ui, entry);
    showLog(entry);
    ui->rows("offers")->fill(Interactions, [this](const Layout& card, int index) { showOffer(card, index + 1); });
    // Asks the handler and not the entry, which may come from a card opened earlier. The choice
    // and the notice that it's done exclude each other.
    bool done = hasMetToday(kFriendHandler->getFriendInfoById(friendId));
    ui->node("choice")->visible = !done;
    ui->node("done")->visible = done;
}

void qoFriendJiaohuWnd::showLog(const Value& entry) {
    constexpr size_t shown = 3;
    std::vector<std::string> lines;
    // Takes the first three deeds that have words. Deeds without words are passed over and use up
    // no line.
    for (Value action : entry["ActionList"])
        if (auto line = logLine(action, entry["PlayerBaseInfo"]["RoleName"]); !line.empty() && lines.size() < shown) lines.push_back(line);
    ui->node("noLog")->visible = lines.empty();
    // Pads with empty strings, so that with one deed log2 and log3 are cleared instead of keeping
    // the text of a friend shown before.
    lines.resize(shown);
    for (size_t i = 0; i < shown; i++) ui->get<Rich>("log" + std::to_string(i + 1))->showLine(lines[i]);
}

void qoFriendJiaohuWnd::onAction(int kind) {
    // Looked up again at the tap, since the friend may have been lost or met while the window
    // stood open. Nothing is sent for a stranger.
    Value entry = kFriendHandler->getFriendInfoById(friendId);
    if (!entry) return;
    if (hasMetToday(entry)) return showBubble("今日已交互");
    WS_Friends_Action_Req(friendId, kind);
}

// ---- The line that rises

class qoFriendBubbleWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const Value& entry);
private:
    Ref<Node> layer;
    Ref<Label> text;
    float rest = 0;
};
static Window<qoFriendBubbleWnd> bubble("FriendBubble", Outside);
void showFriendBubble(const Value& friendDetail) { bubble.show().present(friendDetail); }

void qoFriendBubbleWnd::init() {
    Layout ui = load("xkbi/friendbubble.xkbi");
    layer = ui.root();
    text = ui.label("text");
    // The height is read once, before any rise has moved the layer, and each rise starts from it.
    rest = layer->y;
}

void qoFriendBubbleWnd::present(const Value& entry) {
    // The first action in the list is the one told, with the player as the actor. The text goes to
    // a plain Label, so the name isn't cleared of markup signs as in the log.
    Value action = entry["ActionList"][0];
    std::string deed = tell(action, "你", entry["PlayerBaseInfo"]["RoleName"].text());
    text->show(deed + (deed.empty() ? "" : ",") + gainOf(action));
    fitWidth(*text, 670);
    // An earlier rise has to end first: it would go on moving the layer along with the new one,
    // and would hide the window at its own end.
    stop();
    // The layer's height goes from rest to rest + 200 and passes rest + 100 halfway. It is
    // reckoned from rest and not from where the layer is, so repeated bubbles don't climb.
    run().glide([this](float part) { layer->y = rest + 200 * part; }, 2).then([this] { hide(); });
}
