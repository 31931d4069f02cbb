// The alarms let the pilot hear what he does not see yet: he flies into the ground, his engine burns, somebody sits
// behind him. The worst is heard first, and none of them without a pause.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/match/hud/hud_page.h"

namespace game {

class UIPage_PilotAlarms : public HudPage {
public:
    // Will a body with this motion meet the surface that soon? Who pulls out in time hears no more of it.
    static bool IsGroundAhead(const Vector3& i_Position, const Vector3& i_Velocity, const Vector3& i_Acceleration,
                              float i_Seconds);
    // Behind the first, near, and with its nose on him.
    static bool IsOnTail(const Transform& i_Prey, const Transform& i_Hunter, float i_Distance);
    void Visit(Fields& v) override;

protected:
    void OnTick() override;

private:
    struct Alarm {
        Ref<AudioClip> clip;
        float pause = 5; // s from one to the next
        float wait = 0;
        void Visit(Fields& v);
    };
    bool Hear(Alarm& io_Alarm, bool i_bDanger); // true while it is in the pilot's ears
    bool IsHunted(const Aircraft& i_Own) const;
    Ref<AudioSource> m_Source;
    Alarm m_Ground{.pause = 1}, m_Fire{.pause = 12}, m_Tail{.pause = 6};
    float m_GroundTime = 3.5f;  // s ahead
    float m_FireHealth = 0.3f;  // of the engines: below it they burn
    float m_TailDistance = 450; // m
    float m_TailTime = 0.7f;    // s that he has to stay there: who only crosses is none
    float m_Hunted = 0;
};

} // namespace game
