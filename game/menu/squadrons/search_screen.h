// Squadrons to join: those that suit the player, the best, the best of his country, or by name. Who is in one already looks at others.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dropdown.h"
#include "framework/ui/widgets/toggles.h"
#include "game/records/squadron.h"

namespace game {

class UIContent_Squadrons_Search : public UIContent_Screen {
public:
    enum class SearchFilter : int32_t { Recommended, BestGlobal, BestLocal }; // in the order of the tabs
    struct Question {
        SearchFilter filter = SearchFilter::Recommended;
        std::string text, countryCode;
        Json ToParameters() const;
    };
    void SetSquadrons(std::vector<SquadronBasicInfo> i_Squadrons);
    void Forget() { m_bAsked = false; } // the next visit begins anew; until then all is as he left it
    auto& onSearchEvent() { return m_OnSearchEvent.port(); }
    auto& onSquadronEvent() { return m_OnSquadronEvent.port(); }
    auto& onCreateEvent() { return m_OnCreateEvent.port(); }

    void ContentDidLoad() override;
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    std::string TypedName(); // cleaned
    void AskByName();
    void OpenTab(SearchFilter i_Filter);
    void ChooseCountry(const std::string& i_Code);
    void Ask(SearchFilter i_Filter, const std::string& i_Text);
    void ShowSquadrons();
    std::vector<SquadronBasicInfo> m_Squadrons;
    bool m_bAsked = false; // so that an empty list means that there are none
    std::string m_CountryCode;
    Ref<UIElement_Tabs> m_Tabs;
    Ref<ZoNGUIInputFieldHandle> m_Name;
    Ref<UIElement_Button_Dropdown> m_Country;
    Ref<ZoNGUIButtonHandle> m_SearchButton, m_CreateButton;
    Ref<ListView> m_List;
    Ref<TextLabel> m_Hint;
    Event<const Question&> m_OnSearchEvent;
    Event<const SquadronBasicInfo&> m_OnSquadronEvent;
    Event<> m_OnCreateEvent;
};

namespace SquadronForm { // what the forms of squadrons have in common

// The countries that players and squadrons can say they are from, by their names in the player's language; none of them
// comes first.
std::vector<ButtonDropdownEntry> GetCountries();
// Cleans what is typed, while it is typed.
std::string CleanField(ZoNGUIInputFieldHandle* i_Field, std::string (*i_Clean)(const std::string&));

} // namespace SquadronForm

} // namespace game
