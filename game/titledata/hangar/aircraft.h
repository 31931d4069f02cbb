// The aircraft there are: what the hangar knows of each, what the match knows, and both joined.
#pragma once

#include "engine/text/date_time.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_AircraftPurchase {
    std::string id;
    int32_t tier = -1, tierRowIndex = 0; // the row of its tier in which the tech tree shows it
    std::string rarity, traitsLine;
    int32_t blueprintCost = 0;
    std::string minAppVersion;
    DateTime availableFrom;
    bool bHideBeforeAvailable = false;
    std::vector<std::string> supportedEngines, supportedFuselages,
        supportedArmors; // the first of each is on a new aircraft

    bool CheckAppVersion(std::string_view i_AppVersion) const {
        return IsAppVersionAtLeast(minAppVersion, i_AppVersion);
    }
    void Visit(Fields& v);
};
struct PTD_AircraftsPurchase final : TitleList<PTD_AircraftPurchase> {
    static constexpr const char* c_Key = "Aircrafts_Purchase";
};

struct PTD_AircraftMatch {
    std::string id, tag; // "f" fighter, "lf" light fighter, "m" multirole, "a" attacker, "b" bomber
    float bombTargetMinHeight = 0, bombTargetMaxHeight = 0, bombTargetAngle = 0;
    void Visit(Fields& v);
};
struct PTD_AircraftsMatch final : TitleList<PTD_AircraftMatch> {
    static constexpr const char* c_Key = "Aircrafts_Match";
};

struct EXT_Aircraft {
    std::string id;
    void Visit(Fields& v);
};
struct EXT_Aircrafts final : TitleList<EXT_Aircraft> {
    static constexpr const char* c_Key = "Aircrafts_Info";
};

struct PTD_Aircraft : PTD_AircraftPurchase {
    std::string tag;
};
// The aircraft of this version of the game, in the order of the purchase document.
class PTD_Aircrafts {
public:
    PTD_Aircrafts(const PTD_AircraftsPurchase& i_Purchase, const PTD_AircraftsMatch& i_Match);
    int aircraftCount() const { return m_List.entriesCount(); }
    std::shared_ptr<const PTD_Aircraft> GetAircraftByIndex(int i_Index) const {
        return m_List.GetEntryByIndex(i_Index);
    }
    std::shared_ptr<const PTD_Aircraft> GetAircraftById(const std::string& i_Id) const {
        return m_List.GetEntryById(i_Id);
    }
    int GetIndexOfAircraft(const std::string& i_Id) const;
    auto begin() const { return m_List.begin(); }
    auto end() const { return m_List.end(); }

private:
    IdentifiableCollection<PTD_Aircraft> m_List;
};

// Guns and armaments sit in sockets; which ones a socket takes is said here, the first being on a new aircraft.
struct PTD_GunSocket {
    std::string id, aircraft;
    bool bIsTurret = false;
    std::vector<std::string> supportedGuns; // "*" is no gun
    const std::string& GetGroup() const { return aircraft; }
    const std::vector<std::string>& supportedItems() const { return supportedGuns; }
    void Visit(Fields& v);
};
struct PTD_ArmamentSocket {
    std::string id, aircraft;
    std::vector<std::string> supportedArmaments;
    const std::string& GetGroup() const { return aircraft; }
    const std::vector<std::string>& supportedItems() const { return supportedArmaments; }
    void Visit(Fields& v);
};
template <class T>
class SocketLists : public GroupedList<T> {
public:
    using typename GroupedList<T>::Record;
    RecordsOf<T> GetSocketsByAircraft(const std::string& i_Aircraft) const { return this->GetGroup(i_Aircraft); }
    Record GetSocketById(const std::string& i_Aircraft, std::string_view i_Socket) const {
        for (const Record socket : GetSocketsByAircraft(i_Aircraft))
            if (socket->id == i_Socket) return socket;
        return nullptr;
    }
};
struct PTD_GunSockets final : SocketLists<PTD_GunSocket> {
    static constexpr const char* c_Key = "GunSockets";
};
struct PTD_ArmamentSockets final : SocketLists<PTD_ArmamentSocket> {
    static constexpr const char* c_Key = "ArmamentSockets";
};

} // namespace game
