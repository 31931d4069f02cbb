/*
 * Reads the auto aim settings and the table of help by level. ParseValue fills the rows and sorts
 * them by level, FindRowIndexByLevel searches them afterwards, and GetRowByLevel turns its -1 into
 * a null pointer.
 */
#include "game/titledata/match/auto_aim.h"

#include "game/records/stored_forms.h"

namespace game {

namespace {
// Limits a number on reading only: an intensity of 1.4 becomes 1, an angle of -5 becomes 0.
struct Within {
    float most;
    float In(float i_Value) const { return std::clamp(i_Value, 0.f, most); }
    float Out(float i_Value) const { return i_Value; }
};
} // namespace

void AutoAimConfig::Visit(Fields& v) {
    v("toggleEnabled", settings.bToggleEnabled, FlagAsText{});
    v("lockTime", gameplay.lockTime);
    v("releaseTargetOnReloadAndOverheat", gameplay.bReleaseTargetOnReloadAndOverheat, FlagAsText{});
    v("releaseTargetOnRoll", gameplay.bReleaseTargetOnRoll, FlagAsText{});
    v("canAimUnits", gameplay.bCanAimUnits, FlagAsText{});
    v("humanFilterFactor", gameplay.humanFilterFactor);
    if (!v.IsReading()) return;
    gameplay.blendTime = 0.5f; // the same for everybody, once there is a document
    gameplay.targetSelectionAngleDegrees = 20;
    gameplay.bAllowFireWithoutTarget = true;
    gameplay.cameraFovMultiplier = 0.7f;
}

void PTD_AutoAimProgressionRow::Visit(Fields& v) {
    v("level", level);
    v("angleDegrees", angleDegrees, Within{360});
    v("intensity", intensity, Within{1});
}
int PTD_AutoAimProgression::FindRowIndexByLevel(int i_Level) const {
    // A level of 0 or below finds nothing, even if a row has it.
    for (int i = 0; i < rowCount() && i_Level > 0; ++i)
        if (m_Rows[size_t(i)].level == i_Level) return i;
    return -1;
}
void PTD_AutoAimProgression::ParseValue(const Json& i_Value) {
    Clear();
    for (const Json& element : i_Value.elements())
        if (element.IsObject()) m_Rows.push_back(FromJson<PTD_AutoAimProgressionRow>(element));
    // Stable, so that of two rows with one level the earlier in the document is found.
    std::stable_sort(m_Rows.begin(), m_Rows.end(), [](const auto& a, const auto& b) { return a.level < b.level; });
}

} // namespace game
