// What the area server knows of the player behind an account: the rules for minors go by it.
#pragma once

struct qoRealNameHelper {
    bool bRealName = false;                          // he has registered his name
    int iAge = 0;
    int iOnlineTm = 0;                               // seconds played today
    int iRecharge = 0;                               // yuan recharged this month
    double iServTime = 0;
};
inline qoRealNameHelper g_RealNameHelper;
inline void (*realNameStateOption)() = nullptr;      // applies the rules to what has just been learnt
