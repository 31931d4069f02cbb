// The scene below the menu: the player's aircraft on the apron before their hangar, and the places where one of them is
// looked at alone.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"
#include "game/menu/hangar/hangar_layout.h"

namespace engine {
class Camera;
}

namespace game {

class HangarSlotsManager;

// Lets the camera sway a little, so that the picture lives. On a narrow screen it sees more from top to bottom, and the same from
// side to side.
class HangarCameraArm : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnLateUpdate() override;

private:
    void Refresh();
    Ref<Transform> m_Arm;
    float m_FieldOfView = 0;                  // of a screen of 16:9
    float m_Amplitude = 0.1f, m_Speed = 0.1f; // metres; radians a second
    float m_ElaspedTime = 0;                  // the phase, 0 to a full turn
};

// What surrounds an aircraft that has won, or lost.
class HangarSummarySet : public Component {
public:
    void SetVisible(bool i_bVisible);
    void SetGameLayout(bool i_bWon);
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_Root;
    std::vector<Ref<SceneObject>> m_GameWonLayout, m_GameLostLayout;
};

class HangarEnvironment : public framework::ZoSingletonSingleScene<HangarEnvironment> {
public:
    // Without a hangar there is none of these, and the places are the origin.
    static HangarSlotsManager* GetHangarSlotsManager() { return Part(&HangarEnvironment::m_SlotsManager); }
    static HangarCameraArm* GetHangarCameraArm() { return Part(&HangarEnvironment::m_HangarCameraArm); }
    static Camera* GetHangarCamera() { return Part(&HangarEnvironment::m_HangarCamera); }
    static Camera* GetModelCamera() { return Part(&HangarEnvironment::m_ModelCamera); }
    static Transform* GetAircraftsAnchor() { return Part(&HangarEnvironment::m_AircraftsAnchor); }
    static Transform* GetBuyAircraftSpawnTransform() { return Part(&HangarEnvironment::m_BuyAircraftSpawnTransf); }
    static Transform* GetUnusedAircraftSpawnTransform() {
        return Part(&HangarEnvironment::m_UnusedAircraftSpawnTransf);
    }
    static Transform* GetSummaryAircraftSpawnTransform() {
        return Part(&HangarEnvironment::m_SummaryAircraftSpawnTransf);
    }
    static HangarSummarySet* GetHangarSummarySet() { return Part(&HangarEnvironment::m_SummarySet); }
    static int hangarSlotsCount() { return instance() ? c_NumHangarSlots : 0; }
    static void SetHangarSlotWorldPosition(int i_Index, const Vector3& i_Point);
    static Vector3 GetHangarSlotWorldPosition(int i_Index);
    void Visit(Fields& v) override;

private:
    template <class T>
    static T* Part(Ref<T> HangarEnvironment::*i_Part) {
        HangarEnvironment* hangar = instance();
        return hangar ? (hangar->*i_Part).get() : nullptr;
    }
    Ref<HangarSlotsManager> m_SlotsManager;
    Ref<HangarCameraArm> m_HangarCameraArm;
    Ref<Camera> m_HangarCamera, m_ModelCamera;
    Ref<Transform> m_AircraftsAnchor, m_BuyAircraftSpawnTransf, m_UnusedAircraftSpawnTransf,
        m_SummaryAircraftSpawnTransf;
    Ref<HangarSummarySet> m_SummarySet;
    HangarLayout::Points m_HangarSlotWorldPositions;
};

} // namespace game
