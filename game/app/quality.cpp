/*
 * Decides how pictures are drawn, from a level, the player's overrides and the size of the window.
 * The constructor loads the levels first, then the preferences, then applies both; the order
 * matters, as an index is accepted only if its level is already there. The setters change nothing
 * but members, and ApplyAll passes these on and saves them if asked. The frame rate is not passed
 * on there: whoever draws has to ask for it. QualityController owns the one Quality and adapts the
 * resolution when the window's height changes.
 */
#include "game/app/quality.h"

#include "engine/files/preferences.h"
#include "engine/objects/fields.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "framework/ui/screens/post_processing.h"

#include <algorithm>

namespace game {

void QualityLevel::Visit(Fields& v) {
    v("qualitySettingsIndex", qualitySettingsIndex);
    v("fullResolution", fullResolution);
    v("frameRateMode", frameRateMode);
    v("samples", samples);
    v("shadows", shadows);
    v("bloom", bloom);
    v("depthOfField", depthOfField);
}

static constexpr const char *c_KeyLevel = "QUALITY_SETTINGS_INDEX", *c_KeyUseFull = "QUALITY_FULLRES_OVERRIDE",
                            *c_KeyFull = "QUALITY_FULLRES", *c_KeyUseFrameRate = "QUALITY_FPS_OVERRIDE",
                            *c_KeyFrameRate = "QUALITY_FPS", *c_KeyUseDepth = "QUALITY_DOF_OVERRIDE",
                            *c_KeyDepth = "QUALITY_DOF", *c_KeyFewLines = "QUALITY_FEW_LINES",
                            *c_KeyChanged = "QUALITY_CHANGED";

Quality::Quality() {
    for (const std::string& path : Assets::List("settings/quality", ".xml"))
        if (auto level = Assets::Load<QualityLevel>(path)) m_QualityLevels.push_back(level);
    // The index used everywhere else is the place in this sorted list, not qualitySettingsIndex:
    // levels numbered 0, 1 and 3 are reached as 0, 1 and 2.
    std::sort(m_QualityLevels.begin(), m_QualityLevels.end(),
              [](const auto& a, const auto& b) { return a->qualitySettingsIndex < b->qualitySettingsIndex; });
    LoadPrefs();
    // Saves nothing, so a level that the machine chose is chosen afresh at the next start, unless
    // something saves it meanwhile.
    ApplyAll(false, false);
}

const QualityLevel* Quality::GetQualityLevel(int i_Index) const {
    return i_Index >= 0 && i_Index < numQualityLevels() ? m_QualityLevels[size_t(i_Index)].get() : nullptr;
}
// Without a current level this gives one with the default values, so the applied... getters need
// no test for null.
const QualityLevel& Quality::Level() const {
    static const QualityLevel s_None;
    const QualityLevel* level = currentQualityLevel();
    return level ? *level : s_None;
}
// With 4 processors and 2000 MB this gives 1, with 8 and 1000 MB also 1, with 8 and 2000 MB 2. The
// last line keeps the result within the loaded levels; if there are none it is -1, which
// SetQualityLevelByIndex ignores.
int Quality::GetBestQualityLevel() const {
    if (Window::DrawsInSoftware()) return 0; // the processor has a match to run besides
    const bool bSmall = Device::memoryMegabytes() < 1200;
    const int wanted = Device::processorCount() < 8 ? (bSmall ? 0 : 1) : (bSmall ? 1 : 2);
    return std::min(wanted, numQualityLevels() - 1);
}

// An index without a level is ignored and the former one stays.
void Quality::SetQualityLevelByIndex(int i_Index) {
    if (GetQualityLevel(i_Index)) m_QualityLevelIndex = i_Index;
}
void Quality::SetFullResolutionOverride(bool i_bUse, bool i_bFull) {
    m_FullResolution = {i_bUse, i_bFull};
}
void Quality::SetDepthOfFieldOverride(bool i_bUse, bool i_bOn) {
    m_DepthOfField = {i_bUse, i_bOn};
}
void Quality::SetFrameRateModeOverride(bool i_bUse, FrameRateMode i_Mode) {
    m_FrameRateMode = {i_bUse, i_Mode};
}

void Quality::ApplyResolution() {
    const int low = m_bFewLines && m_QualityLevelIndex == 0 ? c_FewHeight : c_LowHeight;
    // A window of 1440 lines is drawn at 720 / 1440 = 0.5 by level 1 and at 1080 / 1440 = 0.75 by
    // level 2; one of 600 lines stays at 1, as the scale never enlarges. At least one line is
    // assumed, so that a window without height does not divide by zero.
    const int lines = std::max(1, Window::height()), most = m_QualityLevelIndex < 2 ? low : c_Height;
    Picture::renderScale = appliedFullResolution() ? 1 : std::min(1.f, float(most) / float(lines));
}
void Quality::ApplyAll(bool i_bSaveChanges, bool i_bMarkChanged) {
    // Without a level the effects stay as they are, but the resolution is set all the same.
    if (currentQualityLevel()) {
        Picture::bSamples = Level().samples;
        Picture::bShadows = Level().shadows;
        Picture::bBloom = Level().bloom;
        framework::UIPostProcessing::SetDepthOfFieldActiveMain(appliedDepthOfField());
    }
    ApplyResolution();
    if (i_bSaveChanges) SavePrefs(i_bMarkChanged);
}

// A processor that draws and has few cores is slow; the first start measures it.
static bool IsSlow() {
    return Window::DrawsInSoftware() && Device::processorCount() < 8;
}
void Quality::LoadPrefs() {
    // Has tells a saved 0, the lowest level, from no choice at all.
    SetQualityLevelByIndex(Preferences::Has(c_KeyLevel) ? Preferences::GetInt(c_KeyLevel) : GetBestQualityLevel());
    m_FullResolution = {Preferences::GetInt(c_KeyUseFull) == 1, Preferences::GetInt(c_KeyFull) == 1};
    m_DepthOfField = {Preferences::GetInt(c_KeyUseDepth) == 1, Preferences::GetInt(c_KeyDepth) == 1};
    // Clamped to the three modes, so that a number from elsewhere does not become a mode that does
    // not exist.
    m_FrameRateMode = {Preferences::GetInt(c_KeyUseFrameRate) == 1,
                       FrameRateMode(std::clamp(Preferences::GetInt(c_KeyFrameRate), 0, 2))};
    m_bFewLines = Preferences::Has(c_KeyFewLines) ? Preferences::GetInt(c_KeyFewLines) == 1 : IsSlow();
}
void Quality::SavePrefs(bool i_bMarkChanged) const {
    Preferences::SetInt(c_KeyLevel, m_QualityLevelIndex);
    Preferences::SetInt(c_KeyUseFull, m_FullResolution.bUse);
    Preferences::SetInt(c_KeyFull, m_FullResolution.value);
    Preferences::SetInt(c_KeyUseDepth, m_DepthOfField.bUse);
    Preferences::SetInt(c_KeyDepth, m_DepthOfField.value);
    Preferences::SetInt(c_KeyUseFrameRate, m_FrameRateMode.bUse);
    Preferences::SetInt(c_KeyFrameRate, int(m_FrameRateMode.value));
    Preferences::SetInt(c_KeyFewLines, m_bFewLines);
    // Only ever written as 1: a later save without the mark does not take it back.
    if (i_bMarkChanged) Preferences::SetInt(c_KeyChanged, 1);
    Preferences::Save();
}
bool Quality::hasQualityBeenChanged() const {
    return Preferences::GetInt(c_KeyChanged) == 1;
}

void QualityController::Initialize() {
    if (!m_Quality) m_Quality = std::make_unique<Quality>();
}
// The new Quality reads the preferences again. The old one is destroyed, so a pointer from
// quality() must not be kept across this call. Before Initialize nothing happens.
void QualityController::Restart() {
    if (m_Quality) m_Quality = std::make_unique<Quality>();
}
void QualityController::OnUpdate() {
    // exchange stores the new height and returns the former, so each change is applied once.
    if (m_Quality && std::exchange(m_WindowHeight, Window::height()) != Window::height()) m_Quality->ApplyResolution();
}

} // namespace game

template struct engine::Class<game::QualityLevel>;
