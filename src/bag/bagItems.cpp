/*
 * Sets up the roster of bag items, with each item's TemplateId and an update event.
 */
#include "player/Roster.h"

static Roster items{"BagItem", "BagItemList", [](const Value& item) { return item["TemplateId"]; }, Event_Update_BagItem};
