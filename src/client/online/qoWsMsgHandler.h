// The line to the game server. Features know only messages.h; whoever logs in sets wsUrl and connects:
//
//   g_WsMsgHandler->needLoginReq = true;             // log in as soon as it is open
//   g_WsMsgHandler->wsConnect();
//
// While a player is in the game it keeps itself alive: a heartbeat every two minutes, and a lost connection is made again.
#pragma once
#include "base/Socket.h"
#include "messages.h"
#include "qoNetTipConnecting.h"
#include <map>

struct Line {  // takes the socket's place in tests
    virtual ~Line() = default;
    virtual void write(const std::string& frame) = 0;
};

class qoWsMsgHandler {
public:
    explicit qoWsMsgHandler(std::unique_ptr<Line> line = nullptr);
    void wsConnect();   // anew: there is never more than one connection
    void keepTrying();  // every three seconds, while the reconnect window is shown
    bool isConnected() const { return line || socket.state() == Socket::Open; }
    void receive(std::string_view frame);
    void wsPackMsg(const Value& fields, MSG_ID id, bool quiet);
    void update();  // each frame

    std::string wsUrl;
    bool needLoginReq = false;
    MSG_ID lastRecvMsgId{};  // the answer that is being handled, or was last
private:
    void opened();

    std::unique_ptr<Line> line;
    Socket socket;
    qoNetTipConnecting circle;
    std::map<MSG_ID, const Ack*> acks;
    bool isClosed = false;  // since it was last open
    double lastHeartReqTime = 0, lastTry = 0;
};
extern std::unique_ptr<qoWsMsgHandler> g_WsMsgHandler;
