// What other features may open here.
#pragma once
#include "engine/Value.h"

void showChat();
void showChatPrivate(const Value& partner);
void showChatTip(const Value& line);
void showChatURLWnd();
void showChatHornWnd();
void showChatFaceWnd();
void showHornBuyWnd();
void showChatAndHorn();                              // ready for a line to everybody
