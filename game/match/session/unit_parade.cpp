/*
 * Builds the display once at the start, in a routine that spawns two of each kind of unit, sets
 * them on the terrain and deals the rear one a huge hit. The size measured on the front unit
 * places the wreck behind it.
 */
#include "game/match/session/unit_parade.h"

#include "engine/objects/fields.h"
#include "framework/runtime/object_pool.h"
#include "framework/runtime/physics_manager.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/terrain.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/titledata/match/units.h"

namespace game {

void UnitParade::Visit(Fields& v) {
    v("gap", m_Gap);
}
void UnitParade::OnStart() {
    StartRoutine(Run());
}
Routine UnitParade::Run() {
    while (!GamePlayFab::Get<PTD_Units>() || !GamePlayFab::Get<PTD_Units>()->entriesCount()) co_await NextFrame{};
    if (auto* pools = GetComponent<ZoObjectPoolController>()) pools->LoadAll();
    float aside = 0;
    for (const auto& kind : *GamePlayFab::Get<PTD_Units>()) {
        float length = 0;
        for (int row = 0; row < 2; ++row) {
            const Vector3 place = transform().TransformPoint({aside, 0, float(row) * length});
            SceneObject* made = UnitGroupSpawner::SpawnUnit(*kind, {.unitGroupId = 1}, {place, transform().rotation()});
            if (!made) continue;
            TransformUtility::SnapToTerrain(&made->transform());
            const Bounds bounds = made->GetComponent<UnitCollisionHandler>()->ComputeBounds();
            // The front unit is put down at the left edge, measured, then moved right by half its
            // width. If it is 10 wide and 20 long with a gap of 12, it ends at x 5, its wreck at x
            // 5 and z 32, and the next kind begins at 22.
            if (row == 0) {
                length = bounds.size().z + m_Gap;
                aside += bounds.size().x / 2;
                made->transform().SetPosition(made->transform().position() +
                                              transform().right() * (bounds.size().x / 2));
            } else
                made->GetComponent<EntityHealth>()->AddDamage(
                    EntityHealthUtils::BuildDamage("body", 1e6f, DamageType::Bomb));
            if (row == 1) aside += bounds.size().x / 2 + m_Gap;
        }
        // One kind a frame spreads the cost of spawning.
        co_await NextFrame{};
    }
}

} // namespace game

template struct engine::Class<game::UnitParade>;
