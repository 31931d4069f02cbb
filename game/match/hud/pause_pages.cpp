/*
 * Turns match options into rows of widgets and passes the player's changes back. ShowTab takes the
 * names on a tab, makes or reuses a row for each and has it Show its option; a moved widget runs
 * through Change and the row's event to MatchOptions, after which ShowLayout refreshes what
 * depends on the way to steer. Rows outlive a closing of the page, so their listeners are kept
 * apart from those of the buttons.
 */
#include "game/match/hud/pause_pages.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/text/characters.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/game_input.h"

#include <fmt/format.h>

namespace game {

static bool IsPausePressed() {
    return Input::IsActionPressed("Menu/Pause");
}

void UIElement_MatchOption::Visit(Fields& v) {
    v("label", m_Label);
    v("toggle", m_Toggle);
    v("slider", m_Slider);
    v("choice", m_Choice);
    v("number", m_Number);
}
void UIElement_MatchOption::OnEnabled() {
    m_WhileEnabled.To(m_Toggle, &ZoNGUIToggleHandle::onChangeEvent, [this](bool i_bOn) { Change(i_bOn); });
    m_WhileEnabled.To(m_Slider, &ZoNGUISliderHandle::onNormalizedValueChangedEvent, [this](float f) {
        // The slider reports 0..1, spread here over the option's range: halfway between 0.5 and 2
        // gives 1.25. Show divides the other way round.
        if (m_Option) Change(Lerp(m_Option->low, m_Option->high, f));
    });
    m_WhileEnabled.To(m_Choice, &UIElement_Tabs::onSelectedEvent, [this](int i) { Change(float(i)); });
}
void UIElement_MatchOption::Change(float i_Value) {
    // Without an option the value is not even stored, as that test comes first. A value equal to
    // the last one stops here too, so a widget that repeats itself raises no event.
    if (!m_Option || std::exchange(m_Value, i_Value) == i_Value) return;
    Bind(m_Number, fmt::format("{:.2f}", i_Value));
    m_OnChangedEvent.Raise(*m_Option, i_Value);
}
void UIElement_MatchOption::Show(const MatchOption& i_Option, const GameModeClient* i_Client) {
    m_Option = nullptr; // what is set here is no change of the player's
    const std::string key = "option_" + ToLower(i_Option.name);
    std::string name;
    Bind(m_Label, QLocalization::TryGet(key, name) ? name : std::string(i_Option.name)); // developers read that
    const float value = m_Value = i_Option.Get(i_Client);
    Bind(m_Number, fmt::format("{:.2f}", value));
    // 2 choices give the switch, 3 the tabs, 0 a free value on the slider. With another count just
    // the label and number remain.
    BindActive(m_Toggle, i_Option.choices == 2);
    BindActive(m_Slider, i_Option.choices == 0);
    BindActive(m_Choice, i_Option.choices == 3);
    if (m_Toggle && m_Toggle->handledToggle()) m_Toggle->handledToggle()->Set(value != 0, false);
    if (m_Slider) m_Slider->SetNormalizedValue((value - i_Option.low) / (i_Option.high - i_Option.low), false);
    if (m_Choice &&
        i_Option.choices == 3) { // ways to steer: tilting comes first, and is offered where it does something
        m_Choice->GetComponentsInChildren<UIElement_Tab>(true)[0]->object().SetActive(InputUtility::HasTilt());
        m_Choice->Select(int(InputUtility::FlightMethod()));
    }
    // Rows are reused, so one dimmed for its former option must be freed again; ShowLayout dims it
    // anew where needed.
    SetUsable(true);
    // Set last, which lets Change through again. The row keeps the address, so the option has to
    // outlive its display.
    m_Option = &i_Option;
}
void UIElement_MatchOption::SetUsable(bool i_bUsable) {
    if (auto* widget = GetComponent<Visual>()) widget->SetAlpha(i_bUsable ? 1 : 0.5f);
    if (auto* area = m_Toggle ? m_Toggle->GetComponent<TouchArea>() : nullptr) area->SetEnabled(i_bUsable);
}

void UIPage_InGameOptions::Tab::Visit(Fields& v) {
    v("options", options);
    v("fingers", fingers);
    v("keys", keys);
}
void UIPage_InGameOptions::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("toggles", m_Toggles);
    v("tabs", m_Tabs);
    v("row", m_Row);
    v("rowHeight", m_RowHeight);
    v("resume", m_ButtonCancel);
    v("leave", m_ButtonLeave);
    v("calibrate", m_ButtonCalibrate);
    v("preview", m_InputPreview);
}
void UIPage_InGameOptions::OnOpen() {
    // Drops the listeners of an earlier opening, or one click would be handled twice.
    m_WhileOpen.Stop();
    m_WhileOpen.To(m_Toggles, &UIElement_Tabs::onSelectedEvent, this, &UIPage_InGameOptions::ShowTab);
    m_WhileOpen.To(m_ButtonCancel, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (client()) client()->CancelPause();
    });
    m_WhileOpen.To(m_ButtonLeave, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (client()) client()->RequestLeave();
    });
    m_WhileOpen.To(m_ButtonCalibrate, &ZoNGUIButtonHandle::onClickEvent, [this] {
        InputUtility::UpdateCalibration();
        if (client()) client()->CancelPause();
    });
    ShowTab(m_Toggles ? m_Toggles->selected() : 0);
}
void UIPage_InGameOptions::ShowLayout() {
    const FlightInputMethod method = InputUtility::FlightMethod();
    bool bLayouts = false;
    for (const auto& row : m_Rows) {
        // Hidden rows still hold the option of a former tab; if they counted, the preview would
        // stay on tabs without the steering choice.
        if (!row || !row->object().activeSelf() || !row->option()) continue;
        bLayouts |= row->option()->name == "FlightInputMethod";
        // Blocked just where both hold: there is a touch screen and steering is by accelerometer.
        if (row->option()->name == "bFlightInputInvertY")
            row->SetUsable(!Input::HasTouchScreen() || method != FlightInputMethod::Accelerometer);
    }
    BindActive(m_ButtonCalibrate, bLayouts && method == FlightInputMethod::Accelerometer);
    BindActive(m_InputPreview, bLayouts);
    if (m_InputPreview && bLayouts)
        m_InputPreview->SetTexture(
            Assets::Load<Texture>("ui/layouts/" + NameOf(method) + "_" + InputUtility::SelectLayout()).get());
}
void UIPage_InGameOptions::ShowTab(int i_Index) {
    if (!m_Row || i_Index < 0 || i_Index >= int(m_Tabs.size())) return;
    m_Row->object().SetActive(false);
    size_t shown = 0;
    const Tab& tab = m_Tabs[size_t(i_Index)];
    for (const Tab& each : m_Tabs) BindActive(each.keys, &each == &tab && !Input::HasTouchScreen());
    const bool bFingers = !tab.fingers.empty() && Input::HasTouchScreen();
    // With options "VolumeMaster VolumeMusic" and fingers "VolumeMaster", a touch screen gets one
    // row and other machines two. Empty fingers fall back to the options.
    for (const std::string& name : Split(bFingers ? tab.fingers : tab.options, ' ', true)) {
        const MatchOption* option = MatchOptions::Find(name);
        if (!option || !MatchOptions::IsOffered(name)) continue;
        if (name == "AutoAimEnabled" && client() && !client()->mode().bAimAssist()) continue; // nobody is, there
        // Rows are made on demand and keep their place: with a height of 62 the third lies 124
        // below the template. Names skipped above do not raise the count, so no gaps arise.
        if (m_Rows.size() <= shown) {
            SceneObject* made = Instantiate(m_Row->object(), m_Row->object().parent());
            made->transform().SetLocalPosition(m_Row->transform().localPosition() -
                                               Vector3(0, m_RowHeight * float(shown), 0));
            auto& row = m_Rows.emplace_back(made->GetComponent<UIElement_MatchOption>());
            // Attached once, when the row is made. In m_WhileOpen it would end with the first
            // closing, and reused rows would no longer reach the match.
            m_WhileThere.To(row->onChangedEvent(), [this](const MatchOption& i_Option, float i_Value) {
                if (client()) MatchOptions::Change(*client(), i_Option.name, i_Value);
                ShowLayout();
            });
        }
        m_Rows[shown]->object().SetActive(true);
        m_Rows[shown++]->Show(*option, client());
    }
    // Going from a tab of five rows to one of two hides the last three, which wait for reuse.
    for (; shown < m_Rows.size(); ++shown) m_Rows[shown]->object().SetActive(false);
    ShowLayout();
}
void UIPage_InGameOptions::OnTick() {
    if (IsPausePressed() && client()) client()->CancelPause();
}

void UIPage_InGamePause::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("button", m_Button);
}
void UIPage_InGamePause::OnOpen() {
    m_WhileOpen.Stop();
    m_WhileOpen.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIPage_InGamePause::Pause);
}
void UIPage_InGamePause::Pause() {
    if (client()) client()->Fly_RequestPause(); // the same wish in both states
}
void UIPage_InGamePause::OnTick() {
    if (IsPausePressed()) Pause();
}

} // namespace game

// Explicit instantiations have to stand in a namespace that encloses the template, so they follow
// the end of game.
template struct engine::Class<game::UIElement_MatchOption>;
template struct engine::Class<game::UIPage_InGameOptions>;
template struct engine::Class<game::UIPage_InGamePause>;
