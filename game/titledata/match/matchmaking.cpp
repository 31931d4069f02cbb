/*
 * Ties the matchmaking settings, the list of server locations and the ping settings to their
 * document keys. Each outer Visit hands its nested structs to the same Fields object, which then
 * runs their own Visit, so a struct lists just its direct fields. Beyond this mapping, the code
 * drops locations without an id on reading and looks up the settings of one tier.
 */
#include "game/titledata/match/matchmaking.h"

#include "game/records/stored_forms.h"

namespace game {

void MatchmakingSettings::SharedSettings::Visit(Fields& v) {
    v("allowOnlineMatches", bAllowOnlineMatches);
    v("onlineMatchesPingCheck", bOnlineMatchesPingCheck);
    v("onlineMatchesAllowedWithInvalidPing", bOnlineMatchesAllowedWithInvalidPing);
    v("onlineMatchesMaxPing", onlineMatchesMaxPing);
    v("placingFallbackEnabled", bPlacingFallbackEnabled);
    v("placingFallbackTime", placingFallbackTime);
    v("useRealTicketTime", bUseRealTicketTime);
}
void MatchmakingSettings::TierData::Visit(Fields& v) {
    v("allowOnlineMatches", bAllowOnlineMatches);
    v("describeMatchmakingInterval", describeMatchmakingInterval, NotNegative{});
    v("maxMatchmakingTime", maxMatchmakingTime);
    v("matchmakingMinDuration", matchmakingMinDuration);
    v("matchmakingMaxDuration", matchmakingMaxDuration);
    v("safeMatch", safeMatch);
}
void MatchmakingSettings::TierData::SafeMatch::Visit(Fields& v) {
    v("enterLoseStreak", enterLoseStreak);
    v("exitWinStreak", exitWinStreak);
}
void MatchmakingSettings::TierSettings::Visit(Fields& v) {
    v("tier", tier);
    v("data", data);
}
void MatchmakingSettings::Visit(Fields& v) {
    v("shared", sharedSettings);
    v("tiers", tiers);
}
// Walks the list in document order, so of two entries for the same tier the first wins. The
// pointer leads into tiers and dies with any change that moves or removes its elements.
const MatchmakingSettings::TierSettings* MatchmakingSettings::GetTierSettingsByTier(int i_Tier) const {
    for (const TierSettings& entry : tiers)
        if (i_Tier >= 0 && entry.tier == i_Tier) return &entry;
    // A negative tier ends up here too: an entry whose tier was never set holds -1, and asking for
    // -1 must not find it.
    return nullptr;
}

void AwsBeaconEndpoint::Visit(Fields& v) {
    v("domain", domain);
    v("addresses", addresses);
    v("port", port, NotNegative{});
}
void AwsGameLiftSetup::Location::Visit(Fields& v) {
    v("comment", comment);
    v("id", id);
    v("enabled", bEnabled);
    v("coords", coords);
    v("pingEndpoint", pingEndpoint);
}
void AwsGameLiftSetup::Visit(Fields& v) {
    v("locations", locations);
    // Done just on reading, after the list is filled, so that writing leaves the locations as they
    // are.
    if (v.IsReading()) std::erase_if(locations, [](const Location& location) { return location.id.empty(); });
}

void GameLiftAdvancedPingSettings::Ping::Visit(Fields& v) {
    v("timeout", timeout);
    v("interval", interval);
    v("numAttempts", numAttempts);
    v("attemptsInterval", attemptsInterval);
    v("message", message);
    v("invalidPingValue", invalidPingValue);
    v("lastValueFactor", lastValueFactor);
}
void GameLiftAdvancedPingSettings::Visit(Fields& v) {
    v("ping", ping, Ping()); // one that says nothing of it keeps what is usual
}

} // namespace game
