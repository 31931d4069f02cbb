/*
 * Fills the modules from which an offline match is started: mode, map, server info and teams.
 * Prepare does all but the teams for both entry points, and TakeTeams hands these over last.
 * PrepareFirstMatch makes its pilots up on the spot, while Populate asks the backend for mates and
 * then, unless the mode has no opposing team, for opponents. The second question is sent from the
 * answer to the first, because it must name the mates already chosen. The land is settled only
 * when the teams are known, as it may depend on the player's hangar tier.
 */
#include "game/match/session/offline_preparation.h"

#include "engine/random/random.h"
#include "engine/services/device.h"
#include "framework/backend/account.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/game_modules.h"
#include "game/app/match_modules.h"
#include "game/common/game_options.h"
#include "game/match/network/network.h"
#include "game/match/session/land_choice.h"
#include "game/match/session/match_setup.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/store/consumables.h"
#include "game/player/application_context.h"
#include "game/player/debug_data.h"
#include "game/player/user.h"
#include "game/records/pilot_names.h"
#include "game/requests/execution_layer.h"
#include "game/results/match/matchmaking_players.h"
#include "game/titledata/datasets.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/match_rules.h"
#include "game/titledata/match/training_battles.h"
#include "game/userdata/profile/player.h"

#include <cmath>

namespace game {

// The number of won matches picks the battle, with missing statistics counting as zero wins. A
// battle whose mode has no asset is treated as none, so that the callers fall back on their own
// mode.
static std::shared_ptr<const PTD_TrainingBattle> FindTrainingBattle() {
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    const auto battle =
        GamePlayFab::Get<PTD_TrainingBattles>()->GetEntryByBattles(statistics ? statistics->TotalWonMatches() : 0);
    return battle && GetModeAsset(battle->gameModeId) ? battle : nullptr;
}
// An unknown mode, or one with a team size of zero or less, takes the fixed size from the gameplay
// settings.
static int TeamSizeOf(const std::string& i_GameModeId) {
    const auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_GameModeId);
    return mode && mode->teamSize > 0 ? mode->teamSize : GamePlayFab::Get<PTD_GameplaySettings>()->offlineFixedTeamSize;
}
// All of the match but its teams.
static void Prepare(const std::string& i_GameModeId, const PTD_TrainingBattle* i_Battle) {
    using Modules = ZoGameModulesManager;
    if (auto* mode = Modules::GetOrAddModuleMain<OfflineMatchGameModeModule>()) mode->gameModeId = i_GameModeId;
    if (auto* map = Modules::GetOrAddModuleMain<OfflineMatchMapModule>()) {
        map->Clear(); // of the match before
        if (i_Battle)
            static_cast<OfflineMatchMap&>(*map) = {i_Battle->mapId, i_Battle->mapTier, i_Battle->mapVariant,
                                                   i_Battle->mapCondition};
    }
    // Comes after the training battle on purpose: a map ordered by a developer replaces the
    // battle's. If neither names one, the map stays cleared and Populate leaves the choice to
    // ChooseLand.
    if (const DebugData& order = DebugData::Get(); !order.mapId.empty())
        if (auto* map = Modules::GetOrAddModuleMain<OfflineMatchMapModule>())
            static_cast<OfflineMatchMap&>(*map) = {order.mapId, order.mapTier, order.mapVariant, order.mapCondition};
    if (auto* server = Modules::GetOrAddModuleMain<GameServerInfoModule>())
        static_cast<GameServerInfo&>(*server) = {.serverIp = "127.0.0.1"};
    Network::SetOfflineMode(true);
}
// Must run before TakeTeams, which moves the teams away. A map that is already valid is kept and
// merely remembered. Otherwise the human's hangar tier decides, rounded to the nearest whole
// number; with the usual rounding mode halves go to the even side, so 2.5 gives 2 and 3.5 gives 4.
// Bots have no say, and without a human the map stays as it was.
static void ChooseLand(const std::string& i_GameModeId, const std::vector<TeamDescriptor>& i_Teams) {
    auto* map = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchMapModule>();
    if (!map) return;
    if (map->IsValidConfig()) return LandChoice::Remember(map->mapId); // a beginner's is known
    for (const TeamDescriptor& team : i_Teams) {
        for (const CompetitorDescriptor& person : team.competitors)
            if (!person.bIsAI)
                static_cast<OfflineMatchMap&>(*map) =
                    LandChoice::DrawNext(i_GameModeId, int(std::nearbyint(person.hangarTier)));
    }
}
static void TakeTeams(std::vector<TeamDescriptor> i_Teams) {
    // Names follow the final order of the teams, so the player's own team is "Fleet_2" if it was
    // put second.
    for (size_t i = 0; i < i_Teams.size(); ++i) i_Teams[i].teamName = "Fleet_" + std::to_string(i + 1);
    if (auto* teams = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchTeamsModule>())
        teams->teams = std::move(i_Teams);
}

// --- the first match

static CompetitorDescriptor MakeBeginner(const std::string& i_Id, const InGameAircraft& i_Aircraft) {
    CompetitorDescriptor pilot;
    pilot.playerId = i_Id;
    pilot.playerLevel = 1;
    // Everybody starts as a bot here. PrepareFirstMatch takes the mark off the player again.
    pilot.bIsAI = true;
    pilot.data.hangar.aircrafts = {i_Aircraft};
    return pilot;
}
// Needs no answer from outside: when it returns, the modules are filled. Player and bots get
// copies of one and the same aircraft, the first in the title data.
void OfflineMatchPreparation::PrepareFirstMatch() {
    const auto battle = FindTrainingBattle();
    const std::string mode = battle ? battle->gameModeId : "";
    Prepare(mode, battle.get());

    const PTD_Aircrafts* aircrafts = ApplicationContext::datasetsMain()->GetAircrafts();
    const auto first = aircrafts ? aircrafts->GetAircraftByIndex(0) : nullptr;
    const InGameAircraft aircraft = MakeStandardAircraft(first ? first->id : "");
    CompetitorDescriptor player = MakeBeginner(ZoPlayFabManager::currentUserPlayFabIdMain(), aircraft);
    player.playerName = ApplicationContext::userMain()->PlayerName();
    player.winBalance = player.aiSkill = player.aiPerformance = 1;
    player.aiAggressivity = 1;
    player.avatarId = GamePlayFab::Get<PUD_Avatars>()->current;
    player.bIsAI = false;

    const int size = TeamSizeOf(mode);
    constexpr int c_Names = 1000;
    // The names begin at a random place in the list and go on from there, wrapping at the end:
    // from 998 the bots get 998, 999, 0 and so on. Nobody shares a name index as long as there are
    // no more than a thousand bots.
    int name = Random::Shared().Range(0, c_Names);
    // Captures the counter by reference, so that the enemies' names go on where the allies'
    // stopped.
    auto makeBot = [&](const char* i_Id, int i_Number) {
        CompetitorDescriptor bot = MakeBeginner(i_Id + std::to_string(i_Number), aircraft);
        bot.playerName = PilotNames::Shared().NameOf(name++ % c_Names);
        return bot;
    };
    std::vector<TeamDescriptor> teams(2);
    teams[0].competitors.push_back(player);
    // Starts at 1 because the player already has one seat: a size of five gives him "Ally_1" to
    // "Ally_4" against "Enemy_1" to "Enemy_5".
    for (int i = 1; i < size; ++i) teams[0].competitors.push_back(makeBot("Ally_", i));
    for (int i = 1; i <= size; ++i) teams[1].competitors.push_back(makeBot("Enemy_", i));
    TakeTeams(std::move(teams));
}

// --- all others

static std::vector<CompetitorDescriptor> ReadBots(const Json& i_Answer) {
    std::vector<CompetitorDescriptor> bots;
    for (const Json& element : i_Answer["bots"].elements()) {
        MmBot bot;
        bot.Parse(element);
        bots.push_back(BuildCompetitor(bot));
    }
    return bots;
}
static TeamDescriptor ReadOwnTeam(const Json& i_Mates) {
    TeamDescriptor own{.competitors = ReadBots(i_Mates)};
    // An answer without a human leaves a team of bots alone, which is not an error here.
    if (!i_Mates["human"].IsObject()) return own;
    MmHuman human;
    human.Parse(i_Mates["human"]);
    CompetitorDescriptor player = BuildCompetitor(human);
    player.avatarId = GamePlayFab::Get<PUD_Avatars>()->current;
    if (GameOptions::option_bOverrideAIAggressivityMain())
        player.aiAggressivity = GameOptions::option_AIAggressivityMain();
    // The human goes to the front because Populate reads the first competitor's level to tell
    // whether this is a beginner.
    own.competitors.insert(own.competitors.begin(), std::move(player));
    return own;
}
// What a developer has ordered for one side. Where nobody but him plays, the backend listens to it.
static void AddOrder(Json& io_Request, bool i_bMates) {
    const DebugData& order = DebugData::Get();
    const auto hangars = i_bMates ? DebugData::FillHangars(order.mates, DebugData::c_Mates)
                                  : DebugData::FillHangars(order.opponents, DebugData::c_Opponents);
    Json bots = Json::Object();
    // Skill and performance go together under one switch, and the win balance has another. With
    // both off, "DebugAi" is still sent, as an empty object.
    if (order.bOverrideAI) {
        bots.Set("skill", i_bMates ? GameOptions::option_PlayerTeamAiSkillMain()
                                   : GameOptions::option_OpponentTeamAiSkillMain());
        bots.Set("performance", i_bMates ? GameOptions::option_PlayerTeamAiPerformanceMain()
                                         : GameOptions::option_OpponentTeamAiPerformanceMain());
    }
    if (GameOptions::option_bOverrideWinBalanceMain()) bots.Set("winBalance", GameOptions::option_WinBalanceMain());
    io_Request.Set("DebugAi", bots);
    io_Request.Set("DebugAircraft", DebugData::ToJson(hangars));
}
// The two lists of ids start empty, and Populate replaces the one it needs: those to include for
// mates, those to exclude for opponents.
static Json MakeRequest(const std::string& i_GameModeId, int i_Count, bool i_bMates) {
    Json request = Json::Object({{"GameModeId", i_GameModeId},
                                 {"NumberOfUser", i_Count},
                                 {"PlayerIdToInclude", Json::Array()},
                                 {"PlayerIdToExclude", Json::Array()}});
    if (Device::HasCommandLine("--developer")) AddOrder(request, i_bMates);
    for (const ConsumableKind& kind : ConsumableKind::All())
        request.Set(kind.active, ConsumablesUtility::IsActive(kind));
    return request;
}

// Keeps the ids of both questions, and its destructor cancels them without asking whether an
// answer has come already. Populate returns it as a pointer to void, which still runs this
// destructor when the last owner lets go.
struct Questions { // that are under way; who lets go of them takes them back
    std::vector<int32_t> requests;
    ~Questions() {
        for (int32_t request : requests) CloudScriptExecutionLayer::CancelRequestMain(request);
    }
};

std::shared_ptr<void> OfflineMatchPreparation::Populate(const std::string& i_GameModeId,
                                                        std::function<void()> i_OnCompleted,
                                                        std::function<void(const std::string& i_Error)> i_OnFailed) {
    const DebugData& order = DebugData::Get();
    const auto battle = order.gameModeId.empty() ? FindTrainingBattle() : nullptr;
    // A developer's mode goes first, then that of the training battle, and the mode asked for
    // comes last. FindTrainingBattle is not even called when a developer has given a mode.
    const std::string mode = battle ? battle->gameModeId : order.gameModeId.empty() ? i_GameModeId : order.gameModeId;
    Prepare(mode, battle.get());
    const int size = TeamSizeOf(mode);
    auto fail = [i_OnFailed](const char* i_Function, const CloudScriptError& i_Error) {
        Log::Error("[FSM] {} failed ({})", i_Function, i_Error.GetErrorCode());
        if (i_OnFailed) i_OnFailed(i_Error.GetErrorCode());
    };
    // Holds the mode and the callback by value, since it runs long after Populate has returned.
    auto complete = [i_OnCompleted, mode](std::vector<TeamDescriptor> i_Teams) {
        ChooseLand(mode, i_Teams);
        TakeTeams(std::move(i_Teams));
        if (i_OnCompleted) i_OnCompleted();
    };

    // Asks for at least one, even if the size from the settings were zero.
    Json request = MakeRequest(mode, std::max(size, 1), true);
    request.Set("PlayerIdToInclude", Json::Array({ZoPlayFabManager::currentUserPlayFabIdMain()}));
    auto questions = std::make_shared<Questions>();
    // Takes a bare pointer to the questions. A shared one inside a waiting callback would keep
    // them alive after the caller has let go, and nothing would be cancelled. In return, this
    // relies on a cancelled request no longer calling back.
    auto onMates = [mode, size, fail, complete, questions = questions.get()](const Json& i_Mates) {
        TeamDescriptor own = ReadOwnTeam(i_Mates);
        if (GameModesUtility::IsPve(mode)) return complete({own});
        Json known = Json::Array();
        // The mates' ids, the player's among them, are excluded so that nobody is asked to fly on
        // both sides.
        for (const CompetitorDescriptor& mate : own.competitors) known.Append(mate.playerId);
        Json next = MakeRequest(mode, size, false);
        next.Set("PlayerIdToExclude", known);
        questions->requests.push_back(CloudScriptExecutionLayer::ExecuteCloudScriptMain(
            "GetOpponents", next,
            [own, complete](const Json& i_Opponents) {
                const TeamDescriptor other{.competitors = ReadBots(i_Opponents)};
                // Beginners always start on the side that is explained to them.
                const bool bBeginner = own.competitors.empty() || own.competitors[0].playerLevel <= 1;
                // A player above level 1 is put second when the draw gives 1. An empty team counts
                // as a beginner's, which also guards the access to the first competitor.
                const bool bSecond = !bBeginner && Random::Shared().Range(0, 2) == 1;
                complete(bSecond ? std::vector{other, own} : std::vector{own, other});
            },
            [fail](const CloudScriptError& i_Error) { fail("GetOpponents", i_Error); }, false));
    };
    questions->requests.push_back(CloudScriptExecutionLayer::ExecuteCloudScriptMain(
        "GetTeammates", request, onMates, [fail](const CloudScriptError& i_Error) { fail("GetTeammates", i_Error); },
        false, true));
    return questions;
}

} // namespace game
