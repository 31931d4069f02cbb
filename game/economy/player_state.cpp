/*
 * Gives the economy rules a live player, backed by the local balances, statistics and documents of
 * the running game. Documents that are not there yet are made empty and kept, so rules always get
 * a reference they can read. Depot and Equip build the key of an aircraft's document from its id
 * and a suffix, and go through the same lookup.
 */
#include "game/economy/player_state.h"

#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "game/userdata/hangar/aircraft.h"

#include <map>

namespace game {

namespace {

class Live final : public PlayerState {
    int32_t Balance(Currency::Kind i_Currency) override {
        const char* code = Currency::BalanceCode(i_Currency);
        // A currency without a balance code reads as 0, while changing it throws.
        return code ? ZoPlayFabEconomy::GetCurrencyMain(code) : 0;
    }
    void ChangeBalance(Currency::Kind i_Currency, int64_t i_Difference) override {
        const char* code = Currency::BalanceCode(i_Currency);
        Expect(code != nullptr, "There is no balance of this currency");
        // The sum is done in 64 bits and gains are cut at the largest int32: with 2147483000 held,
        // adding 1000 adds only 647. Losses are never cut; they throw when they exceed what is
        // held.
        const int64_t held = Balance(i_Currency), room = INT32_MAX - held;
        Expect(held + i_Difference >= 0, "Not enough " + std::string(code));
        ZoPlayFabEconomy::ChangeLocalCurrencyMain(code, int32_t(std::min(i_Difference, room)));
    }
    int32_t Statistic(const char* i_Name) override {
        auto* statistics = ZoGamePlayFabManager::statisticsMain();
        return statistics ? statistics->Get(i_Name) : 0;
    }
    void SetStatistic(const char* i_Name, int32_t i_Value) override {
        if (auto* statistics = ZoGamePlayFabManager::statisticsMain()) statistics->Set(i_Name, i_Value);
    }
    ZoGamePlayFabPlayerDataEntry& Document(const std::string& i_Key, MakeDocument i_Make) override {
        if (auto* document = ZoGamePlayFabPlayerDataHandle::GetEntry<ZoGamePlayFabPlayerDataEntry>(ZoName(i_Key)))
            return *document;
        // Made once for each key and owned by the map, so references stay valid and later calls
        // see the same object. The first caller's type decides what is made, so a key must always
        // be asked for with the same class.
        auto& missing = m_Missing[i_Key]; // before there is a backend
        if (!missing) missing = i_Make();
        return *missing;
    }
    const ZoGamePlayFabTitleDataEntry& TitleDocument(const std::string& i_Key, MakeTitleDocument i_Make) override {
        if (auto* document = ZoGamePlayFabTitleDataHandle::GetEntry<ZoGamePlayFabTitleDataEntry>(ZoName(i_Key)))
            return *document;
        auto& missing = m_MissingTitles[i_Key];
        if (!missing) missing = i_Make();
        return *missing;
    }
    std::map<std::string, std::unique_ptr<ZoGamePlayFabPlayerDataEntry>> m_Missing;
    std::map<std::string, std::unique_ptr<ZoGamePlayFabTitleDataEntry>> m_MissingTitles;
};

} // namespace

PUD_AircraftDepot& PlayerState::Depot(const std::string& i_AircraftId) {
    return Get<PUD_AircraftDepot>(i_AircraftId + PUD_AircraftDepot::DATA_SUFFIX_DEPOT);
}
PUD_AircraftEquip& PlayerState::Equip(const std::string& i_AircraftId) {
    return Get<PUD_AircraftEquip>(i_AircraftId + PUD_AircraftEquip::DATA_SUFFIX_EQUIP);
}

PlayerState& LivePlayer() {
    // Built on the first call and shared by every caller until the program ends.
    static Live s_Player;
    return s_Player;
}

} // namespace game
