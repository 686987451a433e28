// Who the servers are is checked: a certificate must be trusted, valid and made out for that host.
#include "base/Http.h"
#include "base/Wire.h"
#include "base/files.h"
#include "support/until.h"
#include <boost/asio/detached.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

struct Certificate {  // made out by itself
    Certificate(const char* host, long seconds) {
        X509_gmtime_adj(X509_getm_notBefore(x509.get()), -86400);
        X509_gmtime_adj(X509_getm_notAfter(x509.get()), seconds);
        // Versions count from 0, so 2 means version 3, the first that allows extensions.
        X509_set_version(x509.get(), 2);
        ASN1_INTEGER_set(X509_get_serialNumber(x509.get()), seconds);
        X509_set_pubkey(x509.get(), key.get());
        auto* name = X509_get_subject_name(x509.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(host), -1, -1, 0);
        // Issuer and subject are the same, so no other authority vouches for it: a client accepts
        // it only if it is itself among the trusted ones.
        X509_set_issuer_name(x509.get(), name);
        // The alternative name is what a client compares with the host it called.
        std::unique_ptr<X509_EXTENSION, void (*)(X509_EXTENSION*)> hosts(
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, host), X509_EXTENSION_free);
        X509_add_ext(x509.get(), hosts.get(), -1);
        // Comes last because the signature covers all the fields set above.
        X509_sign(x509.get(), key.get(), EVP_sha256());
    }
    std::string pem() const {
        std::unique_ptr<BIO, int (*)(BIO*)> out(BIO_new(BIO_s_mem()), BIO_free);
        PEM_write_bio_X509(out.get(), x509.get());
        char* text = nullptr;
        // text points into the memory of out, so the bytes are copied into the returned string
        // before out is freed.
        long size = BIO_get_mem_data(out.get(), &text);
        return {text, size_t(size)};
    }
    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    std::unique_ptr<X509, void (*)(X509*)> x509{X509_new(), X509_free};
};

struct Secure {  // answers one visitor with "ok", or says back what a WebSocket says
    explicit Secure(const Certificate& certificate) {
        SSL_use_certificate(stream.native_handle(), certificate.x509.get());
        SSL_use_PrivateKey(stream.native_handle(), certificate.key.get());
        // Accepts once, so each connection under test needs a Secure of its own. Each step starts
        // the next from its callback, and all of them use members of this object.
        door.async_accept(stream.next_layer(), [this](error_code) {
            stream.async_handshake(asio::ssl::stream_base::server, [this](error_code error) {
                if (error) return stream.next_layer().close();
                http::async_read(stream, buffer, request, [this](error_code, size_t) {
                    if (beast::websocket::is_upgrade(request)) return talk();
                    // 40 is the length of the whole literal: 17 + 19 for the two lines, 2 for the
                    // empty one and 2 for "ok". A literal also outlives the write, which goes on
                    // after this call.
                    asio::async_write(stream, asio::buffer("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok", 40), asio::detached);
                });
            });
        });
    }
    ~Secure() {  // what still goes on here ends before the ground under it
        error_code ignored;
        door.close(ignored);
        beast::get_lowest_layer(stream).close(ignored);
        // Closing makes pending operations finish with an error, and their callbacks still hold
        // this. They have to run now, while the members exist.
        while (network().poll()) {}
    }
    void talk() {
        // The upgrade request has already been read as HTTP, so it is handed over here; waiting
        // for it on the line again would never end.
        socket.async_accept(request, [this](error_code) {
            buffer.clear();
            socket.async_read(buffer, [this](error_code, size_t) { socket.async_write(buffer.data(), asio::detached); });
        });
    }
    int port() { return door.local_endpoint().port(); }
    // The order of these members matters: stream needs context, and socket keeps a reference to
    // stream, so each is built after what it uses and destroyed before it.
    asio::ssl::context context{asio::ssl::context::tls_server};
    tcp::acceptor door{network(), {asio::ip::address_v4::loopback(), 0}};
    asio::ssl::stream<tcp::socket> stream{network(), context};
    beast::websocket::stream<asio::ssl::stream<tcp::socket>&> socket{stream};
    beast::flat_buffer buffer;
    http::request<http::string_body> request;
};

TEST(Tls, OnlyTheRightHostIsTalkedTo) {
    Certificate good("IP:127.0.0.1", 3600), other("DNS:elsewhere.example", 3600), old("IP:127.0.0.1", -3600), unknown("IP:127.0.0.1", 7200);
    std::string trusted = testing::TempDir() + "trusted.pem";
    // The expired one and the one for another host are listed as trusted too, so each can fail
    // only for its own fault. unknown is made out like good but is left out of the list.
    ASSERT_TRUE(writeFile(trusted, good.pem() + other.pem() + old.pem()));
    setenv("SSL_CERT_FILE", trusted.c_str(), 1);  // read at the first secure connection of this program

    struct {
        const char* who;
        const Certificate& certificate;
        std::string expected;
    } cases[] = {
        {"trusted", good, "ok"},
        {"made out for another host", other, "failed"},
        {"expired", old, "failed"},
        {"unknown", unknown, "failed"},
    };
    for (auto& [who, certificate, expected] : cases) {
        SCOPED_TRACE(who);
        Secure server(certificate);
        // Declared after server, so the client goes first and the server then clears up what is
        // left.
        Http http;
        std::string answer;
        http.get("https://127.0.0.1:" + std::to_string(server.port()),
                 [&](bool arrived, std::string_view body) { answer = arrived ? body : "failed"; });
        // If nothing comes in time, answer stays empty and the comparison below fails, so the
        // result of until isn't needed.
        until([&] { return !answer.empty(); });
        EXPECT_EQ(answer, expected);
    }

    // The same check holds for wss: line sends once the connection is open, and the server says
    // the text back.
    Secure server(good);
    Socket line;
    std::string heard;
    line.onOpen = [&] { line.send("刘备"); };
    line.onMessage = [&](std::string_view text) { heard = text; };
    line.connect("wss://127.0.0.1:" + std::to_string(server.port()));
    until([&] { return !heard.empty(); });
    EXPECT_EQ(heard, "刘备");
}
