// The bar has what the next match takes along: six switches above the battle button, each with how many the player has
// left. A click turns one on or off; where that cannot be, it says why.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/economy/features.h"
#include "game/meta/store/consumables.h"

namespace game {

class UIElement_Loadout_Consumable : public UIElementBase {
public:
    void Init(const ConsumableKind& i_Kind) { m_Kind = &i_Kind; }
    void Refresh(const FeatureState& i_Feature);
    EventPort<>& onSwitchedEvent() { return m_OnSwitchedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick();
    const ConsumableKind* m_Kind = nullptr;
    std::string m_WhyNot; // empty: it can be switched on
    bool m_bRunOut = false;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<AtlasImage> m_Icon;
    Ref<TextLabel> m_Amount;
    Ref<UISwitchController> m_Switch; // layer "default": "on", "off", "unavailable"
    Ref<HoverTip> m_Tooltip;
    Listening m_WhileEnabled;
    Event<> m_OnSwitchedEvent;
};

class UIElement_ConsumablesBar : public UIElementBase {
public:
    void Refresh();
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnConsumablesChanged();
    Ref<UIElement_Loadout_Consumable> m_Template;
    Ref<FlowTable> m_Table;
    std::vector<Ref<UIElement_Loadout_Consumable>> m_Shown;
    Listening m_WhileEnabled;
};

} // namespace game
