// Windows that aren't built yet: whoever builds one deletes its line.
#include "lineup.h"
#include "ui/bubble.h"

void showTeamForce() { notOpenYet(); }
