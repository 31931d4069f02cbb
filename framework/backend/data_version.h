// A number that grows whenever a document, a balance or a figure of the player has changed, or the configuration. Who shows what
// is dear to compute keeps it beside the result, and asks the rules again only when it has moved:
//
//   if (std::exchange(m_Seen, DataVersion::Now()) != DataVersion::Now()) Refresh();
#pragma once

#include "framework/core/namespace.h"

#include <atomic>
#include <cstdint>

namespace framework {

class DataVersion {
public:
    static uint64_t Now() { return s_Version.load(std::memory_order_relaxed); }
    static void Move() { s_Version.fetch_add(1, std::memory_order_relaxed); }

private:
    inline static std::atomic<uint64_t> s_Version = 1; // never 0: who has not looked yet begins with that
};

} // namespace framework
