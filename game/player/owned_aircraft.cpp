/*
 * Joins the two documents of an aircraft with the catalogue on demand: the depot gives the lists,
 * the equip document what is mounted, and id and level are looked up anew at each call. Find and
 * FindAll do this for all kinds of item, and FillSockets adds the grouping by socket for guns and
 * armaments. No item is kept here, so a changed document shows at the next call, and the two
 * events only tell listeners to ask again.
 */
#include "game/player/owned_aircraft.h"

#include "game/economy/hangar/aircraft_data_utility.h"
#include "game/player/application_context.h"
#include "game/titledata/datasets.h"

namespace game::data {

// The getters use both documents without a check, so these must exist as long as the aircraft is
// asked. A preview owns its pair for that reason.
Aircraft::Aircraft(PUD_AircraftDepot& i_Depot, PUD_AircraftEquip& i_Equip) : m_Depot(&i_Depot), m_Equip(&i_Equip) {
    i_Depot.onChangedEvent().Subscribe(Callback<const AircraftDepot&, const AircraftDepot&>(
        this, [this](const AircraftDepot&, const AircraftDepot&) { m_OnDepotUpdatedEvent.Raise(*this); }));
    i_Equip.onChangedEvent().Subscribe(Callback<const AircraftEquip&, const AircraftEquip&>(
        this, [this](const AircraftEquip&, const AircraftEquip&) { m_OnEquipUpdatedEvent.Raise(*this); }));
}
std::shared_ptr<Aircraft> Aircraft::Preview(const std::string& i_AircraftId) {
    auto depot = std::make_unique<PUD_AircraftDepot>();
    auto equip = std::make_unique<PUD_AircraftEquip>();
    // An id that the purchase table lacks leaves the depot at its defaults; the caller still gets
    // an aircraft, not null.
    if (auto info = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_AircraftId))
        depot->CopyFrom(AircraftDataUtility::MakeBaseDepot(*info, *GamePlayFab::Get<PTD_GunSockets>(),
                                                           *GamePlayFab::Get<PTD_ArmamentSockets>()));
    // The equipment is derived from the depot, which must therefore be filled first.
    equip->CopyFrom(AircraftDataUtility::MakeEquip(*depot));
    auto aircraft = std::make_shared<Aircraft>(*depot, *equip);
    // Moving a unique_ptr leaves the document at its address, so what the constructor was given
    // still holds.
    aircraft->m_OwnDepot = std::move(depot);
    aircraft->m_OwnEquip = std::move(equip);
    return aircraft;
}
AircraftEquip Aircraft::EquipOf(const std::string& i_AircraftId) {
    const PUD_AircraftEquip* own = User::GetAircraftEquip(i_AircraftId);
    // Returned by value in both cases: a preview made here is gone at the end of this line.
    return own && own->IsValid() ? AircraftEquip(*own) : Preview(i_AircraftId)->equip();
}

std::shared_ptr<const PTD_Aircraft> Aircraft::titleInfo() const {
    const auto datasets = ApplicationContext::datasetsMain();
    return datasets->GetAircrafts() ? datasets->GetAircrafts()->GetAircraftById(GetAircraftId()) : nullptr;
}

// What the catalogue lacks is passed over.
template <class Catalogue, class Owned>
static auto Find(const Catalogue* i_Catalogue, const Owned& i_Item) -> typename Catalogue::Item {
    // The level counts as much as the id: an owned item whose level the catalogue lacks is not
    // replaced by another level.
    return i_Catalogue && i_Item.IsValid() ? i_Catalogue->GetItemByIdAndLevel(i_Item.id, i_Item.level) : nullptr;
}
template <class Catalogue, class Owned>
static auto FindAll(const Catalogue* i_Catalogue, const std::vector<Owned>& i_Items) {
    typename Catalogue::List found;
    // The result can be shorter than the input, so an index into it need not fit the document's
    // list.
    for (const Owned& item : i_Items)
        if (auto record = Find(i_Catalogue, item)) found.push_back(record);
    return found;
}
Aircraft::List<EngineItemData> Aircraft::engines() const {
    return FindAll(ApplicationContext::datasetsMain()->GetEngines(), m_Depot->engines);
}
Aircraft::List<FuselageItemData> Aircraft::fuselages() const {
    return FindAll(ApplicationContext::datasetsMain()->GetFuselages(), m_Depot->fuselages);
}
Aircraft::List<ArmorItemData> Aircraft::armors() const {
    return FindAll(ApplicationContext::datasetsMain()->GetArmors(), m_Depot->armors);
}
std::shared_ptr<const EngineItemData> Aircraft::GetEquippedEngine() const {
    return Find(ApplicationContext::datasetsMain()->GetEngines(), m_Equip->engine);
}
std::shared_ptr<const FuselageItemData> Aircraft::GetEquippedFuselage() const {
    return Find(ApplicationContext::datasetsMain()->GetFuselages(), m_Equip->fuselage);
}
std::shared_ptr<const ArmorItemData> Aircraft::GetEquippedArmor() const {
    return Find(ApplicationContext::datasetsMain()->GetArmors(), m_Equip->armor);
}

// Keeps the order of the document, on which the choice of the mounted item in FillSockets rests.
static std::vector<OwnedSocketItem> InSocket(const std::vector<OwnedSocketItem>& i_Items, const std::string& i_Socket) {
    std::vector<OwnedSocketItem> found;
    for (const OwnedSocketItem& item : i_Items)
        if (item.socket == i_Socket) found.push_back(item);
    return found;
}
template <class Result, class Sockets, class Catalogue>
static std::vector<Result> FillSockets(const Sockets& i_Sockets, const std::string& i_Aircraft,
                                       const Catalogue* i_Catalogue, const std::vector<OwnedSocketItem>& i_Depot,
                                       const std::vector<OwnedSocketItem>& i_Equip) {
    std::vector<Result> sockets;
    // Goes over the sockets and not over the items: an empty socket still gets its entry, and an
    // item that names a socket not found here appears in none.
    for (const auto& socket : i_Sockets.GetSocketsByAircraft(i_Aircraft)) {
        // If the equip document names two items for one socket, the first that the catalogue knows
        // wins. With g1 unknown and g2 known, FindAll drops g1 and g2 counts as mounted.
        auto mounted = FindAll(i_Catalogue, InSocket(i_Equip, socket->id));
        sockets.push_back(
            {socket, FindAll(i_Catalogue, InSocket(i_Depot, socket->id)), mounted.empty() ? nullptr : mounted.front()});
    }
    return sockets;
}
std::vector<Aircraft::GunSocket> Aircraft::gunSockets() const {
    return FillSockets<GunSocket>(*GamePlayFab::Get<PTD_GunSockets>(), GetAircraftId(),
                                  ApplicationContext::datasetsMain()->GetGuns(), m_Depot->guns, m_Equip->guns);
}
std::vector<Aircraft::ArmamentSocket> Aircraft::armamentSockets() const {
    return FillSockets<ArmamentSocket>(*GamePlayFab::Get<PTD_ArmamentSockets>(), GetAircraftId(),
                                       ApplicationContext::datasetsMain()->GetArmaments(), m_Depot->armaments,
                                       m_Equip->armaments);
}
std::shared_ptr<const GunItemData> Aircraft::GetEquippedGun(const std::string& i_SocketId) const {
    // The same rule as in FillSockets, so both give the same answer for a socket of the aircraft.
    auto mounted = FindAll(ApplicationContext::datasetsMain()->GetGuns(), InSocket(m_Equip->guns, i_SocketId));
    return mounted.empty() ? nullptr : mounted.front();
}
std::shared_ptr<const ArmamentItemData> Aircraft::GetEquippedArmament(const std::string& i_SocketId) const {
    auto mounted =
        FindAll(ApplicationContext::datasetsMain()->GetArmaments(), InSocket(m_Equip->armaments, i_SocketId));
    return mounted.empty() ? nullptr : mounted.front();
}
Aircraft::List<ItemData> Aircraft::GetAllItems() const {
    List<ItemData> all;
    // The lists hold different item types; each pointer is converted to one to ItemData as it is
    // inserted.
    auto add = [&](const auto& i_Items) { all.insert(all.end(), i_Items.begin(), i_Items.end()); };
    add(engines());
    add(fuselages());
    add(armors());
    // Only what lies in the depot is added. The mounted item is left out, as it would stand twice
    // when the depot lists it too.
    for (const GunSocket& socket : gunSockets()) add(socket.items);
    for (const ArmamentSocket& socket : armamentSockets()) add(socket.items);
    return all;
}

} // namespace game::data
