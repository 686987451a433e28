/*
 * Writes bytes as MD5 or base64 text with OpenSSL's help, reads base64 back, and boils a tree of
 * values down to one number by walking it depth first.
 */
#include "digest.h"
#include <openssl/evp.h>

std::string getMd5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr);
    std::string text;
    for (unsigned char c : std::string_view(reinterpret_cast<char*>(digest), size)) {
        text += "0123456789abcdef"[c >> 4];
        text += "0123456789abcdef"[c & 15];
    }
    return text;
}

std::string toBase64(std::string_view bytes) {
    // Four characters for each three bytes begun, and the zero: 5 bytes take 9, of which 8 are
    // kept.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);  // OpenSSL ends it with a zero
    text.resize(EVP_EncodeBlock(
        reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size())));
    return text;
}

std::string fromBase64(std::string_view text) {
    size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
    auto foreign = text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/");
    // The first character outside the alphabet must be where the padding starts. In eight
    // characters ending in "==" that is place 6; without padding nothing is found, and the size
    // stands in.
    if (text.size() % 4 || std::min(foreign, text.size()) != text.size() - padding) return "";
    std::string bytes(text.size() / 4 * 3, 0);
    EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
    // OpenSSL counts padding as zero bytes, which are cut off here.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

static void add(size_t& sum, const Value& value, const Function<bool(std::string_view)>& isLeftOut) {
    // Each step builds on the sum so far, so order counts. std::hash need only agree within one
    // run, so digests from different runs may differ.
    auto mix = [&](size_t part) { sum = (sum ^ part) * 0x100000001B3 + (sum >> 29); };
    if (value.isRecord()) {
        for (auto [name, field] : value.fields()) {
            if (isLeftOut(name)) continue;
            mix(std::hash<std::string_view>()(name));
            add(sum, field, isLeftOut);
        }
    } else if (value.isList()) {
        for (Value item : value) add(sum, item, isLeftOut);
    } else {
        mix(value.flag() ? std::hash<double>()(value.real()) : std::hash<std::string>()(value.text()));
    }
    // Tells nestings apart: [[1, 2], 3] and [[1], 2, 3] have the same leaves in the same order.
    mix(size_t(value.size()));
}

size_t digestOf(const Value& value, const Function<bool(std::string_view)>& isLeftOut) {
    size_t sum = 0xCBF29CE484222325;
    add(sum, value, isLeftOut);
    return sum;
}
