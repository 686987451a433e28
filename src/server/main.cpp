// The stand-in server by itself, for clients whose settings name this machine as their host:
//
//   server                                           # for this machine alone
//   server 0.0.0.0                                   # for phones in the same network too
//
// Its world is kept in the same folder as the client's own data. A client elsewhere needs the same keys in its settings.
#include "base/files.h"
#include "base/log.h"
#include "server/host/Server.h"
#include <csignal>

static volatile std::sig_atomic_t ended = 0;

int main(int argc, char** argv) {
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { ended = 1; });
    const std::vector<int> ports{9101, 7000, 9201, 9202, 9206, 9001, 9002, 9006, 9021, 9022, 9026};  // of every build
    server::Server here(writablePath() + "world.json", ports, argc > 1 ? argv[1] : "127.0.0.1");
    if (!here.port()) return 1;
    echoInfo("serving the world in " + writablePath());
    while (!ended) pollNetwork(0.5);
}
