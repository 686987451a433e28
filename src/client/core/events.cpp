/*
 * Keeps a list of listeners for each event. An Ear adds one, and sendEvent() calls each under its
 * own trap, so a fault in one doesn't silence the rest.
 */
#include "events.h"
#include "base/trap.h"
#include <algorithm>

using Listeners = std::vector<Ref<Ear::Listener>>;
static Listeners& listenersOf(Event event) {
    static Listeners all[Events];
    return all[event];
}

Ear::Ear(Event event, Function<void()> hear) : listener(make<Listener>()) {
    listener->hear = std::move(hear);
    auto& listeners = listenersOf(event);
    // Listeners that are gone stay listed, though uncalled, until the next Ear for this event
    // sweeps them out.
    std::erase_if(listeners, [](auto& l) { return l->gone; });
    listeners.push_back(listener);
}

std::string_view nameOf(Event event) {
    static constexpr std::string_view names[] = {
#define event(name) #name,
#include "events.inc"
#undef event
    };
    return event >= 0 && event < Events ? names[event] : "unknown";
}

void sendEvent(Event event) {
    for (auto& listener : Listeners(listenersOf(event)))  // a copy: who hears it may open and close windows
        if (!listener->gone) trap("event", listener->hear);
}
