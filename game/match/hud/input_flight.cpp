/*
 * Turns touch widgets, keys and the tilted device into the stick, throttle and ability requests of
 * the flown aircraft. A control pass refreshes the ability buttons, hands over the stick, then the
 * throttle, then the requests, and finally runs the lesson. The stick and the lever keep their
 * values between passes, and the lever is moved by the throttle widget, the keys and the
 * aircraft's engine alike. Listeners to the aircraft have to be removed before it is exchanged,
 * because they are found through the current one.
 */
#include "game/match/hud/input_flight.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "game/common/game_input.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aircraft.h"

namespace game {

using Action = GameInput::Action;

// --- the stick ---

static Vector2 Combined(const FlightStick::Touched& t,
                        Vector2 i_Keys) { // up is back on the stick, unless it is turned around
    // The sign turns touch and keys together. With axes.y at 0.5, a gain of 1 and no keys, y
    // becomes -0.5, or 0.5 when inverted. Clamping after the sum lets a full stick and a full key
    // give 1 and not 2.
    float sign = t.bInvertY ? 1.f : -1.f;
    return {std::clamp(t.axes.x * t.gain.x + i_Keys.x, -1.f, 1.f),
            std::clamp(sign * (t.axes.y * t.gain.y + i_Keys.y), -1.f, 1.f)};
}
// Each way of steering changes z by the opposite of x, and the bounds are symmetric, so z stays
// equal to -x here.
void FlightStick::Keep() {
    m_Control = {std::clamp(m_Control.x, -1.f, 1.f), std::clamp(m_Control.y, -1.f, 1.f),
                 std::clamp(m_Control.z, -1.f, 1.f)};
}
void FlightStick::Approach(Vector2 i_Target, float i_PartAFrame) {
    // The part holds for so many frames a second; slower and faster machines come as far in the same time.
    constexpr float c_FramesASecond = 60;
    // 1 - i_PartAFrame is what remains of the distance after a sixtieth of a second; the power
    // applies it once for each sixtieth that passed. A part of 0.3 gives 0.3 at 60 frames a second
    // and 1 - 0.7 * 0.7 = 0.51 at 30, just what two of the shorter frames cover. When no time
    // passes, nothing moves.
    const float part = 1 - std::pow(1 - i_PartAFrame, c_FramesASecond * Clock::deltaTime);
    m_Control += (Vector3(i_Target.x, i_Target.y, -i_Target.x) - m_Control) * part;
    Keep();
}
void FlightStick::Joystick(const Touched& i_Touched, Vector2 i_Keys) {
    // The target is where the stick stands now, so letting go makes it zero and the control glides
    // back to the centre.
    Approach(Combined(i_Touched, i_Keys), 0.3f);
}
void FlightStick::Trackpad(const Touched& i_Touched, Vector2 i_Keys) {
    Vector2 push = Combined(i_Touched, i_Keys);
    // The push is a distance and not a position, so it is added without smoothing or frame time,
    // and no push leaves the control as it is. From 0.9 a push of 0.3 ends at 1 and not at 1.2, so
    // a push back takes effect at once.
    m_Control += {push.x, push.y, -push.x};
    Keep();
}
void FlightStick::Tilt(const Vector3& a, Vector2 i_Calibration, float i_Sensitivity) {
    // Sensitivities of 0, 0.5 and 1 give exponents of 2.5, 1.5 and 0.5. A tilt of 0.25 then
    // becomes 2 * 0.03 = 0.06 at the lowest and 2 * 0.5 = 1 at the highest.
    float exponent = Lerp(2.5f, 0.5f, i_Sensitivity);
    // The power is taken of the magnitude and the sign put back, since a negative base with a
    // fractional exponent gives no number.
    auto curve = [&](float f) { return std::copysign(2 * std::pow(std::fabs(f), exponent), f); };
    // Pitch is neutral where a.z times the first calibration value equals a.y times the second;
    // with both values equal that is where y equals z. The curve can exceed 1, which Approach
    // clamps only after its step, so a strong tilt reaches the stop sooner.
    Approach({curve(a.x), curve((a.z * i_Calibration.x - a.y * i_Calibration.y) * 0.7071f)}, 0.6f);
}

// --- the page ---

void UIPage_InputAircraftPhysics::Visit(Fields& v) {
    UIPage_Input::Visit(v);
    v("throttle", m_Throttle);
    v("roll", m_Roll);
    v("joystick", m_VirtualJoystick);
    v("trackpad", m_Trackpad);
    v("throttleUpRate", m_ThrottleUpRate);
    v("throttleDownRate", m_ThrottleDownRate);
    v("joystickRadius", m_VirtualJoystickRadius);
    v("trackpadRadius", m_TrackpadRadius);
    v("trackpadHorizontalSensitivity", m_TrackpadHorizontalSensitivityRange);
    v("trackpadVerticalSensitivity", m_TrackpadVerticalSensitivityRange);
    v("wepLockTier", m_WepLockTier);
    v("rollLockTier", m_RollLockTier);
    v("stickArrows", m_StickArrows);
    v("throttleArrows", m_ThrottleArrows);
}

static void Show(Component* i_Component, bool i_bShow) {
    if (i_Component) i_Component->object().SetActive(i_bShow);
}
void UIPage_InputAircraftPhysics::SetVirtualJoystickEnabled(bool b) {
    // The assignment stores the flag and passes it on. ReadAxes chooses the way of steering by
    // this flag, not by whether the widget is shown.
    Show(m_VirtualJoystick.get(), m_bVirtualJoystickEnabled = b);
}
void UIPage_InputAircraftPhysics::SetTrackpadEnabled(bool b) {
    Show(m_Trackpad.get(), m_bTrackpadEnabled = b);
}
void UIPage_InputAircraftPhysics::SetThrottleEnabled(bool b) {
    Show(m_Throttle.get(), b);
}
void UIPage_InputAircraftPhysics::SetRollEnabled(bool b) {
    Show(m_Roll.get(), b);
}

InputActions* UIPage_InputAircraftPhysics::raw() const {
    // Null without an aircraft or while it has no physics; callers look it up for each use and
    // skip the write when there is none.
    AircraftPhysics* physics = m_Aircraft ? m_Aircraft->aircraftPhysics() : nullptr;
    return physics ? &physics->rawActions() : nullptr;
}
void UIPage_InputAircraftPhysics::ReleaseAxes() {
    m_Stick.Release();
    // The aircraft's copy has to be zeroed as well, or it would go on flying with the last stick
    // it was given. The throttle stays as it is.
    if (InputActions* actions = raw()) actions->SetControl({});
}
void UIPage_InputAircraftPhysics::SetLever(float i_Value) { // the widget clamps, and answers with what it came to
    // With a widget, m_ActualThrottle is not written here but by OnThrottle when the widget
    // reports its value. Without one, 1.05 is stored as 1.
    if (m_Throttle)
        m_Throttle->SetThrottleValue(i_Value);
    else
        m_ActualThrottle = Clamp01(i_Value);
}
void UIPage_InputAircraftPhysics::FollowAircraft(bool i_bFollow) {
    AircraftPhysics* physics = m_Aircraft ? m_Aircraft->aircraftPhysics() : nullptr;
    // The lever starts where the engine stands, so taking over does not change the speed. With no
    // physics to ask, it goes to full.
    if (i_bFollow) SetLever(physics ? physics->aircraftState().simulation.actualThrottle : 1);
    if (!physics) return;
    auto& changed = physics->aircraftState().onActualThrottleChangedEvent();
    if (i_bFollow)
        changed.Subscribe(this, &UIPage_InputAircraftPhysics::SetLever);
    else
        changed.Unsubscribe(this, &UIPage_InputAircraftPhysics::SetLever);
}

void UIPage_InputAircraftPhysics::OnTakeControl() {
    const FlightInputMethod method = InputUtility::FlightMethod();
    // If neither of the two is enabled, fingers steer by tilting.
    SetVirtualJoystickEnabled(method == FlightInputMethod::VirtualJoystick);
    SetTrackpadEnabled(method == FlightInputMethod::Trackpad);
    // The lesson is for a client's first battle only. None is final, as nothing sets the lesson
    // back, while a lesson that was interrupted goes on where it stopped.
    if (!client() || playedBattles() > 0) m_Lesson = Lesson::None;
    m_bVirtualJoystickInvertY = m_bTrackpadInvertY = GameOptions::option_bFlightInputInvertYMain();
    // Has to be subscribed before FollowAircraft sets the lever below, or the widget's answer
    // would be missed and m_ActualThrottle would keep its old value.
    if (m_Throttle) m_Throttle->onThrottleValueChanged().Subscribe(this, &UIPage_InputAircraftPhysics::OnThrottle);
    if (m_Throttle) m_Throttle->onWepRequested().Subscribe(this, &UIPage_InputAircraftPhysics::OnWepRequested);
    if (m_Roll) m_Roll->onRequested().Subscribe(this, &UIPage_InputAircraftPhysics::OnRollRequested);
    FollowAircraft(true);
}
void UIPage_InputAircraftPhysics::OnReleaseControl() {
    FollowAircraft(false);
    ReleaseAxes();
    // A press not yet passed on is dropped, so that it does not take effect when control is taken
    // again.
    m_bWepRequested = m_bRollManeuverRequested = false;
    if (m_Throttle) m_Throttle->onThrottleValueChanged().Unsubscribe(this, &UIPage_InputAircraftPhysics::OnThrottle);
    if (m_Throttle) m_Throttle->onWepRequested().Unsubscribe(this, &UIPage_InputAircraftPhysics::OnWepRequested);
    if (m_Roll) m_Roll->onRequested().Unsubscribe(this, &UIPage_InputAircraftPhysics::OnRollRequested);
}
void UIPage_InputAircraftPhysics::OnDestroyCallback() {
    if (IsControlling()) {
        // The aircraft may outlive the page, and its event would then call a page that is gone.
        FollowAircraft(false);
        ReleaseAxes();
    }
}
void UIPage_InputAircraftPhysics::PreReferenceGoSet() {
    if (IsControlling()) {
        // m_Aircraft is still the old one here, the one whose event holds the listener.
        // PostReferenceGoSet replaces it and follows the new one.
        FollowAircraft(false);
        ReleaseAxes();
    }
}
void UIPage_InputAircraftPhysics::PostReferenceGoSet() {
    m_Aircraft = refGo() ? refGo()->GetComponent<Aircraft>() : nullptr;
    if (IsControlling()) FollowAircraft(true);
    UpdateAbilities();
}

void UIPage_InputAircraftPhysics::OnControl() {
    // Kept for Teach, which compares it with the lever after ReadThrottle to see which way it
    // moved.
    const float throttle = m_ActualThrottle;
    UpdateAbilities();
    ReadAxes();
    if (InputActions* actions = raw()) actions->SetControl(m_Stick.control());
    ReadThrottle();
    if (InputActions* actions = raw()) actions->SetThrottle(m_ActualThrottle);
    PassRequests();
    Teach(throttle);
}

// First the stick, until he has moved it all ways, then the throttle. Who has begun to understand may leave the rest.
void UIPage_InputAircraftPhysics::Teach(float i_ThrottleBefore) {
    constexpr float c_Patience = 12; // s
    SetVirtualJoystickAlwaysVisible(m_Lesson == Lesson::Stick && Input::device() == InputDevice::Finger);
    // Shown or hidden before the return below, so that the arrows also vanish once the lessons are
    // over.
    for (const auto& arrows : m_StickArrows)
        if (arrows) arrows->SetVisible(m_Lesson == Lesson::Stick);
    for (const auto& arrows : m_ThrottleArrows)
        if (arrows) arrows->SetVisible(m_Lesson == Lesson::Throttle);
    if (m_Lesson == Lesson::None) return;
    // The same sign as in Combined, applied again to undo it: a hand pushed fully up gives a
    // control y of -1, and -1 * -1 = 1 is up for the arrows in both settings.
    const float up = m_bVirtualJoystickInvertY ? 1.f : -1.f;
    const float moved = m_ActualThrottle - i_ThrottleBefore;
    // For the throttle only the direction counts: from 0.5 to 0.52 is a full 1 upwards. At the
    // stop the lever cannot move, so there the key itself is taken.
    const Vector2 hand = m_Lesson == Lesson::Stick ? Vector2(m_Stick.control().x, up * m_Stick.control().y)
                         : moved != 0
                             ? Vector2(0, std::copysign(1.f, moved))
                             : Vector2(0, GameInput::GetAxis(Action::ThrottleUp)); // also when it is open already
    // Every arrow has to be learnt, while a single one suffices to have begun. A lesson without
    // arrows counts as learnt and is passed over at once. The time runs from the first sign of
    // understanding for the stick, and from the start for the throttle.
    bool bLearnt = true, bHasBegun = m_Lesson == Lesson::Throttle;
    for (const auto& arrows : m_Lesson == Lesson::Stick ? m_StickArrows : m_ThrottleArrows) {
        if (!arrows) continue;
        arrows->Teach(hand);
        bLearnt &= arrows->IsLearnt();
        bHasBegun |= arrows->HasBegun();
    }
    if (bHasBegun) m_LessonTime += Clock::deltaTime;
    const bool bLeftSlow = m_Lesson == Lesson::Throttle && m_ActualThrottle < 1; // he has to know the way back
    // After 12 s a half-learnt lesson ends, except when the throttle stands below 1: at 0.6 it
    // goes on until the lever is fully open or all arrows are learnt.
    if (!bLearnt && (m_LessonTime < c_Patience || bLeftSlow)) return;
    // Relies on the order of the enum: Stick, Throttle, None.
    m_Lesson = Lesson(int(m_Lesson) + 1);
    m_LessonTime = 0;
}

void UIPage_InputAircraftPhysics::ReadAxes() {
    // The stick jumps to zero here instead of gliding back, and OnControl hands that zero to the
    // aircraft. The throttle is still read.
    if (!bInputAvailable() || bOutOfBoundsMode()) return m_Stick.Release();
    float sensitivity = Clamp01(GameOptions::option_SensitivityMain());
    Vector2 keys = GameInput::GetVector2(Action::Move);
    if (m_VirtualJoystick) {
        m_VirtualJoystick->SetRadius(m_VirtualJoystickRadius);
        m_VirtualJoystick->SetHorizontalLinearity(Lerp(2, 0.5f, sensitivity));
        m_VirtualJoystick->SetVerticalLinearity(Lerp(2, 0.5f, sensitivity));
    }
    if (m_Trackpad) m_Trackpad->SetRadius(m_TrackpadRadius);
    FlightStick::Touched touched;
    // The other two ways are for hands that hold the device: a pad would add up what keys say, and tilting ignores them.
    if (m_bVirtualJoystickEnabled || Input::device() != InputDevice::Finger) {
        // Without the widget the axes stay zero and the keys steer alone.
        if (m_VirtualJoystick)
            touched.axes = {m_VirtualJoystick->outHorizontalAxis(), m_VirtualJoystick->outVerticalAxis()};
        touched.bInvertY = m_bVirtualJoystickInvertY;
        m_Stick.Joystick(touched, keys);
    } else if (m_bTrackpadEnabled) {
        if (m_Trackpad) touched.axes = {m_Trackpad->deltaHorizontal(), m_Trackpad->deltaVertical()};
        // x of the range is the gain at sensitivity 0 and y the one at 1; a range of 0.5 to 1.5
        // gives 1 in the middle.
        auto gain = [&](Vector2 i_Range) { return Lerp(i_Range.x, i_Range.y, sensitivity); };
        touched.gain = {gain(m_TrackpadHorizontalSensitivityRange), gain(m_TrackpadVerticalSensitivityRange)};
        touched.bInvertY = m_bTrackpadInvertY;
        m_Stick.Trackpad(touched, keys);
    } else
        m_Stick.Tilt(Input::acceleration(),
                     {GameOptions::option_CalibrationXMain(), GameOptions::option_CalibrationYMain()}, sensitivity);
}
void UIPage_InputAircraftPhysics::ReadThrottle() {
    // The rates are per second: a full press at rate 1 moves the lever by 0.02 in a frame of 0.02
    // s. Both keys at equal rates cancel out.
    float change = GameInput::GetAxis(Action::ThrottleUp) * m_ThrottleUpRate -
                   GameInput::GetAxis(Action::ThrottleDown) * m_ThrottleDownRate;
    SetLever(m_ActualThrottle + change * Clock::deltaTime);
}
void UIPage_InputAircraftPhysics::PassRequests() { // what nobody can take is forgotten
    bool bWep = std::exchange(m_bWepRequested, false) | GameInput::GetButtonDown(Action::WEP);
    bool bRoll = std::exchange(m_bRollManeuverRequested, false) | GameInput::GetButtonDown(Action::Roll);
    InputActions* actions = raw();
    if (!actions) return;
    // Or-ed in and not assigned, since several frames can pass before a physics step takes the
    // request, and a frame without a press must not erase it.
    actions->bWepRequested |= bWep;
    actions->bRollManeuverRequested |= bRoll;
}

void UIPage_InputAircraftPhysics::UpdateAbilities() {
    const Pilot player = GetPilot();
    const AircraftValues::InputExtra extra = m_Aircraft && m_Aircraft->aircraftPhysics()
                                                 ? m_Aircraft->aircraftPhysics()->aircraftState().inputExtra
                                                 : AircraftValues::InputExtra();
    // With a lock tier of 5, a player of level 3 sees the ability locked, or not at all if it is
    // marked active for him. At level 5 it shows unlocked but idle until it is marked active, and
    // only then do availability and cooldown count. An aircraft that lacks the ability shows
    // nothing.
    auto state = [&](bool i_bHas, int i_LockTier, bool i_bBrought, bool i_bAvailable, bool i_bActive,
                     float i_Cooldown) -> AbilityState {
        bool bLocked = player.level < i_LockTier;
        if (!i_bHas || (bLocked && i_bBrought)) return {};
        if (bLocked || !i_bBrought) return {.bVisible = true, .bLocked = bLocked};
        return {true, false, true, i_bAvailable, i_bActive, i_Cooldown};
    };
    if (m_Throttle) {
        auto* wep = m_Aircraft ? m_Aircraft->wepNetwork() : nullptr;
        // Emergency power is passed as available at all times and differs only by its cooldown,
        // whereas the roll below asks its network state and is unavailable without one.
        m_Throttle->SetWep(state(m_Aircraft && m_Aircraft->IsSupportingWep(), m_WepLockTier, player.bHasWepActive, true,
                                 extra.bWepActive, wep ? wep->timers.rests : 0));
    }
    if (m_Roll) {
        auto* roll = m_Aircraft ? m_Aircraft->rollNetwork() : nullptr;
        m_Roll->SetState(state(m_Aircraft && m_Aircraft->IsSupportingEvasiveManeuver(), m_RollLockTier,
                               player.bHasEvasiveManeuverActive, roll && roll->bIsAvailable(), extra.bRollActive,
                               roll ? roll->timers.rests : 0));
    }
}

} // namespace game

template struct engine::Class<game::UIPage_InputAircraftPhysics>;
