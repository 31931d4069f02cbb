/*
 * Asks for height tiles through the real loader, with a route in place of the service. The first
 * request goes out under the shipped settings, the second after an address is set, the third for a
 * tile that the route refuses. The settings and the route are shared with whatever runs later, so
 * both are reset at the end.
 */
#include "game/visuals/map_tiles.h"

#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/render/texture.h"
#include "engine/web/web.h"

#include <gtest/gtest.h>

using namespace game;

namespace {
// A PNG of one pixel: 1, 134, 160, which is the height of the sea.
constexpr uint8_t c_Sea[] = {0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0x00, 0x00, 0x00, 0x0d, 0x49, 0x48,
                             0x44, 0x52, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x01, 0x08, 0x02, 0x00, 0x00,
                             0x00, 0x90, 0x77, 0x53, 0xde, 0x00, 0x00, 0x00, 0x0c, 0x49, 0x44, 0x41, 0x54, 0x78,
                             0x9c, 0x63, 0x60, 0x6c, 0x5b, 0x00, 0x00, 0x01, 0xb3, 0x01, 0x28, 0x28, 0xd8, 0xfa,
                             0x6f, 0x00, 0x00, 0x00, 0x00, 0x49, 0x45, 0x4e, 0x44, 0xae, 0x42, 0x60, 0x82};
} // namespace

TEST(MapTiles, ComeFromTheServiceThatSomebodyNamed) {
    TestWorld world;
    std::string asked;
    Web::Route("https://maps.invalid/", [&asked](const std::string& i_Name, std::string& o_Body) {
        asked += i_Name + " ";
        // The length is passed because the picture holds zero bytes from its ninth on, where a
        // plain C string would end.
        o_Body.assign(reinterpret_cast<const char*>(c_Sea), sizeof c_Sea);
        return i_Name.find("/538/") != i_Name.npos;
    });
    int failed = 0;
    // Starts away from the expected 0, so that a callback which never ran is noticed.
    float height = -1;
    auto* asker = SceneObject::Make("asker")->AddComponent<Component>();
    auto load = [&](int i_X) {
        asker->StartRoutine(GeoMapUtility::GetWorldHeightTexture(
            i_X, 352, 10,
            [&](std::unique_ptr<Texture> i_Picture) {
                height = GeoMapUtility::Color2Height(i_Picture->Sample(0.5f, 0.5f));
            },
            [&] { ++failed; }));
        world.Run(5);
    };
    load(538);
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(asked, "") << "as shipped nobody is asked";

    const auto service = Assets::Load<MapServiceSettings>("settings/map_service");
    service->address = "https://maps.invalid";
    load(538);
    EXPECT_EQ(asked, "tiles/terrain-rgb/10/538/352.png ");
    EXPECT_NEAR(height, 0, 0.01f);
    load(539);
    // One failure came from the empty settings and one from 539; 538 added none.
    EXPECT_EQ(failed, 2);
    *service = {};
    // The function above refers to asked, which ends with this test, so it must not stay
    // registered.
    Web::Route("https://maps.invalid/", "");
}
