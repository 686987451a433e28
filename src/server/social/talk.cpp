/*
 * Picks the next remark from a fixed table, together with the first of the given talkers who can
 * say it. The caller keeps the turn, nextOf walks down the table with it, a filter looks at the
 * hour and level or at the state of the legion, and wordedBy puts names in place of the signs in
 * braces. An empty string means all along that a line can't be said, which sends the search on to
 * the next talker or line. Replies need no talker and follow from the turn alone.
 */
#include "talk.h"
#include "server/host/areas.h"
#include "server/legion/legionHall.h"
#include "server/legion/legionWar.h"
#include "server/people/others.h"
#include <algorithm>
#include <cmath>

namespace server {

// The zone is added before whole days are cut off, so the hour changes at local midnight: 20:30
// and a zone of 8 hours make 28.5 hours, which leave 4.
static int hourNow() { return int(std::fmod(serverTime() + serverZone(), Day)) / Hour; }

// ---- What a remark may name

static std::string ownLegion(int speaker) { return legionOf(speaker).name(); }

static std::string firstOfArena(int) {
    int id = glance("Arena")["Ladder"][0]["Id"].num();
    return id ? memberName(id) : "";
}

static Value throneWinner() { return glance("LegionDispute")["Winner"]; }
static std::string victoriousLegion(int) {
    return throneWinner()["ServerId"].num() == currentServer() ? legionById(throneWinner()["LegionId"].num()).name() : "";
}
// Excludes victoriousLegion: a winner from here is named by his legion, one from elsewhere by his
// server. Without a winner the server is 0 and there is no name.
static std::string victoriousServer(int) {
    int server = throneWinner()["ServerId"].num();
    return server && server != currentServer() ? areaName(server) : "";
}

// Whoever is in the first legion already can't wish to join it, so he gets no name. front() needs
// at least one legion.
static std::string bestLegion(int speaker) {
    Legion best = legions().front();
    return best.id() == legionOf(speaker).id() ? "" : best.name();
}

// This may be the speaker himself; wordedBy then drops the line. The member list mustn't be empty,
// as the result of max_element is read at once.
static std::string strongestOfHome(int speaker) {
    std::vector<int> members = legionOf(speaker).members();
    return memberName(*std::ranges::max_element(members, {}, [](int member) { return summaryOf(member)["FV"].real(); }));
}

// The last envelope in the list is taken for the newest, so no other is looked at.
static std::string lastGiver(int speaker) {  // of an envelope, today
    Value all = legionOf(speaker).data["Envelopes"], last = all[all.size() - 1];
    return last["Tm"].real() >= startOfDay(serverDay()) ? last["RoleName"].text() : "";
}

// A sign that isn't listed here would be shown to the players as it stands.
static constexpr struct {
    std::string_view sign;
    std::string (*name)(int speaker);  // none: it can't be said now, or not by him
} subjects[] = {{"{本团}", ownLegion},      {"{榜首}", firstOfArena},    {"{功臣}", victoriousLegion}, {"{他服}", victoriousServer},
                {"{第一军团}", bestLegion}, {"{大将}", strongestOfHome}, {"{恩主}", lastGiver}};

// Replaces the first find of each sign. A name that is missing or the speaker's own drops the
// whole line, so the first of the arena never praises himself in the third person.
static std::string wordedBy(int speaker, std::string text) {
    for (auto& [sign, name] : subjects) {
        size_t at = text.find(sign);
        if (at == text.npos) continue;
        std::string named = name(speaker);
        if (named.empty() || named == memberName(speaker)) return "";
        text.replace(at, sign.size(), named);
    }
    return text;
}

// ---- To all

namespace {
struct Topic {
    int level;  // that one must have reached to speak of it
    const char* text;
    int from = 0, to = 24;  // between these hours
};
}

// The order counts, since the turn walks down the rows: the question about a boss stands right
// before its answer.
static constexpr Topic topics[] = {
    {12, "今日酒馆十连，竟招到了赵子龙 #015"},
    {15, "哪位主公指点一下，虎牢关的吕布怎么打？"},
    {30, "打吕布先用貂蝉控住他，再集火就行 #006"},
    {18, "{本团}招人，来了就是兄弟"},
    {7, "求加好友，体力每日必送 #013"},
    {12, "{榜首}稳坐竞技场第一，谁去会会他？"},
    {22, "又撞见一个首领，好友们快来帮忙！"},
    {12, "竞技场又被人挤下来了 #009#009"},
    {40, "神兵升到三阶，又开了一个技能"},
    {0, "天下大势，分久必合，合久必分。"},
    {12, "有没有人切磋一场？点我头像就行 #008"},
    {12, "体力总是不够用，诸位都怎么办？"},
    {20, "体力不够就去天天美食，好友也能送 #013"},
    {55, "天子争夺战，{功臣}赢了，咱们区长脸！ #015"},
    {55, "天子叫{他服}迎走了，这回得争口气"},
    {12, "十连全是碎片，今天手气真差 #009"},
    {16, "世界首领打了没？伤害越高奖励越好"},
    {0, "大丈夫生于乱世，当带三尺剑立不世之功！"},
    {12, "早！先把签到和日常做了再说", 5, 10},
    {12, "吃饭的工夫，正好扫荡几关", 11, 14},
    {12, "夜深了，还有哪位主公没睡？", 22, 28},
    {14, "后排谋士老是先倒，怎么站才好？"},
    {35, "要保谋士，前排得换上体将"},
    {21, "古墓的守将一个比一个难缠"},
    {17, "给武将配齐了缘分，战力涨了一大截 #006"},
    {13, "多余的装备留着有用吗？"},
    {25, "多余的装备拿去铁匠铺熔炼，能换材料"},
    {12, "刚把兵器强化满，金币又见底了 #009"},
    {18, "什么时候能进{第一军团}就好了"},
    {26, "定军山上风大，诸位站稳了 #015"},
    {0, "对酒当歌，人生几何！"},
    {15, "武将碎片去哪儿攒最快？"},
    {30, "要碎片就打精英副本，一天都别断"},
    {12, "卡了三天的关，今天总算过了 #015"},
    {16, "刚占下一处资源点，仓库还没满呢"},
    {45, "这古村的机关藏得也太深了 #009"},
    {28, "宝石怎么升级？攒了一堆一级的"},
    {40, "五颗同级的宝石，能合成一颗更高的"},
    {50, "官职又升一级，俸禄也跟着涨了 #015"},
    {14, "阵法别忘了练，全队都受益"},
    {0, "老骥伏枥，志在千里。"},
    {60, "矿上又打起来了，去看看热闹 #008"},
    {12, "煮酒论英雄，谁来陪我一杯？"},
    {20, "烽火台今天的试炼，有人全过了吗？"},
    {30, "我家武将觉醒之后，简直换了个人 #006"},
    {12, "差一块碎片就能招到貂蝉了 #009"},
    {0, "勿以恶小而为之，勿以善小而不为。"},
    {20, "今天才发现，图鉴里点亮武将也有奖励"},
    {12, "新来的多看看我要变强，少走弯路"},
    {24, "装备淬炼真是个无底洞 #009"},
    {12, "连胜五场，真是痛快 #008"},
    {30, "援军位也别空着，一样能添战力"},
    {12, "茶已沏好，就等各位主公了 #013"},
    {38, "武将学识上去了，先手果然不一样"},
    {0, "运筹帷幄之中，决胜千里之外。"},
    {12, "神秘商店又刷新了，快去碰碰运气"},
    {48, "点亮一个将魂，整殿的武将都跟着变强"},
    {32, "给兵器升星，又失败了 #009"},
    {12, "谁家的武将穿了新时装？真好看 #015"},
    {0, "天下英雄，唯使君与操耳。"},
};

// One round at most, so it ends even if nobody can say anything. Rows passed over use up their
// turn too. With the 17 affairs, turn 20 starts at the fourth row; the cast keeps the index in
// range for a negative turn as well.
template <class All, class Say> static Remark nextOf(const All& all, int& turn, const std::vector<int>& talkers, Say say) {
    for (size_t tries = 0; tries < std::size(all); tries++) {
        auto& next = all[size_t(turn++) % std::size(all)];
        for (int talker : talkers)
            if (std::string text = say(next, talker); !text.empty()) return {talker, text};
    }
    return {};
}

Remark worldTalk(int& turn, const std::vector<int>& talkers) {
    int hour = hourNow();
    return nextOf(topics, turn, talkers, [hour](const Topic& topic, int talker) {
        // Hours may run past midnight: for 22 to 28, 23 passes the first test, 2 the second as 26
        // < 28, and 4 neither.
        bool isTime = (hour >= topic.from && hour < topic.to) || hour + 24 < topic.to;
        return isTime && personLevel(talker) >= topic.level ? wordedBy(talker, topic.text) : "";
    });
}

// ---- Among the members of a legion

static bool isBossDay(const Legion& legion) { return hasOpened(legion, ELegionTechType::LegionBoss) && !legionBossesRest(serverDay()); }
// Not simply the opposite of isBossDay, which is also false for a legion that hasn't opened the
// bosses.
static bool isBossesRest(const Legion& legion) { return hasOpened(legion, ELegionTechType::LegionBoss) && !isBossDay(legion); }
static bool comesDinner(const Legion& legion) { return hasOpened(legion, ELegionTechType::DinnerOpen) && !isDinnerOpen(legion); }
static bool isDinner(const Legion& legion) { return hasOpened(legion, ELegionTechType::DinnerOpen) && isDinnerOpen(legion); }
static bool hasTraining(const Legion& legion) { return hasOpened(legion, ELegionTechType::Training); }
static bool hasBlessings(const Legion& legion) { return hasOpened(legion, ELegionTechType::Bless); }
static bool isAtWar(const Legion& legion) {
    War war = warCalendar();
    return war.state() == ELegionWarState::Fighting && war.forceOf(legion);
}

static constexpr struct {
    const char* text;
    bool (*isSo)(const Legion& legion) = nullptr;
} affairs[] = {
    {"今日的投资别忘了，军团升级全靠大家"},
    {"首领今天打了吗？有次数的都去补一刀 #008", isBossDay},
    {"首领今天歇着，正好养精蓄锐", isBossesRest},
    {"晚上七点宴会，不见不散 #015", comesDinner},
    {"宴会开席了，没吃的赶紧来 #015", isDinner},
    {"多谢{恩主}的红包！#006"},
    {"军团战打起来了，有空的都上战场！", isAtWar},
    {"新来的兄弟别客气，有事喊一声"},
    {"祈福的香火别断，打仗全靠它", hasBlessings},
    {"还是{大将}厉害，什么时候也教教我？"},
    {"训练场别空着，派个武将去练练", hasTraining},
    {"谁有空陪我切磋一场？试试新阵容 #008"},
    {"今天也辛苦诸位了 #013"},
    {"咱们军团的战力又往上蹿了一截 #015"},
    {"谁有对付首领的好阵容？借我抄一抄"},
    {"我先去打两场竞技场，回来再聊"},
    {"有兄弟要加好友吗？体力管够 #013"},
};

// The conditions ask about the given legion, but names are looked up by the talker, so the talkers
// should be its members.
Remark legionTalk(int& turn, const std::vector<int>& talkers, const Legion& legion) {
    return nextOf(affairs, turn, talkers, [&](auto& affair, int talker) {
        return !affair.isSo || affair.isSo(legion) ? wordedBy(talker, affair.text) : "";
    });
}

// ---- To whoever has spoken

static constexpr std::string_view replies[] = {
    "哈哈，主公说得有趣 #015", "主公近来可好？ #013", "正打着仗呢，回头细聊 #008", "好说好说 #006",
    "改日到酒馆痛饮三杯！",    "嗯，我也这么想",      "有空切磋一场 #008",         "记下了，多谢主公 #006",
    "这事得听军师的 #015",     "同去同去！",          "英雄所见略同 #015",         "主公今天手气如何？"};

std::string replyAt(int turn) { return std::string(replies[size_t(turn) % std::size(replies)]); }
// Only the exact wording counts: a reply with anything added isn't recognised.
bool isReply(std::string_view text) { return std::ranges::count(replies, text); }

}
