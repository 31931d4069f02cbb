// A hub of events that are named by texts: any code may listen to one, and any may raise it. All listeners of one event
// take the same arguments.
#pragma once

#include "engine/objects/event.h"
#include "framework/core/namespace.h"

#include <any>
#include <map>
#include <string>
#include <vector>

namespace framework {

// Each event name maps to a std::any that holds a list of callbacks for one exact set of argument
// types. The first listener settles that set, and it stays until the last listener is removed or
// the entry is cleaned up.
class ZoMessenger {
public:
    struct ListenerException : std::runtime_error {
        using runtime_error::runtime_error;
    };
    struct BroadcastException : std::runtime_error {
        using runtime_error::runtime_error;
    };
    template <class... A>
    static void AddListener(const std::string& eventType, Callback<A...> handler) {
        std::any& entry = Table()[eventType];
        if (!entry.has_value()) entry = Listeners<A...>();
        // The type is checked here even for a list made one line above, where it fits by
        // construction. A mismatch throws before the list is touched.
        ListenersOf<A...>(entry, eventType, "added").list.push_back(std::move(handler));
    }
    template <class... A>
    static void RemoveListener(const std::string& eventType, const Callback<A...>& handler) {
        auto entry = Table().find(eventType);
        if (entry == Table().end())
            throw ListenerException("Attempting to remove listener for type \"" + eventType +
                                    "\" but Messenger doesn't know about this event type.");
        auto& list = ListenersOf<A...>(entry->second, eventType, "removed").list;
        // Searches from the back, so of several equal handlers the one added last goes first, one
        // for each call. A handler that is not in the list is passed over without an error.
        auto last = std::find(list.rbegin(), list.rend(), handler);
        // A reverse iterator's base lies one element further on, so it is advanced first: for the
        // last of three, next(last).base() is index 2, the element itself.
        if (last != list.rend()) list.erase(std::next(last).base());
        // Forgetting an empty event lets the next listener choose other arguments. It also means
        // that a further removal throws, as the name is unknown again.
        if (list.empty()) Table().erase(entry);
    }
    template <class... A>
    static void Broadcast(const std::string& eventType, A... args) {
        auto entry = Table().find(eventType);
        if (entry == Table().end()) return;
        // The types come from the arguments as given, with no conversion: Broadcast("score", 4)
        // looks for listeners of int, and a string literal would look for const char*, not
        // std::string.
        auto* listeners = std::any_cast<Listeners<A...>>(&entry->second);
        if (!listeners)
            throw BroadcastException("Broadcasting message \"" + eventType +
                                     "\" but listeners have a different signature than the broadcaster.");
        // Runs over a copy, because a listener may add or remove listeners, or even erase the
        // entry. One removed during the round is still called in it, and one added waits for the
        // next.
        for (const auto& callback : std::vector(listeners->list)) callback(args...);
    }
    // Works before the event has any listener, and marking it twice does no harm, as Cleanup only
    // looks the name up.
    static void MarkAsPermanent(const std::string& eventType) { Permanent().push_back(eventType); }
    static void Cleanup(); // all but the permanent ones
    static void PrintEventTable();

private:
    template <class... A>
    struct Listeners {
        std::vector<Callback<A...>> list;
    };
    template <class... A>
    static Listeners<A...>& ListenersOf(std::any& i_Entry, const std::string& eventType, const char* i_What) {
        if (auto* same = std::any_cast<Listeners<A...>>(&i_Entry)) return *same;
        throw ListenerException(Mismatch(eventType, i_Entry.type(), typeid(Listeners<A...>), i_What));
    }
    static std::string Mismatch(const std::string& i_EventType, const std::type_info& i_Known,
                                const std::type_info& i_Given, const char* i_What);
    static std::map<std::string, std::any>& Table();
    static std::vector<std::string>& Permanent();
};

} // namespace framework
