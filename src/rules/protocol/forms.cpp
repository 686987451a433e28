/*
 * Writes and checks signed forms. Both functions take the digest over the pairs joined by "#" with
 * the secret at the end, though the form itself joins them by "&".
 */
#include "forms.h"
#include "base/Http.h"
#include "base/digest.h"

std::string signedForm(const Value& fields, std::string_view secret, FormStyle style) {
    std::string form, text;
    for (auto [name, value] : fields.fields()) {
        std::string pair = std::string(name) + "=" + (style == Encoded ? urlEncoded(value.text()) : value.text());
        form += (form.empty() ? "" : "&") + pair;
        // The digest covers the values as they are sent, so encoded ones are signed encoded.
        text += (text.empty() ? "" : "#") + pair;
    }
    return form + "&sign=" + getMd5(text + "#" + std::string(secret));
}

bool isSigned(std::string_view form, std::string_view secret) {
    // The last "&sign=" counts, so an earlier one stays part of the signed text.
    auto end = form.rfind("&sign=");
    if (end == form.npos) return false;
    std::string text(form.substr(0, end));
    for (char& c : text)
        if (c == '&') c = '#';
    return form.substr(end + 6) == getMd5(text + "#" + std::string(secret));
}
