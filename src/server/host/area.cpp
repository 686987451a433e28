// The login and area servers: a ticket for an account, the list of game servers, notices, and what an account is elsewhere.
#include "Ledger.h"
#include "Page.h"
#include "accounts.h"
#include "areas.h"
#include "base/number.h"
#include "base/utf8.h"
#include "rules/common/settings.h"
#include "rules/protocol/addresses.h"
#include "rules/protocol/forms.h"
#include <ctime>

static std::string error(MSG_ID id, EErrorCode code) { return frame(id, {{"RetCode", code}}); }

// "1001;token"
static std::string login(const HttpAsk& ask) {
    // Without a semicolon, middle is the length of the text, so the whole of it is read as the id
    // and the token stays empty. Clamping middle + 1 as well keeps substr from being asked for a
    // place past the end.
    std::string token = ask.field("Token");
    auto middle = std::min(token.find(';'), token.size());
    int id = toInt(numberOf(token.substr(0, middle)));
    std::string ticket;
    // Two failures are told apart: a refusal raised inside ticketFor goes back with its own code,
    // while an empty ticket means that the token doesn't belong to this id.
    if (EErrorCode refused = attempt([&] { ticket = ticketFor(id, token.substr(std::min(middle + 1, token.size()))); }))
        return error(MSG_ID::LS_ErrorCode_Ack, refused);
    if (ticket.empty()) return error(MSG_ID::LS_ErrorCode_Ack, EErrorCode::EErrorCode_LS_TokenError);
    Value known = account(id);
    // An account that has no name yet is shown by its phone number.
    return frame(MSG_ID::LS_Login_Ack,
                 {{"AccountId", id}, {"Ticket", ticket}, {"Account", known["Name"].text().empty() ? known["Phone"] : known["Name"]}});
}
static Page loginPage{"/index.php", login};

// ---- Game servers

namespace {
// The state goes out as ServerStatus in the area list, so the order of these names is part of what
// clients read.
enum State { Maintained, New, Normal, Full };
struct Area {
    const char* name;
    State state;
};
}
// A server's number is its place here plus one: 桃园结义 is 1 and 七擒孟获 is 20. Rows are therefore added
// at the end, together with areaCount. A count larger than the rows would leave areas whose name
// is null.
static constexpr Area areas[areaCount] = {
    {"桃园结义", Normal}, {"虎牢关", Full},     {"白马坡", Normal},   {"官渡", Full},       {"三顾茅庐", Normal},
    {"长坂坡", Normal},   {"草船借箭", Normal}, {"赤壁", Maintained}, {"华容道", Normal},   {"定军山", Normal},
    {"单刀赴会", Normal}, {"水淹七军", Normal}, {"夷陵", Full},       {"白帝城", Normal},   {"街亭", Normal},
    {"空城计", Normal},   {"五丈原", Normal},   {"木牛流马", Normal}, {"六出祁山", Normal}, {"七擒孟获", New},
};
// Numbers count from 1, so both functions check the range before they subtract. An unknown number
// gives an empty name, and counts as closed.
const char* server::areaName(int area) { return area >= 1 && area <= areaCount ? areas[area - 1].name : ""; }
bool server::isAreaOpen(int area) { return area >= 1 && area <= areaCount && areas[area - 1].state != Maintained; }

static Value roles(const Value& ask, const HttpAsk&) {
    Value list = Value::list();
    // Every server is asked, even one being maintained, and those where the account has no role
    // (0) are left out. An empty list is therefore the answer for a new account.
    for (int server = 1; server <= int(std::size(areas)); server++)
        if (int role = World::here->ledger().roleOf(ask["AccountId"].num(), server))
            list.add({{"ServerId", server}, {"Level", World::here->glanceAt(role)->level()}});
    return {{"RoleList", list}};
}

// The newest one, or that on which he has come farthest: another device of his doesn't know it.
static int recommended(const Value& roles) {
    // The start value is the last server, which stands when there are no roles. Only a higher
    // level replaces the choice, so of equal ones the lowest number wins: levels 12, 30 and 30 on
    // servers 2, 5 and 9 give 5.
    int server = int(std::size(areas)), most = 0;
    for (Value role : roles) {
        if (role["Level"].num() <= most) continue;
        server = role["ServerId"].num();
        most = role["Level"].num();
    }
    return server;
}

static Value areaList(const Value& ask, const HttpAsk& http) {
    std::string id = ask["AccountId"].text(), key = settings()["keys"]["address"].text();
    // The address is the one by which the client reached this page, split at its last colon:
    // "example:8080" gives "example" and "8080". Without a colon the port is empty. Host and port
    // are encrypted with the same two parts in opposite order, id before key and key before id,
    // and the client has to build them likewise.
    auto colon = std::min(http.host.rfind(':'), http.host.size());
    Value host = encryptString(http.host.substr(0, colon), id + key),
          port = encryptString(http.host.substr(std::min(colon + 1, http.host.size())), key + id);
    Value list = Value::list();
    // Each server gets the same address, so only ServerId tells them apart.
    for (int n = 1; auto& [name, state] : areas) {
        list.add({{"ServerId", n}, {"SortId", n}, {"ServerName", name}, {"ServerStatus", state}, {"WSIP", host}, {"WSPort", port}});
        n++;
    }
    return {{"AreaID", 1}, {"DefaultSid", recommended(roles(ask, http)["RoleList"])}, {"ServerList", list}};
}

static Value notices(const Value&, const HttpAsk&) {
    return Value::list({
        {{"SortId", 1},
         {"Title", "欢迎来到三国"},
         {"SubTitle", "开服公告"},
         {"Status", 1},
         {"Content",
          "各位主公：\n\n[color=0x9E2A1F]天下大势，分久必合，合久必分。[/color]\n新服[color=0x2F6B3A]七擒孟获[/color]已经开启，登录即可领取开服好礼。\n\n"
          "[color=0x9E2A1F]酒馆[/color]　招募名将，结下缘分\n[color=0x9E2A1F]征战[/color]　排兵布阵，逐鹿中原\n"
          "[color=0x9E2A1F]军团[/color]　广交豪杰，共图大业\n\n祝主公旗开得胜！"}},
        {{"SortId", 2},
         {"Title", "七日登录有礼"},
         {"SubTitle", "登录好礼"},
         {"Status", 2},
         {"Content",
          "创建角色后十四日内，累计登录七日，\n每次均可领取奖励。[color=0x9E2A1F]第七次[/color]更有神将赵云相赠，切莫错过。\n\n"
          "另有礼包兑换码：[color=0x9E2A1F]SANGUO666[/color]、[color=0x9E2A1F]TAOYUAN[/color]\n点击头像，选择[color=0x9E2A1F]礼包兑换[/color]，输入即可领取。"}},
        {{"SortId", 3},
         {"Title", "健康游戏"},
         {"SubTitle", "健康游戏"},
         {"Status", 2},
         {"Content",
          "抵制不良游戏，拒绝盗版游戏。\n注意自我保护，谨防受骗上当。\n适度游戏益脑，沉迷游戏伤身。\n合理安排时间，享受健康生活。"}},
    });
}

// ---- Real names

static int ageOf(const std::string& idCode) {  // its seventh to fourteenth digits are the day of birth
    if (idCode.size() != 18) return 0;
    // The zone is added before gmtime_r, so that the day is the server's local one and not that of
    // UTC.
    time_t now = time_t(serverTime()) + serverZone();
    tm today{};
    gmtime_r(&now, &today);
    int day = (today.tm_year + 1900) * 10000 + (today.tm_mon + 1) * 100 + today.tm_mday;
    // Both days are written as yyyymmdd, so the difference divided by 10000 is the number of full
    // years: 20240510 - 20000511 = 239999 gives 23, and a day later 240000 gives 24.
    return (day - toInt(numberOf(idCode.substr(6, 8)))) / 10000;
}

static Value realName(const Value& ask, const HttpAsk&) {
    Value known = account(ask["AccountId"].num());
    // An account without an id code, or none at all, gets State 0 and Age 0, since ageOf answers 0
    // for a text that isn't 18 signs long.
    return {{"State", known["IdCode"] ? 1 : 0},
            {"Age", ageOf(known["IdCode"].text())},
            {"OnlineTm", 0},
            {"Recharge", 0},
            {"ServTime", serverTime()}};
}

// The request carries no proof of who sends it, so what has once been given stays.
static Value giveRealName(const Value& ask, const HttpAsk& http) {
    constexpr int LongestName = 40;
    Value known = account(ask["AccountId"].num());
    std::string code = ask["IdCode"].text(), name = ask["RealName"].text();
    // ageOf also checks the length here: it gives 0 unless the code has 18 signs, and a birthday
    // less than a year ago or in the future fails too.
    bool sound = code.find_first_not_of("0123456789Xx") == code.npos && ageOf(code) > 0 && !name.empty() && signCount(name) <= LongestName;
    // Sending the same details again is accepted and changes nothing. Another code or another name
    // is refused once a code is kept, and so is an x in place of an X.
    bool replaces = known["IdCode"] && (known["IdCode"].text() != code || known["RealName"].text() != name);
    if (!known || !sound || replaces) refuse(EErrorCode::AccountRealNameCheckFail);
    known.set("IdCode", code);
    known.set("RealName", name);
    return realName(ask, http);
}

// ---- /?data={"Header":...}

static const struct {
    MSG_ID ask;
    Value (*answer)(const Value& ask, const HttpAsk& http);
} answers[] = {
    {MSG_ID::AS_AreaListEncrypt_Req, areaList},
    {MSG_ID::AS_RoleInfo_Req, roles},
    {MSG_ID::AS_NoticeList_Req, notices},
    {MSG_ID::AS_ClientMessagePushRegister_Req,
     [](const Value&, const HttpAsk&) -> Value {
         return {{"RetData", Value::list()}};
     }},
    {MSG_ID::AS_AccountRealNameState_Req, realName},
    {MSG_ID::AS_AccountRealName_Req, giveRealName},
};

static Page areaPage("/", [](const HttpAsk& http) {
    Value message = Value::parse(http.field("data"));
    // The id is read from the message itself and picks the row. An id without a row, as from data
    // that holds no known message, ends in InvalidId below.
    auto id = MSG_ID(message["Header"]["MsgID"].whole());
    for (auto& row : answers) {
        if (row.ask != id) continue;
        Value said;
        EErrorCode refused = attempt([&] { said = row.answer(message["Msg"], http); });
        return refused ? error(MSG_ID::AS_ErrorCode_Ack, refused) : frame(answerTo(id), said);
    }
    return error(MSG_ID::AS_ErrorCode_Ack, EErrorCode::InvalidId);
});

// ---- The report server counts what it is told, by kind

static Page reports("/client_report", [](const HttpAsk& ask) {
    // The bound also limits how many counters the shared block can get, since each kind makes an
    // entry of its own.
    constexpr int Kinds = 99;
    // The signature is checked before anything is counted. This server answers in plain JSON with
    // a status, 0 for success, and not in frames.
    if (!isSigned(ask.form, settings()["keys"]["report"].text())) return Value{{"status", 1}, {"message", "签名错误"}}.json();
    int kind = toInt(numberOf(ask.field("log_type")));
    EErrorCode refused = attempt([&] {
        if (kind < 1 || kind > Kinds) refuse(EErrorCode::BadRequest);
        grow(sharedByAll("Reports"), std::to_string(kind));
    });
    return Value{{"status", refused ? 1 : 0}}.json();
});
