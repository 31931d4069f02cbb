// This page shows who flies with whom against whom, as two slanted columns before a match: the player's team on the
// left, he himself first.
//
//   page->SetTeam(config.teams[0], true);
//   page->SetTeam(config.teams[1], false);
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/screens/page.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/match/hud/consumables.h"
#include "game/visuals/widgets/flag.h"

namespace game {

class UIElement_PlayerShowDown : public Component, protected UIBinder {
public:
    void SetData(const CompetitorDescriptor& i_Pilot, const Color& i_Color, bool i_bOutlined, bool i_bConsumables);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_PlayerName, m_PlaneName;
    Ref<TextureImage> m_AircraftIcon;
    Ref<SceneObject> m_Outline;
    Ref<UISwitch> m_Avatar; // a state for each
    Ref<UIElement_Flag> m_Flag;
    std::vector<Ref<AtlasImage>> m_Consumables; // from the left; what is not in effect leaves no gap
    std::vector<Ref<Visual>> m_Colored;
};

class UIPage_TeamsShowDown : public ZoNGUIPage, protected UIBinder {
public:
    void SetTitle(const std::string& i_Text) { Bind(m_TitleLabel, i_Text); }
    void SetShowConsumables(bool i_bShow) { m_bShowConsumables = i_bShow; }
    void SetTeam(const TeamDescriptor& i_Team, bool i_bAlly);
    // Where a card stands, from the middle of its column: whole, half the way down, back by the same.
    static float OffsetOf(int i_Card, int i_Count, bool i_bAlly, float i_Delta);
    static std::vector<const CompetitorDescriptor*> InOrder(const TeamDescriptor& i_Team, const std::string& i_OwnId);
    void Visit(Fields& v) override;

protected:
    void OnClose() override;

private:
    struct Column {
        Ref<UIElement_PlayerShowDown> card;
        std::vector<Ref<UIElement_PlayerShowDown>> cards;
        Ref<Visual> heading; // above the first card
        Color color;
        void Visit(Fields& v);
    } m_Teammates, m_Opponents;
    Ref<TextLabel> m_TitleLabel;
    float m_OffsetDelta = 35, m_RowHeight = 110, m_Height = 770; // units; of all cards
    bool m_bShowConsumables = false;
};

} // namespace game
