// A match for tests whose teams have targets on the ground: each a group of two trucks with 100 points of health.
//
//   ObjectivesWorld world("Annihilation", {});
//   world.Begin({"west", "west", "east"});         // targets 0 to 2
//   world.Hit(2, 250, 0);                          // by the first player's aircraft: it falls
#pragma once

#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/match/rules/match_world.h"
#include "game/titledata/match/units.h"

namespace game {

struct ObjectivesWorld : MatchWorld {
    ObjectivesWorld(const std::string& i_Mode, Options i_Options) : MatchWorld(i_Mode, i_Options) {
        GamePlayFab::Get<PTD_Units>()->Parse(R"([{"id":"truck","dataId":"truck","hp":100}])");
        GamePlayFab::Get<PTD_UnitGroups>()->Parse(R"([{"id":"trucks","layoutId":"pair","unitIds":"truck|truck"}])");
        GamePlayFab::Get<PTD_UnitLayouts>()->Parse(R"([{"id":"pair","positions":"0;0;0|20;0;0"}])");
    }
    void Begin(const std::vector<std::string>& i_Owners) {
        Configure();
        for (int32_t i = 0; i < int32_t(i_Owners.size()); ++i) {
            auto* spawner = SceneObject::Make("Spawner")->AddComponent<UnitGroupSpawner>();
            spawner->transform().SetPosition({5000, 0, 1000 * float(i)}); // away from where aircraft begin
            spawner->SetUnitGroupId("trucks");
            spawner->SpawnUnits({.unitGroupId = i + 1});
            auto data = std::make_shared<GroundTargetSpawnData>();
            data->groundTargetId = i;
            data->referenceUnitGroupId = i + 1;
            data->referenceTeamName = i_Owners[size_t(i)];
            Network::InstantiateObjectWithTag("ground_target", "|network|p_GroundTarget|", {}, {}, {data});
        }
        Start();
    }
    // Health off a target, one unit after the other. The match takes note with its next step.
    void Hit(int i_Target, float i_Damage, int i_By) {
        const UnitGroup& group = *GroundTargetManager::GetGroundTargetByIdMain(i_Target)->referenceUnitGroup();
        const auto source = EntityHealthDamageSource::Of(player(i_By).currentAircraftGo());
        for (int i = 0; i < group.unitCount(); ++i, i_Damage -= 100) {
            if (i_Damage > 0)
                group.GetUnit(i)->entityHealth()->AddDamage(
                    source, EntityHealthUtils::BuildDamage("", i_Damage, DamageType::Bullet));
        }
    }
    void Shoot(int i_Player, float i_Damage, int i_By) {
        player(i_Player).currentAircraftGo()->GetComponent<EntityHealth>()->AddDamage(
            EntityHealthDamageSource::Of(player(i_By).currentAircraftGo()),
            EntityHealthUtils::BuildDamage("", i_Damage, DamageType::Bullet));
    }
};

} // namespace game
