// What is told of a fault that the trap has caught: a block of text with the platform, the version, the message and the calls
// that led to it. It goes to the log, on phones to a file as well, and to whoever wants to show it:
//
//   onFaultText = [](const std::string& text) { dialog->show(text); };
#pragma once
#include <string>
#include <string_view>

inline void (*onFaultText)(const std::string& text) = nullptr;

std::string faultText(std::string_view message);
std::string faultFile(std::string_view platform);                // "" where none is kept
void keepFault(const std::string& file, std::string_view text);  // at the file's end, unless that holds enough already
