// fuzz [INPUTS] [SEED] [BIGGEST NUMBER]: nonsense for frames, HTTP answers and requests (tools/Fuzz.h), and for the data tables: a spoilt copy of
// them is read by a process of its own for each 30,000 inputs. It ends with 1 at a finding.
//
//   cmake --preset fuzz && ninja -C build/fuzz fuzz && build/fuzz/fuzz 2>fuzz.log
#include "Fuzz.h"
#include "base/files.h"
#include "base/log.h"
#include "rules/common/Table.h"
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

// A number for a length is a finding too.
extern "C" const char* sanitizerOptions() { return "intercept_tls_get_addr=0:hard_rss_limit_mb=3000"; }

static int readSpoiltTables(const fs::path& home, std::mt19937& chance) {
    fs::path res = home / "res";
    fs::remove_all(res);
    fs::create_directories(res);
    fs::copy("res/config", res / "config", fs::copy_options::recursive);
    for (auto& entry : fs::recursive_directory_iterator(res)) {
        std::string text;
        if (!entry.is_regular_file() || !readFile(entry.path(), text) || text.empty()) continue;
        for (size_t i = 0; i < text.size() / 100; i++) text[chance() % text.size()] = "\t\n\r[],\"-0.9e\xff\0a"[chance() % 15];
        writeFile(entry.path(), text);
    }
    pid_t child = fork();
    if (!child) {
        setenv("GAME_RES", res.c_str(), 1);
        AnyTable::loadAll();
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    return status != 0;
}

int main(int count, char** arguments) {
    int inputs = count > 1 ? std::atoi(arguments[1]) : 1'000'000;
    unsigned seed = count > 2 ? unsigned(std::atoi(arguments[2])) : 1;
    fs::path home = fs::temp_directory_path() / ("fuzz." + std::to_string(getpid()));
    fs::create_directories(home);
    setenv("GAME_HOME", home.c_str(), 1);
    std::mt19937 chance(seed);
    int findings = 0;
    for (int i = 0; i < inputs; i += 30'000) findings += readSpoiltTables(home, chance);
    {
        Fuzz fuzz(seed, count > 3 ? std::atof(arguments[3]) : 1e300);
        for (int done = 0; done < inputs; done += 10'000) {
            alarm(300);  // it hangs
            fuzz.run(std::min(inputs - done, 10'000));
            std::printf("%d inputs, %d faults, %zu kinds of request\n", std::min(inputs, done + 10'000), fuzz.faults, fuzz.relayed.size());
            std::fflush(stdout);
        }
        findings += fuzz.faults;
    }
    fs::remove_all(home);
    return findings ? 1 : 0;
}
