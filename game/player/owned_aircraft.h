// An aircraft as the hangar knows it: what lies in its depot and what is mounted, as items of the catalogue. It reads the
// player's two documents of the aircraft, so it is always what they say, and it tells when they change.
//
//   data::Aircraft* aircraft = ApplicationContext::userMain()->hangar().GetAircraftById("fumk2");
//   for (const auto& socket : aircraft->gunSockets()) Show(socket.socket->id, socket.equipped);
#pragma once

#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/item_data.h"
#include "game/userdata/hangar/aircraft.h"

namespace game::data {

class Aircraft : public Tracked {
public:
    Aircraft(PUD_AircraftDepot& i_Depot, PUD_AircraftEquip& i_Equip);
    // One that the player does not have, for the store and the tech tree: with what a new one brings.
    static std::shared_ptr<Aircraft> Preview(const std::string& i_AircraftId);
    static AircraftEquip EquipOf(const std::string& i_AircraftId); // the player's own, or of such a preview

    const std::string& GetAircraftId() const { return m_Depot->id; }
    std::shared_ptr<const PTD_Aircraft> titleInfo() const; // null if this version does not know the aircraft
    const AircraftDepot& depot() const { return *m_Depot; }
    const AircraftEquip& equip() const { return *m_Equip; }

    template <class T>
    using List = std::vector<std::shared_ptr<const T>>;
    List<EngineItemData> engines() const;
    List<FuselageItemData> fuselages() const;
    List<ArmorItemData> armors() const;
    template <class S, class T>
    struct Socket {
        std::shared_ptr<const S> socket;
        List<T> items;                     // in the depot
        std::shared_ptr<const T> equipped; // null if nothing is equipped here
    };
    using GunSocket = Socket<PTD_GunSocket, GunItemData>;
    using ArmamentSocket = Socket<PTD_ArmamentSocket, ArmamentItemData>;
    std::vector<GunSocket> gunSockets() const; // all that the aircraft has, in the order of the catalogue
    std::vector<ArmamentSocket> armamentSockets() const;
    List<ItemData> GetAllItems() const;

    std::shared_ptr<const EngineItemData> GetEquippedEngine() const;
    std::shared_ptr<const FuselageItemData> GetEquippedFuselage() const;
    std::shared_ptr<const ArmorItemData> GetEquippedArmor() const;
    std::shared_ptr<const GunItemData> GetEquippedGun(const std::string& i_SocketId) const;
    std::shared_ptr<const ArmamentItemData> GetEquippedArmament(const std::string& i_SocketId) const;

    auto& onEquipUpdated() { return m_OnEquipUpdatedEvent.port(); }
    auto& onDepotUpdated() { return m_OnDepotUpdatedEvent.port(); }

private:
    Ref<PUD_AircraftDepot> m_Depot;
    Ref<PUD_AircraftEquip> m_Equip;
    std::unique_ptr<PUD_AircraftDepot> m_OwnDepot; // of a preview
    std::unique_ptr<PUD_AircraftEquip> m_OwnEquip;
    Event<Aircraft&> m_OnEquipUpdatedEvent, m_OnDepotUpdatedEvent;
};

} // namespace game::data
