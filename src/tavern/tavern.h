// What other features may open here.
#pragma once
#include "engine/Call.h"
#include "engine/Value.h"

void showPubWnd();
void showPubGetItemWnd(const Value& award);
// With the defaults the award alone is enough: closed is then an empty Call, and bottom and scroll
// are both false.
void showPubGetHeroWnd(const Value& award, const Call& closed = {}, bool bottom = false, bool scroll = false);
void showPubGetNewHeroWnd(const Value& award, const Call& closed = {}, bool bottom = false, bool scroll = false);
void showPubGetTenWnd(const Value& awardList);
void showPubTenNotifyWnd();
