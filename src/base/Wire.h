// A TCP connection, plain or under TLS: what Socket.cpp and Http.cpp stand on. Heavy to include, so nobody else does.
#pragma once
#include "Socket.h"
#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/teardown.hpp>
#include <optional>
#include <string>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using asio::ip::tcp;
using boost::system::error_code;

// The one context that all connections share; pollNetwork runs its handlers.
asio::io_context& network();

// Offers what Beast's WebSocket stream asks of the layer below it. Reads and writes go through TLS
// once greet has set it up, and straight to the socket before that or without it. The TLS stream
// refers to the socket member, so a Wire must stay where it is from then on.
class Wire {
public:
    struct Address {  // "wss://host:9101/path?query"
        static std::optional<Address> read(std::string_view url);
        bool secure = false;
        std::string host, port, path = "/";
        // The host is kept without brackets, and one with a colon gets them back: "::1" and "80"
        // give "[::1]:80".
        std::string name() const { return host.find(':') == host.npos ? host + ":" + port : "[" + host + "]:" + port; }
    };

    using executor_type = tcp::socket::executor_type;
    explicit Wire(tcp::socket socket) : socket(std::move(socket)) {}
    explicit Wire(asio::io_context& io) : socket(io) {}
    executor_type get_executor() { return socket.get_executor(); }

    void reach(const Address& address, Function<void(error_code)> done);  // whoever holds the wire holds it until then
    // What is pending fails with an error, and its handler hears of it. The lookup needs a cancel
    // of its own, as it doesn't use the socket. Cutting twice does no harm.
    void cut() {
        error_code ignored;
        socket.close(ignored);
        finder.cancel();
    }

    template <class Buffers, class Done> void async_read_some(const Buffers& to, Done&& done) {
        if (tls) tls->async_read_some(to, std::forward<Done>(done));
        else socket.async_read_some(to, std::forward<Done>(done));
    }
    template <class Buffers, class Done> void async_write_some(const Buffers& from, Done&& done) {
        if (tls) tls->async_write_some(from, std::forward<Done>(done));
        else socket.async_write_some(from, std::forward<Done>(done));
    }
    template <class Done> friend void async_teardown(beast::role_type role, Wire& wire, Done&& done) {
        beast::websocket::async_teardown(role, wire.socket, std::forward<Done>(done));
    }
    // Beast calls this when one of its timeouts runs out.
    friend void beast_close_socket(Wire& wire) { wire.cut(); }
private:
    void greet(const std::string& host, Function<void(error_code)> done);

    tcp::socket socket;
    // Built from the socket's executor, so it must be declared after the socket.
    tcp::resolver finder{socket.get_executor()};
    std::optional<asio::ssl::stream<tcp::socket&>> tls;
};

// For a visitor who asked for a WebSocket.
void welcome(tcp::socket visitor, const http::request<http::string_body>& greeting, Function<void(Ref<Socket>)> done);
