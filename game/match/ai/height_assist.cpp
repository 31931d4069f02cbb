#include "game/match/ai/height_assist.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/common/game_options.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/aircraft/aircraft.h"

namespace game {

void AircraftHeightAssist::Visit(Fields& v) {
    AircraftAssist::Visit(v);
    v("recovery", m_Recovery);
    v("lastRecovery", m_LastRecovery);
}
void AircraftHeightAssist::OnCreated() {
    m_Physics = GetComponent<AircraftPhysics>();
    m_AimAssist = GetComponent<AircraftAimAssist>();
}
void AircraftHeightAssist::Help(const Aircraft* i_Aircraft, int i_PlayerLevel) {
    const AircraftAssists* assists = i_Aircraft ? i_Aircraft->assists() : nullptr;
    auto* assist = assists ? assists->GetAssistByType<AircraftHeightAssist>() : nullptr;
    if (!assist) return;
    assist->m_bBeginner = i_PlayerLevel <= 1;
    assist->m_AutoPilot.Init(&assist->object(), assist->m_bBeginner ? assist->m_Recovery : assist->m_LastRecovery);
    const bool bPullsUp = GameOptions::option_AutoAimEnabledMain(); // who wants no help flies alone
    assist->SetAssistIntensity(assist->m_bBeginner || bPullsUp ? 1 : 0);
}

Vector3 AircraftHeightAssist::TurnLevel(const Vector3& i_Control) const {
    constexpr float c_Gentle = 0.25f, c_Hard = 0.6f; // of the stick's way aside
    const float part = Clamp01((std::abs(i_Control.x) - c_Gentle) / (c_Hard - c_Gentle));
    if (part == 0) return i_Control;
    // It pulls as hard as it can, and the bank says where that leads: less of it, and the nose comes up.
    const Vector3 nose = transform().forward();
    const float rise = Cross(m_Physics->aircraftRigidBody().angularVelocity(), nose).y; // of the nose, a second
    constexpr float c_Bank = 0.9f, c_Firmly = 3, c_Calmly = 2, c_Begins = 0.5f;
    const float bank = Clamp(c_Bank + c_Firmly * nose.y + c_Calmly * rise, 0, 1); // its sine
    const float banked =
        Clamp01((transform().right().y * std::copysign(1.f, i_Control.z) - c_Begins) / (c_Bank - c_Begins));
    constexpr float c_Full = 0.5f; // the flight model takes no more of a stick than that
    const Vector3 turn(0, -c_Full * banked, std::copysign(c_Full * bank, i_Control.z));
    return i_Control + (turn - i_Control) * part;
}

void AircraftHeightAssist::Run(float i_DeltaTime, const Wishes&, Wishes& io_Wishes) {
    if (!bAssistEnabled() || !m_Physics || m_Physics->aircraftState().inputExtra.bRollActive) return;
    const bool bAims = m_AimAssist && m_AimAssist->bAimActive();
    if (!bAims && m_bBeginner) io_Wishes.physics.SetControl(TurnLevel(io_Wishes.physics.control()));

    AircraftAutoPilotInput ahead;
    ahead.targetPosition = transform().position() + transform().forward() * 1000;
    AircraftAutoPilotOutput recovery;
    m_AutoPilot.Run(i_DeltaTime, ahead, recovery);
    if (m_AutoPilot.isRecovering()) io_Wishes.physics.SetControl(recovery.axes);
}

} // namespace game

template struct engine::Class<game::AircraftHeightAssist>;
