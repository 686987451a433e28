#include "MSG_ID.h"
#include <map>

// Tables and not switches, since two kinds of server may well use the same number.
// clang-format off
std::string_view nameOf(MSG_ID id) {
    static const std::map<MSG_ID, std::string_view> names{
#define one(name, number) {MSG_ID::name, #name},
#define both(name, request, answer) one(name##_Req, request) one(name##_Ack, answer)
#include "MSG_ID.inc"
#undef one
#undef both
    };
    auto found = names.find(id);
    return found == names.end() ? "unknown" : found->second;
}

MSG_ID answerTo(MSG_ID request) {
    static const std::map<MSG_ID, MSG_ID> answers{
#define one(name, number)
#define both(name, request, answer) {MSG_ID::name##_Req, MSG_ID::name##_Ack},
#include "MSG_ID.inc"
#undef one
#undef both
    };
    auto found = answers.find(request);
    return found == answers.end() ? MSG_ID::ErrorCode_Ack : found->second;
}
// clang-format on
