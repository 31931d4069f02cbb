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
        if (!best || (VersionCheck(version, i_Version) && VersionCheck(best->applicationVersion, version)))
            best = entry;
    }
    return best;
}

struct VisibleFor { // the two dates lie in an object of their own
    PTD_GameModeVisibility& visibility;
    void Visit(Fields& v) {
        v("from", visibility.startDate, BackendDate{});
        v("to", visibility.endDate, BackendDate{});
    }
};
void PTD_GameModeVisibility::Visit(Fields& v) {
    v("id", id);
    v("gameModeId", gameModeId);
    v("tierRange", tierRange);
    VisibleFor period{*this};
    v("visibleFor", period);
}
void PTD_GameModeVisibilities::DelayAll(int64_t i_Seconds) {
    ChangeAll([i_Seconds](PTD_GameModeVisibility& io_Visibility) {
        const TimeSpan delay = TimeSpan::FromSeconds(i_Seconds);
        io_Visibility.startDate = io_Visibility.startDate.AddSaturated(delay);
        io_Visibility.endDate = io_Visibility.endDate.AddSaturated(delay);
    });
}

} // namespace game

template struct framework::Document<game::PTD_GameModes>;
template struct framework::Document<game::PTD_GameModesConfig>;
template struct framework::Document<game::PTD_GameModeVisibilities>;
