/*
 * Shows the hangar's slots as a row of cards and sorts out the clicks on them. The list copies its
 * template once for each possible slot, spreads the copies over its width, and SetSlots puts each
 * into one of four states. A card only reports its number; the list decides whether that is a slot
 * of the player's, which it raises as an event, or one beyond them, for which it starts a
 * purchase. That decision rests on the count from the last SetSlots, so the list has to be filled
 * before it is clicked.
 */
#include "game/menu/aircraft/aircraft_slots.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/price_sign.h"
#include "game/menu/hangar/slot_purchase.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

void UIElement_Aircraft_Slot::Visit(Fields& v) {
    v("button", m_Button);
    v("picture", m_Picture);
    v("name", m_Name);
    v("coin", m_Coin);
    v("edge", m_Edge);
    v("body", m_Body);
    v("switch", m_Switch);
    v("tip", m_Tip);
}
void UIElement_Aircraft_Slot::OnEnabled() {
    // The number is read at the click, so SetSlotId may still change it afterwards.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSelectedEvent.Raise(m_SlotId); });
}
// Every state goes through here and sets name and tip together. A state without a tip passes an
// empty one, which clears what an earlier locked or unlockable state left behind.
void UIElement_Aircraft_Slot::SetState(const char* i_State, const std::string& i_Name, const std::string& i_Tip) {
    Bind(m_Switch, "default", i_State);
    Bind(m_Name, i_Name);
    if (m_Tip) m_Tip->SetText(i_Tip);
}
void UIElement_Aircraft_Slot::SetFree() {
    SetState("free", QLocalization::Get("slot_free"));
}
void UIElement_Aircraft_Slot::SetOccupied(const std::string& i_AircraftId) {
    SetState("occupied", AircraftTexts::ShortName(i_AircraftId));
    if (m_Picture) m_Picture->LoadSprite(AircraftSkins::Thumbnail(i_AircraftId));
}
// The price stands where the name would be, and what else is required goes into the tip.
void UIElement_Aircraft_Slot::SetUnlockable(const Price& i_Price, const std::string& i_Condition) {
    SetState("unlockable", SlotPurchase::InWords(i_Price), i_Condition);
    PriceSign::Put(m_Coin.get(), CurrencyInfo::SignOf(i_Price.currency));
}
void UIElement_Aircraft_Slot::SetLocked() {
    SetState("locked", "", QLocalization::Get("slot_later"));
}
void UIElement_Aircraft_Slot::SetSelected(bool i_bSelected) {
    constexpr float c_Raised = 10, c_Enlarged = 1.06f;
    BindActive(m_Edge, i_bSelected);
    if (!m_Body) return;
    // Position and scale are set outright, not added to, so selecting a slot twice raises it no
    // further.
    m_Body->SetLocalPosition({m_Body->localPosition().x, i_bSelected ? c_Raised : 0, 0});
    const float scale = i_bSelected ? c_Enlarged : 1;
    m_Body->SetLocalScale({scale, scale, 1});
}

void UIElement_Aircraft_SlotList::Visit(Fields& v) {
    v("slot", m_SlotTemplate);
}
void UIElement_Aircraft_SlotList::OnCreated() {
    if (!m_SlotTemplate) return;
    for (int i = 0; i < data::Hangar::MAX_HANGAR_SLOT_NUMBER; ++i) {
        SceneObject* made = CopyBelow(m_SlotTemplate->object(), &transform());
        // A copy is switched on by itself, so the template may stay hidden in the layout.
        made->SetActive(true);
        m_SlotList.emplace_back(made->GetComponent<UIElement_Aircraft_Slot>());
    }
}
void UIElement_Aircraft_SlotList::Layout() {
    const auto* frame = GetComponent<Visual>();
    if (!frame || m_SlotList.empty()) return;
    constexpr float c_SlotWidth = 248; // and the gap beside it
    // Slots shrink to fit but never grow. Five slots in a width of 1000 get 200 each and a scale
    // of about 0.81; in 1500 they would have 300 each, but keep scale 1 and stand 248 apart.
    const float room = float(frame->width()) / float(m_SlotList.size()), scale = std::min(1.f, room / c_SlotWidth);
    for (size_t i = 0; i < m_SlotList.size(); ++i) {
        Transform& place = m_SlotList[i]->transform();
        // With the pivot at the left, x counts from the left edge; otherwise the row is centred on
        // 0. Five slots 200 apart begin at 100 in the first case and at -400 in the second.
        const float middle = frame->pivot() == Pivot::Left ? 0 : float(m_SlotList.size()) / 2;
        const float x = std::min(room, c_SlotWidth) * (float(i) + 0.5f - middle);
        place.SetLocalPosition({x, 0, 0});
        place.SetLocalScale({scale, scale, 1});
    }
}
void UIElement_Aircraft_SlotList::OnEnabled() {
    if (auto* frame = GetComponent<Visual>()) m_WhileEnabled.To(frame->onResized(), [this] { Layout(); });
    // Resizes are heard only while enabled, so the row is laid out once here for the width it has
    // now.
    Layout();
    for (const auto& slot : m_SlotList)
        m_WhileEnabled.To(slot, &UIElement_Aircraft_Slot::onSelectedEvent, this,
                          &UIElement_Aircraft_SlotList::OnSelected);
}
void UIElement_Aircraft_SlotList::SetSlots(const std::vector<std::string>& i_AircraftIds, bool i_bMore) {
    m_Owned = int(i_AircraftIds.size());
    // Goes over the copies, not the ids, so ids beyond the last copy are not shown. With three
    // ids, the last of them empty, slots 0 and 1 are occupied, 2 is free, and from 3 on
    // SlotPurchase decides between for sale and locked.
    for (int i = 0; i < int(m_SlotList.size()); ++i) {
        UIElement_Aircraft_Slot& slot = *m_SlotList[size_t(i)];
        slot.SetSlotId(i);
        slot.object().SetActive(i < m_Owned || i_bMore);
        if (i < m_Owned) {
            const std::string& aircraft = i_AircraftIds[size_t(i)];
            aircraft.empty() ? slot.SetFree() : slot.SetOccupied(aircraft);
        } else if (const auto offer = SlotPurchase::Next(i)) {
            slot.SetUnlockable(offer->price, offer->condition);
        } else {
            slot.SetLocked();
        }
    }
}
void UIElement_Aircraft_SlotList::SelectSlot(int i_SlotId) {
    for (int i = 0; i < int(m_SlotList.size()); ++i) m_SlotList[size_t(i)]->SetSelected(i == i_SlotId);
}
void UIElement_Aircraft_SlotList::PointAtFreeSlot(bool i_bPoint) {
    // A free slot holds an empty id, so the search by aircraft finds it too. It looks in the
    // player's real hangar, not in the ids given to SetSlots. If none is free, the result equals
    // no index and every mark goes off.
    const auto free = ApplicationContext::userMain()->hangar().GetSlotIdByAircraft("");
    for (int i = 0; i < int(m_SlotList.size()); ++i)
        SuggestionMark::Mean(m_SlotList[size_t(i)]->object(), i_bPoint && free == i);
}
void UIElement_Aircraft_SlotList::OnSelected(int i_SlotId) {
    // Free slots are the player's as well and raise the event; only those beyond the owned ones
    // lead to a purchase.
    if (i_SlotId < m_Owned) return m_OnSlotSelectedEvent.Raise(i_SlotId);
    SlotPurchase::Ask(i_SlotId, &m_SlotList[size_t(i_SlotId)]->object());
}

} // namespace game

template struct engine::Class<game::UIElement_Aircraft_Slot>;
template struct engine::Class<game::UIElement_Aircraft_SlotList>;
