#pragma once
#include <string_view>

// "android", "ios", or "win32" for every desktop, as servers call them.
constexpr std::string_view getTargetPlatform() {
#if defined(__ANDROID__)
    return "android";
#elif defined(__ENVIRONMENT_IPHONE_OS_VERSION_MIN_REQUIRED__)
    return "ios";
#else
    return "win32";
#endif
}
