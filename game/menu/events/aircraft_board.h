// This board shows who is best with which aircraft: the player's own in a list, and the mastery and the table of the
// one that he looks at. First come those whose mastery has something to take, then those with most trophies.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "game/menu/events/leaderboards_screens.h"

namespace game {

class UIElement_AircraftMastery;
class UIElement_NotificationCounter;

class UIElement_Leagues_AircraftEntry : public UIElementBase {
public:
    struct Data {
        std::string aircraftId;
        int32_t trophies = 0, toTake = 0;
        bool bSelected = false;
    };
    void SetData(const Data& i_Data);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layer "background": default, default_selected
    Ref<TextLabel> m_Tier, m_Name, m_Trophies;
    Ref<UIElement_ABSprite> m_Picture;
    Ref<UIElement_NotificationCounter> m_Badge; // rewards of its mastery that wait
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
    void FillList();
    void AskForTable();
    std::string m_SelectedAircraftId;                         // empty: the first
    std::vector<std::pair<std::string, int32_t>> m_Aircrafts; // with their trophies
    Ref<UIElement_AircraftMastery> m_Mastery;
    Ref<ListView> m_List;
    double m_AskAt = 0; // who clicks through the list asks once
};

} // namespace game
