/*
 * Keeps a list of the home screen's buttons and works out which are there, which are open and why
 * one is locked. Constructors and destructors maintain the list, and All and Find read it. The
 * rules rest on States, which is computed anew at each call, so an answer follows the present
 * state of the features.
 */
#include "game/menu/base/home_button.h"

#include "framework/runtime/localization.h"
#include "game/common/game_time.h"

#include <algorithm>

namespace game {

// Hands find a button where it was yesterday, so a new feature takes its place in here and moves nobody else's.
static constexpr const char* c_Order[] = {"tech_tree", "skill_tree", "market", "tasks", "squadron",  "battle_pass",
                                          "events",    "war",        "offers", "wheel", "trade_shop"};
// A name that is not listed gives the end of the array, which compares greater than every listed
// place.
static auto OrderOf(std::string_view i_Name) {
    return std::find(std::begin(c_Order), std::end(c_Order), i_Name);
}

static std::vector<const HomeButton*>& Buttons() {
    // Made at the first call, so buttons that are static in other sources can register in any
    // order, and it is destroyed after them.
    static std::vector<const HomeButton*> s_Buttons;
    return s_Buttons;
}
HomeButton::HomeButton(Options i_Options) : m_Options(std::move(i_Options)) {
    Buttons().push_back(this);
}
HomeButton::~HomeButton() {
    std::erase(Buttons(), this);
}
std::vector<const HomeButton*> HomeButton::All(HomePlace i_Place) {
    std::vector<const HomeButton*> found;
    for (const HomeButton* button : Buttons())
        if (button->options().place == i_Place) found.push_back(button);
    // Place first, then name: "tasks" has index 3, while an unlisted "aaa_new" gets 11, the end,
    // and stands behind it. The name settles the order among unlisted buttons, which all share
    // that place.
    std::sort(found.begin(), found.end(), [](const HomeButton* a, const HomeButton* b) {
        return std::pair(OrderOf(a->options().name), std::string_view(a->options().name)) <
               std::pair(OrderOf(b->options().name), std::string_view(b->options().name));
    });
    return found;
}
const HomeButton* HomeButton::Find(std::string_view i_Name) {
    for (const HomeButton* button : Buttons())
        if (button->options().name == i_Name) return button;
    return nullptr;
}

std::string HomeButton::GetTitle() const {
    return m_Options.title ? m_Options.title() : QLocalization::Get("main_menu_" + std::string(m_Options.name));
}
// A state function replaces the features entirely. Otherwise unknown features are left out, so the
// list can be empty, and the button is then neither visible nor open.
std::vector<FeatureState> HomeButton::States() const {
    if (m_Options.state) return {m_Options.state()};
    std::vector<FeatureState> states;
    for (Feature feature : m_Options.features) // one that the title data does not know is switched off
        if (GamePlayFab::Get<PTD_FeaturesFlags>()->FindEntryIndexById(NameOf(feature)) >= 0)
            states.push_back(FeaturesFlagsUtility::ComputeState(feature));
    return states;
}
bool HomeButton::IsVisible() const {
    if (m_Options.isThere && !m_Options.isThere()) return false;
    const std::vector<FeatureState> states = States();
    if (std::none_of(states.begin(), states.end(), [](const FeatureState& state) { return state.IsVisible(); }))
        return false;
    if (!m_Options.ends) return true;
    // A button with an end needs one that lies ahead: no value hides it just as a past time does.
    const std::optional<DateTime> end = m_Options.ends();
    return end && *end > GameTime::utcNowMain();
}
bool HomeButton::IsOpen() const {
    const std::vector<FeatureState> states = States();
    return std::any_of(states.begin(), states.end(), [](const FeatureState& state) { return state.IsUnlocked(); });
}
std::string HomeButton::GetWhyLocked() const {
    if (IsOpen()) return "";
    // The first visible feature gives the reason, as the condition of a hidden one would speak of
    // something the player cannot see.
    for (const FeatureState& state : States())
        if (state.IsVisible()) return FeaturesFlagsUtility::BuildConditionText(state.accessibilityCheck, GetTitle());
    return "";
}

} // namespace game
