/*
 * Carries requests to the HTTP servers and brings their answers into the game. Area messages and
 * reports use the connection http, while what the player waits for at login uses attempt, so one
 * can be dropped without the other. Message answers pass through handlerMsg to processAreaMsg;
 * form answers pass through handlerPostMsg to g_Login and then become an event. Both connections
 * share one waiting circle.
 */
#include "qoHttpMsgHandler.h"
#include "base/log.h"
#include "base/trap.h"
#include "base/utf8.h"
#include "client/core/events.h"
#include "client/core/qoGameStateMachine.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "msg_Area.h"
#include "qoGlobalUtil.h"
#include "qoLogin.h"
#include "rules/common/errors.h"
#include "rules/common/settings.h"
#include "rules/protocol/forms.h"
#include "rules/protocol/shortNames.h"

std::unique_ptr<qoHttpMsgHandler> g_HttpMsgHandler;
static EachFrame alive(FrameStep_Http, [](double) {
    if (g_HttpMsgHandler) g_HttpMsgHandler->update();
});

static constexpr const char* NoAnswer = "服务器连接失败，稍后重试";

// ---- Messages

void qoHttpMsgHandler::packMsg(const Value& fields, MSG_ID id, std::string_view url) {
    if (url.empty()) return echoError("warning: invalid http url");
    // Without fields, Msg is still sent, as an empty record.
    std::string json = Value{{"Header", {{"MsgID", id}}}, {"Msg", fields ? fields : Value::record()}}.json(), safe;
    for (char c : json) {  // it would end the field that the text is sent in
        if (c == '&') safe += "\\u0026";
        else safe += c;
    }
    get(http, std::string(url) + safe);
}

void qoHttpMsgHandler::sendMsg(std::string_view url) {
    // This has to come before the request: it forgets what attempt is waiting for, and afterwards
    // it would drop the new answer too.
    g_Login.endAttempt();
    get(attempt, url);
}

void qoHttpMsgHandler::get(Http& asker, std::string_view url) {
    asker.get(url, [this](bool arrived, std::string_view answer) { trap("HTTP answer", [&] { handlerMsg(arrived, answer); }); });
    circle.show();
}

void qoHttpMsgHandler::endAttempt() {
    attempt.forget();
    circle.answered();
}

enum Names { AsWritten, Expanded };

// A name that the table doesn't know is passed on as it is.
static std::string_view fullName(std::string_view name) {
    for (auto& known : TypeNameMap)
        if (known.written == name) return known.full;
    return name;
}

// Each text by itself, since a server may write some of them in GBK.
static Value mapMsg(const Value& value, Names names) {
    if (value.isText()) return a2u(value.text());
    Value full = value;
    if (value.isList()) {
        full = Value::list();
        for (Value item : value) full.add(mapMsg(item, names));
    } else if (value.isRecord()) {
        // Field names are expanded at every depth when Expanded is asked for; the values change in
        // their encoding alone.
        full = Value::record();
        for (auto [name, field] : value.fields()) full.set(names == Expanded ? fullName(name) : name, mapMsg(field, names));
    }
    return full;
}

void qoHttpMsgHandler::handlerMsg(bool arrived, std::string_view answer) {
    // The circle goes before the answer is looked at, so none of the early returns below leaves
    // the screen locked.
    circle.answered();
    if (!arrived || answer == "response failed") return showBubble(NoAnswer);
    if (answer == "login failed! 1") return echoInfo("login failed! 1");
    Value message = Value::parseLeniently(answer);
    if (!message.isRecord()) return echoInfo("faild return value");
    // If Header can be read as written, the names are left alone; if not, they are taken for short
    // ones and looked up. When even that yields no Header record, the player is told to update the
    // client.
    message = mapMsg(message, message["Header"] ? AsWritten : Expanded);
    if (!message["Header"].isRecord()) return showBubble("请退出重启游戏，更新客户端");
    auto id = MSG_ID(message["Header"]["MsgID"].whole());
    if (id != MSG_ID::LS_Login_Ack) echo("recv msg: " + std::string(answer));  // that one has the ticket
    processAreaMsg(id, message["Msg"]);
    noteNews();
}

// ---- Forms

void qoHttpMsgHandler::sendPostMsg(std::string_view url, const Value& fields, AccountPost type) {
    sendForm(url, signedForm(fields, settings()["keys"]["appSecret"].text(), Encoded), type);
}

void qoHttpMsgHandler::sendForm(std::string_view url, const std::string& form, AccountPost type) {
    echo(".........sendPostMsg.......");
    bool report = type == E_QO_REPORT;
    // A report neither ends the player's attempt nor shows the circle: doShow sends one just
    // before the login begins, and the two must not disturb each other.
    if (!report) g_Login.endAttempt();
    (report ? http : attempt).post(url, form, [this, type](bool arrived, std::string_view answer) {
        trap("HTTP answer", [&] { handlerPostMsg(type, arrived, answer); });
    });
    if (!report) circle.show();
}

// What a post's success is to the player, and whom it tells.
struct PostResult {
    AccountPost type;
    const char* praise;
    int event;
};
// Marks a result that sends no event.
static constexpr int Nobody = -1;
static constexpr PostResult results[] = {
    {E_QO_MSG_REG, "注册成功", Event_Account_Register},
    {E_QO_MSG_LOGIN, "登录成功", Event_Account_Login},
    {E_QO_MSG_VISITOR, "", Event_Account_VisitorReg_Ack},
    {E_QO_MSG_AC_CHECK, "账号唯一性验证成功", Event_Account_Check},
    {E_QO_MSG_VERIFY, "验证码验证成功", Event_Account_CheckCode},
    {E_QO_MSG_BINDPHONE, "绑定成功", Event_Account_BindPhone},
    {E_QO_MSG_FINDBACKPWD, "", Nobody},
    {E_QO_MSG_REFRESH_TOKEN, "", Nobody},
    {E_QO_MSG_AC_UP, "绑定成功", Event_Account_Up},
    {E_QO_MSG_CHANGEPWD, "修改成功", Event_Account_ChangePwd},
    {E_QO_REPORT, "", Nobody},
};

void qoHttpMsgHandler::handlerPostMsg(AccountPost type, bool arrived, std::string_view text) {
    // Hidden first, because accepted may send another post, as it does after E_QO_MSG_FINDBACKPWD,
    // and the circle of that one must stay.
    circle.answered();
    if (!arrived || text == "response failed") return showBubble(NoAnswer);
    Value answer = mapMsg(Value::parseLeniently(text), AsWritten);
    if (!answer.isRecord()) return echoInfo("faild return value");
    if (!answer["status"]) return;
    echo("post recv msg: " + answer["status"].text());
    // Status 0 is success; another number is a refusal, whose message is shown to the player.
    if (answer["status"].num() != 0) {
        if (!answer["message"]) return;
        g_Login.refused(type);
        return showBubble(answer["message"].text());
    }
    for (auto& result : results) {
        if (result.type != type) continue;
        showBubble(result.praise);
        g_Login.accepted(type, answer["data"]);
        noteNews();
        if (result.event != Nobody) sendEvent(Event(result.event));
    }
}
