/*
 * Checks and cleans what players type. Refusing and masking share one list of forbidden words,
 * read at first use and kept in small letters, so the text is lowered before it is searched. The
 * other two functions work without the list: one keeps permitted signs, the other disarms the
 * game's marks.
 */
#include "filter.h"
#include "base/files.h"
#include "base/log.h"
#include "base/utf8.h"
#include "texts.h"

static std::string lower(std::string_view text) {
    std::string small(text);
    // Only ASCII letters change; the bytes of Chinese characters in UTF-8 lie outside A to Z and
    // stay intact.
    for (char& c : small)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return small;
}

static const std::vector<std::string>& forbidden() {
    static const auto words = [] {
        std::string file;
        if (!readFile(findAsset("config/sensitive.txt"), file)) echoError("warning: no list of forbidden words");
        std::erase(file, '\r');
        auto words = Split(lower(file), "\n");
        // An empty word is found in every text: isValidText would refuse everything and
        // repValidText would never finish.
        std::erase(words, "");
        return words;
    }();
    return words;
}

bool isValidText(std::string_view text) {
    if (text.find_first_of("'\"\\") != text.npos) return false;
    std::string small = lower(text);
    for (auto& word : forbidden())
        if (small.find(word) != small.npos) return false;
    return true;
}

std::string repValidText(std::string_view text) {
    std::string masked = lower(text);
    bool found = false;
    for (auto& word : forbidden())
        for (size_t at = 0; (at = masked.find(word, at)) != masked.npos; at += 2, found = true) masked.replace(at, word.size(), "**");
    return found ? masked : std::string(text);
}

std::string filter_spec_chars(std::string_view text) {
    std::string kept;
    while (!text.empty()) {
        char32_t sign = nextSign(text);
        bool latin = (sign >= '0' && sign <= '9') || (sign >= 'A' && sign <= 'Z') || (sign >= 'a' && sign <= 'z') || sign == '_';
        if (latin || (sign >= 0x4E00 && sign <= 0x9FA5)) addSign(kept, sign);
    }
    return kept;
}

std::string withoutMarks(std::string_view text) {
    std::string plain;
    for (; !text.empty(); text.remove_prefix(1)) {
        bool mark = text.starts_with("[color=") || text.starts_with("[/color]") || text.starts_with("[face=");
        // Only the bracket is swapped and the rest follows byte by byte: "[color=red]" becomes
        // "［color=red]".
        plain += mark ? "［" : text.substr(0, 1);
    }
    return plain;
}
