/*
 * Runs WebSocket connections over Wire and tells the Socket that owns each one what happens on it.
 * A Socket is a mere handle: the connection is a Line, kept alive by the handlers it waits for, so
 * it can still say goodbye after its Socket has let go. Outgoing and visiting lines meet in open,
 * which starts the read loop in listen. Failures to connect, accept or read all run into end,
 * which reports once. Texts are queued and written one at a time; a failed write stays silent and
 * leaves the report to the read.
 */
#include "Socket.h"
#include "Wire.h"
#include "log.h"
#include <boost/beast/websocket/stream.hpp>
#include <deque>
#include <utility>

namespace websocket = beast::websocket;

// 4,194,304 bytes. The test comes before a text is added, so the queue may pass this by one text.
static constexpr size_t MostWaiting = 4 << 20;

// One connection. It lives as long as something is under way on it, and is deaf once its socket has taken another.
class Socket::Line : public std::enable_shared_from_this<Line> {
public:
    explicit Line(tcp::socket socket, Socket* owner = nullptr) : owner(owner), ws(std::move(socket)) {
        ws.read_message_max(Socket::MaxFrame);
        ws.auto_fragment(false);
        // a dead line shows within a minute
        ws.set_option(websocket::stream_base::timeout{std::chrono::seconds(10), std::chrono::seconds(60), true});
    }
    void connect(const Wire::Address& address);
    void accept(const http::request<http::string_body>& greeting, Function<void(Ref<Socket>)> done);
    void send(std::string_view text);
    void close();
    void breakOff(std::string_view begun);
    void forget() {
        // Cleared first, so nothing that closing sets off can call into a Socket that may be going
        // away.
        owner = nullptr;
        close();
    }
    void refuse() {
        // Posted, not called, so that onError and onClose come from pollNetwork after connect has
        // returned, as with other failures.
        asio::post(network(), [self = shared_from_this()] { self->end(asio::error::invalid_argument); });
    }

    Socket::State state = Socket::Connecting;
private:
    void open();
    void listen();
    void write();
    void goodbye();
    void cut() { ws.next_layer().cut(); }
    void end(error_code error);
    template <class... Args> void tell(Function<void(Args...)> Socket::*what, Args... args) {
        // The owner is looked up anew each time: if onError drops the line, onClose is no longer
        // told.
        if (owner && owner->*what) (owner->*what)(args...);
    }

    Socket* owner;
    websocket::stream<Wire> ws;
    beast::flat_buffer incoming;
    std::deque<std::string> outgoing;
    size_t waiting = 0;  // bytes of them behind the one that is being written
};

void Socket::Line::connect(const Wire::Address& address) {
    // One limit of ten seconds for lookup, TCP, TLS and handshake together. The weak pointer keeps
    // the timer from holding a finished line; cutting makes the pending step fail, which leads to
    // end.
    later(10, [line = weak_from_this()] {
        if (auto self = line.lock(); self && self->state == Socket::Connecting) self->cut();
    });
    ws.next_layer().reach(address, [self = shared_from_this(), address](error_code error) {
        if (error) return self->end(error);
        self->ws.async_handshake(address.name(), address.path, [self](error_code error) {
            if (error) self->end(error);
            else self->open();
        });
    });
}

void Socket::Line::accept(const http::request<http::string_body>& greeting, Function<void(Ref<Socket>)> done) {
    ws.read_message_max(Socket::MaxFromVisitor);
    ws.async_accept(greeting, [self = shared_from_this(), done](error_code error) {
        if (error) return self->end(error);
        // The Socket exists only once the handshake is through. The read that open starts
        // completes in a later handler, so an onMessage set within done misses nothing.
        auto socket = make<Socket>(self);
        self->owner = socket.get();
        self->open();
        done(socket);
    });
}

void Socket::Line::open() {
    if (state != Socket::Connecting) return;
    state = Socket::Open;
    listen();
    tell(&Socket::onOpen);
}

void Socket::Line::listen() {
    // One read is pending at a time, and the text is a view into the buffer, valid only during the
    // callback. The loop goes on while closing, since its failure is what brings the line to end.
    ws.async_read(incoming, [self = shared_from_this()](error_code error, size_t) {
        if (error) return self->end(error);
        std::string_view text(static_cast<const char*>(self->incoming.data().data()), self->incoming.size());
        if (self->ws.got_text()) self->tell(&Socket::onMessage, text);
        else echoError("warning: a frame that isn't text was dropped");
        self->incoming.clear();
        self->listen();
    });
}

void Socket::Line::send(std::string_view text) {
    if (waiting > MostWaiting) return cut();  // the other end doesn't read
    // Copied, since the bytes must last until the write is done. A deque leaves its front where it
    // is while others are added behind.
    outgoing.emplace_back(text);
    if (outgoing.size() == 1) write();
    else waiting += text.size();
}

void Socket::Line::write() {
    ws.async_write(asio::buffer(outgoing.front()), [self = shared_from_this()](error_code error, size_t) {
        if (error) return;  // the read ends too, and tells
        self->outgoing.pop_front();
        if (!self->outgoing.empty()) {
            // With texts of 5, 7 and 9 bytes queued, waiting is 16; once the first is out, the
            // second moves up and 9 remain.
            self->waiting -= self->outgoing.front().size();
            self->write();
        } else if (self->state == Socket::Closing) {
            self->goodbye();
        }
    });
}

void Socket::Line::close() {
    if (state == Socket::Connecting) return cut();
    if (state != Socket::Open) return;
    // From here Socket::send refuses, but what is queued still goes out; write says goodbye after
    // the last of it.
    state = Socket::Closing;
    if (outgoing.empty()) goodbye();
}

void Socket::Line::goodbye() {
    ws.async_close(websocket::close_code::normal, [self = shared_from_this()](error_code) {});
}

void Socket::Line::breakOff(std::string_view begun) {
    if (!outgoing.empty()) return cut();  // another frame is on its way, and breaks off instead
    outgoing.emplace_back(begun);         // what is sent from here on waits behind it
    // False means that more of the message would follow, so the other end is left with an
    // unfinished one.
    ws.async_write_some(false, asio::buffer(outgoing.front()), [self = shared_from_this()](error_code, size_t) { self->cut(); });
}

void Socket::Line::end(error_code error) {
    if (state == Socket::Closed) return;
    // Worked out before the state is overwritten. Closed is set ahead of the callbacks, so a send
    // from one of them returns false.
    bool expected = state == Socket::Closing || error == websocket::error::closed;
    state = Socket::Closed;
    cut();
    if (error == websocket::error::message_too_big) echoError("warning: a frame was refused, since it is too long");
    std::string fault = error.message();
    if (!expected) tell<std::string_view>(&Socket::onError, fault);
    tell(&Socket::onClose);
}

// ---- The socket that others hold

void Socket::drop() {
    if (auto dropped = std::exchange(line, nullptr)) dropped->forget();
}

void Socket::connect(const std::string& url) {
    drop();
    line = std::make_shared<Line>(tcp::socket(network()), this);
    if (auto address = Wire::Address::read(url)) line->connect(*address);
    else line->refuse();
}

bool Socket::send(std::string_view text) {
    if (state() != Open) return false;
    line->send(text);
    return true;
}

void Socket::close() {
    if (line) line->close();
}
void Socket::breakOff(std::string_view begun) {
    if (state() == Open) line->breakOff(begun);
}
Socket::State Socket::state() const { return line ? line->state : Closed; }

void welcome(tcp::socket visitor, const http::request<http::string_body>& greeting, Function<void(Ref<Socket>)> done) {
    std::make_shared<Socket::Line>(std::move(visitor))->accept(greeting, std::move(done));
}
