// Windows that aren't built yet: whoever builds one deletes its line.
#include "chat.h"
#include "ui/bubble.h"

void showChat() { notOpenYet(); }
void showChatPrivate(const Value&) { notOpenYet(); }
void showChatTip(const Value&) { notOpenYet(); }
void showChatURLWnd() { notOpenYet(); }
void showChatHornWnd() { notOpenYet(); }
void showChatFaceWnd() { notOpenYet(); }
void showHornBuyWnd() { notOpenYet(); }
void showChatAndHorn() { notOpenYet(); }
