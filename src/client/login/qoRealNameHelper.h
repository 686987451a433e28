// What the area server knows of the player behind an account, and the rules for minors that go by it:
//
//   if (!g_RealNameHelper.realNameRechargeLimmitOption(98)) return;      // he has been told why
#pragma once
#include <string>

struct qoRealNameHelper {
    bool bRealName = false;  // he has registered his name
    int iAge = 0;
    int iOnlineTm = 0;  // seconds played today
    int iRecharge = 0;  // yuan recharged this month
    double iServTime = 0;

    std::string playLimit() const;  // why he may not play now; "" when he may
    std::string rechargeLimit(int yuan) const;
    bool realNameTmLimmitOption() const;  // whether he may; else he is told
    bool realNameRechargeLimmitOption(int yuan) const;
    void realNameStateOption() const;  // applies the rules to what has just been learnt
};
inline qoRealNameHelper g_RealNameHelper;
