// What other features may open here.
#pragma once
#include <string_view>

void showLoadingWnd();
void hideLoadingWnd();        // at once, for guests: nothing has been loaded
void showWsConnectWaitWnd();  // the connection is lost and comes back
void hideWsConnectWaitWnd();
void showServerNotice();
void showLogin();
void showAccount();
void showBuoyWelcome(std::string_view name);  // "欢迎回来," on the login window, when there is one
void showAccountPopWnd();
void showRoleCreateWnd();
void hideRoleCreateWnd();
