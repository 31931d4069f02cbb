/*
 * Photographs effects as they play, on land, at sea, on a ship and on a roof. EffectStage builds
 * the world with these places once, and each call of Show plays one effect at one of them and adds
 * a picture for each moment to the sheet. So a row of the sheet is one effect at one place, and
 * time runs to the right. The stage has to clear away what an effect leaves behind, or it would
 * show in the next row.
 */
#include "apps/pictures/pictures.h"
#include "apps/pictures/sheet.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "engine/random/random.h"
#include "engine/render/camera.h"
#include "engine/render/decal.h"
#include "engine/render/land.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "game/match/combat/places/map_render.h"
#include "game/visuals/effects/effect_kinds.h"
#include "game/visuals/solid_shape.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;
using namespace game;

namespace {

// Must rise, since Show only runs time forwards. Their number is also the number of columns.
constexpr double c_Moments[] = {0.04, 0.12, 0.35, 0.9, 2, 4.5, 9}; // s after it began
constexpr int c_Fine = 2;

class EffectStage {
public:
    // The world comes first, because the places are read from the land it brings. An empty i_Sky
    // keeps the conditions the map has.
    explicit EffectStage(const std::string& i_Sky) : m_World(Instantiate("maps/malta-small/world")) {
        if (auto* settings = m_World->GetComponent<MapRenderSettings>(); settings && !i_Sky.empty()) {
            settings->CacheMapRenderAsset(Assets::Load<Template>(i_Sky));
            settings->ApplyMapRenderSettings();
        }
        m_Camera = SceneObject::Make("Camera")->AddComponent<Camera>();
        m_Camera->farPlane = 60000;
        m_Camera->fieldOfView = 45;
        const LandShape& land = *Land::Current()->shape;
        m_Places[0] = land.seenTowards;
        m_Places[0].y = land.Height(m_Places[0].x, m_Places[0].z);
        m_Places[1] = FindSea(land);
        m_Ship = SceneObject::Make("Ship");
        // Switched off until the model and the hull have their values.
        m_Ship->SetActive(false);
        m_Ship->SetLayer(LayerUnits);
        m_Ship->transform().SetPose(m_Places[1] + Vector3(0, 0, 90), Quaternion::Euler(0, 140, 0));
        m_Ship->AddComponent<SolidModel>()->shape = Assets::Load<SolidShape>("units/freighter/shape");
        auto* hull = m_Ship->AddComponent<BoxCollider>();
        hull->size = {9.4f, 9, 60};
        hull->center = {0, 0, 0};
        m_Ship->SetActive(true);
        // Looks through the plain houses of the first town and keeps the highest roof.
        for (const House& house : BuildTown(land, land.towns.at(0)))
            if (const Vector3 roof = house.place + Vector3(0, house.size.y, 0);
                house.kind == House::Plain && roof.y > m_Places[3].y)
                m_Places[3] = roof;
        // Taken through the ship's transform, so it needs the pose set above. The hull reaches up
        // to 4.5, half its height, and the effect starts 0.3 above that, 12 m ahead of the middle.
        m_Places[2] = m_Ship->transform().TransformPoint({0, 4.8f, 12});
        m_Pools = ReadTemplate(R"(<object name="Pools"><ZoObjectPoolController list="effects/flight_pools"/></object>)",
                               "effects");
        // The pools are loaded here, before Show plays the first effect.
        Instantiate(m_Pools->root())->GetComponent<ZoObjectPoolController>()->LoadAll();
        Loop::Frames(3);
    }
    ~EffectStage() {
        Destroy(m_World);
        Destroy(m_Ship);
        Destroy(&m_Camera->object());
        Loop::Frame();
    }
    static constexpr int c_Places = 4; // on land, at sea, on a ship, on a roof

    void Show(const std::string& i_Effect, int i_Place, pictures::Sheet& o_Sheet) {
        // Each run starts from the same random numbers, so a sheet can be compared with an earlier
        // one.
        Random::Shared() = Random(7);
        // Hits and shots are told by their names and seen from about 14 m, all else from about 50
        // m. The test for "/hit_" counts on the folder being part of the name.
        const bool bSmall = i_Effect.find("/hit_") != std::string::npos || i_Effect.find("_shot") != std::string::npos;
        const Vector3 place = m_Places[i_Place], from = place + Vector3(0.86f, 0.28f, -0.5f) * (bSmall ? 14.f : 48.f);
        m_Camera->transform().SetPose(from, Quaternion::LookRotation(place + Vector3(0, bSmall ? 1.f : 8.f, 0) - from));
        const Ref<Template> effect = Assets::Load<Template>(i_Effect);
        if (!effect) throw std::runtime_error("There is no effect " + i_Effect + ".");
        const Ref<ZoEffect> played =
            ZoEffectFunctionLibrary::PlayEffect(effect->root().GetComponent<ZoEffect>(), place, Quaternion());
        double now = 0;
        for (const double moment : c_Moments) {
            // The small margin absorbs rounding, which could otherwise cost an extra frame.
            // Moments that fall between frames are drawn late: 0.35 is seen at 0.36.
            for (; now < moment - 0.001; now += 0.02) Loop::Frame(0.02);
            o_Sheet.Add(Draw());
        }
        ZoEffectFunctionLibrary::RecycleEffect(played.get());
        const ZoDecalRendererSystem& marks = ZoDecalRendererSystem::Instance();
        // Walks by index while destroying, so it relies on the count staying the same until the
        // frame below.
        for (int i = 0; i < marks.decalCount(); ++i)
            Destroy(&marks.GetDecalByIndex(i)->object()); // what it left behind
        Loop::Frame();
    }

private:
    // Goes along x in steps of 50 m until the ground lies more than 15 m under water, and returns
    // that place at sea level. If there is none before the edge of the map, the result is a
    // default vector.
    static Vector3 FindSea(const LandShape& i_Land) { // open, with the coast behind it
        for (float x = i_Land.seenTowards.x; x < i_Land.size / 2; x += 50)
            if (i_Land.Height(x, i_Land.seenTowards.z) < -15) return {x, 0, i_Land.seenTowards.z};
        return {};
    }
    std::vector<uint8_t> Draw() {
        using pictures::Sheet;
        RenderTexture picture(Sheet::c_Width * c_Fine, Sheet::c_Height * c_Fine);
        m_Camera->target = &picture;
        Picture::Draw(*m_Camera);
        // The picture is local, so the camera must not keep its address.
        m_Camera->target = nullptr;
        return pictures::FromAbove(picture.Read(), Sheet::c_Width, Sheet::c_Height, c_Fine);
    }

    std::unique_ptr<Template> m_Pools;
    SceneObject *m_World, *m_Ship;
    Camera* m_Camera;
    Vector3 m_Places[c_Places];
};

} // namespace

// Names are given without their folder, which is added again when they are shown. Those under
// "skies/" are taken out and set the sky, the last one winning; if no others remain, the effects
// are looked up in the assets.
void pictures::DrawEffectSheet(const std::string& i_Path, std::vector<std::string> i_Names) {
    std::string sky;
    std::erase_if(i_Names, [&](const std::string& i_Name) {
        const bool bSky = i_Name.starts_with("skies/");
        if (bSky) sky = i_Name;
        return bSky;
    });
    // Whether the list is empty is decided once, before the loop, so adding names inside it
    // doesn't cut it short.
    for (const std::string& path : i_Names.empty() ? Assets::List("effects", ".xml") : std::vector<std::string>()) {
        std::string text;
        Assets::ReadFile(path + ".xml", text);
        if (text.find("<object") == std::string::npos) continue; // the guns, and a list of pools
        const auto effect = Assets::Load<Template>(path);
        const auto* particles = effect ? effect->root().GetComponent<ParticleSystem>() : nullptr;
        // Taken are effects whose root has both a ZoEffect and particles that come to an end;
        // looping ones are passed over.
        if (particles && !particles->bLoop && effect->root().GetComponent<ZoEffect>())
            i_Names.push_back(path.substr(path.rfind('/') + 1));
    }
    constexpr int c_Columns = int(std::size(c_Moments));
    // One cell for each effect, place and moment. The loops below must keep this order, or the
    // rows would mix.
    Sheet sheet(int(i_Names.size()) * EffectStage::c_Places * c_Columns, c_Columns);
    EffectStage stage(sky);
    for (const std::string& name : i_Names)
        for (int place = 0; place < EffectStage::c_Places; ++place) stage.Show("effects/" + name, place, sheet);
    sheet.Save(i_Path);
}
