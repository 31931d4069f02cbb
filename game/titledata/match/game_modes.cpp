/*
 * Reads the modes, the default mode for an application version, and the times at which modes are
 * open or promoted. Visibilities and featured modes share two helpers: Period reads both dates
 * from a nested object, DelayBy moves them. DelayAll changes entries that are already there, so it
 * has to follow the loading.
 */
#include "game/titledata/match/game_modes.h"

#include "framework/runtime/application.h"
#include "game/records/stored_forms.h"

namespace game {

void PTD_GameMode::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
    v("thumb", thumb);
    v("icon", icon);
    v("minAppVersion", minAppVersion);
    v("maxAppVersion", maxAppVersion);
    v("minTier", minTier);
    v("difficulty", difficulty);
    v("teamSize", teamSize);
    v("forceOffline", bForceOffline);
    v("mapsTableName", mapsTableName);
    v("rewardTableName", rewardTableName);
    v("analyticsRoot", analyticsRoot);
}

void PTD_GameModesConfigEntry::Visit(Fields& v) {
    v("appVersion", applicationVersion);
    v("defaultGameModeId", defaultGameModeId);
}
PTD_GameModesConfig::Record PTD_GameModesConfig::GetBestEntryByApplicationVersion(std::string_view i_Version) const {
    using ZoApplicationFunctionLibrary::VersionCheck;
    if (i_Version.empty()) return nullptr;
    Record best;
    for (const Record& entry : *this) {
        const std::string& version = entry->applicationVersion;
        // The first entry is taken whatever its version, as the fallback. Later ones replace it if
        // they are not newer than i_Version and not older than the best: 1.0, 1.5 and 2.0 in this
        // order give 1.5 for version 1.7.
        if (!best || (VersionCheck(version, i_Version) && VersionCheck(best->applicationVersion, version)))
            best = entry;
    }
    return best;
}

template <class T>
struct Period { // the two dates lie in an object of their own
    // A reference, so that the dates land in the entry itself and not in a copy.
    T& entry;
    void Visit(Fields& v) {
        v("from", entry.startDate, BackendDate{});
        v("to", entry.endDate, BackendDate{});
    }
};
void PTD_GameModeVisibility::Visit(Fields& v) {
    v("id", id);
    v("gameModeId", gameModeId);
    v("tierRange", tierRange);
    Period<PTD_GameModeVisibility> period{*this};
    v("visibleFor", period);
}
void PTD_FeaturedGameMode::Visit(Fields& v) {
    v("id", id);
    v("gameModeId", gameModeId);
    v("tierRange", tierRange);
    Period<PTD_FeaturedGameMode> period{*this};
    v("activeFor", period);
    v("bonusesId", bonusId);
}
void FeaturedGameModesConfig::Visit(Fields& v) {
    v("defaultFeaturedMode", defaultFeaturedMode);
    v("minTier", minTier);
}

// Both dates move alike: 86400 opens and closes a mode one day later. The delay adds to the dates
// as they stand, so a second run over the same entry moves it again.
static auto DelayBy(int64_t i_Seconds) {
    return [delay = TimeSpan::FromSeconds(i_Seconds)](auto& io_Entry) {
        io_Entry.startDate = io_Entry.startDate.AddSaturated(delay);
        io_Entry.endDate = io_Entry.endDate.AddSaturated(delay);
    };
}
void PTD_GameModeVisibilities::DelayAll(int64_t i_Seconds) {
    ChangeAll(DelayBy(i_Seconds));
}
void PTD_FeaturedGameModes::DelayAll(int64_t i_Seconds) {
    ChangeAll(DelayBy(i_Seconds));
}

} // namespace game
