#include "game/player/user.h"

#include "framework/backend/game_playfab_manager.h"
#include "game/titledata/aircraft.h"
#include "game/titledata/game_playfab.h"

namespace game {

std::string User::PlayerName() const {
    if (!m_PlayerName.empty()) return m_PlayerName;
    std::string id = ZoPlayFabManager::instance() && PlayFabClient::IsClientLoggedIn()
                         ? ZoPlayFabManager::instance()->currentUserPlayFabId()
                         : "";
    return id.empty() ? "Guest" : "Guest-" + ToUpper(QStringFunctionLibrary::Truncate(id, 8));
}
void User::SetPlayerName(std::string i_Name) {
    m_PlayerName = std::move(i_Name);
    m_OnPlayerNameChangedEvent.Raise();
}

PUD_AircraftDepot* User::GetAircraftDepot(const std::string& i_AircraftId) {
    return i_AircraftId.empty() ? nullptr
                                : ZoGamePlayFabPlayerDataHandle::GetEntry<PUD_AircraftDepot>(
                                      ZoName(i_AircraftId + PUD_AircraftDepot::DATA_SUFFIX_DEPOT));
}
PUD_AircraftEquip* User::GetAircraftEquip(const std::string& i_AircraftId) {
    return i_AircraftId.empty() ? nullptr
                                : ZoGamePlayFabPlayerDataHandle::GetEntry<PUD_AircraftEquip>(
                                      ZoName(i_AircraftId + PUD_AircraftEquip::DATA_SUFFIX_EQUIP));
}

void User::InitPlayerDataAndStatistics(const Json& i_PlayerData, const Json& i_Statistics) {
    if (auto* aircrafts = GamePlayFab::GetAircraftsPurchase())
        for (const auto& aircraft : *aircrafts) { // one that is registered already stays as it is
            ZoGamePlayFabPlayerDataHandle::AddEntry<PUD_AircraftDepot>(aircraft->id +
                                                                       PUD_AircraftDepot::DATA_SUFFIX_DEPOT);
            ZoGamePlayFabPlayerDataHandle::AddEntry<PUD_AircraftEquip>(aircraft->id +
                                                                       PUD_AircraftEquip::DATA_SUFFIX_EQUIP);
        }
    if (auto* data = CurrentPlayerData(); data && !i_PlayerData.IsNull()) data->ParseData(i_PlayerData);
    if (auto* statistics = ZoGamePlayFabManager::statisticsMain(); statistics && !i_Statistics.IsNull())
        statistics->ParseStatisticData(i_Statistics);
}

int User::GetOwnedAircraftsCount() const {
    return GamePlayFab::GetUserOwnedAircraftsInfo() ? GamePlayFab::GetUserOwnedAircraftsInfo()->count() : 0;
}
bool User::IsOwnedAircraft(const std::string& i_AircraftId) const {
    auto* owned = GamePlayFab::GetUserOwnedAircraftsInfo();
    return owned && owned->GetById(i_AircraftId);
}

void User::SetHasFerrowActions(bool i_bHas) {
    if (m_bHasFerrowActions == i_bHas) return;
    m_bHasFerrowActions = i_bHas;
    m_OnHasFerrowActionsChangedEvent.Raise(i_bHas);
}
void User::Restart() {
    ++m_NumRestarts;
    m_PlayerName.clear();
    m_PlayerPlayFabId.clear();
    DiscardCurrencies();
    m_bHasFerrowActions = false;
    m_Blackboard = {};
    m_OnHasFerrowActionsChangedEvent = {};
}

} // namespace game
