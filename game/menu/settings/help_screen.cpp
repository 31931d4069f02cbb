/*
 * Shows a list of questions with the answer to the selected one, and sends the player's own
 * question to the host. When the screen appears it splits the names out of m_Questions, and Select
 * draws everything from them by building text keys. Send works on its own: it posts the cleaned
 * text with a description of the machine, and clears the field only after a result has come. The
 * row at the end puts a button for the screen into the settings.
 */
#include "game/menu/settings/help_screen.h"

#include "engine/files/files.h"
#include "engine/objects/fields.h"
#include "engine/services/device.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/app/common_popups.h"
#include "game/economy/features.h"
#include "game/menu/settings/host_address.h"
#include "game/menu/settings/setting.h"
#include "game/meta/profile/support.h"
#include "game/records/squadron_texts.h"
#include "game/requests/functions/profile.h"
#include "game/requests/request_builder.h"
#include "game/titledata/configs.h"

namespace game {

void UIElement_HelpRow::Visit(Fields& v) {
    v("label", m_Label);
    v("switch", m_Switch);
}
void UIElement_HelpRow::Set(const std::string& i_Question, bool i_bSelected) {
    UIBinder::Bind(m_Label, i_Question);
    UIBinder::Bind(m_Switch, "default", i_bSelected ? "highlighted" : "default");
}

void UIContent_Help::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("questions", m_Questions);
    v("list", m_List);
    v("question", m_Question);
    v("answer", m_Answer);
    v("hostArea", m_HostArea);
    v("input", m_Input);
    v("sendButton", m_SendButton);
}
void UIContent_Help::Open() {
    if (auto* help = UIManager::GetOrLoadContentByTypeMain<UIContent_Help>()) help->ShowImmediate();
}
void UIContent_Help::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    m_Names = Split(m_Questions, ' ', true);
    if (TextField* input = m_Input ? m_Input->handledInput() : nullptr) {
        input->placeholder = QLocalization::Get("help_write");
        input->limit = Support::c_LongestQuestion;
    }
    UIBinder::BindActive(m_HostArea, IsAtHost());
    // This has to follow the split, because Select checks its index against m_Names. If there are
    // no names, it returns and leaves the labels as they are.
    Select(0);
}
void UIContent_Help::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // Submitting in the field and clicking the button both end in Send, so its checks hold for
    // either way.
    m_WhileShown.To(m_List, &ListView::onRowClick, this, &UIContent_Help::Select);
    m_WhileShown.To(m_Input, &ZoNGUIInputFieldHandle::onSubmitEvent, this, &UIContent_Help::Send);
    m_WhileShown.To(m_SendButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Help::Send);
}

// Some answers differ between home and a host, and say where things are.
static std::string Answer(const std::string& i_Name) {
    const std::string key = "help_" + i_Name + "_answer";
    std::string own;
    const std::string place = IsAtHost() ? "_host" : "_home";
    // The text for the place goes first, the common one is the fallback. For a name "x" at home
    // this tries "help_x_answer_home" and then "help_x_answer".
    const std::string text = QLocalization::TryGet(key + place, own) ? own : QLocalization::Get(key);
    // Every answer gets the same two values in this order, whether it uses them or not: the
    // address at a host or the data folder at home, then the level for changing the name.
    return Format(text, IsAtHost() ? HostAddressForOthers() : Files::persistentData(),
                  GamePlayFab::Get<PTD_Configs>()->usernameChangeableAtLevel);
}
void UIContent_Help::Select(int i_Index) {
    if (i_Index < 0 || i_Index >= int(m_Names.size())) return;
    // Set before the list is filled, since the filling compares each row with it. All rows are
    // filled again, so the one selected before loses its highlight.
    m_Selected = i_Index;
    if (m_List)
        m_List->Fill<UIElement_HelpRow>(int(m_Names.size()), [this](UIElement_HelpRow& row, int i) {
            row.Set(QLocalization::Get("help_" + m_Names[size_t(i)]), i == m_Selected);
        });
    const std::string& name = m_Names[size_t(i_Index)];
    UIBinder::Bind(m_Question, QLocalization::Get("help_" + name));
    UIBinder::Bind(m_Answer, Answer(name));
}
// Whoever is to help has to know where it happens. The page says that this goes along.
static std::string DescribeMachine() {
    return Join({Device::applicationVersion(), Device::system(), Device::model(), Device::language(), Device::region()},
                " · ");
}
// A beginner has no letters yet, and hears when he will.
static std::string DescribeAnswer() {
    // An empty condition adds nothing; otherwise it stands on a line of its own below the thanks.
    const std::string letters =
        FeaturesFlagsUtility::ComputeState(Feature::Inbox).BuildUnlockConditionText(Feature::Inbox);
    return QLocalization::Get("help_sent_text") + (letters.empty() ? "" : "\n" + letters);
}
// What was written stays in its field until the host has it.
void UIContent_Help::Send() {
    TextField* input = m_Input ? m_Input->handledInput() : nullptr;
    // The check is made on the cleaned text, so a message of which cleaning leaves nothing is not
    // sent.
    const std::string text = input ? SquadronTexts::CleanMessage(input->text()) : "";
    if (text.empty()) return;
    // The text is captured as it was sent, because the player can go on typing or leave before the
    // answer comes.
    auto done = [self = Ref(this), text](IRequest& i_Request) {
        if (!ResponseUtils::GetResult<CloudScriptResult>(i_Request)) return;
        TextField* field = self && self->m_Input ? self->m_Input->handledInput() : nullptr;
        // The field is cleared only if it still holds what was sent. Words added in the meantime
        // stay, and the popup comes either way.
        if (field && SquadronTexts::CleanMessage(field->text()) == text) field->SetText("");
        CommonPopups::ShowInformationPopupProceed(QLocalization::Get("help_sent"), DescribeAnswer(), {});
    };
    ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<CloudScriptResult>(
        PlayFabHandlers::Main::AskHost, Json::Object({{"text", text}, {"machine", DescribeMachine()}}), done));
}

// It has no entries and so becomes a button. Its place is 40, after the networks at 30 and before
// the reports at 50.
static const SettingsRow c_Help("account",
                                {.name = "help",
                                 .selected = [] { return QLocalization::Get("settings_help_button"); },
                                 .choose = [](const std::string&) { UIContent_Help::Open(); }},
                                SettingsRow::Help);

} // namespace game

template struct engine::Class<game::UIElement_HelpRow>;
template struct engine::Class<game::UIContent_Help>;
