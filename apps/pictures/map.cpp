#include "apps/pictures/pictures.h"
#include "apps/pictures/sheet.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/camera.h"
#include "engine/render/land.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "game/match/combat/map_render.h"

#include <stb_image_write.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

using namespace engine;

namespace pictures {
namespace {

// A land in one kind of weather, and a camera over it.
class Outlook {
public:
    explicit Outlook(const std::string& i_WorldPath, const std::string& i_Sky = "")
        : m_World(Instantiate(i_WorldPath)) {
        if (auto* settings = m_World->GetComponent<game::MapRenderSettings>(); settings && !i_Sky.empty()) {
            settings->CacheMapRenderAsset(Assets::Load<Template>(i_Sky));
            settings->ApplyMapRenderSettings();
        }
        for (int i = 0; i < 5; ++i) Loop::Frame(0.02);
        m_Camera = SceneObject::Make("Camera")->AddComponent<Camera>();
        m_Camera->fieldOfView = 42;
        m_Camera->farPlane = 60000;
    }
    ~Outlook() {
        Destroy(m_World);
        Destroy(&m_Camera->object());
        Loop::Frame(0.02);
    }
    const LandShape& land() const { return *Land::Current()->shape; }
    // RGB, the upper row first.
    std::vector<uint8_t> Draw(int i_Width, int i_Height, Vector3 i_From, Vector3 i_Towards) {
        RenderTexture picture(i_Width, i_Height);
        m_Camera->target = &picture;
        m_Camera->transform().SetPose(i_From, Quaternion::LookRotation(i_Towards - i_From));
        Picture::Draw(*m_Camera);
        const std::vector<uint8_t> seen = picture.Read();
        std::vector<uint8_t> pixels;
        for (int y = i_Height - 1; y >= 0; --y)
            for (int x = 0; x < i_Width; ++x)
                for (int i = 0; i < 3; ++i) pixels.push_back(seen[size_t(y * i_Width + x) * 4 + size_t(i)]);
        return pixels;
    }

    // Seconds of all processors for a frame, from above and from low over the ground.
    double Cost() {
        RenderTexture picture(1280, 720);
        m_Camera->target = &picture;
        const LandShape& shape = land();
        const Vector3 from = shape.seenFrom, towards = shape.seenTowards;
        const float ground = std::max(0.f, shape.Height(towards.x, towards.z));
        double least = 1e9;
        for (int round = 0; round < 6; ++round) {
            const std::clock_t begin = std::clock();
            for (const Vector3& eye : {from, Vector3(towards.x, ground + 150, towards.z)}) {
                m_Camera->transform().SetPose(eye, Quaternion::LookRotation(towards + (towards - from) * 0.4f - eye));
                Picture::Draw(*m_Camera);
                picture.Read(); // waits until it is drawn
            }
            least = std::min(least, double(std::clock() - begin) / CLOCKS_PER_SEC / 2);
        }
        return least;
    }

private:
    SceneObject* m_World;
    Camera* m_Camera = nullptr;
};

} // namespace

void DrawMap(const std::string& i_WorldPath, const std::string& i_Path) {
    Outlook outlook(i_WorldPath);
    const LandShape& land = outlook.land();
    const std::vector<uint8_t> pixels = outlook.Draw(1280, 720, land.seenFrom, land.seenTowards);
    stbi_write_jpg(i_Path.c_str(), 1280, 720, 3, pixels.data(), 80);
}

void DrawSheets(const std::string& i_Folder, const std::vector<std::string>& i_Lands) {
    std::vector<std::pair<std::string, std::string>> views; // a land, and a sky over it
    for (const std::string& path : Assets::List("packs/maps/", ".xml")) {
        const size_t name = std::string("packs/maps/").size();
        const std::string land = path.substr(name, path.find('/', name) - name);
        if (i_Lands.empty() || std::find(i_Lands.begin(), i_Lands.end(), land) != i_Lands.end())
            views.emplace_back(land, path);
    }
    const double malta = Outlook("maps/malta-small/world").Cost();
    Sheet air(int(views.size())), sight(int(views.size())), low(int(views.size()) * 2);
    for (const auto& [name, sky] : views) {
        Outlook outlook("maps/" + name + "/world", sky);
        const LandShape& land = outlook.land();
        const Vector3 from = land.seenFrom, towards = land.seenTowards, way = (towards - from).normalized();
        auto over = [&](Vector3 i_Place, float i_Height) {
            return Vector3(i_Place.x, std::max(0.f, land.Height(i_Place.x, i_Place.z)) + i_Height, i_Place.z);
        };
        auto draw = [&](Vector3 i_From, Vector3 i_Towards) {
            return outlook.Draw(Sheet::c_Width, Sheet::c_Height, i_From, i_Towards);
        };
        air.Add(draw(from, towards));
        sight.Add(draw(over(towards, 900), over(towards, 0) + Vector3(way.x, 0, way.z) * 60));
        const Vector3 flat(way.x, 0, way.z), side(way.z, 0, -way.x);
        low.Add(draw(over(towards - flat * 500, 45), over(towards + flat * 900, 30)));
        low.Add(draw(over(towards + flat * 700 + side * 600, 120), over(towards, 0)));
        std::printf("%-30s a frame costs %.2f times one over Malta\n", sky.c_str() + sky.rfind('/') + 1,
                    outlook.Cost() / malta);
    }
    air.Save(i_Folder + "/air.jpg");
    sight.Save(i_Folder + "/bomb_sight.jpg");
    low.Save(i_Folder + "/low.jpg");
}

} // namespace pictures
