/*
 * Gives popups a blur behind them and a background that can be clicked, and builds on that a
 * message with three buttons that owes an answer to whoever asked. Init fills in texts and
 * options, a click picks a callback and hides the popup, and the callback runs only when the popup
 * is gone. If it is hidden without an answer, the option at No() decides: its callback is run, or
 * the popup is marked to come back. The steps rely on the order in which content appears and
 * disappears.
 */
#include "framework/ui/screens/popups.h"

#include "engine/objects/fields.h"
#include "framework/ui/screens/post_processing.h"

namespace framework {

// --- all popups ---

void UIContent_Popup::Visit(Fields& v) {
    UIContent::Visit(v);
    v("backgroundButton", m_BackgroundButton);
}
void UIContent_Popup::SetBackgroundClickable(bool i_bClickable, Action i_BackgroundClickEvent) {
    m_OnBackgroundClickEvent = std::move(i_BackgroundClickEvent);
    m_bIsBackgroundClickable = i_bClickable;
    if (PushButton* button = m_BackgroundButton ? m_BackgroundButton->handledButton() : nullptr)
        button->SetUsable(i_bClickable);
}
void UIContent_Popup::HandleBackgroundClick() {
    if (Action action = m_bIsBackgroundClickable ? m_OnBackgroundClickEvent : nullptr)
        action(); // it may forget itself meanwhile
}
void UIContent_Popup::ContentWillAppear() {
    UIPostProcessing::ActivateUIBlurMain(this);
}
void UIContent_Popup::ContentDidAppear() {
    // Connected only when the popup has appeared, so a click on the background during its
    // appearance does nothing.
    m_WhileShown.To(m_BackgroundButton, &ZoNGUIButtonHandle::onClickEvent, this,
                    &UIContent_Popup::HandleBackgroundClick);
}
void UIContent_Popup::ContentWillDisappear() {
    // From here on a background click finds no action, even while the popup is still on its way
    // out.
    m_OnBackgroundClickEvent = nullptr;
}
void UIContent_Popup::ContentDidDisappear() {
    UIPostProcessing::DeactivateUIBlurMain(this);
}
bool UIContent_Popup::ContentBackNavigation() {
    HandleBackgroundClick();
    // The navigation counts as handled even when the background is not clickable, so going back
    // does not pass through the popup.
    return true;
}

// --- a message ---

void UIContent_Popup_Message::Button::Visit(Fields& v) {
    v("button", handle);
    v("label", label);
}
void UIContent_Popup_Message::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("title", m_Title);
    v("message", m_Message);
    v("grid", m_ButtonGrid);
    v("negative", m_Buttons[Negative]);
    v("positive", m_Buttons[Positive]);
    v("positiveAlt", m_Buttons[PositiveAlt]);
}

void UIContent_Popup_Message::SetOption(Place i_Place, const Option& i_Option) {
    Button& button = m_Buttons[i_Place];
    if (button.label) button.label->SetText(i_Option.m_Label);
    if (button.handle) button.handle->object().SetActive(i_Option.m_bVisible);
    // The whole option is kept, as its callback and m_bEndsGame are read long after Init.
    button.option = i_Option;
}
void UIContent_Popup_Message::Init(const std::string& i_Title, const std::string& i_Message,
                                   const std::string& i_PositiveLabel, const std::string& i_AltPositiveLabel,
                                   const std::string& i_NegativeLabel, Action i_OnPositiveAction,
                                   Action i_OnPositiveAltAction, Action i_OnNegativeAction,
                                   bool i_bClickableOnBackground) {
    Init({i_Title,
          i_Message,
          {i_PositiveLabel, std::move(i_OnPositiveAction)},
          {i_AltPositiveLabel, std::move(i_OnPositiveAltAction)},
          {i_NegativeLabel, std::move(i_OnNegativeAction)},
          i_bClickableOnBackground});
}
void UIContent_Popup_Message::Init(const InitParameters& p) {
    SetOption(Negative, p.m_NegativeOption);
    SetOption(Positive, p.m_PositiveOption);
    SetOption(PositiveAlt, p.m_PositiveAltOption);
    if (m_Title) m_Title->SetText(p.m_Title);
    if (m_Message) m_Message->SetText(p.m_Message);
    // Comes after the options, which switch buttons on and off: the grid has to be laid out for
    // those that remain.
    if (m_ButtonGrid) m_ButtonGrid->Reposition();
    // Reads the option set above, so it cannot move up. A background click gives the same answer
    // as the button at No(), unless that answer ends the game: then the background is dead.
    SetBackgroundClickable(p.m_bClickableOnBackground && !m_Buttons[No()].option.m_bEndsGame, [this] { Answer(No()); });
}

void UIContent_Popup_Message::RefreshButtons() {
    for (const Button& button : m_Buttons)
        if (PushButton* control = button.handle ? button.handle->handledButton() : nullptr)
            control->SetLook(control->IsEnabled() ? PushButton::Look::Normal : PushButton::Look::Disabled, true);
}

void UIContent_Popup_Message::OnClick(ZoNGUIButtonHandle& i_Button) {
    // The sender tells which of the three places was clicked; a handle that belongs to none of
    // them is ignored.
    for (int place = 0; place < 3; ++place)
        if (m_Buttons[place].handle == &i_Button) return Answer(Place(place));
}
void UIContent_Popup_Message::Answer(Place i_Place) {
    // Copied before hiding, because ContentWillDisappear clears the callbacks of all options. The
    // flag, too, has to be set by then, or the choice would be taken for no answer.
    m_SelectedAction = m_Buttons[i_Place].option.m_Callback;
    m_bAnswered = true;
    HideImmediate();
}
void UIContent_Popup_Message::OnRestart() { // whoever asked is gone
    UIContent_Popup::OnRestart();
    // Counts as answered, so that hiding the popup afterwards does not call the callback at No().
    if (currentTargetState() == TargetState::Visible) m_bAnswered = true;
}

void UIContent_Popup_Message::ContentWillAppear() {
    UIContent_Popup::ContentWillAppear();
    // Each showing starts unanswered, whatever the last one left behind.
    m_bAnswered = m_bMustComeBack = false;
    RefreshButtons();
}
void UIContent_Popup_Message::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    for (const Button& button : m_Buttons)
        m_WhileShown.To(button.handle, &ZoNGUIButtonHandle::onClickWithSenderEvent, this,
                        &UIContent_Popup_Message::OnClick);
}
void UIContent_Popup_Message::ContentWillDisappear() {
    UIContent_Popup::ContentWillDisappear();
    const Option& no = m_Buttons[No()].option;
    if (!m_bAnswered && !bIsUnloading()) { // somebody else hides it, and whoever asked has to go on
        // An option that ends the game is not taken on the player's behalf: no callback is chosen,
        // and the popup is marked to come back. Any other is treated as if its button had been
        // clicked.
        m_bMustComeBack = no.m_bEndsGame;
        if (!no.m_bEndsGame) m_SelectedAction = no.m_Callback;
    }
    // Drops what the callbacks hold on to; the chosen one lives on in m_SelectedAction.
    for (Button& button : m_Buttons) button.option.m_Callback = nullptr;
}
void UIContent_Popup_Message::ContentDidDisappear() {
    UIContent_Popup::ContentDidDisappear();
    // Runs last, with the blur already given up, and is taken out first, so that the action may
    // set up and show this same popup again.
    if (Action action = std::exchange(m_SelectedAction, nullptr)) action();
}

} // namespace framework

template struct engine::Class<framework::UIContent_Popup>;
template struct engine::Class<framework::UIContent_Popup_Message>;
template struct engine::Class<framework::UIContent_Popup_Common>;
template struct engine::Class<framework::UIContent_Popup_CommonCritical>;
