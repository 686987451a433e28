// The pages that reward coming and growing: the sign-in, the meals, the quiz and the level race.
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoUIAnimation.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "msg_Activity.h"
#include "pages.h"
#include "qoActivityHandler.h"
#include "qoGiftHandler.h"
#include "rules/activity/tables.h"
#include "rules/common/colors.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <fmt/core.h>
#include <span>

namespace {

// The page keeps nothing of the record: each use fetches DailySign again through record(). So a
// tap is judged by the state at that moment, not by the one from which the cells were filled.
class qoActivityWnd_Sign : public Page {
public:
    qoActivityWnd_Sign() : Page("xkbi/activity_sign.xkbi") {
        ui.onTap("btnPreview", [] { previewActivityHero(record()["HeroTid"].num()); });
    }
    void refresh() override {
        // Without a record the whole page is hidden; the lines below still run, but nothing of
        // them is seen.
        ui.root()->visible = bool(record());
        ui.digits("count")->show(record()["SignCount"].num());
        ui.label("renewal")->show(fmt::format("天({}天后刷新)", record()["LeftDays"].num()));
        ui.rows("days")->fill(record()["SignAward"], showDay);
        // find gives a pointer, and a null one hides the showcase, so refreshDetail gets a
        // reference to a real entry.
        auto* hero = qoHeroTable.find(record()["HeroTid"].num());
        ui.node("showcase")->visible = hero;
        if (hero) refreshDetail(*hero);
    }
private:
    static Value record() { return activityOf("DailySign"); }
    void refreshDetail(const qoHeroRecord& hero) {
        // One quality number is split into a colour and a step within it. Step 2 puts +2 after the
        // name, step 0 leaves the name bare.
        auto grade = qoHeroQualityTable.exchangeHeroQuality(hero.quality);
        auto figure = ui.get<qoUIAnimation>("hero");
        // The idle animation is started only if the call returns true; otherwise whatever is
        // playing goes on undisturbed.
        if (figure->refreshHeroTemplateId(hero.id)) figure->play("idle", true);
        ui.label("name")->show(grade.step ? fmt::format("{}+{}", hero.name, grade.step) : hero.name);
        ui.label("name")->color(qoColor::getItemColor(grade.color));
        ui.image("heroType")->show(qoIconHelper::getHeroTypeIconPath(hero.heroType));
        ui.image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", hero.rarity));
        ui.digits("frags")->show(kHeroFragHandler->getProgress(hero.id));
    }
    // With SignCount 4 the next day is 5. Once that is signed the count is 5 and day 6 would
    // match, so SignToday has to hold it back.
    static bool isToday(int day) { return day - 1 == record()["SignCount"].num() && record()["SignToday"].num() != 1; }
    static void showDay(const Layout& cell, const Value& entry) {
        Award award = awardOf(entry["AwardItem"]);
        int day = entry["Day"].num(), count = record()["SignCount"].num(), vip = entry["Vip"].num();
        bool taken = day <= count, today = isToday(day);
        showAward(*cell.get<qoItem>("award"), award, {.count = award.count > 1});
        if (taken) setGlow(*cell.node("award"), false);
        cell.node("award")->grey = taken ? Yes : AsAbove;
        cell.node("taken")->visible = taken;
        cell.node("double")->visible = vip > 0;
        cell.label("doubleFrom")->show(fmt::format("V{}双倍", vip));
        cell.node("sign")->visible = cell.node("today")->visible = today;
        // The same cell can be filled again while its finger is still bobbing; asking running()
        // first keeps a second motion from being laid over the first.
        if (today && !cell.node("finger")->running()) bob(*cell.node("finger"), 5, 0.5f);
        // The handler keeps just the day and looks the rest up at the tap. The record may have
        // changed since the cell was filled, so isToday is asked again, and a day that is no
        // longer due sends nothing.
        cell.onTap("sign", [day] {
            if (!isToday(day)) return;
            Award award = awardOf(record()["SignAward"].find("Day", day)["AwardItem"]);
            // Set before the request goes out, so that it already stands when the answer comes. 0
            // means that the award isn't a hero.
            kActivityHandler->lastTemplateId = award.type == ECommonAwardType::Hero ? award.id : 0;
            WS_ActivityAct_DailySign_Req();
        });
    }
};

// Each card joins two sources by index: name and scene come from meals, hours, price and state
// from the record at the same place. The order of meals must therefore be that of the record.
class qoActivityWnd_Tili : public Page {
public:
    qoActivityWnd_Tili() : Page("xkbi/activity_tili.xkbi") {
        showBanner({festiveScene("dusk", "wine", 2008), "天天美食", "每日三餐",
                    "主公日理万机，也要按时用膳。每餐都能恢复体力，\n错过的可在当日用钻石补领。"});
    }
    // The smaller number wins: a record with four meals still fills three cards, so showMeal never
    // reads past the end of meals, and a shorter record fills fewer.
    void refresh() override { ui.rows("meals")->fill(std::min(activityOf("Tili").size(), int(std::size(meals))), showMeal); }
private:
    static constexpr struct { const char *name, *mood; } meals[] = {{"午膳", "day"}, {"晚膳", "dusk"}, {"夜宵", "night"}};
    static std::string hoursOf(const Value& meal) {
        return fmt::format("进餐时间:{:02}:00-{:02}:00", meal["StartHour"].num(), meal["EndHour"].num());
    }
    static void showMeal(const Layout& card, int i) {
        Value meal = activityOf("Tili")[i];
        MealTime time = mealTimeOf(meal);
        card.label("title")->show(meals[i].name);
        card.image("scene")->show(festiveScene(meals[i].mood, "", 0));
        card.image("dish")->show(fmt::format("image/activity/tili/tili_icon{}.png", i + 1));
        card.label("hours")->show(hoursOf(meal));
        showMoney(*card.digits("price"), {ECommonAwardType::Diamond, 0, meal["AddedCost"].num()}, "yellow");
        card.node("hours")->visible = time == MealTime::Early;
        // The states exclude each other, so at most one of hours, button, missed and taken is to
        // be seen on a card.
        card.node("btnEat")->visible = card.node("light")->visible = time == MealTime::Open;
        card.node("missed")->visible = time == MealTime::Missed;
        card.node("taken")->visible = time == MealTime::Taken;
        card.node("dish")->alpha = time == MealTime::Taken ? 0.45f : 1;
        card.onTap("btnEat", WS_ActivityAct_Tili_Req);
        // Eating sends no meal number, but buying back a missed one does, counted from 1: the
        // third card has i 2 and sends 3.
        card.onTap("btnOutdate", [i] { WS_ActivityAct_TiliAdded_Req(i + 1); });
        // onTouch works out the state again at the tap instead of using the time found while the
        // card was filled.
        card.onTap("table", [meal] { onTouch(meal); });
    }
    static void onTouch(const Value& meal) {
        switch (mealTimeOf(meal)) {
        case MealTime::Early: return showBubble(hoursOf(meal) + "请准点过来进餐哦！");
        case MealTime::Missed: return showBubble(hoursOf(meal) + "亦可钻石补领哦！");
        case MealTime::Taken: return showBubble(hoursOf(meal) + "下次再来哦！");
        // An open meal ends here without a bubble; the card shows its eat button then.
        default: return;
        }
    }
};

// refresh switches between the question and the result by SubjectIndex alone. A pick lives only in
// currAnswer until onSure sends it, and the acknowledgement clears it for the next question.
class qoActivityWnd_Answer : public Page {
public:
    qoActivityWnd_Answer() : Page("xkbi/activity_answer.xkbi") {
        showBanner({festiveScene("mist", "bamboo_slips", 2009), "疯狂答题", "每日十题",
                    "军师每日出十道题，考一考主公的见识。\n答对越多，奖励越丰厚。"});
        ui.onTap("btnSure", [this] { onSure(); });
        ui.onTap("btnGet", [] {
            if (isPaid()) showBubble("已领取该奖励，明日再来");
            else WS_ActivityAct_CrazyAnswerGetAward_Req();
        });
    }
    void refresh() override {
        // An index above QUIZ_LENGTH means that no question is left: with a length of 10, index 10
        // still asks and 11 shows the result.
        bool over = quiz()["SubjectIndex"].num() > QUIZ_LENGTH;
        ui.node("asking")->visible = quiz() && !over;
        ui.node("result")->visible = over;
        if (over) showResult();
        else showQuestion();
    }
private:
    static Value quiz() { return activityOf("CrazyAnswer"); }
    static bool isPaid() { return quiz()["AwardState"].num() == 1; }
    // Both ends of a band belong to it: 7 right answers fit a band from 5 to 7. The first band
    // that fits is taken, one without Num is passed over, and if none fits the list is empty.
    static Value getAwardList(int right) {
        for (Value band : quiz()["AwardList"])
            if (band["Num"] && band["Num"]["LeftValue"].num() <= right && right <= band["Num"]["RightValue"].num())
                return band["AwardList"];
        return {};
    }
    void showQuestion() {
        auto& question = qoActCrazyAnswerLibsTable[quiz()["UniqueIndex"].num()];
        // exchange stores the present question and gives back the one before. The pick is dropped
        // only when they differ, so the refresh that follows a tap on an answer keeps it.
        if (std::exchange(asked, quiz()["UniqueIndex"].num()) != quiz()["UniqueIndex"].num()) currAnswer = 0;
        int number = quiz()["SubjectIndex"].num();
        ui.digits("progress")->show(fmt::format("{}/{}", number, quiz()["SubjectCount"].num()));
        ui.digits("right")->show(quiz()["TrueCount"].num());
        ui.label("question")->show(fmt::format("{}.{}", number, question.content));
        ui.rows("answers")->fill(int(question.answersItem.size()), [&](const Layout& row, int i) {
            row.label("text")->show(fmt::format("{}.{}", char('A' + i), question.answersItem[i]));
            // The rows count from 0 and the picks from 1, so that 0 is free to mean no pick: row 0
            // is answer 1, with the letter A.
            row.button("choose")->selected = row.node("chosen")->visible = currAnswer == i + 1;
            row.onTap("choose", [this, i] {
                currAnswer = i + 1;
                // The whole page is drawn again, which also takes the mark off the answer picked
                // before.
                refresh();
            });
        });
        // onSure checks currAnswer for itself and doesn't rely on the button being grey.
        ui.node("btnSure")->grey = currAnswer ? AsAbove : Yes;
    }
    void showResult() {
        int right = quiz()["TrueCount"].num();
        ui.digits("score")->show(right);
        layRow(showShining(ui, awardsOf(getAwardList(right))), width / 2, 24);
        ui.button("btnGet")->titled(isPaid() ? "已领取" : "领取奖励");
        ui.node("btnGet")->grey = isPaid() ? Yes : AsAbove;
    }
    void onSure() {
        if (!currAnswer) return showBubble("请选择");
        WS_ActivityAct_CrazyAnswerCommit_Req(quiz()["SubjectIndex"].num(), quiz()["UniqueIndex"].num(), currAnswer);
    }

    int currAnswer = 0, asked = 0;  // what is picked, from 1, and for which question
    // Clears the pick even if the next question has the same UniqueIndex, a case that the
    // comparison in showQuestion can't notice.
    Ear taken{Event_CrazyAnswerCommit_Ack, [this] { currAnswer = 0; }};
};

// The rows come from the table of gifts, not from the record, so gifts still out of reach are
// listed too. The size of the record serves as the number of the row to move to.
class qoActivityWnd_Upgrade : public Page {
public:
    qoActivityWnd_Upgrade() : Page("xkbi/activity_upgrade.xkbi") {
        showBanner({festiveScene("fire", "flag", 2007), "疯狂升级", "长期开放",
                    "主公每升五级，便有一份厚礼。\n每逢标有双倍的等级，全服前100名领取者奖励翻倍！"});
    }
    void refresh() override {
        // Leaves before reached is touched, so the first refresh that does have a record can still
        // move the list.
        if (!activityOf("CrazyUpgrade")) return;
        std::span gifts(qoActCrazyUpgradeTable);
        auto list = ui.rows("levels");
        list->fill(int(gifts.size()), [&](const Layout& row, int i) { showGift(row, gifts[i]); });
        constexpr int RowsInView = 3;
        int next = activityOf("CrazyUpgrade").size();
        // Moves the list only when the number has changed and its row lies below those in view:
        // row 2 is visible anyway, row 3 is not. The number is stored even if nothing moves, so
        // later refreshes with the same number don't undo the player's own scrolling.
        if (std::exchange(reached, next) != next && next >= RowsInView) list->showRow(next);
    }
private:
    static void showGift(const Layout& row, const qoActCrazyUpgradeRecord& gift) {
        // A gift is taken, ready or not yet reached. Only a ready one shows the button; the other
        // two share the mark, with a different picture for each.
        bool taken = kGiftHandler->isUpgradeGiftTaken(gift.level), ready = !taken && g_Self->getLevel() >= gift.level;
        row.digits("level")->show(gift.level);
        row.node("double")->visible = gift.rank100;
        showShining(row, gift.AwardList);
        row.node("btnGet")->visible = ready;
        row.node("mark")->visible = !ready;
        row.image("mark")->show(taken ? "image/activity/activity_ylq.png" : "image/activity/activity_wdc.png");
        // The reference stays good after this method returns, because it points into the table and
        // not to a local copy.
        row.onTap("btnGet", [&gift] { WS_ActivityAct_CrazyUpgrade_Req(gift.level); });
    }
    int reached = 0;  // the row to which the list has moved
};

}

// The page classes are hidden in the unnamed namespace, so these functions are how other code gets
// one, and it sees no more than a Page.
Ref<Page> createActivityWnd_Sign() { return make<qoActivityWnd_Sign>(); }
Ref<Page> createActivityWnd_Tili() { return make<qoActivityWnd_Tili>(); }
Ref<Page> createActivityWnd_Answer() { return make<qoActivityWnd_Answer>(); }
Ref<Page> createActivityWnd_Upgrade() { return make<qoActivityWnd_Upgrade>(); }
