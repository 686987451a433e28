/*
 * Sends two kinds of report. A signed form about device and channel goes out through
 * g_HttpMsgHandler, and a text about the player's role goes to qoGlobalUtil::submitRoleData. The
 * role text is put together anew at each call from g_GameData, the chosen server and the hooks
 * friendsList and legionName, and only on the one channel that asks for it; on others an empty
 * text is passed.
 */
#include "client/player/qoSelf.h"
#include "qoChannelUtil.h"
#include "qoGlobalUtil.h"
#include "qoHttpMsgHandler.h"
#include "qoLogin.h"
#include "rules/common/settings.h"
#include "rules/common/trimmed.h"
#include "rules/protocol/addresses.h"
#include "rules/protocol/forms.h"

void qoChannelUtil_Report::reportGameData(int logType) {
    Value fields{{"channelid", g_Login.channel},      {"deviceid", g_Login.device_uuid},
                 {"device", trimmed(g_Login.device)}, {"os", g_Login.os},
                 {"osvers", g_Login.os_vers},         {"log_type", logType}};
    g_HttpMsgHandler->sendForm(g_reportgameData_url, signedForm(fields, settings()["keys"]["report"].text(), Plain), E_QO_REPORT);
}

// No friends give []. Otherwise the entries are joined by commas, as in
// [{roleid:7,intimacy:20,nexusid:6,nexusname:好友}].
static std::string friendsText() {
    std::string text;
    for (Value known : qoChannelUtil_Report::friendsList())
        text += (text.empty() ? "" : ",") + ("{roleid:" + known["PlayerBaseInfo"]["PlayerId"].text()) +
                ",intimacy:" + known["FriendsBaseData"]["Friendly"].text() + ",nexusid:6,nexusname:好友}";
    return "[" + text + "]";
}

// Only the publisher wants to know. The form is his: no quotes, nothing escaped.
static std::string roleText() {
    Value base = g_GameData["BaseInfo"], server = g_Login.getCurServer();
    // or0 looks at whether there is a value, orElse at whether its text is empty, so a role name
    // that is present but empty still becomes 无.
    auto or0 = [](const Value& value) { return value ? value.text() : "0"; };
    auto orElse = [](const Value& value, const char* text) { return value.text().empty() ? text : value.text(); };
    return "{RoleId:" + or0(base["PlayerId"]) + ",RoleName:" + orElse(base["RoleName"], "无") + ",RoleLv:" + or0(base["Level"]) +
           ",ZoneId:" + or0(server["ServerId"]) + ",ZoneName:" + orElse(server["ServerName"], "无") +
           ",AccountId:" + qoGlobalUtil::getUserId() + ",RoleCreateTm:" + or0(g_GameData["CreateTime"]) +
           ",Profession:无,ProfessionId:0,Power:" + or0(g_GameData["Formation"]["FV"]) +
           ",Viplv:0,LegionId:" + or0(g_GameData["LegionInfo"]["LegionId"]) + ",LegionName:" + qoChannelUtil_Report::legionName() +
           ",LegionRoleId:0,LegionRoleName:无,FriendData:" + friendsText() + "}";
}

void qoChannelUtil_Report::submitRoleInfoByChannel(int kind) {
    bool asked = g_Login.channel == qoChannelUtil::halvorn();
    qoGlobalUtil::submitRoleData(kind, asked ? roleText() : "");
}
