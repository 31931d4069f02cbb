// A new aircraft, at the moment when it becomes the player's: what it is, what it can do, and its place in the hangar. Where all
// places are taken it waits in reserve, unless the player picks one.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "game/common/namespace.h"

namespace game {

class UIAircraft3d;
class UIElement_Aircraft_SlotList;

class UIContent_UnlockedAircraft : public UIContent {
public:
    static Routine Celebrate(std::string i_AircraftId); // ends when the player goes on

    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    void SetAircraft(const std::string& i_AircraftId);
    void SelectSlot(std::optional<int> i_Slot);
    void Proceed(); // into the chosen place
    std::string m_AircraftId;
    std::optional<int> m_Slot; // where it would go
    bool m_bOpen = false;
    Ref<UIAircraft3d> m_Model;
    Ref<TextLabel> m_Name, m_Line, m_Description, m_ProceedLabel;
    Ref<ListView> m_Stats;
    Ref<Box> m_StatsPanel;
    Ref<UIElement_Aircraft_SlotList> m_SlotList;
    Ref<ZoNGUIButtonHandle> m_ProceedButton, m_LaterButton;
};

} // namespace game
