// The looks of heroes: skeleton, pictures, voices. A hero's template names his first one; fashions and special forms have
// looks of their own that belong to a main one.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include <string>
#include <utility>

struct AvatarPoint {  // above a hero's feet
    double x = 0, y = 0;
};

struct qoAvatarRecord {
    int templateId = 0, parentAvatarId = 0;
    std::string name, headIcon, lordhead, bone, idleFxRoot, idleFxParticle, iconPath, headname, headdesc;
    AvatarPoint hudOffset, focusOffset;                           // of his bar of health, and half way up to it
    std::vector<std::string> get, click, bigskill, provoke, die;  // voices
};

struct AvatarTable : Table<qoAvatarRecord> {
    using Table::Table;
    const qoAvatarRecord* getRecord(int id) const;  // a stand-in's for an unknown id, none for 0
    bool isValidAvatar(int id) const { return find(id); }
    std::string getAvatarSoundPath(int id, ESoundType type, int channel) const;  // one of them by chance; "" on channels without voices
    std::pair<std::string, std::string> getHeadNameAndDesc(int heroOrAvatar) const;
    std::vector<int> getRandomHeadIds() const;  // of all heroes, in a new order each time
};
extern AvatarTable qoAvatarTable;

const char* getAwakeJsonAtlasPath(int hero);  // what plays around an awakened one
