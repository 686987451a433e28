/*
 * Walks text one code point at a time, and builds counting, cutting and the check for valid UTF-8
 * on that one step. nextSign() shortens the view it is given, and takes at least one byte while
 * any are left, so the loops over it end.
 */
#include "utf8.h"
#include <iconv.h>

static constexpr char32_t Unknown = 0xFFFD;

char32_t nextSign(std::string_view& text) {
    if (text.empty()) return 0;
    unsigned char first = text[0];
    // Bytes 0x80 to 0xC1 can't begin a sign: they continue one, or would spell ASCII in two bytes.
    size_t size = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
    char32_t sign = size < 2 ? first : first & (0x7F >> size);
    for (size_t i = 1; i < size; i++) {
        // A size of 0 ends the loop and marks the sign as broken. E4 B8 AD goes 4, 0x138, 0x4E2D.
        if (i == text.size() || (text[i] & 0xC0) != 0x80) size = 0;
        else sign = sign << 6 | (text[i] & 0x3F);
    }
    bool tooLong = (size == 3 && sign < 0x800) || (size == 4 && sign < 0x10000);
    bool nobodys = (sign >= 0xD800 && sign < 0xE000) || sign > 0x10FFFF;
    if (!size || tooLong || nobodys) {
        size = 1;
        sign = Unknown;
    }
    text.remove_prefix(size);
    return sign;
}

void addSign(std::string& text, char32_t sign) {
    if (sign < 0x80) return text.push_back(char(sign));
    int more = sign < 0x800 ? 1 : sign < 0x10000 ? 2 : 3;
    text += char(0xFF80 >> more | sign >> (6 * more));
    while (more-- > 0) text += char(0x80 | (sign >> (6 * more) & 0x3F));
}

int signCount(std::string_view text) {
    int count = 0;
    for (; !text.empty(); count++) nextSign(text);
    return count;
}

std::string_view firstSigns(std::string_view text, int count) {
    std::string_view rest = text;
    while (count-- > 0 && !rest.empty()) nextSign(rest);
    return text.substr(0, text.size() - rest.size());
}

static bool isUtf8(std::string_view text) {
    // A U+FFFD that really stands in the text takes three bytes; only a bad byte yields it for
    // one.
    while (!text.empty())
        if (size_t before = text.size(); nextSign(text) == Unknown && before - text.size() == 1) return false;
    return true;
}

std::string a2u(std::string_view text) {
    if (isUtf8(text)) return std::string(text);
    static const iconv_t gbk = iconv_open("UTF-8", "GBK");
    // Three bytes for each one read suffice even if every byte becomes U+FFFD.
    std::string utf8(text.size() * 3, 0);
    char *from = const_cast<char*>(text.data()), *to = utf8.data();
    size_t left = text.size(), room = utf8.size();
    while (left && iconv(gbk, &from, &left, &to, &room) == size_t(-1) && left) {
        for (char c : {'\xEF', '\xBF', '\xBD'}) {  // U+FFFD for a byte that is neither
            *to++ = c;
            room--;
        }
        from++;
        left--;
    }
    utf8.resize(utf8.size() - room);
    return utf8;
}
