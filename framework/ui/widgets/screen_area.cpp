/*
 * Turns the window's size and safe area into the rectangle that the interface may use, in pixels
 * or as fractions of the screen. ComputeSafeArea does the main work and the normalized form builds
 * on it. ScreenWatch compares the fractions with those it last kept, and RootRescaler makes them
 * into one scale factor, which it gives to the Stage as a height modifier while it is enabled.
 */
#include "framework/ui/widgets/screen_area.h"

#include "engine/objects/scene_object.h"
#include "engine/render/window.h"
#include "engine/ui/stage.h"

#include <cmath>

namespace framework {

void ScreenArea::ComputeScreenSize(int& o_Width, int& o_Height) {
    o_Width = Window::width();
    o_Height = Window::height();
}
void ScreenArea::ComputeAspectRatio(float& o_Ratio) {
    int width = 0, height = 0;
    ComputeScreenSize(width, height);
    o_Ratio = height > 0 ? float(width) / float(height) : 0;
}

Rect SafeArea::GetSafeAreaRect() {
    return Window::safeArea();
}
Rect SafeArea::GetEditorRect() {
    return {0, 0, float(Window::width()), float(Window::height())};
}

// On a screen 2000 wide the margin is 20. A safe area from 0 to 2000 becomes 20 to 1980, while one
// that begins at 100 keeps its left side and only the right one moves in.
void SafeArea::ComputeSafeArea(Vector2& o_Min, Vector2& o_Max) {
    float width = float(Window::width()), height = float(Window::height()), margin = s_WidthSafeAreaTolerance * width;
    Rect area = GetSafeAreaRect();
    o_Min = {area.x, area.y};
    o_Max = {area.xMax(), area.yMax()};
    if (std::fabs(o_Min.x) <= c_Tiny) o_Min.x += margin;
    if (std::fabs(area.xMax() - width) <= c_Tiny) o_Max.x -= margin;
    if (s_bIgnoreSafeAreaHeight) {
        o_Min.y = 0;
        o_Max.y = height;
    }
}
void SafeArea::ComputeSafeAreaNormalized(Vector2& o_Min, Vector2& o_Max) {
    ComputeSafeArea(o_Min, o_Max);
    // At least 1 each way, so a window without a size does not divide by zero.
    Vector2 size(float(std::max(1, Window::width())), float(std::max(1, Window::height())));
    o_Min = {Clamp01(o_Min.x / size.x), Clamp01(o_Min.y / size.y)};
    o_Max = {Clamp01(o_Max.x / size.x), Clamp01(o_Max.y / size.y)};
}

Vector2 ZoUI::SafeArea::GetScreenSafeAreaSize() {
    Vector2 min, max;
    ComputeSafeArea(min, max);
    return max - min;
}
Vector2 ZoUI::SafeArea::GetScreenSafeAreaSizeNormalized() {
    Vector2 min, max;
    ComputeSafeAreaNormalized(min, max);
    return max - min;
}

// The width starts at -1 and the remembered area is empty, which makes the first look differ.
ScreenWatch::Changes ScreenWatch::Look() {
    constexpr float c_Tolerance = 0.001f;
    Changes changes;
    int width = 0, height = 0;
    ScreenArea::ComputeScreenSize(width, height);
    changes.bSize = width != m_Width || height != m_Height;
    m_Width = width;
    m_Height = height;
    Vector2 min, max;
    SafeArea::ComputeSafeAreaNormalized(min, max);
    auto differs = [](float a, float b) { return std::fabs(a - b) > c_Tolerance; };
    changes.bSafeArea = differs(min.x, m_SafeArea.x) || differs(min.y, m_SafeArea.y) ||
                        differs(max.x, m_SafeArea.xMax()) || differs(max.y, m_SafeArea.yMax());
    // Kept only when a change is reported, so slow drift adds up: two steps of 0.0006 are reported
    // at the second, as 0.0012.
    if (changes.bSafeArea) m_SafeArea = {min.x, min.y, max.x - min.x, max.y - min.y};
    return changes;
}

void RootRescaler::OnCreated() {
    m_TargetUiRoot = GetComponent<Stage>();
}
void RootRescaler::OnEnabled() {
    // The callback holds this object's address, so it must be taken back in OnDisabled; m_Modifier
    // is the handle for that.
    if (m_TargetUiRoot) m_Modifier = m_TargetUiRoot->AddHeightModifier([this] { return CalculateSizeMultiplier(); });
}
void RootRescaler::OnDisabled() {
    if (m_TargetUiRoot) m_TargetUiRoot->RemoveHeightModifier(m_Modifier);
}
float RootRescaler::CalculateSizeMultiplier() {
    Vector2 size = ZoUI::SafeArea::GetScreenSafeAreaSizeNormalized();
    // One factor for both directions keeps proportions. A safe area of 0.98 by 0.9 gives 0.9, so
    // the tighter direction decides.
    return m_CurrentMultiplier = std::min(size.x, size.y);
}
void RootRescaler::RefreshScale() {
    if (!m_TargetUiRoot) return;
    // The scale comes first, so that the anchors are then laid out with the new one.
    m_TargetUiRoot->UpdateScale();
    UpdateHierarchyAnchors(&m_TargetUiRoot->transform(), true);
}

} // namespace framework

template struct engine::Class<framework::RootRescaler>;
