// The base of the pages with which a player controls an aircraft: his own, and no other that the camera may follow. They are
// seen only while there is one, and inside the map.
//
// A page that closes, even with an animation, has let go of everything: it writes nothing from OnClose until OnOpen.
#pragma once

#include "engine/input/input.h"
#include "engine/ui/visual.h"
#include "game/match/rules/match_page.h"

namespace game {

class UIPage_Input : public MatchPage {
public:
    struct Place { // of one widget in a layout
        Ref<Visual> widget;
        Ref<Transform> anchor;
        void Visit(Fields& v);
    };
    // "Default_A_Thr2" says how controls, weapons and throttle are arranged. What depends on fewer of them stands under those
    // words alone: "Default", "Default_Thr2".
    struct Layout {
        std::string id;
        std::vector<Place> places;
        void Visit(Fields& v);
    };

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
    void Visit(Fields& v) override;

protected:
    struct Pilot {
        int level = 1;
        bool bHasWepActive = true, bHasEvasiveManeuverActive = true; // brought for this match; a free flight has all
    };
    Pilot GetPilot() const;
    SceneObject* refGo() const { return m_RefGo.get(); } // what there is to control
    bool IsControlling() const { return m_bControls; }   // between OnOpen and OnClose
    virtual void PreReferenceGoSet() {}                  // let go of the old aircraft
    virtual void PostReferenceGoSet() {}
    virtual void OnTakeControl() {}
    virtual void OnReleaseControl() {}
    virtual void OnControl() {} // every frame meanwhile

private:
    void OnReferencesChanged() final;
    void OnOpen() final;
    void OnTick() final;
    void OnClose() final;
    void UpdateMainWidgetVisibility();
    void ArrangeFor(InputDevice i_Device); // chips for keys, for fingers buttons as the player likes them
    InputDevice m_Device = InputDevice::Finger;
    Ref<Visual> m_MainWidget;
    std::vector<Layout> m_Layouts;
    bool m_bInputAvailable = true, m_bOutOfBoundsMode = false, m_bControls = false;
    Ref<SceneObject> m_RefGo;
};

} // namespace game
