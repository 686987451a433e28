/*
 * Loads the looks of heroes and picks names, voices and portraits from them. Looks are keyed by
 * their own ids, not by those of heroes, so a hero's id has to be turned into his avatarId first,
 * as getHeadNameAndDesc does.
 */
#include "qoAvatarTable.h"
#include "base/Random.h"
#include "base/lists.h"
#include "base/log.h"
#include "base/number.h"
#include "qoHeroTable.h"
#include "rules/common/Cells.h"
#include "rules/common/settings.h"
#include <algorithm>

// "{0, 150}"; a bar sits a little higher than written.
static AvatarPoint spotOf(std::string_view cell) {
    // "{0, 150}" gives x 0 and y 160. A cell without the opening brace or a comma counts as height
    // 0, which with the same 10 added gives {0, 10}.
    size_t comma = cell.find(',');
    if (cell.size() < 2 || cell.front() != '{' || comma == cell.npos) return {0, 10};
    return {numberOf(cell.substr(1, comma - 1)), numberOf(cell.substr(comma + 1, cell.size() - comma - 2)) + 10};
}

AvatarTable qoAvatarTable("config/avatar", [](Cells& c, qoAvatarRecord& r) {
    c >> r.templateId >> r.parentAvatarId >> r.name >> r.headIcon >> r.lordhead >> r.bone >> r.idleFxRoot >> r.idleFxParticle;
    // The cell still has to be taken, or all later fields would read the column before their own.
    c.next();  // a third effect that nobody shows
    r.hudOffset = spotOf(c.next());
    // Half of the raised height: a bar at 160 puts the focus at 80.
    r.focusOffset = {r.hudOffset.x, r.hudOffset.y / 2};
    c >> r.iconPath >> r.get >> r.click >> r.bigskill >> r.provoke >> r.die >> r.headname >> r.headdesc;
});

// 0 means no look and gives null without a warning. Another unknown id is logged and gets the row
// of 1011, which is itself null if the table lacks it.
const qoAvatarRecord* AvatarTable::getRecord(int id) const {
    if (!id) return nullptr;
    if (auto* own = find(id)) return own;
    echo("-----warning-----: can not find avatarRecrod: " + std::to_string(id));
    return find(1011);
}

static bool hasVoices(int channel) { return holds(settings()["voices"], channel); }

std::string AvatarTable::getAvatarSoundPath(int id, ESoundType type, int channel) const {
    if (!hasVoices(channel)) return "";
    auto& avatar = (*this)[id];
    // The order has to match ESoundType, whose values 1 to 5 pick the list; the check below keeps
    // other values from indexing past it.
    const std::vector<std::string>* voices[] = {&avatar.get, &avatar.click, &avatar.bigskill, &avatar.provoke, &avatar.die};
    if (type < 1 || type > 5) return "";
    auto& list = *voices[type - 1];
    return list.empty() ? "" : list[randomInt(0, int(list.size()) - 1)];
}

std::pair<std::string, std::string> AvatarTable::getHeadNameAndDesc(int id) const {
    // A number that is no hero's is taken for an avatar's.
    if (auto* hero = qoHeroTable.find(id)) id = hero->avatarId;
    auto* avatar = getRecord(id);
    return avatar ? std::pair(avatar->headname, avatar->headdesc) : std::pair<std::string, std::string>();
}

std::vector<int> AvatarTable::getRandomHeadIds() const {
    std::vector<int> ids;
    for (auto& avatar : *this)
        if (int id = avatar.templateId; id > 1000 && id < 10000 && id != 3101 && id != 2102) ids.push_back(id);
    // Each place in turn gets a random one of the ids not yet placed, itself included, so no id is
    // lost or doubled.
    for (int i = 0; i < int(ids.size()); i++) std::swap(ids[i], ids[randomInt(i, int(ids.size()) - 1)]);
    return ids;
}

const char* getAwakeJsonAtlasPath(int hero) {
    // The heroes listed here get the first effect, all others the second.
    static constexpr int gentle[] = {1015, 2013, 2015, 2016, 2018, 3009, 3012, 3014, 3015, 4009, 4021};
    return std::ranges::find(gentle, hero) != std::end(gentle)
               ? "effect/vorl/juexing_female/juexing_female"
               : "effect/vorl/shandianzi1/shandianzi1";
}
