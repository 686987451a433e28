// What other features may open here.
#pragma once

void showOfficeWnd();
