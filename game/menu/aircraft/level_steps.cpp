/*
 * Shows the levels of an item as steps copied from a template. SetData makes the steps that are
 * missing, hides those beyond the count and gives the others their number, look and button state.
 * Steps are not removed here, so the level that a button was given when it was made stays right.
 */
#include "game/menu/aircraft/level_steps.h"

#include "engine/objects/fields.h"

namespace game {

void UIElement_LevelSteps::Visit(Fields& v) {
    v("step", m_StepTemplate);
    v("table", m_Table);
}
void UIElement_LevelSteps::MakeStep() {
    SceneObject* step = CopyBelow(*m_StepTemplate, m_StepTemplate->transform().parent());
    m_Steps.emplace_back(step);
    const int level = int(m_Steps.size());
    if (auto* button = step->GetComponent<ZoNGUIButtonHandle>())
        m_WhileThere.To(button->onClickEvent(), [this, level] { m_OnStepSelectedEvent.Raise(int(level)); });
}

void UIElement_LevelSteps::SetData(const Data& i_Data) {
    if (!m_StepTemplate) return;
    while (int(m_Steps.size()) < i_Data.count) MakeStep();
    for (int i = 0; i < int(m_Steps.size()); ++i) {
        SceneObject& step = *m_Steps[size_t(i)];
        step.SetActive(i < i_Data.count);
        // With 5 levels before, the first step reads 6, while its event still gives 1.
        Bind(step.GetComponentInChildren<TextLabel>(true), std::to_string(i_Data.before + i + 1));
        const char* reached = i_Data.bLocked ? "locked" : "currentLevel";
        const char* later = i < i_Data.target ? "upgradeLevel" : "default";
        // With 2 reached and a target of 4 out of 5, steps 1 and 2 are current, 3 and 4 are the
        // upgrade, and 5 is default. Steps 3 to 5 can be clicked; with none reached, no step can.
        Bind(step.GetComponent<UISwitchController>(), "default", i < i_Data.reached ? reached : later);
        if (auto* button = step.GetComponent<ZoNGUIButtonHandle>())
            button->SetIsEnabled(!i_Data.bLocked && i_Data.reached > 0 && i >= i_Data.reached);
    }
    Reposition(m_Table);
}

} // namespace game

template struct engine::Class<game::UIElement_LevelSteps>;
