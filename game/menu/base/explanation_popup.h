// A popup that only tells something: its button and a click beside it close it. Its words stand in its template.
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_ExplanationPopup : public UIContent_Popup {
public:
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    UIContent_ExplanationPopup() = default;

private:
    Ref<ZoNGUIButtonHandle> m_ConfirmButton;
};

} // namespace game
