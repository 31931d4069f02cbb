// The power score of an aircraft, a tier, the hangar or the player. A click explains what it is.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

enum class PowerScoreLayout : int32_t { None, Hangar, Tier, Plane, Total };

class UIElement_PowerScore : public UIElementBase {
public:
    struct Data {
        PowerScoreLayout layout = PowerScoreLayout::None;
        int tier = 0; // only that of a tier says which
        double score = 0;
    };
    void SetData(const Data& i_Data);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<TextLabel> m_Caption, m_Score;
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileEnabled;
};

} // namespace game
