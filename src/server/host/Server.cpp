#include "Server.h"
#include "Page.h"
#include "accounts.h"
#include "base/log.h"
#include "base/trap.h"
#include <algorithm>

namespace server {

// One client's connection, and who plays there once he has logged in.
class Server::Visit : public Counted {
public:
    Visit(Server& server, Ref<Socket> socket) : socket(socket), server(server) {
        socket->onMessage = [this](std::string_view text) { hear(text); };
        socket->onClose = [this] {
            leave();
            std::erase_if(this->server.visits, [this](auto& visit) { return visit.get() == this; });
        };
    }
    void hear(std::string_view text);
    void leave() {
        if (player) player->line = {};
        player = nullptr;
    }
    Ref<Socket> socket;
    Ref<Player> player;
    bool kicked = false;  // what was still on its way is told the same
private:
    void enter(const Value& login);
    Server& server;
};

void Server::Visit::hear(std::string_view text) {
    Ref<Visit> self = this;
    Value message = Value::parse(text);
    auto ask = MSG_ID(message["Header"]["MsgID"].num());
    if (ask == MSG_ID::WS_Login_Game_Req) enter(message["Msg"]);
    if (!player)
        return server.say(socket, frame(MSG_ID::ErrorCode_Ack, {{"RetCode", kicked ? EErrorCode::UserKicked : EErrorCode::NotLoginGame}}));
    for (auto& frame : player->hear(ask, message["Msg"])) server.say(socket, frame);
    server.world.touched();
    if (ask == MSG_ID::WS_Login_Out_Req) leave();
}

void Server::Visit::enter(const Value& login) {
    leave();
    kicked = false;
    int account = accountOf(login["AccountId"], login["Ticket"].text());
    if (!account) return;
    auto comes = server.world.enter(account, login["ServerId"].num());
    server.kick(comes->id());  // from where he was until now
    player = comes;
    player->ticket = login["Ticket"].text();
    player->line = [this](const std::string& frame) { server.say(socket, frame); };
}

Server::Server(const std::string& file, const std::vector<int>& ports, const char* at) : world(file) {
    for (int port : ports)
        doors.push_back(std::make_unique<HttpServer>(
            port, [this](Ref<HttpAsk> ask) { answer(ask); }, [this](Ref<Socket> socket) { welcome(socket); }, at));
}

Server::~Server() {
    for (auto& visit : visits) visit->leave();
}

void Server::welcome(Ref<Socket> socket) { visits.push_back(make<Visit>(*this, socket)); }

std::vector<Ref<Socket>> Server::lines() const {
    std::vector<Ref<Socket>> lines;
    for (auto& visit : visits) lines.push_back(visit->socket);
    return lines;
}

void Server::kick(int player) {
    for (auto& visit : std::vector(visits)) {
        if (!visit->player || visit->player->id() != player) continue;
        say(visit->socket, frame(MSG_ID::ErrorCode_Ack, {{"RetCode", EErrorCode::UserKicked}}));
        visit->leave();
        visit->kicked = true;
    }
}

void Server::say(Ref<Socket> socket, const std::string& frame) {
    if (silent) return;
    if (late <= 0) {
        socket->send(frame);
        return;
    }
    later(late, [socket, frame] { socket->send(frame); });
}

void Server::answer(Ref<HttpAsk> ask) {
    Page* page = Page::first;
    while (page && page->path != ask->path) page = page->next;
    if (!page) return ask->answer("", 404);
    std::string body;
    bool done = trap(ask->path, [&] { body = page->answer(*ask); });
    world.touched();
    if (silent) {
        unanswered.push_back(ask);
        return;
    }
    later(late, [ask, done, body] { ask->answer(body, done ? 200 : 500); });
}

}
