// The academy's right side: what one technology gives and asks for, and the buttons that raise it.
#pragma once
#include "engine/Layout.h"

struct qoTechRecord;

class qoTechItemDetail : public Node {
public:
    qoTechItemDetail();
    void refresh(int tech);
    void forceRefresh() { refresh(id); }
private:
    bool mayRise(const char* refusal) const;  // or tells why not
    void onLevelUp() const;
    void onFastLevelUp();

    const Layout ui{"xkbi/techDetail.xkbi"};
    int id = -1;
};

std::string totalGain(const qoTechRecord& tech, int level);  // "暴击 +40 增伤 +40"; nothing for one without an attribute
