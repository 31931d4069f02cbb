/*
 * Fills two columns of cards, one for each team. SetTeam puts the pilots in order, clones cards
 * from the column's template until there are enough, then places, scales and fills them. The
 * clones stay with the column and serve again at the next call; those left over are switched off,
 * as all are on closing.
 */
#include "game/match/hud/show_down.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "framework/backend/account.h"
#include "game/common/aircraft_picture.h"
#include "game/match/hud/hud_page.h"

namespace game {

void UIElement_PlayerShowDown::Visit(Fields& v) {
    v("name", m_PlayerName);
    v("aircraft", m_PlaneName);
    v("picture", m_AircraftIcon);
    v("outline", m_Outline);
    v("avatar", m_Avatar);
    v("flag", m_Flag);
    v("consumables", m_Consumables);
    v("colored", m_Colored);
}
void UIElement_PlayerShowDown::SetData(const CompetitorDescriptor& i_Pilot, const Color& i_Color, bool i_bOutlined,
                                       bool i_bConsumables) {
    // An empty hangar gives an empty id, and the name and the picture are then asked for with
    // that.
    const InGameAircraft* first = i_Pilot.data.hangar.GetAircraftByIndex(0);
    const std::string id = first ? first->aircraftId : "";
    Bind(m_PlayerName, i_Pilot.playerName);
    const UISwitchState avatar(i_Pilot.avatarId);
    if (m_Avatar) m_Avatar->SetState(m_Avatar->HasState(avatar) ? avatar : UISwitchState("default"), true);
    if (m_Flag) m_Flag->Set(i_Pilot.countryCode);
    Bind(m_PlaneName, NameWithTier(id));
    Bind(m_Colored, i_Color);
    BindActive(m_Outline, i_bOutlined);
    if (m_AircraftIcon) m_AircraftIcon->SetTexture(AircraftPicture::Load(id, first ? first->skinId : "").get());
    size_t shown = 0;
    // Slots are filled from the first on: if only the second and the fourth kind are in effect,
    // they take slots 0 and 1. What finds no slot is left out, and the loop below hides the unused
    // ones.
    for (const ConsumableKind& kind : ConsumableKind::All()) {
        if (!i_bConsumables || !i_Pilot.data.consumables[kind.type] || shown == m_Consumables.size()) continue;
        m_Consumables[shown]->SetShape("icon " + std::string(kind.sign));
        BindActive(m_Consumables[shown++], true);
    }
    for (; shown < m_Consumables.size(); ++shown) BindActive(m_Consumables[shown], false);
}

void UIPage_TeamsShowDown::Column::Visit(Fields& v) {
    v("card", card);
    v("heading", heading);
    v("color", color);
}
void UIPage_TeamsShowDown::Visit(Fields& v) {
    ZoNGUIPage::Visit(v);
    v("title", m_TitleLabel);
    v("teammates", m_Teammates);
    v("opponents", m_Opponents);
    v("offset", m_OffsetDelta);
    v("rowHeight", m_RowHeight);
    v("height", m_Height);
}
float UIPage_TeamsShowDown::OffsetOf(int i_Card, int i_Count, bool i_bAlly, float i_Delta) {
    // Five allies with a delta of 35 stand at 105, 70, 35, 0 and -35; opponents get the same with
    // the sign turned.
    const int steps = i_Count - i_Count / 2 - i_Card;
    return float(i_bAlly ? steps : -steps) * i_Delta;
}
std::vector<const CompetitorDescriptor*> UIPage_TeamsShowDown::InOrder(const TeamDescriptor& i_Team,
                                                                       const std::string& i_OwnId) {
    std::vector<const CompetitorDescriptor*> pilots;
    // The pointers lead into i_Team, so the result must not outlive it.
    for (const CompetitorDescriptor& pilot : i_Team.competitors) pilots.push_back(&pilot);
    auto own = std::ranges::find_if(
        pilots, [&](const auto* i_Pilot) { return !i_OwnId.empty() && i_Pilot->playerId == i_OwnId; });
    // Only the own pilot moves, the others keep their order: A, B, own, D becomes own, A, B, D. An
    // empty id matches nobody.
    if (own != pilots.end()) std::rotate(pilots.begin(), own, own + 1);
    return pilots;
}
void UIPage_TeamsShowDown::SetTeam(const TeamDescriptor& i_Team, bool i_bAlly) {
    Column& column = i_bAlly ? m_Teammates : m_Opponents;
    if (!column.card) return;
    // Opponents get an empty id, so none of them is moved to the front or outlined.
    const std::string own = i_bAlly ? ZoPlayFabManager::currentUserPlayFabIdMain() : "";
    const std::vector<const CompetitorDescriptor*> pilots = InOrder(i_Team, own);
    // The template serves only for cloning and is never filled itself.
    column.card->object().SetActive(false);
    while (column.cards.size() < pilots.size()) {
        SceneObject* made = Instantiate(column.card->object(), column.card->object().parent());
        column.cards.emplace_back(made->GetComponent<UIElement_PlayerShowDown>());
    }
    const int count = int(pilots.size());
    // Seven rows of 110 just fill the height of 770; ten rows are scaled by 0.7. An empty team
    // counts as one row, which avoids a division by zero.
    const float scale =
        std::min(1.f, m_Height / (m_RowHeight * float(std::max(count, 1)))); // a large team is seen whole
    auto placeOf = [&](int i_Card) {
        return Vector3(OffsetOf(i_Card, count, i_bAlly, m_OffsetDelta),
                       (float(count - 1) / 2 - float(i_Card)) * m_RowHeight, 0) *
               scale;
    };
    if (column.heading) {
        // Half a row and 20 units above the middle of the first card; the 20 are not scaled.
        column.heading->transform().SetLocalPosition(placeOf(0) + Vector3(0, m_RowHeight / 2 * scale + 20, 0));
        column.heading->SetColor(column.color);
    }
    for (int i = 0; i < int(column.cards.size()); ++i) {
        UIElement_PlayerShowDown& card = *column.cards[size_t(i)];
        card.object().SetActive(i < count);
        if (i >= count) continue;
        const CompetitorDescriptor& pilot = *pilots[size_t(i)];
        card.transform().SetLocalPosition(placeOf(i));
        card.transform().SetLocalScale(Vector3::One() * scale);
        // The flag for consumables is read here, so SetShowConsumables works only on later calls
        // of SetTeam.
        card.SetData(pilot, column.color, !own.empty() && pilot.playerId == own, m_bShowConsumables);
    }
}
void UIPage_TeamsShowDown::OnClose() {
    SetTitle("");
    for (Column* column : {&m_Teammates, &m_Opponents}) BindActive(column->cards, false);
}

} // namespace game

template struct engine::Class<game::UIElement_PlayerShowDown>;
template struct engine::Class<game::UIPage_TeamsShowDown>;
