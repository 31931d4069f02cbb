/*
 * Draws the tabs of the settings and their rows, and carries each choice to the system it
 * concerns. A row is known by name only: UIElement_Setting::Show looks the name up among the
 * settings here, then among those of the features, and last among the match options. The screen
 * keeps one pool of rows for all tabs; ShowTab picks the tab and ShowRows fills the pool with its
 * names. A change of a match option comes back through OnChanged, while the other settings act
 * through their choose function.
 */
#include "game/menu/settings/settings_screen.h"

#include "engine/input/input.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/render/window.h"
#include "framework/runtime/localization.h"
#include "game/app/audio_system.h"
#include "game/app/common_popups.h"
#include "game/app/quality.h"
#include "game/common/analytics.h"
#include "game/common/game_input.h"
#include "game/common/game_options.h"
#include "game/meta/events/event_words.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/publisher/tamblor.h"
#include "game/startup/benchmark.h"
#include "game/startup/frame_limit.h"
#include "game/startup/restarter.h"

namespace game {

// --- what can be set beside the options of a match

// Those whose texts the game has, each as its speakers call it.
static std::vector<ButtonDropdownEntry> Languages() {
    // The first of each pair is the id, which has to match both the name of the text file and that
    // of a SystemLanguage. The second is what the player reads.
    static constexpr const char* c_Names[][2] = {{"English", "English"},  {"German", "Deutsch"},
                                                 {"Spanish", "Español"},  {"French", "Français"},
                                                 {"Italian", "Italiano"}, {"Portuguese", "Português"},
                                                 {"Polish", "Polski"},    {"Turkish", "Türkçe"},
                                                 {"Russian", "Русский"},  {"Indonesian", "Bahasa Indonesia"},
                                                 {"Japanese", "日本語"},  {"Korean", "한국어"},
                                                 {"Chinese", "简体中文"}};
    const std::vector<std::string> files = Assets::List("Localization", ".txt");
    std::vector<ButtonDropdownEntry> languages;
    // The order of the table is kept, and a language without a file is left out. "German" is
    // offered only if "Localization/German" is in the list.
    for (const auto& [id, name] : c_Names)
        if (std::find(files.begin(), files.end(), std::string("Localization/") + id) != files.end())
            languages.push_back({id, name, {}});
    return languages;
}
static std::string CurrentLanguage() {
    return std::string(NameOf(ApplicationLanguage::GetCurrentLanguage()));
}
// Whoever has clicked on a language that he cannot read finds his own one again: each answer is the name of a language, as its
// speakers write it. Nothing is chosen before.
static void ChooseLanguage(const std::string& i_Id) {
    SystemLanguage language = SystemLanguage::English;
    // English is only a starting value. An id that names no language ends here, before the player
    // is asked.
    if (!FromName(i_Id, language)) return;
    const std::vector<ButtonDropdownEntry> all = Languages();
    // A language that is not on offer has no label, so its id stands in.
    auto nameOf = [&](const std::string& i_Language) {
        const auto found = std::ranges::find(all, i_Language, &ButtonDropdownEntry::m_Id);
        return found != all.end() ? found->m_Label : i_Language;
    };
    const std::string before = CurrentLanguage();
    // Both buttons carry language names. The first takes the new language, and there the options
    // are saved before the restart, which would otherwise come first. The second changes nothing,
    // but has the rows drawn again, so the list goes back from the clicked language to the current
    // one.
    CommonPopups::ShowPopup(
        QLocalization::Get("popup_ui_language_changed_popup_title"),
        QLocalization::Get("popup_ui_language_changed_popup_message"), nameOf(i_Id), nameOf(before),
        [language, before] {
            ApplicationLanguage::SetGameLanguage(language);
            Tamblor::SendLanguageChangedEvent(std::string(NameOf(language)), before);
            GameOptions::SaveMain();
            ApplicationUtils::RestartApp();
        },
        &SettingsRow::TellChanged);
}

// All changes of quality go through here. The event is sent only if the level itself moved, not
// for a single override. The frame limit comes last, since it is read from the quality after the
// change. Without a quality object nothing happens.
template <class F>
static void ChangeQuality(F i_Change) {
    Quality* quality = QualityController::qualityMain();
    if (!quality) return;
    const int before = quality->qualityLevelIndex();
    i_Change(*quality);
    if (quality->qualityLevelIndex() != before) Tamblor::SendQualitySettingsEvent(false, quality->qualityLevelIndex());
    quality->ApplyAll(true, true);
    FrameLimit::Set(quality->menuFrameRate());
}
// Show compares a setting's entries with this pointer to decide between a switch and a list. A
// function of its own with the same two entries would be drawn as a list.
static constexpr auto OffAndOn = SettingsRow::OffAndOn;

// The members are name, entries, selected and choose, in this order. What selected returns has to
// be one of the ids in entries, or the row cannot mark it. The lambdas capture nothing, as they
// are kept as function pointers.
static const Setting c_Settings[] = {
    {"language", Languages, CurrentLanguage, ChooseLanguage},
    {"fullscreen", OffAndOn, [] { return std::string(Window::IsFullScreen() ? "1" : "0"); },
     [](const std::string& i_Id) { Window::SetFullScreen(i_Id == "1"); }},
    {"quality",
     [] {
         // The id of a level is its index as text, which choose turns back into a number: "2"
         // becomes level 2. Without a quality object the list is empty.
         std::vector<ButtonDropdownEntry> levels;
         const Quality* quality = QualityController::qualityMain();
         for (int i = 0; quality && i < quality->numQualityLevels(); ++i)
             levels.push_back({std::to_string(i), QLocalization::Get("quality_" + std::to_string(i)), {}});
         return levels;
     },
     [] {
         const Quality* quality = QualityController::qualityMain();
         return std::to_string(quality ? quality->qualityLevelIndex() : 0);
     },
     [](const std::string& i_Id) { ChangeQuality([&](Quality& q) { q.SetQualityLevelByIndex(std::stoi(i_Id)); }); }},
    {"framerate",
     [] {
         std::vector<ButtonDropdownEntry> modes;
         // These ids have to be names of FrameRateMode, because selected writes them with NameOf
         // and choose reads them with FromName.
         for (const char* id : {"30", "30_60", "60"})
             modes.push_back({id, QLocalization::Get("settings_framerate_" + std::string(id)), {}});
         return modes;
     },
     [] {
         const Quality* quality = QualityController::qualityMain();
         return std::string(NameOf(quality ? quality->appliedFrameRateMode() : FrameRateMode::e30));
     },
     [](const std::string& i_Id) {
         FrameRateMode mode = FrameRateMode::e30;
         if (FromName(i_Id, mode)) ChangeQuality([&](Quality& q) { q.SetFrameRateModeOverride(true, mode); });
     }},
    {"resolution", OffAndOn,
     [] {
         // The row shows what is applied, while choose sets the override. So it is also right when
         // the value came from the level.
         const Quality* quality = QualityController::qualityMain();
         return std::string(quality && quality->appliedFullResolution() ? "1" : "0");
     },
     [](const std::string& i_Id) {
         ChangeQuality([&](Quality& q) { q.SetFullResolutionOverride(true, i_Id == "1"); });
     }},
    {"depthoffield", OffAndOn,
     [] {
         const Quality* quality = QualityController::qualityMain();
         return std::string(quality && quality->appliedDepthOfField() ? "1" : "0");
     },
     [](const std::string& i_Id) { ChangeQuality([&](Quality& q) { q.SetDepthOfFieldOverride(true, i_Id == "1"); }); }},
    {"benchmark", nullptr, [] { return QLocalization::Get("settings_benchmark_button"); },
     [](const std::string&) {
         // The mark is set before the start, and MainMenu_Settings takes it back when the player
         // returns here.
         Benchmark::s_bForSettings = true;
         Benchmark::Start();
     }},
    {"threatmarkers", OffAndOn, [] { return std::string(GameOptions::option_ShowThreatMarkersMain() ? "1" : "0"); },
     [](const std::string& i_Id) {
         GameOptions::Set_ShowThreatMarkersMain(i_Id == "1");
         GameOptions::SaveMain();
     }},
};

// The table above wins over a feature's row of the same name. Null means neither has it, and Show
// then tries the match options.
static const Setting* FindSetting(const std::string& i_Name) {
    const Setting* found = std::ranges::find(c_Settings, i_Name, &Setting::name);
    return found != std::end(c_Settings) ? found : SettingsRow::Find(i_Name);
}

// --- a row

void UIElement_Setting::Visit(Fields& v) {
    v("label", m_Label);
    v("list", m_List);
    v("onOff", m_OnOff);
    v("button", m_Button);
    v("buttonLabel", m_ButtonLabel);
    // These three are the controls of a match option. Show switches them off when the row is used
    // for a Setting.
    v("toggle", m_Others[0]);
    v("slider", m_Others[1]);
    v("choice", m_Others[2]);
    v("value", m_Value);
}
void UIElement_Setting::OnEnabled() {
    // A change without an entry is ignored, since there is no id to choose.
    m_WhileEnabled.To(m_List, &UIElement_Button_Dropdown::onChange, [this](const ButtonDropdownEntry* i_Entry) {
        if (i_Entry) Choose(i_Entry->id());
    });
    m_WhileEnabled.To(m_OnOff, &ZoNGUIToggleHandle::onChangeEvent, [this](bool i_bOn) { Choose(i_bOn ? "1" : "0"); });
    // A button does not go through Choose: what is selected there is only its caption, so there is
    // nothing to compare with.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (m_Setting) m_Setting->choose("");
    });
}
void UIElement_Setting::Choose(const std::string& i_Id) {
    // Choosing what is already selected does nothing, which spares the player a question about the
    // language he has.
    if (m_Setting && i_Id != m_Setting->selected()) m_Setting->choose(i_Id);
}
void UIElement_Setting::Show(const std::string& i_Name) {
    m_Setting = nullptr; // what is set here is no choice of the player's
    const Setting* found = FindSetting(i_Name);
    // For a found setting exactly one of the four controls is shown. "fullscreen" gets the switch,
    // "language" the list and "benchmark" the button; a setting that is closed or has no choose
    // gets the plain value.
    const bool bOpen = found && found->choose && (!found->isOpen || found->isOpen());
    const bool bOnOff = bOpen && found->entries == OffAndOn;
    const bool bList = bOpen && found->entries && !bOnOff;
    BindActive(m_OnOff, bOnOff);
    BindActive(m_List, bList);
    BindActive(m_Button, bOpen && !found->entries);
    BindActive(m_Value, found && !bOpen);
    // A match option draws itself through the option element. m_Setting stays null here, so the
    // controls of a setting cannot choose anything meanwhile.
    if (!found) {
        if (const MatchOption* known = MatchOptions::Find(i_Name); known && option()) option()->Show(*known, nullptr);
        return;
    }
    // Rows are used again by other tabs, so the controls of an earlier match option may still be
    // visible.
    for (const auto& other : m_Others) BindActive(other.get(), false);
    std::string label;
    if (found->label)
        label = found->label();
    else if (!QLocalization::TryGet("settings_" + i_Name, label))
        label = i_Name; // developers read that
    Bind(m_Label, label);
    Bind(m_Value, bOpen ? "" : found->selected());
    if (bList && m_List) {
        // The entries go in first, because the selected one is looked for among them.
        m_List->SetEntries(found->entries());
        m_List->SetSelectedOption(found->selected());
    }
    if (bOnOff && m_OnOff && m_OnOff->handledToggle()) m_OnOff->handledToggle()->Set(found->selected() == "1", false);
    if (bOpen && !found->entries) Bind(m_ButtonLabel, found->selected());
    // From here on the player's clicks count, as all controls have their values.
    m_Setting = found;
}

// --- the screen

std::vector<std::string> UIContent_Settings::Tab::GetRows() const {
    // The order of the names is the order on the screen: common options, those for touch, then the
    // rows of features. The check for what is offered runs before the last group is added, so a
    // feature's row depends on its own isShown alone.
    std::vector<std::string> names = Split(settings, ' ', true);
    if (Input::HasTouchScreen())
        for (const std::string& finger : Split(fingers, ' ', true)) names.push_back(finger);
    std::erase_if(names, [](const std::string& i_Name) { return !MatchOptions::IsOffered(i_Name); });
    for (const std::string& row : SettingsRow::NamesOf(name)) names.push_back(row);
    return names;
}
void UIContent_Settings::Tab::Visit(Fields& v) {
    v("name", name);
    v("settings", settings);
    v("fingers", fingers);
    v("page", page);
    v("button", button);
    v("badge", badge);
    v("keys", keys);
}
void UIContent_Settings::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("toggles", m_Toggles);
    v("tabs", m_Tabs);
    v("row", m_Row);
    v("rowHeight", m_RowHeight);
    v("preview", m_InputPreview);
    v("view", m_View);
}

// From now on the quality is the player's choice: no measurement changes it, and each row keeps what it shows.
void UIContent_Settings::ContentDidLoad() {
    UIContent_Screen::ContentDidLoad();
    ChangeQuality([](Quality& q) {
        // Each override gets the value that is applied already, so fixing it changes nothing the
        // player sees.
        q.SetFullResolutionOverride(true, q.appliedFullResolution());
        q.SetFrameRateModeOverride(true, q.appliedFrameRateMode());
        q.SetDepthOfFieldOverride(true, q.appliedDepthOfField());
    });
}
void UIContent_Settings::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    // These three are compared in ContentWillDisappear, which reports only what differs at the end
    // of the visit.
    m_EnterMethod = GameOptions::option_FlightInputMethodMain();
    m_bEnterAutoAim = GameOptions::option_AutoAimEnabledMain();
    m_bEnterThreatMarkers = GameOptions::option_ShowThreatMarkersMain();
    GA::NewDesignEventMain({"MAINMENU", "Settings", GAUtility::GetPlayerLevel()});
    // The wish is used up by reading it. If that tab is unknown or empty, the first one with
    // content opens, and index 0 if none has any.
    auto asked = std::ranges::find(m_Tabs, std::exchange(m_AskedTab, ""), &Tab::name);
    if (asked == m_Tabs.end() || !asked->HasContent()) asked = std::ranges::find_if(m_Tabs, &Tab::HasContent);
    const int first = asked != m_Tabs.end() ? int(asked - m_Tabs.begin()) : 0;
    ShowTabs();
    if (m_Toggles) m_Toggles->Select(first);
    // Called directly, because the listener for a selected tab is connected only in
    // ContentDidAppear.
    ShowTab(first);
}
void UIContent_Settings::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // All but the first of these lead to ShowRows, since each can change a shown value or the set
    // of rows.
    m_WhileShown.To(m_Toggles, &UIElement_Tabs::onSelectedEvent, this, &UIContent_Settings::ShowTab);
    m_WhileShown.To(SettingsRow::onChangedEvent(), this, &UIContent_Settings::ShowRows);
    m_WhileShown.To(Window::onResized(), this, &UIContent_Settings::ShowRows); // by its key it may fill the screen now
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    m_WhileShown.To(user->onPlayerNameChangedEvent(), this, &UIContent_Settings::ShowRows);
    m_WhileShown.To(user->statistics().onExpIncreasedEvent(), [this](const auto&...) { ShowRows(); }); // opens some
}
void UIContent_Settings::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    GameOptions::SaveMain();
    const FlightInputMethod method = GameOptions::option_FlightInputMethodMain();
    // A switch turned on and off again within one visit sends nothing.
    auto tell = [](const char* i_What, bool i_Before, bool i_Now) {
        if (i_Before != i_Now) GA::NewDesignEventMain({"MAINMENU", "Settings", i_What, i_Now ? "ON" : "OFF"});
    };
    if (method != m_EnterMethod)
        GA::NewDesignEventMain({"CONTROL", "Changed", NameOf(method), GAUtility::GetPlayerLevel()});
    tell("AutoAimToggle", m_bEnterAutoAim, GameOptions::option_AutoAimEnabledMain());
    tell("ThreatMarkers", m_bEnterThreatMarkers, GameOptions::option_ShowThreatMarkersMain());
}

// Hides empty tabs and shares the width of the bar among the others. The widths have to be set
// before the table places the buttons.
void UIContent_Settings::ShowTabs() {
    int shown = 0;
    for (const Tab& tab : m_Tabs) {
        const bool bThere = tab.HasContent();
        shown += bThere;
        UIBinder::BindActive(tab.button, bThere);
        UIBinder::BindActive(tab.badge, tab.page && tab.page->HasNews());
    }
    auto* table = m_Toggles ? m_Toggles->GetComponent<FlowTable>() : nullptr;
    const auto* room = m_Toggles ? m_Toggles->GetComponent<Visual>() : nullptr;
    // The test of shown also keeps the division below from dividing by zero.
    if (!table || !room || !shown) return;
    // With a bar of 1000, five tabs and a padding of 10 each button gets 1000 / 5 - 20 = 180,
    // unless c_WidestTab is smaller.
    const int width = room->width() / shown - int(2 * table->padding.x); // more of them are narrower
    for (const Tab& tab : m_Tabs)
        if (auto* button = tab.button ? tab.button->GetComponent<Visual>() : nullptr) {
            button->SetWidth(std::min(width, c_WidestTab));
            // What hangs on the button is fitted to its new width.
            engine::UpdateHierarchyAnchors(&tab.button->transform(), false);
        }
    table->Reposition();
}
void UIContent_Settings::ShowTab(int i_Index) {
    if (!m_Row || i_Index < 0 || i_Index >= int(m_Tabs.size())) return;
    // ShowRows and OnChanged read the tab from here, so it is set before rows are drawn.
    m_Tab = i_Index;
    for (const Tab& tab : m_Tabs) {
        const bool bShown = &tab == &m_Tabs[size_t(i_Index)];
        UIBinder::BindActive(tab.page, bShown);
        UIBinder::BindActive(tab.keys, bShown && !Input::HasTouchScreen());
    }
    // Opening the tab counts as seeing its news. ShowTabs asks HasNews again when the screen next
    // appears.
    UIBinder::BindActive(m_Tabs[size_t(i_Index)].badge, false);
    ShowRows();
    // The view goes to the top only for a new tab. ShowRows alone leaves the position, so a
    // changed setting does not make the list jump.
    if (m_View) m_View->ResetPosition();
}
void UIContent_Settings::ShowRows() {
    // m_Row is only the pattern for the copies and is not shown itself.
    m_Row->object().SetActive(false);
    // The pool is as large as the longest tab needs and never shrinks, so changing tabs normally
    // creates nothing. It grows when a row is opened later.
    size_t most = 0;
    for (const Tab& tab : m_Tabs) most = std::max(most, tab.GetRows().size());
    while (m_Rows.size() < most) {
        SceneObject* made = Instantiate(m_Row->object(), m_Row->object().parent());
        // The place follows from the number of rows made so far: with a height of 60 the third one
        // stands 120 below the pattern.
        made->transform().SetLocalPosition(m_Row->transform().localPosition() -
                                           Vector3(0, m_RowHeight * float(m_Rows.size()), 0));
        m_Rows.emplace_back(made->GetComponent<UIElement_Setting>());
        // Connected once, when the row is made. Doing it at each drawing would call OnChanged
        // several times for one change.
        if (auto* option = m_Rows.back()->option())
            m_OfRows.To(option->onChangedEvent(), this, &UIContent_Settings::OnChanged);
    }
    const Tab& tab = m_Tabs[size_t(m_Tab)];
    // Kept so that OnChanged can tell whether a value has opened or closed other rows.
    m_Names = tab.GetRows();
    for (size_t i = 0; i < m_Rows.size(); ++i) {
        // Rows beyond the names of this tab are switched off and wait for a longer one.
        m_Rows[i]->object().SetActive(i < m_Names.size());
        if (i < m_Names.size()) m_Rows[i]->Show(m_Names[i]);
    }
    if (m_View) m_View->InvalidateBounds();
    UIBinder::BindActive(m_InputPreview, !tab.fingers.empty() && Input::HasTouchScreen());
    ShowLayout();
}
void UIContent_Settings::OnChanged(const MatchOption& i_Option, float i_Value) {
    // The value is stored first, since saving, the volumes and GetRows all read the options
    // afterwards.
    i_Option.Set(i_Value);
    GameOptions::SaveMain();
    AudioSystem::SetVolumesFromOptionsMain();
    // ShowRows ends with ShowLayout itself, so both ways bring the layout up to date.
    if (m_Tabs[size_t(m_Tab)].GetRows() != m_Names) return ShowRows(); // it opens others
    ShowLayout();
}
void UIContent_Settings::ShowLayout() {
    const FlightInputMethod method = InputUtility::FlightMethod();
    // The row is looked for by its option, as its position differs from tab to tab. Inverting is
    // closed only on a touch screen that is steered by tilting.
    for (const auto& row : m_Rows)
        if (row->option() && row->option()->option() && row->option()->option()->name == "bFlightInputInvertY")
            row->option()->SetUsable(!Input::HasTouchScreen() || method != FlightInputMethod::Accelerometer);
    // The picture is loaded only while the preview is visible. Its name joins the flight method
    // and the layout with an underscore.
    if (m_InputPreview && m_InputPreview->object().activeSelf())
        m_InputPreview->SetTexture(
            Assets::Load<Texture>("ui/layouts/" + std::string(NameOf(method)) + "_" + InputUtility::SelectLayout())
                .get());
}

} // namespace game

template struct engine::Class<game::UIElement_Setting>;
template struct engine::Class<game::UIContent_Settings>;
