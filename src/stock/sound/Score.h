// Tunes in numbered notes: 1 is do, ' an octave higher, , one lower; - a beat longer, _ half as long, = a quarter, 0 silence.
//
//   static constexpr Riff<4> gallop("6=6=6=6= 6_ 5_ 6_ 1'_ 6_ 5_");   // one that doesn't fill its beats isn't compiled
//   play(gallop, beat, from, [&](double at, double hz, double length) { ... });
#pragma once
#include <cmath>
#include <string_view>

constexpr double Do = 293.66;  // D

struct Note {
    int degree = 0, octave = 0;
    double beats = 1;
};

constexpr bool isDegree(char sign) { return sign >= '0' && sign <= '7'; }

constexpr bool takeNote(std::string_view& score, Note& note) {  // false at the end
    while (!score.empty() && !isDegree(score.front())) score.remove_prefix(1);
    if (score.empty()) return false;
    note = {score.front() - '0'};
    for (score.remove_prefix(1); !score.empty() && score.front() != ' ' && !isDegree(score.front()); score.remove_prefix(1)) {
        if (score.front() == '\'') note.octave++;
        if (score.front() == ',') note.octave--;
        if (score.front() == '-') note.beats++;
        if (score.front() == '_') note.beats /= 2;
        if (score.front() == '=') note.beats /= 4;
    }
    return true;
}

constexpr double beatsOf(std::string_view score) {
    double beats = 0;
    for (Note note; takeNote(score, note);) beats += note.beats;
    return beats;
}

template <int Beats> struct Riff {
    std::string_view notes;
    consteval Riff(const char* notes) : notes(notes) {
        if (beatsOf(notes) != Beats) throw "its notes must fill its beats";
    }
    operator std::string_view() const { return notes; }
};

void play(std::string_view score, double beat, double from, auto note) {
    static constexpr int steps[] = {0, 0, 2, 4, 5, 7, 9, 11};
    for (Note n; takeNote(score, n); from += n.beats * beat)
        if (n.degree) note(from, Do * std::pow(2, n.octave + steps[n.degree] / 12.0), n.beats * beat);
}
