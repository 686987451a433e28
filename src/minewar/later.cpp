// Windows that aren't built yet: whoever builds one deletes its line.
#include "minewar.h"
#include "ui/bubble.h"

void showMineCrossScene() { notOpenYet(); }
void showMineCrossBuffWnd() { notOpenYet(); }
void showMineCrossServerListWnd() { notOpenYet(); }
void showMineCrossLogWnd() { notOpenYet(); }
void showMineCrossResOutWnd(const Value&) { notOpenYet(); }
void showMineCrossNodeInfoWnd(const Value&) { notOpenYet(); }
void showMineCrossFightNotifyWnd() { notOpenYet(); }
void showMineCrossRankWnd(const Value&) { notOpenYet(); }
