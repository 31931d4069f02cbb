// These screens are shown while the game waits, and keep the hands off: a turning sign with an optional line, or
// nothing but a lock. Who shows them decides for how long.
#pragma once

#include "engine/ui/label.h"
#include "framework/ui/screens/ui_content.h"

namespace framework {

// The turning sign. It is always drawn sharp, above a blurred screen too.
class UIContent_ActivityIndicator : public UIContent {
public:
    void SetInteractionLock(bool i_bInteractionLocked);
    void SetLabel(const std::string& i_Text); // empty: no line
    void SetLayer(int i_Layer);
    bool IsPage() const override { return false; }

    void ContentDidLoad() override;
    void ContentWillAppear() override;
    void ContentWillDisappear() override;
    void ContentWillUnload() override { m_WhileLoaded.Stop(); }
    void Visit(Fields& v) override;

private:
    Listening m_WhileLoaded;
    Ref<SceneObject> m_LockBackground, m_LabelRoot;
    Ref<TextLabel> m_Label;
};

class UIContent_LockInteraction : public UIContent {
public:
    bool IsPage() const override { return false; }
    void ContentWillAppear() override;
    void ContentWillDisappear() override;
};

} // namespace framework
