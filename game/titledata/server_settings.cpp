/*
 * Ties the title data's version, the app version it requires and the waiting times of a match to
 * their stored names.
 */
#include "game/titledata/server_settings.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_ServerConfig::Visit(Fields& v) {
    v("TDVersion", Version);
    v("TDVersionMinor", VersionMinor);
    v("GeneratePlayStreamEnabled", GeneratePlayStreamEnabled, FlagAsText{});
    // IsAppVersionCompatible measures the running app against this value.
    v("requiredAppVersion", RequiredAppVersion);
}
std::string PTD_ServerConfig::ToString() const {
    // Version 3 with minor version 12 begins "TDVersion:3.12"; RequiredAppVersion is not part of
    // the text.
    return Format("TDVersion:{0}.{1}, generatePlayStreamEnabled:{2}", Version, VersionMinor, GeneratePlayStreamEnabled);
}

void MasterSettings::Visit(Fields& v) {
    v("maxConnectionTime", maxConnectionTime);
    v("maxWaitingForFirstPlayerTime", maxWaitingForFirstPlayerTime);
    v("maxWaitingForMatchPreSetupTime", maxWaitingForMatchPreSetupTime);
    v("gameLiftCheckPlayerSessionInterval", gameLiftCheckPlayerSessionInterval);
    v("overrideMapSelectionConsiderAiPlayers", bOverrideMapSelectionConsiderAiPlayers);
    v("mapSelectionConsiderAiPlayers", bMapSelectionConsiderAiPlayers);
}

} // namespace game
