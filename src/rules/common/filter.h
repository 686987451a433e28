// What players type and others will read. Names are refused, free text is masked:
//
//   if (filter_spec_chars(name) != name) return showBubble("只能输入中文英文数字和下划线");
//   if (!isValidText(name)) return showBubble("名字含有非法字符");
//   sendChat(withoutMarks(repValidText(line)));
//
// The forbidden words stand in res/config/sensitive.txt, one a line.
#pragma once
#include <string>
#include <string_view>

bool isValidText(std::string_view text);               // no forbidden word, quote or backslash
std::string repValidText(std::string_view text);       // forbidden words as "**", and then all in small letters
std::string filter_spec_chars(std::string_view text);  // only digits, Latin letters, underscores and common Chinese characters

// What is shown beside the game's own marks must not pass for one of them. The sign that would begin it becomes its wide twin.
std::string withoutMarks(std::string_view text);  // "[color=", "[/color]" and "[face="; the faces of the chat ("#001") stay
