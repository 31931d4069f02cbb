// Gives memory back when nobody sees it: what was loaded and nothing refers to any more goes, and what is free returns to the
// system. The client settings say at which moments.
//
//   GameGC::Run("a battle begins", GamePlayFab::Get<PTD_ClientSettings>()->gcSettings.enteringBattle);
#pragma once

#include "game/titledata/client_settings.h"

namespace game {

struct GameGC {
    using Pass = ClientSettings::GCSettings::GCPass;
    static void Run(const char* i_When, const Pass& i_Pass);
    static void WatchLowMemory();                    // from now on; the system says when
    static int64_t GetAllocatedBytes();              // that this program keeps from all others
    static const std::string& lastPass();            // as it was logged, for developers
    static std::string PrettyBytes(int64_t i_Bytes); // "3 MB"; nobody asks for its sign
};

} // namespace game
