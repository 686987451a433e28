// The stand-in server by itself, for clients whose settings name this machine as their host.
#include "base/files.h"
#include "base/log.h"
#include "server/host/SaveTrouble.h"
#include "server/host/Server.h"
#include <csignal>
#include <cstdio>

// Serves the game from the command line: main takes one optional address, opens the world on its
// ports and polls the network until a signal ends it. This flag is all the handler touches, since
// volatile sig_atomic_t is what the language lets a handler write while the loop reads it.
static volatile std::sig_atomic_t ended = 0;

static constexpr const char* Usage = R"(server [ADDRESS]    serves the game until it is interrupted

  ADDRESS    where it listens: 127.0.0.1, for this machine alone, unless another is given; 0.0.0.0 for the whole network

Its world is world.db in the folder of the client's own data, or in GAME_HOME. Clients need "standIn": false,
this machine as their hosts, and the same keys in their res/settings.json.
)";

int main(int argc, char** argv) {
    // Only --help counts as asked for and goes to stdout with 0; two addresses or an unknown
    // option print the same text to stderr with 2.
    if (argc > 2 || (argc == 2 && argv[1][0] == '-')) {
        bool asked = argv[1] == std::string_view("--help");
        std::fputs(Usage, asked ? stdout : stderr);
        return asked ? 0 : 2;
    }
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { ended = 1; });
    const std::vector<int> ports{9101, 7000, 9201, 9202, 9206, 9001, 9002, 9006, 9021, 9022, 9026};  // of every build
    try {
        server::Server here(writablePath() + "world.db", ports, argc > 1 ? argv[1] : "127.0.0.1");
        if (!here.port()) return 1;
        echoInfo("serving the world in " + writablePath());
        while (!ended) pollNetwork(0.5);
    } catch (const server::SaveTrouble& trouble) {
        echoError(std::string("error: ") + trouble.what());
        return 1;
    }
}
