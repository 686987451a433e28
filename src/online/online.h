// What other features may open here.
#pragma once

void showLoadingWnd();
void showWsConnectWaitWnd();                         // the connection is lost and comes back
void showServerNotice();
void showAccount();
void showAccountPopWnd();
void showRoleCreateWnd();
