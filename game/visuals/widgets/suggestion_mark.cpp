/*
 * Keeps a click hint on its object while the mark is meant and the tutorial's current step is
 * among its own, if it names any. OnUpdate decides this anew and keeps the answer in m_bShown, so
 * Hide is called only by a mark that wanted the hint before.
 */
#include "game/visuals/widgets/suggestion_mark.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "game/meta/hangar/suggestions.h"

#include <algorithm>

namespace game {

void SuggestionMark::Visit(Fields& v) {
    v("step", m_Steps);
    v("side", m_Side);
    v("meant", m_bMeant);
}
void SuggestionMark::Mean(const SceneObject& i_Row, bool i_bMeant) {
    if (auto* mark = i_Row.GetComponent<SuggestionMark>()) mark->m_bMeant = i_bMeant;
}
// An empty step turns the mark off, until Mean or another step turns it on.
void SuggestionMark::SetStep(const std::string& i_Step) {
    m_Steps = i_Step;
    m_bMeant = !i_Step.empty();
}

bool SuggestionMark::IsWanted() const {
    if (!m_bMeant) return false;
    const std::vector<std::string> steps = Split(m_Steps, '|', true);
    return steps.empty() ||
           std::find(steps.begin(), steps.end(), TutorialSuggestions::GetCurrent().step) != steps.end();
}
void SuggestionMark::OnUpdate() {
    const bool bWanted = IsWanted();
    const bool bWasShown = std::exchange(m_bShown, bWanted);
    if (bWanted && (!bWasShown || ClickHints::IsFree())) // a popup's button may have borrowed the arrow
        ClickHints::Show(&object(), &transform(), m_Side);
    else if (!bWanted && bWasShown)
        ClickHints::Hide(&object());
}
void SuggestionMark::OnDisabled() {
    // Clearing the flag lets OnUpdate show the hint anew after the object is enabled again.
    if (std::exchange(m_bShown, false)) ClickHints::Hide(&object());
}

} // namespace game

template struct engine::Class<game::SuggestionMark>;
