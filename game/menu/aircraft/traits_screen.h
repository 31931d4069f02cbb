// The traits of one aircraft: a line along its upgrades, on which each trait stands where it comes, and beside it the chosen one
// with its wheel. The screen tells what was clicked; its state asks the backend.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/nonlinear_bar.h"
#include "game/menu/aircraft/drawable.h"
#include "game/menu/aircraft/trait_widgets.h"

namespace game {

class UIContent_Aircraft_TraitsLine : public UIContent_Screen {
public:
    void SetAircraftId(const std::string& i_AircraftId,
                       const std::string& i_TraitId = {}); // no trait: one to unlock, or the first
    void Choose(int i_Index);
    UIElement_Drawable* panel() const { return m_Panel.get(); }
    void ShowDraw(int i_Index, const std::vector<float>& i_Values, const Price& i_Kept); // in percent

    EventPort<int>& onUnlockEvent() { return m_OnUnlockEvent.port(); } // by the place in the line
    EventPort<int, const UIElement_Drawable::Offer&>& onDrawEvent() { return m_OnDrawEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh();
    void PlaceTraits(const PTD_AircraftTraitsLine& i_Line);

    std::string m_AircraftId;
    int m_Chosen = 0;
    uint64_t m_SeenVersion = 0;
    int m_SeenWidth = 0;
    Ref<Visual> m_Area; // as long as the bar
    Ref<UINonLinearProgressBar> m_Bar;
    Ref<Visual> m_Thumb;
    Ref<TextLabel> m_Percentage;
    Ref<UISwitchController> m_BarState; // layer "default": "default", "maxed"
    Ref<UIElement_Aircraft_Trait> m_Pattern;
    std::vector<Ref<UIElement_Aircraft_Trait>> m_Traits;
    Ref<UIElement_Aircraft_TraitProgressBar> m_Medals;
    Ref<UIElement_Drawable> m_Panel;
    Event<int> m_OnUnlockEvent;
    Event<int, const UIElement_Drawable::Offer&> m_OnDrawEvent;
};

} // namespace game
