/*
 * Runs a clean-up pass in up to two steps, unloading unused assets and returning free heap memory
 * to the system, and measures the process before and after. The caller's Pass chooses the steps,
 * and the report of the last pass is kept for lastPass.
 */
#include "game/app/game_gc.h"

#include "engine/objects/unused_assets.h"
#include "engine/render/land_shape.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"

#include <malloc.h>
#include <unistd.h>

#include <cstdio>

namespace game {

static std::string s_LastPass;

// Counts resident pages less the shared ones, times the page size. If the file cannot be opened or
// read, the result is 0.
int64_t GameGC::GetAllocatedBytes() {
    long long pages = 0, resident = 0, shared = 0;
    if (FILE* file = std::fopen("/proc/self/statm", "r")) {
        if (std::fscanf(file, "%lld %lld %lld", &pages, &resident, &shared) != 3) resident = shared = 0;
        std::fclose(file);
    }
    return (resident - shared) * sysconf(_SC_PAGESIZE);
}

std::string GameGC::PrettyBytes(int64_t i_Bytes) {
    static constexpr const char* c_Units[] = {"B", "kB", "MB", "GB"};
    int unit = 0;
    // Whole division drops the remainder: 3500000 becomes 3417 kB, then 3 MB. It stops at GB, so
    // larger amounts just get a larger number.
    for (i_Bytes = std::abs(i_Bytes); i_Bytes >= 1024 && unit < 3; ++unit) i_Bytes /= 1024;
    return fmt::format("{} {}", i_Bytes, c_Units[unit]);
}

// Lands and pictures. Sounds are heard again a battle later, and others are small, or held in ways that do not show.
static bool MayGo(const Asset& i_Asset) {
    return dynamic_cast<const Texture*>(&i_Asset) || dynamic_cast<const LandShape*>(&i_Asset);
}

void GameGC::Run(const char* i_When, const Pass& i_Pass) {
    if (!i_Pass.bUnloadUnusedAssets && !i_Pass.bExecuteGC) return;
    const int64_t before = GetAllocatedBytes();
    const double began = Clock::realtime();
    // Unloading comes before the trim, so that the memory it frees can go back to the system in
    // the same pass.
    const std::string gone = i_Pass.bUnloadUnusedAssets ? Join(UnloadUnused(&MayGo), ", ") : "";
    if (i_Pass.bExecuteGC) malloc_trim(0);
    s_LastPass = fmt::format("{}: {} before, {} after, in {:.0f} ms; unloaded: {}", i_When, PrettyBytes(before),
                             PrettyBytes(GetAllocatedBytes()), (Clock::realtime() - began) * 1000,
                             gone.empty() ? "nothing" : gone);
    Log::Info("[GameGC][{}] {}", Clock::frame, s_LastPass);
}
const std::string& GameGC::lastPass() {
    return s_LastPass;
}

void GameGC::WatchLowMemory() {
    static bool s_bOnce = false;
    if (std::exchange(s_bOnce, true)) return;
    // Reads the settings at each warning and not at subscription, so settings loaded later count
    // too.
    Device::onLowMemory().Subscribe(
        [] { Run("the system is short of memory", GamePlayFab::Get<PTD_ClientSettings>()->gcSettings.lowMemory); });
}

} // namespace game
