/*
 * Leads the player from the start of the client to the connection with the game server. A
 * successful account post arrives in accepted, which stores token and bindings and sets the login
 * state. onFrameUpdate notices the new state and has a ticket asked for, once for each login.
 * onLoginGame needs that ticket and a chosen server to work out the address, and loginGame
 * connects. The settings file and the file of remembered accounts carry the account over to the
 * next run, so init has to come before the rest.
 */
#include "qoLogin.h"
#include "base/Random.h"
#include "base/Store.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/platform.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "msg_Area.h"
#include "online.h"
#include "qoChannelUtil.h"
#include "qoGlobalUtil.h"
#include "qoHttpMsgHandler.h"
#include "qoWsMsgHandler.h"
#include "rules/common/settings.h"
#include "rules/common/texts.h"
#include "rules/protocol/addresses.h"
#include <utility>

using namespace qoGameCore;

static constexpr int RememberedAccounts = 5;
static constexpr double LoginShows = 3;  // seconds in which the player may still choose another account

static double now() { return double(millisecondNow()) / 1000; }

void qoLogin::init() {
    *this = {};
    username = getConfigValue("username");
    account = getConfigValue("account");
    accountId = getConfigValue("userid");
    lastServerId = selectServerId = toInt(numberOf(getConfigValue("lastServerId")));
    appid = settings()["keys"]["appId"].text();
    sms_appkey = settings()["keys"]["sms"].text();
    // Whatever is neither android nor ios counts as Win32 and gets a made-up device id below.
    os = getTargetPlatform() == "android" ? "Android" : getTargetPlatform() == "ios" ? "IOS" : "Win32";
    auto described = Split(qoGlobalUtil::getPhoneIMEI(), "|");
    // The split may give fewer than three parts, as with the empty text of a desktop; the three
    // reads below need them all.
    described.resize(3);
    device_uuid = described[0];
    device = described[1];
    os_vers = described[2];
    if (os != "Win32") return;
    // Made anew at each init from the clock and a random fraction below 1, where 250'000'000
    // becomes 0.25.
    device_uuid = textOf(double(deviceTime()) * 1000) + textOf(randomInt(0, 999'999'999) / 1e9);
    setConfigValue("win32_uuid", device_uuid);
}

// ---- When the login is shown

void qoLogin::setresVersion() {
    std::string version = getConfigValue("current-version-code");
    // A text of 49 bytes is still taken as a version; an empty one, or one of 50 or more, gives
    // way to 1.1.
    resVersion = version.empty() || version.size() >= 50 ? "1.1" : version;
}

void qoLogin::doShow() {
    endAttempt();  // what is still said to a player who has left finds nobody
    qoChannelUtil::onSetChannelTypeByChanelType(qoGlobalUtil::getChannelType());
    // The login state alone isn't enough: bSendLoginServer says that onFrameUpdate has already
    // dealt with this login.
    if (qoGlobalUtil::getLoginState() && bSendLoginServer) return onSelectServer();  // back from the game, still logged in
    platform = g_playformType;
    bool first = getConfigValue("first_start_game").empty();
    if (first) setConfigValue("first_start_game", "false");
    qoChannelUtil_Report::reportGameData(first ? 1 : 2);
    qoChannelUtil_Login::onSdkLogin();
}

void qoLogin::onFrameUpdate() {
    if (refreshAt > 0 && now() >= refreshAt) refreshToken();
    bool loggedIn = qoGlobalUtil::getLoginState();
    // bSendLoginServer holds the state of the frame before, so this fires on the change to logged
    // in. accepted clears it, and a second login asks again even if the state was true all along.
    if (loggedIn && !bSendLoginServer) qoChannelUtil_Login::onLoginReqByChanelType();  // once for each login
    bSendLoginServer = loggedIn;
}

void qoLogin::endAttempt() {
    if (!g_HttpMsgHandler) return;  // tools show the windows without servers
    g_HttpMsgHandler->endAttempt();
    // Once there is a g_Self the line to the game server is left alone; before that it belongs to
    // the attempt and goes with it.
    if (!g_Self) g_WsMsgHandler->hangUp();
}

// ---- The account

Value qoLogin::withDevice(Value fields) const {
    fields.set("appid", appid);
    fields.set("source", "");
    fields.set("device", device);
    fields.set("device_uuid", device_uuid);
    fields.set("os", os);
    fields.set("os_vers", os_vers);
    return fields;
}

void qoLogin::login() {
    g_HttpMsgHandler->sendPostMsg(
        loginPost_url, withDevice({{"account", account}, {"password", pwd}, {"check_code", check_code}}), E_QO_MSG_LOGIN);
}

// Sends nothing yet. If token and user id are stored, it sets the time for onFrameUpdate to call
// refreshToken: begun at second 100, the post goes out in the first frame from 103 on. Until then
// onChangeAc can still call it off.
bool qoLogin::isLocalLogin() {
    if (getConfigValue("login_token").empty() || getConfigValue("userid").empty()) return false;
    refreshAt = now() + LoginShows;
    return true;
}

void qoLogin::refreshToken() {
    // Back to 0 at once, or onFrameUpdate would send the post again in the next frame.
    refreshAt = 0;
    account = getConfigValue("account");  // whose token it is; another name may have been tried since
    Value fields = withDevice({{"userid", getConfigValue("userid")}, {"token", getConfigValue("login_token")}});
    // withDevice adds this field, but the refresh form goes without it.
    fields.remove("source");
    g_HttpMsgHandler->sendPostMsg(refreshTokenPost_url, fields, E_QO_MSG_REFRESH_TOKEN);
}

void qoLogin::onChangeAc() {
    // Stops an automatic login that is still waiting. With both flags below cleared, onFrameUpdate
    // rests until another login succeeds.
    refreshAt = 0;
    bSendLoginServer = false;
    qoGlobalUtil::setLoginState(false);
    g_HttpMsgHandler->forgetAccount();
    showAccount();
}

void qoLogin::accepted(AccountPost post, const Value& data) {
    // These two posts log the player in. A registration stores token and bindings as well, but
    // leaves at the early return below without changing the login state.
    bool entered = post == E_QO_MSG_LOGIN || post == E_QO_MSG_REFRESH_TOKEN;
    if (entered || post == E_QO_MSG_REG) qoGlobalUtil::setLoginUserData(data["token"].text(), data["userid"].text());
    if (entered || post == E_QO_MSG_REG || post == E_QO_MSG_BINDPHONE || post == E_QO_MSG_AC_UP) setBindInfo(data);
    if (post == E_QO_MSG_VISITOR) {
        userId = data["userid"].text();
        account = proposedName = data["fast_name"].text();
    }
    // True if a name or phone is bound and account is neither of them. If account is still guest12
    // and bind_name is anna, setBindInfo has made username anna, and an upgrade or a refresh then
    // makes account anna too.
    bool renamed = (!bind_name.empty() || !bind_phone.empty()) && account != bind_name && account != bind_phone;
    if (renamed && (post == E_QO_MSG_AC_UP || post == E_QO_MSG_REFRESH_TOKEN))
        account = username;  // a visitor's name is gone with his upgrade
    if (post == E_QO_MSG_FINDBACKPWD) login();
    if (post == E_QO_MSG_CHANGEPWD) {  // what the old one has opened is closed
        ticket.clear();
        setConfigValue("login_token", "");
        qoGlobalUtil::setLoginState(false);
    }
    if (!entered) return;
    if (data["userid"].text() == userId) visitor_use = false;  // he has a name already, and his answer was lost
    bSendLoginServer = false;                                  // each login has a ticket of its own
    ticket.clear();
    expire = data["expire"].real();
    tokenRefresh_ret = post == E_QO_MSG_REFRESH_TOKEN;
    saveAccountInfo();
    // Comes last: from here on onFrameUpdate may ask for the ticket, and token, bindings and
    // stored account have to be in place by then.
    qoGlobalUtil::setLoginState(true);
}

void qoLogin::refused(AccountPost post) {
    if (post == E_QO_MSG_VISITOR) visitor_use = false;
    if (post != E_QO_MSG_REFRESH_TOKEN) return;
    tokenRefresh_ret = 0;
    // A token that the server refuses leads to the account window; it isn't tried again from here.
    showAccount();
}

void qoLogin::setBindInfo(const Value& data) {
    // An answer without data leaves the known bindings as they were.
    if (!data) return;
    knowsBindings = true;
    bind_name = data["bind_name"].text();
    bind_email = data["bind_email"].text();
    bind_phone = data["bind_phone"].text();
    // The first one present counts, in the order name, phone, email. With none of them the user id
    // serves, so accepted has to call setLoginUserData before this.
    username = !bind_name.empty()    ? bind_name
               : !bind_phone.empty() ? bind_phone
               : !bind_email.empty() ? bind_email
                                     : qoGlobalUtil::getUserId();
    setConfigValue("username", username);
}

void qoLogin::saveAccountInfo() {
    setConfigValue("userid", qoGlobalUtil::getUserId());
    setConfigValue("account", account);
    setConfigValue("login_token", qoGlobalUtil::getUserToken());
    // An account with neither a bound name nor a bound phone, such as a fresh visitor's, doesn't
    // get onto the list.
    if (!bind_name.empty() || !bind_phone.empty())
        saveLocalAccount({{"account", account}, {"pwd", ""}, {"token", qoGlobalUtil::getUserToken()}});
}

// ---- Remembered accounts

static std::string accountsFile() { return writablePath() + "xxxac.txt"; }

Value qoLogin::getLocalAccount() const {
    std::string line;
    readFile(accountsFile(), line);
    Value list = Value::list();
    // Only the first line counts. Without a line break find gives npos, and substr then takes the
    // whole text.
    for (Value known : Value::parse(line.substr(0, line.find('\n')))) {
        // Both functions that write the file start from this list, so the next write clears the
        // password there too.
        known.set("pwd", "");  // older files had one
        if (known["account"]) list.add(known);
    }
    return list;
}

void qoLogin::delLocalAccount(std::string_view name) {
    Value list = getLocalAccount();
    for (int i = 0; i < list.size(); i++)
        if (list[i]["account"].text() == name) {
            // The entries behind it move up by one, so the loop must not go on with the old index.
            list.remove(i);
            break;
        }
    writeFile(accountsFile(), list.json());
}

void qoLogin::saveLocalAccount(const Value& saved) {
    // The saved account goes to the front and its older entry is left out. With a, b, c, d, e
    // stored, saving c gives c, a, b, d, e; saving f gives f, a, b, c, d, and e is dropped.
    Value list = Value::list({saved});
    for (Value known : getLocalAccount())
        if (known["account"].text() != saved["account"].text() && list.size() < RememberedAccounts) list.add(known);
    writeFile(accountsFile(), list.json());
}

// ---- The server

void qoLogin::reqAreaList() { AS_AreaListEncrypt_Req(); }  // the last list holds until the new one comes

void qoLogin::reqAreaRoleInfo() {
    // Unlike the server list, the old roles are cleared at once, so none of them can be shown for
    // another account meanwhile.
    areaRoleInfo = {};
    AS_RoleInfo_Req();
}

Value qoLogin::getServerById(int id) const { return areaInfo["ServerList"].find("ServerId", id); }

// The one chosen, else the last one, else the one that the area server recommends.
void qoLogin::onSelectServer() {
    // If the list holds only server 30, which is also the default, the ids 0 and 12 find nothing
    // and 30 is taken and noted as both chosen and last. If nothing fits, curserver ends up as
    // none.
    for (int id : {selectServerId, lastServerId, areaInfo["DefaultSid"].num()}) {
        curserver = getServerById(id);
        if (!curserver) continue;
        selectServerId = lastServerId = id;
        return;
    }
}

void qoLogin::chooseServer(int id) {
    // Ends a way into the former server that may still be under way.
    endAttempt();
    selectServerId = id;
    onSelectServer();
    noteNews();
}

static bool isPort(const std::string& port) {
    // One to five digits: 8080 passes, while an empty text, 123456 and 80a don't.
    return !port.empty() && port.size() < 6 && port.find_first_not_of("0123456789") == port.npos;
}

void qoLogin::onLoginGame() {
    if (isLoggingIn()) return;  // an impatient tap must not begin the wait anew
    // Either one missing sends the player back to the login, which may go by the stored token.
    if (ticket.empty() || !qoGlobalUtil::getLoginState()) {
        qoGlobalUtil::setLoginState(false);
        return qoChannelUtil_Login::onSdkLogin();
    }
    if (!curserver) return showBubble("请选择区服");
    std::string key = settings()["keys"]["address"].text(), id = accountId.text();
    // The two parts are joined in opposite order: with id 42 and key K the host is opened with 42K
    // and the port with K42. Both depend on accountId being that of the present account.
    std::string host = decryptString(curserver["WSIP"].text(), id + key), port = decryptString(curserver["WSPort"].text(), key + id);
    if (host.empty() || !isPort(port)) return showBubble("服务器地址错误，请稍后重试");
    g_WsMsgHandler->wsUrl = "ws://" + host + ":" + port;
    if (areaInfo && !areaInfo["ServerList"].size()) reqAreaList();
    qoChannelUtil_Login::onLoginGameSdkReq();
}

void qoLogin::loginGame() {
    // Has to come before wsConnect, since without a g_Self it hangs up the line and would cut the
    // new connection.
    endAttempt();
    g_WsMsgHandler->needLoginReq = true;
    g_WsMsgHandler->wsConnect();
}
