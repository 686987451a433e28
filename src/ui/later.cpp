// Windows that aren't built yet: whoever builds one deletes its line.
#include "ui.h"
#include "ui/bubble.h"

void showPreviewWnd(const Value&) { notOpenYet(); }
void showFightPowerUpWnd() { notOpenYet(); }
void showAttrExplainWnd() { notOpenYet(); }
void showEffectUIPlayWnd(const char*) { notOpenYet(); }
void showHintWnd(std::string_view, std::string_view) { notOpenYet(); }
