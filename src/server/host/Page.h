// What the servers answer over HTTP: a path each.
#pragma once
#include "Answer.h"
#include "base/Http.h"

namespace server {

struct Page : Listed<Page> {
    Page(const char* path, std::string (*answer)(const HttpAsk& ask)) : path(path), answer(answer) {}
    const char* const path;
    std::string (*const answer)(const HttpAsk&);
};

}
