/*
 * Works out where the servers are and enciphers or deciphers a game server's address.
 * findServers() without arguments picks the row of the running platform, joins the settings' hosts
 * with its ports and fills the global addresses; with one address it puts all servers there. These
 * globals are empty until one of the two has run. encryptString() and decryptString() are each
 * other's reverse under the same key.
 */
#include "addresses.h"
#include "base/digest.h"
#include "base/number.h"
#include "base/platform.h"
#include "rules/common/enums.h"
#include "rules/common/settings.h"
#include "rules/common/texts.h"
#include <algorithm>

static constexpr int PublisherAndroid = 24;
namespace {
struct Build {
    std::string_view platform;
    const char *host, *accounts, *area, *login, *report;
    int type;
};
}
static constexpr Build builds[] = {
    {"ios", "ios", "accountIos", ":9021", ":9022", ":9026", EPlatformType::Alpha},
    {"android", "android", "account", ":9001", ":9002", ":9006", PublisherAndroid},
    {"win32", "desktop", "account", ":9201", ":9202", ":9206", EPlatformType::Alpha},
};
// The platform must be one of the rows above, as the result of the search is used without a test.
static const Build& build() { return *std::ranges::find(builds, getTargetPlatform(), &Build::platform); }

static void findAccounts(const std::string& at) {
    loginPost_url = at + "/user/login";
    checkAccountPost_url = at + "/user/check_account";
    verifyPost_url = at + "/sms/verify";
    verifyPost_url_IOS = at + "/sms/verifyIOS";
    accountBindPost_url = at + "/user/account_bind";
    visitorPost_url = at + "/user/fast_reg1";
    visitorRegPost_url = at + "/user/fast_reg2";
    registerPost_url = at + "/user/register";
    findpwdBackPost_url = at + "/user/reset_pass";
    refreshTokenPost_url = at + "/auth1/refresh_token";
    visitorBindPost_url = at + "/user/visitor_bind";
    change_pwd = at + "/user/edit_pass";
}

// Both public forms end here, so the platform's type is set even when all servers are at one
// place.
static void findServers(const std::string& area, const std::string& login, const std::string& report, const std::string& accounts) {
    g_areaReq_url = area + "/?data=";
    g_loginServer_url = login + "/index.php?";
    g_reportgameData_url = report + "/client_report";
    findAccounts(accounts);
    g_playformType = build().type;
}

void findServers(const std::string& all) { findServers(all, all, all, all); }

void findServers() {
    auto hostNamed = [](const char* name) {
        std::string host = settings()["hosts"][name].text();
        return host.find("://") == host.npos ? "http://" + host : host;
    };
    std::string host = hostNamed(build().host);
    // On ios the area server is at the host's port 9021, login at 9022 and reports at 9026; the
    // accounts have a host setting of their own and port 7000 on every platform.
    findServers(host + build().area, host + build().login, host + build().report, hostNamed(build().accounts) + ":7000");
}

// ---- The game server's address
// A base64 text whose signs are moved on by the digits of the key's digest, written as numbers with points between them, in
// base64 again. The digest's first digit isn't used.

static int shift(const std::string& digest, size_t i) { return digest[1 + i % 31] % 63; }

// The sign 'M' is 77; under the digest's digit '5', which is 53, it is written as 130. Under 'a',
// 97 % 63 = 34, it would be 111. After 31 signs the digits start over.
std::string encryptString(std::string_view address, std::string_view key) {
    std::string digest = getMd5(key), numbers;
    for (size_t i = 0; char sign : toBase64(address)) {
        numbers += (i ? "." : "") + std::to_string(sign + shift(digest, i));
        i++;
    }
    return toBase64(numbers);
}

// Undoes the steps in reverse order. The index must move on by one for each number, or the wrong
// digit would be taken off.
std::string decryptString(std::string_view enciphered, std::string_view key) {
    std::string digest = getMd5(key), signs;
    for (size_t i = 0; auto& number : Split(fromBase64(enciphered), ".")) signs += char(toInt(numberOf(number)) - shift(digest, i++));
    return fromBase64(signs);
}
