// The mailbox, and a letter opened from it.
#include "base/utf8.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "engine/Rich.h"
#include "features/items/ItemStrip.h"
#include "features/rank/standings.h"
#include "mail.h"
#include "msg_Mail.h"
#include "qoMailHandler.h"
#include "rules/common/texts.h"
#include <fmt/core.h>
#include <optional>

static std::string dateOf(const Value& time) { return getDateBySecond(time.whole()) + " " + timeOfDayText(time); }

// Used by the list's rows and by the open letter, which differ in the room they have for the
// title.
static void showHeading(const Layout& ui, const Value& mail, float titleRoom) {
    constexpr float Gap = 12;
    auto title = ui.label("title"), sender = ui.label("sender"), time = ui.label("time");
    title->show(mail["Title"].text());
    sender->show(mail["SenderName"].text());
    time->show(dateOf(mail["SenderTm"]));
    fitWidth(*title, titleRoom);
    // The sender gets what the time leaves free, so the time must have its text before its width
    // is read. With time->x 600, a width of 150 and sender->x 100, that is 600 - 150 - 12 - 100 =
    // 338.
    fitWidth(*sender, time->x - time->width - Gap - sender->x);
}

// ---- The list

class qoMailWnd : public qoBaseWnd {
public:
    void init() override;
    void present() {  // the newest first
        refresh();
        // Only opening the mailbox goes back to the top. refresh, which also runs after a letter
        // is tapped, doesn't ask for it.
        ui->rows("mails")->scrollTo({});
    }
    void refresh() override;
private:
    void showMail(const Layout& row, const Value& mail);
    void onSelectedMail(Uid id);
    std::optional<Layout> ui;
};
static Window<qoMailWnd> mailbox("Mail", DarkAll | Outside, showMailWnd);
void showMailWnd() { mailbox.show().present(); }

void qoMailWnd::init() {
    ui.emplace(load("xkbi/maillist.xkbi"));
    ui->rows("mails")->empty = ui->node("nothing");
    ui->onTap("btnGetAll", [] {
        // hasAward also counts unread letters without awards, so the request goes out for those
        // too.
        if (kMailHandler->hasAward()) WS_Mail_GetAllAward_Req();
        else showBubble("已领取所有奖励邮件");
    });
}

void qoMailWnd::refresh() {
    Value mails = kMailHandler->getMailList();
    ui->rows("mails")->fill(mails, [this](const Layout& row, const Value& mail) { showMail(row, mail); });
    // Unread letters out of all, such as 3/12.
    ui->digits("count")->show(fmt::format("{}/{}", kMailHandler->getUnReadCount(), mails.size()));
    ui->node("btnGetAll")->visible = kMailHandler->hasAward();
}

void qoMailWnd::showMail(const Layout& row, const Value& mail) {
    showHeading(row, mail, row.node("time")->x - row.node("title")->x);
    auto awards = awardsOf(mail["AwardList"]);
    bool pending = qoMailHandler::isPending(mail);
    // The first award stands for the whole parcel, without its count. A letter without awards
    // shows a picture of a letter.
    auto cell = row.get<qoItem>("award");
    if (awards.empty()) cell->refreshOther("image/icon/item/letter.png");
    else cell->refreshAward(awards[0], {.count = false});
    cell->setNeedTip(false);
    row.node("face")->grey = pending ? AsAbove : Yes;
    row.get<Dot>("new")->show(mail["ReadState"].num() != 1);
    // Just one of the three marks is visible: btnRead without awards, btnGet while they wait,
    // taken once he has them.
    row.node("btnGet")->visible = pending && !awards.empty();
    row.node("btnRead")->visible = awards.empty();
    row.node("taken")->visible = !pending && !awards.empty();
    // All three buttons open the letter, and the awards are taken from there. The row keeps the id
    // rather than the letter, so that the tap looks up the record as it is by then.
    for (auto* button : {"open", "btnGet", "btnRead"}) row.onTap(button, [this, id = mail["MailId"].whole()] { onSelectedMail(id); });
}

void qoMailWnd::onSelectedMail(Uid id) {
    Value mail = kMailHandler->MailList.find("MailId", id);
    // The letter may have left the list since the row was drawn.
    if (!mail) return;
    showMailContentWnd(mail);
    giveWay();
    // A letter that has been read before needs no second request.
    if (mail["ReadState"].num() == 1) return;
    WS_Mail_Read_Req(id);
    // Marked without waiting for the server's answer, which goes through updateMailRead and marks
    // it again.
    mail.set("ReadState", 1);
    refresh();
}

// ---- A letter

class qoMailDetailWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Value& mail);
private:
    void showState();
    void showText(bool withAwards);
    void onGet();
    void onDelete();
    // With a list that isn't empty, isPending depends on AwardState alone, so having read the
    // letter makes no difference.
    bool holdsAwards() const { return mail()["AwardList"].size() > 0 && qoMailHandler::isPending(mail()); }
    // Looked up afresh on each call, because updateMailDetail takes the old record out of the list
    // and adds another.
    Value mail() const { return kMailHandler->MailList.find("MailId", mailId); }
    std::optional<Layout> ui;
    Uid mailId = 0;
    float textHeight = 0;  // without awards below it
};
static Window<qoMailDetailWnd> letter("MailDetail", Dark | Outside);
void showMailContentWnd(const Value& mail) { letter.show().present(mail); }
// Also called by the answers to taking a letter's awards and to deleting it.
void hideMailContentWnd() { letter.hide(); }

void qoMailDetailWnd::init() {
    ui.emplace(load("xkbi/mail_content.xkbi"));
    // Taken once from the fresh layout. showText changes the view's height, so measuring it later
    // would subtract the parcel again and again.
    textHeight = ui->node("view")->height;
    ui->onTap("btnGet", [this] { onGet(); });
    ui->onTap("btnDelete", [this] { onDelete(); });
}

void qoMailDetailWnd::present(const Value& mail) {
    // Must come first: showText and showState find the letter through this id.
    mailId = mail["MailId"].whole();
    // Whether the letter came with awards, taken or not. The parcel therefore keeps its place
    // after it has been emptied.
    bool withAwards = mail["AwardList"].size() > 0;
    showHeading(*ui, mail, ui->node("view")->width);
    showText(withAwards);
    ui->get<ItemStrip>("awards")->showAwards(awardsOf(mail["AwardList"]));
    ui->label("expires")->show("有效截至时间  " + dateOf(mail["ExpireTm"]));
    ui->node("parcel")->visible = ui->node("btnGet")->visible = withAwards;
    // With awards the button stands 180 to the left of btnGet. Without them btnGet is hidden and
    // this one takes its place.
    ui->node("btnDelete")->x = ui->node("btnGet")->x - (withAwards ? 180 : 0);
    showState();
}

void qoMailDetailWnd::refresh() {
    // After a change only the buttons and the taken mark can differ, so the text isn't laid out
    // again. If the letter is gone from the list, the window closes.
    if (mail()) showState();
    else hide();
}

void qoMailDetailWnd::showState() {
    bool taken = mail()["AwardState"].num() == 1;
    ui->node("taken")->visible = taken;
    ui->node("btnGet")->grey = taken ? Yes : AsAbove;
    // Grey until the awards are taken. onDelete makes the same test and tells the player why.
    ui->node("btnDelete")->grey = holdsAwards() ? Yes : AsAbove;
}

void qoMailDetailWnd::showText(bool withAwards) {
    constexpr int longest = 2000;  // signs
    auto view = ui->get<Scroll>("view");
    auto text = ui->get<Rich>("text");
    // The parcel takes its height from the text's view: with a textHeight of 500 and a parcel of
    // 140, 360 remain.
    view->height = textHeight - (withAwards ? ui->node("parcel")->height : 0);
    text->height = 0;
    // Cut after the conversion from UTF-8, so the limit counts signs and not bytes.
    text->show(firstSigns(a2u(mail()["Content"].text()), longest));
    // The position is half the text's own size, which puts a centred node's corner at the origin.
    // The height must be that of the new text, so this follows show.
    text->put(text->width / 2, text->height / 2);
    view->content->resize(view->width, text->height);
    view->settle();
    view->scrollTo({});
}

void qoMailDetailWnd::onGet() {
    if (mail()["AwardState"].num() == 1) return showBubble("附件已领取");
    WS_Mail_GetAward_Req(mailId);
}

void qoMailDetailWnd::onDelete() {
    // Deleting would lose the awards, so he has to take them first.
    if (holdsAwards()) return showBubble("请先领取附件再删除");
    WS_Mail_Delete_Req(mailId);
}
