// A level on its chapter's map: a soldier's post or a general's camp, on the road where it stands.
#pragma once
#include "engine/Layout.h"
#include "rules/common/enums.h"

class qoWarLevelTag : public Node {
public:
    qoWarLevelTag(ELevelType mode, int level);
    void refresh(EForceEnterWay way);
    void hideArrow();
private:
    bool isGeneral() const;  // shown as one: in a nightmare only the last
    bool isLocked() const;
    void point();
    void talk();
    void onTouch();

    Layout ui{"xkbi/tb_levelstage.xkbi"};
    const ELevelType levelType;
    const int levelId, forceId;
    const bool last;
    float arrowAt = 0, bubbleAt = 0;
};
