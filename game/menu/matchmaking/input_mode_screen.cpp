/*
 * Lets the player pick a flight method before a battle and shows the matching control layout.
 * Callers test IsNeeded, then hand Ask two callbacks, of which Leave runs the one that fits the
 * way out. A changed method is applied and saved at once, so going back does not undo it. Stored
 * preferences remember whether a choice was made, whether the last match went badly and how often
 * the player went on to battle from here.
 */
#include "game/menu/matchmaking/input_mode_screen.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/analytics.h"
#include "game/common/game_input.h"
#include "game/common/game_options.h"
#include "game/menu/matchmaking/menu_keys.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/titledata/match/match_extras.h"

namespace game {

static constexpr const char* c_TimesSeen = "input_mode_times_seen";

void UIContent_InputModeSelector::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("message", m_Message);
    v("method", m_Method);
    v("preview", m_Preview);
    v("toBattleButton", m_ToBattleButton);
}

// The answer has a side effect: above the level limit the choice is marked as made, so the
// question does not come up as a first one later. Below it, a player without a choice is asked,
// and one with a choice is asked again after trouble.
bool UIContent_InputModeSelector::IsNeeded() {
    const InputModeSelection& config = *GamePlayFab::Get<PTD_InputModeSelection>();
    if (!Input::HasTouchScreen()) return false;
    if (ApplicationContext::userMain()->statistics().Level() > config.maxUserLevel) {
        MenuCommon::NotifyInputModeSet();
        return false;
    }
    if (!MenuCommon::IsInputModeSet()) return true;
    bool bHadTrouble = false;
    // A maxViews of 0 or less sets no limit. With 3, the screen returns at counts 0, 1 and 2 and
    // stays away from 3 on. Leave raises the count on the way to battle, not on the way back.
    return MenuCommon::TryGetHadTroubleLastMatchPlayerPrefs(bHadTrouble) && bHadTrouble &&
           (config.maxViews <= 0 || AccountPreferences::GetInt(c_TimesSeen) < config.maxViews);
}
void UIContent_InputModeSelector::Ask(std::function<void()> i_OnBattle, std::function<void()> i_OnBack) {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_InputModeSelector>();
    // If the screen can't be had, the battle goes ahead rather than leaving the player stuck.
    if (!screen) return i_OnBattle();
    screen->m_OnBattle = std::move(i_OnBattle);
    screen->m_OnBack = std::move(i_OnBack);
    UIBinder::Bind(screen->m_Message, QLocalization::Get(MenuCommon::IsInputModeSet() ? "inputmodeselector_help_desc"
                                                                                      : "inputmodeselector_desc"));
    // Kept so that CountChoice can tell whether the method was changed during this visit.
    screen->m_MethodBefore = InputUtility::FlightMethod();
    if (MenuCommon::IsInputModeSet())
        GA::NewDesignEventMain({"CONTROL", "PopUpFail", "View"}); // he had trouble with it
    screen->ShowImmediate();
}

void UIContent_InputModeSelector::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    if (const MatchOption* method = MatchOptions::Find("FlightInputMethod"); method && m_Method)
        m_Method->Show(*method, nullptr);
    ShowLayout();
}
void UIContent_InputModeSelector::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    if (m_Method)
        m_WhileShown.To(m_Method->onChangedEvent(), [this](const MatchOption& i_Option, float i_Value) {
            i_Option.Set(i_Value);
            GameOptions::SaveMain();
            ShowLayout();
        });
    m_WhileShown.To(onBackEvent(), [this] { Leave(false); });
    m_WhileShown.To(m_ToBattleButton, &ZoNGUIButtonHandle::onClickEvent, [this] { Leave(true); });
}
bool UIContent_InputModeSelector::ContentBackNavigation() {
    Leave(false);
    return true;
}
void UIContent_InputModeSelector::ShowLayout() {
    const std::string method(NameOf(InputUtility::FlightMethod()));
    if (m_Preview)
        m_Preview->SetTexture(Assets::Load<Texture>("ui/layouts/" + method + "_" + InputUtility::SelectLayout()).get());
}
// Going back from the very first question is not reported; going back from the repeated one is.
void UIContent_InputModeSelector::CountChoice(bool i_bToBattle) const {
    const FlightInputMethod method = InputUtility::FlightMethod();
    const std::string name(NameOf(method));
    if (!MenuCommon::IsInputModeSet()) {
        if (i_bToBattle) GA::NewDesignEventMain({"CONTROL", "ChangedFirst", name});
    } else if (i_bToBattle) {
        GA::NewDesignEventMain({"CONTROL", "PopUpFail", method == m_MethodBefore ? "NotChanged" : "Changed", name});
    } else {
        GA::NewDesignEventMain({"CONTROL", "PopUpFail", "Back"});
    }
}
void UIContent_InputModeSelector::Leave(bool i_bToBattle) {
    // Must run before NotifyInputModeSet, which would make a first choice look like a repeated
    // one.
    CountChoice(i_bToBattle);
    // The callback is moved out of the member first, so it runs once and may itself call Ask
    // without its new callbacks being lost.
    auto chosen = std::exchange(i_bToBattle ? m_OnBattle : m_OnBack, nullptr);
    if (i_bToBattle) {
        AccountPreferences::SetInt(c_TimesSeen, AccountPreferences::GetInt(c_TimesSeen) + 1);
        MenuCommon::NotifyInputModeSet();
        // Cleared before the callback runs, because a callback that reaches LoadGame sets the flag
        // again for the coming match.
        MenuCommon::SetHadTroubleLastMatchPlayerPrefs(false);
    }
    HideImmediate();
    if (chosen) chosen();
}

} // namespace game

template struct engine::Class<game::UIContent_InputModeSelector>;
