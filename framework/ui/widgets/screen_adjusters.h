// Small components that keep widgets usable on screens of any shape, and above the keyboard of a screen that is touched.
#pragma once

#include "engine/ui/visual.h"
#include "framework/core/namespace.h"

namespace framework {

class ZoNGUIInputFieldHandle;

// A widget with a fixed aspect ratio follows the width of a narrow screen (or parent) and the height of a wide one.
class UIAspectRatioAdjuster : public Component {
public:
    enum class Mode : int32_t { None, Screen, Parent };
    ENUM_NAMES_FRIEND(Mode)
    Mode mode = Mode::Screen;
    float aspectRatio = 1.77f; // wide from here on
    bool bInverted = false;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override { Adjust(); }
    void OnUpdate() override { Adjust(); }

private:
    void Adjust();
    Vector2 ReferenceSize() const;
};

// Makes a picture always cover the screen; it goes beyond it one way.
class UIBackgroundAdjuster : public Component {
protected:
    void OnEnabled() override { Adjust(); }
    void OnUpdate() override { Adjust(); }

private:
    void Adjust();
};

// Moves its widget above the keyboard while somebody writes in its text field.
class KeyboardBasedWidgetMovement : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    Ref<Visual> m_MovableWidget;
    Ref<ZoNGUIInputFieldHandle> m_InputField;
    int m_TouchScreenKeyboardHeight = 0;
};

} // namespace framework
