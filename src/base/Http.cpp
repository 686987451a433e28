/*
 * Sends HTTP requests and answers them, both by callbacks chained on network(), so nothing here
 * blocks. For asking, Http::send builds a Request that connects, writes, reads and comes to end,
 * which calls the answer if the asker still wants it. For answering, a Door accepts one socket
 * after another, reads each request into a Visitor and hands that to onAsk, or the socket to
 * onSocket. Pending callbacks keep these objects alive; the time limits hold only weak pointers.
 */
#include "Http.h"
#include "Wire.h"
#include "log.h"
#include <boost/beast/websocket/rfc6455.hpp>

// 16 MiB for an answer, 8 KiB for a visitor's body. Beyond that the parser reports an error: the
// asker is told false, the visitor is dropped unanswered.
static constexpr size_t MaxBody = 16 << 20, MaxForm = 8 << 10;
static constexpr double SecondsToAsk = 10, SecondsBetweenAccepts = 0.1;

// ---- Asking

std::string urlEncoded(std::string_view text, std::string_view reserved) {
    std::string out;
    // Unsigned, or a byte above 127 could give a negative index below. The byte 0xE4 becomes %E4.
    for (unsigned char c : text) {
        bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                     std::string_view("-._~").find(char(c)) != std::string_view::npos;
        if (plain || reserved.find(char(c)) != std::string_view::npos) out += char(c);
        else out.append({'%', "0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]});
    }
    return out;
}

struct Http::Request : std::enable_shared_from_this<Request> {
    Request(std::weak_ptr<int> asker, Answer answer) : asker(std::move(asker)), answer(std::move(answer)) { parser.body_limit(MaxBody); }
    void run(const Wire::Address& address) {
        wire.reach(address, [self = shared_from_this()](error_code error) {
            if (error) return self->end(error);
            http::async_write(self->wire, self->question, [self](error_code error, size_t) {
                if (error) return self->end(error);
                http::async_read(self->wire, self->buffer, self->parser, [self](error_code error, size_t) { self->end(error); });
            });
        });
    }
    // Can come twice: when patience runs out, the cut may make the pending step fail and call this
    // again. The reset makes the second call leave early, just as forget() or the end of the Http
    // does with the first.
    void end(error_code error) {
        wire.cut();
        bool wanted = !asker.expired();
        asker.reset();  // once is enough
        if (!wanted) return;
        if (!error) return answer(true, parser.get().body());  // whatever its status: a refusal says why
        echoError("warning: no answer from " + std::string(question[http::field::host]) + ": " + error.message());
        answer(false, "");
    }

    std::weak_ptr<int> asker;
    Answer answer;
    Wire wire{tcp::socket(network())};
    http::request<http::string_body> question;
    http::response_parser<http::string_body> parser;
    beast::flat_buffer buffer;
};

void Http::send(std::string_view url, const std::string* form, Answer answer) {
    auto request = std::make_shared<Request>(self, std::move(answer));
    // Weak, so that a finished request doesn't linger until its patience is over.
    later(patience, [waiting = std::weak_ptr(request)] {
        if (auto request = waiting.lock()) request->end(beast::error::timeout);
    });
    auto address = Wire::Address::read(url);
    // Posted, not called, so that the answer doesn't arrive while get or post is still running.
    if (!address) return asio::post(network(), [request] { request->end(asio::error::invalid_argument); });
    auto& question = request->question;
    question.method(form ? http::verb::post : http::verb::get);
    // The percent sign isn't in this list: a path that is encoded already gets encoded again, %20
    // becoming %2520.
    question.target(urlEncoded(address->path, ":/?@!$&'()*,;="));  // a plus sign would be read as a space
    question.set(http::field::host, address->name());
    question.keep_alive(false);
    if (form) {
        question.set(http::field::content_type, "application/x-www-form-urlencoded");
        question.body() = *form;
    }
    // Sets the content length, so the body must be in place by now.
    question.prepare_payload();
    request->run(*address);
}

void Http::get(std::string_view url, Answer answer) { send(url, nullptr, std::move(answer)); }
void Http::post(std::string_view url, const std::string& form, Answer answer) { send(url, &form, std::move(answer)); }

// ---- Answering

static std::string decoded(std::string_view text) {
    // c | 32 turns a capital into its small letter: 'F' becomes 'f', then 15. What is no digit
    // gives -1, and a broken code such as "%4" stays as it stands.
    auto digit = [](char c) { return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1; };
    std::string out;
    for (size_t i = 0; i < text.size(); i++) {
        bool code = text[i] == '%' && i + 2 < text.size() && digit(text[i + 1]) >= 0 && digit(text[i + 2]) >= 0;
        out += code ? char(digit(text[i + 1]) << 4 | digit(text[i + 2])) : text[i] == '+' ? ' ' : text[i];
        if (code) i += 2;
    }
    return out;
}

std::string HttpAsk::field(std::string_view name) const {
    for (std::string_view rest = form; !rest.empty();) {
        auto end = std::min(rest.find('&'), rest.size());
        std::string_view part = rest.substr(0, end);
        // The equals sign must follow at once, so asking for "id" passes over "idx=5". The first
        // match wins, and names are compared undecoded.
        if (part.starts_with(name) && part.substr(name.size()).starts_with('=')) return decoded(part.substr(name.size() + 1));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return "";
}

namespace {
struct Visitor : HttpAsk {
    explicit Visitor(tcp::socket socket) : socket(std::move(socket)) { parser.body_limit(MaxForm); }
    void answer(std::string_view body, int status) override {
        // A second answer must not touch the reply, which may still be on its way out.
        if (std::exchange(answered, true)) return;
        reply.result(unsigned(status));
        reply.body() = body;
        reply.keep_alive(false);
        reply.prepare_payload();
        // The Ref keeps the visitor, and with it the reply, until that is written. Then only the
        // sending side is shut; the socket itself closes with the last Ref.
        http::async_write(socket, reply, [self = Ref(this)](error_code, size_t) {
            error_code ignored;
            self->socket.shutdown(tcp::socket::shutdown_send, ignored);
        });
    }
    tcp::socket socket;
    http::request_parser<http::string_body> parser;
    http::response<http::string_body> reply;
    beast::flat_buffer buffer;
    bool answered = false;
};
}

static std::string senderOf(const tcp::socket& socket) {
    error_code error;
    auto address = socket.remote_endpoint(error).address();
    if (!address.is_v6()) return address.to_string();
    auto v6 = address.to_v6();
    if (v6.is_v4_mapped()) return make_address_v4(asio::ip::v4_mapped, v6).to_string();  // the server listens at "::", for both
    auto bytes = v6.to_bytes();
    // Keeps the first 8 of the 16 bytes, the network's half.
    std::fill(bytes.begin() + 8, bytes.end(), uint8_t(0));
    return asio::ip::address_v6(bytes).to_string();
}

struct HttpServer::Door : std::enable_shared_from_this<Door> {
    void welcomeNext() {
        acceptor.async_accept([self = shared_from_this()](error_code error, tcp::socket socket) {
            // Closing the acceptor ends the pending accept with an error; this stops the chain
            // there instead of trying again.
            if (!self->acceptor.is_open()) return;
            if (error) return later(SecondsBetweenAccepts, [self] { self->welcomeNext(); });  // no descriptor is free just now
            socket.set_option(tcp::no_delay(true), error);  // what follows an answer must not wait behind it
            if (!error) self->hear(make<Visitor>(std::move(socket)));
            self->welcomeNext();
        });
    }
    void hear(const Ref<Visitor>& visitor) {
        // After this function returns, the read alone owns this pointer, so the time limit ends
        // with the read: an ask that onAsk holds for longer isn't cut off.
        auto asking = std::make_shared<Ref<Visitor>>(visitor);
        later(SecondsToAsk, [still = std::weak_ptr(asking)] {
            error_code ignored;
            if (auto silent = still.lock()) (*silent)->socket.close(ignored);
        });
        http::async_read(visitor->socket, visitor->buffer, visitor->parser, [self = shared_from_this(), asking](error_code error, size_t) {
            Ref<Visitor> visitor = *asking;
            if (error || !self->acceptor.is_open()) return;
            auto& question = visitor->parser.get();
            if (self->onSocket && beast::websocket::is_upgrade(question))
                return welcome(std::move(visitor->socket), question, [self](Ref<Socket> socket) {
                    if (self->acceptor.is_open()) self->onSocket(socket);
                });
            std::string_view target = question.target();
            // "/index.php?a=1" gives the path "/index.php" and the form "a=1"; without a question
            // mark the form is empty. A POST takes its form from the body, and its query is
            // dropped.
            auto end = std::min(target.find('?'), target.size());
            visitor->sender = senderOf(visitor->socket);
            visitor->host = question[http::field::host];
            visitor->path = target.substr(0, end);
            visitor->form =
                question.method() == http::verb::post ? question.body() : std::string(target.substr(std::min(end + 1, target.size())));
            self->onAsk(visitor);
        });
    }
    tcp::acceptor acceptor{network()};
    Function<void(Ref<HttpAsk>)> onAsk;
    Function<void(Ref<Socket>)> onSocket;
};

HttpServer::HttpServer(int port, Function<void(Ref<HttpAsk>)> onAsk, Function<void(Ref<Socket>)> onSocket, const char* at)
    : door(std::make_shared<Door>()) {
    door->onAsk = std::move(onAsk);
    door->onSocket = std::move(onSocket);
    try {
        door->acceptor = tcp::acceptor(network(), {asio::ip::make_address(at), uint16_t(port)});
        door->welcomeNext();
    } catch (const boost::system::system_error& fault) {
        // The server object stays, but hears nobody, and port() gives 0.
        echoError("warning: no server at port " + std::to_string(port) + ": " + fault.code().message());
    }
}

HttpServer::~HttpServer() {
    error_code ignored;
    door->acceptor.close(ignored);
}

int HttpServer::port() const {
    error_code error;
    // Asked of the socket, since port 0 lets the system choose.
    auto place = door->acceptor.local_endpoint(error);
    return error ? 0 : place.port();
}
