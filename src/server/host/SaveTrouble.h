// What whoever starts a server or the game must be told of the save: what() for the log, forPlayer for a box.
#pragma once
#include <stdexcept>
#include <string>

namespace server {

struct SaveTrouble : std::runtime_error {
    SaveTrouble(const std::string& what, std::string forPlayer) : runtime_error(what), forPlayer(std::move(forPlayer)) {}
    std::string forPlayer;
};

}
