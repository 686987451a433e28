/*
 * Holds the one record of who is logged in, and answers what the game asks of the channel or the
 * device. Payment and text message codes go to the handlers pay and sendSmsCode when these are
 * set; otherwise a bubble tells the player that this version can't do it.
 */
#include "qoGlobalUtil.h"
#include "base/log.h"
#include "client/ui/bubble.h"
#include <SDL_misc.h>

static struct {
    bool loggedIn = false;
    std::string id, token;
} user;

std::string qoGlobalUtil::getChannelType() { return ""; }
std::string qoGlobalUtil::getPhoneIMEI() { return ""; }
void qoGlobalUtil::loginGame(std::string_view) { echoError("warning: this build has no channel to log in with"); }

bool qoGlobalUtil::getLoginState() { return user.loggedIn; }
void qoGlobalUtil::setLoginState(bool loggedIn) { user.loggedIn = loggedIn; }
std::string qoGlobalUtil::getUserId() { return user.id; }
std::string qoGlobalUtil::getUserToken() { return user.token; }
// loggedIn stays as it is. qoLogin::accepted stores token and id here first and sets the login
// state later, when the rest of the account is in place.
void qoGlobalUtil::setLoginUserData(std::string_view token, std::string_view userId) {
    user.token = token;
    user.id = userId;
}

void qoGlobalUtil::payOrderInfoSend(std::string_view order) {
    if (pay) pay(order);
    else showBubble("当前版本暂不支持充值");
}

void qoGlobalUtil::submitRoleData(int kind, std::string_view) { echo("role data " + std::to_string(kind)); }

void qoGlobalUtil::GameCallSDKFunction(std::string_view command, std::string_view first, std::string_view second) {
    if (command == "appTrack") echo("tracked " + std::string(first) + " " + std::string(second));
    if (command == "openurl") {  // the settings may name no page
        if (first.empty()) notOpenYet();
        else SDL_OpenURL(std::string(first).c_str());
    }
    if (command == "getVrify") {
        if (sendSmsCode) sendSmsCode(first);
        else showBubble("当前版本暂不支持短信验证");
    }
}
