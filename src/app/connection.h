// The client's way to its servers, from its start to its end. Unless it is told where they are, or the settings name real ones
// ("standIn": false), it brings a server of its own.
#pragma once
#include "server/host/SaveTrouble.h"
#include <string>

void goOnline(const std::string& servers = "");  // "http://127.0.0.1:40123"
const server::SaveTrouble* saveSetback();        // when the own server had to go back to an earlier save. Without any, goOnline throws it.
void goOffline();
void visit();  // straight into the game, as a guest of the own server: for tools that look at windows
