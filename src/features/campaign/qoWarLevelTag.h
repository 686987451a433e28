// A level on its chapter's map: a soldier's post or a general's camp, on the road where it stands.
#pragma once
#include "engine/Layout.h"
#include "rules/common/enums.h"

class qoWarLevelTag : public Node {
public:
    qoWarLevelTag(ELevelType mode, int level);
    void refresh(EForceEnterWay way, const std::vector<Box>& taken);  // his words keep clear of what is taken on the map
    Box room() const;                                                 // what he takes there himself
private:
    enum Word { Silent, Points, Talks };
    void hideArrow();
    bool isGeneral() const;  // shown as one: in a nightmare only the last
    bool isLocked() const;
    void point();
    void talk(const std::vector<Box>& taken);
    Point placeOfWords(const std::vector<Box>& taken) const;
    void onTouch();

    Layout ui{"xkbi/tb_levelstage.xkbi"};
    const ELevelType levelType;
    const int levelId, forceId;
    const bool last;
    float arrowAt = 0;
    Word said = Silent;  // each is said once
};
