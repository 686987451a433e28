#include "HealerSkills.h"

// An alchemist: whatever he does ends in a draught for his weakest friend.

struct qoLianyaoshi_0 : MendingAttack {};
struct qoLianyaoshi_1 : TransfusingSkill {};
struct qoLianyaoshi_2 : MendingHook {};
struct qoLianyaoshi_3 : MourningSkill {};

static Unit<qoLianyaoshi_0, qoLianyaoshi_1, qoLianyaoshi_2, qoLianyaoshi_3> lianyaoshi{22};
