// Pieces of the summary: the aircraft that the player brought into the match, of which one is looked at.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/scroll.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/records/match_results.h"

namespace game {

class UIElement_Summary_Hangar_Slot : public UIElementBase {
public:
    void SetData(const std::string& i_AircraftId, bool i_bDestroyed);
    void SetSelected(bool i_bSelected);
    EventPort<>& onClickEvent() { return m_OnClickEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TextureImage> m_Picture;
    Ref<SceneObject> m_Destroyed;
    Ref<UISwitchController> m_Switch; // layer "default": "default", "selected"
    Listening m_WhileEnabled;
    Event<> m_OnClickEvent;
};

class UIElement_Summary_HangarSlots : public UIElementBase {
public:
    void SetData(std::vector<AircraftResults> i_Aircrafts); // the one that did most damage is chosen, else the first
    const AircraftResults* selected() const;
    EventPort<>& onSelectedEvent() { return m_OnSelectedEvent.port(); } // by the player's hand
    void Visit(Fields& v) override;

protected:
    void OnDisabled() override { m_WhileFilled.Stop(); }

private:
    void Select(size_t i_Index);
    Ref<UIElement_Summary_Hangar_Slot> m_Template;
    Ref<FlowTable> m_Table;
    std::vector<Ref<UIElement_Summary_Hangar_Slot>> m_Slots;
    std::vector<AircraftResults> m_Aircrafts;
    size_t m_Selected = 0;
    Listening m_WhileFilled;
    Event<> m_OnSelectedEvent;
};

// A panel that holds a list ends below its last row. It is tied to something at its top only.
void FitToRows(Frame* io_Panel, const ListView& i_Rows, int i_Around, int i_Most);

} // namespace game
