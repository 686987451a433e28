// The line to the game server. Features know only messages.h; whoever logs in sets wsUrl and connects:
//
//   g_WsMsgHandler->needLoginReq = true;             // log in as soon as it is open
//   g_WsMsgHandler->wsConnect();
//
// While a player is in the game it keeps itself alive: a heartbeat every two minutes, and a lost connection is made again. So is one
// on which an answer hasn't come for long: that answer can't arrive any more then, and the new snapshot tells how things stand. What
// that leaves out the server tells by notices; until the client has fetched it all, nothing can be touched.
#pragma once
#include "base/Socket.h"
#include "messages.h"
#include "qoNetTipConnecting.h"
#include <deque>
#include <map>
#include <vector>

struct Line {  // takes the socket's place in tests
    virtual ~Line() = default;
    virtual void write(const std::string& frame) = 0;
    virtual bool renew() { return true; }  // false: nobody is there, and the client tries again
};

class qoWsMsgHandler {
public:
    explicit qoWsMsgHandler(std::unique_ptr<Line> line = nullptr);
    void wsConnect();   // anew: there is never more than one connection
    void hangUp();      // nothing that was asked on this line is answered any more
    void keepTrying();  // every three seconds, while the reconnect window is shown
    bool isConnected() const { return line || socket.state() == Socket::Open; }
    void receive(std::string_view frame);
    void wsPackMsg(const Value& fields, MSG_ID id, Asking how);
    void update();  // each frame

    void catchUp();  // on a new line, once its snapshot has come
    bool isCatchingUp() const { return caughtUpBy > 0; }
    bool owesAnswer() const;  // to the player, who waits for it under the circle

    struct Awaited {
        MSG_ID request;
        Asking how;
        double since;
    };
    std::string wsUrl;
    bool needLoginReq = false;
    std::vector<Awaited> lost;  // asked in vain on lines that have broken: the next snapshot tells what came of it
    MSG_ID lastRecvMsgId{};     // the answer that is being handled, or was last,
    bool wasAsked = false;      // and whether anybody has asked for it
private:
    void opened();
    bool answered(MSG_ID answer, const Ack* ack);
    void forgetAsked();
    bool isOverdue() const;
    void release();
    void endCatchingUp();

    std::unique_ptr<Line> line;
    Socket socket;
    qoNetTipConnecting circle;
    std::map<MSG_ID, const Ack*> acks;
    std::deque<Awaited> awaited;  // in the order in which they were asked
    bool isClosed = false;        // since it was last open
    double lastHeartReqTime = 0, lastTry = 0;
    double caughtUpBy = 0;  // at the latest; 0: it has
};
extern std::unique_ptr<qoWsMsgHandler> g_WsMsgHandler;
