// What a path sounds like where no real file is found. Words in it choose: how it is drawn, and which kind of sound it is.
#pragma once
#include "Tape.h"
#include <optional>
#include <string_view>

std::optional<Tape::Kind> soundKind(std::string_view path);  // none: no word names it, so it is a dull tap

Sound tuneOf(std::string_view name);  // "bgm_city"
Sound cryOf(std::string_view name);   // "1001_3": the third line of that hero
