#include "game/menu/hangar/aircraft_visualization.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"
#include "engine/text/log.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/armaments.h"
#include "game/player/user.h"
#include "game/visuals/aircraft_builder.h"
#include "game/visuals/mounted_guns.h"

namespace game {

void AircraftModelVisualization::Visit(Fields& v) {
    v("model", m_Model);
    v("center", m_Center);
}

void AircraftModelVisualization::Park() {
    if (!m_Model || !m_Model->shape) return;
    m_Model->Stand(
        {}, 0); // the root is where the wheels touch the ground: whoever places it needs to know nothing of the model

    MakeTouchable();
}
// The mouse finds its body. A box around it would be mostly air, and fill half of the picture from close by.
void AircraftModelVisualization::MakeTouchable() {
    const SceneObject* body = m_Model->part("Far");
    const auto* renderer = body ? body->GetComponent<MeshRenderer>() : nullptr;
    if (!renderer || !renderer->mesh()) return;
    std::vector<Vector3> points;
    for (const Vertex& vertex : renderer->mesh()->vertices)
        points.push_back(transform().InverseTransformPoint(body->transform().TransformPoint(vertex.position)));
    const std::vector<uint32_t>& indices = renderer->mesh()->indices;
    SceneObject* touch = SceneObject::Make("Touch", &object());
    touch->SetLayer(LayerAircraftColliders);
    touch->AddComponent<MeshCollider>()->SetMesh(std::move(points), {indices.begin(), indices.end()});
}

void AircraftModelVisualization::ConfigureLayoutFrom(const std::string& i_AircraftId) {
    const PUD_AircraftEquip* equip = User::GetAircraftEquip(i_AircraftId);
    if (!equip) return;
    for (const PUD_Gun& gun : equip->guns)
        if (m_Model && gun.IsValid()) ShowMountedGun(*m_Model, i_AircraftId, gun.socket, gun.id);
    auto* armaments = GetComponentInChildren<Armaments>(true);
    if (!armaments) return;
    armaments->Uninitialize();
    armaments->ClearArmaments();
    for (const PUD_Armament& armament : equip->armaments)
        if (armament.IsValid()) armaments->AddArmament(armament.socket, armament.id, armament.level);
    armaments->Initialize();
}

Transform* AircraftModelVisualization::airplaneContentPositionCenter() const {
    return m_Center ? m_Center.get() : &transform();
}
float AircraftModelVisualization::yawInSlot(int i_SlotIndex) const {
    return i_SlotIndex >= 0 && i_SlotIndex < 5 ? m_HangarSlotsAirplaneRotations[size_t(i_SlotIndex)] : 180;
}

Bounds AircraftModelVisualization::ComputeWorldBounds() const {
    Bounds bounds(transform().position(), {});
    for (MeshRenderer* renderer : GetComponentsInChildren<MeshRenderer>())
        if (renderer->mesh()) bounds.Encapsulate(renderer->bounds());
    return bounds;
}
Bounds AircraftModelVisualization::ComputeLocalBounds() const {
    const Vector3 place = transform().position();
    const Quaternion turn = transform().rotation();
    transform().SetPose({}, {});
    Bounds bounds = ComputeWorldBounds();
    transform().SetPose(place, turn);
    return bounds;
}

void AircraftModelVisualizationLoader::LoadAircraft(const std::string& i_AircraftId, const std::string& i_SkinId,
                                                    const Completed& i_OnComplete,
                                                    const std::function<void()>& i_OnFail) {
    const auto model =
        framework::AssetUtility::GetAsset<Template>(AssetRefUtility::GetHangarAircraftPrefabRef(i_AircraftId));
    const auto skin =
        framework::AssetUtility::GetAsset<AircraftSkin>(AssetRefUtility::GetSkinAircraftRef(i_AircraftId, i_SkinId));
    if (!model || !skin) {
        Log::Error("No model of '{}' in the skin '{}' can be shown.", i_AircraftId, i_SkinId);
        if (i_OnFail) i_OnFail();
        return;
    }
    SceneObject* made = Instantiate(model);
    if (auto* visualization = made->GetComponent<AircraftModelVisualization>()) {
        if (visualization->model()) visualization->model()->SetSkin(skin.get());
        visualization->Park();
    }
    made->SetActive(false);
    if (i_OnComplete) i_OnComplete(made);
}

} // namespace game

template struct engine::Class<game::AircraftModelVisualization>;
