// The rules of features: a page of text, and under some rows of what they promise, taken from the tables when the sheet is opened.
// A sheet is as high as what it says, up to the height of its layout; then it scrolls.
#include "base/log.h"
#include "client/ui/Window.h"
#include "features/arena/qoArenaHandler.h"
#include "features/items/qoItem.h"
#include "rules.h"
#include "rules/arena/qoArenaTables.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/legionwar/qoWarAwardTables.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/protocol/addresses.h"
#include "rules/worldmap/bossRules.h"
#include "rules/worldmap/qoWorldBossRankAwardTable.h"
#include "tips.h"
#include <algorithm>
#include <cctype>
#include <optional>

namespace {

// A sheet is written from top to bottom: begin clears it and writes the page, then heading, say,
// awards and picture add to it in the order of the calls, and end lays everything out and fits the
// height. Without end the parts have no places in the column.
class RuleSheet : public qoBaseWnd {
public:
    void init() override;
    void begin(const RulePage& page);
    // The page must exist, for the pointer is not tested. The sheets below pass fixed numbers;
    // showRuleWnd, whose number comes from its caller, looks the page up itself.
    void begin(int page) { begin(*rulePage(page)); }
    void heading(std::string_view text) { write(text, {.face = Face::Print, .size = 26, .color = rgb(0x7A4E1C), .width = 730}); }
    void say(std::string_view text) { write(text, {.size = 22, .color = rgb(0x1C1A17), .width = 730}); }
    void awards(std::string_view name, const std::vector<Award>& list);
    void picture(std::string_view path, float size);
    void end();
private:
    void write(std::string_view text, const TextStyle& style);
    std::optional<Layout> ui;
    Ref<Node> sheet;
};

void RuleSheet::init() {
    ui = load("xkbi/rule_sheet.xkbi");
    sheet = ui->node("sheet");
    // Each opening starts at the top. A sheet that is only written anew keeps its place, see
    // end().
    showCB = [this] { ui->get<Scroll>("scroll")->scrollTo({}); };
}

// "奖励说明：" is a heading, "1. 奖励说明：" is a numbered line of the text. The cast is needed because the
// bytes of Chinese characters can be negative as char, which isdigit does not allow.
static bool isHeading(const std::string& line) { return !std::isdigit(uint8_t(line[0])) && (line.ends_with(":") || line.ends_with("：")); }

void RuleSheet::begin(const RulePage& page) {
    // The window is used again, so what it said before has to go first.
    sheet->clear();
    ui->label("title")->show(page.title);
    for (auto& line : page.lines) {
        if (isHeading(line)) heading(line);
        else say(line);
    }
}

void RuleSheet::write(std::string_view text, const TextStyle& style) {
    // The label gets no position here; layColumn in end() gives it one.
    auto label = make<Label>(style, text);
    label->anchor = {0, 0.5f};
    sheet->add(label);
}

void RuleSheet::awards(std::string_view name, const std::vector<Award>& list) {
    auto row = make<Image>("ui/image/common/cell.png", 730.f, 104.f);
    row->put(365, 0);
    auto label = make<Label>(TextStyle{.size = 22, .color = rgb(0x1C1A17), .width = 330}, name);
    label->anchor = {0, 0.5f};
    label->put(24, 52);
    row->add(label);
    for (size_t i = 0; i < list.size(); i++) {
        auto cell = make<qoItem>(90.f);
        cell->tapTip = true;
        cell->refreshAward(list[i]);
        // An award of nothing still shows its number; dailyOf gives such awards for a place
        // without a row in the table.
        if (list[i].count == 0) cell->setItemNumber("0");
        // The cells are lined up from the right: the last stands at 672 and each one before it 97
        // further left, so three stand at 478, 575 and 672.
        cell->put(672 - float(list.size() - 1 - i) * 97, 52);
        row->add(cell);
    }
    sheet->add(row);
}

void RuleSheet::picture(std::string_view path, float size) {
    auto image = make<Image>(path, size, size);
    image->put(sheet->width / 2, 0);
    sheet->add(image);
}

void RuleSheet::end() {
    constexpr float Least = 200, Most = 496, Whole = 552;  // up to there it is shown whole: no bar would tell of the little that is left
    // First of all, because the height of the sheet, on which all that follows rests, comes from
    // the column.
    layColumn(*sheet, 12);
    auto scroll = ui->get<Scroll>("scroll");
    // Kept before anything changes size, so that a reader stays where he was when the sheet is
    // refreshed.
    Point place = scroll->offset();
    // A sheet of 150 gets a view of 200, one of 520 is shown whole, and one of 600 gets 496 and
    // scrolls. What counts is the difference from the present height, which an earlier page may
    // have changed.
    float grown = std::clamp(sheet->height, Least, sheet->height < Whole ? Whole : Most) - scroll->height;
    // All three grow by the same amount, so the margins between them stay; the head moves along
    // with the upper edge.
    for (auto& part : {ui->root(), ui->node("paper"), ui->node("scroll")}) part->height += grown;
    ui->node("head")->y += grown;
    scroll->content->resize(scroll->width, sheet->height);
    sheet->put(scroll->width / 2, sheet->height / 2);
    scroll->settle();
    if (!(scroll->offset() == place)) scroll->scrollTo(place);  // else it may still be gliding there
}

// Five names for places 1 to 5, read at place - 1; the loops that use them must stop there.
constexpr const char* places[] = {"第一名", "第二名", "第三名", "第四名", "第五名"};

// ---- Pages of text alone

Window<RuleSheet> common("RuleCommon", Dark | Outside);

}

void showRuleWnd(int rule) {
    if (!rulePage(rule)) return echoInfo("无效规则类型");
    // A copy, since the line below may cut words out, and the page itself is shared by all who ask
    // for it.
    RulePage page = *rulePage(rule);
    constexpr std::string_view Recharges = "、充值排行";  // a ranking that these two builds lack
    if (rule == RuleType_OsRank && (g_playformType == EPlatformType::Android1 || g_playformType == EPlatformType::Android2))
        for (auto& line : page.lines)
            if (size_t at = line.find(Recharges); at != line.npos) line.erase(at, Recharges.size());
    auto& sheet = common.show();
    sheet.begin(page);
    sheet.end();
}

// ---- The arena

static std::vector<Award> dailyOf(int place) {
    // Without a rank, or with one that the table does not cover, both awards remain in the list
    // with a count of 0.
    auto* row = place > 0 ? qoArenaDailyAwardTable.getRecord(place) : nullptr;
    return {{ECommonAwardType::Diamond, 0, row ? row->diamond : 0}, {ECommonAwardType::Arena, 0, row ? row->rankMoney : 0}};
}

class ArenaRules : public RuleSheet {
public:
    void refresh() override;
};

static Window<ArenaRules> arena("RuleArena", Dark, showRuleArenaWnd);
void showRuleArenaWnd() { arena.show().refresh(); }

// Writes the whole sheet from begin to end, so it can run again while the sheet is open.
void ArenaRules::refresh() {
    begin(101);
    // Without data of his own arena the player's standing is left out and only the general part is
    // shown.
    if (Value own = kArenaHandler->ArenaBaseInfo) {
        int place = own["Rank"].num();
        say("您的竞技场排名是" + std::to_string(place) + "名,你的竞技场排名越高，获得奖励越多，当前的排名，可领取奖励为：");
        awards("当前第" + std::to_string(place) + "名", dailyOf(place));
        say("历史最高排名：" + own["BestRank"].text());
    }
    heading("每日排名奖励");
    for (int place = 1; place <= 5; place++) awards(places[place - 1], dailyOf(place));
    end();
}

// ---- The world boss

static Window<RuleSheet> worldBoss("RuleWorldBoss", Dark, showRuleWorldBossWnd);
void showRuleWorldBossWnd() {
    auto& sheet = worldBoss.show();
    sheet.begin(102);
    sheet.heading("伤害排名奖励");
    // A row holds only the last rank it covers; the first is one after the row before. Ranks 1, 3
    // and 10 give "第1名", "第2至3名" and "第4至10名". The table has to be in rising order for this.
    int from = 1, shown = 0;
    for (auto& row : qoWorldBossRankAwardTable) {
        // The sheet shows the first five rows at most.
        if (shown++ == 5) break;
        sheet.awards("第" + std::to_string(from) + (row.rank > from ? "至" + std::to_string(row.rank) : "") + "名", row.award);
        from = row.rank + 1;
    }
    sheet.awards("击败奖励（参战者均可领取）", bossAward("killBossAward"));
    sheet.end();
}

// ---- Servers and legions against each other

static Window<RuleSheet> crossServer("RuleCrossServer", Dark, showRuleCrossServerWnd);
void showRuleCrossServerWnd() {
    auto& sheet = crossServer.show();
    sheet.begin(103);
    // The offices in the order they are shown; an id that the table lacks is passed over.
    for (int office : {1058, 1053, 1040, 1022, 1011, 1006})
        if (auto* row = qoOfficeTable.find(office)) sheet.awards("官职达到【" + row->name + "】及以上:", row->award);
    sheet.end();
}

static Window<RuleSheet> legionWar("RuleLegionWar", Dark, showRuleLegionWarWnd);
void showRuleLegionWarWnd() {
    auto& sheet = legionWar.show();
    sheet.begin(104);
    // The list of awards is given as a pointer to a member, so one table can serve twice, for the
    // winners and for the losers. Rows after the fifth are skipped, and the place comes from the
    // order of the table.
    auto rows = [&](const char* title, auto& table, auto awards) {
        sheet.heading(title);
        int place = 0;
        for (auto& row : table)
            if (place < 5) sheet.awards(places[place++], row.*awards);
    };
    rows("个人战功·胜方", qoWarPlayerScoreAwardTable, &qoWarPlayerScoreAwardRecord::awardList);
    rows("个人战功·败方", qoWarPlayerScoreAwardTable, &qoWarPlayerScoreAwardRecord::failAwardList);
    rows("军团积分", qoWarLegionScoreAwardTable, &qoWarLegionScoreAwardRecord::awardList);
    for (auto& row : qoWarForceWinAwardTable) {
        // Rank 1 is the winning side; a row of any other rank is headed as the losing one.
        sheet.heading(row.rank == 1 ? "获胜的一方" : "战败的一方");
        sheet.awards("军团长", row.awardList3);
        sheet.awards("军师", row.awardList2);
        sheet.awards("成员", row.awardList1);
    }
    sheet.end();
}

static Window<RuleSheet> mineCross("RuleMineCross", Dark, showRuleMineCrossWnd);
void showRuleMineCrossWnd() {
    auto& sheet = mineCross.show();
    sheet.begin(106);
    sheet.end();
}

// ---- Gems and their elements

static Window<RuleSheet> elements("RuleEquipWuXing", Dark | Outside, showRuleEquipWuXingWnd);
void showRuleEquipWuXingWnd() {
    constexpr const char* names[] = {"金", "水", "木", "火", "土"};
    // Not 0, for awards() would write a "0" on each gem.
    constexpr int Uncounted = -1;
    auto& sheet = elements.show();
    sheet.begin(105);
    // The names are read at shape - 1, so the shapes must run from 1 in the same order as the
    // names. Only gems of subType 1 stand for their shape.
    for (int shape = EGemShape::Gold; shape <= EGemShape::Soli; shape++) {
        std::vector<Award> gems;
        for (auto& item : qoItemTable)
            if (item.type == EItemType::Gem && item.gemShape == shape && item.subType == 1)
                gems.push_back({ECommonAwardType::Item, item.id, Uncounted});
        sheet.awards(std::string(names[shape - 1]) + "形宝石", gems);
    }
    sheet.end();
}

// ---- Help on the codes that are handed out elsewhere

static Window<RuleSheet> cipherBox("RuleCipherBox", Dark | Outside, [] { showRuleCipherBoxWnd(ERuleWeixinType::CipherBox); });
void showRuleCipherBoxWnd(ERuleWeixinType page) {
    bool box = page == ERuleWeixinType::CipherBox;
    auto& sheet = cipherBox.show();
    // A page with a title and no lines: this text is written here and does not come from the rules
    // file. Any page but CipherBox gets the help on gifts.
    sheet.begin({box ? "密码宝箱" : "礼包专区", {}});
    sheet.heading(box ? "微信扫描二维码关注公众号，可以试验密码哦" : "领取礼包");
    sheet.say("1. 打开微信，关注官方公众号。");
    sheet.say(box ? "2. 点击活动中心-密码宝箱，进入实验密码界面。" : "2. 点击活动中心 - 礼包专区，领取各种神秘礼包。");
    if (box) sheet.say("3. 输入密码，打开宝箱，奖励即刻送达。");
    sheet.picture("image/common/qrcode.png", 232);
    sheet.end();
}
