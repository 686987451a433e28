// Who is behind the world's best learns faster in the campaign. <expbonus name="bonus" at="..." /> says so while it is true; a
// finger that rests on it is told how much and why.
#pragma once
#include "engine/Controls.h"

class qoExpBonus : public Button {
public:
    qoExpBonus();
    void refresh();
private:
    Ref<Image> detail;
    Ref<Label> lines;
};
