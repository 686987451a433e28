/*
 * Keeps a maze as a list of cells in the order of their arrival, with a map from each spot to its
 * index in that list. Whatever adds or removes a cell has to keep the two in step, since find
 * relies on the map. Growth and reachability are worked out on demand by stepping up, right, down
 * and left from the cells and the entry.
 */
#include "grid.h"
#include "base/number.h"
#include "qoMazeEventTable.h"
#include <algorithm>
#include <cstdlib>
#include <deque>
#include <set>

MazeSpot MazeSpot::of(const Value& key) {
    std::string text = key.text();
    size_t cut = text.find('_');
    if (cut == text.npos) return {};
    // A number too large ends one step outside, not on the border: "99_0" becomes 36, 0, which
    // inside() then refuses. A plain clamp to 35 would name a real spot.
    auto held = [](const std::string& number, int most) { return std::clamp(toInt(numberOf(number)), -most - 1, most + 1); };
    return {held(text.substr(0, cut), maxGridX), held(text.substr(cut + 1), maxGridY)};
}

std::string MazeSpot::key() const { return std::to_string(x) + "_" + std::to_string(y); }
// A sum of 1 leaves out the spot itself and the diagonals, which give 0 and 2.
bool MazeSpot::touches(MazeSpot other) const { return std::abs(x - other.x) + std::abs(y - other.y) == 1; }

bool MazeGridInfo::isLandmark() const {
    if (type != EMazeEventType::NpcFight) return type == EMazeEventType::Buff;
    auto* event = qoMazeEventTable.find(id);
    return event && event->npcType == EMazeNpcFightType::RescueNpc;
}

MazeGrid::MazeGrid(const Value& list) {
    if (!list.isList()) return;
    // GId isn't read, as GX and GY say the same. Through put, a repeated spot keeps its last cell
    // and one out of bounds is dropped.
    for (Value cell : list) put({{cell["GX"].num(), cell["GY"].num()}, cell["EType"].num(), cell["EId"].num(), cell["EState"].num()});
}

Value MazeGrid::list() const {
    Value list = Value::list();
    for (auto& [at, type, id, state] : cells)
        list.add({{"GId", at.key()}, {"GX", at.x}, {"GY", at.y}, {"EType", type}, {"EId", id}, {"EState", state}});
    return list;
}

// The pointer leads into the list, so it holds only until a cell is added or removed.
MazeGridInfo* MazeGrid::find(MazeSpot at) {
    auto place = places.find(at);
    return place == places.end() ? nullptr : &cells[place->second];
}
const MazeGridInfo* MazeGrid::find(MazeSpot at) const { return const_cast<MazeGrid*>(this)->find(at); }

const MazeGridInfo* MazeGrid::exit() const {
    auto found = std::ranges::find_if(cells, [](auto& cell) { return cell.type == EMazeEventType::Exit; });
    return found == cells.end() ? nullptr : &*found;
}

void MazeGrid::put(const MazeGridInfo& cell) {
    if (!cell.at.inside()) return;
    // emplace changes nothing for a spot already known, so the new index, the size before
    // push_back, is stored only for a new cell.
    if (places.emplace(cell.at, cells.size()).second) cells.push_back(cell);
    else *find(cell.at) = cell;
}

void MazeGrid::lay(int trap, MazeSpot at) {
    // The old trap's cell becomes an empty road and isn't removed, which could cut the maze in
    // two. This comes before put, or the new trap would be wiped as well.
    for (auto& cell : cells)
        if (cell.type == EMazeEventType::Debuff && cell.id == trap) cell = {cell.at};
    put({at, EMazeEventType::Debuff, trap});
}

void MazeGrid::remove(MazeSpot at) {
    std::erase_if(cells, [&](auto& cell) { return cell.at == at; });
    // Erasing shifts the later cells forward, so all indices are built anew.
    places.clear();
    for (size_t i = 0; i < cells.size(); i++) places[cells[i].at] = i;
}

int MazeGrid::count(EMazeEventType type) const {
    return int(std::ranges::count_if(cells, [&](auto& cell) { return cell.type == type; }));
}
int MazeGrid::roads() const { return int(std::ranges::count_if(cells, &MazeGridInfo::isRoad)); }
int MazeGrid::neighbours(MazeSpot at) const {
    return int(std::ranges::count_if(mazeXY_Add, [&](MazeSpot step) { return places.contains(at + step); }));
}

int MazeGrid::trapCost() const {
    int cost = 0;
    for (auto& cell : cells)
        if (auto* trap = qoMazeEventTable.find(cell.id); trap && cell.type == EMazeEventType::Debuff) cost += trap->buffCost;
    return cost;
}

std::vector<MazeSpot> MazeGrid::frontier() const {
    std::set<MazeSpot> spots;
    for (MazeSpot step : mazeXY_Add) {
        spots.insert(mazeEntry + step);
        for (auto& cell : cells) spots.insert(cell.at + step);
    }
    // The set has already merged spots that several cells share. What remains is free, within
    // bounds and not the entry; an empty maze offers the four spots around it.
    std::erase_if(spots, [&](MazeSpot at) { return at == mazeEntry || !at.inside() || find(at); });
    return {spots.begin(), spots.end()};
}

std::map<MazeSpot, int> MazeGrid::distances() const {
    std::map<MazeSpot, int> steps{{mazeEntry, 0}};
    // A breadth-first search: emplace succeeds only on the first visit, which is also the shortest
    // way, so no cell is queued twice. The entry counts as step 0 even if it isn't among the
    // cells.
    for (std::deque open{mazeEntry}; !open.empty(); open.pop_front())
        for (MazeSpot step : mazeXY_Add)
            if (MazeSpot next = open.front() + step; find(next) && steps.emplace(next, steps[open.front()] + 1).second)
                open.push_back(next);
    return steps;
}

bool MazeGrid::isLinked() const {
    auto reached = distances();
    // distances() always holds the entry, so only a size above 1 shows that a cell beside it can
    // be reached.
    return std::ranges::all_of(cells, [&](auto& cell) { return reached.size() > 1 && reached.contains(cell.at); });
}
