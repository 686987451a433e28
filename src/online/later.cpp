// Windows that aren't built yet: whoever builds one deletes its line.
#include "online.h"
#include "ui/bubble.h"

void showLoadingWnd() { notOpenYet(); }
void showServerNotice() {}
void showLogin() {}
void showAccount() {}
void showBuoyWelcome(std::string_view) {}
void showAccountPopWnd() { notOpenYet(); }
void showRoleCreateWnd() { notOpenYet(); }
