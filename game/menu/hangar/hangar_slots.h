// The five parking places of the hangar: loads the aircraft that stand there, arranges them by their size, and puts the
// camera where it sees them all.
#pragma once

#include "engine/objects/event.h"
#include "engine/objects/scene_object.h"
#include "game/menu/hangar/aircraft_visualization.h"
#include "game/menu/hangar/hangar_layout.h"
#include "game/userdata/hangar/slots.h"

namespace game {

struct PUD_Slot;

class HangarSlotsManager : public Component {
public:
    void Init(const std::function<void()>& i_OnComplete);
    void Dress(const std::string& i_AircraftId); // something else is mounted on it
    // Shows what the player has put there. Nothing happens when it is there already.
    void LoadOrUpdateAirplaneModelInSlotId(int i_SlotIndex);
    Vector3 GetWorldSpacePositionForSlotId(int i_SlotIndex) const; // for what is shown of the place on the screen
    static bool IsValidSlotIndex(int i_SlotIndex) { return i_SlotIndex >= 0 && i_SlotIndex < c_NumHangarSlots; }
    SceneObject* GetAircraftGo(int i_SlotIndex) const;
    void Reposition();
    void ResetCameraPosition() { FitCameraToHangarSlots(); }

    auto& onHangarSlotAssigned() { return m_OnHangarSlotAssigned.port(); }
    auto& onHangarSlotUnlocked() { return m_OnHangarSlotUnlocked.port(); }
    void Visit(Fields& v) override;

protected:
    void OnDestroyed() override;

private:
    struct Slot {
        std::string aircraftId;
        Ref<SceneObject> aircraft;
        Vector3 point;
        Bounds bounds; // of the model in its own frame
        void Clear();
    };
    void OnSlotChanged(const std::string& i_Id, const PUD_Slot& i_Before, const PUD_Slot& i_After);
    void FitCameraToHangarSlots();

    HangarLayout m_Layout;
    std::array<Slot, c_NumHangarSlots> m_Slots;
    AircraftModelVisualizationLoader m_Loader;
    Event<int> m_OnHangarSlotAssigned, m_OnHangarSlotUnlocked;
};

} // namespace game
