// Who is best with which aircraft: the player's own in a list, those with most trophies first, and the table of the one that he
// looks at.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/dynamic_sprite.h"
#include "game/menu/events/leaderboards_screens.h"

namespace game {

class UIElement_Leagues_AircraftEntry : public UIElementBase {
public:
    struct Data {
        std::string aircraftId;
        int32_t trophies = 0;
        bool bSelected = false;
    };
    void SetData(const Data& i_Data);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layer "background": default, default_selected
    Ref<TextLabel> m_Tier, m_Name, m_Trophies;
    Ref<UIElement_ABSprite> m_Picture;
};

class UIContent_Leagues_Leaderboards_Aircrafts : public UIContent_Leagues_Board {
public:
    void SetInitialAircraftSelection(std::string i_AircraftId) { m_SelectedAircraftId = std::move(i_AircraftId); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Select(const std::string& i_AircraftId);
    void AskForTable();
    std::string m_SelectedAircraftId;                         // empty: the first
    std::vector<std::pair<std::string, int32_t>> m_Aircrafts; // with their trophies
    Ref<ListView> m_List;
    double m_AskAt = 0; // who clicks through the list asks once
};

} // namespace game
