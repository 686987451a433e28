// What other features may open here.
#pragma once
#include "base/Value.h"

void showMineCrossScene();
void showMineCrossBuffWnd();
void showMineCrossServerListWnd();
void showMineCrossLogWnd();
void showMineCrossResOutWnd();  // of the point that the player holds
void showMineCrossNodeInfoWnd(const Value& node);
void showMineCrossFightNotifyWnd();
void showMineCrossRankWnd(const Value& rankList);
