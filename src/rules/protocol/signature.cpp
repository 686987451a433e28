/*
 * Signs fights and requests with an MD5 over their values and a key from the settings. asSigned()
 * writes each value as text for both; the order of the values is part of the signature, so both
 * sides must go through them alike.
 */
#include "signature.h"
#include "base/digest.h"
#include "base/number.h"
#include "rules/common/enums.h"
#include "rules/common/settings.h"
#include <map>

static std::string key() { return settings()["keys"]["fight"].text(); }

// Signed numbers have 14 digits at most, however many are sent.
static std::string asSigned(const Value& value) {
    // Lists are written flat: [1, [2, 3]] becomes "1,2,3".
    if (!value.isList()) return value.isNumber() ? textOf(value.real()) : value.text();
    std::string text;
    for (Value item : value) text += (text.empty() ? "" : ",") + asSigned(item);
    return text;
}

std::string fightReqAckSign(const Value& battle) {
    if (!battle) return "";
    std::string signedText;
    auto sign = [&](const Value& number) { signedText += (signedText.empty() ? "" : ":") + asSigned(number); };
    for (auto* side : {"SelfFormation", "EnemyFormation"})
        for (Value wave : battle[side]) {
            // A wave without a god adds nothing, not even empty places.
            if (Value god = wave["BattleGod"])
                for (auto* field : {"Level", "Energy", "Power"}) sign(god[field]);
            // Attributes count from 1 but lie in the list from 0; the third entry of each is what
            // is signed.
            for (Value hero : wave["HeroList"])
                for (int attr = 1; attr <= EAttrType::MaxNum; attr++) sign(hero["HeroAttr"][attr - 1][2]);
        }
    return getMd5(signedText + ":" + key());
}

std::string fightResultReqSign(const Value& request, const Value& playerId, std::string_view ticket) {
    if (!request.isRecord()) return "";
    // The map sorts by name, so the request's own order doesn't matter. Id 7 from player 9 with
    // ticket t is signed as "Id:7;SignLoginTicket:t;SignPlayerId:9;" and the key.
    std::map<std::string, std::string> fields{{"SignPlayerId", asSigned(playerId)}, {"SignLoginTicket", std::string(ticket)}};
    // emplace() keeps what is there, so a request can't replace the two fields set above.
    for (auto [name, value] : request.fields()) fields.emplace(name, asSigned(value));
    std::string signedText;
    for (auto& [name, value] : fields) signedText += name + ":" + value + ";";
    return getMd5(signedText + key());
}
