// This page warns of those who are about to shoot at the player, or have just hit him: arcs around the middle of the
// screen, which turn with the view. One that has hit is red for a moment, with his name.
#pragma once

#include "engine/ui/visual.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/hud/hud_page.h"

namespace game {

class UIElement_ThreatMarker : public Component, protected UIBinder {
public:
    enum class ThreatType : int32_t { None, Aircraft, Unit, Flak };
    void SetVisible(bool i_bVisible) { m_bVisible = i_bVisible; }
    void Highlight(const std::string& i_Name);
    void SetAngle(float i_Radians); // to the right of where one looks
    void SetThreatType(ThreatType i_Type);
    void Clear();
    void Step(float i_DeltaTime);
    std::vector<Ref<Visual>> signs() const { return {m_Name, m_AircraftIcon, m_UnitIcon, m_FlakIcon}; }
    void KeepNameOff(std::vector<Rect>& io_Taken); // the names that are shown; over one of them it is hidden
    bool bIsVisible() const { return m_CurrentAlpha > 0; }
    void Visit(Fields& v) override;

private:
    void Show();
    void ShowName();
    Ref<Visual> m_Root, m_Arc;
    Ref<TextLabel> m_Name;    // upright, outside of the arc
    float m_NameRadius = 214; // units
    float m_Angle = 0;
    Ref<Visual> m_AircraftIcon, m_UnitIcon, m_FlakIcon;
    float m_FadeInTime = 2, m_FadeOutTime = 2, m_HighlightDuration = 2, m_ColorBlendTime = 1; // s
    Color m_DefaultColor, m_FiringColor{1, 0, 0};
    bool m_bVisible = false;
    float m_HighlightTimer = 0, m_CurrentAlpha = 0, m_CurrentColorBlendFactor = 0;
};

class UIPage_ThreatMarkers : public HudPage {
public:
    static constexpr int c_NumMakers = 8;
    static constexpr float c_Angle = 10, c_Tolerance = 1.2f; // degrees of a cone of fire; of the guns' range
    // In radians, to the right of a direction; the height does not count.
    static float AngleTo(const Vector3& i_Ahead, const Vector3& i_Offset);
    int shownCount() const;
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnReferencesChanged() override;
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override;

private:
    struct Threat { // keeps its marker until that has faded away, also when it is gone itself
        Ref<SceneObject> object;
        UIElement_ThreatMarker* marker = nullptr;
        bool bCurrent = false;
    };
    bool IsThreat(const Aircraft& i_Aircraft) const;
    bool IsThreat(const Unit& i_Unit) const;
    UIElement_ThreatMarker* ShowMarkerFor(SceneObject& i_Object);
    void OnEntityDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                         const EntityDamagedEventParams& i_Params);
    void Listen();
    void Clear();
    Ref<UIElement_ThreatMarker> m_MarkerTemplate;
    std::vector<Ref<UIElement_ThreatMarker>> m_Markers;
    std::vector<Threat> m_Threats;
    bool m_bOpened = false;
    Listening m_WhileOpen;
};

} // namespace game
