/*
 * Plays whole matches of a game mode with bots alone and prints each outcome and a summary.
 * RunModeMatches hands out consecutive seeds; for each, a MatchOfBots builds a world of its own,
 * takes the game mode through configuration, setup and play, and fills an Outcome. Events and a
 * look once a second write into that Outcome during the match, the results of the mode at its end.
 * The finished ones are gathered and go to PrintSummary, which works out shares and the median.
 */
#include "apps/matches/mode_matches.h"

#include "apps/matches/conduct.h"
#include "apps/matches/pilots_of_level.h"
#include "apps/matches/processes.h"
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/json/json.h"
#include "engine/objects/asset.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/random/random.h"
#include "engine/render/renderer.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/session/land_choice.h"
#include "game/match/session/match_setup.h"
#include "game/match/session/offline_match.h"
#include "game/visuals/effects/effect.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <map>

using namespace engine;
using namespace framework;
using namespace game;

namespace {

// The second skill's team; they take turns.
int BetterTeam(int i_Seed) {
    return i_Seed % 2;
}

// Crosses to another process as bytes, so its text sits in fixed arrays: a std::string would bring
// a pointer that means nothing there. A negative length marks a match that did not end.
struct Outcome {               // what a process tells of one match: plain bytes through a pipe
    int seed = 0, winner = -1; // team; -1: nobody
    int lost[2] = {};          // aircraft of each team
    Conduct conduct[2];
    float score[2] = {};
    int pointTaker = -1;                // team that took the first control point
    int pointsTaken = 0, mostTaken = 0; // how many ever were; how often one of them was
    int waves[3] = {};                  // groups that came, groups that fell, targets saved from them
    char reason[32] = {}, map[32] = {};
    float length = 0, part = 0; // s; of the limit
    float flying = 0;           // of the players' time
    float speed = 0;            // times real time
};

// First among the bases of MatchOfBots, hence built before the world and destroyed after it.
// Within it the machine has to precede the turn that refers to it.
struct OwnNetwork { // outlives the world; its clock moves with the frames
    NetworkMachine machine{.bByHand = true, .bOfflineMode = true};
    NetworkMachine::Turn turn{machine};
};
// Good for one match: construct it, then call Run once. Without a configuration, Run reports
// failure.
class MatchOfBots : OwnNetwork, TestWorld, public Tracked {
public:
    MatchOfBots(const ModeMatchesSettings& i_Settings, int i_Seed) {
        const std::string folder = std::filesystem::temp_directory_path() / ("matches_" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        Network::SetOfflineMode(true);
        Network::Init();
        ZoEffectFunctionLibrary::s_bEnabled = false;
        Picture::bSeen = false;
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        backend::EmbeddedBackend documents(folder + "/player.db", Files::Join(Assets::root(), "documents"));
        CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
        std::filesystem::remove_all(folder);
        ZoTimeScaleManager::InitializeMain();
        ZoPhysicsManager::InitializeMain();
        // Comes before the managers and the configuration, so that what they draw from the shared
        // generator follows the seed too.
        Random::Shared() = Random(i_Seed);
        Instantiate("match/managers");
        Instantiate("match/network");
        OfflineMatchSettings settings{.gameModeId = i_Settings.mode,
                                      .hangar = i_Settings.aircraft,
                                      .map = i_Settings.map,
                                      .tier = TierOfPilots(i_Settings.level),
                                      .bWithPlayer = false};
        // Gives the second skill to BetterTeam. Even seed: side 0 reads index 0 ^ 0 ^ 1 = 1 and
        // side 1 reads 0. Odd seed: each side reads its own index.
        for (int side : {0, 1}) settings.skill[side] = i_Settings.skill[side ^ BetterTeam(i_Seed) ^ 1];
        if (!settings.map.empty() && !LandChoice::Find(settings.gameModeId, settings.map)) {
            fmt::print(stderr, "There is no land '{}' for {}. There are: {}\n", settings.map, settings.gameModeId,
                       LandChoice::ListAll());
            return; // and Run says that there was no match
        }
        m_Config = MatchPreSetup_GenerateMatchConfig(settings);
        // Without a level the pilots stay as the configuration made them.
        if (i_Settings.level <= 0) return;
        const float mean = (i_Settings.skill[0] + i_Settings.skill[1]) / 2;
        // How far each side is from the mean, not the skill itself: 0.5 and 0.6 become -0.05 and
        // 0.05, and equal skills become zero. The level sets the pilots, this just tilts them.
        const float better[2] = {settings.skill[0] - mean, settings.skill[1] - mean};
        EnlistPilotsOfLevel(*m_Config, documents.content(), i_Settings.level, better);
    }
    // The phases must follow each other, each waiting for the one before. False if there is no
    // configuration or controller, or if a phase takes longer than its limit; the outcome may then
    // be half filled.
    bool Run(Outcome& o_Outcome) {
        if (!m_Config) return false;
        const auto began = std::chrono::steady_clock::now();
        SceneObject* object = MatchPreSetup_SpawnMatchController(*m_Config);
        auto* master = object ? object->GetComponent<GameModeMaster>() : nullptr;
        if (!master) return false;
        Destroy(object->GetComponent<GameModeClient>()); // nobody looks
        // Limits are in simulated time at fifty steps a second, so 20 s are at most 1000 steps.
        // The condition is asked before each step and once more at the end, so finishing in the
        // last step still counts.
        auto wait = [&](auto i_IsDone, float i_Seconds) {
            for (int i = 0; i < int(i_Seconds * 50) && !i_IsDone(); ++i) {
                TestWorld::Run();
                // Every fiftieth step is one look a second. Nothing is watched during
                // configuration and setup, as m_Outcome is still null.
                if (m_Outcome && i % 50 == 0) Look();
            }
            return i_IsDone();
        };
        master->Config(m_Config);
        if (!wait([&] { return master->bConfigCompleted(); }, 20)) return false;
        master->Setup();
        if (!wait([&] { return master->bSetupCompleted(); }, 20)) return false;
        auto start = std::make_shared<NC_MatchStart>();
        start->m_StartTime = Network::serverTime();
        master->StartGame(start);
        GameMode& mode = master->mode();
        // Has to be set before the subscriptions, because OnLost and OnTaken write through it
        // without asking.
        m_Outcome = &o_Outcome;
        mode.combat().aircrafts.onDestroyedEvent().Subscribe(this, &MatchOfBots::OnLost);
        for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i)
            ControlPointManager::GetControlPointByIndexMain(i)->onControlChangedEvent().Subscribe(
                this, &MatchOfBots::OnTaken);
        // The mode should end by itself when its time is up; ten seconds more give it room to do
        // so.
        if (!wait([&] { return mode.bGameEnded(); }, mode.gameDuration() + 10)) return false;
        Report(mode.results(), o_Outcome);
        const std::chrono::duration<float> took = std::chrono::steady_clock::now() - began;
        // Played time by all the real time since Run began, configuration and setup included.
        o_Outcome.speed = o_Outcome.length / took.count();
        return true;
    }

private:
    Conduct& Of(const Aircraft& i_Aircraft) { // waves count as the second side
        const TeamManager* teams = TeamManager::instance();
        return m_Outcome->conduct[teams && teams->GetTeamIndex(i_Aircraft.team()) == 0 ? 0 : 1];
    }
    void Look() {
        for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
            const Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
            if (AircraftAIUtils::IsAlive(aircraft)) Of(*aircraft).Look(*aircraft);
        }
    }
    void OnLost(EntityHealth& i_Health, const EntityHealthDamageSource& i_By, const EntityDamagedEventParams& i_Hit) {
        // Other things with health are destroyed as well; without an Aircraft component they are
        // not counted.
        if (const auto* aircraft = i_Health.GetComponent<Aircraft>()) Of(*aircraft).Lose(*aircraft, i_By, i_Hit);
    }
    void OnTaken(ControlPoint&, float, const EntityHealthDamageSource&, Team*, Team* i_Holder) {
        const TeamManager* teams = TeamManager::instance();
        // Stays negative until a team index is known, and then keeps the first.
        if (m_Outcome->pointTaker < 0 && teams) m_Outcome->pointTaker = teams->GetTeamIndex(i_Holder);
    }
    void Report(const GameModeResults& i_Results, Outcome& o_Outcome) const {
        for (size_t i = 0; i < i_Results.teams.size(); ++i) {
            // The winner is found by name. If no team bears it, the winner stays -1 and the match
            // counts for nobody.
            if (i_Results.teams[i].teamName == i_Results.winnerTeamName) o_Outcome.winner = int(i);
            o_Outcome.score[i % 2] = i_Results.teams[i].score;
            for (const PlayerResults& player : i_Results.teams[i].players)
                o_Outcome.lost[i % 2] += player.lostAircrafts();
        }
        for (const ControlPointResults& point : i_Results.controlPoints) {
            int taken = 0;
            // Captures by all teams together. Three points taken 0, 1 and 3 times give pointsTaken
            // 2 and mostTaken 3.
            for (const auto& team : point.teams) taken += team.numConquest;
            o_Outcome.pointsTaken += taken > 0;
            o_Outcome.mostTaken = std::max(o_Outcome.mostTaken, taken);
        }
        if (!i_Results.teams.empty()) {
            const TeamResults::Waves& waves = i_Results.teams.front().waves;
            const int told[3] = {waves.spawned, waves.destroyed, waves.savedGroundTargets};
            std::copy(told, told + 3, o_Outcome.waves);
        }
        // std::string::copy writes no terminating zero. At most 31 characters go into the 32
        // zeroed bytes, so the last one always ends the text, and longer names are cut.
        i_Results.endGameReason.copy(o_Outcome.reason, sizeof o_Outcome.reason - 1);
        i_Results.mapId.copy(o_Outcome.map, sizeof o_Outcome.map - 1);
        o_Outcome.length = i_Results.playedTime;
        o_Outcome.part = i_Results.playedTime / std::max(i_Results.gameDuration, 1.f);
        float flown = 0, players = 0;
        for (const TeamResults& team : i_Results.teams) {
            for (const PlayerResults& player : team.players) {
                ++players;
                for (const AircraftResults& aircraft : player.aircrafts) flown += aircraft.flightTime;
            }
        }
        // The mean over all players: ten of them in a match of 300 s could fly 3000 s, and 2400 s
        // flown give 0.8. The lower limit of 1 avoids a division by zero.
        o_Outcome.flying = flown / std::max(players * i_Results.playedTime, 1.f);
    }
    std::shared_ptr<NC_MatchConfig> m_Config;
    Outcome* m_Outcome = nullptr;
};

// Takes a copy, since it sorts. The list must not be empty: its size is a divisor, and the median
// is read from its middle.
void PrintSummary(std::vector<Outcome> i_Outcomes) {
    std::map<std::string, int> reasons;
    int wins[2] = {}, betterWins = 0;
    int begun = 0, takerWins = 0, onlyOne = 0, fought = 0; // matches for control points
    Conduct conduct[2];
    float flying = 0;
    for (const Outcome& outcome : i_Outcomes) {
        ++reasons[outcome.reason];
        if (outcome.winner >= 0) ++wins[outcome.winner];
        // A match without a winner has -1 and equals neither team. It still counts in the divisor,
        // so the shares of both teams can add up to less than 100 %.
        betterWins += outcome.winner == BetterTeam(outcome.seed);
        flying += outcome.flying;
        begun += outcome.pointTaker >= 0;
        takerWins += outcome.pointTaker >= 0 && outcome.winner == outcome.pointTaker;
        onlyOne += outcome.pointsTaken == 1;
        fought += outcome.mostTaken > 1;
        for (int side : {0, 1}) conduct[side].Add(outcome.conduct[side]);
    }
    // Puts the median at index size / 2; of four matches that is the third shortest.
    std::sort(i_Outcomes.begin(), i_Outcomes.end(), [](const auto& a, const auto& b) { return a.part < b.part; });
    const float count = float(i_Outcomes.size());
    fmt::print(
        "   won {:.0f} : {:.0f} % (the better pilots {:.0f} %), median length {:.0f} % of the limit, in the air {:.0f} "
        "% of the time",
        100 * float(wins[0]) / count, 100 * float(wins[1]) / count, 100 * float(betterWins) / count,
        100 * i_Outcomes[i_Outcomes.size() / 2].part, 100 * flying / count);
    for (const auto& [reason, times] : reasons) fmt::print(", {} {}", times, reason);
    fmt::print("\n");
    // These shares refer to matches in which a point was taken, not to all. Modes without control
    // points print nothing here.
    if (begun > 0) {
        auto share = [&](int i_Matches) { return 100 * float(i_Matches) / float(begun); };
        fmt::print(
            "   who took the first point won {:.0f} %; only one was ever taken in {:.0f} %, one was taken again in "
            "{:.0f} %\n",
            share(takerWins), share(onlyOne), share(fought));
    }
    conduct[0].Print("first", int(i_Outcomes.size()));
    conduct[1].Print("second", int(i_Outcomes.size()));
}

} // namespace

std::vector<std::string> ListModes() {
    std::string text;
    Files::Read(Files::Join(Assets::root(), "documents/match/GameModes.json"), text);
    std::vector<std::string> ids;
    const Json modes = Json::Parse(text);
    for (const Json& mode : modes.elements()) ids.push_back(mode["id"].AsText());
    return ids;
}
// True if every match asked for has ended; main turns it into the exit code. An empty mode stands
// for all of them, one after the other.
bool RunModeMatches(const ModeMatchesSettings& i_Settings) {
    const std::vector<std::string> modes = ListModes();
    if (i_Settings.mode.empty()) {
        bool bAllEnded = true;
        for (const std::string& id : modes) {
            ModeMatchesSettings settings = i_Settings;
            settings.mode = id;
            // &= does not stop at the first failure as && would, so the remaining modes are still
            // played.
            bAllEnded &= RunModeMatches(settings);
        }
        return bAllEnded;
    }
    if (std::ranges::count(modes, i_Settings.mode) == 0) {
        fmt::print(stderr, "There is no mode '{}'. There are: {}\n", i_Settings.mode, fmt::join(modes, " "));
        return false;
    }
    auto play = [&](int i_Match) {
        // Seed 7 and three matches give 7, 8 and 9, so the better pilots change teams from match
        // to match, and one match can be repeated by its seed.
        Outcome outcome{.seed = i_Settings.seed + i_Match};
        LogCapture silence;
        // The world is gone at the end of this statement, while the log is still captured. A
        // length of -1 carries the failure to the callback below.
        if (!MatchOfBots(i_Settings, outcome.seed).Run(outcome)) outcome.length = -1;
        return outcome;
    };
    std::vector<Outcome> outcomes;
    PlaySideBySide<Outcome>(i_Settings.count, i_Settings.processes, play, [&](const Outcome& o) {
        // Reported but not kept, so it does not distort the summary. The missing entry makes the
        // comparison at the end fail.
        if (o.length < 0) {
            fmt::print("{} seed {}: did not end\n", i_Settings.mode, o.seed);
            return;
        }
        if (o.waves[0] > 0) fmt::print("{} of {} waves fell, {} targets stand; ", o.waves[1], o.waves[0], o.waves[2]);
        if (o.pointTaker >= 0)
            fmt::print("{} began, {} points taken, one {} times; ", o.pointTaker == 0 ? "first" : "second",
                       o.pointsTaken, o.mostTaken);
        fmt::print("{} {} seed {}: {} {}, lost {} : {}, score {:.0f} : {:.0f}, {:.0f} s, {:.0f} times faster\n",
                   i_Settings.mode, o.map, o.seed,
                   o.winner < 0    ? "nobody"
                   : o.winner == 0 ? "first"
                                   : "second",
                   o.reason, o.lost[0], o.lost[1], o.score[0], o.score[1], o.length, o.speed);
        // Shows each line as its match comes in, even when the output goes to a file or pipe.
        std::fflush(stdout);
        outcomes.push_back(o);
    });
    if (!outcomes.empty()) PrintSummary(outcomes);
    return int(outcomes.size()) == i_Settings.count;
}
