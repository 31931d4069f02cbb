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
#include "game/match/combat/guns/gun_effect.h"
#include "game/match/network/network.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/userdata/hangar/aircraft.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include <unistd.h>

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Flies each aircraft of the purchase table with its standard equipment, and then once more for
// each other gun that one of its sockets supports. The lambda fly spawns the aircraft from its
// template, launches it with the given data, compares barrels and muzzle flashes with what each
// gun says of itself, turns the turrets and destroys the aircraft again. The title data has to be
// loaded from the documents before, because the tables and the spawn data are read from it.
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
    // An ASSERT in here leaves just the lambda, so the loops below go on with the next aircraft.
    auto fly = [&](const std::string& i_Id, const AircraftSpawnData& i_Data) {
        const auto prefab = AssetUtility::GetAsset<Template>(AssetRefUtility::GetBaseAircraftPrefabRef(i_Id));
        ASSERT_TRUE(prefab) << i_Id;
        auto* aircraft = Instantiate(prefab)->GetComponent<Aircraft>();
        aircraft->Launch(&i_Data);
        EXPECT_GT(aircraft->settings().maxSpeed, 0) << i_Id;
        for (const auto* list : {&aircraft->gunsComponent()->machineGuns(), &aircraft->gunsComponent()->turrets()})
            for (const auto& mounted : *list) {
                ++guns;
                std::set<SceneObject*> flashes; // and nowhere else
                const auto* effect = mounted.gun->GetComponent<GunEffect>();
                ASSERT_TRUE(effect) << i_Id;
                EXPECT_EQ(effect->shownBarrels(), mounted.gun->numBarrels()) << i_Id << " " << mounted.gun->gunId();
                // The set holds the parents of the particle systems, so two systems on one muzzle
                // count once, while a flash at any other place makes the number too large.
                for (auto* flash : mounted.gun->object().GetComponentsInChildren<ParticleSystem>(true))
                    flashes.insert(&flash->transform().parent()->object());
                EXPECT_EQ(int(flashes.size()), mounted.gun->numBarrels()) << i_Id << " " << mounted.gun->gunId();
            }
        for (const auto& turret : aircraft->gunsComponent()->turrets()) {
            const Vector3 before = turret.gun->fireSource().forward();
            turret.gun->socket()->SetAim({60, -20});
            aircraft->container().OnPostPhysicsStep(0.02f);
            // For directions of length one, 0.7 is the cosine of about 46 degrees: the turret must
            // have turned further than that in the one step after SetAim.
            EXPECT_LT(Dot(before, turret.gun->fireSource().forward()), 0.7f) << i_Id;
        }
        EXPECT_EQ(int(i_Data.guns.size()),
                  int(aircraft->gunsComponent()->machineGuns().size() + aircraft->gunsComponent()->turrets().size()));
        Destroy(&aircraft->object());
        world.Run(1);
    };
    for (const auto& type : *GamePlayFab::Get<PTD_AircraftsPurchase>()) {
        const auto data = Aircraft::StandardSpawnData(type->id);
        fly(type->id, *data);
        for (auto& gun : data->guns)
            for (const std::string& other :
                 GamePlayFab::Get<PTD_GunSockets>()->GetSocketById(type->id, gun.socketId)->supportedGuns) {
                if (other == gun.gunId) continue;
                // One socket is changed at a time, and the standard gun is put back before the
                // next. With three supported guns, the two others are flown here.
                const std::string first = std::exchange(gun.gunId, other);
                fly(type->id, *data);
                gun.gunId = first;
            }
    }
    // Empty tables would let the loops pass without having looked at anything.
    EXPECT_GT(guns, 10);
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace backend
