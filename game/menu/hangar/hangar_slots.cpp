/*
 * Keeps the models in the five slots in step with the player's hangar document. Init loads them
 * all, arranges them once and then listens; a later change reloads the one slot concerned and
 * arranges all five again. Arranging publishes the slot positions to HangarEnvironment and ends by
 * moving the camera arm. Loading does not arrange by itself, so whoever loads a slot must call
 * Reposition afterwards.
 */
#include "game/menu/hangar/hangar_slots.h"

#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "game/common/documents.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/userdata/hangar/slots.h"

namespace game {

// In slot order, the front place first.
static constexpr std::array<float, c_NumHangarSlots> c_FacingDirection{150, 225, 135, 225, 135}; // degrees

void HangarSlotsManager::Visit(Fields& v) {
    m_Layout.Visit(v);
}
void HangarSlotsManager::OnDestroyed() {
    for (Slot& slot : m_Slots) slot.Clear();
}
void HangarSlotsManager::Slot::Clear() {
    Destroy(aircraft);
    aircraft = nullptr;
    aircraftId.clear();
    bounds = {};
}

// Empty both for a slot the document does not have and for one where nothing stands.
static std::string AircraftInSlot(int i_SlotIndex) {
    const auto slot = GamePlayFab::Get<PUD_Hangar>()->GetSlotById(i_SlotIndex);
    return slot ? slot->aircraft : std::string();
}

void HangarSlotsManager::Init(const std::function<void()>& i_OnComplete) {
    for (int i = 0; i < c_NumHangarSlots; ++i) LoadOrUpdateAirplaneModelInSlotId(i);
    // Once, after the loop: each place depends on the widths of others, so arranging earlier would
    // work with slots not yet filled.
    Reposition();
    GamePlayFab::Get<PUD_Hangar>()->onChangedEvent().Subscribe(this, &HangarSlotsManager::OnSlotChanged);
    if (i_OnComplete) i_OnComplete();
}

void HangarSlotsManager::LoadOrUpdateAirplaneModelInSlotId(int i_SlotIndex) {
    if (!IsValidSlotIndex(i_SlotIndex)) return;
    Slot& slot = m_Slots[size_t(i_SlotIndex)];
    const std::string id = AircraftInSlot(i_SlotIndex);
    if (slot.aircraft && slot.aircraftId == id) return;
    // The old model goes before the new one is asked for, so if loading fails the slot is left
    // empty and does not show the wrong aircraft.
    slot.Clear();
    if (id.empty()) return;
    // Captures locals by reference, which works because the loader calls back before it returns. A
    // loader that finished later would need copies.
    auto show = [&](SceneObject* i_Aircraft) {
        i_Aircraft->SetActive(true);
        slot.aircraft = i_Aircraft;
        slot.aircraftId = id;
        if (auto* visualization = i_Aircraft->GetComponent<AircraftModelVisualization>()) {
            // Equipment goes on before measuring, so that what is mounted counts toward the size.
            visualization->ConfigureLayoutFrom(id);
            slot.bounds = visualization->ComputeLocalBounds();
        }
    };
    m_Loader.LoadAircraft(id, AircraftSkins::Equipped(id), show, nullptr);
}

// Changes only models that already stand in a slot; it neither loads nor moves anything.
void HangarSlotsManager::Dress(const std::string& i_AircraftId) {
    for (Slot& slot : m_Slots)
        if (slot.aircraft && slot.aircraftId == i_AircraftId)
            if (auto* shown = slot.aircraft->GetComponent<AircraftModelVisualization>())
                shown->ConfigureLayoutFrom(i_AircraftId);
}

void HangarSlotsManager::Reposition() {
    HangarLayout::Radiuses radiuses;
    for (size_t i = 0; i < radiuses.size(); ++i)
        radiuses[i] = m_Slots[i].aircraft ? m_Slots[i].bounds.extents.x : 5; // a free place is as wide as a fighter
    const HangarLayout::Points points = m_Layout.Place(radiuses);
    const Transform* anchor = HangarEnvironment::GetAircraftsAnchor();
    for (size_t i = 0; i < points.size(); ++i) {
        Slot& slot = m_Slots[i];
        // Without an anchor the layout is laid out around the world's origin.
        slot.point = points[i] + (anchor ? anchor->position() : Vector3());
        HangarEnvironment::SetHangarSlotWorldPosition(int(i), slot.point);
        if (!slot.aircraft) continue;
        Transform& place = slot.aircraft->transform();
        // The height is left out, so the model is centered over its point but its root stays at
        // the height of the ground.
        const Vector3 center(slot.bounds.center.x, 0, slot.bounds.center.z);
        // Set unturned first, with the middle of the model over the point. Turning around that
        // same point then keeps the middle there, even if the root lies elsewhere.
        place.SetPose(slot.point - center, {});
        place.TurnAround(slot.point, Vector3::Up(), c_FacingDirection[i]);
        // The camera looks along +z, so a forward with positive z points away from it. The present
        // directions all give a negative one, such as cos(150) = -0.87; this catches a direction
        // changed later.
        if (place.forward().z > 0) place.TurnAround(slot.point, Vector3::Up(), 180); // nobody shows its tail
    }
    // Last, because it measures the models where they now stand.
    FitCameraToHangarSlots();
}

void HangarSlotsManager::FitCameraToHangarSlots() {
    HangarCameraArm* arm = HangarEnvironment::GetHangarCameraArm();
    const Camera* camera = HangarEnvironment::GetHangarCamera();
    if (!arm || !camera) return;
    // Starts at a real slot, or the world's origin would be counted in. Empty slots add their
    // point, so the camera keeps them in view too.
    Bounds all(m_Slots[0].point, {});
    for (const Slot& slot : m_Slots) {
        const auto* visualization = slot.aircraft ? slot.aircraft->GetComponent<AircraftModelVisualization>() : nullptr;
        if (visualization)
            all.Encapsulate(visualization->ComputeWorldBounds());
        else
            all.Encapsulate(slot.point);
    }
    arm->transform().SetPose(m_Layout.Fit(all, camera->fieldOfView).position,
                             Quaternion::Euler(m_Layout.cameraAngle, 0, 0));
}

Vector3 HangarSlotsManager::GetWorldSpacePositionForSlotId(int i_SlotIndex) const {
    if (!IsValidSlotIndex(i_SlotIndex)) return {};
    const Slot& slot = m_Slots[size_t(i_SlotIndex)];
    return {slot.point.x, -0.5f, slot.point.z}; // on the ground: higher up it would hang over an aircraft behind
}
SceneObject* HangarSlotsManager::GetAircraftGo(int i_SlotIndex) const {
    return IsValidSlotIndex(i_SlotIndex) ? m_Slots[size_t(i_SlotIndex)].aircraft.get() : nullptr;
}

void HangarSlotsManager::OnSlotChanged(const std::string&, const PUD_Slot& i_Before, const PUD_Slot& i_After) {
    const int slot = i_After.id;
    if (!IsValidSlotIndex(slot)) return;
    // No aircraft before or after means the slot itself has changed, which is announced as
    // unlocked. Putting one in or taking one out goes on below, and both are announced as
    // assigned.
    if (i_After.aircraft.empty() && i_Before.aircraft.empty()) return m_OnHangarSlotUnlocked.Raise(slot);
    LoadOrUpdateAirplaneModelInSlotId(slot);
    // Before the event, so that listeners already find the new positions.
    Reposition();
    m_OnHangarSlotAssigned.Raise(slot);
}

} // namespace game

template struct engine::Class<game::HangarSlotsManager>;
