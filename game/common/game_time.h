// The one clock of the game's rules: offers, cooldowns, chests and events read it. It follows the backend's time once that
// is known; test builds can move the whole game to another day.
#pragma once

#include "engine/objects/asset.h"
#include "engine/text/date_time.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

namespace game {

class GameTimeSettings : public SettingsAsset {
public:
    void Visit(Fields&) override {}
};

class GameTime : public QSingleton<GameTime> {
public:
    void Initialize(GameTimeSettings* i_Settings);
    void Uninitialize();
    bool bInitialized() const { return m_bInitialized; }
    DateTime utcNow() const { return ComputeUtcNow(false, false); }      // the minimum date before it is initialised
    DateTime playFabUtcNow() const { return ComputeUtcNow(true, true); } // without delay and override
    DateTime systemUtcNow() const { return m_bInitialized ? DateTime::UtcNow() : DateTime(); }

    // In milliseconds.
    bool bDelay() const { return m_bDelay; }
    double delayMs() const { return m_DelayMs; }
    bool bOverrideTime() const { return m_bOverrideTime; }
    double overrideTimeOffsetMs() const { return m_OverrideTimeOffsetMs; }
    void EnableDelay(double i_Delay) { SetDelay(true, i_Delay); }
    void DisableDelay() { SetDelay(false, 0); }
    void EnableOverride(double i_Offset) { SetOverride(true, i_Offset); }
    void DisableOverride() { SetOverride(false, 0); }

    static constexpr Main<&GameTime::Initialize> InitializeMain{};
    static constexpr Main<&GameTime::Uninitialize> UninitializeMain{};
    static constexpr Main<&GameTime::bInitialized> bInitializedMain{};
    static constexpr Main<&GameTime::utcNow> utcNowMain{};
    static constexpr Main<&GameTime::playFabUtcNow> playFabUtcNowMain{};
    static constexpr Main<&GameTime::EnableOverride> EnableOverrideMain{};

private:
    DateTime ComputeUtcNow(bool i_bIgnoreDelay, bool i_bIgnoreOverride) const;
    void SetDelay(bool i_bOn, double i_Milliseconds);
    void SetOverride(bool i_bOn, double i_Milliseconds);
    bool m_bInitialized = false, m_bDelay = false, m_bOverrideTime = false;
    double m_DelayMs = 0, m_OverrideTimeOffsetMs = 0;
};

struct GameTimeUtility {
    static int CustomCompare(DateTime i_A, DateTime i_B); // in whole milliseconds: -1, 0, 1
    static DateTime Round(DateTime i_Input);              // to the nearest second; half a second goes down
    static DateTime ZeroTicks(DateTime i_Input) { return DateTime(ZeroTicks(i_Input.ticks()), i_Input.kind()); }
    static int64_t ZeroTicks(int64_t i_Input) {
        return i_Input / TimeSpan::c_PerMillisecond * TimeSpan::c_PerMillisecond;
    }
};

} // namespace game
