// One end of a WebSocket. Its functions are called from pollNetwork() and stay when it connects anew; a connection that has
// been replaced is never heard of again.
//
//   Socket line;
//   line.onMessage = [](std::string_view text) { ... };
//   line.connect("wss://play.example.org:9101");
#pragma once
#include "network.h"
#include <memory>
#include <string>
#include <string_view>

class Socket : public Counted {
public:
    enum State { Connecting, Open, Closing, Closed };
    // A longer one ends the connection. A server takes in no more than it needs to refuse a request that is too long.
    static constexpr size_t MaxFrame = 16 << 20, MaxFromVisitor = 128 << 10;

    class Line;
    Socket() = default;
    explicit Socket(std::shared_ptr<Line> line) : line(std::move(line)) {}  // a visitor's, see HttpServer
    ~Socket() override { drop(); }
    void connect(const std::string& url);  // onOpen follows, or onError and onClose
    bool send(std::string_view text);      // lost unless the connection is open
    void close();
    void drop();                                 // says goodbye, and hears nothing more
    void breakOff(std::string_view begun = {});  // as a lost connection does, in the middle of that message
    State state() const;

    Function<void()> onOpen, onClose;
    Function<void(std::string_view text)> onMessage;
    Function<void(std::string_view fault)> onError;
private:
    std::shared_ptr<Line> line;
};
