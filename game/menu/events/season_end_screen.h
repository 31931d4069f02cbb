// What a season of the leagues brought, on one page: the place, the rank that was held, the rewards, and the fame for which the
// best aircraft gave up trophies, if there was any.
#pragma once

#include "framework/ui/dynamic_sprite.h"
#include "framework/ui/handles.h"
#include "framework/ui/ui_content.h"
#include "framework/ui/ui_element.h"
#include "game/common/namespace.h"
#include "game/records/reward.h"
#include "game/userdata/match/results.h"

namespace game {

class AnimatedNumberLabel;
class UIElement_Rewards;

struct SeasonEnd {
    struct Before { // what the player had when it was about to end
        Trophies trophies;
        int32_t fame = 0;
        static Before Now();
    };
    struct Aircraft {
        std::string id;
        int32_t oldTrophies = 0, newTrophies = 0;
        int32_t fame() const { return oldTrophies - newTrophies; }
    };
    std::string seasonId, rankId;
    int place = 0; // none: too few matches
    std::vector<Reward> rewards;
    int32_t fame = 0;                // gained
    std::vector<Aircraft> aircrafts; // those that gave some, the most first

    SeasonEnd(const std::string& i_SeasonId, const Before& i_Before,
              std::vector<Reward> i_Rewards); // the rest is as it is now
};

class UIElement_Fame_Aircraft : public UIElementBase {
public:
    void SetData(const SeasonEnd::Aircraft& i_Aircraft);
    void Count(float i_Seconds); // from what it had to what it has, and its fame up
    void Visit(Fields& v) override;

private:
    SeasonEnd::Aircraft m_Aircraft;
    Ref<TextLabel> m_Name;
    Ref<UIElement_ABSprite> m_Picture;
    Ref<AnimatedNumberLabel> m_Trophies, m_Fame;
};

class UIContent_LeaguesSeasonEnd : public UIContent {
public:
    static Routine Tell(SeasonEnd i_End); // ends when the player goes on
    static void Dismiss();

    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override { return true; } // only its button leads on
    void Visit(Fields& v) override;

private:
    void Fill(const SeasonEnd& i_End);
    Routine CountFame();
    Ref<TextLabel> m_Title, m_Placement, m_RankName, m_FameTitle, m_FameInfo, m_ProceedLabel;
    Ref<UISwitchController> m_Medal;
    Ref<UIElement_Rewards> m_Rewards;
    Ref<SceneObject> m_FameRoot;
    Ref<FlowTable> m_Aircrafts, m_Page;
    Ref<UIElement_Fame_Aircraft> m_AircraftTemplate;
    std::vector<Ref<UIElement_Fame_Aircraft>> m_Shown;
    Ref<ZoNGUIButtonHandle> m_ProceedButton;
    RoutineHandle m_Counting;
    bool m_bOpen = false;
};

} // namespace game
