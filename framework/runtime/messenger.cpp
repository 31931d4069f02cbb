/*
 * Holds the part of the messenger that does not depend on the listeners' argument types: the
 * shared table, the list of permanent events, the error text and the clean-up. The templates in
 * the header reach both containers through the two accessor functions, which create them on first
 * use. A reset of the loop empties both, while Cleanup keeps the events marked as permanent.
 */
#include "framework/runtime/messenger.h"

#include "engine/objects/loop.h"
#include "engine/text/log.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>

namespace framework {

std::map<std::string, std::any>& ZoMessenger::Table() {
    static std::map<std::string, std::any> eventTable;
    // The comma expression registers the reset once, on the first call, however often the table is
    // asked for later.
    static const bool s_bOnce = (Loop::AtReset([] {
                                     Table().clear();
                                     Permanent().clear();
                                 }),
                                 true);
    (void)s_bOnce;
    return eventTable;
}
std::vector<std::string>& ZoMessenger::Permanent() {
    static std::vector<std::string> permanentMessages;
    return permanentMessages;
}
static std::string TypeText(const std::type_info& i_Type) {
    int status;
    // The demangled name comes from malloc and is ours to free. On failure it is null: the raw
    // name is used then, and free does nothing.
    char* name = abi::__cxa_demangle(i_Type.name(), nullptr, nullptr, &status);
    std::string text = name ? name : i_Type.name();
    std::free(name);
    return text;
}
std::string ZoMessenger::Mismatch(const std::string& i_EventType, const std::type_info& i_Known,
                                  const std::type_info& i_Given, const char* i_What) {
    return fmt::format(
        "Attempting to {} listener with inconsistent signature for event type {}. Current listeners have type {} and "
        "listener being {} has type {}",
        std::string_view(i_What) == "added" ? "add" : "remove", i_EventType, TypeText(i_Known), i_What,
        TypeText(i_Given));
}
void ZoMessenger::Cleanup() {
    std::erase_if(Table(), [](const auto& entry) {
        return std::find(Permanent().begin(), Permanent().end(), entry.first) == Permanent().end();
    });
}
void ZoMessenger::PrintEventTable() {
    Log::Info("\t\t\t=== MESSENGER PrintEventTable ===");
    // The stored type names the arguments an event takes; the number of its listeners is not
    // shown.
    for (const auto& [type, listeners] : Table()) Log::Info("\t\t\t{}\t\t{}", type, TypeText(listeners.type()));
    Log::Info("\n");
}

} // namespace framework
