// Some of a player's strength is with him only while he is on line and fights on his own game server.
#pragma once

namespace server {

enum class Presence { Away, AtHome };

}
