// What players say about a hero, the three best liked first.
#include "client/online/Mishap.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "engine/EditBox.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "heroDisplay.h"
#include "rules/chat/chatRules.h"
#include "rules/common/colors.h"
#include "rules/common/filter.h"
#include "rules/common/texts.h"
#include "rules/common/trimmed.h"
#include <algorithm>
#include <fmt/core.h>
#include <utility>

namespace {

constexpr int TopComments = 3, MostComments = 100;

bool isLiked(const Value& comment) { return comment["hasThumb"].num() == 1; }
// The closed feature is named before the VIP level, since a higher level wouldn't help then.
std::string whySilent() {  // empty: he may write
    if (TimeClose()) return "主公，该功能正在优化";
    return g_Self->getVipLevel() < HERO_COMMENT_VIP_LEVEL ? fmt::format("请先达到VIP等级{}", HERO_COMMENT_VIP_LEVEL) : "";
}

// The comments live in the hero handler, not here. present() empties that list and asks for a new
// one, and refresh() draws whatever the handler holds at the time.
class qoHeroCommentWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    void onMishap();
private:
    void showComment(const Layout& cell, const Value& comment, bool top);
    void onZan(Value comment);
    void onSend();
    void showInput(bool open) {
        ui->node("input")->visible = open;
        ui->node("btnComment")->visible = !open;
    }
    std::optional<Layout> ui;
    bool liked = false;   // something, since the list came; the server may not have heard of it
    bool posted = false;  // and isn't in the list yet
};

Window<qoHeroCommentWnd> window("HeroComment", Dark);

void qoHeroCommentWnd::init() {
    ui = load("xkbi/herocomment.xkbi");
    ui->onTap("btnComment", [this] {
        showInput(true);
        // The input opens even for those who may not write, because its placeholder tells them
        // why, but they get no cursor.
        if (whySilent().empty()) ui->get<EditBox>("text")->edit();
    });
    ui->onTap("btnSend", [this] { onSend(); });
    ui->get<EditBox>("text")->done = [this] { onSend(); };
    ui->get<Pad>("beside")->tapped = [this] { showInput(false); };
    askAnew([] { return Value(); }, [] { WS_HeroComment_PullComment_Req(kHeroHandler->commentHeroTemlatedId); });
    on(Event_Update_HeroComment, [this] {
        // Only an update after his own comment goes on to scroll. The flag is cleared at once, so
        // later updates leave the reader where he is.
        if (!std::exchange(posted, false)) return;
        refresh();
        // With ten comments this is row 3, the first below the best liked; with two it is row 1,
        // the last.
        ui->rows("comments")->showRow(std::min(ui->rows("comments")->count() - 1, TopComments));  // his own, wherever he had read
    });
}

void qoHeroCommentWnd::present() {
    int id = kHeroHandler->commentHeroTemlatedId;
    showInput(false);
    if (auto* hero = qoHeroTable.find(id)) {
        ui->image("card")->show(qoIconHelper::getHeroCardIconPath(hero->avatarId));
        ui->label("name")->show(hero->name);
        ui->label("name")->color(qoColor::getHeroNameColor(hero->quality));
        ui->label("role")->show(hero->description0);
        showTags(*ui, *hero, hero->rarity);
    }
    // Must come before refresh(), which would otherwise draw the old comments under the new hero.
    kHeroHandler->heroCommentList = {};  // they were about another hero
    liked = posted = false;
    refresh();
    if (id) WS_HeroComment_PullComment_Req(id);
}

// A like is shown before it is answered. Without a good answer only the server knows whether it counts.
void qoHeroCommentWnd::onMishap() {
    // The list is pulled once for all likes since the last mishap, and not at all when there was
    // none.
    if (std::exchange(liked, false)) WS_HeroComment_PullComment_Req(kHeroHandler->commentHeroTemlatedId);
}
Mishap unanswered([](Mishap::Kind) {
    // A mishap can come while the window is closed, and then there is nothing to correct.
    if (auto* shown = window.shown()) shown->onMishap();
});

void qoHeroCommentWnd::refresh() {
    Value list = kHeroHandler->heroCommentList;
    // Says that there are no comments only once a list has come and is empty, not while it is
    // awaited.
    ui->node("none")->visible = list && !list.size();
    std::string why = whySilent();
    ui->node("btnSend")->grey = why.empty() ? AsAbove : Yes;
    ui->get<EditBox>("text")->placeholder = why.empty() ? "在此输入评论内容..." : why;
    ui->rows("comments")->fill(std::min(list.size(), MostComments), [&](const Layout& cell, int i) {
        showComment(cell, list[i], i < TopComments);
    });
}

void qoHeroCommentWnd::showComment(const Layout& cell, const Value& comment, bool top) {
    cell.node("top")->visible = top;
    cell.label("author")->show(comment["RoleName"].text());
    cell.label("date")->show(SprintfYYYYMMDD(comment["Tm"].whole()));
    Label& content = *cell.label("content");
    content.show(comment["Content"].text());
    // A text 148 high is halved to fit into 74, while one of 40 keeps its size. The lower bound of
    // 1 avoids dividing by the zero height of an empty text.
    content.scale = std::min(1.f, 74 / std::max(content.height, 1.f));  // the longest take three lines
    cell.label("likes")->show(std::to_string(comment["ThumbCnt"].num()));
    cell.button("btnZan")->show(isLiked(comment) ? "image/hero/hero_zan2.png" : "image/hero/hero_zan1.png");
    cell.onTap("btnZan", [this, comment] { onZan(comment); });
}

// The mark and the count are changed before the request goes out, so a second tap meets the check
// above them. Setting liked lets onMishap() fetch the true state if the request fails.
void qoHeroCommentWnd::onZan(Value comment) {
    if (isLiked(comment)) return showBubble("已赞过");
    comment.set("hasThumb", 1);
    comment.set("ThumbCnt", comment["ThumbCnt"].real() + 1);
    liked = true;
    refresh();
    WS_HeroComment_Thumb_Req(kHeroHandler->commentHeroTemlatedId, comment["UUID"]);
}

// Each refusal returns before the input is closed, so the player can correct his text. It is
// trimmed first, so that blanks alone count as empty.
void qoHeroCommentWnd::onSend() {
    std::string text = trimmed(ui->get<EditBox>("text")->text);
    if (std::string why = whySilent(); !why.empty()) return showBubble(why);
    if (text.empty()) return showBubble("请输入聊天内容");
    if (!isValidText(text)) return showBubble("含有非法字符");
    showInput(false);
    // Set before the request, because the handler of the update looks for it when the new list
    // comes.
    posted = true;
    WS_HeroComment_AddComment_Req(kHeroHandler->commentHeroTemlatedId, text);
}

}

void showHeroCommentWnd() { window.show().present(); }
