// These two popups of the war's page explain what a war is about, and what its targets bring.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/explanation_popup.h"
#include "game/titledata/events/milestone_event.h"

namespace game {

class UIElement_Rewards;

class UIContent_SquadronWar_ExplanationPopup : public UIContent_ExplanationPopup {};

class UIElement_SquadronWar_RewardsRow
    : public UIElementBase { // all targets, those that this row counts as held, and what they bring
public:
    struct Data {
        std::vector<std::string> targets;
        int held = 0; // the first so many
        std::vector<Reward> rewards;
    };
    void SetData(const Data& i_Data);
    void Visit(Fields& v) override;

private:
    std::vector<Ref<UISwitch>> m_Targets; // "default", "conquered"
    std::vector<Ref<TextLabel>> m_Names;
    Ref<UIElement_Rewards> m_Rewards;
};

class UIContent_SquadronWar_Targets_RewardsPopup : public UIContent_ExplanationPopup {
public:
    // One target, two, three: each row with all that so many bring together, the richest first.
    static std::vector<UIElement_SquadronWar_RewardsRow::Data> RowsOf(const MilestoneEvent::SquadronWar& i_Rules);
    static void Tell(const MilestoneEvent::SquadronWar& i_Rules, int32_t i_RequiredPoints);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Explanation;
    std::vector<Ref<UIElement_SquadronWar_RewardsRow>> m_Rows;
    Ref<FlowTable> m_Table;
    Ref<SceneObject> m_Empty;
};

} // namespace game
