// PlayerState is all that the rules of the economy read and change: the player's documents, balances and figures, and
// the title data. The backend has one inside its transaction, where rules decide and change. The running game has one
// that is live: screens ask the same rules what can be had and what it costs, and never change anything by them, since
// the backend's answer brings what is new.
//
//   void Workshop::Upgrade(const ItemPlace& i_Item, int i_Level, PlayerState& p) {
//       p.Get<PUD_AircraftCurrencies>().Change([&](auto& o) { ... });
//
// A rule that the player would break throws RuleBroken before it has changed anything.
#pragma once

#include "engine/text/log.h"
#include "game/records/broken_rules.h"
#include "game/records/currency.h"
#include "game/userdata/entry.h"

#include <stdexcept>

namespace game {

struct PUD_AircraftDepot;
struct PUD_AircraftEquip;

struct RuleBroken : std::runtime_error {
    std::string type;
    explicit RuleBroken(const std::string& i_Message, const std::string& i_Type = BrokenRules::Unknown)
        : runtime_error(i_Message), type(i_Type) {}
};
inline void Expect(bool i_bHolds, const std::string& i_Rule) {
    if (!i_bHolds) throw RuleBroken(i_Rule);
}

class PlayerState {
public:
    virtual ~PlayerState() = default;

    template <class T>
    T& Get() {
        framework::Document<T>::Wanted();
        return Get<T>(T::c_Key);
    }
    template <class T>
    T& Get(const std::string& i_Key) { // one of several that share a class
        return static_cast<T&>(Document(i_Key, &Make<ZoGamePlayFabPlayerDataEntry, T>));
    }
    PUD_AircraftDepot& Depot(const std::string& i_AircraftId); // what he owns for it
    PUD_AircraftEquip& Equip(const std::string& i_AircraftId); // what is mounted
    template <class T>
    const T& Title() {
        framework::Document<T>::Wanted();
        return Title<T>(T::c_Key);
    }
    template <class T>
    const T& Title(const std::string& i_Key) { // one of several that share a class
        return static_cast<const T&>(TitleDocument(i_Key, &Make<ZoGamePlayFabTitleDataEntry, T>));
    }

    virtual int32_t Balance(Currency::Kind i_Currency) = 0;                          // one of Currency::c_Balances
    virtual void ChangeBalance(Currency::Kind i_Currency, int64_t i_Difference) = 0; // RuleBroken: there is too little
    virtual int32_t Statistic(const char* i_Name) = 0;
    virtual void SetStatistic(const char* i_Name, int32_t i_Value) = 0;

protected:
    template <class Entry, class T>
    static std::unique_ptr<Entry> Make() {
        auto entry = std::make_unique<T>();
        entry->Clear();
        return entry;
    }
    using MakeDocument = std::unique_ptr<ZoGamePlayFabPlayerDataEntry> (*)();
    using MakeTitleDocument = std::unique_ptr<ZoGamePlayFabTitleDataEntry> (*)();
    virtual ZoGamePlayFabPlayerDataEntry& Document(const std::string& i_Key, MakeDocument i_Make) = 0;
    virtual const ZoGamePlayFabTitleDataEntry& TitleDocument(const std::string& i_Key, MakeTitleDocument i_Make) = 0;
};

// The player of this game. Rules take it when they are given no other.
PlayerState& LivePlayer();

} // namespace game
