// This part of the master makes a match of those who came: mode, teams, bots, map; and how long it waits until all have
// loaded it.
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "framework/backend/account.h"
#include "framework/runtime/game_modules.h"
#include "game/app/match_modules.h"
#include "game/common/game_time.h"
#include "game/match/network/network_server.h"
#include "game/match/session/game_fsm_master.h"
#include "game/match/session/match_setup.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/records/mode_assets.h"
#include "game/results/match/matchmaking_players.h"
#include "game/results/profile/player_results.h"
#include "game/titledata/match/match_rules.h"

#include <cmath>

namespace game {

// Offline with the player's id in front: the backend keeps one list of matches for each player, and this one names the others'.
static std::string GenerateBattleId() {
    // Milliseconds first, then random hex, so two matches made in the same millisecond still
    // differ.
    std::string id = std::to_string(GameTime::utcNowMain().unixMilliseconds()) + "_" + SecretHex(16);
    if (!Network::bOfflineMode()) return id;
    const std::string player = ZoPlayFabManager::currentUserPlayFabIdMain();
    return (player.empty() ? "UnknownPlayerId" : player) + "_" + id;
}
// An empty wish means the default mode. The last fallback is returned without looking for its
// asset, so callers still have to test the asset for null.
static std::string ChooseMode(const std::string& i_Wanted) {
    std::string id = i_Wanted.empty() ? GameModesUtility::GetDefaultGameModeId() : i_Wanted;
    if (GetModeAsset(id)) return id;
    Log::Warning("[GameFsmMaster] Cannot found data asset for game mode '{}'.", id);
    return GameFsmMaster::s_GameModeId;
}

// The mean of one field over the people of these teams, 0 without any.
struct Mean {
    float sum = 0;
    int count = 0;
    void Add(float i_Value) {
        sum += i_Value;
        ++count;
    }
    // The guard keeps an empty mean at 0 instead of dividing by zero; callers who must tell
    // "nobody" from "zero" look at count.
    float value() const { return count ? sum / float(count) : 0; }
    // In the usual rounding mode halves go to the even number: 2.5 becomes 2 and 3.5 becomes 4.
    int rounded() const { return int(std::nearbyint(value())); }
};
// The field is a pointer to a member, so one function serves the integer and the float fields
// alike. Bots are skipped, since their values must not steer the choice of further bots.
template <class Field>
static void AddHumans(Mean& io_Mean, const TeamDescriptor& i_Team, Field i_Field) {
    for (const CompetitorDescriptor& competitor : i_Team.competitors)
        if (!competitor.bIsAI) io_Mean.Add(float(competitor.*i_Field));
}
template <class Field>
static Mean MeanOfHumans(const TeamDescriptor& i_Team, Field i_Field) {
    Mean mean;
    AddHumans(mean, i_Team, i_Field);
    return mean;
}
// The team is left out by its address, not by its name. i_Team must therefore be the element
// inside i_Command; a copy would be counted among the others.
template <class Field>
static Mean MeanOfOthers(const NC_MatchConfig& i_Command, const TeamDescriptor& i_Team, Field i_Field) {
    Mean mean;
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors)
        if (&team != &i_Team) AddHumans(mean, team, i_Field);
    return mean;
}
// Each person weighs the same, whatever the size of his team: tiers 2 in one team and 4 and 6 in
// another give 4, not the 3.5 of the two team means.
static Mean TierOfHumans(const NC_MatchConfig& i_Command) {
    Mean mean;
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors)
        AddHumans(mean, team, &CompetitorDescriptor::hangarTier);
    return mean;
}
static int TierOfMap(const NC_MatchConfig& i_Command, bool i_bWithBots) {
    Mean mean;
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors) {
        for (const CompetitorDescriptor& competitor : team.competitors) {
            if (Network::bOfflineMode() && !competitor.bIsAI) return int(std::nearbyint(competitor.hangarTier));
            if (i_bWithBots || !competitor.bIsAI) mean.Add(competitor.hangarTier);
        }
    }
    return Network::bOfflineMode() ? 0 : mean.rounded();
}

// Some players have title data of their own. The first one's counts for all.
Routine GameFsmMaster::PatchTitleData() {
    // Both are copies, because the routine is suspended below and the list of clients may change
    // meanwhile. A hosted match brings its segments along; otherwise they are asked for by the
    // first client's id.
    std::string player, segments;
    if (m_bHosted) {
        const AwsTeam* team = m_MatchmakerData.GetFirstNotEmptyTeam();
        if (team) player = team->players.front().playerId;
        if (const MmSegments* of = m_MatchmakerData.GetSegments()) segments = of->BuildSegmentsString();
    } else if (const auto* first = admission().GetClientInfoByIndex(0)) {
        player = first->playerId;
        const Json request = Json::Object({{"playerId", player}});
        Json answer;
        co_await m_Backend.AskUntilAnswered("GetPatchSegments", request, answer);
        MmSegments of;
        if (auto result = CloudScriptResult::Build<GetPatchSegmentsResult>(answer)) of.segments = result->segments;
        segments = of.BuildSegmentsString();
    }
    // Nothing to patch if there is no player to go by, or if his segments read the same as those
    // of a default MmSegments. This spares the second request.
    if (segments.empty() || segments == MmSegments().BuildSegmentsString()) co_return;
    const Json request = Json::Object({{"Segments_Ids", segments}, {"Segments_PlayerId", player}});
    Json patch;
    co_await m_Backend.AskUntilAnswered("GetPatchedTitleData", request, patch);
    if (auto* store = CurrentTitleData(); store && !patch.members().empty()) {
        store->LoadDataFrom(patch);
        Log::Info("[GameFsmMaster] {} documents are different for these players.", patch.members().size());
    }
}

// The order matters: the mode decides the number and size of the teams, the teams decide the tier,
// and the tier limits the maps. The command has to exist first, because the routines called from
// here fill it through m_MatchConfigCmd.
Routine GameFsmMaster::MatchPreSetup_GenerateMatchConfig() {
    m_MatchConfigCmd = std::make_shared<NC_MatchConfig>();
    NC_MatchConfig& config = *m_MatchConfigCmd;
    config.m_BattleId = m_bHosted ? m_MatchmakerData.matchId : GenerateBattleId();
    config.m_GameSeed = Random::Shared().Range(0, INT32_MAX);
    config.m_bShouldUploadResults = true;
    const bool bOffline = Network::bOfflineMode();
    const auto* mode = ZoGameModulesManager::GetModuleMain<OfflineMatchGameModeModule>();
    const MmSegments* wanted = m_MatchmakerData.GetSegments();
    // Offline the module's mode comes first, then the matchmaker's, then the mode set on this
    // object.
    config.m_GameModeId = ChooseMode(bOffline && mode ? mode->gameModeId : wanted ? wanted->gameModeId : m_GameModeId);
    if (bOffline) {
        // The teams are moved out and the module is left with an empty list, so they serve for one
        // match only.
        if (auto* teams = ZoGameModulesManager::GetModuleMain<OfflineMatchTeamsModule>())
            config.m_TeamDescriptors = std::exchange(teams->teams, {});
        config.ShuffleTeams();
    } else {
        const auto* asset = GetModeAsset(config.m_GameModeId);
        if (m_bHosted)
            TakeTeamsFromHost();
        else
            co_await FormTeams(asset ? asset->minTeams() : 2);
        co_await CompleteTeams();
    }
    // Done only now, because forming and completing the teams puts in new descriptors, which would
    // lose an id given earlier.
    for (TeamDescriptor& team : config.m_TeamDescriptors) {
        for (CompetitorDescriptor& competitor : team.competitors)
            competitor.networkClientId = admission().GetClientIdByPlayerId(competitor.playerId);
    }
    MatchPreSetup_ChooseMap(config, TierOfMap(config, m_bMapSelectionConsiderAiPlayers));
}

// --- a server's teams

void GameFsmMaster::TakeTeamsFromHost() {
    for (const AwsTeam& sent : m_MatchmakerData.teams) { // those who did not come are replaced by bots
        TeamDescriptor team = BuildTeam(sent);
        // Only people are removed, not the team. A team of which nobody came stays as an empty
        // one, so the number of teams holds and CompleteTeams can fill it.
        std::erase_if(team.competitors, [this](const CompetitorDescriptor& i_Person) {
            return !admission().GetClientInfoByPlayerId(i_Person.playerId);
        });
        m_MatchConfigCmd->m_TeamDescriptors.push_back(std::move(team));
    }
}

// Somebody whom the backend does not know: he has no aircraft, and gets some for this match.
static CompetitorDescriptor MakeGuest(const std::string& i_PlayerId, const std::string& i_GameModeId) {
    CompetitorDescriptor person;
    person.playerId = i_PlayerId;
    // The id "abcdef123456" gives "Guest-abcdef12"; an id shorter than eight characters is taken
    // whole.
    person.playerName = "Guest-" + i_PlayerId.substr(0, 8);
    person.playerLevel = 1;
    person.aiSkill = person.aiPerformance = 1;
    person.allyAiSkill = person.allyAiPerformance = person.enemyAiSkill = person.enemyAiPerformance = 0.4f;
    person.data.consumables[ConsumableType::Wep] = person.data.consumables[ConsumableType::EvasiveManeuver] = true;
    for (const std::string& id : SuggestHangar(i_GameModeId))
        person.data.hangar.aircrafts.push_back(MakeStandardAircraft(id));
    return person;
}
// Deals the clients out in their order, then asks the backend about each team. Everybody enters as
// a guest first, and those the backend returns are put in as the people it knows. Whoever is not
// in the answer therefore still has a place and aircraft to fly.
Routine GameFsmMaster::FormTeams(int i_TeamCount) {
    NC_MatchConfig& config = *m_MatchConfigCmd;
    const int count = admission().clientCount();
    for (int t = 0, next = 0; t < i_TeamCount; ++t) {
        TeamDescriptor& team = config.m_TeamDescriptors.emplace_back();
        team.teamName = "Fleet_" + std::to_string(t + 1);
        // The remainder goes to the first teams: 5 clients in 2 teams make 3 and 2, and 1 client
        // makes 1 and 0.
        const int places = count / i_TeamCount + (t < count % i_TeamCount ? 1 : 0);
        Json ids = Json::Array();
        for (int i = 0; i < places; ++i) {
            const std::string& id = admission().GetClientInfoByIndex(next++)->playerId;
            team.competitors.push_back(MakeGuest(id, config.m_GameModeId));
            ids.Append(id);
        }
        // The empty team remains in the config for the bots; only the request is spared.
        if (!places) continue;
        const Json request = Json::Object({{"PlayerIdToInclude", ids}});
        Json answer;
        co_await m_Backend.AskUntilAnswered("GetHumanPlayers", request, answer);
        // The people, too, are listed under "bots" in this answer. Their ids go into m_Accounts,
        // by which TellBackendOfStart later tells them from guests.
        for (const Json& element : answer["bots"].elements()) {
            MmHuman human;
            human.Parse(element);
            m_Accounts.insert(human.playerId);
            team.ReplaceCompetitorDescriptor(BuildCompetitor(human));
        }
    }
}

// The pointer leads into the command's own lists, so it is good only until the teams are changed.
static const CompetitorDescriptor* FirstHuman(const NC_MatchConfig& i_Command) {
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors)
        for (const CompetitorDescriptor& competitor : team.competitors)
            if (!competitor.bIsAI) return &competitor;
    return nullptr;
}
// Whom a team still needs, and how good they should be.
static Json MakeBotRequest(const NC_MatchConfig& i_Command, const TeamDescriptor& i_Team, int i_Missing) {
    using Person = CompetitorDescriptor;
    // The level aimed at is that of the team's own people, or of the others if the team has none,
    // or 1 if there is nobody at all.
    const Mean own = MeanOfHumans(i_Team, &Person::playerLevel);
    const Mean others = MeanOfOthers(i_Command, i_Team, &Person::playerLevel);
    // As good as the people on the other side can take; with nobody there, as good as those they help.
    auto quality = [&](auto i_OfEnemies, auto i_OfAllies) {
        // Two opponents with enemy skills of 0.4 and 0.6 give 0.5, sent as 50. Clamping keeps what
        // is sent between 0 and 100.
        return Clamp01(others.count ? MeanOfOthers(i_Command, i_Team, i_OfEnemies).value()
                                    : MeanOfHumans(i_Team, i_OfAllies).value());
    };
    auto percent = [](float i_Share) { return int(std::nearbyint(i_Share * 100)); };
    Json known = Json::Array(); // bots of the teams before are taken
    // People are in the list as well as bots. It is built anew for each request, since
    // CompleteTeams adds to the teams between one request and the next.
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors)
        for (const Person& competitor : team.competitors) known.Append(competitor.playerId);
    const Person* first = FirstHuman(i_Command); // whose title data counts
    MmSegments segments;
    if (first) segments.segments = first->segments;
    return Json::Object({{"GameModeId", i_Command.m_GameModeId},
                         {"NumberOfUser", i_Missing},
                         {"PlayerIdToInclude", Json()},
                         {"PlayerIdToExclude", known},
                         {"WinBalance", percent(MeanOfHumans(i_Team, &Person::winBalance).value())},
                         {"PivotLevel", own.count      ? own.rounded()
                                        : others.count ? others.rounded()
                                                       : 1},
                         {"PivotTier", std::max(TierOfHumans(i_Command).value(), 0.f)},
                         {"AiSkill", percent(quality(&Person::enemyAiSkill, &Person::allyAiSkill))},
                         {"AiPerformance", percent(quality(&Person::enemyAiPerformance, &Person::allyAiPerformance))},
                         {"Segments_Ids", segments.BuildSegmentsString()},
                         {"Segments_PlayerId", first ? first->playerId : ""}});
}
// The size is the forced one if above 0, else that of the mode, else the one from the general
// settings. Teams are filled one after the other, because each request excludes the bots already
// given to the teams before.
Routine GameFsmMaster::CompleteTeams() {
    const auto entry = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(m_MatchConfigCmd->m_GameModeId);
    int size = m_ForcedTeamSize > 0 ? m_ForcedTeamSize : entry ? entry->teamSize : 0;
    if (size <= 0) size = GamePlayFab::Get<PTD_GameplaySettings>()->onlineFixedTeamSize;
    for (TeamDescriptor& team : m_MatchConfigCmd->m_TeamDescriptors) {
        // With a size of 5 and 3 people, 2 bots are asked for. A team that is already full or too
        // large is left as it is.
        const int missing = size - int(team.competitors.size());
        if (missing <= 0) continue;
        const Json request = MakeBotRequest(*m_MatchConfigCmd, team, missing);
        Json answer;
        co_await m_Backend.AskUntilAnswered("GetAiPlayers", request, answer);
        // As many bots join as the answer lists, whatever number was asked for.
        for (const Json& element : answer["bots"].elements()) {
            MmBot bot;
            bot.Parse(element);
            CompetitorDescriptor& pilot = team.competitors.emplace_back(BuildCompetitor(bot));
            // Skill and performance come from the request, not from the bot's own record: 40 sent
            // becomes 0.4 here. They must be read as the percentages that MakeBotRequest wrote.
            pilot.aiSkill = float(request["AiSkill"].AsInt()) * 0.01f;
            pilot.aiPerformance = float(request["AiPerformance"].AsInt()) * 0.01f;
        }
    }
}

// What each of them has switched on is used up, and he is owed his pay from now on. Told for each team.
Routine GameFsmMaster::TellBackendOfStart() {
    constexpr int c_Attempts = 10;
    for (const TeamDescriptor& team : m_MatchConfigCmd->m_TeamDescriptors) {
        Json players = Json::Array();
        for (const CompetitorDescriptor& person : team.competitors) {
            // In a hosted match every human is reported. Otherwise only those in m_Accounts are,
            // since the backend has no record of a guest to charge or to pay.
            if (person.bIsAI || (!m_bHosted && !m_Accounts.contains(person.playerId))) continue;
            Json player = DescribeParticipant(person);
            if (!person.hostId.empty()) player.Set("hostId", person.hostId);
            if (!person.lobbyId.empty()) player.Set("lobbyId", person.lobbyId);
            players.Append(player);
        }
        if (players.size() == 0) continue;
        const Json request = Json::Object({{"matchId", m_MatchConfigCmd->m_BattleId}, {"playerList", players}});
        Json answer;
        // The number of attempts is passed along here, and the answer is not read: the start goes
        // on to the next team whatever came back.
        co_await m_Backend.AskPatiently("StartBattle_Server", request, c_Attempts, answer);
    }
}

// Only a client who is admitted, connected, not ready and not waiting for a sync holds the others
// up. Without such a client, and so also on an empty server, the answer is yes.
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
        // Once the limit is passed the loop still gives up one frame and then ends. The mode sent
        // stays TimeOut even if the last client became ready in that frame.
        bTimeOut = !Network::bOfflineMode() && Clock::unscaledTime - since > double(m_MaxWaitingForMatchPreSetupTime);
        co_await NextFrame{};
    }
    using Mode = NC_AllClientsReady::Mode;
    Network::SendCommand(std::make_shared<NC_AllClientsReady>(bTimeOut ? Mode::TimeOut : Mode::AllClientsReady));
}

} // namespace game
