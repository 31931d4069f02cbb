/*
 * Lays a plate over each parking place of the hangar and turns clicks on plates or aircraft into
 * events or a purchase. The plates are copied from a template once at loading; RefreshSlots
 * decides what each one says, and UpdatePositions moves them every update to where the hangar
 * camera sees their places. One index runs through it all: it is the position in m_HangarSlots,
 * the id of the slot in PUD_Hangar and the id of the place for the slots manager. Both kinds of
 * click end in OnSlotClick, which tells apart a slot to buy, an occupied one and an empty one.
 */
#include "game/menu/home/hangar_screen.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "framework/audio/sfx_player.h"
#include "framework/backend/balances.h"
#include "framework/runtime/localization.h"
#include "game/common/analytics.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/upgrades.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/hangar/hangar_slots.h"
#include "game/menu/hangar/slot_purchase.h"
#include "game/meta/events/event_words.h"
#include "game/meta/hangar/masteries.h"
#include "game/meta/hangar/suggestions.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/hangar/slots.h"
#include "game/visuals/widgets/notification_counter.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

void UIElement_Hangar_Slot::Visit(Fields& v) {
    v("button", m_Button);
    v("name", m_Name);
    v("line", m_Line);
    v("upgrades", m_Upgrades);
    v("rarity", m_Rarity);
    v("upgradableMark", m_UpgradableMark);
    v("rewards", m_Rewards);
    v("switch", m_Switch);
}
void UIElement_Hangar_Slot::OnEnabled() {
    // The index is read when the click comes, not here, so Init may also follow the enabling.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClickEvent.Raise(m_SlotIndex); });
}
// Name, line and colour keep their former contents; only the layer changes and the two marks are
// hidden.
void UIElement_Hangar_Slot::SetEmpty() {
    m_bOccupied = false;
    BindActive(m_UpgradableMark, false);
    BindActive(m_Rewards, false);
    Bind(m_Switch, "default", "empty");
}
void UIElement_Hangar_Slot::SetOccupied(const std::string& i_AircraftId, bool i_bSelected) {
    m_bOccupied = true;
    Bind(m_Switch, "default", i_bSelected ? "selected" : "occupied");
    Bind(m_Name, AircraftTexts::ShortName(i_AircraftId));
    Bind(m_Line, AircraftTexts::TierAndLevel(i_AircraftId));
    // Needed because the same plate may have been for sale before, and SetForSale hides this
    // gauge.
    BindActive(m_Upgrades, true);
    const float upgraded = UpgradesUtility::GetUpgradePercentage(i_AircraftId);
    Bind(m_Upgrades, upgraded);
    // Full upgrades alone are not enough: with upgraded at 1 and something still to learn the
    // plate stays at "some".
    const bool bFinished = upgraded >= 1 && !AircraftTraitsUtility::HasMoreToLearn(i_AircraftId);
    Bind(m_Switch, "upgrades", bFinished ? "all" : "some");
    Bind(m_Rarity, AircraftRarityUtility::GetAircraftRarityColor(i_AircraftId));
    BindActive(m_UpgradableMark, UpgradesUtility::HasFeasibleAction(i_AircraftId));
    const int rewards = MasteriesUtility::CountClaimable(i_AircraftId);
    BindActive(m_Rewards, rewards > 0);
    if (m_Rewards) m_Rewards->SetCounters(0, rewards);
    SuggestionMark::Mean(object(), TutorialSuggestions::GetCurrent().IsAbout(i_AircraftId));
}
void UIElement_Hangar_Slot::SetPointedAt(bool i_bPointedAt) {
    if (auto* button = GetComponent<PushButton>())
        button->SetLook(i_bPointedAt ? PushButton::Look::Hover : PushButton::Look::Normal);
}

// Borrows the "occupied" look to have a name and a line for the price, yet IsOccupied stays false.
// What an aircraft may have left on the plate has to be overwritten or hidden here.
void UIElement_Hangar_Slot::SetForSale(const Price& i_Price) {
    m_bOccupied = false;
    Bind(m_Switch, "default", "occupied");
    Bind(m_Name, QLocalization::Get("slot_for_sale"));
    Bind(m_Line, SlotPurchase::InWords(i_Price));
    Bind(m_Rarity, Color(0, 0, 0, 0)); // none
    BindActive(m_Upgrades, false);
    BindActive(m_UpgradableMark, false);
    BindActive(m_Rewards, false);
    SuggestionMark::Mean(object(), TutorialSuggestions::GetCurrent().step == "buy_slot");
}

void UIContent_Hangar::Visit(Fields& v) {
    UIContent::Visit(v);
    v("slot", m_SlotTemplate);
    v("background", m_Background);
}

// Copies are appended in the order of their index, so m_HangarSlots[i] is always the plate of slot
// i; the other methods rely on that.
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
        // An empty slot gets a plate only if someone listens for its selection, since a click on
        // it would otherwise lead nowhere.
        plate.object().SetActive(slot && (!slot->aircraft.empty() || m_OnEmptySlotSelected.HasSubscribers()));
        if (slot) slot->aircraft.empty() ? plate.SetEmpty() : plate.SetOccupied(slot->aircraft);
        // Comes after the state of the slot on purpose: an offer without an open condition shows
        // the plate again, even one hidden just above, and replaces its contents with the price.
        const auto offer = SlotPurchase::Next(i);
        if (!offer || !offer->condition.empty()) continue; // the aircraft's page tells what it still needs
        plate.object().SetActive(true);
        plate.SetForSale(offer->price);
    }
}

void UIContent_Hangar::ContentWillAppear() {
    UIContent::ContentWillAppear();
    // The hangar view is switched on before the positions below are computed from its camera.
    if (auto* arm = HangarEnvironment::GetHangarCameraArm()) arm->object().SetActive(true);
    if (Camera* camera = HangarEnvironment::GetModelCamera()) camera->object().SetActive(false);
    m_bMouseOverHangar = false; // until it says so
    RefreshSlots();
    UpdatePositions();
}
void UIContent_Hangar::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // Changes made since ContentWillAppear were not listened for, so the plates are brought up to
    // date once more before the listeners are set.
    RefreshSlots();
    for (const auto& slot : m_HangarSlots) m_WhileShown.To(slot->onClickEvent(), this, &UIContent_Hangar::OnSlotClick);
    if (m_Background) {
        PointerListener* background = PointerListener::Get(*m_Background);
        m_WhileShown.To(background->onHover(), [this](SceneObject&, bool i_bOver) { m_bMouseOverHangar = i_bOver; });
        // A click that hits no aircraft gives -1 and does nothing.
        m_WhileShown.To(background->onClick(), [this](SceneObject&) {
            const int slot = SlotUnderMouse();
            if (slot < 0) return;
            ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_click").get(), 0.6f); // as its plate does
            OnSlotClick(slot);
        });
    }
    // Takes any arguments, because the events below need not pass the same ones.
    auto refresh = [this](const auto&...) { RefreshSlots(); };
    m_WhileShown.To(GamePlayFab::Get<PUD_Hangar>()->onChangedEvent(), refresh);
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftCurrencies>()->onChangedEvent(),
                    refresh); // something may be payable now
    m_WhileShown.To(ZoPlayFabEconomy::instance()->onCurrencyChangedEvent(), refresh);
}

void UIContent_Hangar::OnUpdate() {
    UIContent::OnUpdate();
    UpdatePositions();
    // Once the mouse leaves the background, -1 takes the highlight away and no ray is cast.
    PointAt(m_bMouseOverHangar ? SlotUnderMouse() : -1);
}
void UIContent_Hangar::PointAt(int i_SlotIndex) {
    if (m_PointedAt == i_SlotIndex) return;
    // The exchange stores the new index and yields the old one, and a braced list is evaluated
    // from left to right. Going from 2 to 4 the loop visits 2, then 4, with m_PointedAt already 4:
    // plate 2 returns to normal and plate 4 lights up. An index of -1 on either side is skipped.
    for (int slot : {std::exchange(m_PointedAt, i_SlotIndex), i_SlotIndex})
        if (slot >= 0) m_HangarSlots[size_t(slot)]->SetPointedAt(slot == m_PointedAt);
}
void UIContent_Hangar::UpdatePositions() {
    const auto* manager = HangarEnvironment::GetHangarSlotsManager();
    const Camera* camera = HangarEnvironment::GetHangarCamera();
    if (!manager || !camera) return;
    for (int i = 0; i < int(m_HangarSlots.size()); ++i) {
        // The parking place is projected to a point on the screen, and the plate is put at the
        // spot that belongs to this point. This runs on every update, so the plates follow a
        // moving camera.
        const Vector3 seen = camera->WorldToScreen(manager->GetWorldSpacePositionForSlotId(i));
        Transform& plate = m_HangarSlots[size_t(i)]->transform();
        const auto* box = m_HangarSlots[size_t(i)]->GetComponent<Box>();
        plate.SetPosition(Pointer::WorldAt({seen.x, seen.y}, box));
        const auto* page = plate.parent() ? plate.parent()->object().GetComponent<Box>() : nullptr;
        if (!page || !box) continue;
        constexpr float c_Buttons =
            396; // the column of buttons at the right with its margin, and the sign beside the plate
        Vector3 place = plate.localPosition();
        // Limits only the right side, counted from the middle of the page. On a page 1920 wide a
        // plate of 200 may go to (1920 - 200) / 2 - 396 = 464; its right edge is then at 564,
        // which leaves 396 up to the page's edge at 960.
        place.x = std::min(place.x, (page->size().x - box->size().x) / 2 - c_Buttons);
        plate.SetLocalPosition(place);
    }
}

void UIContent_Hangar::OnSlotClick(int i_SlotIndex) {
    // Counts clicks on slots without an aircraft, those for sale included, so it has to stand
    // before the return for a purchase.
    if (!m_HangarSlots[size_t(i_SlotIndex)]->IsOccupied())
        GA::NewDesignEventMain({"MAINMENU", "Slot", GAUtility::GetPlayerLevel()});
    // Indices from count() on lie beyond the slots the player's hangar has: with 5 slots, index 5
    // is the first that leads to the purchase. The plate is handed along with the question.
    if (i_SlotIndex >= GamePlayFab::Get<PUD_Hangar>()->count())
        return SlotPurchase::Ask(i_SlotIndex, &m_HangarSlots[size_t(i_SlotIndex)]->object());
    const bool bOccupied = m_HangarSlots[size_t(i_SlotIndex)]->IsOccupied();
    (bOccupied ? m_OnAirplaneSelected : m_OnEmptySlotSelected).Raise(i_SlotIndex);
}
// Casts a ray from the camera through the mouse and looks up whose aircraft it meets. Without a
// manager or a camera, or with nothing hit, the answer is -1.
int UIContent_Hangar::SlotUnderMouse() const {
    const auto* manager = HangarEnvironment::GetHangarSlotsManager();
    const Camera* camera = HangarEnvironment::GetHangarCamera();
    if (!manager || !camera) return -1;
    Vector3 origin, direction;
    camera->ScreenRay(Input::mousePosition(), origin, direction);
    RayHit hit;
    // The mask has the single bit of the aircraft layer, so other colliders in the hangar neither
    // count nor block the ray.
    if (!Physics::Raycast(origin, direction, 10000, hit, 1u << LayerAircraftColliders)) return -1;
    // The collider may sit on a part below the aircraft's own object, so the search goes up
    // through its parents to the object that the manager knows.
    const auto* pointedAt = hit.collider->GetComponentInParent<AircraftModelVisualization>();
    for (int i = 0; i < c_NumHangarSlots; ++i) {
        const SceneObject* aircraft = manager->GetAircraftGo(i);
        // Both sides must exist, so a place without an aircraft cannot match a hit that belongs to
        // none.
        if (aircraft && pointedAt && aircraft == &pointedAt->object()) return i;
    }
    return -1;
}

} // namespace game

template struct engine::Class<game::UIElement_Hangar_Slot>;
template struct engine::Class<game::UIContent_Hangar>;
