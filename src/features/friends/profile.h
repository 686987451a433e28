// How another player is shown in lists, lines and cards, from his PlayerBaseInfo.
//
//   <profilehead name="head" at="8,8" size="80,80"/>                  his round head, its border and his level
//   <profileplate name="who" at="14,8"/>                              the same with his name, VIP level and office: 340 x 94
//   row.get<profile::Plate>("who")->show(entry["PlayerBaseInfo"]);
#pragma once
#include "client/ui/PlayerHead.h"
#include "engine/Layout.h"

namespace profile {

constexpr int LongestName = 16;  // in signs: as many letters as a new player can type

class Head : public PlayerHead {
public:
    Head() {
        add(slip);
        add(level);
    }
    void lay() override;
    void show(const Value& info) override;
private:
    const Ref<Image> slip = make<Image>("ui/image/common/slip.png", 46.f, 24.f);
    const Ref<Digits> level = make<Digits>();
};

class Plate : public Node {
public:
    Plate() { add(ui.root()); }
    void show(const Value& info) const;
private:
    Layout ui{"xkbi/tb_profile.xkbi"};
};

Value senderOf(const Value& line);  // a chat line's, as a PlayerBaseInfo

std::string timeAgo(const Value& time);       // "3小时前"
std::string lastSeen(const Value& info);      // or "在线"
std::string nameInMarkup(const Value& name);  // without the signs that would begin a colour or a face

}
