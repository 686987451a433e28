// HTTP, both ends. Each request gets its own answer, exactly once, from pollNetwork().
//
//   Http http;                                      // what it asked for is forgotten with it
//   http.get("https://area.example.org/?data={\"Id\":5}", [](bool arrived, std::string_view body) { ... });
//   http.post("http://127.0.0.1:7000/user/login", "account=liubei&sign=...", answer);
//
//   HttpServer server(9201, [](Ref<HttpAsk> ask) { ask->answer(R"({"status":0})"); });
#pragma once
#include "Socket.h"

std::string urlEncoded(std::string_view text, std::string_view reserved = "");  // all but letters, digits, "-._~" and what is reserved

class Http {
public:
    Http() = default;
    Http(const Http&) = delete;
    using Answer = Function<void(bool arrived, std::string_view body)>;  // false: none came

    void get(std::string_view url, Answer answer);  // what a URL can't hold is encoded here: pass everything as it is
    void post(std::string_view url, const std::string& form, Answer answer);
    void forget() { self = std::make_shared<int>(); }  // what it has asked for so far: no answer comes
    double patience = 30;                              // seconds
private:
    struct Request;
    void send(std::string_view url, const std::string* form, Answer answer);

    std::shared_ptr<int> self = std::make_shared<int>();
};

class HttpAsk : public Counted {  // may be held and answered later; the visitor leaves when it is dropped
public:
    std::string host, path, form;                    // "127.0.0.1:9202", "/index.php", and the fields of its query or body as they came
    std::string sender;                              // "192.0.2.7"; of IPv6 the network, whose addresses one device may all have
    std::string field(std::string_view name) const;  // decoded; "" when absent
    virtual void answer(std::string_view body, int status = 200) = 0;
};

class HttpServer {  // answers requests, and welcomes WebSockets on the same port
public:
    HttpServer(int port, Function<void(Ref<HttpAsk>)> onAsk, Function<void(Ref<Socket>)> onSocket = {},
               const char* at = "127.0.0.1");  // port 0: a free one
    ~HttpServer();
    int port() const;  // 0 when it couldn't be had
private:
    struct Door;
    std::shared_ptr<Door> door;
};
