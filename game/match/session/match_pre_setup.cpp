// How the master makes a match of those who came: mode, teams, bots, map; and how long it waits until all have loaded it.
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "framework/backend/account.h"
#include "framework/runtime/game_modules.h"
#include "game/common/game_time.h"
#include "game/common/mode_assets.h"
#include "game/match/network/network_server.h"
#include "game/match/rules/game_modes_utility.h"
#include "game/match/session/backend_call.h"
#include "game/match/session/game_fsm_master.h"
#include "game/match/session/match_modules.h"
#include "game/match/session/match_setup.h"
#include "game/records/matchmaking_players.h"
#include "game/titledata/match/match_rules.h"

#include <cmath>

namespace game {

// Offline with the player's id in front: the backend keeps one list of matches for each player, and this one names the others'.
static std::string GenerateBattleId() {
    std::string id = std::to_string(GameTime::utcNowMain().unixMilliseconds()) + "_" + SecretHex(16);
    if (!Network::bOfflineMode()) return id;
    const std::string player = ZoPlayFabManager::currentUserPlayFabIdMain();
    return (player.empty() ? "UnknownPlayerId" : player) + "_" + id;
}
static std::string ChooseMode(const std::string& i_Wanted) {
    std::string id = i_Wanted.empty() ? GameModesUtility::GetDefaultGameModeId() : i_Wanted;
    if (GetModeAsset(id)) return id;
    Log::Warning("[GameFsmMaster] Cannot found data asset for game mode '{}'.", id);
    return GameFsmMaster::s_GameModeId;
}
static int TierOfHumans(const NC_MatchConfig& i_Command, bool i_bFirstOnly) {
    float sum = 0;
    int count = 0;
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors) {
        for (const CompetitorDescriptor& competitor : team.competitors) {
            if (competitor.bIsAI || (i_bFirstOnly && count)) continue;
            sum += competitor.hangarTier;
            ++count;
        }
    }
    return count ? int(std::nearbyint(sum / float(count))) : 0;
}

Routine GameFsmMaster::MatchPreSetup_GenerateMatchConfig() {
    m_MatchConfigCmd = std::make_shared<NC_MatchConfig>();
    NC_MatchConfig& config = *m_MatchConfigCmd;
    config.m_BattleId = GenerateBattleId();
    config.m_GameSeed = Random::Shared().Range(0, INT32_MAX);
    config.m_bShouldUploadResults = true;
    const bool bOffline = Network::bOfflineMode();
    const auto* mode = ZoGameModulesManager::GetModuleMain<OfflineMatchGameModeModule>();
    config.m_GameModeId = ChooseMode(bOffline && mode ? mode->gameModeId : m_GameModeId);
    if (bOffline) {
        if (auto* teams = ZoGameModulesManager::GetModuleMain<OfflineMatchTeamsModule>())
            config.m_TeamDescriptors = std::exchange(teams->teams, {});
        config.ShuffleTeams();
    } else {
        const auto* asset = GetModeAsset(config.m_GameModeId);
        FormTeams(asset ? asset->minTeams() : 2);
        const auto entry = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(config.m_GameModeId);
        int size = m_ForcedTeamSize > 0 ? m_ForcedTeamSize : entry ? entry->teamSize : 0;
        if (size <= 0) size = GamePlayFab::Get<PTD_GameplaySettings>()->onlineFixedTeamSize;
        co_await CompleteTeams(size);
    }
    for (TeamDescriptor& team : config.m_TeamDescriptors) {
        for (CompetitorDescriptor& competitor : team.competitors)
            competitor.networkClientId = admission().GetClientIdByPlayerId(competitor.playerId);
    }
    MatchPreSetup_ChooseMap(config, TierOfHumans(config, bOffline));
}

// --- a server's teams

void GameFsmMaster::FormTeams(int i_TeamCount) {
    NC_MatchConfig& config = *m_MatchConfigCmd;
    const int count = admission().clientCount();
    for (int t = 0, next = 0; t < i_TeamCount; ++t) {
        TeamDescriptor& team = config.m_TeamDescriptors.emplace_back();
        team.teamName = "Fleet_" + std::to_string(t + 1);
        const int places = count / i_TeamCount + (t < count % i_TeamCount ? 1 : 0);
        for (int i = 0; i < places; ++i) {
            const auto* client = admission().GetClientInfoByIndex(next++);
            CompetitorDescriptor& person = team.competitors.emplace_back();
            person.playerId = client->playerId;
            person.playerName = "Guest-" + client->playerId.substr(0, 8);
            person.playerLevel = 1;
            person.aiSkill = person.aiPerformance = 1;
            person.data.bWepActive = person.data.bEvasiveManeuverActive = true;
            for (const std::string& id : SuggestHangar(config.m_GameModeId))
                person.data.hangar.aircrafts.push_back(MakeStandardAircraft(id));
        }
    }
}
Routine GameFsmMaster::CompleteTeams(int i_TeamSize) {
    constexpr double c_Pause = 1;
    constexpr float c_Skill = 0.4f; // where nobody knows how good the people are
    for (TeamDescriptor& team : m_MatchConfigCmd->m_TeamDescriptors) {
        const int missing = i_TeamSize - int(team.competitors.size());
        if (missing <= 0) continue;
        Json known = Json::Array(); // those of the teams before are taken
        for (const TeamDescriptor& other : m_MatchConfigCmd->m_TeamDescriptors)
            for (const CompetitorDescriptor& competitor : other.competitors) known.Append(competitor.playerId);
        const Json request = Json::Object({{"GameModeId", m_MatchConfigCmd->m_GameModeId},
                                           {"NumberOfUser", missing},
                                           {"PlayerIdToExclude", known},
                                           {"PivotLevel", 1},
                                           {"PivotTier", TierOfHumans(*m_MatchConfigCmd, false)},
                                           {"AiSkill", int(c_Skill * 100)},
                                           {"AiPerformance", int(c_Skill * 100)}});
        for (bool bDone = false; !bDone;) {
            BackendAnswer answer;
            co_await CallBackend("GetAiPlayers", request, answer);
            for (const Json& element : answer.result["bots"].elements()) {
                MmBot bot;
                bot.Parse(element);
                team.competitors.push_back(BuildCompetitor(bot));
            }
            bDone = answer.bOk();
            if (!bDone) co_await RealSeconds{c_Pause};
        }
    }
}

bool GameFsmMaster::AreAllReady() const {
    for (const auto* client : Network::server()->GetAllClients()) {
        const auto* info = admission().GetClientInfoByClientId(client->clientId());
        if (info && client->bIsConnected() && !info->bDisconnected && !info->bReady &&
            !admission().IsWaitingForSync(info->id))
            return false;
    }
    return true;
}
Routine GameFsmMaster::WaitUntilAllAreReady() {
    // Alone the player may take as long as he likes: he would only come back to teams that are spent.
    const double since = Clock::unscaledTime;
    bool bTimeOut = false;
    while (!AreAllReady() && !bTimeOut) {
        bTimeOut = !Network::bOfflineMode() && Clock::unscaledTime - since > double(m_MaxWaitingForMatchPreSetupTime);
        co_await NextFrame{};
    }
    using Mode = NC_AllClientsReady::Mode;
    Network::SendCommand(std::make_shared<NC_AllClientsReady>(bTimeOut ? Mode::TimeOut : Mode::AllClientsReady));
}

} // namespace game
