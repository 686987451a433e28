// What the game tells whoever runs it, a line a call on standard error. Passwords, tokens and keys never go here.
#pragma once
#include <string_view>

inline bool v_PutoutLog = false;   // set at the start, on a desktop where GAME_LOG asks for it
void echo(std::string_view line);  // for whoever builds the game; only where v_PutoutLog is set
void echoInfo(std::string_view line);
void echoError(std::string_view line);  // "warning: ..." for what was skipped
int errorsLogged();                     // since the start; tests and the robot player expect none
