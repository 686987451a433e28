// Notes the calls that lead to each throw: where it is caught they are gone.
#include "throws.h"
#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/core.h>
#include <typeinfo>

static void* calls[32];
static int callCount = 0;

#if defined(__SANITIZE_ADDRESS__)
#define SANITIZED
#elif defined(__has_feature)
#if __has_feature(address_sanitizer)
#define SANITIZED
#endif
#endif
#ifdef SANITIZED
extern "C" void __asan_handle_no_return();
#endif

// Takes the place of the runtime's own, which it then calls. Compilers disagree on that one's declaration: it has another
// name here.
extern "C" void throwing(void* thrown, std::type_info* type, void (*destroy)(void*)) __asm__("__cxa_throw");
void throwing(void* thrown, std::type_info* type, void (*destroy)(void*)) {
    callCount = backtrace(calls, std::size(calls));
#ifdef SANITIZED
    __asan_handle_no_return();  // the frames that are left are no longer guarded
#endif
    static auto next = reinterpret_cast<decltype(&throwing)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    next(thrown, type, destroy);
    std::abort();
}

static std::string nameOf(void* call) {
    Dl_info at{};
    if (!dladdr(call, &at) || !at.dli_fname) return fmt::format("{}", call);
    std::string_view file = at.dli_fname;
    file = file.substr(file.rfind('/') + 1);
    if (!at.dli_sname) return fmt::format("{}+{:#x}", file, size_t(call) - size_t(at.dli_fbase));
    char* plain = abi::__cxa_demangle(at.dli_sname, nullptr, nullptr, nullptr);
    std::string name = plain ? plain : at.dli_sname;
    std::free(plain);
    return name;
}

std::string callsOfLastThrow() {
    std::string text;
    for (int i = 0; i < callCount; i++) {
        std::string name = nameOf(calls[i]);
        if (name != "__cxa_throw") text += (text.empty() ? "" : "\n") + name;
    }
    return text;
}
