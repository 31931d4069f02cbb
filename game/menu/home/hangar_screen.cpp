#include "game/menu/home/hangar_screen.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "framework/runtime/localization.h"
#include "game/common/analytics.h"
#include "game/menu/hangar/aircraft_texts.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/hangar/hangar_slots.h"
#include "game/menu/hangar/slot_purchase.h"
#include "game/player/player_documents.h"

namespace game {

void UIElement_Hangar_Slot::Visit(Fields& v) {
    v("button", m_Button);
    v("name", m_Name);
    v("line", m_Line);
    v("switch", m_Switch);
}
void UIElement_Hangar_Slot::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClickEvent.Raise(m_SlotIndex); });
}
void UIElement_Hangar_Slot::SetEmpty() {
    m_bOccupied = false;
    Bind(m_Switch, "default", "empty");
}
void UIElement_Hangar_Slot::SetOccupied(const std::string& i_AircraftId, bool i_bSelected) {
    m_bOccupied = true;
    Bind(m_Switch, "default", i_bSelected ? "selected" : "occupied");
    Bind(m_Name, AircraftTexts::ShortName(i_AircraftId));
    Bind(m_Line, AircraftTexts::TierAndLevel(i_AircraftId));
}

void UIElement_Hangar_Slot::SetForSale(const Price& i_Price) {
    m_bOccupied = false;
    Bind(m_Switch, "default", "occupied");
    Bind(m_Name, QLocalization::Get("slot_for_sale"));
    Bind(m_Line, SlotPurchase::InWords(i_Price));
}

void UIContent_Hangar::Visit(Fields& v) {
    UIContent::Visit(v);
    v("slot", m_SlotTemplate);
    v("background", m_Background);
}

void UIContent_Hangar::ContentDidLoad() {
    UIContent::ContentDidLoad();
    if (!m_SlotTemplate) return;
    for (int i = 0; i < c_NumHangarSlots; ++i) {
        SceneObject* made = CopyBelow(m_SlotTemplate->object(), m_SlotTemplate->transform().parent());
        m_HangarSlots.emplace_back(made->GetComponent<UIElement_Hangar_Slot>());
        m_HangarSlots.back()->Init(i);
    }
}

void UIContent_Hangar::RefreshSlots() {
    const auto* hangar = GamePlayFab::Get<PUD_Hangar>();
    for (int i = 0; i < int(m_HangarSlots.size()); ++i) {
        const auto slot = hangar->GetSlotById(i);
        UIElement_Hangar_Slot& plate = *m_HangarSlots[size_t(i)];
        plate.object().SetActive(slot && (!slot->aircraft.empty() || m_OnEmptySlotSelected.HasSubscribers()));
        if (slot) slot->aircraft.empty() ? plate.SetEmpty() : plate.SetOccupied(slot->aircraft);
        const auto offer = SlotPurchase::Next(i);
        if (!offer) continue; // one that has a condition yet says so when it is clicked
        plate.object().SetActive(true);
        plate.SetForSale(offer->price);
    }
}

void UIContent_Hangar::ContentWillAppear() {
    UIContent::ContentWillAppear();
    if (auto* arm = HangarEnvironment::GetHangarCameraArm()) arm->object().SetActive(true);
    if (Camera* camera = HangarEnvironment::GetModelCamera()) camera->object().SetActive(false);
    RefreshSlots();
    UpdatePositions();
}
void UIContent_Hangar::ContentDidAppear() {
    UIContent::ContentDidAppear();
    RefreshSlots();
    for (const auto& slot : m_HangarSlots) m_WhileShown.To(slot->onClickEvent(), this, &UIContent_Hangar::OnSlotClick);
    if (m_Background)
        m_WhileShown.To(PointerListener::Get(*m_Background)->onClick(), this, &UIContent_Hangar::OnBackgroundClick);
    m_WhileShown.To(GamePlayFab::Get<PUD_Hangar>()->onChangedEvent(), [this](const auto&...) { RefreshSlots(); });
}

void UIContent_Hangar::OnUpdate() {
    UIContent::OnUpdate();
    UpdatePositions();
}
void UIContent_Hangar::UpdatePositions() {
    const auto* manager = HangarEnvironment::GetHangarSlotsManager();
    const Camera* camera = HangarEnvironment::GetHangarCamera();
    if (!manager || !camera) return;
    for (int i = 0; i < int(m_HangarSlots.size()); ++i) {
        const Vector3 seen = camera->WorldToScreen(manager->GetWorldSpacePositionForSlotId(i));
        Transform& plate = m_HangarSlots[size_t(i)]->transform();
        plate.SetPosition(Pointer::WorldAt({seen.x, seen.y}, m_HangarSlots[size_t(i)]->GetComponent<Box>()));
    }
}

void UIContent_Hangar::OnSlotClick(int i_SlotIndex) {
    if (!m_HangarSlots[size_t(i_SlotIndex)]->IsOccupied())
        GA::NewDesignEventMain({"MAINMENU", "Slot", GAUtility::GetPlayerLevel()});
    if (i_SlotIndex >= GamePlayFab::Get<PUD_Hangar>()->count())
        return SlotPurchase::Ask(i_SlotIndex, &m_HangarSlots[size_t(i_SlotIndex)]->object(), {});
    const bool bOccupied = m_HangarSlots[size_t(i_SlotIndex)]->IsOccupied();
    (bOccupied ? m_OnAirplaneSelected : m_OnEmptySlotSelected).Raise(i_SlotIndex);
}
void UIContent_Hangar::OnBackgroundClick(SceneObject&) {
    const auto* manager = HangarEnvironment::GetHangarSlotsManager();
    const Camera* camera = HangarEnvironment::GetHangarCamera();
    if (!manager || !camera) return;
    Vector3 origin, direction;
    camera->ScreenRay(Pointer::lastPosition(), origin, direction);
    RayHit hit;
    if (!Physics::Raycast(origin, direction, 10000, hit, 1u << LayerAircraftColliders)) return;
    for (int i = 0; i < c_NumHangarSlots; ++i) {
        const SceneObject* aircraft = manager->GetAircraftGo(i);
        if (aircraft && hit.collider->transform().parent() == &aircraft->transform()) return OnSlotClick(i);
    }
}

} // namespace game

template struct engine::Class<game::UIElement_Hangar_Slot>;
template struct engine::Class<game::UIContent_Hangar>;
