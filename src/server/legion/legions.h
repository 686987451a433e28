// Who is in which legion, for what stands on legions: their wars, ranks and chat. Members are players and people alike.
//
//   if (Legion legion = legionOf(player.id())) name = legion.name();
//   for (int member : legion.members()) ...
#pragma once
#include "rules/common/enums.h"
#include "rules/hero/attributes.h"
#include "server/host/Answer.h"

namespace server {

struct Legion {  // a handle on what the world keeps of one
    Value data;
    explicit operator bool() const { return bool(data); }
    int id() const { return data["LegionId"].num(); }
    std::string name() const { return data["LegionName"].text(); }
    int badge() const { return data["IconId"].num(); }
    int level() const { return techLevel(ELegionTechType::Legion); }
    int techLevel(ELegionTechType tech) const { return data["LegionTech"].find("LegionTechId", int(tech))["Level"].num(); }
    int leader() const { return data["LeaderId"].num(); }
    std::vector<int> members() const;  // their ids, as they joined
    ELegionOffice officeOf(int member) const;
    double power() const;  // of all its members
    Value info() const;    // its LegionBaseInfo
};

Legion legionOf(int member);             // none for one who is in no legion,
Legion legionById(int id);               // and for an id that is no legion's
std::vector<Legion> legions();           // by rank: the higher level first, then the greater power
HeroAttributes blessingsOf(int member);  // the shares that his legion's prayers add

void leadBestLegion(Player& player);  // for the seasoned player

}
