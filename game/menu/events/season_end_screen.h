// This screen tells what a season of the leagues brought: the place, the rank that was held, the rewards, and the fame
// for which the best aircraft gave up trophies, if there was any.
#pragma once

#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/meta/events/leagues.h"

namespace game {

class AnimatedNumberLabel;
class UIElement_Rewards;

class UIElement_Fame_Aircraft : public UIElementBase {
public:
    void SetData(const PUD_LeaguesSeason::End::Aircraft& i_Aircraft);
    void Count(float i_Seconds); // from what it had to what it has, and its fame up
    void Visit(Fields& v) override;

private:
    PUD_LeaguesSeason::End::Aircraft m_Aircraft;
    Ref<TextLabel> m_Name;
    Ref<UIElement_ABSprite> m_Picture;
    Ref<AnimatedNumberLabel> m_Trophies, m_Fame;
};

class UIContent_LeaguesSeasonEnd : public UIContent {
public:
    static Routine Tell(LeaguesUtility::PlayerSeason i_Season); // ends when the player goes on
    static void Dismiss();

    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override { return true; } // only its button leads on
    void Visit(Fields& v) override;

private:
    void Fill(const PUD_LeaguesSeason& i_Season);
    Routine CountFame();
    Ref<TextLabel> m_Title, m_Placement, m_RankName, m_FameTitle, m_FameInfo, m_ProceedLabel;
    Ref<UISwitchController> m_Medal;
    Ref<UIElement_Rewards> m_Rewards;
    Ref<SceneObject> m_FameRoot;
    Ref<FlowTable> m_Aircrafts, m_Page;
    Ref<UIElement_Fame_Aircraft> m_AircraftTemplate;
    std::vector<Ref<UIElement_Fame_Aircraft>> m_Shown;
    Ref<ZoNGUIButtonHandle> m_ProceedButton, m_InfoButton;
    RoutineHandle m_Counting;
    std::string m_Info; // the key of what the button beside the title says
    bool m_bOpen = false;
};

} // namespace game
