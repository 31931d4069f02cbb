// The mastery of one aircraft: what its trophies bring, on a road above the table of its best pilots.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/menu/base/purchase.h"
#include "game/meta/hangar/masteries.h"

namespace game {

class UIElement_Reward;
class UIElement_Road;

namespace MasteryClaims {
void Claim(const PurchasePage& i_Page, const std::string& i_AircraftId, const std::string& i_StepId);
}

// A station of the road.
class UIElement_Leagues_Aircrafts_Reward : public UIElementBase {
public:
    using Step = PTD_AircraftMasteryLine::StepReward;
    void SetStep(const Step& i_Step, MasteriesUtility::StepState i_State, std::function<void()> i_OnClaim);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::function<void()> m_OnClaim;
    Ref<UISwitchController> m_Switch; // layer "state": locked, reached, claimed
    Ref<TextLabel> m_Needed;
    Ref<UIElement_Reward> m_Reward;
    Ref<ZoNGUIButtonHandle> m_ClaimButton;
    Listening m_WhileEnabled;
};

class UIElement_AircraftMastery : public UIElementBase {
public:
    void SetAircraft(const std::string& i_AircraftId); // without a line it takes no room
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Refresh();
    std::string m_AircraftId;
    std::vector<PTD_AircraftMasteryLine::StepReward> m_Steps;
    Ref<UIElement_Road> m_Road;
    int32_t m_Height = 300;
    PurchasePage m_Page;
    Listening m_WhileEnabled;
};

} // namespace game
