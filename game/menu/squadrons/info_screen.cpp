/*
 * Shows one squadron, either the player's own or another one handed in through SetOther, and
 * m_Other decides between them throughout. Refresh draws head, buttons and members, and keeps the
 * sorted members so that a clicked row can be traced back to a person. A click on a member opens
 * his profile or a tooltip with the actions that both roles allow. Nothing is changed here:
 * joining, leaving, editing and actions leave as events, the leave and the actions after a
 * question.
 */
#include "game/menu/squadrons/info_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/opens_profiles.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/profile/countries.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/userdata/match/results.h"
#include "game/visuals/widgets/flag.h"

namespace game {

void UIContent_Squadrons_Info::Visit(Fields& v) {
    SquadronPage::Visit(v);
    v("bigBadge", m_BigBadge);
    v("flag", m_Flag);
    v("division", m_Division);
    v("country", m_Country);
    v("description", m_Description);
    v("type", m_Type);
    v("required", m_Required);
    v("trophies", m_Trophies);
    v("number", m_Number);
    v("membersAmount", m_MembersAmount);
    v("joinLabel", m_JoinLabel);
    v("tabsRow", m_TabsRow);
    v("list", m_List);
    v("searchButton", m_SearchButton);
    v("leaveButton", m_LeaveButton);
    v("editButton", m_EditButton);
    v("joinButton", m_JoinButton);
}
// From here on the page treats the squadron as a foreign one: no tabs, no search, leave or edit,
// and perhaps a join button.
void UIContent_Squadrons_Info::SetOther(SquadronInfo i_Squadron) {
    m_Other = std::move(i_Squadron);
    if (currentTargetState() == TargetState::Visible) RefreshAll();
}

// --- what it shows

void UIContent_Squadrons_Info::Refresh() {
    // Missing basic info or members are replaced by empty ones, so the page can be drawn before
    // they are there.
    const SquadronInfo& squadron = Shown();
    UIBinder::BindActive(m_TabsRow, !m_Other);
    ShowHead(squadron.basicInfo.value_or(SquadronBasicInfo()));
    ShowButtons(squadron);

    m_Members = squadron.members.value_or(std::vector<SquadronMemberInfo>());
    // Most trophies first. The sort is stable, so members with equal trophies keep the order in
    // which they came instead of changing places at each refresh.
    std::stable_sort(m_Members.begin(), m_Members.end(), [](const SquadronMemberInfo& a, const SquadronMemberInfo& b) {
        return a.player.trophies > b.player.trophies;
    });
    UIBinder::Bind(m_MembersAmount, SquadronsUtility::GetMembersAmount(int(m_Members.size())));
    if (!m_List) return;
    // m_Members has to be sorted and stored before this, as rows read it by index and OnMember
    // uses the same index later. Places are plain positions: 900, 900 and 700 trophies give 1, 2
    // and 3.
    m_List->Fill<UIElement_SquadronPerson>(int(m_Members.size()), [this](UIElement_SquadronPerson& row, int i) {
        const SquadronMemberInfo& member = m_Members[size_t(i)];
        row.SetData({.place = i + 1,
                     .player = member.player,
                     .role = member.role,
                     .value = AppUtils::PrintAmount(member.player.trophies),
                     .bHighlighted = member.player.playerId == ApplicationContext::userMain()->userId()});
    });
}
void UIContent_Squadrons_Info::ShowHead(const SquadronBasicInfo& i_Squadron) {
    if (m_BigBadge) m_BigBadge->Set(i_Squadron.badgeId);
    if (m_Flag) m_Flag->Set(i_Squadron.countryCode);
    if (m_Division) m_Division->SetData(i_Squadron.divisionId);
    UIBinder::Bind(m_Country, CountryUtility::GetCountryName(i_Squadron.countryCode));
    UIBinder::Bind(m_Description, i_Squadron.description);
    UIBinder::Bind(m_Type, SquadronsUtility::GetAccessTypeName(i_Squadron.type));
    UIBinder::Bind(m_Required, AppUtils::PrintAmount(i_Squadron.requiredTrophies));
    UIBinder::Bind(m_Trophies, AppUtils::PrintAmount(i_Squadron.trophiesAmount));
    UIBinder::Bind(m_Number, QLocalization::Format("squadrons_info_id", i_Squadron.id));
}
// Search and leave belong to the own squadron, and edit also needs the role of leader or
// co-leader. Join is for a foreign squadron while the player has none.
void UIContent_Squadrons_Info::ShowButtons(const SquadronInfo& i_Squadron) {
    const SquadronRole mine = ApplicationContext::userMain()->squadron().myRole();
    UIBinder::BindActive(m_SearchButton, !m_Other);
    UIBinder::BindActive(m_LeaveButton, !m_Other);
    UIBinder::BindActive(m_EditButton, !m_Other && (mine == SquadronRole::Leader || mine == SquadronRole::CoLeader));
    const bool bMayJoin = m_Other && i_Squadron.IsValid() && !SquadronsUtility::AlreadyInASquadron();
    UIBinder::BindActive(m_JoinButton, bMayJoin);
    if (!bMayJoin) return;
    // Reached just for a squadron that passed IsValid() above; the basic info is read without
    // another check.
    const SquadronBasicInfo& basic = *i_Squadron.basicInfo;
    // An open squadron is tested first, so it shows the plain join text whether or not a request
    // was sent.
    const char* words = basic.type == SquadronAccessType::Open ? "squadrons_info_join_button"
                        : i_Squadron.bRequestSent              ? "squadrons_info_request_sent_button"
                                                               : "squadrons_info_request_join_button";
    UIBinder::Bind(m_JoinLabel, QLocalization::Get(words));
    // The button stays visible but disabled when a request is out, the squadron is full or
    // trophies are short. The requirement is inclusive: with 1200 asked for, 1200 is enough and
    // 1199 is not.
    m_JoinButton->SetIsEnabled(!i_Squadron.bRequestSent && !i_Squadron.bFull &&
                               GamePlayFab::Get<PUD_Trophies>()->trophies >= basic.requiredTrophies);
}

// --- what one can do with somebody

std::vector<SquadronAction> UIContent_Squadrons_Info::GetActions(const SquadronInfo& i_Squadron, SquadronRole i_Mine,
                                                                 SquadronRole i_His) {
    // The order of the cases matters: a leader facing a pilot falls through to the second when
    // there is no room for another co-leader, and can then just throw him out. A co-leader cannot
    // be thrown out directly; the leader has to demote him first. Pairs not named here, such as a
    // co-leader facing the leader, give no action. The order of the result is that of the buttons.
    const bool bLeader = i_Mine == SquadronRole::Leader;
    if (i_His == SquadronRole::Pilot && bLeader && !i_Squadron.IsColeaderLimitReached())
        return {SquadronAction::Promote, SquadronAction::Throw};
    if (i_His == SquadronRole::Pilot && (bLeader || i_Mine == SquadronRole::CoLeader)) return {SquadronAction::Throw};
    if (i_His == SquadronRole::CoLeader && bLeader) return {SquadronAction::Lead, SquadronAction::Demote};
    return {};
}

// The question is a stem that Confirm completes to a title and a message; bHarsh makes the button
// in the tooltip red instead of green.
struct ActionWords {
    SquadronAction action;
    const char *button, *question, *answer;
    bool bHarsh;
};
// OnMember reads this table by size_t(action), not by the action field, so the rows have to follow
// the order of the enum's values. A new action needs its row at the matching place.
static constexpr ActionWords c_Words[] = {
    {SquadronAction::Throw, "squadrons_member_action_kick", "squadrons_kick_member_popup", "squadrons_confirm", true},
    {SquadronAction::Promote, "squadrons_member_action_promote", "squadrons_promote_to_coleader_popup",
     "squadrons_promote", false},
    {SquadronAction::Lead, "squadrons_member_action_promote", "squadrons_promote_to_leader_popup", "squadrons_promote",
     false},
    {SquadronAction::Demote, "squadrons_member_action_demote", "squadrons_demote_to_pilot_popup", "squadrons_demote",
     true}};

// Two texts come from one stem: "squadrons_leave" gives "squadrons_leave_title" and
// "squadrons_leave_message", the latter with the name put in. Both keys have to exist for each
// stem used here.
void UIContent_Squadrons_Info::Confirm(const char* i_Text, const std::string& i_Name, const char* i_Button,
                                       std::function<void()> i_OnConfirm) {
    CommonPopups::AskBeforeLoss(QLocalization::Get(i_Text + std::string("_title")),
                                QLocalization::Format(i_Text + std::string("_message"), i_Name),
                                QLocalization::Get(i_Button), QLocalization::Get("popup_ui_generic_cancel"),
                                std::move(i_OnConfirm));
}
void UIContent_Squadrons_Info::OnMember(int i_Row) {
    if (i_Row < 0 || i_Row >= int(m_Members.size()) || !m_List) return;
    // A copy, because the lambdas below may run long after the click, when a refresh has already
    // refilled m_Members.
    const SquadronMemberInfo member = m_Members[size_t(i_Row)];
    UIElement_SquadronPerson* shown = nullptr;
    // The tooltip and the profile need the row's widget, which is found by its player and not by
    // its position. If no row shows him, the click does nothing.
    for (auto* row : m_List->GetComponentsInChildren<UIElement_SquadronPerson>(false))
        if (row->player() == member.player) shown = row;
    if (!shown) return;
    const ProfileSource source = m_Other ? ProfileSource::Squadron_Other : ProfileSource::Squadron_Mine;
    auto look = [member, source, row = Ref(shown)] { OpensProfiles::Of(member.player, source, row.get()); };
    // In a foreign squadron, or on himself, there is nothing to choose, so the profile opens at
    // once.
    if (m_Other || member.player.playerId == ApplicationContext::userMain()->userId()) return look();
    TooltipElementsConfiguration buttons{
        TooltipElementConfiguration::BlueButton(QLocalization::Get("squadrons_member_action_profile"), look)};
    for (SquadronAction action : GetActions(info(), ApplicationContext::userMain()->squadron().myRole(), member.role)) {
        const ActionWords& words = c_Words[size_t(action)];
        // Pressing the button only asks; the event is raised from the confirmation. Member and
        // words are captured by value to last until then.
        auto ask = [this, member, words] {
            Confirm(words.question, member.player.playerName, words.answer,
                    [this, member, words] { m_OnActionEvent.Raise(words.action, member); });
        };
        const std::string text = QLocalization::Get(words.button);
        buttons.push_back(words.bHarsh ? TooltipElementConfiguration::RedButton(text, ask)
                                       : TooltipElementConfiguration::GreenButton(text, ask));
    }
    // Just the profile button is left, as when a pilot clicks another pilot; a tooltip with one
    // choice is spared and the profile opens directly.
    if (buttons.size() == 1) return look();
    TooltipUtility::ShowTooltip(shown, buttons, TooltipPosition::Left, 0, true);
}

void UIContent_Squadrons_Info::ContentDidAppear() {
    SquadronPage::ContentDidAppear();
    m_WhileShown.To(m_SearchButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSearchEvent.Raise(); });
    m_WhileShown.To(m_EditButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnEditEvent.Raise(); });
    m_WhileShown.To(m_JoinButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnJoinEvent.Raise(); });
    m_WhileShown.To(m_LeaveButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        // Leaving is the one button here that asks first; without basic info the question has an
        // empty name.
        Confirm("squadrons_leave", info().basicInfo ? info().basicInfo->name : "", "squadrons_confirm",
                [this] { m_OnLeaveEvent.Raise(); });
    });
    m_WhileShown.To(m_List, &ListView::onRowClick, this, &UIContent_Squadrons_Info::OnMember);
}

} // namespace game

template struct engine::Class<game::UIContent_Squadrons_Info>;
