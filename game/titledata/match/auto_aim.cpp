#include "game/titledata/match/auto_aim.h"

#include "engine/text/text.h"

namespace game {

namespace {
struct TrueAsText { // "true"; whatever is no text is false
    bool In(const std::string& i_Text) const { return ToLower(i_Text) == "true"; }
    std::string Out(bool i_bValue) const { return i_bValue ? "true" : "false"; }
};
struct Within {
    float most;
    float In(float i_Value) const { return std::clamp(i_Value, 0.f, most); }
    float Out(float i_Value) const { return i_Value; }
};
} // namespace

void AutoAimConfig::Visit(Fields& v) {
    v("toggleEnabled", settings.bToggleEnabled, TrueAsText{});
    v("lockTime", gameplay.lockTime);
    v("releaseTargetOnReloadAndOverheat", gameplay.bReleaseTargetOnReloadAndOverheat, TrueAsText{});
    v("releaseTargetOnRoll", gameplay.bReleaseTargetOnRoll, TrueAsText{});
    v("canAimUnits", gameplay.bCanAimUnits, TrueAsText{});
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
    for (int i = 0; i < rowCount() && i_Level > 0; ++i)
        if (m_Rows[size_t(i)].level == i_Level) return i;
    return -1;
}
void PTD_AutoAimProgression::Parse(const Json& i_Document) {
    Clear();
    for (const Json& element : i_Document.elements())
        if (element.IsObject()) m_Rows.push_back(FromJson<PTD_AutoAimProgressionRow>(element));
    std::stable_sort(m_Rows.begin(), m_Rows.end(), [](const auto& a, const auto& b) { return a.level < b.level; });
}

} // namespace game

template struct framework::Document<game::PTD_AutoAimConfig>;
template struct framework::Document<game::PTD_AutoAimProgression>;
