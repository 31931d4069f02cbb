// Rewards beside each other, as many as there are. Too many for their frame get smaller, so that none is left out and none lies
// over its neighbours.
//
//   m_Rewards->SetRewards(value.rewards);
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/records/reward.h"

namespace game {

class UIElement_Reward;

// A row of rewards. It stands on a table, whose one child is what each of them looks like.
class UIElement_Rewards : public UIElementBase {
public:
    // Offered: they are not his yet. The first one can be larger than the others.
    void SetRewards(const std::vector<Reward>& i_Rewards, bool i_bOffered = false, bool i_bFirstLarge = false);
    void Visit(Fields& v) override;

private:
    Ref<FlowTable> m_Table;
    Ref<UIElement_Reward> m_Template;
    std::vector<Ref<UIElement_Reward>> m_Shown;
};

void FitIntoPlace(FlowTable& io_Table); // arranges it, and makes it smaller when it needs more than its frame

} // namespace game
