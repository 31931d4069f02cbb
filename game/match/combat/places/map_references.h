// MapReferences has what a match needs to know of the map it is played on. The map's authors set it, in the scene
// itself, and everybody reads it from anywhere:
//
//   if (Transform* point = MapReferences::GetSpawnPointMain(team, player)) ...
//   const Vector3 center = MapReferences::mapCenterMain();      // the origin on a map that says nothing
#pragma once

#include "engine/objects/transform.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <memory>
#include <vector>

namespace engine {
class Camera;
class LandShape;
} // namespace engine

namespace game {

class AltimetryData;
class MapRenderSettings;
class UnitGroupSpawner;
struct PTD_SpawnPointsLayout;

// Where aircraft enter the match: a root for each team, in the order of the teams, and below it a place for each player,
// in the order in which they joined the team.
class AircraftSpawnPoints : public Component {
public:
    int teamSpawnPointCount() const { return int(m_Roots.size()); }
    Transform* GetRoot(int i_TeamIndex) const {
        return i_TeamIndex < 0 || i_TeamIndex >= teamSpawnPointCount() ? nullptr : m_Roots[size_t(i_TeamIndex)].get();
    }
    int GetTeamSpawnPointCount(int i_TeamIndex) const;
    Transform* GetSpawnPoint(int i_TeamIndex, int i_PlayerIndex) const; // null where there is none

    // Where a player begins: those for whom the map has no place form up anew behind the others. False: the team has none.
    bool FindPlace(int i_TeamIndex, int i_PlayerIndex, Vector3& o_Position, Quaternion& o_Rotation) const;

    // Moves a team, turns it towards a point without tilting it, and its places into a formation. Without one, and where
    // it knows no more of them, they stay as the map has them.
    void Arrange(int i_TeamIndex, const Vector3& i_Root, const Vector3& i_Center,
                 const PTD_SpawnPointsLayout* i_Layout);
    void Visit(Fields& v) override;

private:
    std::vector<Ref<Transform>> m_Roots;
};

class MapReferences : public ZoSingletonSingleScene<MapReferences> {
public:
    Vector3 mapCenter() const { return m_MapCenter ? m_MapCenter->position() : Vector3(); }
    Quaternion mapCenterRotation() const { return m_MapCenter ? m_MapCenter->rotation() : Quaternion(); }
    // Their heights are the levels.
    Transform* seaTransform() const { return m_SeaTransform.get(); }
    Transform* flightLevelTransform() const { return m_FlightLevelTransform.get(); }         // where patrols fly
    Transform* safeFlightLevelTransform() const { return m_SafeFlightLevelTransform.get(); } // above every hill
    std::shared_ptr<const AltimetryData> altimetryData() const { return m_AltimetryData; }   // ready with the map
    Camera* idleCamera() const { return m_IdleCamera.get(); } // for who waits: it looks at the islands
    MapRenderSettings* mapRenderSettings() const { return m_MapRenderSettings.get(); }
    AircraftSpawnPoints* aircraftSpawnPoints() const { return m_AircraftSpawnPoints.get(); }
    Transform* GetSpawnPoint(int i_TeamIndex, int i_PlayerIndex) const {
        return m_AircraftSpawnPoints ? m_AircraftSpawnPoints->GetSpawnPoint(i_TeamIndex, i_PlayerIndex) : nullptr;
    }
    int numUnitGroupSpawners() const { return int(m_UnitGroupSpawners.size()); }
    UnitGroupSpawner* GetUnitGroupSpawner(int i_Index) const {
        return i_Index < 0 || i_Index >= numUnitGroupSpawners() ? nullptr : m_UnitGroupSpawners[size_t(i_Index)].get();
    }
    void Visit(Fields& v) override;

    static constexpr Main<&MapReferences::mapCenter> mapCenterMain{};
    static constexpr Main<&MapReferences::mapCenterRotation> mapCenterRotationMain{};
    static constexpr Main<&MapReferences::seaTransform> seaTransformMain{};
    static constexpr Main<&MapReferences::flightLevelTransform> flightLevelTransformMain{};
    static constexpr Main<&MapReferences::safeFlightLevelTransform> safeFlightLevelTransformMain{};
    static constexpr Main<&MapReferences::altimetryData> altimetryDataMain{};
    static constexpr Main<&MapReferences::idleCamera> idleCameraMain{};
    static constexpr Main<&MapReferences::mapRenderSettings> mapRenderSettingsMain{};
    static constexpr Main<&MapReferences::aircraftSpawnPoints> aircraftSpawnPointsMain{};
    static constexpr Main<&MapReferences::GetSpawnPoint> GetSpawnPointMain{};
    static constexpr Main<&MapReferences::numUnitGroupSpawners> numUnitGroupSpawnersMain{};
    static constexpr Main<&MapReferences::GetUnitGroupSpawner> GetUnitGroupSpawnerMain{};

protected:
    void OnCreated() override;

private:
    Ref<Transform> m_MapCenter, m_SeaTransform, m_FlightLevelTransform, m_SafeFlightLevelTransform;
    Ref<AircraftSpawnPoints> m_AircraftSpawnPoints;
    std::vector<Ref<UnitGroupSpawner>> m_UnitGroupSpawners; // modes take them in this order
    Ref<Camera> m_IdleCamera;
    Ref<MapRenderSettings> m_MapRenderSettings;
    Ref<LandShape> m_Land;
    std::shared_ptr<const AltimetryData> m_AltimetryData;
};

} // namespace game
