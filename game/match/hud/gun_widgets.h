// The player's trigger, and what is seen of the guns: a slot for each fixed one with its heat, its rounds and the seconds it
// rests, and a row for each turret, which aims and fires by itself.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/math/gradient.h"
#include "engine/ui/basic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/match/combat/guns/guns.h"

namespace game {

float HeatOf(const Gun& i_Gun);     // 0..1; while it cools down, what is left of that
bool AreAllHot(const Guns& i_Guns); // that the pilot fires himself: none can fire

class UIElement_Gun : public Component, protected UIBinder {
public:
    void SetReferenceMachineGun(Gun* i_Gun) {
        m_ReferenceGun = i_Gun;
        RefreshData();
    }
    void RefreshData();
    void Visit(Fields& v) override;

private:
    Ref<Gun> m_ReferenceGun;
    Ref<Visual> m_SlotIn;
    Ref<UIBasicSprite> m_SlotOut; // as full as the gun is hot
    Vector2 m_SlotOutFillRange{0, 1};
    Gradient m_SlotOutFillGradient;
    Ref<SceneObject> m_OneLabelLayout, m_TwoLabelsLayout;
    Ref<TextLabel> m_CaliberLabel, m_MagazineLabel, m_TimerLabel;
    Color m_DefaultSlotInColor, m_RechargingSlotInColor, m_CooldownSlotInColor;
};

class UIElement_Guns : public Component, protected UIBinder {
public:
    void SetGuns(Guns* i_Guns);
    void SetVisible(bool i_bVisible); // hidden it fires nothing
    bool bVisible() const { return m_bVisible; }
    void ClearActions();
    void UpdateHUD();
    void Tick();
    bool GetFireAllRequested() const;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnFirePressed(SceneObject&, bool i_bPressed);
    void TellWhenJammed(); // by a sound: the trigger is pressed, and no gun can fire
    Ref<SceneObject> m_Content;
    Ref<PushButton> m_FireAllButton;
    std::vector<Ref<UIElement_Gun>> m_GunSlots;
    Ref<AudioClip> m_GunJammed;
    Ref<AudioMixerGroup> m_MixerGroup;
    Ref<AudioSource> m_AudioSource;
    Ref<Guns> m_Guns;
    bool m_bVisible = true;
};

class UIElement_TurretSlot : public Component, protected UIBinder {
public:
    void Show(const Gun* i_Turret, const Color& i_Color); // none: hidden
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Id, m_Caliber, m_Bullets;
    Ref<Visual> m_Background;
};
class UIElement_Turrets : public Component, protected UIBinder {
public:
    void SetGuns(Guns* i_Guns) {
        m_Guns = i_Guns;
        UpdateHUD();
    }
    void SetVisible(bool i_bVisible) { BindActive(m_Content, i_bVisible); }
    void ClearActions();
    void UpdateHUD();
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_Content;
    Ref<FlowTable> m_TurretsTable;
    std::vector<Ref<UIElement_TurretSlot>> m_Turrets;
    Color m_ColorDefault, m_ColorFiring, m_ColorRecharging, m_ColorCooldown;
    Ref<Guns> m_Guns;
    int m_Shown = -1;
};

class UIElement_GunsPrecision
    : public Component,
      protected UIBinder { // a marker that shrinks and changes colour as more bullets would hit
public:
    void SetVisible(bool i_bVisible) { BindActive(m_Root, i_bVisible); }
    void SetMinPrecision(float i_Precision) { m_MinPrecision = Clamp01(i_Precision); }
    void SetCurrentPrecision(float i_Precision);
    float currentPrecision() const { return m_CurrentPrecision; }
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_Root;
    Ref<Transform> m_ScaleTransform;
    Vector2 m_ScaleRange{1, 0.1f}, m_PrecisionColorRange{0, 1};
    std::vector<Ref<Visual>> m_ColoredWidgets;
    Color m_MinPrecisionColor, m_MaxPrecisionColor;
    float m_MinPrecision = 0, m_CurrentPrecision = 0;
};

// The button that leads to the closer camera and back.
class UIElement_CameraZoom : public Component, protected UIBinder {
public:
    void SetVisible(bool i_bVisible) {
        BindActive(m_Content, m_bContentActive = i_bVisible);
    } // else its key does nothing
    void SetFocusIn(bool i_bZoomedIn) {
        BindActive(m_FocusOut, i_bZoomedIn);
        BindActive(m_FocusIn, !i_bZoomedIn);
    }
    auto& onToggleCameraRequestedEvent() { return m_OnToggleCameraRequestedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override {
        SetFocusIn(false);
        SetVisible(true);
    }
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void OnClick() { m_OnToggleCameraRequestedEvent.Raise(); }
    Ref<SceneObject> m_Content, m_FocusIn, m_FocusOut;
    Ref<ZoNGUIButtonHandle> m_ButtonHandle;
    bool m_bContentActive = true;
    Event<> m_OnToggleCameraRequestedEvent;
};

} // namespace game
