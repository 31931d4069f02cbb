/*
 * Puts questions to the player one at a time and reports the chosen answer. UIDialogManager queues
 * requests, and ShowNext fills the page with Set before opening it. Clicks only leave a mark in
 * the page; OnLateTick turns that mark, or a back key, into the option's callback and then an
 * event. On that event the manager closes the page and shows the next request.
 */
#include "framework/ui/screens/dialog.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/ui/label.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"

namespace framework {

void UIPage_Dialog::Style::Visit(Fields& v) {
    v("key", key);
    v("button", button);
}
void UIPage_Dialog::Visit(Fields& v) {
    ZoNGUIPage::Visit(v);
    v("title", m_TitleLabel);
    v("message", m_MessageLabel);
    v("grid", m_Grid);
    v("styles", m_Styles);
    v("background", m_Background);
}

static void Write(const Ref<TextLabel>& i_Label, const std::string& i_Text) {
    if (i_Label) i_Label->SetText(i_Text);
}
// Buttons and options are appended in pairs, so a button's position is also the index of its
// option. OnClicked and OnLateTick rely on this.
void UIPage_Dialog::Set(const UIDialogConfig& i_Config) {
    Clear();
    if (m_Background) m_Background->Rest(); // what is clicked before anybody can read answers nothing
    auto say = [&](const std::string& i_Text) {
        return i_Config.bUseLocalizations ? QLocalization::Get(i_Text) : i_Text;
    };
    Write(m_TitleLabel, say(i_Config.title));
    Write(m_MessageLabel, say(i_Config.message));
    for (const UIDialogConfig::Option& option : i_Config.options) {
        auto style =
            std::find_if(m_Styles.begin(), m_Styles.end(), [&](const Style& s) { return s.key == option.styleKey; });
        // An unknown style key falls back to the first style.
        if (style == m_Styles.end()) style = m_Styles.begin();
        if (style == m_Styles.end() || !style->button) return; // nothing to click on
        SceneObject* button = Instantiate(*style->button, style->button->parent());
        // Without localization, a second answer labeled "Leave" gets the name "Option_1 (Leave)".
        button->SetName("Option_" + std::to_string(m_Buttons.size()) + " (" + say(option.label) + ")");
        button->SetActive(true);
        if (SceneObject* label = button->Find("Label")) Write(label->GetComponent<TextLabel>(), say(option.label));
        if (auto* handle = button->GetComponent<ZoNGUIButtonHandle>()) {
            handle->onClickWithSenderEvent().Subscribe(this, &UIPage_Dialog::OnClicked);
            handle->Rest();
        }
        m_Buttons.emplace_back(button);
        m_Options.push_back(option);
    }
    if (m_Grid) m_Grid->Reposition();
}
void UIPage_Dialog::Clear() {
    Write(m_TitleLabel, "");
    Write(m_MessageLabel, "");
    for (const auto& button : m_Buttons) {
        if (!button) continue;
        button->SetActive(false); // or the grid would still count it
        Destroy(button);
    }
    m_Buttons.clear();
    m_Options.clear();
}
void UIPage_Dialog::OnClicked(ZoNGUIButtonHandle& i_Button) {
    auto found = std::find(m_Buttons.begin(), m_Buttons.end(), &i_Button.object());
    // A sender that is not among the current buttons gives -1, which means no answer.
    m_RequestedOption = found == m_Buttons.end() ? -1 : int(found - m_Buttons.begin());
}
void UIPage_Dialog::OnOpen() {
    m_bFirstFrame = true;
    m_bClickedBeside = false;
    m_WhileOpen.To(m_Background, &ZoNGUIButtonHandle::onClickEvent, [this] { m_bClickedBeside = true; });
    m_RequestedOption = -1;
}
void UIPage_Dialog::OnClose() {
    m_WhileOpen.Stop();
    Clear();
    m_RequestedOption = -1;
}
void UIPage_Dialog::OnLateTick() {
    const bool bPressed = Input::IsKeyPressed("Escape") || Input::IsActionPressed("Menu/Pause"); // also on a gamepad
    // The exchange stands left of the && so that the first tick clears the flag even when no key
    // is pressed.
    const bool bBack = (!std::exchange(m_bFirstFrame, false) && bPressed) || std::exchange(m_bClickedBeside, false);
    // A clicked answer goes before the back input. Otherwise the first option marked for it is
    // taken, and if none is marked, nothing happens.
    for (size_t i = 0; bBack && m_RequestedOption < 0 && i < m_Options.size(); ++i) {
        if (m_Options[i].bExecuteOnBackEvent) m_RequestedOption = int(i);
    }
    // Reset before the callback runs, so one choice is reported once.
    const int chosen = std::exchange(m_RequestedOption, -1);
    if (chosen < 0 || chosen >= int(m_Options.size())) return;
    const auto callback = m_Options[size_t(chosen)].callback; // it may set another question
    if (callback) callback();
    // Comes after the callback. A dialog requested inside the callback is only queued, as the page
    // is still open, and is shown when the manager handles this event.
    m_OnOptionSelectedEvent.Raise(chosen);
}

void UIDialogManager::Visit(Fields& v) {
    v("page", m_Page);
}
void UIDialogManager::OnStart() {
    if (!m_Page) return;
    m_Page->PostCreated();
    m_Page->onOptionSelectedEvent().Subscribe(this, &UIDialogManager::OnAnswered);
    // Shows what was requested before the page was assigned or this component started.
    ShowNext();
}
void UIDialogManager::RequestDialog(UIDialogConfig i_Config) {
    m_Requests.push_back(std::move(i_Config));
    ShowNext();
}
void UIDialogManager::OnAnswered(int) {
    // Closing must come first, because ShowNext does nothing while the page is open.
    m_Page->CloseImmediate();
    ShowNext();
}
void UIDialogManager::ShowNext() {
    if (!m_Page || m_Page->isOpen() || m_Requests.empty()) return;
    m_Page->PostCreated(); // a page that is asked for before its first frame would hide itself in it
    const UIDialogConfig next = std::move(m_Requests.front());
    m_Requests.pop_front();
    m_Page->Set(next);
    m_Page->OpenImmediate();
}
// Waiting requests are dropped and the open question is closed without running an option's
// callback.
void UIDialogManager::Clear() {
    m_Requests.clear();
    if (m_Page) m_Page->CloseImmediate();
}

} // namespace framework

template struct engine::Class<framework::UIPage_Dialog>;
template struct engine::Class<framework::UIDialogManager>;
