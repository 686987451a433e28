/*
 * Connects clients with the world: over sockets they log in and play, over HTTP they ask for
 * pages. A socket gets a Visit, which has a player from a login until he leaves or is kicked. What
 * arrives there is parsed, may log somebody in, and goes on to Player::hear; the resulting frames
 * leave through say(), which keeps their order. The timers of a Visit hold weak pointers to its
 * tokens, stranger and stay, and do nothing once these are gone.
 */
#include "Server.h"
#include "Arrival.h"
#include "Ledger.h"
#include "Page.h"
#include "accounts.h"
#include "areas.h"
#include "base/clock.h"
#include "base/log.h"
#include "base/trap.h"
#include <algorithm>

namespace server {

// Far beyond what clients send. Some of it is kept, and some is shown to other clients, who must be able to read it.
static constexpr size_t LongestRequest = 64 << 10, LongestLogin = 2 << 10;
static constexpr int DeepestRequest = 12;
static constexpr double SecondsToLogIn = 30, SecondsBetweenLooks = 2;
static constexpr int LooksByTheClock = 6;  // of so many looks one is taken though no record has changed

// One client's connection, and who plays there once he has logged in.
class Server::Visit : public Counted {
public:
    Visit(Server& server, Ref<Socket> socket) : socket(socket), server(server) {
        socket->onMessage = [this](std::string_view text) { hear(text); };
        socket->onClose = [this] {
            // Leaving comes first, because the erasing may destroy this Visit.
            leave();
            std::erase_if(this->server.visits, [this](auto& visit) { return visit.get() == this; });
        };
        // Only a login that succeeds drops the token; refused ones don't extend the 30 seconds.
        later(SecondsToLogIn, [this, still = std::weak_ptr(stranger)] {
            if (!still.expired()) this->socket->breakOff();
        });
    }
    void hear(std::string_view text);
    void leave() {
        if (player) {
            // Without his line he counts as gone while the departures run, and nothing reaches a
            // Visit that he has left.
            player->line = {};
            OnServer his(player->server());
            attempt([id = player->id()] {
                for (auto* departure = Departure::first; departure; departure = departure->next) departure->part(*playerOf(id));
            });
        }
        player = nullptr;
        stay = nullptr;
    }
    void end() {  // a late answer may keep its socket for a while
        leave();
        socket->onMessage = {};
        socket->onClose = {};
    }
    // The socket stays open, and requests are answered with UserKicked until the client tries to
    // log in again.
    void kick() {
        leave();
        absence = EErrorCode::UserKicked;
        tell(absence);
    }
    // The account number outlives the player's stay, so it says nothing without the player.
    bool isOf(int other) const { return player && account == other; }

    Ref<Socket> socket;
    Ref<Player> player;
private:
    void enter(const Value& login);
    void keepInStep();
    void tell(EErrorCode code) { server.say(socket, frame(MSG_ID::ErrorCode_Ack, {{"RetCode", code}})); }

    Server& server;
    EErrorCode absence = EErrorCode::NotLoginGame;  // the answer to everything while nobody plays here
    int account = 0;
    std::shared_ptr<int> stranger = std::make_shared<int>();  // until the first login
    std::shared_ptr<int> stay;                                // while somebody plays here
    Ledger::Sight seen;                                       // by the last look
    int looks = 0;
};

void Server::Visit::hear(std::string_view text) {
    // Keeps the Visit alive to the end, even if its socket closes and it is erased meanwhile.
    Ref<Visit> self = this;
    if (!player && text.size() > LongestLogin) return tell(absence);  // unread, since anybody can send it
    if (text.size() > LongestRequest) return tell(EErrorCode::BadRequest);
    Value message = Value::parse(text);
    if (message.depth() > DeepestRequest) return tell(EErrorCode::BadRequest);
    auto ask = MSG_ID(message["Header"]["MsgID"].whole());
    // A login that succeeds isn't answered here: it goes on to Player::hear like other requests.
    if (ask == MSG_ID::WS_Login_Game_Req) {
        absence = EErrorCode::NotLoginGame;
        if (EErrorCode refused = refusal([&] { enter(message["Msg"]); })) return tell(refused);
    }
    if (!player) return tell(absence);
    for (auto& frame : player->hear(ask, message["Msg"]))
        if (ask != server.silentTo) server.say(socket, frame);
    // The next look isn't to be measured against one from before this request.
    seen = {};
    if (ask == MSG_ID::WS_Login_Out_Req) leave();
}

void Server::Visit::enter(const Value& login) {
    // Whoever played here leaves even if the new login is then refused.
    leave();
    account = accountOf(login["AccountId"], login["Ticket"].text());
    if (!account) refuse(EErrorCode::NotLoginGame);
    if (!isAreaOpen(login["ServerId"].num())) refuse(EErrorCode::ServerClosed);
    auto comes = server.world.enter(account, login["ServerId"].num());
    // This must come before player is set, or the Visit would kick itself.
    server.kick(comes->id());  // from where he was until now
    stranger = nullptr;
    player = comes;
    player->ticket = login["Ticket"].text();
    player->line = [this](const std::string& frame) { server.say(socket, frame); };
    stay = std::make_shared<int>();
    keepInStep();
}

void Server::Visit::keepInStep() {
    // Each login makes a new token, so the looks of an earlier stay end by themselves and never
    // run beside the new ones.
    later(SecondsBetweenLooks, [this, still = std::weak_ptr(stay)] {
        if (still.expired()) return;
        Ref<Visit> self = this;
        keepInStep();
        // Looks 1 to 5 are skipped while the ledger is unchanged; the 6th, after 12 seconds, is
        // taken regardless, for what time alone changes.
        if (++looks % LooksByTheClock && server.world.ledger().isAsSeen(seen)) return;
        for (auto& frame : player->keepInStep()) server.say(socket, frame);
        // Noted after the notices were made, so that records changed in making them don't count as
        // news.
        seen = server.world.ledger().lastSight();
    });
}

Server::Server(const std::string& file, const std::vector<int>& ports, const char* at) : world(file) {
    for (int port : ports)
        doors.push_back(std::make_unique<HttpServer>(
            port, [this](Ref<HttpAsk> ask) { answer(ask); }, [this](Ref<Socket> socket) { welcome(socket); }, at));
    world.onNewPassword = [this](int account) {
        for (auto& visit : visits)
            if (visit->isOf(account)) visit->kick();
    };
}

Server::~Server() {
    // Sockets held by late answers may outlive the server, and their callbacks would reach into
    // it.
    for (auto& visit : visits) visit->end();
}

void Server::welcome(Ref<Socket> socket) { visits.push_back(make<Visit>(*this, socket)); }

std::vector<Ref<Socket>> Server::lines() const {
    std::vector<Ref<Socket>> lines;
    for (auto& visit : visits) lines.push_back(visit->socket);
    return lines;
}

void Server::kick(int player) {
    for (auto& visit : visits)
        if (visit->player && visit->player->id() == player) visit->kick();
}

void Server::say(Ref<Socket> socket, const std::string& frame) {
    if (silent) return;
    // If late falls from 0.5 to 0, a frame said at 1000 leaves at 1500, and one said at 1100 still
    // waits 400 milliseconds behind it.
    lastWord = std::max(lastWord, millisecondNow() + int64_t(late * 1000));
    double wait = double(lastWord - millisecondNow()) / 1000;
    if (wait <= 0) socket->send(frame);
    else later(wait, [socket, frame] { socket->send(frame); });
}

void Server::answer(Ref<HttpAsk> ask) {
    Page* page = Page::first;
    while (page && page->path != ask->path) page = page->next;
    // An unknown path gets its 404 at once, even while the server is late or silent.
    if (!page) return ask->answer("", 404);
    std::string body;
    bool done = trap(ask->path, [&] { body = page->answer(*ask); });
    // The page has done its work by now; only the answer is held back.
    if (silent) {
        unanswered.push_back(ask);
        return;
    }
    later(late, [ask, done, body] { ask->answer(body, done ? 200 : 500); });
}

}
