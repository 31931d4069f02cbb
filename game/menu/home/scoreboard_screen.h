// The scoreboard comes after a match, before the summary. It tells who did what, pilot by pilot, and how the ground
// that was fought about stood in the end. It can be opened again from the summary, and then leads back there.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/scroll.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/records/match_results.h"

namespace game {

class UIElement_Avatar;
class UIElement_ObjectiveBase;

class UIElement_Summary_Table_Row : public UIElementBase {
public:
    void SetData(const std::string& i_GameModeId, const PlayerResults& i_Player, bool i_bSelected, bool i_bGroup);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::string m_PlayerId;
    Ref<ZoNGUIButtonHandle> m_Button; // to his page, where he has one
    Listening m_WhileEnabled;
    Ref<UIElement_Avatar> m_Avatar;
    Ref<TextLabel> m_Name, m_Damage, m_Destroyed, m_Targets;
    Ref<SceneObject> m_Group; // beside those who came together
    Ref<FlowTable> m_Table;
    std::vector<Ref<SceneObject>> m_Consumables; // in the order in which they are always shown
    Ref<UISwitchController> m_Switch;            // layer "default": "default", "highlighted"
};

// The pilots of one team.
class UIElement_Summary_Table : public UIElementBase {
public:
    void SetData(const GameModeResults& i_Results, const TeamResults* i_Team, const std::string& i_PlayerId);
    void Visit(Fields& v) override;

private:
    Ref<ListView> m_Rows;
    Ref<SceneObject> m_TargetsTitle;
};

// The points or targets of the map, and what a team reached there.
class UIElement_Summary_Objectives : public UIElementBase {
public:
    void SetData(const GameModeResults& i_Results, const TeamResults* i_Own, const TeamResults* i_Enemy);
    static float ScoreShare(const GameModeResults& i_Results, float i_Own, float i_Enemy); // 0 to 1, 0.5 when even
    void Visit(Fields& v) override;

private:
    Ref<Gauge> m_Score;
    Ref<SceneObject> m_ScoreRoot;
    Ref<TextLabel> m_Text;
    Ref<FlowTable> m_Table;
    Ref<UIElement_ObjectiveBase> m_Template;
    Color m_OwnColor, m_EnemyColor;
    std::vector<Ref<SceneObject>> m_Shown;
};

class UIContent_Scoreboard : public UIContent {
public:
    void SetData(const GameModeResults* i_Results);
    void SetNextAvailable(bool i_bAvailable) { m_bNext = i_bAvailable; }
    void SetBackAvailable(bool i_bAvailable) { m_bBack = i_bAvailable; }
    EventPort<>& onNextEvent() { return m_OnNextEvent.port(); }
    EventPort<>& onBackEvent() { return m_OnBackEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Title, m_Reason;
    Color m_WinColor{1, 1, 1}, m_LoseColor{1, 1, 1};
    Ref<ZoNGUIButtonHandle> m_NextButton, m_BackButton;
    Ref<FlowTable> m_Head;
    Ref<UIElement_Summary_Table> m_Own, m_Enemy;
    Ref<UIElement_Summary_Objectives> m_Objectives;
    std::optional<GameModeResults> m_Results;
    bool m_bNext = true, m_bBack = false;
    Event<> m_OnNextEvent, m_OnBackEvent;
};

} // namespace game
