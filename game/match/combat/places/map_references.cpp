/*
 * Places aircraft at the spawn points of their team and holds the map's scene references. Arrange
 * sets a team's root, turns it towards the center and lays out its points; FindPlace then reads a
 * pose from them for any player index from 0 up. On creation the map references also build the
 * altimetry data from the land and the sea level.
 */
#include "game/match/combat/places/map_references.h"

#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/render/land_shape.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/combat/places/map_render.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/titledata/match/maps.h"

namespace game {

int AircraftSpawnPoints::GetTeamSpawnPointCount(int i_TeamIndex) const {
    const Transform* root = GetRoot(i_TeamIndex);
    return root ? root->childCount() : 0;
}
Transform* AircraftSpawnPoints::GetSpawnPoint(int i_TeamIndex, int i_PlayerIndex) const {
    // The count is 0 without a root, so GetRoot is only dereferenced when there is one.
    return i_PlayerIndex < 0 || i_PlayerIndex >= GetTeamSpawnPointCount(i_TeamIndex)
               ? nullptr
               : GetRoot(i_TeamIndex)->GetChild(i_PlayerIndex);
}
// Players beyond the number of points get further formations behind the first. With four points at
// z 0, -20, -40 and -60, player 5 takes point 1 (5 % 4), moved back by 1 * (60 + 80) = 140 m along
// the root's own axis.
bool AircraftSpawnPoints::FindPlace(int i_TeamIndex, int i_PlayerIndex, Vector3& o_Position,
                                    Quaternion& o_Rotation) const {
    const int count = GetTeamSpawnPointCount(i_TeamIndex);
    if (count < 1 || i_PlayerIndex < 0) return false;
    float front = GetSpawnPoint(i_TeamIndex, 0)->localPosition().z, back = front;
    for (int i = 1; i < count; ++i) {
        const float z = GetSpawnPoint(i_TeamIndex, i)->localPosition().z;
        front = std::max(front, z);
        back = std::min(back, z);
    }
    constexpr float c_Gap = 80; // m between the last of one formation and the first of the next
    const Transform& point = *GetSpawnPoint(i_TeamIndex, i_PlayerIndex % count);
    const Vector3 behind(0, 0, -float(i_PlayerIndex / count) * (front - back + c_Gap));
    o_Position = point.position() + GetRoot(i_TeamIndex)->rotation() * behind;
    o_Rotation = point.rotation();
    return true;
}
void AircraftSpawnPoints::Arrange(int i_TeamIndex, const Vector3& i_Root, const Vector3& i_Center,
                                  const PTD_SpawnPointsLayout* i_Layout) {
    Transform* root = GetRoot(i_TeamIndex);
    if (!root) return;
    root->SetLocalPosition(i_Root);
    // Uses the root's world position, so the root must have been moved already. Height is dropped
    // to keep the formation level, and a zero vector gives no direction, so the rotation then
    // stays.
    Vector3 ahead = i_Center - root->position();
    ahead.y = 0;
    if (ahead != Vector3()) root->SetRotation(Quaternion::LookRotation(ahead));
    for (size_t i = 0; i_Layout && i < i_Layout->spawnPoints.size(); ++i) {
        // Layout entries beyond the root's children are skipped; without a layout the points stay
        // where they are.
        if (Transform* point = GetSpawnPoint(i_TeamIndex, int(i)))
            point->SetLocalPose(i_Layout->spawnPoints[i].position, i_Layout->spawnPoints[i].rotation);
    }
}
void AircraftSpawnPoints::Visit(Fields& v) {
    v("teams", m_Roots);
}

void MapReferences::Visit(Fields& v) {
    v("center", m_MapCenter);
    v("sea", m_SeaTransform);
    v("flightLevel", m_FlightLevelTransform);
    v("safeFlightLevel", m_SafeFlightLevelTransform);
    v("spawnPoints", m_AircraftSpawnPoints);
    v("unitGroupSpawners", m_UnitGroupSpawners);
    v("idleCamera", m_IdleCamera);
    v("land", m_Land);
    v("renderSettings", m_MapRenderSettings);
}
void MapReferences::OnCreated() {
    ZoSingletonSingleScene::OnCreated();
    // Without a sea transform the level is 0; without land no altimetry data is made here.
    const float seaLevel = m_SeaTransform ? m_SeaTransform->position().y : 0;
    if (m_Land) m_AltimetryData = std::make_shared<AltimetryData>(*m_Land, AltimetryData::c_Step, seaLevel);
}

} // namespace game

template struct engine::Class<game::AircraftSpawnPoints>;
template struct engine::Class<game::MapReferences>;
