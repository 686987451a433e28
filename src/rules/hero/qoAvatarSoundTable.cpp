/*
 * Loads the sounds of each look and motion and finds them again. Both searches go through
 * getSoundList, so a row that a later one replaces is never heard.
 */
#include "qoAvatarSoundTable.h"
#include "base/Random.h"
#include "base/log.h"
#include "rules/common/Cells.h"
#include <algorithm>

AvatarSoundTable qoAvatarSoundTable("config/avatarsound", [](Cells& c, qoSoundRecord& r) {
    c >> r.avatarId >> r.sequenceName >> r.sound1 >> r.sound1Frame >> r.sound2 >> r.sound2Frame >> r.attackSound;
    // The file counts frames, 30 to a second: frame 45 becomes 1.5 seconds.
    r.sound1Frame /= 30;
    r.sound2Frame /= 30;
    static constexpr std::string_view skills[] = {"phyattack", "skill1", "skill2", "skill3", "skill4"};
    // The place in the list is the index; other motions keep -1.
    if (auto* at = std::ranges::find(skills, r.sequenceName); at != std::end(skills)) r.skillIndex = int(at - skills);
});

std::vector<const qoSoundRecord*> AvatarSoundTable::getSoundList(int avatar) const {
    std::vector<const qoSoundRecord*> list;
    for (auto& row : *this) {
        if (row.avatarId != avatar) continue;
        // Drops the earlier row for the motion before the later one goes to the end.
        std::erase_if(list, [&](auto* earlier) { return earlier->sequenceName == row.sequenceName; });
        list.push_back(&row);
    }
    return list;
}

const qoSoundRecord* AvatarSoundTable::getAttackSoundRecord(int avatar, int skillIndex) const {
    for (auto* record : getSoundList(avatar))
        if (record->skillIndex == skillIndex) return record;
    echo("warning: can not find attackSound: avatarId=" + std::to_string(avatar) + ", skillIndex=" + std::to_string(skillIndex));
    return nullptr;
}

std::pair<std::string, double> AvatarSoundTable::getSound(int avatar, std::string_view sequence) const {
    for (auto* r : getSoundList(avatar)) {
        if (r->sequenceName != sequence) continue;
        // With both sounds present a toss decides; with only one, that one plays. With neither,
        // the path is empty and the delay 0.
        bool second = !r->sound2.empty() && (r->sound1.empty() || randomInt(0, 1));
        return second ? std::pair(r->sound2, r->sound2Frame) : std::pair(r->sound1, r->sound1.empty() ? 0 : r->sound1Frame);
    }
    return {};
}
