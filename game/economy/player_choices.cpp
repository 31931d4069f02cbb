/*
 * Checks a player's free choices against what he owns and writes them into the given documents.
 * Each method reads its wishes from JSON, returns false before anything is written when one is not
 * allowed, and otherwise makes the change.
 */
#include "game/economy/player_choices.h"

namespace game {

// Copies the whole owned item, so its level comes from the depot and never from the request. The
// socket is compared only for types that have one; for the others it is ignored.
template <class T>
static bool Take(const std::vector<T>& i_Depot, const std::string& i_Id, const std::string& i_Socket, T& o_Item) {
    for (const T& item : i_Depot) {
        if (item.id != i_Id) continue;
        if constexpr (requires { item.socket; })
            if (item.socket != i_Socket) continue;
        o_Item = item;
        return true;
    }
    return false;
}

bool PlayerChoices::Equip(const Json& i_Change, const AircraftDepot& i_Depot, AircraftEquip& io_Equip) {
    if (!i_Depot.IsValid() || !io_Equip.IsValid()) return false; // not the player's aircraft
    // All changes go to a copy that is written back at the end. If the second gun is refused, the
    // engine and the first gun are not mounted either.
    AircraftEquip equip = io_Equip;
    auto mount = [&](const char* i_Key, const auto& i_Items, auto& o_Item) {
        // A missing key leaves that part as it is; a key that is present must name an item in the
        // depot.
        return !i_Change.Has(i_Key) || Take(i_Items, i_Change[i_Key].AsText(), "", o_Item);
    };
    if (!mount("engineId", i_Depot.engines, equip.engine)) return false;
    if (!mount("fuselageId", i_Depot.fuselages, equip.fuselage)) return false;
    if (!mount("armorId", i_Depot.armors, equip.armor)) return false;
    OwnedSocketItem item;
    for (const Json& gun : i_Change["guns"].elements()) {
        if (!Take(i_Depot.guns, gun["id"].AsText(), gun["socket"].AsText(), item)) return false;
        equip.SetGun(item);
    }
    for (const Json& armament : i_Change["armaments"].elements()) {
        if (!Take(i_Depot.armaments, armament["id"].AsText(), armament["socket"].AsText(), item)) return false;
        equip.SetArmament(item);
    }
    io_Equip = equip;
    return true;
}

bool PlayerChoices::PlaceAircraft(const Json& i_Change, const PUD_OwnedAircraftsInfo& i_Owned, PUD_Hangar& io_Hangar) {
    // Without an index the slot becomes -1, which the lookup below has to find before anything is
    // changed.
    int32_t slot = i_Change["slotIndex"].AsInt(-1);
    const std::string& aircraft = i_Change["aircraftId"].AsText();
    if (!io_Hangar.GetSlotById(slot)) return false;
    // An empty aircraft id needs no owner check: it clears the slot.
    if (!aircraft.empty() && !i_Owned.GetById(aircraft)) return false;
    io_Hangar.Change(std::to_string(slot), [&](PUD_Slot& o_Slot) { o_Slot.aircraft = aircraft; });
    return true;
}

bool PlayerChoices::PutOnSkin(const Json& i_Change, PUD_AircraftsSkins& io_Skins) {
    const std::string& aircraft = i_Change["aircraftId"].AsText();
    const std::string& skin = i_Change["equippedSkinId"].AsText();
    auto owned = io_Skins.GetById(aircraft);
    const bool bHis =
        skin == PUD_AircraftsSkins::c_DefaultSkin || (owned && owned->Owns(skin)); // that one is everybody's
    // Even the default skin needs a record for this aircraft, because the choice is written into
    // that record.
    if (!owned || !bHis) return false;
    io_Skins.Change(aircraft, [&](PUD_AircraftsSkin& o_Skins) { o_Skins.equipped = skin; });
    return true;
}

bool PlayerChoices::ShowAvatar(const Json& i_Change, PUD_Avatars& io_Avatars) {
    const std::string& avatar = i_Change["avatarId"].AsText();
    if (!io_Avatars.IsUnlocked(avatar)) return false;
    io_Avatars.Change([&](OwnedAvatars& o_Avatars) { o_Avatars.current = avatar; });
    return true;
}

} // namespace game
