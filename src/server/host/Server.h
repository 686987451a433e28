// The stand-in server: the game server's WebSocket and the area, login, report and account servers' HTTP, all of them at each
// of its ports. The client starts one for itself unless its settings name others.
//
//   server::Server standIn(writablePath() + "world.db");      // at a free port, for this device alone
//   connect("ws://127.0.0.1:" + std::to_string(standIn.port()));
//
// Tests make it misbehave: `late`, `silent`, `silentTo`, or one of its lines: standIn.lines()[0]->breakOff("{\"Head").
#pragma once
#include "World.h"
#include "base/Http.h"

namespace server {

class Server {
public:
    explicit Server(const std::string& file = "", const std::vector<int>& ports = {0}, const char* at = "127.0.0.1");
    ~Server();
    Server(const Server&) = delete;
    int port() const { return doors.empty() ? 0 : doors[0]->port(); }

    std::vector<Ref<Socket>> lines() const;  // to the clients that are there, the newest last
    void kick(int player);                   // as when he logs in elsewhere
    double late = 0;                         // seconds until anything is answered
    bool silent = false;                     // hears, does, and says nothing
    MSG_ID silentTo{};                       // the same, for one kind of request

    World world;
private:
    class Visit;
    void welcome(Ref<Socket> socket);
    void say(Ref<Socket> socket, const std::string& frame);
    void answer(Ref<HttpAsk> ask);

    std::vector<std::unique_ptr<HttpServer>> doors;
    std::vector<Ref<Visit>> visits;
    std::vector<Ref<HttpAsk>> unanswered;  // while it is silent
    int64_t lastWord = 0;                  // when it leaves: none that comes after it overtakes it
};

}
