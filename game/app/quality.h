// The quality decides how much work goes into a picture: one of a few levels, and what the player wants otherwise. The
// levels are in content/settings/quality. Without a choice the machine decides.
//
//   Quality* quality = QualityController::qualityMain();
//   quality->SetQualityLevelByIndex(0);
//   quality->ApplyAll(true, true);          // and keeps it
#pragma once

#include "engine/objects/asset.h"
#include "engine/text/enum.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <memory>

namespace game {

// How many frames a second are drawn. The second one means 30 in the menu and 60 in a match.
enum class FrameRateMode : int32_t { e30, e30_60, e60 };
ENUM_NAMES(FrameRateMode, {FrameRateMode::e30, "30"}, {FrameRateMode::e30_60, "30_60"}, {FrameRateMode::e60, "60"})

class QualityLevel : public SettingsAsset {
public:
    int32_t qualitySettingsIndex = 0; // levels are sorted by it
    bool fullResolution = false;
    FrameRateMode frameRateMode = FrameRateMode::e30;
    bool samples = false, shadows = false, bloom = false, depthOfField = false;
    void Visit(Fields& v) override;
};

class Quality {
public:
    // Lines that are drawn where the resolution is not the full one: by the two lower levels, and by those above; and by the
    // lowest on a machine that is too slow even for that.
    static constexpr int c_LowHeight = 720, c_Height = 1080, c_FewHeight = 540;
    static constexpr const char* c_Keys = "QUALITY_"; // all its preferences begin so
    Quality();
    int numQualityLevels() const { return int(m_QualityLevels.size()); }
    const QualityLevel* GetQualityLevel(int i_Index) const;
    const QualityLevel* currentQualityLevel() const { return GetQualityLevel(m_QualityLevelIndex); }
    int qualityLevelIndex() const { return m_QualityLevelIndex; }
    int GetBestQualityLevel() const; // for this machine
    bool hasQualityBeenChanged() const;

    // Nothing is applied or kept before ApplyAll.
    void SetQualityLevelByIndex(int i_Index);
    void SetFullResolutionOverride(bool i_bUse, bool i_bFull);
    void SetDepthOfFieldOverride(bool i_bUse, bool i_bOn);
    void SetFrameRateModeOverride(bool i_bUse, FrameRateMode i_Mode);
    void SetFewLines(bool i_bFew) { m_bFewLines = i_bFew; }
    void ApplyAll(bool i_bSaveChanges, bool i_bMarkChanged);
    void ApplyResolution(); // again, when the window has another size

    bool appliedFullResolution() const { return m_FullResolution.Of(Level().fullResolution); }
    bool appliedDepthOfField() const { return m_DepthOfField.Of(Level().depthOfField); }
    FrameRateMode appliedFrameRateMode() const { return m_FrameRateMode.Of(Level().frameRateMode); }
    int menuFrameRate() const { return appliedFrameRateMode() == FrameRateMode::e60 ? 60 : 30; }
    int matchFrameRate() const { return appliedFrameRateMode() == FrameRateMode::e30 ? 30 : 60; }

private:
    template <class T>
    struct Override {
        bool bUse = false;
        T value{};
        T Of(T i_Level) const { return bUse ? value : i_Level; }
    };
    const QualityLevel& Level() const;
    void LoadPrefs();
    void SavePrefs(bool i_bMarkChanged) const;
    std::vector<Ref<QualityLevel>> m_QualityLevels;
    int m_QualityLevelIndex = -1;
    bool m_bFewLines = false;
    Override<bool> m_FullResolution, m_DepthOfField;
    Override<FrameRateMode> m_FrameRateMode;
};

class QualityController : public ZoSingleton<QualityController> {
public:
    void Initialize(); // applies the player's choice at once
    void Restart();    // he may have forgotten it
    Quality* quality() const { return m_Quality.get(); }
    static constexpr Main<&QualityController::Initialize> InitializeMain{};
    static constexpr Main<&QualityController::Restart> RestartMain{};
    static constexpr Main<&QualityController::quality> qualityMain{};

protected:
    void OnUpdate() override;

private:
    std::unique_ptr<Quality> m_Quality;
    int m_WindowHeight = 0;
};

} // namespace game
