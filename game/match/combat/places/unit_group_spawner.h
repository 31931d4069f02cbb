// A place of the map where a group of units may stand. The mode that is played says which group, and where exactly:
//
//   spawner->transform().SetLocalPosition(place);
//   spawner->SetUnitGroupId("cp_land");
//   TransformUtility::SnapToTerrain(&spawner->transform());
//   spawner->SpawnUnits({.unitGroupId = 3});              // on the deciding side; elsewhere nothing happens
#pragma once

#include "engine/math/quaternion.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace engine {
class SceneObject;
}

namespace game {

struct PTD_Unit;
struct PTD_UnitGroup;

class UnitGroupSpawner : public Component {
public:
    struct SpawnParameters {
        int unitGroupId = 0; // of the match: 1, 2, 3 ...
        float entityHealthRegenMultiplier = 1;
    };
    struct UnitSpawnPoint {
        Vector3 position;
        Quaternion rotation;
    };

    const std::string& unitGroupId() const { return m_UnitGroupId; } // of the title data
    void SetUnitGroupId(const std::string& i_Id) { m_UnitGroupId = i_Id; }
    void SpawnUnits(const SpawnParameters& i_Parameters);
    static SceneObject* SpawnUnit(const PTD_Unit& i_Unit, const SpawnParameters& i_Parameters,
                                  const UnitSpawnPoint& i_Place); // none without a template
    std::vector<UnitSpawnPoint> ComputeUnitSpawnPoints(const PTD_UnitGroup* i_Group) const;
    void Visit(Fields& v) override;

private:
    std::string m_UnitGroupId;
    uint32_t m_TerrainLayerMask = 0; // none: land and sea
};

} // namespace game
