/*
 * Fills the rows of the squadron pages from plain records. Visit ties the fields to the names used
 * in the template, and SetData then writes texts, pictures and switch layers, so a row can be
 * given new data at any time. The person's row also keeps its player and the reason behind its
 * sign, because its buttons need them long after SetData has returned. It listens to those buttons
 * from being enabled until being disabled, and passes clicks on as events with the player's
 * number.
 */
#include "game/menu/squadrons/squadron_widgets.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/common/formats.h"
#include "game/menu/base/avatar.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/visuals/widgets/flag.h"

namespace game {

void UIElement_Squadrons_DivisionEntry::Visit(Fields& v) {
    v("picture", m_Picture);
    v("current", m_Current);
    v("chosen", m_Chosen);
    v("name", m_Name);
}
// An empty id hides the whole entry. The chosen mark is not touched here, so an entry that is used
// again keeps it until SetChosen is called.
void UIElement_Squadrons_DivisionEntry::SetData(const std::string& i_DivisionId, bool i_bCurrent) {
    BindActive(this, !i_DivisionId.empty());
    // An id without a picture falls back to "other", but its name is still looked up by the real
    // id.
    const bool bDrawn = m_Picture && m_Picture->HasState(UISwitchState(i_DivisionId));
    if (m_Picture) m_Picture->SetState(bDrawn ? i_DivisionId : "other"); // a host may have divisions of his own
    BindActive(m_Current, i_bCurrent);
    Bind(m_Name, SquadronWarsUtility::GetDivisionName(i_DivisionId));
}

void UIElement_SquadronPerson::Visit(Fields& v) {
    v("switch", m_Switch);
    v("place", m_Place);
    v("name", m_Name);
    v("role", m_Role);
    v("value", m_Value);
    v("avatar", m_Avatar);
    v("flag", m_Flag);
    v("acceptButton", m_AcceptButton);
    v("rejectButton", m_RejectButton);
    v("whyButton", m_WhyButton);
}
// The handlers read the player at the time of the click, so a row filled anew answers for the
// person it shows now.
void UIElement_SquadronPerson::OnEnabled() {
    m_WhileEnabled.To(m_AcceptButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnAcceptEvent.Raise(m_Player.playerId); });
    m_WhileEnabled.To(m_RejectButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnRejectEvent.Raise(m_Player.playerId); });
    m_WhileEnabled.To(m_WhyButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        TooltipUtility::ShowTooltip(m_WhyButton.get(), m_WhyNot, TooltipPosition::Left, 0, false);
    });
}
void UIElement_SquadronPerson::SetData(const Data& i_Data) {
    m_Player = i_Data.player;
    m_WhyNot = i_Data.whyNot;
    Bind(m_Switch, "end", i_Data.end);
    // Whoever is neither leader nor co-leader is drawn as a pilot, and so is a person with the
    // role None.
    Bind(m_Switch, "role",
         i_Data.role == SquadronRole::Leader     ? "leader"
         : i_Data.role == SquadronRole::CoLeader ? "coleader"
                                                 : "pilot");
    Bind(m_Switch, "highlight", i_Data.bHighlighted ? "highlighted" : "default");
    Bind(m_Place, i_Data.place > 0 ? std::to_string(i_Data.place) : "");
    Bind(m_Name, m_Player.playerName);
    // The detail replaces the text alone: a leader with a detail keeps the leader's look in the
    // layer "role".
    Bind(m_Role, i_Data.detail.empty() ? SquadronsUtility::GetRoleName(i_Data.role) : i_Data.detail);
    Bind(m_Value, i_Data.value);
    if (m_Avatar) m_Avatar->Set(m_Player.avatarId);
    if (m_Flag) m_Flag->Set(m_Player.countryCode);
}

void UIElement_SquadronEntry::Visit(Fields& v) {
    v("switch", m_Switch);
    v("badge", m_Badge);
    v("flag", m_Flag);
    v("division", m_Division);
    v("name", m_Name);
    v("type", m_Type);
    v("members", m_Members);
    v("required", m_Required);
    v("trophies", m_Trophies);
}
void UIElement_SquadronEntry::SetData(const SquadronBasicInfo& i_Squadron, bool i_bMine) {
    Bind(m_Switch, "highlight", i_bMine ? "highlighted" : "default");
    if (m_Badge) m_Badge->Set(i_Squadron.badgeId);
    if (m_Flag) m_Flag->Set(i_Squadron.countryCode);
    // A squadron without a division passes an empty id, which hides the sign.
    if (m_Division) m_Division->SetData(i_Squadron.divisionId);
    Bind(m_Name, i_Squadron.name);
    Bind(m_Type, SquadronsUtility::GetAccessTypeName(i_Squadron.type));
    Bind(m_Members, SquadronsUtility::GetMembersAmount(i_Squadron.membersAmount));
    Bind(m_Required, AppUtils::PrintAmount(i_Squadron.requiredTrophies));
    Bind(m_Trophies, AppUtils::PrintAmount(i_Squadron.trophiesAmount));
}

} // namespace game

template struct engine::Class<game::UIElement_Squadrons_DivisionEntry>;
template struct engine::Class<game::UIElement_SquadronPerson>;
template struct engine::Class<game::UIElement_SquadronEntry>;
