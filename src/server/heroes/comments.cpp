// What players say about heroes: all see the same comments, the three best liked first, then the newest.
#include "base/utf8.h"
#include "rules/chat/chatRules.h"
#include "rules/common/filter.h"
#include "rules/hero/qoHeroTable.h"
#include "server/host/Answer.h"
#include "server/people/people.h"
#include <fmt/core.h>

// Makes a comment without storing it. The counter is shared by all heroes, so a UUID is not used
// twice, and it goes up before it is read. Thumbs has one key for each player who likes the
// comment.
static Value comment(const Value& author, std::string_view content) {
    Value counters = sharedByAll("Counters");
    counters.set("Comment", counters["Comment"].num() + 1);
    return {{"UUID", counters["Comment"].text()},
            {"RoleName", author},
            {"Content", content},
            {"Tm", serverTime()},
            {"Thumbs", Value::record()}};
}

// A young world has something to say too, and people who like it.
static constexpr const char *
    authors[] = {"常山小卒", "卧龙门生", "江东布衣", "许昌酒客", "荆州旧部", "西凉马贩",
                 "青州散人", "洛阳更夫", "襄阳药商", "代郡猎户", "会稽船夫"},
   *opinions[] = {
       "早早练起来，后面省心不少。",     "{}搭配对了人，才知道有多好。",
       "缘分凑齐之后完全是另一个人。",   "喝一杯，敬{}！",
       "站对位置比升星更要紧。",         "学识早点补上吧，先手就是优势。",
       "碎片难攒，攒齐了不后悔。",       "我的第一个三星就是{}，舍不得换。",
       "技能先升大招，别平均分。",       "书里读到{}，就想招来试试。",
       "竞技场里碰见过几回，不好对付。", "别光看战力，{}得看怎么用。",
       "名字一报出来，对面先退三步。",   "从一开始就带着{}，一路打到现在。",
       "打首领的时候少不了。",           "有人和我一样，是为了{}才来的吗？",
       "装备给足了再说强不强。",         "画得真有神，一眼就认出是{}。",
       "前期一般，养起来就知道了。"};

// Gives the stored list itself, so what callers add or change in it is kept. The first request for
// a hero fills it with four comments.
static Value commentsOn(const Value& ask) {
    int hero = ask["HeroTemplateId"].num();
    if (!qoHeroTable.find(hero)) refuse(EErrorCode::InvalidId);
    Value all = sharedByAll("HeroComments/" + std::to_string(hero));
    if (!all["Lines"]) {
        all.set("Lines", Value::list());
        for (int age : {1, 3, 4, 6}) {  // in days
            // The choice depends on the hero and the age alone. Hero 10 at age 1 gives 71: author
            // 71 % 11 = 5 and opinion 71 % 19 = 14, counted from 0.
            size_t turn = size_t(hero * 7 + age);
            Value said = comment(authors[turn % std::size(authors)],
                                 fmt::format(fmt::runtime(opinions[turn % std::size(opinions)]), qoHeroTable[hero].name));
            // Replaces the present time that comment has set.
            said.set("Tm", serverTime() - age * 86400);
            // Hero 10 at age 3 gets 30 % 17 + 3 = 16 likes, under ids that follow one another from
            // firstPerson.
            for (int fan = 0; fan < hero * age % 17 + age; fan++) said["Thumbs"].set(std::to_string(firstPerson + fan), 1);
            all["Lines"].add(said);
        }
    }
    return all["Lines"];
}

static int likesOf(const Value& comment) { return comment["Thumbs"].size(); }

// Copies what a client may see: the number of likes and whether this player is among them, but not
// who the others are.
static Value shown(const Player& player, const Value& comment) {
    Value entry = Value::record();
    for (auto* field : {"UUID", "RoleName", "Content", "Tm"}) entry.set(field, comment[field]);
    entry.set("ThumbCnt", likesOf(comment));
    entry.set("hasThumb", comment["Thumbs"][player.id()] ? 1 : 0);
    return entry;
}

static Value inOrder(const Value& comments) {
    constexpr int top = 3;
    Value all = Value::list(), ordered = Value::list(), rest = Value::list();
    // Sorting is done on a list of its own, so the stored order stays as it is.
    for (Value comment : comments) all.add(comment);
    all.sort([](auto& a, auto& b) { return likesOf(a) > likesOf(b); });
    // A comment without likes goes to the rest even if the top has room. With likes 9, 5, 2, 1 and
    // 0 the first three lead, and the other two follow by date.
    for (Value comment : all) (ordered.size() < top && likesOf(comment) ? ordered : rest).add(comment);
    rest.sort([](auto& a, auto& b) { return a["Tm"].real() > b["Tm"].real(); });
    for (Value comment : rest) ordered.add(comment);
    return ordered;
}

static Answer pull(MSG_ID::WS_HeroComment_PullComment_Req, [](Player& player, const Value& ask) -> Value {
    constexpr int most = 50;
    Value list = Value::list();
    for (Value comment : inOrder(commentsOn(ask)))
        if (list.size() < most) list.add(shown(player, comment));
    return {{"CommentList", list}};
});

static Answer add(MSG_ID::WS_HeroComment_AddComment_Req, [](Player& player, const Value& ask) -> Value {
    constexpr int longest = 100;  // in signs
    constexpr int mostKept = 100;
    std::string content = ask["Content"].text();
    Value all = commentsOn(ask);
    if (player.vip() < HERO_COMMENT_VIP_LEVEL) refuse(EErrorCode::NotEnoughVipLevel);
    // Unfit text is answered with Result 0 instead of a refusal, and before a comment is made, so
    // it uses up no number.
    if (content.empty() || signCount(content) > longest || !isValidText(content)) return {{"Result", 0}};
    Value said = comment(player.data["BaseInfo"]["RoleName"], content);
    if (all.size() >= mostKept) {
        Value last = inOrder(all)[all.size() - 1];  // whom nobody is shown any more
        // Found by comparing, since its place in the stored list is another than in the sorted
        // one. Going backwards keeps the indices still to come valid after a removal.
        for (int i = all.size(); i-- > 0;)
            if (all[i] == last) all.remove(i);
    }
    all.add(said);
    return {{"Result", 1}, {"Comment", shown(player, said)}};
});

static Answer like(MSG_ID::WS_HeroComment_Thumb_Req, [](Player& player, const Value& ask) -> Value {
    Value comment = commentsOn(ask).find("UUID", ask["UUID"]);
    if (!comment) refuse(EErrorCode::InvalidId);
    // Keyed by the player's id, so liking twice counts once.
    comment["Thumbs"].set(std::to_string(player.id()), 1);
    return {};
});
