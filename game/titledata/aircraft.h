// The aircraft there are: what the hangar knows of each, what the match knows, and both joined.
#pragma once

#include "engine/text/date_time.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_AircraftPurchase {
    std::string id;
    int32_t tier = -1, tierRowIndex = 0; // the place in its tier's row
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
class PTD_AircraftsPurchase final : public TitleList<PTD_AircraftPurchase> {};

struct PTD_AircraftMatch {
    std::string id, tag; // "f" fighter, "lf" light fighter, "m" multirole, "a" attacker, "b" bomber
    float bombTargetMinHeight = 0, bombTargetMaxHeight = 0, bombTargetAngle = 0;
    void Visit(Fields& v);
};
class PTD_AircraftsMatch final : public TitleList<PTD_AircraftMatch> {};

struct EXT_Aircraft {
    std::string id;
    void Visit(Fields& v);
};
class EXT_Aircrafts final : public TitleList<EXT_Aircraft> {};

struct PTD_Aircraft : PTD_AircraftPurchase {
    std::string tag;
};
class PTD_Aircrafts { // of this version of the game, in the order of the purchase document
public:
    PTD_Aircrafts(const PTD_AircraftsPurchase* i_Purchase, const PTD_AircraftsMatch* i_Match);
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
    IdentifiableCollection<const PTD_Aircraft> m_List;
};

// Guns and armaments sit in sockets; which ones a socket takes is said here, the first being on a new aircraft.
struct PTD_GunSocket {
    std::string id, aircraft;
    bool bIsTurret = false;
    std::vector<std::string> supportedGuns; // "*" is no gun
    const std::vector<std::string>& supportedItems() const { return supportedGuns; }
    void Visit(Fields& v);
};
struct PTD_ArmamentSocket {
    std::string id, aircraft;
    std::vector<std::string> supportedArmaments;
    const std::vector<std::string>& supportedItems() const { return supportedArmaments; }
    void Visit(Fields& v);
};
template <class T>
class SocketLists : public ZoGamePlayFabTitleDataEntry {
public:
    using Record = std::shared_ptr<const T>;
    const std::vector<Record>& GetSocketsByAircraft(const std::string& i_Aircraft) const {
        return m_Sockets.Get(i_Aircraft);
    }
    Record GetSocketById(const std::string& i_Aircraft, std::string_view i_Socket) const {
        for (const Record& socket : GetSocketsByAircraft(i_Aircraft))
            if (socket->id == i_Socket) return socket;
        return nullptr;
    }
    std::vector<std::string> GetSocketsIdsByAircraft(const std::string& i_Aircraft) const {
        std::vector<std::string> ids;
        for (const Record& socket : GetSocketsByAircraft(i_Aircraft)) ids.push_back(socket->id);
        return ids;
    }
    void Clear() override { m_Sockets.Clear(); }
    void Parse(const Json& i_Document) override {
        Clear();
        EachElement(i_Document, [this](const Json& i_Element) {
            auto socket = std::make_shared<const T>(FromJson<T>(i_Element));
            m_Sockets.Add(socket->aircraft, socket);
        });
    }

private:
    Grouped<T> m_Sockets;
};
class PTD_GunSockets final : public SocketLists<PTD_GunSocket> {};
class PTD_ArmamentSockets final : public SocketLists<PTD_ArmamentSocket> {};

} // namespace game
