// Where the servers are. The area, login, report and account servers have fixed ports and paths at the hosts that the
// settings name; the game server's address comes with the list of servers, enciphered for each account.
#pragma once
#include <string>
#include <string_view>

inline std::string g_areaReq_url, g_loginServer_url, g_reportgameData_url;  // the first two are followed by what is asked
inline int g_playformType = 0;

inline std::string loginPost_url, checkAccountPost_url, verifyPost_url, verifyPost_url_IOS, accountBindPost_url, visitorPost_url,
    visitorRegPost_url, registerPost_url, findpwdBackPost_url, refreshTokenPost_url, visitorBindPost_url, change_pwd;

void findServers();                        // by the settings
void findServers(const std::string& all);  // all of them at one place: "http://127.0.0.1:40123"

std::string encryptString(std::string_view address, std::string_view key);
std::string decryptString(std::string_view enciphered, std::string_view key);  // "" for what isn't such a text
