/*
 * Looks up a socket and a gun in the title data, decides whether the shape already has that gun,
 * and has the model show the barrels.
 */
#include "game/visuals/mounted_guns.h"

#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/visuals/aircraft_builder.h"

namespace game {

std::vector<Vector3> ShowMountedGun(AircraftModel& io_Model, const std::string& i_AircraftId,
                                    const std::string& i_SocketId, const std::string& i_GunId) {
    const auto socket = GamePlayFab::Get<PTD_GunSockets>()->GetSocketById(i_AircraftId, i_SocketId);
    if (!io_Model.shape || !socket || socket->bIsTurret) return {};
    const auto match = GamePlayFab::Get<PTD_GunsMatch>()->GetByIdAndLevel(i_GunId, 1);
    const auto info = GamePlayFab::Get<EXT_Guns>()->GetByIdAndLevel(i_GunId, 1);
    // The first supported gun counts as the shape's own; with an empty list every gun does.
    const bool bOwn = socket->supportedGuns.empty() || socket->supportedGuns.front() == i_GunId;
    std::vector<Vector3> muzzles;
    if (!bOwn && match && info)
        muzzles = io_Model.shape->MuzzlesOf(i_SocketId, i_GunId, match->numBarrels, info->caliber);
    // Also reached with no muzzles, for the own gun or one without data.
    io_Model.ShowGun(i_SocketId, muzzles, info ? info->caliber : 0);
    return muzzles;
}

} // namespace game
