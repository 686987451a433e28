// The chat: a tab for each channel, the partners of private conversations, and the strip on which horns are shown one after the other.
#include "base/utf8.h"
#include "chat.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/serverTimes.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoTabWnd.h"
#include "engine/EditBox.h"
#include "engine/Rich.h"
#include "features/city/qoLinkHelper.h"
#include "features/friends/profile.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gmactivity/gmactivity.h"
#include "features/rank/standings.h"
#include "msg_Chat.h"
#include "qoChatHandler.h"
#include "rules/common/texts.h"
#include "rules/common/trimmed.h"
#include <algorithm>
#include <map>
#include <optional>

// Draws the chat from what kChatHandler holds and sends what the player types. Opening the window
// and choosing a partner both run through doSelectTab(), which drops a partner who has left the
// list, calls refresh() and scrolls to the end. refresh() does the partners before the lines,
// because refreshPartners() may choose the curPartner whose conversation refreshLines() then
// reads. Horns run beside all this: showNextHorn() takes one from the handler's queue and calls
// itself again when its animation ends.
class qoChatWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void onShow();
    void onHorn() {
        if (g_GameData["Wealth"]["Horn"].num() > 0) showChatHornWnd();
        else showHornBuyWnd();
    }
private:
    void doSelectTab() override;
    bool isPrivate() const { return currTab == EChatType::EPrivate; }
    Ref<Rows> lines() const { return ui->rows(isPrivate() ? "conversation" : "lines"); }
    void refreshLines();
    void refreshPartners();
    void takeDraft();
    void showLine(const Layout& row, const Value& line);
    void showNextHorn();
    void onSend();
    void onSendPrivate();
    void say(EditBox& input, Uid target);

    std::optional<Layout> ui;
    Ref<EditBox> input, privateInput;
    const char* invitation = "";        // to write, where he may
    std::map<Uid, std::string> drafts;  // by partner
    Uid addressee = 0;                  // for whom the private input stands
    Value shown;                        // the lines in the list
    Value horn;                         // that shows
};
static Window<qoChatWnd> window("Chat", DarkAll, showChat);

// Whoever comes back to his partners because one of them has written finds that one.
static void leaveForNews() {
    auto& unread = kChatHandler->notifyChat_private;
    // Zero means that nobody is chosen, and refreshPartners() then asks nextPartner(). With 7
    // unread and 5 open, 5 is dropped; with 7 open already, he stays.
    if (!unread.empty() && !unread.contains(kChatHandler->curPartner)) kChatHandler->curPartner = 0;
}

void showChat() {
    leaveForNews();
    window.show().onShow();
}
void hideChat() { window.hide(); }

// What he last had open there mustn't count as read by that.
void showChatPrivate(const Value& player) {
    auto& chat = window.get();
    // He must be on the list before the tab is shown, or doSelectTab() would set curPartner back
    // to 0.
    kChatHandler->addChatObjList(player);
    kChatHandler->curPartner = player["PlayerId"].whole();
    chat.selectTab(EChatType::EPrivate);
    window.show().onShow();
}

void showChatAndHorn() {
    showChat();
    auto& chat = window.get();
    // As long as the drawer takes to slide in, so the horn's window comes up when the chat stands
    // in its place.
    chat.run().wait(0.2f).then([&chat] { chat.onHorn(); });
}

static void openChatGift() {
    kChatHandler->notifyChat = false;
    hideGmActivityWnd();
    showChatAndHorn();
}

static Link links[] = {
    {"chat", showChat},
    {"chatgift", openChatGift, EFuncType::Chat},
};

void qoChatWnd::init() {
    ui.emplace(load("xkbi/chat.xkbi"));
    input = ui->get<EditBox>("input");
    privateInput = ui->get<EditBox>("privateInput");
    ui->rows("lines")->empty = ui->node("silence");
    ui->rows("partners")->empty = ui->node("nobody");
    ui->onTap("beside", [this] { hide(); });
    ui->onTap("btnHorn", [this] { onHorn(); });
    ui->onTap("btnFace", [this] { showChatFaceWnd(input.get()); });
    ui->onTap("btnPrivateFace", [this] { showChatFaceWnd(privateInput.get()); });
    ui->onTap("btnSend", [this] { onSend(); });
    ui->onTap("btnPrivateSend", [this] { onSendPrivate(); });
    input->done = [this] {
        onSend();
        input->edit();  // whoever sends by a key types on
    };
    privateInput->done = [this] {
        onSendPrivate();
        privateInput->edit();
    };
    ui->onTap("btnDelete", [this] {
        kChatHandler->delChatObjList(kChatHandler->curPartner);
        // With the partner gone from the list, this resets curPartner, and the refresh picks
        // another one.
        doSelectTab();
    });
    on(Event_Chat_Horn, [this] { showNextHorn(); });
    initTab(*ui);
}

void qoChatWnd::onShow() {
    invitation = "在此输入聊天内容，最多输入30个字";
    kRedPointHandler->setStateValue(ERedPointType::Chat, REDPOINT_STATE_CLOSE);
    Node& drawer = *ui->node("drawer");
    // A slide that still runs from an earlier opening would go on moving the drawer after it has
    // been set back.
    drawer.stop();
    // The slide covers one full width: a drawer 600 wide goes from x -300 to 300.
    drawer.x = -drawer.width / 2;
    drawer.run().moveTo(drawer.width / 2, drawer.y, 0.2f).ease(Out);
    doSelectTab();
    // Horns that came while the window was closed have stayed in the queue, since showNextHorn()
    // takes none unless it is shown.
    showNextHorn();
}

void qoChatWnd::doSelectTab() {
    if (!kChatHandler->getChatObjectList().find("playerId", kChatHandler->curPartner)) kChatHandler->curPartner = 0;
    ui->node("channel")->visible = !isPrivate();
    ui->node("inputBar")->visible = currTab != EChatType::ESystem;
    ui->node("readOnly")->visible = currTab == EChatType::ESystem;
    refresh();
    // refreshLines() leaves a list alone that was scrolled back, so a tab just opened is sent to
    // its end here.
    lines()->scrollTo(lines()->most());
    // Asked for after refresh(), which may have chosen curPartner: the loop scrolls the list of
    // partners to his row.
    Value partners = kChatHandler->getChatObjectList();
    for (int i = 0; isPrivate() && i < partners.size(); i++)
        if (partners[i]["playerId"].whole() == kChatHandler->curPartner) ui->rows("partners")->showRow(i);
}

// What the player looks at is read.
void qoChatWnd::refresh() {
    refreshPartners();
    refreshLines();
    Uid partner = isPrivate() ? kChatHandler->curPartner : 0;
    // For the other channels the button keeps its colour during the pause, but say() still refuses
    // a line until it is over.
    bool rests = currTab == EChatType::EWorld && !kChatHandler->isCdEnd(currTab);  // in the others that is over in a moment
    std::string why = kChatHandler->whySilent(currTab, partner);
    ui->node(isPrivate() ? "btnPrivateSend" : "btnSend")->grey = why.empty() && !rests ? AsAbove : Yes;
    (isPrivate() ? privateInput : input)->placeholder = why.empty() ? invitation : why;
    ui->label("silence/words")->show(currTab == EChatType::ELegion && !g_Self->hasLegion() ? "请先加入军团" : "还没有人说话");
    // Both kinds of news are marked read before the dots below are set, so the tab that is open
    // doesn't show one for what is in view.
    if (currTab == EChatType::ELegion) kChatHandler->notifyChat_legion = false;
    if (isPrivate()) kChatHandler->markRead(kChatHandler->curPartner);
    ui->get<Dot>("newLegion")->show(kChatHandler->notifyChat_legion);
    ui->get<Dot>("newPrivate")->show(!kChatHandler->notifyChat_private.empty());
}

// A new partner may push the one to whom he is writing off the list: the line still goes to him.
void qoChatWnd::refreshPartners() {
    if (!isPrivate()) return leaveForNews();
    Value partners = kChatHandler->getChatObjectList();
    // A reference, so the choice on the next line is written into the handler, where takeDraft()
    // and refreshLines() read it.
    Uid& current = kChatHandler->curPartner;
    if (!current) current = kChatHandler->nextPartner();
    takeDraft();
    ui->node("privateBar")->visible = partners.size() > 0;
    ui->rows("partners")->fill(partners, [&](const Layout& row, const Value& partner) {
        Uid id = partner["playerId"].whole();
        Value now = kFriendHandler->getFriendInfoById(id)["PlayerBaseInfo"];  // since they last spoke a friend may have been renamed
        row.get<profile::Plate>("who")->show(now ? now : partner);
        row.button("choose")->selected = id == current;
        // refresh() marks the open conversation as read only after this list is filled, so its dot
        // has to be held back here.
        row.get<Dot>("new")->show(id != current && kChatHandler->notifyChat_private.contains(id));
        row.onTap("choose", [this, id] {
            kChatHandler->curPartner = id;
            doSelectTab();
        });
    });
}

// What he hasn't sent yet waits with whom it is for.
void qoChatWnd::takeDraft() {
    Uid partner = kChatHandler->curPartner;
    // Redraws for the same partner end here. When 5 gives way to 7, the text typed so far goes to
    // drafts[5] and the input shows drafts[7], which is empty if nothing was left there.
    if (partner == addressee) return;
    drafts[addressee] = privateInput->text;
    privateInput->show(drafts[partner]);
    addressee = partner;
}

// ---- Lines

// Of the lines that have made room for new ones.
static float heightOfGone(const Rows& list, const Value& shown, const Value& said) {
    // Adds up the old rows until one equals the first of the new lines. With A, B, C shown and B,
    // C, D said, the result is the height of A. If none matches, it is 0 and the list isn't moved.
    float height = 0;
    for (int i = 0; i < std::min(shown.size(), list.count()); i++) {
        if (shown[i].json() == said[0].json()) return height;
        height += list[i].root()->height;
    }
    return 0;  // another channel's
}

// Whoever has scrolled back to read is neither pulled down by a new line nor carried on by an old one that goes.
void qoChatWnd::refreshLines() {
    auto list = lines();
    // Place and height are read before fill() changes them. Less than 120 left to scroll still
    // counts as being at the end.
    bool atEnd = list->more(Scroll::Up) < 120;
    float high = list->content->height;
    Value said = isPrivate() ? kChatHandler->getPrivateChatData(kChatHandler->curPartner) : kChatHandler->getChatDatasByType(currTab);
    float gone = heightOfGone(*list, shown, said);
    // A list of its own remembers what was drawn, for heightOfGone() to compare with at the next
    // refresh.
    shown = Value::list();
    for (Value line : said) shown.add(line);
    list->fill(said, [this](const Layout& row, const Value& line) { showLine(row, line); });
    if (atEnd && list->content->height != high) list->scrollTo(list->most());
    // With 80 gone from above, an offset of 900 becomes 820, and the same lines stay before his
    // eyes.
    if (!atEnd && gone > 0) list->scrollTo({0, list->offset().y - gone});
}

// Smaller where it has no room. The width that it takes.
static float writeLine(Rich& text, std::string_view words, float room) {
    text.showLine(firstSigns(words, LongestChatLine));
    // Text 400 wide in a room of 300 is scaled to 0.75 and takes 300; text 200 wide keeps its
    // size. The lower bound of 1 prevents a division by zero when there is no text.
    text.scale = std::min(room / std::max(text.text.x, 1.f), 1.f);
    return text.text.x * text.scale;
}

static void showNotice(const Layout& row, const Value& line, float width) {
    // The two sorts of notice name their fields differently: with scroll = 1 they are Tm and
    // Content, otherwise ChatTm and ChatMsg.
    bool scroll = line["scroll"].num() == 1;
    auto text = row.get<Rich>("noticeText");
    row.label("noticeTime")->show(timeOfDayText(line[scroll ? "Tm" : "ChatTm"]));
    row.node("noticeGround")->width =
        std::max(writeLine(*text, line[scroll ? "Content" : "ChatMsg"].text(), width - text->x - 24) + 32, 100.f);
}

static void showSpeech(const Layout& row, const Value& line, float width) {
    constexpr double HalfADay = 43200;  // a conversation goes on for weeks, so it tells its days
    auto text = row.get<Rich>("text");
    showPlayerCard(row, profile::senderOf(line));
    if (!line["SenderOfficeId"].num()) {  // a horn tells none
        row.node("office")->visible = false;
        row.node("name")->x = row.node("office")->bounds().x;
    }
    bool isOld = line["ChatType"].num() == EChatType::EPrivate && secondsSince(line["ChatTm"]) > HalfADay;
    row.label("time")->show(isOld ? timeReachedText(line["ChatTm"]) : timeOfDayText(line["ChatTm"]));
    // Read only now, since the name may just have moved to the place of the office. The time is
    // set from the name, and the horn from the time, so this order must be kept.
    Box name = row.node("name")->bounds();
    row.node("time")->x = name.x + name.width + 14;
    Node& balloon = *row.node("balloon");
    // The balloon is 44 wider than its text, and at least 100: text of 200 gives 244, text of 30
    // gives 100.
    balloon.width = std::max(writeLine(*text, line["ChatMsg"].text(), width - text->x - 24) + 44, 100.f);
    row.node("horn")->visible = line["IsHorn"].num() == 1;
    row.node("horn")->x = row.node("time")->x + 84;
}

// The player's own half of a conversation stands on the right.
static void mirror(const Layout& row, float width) {
    for (auto& part : row.node("speech")->children()) {
        // In a row 600 wide, a part at 50 with anchor 0 goes to 550 with anchor 1, as far from the
        // right edge as it was from the left. showSpeech() must have placed the parts before.
        part->x = width - part->x;
        part->anchor.x = 1 - part->anchor.x;
    }
    row.image("balloon")->show("image/social/balloon_own.png");
}

void qoChatWnd::showLine(const Layout& row, const Value& line) {
    bool notice = currTab == EChatType::ESystem || line["scroll"].num() == 1, own = line["SenderId"].whole() == g_Self->getPlayerId();
    float width = lines()->width;
    auto shown = row.node(notice ? "notice" : "speech");
    shown->visible = true;
    // The row takes the height of whichever of its two forms is shown, and the full width of the
    // list.
    row.root()->resize(width, shown->height);
    if (notice) return showNotice(row, line, width);
    showSpeech(row, line, width);
    if (own && isPrivate()) mirror(row, width);
    // Only the heads of others open a card. The line goes along whole, since a report from the
    // card needs it.
    if (!own)
        row.onTap("btnHead", [this, line] {
            showChatTip(line);
            giveWay();
        });
}

void qoChatWnd::showNextHorn() {
    constexpr int OldestHorn = 5 * 60;  // a horn is for those who are there
    // A line without ChatTm is never old. That covers the empty `horn` too, when none is showing.
    auto isOld = [](const Value& line) { return line["ChatTm"] && secondsSince(line["ChatTm"]) > OldestHorn; };
    auto& waiting = kChatHandler->hornChats;
    auto strip = ui->node("hornStrip");
    std::erase_if(waiting, isOld);
    if (isOld(horn)) {  // the chat was closed while it showed
        // Stopping also drops the pending end of the animation, which would otherwise empty `horn`
        // later, when another one may be showing.
        strip->stop();
        strip->visible = false;
        horn = {};
    }
    // While one shows, a new horn only joins the queue; the end of the animation fetches it.
    if (horn || waiting.empty() || !isShow()) return;
    horn = waiting.front();
    waiting.pop_front();
    writeLine(*ui->get<Rich>("hornText"), profile::nameInMarkup(horn["SenderName"]) + ":" + horn["ChatMsg"].text(), strip->width - 90);
    strip->visible = true;
    strip->stretchY = 0;
    // One horn takes 0.8 + 0.3 + 5 + 1 = 7.1 seconds. `horn` must be emptied before the next call,
    // or that would return at once.
    strip->run().wait(0.8f).stretchTo(1, 1, 0.3f).wait(5).hide().wait(1).then([this] {
        horn = {};
        showNextHorn();
    });
}

// ---- Speaking

void qoChatWnd::onSend() {
    if (!kChatHandler->chatLimit(currTab)) say(*input, 0);
}

void qoChatWnd::onSendPrivate() {
    Uid partner = kChatHandler->curPartner;
    if (partner && !kChatHandler->chatLimit(EChatType::EPrivate, partner)) say(*privateInput, partner);
}

void qoChatWnd::say(EditBox& box, Uid target) {
    if (!kChatHandler->isCdEnd(currTab)) return showBubble("发言频繁");
    // Trimming is only for this test: the line goes out as typed.
    if (trimmed(box.text).empty()) return showBubble("请输入聊天内容");
    // The input keeps its text until the callback runs, which removes just what was sent. If "hi"
    // was sent and he has typed on to "hi there", " there" remains; text that no longer begins
    // with it is left alone.
    sayInChat(currTab, box.text, target, {this, [this, &box, sent = box.text] {
                                              if (box.text.starts_with(sent)) box.show(box.text.substr(sent.size()));
                                              invitation = "请输入...";
                                              lines()->scrollTo(lines()->most());
                                          }});
}
