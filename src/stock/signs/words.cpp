// Whatever is written on a picture. Its words come from its name: "title_arena" says 竞技场, "title_挑战" says what it says.
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include <algorithm>
#include <numbers>

namespace painters {

// Paints the signs that carry writing: headings, plates, seals, numerals, grades and battle
// results. Most painters take their text from captionOf, which prefers letters outside ASCII in
// the name itself and otherwise searches the table; numeral and grade go by the name's number.
// Where text must fit the width, signs counts its characters, and the size is the smaller of what
// height and width allow. The painters share no changing state: each draws on the Canvas it is
// given, later strokes over earlier ones, so the order of calls matters.
static constexpr Color PaleGold = rgb(0xFDEBBE), DeepGold = rgb(0xE6B254), PaleRed = rgb(0xFFB49A);

// The word that ends last in the name counts; of two that end together, the longer.
struct Caption {
    // word is what findWord looks for in the name, and text is the UTF-8 that gets drawn. Both are
    // views of string literals, so they stay valid for the whole run and can be returned without
    // copying.
    std::string_view word, text;
};
// clang-format off
static const Caption captions[] = {
    // features and their windows
    {"hero", "武将"}, {"herodetail", "武将"}, {"herolist", "武将"}, {"herocard", "武将"}, {"handbook", "图鉴"}, {"hero_parse", "武将进阶"}, {"herostarup", "武将升星"},
    {"bag", "背包"}, {"formation", "阵容"}, {"embattle", "布阵"}, {"friend", "好友"}, {"task", "任务"}, {"mail", "邮件"}, {"chat", "聊天"}, {"rank", "排行"}, {"shop", "商店"},
    {"arena", "竞技场"}, {"jingjichang", "竞技场"}, {"legion", "军团"}, {"legionwar", "军团战"}, {"legionboss", "精英挑战"}, {"legionarena", "逐鹿中原"}, {"maze", "古村"}, {"mazedefense", "选择机关"}, {"mazetool", "选择锦囊"},
    {"world", "世界"}, {"worldboss", "世界首领"}, {"warpath", "征战"}, {"sweep", "扫荡"}, {"treasure", "寻宝"}, {"pata", "试炼塔"}, {"tower", "试炼塔"}, {"bgz", "摸金"}, {"yuanzheng", "远征"},
    {"herotrial", "武将试炼"}, {"trial", "试炼"}, {"kingroad", "王者之路"}, {"crossserver", "跨服争霸"}, {"ladder", "跨服天梯"}, {"mine", "夺矿战"}, {"minecross", "跨服矿战"}, {"matchup", "武道会"},
    {"equip", "装备"}, {"equipforge", "锻造"}, {"smelt", "熔炼"}, {"decompose", "熔炼"}, {"gem", "宝石"}, {"god", "神兵"}, {"magic", "神兵"}, {"godequip", "神兵"}, {"tech", "科技"}, {"temple", "英灵殿"},
    {"herosoul", "将魂殿"}, {"office", "官职"}, {"pub", "酒馆"}, {"activity", "活动"}, {"welfare", "福利"}, {"seven", "七日盛典"}, {"vip", "VIP"}, {"vip_tequan", "VIP特权"}, {"vip_duihuan", "VIP充值"}, {"vip_levelup", "VIP晋级"},
    {"charge", "充值"}, {"first_charge", "首充"}, {"monthcard", "月卡"}, {"smallgift", "小额礼包"}, {"signin", "签到"}, {"online", "在线"}, {"wish", "许愿"}, {"luckcat", "招财猫"}, {"dolls", "抓壮丁"},
    {"fashion", "时装"}, {"fashionhall", "时装阁"}, {"awake", "觉醒"}, {"comment", "评论"}, {"setting", "设置"}, {"set_1", "个人信息"}, {"set_2", "社交"}, {"set_3", "联系我们"}, {"notice", "公告"},
    {"server", "选择服务器"}, {"role", "创建角色"}, {"rule", "规则"}, {"award", "奖励"}, {"preview", "预览"}, {"getway", "获取途径"}, {"levelup", "升级"}, {"newfun", "新功能"}, {"record", "战报"},
    {"be_strong", "我要变强"}, {"be_resource", "我要资源"}, {"batchbuy", "批量购买"}, {"batchexchange", "批量兑换"}, {"banalce_self", "我方"}, {"banalce_enemy", "敌方"}, {"shop_title_1", "商铺"},
    {"shop_title_2", "神秘商店"}, {"shop_title_3", "荣誉商店"}, {"shop_title_4", "古村商店"}, {"shop_title_5", "至尊商店"}, {"herosummon_draw", "召唤神将"}, {"herosummon_vote", "供奉神将"}, {"weiguo", "魏国"},
    {"shuguo", "蜀国"}, {"wuguo", "吴国"}, {"qunxiong", "群雄"}, {"title_wei", "魏国"}, {"title_shu", "蜀国"}, {"title_wu", "吴国"}, {"title_qun", "群雄"},
    // tabs
    {"detail", "详情"}, {"skill", "技能"}, {"fate", "缘分"}, {"phase", "进阶"}, {"knowledge", "学识"}, {"star_up", "升星"}, {"starup", "升星"}, {"xi_lian", "洗练"}, {"gemstone", "道具"},
    {"decompose_equip", "装备"}, {"equip_frag", "碎片"}, {"resource", "资源"}, {"strong", "变强"}, {"e_legion", "军团"}, {"friend_list", "好友"}, {"headborder", "边框"}, {"headicon", "头像"},
    {"elite", "精英"}, {"nightmare", "噩梦"}, {"level_normal", "普通"}, {"advice", "建议"}, {"set_self", "信息"}, {"social", "社交"}, {"daily", "日常"}, {"task_success", "主线"}, {"tab_all", "全部"},
    {"lijiang", "力将"}, {"zhijiang", "智将"}, {"tijiang", "体将"}, {"xuanyuan", "轩辕殿"}, {"shennong", "神农殿"}, {"chiyou", "蚩尤殿"}, {"cuilian", "淬炼"}, {"emchant", "镶嵌"}, {"jinjie", "进阶"},
    {"upgrade", "强化"}, {"friend_add", "添加"}, {"jiaohu", "交互"}, {"reques", "申请"}, {"shield", "屏蔽"}, {"tuijian", "推荐"}, {"gemshape_1", "金"}, {"gemshape_2", "水"}, {"gemshape_3", "木"},
    {"gemshape_4", "火"}, {"gemshape_5", "土"}, {"hero_battle", "上阵"}, {"entourage", "随从"}, {"un_use", "闲置"}, {"un_obtain", "未获得"}, {"kingroad_1", "关卡"}, {"kingroad_2", "任务"},
    {"kingroad_3", "积分"}, {"kingroad_4", "排行"}, {"legion_create", "创建"}, {"legion_join", "加入"}, {"legion_search", "查找"}, {"red_rob", "抢红包"}, {"red_send", "发红包"}, {"legion_log", "日志"},
    {"legion_shen_he", "审核"}, {"legionwar_legion", "军团"}, {"legionwar_self", "个人"}, {"rank_arena", "竞技"}, {"rank_bgz", "摸金"}, {"rank_fv", "战力"}, {"rank_gamelevel", "征战"}, {"rank_legion", "军团"},
    {"rank_level", "等级"}, {"rank_pata", "试炼塔"}, {"rank_single", "单将"}, {"rune_1", "壹"}, {"rune_2", "贰"}, {"rune_3", "叁"}, {"rune_4", "肆"}, {"shop_arena", "荣誉"}, {"shop_maze", "古村"},
    {"mystery", "神秘"}, {"shop_normal", "普通"}, {"purple_diamond", "紫钻"}, {"tech_formation", "阵法"}, {"tech_func", "内政"}, {"tech_hero", "武将"}, {"parter", "支援"}, {"herosoul_1", "绿"},
    {"herosoul_2", "蓝"}, {"herosoul_3", "紫"}, {"herosoul_4", "金"}, {"herosoul_5", "红"}, {"tab_a", "甲"}, {"tab_b", "乙"}, {"tab_s", "极"},
    // buildings
    {"banner_1", "酒馆"}, {"banner_2", "深山"}, {"banner_3", "世界"}, {"banner_4", "烽火台"}, {"banner_5", "抓壮丁"}, {"banner_6", "竞技场"}, {"banner_7", "商铺"}, {"banner_8", "军团"}, {"banner_9", "群英台"},
    {"banner_10", "神兵阁"}, {"banner_11", "学府"}, {"banner_12", "铁匠铺"}, {"banner_13", "英雄榜"}, {"banner_14", "天机谷"}, {"banner_15", "驿站"}, {"banner_16", "英灵殿"}, {"banner_18", "将魂殿"},
    // in battle
    {"attack", "双攻"}, {"attack_up_physic", "物攻"}, {"attack_down_physic", "物攻"}, {"attack_up_magic", "法攻"}, {"attack_down_magic", "法攻"}, {"defend", "双防"}, {"defend_up_physic", "物防"},
    {"defend_down_physic", "物防"}, {"defend_up_magic", "法防"}, {"defend_down_magic", "法防"}, {"damage", "伤害"}, {"damage_up_physic", "物伤"}, {"damage_down_physic", "物伤"}, {"damage_up_magic", "法伤"},
    {"damage_down_magic", "法伤"}, {"hit", "命中"}, {"dodge", "闪避"}, {"violent", "暴击"}, {"tough", "韧性"}, {"resist", "抗性"}, {"pierce", "增伤"}, {"block", "减伤"}, {"maxhp", "血量"}, {"mp", "士气"},
    {"unhit", "闪避"}, {"immune_physic", "物理免疫"}, {"immune_magic", "法术免疫"}, {"immune_all", "免疫"}, {"killmpback", "击杀回气"}, {"died", "阵亡"}, {"relived", "复活"}, {"xishou", "吸收"},
    {"zhuanyi", "转移"}, {"fantan", "反弹"}, {"jianmian", "减免"}, {"jianmian_physic", "物理减免"}, {"jianmian_magic", "法术减免"}, {"zhongdu", "中毒"}, {"hunmi", "昏迷"}, {"meihuo", "魅惑"},
    {"chenmo", "沉默"}, {"chaofeng", "嘲讽"}, {"zhongshang", "重伤"}, {"fengyin", "封印"}, {"canfei", "残废"}, {"focus", "集火"}, {"redo", "追击"}, {"zhanli", "战栗"}, {"energy", "能量"},
    {"selfaddhp", "暴击"}, {"selfdechp", "暴击"}, {"enemyaddhp", "暴击"}, {"enemydechp", "暴击"}, {"damage_11", "不错"}, {"damage_13", "精彩"}, {"damage_15", "完美"}, {"auto", "自动"},
    {"multiple_1", "一倍"}, {"multiple_2", "二倍"}, {"multiple_lock", "二倍"}, {"multiple_lock_2", "二倍"}, {"break", "神速"}, {"breaklock", "神速"}, {"bulletscreen_open", "弹幕"}, {"bulletscreen_close", "弹幕"},
    {"bulletscreen_dang", "滚动"}, {"bulletscreen_mid", "居中"}, {"self", "我方"}, {"enemy", "敌方"}, {"v_s", "对"},
    // states
    {"new", "新"}, {"double", "双"}, {"ylq", "已领取"}, {"wdc", "未达成"}, {"bought", "已购买"}, {"passed", "已通过"}, {"fighting", "上阵"}, {"work", "上阵"}, {"bench", "随从"}, {"support", "支援"}, {"unuse", "闲置"},
    {"zhiyuan", "支援"}, {"supp_1", "攻"}, {"supp_2", "防"}, {"supp_3", "血"}, {"compose", "合成"}, {"composelight", "可合成"}, {"canup", "可合成"}, {"discount", "折"}, {"discount_bar", "酒馆特惠"},
    {"frag", "碎"}, {"frag_equip", "碎"}, {"frag_fashion", "衣"}, {"balance_good", "首功"}, {"mvp", "首功"}, {"activity_jh", "激活"}, {"jh", "激活"}, {"lq", "领取"}, {"herodetail_activity", "已激活"}, {"unactivity", "未激活"},
    {"serverlist_state_1", "新"}, {"serverlist_state_2", "畅"}, {"serverlist_state_3", "满"}, {"serverlist_state_4", "修"}, {"noticestate_1", "热"}, {"noticestate_2", "新"}, {"unopen", "宴会未开始"},
    {"partry_end", "宴会已结束"}, {"teamforce_sort_2", "二"}, {"teamforce_sort_3", "三"}, {"enemy_type_1", "首领"}, {"enemy_type_2", "大将"}, {"idle", "空闲"}, {"busy", "交战"}, {"state_1", "正常"},
    {"state_2", "空闲"}, {"state_3", "交战"}, {"state_4", "保护"}, {"minestate_1", "交战"}, {"minestate_2", "空闲"}, {"minestate_3", "正常"}, {"minestate_4", "保护"}, {"applied", "开战倒计时"}, {"appling", "报名中"},
    {"task_false", "错失"}, {"task_finish", "收获"}, {"task_confirm", "确认"}, {"task_award", "领取"}, {"hold", "占领"}, {"pata_layer_top", "塔顶"}, {"layer_fight", "战"}, {"layer_buff", "益"}, {"layer_box", "宝"},
    {"mode_1", "普通"}, {"mode_2", "精英"}, {"mode_3", "噩梦"}, {"herotrial_d_1", "易"}, {"herotrial_d_2", "中"}, {"herotrial_d_3", "难"}, {"herotrial_d_4", "险"}, {"herotrial_d_5", "极"}, {"force_red", "红"}, {"force_blue", "蓝"}, {"force_01", "红"}, {"force_02", "蓝"},
    {"dengjie_01", "初阶"}, {"dengjie_02", "中阶"}, {"dengjie_03", "高阶"}, {"dengjie_04", "绝阶"}, {"dengjie_05", "神阶"}, {"legionwar_normal", "正常"},
    // results
    {"failed", "失败"}, {"fail", "败"}, {"fightfail", "败"}, {"fightsuccess", "胜"}, {"success", "胜"}, {"lose", "战败"}, {"win", "胜"}, {"balance_star_1", "险胜"}, {"balance_star_2", "得胜"}, {"balance_star_3", "大捷"},
    {"balance_boss", "讨伐"}, {"result_1", "晋级成功"}, {"result_2", "挑战失败"}, {"result_red", "红方胜"}, {"result_blue", "蓝方胜"}, {"result_red_s", "红方胜"}, {"result_blue_s", "蓝方胜"},
    // attributes
    {"force", "力量"}, {"intelligence", "智力"}, {"zhili", "智力"}, {"tili", "体力"}, {"forcebase", "初始"}, {"intelligencebase", "初始"}, {"tilibase", "初始"}, {"forcegrow", "成长"}, {"intelligencegrow", "成长"},
    {"tiligrow", "成长"}, {"forcemax", "上限"}, {"intelligencemax", "上限"}, {"tilimax", "上限"}, {"forcexiu", "修炼"}, {"intelligencexiu", "修炼"}, {"tilixiu", "修炼"}, {"fight", "战力"}, {"lv", "等级"},
    {"exp", "经验"}, {"jieduan", "阶段"}, {"startitle", "星级"}, {"shuzi", "属性"}, {"hint", "提示"}, {"zhuling", "注灵"}, {"knowledge_title", "学识"}, {"addforce", "力量加成"}, {"addtili", "体力加成"},
    {"addzhili", "智力加成"}, {"powerforce", "力量之威"}, {"powertili", "体力之威"}, {"powerzhili", "智力之威"}, {"licheng", "里程"}, {"shengwang", "声望"}, {"tongji", "统计"}, {"distance", "里程"}, {"position", "我服"},
    {"text_2001", "玄麟阵"}, {"text_2002", "长蛇阵"}, {"text_2003", "龙牙阵"}, {"text_2004", "虎翼阵"}, {"text_2005", "八卦阵"}, {"text_2006", "背水阵"}, {"text_2007", "玄甲阵"}, {"text_2008", "奇煌阵"},
    // one sign
    {"wei", "魏"}, {"shu", "蜀"}, {"wu", "吴"}, {"qun", "群"}, {"wuli", "物"}, {"li", "力"}, {"zhi", "智"}, {"ti", "体"}, {"fa", "法"}, {"jin", "金"}, {"mu", "木"}, {"shui", "水"}, {"huo", "火"}, {"tu", "土"},
    {"ma", "马"}, {"chukou", "出"}, {"jiejiu", "救"}, {"yijiejiu", "释"}, {"smallmap_hero", "我"}, {"1st", "魁"}, {"2nd", "亚"}, {"3rd", "季"}, {"wenhao", "？"}, {"office_0", "众"}, {"office_1", "帅"}, {"office_2", "谋"},
    // posters
    {"heroreset", "武将回炉"}, {"king_road", "王者之路"}, {"robber", "限时夺宝"}, {"shophalf", "商店半价"}, {"tt_1", "超值"}, {"beginner", "新手特惠"}, {"t_1", "新手特惠"}, {"pop_login", "七日登录"}, {"login_day", "登录有礼"}, {"award_day", "今日豪礼"},
};
// clang-format on

// Letters of the name itself that aren't ASCII are its caption.
static std::string_view spelledOut(std::string_view stem) {
    // ASCII is cut from the two ends, so ASCII between other signs stays. In "title_挑战" from stops
    // at 6 and to stays at 12, as each sign takes three bytes. The cast is needed because char may
    // be signed, and bytes from 128 up would then be negative and get skipped.
    size_t from = 0, to = stem.size();
    while (from < to && static_cast<unsigned char>(stem[from]) < 128) from++;
    while (to > from && static_cast<unsigned char>(stem[to - 1]) < 128) to--;
    // For a stem wholly in ASCII from has reached the end, so this is an empty view, and captionOf
    // then asks the table.
    return stem.substr(from, to - from);
}

static std::string_view lastKnown(std::string_view words) {
    std::string_view text;
    size_t last = 0, length = 0;
    for (const Caption& c : captions) {
        size_t at = findWord(words, c.word), end = at + c.word.size();
        // Ends are compared, not starts. In "shop_arena" both "arena" and "shop_arena" end at 10,
        // so the longer wins and gives 荣誉, not 竞技场. With equal ends and lengths the earlier entry
        // stays. The test for npos comes first because end has wrapped round to a meaningless
        // number when the word isn't there.
        if (at != words.npos && (end > last || (end == last && c.word.size() > length))) {
            text = c.text;
            last = end;
            length = c.word.size();
        }
    }
    return text;
}

// Letters in the name win over the table, so a file can bring its own caption without an entry
// here. The view points into n.stem or at the table's literals, so it mustn't be kept longer than
// the stem's characters last. Empty means no caption, and each caller decides what to do then.
std::string_view captionOf(const Name& n) {
    auto text = spelledOut(n.stem);
    return text.empty() ? lastKnown(n.words) : text;
}

static int signs(std::string_view text) {
    // Bytes of the form 10xxxxxx continue a UTF-8 sign, so counting the others counts signs: 竞技场
    // is nine bytes and gives 3, VIP特权 gives 5. At least 1 comes back, so the painters can divide
    // by it even when the caption is empty.
    return std::max<int>(1, std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

void words(Canvas& c, const Name& n) {
    auto text = captionOf(n);
    if (text.empty()) {
        unknown(c, n);
        return;
    }
    bool bad = n.has("fail") || n.has("lose") || n.has("unact");
    // Each sign is reckoned as wide as the size. At 200 by 60 three signs get min(46.8, 62.7) =
    // 46.8, bound by the height; five get 37.6, bound by the width.
    double size = std::min(n.height * 0.78, n.width * 0.94 / signs(text));
    c.text(
        text, n.width / 2.0, n.height / 2.0,
        {.size = size, .color = bad ? PaleRed : PaleGold, .outline = size * 0.07, .face = Face::Print, .foot = bad ? Cinnabar : DeepGold});
}

// Gains are green, losses red, spells purple; an arrow says up or down.
void bubble(Canvas& c, const Name& n) {
    auto text = captionOf(n);
    // The underscore keeps a name that merely ends in "levelup" from counting as a rise, while
    // "attack_up_physic" does. With both parts present, up wins in the colour and in the arrow
    // alike.
    bool up = n.words.find("up_") != n.words.npos, down = n.words.find("down_") != n.words.npos;
    Color color =
        up || n.has("relived") || n.has("addhp") || n.has("energy") || n.has("back") ? rgb(0x6CC48E)
        : down || n.has("died") || n.has("dechp") || n.has("du")                     ? rgb(0xE8583E)
        : n.has("ctrl") || n.has("zhan") || n.has("buff")
            ? rgb(0xB585D8)
            : rgb(0xF0C462);
    // Text and arrow are centred together, with half the height set aside for the arrow. At 300 by
    // 100, two signs and an arrow give size 66, wide 132 and left (300 - 132 - 50) / 2 = 59.
    double h = n.height, size = h * 0.66, wide = signs(text) * size, left = (n.width - wide - (up || down ? h * 0.5 : 0)) / 2;
    c.brush(n.width / 2.0, h / 2, n.width, h * 0.9, fade(Ink, 0.72), hashOf(text));
    c.text(text, left, h * 0.5, {.size = size, .color = light(color, 0.65), .outline = 3, .align = 0, .face = Face::Print, .foot = color});
    if (!up && !down) return;
    // The arrow's path is 52 units wide about its middle, so 0.26 of the height puts its left edge
    // where the text is reckoned to end. It points up as drawn, and half a turn makes it point
    // down.
    auto place = c.at(left + wide + h * 0.26, h * 0.5, h / 100, up ? 0 : std::numbers::pi);
    c.shape("M0 -32 L26 2 L11 2 L11 32 L-11 32 L-11 2 L-26 2 Z").line(Ink, 12).fill(light(color, 0.5), color);
}

void title(Canvas& c, const Name& n) {
    auto text = captionOf(n);
    // The table alone is asked about the folders, and as the word that ends last wins, the deepest
    // folder with a known word gives the text. That text belongs to the table, so the words made
    // for this call needn't outlive it.
    if (text.empty() && n.has("/")) text = lastKnown(wordsOf(n.path.substr(0, n.path.rfind('/'))));  // of the feature, then
    c.brush(n.width / 2.0, n.height / 2.0, n.width, n.height, dark(Lacquer, 0.15), n.seed);
    if (text.empty()) return;
    double size = std::min(n.height * 0.56, n.width * 0.56 / signs(text));
    double wide =
        c.text(text, n.width * 0.11, n.height * 0.5, {.size = size, .color = PaleGold, .align = 0, .face = Face::Print, .foot = DeepGold});
    // c.text gave back the width it drew, so the seal follows the real end of the text and not an
    // estimate. At a height of 80 it is 27.2 in size with its middle 27.2 past the text, which
    // leaves a gap of 13.6.
    stamp(c, "汉", n.width * 0.11 + wide + n.height * 0.34, n.height * 0.52, n.height * 0.34, Ink, 0.05);
}

void banner(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    auto text = captionOf(n);
    c.plate(3, 3, w - 6, h - 8, 7).shade(0.5, 3).fill(rgb(0x5A2A1C), rgb(0x35180F)).line(Gold, 2);
    if (!n.has("_bg"))
        c.text(text, w / 2, h / 2 - 1,
               {.size = std::min(h * 0.5, w * 0.86 / signs(text)), .color = PaleGold, .face = Face::Print, .foot = DeepGold});
}

void seal(Canvas& c, const Name& n) {
    auto text = captionOf(n);
    double s = std::min(n.width, n.height);
    // The keys are parts of the name, not of the caption, so a reworded caption keeps its colour.
    // A state that needs a colour of its own gets an entry here; Lacquer is passed for the rest.
    Color color = pick(
        n,
        {{"wdc", Ash},
         {"unact", Ash},
         {"unuse", Ash},
         {"bench", rgb(0xB27A2A)},
         {"supp", Azurite},
         {"zhiyuan", Azurite},
         {"fighting", Jade},
         {"work", Jade},
         {"type_wei", kingdomColor(0)},
         {"type_shu", kingdomColor(1)},
         {"type_qun", kingdomColor(3)},
         {"type_li", Lacquer},
         {"type_zhi", Azurite},
         {"type_ti", Jade},
         {"type_fa", rgb(0x6B4684)},
         {"state1", Jade},
         {"state2", Azurite},
         {"state4", Ash},
         {"_jin", rgb(0xB27A2A)},
         {"_mu", Jade},
         {"_shui", Azurite},
         {"_tu", Ochre},
         {"blue", Azurite},
         {"hero", Jade}},
        Lacquer);
    // Without a caption the seal says 汉. Three signs or more are tilted, so 已领取 leans while 折 and
    // 上阵 stand straight; an empty caption counts as 1 and stays straight too.
    stamp(c, text.empty() ? "汉" : text, n.width / 2.0, n.height / 2.0, s * 0.94, color, signs(text) > 2 ? -0.14 : 0);
}

// A plaque in the colour of its number: offices, difficulties.
void plaque(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Color q = qualityColor(n.number);
    c.plate(3, 3, w - 6, h - 8, 7).shade(0.5, 3).fill(dark(q, 0.35), dark(q, 0.7)).line(light(q, 0.25), 2);
    auto text = captionOf(n);
    // Either part in the name leaves the plate without words. At 200 by 60 two signs get min(30,
    // 86) = 30, and six get min(30, 28.7) = 28.7.
    if (!n.has("_bg") && !n.has("dif"))
        c.text(text, w / 2, h / 2 - 1,
               {.size = std::min(h * 0.5, w * 0.86 / signs(text)), .color = PaleGold, .face = Face::Print, .foot = DeepGold});
}

void numeral(Canvas& c, const Name& n) {
    // The first part found decides the form. The number is printed without leading zeros, so a
    // name with "Day" and the number 3 gives 第3日.
    std::string text =
        n.has("violent_") ? "×" + std::to_string(n.number)
        : n.has("Day")    ? "第" + std::to_string(n.number) + "日"
        : n.has("step_")  ? "第" + std::to_string(n.number) + "步"
                          : std::to_string(n.number);
    // text.size() counts bytes, not signs: 第3日 is seven bytes and takes 0.36 of the width as its
    // size, while "7" takes 0.8 and "12" takes 1.1 / 2 = 0.55. The height can still make it
    // smaller.
    double size = std::min(n.height * 0.9, n.width * (text.size() > 4 ? 0.36 : std::min(0.8, 1.1 / signs(text))));
    c.text(
        text, n.width / 2.0, n.height / 2.0,
        {.size = size, .color = PaleGold, .outline = size * 0.06, .edge = dark(Lacquer, 0.4), .face = Face::Print, .foot = rgb(0xF0A838)});
}

void grade(Canvas& c, const Name& n) {
    constexpr std::string_view letters[] = {"?", "B", "A", "S", "SS", "SSS"};
    constexpr Color colors[] = {Ash, rgb(0x3F7FB4), rgb(0x8656A4), rgb(0xD98A2C), rgb(0xC8402C), rgb(0xA81E3A)};
    // g picks from both arrays, so they need the same length, and the clamp must end at their last
    // index. A number below 0 shows "?", one above 5 shows "SSS".
    int g = std::clamp(n.number, 0, 5);
    double w = n.width, h = n.height;
    // From here on 60 units span the smaller side, and 0, 0 is the middle of the picture. At 120
    // by 90 the scale is 1.5, and the badge, 56 units high, becomes 84.
    auto place = c.at(w / 2, h / 2, std::min(w, h) / 60);
    c.shape("M-26 -16 L0 -28 L26 -16 L22 16 L0 28 L-22 16 Z")
        .shade(0.4, 2)
        .fill(light(colors[g], 0.1), dark(colors[g], 0.4))
        .line(Gold, 2.4);
    // Several letters must share a badge 52 units wide, so "SS" goes down to 28 and "SSS" to 22. A
    // new grade needs a size here as well as an entry in both arrays.
    c.text(letters[g], 0, 0,
           {.size = g > 4   ? 22.0
                    : g > 3 ? 28.0
                            : 40.0,
            .color = PaleGold,
            .outline = 2,
            .face = Face::Print,
            .foot = DeepGold});
}

void result(Canvas& c, const Name& n) {
    auto text = captionOf(n);
    double w = n.width, h = n.height;
    // Defeat is asked before the side, so a lost result with "blue" in its name lies on Soot, not
    // on Azurite.
    bool lost = n.has("lose") || n.has("fail") || n.has("result2"), blue = n.has("Blue") || n.has("blue");
    Color ground = lost ? Soot : blue ? Azurite : Lacquer;
    // The ink goes first: the coloured stroke then covers most of it and leaves a dark edge below.
    // It gets another seed, so that the two strokes aren't drawn from the same one.
    c.brush(w * 0.53, h * 0.6, w, h * 0.62, fade(Ink, 0.9), n.seed + 1);
    c.brush(w * 0.52, h * 0.52, w * 0.97, h * 0.6, ground, n.seed);
    double size = std::min(h * 0.74, w * 0.7 / signs(text));
    c.text(text, w * 0.5, h * 0.48,
           {.size = size,
            .color = lost ? Chalk : PaleGold,
            .outline = size * 0.045,
            .edge = dark(ground, 0.6),
            .face = Face::Print,
            .foot = lost ? rgb(0xB0A898) : rgb(0xF0B850)});
}

void ribbon(Canvas& c, const Name& n) {
    double side = std::min(n.width, n.height);
    // Centres a square of 60 units in the picture. At 300 by 120 side is 120, the corner lands at
    // 90, 0 and the scale is 2, so the text at 30, 30 comes out at 150, 60, the middle.
    auto place = c.at((n.width - side) / 2, (n.height - side) / 2, side / 60);
    c.shape("M4 10 Q30 2 56 8 L52 30 L56 52 Q30 46 6 54 L10 32 Z").shade(0.4, 2).fill(light(Cinnabar, 0.1), Lacquer).line(Gold, 2);
    c.text(captionOf(n), 30, 30,
           {.size = 32, .color = PaleGold, .outline = 1.6, .edge = dark(Lacquer, 0.6), .face = Face::Print, .foot = DeepGold});
}

}
