// The player of this session. It lives as long as the application; a restart empties it in place, so that others may hold
// on to it.
#pragma once

#include "engine/json/json.h"
#include "engine/objects/event.h"
#include "game/records/prices.h"

#include <optional>

namespace game {

class Activities;
class BeNotifications;
class DailyTasks;
class GameModeLocal;
class PendingRewards;
class SessionData;
class SquadronLocal;
struct PUD_AircraftDepot;
struct PUD_AircraftEquip;
namespace data {
class Hangar;
class Statistics;
} // namespace data

class User : public Tracked {
public:
    User();
    ~User() override;

    void InitProfileId(std::string i_Id) { m_PlayerPlayFabId = std::move(i_Id); }
    void InitProfileName(std::string i_Name) { m_PlayerName = std::move(i_Name); }
    std::string PlayerName() const; // "Guest-1A2B3C4D" until the player chose one
    bool UserChangedName() const { return !m_PlayerName.empty(); }
    const std::string& playerPlayFabId() const { return m_PlayerPlayFabId; }
    int64_t userId() const { return m_UserId; } // as tables, squadrons and lobbies know him; 0: before the login
    void InitUserId(int64_t i_Id) { m_UserId = i_Id; }
    void SetPlayerName(std::string i_Name); // as the backend accepted it

    // Takes what the login brought. The title data must be there: each aircraft in it has documents of its own.
    void InitPlayerDataAndStatistics(const Json& i_PlayerData, const Json& i_Statistics);

    static PUD_AircraftDepot* GetAircraftDepot(const std::string& i_AircraftId);
    static PUD_AircraftEquip* GetAircraftEquip(const std::string& i_AircraftId);
    int GetOwnedAircraftsCount() const;
    bool IsOwnedAircraft(const std::string& i_AircraftId) const;

    // What the backend last said of the balances. Each call drops it, since the call may change them.
    bool bHasCurrencies() const { return m_bHasCurrencies; }
    const Currencies& currencies() const { return m_Currencies; }
    void UpdateCurrencies(const Currencies& i_Currencies) {
        m_Currencies = i_Currencies;
        m_bHasCurrencies = true;
    }
    void DiscardCurrencies() {
        m_Currencies.Clear();
        m_bHasCurrencies = false;
    }

    // The backend counts the changes of the player's documents. With each call goes how many this game has heard of, and the
    // answer brings what is newer. None: before the login.
    std::optional<int64_t> changesHeard() const { return m_ChangesHeard; }
    void SetChangesHeard(int64_t i_Changes) { m_ChangesHeard = i_Changes; }
    void TakeDocuments(const Json& i_Documents);                             // {key: text}
    auto& onDocumentsTakenEvent() { return m_OnDocumentsTakenEvent.port(); } // once for each answer that brought any

    bool bHasFerrowActions() const { return m_bHasFerrowActions; }
    void SetHasFerrowActions(bool i_bHas);

    // What belongs to the player. Each is known to those who include its header.
    data::Hangar& hangar();
    data::Statistics& statistics();
    PendingRewards& pendingRewards();
    DailyTasks& dailyTasks();
    Activities& activities();
    BeNotifications& beNotifications();
    SessionData& sessionData();
    GameModeLocal& gameModeLocal();
    SquadronLocal& squadron();

    // When a match that the player has left will be over and paid, in Unix seconds: whoever leads him out of one notes it.
    std::vector<int64_t>& forcedCollectTimestamps() { return m_ForcedCollectTimestamps; }
    int numRestarts() const { return m_NumRestarts; }
    void Restart();

    auto& onPlayerNameChangedEvent() { return m_OnPlayerNameChangedEvent.port(); }
    auto& onHasFerrowActionsChangedEvent() { return m_OnHasFerrowActionsChangedEvent.port(); }

private:
    std::string m_PlayerName, m_PlayerPlayFabId;
    int64_t m_UserId = 0;
    Currencies m_Currencies;
    bool m_bHasCurrencies = false, m_bHasFerrowActions = false;
    std::vector<int64_t> m_ForcedCollectTimestamps;
    int m_NumRestarts = 0;
    std::optional<int64_t> m_ChangesHeard;
    struct Parts;
    std::unique_ptr<Parts> m_Parts;
    Event<> m_OnPlayerNameChangedEvent, m_OnDocumentsTakenEvent;
    Event<bool> m_OnHasFerrowActionsChangedEvent;
};

} // namespace game
