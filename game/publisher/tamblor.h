// Tamblor is the line for event tracking: rows for the tables of a publisher's service, one event for each thing that a player does. They wait in the
// outbox until the player is known and the line stands.
//
//   Tamblor::SendUiClickWindowEvent(UiClickWindow::Leagues);
//   Tamblor::SendLoadingInitStepEvent(3, seconds);
#pragma once

#include "engine/json/json.h"
#include "game/common/namespace.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// One row of a table, by columns. A column keeps its place when its value changes.
class TamblorEventOperation {
public:
    TamblorEventOperation(std::string i_Operation, std::string i_Table)
        : m_Operation(std::move(i_Operation)), m_Table(std::move(i_Table)) {}
    void SetColumn(const std::string& i_Name, Json i_Value);
    Json ToJson(const std::string& i_Schema) const;

private:
    std::string m_Operation, m_Table;
    std::vector<std::pair<std::string, Json>> m_Columns;
};

// Which window a player has opened. The numbers are the publisher's.
enum class UiClickWindow : int32_t {
    None = 0,
    NewSlot = 1,
    PlanesFromHangar = 2,
    PlanesFromSlot = 3,
    AircraftUpgradesFromHangar = 4,
    AircraftUpgradesFromPlanes = 5,
    Settings = 6,
    Tutorials = 7,
    TutorialStart = 8,
    News = 9,
    Boosters = 10,
    Missions = 11,
    Leagues = 12,
    OfferPopup = 13,
    NoCurrencyPopupHC = 14,
    NoCurrencyPopupSC = 15,
    NoCurrencyPopupParts = 16,
    NoCurrencyPopupTokens = 17,
    BattleFromHangar = 18,
    BattleFromAircraft = 19,
    StoreFromHangar = 20,
    StoreFromChests = 21,
    StoreFromHC = 22,
    StoreFromSC = 23,
    StoreFromParts = 24,
    StoreFromTokens = 25,
    StoreFromGetMoreParts = 26,
    StoreFromGetMoreBlueprints = 27,
    StoreFromNoCurrencyPopupHC = 28,
    StoreFromNoCurrencyPopupSC = 29,
    StoreFromNoCurrencyPopupParts = 30,
    StoreFromNoCurrencyPopupTokens = 31,
    Events = 32,
    LeaguesMainA = 33,
    LeaguesMainB = 34,
    Consumables = 35,
    Squadrons = 36,
    NoCurrencyPopupSalvageCoins = 37,
    StoreFromSalvageCoins = 37, // the publisher counts both as one
    NoCurrencyPopupFame = 38,
    OfferPreview = 39,
    WheelOfFortune = 40,
    RetentionCalendar = 41,
    TradeShopPreview = 42,
    BattlePass = 43,
    VipPreview = 44,
    NoCurrencyPopupSkillTokens = 45,
    StoreFromSkillTokens = 46,
    AdvancedTutorial_Step0 = 47,
};

enum class TrackedConnection : int32_t { None, WiFi, Cellular };

namespace Tamblor {

void SetPlayer(int64_t i_UserId,
               const std::string& i_PlayFabId); // events made before wait for it; then all begin to leave
int64_t UserId();                               // 0: not known yet

void SendUiClickWindowEvent(UiClickWindow i_Window);
void SendLoadingInitStepEvent(int i_Step, double i_Seconds);    // -1: until the login began; 8192: from it to the menu
void SendLoadingInitDetailsEvent(int i_Step, double i_Seconds); // nothing below 0
void SendPingEstimationEvent(int i_Ping, TrackedConnection i_Connection, bool i_bAllowedOnline);
void SendQualitySettingsEvent(bool i_bBenchmark, int i_Level);
void SendLanguageChangedEvent(const std::string& i_Language, const std::string& i_Before);

} // namespace Tamblor

} // namespace game
