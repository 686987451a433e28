/*
 * Sends requests to the game server as JSON frames and hands each incoming frame to the Ack
 * registered for its message id. A request stays in awaited from wsPackMsg() until answered()
 * matches an answer to it; the waiting circle, the overdue check and the end of catching up all go
 * by that queue. When a line opens, requests still unanswered are moved to lost if a player is in
 * the game, and a login follows if needLoginReq was set. update() runs each frame and either sends
 * heartbeats or starts a new connection once an answer is overdue.
 */
#include "qoWsMsgHandler.h"
#include "Mishap.h"
#include "base/clock.h"
#include "base/log.h"
#include "base/trap.h"
#include "client/core/qoGameStateMachine.h"
#include "client/player/Gains.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "msg_Login.h"
#include "msg_Sync.h"
#include "online.h"
#include "qoChannelUtil.h"
#include "rules/common/constants.h"
#include <algorithm>

// Set at compile time, because static Ack objects in other source files link themselves in during
// static initialisation, whose order across files the language leaves open.
constinit Ack* Ack::first = nullptr;
std::unique_ptr<qoWsMsgHandler> g_WsMsgHandler;

static constexpr double HeartBeat = 120, TryLasts = 9, LoginLasts = 30;  // seconds
static constexpr size_t LogMax = 500;                                    // of a frame: snapshots fill screens

static double now() { return double(millisecondNow()) / 1000; }

Ack::Ack(MSG_ID id, void (*run)(const Value&), AckTime when) : id(id), run(run), when(when), next(first) { first = this; }

qoWsMsgHandler::qoWsMsgHandler(std::unique_ptr<Line> line) : line(std::move(line)), lastHeartReqTime(now()) {
    // The map is filled once, so an Ack constructed after this handler is never found. The list
    // starts with the newest and emplace keeps what is already there: of two for one id, the one
    // constructed later wins.
    for (auto* ack = Ack::first; ack; ack = ack->next)
        if (!acks.emplace(ack->id, ack).second) echoError("warning: two answers for message " + std::string(nameOf(ack->id)));
    socket.onOpen = [this] { trap("connection", [this] { opened(); }); };
    socket.onMessage = [this](std::string_view frame) { receive(frame); };
    socket.onError = [](std::string_view fault) { echoInfo("websocket error: " + std::string(fault)); };
    socket.onClose = [this] {
        echoInfo("websocket: " + wsUrl + " is close");
        isClosed = true;
    };
}

// ---- Connecting

void qoWsMsgHandler::wsConnect() {
    // With a Line in the socket's place opened() runs before this returns, so needLoginReq has to
    // be set before the call.
    echoInfo("call webSocketUtil connect wsConnect: " + wsUrl);
    lastTry = now();
    circle.show();
    if (!line) socket.connect(wsUrl);
    else if (line->renew()) opened();
}

void qoWsMsgHandler::hangUp() {
    socket.drop();
    needLoginReq = false;
    forgetAsked();
}

void qoWsMsgHandler::opened() {
    echoInfo("websocket: " + wsUrl + " is Open");
    hideWsConnectWaitWnd();
    lastHeartReqTime = now();
    isClosed = false;
    // Copied before forgetAsked() empties the queue. The entries add up over several broken lines;
    // without a player there is nothing to make good.
    if (g_Self) lost.insert(lost.end(), awaited.begin(), awaited.end());
    else lost.clear();
    forgetAsked();
    // Sent after forgetAsked(), which would otherwise drop the login from awaited and with it its
    // timeout. The exchange clears the flag, so one setting gives one login.
    if (std::exchange(needLoginReq, false)) WS_Login_Game_Req();
}

// A server may take longer than that to answer: a try under way is let be for a while.
void qoWsMsgHandler::keepTrying() {
    // A try begun at second 0 is left alone at 3 and 6, and replaced at 9. In any other state of
    // the socket a new try starts at once.
    if (socket.state() == Socket::Connecting && now() - lastTry < TryLasts) return circle.show();
    needLoginReq = true;
    wsConnect();
}

// ---- Messages

void send(MSG_ID id, const Value& fields, Asking how) { g_WsMsgHandler->wsPackMsg(fields, id, how); }

void qoWsMsgHandler::wsPackMsg(const Value& fields, MSG_ID id, Asking how) {
    // A second AtACost request is not sent while one with the same id is awaited, so a double tap
    // can't pay twice.
    if (how == AtACost && std::ranges::count(awaited, id, &Awaited::request)) return showBubble("请稍候，服务器正在处理");
    std::string frame = Value{{"Header", {{"MsgID", id}}}, {"Msg", fields ? fields : Value::record()}}.json();
    if (id != MSG_ID::WS_Login_Game_Req) echo("Websocket SendMsg: " + frame.substr(0, LogMax));  // that one has the ticket
    echo("Websocket SendMsg: " + std::string(nameOf(id)));
    if (line) line->write(frame);
    else socket.send(frame);
    awaited.push_back({id, how, now()});
    if (how == Openly) circle.show();
}

// A refusal doesn't name what it refuses: servers answer in order, so it is what was asked first. What nobody has asked for ends nothing.
bool qoWsMsgHandler::answered(MSG_ID answer, const Ack* ack) {
    // isOverdue() passes over quiet requests, so they expire here. A stale one at the front would
    // otherwise be taken for the one that an ErrorCode_Ack refuses.
    std::erase_if(awaited, [](auto& asked) { return asked.how == Quietly && now() - asked.since > NET_TIMEOUT; });
    // If SetHeadId and then SetSex are awaited, an ErrorCode_Ack takes off SetHeadId, while the
    // answer to SetSex takes off SetSex although it stands second.
    auto asked = answer == MSG_ID::ErrorCode_Ack ? awaited.begin() : std::ranges::find_if(awaited, [&](auto& asked) {
        return answerTo(asked.request) == answer || (ack && ack->request == asked.request);
    });
    // This covers a refusal with an empty queue too, as begin() equals end() then.
    if (asked == awaited.end()) return false;
    awaited.erase(asked);
    release();
    return true;
}

void qoWsMsgHandler::release() {
    if (!isCatchingUp() && !std::ranges::count(awaited, Openly, &Awaited::how)) circle.answered();
}

void qoWsMsgHandler::forgetAsked() {
    awaited.clear();
    endCatchingUp();
}

// The notices of what has changed follow the snapshot, and servers answer in order. So whatever is asked now is answered after them, and
// once nothing is awaited any more, all that they had the client fetch has come. A battle goes on meanwhile.
void qoWsMsgHandler::catchUp() {
    caughtUpBy = now() + NET_TIMEOUT;
    WS_Common_HeartBeat_Req();
    if (!shownWindow("Combat")) circle.show();
}

void qoWsMsgHandler::endCatchingUp() {
    // Zero has to come first: release() keeps the circle while isCatchingUp() holds.
    caughtUpBy = 0;
    release();
}

void qoWsMsgHandler::receive(std::string_view frame) {
    echo("Websocket RecvMsg: " + std::string(frame.substr(0, LogMax)));
    Value message = Value::parse(frame);
    if (!message["Header"].isRecord()) return echoInfo("faild return value");
    int64_t id = message["Header"]["MsgID"].whole();
    lastRecvMsgId = MSG_ID(id);
    auto ack = acks.find(lastRecvMsgId);
    // Read before answered() takes the front entry away: a refusal while the login stands first is
    // a refused login.
    bool keptOut = lastRecvMsgId == MSG_ID::ErrorCode_Ack && !awaited.empty() && awaited.front().request == MSG_ID::WS_Login_Game_Req;
    // This comes before the check for a missing Ack, so that even an unregistered answer ends the
    // wait for its request.
    wasAsked = answered(lastRecvMsgId, ack == acks.end() ? nullptr : ack->second);
    if (ack == acks.end()) return echoInfo("Unregister msg: " + std::to_string(id) + " " + std::string(frame.substr(0, LogMax)));
    if (!g_Self && ack->second->when == InGame) return;  // it comes too late: the player has left
    // Remembered because the handler may create or destroy g_Self; the lines below compare before
    // and after.
    bool plays = bool(g_Self);
    trap(nameOf(ack->first), [&] { ack->second->run(message["Msg"]); });
    // For handlers that haven't taken the answer in themselves; takeIn() ignores one that it has
    // just had.
    if (g_Self) trap("changes", [&] { takeIn(message["Msg"]); });
    noteNews();
    if (keptOut && plays) g_GameStateMachine.setStateImmediate(GameState_Login);  // whatever he does on this line would be refused
    if (plays && !g_Self) forgetAsked();
    // Checked after the handler, since whatever it has asked for in turn is in awaited by now and
    // keeps the catching up going.
    if (isCatchingUp() && awaited.empty()) endCatchingUp();
}

// ---- Each frame

bool qoWsMsgHandler::isOverdue() const {
    return std::ranges::any_of(awaited, [](auto& asked) {
        return asked.how != Quietly && now() - asked.since > (asked.request == MSG_ID::WS_Login_Game_Req ? LoginLasts : NET_TIMEOUT);
    });
}

bool qoWsMsgHandler::owesAnswer() const {
    return std::ranges::any_of(awaited, [](auto& asked) { return asked.how == Openly && now() - asked.since <= NET_TIMEOUT; });
}

void qoWsMsgHandler::update() {
    // The way out if something stays unanswered: the player is not held under the circle beyond
    // NET_TIMEOUT.
    if (isCatchingUp() && now() > caughtUpBy) endCatchingUp();
    if (shownWindow("WsConnectWait") && !circle.isShow()) circle.show();
    if (g_GameStateMachine.getCurrStateId() != GameState_Scene || shownWindow("Loading") || shownWindow("WsConnectWait")) {
        bool waited = circle.isShow();
        circle.update();
        // If the circle went away during its own update, its requests are given up, so that they
        // don't count as overdue once the scene is back.
        if (waited && !circle.isShow() && !isClosed) awaited.clear();  // of a lost line opened() needs to know them
        return;
    }
    // A socket that is still connecting is neither open nor closed: nothing is shown for it and
    // nothing sent.
    if (!isConnected()) {
        if (isClosed) showWsConnectWaitWnd();
        return;
    }
    if (isOverdue()) {
        showWsConnectWaitWnd();
        showBubble("服务器连接失败");
        return keepTrying();
    }
    // In a battle lastHeartReqTime stays as it is, so a heartbeat that fell due meanwhile goes out
    // on the first frame after it.
    if (now() - lastHeartReqTime <= HeartBeat || shownWindow("Combat")) return;
    lastHeartReqTime = now();
    WS_Common_HeartBeat_Req();
}

static EachFrame alive(FrameStep_WebSocket, [](double) {
    if (g_WsMsgHandler) g_WsMsgHandler->update();
    if (g_GameStateMachine.getCurrStateId() == GameState_Scene && g_GameStateMachine.isOneSecondPassed())
        qoChannelUtil_Login::checkSdkLoginStateChange();
});

void Refused::tell(int code) {
    if (!g_Self) return;
    // No listener is singled out: each one in the list gets the code.
    for (auto* row = first; row; row = row->next) row->run(code);
    Mishap::tell(Mishap::Refusal);
}
