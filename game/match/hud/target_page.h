// The sight shows where the guns point, and how they are: it lies where their bullets meet, an arc around it for each
// gun shows its heat. It changes its colour when the aim assistance holds a target, or an enemy on the ground is before
// the guns.
#pragma once

#include "engine/math/gradient.h"
#include "engine/ui/basic_sprite.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/hud/gun_widgets.h"
#include "game/match/hud/hud_page.h"

namespace game {

class AircraftAimAssist;

class UIElement_Target_OverheatFeedback : public Component {
public:
    void SetReferenceMachineGun(Gun* i_Gun);
    void UpdateHUD();
    void Visit(Fields& v) override;

private:
    Ref<Gun> m_ReferenceGun;
    Ref<UIBasicSprite> m_Feedback_Front;
    Vector2 m_FillRange{0, 1}; // cold, hot
    Gradient m_Gradient;
};

class UIPage_Target : public HudPage {
public:
    void SetGunsPrecisionEnabled(bool i_bEnabled) { m_bGunsPrecisionEnabled = i_bEnabled; }
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnReferencesChanged() override;
    void OnOpen() override { Refresh(); }
    void OnLateTick() override { Refresh(); } // the camera stands where it will be drawn from

private:
    void Refresh();
    bool UpdatePosition();
    void UpdateColor();
    void UpdateGunsPrecision();
    bool IsAimingToOpponentUnit() const;

    Ref<Visual> m_Content, m_TargetSprite;
    Color m_AutoAimColor{1, 0, 0}, m_UnitColor{1, 0, 0}, m_OriginalColor;
    std::vector<Ref<UIElement_Target_OverheatFeedback>> m_OverheatFeedbacks; // in the order of the guns
    Ref<UIElement_GunsPrecision> m_GunsPrecision;
    float m_FallbackPredictionTime = 4; // s
    bool m_bGunsPrecisionEnabled = false, m_bColorCanChangeWithoutAutoAim = true;
    Ref<Guns> m_Guns;
    Ref<AircraftAimAssist> m_AimAssist;
};

} // namespace game
