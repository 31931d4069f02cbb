// The tier of the player's hangar, which is that of the best aircraft in it, and the power score of all that stand there.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/menu/hangar/power_score.h"

namespace game {

class UIElement_HangarTier : public UIElementBase {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Refresh();
    Ref<TextLabel> m_TierLabel;
    Ref<UIElement_PowerScore> m_Power;
    Listening m_WhileEnabled;
};

} // namespace game
