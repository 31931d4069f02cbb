/*
 * Puts together a match whose teams are made up on this machine, either as a configuration for a
 * caller or as a running match started from a scene. Both ways share EnlistTeams, which calls
 * EnlistPilot for each seat and fills the hangars. As a component, OfflineMatch waits until title
 * data and the player's id have come, then joins a server, gives up with a message, or fills the
 * match modules and loads the client's game scene. The modules carry the match across the scene
 * change, so they are filled before the load.
 */
#include "game/match/session/offline_match.h"

#include "engine/objects/fields.h"
#include "engine/objects/scenes.h"
#include "engine/random/random.h"
#include "engine/services/device.h"
#include "engine/text/host_port.h"
#include "engine/time/jobs.h"
#include "engine/udp/datagram.h"
#include "framework/backend/account.h"
#include "framework/runtime/game_modules.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/app/match_modules.h"
#include "game/common/game_definitions.h"
#include "game/match/network/network_client.h"
#include "game/match/session/land_choice.h"
#include "game/match/session/local_match.h"
#include "game/match/session/match_setup.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/user.h"
#include "game/records/mode_assets.h"
#include "game/records/pilot_names.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

namespace game {

static InGameAircraft BringAircraft(const AircraftEquip& i_Equip) {
    InGameAircraft aircraft;
    aircraft.aircraftId = i_Equip.id;
    aircraft.availability = 1;
    aircraft.engine = {i_Equip.engine.id, i_Equip.engine.level};
    aircraft.fuselage = {i_Equip.fuselage.id, i_Equip.fuselage.level};
    aircraft.armor = {i_Equip.armor.id, i_Equip.armor.level};
    for (const auto& gun : i_Equip.guns) aircraft.guns.push_back({gun.id, gun.socket, gun.level});
    for (const auto& armament : i_Equip.armaments)
        aircraft.armaments.push_back({armament.id, armament.socket, armament.level});
    return aircraft;
}
// Empty slots and slots whose aircraft the player does not have are skipped, so a place in this
// hangar is not a slot number. Without hangar data the result is empty, and EnlistPilot fills it
// from the standard list.
static InGameHangar BringOwnHangar() {
    InGameHangar hangar;
    if (auto* slots = GamePlayFab::Get<PUD_Hangar>()) {
        for (const auto& slot : *slots) {
            const PUD_AircraftEquip* equip = slot->aircraft.empty() ? nullptr : User::GetAircraftEquip(slot->aircraft);
            if (equip) hangar.aircrafts.push_back(BringAircraft(equip->record()));
        }
    }
    return hangar;
}

// Team and place count from zero. The player, if he takes part, sits at team 0, place 0, and every
// other seat is a bot. The team also indexes the two values of skill, so it must be 0 or 1.
static CompetitorDescriptor EnlistPilot(const OfflineMatchSettings& i_Settings, int i_Team, int i_Place) {
    CompetitorDescriptor pilot;
    pilot.bIsAI = !i_Settings.bWithPlayer || i_Team > 0 || i_Place > 0;
    pilot.playerLevel = 1;
    pilot.aiSkill = pilot.aiPerformance = i_Settings.skill[i_Team];
    if (pilot.bIsAI)
        pilot.data.consumables[ConsumableType::Wep] = pilot.data.consumables[ConsumableType::EvasiveManeuver] =
            true; // a player brings what he chose
    if (pilot.bIsAI) {
        pilot.playerId = SafeFormat("bot_{0}_{1}", i_Team + 1, i_Place + 1);
        // Each seat gets a name index of its own: with teams of five, team 1, place 2 gives 1 * 5
        // + 2 = 7, while its id above reads "bot_2_3".
        pilot.playerName = PilotNames::Shared().NameOf(i_Team * i_Settings.teamSize + i_Place);
    } else {
        pilot.playerId = ZoPlayFabManager::currentUserPlayFabIdMain();
        pilot.playerName = ApplicationContext::userMain()->PlayerName();
        if (i_Settings.ownAircraft.empty())
            pilot.data.hangar = BringOwnHangar();
        else
            pilot.data.hangar.aircrafts = {MakeStandardAircraft(i_Settings.ownAircraft)};
    }
    auto& aircrafts = pilot.data.hangar.aircrafts;
    const auto hangar = i_Settings.hangar.empty() ? SuggestHangar(i_Settings.gameModeId) : i_Settings.hangar;
    // Fills up by position: a player who brings two aircraft where the list has three gets just
    // the third entry of the list. Bots begin empty and so get the whole list. A player with one
    // ordered aircraft is left with that one.
    while (aircrafts.size() < hangar.size() && (pilot.bIsAI || i_Settings.ownAircraft.empty()))
        aircrafts.push_back(MakeStandardAircraft(hangar[aircrafts.size()]));
    return pilot;
}
static std::vector<TeamDescriptor> EnlistTeams(const OfflineMatchSettings& i_Settings) {
    std::vector<TeamDescriptor> teams;
    const auto* asset = GetModeAsset(i_Settings.gameModeId);
    // A mode played against the environment has a single team. A mode without an asset counts as
    // one with two.
    for (int t = 0; t < (asset && asset->IsPve() ? 1 : 2); ++t) {
        TeamDescriptor& team = teams.emplace_back();
        team.teamName = "Fleet_" + std::to_string(t + 1);
        for (int i = 0; i < i_Settings.teamSize; ++i) team.competitors.push_back(EnlistPilot(i_Settings, t, i));
    }
    return teams;
}

std::shared_ptr<NC_MatchConfig> MatchPreSetup_GenerateMatchConfig(const OfflineMatchSettings& i_Settings) {
    auto command = std::make_shared<NC_MatchConfig>();
    command->m_GameModeId = i_Settings.gameModeId;
    command->m_GameSeed = Random::Shared().Range(0, INT32_MAX);
    // ChooseMap learns the mode only through the command, so the mode is written into it first. A
    // land that was not found leaves the choice to the draw.
    MatchPreSetup_ChooseMap(*command, i_Settings.tier,
                            LandChoice::Find(i_Settings.gameModeId, i_Settings.map, i_Settings.tier));
    command->m_TeamDescriptors = EnlistTeams(i_Settings);
    return command;
}

void OfflineMatch::Visit(Fields& v) {
    v("mode", m_Settings.gameModeId);
    v("teamSize", m_Settings.teamSize);
    v("hangar", m_Settings.hangar);
}
void OfflineMatch::OnStart() {
    // The command line goes before the value that the scene has set through Visit.
    const std::string wanted = Device::CommandLineValue("--mode");
    if (!wanted.empty()) m_Settings.gameModeId = wanted;
    StartRoutine(Run());
}
Routine OfflineMatch::Run() {
    // The aircraft check below and the standard aircraft need the purchase table, and EnlistPilot
    // needs the player's id, so nothing goes on before both are there. One known entry serves as
    // the sign that the table is filled.
    while (!GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById("fumk2") ||
           ZoPlayFabManager::currentUserPlayFabIdMain().empty())
        co_await NextFrame{};                                       // the player is on his way
    AccountPreferences::SetInt(PlayerPrefsKey::firstBattleDone, 1); // the menu need not begin with one any more
    // A server decides the match itself, so this branch comes before the checks of aircraft, mode
    // and map, and those arguments have no effect here.
    if (const std::string server = Device::CommandLineValue("--server"); !server.empty()) {
        JoinServer(server);
        co_return;
    }
    m_Settings.ownAircraft = Device::CommandLineValue("--aircraft");
    if (!m_Settings.ownAircraft.empty() &&
        !GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(m_Settings.ownAircraft)) {
        GiveUp("offline_match_no_aircraft", m_Settings.ownAircraft);
        co_return;
    }
    if (!GetModeAsset(m_Settings.gameModeId)) {
        GiveUp("offline_match_no_mode", m_Settings.gameModeId);
        co_return;
    }
    const std::string wanted = Device::CommandLineValue("--map");
    const auto land = LandChoice::Find(m_Settings.gameModeId, wanted);
    // Finding nothing is an error only if a land was named. Otherwise the map module just stays
    // cleared.
    if (!wanted.empty() && !land) {
        Log::Error("There is no land '{}' for {}. There are: {}", wanted, m_Settings.gameModeId, LandChoice::ListAll());
        GiveUp("offline_match_no_land", wanted);
        co_return;
    }
    using Modules = ZoGameModulesManager;
    Modules::GetOrAddModuleMain<OfflineMatchGameModeModule>()->gameModeId = m_Settings.gameModeId;
    Modules::GetOrAddModuleMain<OfflineMatchTeamsModule>()->teams = EnlistTeams(m_Settings);
    auto* map = Modules::GetOrAddModuleMain<OfflineMatchMapModule>();
    map->Clear();
    // The cast assigns only the map part of the module and leaves the rest of the module object as
    // it is. Clearing it first keeps an earlier match's map from staying when there is no land.
    if (land) static_cast<OfflineMatchMap&>(*map) = *land;
    Network::SetOfflineMode(true);
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Game));
}
// The reason is a localization key into which the name is put. The menu is loaded from the popup's
// callback, so the player can read the message first.
void OfflineMatch::GiveUp(const char* i_Why, const std::string& i_Name) {
    const std::string text = QLocalization::Format(i_Why, i_Name);
    Log::Error("{}", text);
    CommonPopups::ShowInformationPopupProceed(QLocalization::Get("popup_ui_generic_error_title"), text, [] {
        Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Menu));
    });
}
void OfflineMatch::JoinServer(const std::string& i_Server) {
    const auto [name, written] = SplitHostAndPort(i_Server);
    const int port = written.empty() ? NetworkConnection::c_DefaultPort : std::atoi(written.c_str());
    // Looking up a host can take long, so it runs as a job and the second function gets its
    // result, empty if the host was not found. Both functions hold copies of the name, since the
    // local one is gone once JoinServer returns.
    Jobs::Run(
        this, [name = name] { return FindHost(name); },
        [name = name, port](const std::string& i_Address) {
            if (i_Address.empty()) return GiveUp("offline_match_no_host", name);
            LocalMatch::Join(i_Address, port);
        });
}

} // namespace game

template struct engine::Class<game::OfflineMatch>;
