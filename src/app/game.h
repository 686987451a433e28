// The game from its start to its end. Whoever runs it has made a Stage, and calls frame() 30 times a second.
//
//   game::prepare();
//   Stage stage;
//   game::startUp();
//   while (screen.poll(stage)) { ... game::frame(); ... }
#pragma once

namespace game {
void prepare();  // tables and the login's pictures: this alone may run in a thread of its own, before startUp
void startUp();  // settings, servers, and the first phase: the logo
void frame();
void exit();  // everything that was made goes, settings are kept
}
