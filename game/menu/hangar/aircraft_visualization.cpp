/*
 * Makes a displayable aircraft out of its template and skin, sets it on its wheels, gives it boxes
 * to be clicked on and mounts its equipment. The loader instantiates and parks the model, then
 * hands it over inactive; the caller activates it and may call ConfigureLayoutFrom to put on guns,
 * armaments and the equipped skin. The bounds methods measure the result for those who place it or
 * point a camera at it.
 */
#include "game/menu/hangar/aircraft_visualization.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "engine/text/log.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/player/owned_aircraft.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/visuals/aircraft_builder.h"
#include "game/visuals/mounted_guns.h"
#include "game/visuals/standing_shade.h"

namespace game {

void AircraftModelVisualization::Visit(Fields& v) {
    v("model", m_Model);
    v("center", m_Center);
}

// What the mouse finds: bodies and wings, or one would click the air between them.
static void AddTouchAreas(const AircraftShape& i_Shape, SceneObject& i_Model) {
    // Each area is a child of the model on its own layer, so it moves with the aircraft and a ray
    // can ask for this layer alone.
    auto add = [&i_Model](const Vector3& i_Center, const Vector3& i_Size) {
        SceneObject* touch = SceneObject::Make("Touch", &i_Model);
        touch->SetLayer(LayerAircraftColliders);
        touch->transform().SetLocalPosition(i_Center);
        touch->AddComponent<BoxCollider>()->size = i_Size;
    };
    constexpr float c_Shortest = 2, c_WingHeight = 0.6f; // metres
    for (const HullPart& hull : i_Shape.hulls) {
        // Only hulls that run along the aircraft get a box, and one without sections has nothing
        // to measure.
        if (hull.along != HullAxis::Z || hull.sections.empty()) continue;
        // Starts at the first section instead of the origin, or a hull far from the origin would
        // get a box that reaches back to it.
        Bounds bounds({0, hull.sections.front().y, hull.sections.front().z}, {});
        for (const HullSection& section : hull.sections)
            bounds.Encapsulate(Bounds({0, section.y, section.z}, {section.width, section.height, 0}));
        if (bounds.size().z < c_Shortest) continue;
        // The sections are measured around x = 0, so the hull's own offset is added here. A
        // mirrored hull gets a second box at the opposite offset.
        add(bounds.center + Vector3(hull.x, 0, 0), bounds.size());
        if (hull.bMirror) add(bounds.center - Vector3(hull.x, 0, 0), bounds.size());
    }
    // The box reaches back from the root by the full root chord and spans the whole wing, 0.6 m
    // high. Vertical surfaces get none.
    for (const WingPart& wing : i_Shape.wings)
        if (!wing.bVertical)
            add(wing.root - Vector3(0, 0, wing.rootChord / 2), {wing.span, c_WingHeight, wing.rootChord});
}

// Meant for a fresh instance: each call adds another set of touch areas. Without a model or its
// shape nothing is done.
void AircraftModelVisualization::Park() {
    if (!m_Model || !m_Model->shape) return;
    m_Model->Stand(
        {}, 0); // the root is where the wheels touch the ground: whoever places it needs to know nothing of the model
    AddTouchAreas(*m_Model->shape, m_Model->object());
    AddStandingShade(object(), *m_Model->shape);
}

void AircraftModelVisualization::ConfigureLayoutFrom(const std::string& i_AircraftId) {
    const AircraftEquip equip = data::Aircraft::EquipOf(i_AircraftId);
    // This is the skin equipped now, and it replaces the one the loader was asked for.
    const AssetRef paint = AssetRefUtility::GetSkinAircraftRef(i_AircraftId, AircraftSkins::Equipped(i_AircraftId));
    if (m_Model) m_Model->SetSkin(framework::AssetUtility::GetAsset<AircraftSkin>(paint).get());
    for (const PUD_Gun& gun : equip.guns)
        if (m_Model && gun.IsValid()) ShowMountedGun(*m_Model, i_AircraftId, gun.socket, gun.id);
    auto* armaments = GetComponentInChildren<Armaments>(true);
    if (!armaments) return;
    // The old set is shut down and emptied before the new one goes in, so that calling this again
    // replaces the armaments instead of adding to them. Initialize comes last, when each valid
    // armament has been added.
    armaments->Uninitialize();
    armaments->ClearArmaments();
    for (const PUD_Armament& armament : equip.armaments)
        if (armament.IsValid()) armaments->AddArmament(armament.socket, armament.id, armament.level);
    armaments->Initialize();
}

// Falls back to the root when no center is set, so the caller gets a transform either way.
Transform* AircraftModelVisualization::airplaneContentPositionCenter() const {
    return m_Center ? m_Center.get() : &transform();
}

Bounds AircraftModelVisualization::ComputeWorldBounds() const {
    // The box grows from the root's position, which therefore lies in it; with no mesh to count it
    // is just that point. Meshes that cast no shadow do not widen it.
    Bounds bounds(transform().position(), {});
    for (MeshRenderer* renderer : GetComponentsInChildren<MeshRenderer>())
        if (renderer->mesh() && renderer->bCastsShadow) bounds.Encapsulate(renderer->bounds());
    return bounds;
}
// World boxes follow the world's axes, so a turned model measures differently: a square of 10 m
// turned by 45 degrees would give about 14.1 m. The object is therefore moved to the origin for
// the measurement and then put back, although the method is const.
Bounds AircraftModelVisualization::ComputeLocalBounds() const {
    const Vector3 place = transform().position();
    const Quaternion turn = transform().rotation();
    transform().SetPose({}, {});
    Bounds bounds = ComputeWorldBounds();
    transform().SetPose(place, turn);
    return bounds;
}

// Runs to its end before it returns: exactly one of the two callbacks is called, if it was given.
// Both assets are fetched before anything is instantiated, so a failure leaves no object behind.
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
    // A template without this component is still handed over, but unparked and without the
    // requested skin.
    if (auto* visualization = made->GetComponent<AircraftModelVisualization>()) {
        if (visualization->model()) visualization->model()->SetSkin(skin.get());
        visualization->Park();
    }
    made->SetActive(false);
    if (i_OnComplete) i_OnComplete(made);
}

} // namespace game

template struct engine::Class<game::AircraftModelVisualization>;
