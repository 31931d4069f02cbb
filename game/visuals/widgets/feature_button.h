// The way to a part of the game that the player may not have reached yet. A click is told as one of two events: what lies behind
// the button can be used, or it cannot, and then a UIElement_FeatureTooltip beside it says what is missing. How the button looks
// is up to its screen, by SetLocked.
//
//   m_WhileShown.To(m_Traits, &UIElement_FeatureButton::onSelectedUnlockedEvent, this, &Screen::OpenTraits);
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/widgets/tooltip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/economy/features.h"

namespace game {

class UIElement_FeatureButton : public Component {
public:
    using Features = std::vector<Feature>; // one that is enabled opens them all; none: always open
    EventPort<const Features&>& onSelectedUnlockedEvent() { return m_OnSelectedUnlockedEvent.port(); }
    EventPort<const Features&>& onSelectedLockedEvent() { return m_OnSelectedLockedEvent.port(); }
    void SetLocked(bool i_bValue);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick();
    Features m_Features;
    Listening m_WhileEnabled;
    Event<const Features&> m_OnSelectedUnlockedEvent, m_OnSelectedLockedEvent;
};

// A feature's button that turns the toggle of its object over.
class UIElement_FeatureToggleTrigger : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<UIElement_FeatureButton> m_Button;
    Listening m_WhileEnabled;
};

// Says why the button leads nowhere yet.
class UIElement_FeatureTooltip : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Explain(const UIElement_FeatureButton::Features& i_Features);
    Ref<UIElement_FeatureButton> m_Button;
    Ref<Transform> m_TooltipAnchor; // none: this object
    TooltipPosition m_TooltipPosition = TooltipPosition::Top;
    Listening m_WhileEnabled;
};

} // namespace game
