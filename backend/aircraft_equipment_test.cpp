// What the documents put on an aircraft is what its template shows.
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/physics_manager.h"
#include "game/common/asset_refs.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/gun_effect.h"
#include "game/match/network/network.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"

#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

namespace backend {
namespace {

using namespace framework;
using namespace game;

TEST(AircraftEquipment, EveryBarrelIsSeenAndEveryTurretTurns) {
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("equipment_test_" + std::to_string(getpid()))).string();
    std::filesystem::create_directories(folder);
    TestWorld world;
    Network::SetOfflineMode(true);
    ZoPlayFabData::InitializeMain();
    ZoGamePlayFabManager::InitializeMain();
    EmbeddedBackend documents(folder + "/player.db", "content/documents");
    CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
    int guns = 0;
    for (const auto& type : *GamePlayFab::Get<PTD_AircraftsPurchase>()) {
        const auto prefab = AssetUtility::GetAsset<Template>(AssetRefUtility::GetBaseAircraftPrefabRef(type->id));
        ASSERT_TRUE(prefab) << type->id;
        auto* aircraft = Instantiate(prefab)->GetComponent<Aircraft>();
        const auto data = Aircraft::StandardSpawnData(type->id);
        aircraft->Launch(data.get());
        EXPECT_GT(aircraft->settings().maxSpeed, 0) << type->id;
        for (const auto* list : {&aircraft->gunsComponent()->machineGuns(), &aircraft->gunsComponent()->turrets()})
            for (const auto& mounted : *list) {
                ++guns;
                const auto* effect = mounted.gun->GetComponent<GunEffect>();
                ASSERT_TRUE(effect) << type->id;
                EXPECT_EQ(effect->shownBarrels(), mounted.gun->numBarrels()) << type->id << " " << mounted.gun->gunId();
            }
        for (const auto& turret : aircraft->gunsComponent()->turrets()) {
            const Vector3 before = turret.gun->fireSource().forward();
            turret.gun->socket()->SetAim({60, -20});
            aircraft->container().OnPostPhysicsStep(0.02f);
            EXPECT_LT(Dot(before, turret.gun->fireSource().forward()), 0.7f) << type->id;
        }
        EXPECT_EQ(int(data->guns.size()),
                  int(aircraft->gunsComponent()->machineGuns().size() + aircraft->gunsComponent()->turrets().size()));
    }
    EXPECT_GT(guns, 10);
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace backend
