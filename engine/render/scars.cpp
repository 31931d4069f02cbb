/*
 * Puts decals on the land or on a given object and limits how many of each kind there are. Add
 * takes the next place in the kind's share, clearing the oldest scar from it once the share is
 * full. Foam and light also get a ScarAges, which tells the decal its age and destroys it in the
 * end. Wakes use the same material but are outside the shares.
 */
#include "engine/render/scars.h"

#include "engine/math/noise.h"
#include "engine/objects/scene_object.h"
#include "engine/render/decal.h"
#include "engine/render/land.h"
#include "engine/time/clock.h"

#include <algorithm>
#include <array>

namespace engine {
namespace {

struct Share { // of the places, so that a long burst does not fill in the craters
    size_t most;
    std::vector<Ref<SceneObject>> scars;
    size_t next = 0;
};
// Indexed by ScarKind, so the order must be the same: 150 craters, 70 burns, 180 holes, 24 of
// foam, 12 lights. It is never freed, so it is still there when the program ends.
std::array<Share, 5>& Shares() { // by kind
    static auto* s_Shares =
        new std::array<Share, 5>{{{150, {}, 0}, {70, {}, 0}, {180, {}, 0}, {24, {}, 0}, {12, {}, 0}}};
    return *s_Shares;
}

const std::shared_ptr<Material>& ScarMaterial() {
    static auto* s_Material = new std::shared_ptr<Material>(std::make_shared<Material>("scar"));
    return *s_Material;
}
const std::shared_ptr<Material>& CraterMaterial() {
    static auto* s_Material = new std::shared_ptr<Material>(std::make_shared<Material>("crater"));
    return *s_Material;
}

class ScarAges : public Component {
public:
    float life = 15; // s

protected:
    void OnUpdate() override {
        // Age runs from 0 to 1 whatever the life is, so the shader needs no seconds.
        m_Age += Clock::deltaTime / life;
        if (m_Age >= 1) return Destroy(&object());
        if (auto* decal = GetComponent<ZoDecal>()) decal->look.z = m_Age;
    }

private:
    float m_Age = 0;
};

} // namespace

void Scars::Add(ScarKind i_Kind, const Vector3& i_Place, float i_Radius, SceneObject* i_On, const Vector3& i_Up) {
    SceneObject* on = i_On ? i_On : Land::Current() ? &Land::Current()->object() : nullptr;
    if (!on) return;
    Share& share = Shares()[size_t(i_Kind)];
    // Grows by one place at a time, and before next is used, so that next always points at an
    // existing one.
    if (share.scars.size() < share.most) share.scars.emplace_back();
    if (i_Kind == ScarKind::Light) // an aircraft bursts in several places at once
        for (const Ref<SceneObject>& other : share.scars)
            if (other && Distance(other->transform().position(), i_Place) < i_Radius) return;
    Ref<SceneObject>& scar = share.scars[share.next];
    share.next = (share.next + 1) % share.most;
    // It may be gone already, by its age or along with what it was on; then the reference is
    // empty.
    if (scar) Destroy(scar.get());
    scar = SceneObject::Make("Scar", on);

    const float seed = HashPart(int(i_Place.x * 10), int(i_Place.z * 10), int(share.next));
    Transform& place = scar->transform();
    place.SetPose(i_Place,
                  Quaternion::FromToRotation(Vector3::Up(), i_Up) * Quaternion::AngleAxis(seed * 360, Vector3::Up()));
    const float height = i_Kind == ScarKind::Crater ? 0.7f : 1; // land bends, and a deck has things on it
    // The radius is doubled to a width: a crater of 7 is 14 wide and 9.8 high.
    place.SetLocalScale(Vector3(1, height, 1) * (i_Radius * 2));
    auto* decal = scar->AddComponent<ZoDecal>();
    if (i_Kind == ScarKind::Crater) decal->decalKind = ZoDecalKind::DiffuseAndNormals;
    decal->decalMaterial = i_Kind == ScarKind::Crater ? CraterMaterial() : ScarMaterial();
    // The material is shared, so this changes the earlier scars that use it as well.
    if (const Land* land = Land::Current(); land && land->shape)
        decal->decalMaterial->Set("_Earth", land->shape->ground.dust * 0.42f); // what was below is darker
    decal->look = {float(i_Kind), seed, 0, 0};
    if (i_Kind == ScarKind::Foam) scar->AddComponent<ScarAges>();
    if (i_Kind == ScarKind::Light) scar->AddComponent<ScarAges>()->life = 0.3f;
}
ZoDecal* Scars::AddWake(SceneObject& i_Ship, float i_HalfWidth, float i_HalfLength) {
    // The kinds take 0 to 4 in look.x, so the wake has the next number. A new ScarKind would
    // collide with it.
    constexpr float c_Long = 3.2f, c_Wide = 5, c_Wake = 5; // times the hull; the number by which the shader knows it
    SceneObject* wake = SceneObject::Make("Wake", &i_Ship);
    Transform& place = wake->transform();
    // Lifted back to height 0, as the ship stands when this is called. For a half length of 100
    // the middle lies at -210 and the length is 640, so the decal reaches from 110, just before
    // the bow, to -530.
    place.SetLocalPosition({0, -i_Ship.transform().position().y, i_HalfLength * (1.1f - c_Long)});
    place.SetLocalScale({i_HalfWidth * 2 * c_Wide, 3, i_HalfLength * 2 * c_Long});
    auto* decal = wake->AddComponent<ZoDecal>();
    decal->decalMaterial = ScarMaterial();
    decal->look = {c_Wake, 0, 0, 0};
    return decal;
}
int Scars::count() {
    int count = 0;
    for (const Share& share : Shares())
        count += int(std::count_if(share.scars.begin(), share.scars.end(), [](const auto& s) { return bool(s); }));
    return count;
}

} // namespace engine

template struct engine::Class<engine::ScarAges>;
