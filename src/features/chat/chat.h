// What other features may open here.
#pragma once
#include "base/Value.h"

class EditBox;

void showChat();
void hideChat();
void showChatPrivate(const Value& player);  // a PlayerBaseInfo
void showChatAndHorn();                     // ready for a line to everybody
void showChatTip(const Value& line);        // the card of its sender
void showChatHornWnd();
void showHornBuyWnd();

// What is picked there is written into the box.
void showChatFaceWnd(EditBox* into);
void showChatURLWnd(EditBox* into);
