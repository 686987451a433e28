// Activities that are small games: a coffer with a cipher, cards to scratch, and a quiz against the clock.
#include "GmPage.h"
#include "base/clock.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/price.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/items/items.h"
#include "features/items/rareAwards.h"
#include "features/tips/tips.h"
#include "msg_ActivityGm.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include <cmath>
#include <fmt/core.h>
#include <utility>

namespace {

// ---- The coffer: only the server knows its cipher

class CipherBoxPage : public GmPage {
public:
    explicit CipherBoxPage(const GmTab& tab);
private:
    static constexpr int Symbols = 5;
    void show() override;
    void turn(int wheel, int by);
    void onCheck();
    // One symbol per wheel, counted from 1 to Symbols.
    int code[4] = {1, 1, 1, 1};
    // Zero means that the code now set has not been sent, so nothing holds back the next check.
    int64_t lastTry = 0;  // of this code
};
PageKind<CipherBoxPage> cipherBoxPage{"CipherBox"};

CipherBoxPage::CipherBoxPage(const GmTab& tab) : GmPage("xkbi/gmactivity_cipherbox.xkbi", tab) {
    for (int wheel = 0; wheel < 4; wheel++) {
        ui.onTap(fmt::format("wheel{}/up", wheel + 1), [this, wheel] { turn(wheel, 1); });
        ui.onTap(fmt::format("wheel{}/down", wheel + 1), [this, wheel] { turn(wheel, -1); });
        // A turn by nothing draws the starting symbol without moving the wheel.
        turn(wheel, 0);
    }
    ui.onTap("check", [this] { onCheck(); });
    ui.onTap("preview", [this] { showPreviewWnd(act); });
    ui.onTap("rule", [] { showRuleCipherBoxWnd(ERuleWeixinType::CipherBox); });
    ui.node("rule")->visible = !g_QQTSCheck;
}

void CipherBoxPage::turn(int wheel, int by) {
    constexpr int items[Symbols] = {2020606, 2060607, 2070608, 2030609, 2040610};
    // Counting from 0 inside the brackets lets the wheel wrap both ways: 5 turned up gives (4 + 1
    // + 5) % 5 + 1 = 1, and 1 turned down gives (0 - 1 + 5) % 5 + 1 = 5. Without the added Symbols
    // the remainder would turn negative.
    code[wheel] = (code[wheel] - 1 + by + Symbols) % Symbols + 1;
    // A changed code is a new try and need not wait for the verdict on the last one.
    lastTry = 0;
    int item = items[code[wheel] - 1];
    ui.image(fmt::format("wheel{}/symbol", wheel + 1))->show(qoIconHelper::getItemIconPath(item));
    // Only the part of the item's name before the dot fits the wheel's meaning of a symbol; a name
    // without one is shown whole.
    ui.label(fmt::format("wheel{}/name", wheel + 1))
        ->show(Split(qoIconHelper::getAwardIconPath(ECommonAwardType::Item, item).name, "·")[0]);
}

void CipherBoxPage::show() {
    bool spent = act["DayCount"].num() >= act["Count"].num();
    showBanner(festiveScene("night", "key", 2006));

    ui.button("check")->titled(spent ? "已开启" : "开启");
    ui.button("check")->enabled = !spent;
    ui.node("check")->grey = spent ? Yes : AsAbove;
}

// That it was wrong is told after a moment. Until then a second tap would only send the same again.
void CipherBoxPage::onCheck() {
    constexpr int64_t Verdict = 2000;
    // An activity that is not running is answered with a bubble, but a repeat of the same code
    // within two seconds is dropped silently.
    if (!isRunningOrTip(act) || millisecondNow() - lastTry < Verdict) return;
    lastTry = millisecondNow();
    WS_ActivityGm_CipherBox_Req(actId(), Value::list({code[0], code[1], code[2], code[3]}));
}

// ---- Cards to scratch

std::string cardOf(const Value& face) { return fmt::format("image/gmactivity/scratchCard/card{}.png", face.num()); }
int tickets() { return kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::ScratchTicket); }

class ScratchPage : public GmPage {
public:
    explicit ScratchPage(const GmTab& tab);
private:
    void show() override;
    bool showCards();  // whether any is still covered
    void showPrize(const Layout& row, const Value& prize);
};
PageKind<ScratchPage> scratchPage{"ScratchCard"};

ScratchPage::ScratchPage(const GmTab& tab) : GmPage("xkbi/gmactivity_scratchCard.xkbi", tab) {
    for (int i = 1; i <= 9; i++)
        ui.onTap(fmt::format("card{}", i), [this, i] {
            // Tickets are counted at the tap, not when the page was drawn. The request names cards
            // from 1, while the list of faces is read from 0.
            if (tickets() > 0) WS_ActivityGm_ScratchCard_Req(actId(), i);
            else showBubble("没有足够的券");
        });
    ui.onTap("reset", [this] {
        g_MessageBox.showYesNo("确定重置卡片和奖励状态吗？", {this, [this] { WS_ActivityGm_ScratchReset_Req(actId()); }});
    });
}

bool ScratchPage::showCards() {
    bool anyCovered = false;
    for (int i = 1; i <= 9; i++) {
        Value face = act["ScratchCard"][i - 1];
        auto card = ui.button(fmt::format("card{}", i));
        auto picture = ui.image(fmt::format("card{}/face", i));
        // A card flips only when its picture changes. On the first fill the path is still empty,
        // so opening the page does not set all nine moving.
        if (!picture->path.empty() && picture->path != cardOf(face)) {
            picture->stretchX = 0;
            picture->run().stretchTo(1, 1, 0.25f).ease(Out);
        }
        picture->show(cardOf(face));
        // Face 0 is a covered card, the only sort that can be tapped. Without tickets it turns
        // grey but stays enabled, so that a tap can say what is lacking.
        card->enabled = !face.flag();
        card->grey = card->enabled && !tickets() ? Yes : AsAbove;
        anyCovered |= card->enabled;
    }
    return anyCovered;
}

void ScratchPage::show() {
    showBanner(festiveScene("dusk", "ticket", 3014));
    // This comes first because both the text about resets and the grey of the button depend on
    // whether a card is still covered.
    bool anyCovered = showCards();
    double most = act["ResetMax"].real(), left = most - act["ResetCount"].real();
    // With 10 resets allowed and 3 used this reads 7/10. Once all cards are open the text changes,
    // and the button below is not greyed even with none left.
    ui.label("resets")->show(anyCovered ? fmt::format("可重置次数:{:.0f}/{:.0f}", left, most) : "全部翻开不消耗重置次数。");
    ui.node("reset")->grey = anyCovered && left <= 0 ? Yes : AsAbove;
    ui.digits("tickets")->show(tickets());
    ui.label("cost")->show(act["ResetDiamond"].flag() ? act["ResetDiamond"].text() : "免费");
    ui.label("cost")->color(canPay({{ECommonAwardType::Diamond, 0, act["ResetDiamond"].num()}}) ? FONT_COLOR_WHITE : FONT_COLOR_RED);
    ui.rows("prizes")->fill(act["ScratchPrize"], [this](const Layout& row, const Value& prize) { showPrize(row, prize); });
}

void ScratchPage::showPrize(const Layout& row, const Value& prize) {
    int grade = prize["Prize"].num(), index = prize["Index"].num(), state = prize["State"].num();
    // Grades 0, 1 and 2 have names of their own; every other number is shown as the third.
    row.label("grade")->show(fmt::format("{}等奖:", grade == 0 ? "特" : grade == 1 ? "一" : grade == 2 ? "二" : "三"));
    // The balls use the same pictures as the cards, so a player can match them by eye.
    for (int i = 0; i < 3; i++) row.image(fmt::format("ball{}", i + 1))->show(cardOf(prize["BallList"][i]));
    showShining(row, awardsOf(prize["AwardList"]));
    showClaim(row, state, [this, index] { WS_ActivityGm_ScratchGetAward_Req(actId(), index); });
    // showClaim puts the seal on every state but the waiting one, so a state beyond Claimed has it
    // taken off again, which must happen after that call.
    if (state > ETierState::Claimed) row.node("stamp")->visible = false;
}

// ---- The quiz: the server moves from question to question, and the page asks it what is new

class TimeAnswerPage : public GmPage {
public:
    explicit TimeAnswerPage(const GmTab& tab);
private:
    static constexpr int Closing = 5;  // the last seconds of a question, in which nobody may answer
    void show() override;
    void second() override;
    void showAnswers();
    void showClock();
    void pick(int answer);
    void onSure();
    bool isAsking() const;
    bool isDisclosed() const { return act["Subject"]["CorrectIndex"].flag(); }
    // Seconds from now to a time, negative once it has passed. The server's clock is rounded down,
    // so a time in whole seconds gives a whole difference, and second() can compare it with 0.
    double until(const Value& time) const { return time.real() - std::floor(kTimeHandler->getServerTime()); }

    int currAnswer = 0;  // what is picked,
    Uid question = 0;    // and for which
    bool sent = false;   // that one, and not answered yet
    Uid closed = 0;      // the last question whose pick was sent because its time was up
    int64_t lastHeartReqTime = millisecondNow();
    // The pick is dropped only if it was sent and not changed since. The event is shared by many
    // activities, so it may come while nothing is under way; then sent is false and the pick
    // stays.
    Ear answered{Event_GmActivity_Ack, [this] {
                     if (std::exchange(sent, false)) currAnswer = 0;
                 }};
};
PageKind<TimeAnswerPage> timeAnswerPage{"LimitTimeAnswer"};

TimeAnswerPage::TimeAnswerPage(const GmTab& tab) : GmPage("xkbi/gmactivity_timeanswer.xkbi", tab) {
    for (int i = 1; i <= 4; i++) ui.onTap(fmt::format("answer{}", i), [this, i] { pick(i); });
    ui.onTap("sure", [this] { onSure(); });
}

// Both ends of the running time count as inside, but without a question the page still shows the
// waiting side.
bool TimeAnswerPage::isAsking() const {
    double now = kTimeHandler->getServerTime();
    return gmBaseInfo(act)["ActStartTm"].real() <= now && now <= gmBaseInfo(act)["ActEndTm"].real() && act["Subject"]["QuestionId"].flag();
}

void TimeAnswerPage::show() {
    // Refreshes also come in the middle of a question, and then the pick must survive; only
    // another question clears it.
    if (Uid now = act["Subject"]["QuestionId"].whole(); now != question) {
        question = now;
        currAnswer = 0;
        sent = false;
    }
    int limit = act["Award"]["CorrectLimit"].num();
    showBanner(festiveScene("mist", "bamboo_slips", 2009));
    layRow(showShining(ui, awardsOf(act["Award"]["AwardList"])), 1004, 10);
    ui.label("correct")->show(fmt::format("答对{}题即可领取大奖:{}/{}", limit, act["Progress"]["CorrectCount"].num(), limit));
    ui.label("question")->show(act["Subject"]["Question"].text());
    // The answers go first: showClock reads which button is selected to decide what stays enabled.
    showAnswers();
    showClock();
}

void TimeAnswerPage::showAnswers() {
    int correct = act["Subject"]["CorrectIndex"].num(), given = act["Progress"]["AnswerIndex"].num();
    for (int i = 1; i <= 4; i++) {
        std::string name = fmt::format("answer{}", i);
        ui.label(name + "/text")->show(fmt::format("{}.{}", char('A' + i - 1), act["Subject"]["AnswerList"][i - 1]["Content"].text()));
        // Until the solution is known the player's own pick is lit, afterwards the answer the
        // server has on record.
        ui.button(name)->selected = i == (correct ? given : currAnswer);
        // With 2 correct and 3 given, 2 gets the success mark and 3 the fail mark. If nothing was
        // given, only the correct one is marked.
        ui.node(name + "/mark")->visible = correct && (i == correct || i == given);
        ui.image(name + "/mark")->show(i == correct ? "image/gmactivity/answer/success.png" : "image/gmactivity/answer/fail.png");
    }
    ui.node("sure")->grey = currAnswer ? AsAbove : Yes;
}

void TimeAnswerPage::showClock() {
    double toStart = until(gmBaseInfo(act)["ActStartTm"]), toEnd = until(gmBaseInfo(act)["ActEndTm"]),
           left = until(act["Subject"]["AnswerTm"]);
    // Answering ends five seconds before the question does, and for good once the award has been
    // won.
    bool won = act["Award"]["AwardState"].flag(), open = left > Closing && !won;
    ui.node("asking")->visible = isAsking();
    ui.node("waiting")->visible = !isAsking();
    ui.node("soon")->visible = toStart >= 0;
    ui.label("wait")->show(toStart >= 0 ? getPassTime3(toStart) : toEnd <= 0 ? "本期活动已结束" : "正在出题");
    // With 20 seconds left the clock shows 15 to answer in; from 5 on it counts down to the next
    // question. After that the last text stays until a new question arrives.
    if (left > 0)
        ui.label("clock")->show(left > Closing ? "答题倒计时:" + SprintfMMSS(left - Closing) : "下一题倒计时:" + SprintfMMSS(left));
    ui.label("ends")->show("活动倒计时:" + (toEnd < 3600 ? SprintfMMSS(toEnd) : getPassTime2(toEnd)));
    for (auto* name : {"answer1", "answer2", "answer3", "answer4", "sure"})
        ui.button(name)->enabled = open || ui.button(name)->selected;  // what he has answered stays in its colour
    ui.node("sure")->visible = !won;
    ui.node("won")->visible = won;
}

void TimeAnswerPage::second() {
    showClock();
    double left = until(act["Subject"]["AnswerTm"]);
    // A pick that was never confirmed is sent in the closing seconds. The exchange stands last, so
    // a question is noted as closed only when all else holds, and its pick goes out here once at
    // most.
    if (isAsking() && left > 0 && left <= Closing && currAnswer && std::exchange(closed, question) != question) onSure();
    // While a question is up, news is due from the moment its time has run out, so the server is
    // asked every second until the next one comes. Before the start it is asked in the very second
    // the activity begins. At other times a request every ten seconds or so is enough.
    bool isNews = isAsking() ? left <= 0 : until(gmBaseInfo(act)["ActStartTm"]) == 0;
    bool isDue = millisecondNow() - lastHeartReqTime > 10'000;
    if (isDue) lastHeartReqTime = millisecondNow();
    if (isNews || isDue) WS_ActivityGm_LimitTimeAnswer_Req();
}

void TimeAnswerPage::pick(int answer) {
    if (isDisclosed()) return;
    currAnswer = answer;
    // An answer to an earlier submission may still be on its way; clearing this keeps it from
    // wiping the new pick.
    sent = false;
    showAnswers();
}

void TimeAnswerPage::onSure() {
    if (isDisclosed()) return;
    if (!currAnswer) return showBubble("请选择");
    sent = true;
    // The id is the one remembered together with the pick, so an answer cannot be sent for a
    // question that show() has not yet taken up.
    WS_ActivityGm_LimitTimeAnswerSubmit_Req(actId(), question, currAnswer);
}

}
