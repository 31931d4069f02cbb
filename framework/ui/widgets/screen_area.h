// The part of the screen that the interface uses: phones have cut-outs and round corners. Menu screens and in-match pages
// know it by two names.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"
#include "framework/core/namespace.h"

namespace engine {
class Stage;
}

namespace framework {

// The usable part of the screen, in pixels.
struct ScreenArea {
    static void ComputeScreenSize(int& o_Width, int& o_Height);
    static void ComputeScreenSize_Default(int& o_Width, int& o_Height) { ComputeScreenSize(o_Width, o_Height); }
    static void ComputeAspectRatio(float& o_Ratio); // 0 without a height
};

// Corners from the bottom left. A vertical side that lies on the edge of the screen moves in by a hundredth of its width.
struct SafeArea {
    static inline float s_WidthSafeAreaTolerance = 0.01f;
    static inline bool s_bIgnoreSafeAreaHeight = false; // up and down it is the whole screen

    static Rect GetSafeAreaRect(); // the device's own
    static Rect GetEditorRect();   // the whole screen
    static bool IsEditor() { return false; }
    static bool IsEditorSimulator() { return false; }
    static void ComputeSafeArea(Vector2& o_Min, Vector2& o_Max);           // in pixels
    static void ComputeSafeAreaNormalized(Vector2& o_Min, Vector2& o_Max); // 0..1
};

struct QUIUtility {
    using ScreenArea = framework::ScreenArea;
    using SafeArea = framework::SafeArea;
};
struct ZoUI {
    using ScreenArea = framework::ScreenArea;
    struct SafeArea : framework::SafeArea {
        static void ComputeScreenSafeArea(Vector2& o_Min, Vector2& o_Max) { ComputeSafeArea(o_Min, o_Max); }
        static void ComputeScreenSafeAreaNormalized(Vector2& o_Min, Vector2& o_Max) {
            ComputeSafeAreaNormalized(o_Min, o_Max);
        }
        static Vector2 GetScreenSafeAreaSize();
        static Vector2 GetScreenSafeAreaSizeNormalized();
        static float safeAreaWidth() { return GetScreenSafeAreaSize().x; }
        static float safeAreaHeight() { return GetScreenSafeAreaSize().y; }
    };
};

// Remembers the screen as it was at the last look, so that layouts follow only real changes.
class ScreenWatch {
public:
    struct Changes {
        bool bSize = false, bSafeArea = false;
        explicit operator bool() const { return bSize || bSafeArea; }
    };
    Changes Look(); // the first one reports both
    int width() const { return m_Width; }
    int height() const { return m_Height; }
    const Rect& safeArea() const { return m_SafeArea; } // 0..1
private:
    int m_Width = -1, m_Height = -1;
    Rect m_SafeArea{0, 0, 0, 0};
};

// On the root of the interface: shrinks all of it into the safe area.
class RootRescaler : public Component {
public:
    float currentMultiplier() const { return m_CurrentMultiplier; }
    float CalculateSizeMultiplier();
    void RefreshScale(); // now, with everything laid out anew
    void Refresh() { RefreshScale(); }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<Stage> m_TargetUiRoot;
    float m_CurrentMultiplier = 1;
    int m_Modifier = 0;
};

} // namespace framework
