/*
 * Holds the form in which a squadron is created or edited, with its grid of badges. SetCreation or
 * SetEditing must come before the screen appears, since ContentWillAppear fills the fields from
 * the m_Config they leave. From then on each input changes m_Config, and ShowNumbers draws the
 * lengths, trophies, type and badge from it. The confirm button raises an event with m_Config, and
 * the listener does the rest. ShowErrors puts the reasons of a validation beside the name and the
 * description.
 */
#include "game/menu/squadrons/edit_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/characters.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/squadrons/search_screen.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/records/squadron_texts.h"
#include "game/userdata/match/results.h"

#include <algorithm>

namespace game {

// --- badges to choose from

void UIElement_SquadronBadgeRow::Visit(Fields& v) {
    v("badges", m_Badges);
    v("buttons", m_Buttons);
}
void UIElement_SquadronBadgeRow::OnEnabled() {
    // The listeners are set once per enabling, while Set may fill the row anew. So they look up
    // the id at the click, and a button beyond the last id does nothing.
    for (size_t i = 0; i < m_Buttons.size(); ++i)
        m_WhileEnabled.To(m_Buttons[i], &ZoNGUIButtonHandle::onClickEvent, [this, i] {
            if (i < m_Ids.size() && m_OnChosen) m_OnChosen(m_Ids[i]);
        });
}
void UIElement_SquadronBadgeRow::Set(int i_Row, std::function<void(const std::string&)> i_OnChosen) {
    m_OnChosen = std::move(i_OnChosen);
    // The row may have held other badges before, and old ids would shift the new ones away from
    // their buttons.
    m_Ids.clear();
    const auto* badges = GamePlayFab::Get<PTD_SquadronsBadges>();
    for (size_t i = 0; i < m_Badges.size(); ++i) {
        // Counts on through the rows: with 4 columns, the second badge of row 2 is entry 2 * 4 + 1
        // = 9. Ids are added only for badges that exist, so they match the buttons as long as the
        // gaps come at the end of the last row.
        const auto badge = badges->GetEntryByIndex(i_Row * c_Columns + int(i));
        UIBinder::BindActive(m_Badges[i], badge != nullptr);
        if (!badge) continue;
        m_Badges[i]->Set(badge->id);
        m_Ids.push_back(badge->id);
    }
}

// --- the form

void UIContent_Squadrons_Create::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("badge", m_Badge);
    v("badgeButton", m_BadgeButton);
    v("badges", m_Badges);
    v("badgeList", m_BadgeList);
    v("name", m_Name);
    v("nameLength", m_NameLength);
    v("nameError", m_NameError);
    v("description", m_Description);
    v("descriptionLength", m_DescriptionLength);
    v("descriptionError", m_DescriptionError);
    v("country", m_Country);
    v("trophies", m_Trophies);
    v("lessButton", m_LessButton);
    v("moreButton", m_MoreButton);
    v("type", m_Type);
    v("typeButton", m_TypeButton);
    v("confirmButton", m_ConfirmButton);
    v("confirmLabel", m_ConfirmLabel);
    v("price", m_Price);
    v("priceLabel", m_PriceLabel);
}
void UIContent_Squadrons_Create::SetCreation() {
    m_bEditing = false;
    const auto* account = ZoPlayFabManager::instance();
    // Assigns a whole new config, so nothing of a squadron edited before stays in the form.
    m_Config = {.countryCode = account ? account->currentUserCountryCode() : ""};
    m_MostTrophies = GamePlayFab::Get<PUD_Trophies>()->trophies;
}
void UIContent_Squadrons_Create::SetEditing(const SquadronBasicInfo& i_Squadron) {
    m_bEditing = true;
    m_Config = i_Squadron.GetConfig();
    // A squadron may already ask for more trophies than this player has. With 300 of his own and
    // 500 required the limit is 500; at 300, the first press of a button would clamp the
    // requirement down.
    m_MostTrophies = std::max(GamePlayFab::Get<PUD_Trophies>()->trophies, m_Config.requiredTrophies);
}

void UIContent_Squadrons_Create::FillField(ZoNGUIInputFieldHandle* i_Field, const std::string& i_Text,
                                           int32_t i_Limit) {
    // The handle may be absent, or have no input to handle; then there is nothing to fill.
    TextField* input = i_Field ? i_Field->handledInput() : nullptr;
    if (!input) return;
    input->limit = i_Limit;
    input->SetText(i_Text);
}
void UIContent_Squadrons_Create::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    const auto* config = GamePlayFab::Get<PTD_SquadronsConfig>();
    const auto* badges = GamePlayFab::Get<PTD_SquadronsBadges>();
    SetTitle(QLocalization::Get(m_bEditing ? "squadrons_edit_title" : "squadrons_create_title"));
    // An unknown or unset badge becomes the first one. If there are no badges at all the id stays
    // as it is, which keeps entry 0 from being read.
    if (!badges->GetEntryById(m_Config.badgeId) && badges->entriesCount())
        m_Config.badgeId = badges->GetEntryByIndex(0)->id;
    // The country of an account need not be in the list, and the dropdown can only show what is.
    if (!GamePlayFab::Get<PTD_SquadronsCountries>()->GetEntryById(m_Config.countryCode))
        m_Config.countryCode = PTD_SquadronsCountries::c_AnyCountry;
    const SquadronConfig filled =
        m_Config; // each field tells of its change, and the others are still the old ones then
    FillField(m_Name.get(), filled.name, config->nameCharacterLimit);
    FillField(m_Description.get(), filled.description, config->descriptionCharacterLimit);
    // Should OnTyped hear the first FillField, it reads both fields and takes the old description
    // into m_Config. Putting the copy back undoes that, and must come before anything below reads
    // m_Config.
    m_Config = filled;
    if (m_Country) {
        m_Country->SetDefaultOption(PTD_SquadronsCountries::c_AnyCountry);
        m_Country->SetEntries(SquadronForm::GetCountries());
        // Selected after the entries are set, as the choice is one of them.
        m_Country->SetSelectedOption(m_Config.countryCode);
    }
    UIBinder::Bind(m_ConfirmLabel,
                   QLocalization::Get(m_bEditing ? "squadrons_edit_button" : "squadrons_create_button"));
    // Only creating costs something, and a cost of 0 is not shown.
    UIBinder::BindActive(m_Price, !m_bEditing && config->createVcpCost > 0);
    UIBinder::Bind(m_PriceLabel, std::to_string(config->createVcpCost));
    // The screen may have been open before, so old errors and an open list of badges are cleared
    // away.
    ShowErrors({});
    ShowBadges(false);
    ShowNumbers();
}
void UIContent_Squadrons_Create::ShowNumbers() {
    const auto* config = GamePlayFab::Get<PTD_SquadronsConfig>();
    auto length = [](const std::string& i_Text, int32_t i_Limit) {
        // Counts UTF-16 units and not visible characters: "Fly" and one emoji from beyond U+FFFF
        // make 3 + 2 = 5.
        return std::to_string(Utf16Length(i_Text)) + "/" + std::to_string(i_Limit);
    };
    UIBinder::Bind(m_NameLength, length(m_Config.name, config->nameCharacterLimit));
    UIBinder::Bind(m_DescriptionLength, length(m_Config.description, config->descriptionCharacterLimit));
    UIBinder::Bind(m_Trophies, std::to_string(m_Config.requiredTrophies));
    UIBinder::Bind(m_Type, SquadronsUtility::GetAccessTypeName(m_Config.type));
    if (m_LessButton) m_LessButton->SetIsEnabled(m_Config.requiredTrophies > 0);
    if (m_MoreButton)
        m_MoreButton->SetIsEnabled(m_Config.requiredTrophies + config->requiredTrophiesStep <= m_MostTrophies);
    if (m_Badge) m_Badge->Set(m_Config.badgeId);
}
void UIContent_Squadrons_Create::ShowErrors(const EditSquadronResult::Validation& i_Validation) {
    using Reason = EditSquadronResult::Reason;
    std::string name, description;
    // Both texts start empty, so a call without reasons clears them. If two reasons concern the
    // name, the later one in the list is shown.
    for (Reason reason : i_Validation.reasons) {
        if (reason == Reason::WrongName) name = QLocalization::Get("squadrons_error_wrong_squadron_name");
        if (reason == Reason::EmptyName) name = QLocalization::Get("squadrons_error_empty_squadron_name");
        if (reason == Reason::WrongDescription)
            description = QLocalization::Get("squadrons_error_wrong_squadron_description");
    }
    UIBinder::Bind(m_NameError, name);
    UIBinder::Bind(m_DescriptionError, description);
}
void UIContent_Squadrons_Create::ShowBadges(bool i_bShow) {
    UIBinder::BindActive(m_Badges, i_bShow);
    // The rows are filled at each opening and not at closing, when nobody sees them.
    if (!i_bShow || !m_BadgeList) return;
    const int badges = GamePlayFab::Get<PTD_SquadronsBadges>()->entriesCount();
    constexpr int c_Columns = UIElement_SquadronBadgeRow::c_Columns;
    // Rounds up so that a last row that is not full still appears: with 4 columns, 9 badges need
    // (9 + 3) / 4 = 3 rows, and 8 need 11 / 4 = 2.
    m_BadgeList->Fill<UIElement_SquadronBadgeRow>((badges + c_Columns - 1) / c_Columns,
                                                  [this](UIElement_SquadronBadgeRow& row, int i) {
                                                      row.Set(i, [this](const std::string& i_Id) {
                                                          // Choosing closes the list, and ShowNumbers is what
                                                          // draws the new badge in the form.
                                                          m_Config.badgeId = i_Id;
                                                          ShowBadges(false);
                                                          ShowNumbers();
                                                      });
                                                  });
}
bool UIContent_Squadrons_Create::ContentBackNavigation() {
    // While the badges are open, going back closes only them, and true tells that the step is used
    // up. Otherwise the screen's own way back applies.
    if (!m_Badges || !m_Badges->activeSelf()) return UIContent_Screen::ContentBackNavigation();
    ShowBadges(false);
    return true;
}

void UIContent_Squadrons_Create::OnTyped() {
    // One handler serves both fields and is not told which has changed, so it reads both. m_Config
    // gets the cleaned texts, and the lengths shown are those of the cleaned texts.
    m_Config.name = SquadronForm::CleanField(m_Name.get(), &SquadronTexts::CleanName);
    m_Config.description = SquadronForm::CleanField(m_Description.get(), &SquadronTexts::CleanDescription);
    ShowNumbers();
}
void UIContent_Squadrons_Create::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    for (const auto& field : {m_Name, m_Description})
        m_WhileShown.To(field, &ZoNGUIInputFieldHandle::onChangeEvent, this, &UIContent_Squadrons_Create::OnTyped);
    m_WhileShown.To(m_Country, &UIElement_Button_Dropdown::onChange, [this](const ButtonDropdownEntry* i_Entry) {
        // A change without an entry leaves the country as it was.
        if (i_Entry) m_Config.countryCode = i_Entry->id();
    });
    auto change = [this](int i_Steps) {
        const int32_t step = GamePlayFab::Get<PTD_SquadronsConfig>()->requiredTrophiesStep * i_Steps;
        // The lower button works at any number above 0, so a step may overshoot: 30 - 100 = -70
        // becomes 0. The inner max keeps the upper bound from falling below the lower one, which
        // std::clamp does not allow.
        m_Config.requiredTrophies = std::clamp(m_Config.requiredTrophies + step, 0, std::max(m_MostTrophies, 0));
        ShowNumbers();
    };
    m_WhileShown.To(m_LessButton, &ZoNGUIButtonHandle::onClickEvent, [change] { change(-1); });
    m_WhileShown.To(m_MoreButton, &ZoNGUIButtonHandle::onClickEvent, [change] { change(1); });
    m_WhileShown.To(m_TypeButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        // The button knows two types: Open becomes Closed, and whatever else is set becomes Open.
        m_Config.type =
            m_Config.type == SquadronAccessType::Open ? SquadronAccessType::Closed : SquadronAccessType::Open;
        ShowNumbers();
    });
    m_WhileShown.To(m_BadgeButton, &ZoNGUIButtonHandle::onClickEvent,
                    [this] { ShowBadges(!m_Badges || !m_Badges->activeSelf()); });
    // The config goes out as it stands at the click. The form does not close itself, so what was
    // typed stays for another try.
    m_WhileShown.To(m_ConfirmButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnConfirmEvent.Raise(m_Config); });
}

} // namespace game

template struct engine::Class<game::UIElement_SquadronBadgeRow>;
template struct engine::Class<game::UIContent_Squadrons_Create>;
