#include "kinds.h"

// A statue: it takes its blows, and lets its turns pass.

struct qoLaojunshenxiang_0 : QuietSkill {};
struct qoLaojunshenxiang_1 : QuietSkill {};
struct qoLaojunshenxiang_2 : QuietSkill {};
struct qoLaojunshenxiang_3 : QuietSkill {};
struct qoLaojunshenxiang_4 : QuietSkill {};

static Unit<qoLaojunshenxiang_0, qoLaojunshenxiang_1, qoLaojunshenxiang_2, qoLaojunshenxiang_3, qoLaojunshenxiang_4> laojunshenxiang{601};
