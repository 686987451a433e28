// What rankings, searches and lists ask of players by the hundred. It is kept beside their records too, so that nobody's has to be opened
// for it:
//
//   static Trait score("MazeScore", [](const Player& player) { return player.data["Maze"]["Score"]; });
//   for (int id : allPlayers()) ranks.emplace_back(score.of(id).num(), id);
//
// Whoever changes what one says gives it a new name: then the next start works it out for everybody.
#pragma once
#include "Answer.h"

namespace server {

struct Trait : Listed<Trait> {
    using Read = Function<Value(const Player& player)>;
    Trait(std::string name, Read read) : name(std::move(name)), read(std::move(read)) {}
    Value of(int player) const;  // only to be read; none of an id that is nobody's
    const std::string name;
    const Read read;
};

}
