// The warnings tell the pilot what he must know at once, and what to do about it: one warning at a time, the worst
// first.
#pragma once

#include "engine/ui/label.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/hud/hud_page.h"

namespace game {

class AircraftPhysics;

enum class FlightWarning : int32_t { None, AutoPilot, Ground, OutOfBounds, TooHigh, Stall, GunReload, GunOverheat };

class UIPage_Warnings : public HudPage {
public:
    static FlightWarning GunWarning(const Guns::Readiness& i_Guns); // only when none of them can fire
    // From the middle of the combat area. Who is on his way back is not warned, but for the height.
    struct Bounds {
        float horizontal = 0, vertical = 0;
    };
    static FlightWarning PlaceWarning(const Vector3& i_FromCenter, const Vector3& i_Ahead, Bounds i_Bounds);
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnOpen() override { OnTick(); }
    void OnTick() override;

private:
    FlightWarning Choose() const;
    bool IsGroundAhead(const AircraftPhysics& i_Physics) const;
    float m_Threshold = 0.9f;  // of the way to where the autopilot takes over
    float m_GroundTime = 3.5f; // s ahead: as long as the alarm that he hears
    Ref<SceneObject> m_Panel;
    Ref<TextLabel> m_TitleLabel, m_MessageLabel;
    Color m_Color{1, 0, 0}, m_GunsColor{1, 0, 0};
};

} // namespace game
