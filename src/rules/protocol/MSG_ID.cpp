#include "MSG_ID.h"

std::string_view nameOf(MSG_ID id) {
    switch (id) {
#define one(name, id)                                                                                                                      \
    case MSG_ID::name:                                                                                                                     \
        return #name;
#define both(name, id) one(name##_Req, id) one(name##_Ack, id + 1)
#include "MSG_ID.inc"
#undef one
#undef both
    }
    return "unknown";
}
