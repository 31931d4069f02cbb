// These records are what the autopilot is asked for, what it answers, and how it is tuned.
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/asset.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

#include <algorithm>

namespace game {

enum class AircraftAutoPilotTargetType : int32_t {
    None,
    Static,
    Dynamic // it moves: a weak pilot follows it more slowly
};

struct AircraftAutoPilotWish {
    AircraftAutoPilotTargetType targetType = AircraftAutoPilotTargetType::None;
    Vector3 targetPosition;    // to fly at, in the world
    float idealSpeed = 0;      // m/s; the largest float is full throttle
    bool shouldEvade = false;  // by an evasive roll
    bool shouldUseWEP = false; // emergency power
    bool shouldFire = false;   // the machine guns
    int armamentToUse = -1;    // to launch now
};

// Written by the tasks of a tree. What a task does not say stays as the one before left it.
struct AircraftAutoPilotStrategy : AircraftAutoPilotWish {
    void Clear() { // emergency power goes on
        bool bWep = shouldUseWEP;
        *this = {};
        shouldUseWEP = bWep;
    }
};
struct AircraftAutoPilotInput : AircraftAutoPilotWish {
    void Clear() { *this = {}; }
    void CopyFrom(const AircraftAutoPilotStrategy& i_Strategy) {
        static_cast<AircraftAutoPilotWish&>(*this) = i_Strategy;
    }
};

class AircraftAutoPilotOutput {
public:
    Vector3 axes; // yaw, pitch and roll, -1 to 1
    bool useWep = false, roll = false, fire = false;
    int armamentIndex = -1;
    float throttle() const { return m_Throttle; }
    void SetThrottle(float i_Throttle) { m_Throttle = std::clamp(i_Throttle, 0.f, 1.f); }
    void Clear() { *this = {}; }

private:
    float m_Throttle = 0;
};

// A pair holds the value for a weak pilot and that for a good one.
class AircraftAutoPilotParams final : public SettingsAsset {
public:
    Vector2 errorTime{2, 0.5f}; // s in which it wants to close an angle
    float recoveryInterval = 5; // s for which it keeps to one side when the target is behind
    bool bEnableTargetError = false;
    Vector2 targetErrorScale{1, 1};
    float minTargetErrorRange = 1.1f, maxTargetErrorRange = 1.5f; // of the firing range: smallest and largest error
    float minTargetError = 0.5f, maxTargetError = 5;              // degrees
    float targetErrorMinSegmentDuration = 2, targetErrorMaxSegmentDuration = 5; // s until the error wanders elsewhere
    float maxDeltaSpeed = 13.888889f; // m/s too fast, and the throttle is shut
    float minThrottle = 0.3f;
    float turningSpeed = 1; // of the aircraft's top speed: no faster while the target is behind
    bool bEnableNosediveRecovery = true;
    float nosediveRecoveryTolerance = 1; // how much earlier than needed
    bool bEnableStallRecovery = true;
    float criticalSpeed = 20, safeSpeed = 35; // m/s, indicated: recovery begins below the one and ends above the other
    float minOverheatThreshold = 0.3f, maxOverheatThreshold = 0.95f; // fires again, and stops firing
    Vector2 overheatCheckFailureProbability{0.2f, 0.1f};             // to go on firing all the same
    void Visit(Fields& v) override;
};

} // namespace game
