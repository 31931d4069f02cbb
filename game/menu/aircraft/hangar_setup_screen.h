// On this screen the player decides who stands where, in the hangar or among the aces of his page: a plan of its places
// below, the player's aircraft above. One picks a place and then an aircraft; two that stand already change places.
// Nothing counts before it is confirmed.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Aircraft_SlotList;

class UIContent_AircraftSelection : public UIContent_Screen {
public:
    enum class Purpose { Hangar, Aces }; // an ace is taken off again by a click on it; the hangar has no gaps
    void SetPurpose(Purpose i_Purpose) { m_Purpose = i_Purpose; }
    void SetPlan(std::vector<std::string> i_AircraftIds, int i_SelectedSlot); // slot by slot
    const std::vector<std::string>& planned() const { return m_Plan; }
    int selectedSlot() const { return m_SelectedSlot; }
    EventPort<>& onConfirmSelectedEvent() { return m_OnConfirmSelectedEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void OnScreenResolutionChanged() override;
    void Visit(Fields& v) override;

private:
    void UpdateUI();
    void BeginAtTop(); // and as far down as the selected place's aircraft is
    void SelectSlot(int i_SlotIndex);
    void PlaceAircraft(const std::string& i_AircraftId);
    Ref<ListView> m_Lines;
    Ref<UIElement_Tabs> m_Tabs; // by tier, by trophies, by power score
    Ref<SceneObject> m_PowerTab;
    Ref<UIElement_Aircraft_SlotList> m_SlotList;
    Ref<ZoNGUIButtonHandle> m_ConfirmButton;
    Ref<TextLabel> m_About;
    Purpose m_Purpose = Purpose::Hangar;
    std::vector<std::string> m_Plan;
    int m_SelectedSlot = 0;
    int m_SelectedLine = -1; // with the aircraft of that place
    bool m_bChanged = false;
    Event<> m_OnConfirmSelectedEvent;
};

} // namespace game
