// The traits of an aircraft as widgets: one trait with its medal, the three medals it can earn, and the bar that says how far
// the next one is.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/nonlinear_bar.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

class UIElement_Aircraft_Trait
    : public UIElementBase { // one of the line: its medal and value, and what it takes to have it
public:
    using State = AircraftTraitState;
    void Init(const std::string& i_AircraftId, const PTD_AircraftTraitsLine::Keypoint& i_Keypoint, int i_Index,
              State i_State);
    void SetChosen(bool i_bChosen) { Bind(m_Switch, "chosen", i_bChosen ? "yes" : "no"); }
    EventPort<int>& onSelectedEvent() { return m_OnSelectedEvent.port(); } // its place in the line
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    int m_Index = -1;
    Ref<TextLabel> m_Name, m_Amount, m_Step;
    Ref<AtlasImage> m_Icon;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitchController> m_Switch; // layers "layout" (how far it is), "badge" (the medal, or "locked") and "chosen"
    Listening m_WhileEnabled;
    Event<int> m_OnSelectedEvent;
};

class UIElement_Aircraft_TraitProgressBar
    : public UIElementBase { // bronze, silver and gold, and where the trait stands
public:
    void Setup(const PTD_AircraftTrait& i_Trait, const PUD_AircraftTraits::UnlockedTrait* i_Unlocked);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Bronze, m_Silver, m_Gold;
    Ref<UISwitchController> m_Switch; // layer "default": the medal that it has
};

// A small button beside what a learned trait makes better: its sign on its medal, and its value. It leads to the trait.
class UIElement_Aircraft_TraitButton : public UIElementBase {
public:
    void Set(const std::string& i_AircraftId, int i_Index); // by the place in the aircraft's line
    EventPort<const std::string&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::string m_TraitId;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<AtlasImage> m_Icon;
    Ref<TextLabel> m_Amount;
    Ref<UISwitchController> m_Switch; // layer "default": its medal
    Ref<HoverTip> m_Tip;
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnSelectedEvent;
};

// The button that leads to the traits, with how they stand.
class UIElement_Aircraft_TraitsPreview : public UIElementBase {
public:
    struct Data {
        struct Trait {
            float percentage = 0;
            bool bUnlocked = false;
        };
        float currentPercentage = 0; // of the aircraft's upgrades
        bool bMaxed = false;
        std::vector<Trait> traits; // by percentage
    };
    void Set(const Data& i_Data);
    EventPort<>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TextLabel> m_Percentage;
    Ref<UINonLinearProgressBar> m_Bar;
    Ref<UISwitchController> m_Switch; // layer "default": "default", "maxed"
    Ref<UIElement_NotificationCounter> m_Notification;
    Ref<SceneObject> m_Pin; // stays as a pattern; the others stand beside it
    std::vector<Ref<SceneObject>> m_Pins;
    Listening m_WhileEnabled;
    Event<> m_OnSelectedEvent;
};

} // namespace game
