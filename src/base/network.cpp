/*
 * Drives whatever waits for time or the network, and opens the connections that Wire stands for.
 * Each pollNetwork first calls the timers that are due, then runs handlers that are ready, and
 * sleeps only if there were none and the caller allows it. Connecting is a chain of handlers:
 * reach looks up the host, connects, and for a secure address goes on to greet for the TLS
 * handshake before it calls done.
 */
#include "network.h"
#include "Wire.h"
#include "clock.h"
#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

namespace {
struct Timer {
    int64_t due;
    Function<void()> call;
};
}
static std::vector<Timer> timers;

asio::io_context& network() {
    static asio::io_context& io = *std::make_unique<asio::io_context>(1).release();  // never freed: sockets in global objects go after it
    return io;
}

void later(double seconds, Function<void()> call) { timers.push_back({millisecondNow() + std::llround(seconds * 1000), std::move(call)}); }

static void runTimers() {
    auto now = millisecondNow();
    auto waiting = std::stable_partition(timers.begin(), timers.end(), [now](const Timer& t) { return t.due <= now; });
    // Copied out before any is called, since a call to later may move the vector. A timer set
    // meanwhile waits for the next round, even with zero seconds.
    std::vector<Timer> due(timers.begin(), waiting);
    timers.erase(timers.begin(), waiting);  // first, since who is called may set others
    // Stable, so timers due at the same moment run in the order they were set.
    std::ranges::stable_sort(due, {}, &Timer::due);
    for (auto& timer : due) timer.call();
}

void pollNetwork(double wait) {
    runTimers();
    auto& io = network();
    // A context that ran out of work counts as stopped, and would run nothing more without this.
    io.restart();
    auto enough = std::chrono::steady_clock::now() + std::chrono::milliseconds(8);  // a flood leaves the game its frames
    bool busy = false;
    while (io.poll_one() && std::chrono::steady_clock::now() < enough) busy = true;
    if (busy || wait <= 0) return;
    // Sleeps no longer than until the next timer: of half a second, 0.12 is left if one is due in
    // 120 milliseconds. An overdue one still gives a millisecond.
    for (auto& timer : timers) wait = std::min(wait, std::max(double(timer.due - millisecondNow()) / 1000, 0.001));
    io.restart();
    // Without this, a context with nothing pending would return at once instead of waiting.
    auto idle = asio::make_work_guard(io);
    io.run_one_for(std::chrono::microseconds(int64_t(wait * 1e6)));
}

std::optional<Wire::Address> Wire::Address::read(std::string_view url) {
    Address found;
    auto scheme = url.find("://");
    if (scheme == url.npos) return {};
    std::string_view kind = url.substr(0, scheme);
    found.secure = kind == "wss" || kind == "https";
    if (!found.secure && kind != "ws" && kind != "http") return {};
    url.remove_prefix(scheme + 3);
    auto end = std::min(url.find_first_of("/?"), url.size());
    std::string_view place = url.substr(0, end), path = url.substr(end);
    // In "[::1]" the colons belong to the host, so a port is looked for only when the bracket
    // isn't last.
    auto colon = place.ends_with(']') ? place.npos : place.rfind(':');
    found.port = colon == place.npos ? found.secure ? "443" : "80" : place.substr(colon + 1);
    place = place.substr(0, colon);
    if (place.starts_with('[') && place.ends_with(']')) place = place.substr(1, place.size() - 2);
    found.host = place;
    if (!path.empty()) found.path = path.starts_with('/') ? std::string(path) : "/" + std::string(path);
    bool number =
        !found.port.empty() && found.port.size() < 6 && std::ranges::all_of(found.port, [](char c) { return c >= '0' && c <= '9'; });
    bool host = !place.empty() && std::ranges::all_of(place, [](unsigned char c) { return c > ' ' && c < 127 && c != '@'; });
    return number && host ? std::optional(found) : std::nullopt;
}

static asio::ssl::context& trusted() {
    static asio::ssl::context& context = *[] {
        auto made = std::make_unique<asio::ssl::context>(asio::ssl::context::tls_client);
        made->set_default_verify_paths();  // the device's; SSL_CERT_FILE adds a development certificate
        made->set_verify_mode(asio::ssl::verify_peer);
        return made.release();
    }();
    return context;
}

void Wire::reach(const Address& address, Function<void(error_code)> done) {
    bool secure = address.secure;
    finder.async_resolve(
        address.host, address.port, [this, secure, host = address.host, done](error_code error, tcp::resolver::results_type places) {
            if (error) return done(error);
            // Tries the addresses found one after another until one answers.
            asio::async_connect(socket, places, [this, secure, host, done](error_code error, const tcp::endpoint&) {
                if (error) return done(error);
                socket.set_option(tcp::no_delay(true), error);
                // An empty error, so a socket that refuses the option still counts as connected.
                if (!secure) return done({});
                greet(host, done);
            });
        });
}

void Wire::greet(const std::string& host, Function<void(error_code)> done) {
    tls.emplace(socket, trusted());
    // Must be set before the handshake, which otherwise checks the certificate's chain but not
    // whose it is.
    tls->set_verify_callback(asio::ssl::host_name_verification(host));
    error_code isName;
    asio::ip::make_address(host, isName);
    // Parsing fails for a name and succeeds for a numeric address. Only names are sent along, as
    // the TLS extension allows no addresses.
    if (isName) SSL_set_tlsext_host_name(tls->native_handle(), host.c_str());
    tls->async_handshake(asio::ssl::stream_base::client, done);
}
