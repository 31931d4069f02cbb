#include "game/visuals/mounted_guns.h"

#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/visuals/aircraft_builder.h"

namespace game {

void ShowMountedGun(AircraftModel& io_Model, const std::string& i_AircraftId, const std::string& i_SocketId,
                    const std::string& i_GunId) {
    const auto socket = GamePlayFab::Get<PTD_GunSockets>()->GetSocketById(i_AircraftId, i_SocketId);
    if (!socket || socket->bIsTurret) return;
    const auto match = GamePlayFab::Get<PTD_GunsMatch>()->GetByIdAndLevel(i_GunId, 1);
    const auto info = GamePlayFab::Get<EXT_Guns>()->GetByIdAndLevel(i_GunId, 1);
    const bool bOwn = socket->supportedGuns.empty() || socket->supportedGuns.front() == i_GunId;
    if (bOwn || !match || !info) return io_Model.ShowGun(i_SocketId, 0, 0);
    io_Model.ShowGun(i_SocketId, match->numBarrels, info->caliber);
}

} // namespace game
