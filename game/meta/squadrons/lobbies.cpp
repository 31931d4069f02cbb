/*
 * Answers the questions around flying with a comrade: whether it is enabled, whom one can invite,
 * which invitations stand and why one cannot be accepted. ComputeCompatibleHangarForTier picks the
 * player's best aircraft up to a tier, and HangarAdvice::For compares own, lobby and compatible
 * tier to say what a guest is told. For works on its arguments alone, while the rest reads the
 * live player and the title data.
 */
#include "game/meta/squadrons/lobbies.h"

#include "engine/services/device.h"
#include "framework/runtime/localization.h"
#include "game/economy/hangar/tiers.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/titledata/datasets.h"
#include "game/titledata/match/matchmaking.h"
#include "game/titledata/server_settings.h"

#include <algorithm>

namespace game {

SquadronLocal& LobbyUtility::Squadron() {
    return ApplicationContext::userMain()->squadron();
}
int64_t LobbyUtility::Me() {
    return ApplicationContext::userMain()->userId();
}
bool LobbyUtility::IsEnabled() {
    return GamePlayFab::Get<PTD_PlayWithSquadronConfig>()->bEnabled && SquadronsUtility::AlreadyInASquadron() &&
           GamePlayFab::Get<PTD_MatchmakingSettings>()->sharedSettings.bAllowOnlineMatches;
}
std::string LobbyUtility::DescribeMode(const SquadronLobbyData& i_Data) {
    return QLocalization::Format("lobby_mode_and_tier", GameModesUtility::GetGameModeName(i_Data.gameModeId),
                                 AircraftTierUtility::GetTierRomanNumber(i_Data.hostTier));
}
std::string LobbyUtility::GetMessageText(const std::string& i_MessageId) {
    const auto message = GamePlayFab::Get<PTD_LobbyTemplateMessages>()->GetEntryById(i_MessageId);
    return message && !message->assetKey.empty() ? QLocalization::Get("lobby_template_message_" + message->assetKey)
                                                 : "";
}
std::vector<SquadronMemberInfo> LobbyUtility::GetComrades() {
    const auto user = ApplicationContext::userMain();
    std::vector<SquadronMemberInfo> comrades =
        user->squadron().info().members.value_or(std::vector<SquadronMemberInfo>());
    std::erase_if(comrades, [&](const SquadronMemberInfo& member) {
        return member.player.playerId == user->userId() || !SquadronsUtility::IsPerson(member.player.playerId);
    });
    return comrades;
}
std::vector<SquadronLobbyInvitation> LobbyUtility::GetInvitations() {
    const SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    std::vector<SquadronLobbyInvitation> invitations = squadron.invitations();
    std::erase_if(invitations, [&](const SquadronLobbyInvitation& invitation) {
        // An invitation may outlive its host's membership, so those from hosts without a role in
        // the squadron are dropped.
        return squadron.info().RoleOf(invitation.hostPlayerId) == SquadronRole::None;
    });
    return invitations;
}

CannotAcceptLobbyInviteReason LobbyUtility::WhyNotAccept(const SquadronLobbyInvitation& i_Invitation) {
    using Reason = CannotAcceptLobbyInviteReason;
    // The first difference found is the answer, so the order of the checks decides which reason is
    // given. An invitation without a version passes this one.
    if (!i_Invitation.appVersion.empty() && i_Invitation.appVersion != Device::applicationVersion())
        return Reason::AppVersionMismatch;
    if (i_Invitation.virtualEnv != ApplicationContext::datasetsMain()->virtualEnvironment)
        return Reason::VirtualEnvironment;
    const int32_t version = GamePlayFab::Get<PTD_ServerConfigs>()->Version;
    // The reason is seen from this game: with 12 here and 10 at the host it is
    // TitleDataVersionHigher.
    if (version != i_Invitation.tdVersion)
        return version > i_Invitation.tdVersion ? Reason::TitleDataVersionHigher : Reason::TitleDataVersionLower;
    // Taken by value, so that sorting leaves the originals alone. The order of the patches does
    // not matter, but one more or less does.
    auto sorted = [](std::vector<std::string> i_Ids) {
        std::ranges::sort(i_Ids);
        return i_Ids;
    };
    if (sorted(i_Invitation.hostPatchIds) != sorted(ApplicationContext::datasetsMain()->onlinePatches))
        return Reason::AbPatches;
    return i_Invitation.lobbyData ? Reason::None : Reason::Unknown;
}

LobbyUtility::CompatibleHangar LobbyUtility::ComputeCompatibleHangarForTier(int i_Tier) {
    const data::Hangar& hangar = ApplicationContext::userMain()->hangar();
    std::vector<std::pair<int, std::string>> owned; // by tier; those in slots come first
    for (const data::Aircraft* aircraft : hangar.GetOwnedAircrafts()) {
        const int tier = AircraftTierUtility::GetAircraftTier(aircraft->GetAircraftId());
        if (tier >= 0 && tier <= i_Tier) owned.emplace_back(tier, aircraft->GetAircraftId());
    }
    // Stable, so within a tier those in slots stay ahead when the list is cut. With two slots and
    // a limit of 3, aircraft of tiers 2, 4, 3 and 1 leave 3 and 2, and the tier is 3.
    std::stable_sort(owned.begin(), owned.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    owned.resize(std::min(owned.size(), size_t(hangar.slotCount())));
    CompatibleHangar compatible;
    for (const auto& [tier, aircraft] : owned) {
        compatible.aircrafts.push_back(aircraft);
        compatible.tier = std::max(compatible.tier, tier);
    }
    return compatible;
}

LobbyUtility::HangarAdvice LobbyUtility::HangarAdvice::For(int i_Own, int i_Lobby, int i_Compatible,
                                                           const PlayWithSquadronConfig& i_Config) {
    if (i_Own == i_Lobby) return {};
    // With a lobby of 5 and a difference of 1 the range is 4 to 6. An own tier of 7 lies above it,
    // so others are advised and keeping is ruled out. An own tier of 4 with 6 at hand is sent to
    // others only when bSuggestHangarOnlyOutOfRange is false, since then everything below 6 is too
    // low.
    const int highest = i_Lobby + i_Config.allowedHangarTierDifference,
              lowest = i_Lobby - i_Config.allowedHangarTierDifference;
    const bool bTooLow = i_Own < (i_Config.bSuggestHangarOnlyOutOfRange ? lowest : highest);
    // For that same 4 the limit is 4 or 5: not hard when only those below the range are warned,
    // hard otherwise.
    const int hardBelow = i_Config.bShowDifficultyWarningOnlyWhenTooLow ? lowest : i_Lobby;
    HangarAdvice advice{.bHardAsIs = i_Own < hardBelow, .bHardWithOthers = i_Compatible < hardBelow};
    advice.bOther = i_Own > highest || (i_Compatible > i_Own && bTooLow);
    advice.bMayKeep = i_Config.bAllowHangarSuggestionReject && i_Own <= highest;
    return advice;
}

} // namespace game
