// The game from its start to its end. Whoever runs it has made a Stage, and calls frame() 30 times a second.
//
//   Stage stage;
//   game::startUp();
//   while (screen.poll(stage)) { ... game::frame(); ... }
#pragma once

namespace game {
void startUp();  // settings, tables, and the first phase: the logo
void frame();
void exit();  // everything that was made goes, settings are kept
}
