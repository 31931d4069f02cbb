// A whole match of the game in one process, with the real numbers and maps, as the player sees it: for pictures, for tests and
// for measurements.
//
//   WholeMatch match({.mode = "gm_koth"});
//   match.Fly(0);
//   match.Place(5, {0, 20, 400}, 180);               // an enemy ahead who comes towards the player
//   match.Run(2);
#pragma once

#include "backend/embedded_backend.h"
#include "backend/picture_language.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/random/random.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/object_pool.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/session/match_setup.h"
#include "game/match/session/offline_match.h"
#include "game/startup/services.h"

#include <unistd.h>
#include <filesystem>
#include <functional>

namespace backend {

using namespace engine;
using namespace framework;
using namespace game;

struct OwnNetwork { // outlives the world; its clock moves with the frames
    NetworkMachine machine{.bByHand = true, .bOfflineMode = true};
    // Is built from the machine, so it must be declared after it.
    NetworkMachine::Turn turn{machine};
};
// Builds the services, the backend's data and a match in its constructor, then lets the caller
// start it, place aircraft and run it step by step. OwnNetwork comes first among the bases because
// bases are built in this order and destroyed in reverse: the network is there before the world
// and goes after it.
class WholeMatch : OwnNetwork, public TestWorld {
public:
    struct Settings {
        std::string mode = "gm_dogfight";
        int teamSize = 5;
        std::vector<std::string> hangar{"fumk2", "i16t24"};
        bool bDrawn = true; // with the player's options, texts and sounds
        SystemLanguage language = SystemLanguage::English;
        int battles = 0; // that the player has behind him
        int seed = 7;
        // Who fights whom, and where; none: bots, as all above says. It may ask the backend's own content.
        std::function<std::shared_ptr<NC_MatchConfig>(const Content&)> prepare;
    };
    explicit WholeMatch(const Settings& i_Settings);
    ~WholeMatch();
    GameMode& mode() const { return *m_Mode; }
    GameModeMaster& master() const { return *m_Mode->master(); }
    GameModeClient& client() const { return *m_Mode->client(); }
    // Null as long as the player has no aircraft, so callers must check it.
    SceneObject* aircraft(int i_Player) const { return player(i_Player).currentAircraftGo(); }
    PlayerInstance& player(int i_Player) const { return *m_Mode->GetPlayerInstanceByIndex(i_Player); }

    const NC_MatchConfig& config() const { return *m_Config; }
    void Start();
    void FlyAll(); // everybody takes his first aircraft; the player's pages are those of flight
    // From the player's place and heading, so that he sees it; its own heading is counted from his.
    void Place(int i_Player, const Vector3& i_Offset, float i_Heading, float i_Pitch = 0);
    void PutPlayer(const Vector3& i_Place, float i_Heading);
    void Hit(int i_Player, int i_By, float i_Part, DamageType i_Type = DamageType::Bullet,
             const std::string& i_Where = ""); // of its health
    template <class F>
    bool RunUntil(F i_IsDone, float i_Seconds = 30) {
        // Counts 50 steps to the second, so the default of 30 seconds allows 1500. The condition
        // is asked before each step, and if it already holds nothing runs. The result is false
        // when the time ran out first.
        for (int i = 0; i < int(i_Seconds * 50) && !i_IsDone(); ++i) Run();
        return i_IsDone();
    }

private:
    void SetPose(int i_Player, const Vector3& i_Place, const Quaternion& i_Turn);
    std::string m_Folder;
    std::unique_ptr<Template> m_Pools;
    GameMode* m_Mode = nullptr;
    std::shared_ptr<NC_MatchConfig> m_Config;
    // Origin and heading are the frame in which Place counts. PutPlayer sets both, FlyAll the
    // origin alone; neither follows the player as he flies on.
    Vector3 m_Origin;
    Quaternion m_Heading;
};

// The process id in the folder's name keeps matches in processes running side by side apart.
inline WholeMatch::WholeMatch(const Settings& i_Settings)
    : m_Folder(std::filesystem::temp_directory_path() / ("whole_match_" + std::to_string(getpid()))) {
    std::filesystem::create_directories(m_Folder);
    if (i_Settings.bDrawn) {
        Files::SetPersistentData(m_Folder); // the options of whoever runs this are left alone
        // The options already in memory come from the former folder and must be read again from
        // the new one, before language and services use them.
        Preferences::Reload();
        ApplicationLanguage::SetGameLanguage(PictureLanguage(i_Settings.language));
        StartServices(Program::Client);
    }
    Network::Init();
    Network::SetOfflineMode(true);
    ZoPlayFabData::InitializeMain();
    ZoGamePlayFabManager::InitializeMain();
    // This backend is needed only for its title data and for preparing the match; it is let go
    // once the configuration stands.
    auto documents = std::make_unique<EmbeddedBackend>(m_Folder + "/player.db", "content/documents");
    CurrentTitleData()->LoadDataFrom(Json::Parse(documents->content().TitleDataFile()));
    ZoTimeScaleManager::InitializeMain();
    ZoPhysicsManager::InitializeMain();
    // Seeded before the managers, the maps and the match are made, so that their draws from the
    // shared generator start from the same point each time.
    Random::Shared() = Random(i_Settings.seed);
    Instantiate("match/managers");
    Instantiate("match/network");
    if (i_Settings.bDrawn) {
        // The template is kept in a member, so it lives on after this block together with the
        // objects made from it.
        m_Pools = ReadTemplate(R"(<object name="Pools"><ZoObjectPoolController list="effects/flight_pools"/></object>)",
                               "match");
        Instantiate(m_Pools->root())->GetComponent<ZoObjectPoolController>()->LoadAll();
    }
    if (i_Settings.battles > 0)
        ZoGamePlayFabManager::statisticsMain()->ParseStatistics(
            {{.name = "TotPlayedBattles", .value = i_Settings.battles}});
    // With a prepare function the mode, team size and hangar of the settings are not used to build
    // the match; the mode then appears only in the error message below.
    m_Config = i_Settings.prepare
                   ? i_Settings.prepare(documents->content())
                   : MatchPreSetup_GenerateMatchConfig(
                         {.gameModeId = i_Settings.mode, .teamSize = i_Settings.teamSize, .hangar = i_Settings.hangar});
    documents.reset();
    for (TeamDescriptor& team : m_Config->m_TeamDescriptors) {
        for (CompetitorDescriptor& pilot : team.competitors)
            if (!pilot.bIsAI) pilot.networkClientId = 0; // he sits here: no bot moves his hands
    }
    SceneObject* object = MatchPreSetup_SpawnMatchController(*m_Config);
    m_Mode = object ? object->GetComponent<GameMode>() : nullptr;
    if (!m_Mode) throw std::runtime_error("there is no mode " + i_Settings.mode);
    // The order is fixed: the configuration must be complete before Setup, and Setup before the
    // match can start. Each step takes several frames, hence the waiting.
    master().Config(m_Config);
    RunUntil([&] { return master().bConfigCompleted(); });
    master().Setup();
    RunUntil([&] { return master().bSetupCompleted(); });
}
// Gives the process its usual folder and options back before the temporary one is removed. The
// error code keeps a failed removal from throwing out of the destructor.
inline WholeMatch::~WholeMatch() {
    Files::SetPersistentData("");
    Preferences::Reload();
    std::error_code error;
    std::filesystem::remove_all(m_Folder, error);
}
inline void WholeMatch::Start() {
    // Master and client receive the same object and so agree on the moment of the start.
    auto start = std::make_shared<NC_MatchStart>();
    start->m_StartTime = Network::serverTime();
    master().StartGame(start);
    client().StartGame(start);
    Run(3);
}
inline void WholeMatch::FlyAll() {
    // Players without a hangar slot are passed over. Player 0 needs one, because his aircraft
    // gives the origin below.
    for (int i = 0; i < m_Mode->playerInstanceCount(); ++i)
        if (player(i).hangarSlotCount() > 0) master().RequestAircraft(player(i), 0);
    RunUntil([&] { return aircraft(0) && client().gameState() == GameState::Fly; });
    client().ConfirmLesson();
    m_Origin = aircraft(0)->transform().position();
}
inline void WholeMatch::SetPose(int i_Player, const Vector3& i_Place, const Quaternion& i_Turn) {
    // Does nothing for a player without an aircraft, so Place and PutPlayer may be called for him
    // too.
    if (!aircraft(i_Player)) return;
    aircraft(i_Player)->transform().SetPose(i_Place, i_Turn);
    // The physics body has a pose of its own; were only the transform moved, the two would
    // disagree.
    aircraft(i_Player)->GetComponent<AircraftPhysics>()->ResetRigidbody(i_Place, i_Turn, 100);
}
inline void WholeMatch::PutPlayer(const Vector3& i_Place, float i_Heading) {
    m_Origin = i_Place;
    m_Heading = Quaternion::Euler(0, i_Heading, 0);
    SetPose(0, i_Place, m_Heading);
    // Brings the camera along at once, so that the next picture already shows the new place.
    if (client().aircraftCamera()) client().aircraftCamera()->AlignToTarget();
}
inline void WholeMatch::Place(int i_Player, const Vector3& i_Offset, float i_Heading, float i_Pitch) {
    // The offset is turned by the stored heading before it is added, so it means the same to the
    // player whichever way he faces. With a stored heading of 30 and i_Heading 180, the aircraft
    // faces 210 in the world.
    SetPose(i_Player, m_Origin + m_Heading * i_Offset, m_Heading * Quaternion::Euler(i_Pitch, i_Heading, 0));
}
inline void WholeMatch::Hit(int i_Player, int i_By, float i_Part, DamageType i_Type, const std::string& i_Where) {
    auto* health = aircraft(i_Player) ? aircraft(i_Player)->GetComponent<EntityHealth>() : nullptr;
    if (!health) return;
    // A negative i_By stands for damage that comes from no aircraft; any other must be a player
    // who has one.
    const auto source = i_By < 0 ? EntityHealthDamageSource() : EntityHealthDamageSource::Of(aircraft(i_By));
    // i_Part is a share of the full health, not of what is left: 0.5 of 400 is 200, however often
    // it was hit before.
    health->AddDamage(source, EntityHealthUtils::BuildDamage(i_Where, i_Part * health->totalHealth(), i_Type));
    Run();
}

} // namespace backend
