#include "TaoistSkills.h"

// The master of the five pecks of rice fights as his Taoists do.

struct qoZhanglu_0 : TaoistCharms {};
struct qoZhanglu_1 : TaoistBolts {};
struct qoZhanglu_2 : TaoistRising {};

static Unit<qoZhanglu_0, qoZhanglu_1, qoZhanglu_2> zhanglu{4022};
