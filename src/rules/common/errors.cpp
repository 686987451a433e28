/*
 * Turns a server's code into its text from a table; a code without a row comes back as its digits.
 */
#include "errors.h"
#include "Cells.h"
#include "Table.h"

static Table<std::string> texts("config/errorCode", [](Cells& c, std::string& text) {
    int code;
    c >> code >> text;
});

std::string errorText(int code) {
    auto* text = texts.find(code);
    return text ? *text : std::to_string(code);
}
