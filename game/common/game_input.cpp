/*
 * Gives actions their names, keeps the touches of past frames, and chooses control method and
 * layout from the options and the device. InputHelper adds at most one entry a frame, either from
 * its update or from the first question asked in that frame, and readers remove what they have
 * used. A frame index is a position in this list, not a frame number, so it shifts when entries
 * go. InputUtility reads the player's wishes from GameOptions and writes the calibration back
 * there.
 */
#include "game/common/game_input.h"

#include "engine/objects/loop.h"
#include "engine/time/clock.h"
#include "game/common/game_options.h"

#include <iterator>

namespace game {

std::string_view GameInput::GetActionNameByIndex(int i_Index) {
    // The position is the value of the Action, and None has the empty name: Roll is 5 and finds
    // "Gameplay/Roll".
    static constexpr std::string_view s_ActionNames[] = {"",
                                                         "Gameplay/Move",
                                                         "Gameplay/ThrottleUp",
                                                         "Gameplay/ThrottleDown",
                                                         "Gameplay/WEP",
                                                         "Gameplay/Roll",
                                                         "Gameplay/MachineGunFire",
                                                         "Gameplay/ArmamentLaunch",
                                                         "Gameplay/ArmamentPrev",
                                                         "Gameplay/ArmamentNext",
                                                         "Gameplay/CameraMove",
                                                         "Gameplay/CameraSwitch",
                                                         "Gameplay/RadarZoom"};
    static_assert(std::size(s_ActionNames) == actionCount);
    return i_Index >= 0 && i_Index < actionCount ? s_ActionNames[i_Index] : "";
}

void InputHelper::SetInputAllowed(bool i_bAllowed) {
    // Only a real change clears the list; setting the same value again keeps the collected
    // touches.
    if (std::exchange(m_bInputAllowed, i_bAllowed) != i_bAllowed) ConsumeAll();
}
void InputHelper::Collect() {
    // The frame is noted only while input is allowed, because the exchange is not reached
    // otherwise. A second call in the same frame finds its own number and leaves.
    if (!m_bInputAllowed || std::exchange(m_LastFrame, Clock::frame) == Clock::frame) return;
    // Ten seconds at 60 frames a second.
    constexpr size_t c_Most = 600; // nobody has looked for ten seconds: the oldest go
    if (m_Frames.size() >= c_Most) m_Frames.erase(m_Frames.begin());
    m_Frames.push_back({Clock::frame, Input::touches()});
}
int InputHelper::frameCount() {
    Collect();
    return int(m_Frames.size());
}
const InputHelper::Frame* InputHelper::At(int i_FrameIndex) {
    // Collecting comes before the range check, since it can add an entry or drop the oldest. The
    // pointer leads into m_Frames and is good only until that list changes.
    Collect();
    return m_bInputAllowed && i_FrameIndex >= 0 && i_FrameIndex < int(m_Frames.size()) ? &m_Frames[size_t(i_FrameIndex)]
                                                                                       : nullptr;
}
int InputHelper::GetFrameTouchCount(int i_FrameIndex, int* o_Frame) {
    const Frame* frame = At(i_FrameIndex);
    // The frame number is 0 when there is no such entry; the count of 0 alone could also mean a
    // frame without touches.
    if (o_Frame) *o_Frame = frame ? int(frame->number) : 0;
    return frame ? int(frame->touches.size()) : 0;
}
bool InputHelper::TryGetTouch(int i_FrameIndex, int i_TouchIndex, Touch& o_Touch, int* o_Frame) {
    o_Touch = {};
    int count = GetFrameTouchCount(i_FrameIndex, o_Frame);
    if (i_TouchIndex < 0 || i_TouchIndex >= count) return false;
    // The frame index needs no check of its own: a missing frame has count 0 and has failed above.
    o_Touch = m_Frames[size_t(i_FrameIndex)].touches[size_t(i_TouchIndex)];
    return true;
}
void InputHelper::Consume(int i_FrameIndex) {
    // Later entries move down by one, so after Consume(0) the next frame is at 0 again. A loop
    // that counts upwards while consuming would skip entries.
    if (At(i_FrameIndex)) m_Frames.erase(m_Frames.begin() + i_FrameIndex);
}

bool InputUtility::HasTilt() {
    static bool s_bHasLeaned = false;
    // Registers the reset once, on the first call; without it the flag would carry over into the
    // next run.
    static const bool s_bResets = (Loop::AtReset([] { s_bHasLeaned = false; }), true);
    (void)s_bResets;
    // One reading other than exactly flat is enough, and the flag then stays set until the reset.
    return s_bHasLeaned |= Input::acceleration() != Vector3(0, 0, -1); // a sensor never says that it lies quite flat
}
FlightInputMethod InputUtility::FlightMethod() {
    const FlightInputMethod wish = GameOptions::option_FlightInputMethodMain();
    // Only the answer changes, not the stored option, so the wish takes effect as soon as the
    // device has leaned.
    return wish == FlightInputMethod::Accelerometer && !HasTilt() ? FlightInputMethod::VirtualJoystick : wish;
}
std::string InputUtility::SelectLayout() {
    return SelectLayout(GameOptions::option_bUseAltInputLayoutMain(), GameOptions::option_bUseAltWeaponLayoutMain(),
                        GameOptions::option_bUseAltThrottleLayoutMain());
}
std::string InputUtility::SelectLayout(bool i_bUseAltInputLayout, bool i_bUseAltWeaponLayout,
                                       bool i_bUseAltThrottleLayout) {
    return std::string(i_bUseAltInputLayout ? "Alternative" : "Default") + (i_bUseAltWeaponLayout ? "_B" : "_A") +
           (i_bUseAltThrottleLayout ? "_Thr2" : "_Thr1");
}
void InputUtility::UpdateCalibration() {
    Vector3 a = Input::acceleration();
    // The angle in degrees, 57.29578 being 180 divided by pi. Lying flat, (0, 0, -1), gives 0;
    // standing upright, (0, -1, 0), gives -90.
    GameOptions::Set_AccelerometerZeroPitchMain(std::atan2(a.y, -a.z) * 57.29578f);
    // A sideways share of 0.05 gives -4.5 degrees; from about 0.078 on the limit of 7 holds.
    GameOptions::Set_AccelerometerZeroYawMain(Clamp(a.x * -90, -7, 7));
    GameOptions::Set_CalibrationXMain(a.y);
    GameOptions::Set_CalibrationYMain(a.z);
    // Saved once after all four values, not after each.
    GameOptions::SaveMain();
}

} // namespace game

template struct engine::Class<game::InputHelper>;
