// Aircraft as cards, line by line, as many as fit beside each other; at the left of a group stands what it is.
//
//   AircraftLines lines(*m_List);
//   lines.Add({"Tier I", "2 of 4 aircraft"}, ids);
//   lines.Show([this](const std::string& i_Id) { ... });      // whom the player picks
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/menu/aircraft/aircraft_card.h"
#include "game/menu/hangar/power_score.h"

namespace game {

class UIElement_AircraftLine : public UIElementBase {
public:
    static constexpr float c_HeadWidth = 320, c_CardWidth = 272, c_Gap = 16;
    struct Head {
        std::string title, text;
        bool bLocked = false;
        bool bLeadsOn = false;        // to the group below
        double power = 0;             // of the group's aircraft; none is not shown
        std::string link;             // a button to more about it; none: there is nothing more
        std::function<void()> onLink; // its click
    };
    struct Data {
        std::optional<Head> head; // a line without a head belongs to the group above it
        std::vector<std::string> aircraftIds;
        // Each card shows its note in place of its kind. Without notes the cards name their kinds.
        std::vector<std::string> notes;
        float gap = c_Gap;
        float left = 0; // free before the head
    };
    using OnSelected = std::function<void(const std::string& i_AircraftId)>;
    struct Placed { // aircraft with a mark that says where the player has put them
        std::vector<std::string> ids;
        UIElement_TechTree_Aircraft::Place place = UIElement_TechTree_Aircraft::Place::Hangar;
    };
    void SetData(const Data& i_Data, const Placed& i_Placed, const OnSelected& i_OnSelected);
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_Head, m_Lock, m_Arrow;
    Ref<TextLabel> m_Title, m_Text, m_LinkLabel;
    Ref<ZoNGUIButtonHandle> m_Link;
    Ref<UIElement_PowerScore> m_Power;
    Ref<UIElement_TechTree_Aircraft> m_CardTemplate;
    std::vector<Ref<UIElement_TechTree_Aircraft>> m_Cards;
    Listening m_WhileFilled;
};

class AircraftLines {
public:
    explicit AircraftLines(ListView& i_List);
    void Add(const UIElement_AircraftLine::Head& i_Head, const std::vector<std::string>& i_AircraftIds,
             const std::vector<std::string>& i_Notes = {});
    void AddHead(const UIElement_AircraftLine::Head& i_Head) {
        m_Lines.push_back({i_Head, {}, {}});
    } // without aircraft
    int count() const { return int(m_Lines.size()); }
    int Find(const std::string& i_AircraftId) const; // its line, or -1
    void Show(UIElement_AircraftLine::Placed i_Placed, UIElement_AircraftLine::OnSelected i_OnSelected);

private:
    ListView& m_List;
    float m_Room; // for cards
    size_t m_PerLine;
    std::vector<UIElement_AircraftLine::Data> m_Lines;
};

} // namespace game
