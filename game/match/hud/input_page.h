// The base of the pages with which a player controls an aircraft. Their owner tells them which aircraft that is, which camera
// sees it, and whether there is anything to control; they are seen only while there is, and inside the map.
//
// A page that closes, even with an animation, has let go of everything: it writes nothing from OnClose until OnOpen.
#pragma once

#include "engine/ui/visual.h"
#include "framework/ui/page.h"
#include "game/match/cameras/vehicle_camera.h"

namespace game {

// What the pages ask the match about a player.
struct IMatchPlayers {
    struct Player {
        int level = 0;
        bool bHasWepActive = false, bHasEvasiveManeuverActive = false; // brought for this match
    };
    virtual bool GetPlayer(const std::string& i_PlayerId, Player& o_Player) const = 0;

protected:
    ~IMatchPlayers() = default;
};

class UIPage_Input : public ZoNGUIPage {
public:
    struct Place { // of one widget in a layout
        Ref<Visual> widget;
        Ref<Transform> anchor;
        void Visit(Fields& v);
    };
    struct Layout { // "Default_A_Thr2": how controls, weapons and throttle are arranged
        std::string id;
        std::vector<Place> places;
        void Visit(Fields& v);
    };

    void SetVehicleCamera(VehicleCameraComponent* i_Camera) { m_RefVehicleCamera = i_Camera; }
    void SetGameMode(IMatchPlayers* i_GameMode) { m_GameMode = i_GameMode; }
    void SetReferenceGo(SceneObject* i_Aircraft); // none: nothing to control
    void SetInputAvailable(bool i_bAvailable) {
        m_bInputAvailable = i_bAvailable;
        UpdateMainWidgetVisibility();
    }
    void SetOutOfBoundsMode(bool i_bOut) {
        m_bOutOfBoundsMode = i_bOut;
        UpdateMainWidgetVisibility();
    }
    void SetLayout(const std::string& i_LayoutId); // an unknown one changes nothing

    bool bInputAvailable() const { return m_bInputAvailable; }
    bool bOutOfBoundsMode() const { return m_bOutOfBoundsMode; }
    SceneObject* refGo() const { return m_RefGo.get(); }
    VehicleCameraComponent* refVehicleCamera() const { return m_RefVehicleCamera.get(); }
    IMatchPlayers* gameMode() const { return m_GameMode.get(); }
    void Visit(Fields& v) override;

protected:
    bool IsControlling() const { return m_bControls; } // between OnOpen and OnClose
    virtual void PreReferenceGoSet() {}                // let go of the old aircraft
    virtual void PostReferenceGoSet() {}
    virtual void OnTakeControl() {}
    virtual void OnReleaseControl() {}
    virtual void OnControl() {} // every frame meanwhile

private:
    void OnOpen() final;
    void OnTick() final;
    void OnClose() final;
    void UpdateMainWidgetVisibility();
    Ref<Visual> m_MainWidget;
    std::vector<Layout> m_Layouts;
    bool m_bInputAvailable = true, m_bOutOfBoundsMode = false, m_bControls = false;
    Ref<VehicleCameraComponent> m_RefVehicleCamera;
    Ref<SceneObject> m_RefGo;
    Ref<IMatchPlayers> m_GameMode;
};

} // namespace game
