// Every aircraft there is, tier by tier: what the player has, what he is building, and what opens the next tier.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/screen.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_TechTree : public UIContent_Screen {
public:
    EventPort<const std::string&>& onAircraftSelectedEvent() { return m_OnAircraftSelectedEvent.port(); }
    EventPort<int>& onSkillTreeSelectedEvent() { return m_OnSkillTreeSelectedEvent.port(); } // of a tier
    void UpdateUI();
    void ResetScroll();

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void OnScreenResolutionChanged() override;
    void Visit(Fields& v) override;

private:
    Ref<ListView> m_Lines;
    Ref<TextLabel> m_Count;
    Event<const std::string&> m_OnAircraftSelectedEvent;
    Event<int> m_OnSkillTreeSelectedEvent;
};

// Explains what the kinds of aircraft are good for.
class UIContent_TechTree_Popup : public UIContent {
public:
    void ContentDidLoad() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    Ref<ListView> m_Tags;
    Ref<ZoNGUIButtonHandle> m_Background, m_ProceedButton;
};

} // namespace game
