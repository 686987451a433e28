#include <algorithm>
#include <memory>
#include <string>
#include <vector>
#include "ui/Window.h"
