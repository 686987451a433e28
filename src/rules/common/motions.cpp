/*
 * Knows the motions of each unit: how many frames they last and in which frames they strike. Rows
 * are read from a table in which row 0 holds the common motions; other rows start from a copy of
 * it and replace or add their own. Lookups go by unit and motion, and unitOf finds the unit from a
 * file name or a word.
 */
#include "motions.h"
#include "Cells.h"
#include "Table.h"
#include "base/number.h"
#include <algorithm>

namespace {
struct Mover {
    int id = 0;
    std::string names;
    std::vector<Beat> beats;
};
}
extern Table<Mover> movers;

static std::vector<std::string_view> parts(std::string_view text, char at) {
    std::vector<std::string_view> all;
    while (!text.empty()) {
        size_t end = std::min(text.find(at), text.size());
        if (end) all.push_back(text.substr(0, end));
        // The min keeps the last part, which has no separator after it, from cutting past the end.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return all;
}

// "skill1:27,36/60" strikes in frames 27 and 36 and ends in frame 60; without an end it takes the common one, or as long as
// its last strike needs.
static Beat beat(std::string_view text) {
    // Both positions fall back to the end of the text, so "skill1" alone gives a motion without
    // strikes and with 0 frames.
    size_t slash = std::min(text.find('/'), text.size()), colon = std::min(text.find(':'), slash);
    Beat b{std::string(text.substr(0, colon)), slash < text.size() ? toInt(numberOf(text.substr(slash + 1))) : 0, {}};
    if (colon < slash)
        for (auto frame : parts(text.substr(colon + 1, slash - colon - 1), ',')) b.strikes.push_back(toInt(numberOf(frame)));
    return b;
}

Table<Mover> movers("config/motions", [](Cells& c, Mover& m) {
    c >> m.id >> m.names;
    // Row 0 has to come first in the file, or the rows before it would miss the common motions.
    if (m.id) m.beats = movers[0].beats;  // the first row is what all have in common
    for (auto text : parts(c.next(), ' ')) {
        Beat own = beat(text);
        auto common = std::ranges::find(m.beats, own.motion, &Beat::motion);
        // "skill1:27,36" has no end: with a common skill1 of 50 frames it gets max(50, 36 + 20) =
        // 56.
        if (!own.frames)
            own.frames = std::max(common != m.beats.end() ? common->frames : 0, own.strikes.empty() ? 0 : own.strikes.back() + 20);
        if (common != m.beats.end()) *common = std::move(own);
        else m.beats.push_back(std::move(own));
    }
});

const std::vector<Beat>& beatsOf(int unit) { return (movers.find(unit) ? movers[unit] : movers[0]).beats; }

const Beat* beatOf(int unit, std::string_view motion) {
    for (auto& beat : beatsOf(unit))
        if (beat.motion == motion) return &beat;
    return nullptr;
}

double getAnimDuration(int unit, std::string_view motion) {
    // Motions run at 30 frames a second, so 60 frames last 2 seconds; an unknown motion lasts 0.
    auto* beat = beatOf(unit, motion);
    return beat ? beat->frames / 30.0 : 0;
}

static std::string keyOf(std::string_view text) {  // "character_zhaoyun_sp" and "ZhaoyunSP" are both "zhaoyunsp"
    std::string key;
    for (char c : text)
        if (c != '_') key += c >= 'A' && c <= 'Z' ? char(c + 32) : c;
    return key;
}

int unitOf(std::string_view text) {
    text.remove_prefix(text.rfind('/') + 1);
    text = text.substr(0, text.rfind('.'));
    // A number without a row of its own is tried without its last digit: 1012 falls back to 101,
    // and then to 0.
    if (int id = toInt(numberOf(text)); id > 0) return movers.find(id) ? id : movers.find(id / 10) ? id / 10 : 0;
    for (std::string_view head : {"character_", "qo"})
        if (text.starts_with(head)) text.remove_prefix(head.size());
    std::string key = keyOf(text);
    int unit = 0;
    // The longest matching name wins, so "zhaoyunsp" beats "zhaoyun" whichever row comes first.
    size_t longest = 0;
    for (auto& mover : movers)
        for (auto name : parts(mover.names, ' '))
            if (name.size() > longest && key.starts_with(keyOf(name))) {
                unit = mover.id;
                longest = name.size();
            }
    return unit;
}

std::string_view wordOf(int unit) {
    std::string_view names = movers[unit].names;
    return names.substr(0, names.find(' '));
}
