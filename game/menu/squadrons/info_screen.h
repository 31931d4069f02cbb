// A squadron and its people. The player's own has tabs, and what he may do with whom; of another one sees whether to join.
#pragma once

#include "game/menu/squadrons/squadron_page.h"

namespace game {

class UIElement_Flag;
class UIElement_SquadronPerson;
class UIElement_Squadrons_DivisionEntry;

enum class SquadronAction : int32_t { Throw, Promote, Lead, Demote };

class UIContent_Squadrons_Info : public SquadronPage {
public:
    void SetOther(SquadronInfo i_Squadron); // that the player is not in
    void SetMine() { m_Other = {}; }

    auto& onSearchEvent() { return m_OnSearchEvent.port(); }
    auto& onLeaveEvent() { return m_OnLeaveEvent.port(); }
    auto& onEditEvent() { return m_OnEditEvent.port(); }
    auto& onJoinEvent() { return m_OnJoinEvent.port(); }
    auto& onActionEvent() { return m_OnActionEvent.port(); } // confirmed by the player

    // What the player may do with a member: a pilot can be made co-leader only while there are fewer than two.
    static std::vector<SquadronAction> GetActions(const SquadronInfo& i_Squadron, SquadronRole i_Mine,
                                                  SquadronRole i_His);

    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Info; }
    void Refresh() override;

    const SquadronInfo& Shown() const override { return m_Other ? *m_Other : info(); }

private:
    void ShowHead(const SquadronBasicInfo& i_Squadron);
    void ShowButtons(const SquadronInfo& i_Squadron);
    void OnMember(int i_Row);
    static void Confirm(const char* i_Text, const std::string& i_Name, const char* i_Button,
                        std::function<void()> i_OnConfirm);

    std::optional<SquadronInfo> m_Other;
    std::vector<SquadronMemberInfo> m_Members; // as they are listed
    Ref<UIElement_SquadronBadge> m_BigBadge;
    Ref<UIElement_Flag> m_Flag;
    Ref<UIElement_Squadrons_DivisionEntry> m_Division;
    Ref<TextLabel> m_Country, m_Description, m_Type, m_Required, m_Trophies, m_Number, m_MembersAmount, m_JoinLabel;
    Ref<SceneObject> m_TabsRow;
    Ref<ListView> m_List;
    Ref<ZoNGUIButtonHandle> m_SearchButton, m_LeaveButton, m_EditButton, m_JoinButton;
    Event<> m_OnSearchEvent, m_OnLeaveEvent, m_OnEditEvent, m_OnJoinEvent;
    Event<SquadronAction, const SquadronMemberInfo&> m_OnActionEvent;
};

} // namespace game
