/*
 * Sets up one offline world and lets bots fight in it, match after match, stepping it by hand
 * instead of waiting for real time. The constructor readies game data, managers, map and network
 * objects; a fight is then a Skirmish that Begin makes and End destroys, while the rest of the
 * world stays. RunMatch adds one match to a DuelResult and Run sums up a series. Tournament and
 * rivals rewrite the settings before each series, because teams, skills and limits are read from
 * there anew. Chases and raids share Begin and End but have their own loops.
 */
#include "apps/matches/duel.h"

#include "apps/matches/free_hunt.h"
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/objects/template.h"
#include "engine/physics/physics.h"
#include "engine/render/renderer.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_clock.h"
#include "game/match/network/network_command.h"
#include "game/match/network/network_object_manager.h"
#include "game/visuals/effects/effect.h"

#include <unistd.h>
#include <chrono>
#include <cstdio>
#include <filesystem>

using namespace engine;
using namespace framework;
using namespace game;

Duels::Duels(const DuelSettings& i_Settings) : settings(i_Settings) {
    // The process id keeps programs that run side by side apart, since each puts a player.db of
    // its own into the folder.
    m_Folder = (std::filesystem::temp_directory_path() / ("matches_" + std::to_string(getpid()))).string();
    std::filesystem::create_directories(m_Folder);
    Network::Init();
    GameNetwork::Init();
    Network::SetOfflineMode(true);
    ZoEffectFunctionLibrary::s_bEnabled = false;
    Picture::bSeen = false;
    ZoPlayFabData::InitializeMain();
    ZoGamePlayFabManager::InitializeMain();
    // This backend is needed just for the title data, which is parsed into the cache on the next
    // line; it ends with the constructor.
    backend::EmbeddedBackend documents(m_Folder + "/player.db", Files::Join(Assets::root(), "documents"));
    CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
    ZoTimeScaleManager::InitializeMain();
    ZoPhysicsManager::InitializeMain();
    Instantiate("maps/" + settings.map + "/world");
    SceneObject* network = SceneObject::Make("Network");
    network->AddComponent<NetworkClient>();
    network->AddComponent<NetworkClock>();
    network->AddComponent<NetworkCommandManager>();
    network->AddComponent<NetworkObjectManager>();
    Instantiate("match/managers");
    // One FreeHunt serves all matches, because it sits outside the field that End destroys. It
    // collects the aircraft anew in every round, so it needs no word of a match that begins or
    // ends.
    SceneObject::Make("Orders")->AddComponent<FreeHunt>();
}
Duels::~Duels() {
    std::filesystem::remove_all(m_Folder);
}

// Side 0 is west and side 1 is east throughout. A side may be empty, as in a raid. The reference
// is good until End, which every caller has to call before the next Begin.
Skirmish& Duels::Begin(const std::vector<std::string> (&i_Aircraft)[2]) {
    SceneObject* field = SceneObject::Make("Field");
    // Inactive until both sides are filled in, so that the Skirmish does not become active with
    // sides missing.
    field->SetActive(false);
    auto* skirmish = field->AddComponent<Skirmish>();
    for (size_t side = 0; side < 2; ++side) {
        float away = side == 0 ? -1.f : 1.f;
        SceneObject* start = SceneObject::Make("Start", field);
        // Both sides start 4600 apart and face each other: west gets x = -2300 and looks along +x,
        // east gets x = 2300 and looks along -x.
        start->transform().SetPose({2300 * away, 900, 0}, Quaternion::LookRotation({-away, 0, 0}));
        // The first life is the aircraft in the list itself, the others are reserves of the whole
        // side: five aircraft with two lives give 5 * (2 - 1) = 5.
        int reserves = int(i_Aircraft[side].size()) * (settings.lives - 1);
        skirmish->sides().push_back({side == 0 ? "west" : "east", i_Aircraft[side], &start->transform(),
                                     settings.skill[side], settings.performance[side], reserves});
    }
    field->SetActive(true);
    return *skirmish;
}
void Duels::End(Skirmish& i_Skirmish) {
    // The start positions hang below the field and go with it. Two more steps run before a caller
    // can begin the next fight.
    Destroy(&i_Skirmish.object());
    TestWorld::Run(2);
}

void Duels::RunMatch(DuelResult& io_Result) {
    // The side that learns, and flies "aircraft", changes with the matches played so far: west in
    // the first, east in the second. So an advantage of one start position does not count as
    // skill.
    const size_t learned = size_t(io_Result.matches % 2);
    std::vector<std::string> teams[2];
    for (size_t side = 0; side < 2; ++side) {
        const auto& types = side == learned || settings.against.empty() ? settings.aircraft : settings.against;
        // Types are dealt in turns: five places and two types give three of the first and two of
        // the second. The list must not be empty, as its size is the divisor.
        for (int i = 0; i < settings.perTeam; ++i) teams[side].push_back(types[size_t(i) % types.size()]);
    }
    Skirmish& skirmish = Begin(teams);
    // Set before the first step of the world, as bFights is in RunChase.
    skirmish.sides()[learned].learned = settings.learned;
    int losses[2] = {};
    float now = 0;
    // Stays on the stack until after End, so the skirmish never outlives its subscriber. The
    // function it calls refers to the local clock and losses.
    struct Listener : Tracked {
        std::function<void(const Skirmish::Bot&)> hear;
        void OnLost(const Skirmish::Bot& i_Bot) { hear(i_Bot); }
    } listener;
    listener.hear = [&](const Skirmish::Bot& bot) {
        // Must come before the count goes up, or no loss would ever be the first. The clock still
        // shows the beginning of the step in which the aircraft was lost.
        if (losses[0] + losses[1] == 0) io_Result.firstLoss += now;
        ++losses[bot.side];
        const auto& damages = bot.aircraft->aircraftPhysics()->aircraftState().inputExtra.damages;
        ++(damages.bCrashed || damages.bSunk ? io_Result.crashed : io_Result.shot);
    };
    skirmish.onLostEvent().Subscribe(&listener, &Listener::OnLost);
    // One timer for each index into bots(), so that list must not grow beyond both teams; reserves
    // may not lengthen it.
    std::vector<double> orderless(2 * size_t(settings.perTeam));
    const float step = Clock::fixedDeltaTime;
    // Ends with the time or as soon as one side has lost "victory" aircraft. Both can get there in
    // the same step, which makes a draw.
    for (; now < settings.seconds && losses[0] < settings.victory && losses[1] < settings.victory; now += step) {
        TestWorld::Run(1, step);
        for (size_t i = 0; i < skirmish.bots().size(); ++i) {
            const Skirmish::Bot& bot = skirmish.bots()[i];
            if (bot.IsLost()) continue;
            // Time is summed over living bots: ten of them in the air for 60 s add 600 s. Print
            // divides the times in range and firing by this sum.
            io_Result.flown += step;
            const Guns* guns = bot.aircraft->gunsComponent();
            io_Result.firing += AircraftAIUtils::IsFiring(guns) ? step : 0;
            const Aircraft* target = FreeHunt::TargetOf(*bot.ai);
            if (target && AircraftAIUtils::IsInFiringRange(guns, target->transform().position(), 45, 1.2f))
                io_Result.inRange += step;
            io_Result.outside += AircraftAIUtils::IsOutOfBounds(&bot.aircraft->transform()) ? 1 : 0;
            // Starts from zero again as soon as there is a living target; the result keeps the
            // longest unbroken stretch of any bot in any match.
            orderless[i] = AircraftAIUtils::IsAlive(target) ? 0 : orderless[i] + step;
            io_Result.orderless = std::max(io_Result.orderless, orderless[i]);
        }
    }
    io_Result.seconds += now;
    ++io_Result.matches;
    if (losses[0] == losses[1])
        ++io_Result.draws;
    else
        ++io_Result.wins[losses[0] > losses[1] ? 1 : 0];
    io_Result.learnedWins += losses[learned] < losses[1 - learned];
    io_Result.learnedLost += losses[learned];
    io_Result.othersLost += losses[1 - learned];
    End(skirmish);
}

DuelResult Duels::Run() {
    DuelResult result;
    auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < settings.matches; ++i) RunMatch(result);
    // Simulated seconds by seconds on the wall: four matches of 240 s computed in 10 s give 96.
    result.speed = result.seconds / std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    return result;
}

void Duels::PrintTournament() {
    // A copy, because the loop overwrites settings.aircraft with one type at a time. Afterwards
    // the settings still hold the last pair.
    const std::vector<std::string> types = settings.aircraft;
    struct Record {
        int fights = 0, wins = 0, victories = 0, losses = 0;
    };
    std::vector<Record> records(types.size());
    // At least 1 as divisor, so a pair with nothing but draws gives 0 % instead of a division by
    // zero.
    auto share = [](int i_Part, int i_Rest) { return 100. * i_Part / std::max(i_Part + i_Rest, 1); };
    // Each pair meets once: three types make the series 0-1, 0-2 and 1-2. RunMatch already swaps
    // the sides, so no return series is needed.
    for (size_t first = 0; first < types.size(); ++first)
        for (size_t second = first + 1; second < types.size(); ++second) {
            settings.aircraft = {types[first]};
            settings.against = {types[second]};
            const DuelResult r = Run();
            // Draws are left out, so what the first type did not win of the rest belongs to the
            // second: 40 matches with 4 draws and 20 wins leave it 16.
            const int decided = r.matches - r.draws;
            Record& one = records[first];
            Record& other = records[second];
            one.fights += decided;
            one.wins += r.learnedWins;
            one.victories += r.othersLost;
            one.losses += r.learnedLost;
            other.fights += decided;
            other.wins += decided - r.learnedWins;
            other.victories += r.learnedLost;
            other.losses += r.othersLost;
            std::printf("    %-8s wins %3.0f %% against %-8s\n", types[first].c_str(),
                        share(r.learnedWins, decided - r.learnedWins), types[second].c_str());
            std::fflush(stdout);
        }
    for (size_t i = 0; i < types.size(); ++i)
        std::printf("%-8s wins %3.0f %% of %d decided fights, %.0f %% of all aircraft lost in them are its rivals'\n",
                    types[i].c_str(), share(records[i].wins, records[i].fights - records[i].wins), records[i].fights,
                    share(records[i].victories, records[i].losses));
}

void Duels::PrintRivals() {
    // The list is moved out and lives as long as the loop, which puts one rival at a time into the
    // settings for RunMatch.
    for (const std::string& rival : std::exchange(settings.against, {})) {
        settings.against = {rival};
        const DuelResult r = Run();
        const int decided = std::max(r.matches - r.draws, 1);
        std::printf(
            "%-8s wins %4.1f %% of %d decided fights against %-8s   %.1f losses, %.0f s long, %.0f times real time\n",
            settings.aircraft.front().c_str(), 100. * r.learnedWins / decided, decided, rival.c_str(),
            double(r.shot) / std::max(r.matches, 1), r.seconds / std::max(r.matches, 1), r.speed);
        std::fflush(stdout);
    }
}

// Both fly the same type, and the types take turns over the matches. Needs at least one match and
// one type, as both counts are divisors.
float Duels::RunChase() {
    float total = 0;
    for (int i = 0; i < settings.matches; ++i) {
        const std::string& id = settings.aircraft[size_t(i) % settings.aircraft.size()];
        Skirmish& skirmish = Begin({{id}, {id}});
        skirmish.sides()[0].bFights = false;
        float now = 0;
        for (; now < settings.seconds; now += Clock::fixedDeltaTime) {
            TestWorld::Run(1, Clock::fixedDeltaTime);
            // The list can still be empty in the first steps. The first loss ends the chase,
            // whatever reserves there are; who survives counts with the full time, so one life of
            // 100 s and one of 240 s give 170 s.
            if (!skirmish.bots().empty() && skirmish.bots()[0].IsLost()) break;
        }
        total += now;
        End(skirmish);
    }
    return total / float(settings.matches);
}

void Duels::PrintRaids() {
    auto range = ReadTemplate(R"(<object name="Range"><ShootingRange><teams><t value="west"/><t value="east"/></teams>
        <sites><s spawner="8" unitGroup="gt_depot" heldBy="east"/>
               <s spawner="4" unitGroup="gt_airfield" heldBy="east"/></sites></ShootingRange></object>)",
                              "raid");
    for (const std::string& id : settings.aircraft) {
        SceneObject* made = Instantiate(range->root());
        // The targets need to be there before RunRaid, which measures their health and number
        // first thing. Every type gets a range of its own, so none profits from the damage done by
        // the one before.
        TestWorld::Run(10);
        RunRaid(id);
        Destroy(made);
        // Counts down, so that a group leaving the list would not shift those still to come.
        for (int i = UnitManager::unitGroupCountMain(); i-- > 0;)
            if (UnitGroup* group = UnitManager::GetUnitGroupByIndexMain(i))
                group->ForAll([](Unit& unit) { Destroy(&unit.object()); });
        for (auto* target : FindComponents<GroundTarget>()) Destroy(&target->object());
        TestWorld::Run(2);
    }
}
void Duels::RunRaid(const std::string& i_AircraftId) {
    // Answers twice: returns the health left in all units and writes the number of living ones.
    // The loop below needs the number, the report both.
    auto health = [](int& o_Units) {
        float left = 0;
        o_Units = 0;
        for (int i = 0; i < UnitManager::unitGroupCountMain(); ++i)
            UnitManager::GetUnitGroupByIndexMain(i)->ForAll([&](const Unit& unit) {
                left += unit.entityHealth()->currentHealth();
                o_Units += unit.bIsAlive() ? 1 : 0;
            });
        return left;
    };
    int units = 0;
    float before = health(units);
    int left = units;
    Skirmish& skirmish = Begin({{i_AircraftId, i_AircraftId}, {}});
    int crashed = 0;
    int shot = 0;
    float now = 0;
    // Whether each of the two was lost a step ago. A loss counts on the change from flying to
    // lost; once a reserve flies in that place, the next loss counts again.
    std::vector<bool> lost(2);
    for (; now < settings.seconds && left > 0; now += Clock::fixedDeltaTime) {
        TestWorld::Run(1, Clock::fixedDeltaTime);
        health(left);
        for (size_t i = 0; i < skirmish.bots().size(); ++i) {
            bool bLost = skirmish.bots()[i].IsLost();
            if (bLost && !lost[i]) {
                const auto& damages =
                    skirmish.bots()[i].aircraft->aircraftPhysics()->aircraftState().inputExtra.damages;
                ++(damages.bCrashed || damages.bSunk ? crashed : shot);
            }
            lost[i] = bLost;
        }
    }
    // The health is measured against that before the raid: 500 left of 2000 is 75 % destroyed. The
    // number of units counts just those that were alive then.
    std::printf(
        "%-8s two of them destroy %d of %d units and %.0f %% of their health in %.0f s; lost %d, flown into something "
        "%d\n",
        i_AircraftId.c_str(), units - left, units, 100 - 100 * health(left) / std::max(before, 1.f), now, shot,
        crashed);
    std::fflush(stdout);
    End(skirmish);
}

void Duels::Print(const DuelResult& r) const {
    double count = std::max(r.matches, 1);
    // Wins by side say nothing about learning, as the learned side changes with every match; hence
    // the separate sums.
    if (!settings.learned.empty())
        std::printf("those who have learned '%s' win %.1f %% of %d decided fights, and lose %d aircraft to %d\n",
                    settings.learned.c_str(), 100. * r.learnedWins / std::max(r.matches - r.draws, 1),
                    r.matches - r.draws, r.learnedLost, r.othersLost);
    // Keeps the shares finite when no bot has flown.
    double flown = std::max(r.flown, 0.1);
    std::printf(
        "skill %.2f : %.2f   wins %d : %d, draws %d   a match: shot down %.1f, flown into something %.2f, first loss "
        "after "
        "%.0f s, %.0f s long   in range %.0f %%, firing %.1f %% of the time, without order at most %.1f s, outside %d "
        "steps   %.0f times real time\n",
        settings.skill[0], settings.skill[1], r.wins[0], r.wins[1], r.draws, r.shot / count, r.crashed / count,
        r.firstLoss / count, r.seconds / count, 100 * r.inRange / flown, 100 * r.firing / flown, r.orderless, r.outside,
        r.speed);
}
