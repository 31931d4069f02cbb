// The battles of a day: how many are won, what waits at each step, and when it begins anew.
#pragma once

#include "engine/text/date_time.h"
#include "framework/ui/widgets/nonlinear_bar.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_NotificationCounter;
class UIElement_Reward;

class UIElement_SkillTree_DailyBattles_Step : public UIElementBase {
public:
    void Set(int i_BattlesToWin, bool i_bReached, bool i_bClaimed, const struct UIReward& i_Reward);
    void Visit(Fields& v) override;

private:
    Ref<UIElement_Reward> m_Reward;
    Ref<TextLabel> m_Count;
    Ref<UISwitchController> m_Switch; // layer "default": "ahead", "reached", "claimed"
};

class UIElement_SkillTree_DailyBattles : public UIElementBase {
public:
    static bool TellsOfFilm(); // one waits that pays a step once more, and the player wants to know
    void Refresh();
    EventPort<int32_t>& onClaimRewardsSelectedEvent() { return m_OnClaimEvent.port(); } // the battles of its step
    EventPort<int32_t>& onBonusSelectedEvent() { return m_OnBonusEvent.port(); } // a film pays that step once more
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    void OnUpdate() override;

private:
    Ref<TextLabel> m_Progress, m_Timer;
    Ref<UINonLinearProgressBar> m_Bar;
    Ref<UIElement_SkillTree_DailyBattles_Step> m_Pattern;
    Ref<Visual> m_Track; // as long as the bar; a step stands where its battles are won
    Ref<ZoNGUIButtonHandle> m_ClaimButton, m_BonusButton;
    Ref<UIElement_NotificationCounter> m_BonusBadge;
    std::vector<Ref<UIElement_SkillTree_DailyBattles_Step>> m_Steps;
    double m_NextTimer = 0;
    int m_SeenWidth = 0;
    Listening m_WhileEnabled;
    Event<int32_t> m_OnClaimEvent, m_OnBonusEvent;
};

} // namespace game
