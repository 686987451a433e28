// A maze: cells on a square lattice around its entry at 0,0, y upwards. What isn't among them is an obstacle.
//
//   MazeGrid grid(info["ChallengeMazeMap"]);
//   for (MazeSpot step : mazeXY_Add)
//       if (auto* cell = grid.find(here + step)) send(cell->at.key());          // "-1_2"
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"
#include <compare>
#include <map>
#include <string>
#include <vector>

constexpr int maxGridX = 35, maxGridY = 35;

struct MazeSpot {
    int x = 0, y = 0;
    static MazeSpot of(const Value& key);  // held to one step beyond the bounds
    std::string key() const;
    bool inside() const { return x >= -maxGridX && x <= maxGridX && y >= -maxGridY && y <= maxGridY; }
    bool touches(MazeSpot other) const;  // they share a side
    MazeSpot operator+(MazeSpot step) const { return {x + step.x, y + step.y}; }
    auto operator<=>(const MazeSpot&) const = default;
};
constexpr MazeSpot mazeEntry, mazeXY_Add[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};  // up, right, down, left

struct MazeGridInfo {
    MazeSpot at;
    EMazeEventType type = EMazeEventType::Empty;
    int id = 0;  // of its event; of an exit an EMazeExitEventId
    EMazeEventState state = EMazeEventState::Initial;

    bool isRoad() const { return type != EMazeEventType::Entry && type != EMazeEventType::Exit; }
    bool hasEvent() const { return isRoad() && type != EMazeEventType::Empty; }
    bool isRevealed() const { return state != EMazeEventState::Initial && state != EMazeEventState::Invisible; }
    bool isFound() const { return state == EMazeEventState::Activate || state == EMazeEventState::Offset; }
    // a step there takes a bundle: not where a tool lies, as that answer doesn't tell of supplies
    bool costsSupplies() const { return !isFound() && type != EMazeEventType::Tool && type != EMazeEventType::Exit; }
    bool isLandmark() const;  // altars and captives, which show through the fog
    bool isFightExit() const { return type == EMazeEventType::Exit && id == EMazeExitEventId::FightExit; }
    bool isActiveBuff() const {
        return (type == EMazeEventType::Buff || type == EMazeEventType::Debuff) && state == EMazeEventState::Activate;
    }
};

class MazeGrid {
public:
    MazeGrid() = default;
    explicit MazeGrid(const Value& list);  // of {GId, GX, GY, EType, EId, EState}
    Value list() const;

    MazeGridInfo* find(MazeSpot at);
    const MazeGridInfo* find(MazeSpot at) const;
    const MazeGridInfo* exit() const;    // the first
    void put(const MazeGridInfo& cell);  // over the one that is there; nothing beyond the bounds
    void lay(int trap, MazeSpot at);     // it is taken from where it lay: a fight counts only one of a kind
    void remove(MazeSpot at);
    auto begin() { return cells.begin(); }  // in the order in which they came
    auto end() { return cells.end(); }
    auto begin() const { return cells.begin(); }
    auto end() const { return cells.end(); }
    int size() const { return int(cells.size()); }

    int count(EMazeEventType type) const;
    int roads() const;
    int trapCost() const;
    int neighbours(MazeSpot at) const;
    std::vector<MazeSpot> frontier() const;     // the obstacles beside it, where it may grow
    std::map<MazeSpot, int> distances() const;  // in steps from the entry, of the cells that can be reached
    bool isLinked() const;                      // all can be reached, and the entry doesn't stand alone
private:
    std::vector<MazeGridInfo> cells;
    std::map<MazeSpot, size_t> places;
};
