// The player's trophies in the top bar. Once the leagues are open: his rank, and how far the next reward is.
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_TrophiesInfo : public UIElementBase {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Refresh();
    Ref<SceneObject> m_Icon; // in place of the medal before there are ranks
    Ref<UISwitchController> m_Medal;
    Ref<TextLabel> m_Amount;
    Ref<Gauge> m_Bar;
    Ref<HoverTip> m_Tip;
    Listening m_WhileEnabled;
};

} // namespace game
