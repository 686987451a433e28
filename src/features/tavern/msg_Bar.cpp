#include "msg_Bar.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "features/hero/qoHeroHandler.h"
#include "qoPubHandler.h"
#include <set>

void WS_Bar_Draw_Req(EBarDrawType kind, const Call& heroSeen) {
    kPubHandler->barDrawType = kind;
    kPubHandler->callBack = heroSeen;
    send(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", kind.number}});
}

static Ack drawn(MSG_ID::WS_Bar_Draw_Ack, [](const Value& ack) {
    Value awards = ack["RetData"]["AwardList"];
    std::set<int> seen;
    for (Value award : awards) {  // while the roster is still as before the draw; who comes twice is new only once
        int id = award["Id"].num();
        if (award["Type"].num() == ECommonAwardType::Hero)
            award.set("bHave", !seen.insert(id).second || kHeroHandler->hasHeroByTemplateId(id));
    }
    g_Self->kDataChange.update(ack);
    kPubHandler->updateBarInfoAwardList(ack["RetData"]["BarInfo"], awards);
});
