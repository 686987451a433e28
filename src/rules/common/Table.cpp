/*
 * Turns a tab-separated file into the records of a table. load() reads the text, rowsOf() cuts it
 * into rows and settles their ids, and append() gets the cells in the final order. Meanwhile
 * places pairs ids with positions, which place() later searches by halves. The tables form a
 * linked list, and loadAll() follows it to load them and count their rows.
 */
#include "Table.h"
#include "Cells.h"
#include "base/files.h"
#include "base/log.h"
#include "base/number.h"
#include "usable.h"
#include <algorithm>
#include <set>
#include <unordered_map>

// Set before constructors run, so global tables can be linked in whatever order they are built.
constinit AnyTable* AnyTable::first = nullptr;

static std::vector<std::string_view> split(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    // Empty parts are kept, since a cell left blank must still hold its column. The parts are
    // views and need the text to stay alive.
    for (size_t end; (end = text.find(at)) != text.npos; text.remove_prefix(end + 1)) parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

static std::string_view trimmed(std::string_view text) {
    auto from = text.find_first_not_of(' ');
    return from == text.npos ? "" : text.substr(from, text.find_last_not_of(' ') + 1 - from);
}

// Commas inside quotes or inner brackets don't divide: "[1,[2,3],4]" gives 1, [2,3] and 4. Text
// that is no list counts as a single item.
std::vector<std::string_view> itemsOf(std::string_view list) {
    list = trimmed(list);
    if (!isListText(list)) return list.empty() ? std::vector<std::string_view>() : std::vector{list};
    std::vector<std::string_view> items;
    size_t from = 1;
    int depth = 0;
    bool quoted = false;
    for (size_t i = 0; i < list.size(); i++) {
        char c = list[i];
        if (c == '"') quoted = !quoted;
        if (quoted) continue;
        bool over = c == ']' && --depth == 0;
        if (c == '[') depth++;
        if (!over && !(c == ',' && depth == 1)) continue;
        // "[]" gives no item and a comma before the end adds none, but an empty place before a
        // comma is kept as an empty item.
        if (i > from || c == ',') items.push_back(trimmed(list.substr(from, i - from)));
        // Anything after the closing bracket makes the whole list count as empty.
        if (over) return i + 1 == list.size() ? items : std::vector<std::string_view>();
        from = i + 1;
    }
    return {};  // it has no end
}

void read(Cells& c, int& to) { to = toInt(numberOf(c.next())); }
void read(Cells& c, double& to) { to = numberOf(c.next()); }
void read(Cells& c, bool& to) { to = numberOf(c.next()) == 1; }
void read(Cells& c, std::string& to) {
    to = c.next();
    if (to.size() > 1 && to.front() == '"' && to.back() == '"') to = to.substr(1, to.size() - 2);
}

int AnyTable::place(int id) const {
    need();
    // Positions start at 0, so the pair with 0 sorts no later than the entry for this id.
    auto at = std::ranges::lower_bound(places, std::pair(id, 0));
    return at != places.end() && at->first == id ? at->second : -1;
}

namespace {
struct Row {
    int id;
    std::vector<std::string_view> cells;
    int sortKey = 0;
};
}

// In the file's order. A row whose id has been there before replaces the earlier one.
static std::vector<Row> rowsOf(std::string_view text, TableKey key) {
    constexpr size_t Headings = 2;
    std::vector<Row> rows;
    std::unordered_map<int, size_t> seen;
    auto lines = split(text, '\n');
    for (size_t i = Headings; i < lines.size(); i++) {
        if (lines[i].ends_with('\r')) lines[i].remove_suffix(1);
        auto cells = split(lines[i], '\t');
        if (cells[0].empty()) continue;
        int id = toInt(numberOf(cells[0]));
        // Id 12 at level 3 becomes 12003, so levels must stay below 1000 to keep ids apart. The
        // sum is made in double, where a large id can't overflow an int.
        if (key == TableKey::IdAndLevel) id = toInt(id * 1000.0 + (cells.size() > 1 ? numberOf(cells[1]) : 0));
        if (key == TableKey::Row) id = int(rows.size()) + 1;
        // A repeated id swaps in the new cells but keeps the earlier row's place in the order.
        auto [earlier, isNew] = seen.try_emplace(id, rows.size());
        if (isNew) rows.push_back({id, std::move(cells)});
        else rows[earlier->second].cells = std::move(cells);
    }
    return rows;
}

void warnOfTable(std::string_view table, const std::string& what) { echoError("warning: " + std::string(table) + ": " + what); }

void warnOfMissingRow(std::string_view table) {
    static std::set<std::string, std::less<>> told;
    if (told.emplace(table).second) warnOfTable(table, "it lacks a row that the game relies on");
}

void AnyTable::load() {
    loaded = true;
    tableBeingRead = file;
    // The cells are views into this local text, so records must have copied what they keep by the
    // time load() ends.
    std::string text;
    if (!readFile(findAsset(std::string(file) + ".tsv"), text)) echoError("warning: no table " + std::string(file));
    auto rows = rowsOf(text, key);
    for (auto& row : rows) {
        // The cells are copied here because append() needs them again in the second pass.
        Cells cells(row.cells);
        row.sortKey = sortKey(cells);
    }
    if (order == RowOrder::ById) std::ranges::sort(rows, {}, [](const Row& row) { return std::pair(row.sortKey, row.id); });
    for (auto& row : rows) {
        // The position is noted while rows are still in their final order; only afterwards is
        // places sorted by id for the search.
        places.emplace_back(row.id, int(places.size()));
        Cells cells(std::move(row.cells));
        append(cells);
    }
    std::ranges::sort(places);
}

int AnyTable::loadAll() {
    int rows = 0;
    for (auto* table = first; table; table = table->next) {
        table->need();
        rows += int(table->places.size());
    }
    return rows;
}
