// What the client needs of a feature that it may not include. The client declares and calls it, the feature fills it in:
//
//   inline Hook<std::string()> legionName;
//   static Hooked forReports(legionName, [] { return kLegionHandler->getLegionName(); });
#pragma once
#include <type_traits>

template <class Signature> class Hook;
template <class Result, class... Arguments> class Hook<Result(Arguments...)> {
public:
    Result operator()(Arguments... arguments) const { return run ? run(arguments...) : Result(); }
private:
    friend struct Hooked;
    Result (*run)(Arguments...) = nullptr;
};

struct Hooked {
    template <class Signature> Hooked(Hook<Signature>& hook, std::type_identity_t<Signature>* run) { hook.run = run; }
};
