#include "PoisonerSkills.h"

// She poisons, and the poisoned pay for it, once more when she dies.

struct qoWangyuanji_0 : PoisonDart {};
struct qoWangyuanji_1 : PoisonCloud {};
struct qoWangyuanji_2 : PoisonBreath {};

static Unit<qoWangyuanji_0, qoWangyuanji_1, qoWangyuanji_2> wangyuanji{1020};
