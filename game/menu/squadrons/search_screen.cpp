/*
 * Lets the player look for squadrons by tab, name or country. Each of these ways ends in Ask,
 * which raises a question for a listener to answer through SetSquadrons. The first answer sets
 * m_bAsked, and from then on the screen comes back with its old results, until Forget makes it
 * start over. The name field, the tab and the country are kept in step, so that they tell what the
 * list shows. The helpers for country lists and typed text serve other squadron forms too.
 */
#include "game/menu/squadrons/search_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/characters.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/profile/countries.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/records/squadron_texts.h"

#include <algorithm>

namespace game {

static std::vector<ButtonDropdownEntry> ListCountries(const std::string& i_Any) {
    std::vector<ButtonDropdownEntry> countries;
    auto isAny = [](const ButtonDropdownEntry& i_Entry) {
        return i_Entry.id() == PTD_SquadronsCountries::c_AnyCountry;
    };
    for (const auto& country : *GamePlayFab::Get<PTD_SquadronsCountries>()) {
        const bool bAny = country->code == PTD_SquadronsCountries::c_AnyCountry;
        countries.push_back({country->code, bAny ? i_Any : CountryUtility::GetCountryName(country->code),
                             CountryUtility::GetCountryFlagSprite(country->code)});
    }
    // The entry for any country goes to the top, the others follow by label. If both or neither
    // are that entry, the labels decide, which keeps the order consistent as the sort requires.
    std::stable_sort(countries.begin(), countries.end(), [&](const auto& a, const auto& b) {
        return isAny(a) != isAny(b) ? isAny(a) : CompareInvariant(a.label(), b.label()) < 0;
    });
    return countries;
}
std::vector<ButtonDropdownEntry> SquadronForm::GetCountries() {
    return ListCountries(CountryUtility::GetCountryName(""));
}
// The text is set only if cleaning changed it. i_Clean must therefore leave its own result alone:
// if it altered that again, each SetText would lead to the next without end. A missing field gives
// an empty text.
std::string SquadronForm::CleanField(ZoNGUIInputFieldHandle* i_Field, std::string (*i_Clean)(const std::string&)) {
    TextField* input = i_Field ? i_Field->handledInput() : nullptr;
    if (!input) return "";
    const std::string clean = i_Clean(input->text());
    if (clean != input->text()) input->SetText(clean); // which is heard again, and changes nothing then
    return clean;
}

Json UIContent_Squadrons_Search::Question::ToParameters() const {
    // Indexed by SearchFilter, so the order must be that of the enum: BestLocal is 2 and gives
    // "BEST_LOCAL".
    constexpr const char* c_Filters[] = {"RECOMMENDED", "BEST_GLOBAL", "BEST_LOCAL"};
    return Json::Object({{"countryCode", countryCode}, {"text", text}, {"filter", c_Filters[size_t(filter)]}});
}

void UIContent_Squadrons_Search::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("tabs", m_Tabs);
    v("name", m_Name);
    v("country", m_Country);
    v("searchButton", m_SearchButton);
    v("createButton", m_CreateButton);
    v("list", m_List);
    v("hint", m_Hint);
}
void UIContent_Squadrons_Search::SetSquadrons(std::vector<SquadronBasicInfo> i_Squadrons) {
    // Set by the answer and not by the question. If the player leaves before the answer is here,
    // the next visit asks again instead of showing an empty list as if nothing had been found.
    m_bAsked = true;
    m_Squadrons = std::move(i_Squadrons);
    ShowSquadrons();
    // Only a new answer moves the list to its beginning; ShowSquadrons alone, as on coming back,
    // does not.
    if (m_List) m_List->Show(0);
}
void UIContent_Squadrons_Search::ShowSquadrons() {
    UIBinder::Bind(m_Hint, m_Squadrons.empty() ? QLocalization::Get("squadrons_search_none") : "");
    if (!m_List) return;
    m_List->Fill<UIElement_SquadronEntry>(int(m_Squadrons.size()), [this](UIElement_SquadronEntry& row, int i) {
        const SquadronBasicInfo& squadron = m_Squadrons[size_t(i)];
        row.SetData(squadron, squadron.id == SquadronsUtility::GetMySquadronId());
    });
}

void UIContent_Squadrons_Search::ContentDidLoad() {
    if (TextField* input = m_Name ? m_Name->handledInput() : nullptr)
        input->placeholder = QLocalization::Get("squadrons_search_name");
}
void UIContent_Squadrons_Search::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    const bool bInside = SquadronsUtility::AlreadyInASquadron();
    SetTitle(QLocalization::Get(bInside ? "squadrons_search_title_inside" : "squadrons_search_title_outside"));
    UIBinder::BindActive(m_CreateButton, !bInside);
    if (TextField* input = m_Name ? m_Name->handledInput() : nullptr) {
        input->limit = GamePlayFab::Get<PTD_SquadronsConfig>()->nameCharacterLimit;
        // The typed name is emptied only for a fresh start. After an answer it stays, since the
        // list may still show the results for it.
        if (!m_bAsked) input->SetText("");
    }
    // Country and tab are put back before the dropdown is filled below, which takes its selection
    // from m_CountryCode.
    if (!m_bAsked) {
        m_CountryCode = PTD_SquadronsCountries::c_AnyCountry;
        if (m_Tabs) m_Tabs->Select(0);
    }
    if (m_Country) {
        m_Country->SetDefaultOption(PTD_SquadronsCountries::c_AnyCountry);
        m_Country->SetEntries(ListCountries(QLocalization::Get("squadrons_search_any_country")));
        m_Country->SetSelectedOption(m_CountryCode);
    }
}
void UIContent_Squadrons_Search::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // Also the tab that is selected already: it may stand for the results of a name.
    const auto tabs = m_Tabs ? m_Tabs->GetComponentsInChildren<UIElement_Tab>() : std::vector<UIElement_Tab*>();
    // Clicks are heard here, not changes of the selection. So the Select calls in AskByName and
    // ChooseCountry ask no second question.
    for (UIElement_Tab* tab : tabs)
        m_WhileShown.To(tab->onTabClickEvent(), [this](UIElement_Tab&) { OpenTab(SearchFilter(m_Tabs->selected())); });
    m_WhileShown.To(m_SearchButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Squadrons_Search::AskByName);
    m_WhileShown.To(m_Name, &ZoNGUIInputFieldHandle::onSubmitEvent, this, &UIContent_Squadrons_Search::AskByName);
    m_WhileShown.To(m_Name, &ZoNGUIInputFieldHandle::onChangeEvent, [this] { TypedName(); });
    m_WhileShown.To(m_Country, &UIElement_Button_Dropdown::onChange, [this](const ButtonDropdownEntry* i_Entry) {
        if (i_Entry) ChooseCountry(i_Entry->id());
    });
    m_WhileShown.To(m_CreateButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnCreateEvent.Raise(); });
    m_WhileShown.To(m_List, &ListView::onRowClick, [this](int i_Row) {
        // A row past the end is ignored, and so is the player's own squadron, which is listed but
        // does not open as another one.
        if (i_Row < int(m_Squadrons.size()) && m_Squadrons[size_t(i_Row)].id != SquadronsUtility::GetMySquadronId())
            m_OnSquadronEvent.Raise(m_Squadrons[size_t(i_Row)]);
    });
    if (m_bAsked) return ShowSquadrons(); // he comes back from one of them
    Ask(SearchFilter::Recommended, "");
}
std::string UIContent_Squadrons_Search::TypedName() {
    return SquadronForm::CleanField(m_Name.get(), &SquadronTexts::CleanName);
}
// Serves both the button and the submitted field. With nothing typed it is the plain question for
// recommended squadrons, for which Ask may fill in the player's own country.
void UIContent_Squadrons_Search::AskByName() {
    // The results of a name are no tab's own: the first one stands for them, and asks for nothing by that.
    if (m_Tabs) m_Tabs->Select(0);
    Ask(SearchFilter::Recommended, TypedName());
}
void UIContent_Squadrons_Search::ChooseCountry(const std::string& i_Code) {
    // Also stops an echo: OpenTab stores the code before it sets the dropdown, so a change
    // reported for that would end here and ask nothing twice.
    if (i_Code == m_CountryCode) return;
    m_CountryCode = i_Code;
    // A typed name outweighs the tab, so a new country repeats the search for that name. Without
    // one, choosing "FR" on the tab of the best of all moves to BestLocal and asks for the best of
    // "FR".
    if (!TypedName().empty()) return AskByName();
    // The best of all make way for the best of that country.
    if (m_Tabs && SearchFilter(m_Tabs->selected()) == SearchFilter::BestGlobal)
        m_Tabs->Select(int(SearchFilter::BestLocal));
    Ask(m_Tabs ? SearchFilter(m_Tabs->selected()) : SearchFilter::Recommended, "");
}
void UIContent_Squadrons_Search::OpenTab(SearchFilter i_Filter) {
    // The name goes first, as the tab's results have nothing to do with it and a later choice of
    // country would otherwise search for it again.
    if (TextField* input = m_Name ? m_Name->handledInput() : nullptr) input->SetText("");
    if (i_Filter == SearchFilter::BestGlobal) { // and says so
        m_CountryCode = PTD_SquadronsCountries::c_AnyCountry;
        if (m_Country) m_Country->SetSelectedOption(m_CountryCode);
    }
    Ask(i_Filter, "");
}
// Fills in the player's own country only if no name is given and no country chosen: with "FR" as
// his own, an empty text asks for "FR", while a name is searched for in any country. Only the
// local copy changes, so the dropdown still shows any country.
void UIContent_Squadrons_Search::Ask(SearchFilter i_Filter, const std::string& i_Text) {
    std::string country = m_CountryCode;
    const auto* account = ZoPlayFabManager::instance();
    if (account && i_Text.empty() && country == PTD_SquadronsCountries::c_AnyCountry)
        if (const std::string own = account->currentUserCountryCode(); !own.empty())
            country = own; // near is where he is, until he says otherwise
    // The question is a temporary that ends with Raise, so a listener that needs it later has to
    // copy it or turn it into parameters at once.
    m_OnSearchEvent.Raise({i_Filter, i_Text, country});
}

} // namespace game

template struct engine::Class<game::UIContent_Squadrons_Search>;
