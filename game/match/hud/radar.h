// The radar shows what is around the aircraft, seen from above, with its nose up. Whatever lies farther away than the
// radar reaches stays at its rim. The zoom button goes through the ranges.
#pragma once

#include "engine/math/curve.h"
#include "framework/ui/widgets/handles.h"
#include "game/match/hud/objective_mark.h"

namespace game {

class UIElement_RadarObject : public Component, protected UIBinder {
public:
    void SetSide(Side i_Side, const Color& i_Color); // friends are round, enemies angular
    void SetHeading(float i_Degrees);
    void SetLook(float i_Scale, float i_Alpha);
    UIElement_ObjectiveBase* pin() const { return m_Pin.get(); }
    void Visit(Fields& v) override;

private:
    Ref<Visual> m_Friend, m_Enemy;
    Ref<UIElement_ObjectiveBase> m_Pin; // of what stands on the ground
};

class UIPage_Radar : public ObjectivePage {
public:
    // Where something lies on a radar, from its middle; the offset is in the world, the heading counter-clockwise from
    // north, both as the map has them.
    struct Spot {
        Vector2 place;
        float beyond = 0; // 0..1: how far outside, of what may be outside
    };
    static Spot Place(Vector2 i_Offset, float i_Heading, float i_Radius, float i_MaxFactor, float i_HalfWidth);
    static float HeadingOf(const SceneObject* i_Object); // degrees; facing +x is 270

    float ComputeRadarRadius() const;
    void ChangeRadarRadius();
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnEnableCallback() override;
    void OnDisableCallback() override { m_WhileEnabled.Stop(); }
    void OnOpen() override {
        m_ShownRadius = -1; // the units may be others now
        UpdateRadar();
    }
    void OnTick() override;

private:
    void UpdateRadar();
    void UpdateSignals();
    void Put(UIElement_RadarObject& o_Blip, const Vector3& i_Place) const;
    std::vector<float> m_RadarRadiuses{3500, 1750, 5250};
    int32_t m_RadarRadiusIndex = 0;
    float m_RadarDefaultRadius = 3500, m_RadarRadiusMaxDistanceFactor = 1.5f, m_AvailableRadarSizeFactor = 0.94f;
    Ref<ZoNGUIButtonHandle> m_RadarButton;
    Ref<UIElement_RadarObject> m_AircraftTemplate, m_GroundTemplate,
        m_SignalTemplate; // the last: where waves will come from
    int32_t m_NumAircrafts = 32, m_NumGround = 24, m_NumSignals = 8;
    float m_DisplayNextWaveSignalThreshold = 10; // s before they come
    Curve m_OutOfRadarScaleCurve = Curve::Linear(0, 1, 1, 0.6f), m_OutOfRadarAlphaCurve = Curve::Linear(0, 1, 1, 0.5f);
    Ref<Transform> m_RadarBack; // turns with the heading
    Ref<Visual> m_RadarObjectivesRoot;
    Ref<TextLabel> m_Range;
    Color m_BossColor{1, 1, 1};
    float m_Heading = 0, m_ShownRadius = -1;
    Listening m_WhileEnabled;
    WidgetSet<UIElement_RadarObject> m_Aircrafts, m_Ground, m_Signals;
};

} // namespace game
