// The form with which a squadron is founded, and changed later.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dropdown.h"
#include "game/results/squadrons/squadron_results.h"

namespace game {

class UIElement_SquadronBadge;

class UIContent_Squadrons_Create : public UIContent_Screen {
public:
    void SetCreation();                                   // a new one
    void SetEditing(const SquadronBasicInfo& i_Squadron); // the player's own
    void ShowErrors(const EditSquadronResult::Validation& i_Validation);
    auto& onConfirmEvent() { return m_OnConfirmEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override; // out of the badges first
    void Visit(Fields& v) override;

private:
    void ShowNumbers();
    void OnTyped();
    void FillField(ZoNGUIInputFieldHandle* i_Field, const std::string& i_Text, int32_t i_Limit);
    void ShowBadges(bool i_bShow);
    SquadronConfig m_Config;
    bool m_bEditing = false;
    int32_t m_MostTrophies = 0; // that can be asked for: nobody locks himself out
    Ref<UIElement_SquadronBadge> m_Badge;
    Ref<ZoNGUIButtonHandle> m_BadgeButton, m_LessButton, m_MoreButton, m_TypeButton, m_ConfirmButton;
    Ref<SceneObject> m_Badges, m_Price;
    Ref<ListView> m_BadgeList;
    Ref<ZoNGUIInputFieldHandle> m_Name, m_Description;
    Ref<TextLabel> m_NameLength, m_DescriptionLength, m_NameError, m_DescriptionError, m_Trophies, m_Type, m_PriceLabel,
        m_ConfirmLabel;
    Ref<UIElement_Button_Dropdown> m_Country;
    Event<const SquadronConfig&> m_OnConfirmEvent;
};

// A row of the list of badges.
class UIElement_SquadronBadgeRow : public Component {
public:
    static constexpr int c_Columns = 8;
    void Set(int i_Row, std::function<void(const std::string&)> i_OnChosen);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::vector<Ref<UIElement_SquadronBadge>> m_Badges;
    std::vector<Ref<ZoNGUIButtonHandle>> m_Buttons;
    std::vector<std::string> m_Ids;
    std::function<void(const std::string&)> m_OnChosen;
    Listening m_WhileEnabled;
};

} // namespace game
