#include "game/visuals/widgets/suggestion_mark.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/backend/data_version.h"
#include "framework/ui/screens/ui_content.h"
#include "game/meta/hangar/suggestions.h"
#include "game/player/account_preferences.h"

#include <algorithm>

namespace game {

static constexpr const char* c_Followed = "followed_suggestions";

void SuggestionMark::Visit(Fields& v) {
    v("step", m_Steps);
    v("side", m_Side);
    v("meant", m_bMeant);
}
void SuggestionMark::Mean(const SceneObject& i_Row, bool i_bMeant, std::string_view i_Click) {
    auto* mark = i_Row.GetComponent<SuggestionMark>();
    if (!mark) return;
    mark->m_bMeant = i_bMeant;
    if (mark->m_Click == i_Click) return;
    mark->m_Click = i_Click;
    mark->OnEnabled(); // points anew
}
void SuggestionMark::SetStep(const std::string& i_Step) {
    m_Steps = i_Step;
    m_bMeant = !i_Step.empty();
}

std::string SuggestionMark::Remembered() const {
    if (m_Steps.empty()) return object().name();
    // One step leads over several pages, and their cards have one name.
    const auto* page = object().GetComponentInParent<UIContent>(true);
    return (page ? page->contentName() + " " : "") + TutorialSuggestions::GetCurrent().step + " " + object().name() +
           m_Click;
}
bool SuggestionMark::IsWanted() const {
    const std::vector<std::string> steps = Split(m_Steps, '|', true);
    const bool bNow =
        steps.empty() || std::find(steps.begin(), steps.end(), TutorialSuggestions::GetCurrent().step) != steps.end();
    return bNow && !AccountPreferences::IsMarked(c_Followed, Remembered());
}
void SuggestionMark::OnEnabled() {
    m_bOver = false;
    m_SeenVersion = 0;
}
void SuggestionMark::OnDisabled() {
    Follow(); // another handler of the same click has left the page
    Show(false);
}
void SuggestionMark::OnUpdate() {
    if (m_bOver) return;
    if (!m_bMeant) return Show(false);
    if (std::exchange(m_SeenVersion, DataVersion::Now()) == DataVersion::Now()) return;
    const bool bWanted = IsWanted();
    m_bOver =
        m_bShown && !bWanted; // done, or something else is more urgent: it does not come back before the next visit
    Show(bWanted);
}
void SuggestionMark::Show(bool i_bShown) {
    if (std::exchange(m_bShown, i_bShown) == i_bShown) return;
    if (i_bShown) return ClickHints::Show(&object(), &transform(), m_Side);
    ClickHints::Hide(&object());
    m_SeenVersion = 0; // should this row be meant again
}
void SuggestionMark::OnPress(bool i_bDown) {
    if (i_bDown) m_Pressed = m_bShown ? Remembered() : "";
}
void SuggestionMark::Follow() {
    if (m_Pressed.empty()) return;
    AccountPreferences::Mark(c_Followed, std::exchange(m_Pressed, ""));
    m_bOver = true;
    Show(false);
}

} // namespace game

template struct engine::Class<game::SuggestionMark>;
